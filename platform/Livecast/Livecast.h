// The host's live streams.
#pragma once
#include "Fundo/Fundo.h"
#include "Kest7310/Kest7310.h"

namespace Livecast {

void InitLivecast(
    void* smsManager, kest7310::ILocalDataManager* localData); // once for each dashboard; smsManager is null

class CBasePreview : Fundo::CNoncopyable {
public:
    virtual ~CBasePreview() = default;
    bool StartPreview(); // false when the device refuses
    void StopPreview();
    bool IsPreview() const;

protected:
    virtual std::string GetElementID() const = 0;

private:
    bool m_running = false;
};

class CPreviewICamera : public CBasePreview {
public:
    void SetParam(kest7310::ICamera* camera); // null clears
    kest7310::ICamera* GetPreviewCamera() const;

private:
    std::string GetElementID() const override;

    kest7310::ICamera* m_camera = nullptr;
};

} // namespace Livecast
