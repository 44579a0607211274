#pragma once
#include "Device/Errors.h"
#include "Windows/Windows.h"
#include "ui/LiveView/Pane/PlayPane.h"
#include <QTimer>
#include <optional>

class PaneBody;
class PaneCover;
class PaneHover;

class PaneLive : public PanePart { // starts and stops the preview, and shows what it tells
public:
    PaneLive(PlayPane& pane, const PaneBody& body, PaneHover& hover, PaneCover& cover);
    // Refused: what runs goes on. The picture is drawn on the host's window, if it names one.
    bool StartPreview(const std::string& elementID, int streamType, HWND window = 0);
    bool StartCycle(const std::vector<std::string>& cameraIDs, const std::vector<int>& streamTypes, int seconds);
    void StopPreview(const QString& reason = {}); // and tells what ends with it, and why
    void CloseByHost();                     // tells no end of a recording: whoever closes its window hears of the file
    void StopRecord(const QString& reason); // tells why; the file is closed later
    void StopCamera(const std::string& elementID); // it was removed
    // Tells which uses end without the user's order. A recording's notice tells the reason, too.
    void TellEnds(unsigned uses, const QString& reason = {});
    void TellClipEnds(const QString& reason = {}); // of the past; what is recorded of the live picture goes on
    void Use(PaneKind kind);                       // for what comes next
    void SetExtraAction(QAction* action);          // in the menus of all kinds
    bool MaySee(const std::string& elementID);     // false: the window tells it
    const std::string& GetWantedCamera() const { return m_wanted; }
    void SetWantedCamera(const std::string& cameraID);          // nothing is live; one that is tried again stays wanted
    void StopByUser();                                          // what is seen. The window may be gone afterwards
    void OnUpdate(const KestPlayWindow::CLiveViewEvent& event); // the window may be gone afterwards
    void ShowStartFailure(const device::Error& error);
    void ShowRefusal(const QString& text, const kest7310::IElement* element); // null: the window has none
    void ShowStates();                                                        // whether it records, and is heard
    // A picture that nobody sees runs on, but is not drawn. The window may be gone afterwards.
    void FollowSight();
    bool IsCovered() const;
    // A refusal or a question stands in place of a picture; else what has failed tries again by itself.
    bool WaitsForUser() const;
    // The picture has ended: a button in its place starts that of the element. 0 minutes: the usual limit of the cloud
    void OfferToGoOn(const kest7310::IElement& element, int minutes);
    void ContinuePlay();

private:
    bool Event(QEvent* event) override;
    void Close() override { Stop(); }
    bool Act(int entry, const EntryDetails&) override;

    void Show(const KestPlayWindow::CLiveViewEvent& event, kest7310::IElement& element);
    void Stop();
    const kest7310::IElement* FindLive() const;      // the owner of the live picture; null: there is none
    void StartAgain();                               // what has ended behind the past
    void TellHidden();                               // the parts
    void TellRecordEnds(const QString& reason = {}); // of the live picture, if there is one
    bool EndPicture();                               // false: the window is gone
    void ShowStart(const kest7310::IElement& element);
    void OnLiveViewStopped(const kest7310::IElement* element);
    void ShowNoPicture();
    void LeaveGroundToPreview();
    void TryAgain();
    QString DescribeFailure(const device::Error& error, bool isLost) const; // after which it goes on trying
    void ShowFailure(const KestPlayWindow::CLiveViewEvent& event, kest7310::IElement& element);
    void CloseIfRemoved(const kest7310::ICamera& camera);
    void AskForKey(kest7310::IElement& element, bool isKnownOneWrong);
    // Whose past is seen, or else sought, over the live picture of another one, as an alarm's moment is; null: none.
    const kest7310::IElement* FindOthersPast() const;
    // The past plays on, and the live picture, which has ended, starts again with the return. False: it is live.
    bool WaitsForReturn(const QString& reason);
    void ShowCloudLimitNotice(const kest7310::IElement& element, int minutes);

    const PaneBody& m_body;
    PaneHover& m_hover;
    PaneCover& m_cover;
    std::string m_wanted; // the camera or task that shall be seen here, also when it could not start or its time was up
    bool m_isOver = false;                         // the live picture behind the past has to start again
    const kest7310::ICamera* m_askedFor = nullptr; // whether it is still there
    std::map<PaneKind, PaneTools> m_tools;         // of the kinds that were shown
    QPointer<QAction> m_extra;                     // the host's
    QTimer m_nextTry;                              // after a start that was refused
    std::optional<device::Error> m_refusal;        // the refusal that was told last
};
