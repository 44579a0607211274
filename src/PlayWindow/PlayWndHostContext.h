// The two services of the host that every play window reaches.
#pragma once
#include "Kest7310/Kest7310.h"
#include <memory>

namespace KestPlayWindow {

class CPlayWndHostContext { // through Fundo::CSingleton
public:
    void SetElementManager(std::shared_ptr<kest7310::IElementManager> manager) { m_elements = std::move(manager); }
    void SetLocalDataManager(std::shared_ptr<kest7310::ILocalDataManager> manager) { m_localData = std::move(manager); }
    kest7310::IElementManager* GetElementManager() const { return m_elements.get(); }
    kest7310::IVideoSystemConfig* GetVideoSystemConfig() const; // may be null

private:
    std::shared_ptr<kest7310::IElementManager> m_elements;
    std::shared_ptr<kest7310::ILocalDataManager> m_localData;
};

// Before the first play window is made.
void InitPlayWindowHost(
    std::shared_ptr<kest7310::IElementManager> elements, std::shared_ptr<kest7310::ILocalDataManager> localData);

} // namespace KestPlayWindow
