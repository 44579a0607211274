// What the page "Recordings" offers for download. Marks on the time line stay where somebody has put them, until he
// moves or removes them. Without marks it is what is chosen in the list, or five minutes from the place that somebody
// has gone to. Nothing of it changes while it plays, and another camera keeps it.
#pragma once
#include <QElapsedTimer>
#include <QObject>
#include <QPair>
#include <QVector>
#include <ctime>
#include <map>
#include <string>

class RecordingsModel;
class Ui_VideoWindow;
namespace kest7310 {
struct IElement;
}
namespace KestPlayWindow {
class CInstantPlaybackController;
class CStreamPlayBackStateBarSupportTimeSlider;
}

class DownloadOffer : public QObject {
    Q_OBJECT

public:
    using Span = QPair<qint64, qint64>; // begin and end, in seconds since 1970
    using Player = KestPlayWindow::CInstantPlaybackController;
    using Bar = KestPlayWindow::CStreamPlayBackStateBarSupportTimeSlider;

    DownloadOffer(const Ui_VideoWindow& ui, const RecordingsModel& recordings, QObject* parent);
    void Use(Player& player, Bar& bar);                   // from now on
    void Show(kest7310::IElement& element, time_t place); // its recordings are in the list; another day begins there
    void ShowNothing();                                   // the list is empty

private:
    void OfferKinds();
    void Mark(time_t begin, time_t end);
    void ChooseFromList();
    void SelectListed(); // again
    void GoTo(time_t place);
    Span FindMinutes(time_t place) const;
    bool IsOfDay(const Span& span) const;
    bool IsRecorded(const Span& span) const;
    void Tell();
    QString Describe() const;                        // empty: nothing is there to be downloaded
    std::map<std::string, int> FindPictures() const; // of alarms, as the recorder names them
    void Download();

    const Ui_VideoWindow& m_ui;
    const RecordingsModel& m_recordings;
    Player* m_player = nullptr;
    Bar* m_bar = nullptr;
    kest7310::IElement* m_element = nullptr; // whose recordings they are; null: the list is empty
    Span m_marks;                            // by hand; 0, 0: none. On other days they wait
    QVector<Span> m_listed;                  // chosen in the list
    Span m_minutes;                          // from the place that somebody has gone to
    QVector<Span> m_chosen;                  // what holds of these
    QElapsedTimer m_ordered;                 // since the last click that asked for it; invalid: there was none
    int m_kind = 0;                          // as the user has chosen it; a camera may not offer it
};
