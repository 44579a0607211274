/*
 * Listens to the host's video and toolbar settings and passes changes on as Qt signals. The
 * constructor takes both configs from the context, which must be filled by then. The destructor
 * unregisters from the same two, so they have to live as long as this object.
 */
#include "PlayWindow/PublicSignalManager.h"
#include "PlayWindow/PlayWndHostContext.h"

// The braces make this a definition: without an initializer it would only declare the member, and
// linking would fail.
template <> QPointer<KestPlayWindow::CPublicSignalManager>
    KestGUIToolkit::CObjectSingleton<KestPlayWindow::CPublicSignalManager>::s_object{};

namespace KestPlayWindow {

CPublicSignalManager::CPublicSignalManager(QObject* parent)
    : QObject(parent), m_video(Fundo::CSingleton<CPlayWndHostContext>::Instance()->GetVideoSystemConfig()),
      m_toolbar(Fundo::CSingleton<CPlayWndHostContext>::Instance()->GetToolbarConfig())
{
    qRegisterMetaType<kest7310::ToolbarStruct>(); // for queued signals
    if (m_video) m_video->RegisterObserver(this);
    if (m_toolbar) m_toolbar->RegisterObserver(this);
}

CPublicSignalManager::~CPublicSignalManager()
{
    if (m_video) m_video->UnregisterObserver(this);
    if (m_toolbar) m_toolbar->UnregisterObserver(this);
}

void CPublicSignalManager::OnVideoSystemConfigChanged(const kest7310::IVideoSystemConfigObserver::Param& param)
{
    // m_video is not null here, since the observer was registered only in that case. Other kinds
    // are ignored.
    if (param.kind == 0) emit SignalScaleTypeChanged();
    if (param.kind == 1) emit SignalEnablePlayWindowToolBarChanged(m_video->IsPlayWindowToolBarEnabled());
}

void CPublicSignalManager::OnToolbarConfigChanged(const kest7310::IToolbarConfigObserver::Param& param)
{
    if (param.kind == 0) emit SignalCustomPlayWindowToolBarChanged(m_toolbar->GetToolbar());
}

} // namespace KestPlayWindow
