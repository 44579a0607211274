/*
 * Keeps the host's two services for the play windows, and sets them up and takes them down around
 * the signal manager. InitPlayWindowHost fills the context before it asks for the manager,
 * UninitPlayWindowHost goes the opposite way, and the getters reach the settings through the local
 * data.
 */
#include "PlayWindow/PlayWndHostContext.h"
#include "PlayWindow/Leftovers.h"
#include "PlayWindow/PublicSignalManager.h"

template <> KestPlayWindow::CPlayWndHostContext* Fundo::CSingleton<KestPlayWindow::CPlayWndHostContext>::Instance()
{
    // Not deleted, so it still exists when atUnload needs it at the end.
    static auto* const instance = new KestPlayWindow::CPlayWndHostContext;
    return instance;
}

namespace KestPlayWindow {

kest7310::IVideoSystemConfig* CPlayWndHostContext::GetVideoSystemConfig() const
{
    return m_localData ? m_localData->GetVideoSystemConfig() : nullptr;
}

kest7310::IToolbarConfig* CPlayWndHostContext::GetToolbarConfig() const
{
    return m_localData ? m_localData->GetToolbarConfig() : nullptr;
}

static void RegisterTypes() // by the names that signals have for them: hosts may queue those
{
    qRegisterMetaType<std::string>("std::string");
    qRegisterMetaType<kest7310::StrGUID>("kest7310::StrGUID");
    qRegisterMetaType<time_t>("time_t");
}

CPublicSignalManager* InitPlayWindowHost(
    std::shared_ptr<kest7310::IElementManager> elements, std::shared_ptr<kest7310::ILocalDataManager> localData)
{
    // Made at the first call; its destructor runs when the library is unloaded or the program
    // ends.
    static const struct AtUnload {
        ~AtUnload() { UninitPlayWindowHost(); }
    } atUnload;

    auto* context = Fundo::CSingleton<CPlayWndHostContext>::Instance();
    context->SetElementManager(std::move(elements));
    context->SetLocalDataManager(std::move(localData));
    RegisterTypes();
    TidyUp();
    // Comes after the setters, as the manager's constructor takes its configs from the context.
    return KestGUIToolkit::CObjectSingleton<CPublicSignalManager>::Instance();
}

void UninitPlayWindowHost()
{
    // Goes first, because its destructor still calls the configs that were reached through the
    // local data.
    KestGUIToolkit::CObjectSingleton<CPublicSignalManager>::DestroyInstance();
    auto* context = Fundo::CSingleton<CPlayWndHostContext>::Instance();
    context->SetLocalDataManager(nullptr);
    context->SetElementManager(nullptr);
}

} // namespace KestPlayWindow
