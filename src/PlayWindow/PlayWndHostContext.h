// The two services of the host that every play window reaches.
#pragma once
#include "Fundo/Fundo.h"
#include "Kest7310/Kest7310.h"
#include <memory>

namespace KestPlayWindow {

class CPublicSignalManager;

class CPlayWndHostContext { // through Fundo::CSingleton
public:
    void SetElementManager(std::shared_ptr<kest7310::IElementManager> manager) { m_elements = std::move(manager); }
    void SetLocalDataManager(std::shared_ptr<kest7310::ILocalDataManager> manager) { m_localData = std::move(manager); }
    kest7310::IElementManager* GetElementManager() const { return m_elements.get(); } // every getter may return null
    std::shared_ptr<kest7310::ILocalDataManager> GetLocalDataManager() const { return m_localData; }
    kest7310::IVideoSystemConfig* GetVideoSystemConfig() const;
    kest7310::IToolbarConfig* GetToolbarConfig() const;

private:
    std::shared_ptr<kest7310::IElementManager> m_elements;
    std::shared_ptr<kest7310::ILocalDataManager> m_localData;
};

// Called before the first play window is made, and for each new dashboard. Windows of the last one may still live, so
// the signal manager stays the same. It ends with this library at the latest, which the host's settings outlive.
CPublicSignalManager* InitPlayWindowHost(
    std::shared_ptr<kest7310::IElementManager> elements, std::shared_ptr<kest7310::ILocalDataManager> localData);
void UninitPlayWindowHost();
inline const char* GetLibraryVersion() { return "3.0.0.0"; }

} // namespace KestPlayWindow
template <> KestPlayWindow::CPlayWndHostContext* Fundo::CSingleton<KestPlayWindow::CPlayWndHostContext>::Instance();
