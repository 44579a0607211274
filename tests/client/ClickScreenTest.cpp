// What one sees is what one clicks: wherever pictures are shown, each control that is drawn takes its click.
#include "PlayWindow/ShowInfo.h"
#include "Site/Host.h"
#include "Site/LiveStream.h"
#include "Site/Site.h"
#include "Support/Drop.h"
#include "Support/Messages.h"
#include "Support/UnderPointer.h"
#include "client/CameraWall.h"
#include "client/VideoWindow.h"
#include "ui/LiveView/CameraStateParentBar.h"
#include "ui/LiveView/StreamPlayWindow.h"
#include "ui/Playback/PlaybackMenuManager.h"
#include <QDialog>
#include <QLabel>
#include <QMenu>
#include <QScreen>
#include <QTest>
#include <QTreeView>

using Live = CLiveViewMenuMgr;
using Past = KestPlayWindow::PlaybackMenuParam;

static const struct State {
    const char *name, *shown; // the second: a camera, or a group that is dropped
    const char* part;         // comes with the state
    int live = 0, past = 0;   // entries that are chosen when there is a picture
} states[] = {{"plays", "cam-01", "Snapshot"}, {"failed", "cam-refused", "m_pLiveViewEventTip"},
    {"connects", "cam-connects", "m_pLiveViewEventTip"}, {"asks for a key", "cam-encrypted", "UiStreamKeyConfigWindow"},
    {"time limit", "cam-limit", "m_pContinueBtn"},
    {"microphone", "archive-sound-1", "KestPlayWindow::CAudioWaveWidget"}, {"turns", "Overviews", "Next camera"},
    {"past", "archive-1", "btnWider", Live::SwitchToInstantPlayback},
    {"search", "archive-1", "m_pRuleSearchBtn", Live::SwitchToInstantPlayback, Past::EnableIntrusionDetection},
    {"fisheye", "cam-fisheye", "domeview::Domeview", Live::FisheyeExpansion},
    {"thermal", "cam-thermal", "Fire sources"}};

class ClickScreenTest : public QObject {
    Q_OBJECT

    std::unique_ptr<VideoWindow> m_window; // goes through all states

    void click(const char* button) { QTest::mouseClick(m_window->findChild<QWidget*>(button), Qt::LeftButton); }
    PaneWindow* selected() const { return m_window->findChild<CameraWall*>()->Selected(); }
    QModelIndex find(const char* name) const // in the tree
    {
        const auto* cameras = m_window->findChild<QTreeView*>("cameraTree")->model();
        const auto way = Qt::MatchExactly | Qt::MatchRecursive;
        return cameras->match(cameras->index(0, 0), Qt::DisplayRole, name, 1, way).value(0);
    }
    static bool isDrawn(const QWidget& window, const QString& part)
    {
        const auto widgets = window.findChildren<QWidget*>();
        return std::any_of(widgets.begin(), widgets.end(), [&](const QWidget* widget) {
            return widget->isVisible() && (describe(widget) == part || widget->objectName() == part);
        });
    }
    void show(const char* shown)
    {
        if (!selected()->GetPreviewCycleQueue().empty()) selected()->StopPreview(); // else it would have but a turn
        const QModelIndex group = find(shown);
        if (!group.isValid()) return m_window->ShowCamera(shown);
        const std::unique_ptr<QMimeData> dragged(group.model()->mimeData({group}));
        QVERIFY(drop(selected(), m_window->findChild<QTreeView*>("cameraTree"), *dragged));
    }

private slots:
    void initTestCase()
    {
        QString error;
        site::Site* site = site::Site::Instance();
        QVERIFY2(site->Load(QCoreApplication::applicationDirPath() + "/site.json", &error), qPrintable(error));
        site->Change<site::LiveStream>("cam-limit", [](site::LiveStream& stream) { stream.timeLimit = 1; });
        site::InstallLook();
        m_window = std::make_unique<VideoWindow>();
        m_window->Open();
    }
    void cleanupTestCase() { m_window.reset(); }

    void inPlayWindows_data()
    {
        QTest::addColumn<QString>("count");
        QTest::addColumn<int>("state");
        for (const char* count : {"btnOne", "btnSixteen"})
            for (int state = 0; state < int(std::size(states)); ++state)
                QTest::newRow(qPrintable(QString(count) + ' ' + states[state].name)) << count << state;
    }
    void inPlayWindows()
    {
        QFETCH(QString, count);
        QFETCH(int, state);
        const auto& [name, shown, part, live, past] = states[state];
        click(qPrintable(count));
        selected()->SetSelected(true);
        show(shown);
        QCursor::setPos(selected()->mapToGlobal(selected()->rect().center()));
        if (live) {
            QTRY_VERIFY(selected()->IsLiveViewRunning());
            selected()->OnLiveViewActionTriggered(Live::LiveViewActionType(live), 30, 1);
        }
        if (past) {
            QTRY_VERIFY(selected()->IsInstantPlaybacking());
            selected()->findChild<KestPlayWindow::CPlaybackMenuManager*>()->FindEntry(past)->trigger();
        }
        QTRY_VERIFY_WITH_TIMEOUT(isDrawn(*selected(), part), 20000);
        QTRY_VERIFY(isDrawn(*selected(), "m_pCloseBtn"));
        QTRY_COMPARE(findCovered(*m_window).join(", "), QString());
    }

    void marksTakeNone()
    {
        click("btnSixteen");
        selected()->SetSelected(true);
        m_window->ShowCamera("cam-01");
        QTRY_VERIFY(selected()->IsLiveViewRunning());
        const int motion = 3;
        selected()->UpdateAlarmState("cam-01", {}, kest7310::Alarm::AlarmType(motion), true, "Motion");
        const auto* marks = selected()->findChild<CCameraStateParentBar*>();
        QTRY_VERIFY(marks->isVisible() && marks->width() > 24);
        QTRY_VERIFY(selected()->isAncestorOf(findUnderPointer(findDrawn(*marks).center())));
    }

    void nothingOldComesWithAWindow()
    {
        click("btnOne");
        selected()->SetSelected(true);
        m_window->ShowCamera("cam-01");
        QTRY_VERIFY(selected()->IsLiveViewRunning());
        site::Site::Instance()->AddFault({"Stream", "cam-01", 1500, {}, 2}); // its next pictures come late
        click("btnRecordings");
        QLabel other(m_window->findChild<QWidget*>("pageRecordings"));
        other.setStyleSheet("background: #ff00ff;");
        other.setAttribute(Qt::WA_NativeWindow); // as the picture there, which it hides
        other.resize(other.parentWidget()->size());
        other.show();
        const QPoint place = selected()->rect().center() + QPoint(80, 80);
        const auto colour = [&] {
            const QPoint at = m_window->findChild<QWidget*>("pages")->mapToGlobal(place);
            return m_window->screen()->grabWindow(0, at.x(), at.y(), 1, 1).toImage().pixelColor(0, 0);
        };
        QTRY_COMPARE(colour(), QColor("#ff00ff"));
        click("btnLive");
        QTest::qWait(300);
        QVERIFY(colour() != QColor("#ff00ff"));
        site::Site::Instance()->ClearFaults();
    }

    void aDialogMayStandInTheCorner()
    {
        QDialog dialog(nullptr, Qt::Dialog | Qt::FramelessWindowHint);
        dialog.setGeometry(300, 200, 200, 100);
        dialog.show();
        QTest::qWait(1100); // only then it is the user who moves it
        moveOnScreen(dialog, {0, 0});
        QTRY_COMPARE(dialog.pos(), QPoint(0, 0));
        QTest::qWait(100);
        QCOMPARE(dialog.pos(), QPoint(0, 0));
    }

    void aMenuLiesAboveWhatWasTold()
    {
        QVERIFY(QTest::qWaitForWindowActive(m_window.get()));
        KestPlayWindow::ShowInfo(m_window.get(), "done");
        const QLabel* notice = findMessages().value(0);
        QVERIFY(notice);
        QMenu menu(m_window.get());
        menu.addAction("Snapshot");
        menu.setFixedSize(menu.screen()->size()); // beside it there is no room
        menu.popup({0, 0});
        QTRY_COMPARE(QGuiApplication::focusWindow(), menu.windowHandle());
        QTest::qWait(50);
        QCOMPARE(findUnderPointer(notice->geometry().center()), &menu);
        takeMessages();
    }

    void aDialogKeepsTheKeyboard()
    {
        click("btnOne");
        selected()->SetSelected(true);
        m_window->ShowCamera("dome-1");
        QTRY_VERIFY(selected()->IsLiveViewRunning());
        const std::function<void()> openings[] = {
            [&] { selected()->OnLiveViewActionTriggered(Live::LinkToAccessControlPoint, 0, 0); },
            [&] { click("m_pBtnLighthouse"); },
            [&] {
                auto* presets = m_window->findChild<QTreeView*>("m_pTreeViewPreset");
                QTRY_VERIFY(presets->model()->rowCount() > 0);
                presets->setCurrentIndex(presets->model()->index(7, 0));
                click("m_pBtnPresetAdd");
            },
        };
        for (const auto& open : openings) {
            open();
            const QPointer<QWidget> dialog = QApplication::activeModalWidget();
            QVERIFY(dialog);
            QTRY_VERIFY(dialog->isActiveWindow());
            m_window->activateWindow(); // as a click beside the dialog does
            QTest::qWait(100);
            QTRY_VERIFY(dialog->isActiveWindow());
            QTest::keyClick(dialog, Qt::Key_Escape);
            QTRY_VERIFY(!QApplication::activeModalWidget() && m_window->isActiveWindow());
        }
    }

    void onThePageRecordings()
    {
        site::Site::Instance()->AddFault({"StartPlayback", "cam-encrypted", 1, {65, 104}}); // it wants its key
        click("btnRecordings");
        auto* tree = m_window->findChild<QTreeView*>("cameraTree");
        auto* page = m_window->findChild<QWidget*>("pageRecordings");
        const struct {
            const char *camera, *part;
            int entry = 0;
        } cases[] = {{"Archive corridor", "KestPlayWindow::CInstantPlaybackDisplayWnd"},
            {"Archive corridor", "m_pRuleSearchBtn", Past::EnableIntrusionDetection},
            {"Encrypted", "UiStreamKeyConfigWindow"},
            {"Archive corridor, sound", "KestPlayWindow::CInstantPlaybackDisplayWnd"}};
        for (const auto& c : cases) {
            const QModelIndex row = find(c.camera);
            tree->scrollTo(row);
            QTest::mouseClick(tree->viewport(), Qt::LeftButton, {}, tree->visualRect(row).center());
            if (c.entry) page->findChild<KestPlayWindow::CPlaybackMenuManager*>()->FindEntry(c.entry)->trigger();
            QTRY_VERIFY2(isDrawn(*page, c.part), c.part);
            QTRY_COMPARE(findCovered(*m_window).join(", "), QString());
        }
    }
};

QTEST_MAIN(ClickScreenTest)
#include "ClickScreenTest.moc"
