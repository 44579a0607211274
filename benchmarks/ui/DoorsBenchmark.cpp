// A guard opens doors and switches horns whose devices take two seconds for each answer: how soon menu, dialog and
// panel are there, and how long the GUI thread is not.
#include "../../tests/Support/LiveMenu.h"
#include "../../tests/Support/PlayWindow.h"
#include "../ClientSite.h"
#include "../Figures.h"
#include "../Pulse.h"
#include "KestGUIToolkit/File.h"
#include "KestGUIToolkit/TableView.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/VideoSheet.h"
#include "Site/Host.h"
#include "ui/LiveView/AlarmIOControlWidget.h"
#include "ui/LiveView/LinkageAccessPoint.h"
#include <QPushButton>
#include <QWindow>

// Delays the answers of the calls listed in main by two seconds and then opens a live view's menu
// twice, a dialog and a panel. Measure calls what opens a window, handles events until that window
// is exposed, has it painted and tells the time. Meanwhile one Pulse watches the GUI thread, from
// the first menu to the switched siren, and its longest stall is told at the end.
template <class Open> static auto* Measure(const char* name, const Open& open) // until it can be seen
{
    QElapsedTimer timer;
    timer.start();
    auto* window = open();
    while (!window->windowHandle() || !window->windowHandle()->isExposed()) QCoreApplication::processEvents();
    // repaint paints before it returns, so the time includes the drawing of the contents.
    window->repaint();
    Tell(std::string(name) + " opens in", double(timer.nsecsElapsed()) / 1e6, "ms", AtMost(50));
    return window;
}

int main(int argc, char** argv)
{
    QApplication app(argc, argv);
    site::InstallLook();
    LoadClientSite();
    // The second field is left empty, so the delay isn't tied to one camera or device.
    for (const char* call : {"GetIntercomDeviceWorkStatusAbility", "GetIntercomDeviceIpViewAbility",
             "GetIntercomDeviceWorkStatus", "getKorvaControlGatewayCap", "resourceControlGateway", "CDoorControlComm",
             "requestSingleDeviceAlarmoutput", "requestControl", "SetAudioAlarmInfo", "SetDoorRecord"})
        site::Site::Instance()->AddFault({call, {}, 2000, {}});

    QWidget client; // with the looks of "Live view and playback"
    client.resize(1280, 720);
    quorvex::SetScreenClass(1920);
    // Set before the style sheet, because Qt doesn't choose the rules of a sheet anew when a
    // property changes later.
    client.setProperty("screen", quorvex::ScreenSizes());
    client.setStyleSheet(
        KestGUIToolkit::CFile::ReadAll({"Quorvex.qss", "Screen1920.qss"}, ":/Quorvex/Qss/QuorixDetectionAlarm/")
        + KestPlayWindow::VideoSheet());
    client.show();
    const auto window = makePlayWindow(&client,
        {Live::StopLiveView, Live::Screenshot, Live::OtherCaptureModes, Live::StartRecording, Live::Stream,
            Live::AudioOn, Live::OpenLock, Live::Locks, Live::LockOperations, Live::LinkToAccessControlPoint,
            Live::DoorAction, Live::AlarmOutputControl});
    window->resize(1280, 720);
    // Returns half a second after the camera plays, so that the start is over before something is
    // opened.
    const auto show = [&](const char* camera) {
        window->StartPreview(camera, 0);
        while (!inside(*window).ui.preview->IsPlaying()) QCoreApplication::processEvents();
        RunFor(500);
    };
    const auto choose = [&](int entry) {
        window->OnLiveViewActionTriggered(CLiveViewMenuMgr::LiveViewActionType(entry), -1, 1);
    };
    show("cam-staff");
    // Begins when the first camera already plays. The change to the second camera, further down,
    // is watched as well.
    const Pulse pulse;
    for (const char* name : {"the first menu", "the next menu"}) {
        QMenu* menu = Measure(name, [&] { return openMenu(inside(*window).ui.live); });
        // Shorter than the 2 s of an answer, so the menu is closed again before an answer comes
        // that was asked for when it opened.
        RunFor(300);
        menu->close();
    }
    show("cam-basement");
    // Nobody waits for the door here, so the dialog opens while the answer may still be due.
    choose(CLiveViewMenuMgr::OpenDoor);
    // The dialog is looked for as soon as choose returns, so opening it must not block in an event
    // loop of its own.
    auto* dialog = Measure("the dialog", [&] {
        choose(CLiveViewMenuMgr::LinkToAccessControlPoint);
        return window->findChild<KestPlayWindow::CLinkageAccessPoint*>();
    });
    dialog->findChild<QPushButton*>("m_pBtnOpenDoor")->click();
    RunFor(300);
    dialog->accept();

    const auto* panel = Measure("the panel", [&] {
        choose(CLiveViewMenuMgr::AlarmOutputControl);
        return window->findChild<KestPlayWindow::CAlarmIOControlWidget*>();
    });
    auto* rows = panel->findChild<KestGUIToolkit::CTableView*>();
    const int siren = 3;
    // Stands for a click on the right picture in the siren's row.
    emit rows->SignalClicked(rows->model()->index(siren, 2), KestGUIToolkit::RightPixmapRole);
    // Longer than the 2 s of one answer, so that what the GUI thread does with the answer is
    // watched too.
    RunFor(2500); // until it is switched
    Tell("all devices answer after 2 s, the longest stall", double(pulse.LongestStall()), "ms", AtMost(50));
    // std::_Exit runs no destructors, so nothing waits here for calls that are still under way.
    std::_Exit(0); // what is late is left behind
}
