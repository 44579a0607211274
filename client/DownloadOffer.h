// What the page "Recordings" offers for download: whatever somebody has chosen last, by the marks on the time line, in
// a list, or by going to a place, from which it is five minutes. Nothing of it changes while it plays, and another
// camera keeps it.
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
    void ChooseSpan(time_t begin, time_t end);            // it stays chosen while somebody looks at places in it

private:
    void OfferKinds();
    void ChooseRows();
    void ChoosePlace(time_t place);
    void Choose(const QVector<Span>& spans, bool isSpan = false);
    void SelectRows();               // marks the chosen ones in the list again
    QVector<Span> FindSpans() const; // what is there of the choice
    void Tell();
    QString Describe(const QVector<Span>& spans) const; // empty: nothing is there to be downloaded
    std::map<std::string, int> FindPictures(const QVector<Span>& spans) const; // of alarms, as the recorder names them
    void Download();

    const Ui_VideoWindow& m_ui;
    const RecordingsModel& m_recordings;
    Player* m_player = nullptr;
    Bar* m_bar = nullptr;
    kest7310::IElement* m_element = nullptr; // owner of the listed recordings; null: the list is empty
    QVector<Span> m_chosen;
    bool m_isSpan = false;   // chosen as one, and so also where a camera has a gap
    QElapsedTimer m_ordered; // since the last click that asked for it; invalid: there was none
    int m_kind = 0;          // as the user has chosen it; a camera may not offer it
};
