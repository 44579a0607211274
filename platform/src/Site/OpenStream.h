// One of the recorded streams that a recorder sends at the same time, played or downloaded. Closed with this object.
#pragma once
#include "Site/Recordings.h"
#include "Site/Site.h"

namespace site {

class OpenStream : Fundo::CNoncopyable {
public:
    explicit OpenStream(const std::string& deviceID) : m_deviceID(deviceID)
    {
        Site::Instance()->Change<Recorder>(m_deviceID, [this](Recorder& recorder) {
            m_isOpen = recorder.playing < recorder.streams;
            recorder.playing += m_isOpen;
        });
    }
    ~OpenStream()
    {
        Site::Instance()->Change<Recorder>(m_deviceID, [this](Recorder& recorder) {
            recorder.playing = std::max(0, recorder.playing - m_isOpen); // the site may have been loaded anew
        });
    }
    bool IsOpen() const { return m_isOpen; } // else the recorder sends as many as it can
    void Count(int64_t seconds) const
    {
        Site::Instance()->Change<Recorder>(m_deviceID, [=](Recorder& recorder) { recorder.sent += seconds; });
    }

private:
    const std::string m_deviceID;
    bool m_isOpen = false;
};

} // namespace site
