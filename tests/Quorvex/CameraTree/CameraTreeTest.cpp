// The camera tree as the user meets it: what clicks and drags do, what it shows, and how it follows the site.
#include "KestGUIToolkit/ItemDataRole.h"
#include "KestGUIToolkit/TreeModels.h"
#include "Quorvex/CameraTree/QuorixCameraModel.h"
#include "Quorvex/CameraTree/QuorixCameraTreeWidget.h"
#include "Quorvex/CameraTree/QuorletTreeView.h"
#include "Site/Dome.h"
#include "Support/LoadSite.h"
#include <QAbstractItemModelTester>
#include <QDrag>
#include <QLineEdit>
#include <QMimeData>
#include <QTest>

using namespace KestGUIToolkit;
using namespace quorvex;
using KestPlayWindow::CLiveViewEvent;

// Drives a real camera tree over a small site with mouse and key events, and compares its icons,
// tips, current row and signals with what is expected. init() gives each test the same start:
// cameras 1 to 3 in hall and 4 in yard, on one recorder; cameras that a test adds are numbered
// from 5. The site is one shared instance that outlives the tree, so it is loaded again before
// each test. Rows are looked up by ID whenever they are needed, because site changes and searching
// move or hide them.
class CameraTreeTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    std::unique_ptr<CQuorixCameraTreeWidget> m_tree;
    CQuorixCameraModel* m_model = nullptr;
    // Found among the children of m_tree, so it dies with the tree in cleanup() and is looked up
    // again in init().
    CQuorletTreeView* m_view = nullptr;

    static site::Channel camera(const std::string& id, const std::string& group)
    {
        site::Channel channel;
        channel.id = id;
        channel.name = "Camera " + id;
        channel.groupID = group;
        channel.deviceID = "recorder";
        return channel;
    }
    // Searches the view's own model, so the index can be handed to the view. Camera IDs are tried
    // before group IDs, and the result is invalid if neither matches, which includes rows hidden
    // by a search.
    QModelIndex row(const char* id) const // in the view; a camera's or a group's
    {
        const auto* rows = m_view->model();
        for (const int role : {ElementIDRole, GroupIDRole})
            for (const QModelIndex& found :
                rows->match(rows->index(0, 0), role, id, 1, Qt::MatchExactly | Qt::MatchRecursive))
                return found;
        return {};
    }
    // In viewport coordinates. The row has to be laid out: one inside a collapsed group has an
    // empty rectangle and no useful centre.
    QPoint place(const char* id) const { return m_view->visualRect(row(id)).center(); }
    QString hint(const char* id) const { return row(id).data(RightPixmapTipRole).toString(); }
    // As an image, since QImage compares by content while QIcon has no comparison.
    QImage icon(const char* id) const { return row(id).data(Qt::DecorationRole).value<QIcon>().pixmap(16).toImage(); }

private slots:
    void init()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder"}]})"), QString());
        // Added before the tree is built, so these cameras reach it at construction; those added
        // in the tests reach it as changes to a living tree.
        m_site->Add({{"hall", "Hall"}, {"yard", "Yard"}},
            {camera("1", "hall"), camera("2", "hall"), camera("3", "hall"), camera("4", "yard")});

        m_tree = std::make_unique<CQuorixCameraTreeWidget>(nullptr);
        m_tree->resize(380, 900);
        m_tree->show();
        m_model = m_tree->GetCameraModel();
        m_view = m_tree->findChild<CQuorletTreeView*>();
    }
    void cleanup() { m_tree.reset(); }

    void whatHasPlayedLooksAsBefore()
    {
        // Changed before the first icon is taken, so the test shows that stopping brings back this
        // camera's own icon and not just that of a plain camera.
        m_site->Change<site::Dome>("1", [](site::Dome& dome) { dome.isThere = true; });
        const QImage before = icon("1");
        m_tree->RefreshCameraPlayState({CLiveViewEvent::Started, "1"});
        QVERIFY(icon("1") != before);
        m_tree->RefreshCameraPlayState({CLiveViewEvent::Stopped, "1"});
        QCOMPARE(icon("1"), before);
    }

    void everyCameraThatGoesIsTold()
    {
        // Checks the model's consistency at its change signals, so it has to exist before the rows
        // change.
        const QAbstractItemModelTester tester(m_view->model());
        QStringList gone;
        // The handler calls back into the tree while the removal is still being told, so the tree
        // has to bear that re-entry.
        connect(m_tree.get(), &CQuorixCameraTreeWidget::SignalCameraRemoved, this, [&](const std::string& id) {
            gone << QString::fromStdString(id);
            m_tree->RefreshCameraPlayState({CLiveViewEvent::Stopped, id}); // as its play window answers
        });
        m_site->Remove({"1", "2"});
        QCOMPARE(gone, QStringList({"1", "2"}));
        // Cameras 1 and 2 are already gone, so removing both groups adds just 3 and 4 to the list;
        // nothing is told twice.
        m_site->Remove({"hall", "yard"}); // with their cameras
        QCOMPARE(gone, QStringList({"1", "2", "3", "4"}));
        QCOMPARE(m_view->model()->rowCount(), 0);
    }

    void everyCameraHasAPreviewButton()
    {
        const QAbstractItemModelTester tester(m_view->model());
        // Covers both ways for a camera to arrive later: 5 and 6 join a group that is shown
        // already, 7 and 8 come with a new one. Their tip differs from that of cameras 1 to 4,
        // which were there at the start.
        m_site->Add(
            {{"shop", "Shop"}}, {camera("5", "hall"), camera("6", "hall"), camera("7", "shop"), camera("8", "shop")});
        for (const char* id : {"1", "2", "3", "4"}) QCOMPARE(hint(id), QString("Preview"));
        for (const char* id : {"5", "6", "7", "8"}) {
            QCOMPARE(hint(id), QString("ViewAllCamerasInGroup"));
            QVERIFY(!row(id).data(RightPixmapRole).value<QPixmap>().isNull());
        }
        QVERIFY(!row("hall").data(RightPixmapRole).isValid());

        // Built with false as its last argument, this model offers no button, neither for camera
        // 1, which it found at construction, nor for 9, added afterwards.
        const CQuorixCameraModel plain(nullptr, CQuorixCameraModel::GroupsWithCameras, false);
        m_site->AddCamera(camera("9", "hall"));
        for (const char* id : {"1", "9"})
            QVERIFY(!plain.GetElementIndexByElementID(id).data(RightPixmapRole).isValid());
    }

    void clicks()
    {
        QStringList started, opened;
        connect(m_tree.get(), &CQuorixCameraTreeWidget::signalStartLiveView, this,
            [&](const QModelIndex& index) { started << index.data(ElementIDRole).toString(); });
        connect(m_tree.get(), &CQuorixCameraTreeWidget::SignalCameraDClicked, this, [&](void* element) {
            opened << QString::fromStdString(static_cast<kest7310::IElement*>(element)->GetID());
        });
        const auto click = [&](const QPoint& place, bool twice) {
            QTest::mouseClick(m_view->viewport(), Qt::LeftButton, {}, place);
            if (twice) QTest::mouseDClick(m_view->viewport(), Qt::LeftButton, {}, place);
        };
        // The button sits at the right end of the row, so 12 pixels in from the viewport's edge
        // hits it, while place() hits the middle of the row.
        const int buttons = m_view->viewport()->width() - 12;
        click(place("2"), false);
        // A group has no button, so a click in the same column must start nothing.
        click({buttons, place("hall").y()}, false);
        for (const char* id : {"hall", "2"}) m_view->OnItemClicked(row(id), TextRole); // some hosts tell of these, too
        QVERIFY(started.isEmpty());
        click({buttons, place("2").y()}, false);
        QCOMPARE(started, QStringList("2"));

        click(place("hall"), true);
        QVERIFY(opened.isEmpty());
        // The double click on the group may have folded it, and camera 3 needs a visible row to be
        // clicked.
        m_view->expandAll();
        click(place("3"), true);
        QCOMPARE(opened, QStringList("3"));
        // Still the one start from the button: a double click opens the camera without also
        // starting it through the other signal.
        QCOMPARE(started.size(), 1);
    }

    // The payload is the group's ID, a slash and the camera's ID. A dragged group leaves the
    // second part empty, as in "yard/", and an entirely empty payload means that no drag began.
    void drag_data()
    {
        QTest::addColumn<QString>("row");
        QTest::addColumn<QString>("payload"); // group and camera
        QTest::newRow("camera") << "2"
                                << "hall/2";
        QTest::newRow("offline") << "3"
                                 << "hall/3"; // to be told why
        QTest::newRow("disabled") << "5"
                                  << "";
        QTest::newRow("group") << "yard"
                               << "yard/";
    }
    void drag()
    {
        // This local hides the method row() from here on; place() still uses the method.
        QFETCH(QString, row);
        // The site is the same for each data row, with 3 offline and 5 disabled; just the dragged
        // row differs.
        m_site->SetOnline("3", false);
        site::Channel disabled = camera("5", "hall");
        disabled.enabled = false;
        m_site->Add({}, {disabled});
        const QPoint from = place(qPrintable(row));
        QTest::mousePress(m_view->viewport(), Qt::LeftButton, {}, from);
        // Qt's default start distance is 10 pixels: the first move stays below it, the second goes
        // well beyond.
        for (const int distance : {5, 40}) {
            // Built by hand so that it carries the left button as held; without that a move isn't
            // part of a drag.
            QMouseEvent move(QEvent::MouseMove, from + QPoint(distance, 0), Qt::NoButton, Qt::LeftButton, {});
            QApplication::sendEvent(m_view->viewport(), &move);
        }
        QString payload;
        // A QDrag is a child of its source, here the view. If there is none, payload stays empty,
        // as the disabled camera expects.
        if (const auto* drag = m_view->findChild<QDrag*>()) // where there is no screen it ends at once
            payload = drag->mimeData()->property("GroupGUID").toString() + '/'
                + drag->mimeData()->property("CameraGUID").toString();
        QTEST(payload, "payload");
    }

    void theIconTellsWhatPlays()
    {
        const QImage idle = icon("1");
        m_tree->RefreshCameraPlayState({CLiveViewEvent::Started, "1"});
        const QImage playing = icon("1");
        QVERIFY(playing != idle);
        m_tree->RefreshCameraPlayState({2, "1"}); // something else happened to it
        QCOMPARE(icon("1"), playing);
        m_tree->RefreshCameraPlayState({CLiveViewEvent::Stopped, "1"});
        QCOMPARE(icon("1"), idle);

        // Being offline outweighs playing: a start told meanwhile leaves the icon as it is.
        m_site->SetOnline("2", false);
        const QImage offline = icon("2");
        QVERIFY(offline != idle);
        m_tree->RefreshCameraPlayState({CLiveViewEvent::Started, "2"});
        QCOMPARE(icon("2"), offline);
        m_site->SetOnline("2", true);
        m_tree->RefreshCameraPlayState({CLiveViewEvent::Restored, "2"});
        // The playing icon was taken from camera 1; it can be compared because both cameras are of
        // the same plain kind.
        QCOMPARE(icon("2"), playing);
        // An ID without a row has to be borne quietly; there is nothing to compare afterwards.
        m_tree->RefreshCameraPlayState({CLiveViewEvent::Stopped, "unknown"});
    }

    void selectingWhileSearching()
    {
        auto* line = m_tree->findChild<QLineEdit*>();
        m_tree->SelectCamera("2");
        // Capitals find "Camera 4", so case doesn't matter, and the selected camera 2 drops out of
        // the view.
        QTest::keyClicks(line, "CAMERA 4");
        QVERIFY(!m_view->currentIndex().isValid()); // hidden, and no other in its place
        line->clear();
        // The selection was kept aside during the search and returns with its row.
        QCOMPARE(m_view->currentIndex(), row("2"));

        QTest::keyClicks(line, "CAMERA 4");
        const QVariant colour = row("4").data(Qt::ForegroundRole);
        QVERIFY(colour.isValid());
        m_tree->SelectCamera("4");
        QCOMPARE(m_view->currentIndex(), row("4"));
        m_tree->SelectCamera("1"); // not among what was found
        QCOMPARE(m_view->currentIndex(), row("4"));
        line->clear();
        // The refused choice of camera 1 isn't made up for later, and camera 2 from before the
        // search doesn't return either: 4 was chosen last among the visible rows.
        QCOMPARE(m_view->currentIndex(), row("4"));
        // The colour marks a find, so it goes with the search.
        QVERIFY(!row("4").data(Qt::ForegroundRole).isValid());
    }

    void searchingByKeys()
    {
        QStringList opened;
        connect(m_tree.get(), &CQuorixCameraTreeWidget::SignalCameraDClicked, this, [&](void* element) {
            opened << QString::fromStdString(static_cast<kest7310::IElement*>(element)->GetID());
        });
        auto* line = m_tree->findChild<QLineEdit*>();
        QTest::keyClick(line, Qt::Key_Return); // nothing is searched for
        QTest::keyClicks(line, "nowhere");
        QTest::keyClick(line, Qt::Key_Return);
        QTest::keyClick(line, Qt::Key_Escape);
        QCOMPARE(line->text(), QString());
        QVERIFY(opened.isEmpty());

        // Matches the group's name and none of its cameras' names, yet the cameras stay reachable:
        // Return opens the first of them.
        QTest::keyClicks(line, "hall");
        QTest::keyClick(line, Qt::Key_Return);
        QCOMPARE(opened, QStringList("1"));
        QTest::keyClick(line, Qt::Key_Down);
        // focusWidget() names the child that holds the focus within its window, so this works even
        // if the window isn't active.
        QCOMPARE(m_tree->focusWidget(), m_view);
        QCOMPARE(m_view->currentIndex(), row("1"));
        QTest::keyClick(m_view, Qt::Key_Down);
        QTest::keyClick(m_view, Qt::Key_Return);
        QCOMPARE(opened, QStringList({"1", "2"}));
        QTest::keyClick(line, Qt::Key_Down);
        QCOMPARE(m_view->currentIndex(), row("2")); // it goes on where the user was

        while (m_tree->focusWidget() == m_view) QTest::keyClick(m_view, Qt::Key_Up);
        // Going up past the top row leads back to the search line and keeps its text; Escape in
        // the view leads back, too, but clears it.
        QCOMPARE(m_tree->focusWidget(), line);
        QCOMPARE(line->text(), QString("hall"));
        m_view->setFocus();
        QTest::keyClick(m_view, Qt::Key_Escape);
        QCOMPARE(m_tree->focusWidget(), line);
        QCOMPARE(line->text(), QString());
    }

    void focusByKeysIsSeen()
    {
        // Style sheets write the :: of a namespace as two hyphens. The colour is the one that
        // isFramed() looks for.
        m_tree->setStyleSheet("cortexkit--CAITreeView { outline: 1px solid #C3D90A; }");
        auto* line = m_tree->findChild<QLineEdit*>();
        m_tree->SetOpen(true);
        // hasFocus() is true just in an active window, so the test waits for that first.
        QVERIFY(QTest::qWaitForWindowActive(m_tree.get()));
        // Reads one pixel in the middle of the row's top edge, where the outline of 1 pixel runs.
        const auto isFramed = [&](const char* id) {
            const QRect place = m_view->visualRect(row(id));
            return m_view->viewport()->grab().toImage().pixelColor(place.center().x(), place.top())
                == QColor("#C3D90A");
        };
        for (const char* current : {"hall", "2"}) { // the first row, and one that was lit before
            line->setFocus();
            QVERIFY(!isFramed(current));
            QTest::keyClick(line, Qt::Key_Tab);
            QVERIFY(m_view->hasFocus());
            // Arriving by Tab also selects the row, and no other beside it.
            QCOMPARE(m_view->selectionModel()->selectedIndexes(), QModelIndexList{row(current)});
            QVERIFY(isFramed(current));
            // Ends the frame, since focus by mouse shows none, and makes 2 the current row. That
            // sets up the second round: Tab lights hall in the first and 2 in the second.
            QTest::mouseClick(m_view->viewport(), Qt::LeftButton, {}, place("2"));
            QVERIFY(!isFramed("2"));
        }
    }

    void checkedRows()
    {
        // Joined in the order given, so the comparisons below check the order as well.
        const auto ids = [](const CQuorixCameraModel::Elements& elements) {
            QStringList ids;
            for (const auto& element : elements) ids << QString::fromStdString(element->GetID());
            return ids.join(' ');
        };
        CQuorixCameraModel cameras(nullptr, CQuorixCameraModel::GroupsWithCameras, false);
        for (const char* id : {"1", "3"})
            cameras.setData(cameras.GetElementIndexByElementID(id), Qt::Checked, Qt::CheckStateRole);
        // The first top row is hall, whose cameras 1 and 3 are checked while 2 is not.
        QCOMPARE(cameras.GetCheckedCameraGUIDs(cameras.index(0, 0)), QVector<std::string>({"1", "3"}));
        QCOMPARE(ids(cameras.GetCheckedCameraObjects()), QString("1 3"));
        QCOMPARE(ids(cameras.GetCheckedCameraObjectsInGroup("yard")), QString());
        QCOMPARE(cameras.FindCheckedItemString("3"), std::string("Camera 3"));
        // A group counts as found here though just two of its three cameras are checked.
        QCOMPARE(cameras.FindCheckedItemString("hall"), std::string("Hall"));
        QCOMPARE(cameras.FindCheckedItemString("2"), std::string());

        // Without camera rows, a check on a group stands for the cameras in it.
        CQuorixCameraModel groups(nullptr, CQuorixCameraModel::GroupsOnly, false);
        QCOMPARE(groups.rowCount(groups.index(0, 0)), 0);
        groups.setData(groups.index(0, 0), Qt::Checked, Qt::CheckStateRole);
        // An invalid parent asks about the whole model. Checking hall yields its cameras 1 to 3,
        // while camera 4 in the unchecked yard stays out.
        QCOMPARE(groups.GetCheckedCameraGUIDs({}), QVector<std::string>({"1", "2", "3"}));
        // No camera row exists to be checked, so this list is empty; the cameras have to be asked
        // for by group, as in the next line.
        QCOMPARE(ids(groups.GetCheckedCameraObjects()), QString());
        QCOMPARE(ids(groups.GetCheckedCameraObjectsInGroup("hall")), QString("1 2 3"));
        QCOMPARE(groups.FindCheckedItemString("hall"), std::string("Hall"));
        QCOMPARE(groups.FindCheckedItemString("yard"), std::string());
    }
};

QTEST_MAIN(CameraTreeTest)
#include "CameraTreeTest.moc"
