// The strip above a live picture: the camera's name and what its stream is like.
#pragma once
#include "KestGUIToolkit/FancyTitle.h"
#include "Livecast/Livecast.h"

namespace KestGUIToolkit {
class CLabel;
}

class CLiveViewWndTitle : public KestGUIToolkit::CFancyTitle {
    Q_OBJECT

public:
    explicit CLiveViewWndTitle(QWidget* parent);
    void SetTitleText(const QString& text);
    void ClearText();
    void SetStreamInfo(const Livecast::StreamInfo& info, bool withStreamName, int streamType);
    void SetStreamInfoVisible(bool visible);
    void SetNote(const QString& text); // in its place

private:
    KestGUIToolkit::CLabel* m_name;
    KestGUIToolkit::CLabel* m_stream;
    QString m_frameRate; // the last one known
};
