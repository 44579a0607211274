// The camera's name and what its stream is like, at the two ends of a strip above a live picture. Between them the
// picture is seen.
#pragma once
#include "KestGUIToolkit/FancyTitle.h"
#include "Livecast/Livecast.h"
#include <optional>

namespace KestGUIToolkit {
class CLabel;
}

class CLiveViewWndTitle : public KestGUIToolkit::CFancyTitle {
    Q_OBJECT

public:
    explicit CLiveViewWndTitle(QWidget* parent);
    void SetTitleText(const QString& text);
    void ClearText();
    // Behind the name; a picture's own name and time are out of sight then. The time is in seconds since 1970, and for
    // recorded pictures only.
    void SetZoomed(bool isZoomed, int64_t time = -1);
    bool IsZoomed() const { return m_isZoomed; }
    // Where room is short there is only the stream's name, by its type; recorded pictures have none. The cloud has
    // names of its own.
    void SetStreamInfo(const Livecast::StreamInfo& info, int streamType = -1, bool ofCloud = false);
    void SetStreamInfoVisible(bool visible);
    void SetNote(const QString& text); // in its place
    // In place of all that, while the recordings of somebody are searched, who may be another one. Empty: none are.
    void SetSearch(const QString& name, const QString& text);
    bool TellsSearch() const { return !m_search.isEmpty(); }
    void SetRoomBesidePicture(int room); // at the end where the stream is told

protected:
    bool event(QEvent* event) override;

private:
    void ShowName();
    QString FitStream() const; // what there is room for
    void ShowStream();
    void ShowPicture();

    KestGUIToolkit::CLabel* m_name;
    KestGUIToolkit::CLabel* m_stream;
    QString m_nameText;
    bool m_isZoomed = false;
    int64_t m_time = -1;
    QString m_streamText;
    std::optional<QString> m_shortText; // none: it is never shortened
    QString m_sought, m_search;
    int m_roomBesidePicture = 0;
    QString m_frameRate; // the last one known
};
