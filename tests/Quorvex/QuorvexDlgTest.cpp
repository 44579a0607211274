// The dashboard itself: its looks on screens of every width, and what clicks do to it.
#include "KestGUIToolkit/ItemDataRole.h"
#include "Quorvex/CameraTree/QuorixCameraModel.h"
#include "Quorvex/CameraTree/QuorixCameraTreeWidget.h"
#include "Quorvex/PreviewWindows.h"
#include "Quorvex/Public/NoDataPanel.h"
#include "Quorvex/QuorvexDlg.h"
#include "Site/Dome.h"
#include "Site/LiveStream.h"
#include "Support/Drop.h"
#include "Support/LoadSite.h"
#include "Support/PlayWindow.h"
#include "Support/SetRight.h"
#include "ui/LiveView/LiveViewWndTitle.h"
#include "ui/PTZ/PTZControlWnd.h"
#include <QAbstractButton>
#include <QLabel>
#include <QLineEdit>
#include <QTest>
#include <QTreeView>

using quorvex::CQuorvexDlg;

// Drives a whole dashboard with clicks, keys, drops and changes of the site, and reads the outcome
// back through its child widgets. Before each test init() loads the same three cameras; the test
// then builds its own dashboard with shown() and acts on it. Many compare previews(), one string
// for the four play windows: "a[-]--" means camera a in the first, and the second selected and
// idle. Pictures start and stop with a delay, so what depends on that is awaited with the QTRY_
// macros. The site is a single object that outlives the dashboards.
class QuorvexDlgTest : public QObject {
    Q_OBJECT

    // as on a screen with a task bar of 40 pixels
    static std::unique_ptr<CQuorvexDlg> shown(int width, int height)
    {
        auto dialog = std::make_unique<CQuorvexDlg>(nullptr);
        // The first rectangle is what the task bar leaves, the second the whole screen. Handing
        // them in lets a test choose a width that the real screen does not have.
        dialog->SetScreenGeometry({0, 0, width, height - 40}, {0, 0, width, height});
        dialog->show();
        return dialog;
    }
    static void click(QWidget* parent, const char* name)
    {
        QTest::mouseClick(parent->findChild<QWidget*>(name), Qt::LeftButton);
    }
    static QRect place(const CQuorvexDlg& dialog, const char* name) // on the dashboard; empty when it cannot be seen
    {
        const auto* widget = dialog.findChild<QWidget*>(name);
        return widget->isVisible() ? QRect(widget->mapTo(&dialog, QPoint()), widget->size()) : QRect();
    }

    static QModelIndex row(const QTreeView* tree, const char* camera)
    {
        const auto* model = tree->model();
        // Searches from the first row down through the groups and stops at the first hit; value(0)
        // turns no hit into an invalid index.
        return model->match(model->index(0, 0), Qt::DisplayRole, camera, 1, Qt::MatchExactly | Qt::MatchRecursive)
            .value(0);
    }
    static void doubleClick(QTreeView* tree, const char* camera)
    {
        // A double click follows a plain one, so both are sent. They go to the viewport because
        // visualRect counts in its coordinates.
        const QPoint place = tree->visualRect(row(tree, camera)).center();
        QTest::mouseClick(tree->viewport(), Qt::LeftButton, {}, place);
        QTest::mouseDClick(tree->viewport(), Qt::LeftButton, {}, place);
    }
    static bool isMarked(const QTreeView* tree, const char* camera) // as playing
    {
        // QIcon has no comparison of its own, so both are drawn at 16 pixels and the images
        // compared.
        const QIcon playing = quorvex::CQuorixCameraModel::GetCameraIcon(true, true, true);
        const QIcon shown = row(tree, camera).data(Qt::DecorationRole).value<QIcon>();
        return shown.pixmap(16).toImage() == playing.pixmap(16).toImage();
    }
    static QString previews(const CQuorvexDlg& dialog) // cameras of the play windows, the selected one in brackets
    {
        QString text;
        for (const auto* window : dialog.findChildren<CStreamPlayWindowWithTask*>()) {
            const kest7310::ICamera* camera = window->GetPreviewCamera();
            const QString name = camera ? QString::fromStdString(camera->GetID()) : "-";
            // The selection is a property of the holder around the play window, not of the window
            // itself.
            text += window->parent()->property("bSelected").toBool() ? "[" + name + "]" : name;
        }
        return text;
    }

private slots:
    void init()
    {
        // The tree shows names and the previews show ids: Door is a, Desk is b, Lift is c. Only c
        // is given a dome, so it serves for steering.
        QCOMPARE(LoadHall(R"(
            {"id": "a", "name": "Door"},
            {"id": "b", "name": "Desk"},
            {"id": "c", "name": "Lift", "no": 2, "dome": {"tilt": 45}})"),
            QString());
    }

    void camerasGoToTheNextIdleWindow()
    {
        const auto dialog = shown(1920, 1080); // with two play windows
        auto* tree = dialog->findChild<quorvex::CQuorixCameraTreeWidget*>()->findChild<QTreeView*>();
        QCOMPARE(previews(*dialog), QString("[-]---"));
        // The camera fills the selected window, and the selection moves on to the next idle one.
        doubleClick(tree, "Door");
        QCOMPARE(previews(*dialog), QString("a[-]--"));
        const auto windows = dialog->findChildren<CStreamPlayWindowWithTask*>();
        QTest::mouseClick(windows[0], Qt::LeftButton);
        doubleClick(tree, "Door"); // which the window shows already
        QCOMPARE(previews(*dialog), QString("[a]---"));
        // With Door here too, both shown windows are busy, so the selection stays; the other two
        // are not used. Desk then replaces the camera of the selected window.
        QTest::mouseClick(windows[1], Qt::LeftButton);
        doubleClick(tree, "Door");
        QCOMPARE(previews(*dialog), QString("a[a]--"));
        doubleClick(tree, "Desk");
        QCOMPARE(previews(*dialog), QString("a[b]--"));
    }

    void camerasAreDropped()
    {
        const auto dialog = shown(1920, 1080);
        auto* tree = dialog->findChild<quorvex::CQuorixCameraTreeWidget*>()->findChild<QTreeView*>();
        auto* window = dialog->findChildren<CStreamPlayWindowWithTask*>()[1];
        QString told;
        // Notes starts as + and stops as -, so a needless restart between the steps would show in
        // the text.
        connect(window, &CStreamPlayWindowWithTask::SignalUpdateLiveViewState,
            [&](const KestPlayWindow::CLiveViewEvent& event) {
                const QString camera = QString::fromStdString(event.GetCameraID());
                if (event.GetState() == event.Started) told += "+" + camera;
                if (event.GetState() == event.Stopped) told += "-" + camera;
            });
        const auto afterDrop = [&](const char* group, const char* camera) {
            QMimeData dragged;
            // The drop is judged by these two properties together: a camera counts only with its
            // group, and a group without a camera leaves the picture alone.
            dragged.setProperty("GroupGUID", group);
            dragged.setProperty("CameraGUID", camera);
            drop(window, tree, dragged);
            return previews(*dialog);
        };
        QCOMPARE(afterDrop("hall", "a"), QString("-[a]--"));
        QTRY_COMPARE(told, QString("+a"));
        // The selection moves on when the picture has started, not with the drop itself.
        QCOMPARE(previews(*dialog), QString("[-]a--"));     // the next one goes to the idle window
        QCOMPARE(afterDrop("hall", ""), QString("-[a]--")); // a group has no place in one window
        QCOMPARE(afterDrop("", "b"), QString("-[a]--"));    // this is not from the tree
        QCOMPARE(afterDrop("hall", "a"), QString("-[a]--"));
        QCOMPARE(afterDrop("hall", "b"), QString("-[b]--"));
        QTRY_COMPARE(told, QString("+a-a+b")); // a camera that was there already went on
    }

    void theWindowUnderADraggedCameraIsFramed()
    {
        const auto dialog = shown(1920, 1080);
        // No real drag takes place here, so the source has to be set by hand before the events are
        // sent.
        s_dragSource = dialog->findChild<quorvex::CQuorixCameraTreeWidget*>()->findChild<QTreeView*>();
        // These two are the ones shown. The first is selected and the second is not, and the frame
        // must appear on both and go again when the drag leaves.
        for (QWidget* window : dialog->findChildren<CStreamPlayWindowWithTask*>().mid(0, 2)) {
            const auto frame = [&] { return window->parentWidget()->grab().toImage().pixelColor(0, 99); };
            const auto enter = [&](const char* camera) {
                QMimeData dragged;
                dragged.setProperty("CameraGUID", camera);
                QDragEnterEvent event({5, 5}, Qt::MoveAction, &dragged, Qt::LeftButton, {});
                QApplication::sendEvent(window, &event);
                return frame();
            };
            const QColor before = frame();
            QCOMPARE(enter(""), before); // a group
            QVERIFY(enter("a") != before);
            QDragLeaveEvent leave;
            QApplication::sendEvent(window, &leave);
            QCOMPARE(frame(), before);
        }
    }

    void theTreeShowsTheCameraOfTheSelectedWindow()
    {
        const auto dialog = shown(1920, 1080);
        auto* tree = dialog->findChild<quorvex::CQuorixCameraTreeWidget*>()->findChild<QTreeView*>();
        dialog->Previews().RestorePreviewCameras({"a", "c"});
        QCOMPARE(previews(*dialog), QString("[a]c--"));
        const auto windows = dialog->findChildren<CStreamPlayWindowWithTask*>();
        // The second window comes first, because the first is selected from the start and a click
        // on it would change nothing.
        for (const auto& [window, camera] : {std::pair(windows[1], "Lift"), std::pair(windows[0], "Door")}) {
            QTest::mouseClick(window, Qt::LeftButton);
            QCOMPARE(tree->currentIndex().data().toString(), QString(camera));
        }
    }

    void aCameraIsSteeredFromItsPicture()
    {
        const auto dialog = shown(1920, 1080);
        dialog->Previews().RestorePreviewCameras({"a", "c"});
        auto* window = dialog->findChildren<CStreamPlayWindowWithTask*>()[1];
        // Steering is switched on from the menu once the picture plays, and the mode of the
        // gestures tells when it is ready.
        QTRY_VERIFY(inside(*window).ui.preview->IsPlaying());
        window->OnShowMenu({});
        inside(*window).ui.liveMenu->GetAction(CLiveViewMenuMgr::OpenPTZControl)->trigger();
        QTRY_VERIFY(inside(*window).ui.gestures->GetMode());
        const auto direction = [] { return site::FindLook("c")->view.pan; };
        // A press near the left edge turns the camera left for as long as the button is held. The
        // pan is read from the site in degrees round the circle, so a small turn left of 0 gives a
        // value just under 360, which is more than 180.
        QTest::mousePress(inside(*window).ui.live, Qt::LeftButton, {}, {5, inside(*window).ui.live->height() / 2});
        QTRY_VERIFY(direction() > 180); // to the left
        QTest::mouseRelease(inside(*window).ui.live, Qt::LeftButton, {}, {5, 5});
        // The stop gets a moment to reach the site; after that two readings 50 ms apart must
        // agree.
        QTest::qWait(50);
        const double now = direction();
        QTest::qWait(50);
        QCOMPARE(direction(), now);
        const auto* panel = dialog->findChild<CPTZControlWnd*>();
        QCOMPARE(panel->GetCamera(), window->GetPreviewCamera());
        // The panel must let go of its camera when the site loses it, and not only when another is
        // chosen.
        site::Site::Instance()->RemoveCamera("c");
        QTRY_VERIFY(!panel->GetCamera());
    }

    void theHostStopsAllPictures()
    {
        const auto dialog = shown(1920, 1080);
        auto* cameras = dialog->findChild<quorvex::CQuorixCameraTreeWidget*>();
        emit cameras->signalStartLiveView(row(cameras->findChild<QTreeView*>(), "Lift")); // by the button in its row
        QCOMPARE(previews(*dialog), QString("c[-]--"));
        // One id for each of the four windows in their order, with an empty one for an idle
        // window.
        QCOMPARE(dialog->Previews().GetPreviewCameras(), std::vector<std::string>({"c", "", "", ""}));
        dialog->Previews().StopAllPreviews();
        QCOMPARE(previews(*dialog), QString("-[-]--"));
        // Stopping and restoring leave the selection on the second window. The list may be shorter
        // than four; the remaining windows stay empty.
        dialog->Previews().RestorePreviewCameras({"a", "c"});
        QCOMPARE(previews(*dialog), QString("a[c]--"));
        // An offline camera gets no picture, but its id stays in the list, so the windows and the
        // list differ here.
        site::Site::Instance()->SetOnline("a", false);
        dialog->Previews().RestorePreviewCameras({"a", "c"});
        QCOMPARE(previews(*dialog), QString("-[c]--"));
        QCOMPARE(dialog->Previews().GetPreviewCameras(),
            std::vector<std::string>({"a", "c", "", ""})); // it may be back by then
        dialog->Previews().RestorePreviewCameras({"b"});
        // Closing stops the picture that was just restored; the dialog object itself lives on in
        // its pointer and can still be asked.
        dialog->OnBtnCloseWnd();
        QCOMPARE(previews(*dialog), QString("-[-]--"));
    }

    void aCameraOfTwoGroupsStaysWhenOneGoes()
    {
        const auto dialog = shown(1920, 1080);
        QStandardItemModel second;
        // The second group holds the same id under another parent. appendRow hands the items over
        // to the model, which deletes them.
        auto *group = new QStandardItem("Yard"), *camera = new QStandardItem("Door");
        group->setData(KestGUIToolkit::GroupNode, KestGUIToolkit::NodeTypeRole);
        camera->setData(KestGUIToolkit::CameraNode, KestGUIToolkit::NodeTypeRole);
        camera->setData("a", KestGUIToolkit::ElementIDRole);
        group->appendRow(camera);
        second.appendRow(group);
        auto* site = dialog->findChild<quorvex::CQuorixCameraTreeWidget*>()->GetCameraModel();
        site->AddModel(&second);
        dialog->Previews().RestorePreviewCameras({"a", "b"});
        site->RemoveModel(&second);
        // Lets queued events run, so that a stop which comes late would be seen as well.
        QCoreApplication::processEvents();
        QCOMPARE(previews(*dialog), QString("[a]b--"));
    }

    void picturesHaveTheChosenShape()
    {
        site::Site* const site = site::Site::Instance();
        // Set before the dashboard exists, so it must be read on start; the change to 0 further
        // down must reach a dashboard that is already open.
        site->SetSetting("scaleMode", 1);
        const auto dialog = shown(1920, 1080);
        const auto isNarrow = [&](int window) { // as 4:3, in a wide window
            // The 20 pixels leave room for a frame, so a picture that fills its window is not
            // taken for narrow.
            const auto* live = dialog->findChildren<QLabel*>("m_pLiveViewWindow")[window];
            return live->width() < live->parentWidget()->width() - 20;
        };
        QVERIFY(isNarrow(0) && isNarrow(1));
        site->SetSetting("scaleMode", 0);
        QVERIFY(!isNarrow(0) && !isNarrow(1));
    }

    void theTreeMarksWhatPlays()
    {
        const auto dialog = shown(1920, 1080);
        auto* tree = dialog->findChild<quorvex::CQuorixCameraTreeWidget*>()->findChild<QTreeView*>();
        const auto windows = dialog->findChildren<CStreamPlayWindowWithTask*>();
        // The first puts Door into the first window and moves the selection on, so the second puts
        // it into the other window as well.
        doubleClick(tree, "Door");
        doubleClick(tree, "Door");
        QTRY_VERIFY(isMarked(tree, "Door"));
        windows[0]->StopPreview();
        windows[0]->StartPreview("b");
        QTRY_VERIFY(isMarked(tree, "Desk"));
        QVERIFY(isMarked(tree, "Door")); // the other window still shows it
        windows[1]->StopPreview();
        QTRY_VERIFY(!isMarked(tree, "Door"));

        const auto* stream = inside(*windows[0]).ui.title->findChild<QLabel*>("m_pAnalyzeResultLabel");
        // Waits until the title has something to say about the stream before the site is made to
        // end it.
        QTRY_VERIFY(!stream->text().isEmpty());
        site::Site::Instance()->Change<site::LiveStream>("b", [](auto& live) { live.notices.push_back({1}); });
        QTRY_VERIFY(!isMarked(tree, "Desk")); // it has ended by itself

        site::Site::Instance()->Remove({"hall"});
        QTRY_COMPARE(previews(*dialog), QString("-[-]--"));
    }

    void screenClasses()
    {
        // The name of the tree and the property for the sizes change at different widths: at 3840
        // the sizes are already 4k, while the tree is 2k until 4096. The pairs 1366 and 1367, 1920
        // and 1921, 4095 and 4096 try both sides of a step.
        const struct {
            int width;
            const char *tree, *sizes;
            int counter; // height of its digits
        } cases[] = {
            {1366, "m_pTreeView_VQTRA_1366", "1366", 24},
            {1367, "m_pTreeView_VQTRA_1600", "1600", 32},
            {1600, "m_pTreeView_VQTRA_1600", "1600", 32},
            {1920, "m_pTreeView_VQTRA_1920", "1920", 40},
            {1921, "m_pTreeView_VQTRA_2k", "2k", 44},
            {3840, "m_pTreeView_VQTRA_2k", "4k", 80},
            {4095, "m_pTreeView_VQTRA_2k", "4k", 80},
            {4096, "m_pTreeView_VQTRA_4k", "4k", 80},
        };
        for (const auto& c : cases) {
            const auto dialog = shown(c.width, c.width * 9 / 16);
            QCOMPARE(dialog->findChild<QTreeView*>()->objectName(), QString(c.tree));
            QCOMPARE(dialog->property("screen").toString(), QString(c.sizes));
            // fontInfo tells the size that is really used, where font would tell the one asked
            // for.
            QCOMPARE(dialog->findChild<QLabel*>("labelFace")->fontInfo().pixelSize(), c.counter);
        }
    }

    void everythingLiesOnTheScreen()
    {
        const auto dialog = shown(1920, 1080);
        for (const QSize& size : {QSize(1920, 1080), QSize(1366, 768), QSize(3840, 2160)}) {
            // The same dashboard is laid out again, first smaller and then larger, so nothing may
            // be left over from the size before. No task bar takes space here.
            dialog->SetScreenGeometry({{}, size}, {{}, size});
            QCoreApplication::processEvents(); // the layouts follow
            const QRect screen(QPoint(), size);
            // Holds the part above, since the parts must stand below one another. An empty
            // rectangle has its bottom at -1, so the first part may start at 0.
            QRect taken;
            for (const char* part : {"widgetTopBtns", "framePreviewLeft", "widgetHuman", "widgetVehicle"}) {
                QVERIFY2(screen.contains(place(*dialog, part)), part);
                if (QByteArray(part) == "widgetTopBtns") continue;
                QVERIFY2(taken.bottom() < place(*dialog, part).top(), part);
                taken = place(*dialog, part);
            }
            QVERIFY(screen.contains(place(*dialog, "m_pFaceContrastScrollArea")));
            QVERIFY(place(*dialog, "widgetRealSnap").isEmpty()); // there is room for two rows
            for (const auto* empty : dialog->findChildren<quorvex::CNoDataRowPanel*>())
                if (empty->isVisible()) QCOMPARE(empty->size(), empty->parentWidget()->size());
            // The heading of the live view and the button of the face column stand on one line,
            // give or take a pixel.
            const int heads = place(*dialog, "LabelLiveView").center().y() - place(*dialog, "btnF").center().y();
            QVERIFY2(qAbs(heads) <= 1, qPrintable(QString::number(heads)));
        }
    }

    void aClickSelectsAPlayWindow()
    {
        const auto dialog = shown(1920, 1080);
        const auto selected = [&] { // the numbers of the windows that have the frame
            QString numbers;
            for (const char* number : {"1", "2", "3", "4"}) {
                const auto* holder = dialog->findChild<QWidget*>(QString("m_pWidgetPreview%1JQ").arg(number));
                if (holder->property("bSelected").toBool()) numbers += number;
            }
            return numbers;
        };
        QCOMPARE(selected(), QString("1"));
        const auto windows = dialog->findChildren<QLabel*>("m_pLiveViewWindow");
        QTest::mouseClick(windows[1], Qt::LeftButton);
        QCOMPARE(selected(), QString("2"));

        // Without an active window setFocus would not give the play window the focus yet.
        QVERIFY(QTest::qWaitForWindowActive(dialog.get()));
        auto* first = dialog->findChild<CStreamPlayWindowWithTask*>();
        const auto frame = [&] { return first->parentWidget()->grab().toImage().pixelColor(0, 99); };
        // Three colours are told apart: plain, focused and selected. Focus alone does not select,
        // Return does, and the focus colour covers the selected one until a click with the mouse.
        const QColor unselected = frame();
        first->setFocus(Qt::TabFocusReason);
        QCOMPARE(selected(), QString("2"));
        const QColor focused = frame();
        QVERIFY(focused != unselected);
        QTest::keyClick(first, Qt::Key_Return);
        QCOMPARE(selected(), QString("1"));
        QCOMPARE(frame(), focused);
        QTest::mouseClick(first, Qt::LeftButton);
        QVERIFY(frame() != focused && frame() != unselected); // only selected
    }

    void theKeysGoOnBelowARefusedCamera()
    {
        setRight(Right::LiveView, "b", false);
        const auto dialog = shown(1920, 1080);
        // Fills both shown windows, so a camera started next replaces the one in the selected
        // window.
        dialog->Previews().RestorePreviewCameras({"a", "a"});
        QVERIFY(QTest::qWaitForWindowActive(dialog.get()));
        click(dialog.get(), "btnShrink");
        auto* tree = dialog->findChild<quorvex::CQuorixCameraTreeWidget*>()->findChild<QTreeView*>();
        tree->setFocus();
        tree->setCurrentIndex(row(tree, "Door"));
        // Return on Desk is refused, yet the focus and the current row must stay there, or the
        // next Down would not lead to Lift.
        for (const char* camera : {"Desk", "Lift"}) {
            QTest::keyClick(tree, Qt::Key_Down);
            QCOMPARE(tree->currentIndex().data().toString(), QString(camera));
            QTest::keyClick(tree, Qt::Key_Return);
        }
        QCOMPARE(previews(*dialog), QString("[c]a--"));
        // Given back, because the right is not kept in this dashboard and would not go with it.
        setRight(Right::LiveView, "b", true);
    }

    void theFaceColumnHasTwoPages()
    {
        const auto dialog = shown(1920, 1080);
        // Tells whether the face page is hidden and then whether the other one is, so false and
        // true mean that the face page is open.
        const auto pages = [&] {
            return QPair(
                place(*dialog, "m_pFaceContrastScrollArea").isEmpty(), place(*dialog, "m_pHFPDScrollArea").isEmpty());
        };
        QCOMPARE(pages(), QPair(false, true));
        click(dialog.get(), "btnH");
        QCOMPARE(pages(), QPair(true, false));
        QVERIFY(!dialog->findChild<QAbstractButton*>("btnF")->isChecked());
        dialog->SetScreenGeometry({0, 0, 1366, 728}, {0, 0, 1366, 768});
        QCOMPARE(pages(), QPair(true, false)); // a new layout keeps the page
        click(dialog.get(), "btnF");
        QCOMPARE(pages(), QPair(false, true));
    }

    void focusStaysWithTheVideo() // when whatever had it hides
    {
        const auto dialog = shown(1920, 1080);
        QVERIFY(QTest::qWaitForWindowActive(dialog.get()));
        QWidget* selected = dialog->findChild<CStreamPlayWindowWithTask*>();
        auto* button = dialog->findChild<QWidget*>("btnH");
        button->setFocus();
        dialog->SetScreenGeometry({0, 0, 1366, 728}, {0, 0, 1366, 768}); // lays all out again, as new settings do
        QCOMPARE(QApplication::focusWidget(), button);
        // Qt by itself would pass the focus along the tab order; here it has to land on the
        // selected play window.
        button->hide();
        QCOMPARE(QApplication::focusWidget(), selected);
    }

    void theCameraTreeSlidesInAndOut()
    {
        const auto dialog = shown(1920, 1080);
        const auto* tree = dialog->findChild<quorvex::CQuorixCameraTreeWidget*>();
        QVERIFY(QTest::qWaitForWindowActive(dialog.get()));
        // Closed, the tree reaches into the dashboard only as far as column 25; open, it starts at
        // 1.
        QCOMPARE(tree->geometry().right(), 25);
        click(dialog.get(), "btnShrink");
        QCOMPARE(tree->x(), 1);
        auto* line = tree->findChild<QLineEdit*>();
        QCOMPARE(QApplication::focusWidget(), line);
        // The space belongs to the search text here, although it presses a button that has the
        // focus.
        QTest::keyClicks(QApplication::focusWidget(), "d k");
        QCOMPARE(line->text(), QString("d k"));
        QTest::keyClick(line, Qt::Key_F5); // nobody's, and no reason to close the tree
        QCOMPARE(tree->x(), 1);
        click(dialog.get(), "btnShrink");
        QCOMPARE(tree->geometry().right(), 25);
        QTest::keyClicks(QApplication::focusWidget(), " x"); // not for what has gone
        QCOMPARE(line->text(), QString("d k"));
        QCOMPARE(tree->geometry().right(), 25);

        // Escape works in two steps, from the line as well as from the tree: the first clears the
        // search text and leaves the tree open, the second closes it. Down leads from the line
        // into the rows, and is sent again so that the second Escape starts there too.
        for (const bool isInTree : {false, true}) {
            click(dialog.get(), "btnShrink");
            QTest::keyClicks(line, "d");
            if (isInTree) QTest::keyClick(line, Qt::Key_Down);
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Escape);
            QCOMPARE(line->text(), QString());
            QCOMPARE(tree->x(), 1);
            if (isInTree) QTest::keyClick(line, Qt::Key_Down);
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Escape);
            QCOMPARE(tree->geometry().right(), 25);
        }
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Escape); // there is nothing more to close
        QCOMPARE(tree->geometry().right(), 25);
        // Closing has left the focus where Return opens the tree, so the keyboard is enough to
        // come back.
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return); // opens it again
        QCOMPARE(tree->x(), 1);
    }
};

QTEST_MAIN(QuorvexDlgTest)
#include "QuorvexDlgTest.moc"
