// The live sound of microphones.
#pragma once
#include "Fundo/Fundo.h"
#include "Kest7310/Kest7310.h"
#include "Livecast/Callback.h"

namespace Livecast {

struct CAudioPreviewObserver {
    // A start sends 0 started and 9 sound on, or 8 failed, after which nothing runs; a lost sound 7, then it goes on
    // trying until 0 and 9 come again; a sound that cannot be played here 10. A record sends 2 begun, then 3 ended, or
    // 5 when the disk is full or the file can't be written; 6 when somebody has deleted the file, and it goes on in
    // another. A stop sends 1 last.
    struct Param {
        uint32_t status = 0;
        std::string elementID;
        std::string text; // status 3 and 5: the record's file, which may not be complete yet
        Fundo::Error::ErrorCode error = {4, 0};
    };
    virtual ~CAudioPreviewObserver() = default;
    virtual void UpdateAudioPreviewState(const Param& param) = 0; // on the preview's thread
};

class CAudioPreview : public Fundo::CObserverableWrap<CAudioPreview, CAudioPreviewObserver> {
public:
    CAudioPreview();
    virtual ~CAudioPreview(); // stops first

    bool StartAudioPreview();    // comes back at once; false: refused, the last error is set
    void StopAudioPreview();     // waits for no disk
    bool IsAudioPreview() const; // also while it connects
    // Told 25 times a second on the preview's thread: decibels above silence, up to 60. Null: no call follows.
    void RegistDBCallback(void (*callback)(float* level, void* user), void* user) { m_level.Set(callback, user); }
    float GetVolume() const; // 0 to 1
    bool SetVolume(float volume);
    // Makes a sound file in the capture folder. Written is called when it is complete, on a thread of its own and also
    // after the preview has gone.
    using Written = std::function<void(const std::string& path)>;
    bool StartAudioRecord(const Written& written = {});
    void StopAudioRecord();
    bool IsAudioRecord() const;

protected:
    virtual kest7310::IAudioInput* GetInput() const = 0; // null: no microphone is set

private:
    class Listening;
    std::shared_ptr<Listening> GetListening() const; // null: no preview runs

    Callback<float*> m_level;
    mutable std::mutex m_mutex; // guards m_listening and m_volume
    std::shared_ptr<Listening> m_listening;
    float m_volume = .5;
};

class PreviewIAudio : public CAudioPreview {
public:
    void SetParam(kest7310::IAudioInput* input) { m_input = input; } // null clears
    kest7310::IAudioInput* GetIAudioInput() const { return m_input; }

private:
    kest7310::IAudioInput* GetInput() const override { return m_input; }

    kest7310::IAudioInput* m_input = nullptr;
};

} // namespace Livecast
