#include "ui/LiveView/StreamPlayStateBarSupportTimeSlider.h"
#include "PlayWindow/VideoSheet.h"
#include "ui/LiveView/StreamPlayToolBar.h"
#include <QVBoxLayout>

namespace KestPlayWindow {

CStreamPlayStateBarSupportTimeSlider::CStreamPlayStateBarSupportTimeSlider(CLiveViewMenuMgr* liveMenu, QWidget* parent)
    : QFrame(parent)
{
    setStyleSheet(VideoSheet());
    m_toolBar = new CStreamPlayToolBar(liveMenu, this);
    m_toolBar->setFixedHeight(24);
    m_toolBar->ensurePolished(); // on large screens the sheet has another height
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(m_toolBar);
    connect(m_toolBar, &CStreamPlayToolBar::SignalToolButtonPressed, this,
        &CStreamPlayStateBarSupportTimeSlider::SignalToolButtonPressed);
    connect(m_toolBar, &CStreamPlayToolBar::signalHideToolBarAndTopWidget, this,
        &CStreamPlayStateBarSupportTimeSlider::SignalHideToolBarAndTopWidget);
    hide();
}

void CStreamPlayStateBarSupportTimeSlider::SetToolbarConfig(const kest7310::ToolbarStruct& config)
{
    m_toolBar->SetToolbarConfig(config);
}

bool CStreamPlayStateBarSupportTimeSlider::IsEmpty() const { return m_toolBar->IsEmpty(); }
bool CStreamPlayStateBarSupportTimeSlider::IsHeld() const { return m_toolBar->IsMouseEnterExtend(); }

} // namespace KestPlayWindow
