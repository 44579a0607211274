// How long lists of 1,000 rows keep the GUI thread at a stretch when they open. The window itself doesn't count: the
// same one with few rows, which fill a page, tells what it needs.
#include "Hubstore/AlarmEvent.h"
#include "../../tests/Support/EncodedPicture.h"
#include "../../tests/Support/LoadSite.h"
#include "../Figures.h"
#include "../Pulse.h"
#include "Quorvex/PersonFrequency/LFPDAlarmReportWidget.h"
#include "Quorvex/PersonFrequency/LFPDShowDetailWid.h"
#include "Quorvex/ShowCard/AddFace/AddFaceWnd.h"
#include "Site/Doors.h"
#include "Site/FaceStore.h"
#include "Site/Host.h"
#include "Site/Outputs.h"
#include "ui/LiveView/AlarmIOControlWidget.h"
#include "ui/LiveView/LinkageAccessPoint.h"
#include <QApplication>
#include <QComboBox>
#include <functional>
#include <map>
#include <unistd.h>

using namespace quorvex;

// Loads a fresh site each time, so rows of an earlier call don't add up, then fills the recorder's
// stores. The device and group names used here must match those in the JSON.
static void LoadRows(int rows) // of each kind
{
    LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder", "address": "192.0.2.1", "faces": {
        "fields": [{"name": "name"}], "libraries": [{"id": "staff", "name": "Staff"}]}}],
        "groups": [{"id": "hall", "name": "Hall", "channels": [
            {"id": "door", "name": "Door", "deviceID": "recorder"}]}]})");
    auto* site = site::Site::Instance();
    site->Change<site::FaceStore>("recorder", [&](site::FaceStore& faces) {
        // A copy, not a reference: clear() would destroy the original. Each row is made from it
        // with its number added, such as "staff7" and "Staff 7".
        const site::FaceLibrary library = faces.libraries[0];
        faces.libraries.clear();
        for (int i = 0; i < rows; ++i) {
            faces.libraries.push_back(library);
            faces.libraries.back().id += std::to_string(i);
            faces.libraries.back().name += ' ' + std::to_string(i);
            site::Visitor visitor;
            visitor.id = visitor.name = "Visitor " + std::to_string(i);
            faces.visitors.people.push_back(visitor);
        }
    });
    site->Change<site::OutputStore>("recorder", [&](site::OutputStore& store) {
        for (int i = 0; i < rows; ++i) store.outputs.push_back({std::to_string(i), "Horn " + std::to_string(i)});
    });
    site->Change<site::DoorStore>("recorder", [&](site::DoorStore& store) {
        for (int i = 0; i < rows; ++i) {
            site::Door door;
            // Numbers start at 0, so "door0" exists for any number of rows. The door dialog below
            // selects it.
            door.id = "door" + std::to_string(i);
            door.name = "Door " + std::to_string(i);
            door.groupID = "hall";
            store.doors.push_back(door);
        }
    });
}

// The least content that the visitor windows are opened with here: the recorder, whose store holds
// the visitors, and a task index.
static CardContent Alarm()
{
    auto alarm = std::make_shared<hubstore::IntelAlarmEventInfo>();
    alarm->deviceID = "recorder";
    alarm->alarmInfo.LFPD.LFPDFacelibDataIndex = "task";
    CardContent content;
    content.alarm = alarm;
    return content;
}

// All captures are alike, with the same channel and time and everything else at its default. Only
// their number varies.
static Captures MakeCaptures(int count)
{
    Captures captures;
    captures.progress = 100;
    captures.items.resize(size_t(count));
    for (auto& capture : captures.items) {
        capture.channel = "1";
        capture.time = "2026-01-02T00:00:00Z";
    }
    return captures;
}

int main(int argc, char** argv)
{
    QApplication app(argc, argv);
    site::InstallLook();
    QWidget window;
    window.resize(1280, 720);
    window.show();
    const QSize screen(1920, 1080);
    // Lives in main because the openers capture it by reference and run later.
    const std::string face = encode(plain({30, 40}, Qt::gray));

    using Opened = std::unique_ptr<QWidget>;
    const auto openLibraries = [&]() -> Opened {
        auto form = std::make_unique<CAddFaceWnd>(&window);
        form->SetFacePicture(face.data(), int(face.size()));
        form->show();
        return form;
    };
    // Each entry creates and shows one window. An entry with a second function also has a popup
    // list, which is measured on its own once the window is open. The row count reaches most
    // openers through the site's stores, so they ignore the argument.
    const struct {
        const char* what;
        std::function<Opened(int rows)> open;
        std::function<void(QWidget&)> use = nullptr;
    } lists[] = {
        {"alarm outputs",
            [&](int) -> Opened {
                auto panel = std::make_unique<KestPlayWindow::CAlarmIOControlWidget>(&window);
                panel->SetDeviceGUID("recorder");
                panel->LoadAlarmOutputList(true, true);
                panel->ShowAt({800, 800});
                return panel;
            }},
        {"doors",
            [&](int) -> Opened {
                auto dialog = std::make_unique<KestPlayWindow::CLinkageAccessPoint>(&window);
                CameraDoorRecord link;
                link.pointKey = "door0";
                dialog->SetSelectedDoor(link);
                dialog->show();
                return dialog;
            },
            [](QWidget& dialog) { dialog.findChild<QComboBox*>()->showPopup(); }},
        {"face libraries", [&](int) { return openLibraries(); },
            [](QWidget& form) { form.findChild<QComboBox*>("m_pCboxFaceLib")->showPopup(); }},
        {"visitors",
            [&](int) -> Opened {
                auto report = std::make_unique<CLFPDAlarmReportWidget>(&window, Alarm(), screen);
                report->show();
                return report;
            }},
        {"pictures of a visitor",
            [&](int rows) -> Opened {
                // These rows come from the given function instead of a store. It captures the
                // count by value, so it can still be called after the opener has returned.
                auto details = std::make_unique<CLFPDShowDetailWid>(
                    &window, Person(), [=] { return std::optional(MakeCaptures(rows)); });
                details->Open(Alarm(), screen);
                return details;
            }},
    };
    // The pulse cannot beat while work() runs, so work() and what follows before the next beat
    // count as one stretch. The 300 ms afterwards catch layout, painting and other work that was
    // put off.
    const auto measure = [](const std::function<void()>& work) { // what keeps the GUI thread at a stretch
        const Pulse pulse;
        work();
        RunFor(300);
        return pulse.LongestWork();
    };
    const int few = 20, many = 1000;
    for (const auto& list : lists) {
        std::map<int, double> opening, use; // by rows: the least of some times, for others use the machine, too
        // The first round also pays for whatever is set up only once, and the minimum drops it:
        // few rows at 30, 12 and 11 ms count as 11. Taking turns spreads slow moments of the
        // machine over both sizes.
        for (const int rows : {few, few, many, few, many, few, many}) {
            LoadRows(rows);
            Opened opened;
            // Loading the rows before and destroying the window at the end of the round both stay
            // outside the measurement.
            const double open = measure([&] { opened = list.open(rows); });
            const double used = list.use ? measure([&] { list.use(*opened); }) : 0;
            opening[rows] = opening.count(rows) ? std::min(opening[rows], open) : open;
            use[rows] = use.count(rows) ? std::min(use[rows], used) : used;
        }
        // The window's own cost cancels out: 25 ms with many rows and 13 with few give 12, within
        // the budget. The popup below has to keep the budget with its whole time.
        Tell(std::string(list.what) + ", 1,000 more", opening[many] - opening[few], "ms", AtMost(16));
        if (list.use) Tell(std::string(list.what) + ", their list opens", use[many], "ms", AtMost(16));
    }
    // _exit neither flushes output nor runs destructors, so the windows are not taken down.
    std::fflush(stdout);
    _exit(0);
}
