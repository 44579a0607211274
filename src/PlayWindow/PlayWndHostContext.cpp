#include "PlayWindow/PlayWndHostContext.h"
#include "Fundo/Fundo.h"

namespace KestPlayWindow {

kest7310::IVideoSystemConfig* CPlayWndHostContext::GetVideoSystemConfig() const
{
    return m_localData ? m_localData->GetVideoSystemConfig() : nullptr;
}

void InitPlayWindowHost(
    std::shared_ptr<kest7310::IElementManager> elements, std::shared_ptr<kest7310::ILocalDataManager> localData)
{
    auto* context = Fundo::CSingleton<CPlayWndHostContext>::Instance();
    context->SetElementManager(std::move(elements));
    context->SetLocalDataManager(std::move(localData));
}

} // namespace KestPlayWindow
