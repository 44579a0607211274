// The site's groups and cameras as item models: they follow the site, and searching finds.
#include "Site/Dome.h"
#include "Cortexkit/TreeView.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "KestGUIToolkit/LocationViewWidget.h"
#include "KestGUIToolkit/TreeModels.h"
#include "Panelstore/LogicModel.h"
#include "Support/LoadSite.h"
#include <QAbstractItemModelTester>
#include <QLineEdit>
#include <QSignalSpy>
#include <QStandardItemModel>
#include <QTest>
#include <QToolTip>
#include <thread>

using namespace KestGUIToolkit;
using Panelstore::CLogicModel;

// QTest calls init() before each test, and again before each row of a data table, so a test may
// remove, move or lock cameras without putting them back. The site is one instance for the whole
// process, while a Tree is built inside a test, once the site is loaded, and goes away with it.
class TreeModelsTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();

    // Members are destroyed in reverse order: the testers first, then the search box, the view,
    // the filter and the model, so none outlives what it points to. The testers run in their
    // default mode, in which an inconsistent row or index fails the running test.
    struct Tree { // over the site; every model is checked at each of its changes
        CLogicModel model{Param(), nullptr, nullptr, {}};
        CSecondarySortFilterModel filter;
        cortexkit::CAIExpandTreeView view;
        CLocationViewWidget search;
        QAbstractItemModelTester modelTester{&model}, filterTester{&filter};

        Tree()
        {
            filter.SetSecondaryFilterRole(SecondaryFilterRole);
            // An offline camera carries 0 in this role, so the pattern has to name 0 too, or a
            // camera going offline would drop out of the tree.
            filter.SetSecondaryFilterRegExp("0|1");
            filter.setSourceModel(&model);
            // The view's indexes belong to the filter from here on. An index of the model must
            // pass through mapFromSource() before the view is asked about it.
            view.setModel(&filter);
            search.SetView(&view);
        }
        // Static, because it feeds the initialiser of the first member, when the rest of the Tree
        // doesn't exist yet.
        static Panelstore::LogicNodeParam Param()
        {
            Panelstore::LogicNodeParam param;
            param.options[param.Cameras] = true;
            return param;
        }
        QLineEdit* Line() { return search.findChild<QLineEdit*>(); }
    };
    // Walks two levels, groups and their cameras, in row order. A group without cameras still
    // gives its name and a colon. A model without groups gives an empty string, which is what a
    // search without results is compared with.
    static QString rows(const QAbstractItemModel& model) // "Hall: Door, Desk; Yard: Gate"
    {
        QStringList groups;
        for (int group = 0; group < model.rowCount(); ++group) {
            const QModelIndex index = model.index(group, 0);
            QStringList cameras;
            for (int row = 0; row < model.rowCount(index); ++row)
                cameras << model.index(row, 0, index).data().toString();
            groups << index.data().toString() + ": " + cameras.join(", ");
        }
        return groups.join("; ");
    }
    // The device is the one that init() loads, so setting "recorder" offline reaches the cameras
    // made here.
    static site::Channel camera(const std::string& id, const std::string& name, const std::string& group)
    {
        site::Channel channel;
        channel.id = id;
        channel.name = name;
        channel.groupID = group;
        channel.deviceID = "recorder";
        return channel;
    }
    // The id is the name in lower case, so "Door" is looked up as "door". With no groups given,
    // the cameras join a group that is already there. One Add() carries them all, so neighbours
    // can arrive as a single insertion.
    void add(const std::vector<site::Group>& groups, const QStringList& names, const std::string& group)
    {
        std::vector<site::Channel> channels;
        for (const QString& name : names)
            channels.push_back(camera(name.toLower().toStdString(), name.toStdString(), group));
        m_site->Add(groups, channels);
    }

private slots:
    // The expected rows and counts rest on this: five cameras in Hall, row 0, and two in Yard, row
    // 1. LoadSite() answers with an empty text on success; any other text ends the test here.
    void init()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder"}]})"), QString());
        add({{"hall", "Hall"}}, {"Door", "Desk", "Lift", "Stairs", "Roof"}, "hall");
        add({{"yard", "Yard"}}, {"Gate", "Fence"}, "yard");
    }

    void rowsFollowTheSite()
    {
        Tree tree;
        QCOMPARE(rows(tree.model), QString("Hall: Door, Desk, Lift, Stairs, Roof; Yard: Gate, Fence"));
        // Taken before the changes: a persistent index has to move along when its neighbours go,
        // and turn invalid when its own row does.
        const QPersistentModelIndex roof = tree.model.GetElementIndexByElementID("roof");
        const QPersistentModelIndex fence = tree.model.GetElementIndexByElementID("fence");
        const QPersistentModelIndex lift = tree.model.GetElementIndexByElementID("lift");
        QSignalSpy removed(&tree.model, &QAbstractItemModel::rowsRemoved);
        QSignalSpy inserted(&tree.model, &QAbstractItemModel::rowsInserted);

        m_site->Remove({"desk", "lift", "gate"});
        QCOMPARE(rows(tree.model), QString("Hall: Door, Stairs, Roof; Yard: Fence"));
        // Desk and Lift were rows 1 and 2 of Hall and make one removal; Gate, in Yard, makes the
        // second. Three signals would mean that rows go one by one.
        QCOMPARE(removed.size(), 2); // neighbours go together
        add({}, {"Cellar", "Attic"}, "hall");
        QCOMPARE(rows(tree.model), QString("Hall: Door, Stairs, Roof, Cellar, Attic; Yard: Fence"));
        QCOMPARE(inserted.size(), 1);
        QVERIFY(!lift.isValid());
        QVERIFY(!tree.model.GetElementIndexByElementID("lift").isValid());
        QCOMPARE(roof.data().toString(), QString("Roof"));
        QCOMPARE(tree.model.GetElementIndexByElementID("roof"), QModelIndex(roof));

        // Removing the group takes its cameras too, so the index of Roof dies although nobody
        // named that camera. Yard moves up from row 1 to row 0, and the parent of Fence has to
        // tell the new row.
        m_site->Remove({"hall"});
        add({{"shop", "Shop"}}, {"Till", "Store"}, "shop");
        QCOMPARE(rows(tree.model), QString("Yard: Fence; Shop: Till, Store"));
        QCOMPARE(rows(tree.filter), rows(tree.model));
        QVERIFY(!roof.isValid());
        QCOMPARE(fence.data().toString(), QString("Fence"));
        QCOMPARE(fence.parent().row(), 0);
        QVERIFY(tree.model.GetElementIndexByElementID("till").isValid());
        // Fence, Till and Store: the two groups are not among the elements.
        QCOMPARE(tree.model.GetAllElements().size(), size_t(3));
    }

    void camerasMoveToOtherGroups()
    {
        Tree tree;
        // The id is the same before and after, but the camera joins its group at the end. That
        // holds for Lift as well, which returns to its own group under a new name and lands behind
        // Fence.
        const auto move = [this](const char* id, const char* name, const char* group) {
            m_site->RemoveCamera(id);
            m_site->AddCamera(camera(id, name, group));
        };
        std::thread([&] { // the tree hears of it when all of it is done
            move("door", "Door", "yard");
            move("fence", "Fence", "hall");
            move("lift", "New lift", "hall");
        })
            .join();
        // The changes came from another thread, so they wait for this one to process its events.
        // By then the site is in its final state, and the model must not mix up the old row of an
        // id with the new one.
        QCoreApplication::processEvents();
        QCOMPARE(rows(tree.model), QString("Hall: Desk, Stairs, Roof, Fence, New lift; Yard: Gate, Door"));
        QCOMPARE(rows(tree.filter), rows(tree.model));
        for (const char* id : {"door", "fence", "lift"}) {
            const QPersistentModelIndex row = tree.model.GetElementIndexByElementID(id);
            QVERIFY2(row.isValid() && row.data(ElementIDRole) == id, id);
            // Shows that the row found by this id is tied to the camera that was added last. This
            // change is made on the tree's own thread and is there at once, without processing
            // events.
            m_site->SetOnline(id, false);
            QCOMPARE(row.data(SecondaryFilterRole).toInt(), 0);
        }
    }

    void theIconShowsTheState()
    {
        Tree tree;
        // A plain index will do, since no row comes or goes in this test.
        const QModelIndex door = tree.model.GetElementIndexByElementID("door");
        // Icons can't be compared with each other, so the icon is drawn at 16 pixels and the
        // images are compared. A missing or empty icon gives a null image.
        const auto picture = [&] { return door.data(Qt::DecorationRole).value<QIcon>().pixmap(16).toImage(); };
        const QImage online = picture();
        m_site->SetOnline("recorder", false); // takes its cameras with it
        const QImage offline = picture();
        QVERIFY(!online.isNull() && online != offline);
        m_site->SetOnline("recorder", true);
        QCOMPARE(picture(), online);
        m_site->Change<site::Dome>("door", [](site::Dome& dome) { dome.isThere = true; });
        const QImage dome = picture();
        QVERIFY(!dome.isNull() && dome != online && dome != offline);
        tree.model.setData(door, QIcon(), Qt::DecorationRole); // a mark of somebody else's
        // A change of Desk must leave the mark on Door alone. Door's own change then replaces it,
        // and with the offline picture, although Door is still a dome: offline goes before dome.
        m_site->SetOnline("desk", false);
        QVERIFY(picture().isNull());
        m_site->SetOnline("door", false);
        QCOMPARE(picture(), offline);
    }

    void aCameraThatOneMayNotSeeIsLocked() // whatever else is known of it
    {
        Tree tree;
        const QModelIndex door = tree.model.GetElementIndexByElementID("door");
        const auto picture = [&] { return door.data(Qt::DecorationRole).value<QIcon>().pixmap(16).toImage(); };
        const QImage seen = picture();
        // Losing one of the two rights changes nothing; the lock appears when the second is gone
        // as well.
        m_site->SetRight(2, 1, "door", false); // live view
        QCOMPARE(picture(), seen);             // its recordings can be
        m_site->SetRight(2, 5, "door", false);
        const QImage locked = picture();
        QVERIFY(!locked.isNull() && locked != seen);
        // The lock goes before the offline picture. It also withstands setData(), unlike the icon
        // in theIconShowsTheState(), where an empty mark stayed.
        m_site->SetOnline("door", false);
        QCOMPARE(picture(), locked);
        tree.model.setData(door, QIcon(), Qt::DecorationRole); // the mark of one that was shown
        QCOMPARE(picture(), locked);

        tree.view.expandAll();
        tree.view.show();
        // Sends the view the event that a resting pointer would cause. The row must be expanded
        // and shown first, as visualRect() is empty for a row inside a closed group.
        const auto tip = [&](const char* camera) {
            const QModelIndex row = tree.filter.mapFromSource(tree.model.GetElementIndexByElementID(camera));
            const QPoint place = tree.view.visualRect(row).center();
            QHelpEvent ask(QEvent::ToolTip, place, tree.view.viewport()->mapToGlobal(place));
            QCoreApplication::sendEvent(tree.view.viewport(), &ask);
            return QToolTip::text();
        };
        // Desk is asked first, while no tip is up yet, because QToolTip::text() gives the tip that
        // is showing, whichever row it belongs to.
        QCOMPARE(tip("desk"), QString());
        QCOMPARE(tip("door"), QString("NoRightToSeeThisCamera"));
    }

    void aGroupIsCheckedLikeItsCameras()
    {
        Tree tree;
        const QModelIndex hall = tree.model.index(0, 0);
        // Sets one camera and returns the state of its group as a number: 0 is unchecked, 1 partly
        // checked, 2 checked.
        const auto check = [&](const char* id, Qt::CheckState state) {
            tree.model.setData(tree.model.GetElementIndexByElementID(id), state, Qt::CheckStateRole);
            return hall.data(Qt::CheckStateRole).toInt();
        };
        QVERIFY(!hall.data(Qt::CheckStateRole).isValid()); // no check boxes in a plain tree
        for (const char* id : {"door", "desk", "lift", "stairs"}) QCOMPARE(check(id, Qt::Checked), 1);
        QCOMPARE(check("roof", Qt::Checked), 2);
        // Checking Roof again must not count it twice. The next line still finds five checked
        // cameras, and leaves out Hall, which is checked too but is no camera.
        QCOMPARE(check("roof", Qt::Checked), 2);
        QCOMPARE(GetCheckCount(&tree.model, {}, NodeTypeRole, CameraNode), 5);
        QCOMPARE(check("door", Qt::Unchecked), 1);
        // Door was the one unchecked camera, so the four that remain make the group fully checked
        // without any check being set.
        m_site->RemoveCamera("door");
        QCOMPARE(hall.data(Qt::CheckStateRole).toInt(), 2);
        m_site->Remove({"lift", "stairs", "roof"});
        QCOMPARE(check("desk", Qt::Unchecked), 0);
    }

    void search_data()
    {
        QTest::addColumn<QString>("typed");
        QTest::addColumn<QString>("found");
        // Blanks at the ends are dropped and case doesn't matter.
        QTest::newRow("in one group") << " fEN"
                                      << "Yard: Fence";
        // Door and Desk match by their own names. Neither Gate nor Fence has a "d", but Yard does,
        // and a group that matches keeps all of its cameras.
        QTest::newRow("in both") << "d"
                                 << "Hall: Door, Desk; Yard: Gate, Fence";
        QTest::newRow("a group") << "yar"
                                 << "Yard: Gate, Fence";
        QTest::newRow("nothing") << "xyz"
                                 << "";
        // The text is taken literally. As a pattern it would find Door.
        QTest::newRow("no pattern") << "D.*r"
                                    << "";
        QTest::newRow("only blanks") << "  "
                                     << "Hall: Door, Desk, Lift, Stairs, Roof; Yard: Gate, Fence";
    }
    void search()
    {
        QFETCH(QString, typed);
        Tree tree;
        // One group open and one closed, so that the end of the test can tell whether the search
        // gave both back as they were.
        tree.view.expand(tree.filter.index(1, 0));
        QTest::keyClicks(tree.Line(), typed);
        QTEST(rows(tree.filter), "found");
        // While something is searched for, the groups left must be open, or the matches would be
        // out of sight. Blanks count as no search and leave the groups alone.
        for (int row = 0; row < tree.filter.rowCount() && !typed.trimmed().isEmpty(); ++row)
            QVERIFY(tree.view.isExpanded(tree.filter.index(row, 0)));

        // In some of the data rows Gate is hidden at this moment, so the filter has to take note
        // of a removal that it doesn't show.
        m_site->Remove({"gate"}); // while searching
        tree.Line()->clear();
        QCOMPARE(rows(tree.filter), QString("Hall: Door, Desk, Lift, Stairs, Roof; Yard: Fence"));
        QVERIFY(!tree.view.isExpanded(tree.filter.index(0, 0))); // as it was before
        QVERIFY(tree.view.isExpanded(tree.filter.index(1, 0)));
    }

    void thousandsOfCameras()
    {
        std::vector<site::Group> groups;
        std::vector<site::Channel> channels;
        for (int group = 0; group < 30; ++group) {
            const std::string id = "g" + std::to_string(group);
            groups.push_back({id, "Floor " + std::to_string(group)});
            for (int i = 0; i < 100; ++i) {
                const std::string number = std::to_string(group * 100 + i);
                channels.push_back(camera("c" + number, "Room " + number, id));
            }
        }
        m_site->Add(groups, channels);
        Tree tree;
        tree.view.show();
        // The number of groups left after each key. Typing "room 2" leaves 12: rooms 2 and 20 to
        // 29 are in group 0, 200 to 299 in group 2, and 2000 to 2999 in groups 20 to 29. At "ro"
        // Yard falls away, while Hall stays for Roof until the "m".
        const struct {
            const char* typed;
            int groups;
        } steps[] = {{"r", 32}, {"o", 31}, {"o", 31}, {"m", 30}, {" ", 30}, {"2", 12}, {"9", 3}, {"9", 2}, {"9", 1}};
        for (const auto& step : steps) {
            QTest::keyClicks(tree.Line(), step.typed);
            QCOMPARE(tree.filter.rowCount(), step.groups);
        }
        QCOMPARE(rows(tree.filter), QString("Floor 29: Room 2999"));
        // One backspace for each of the nine characters typed, so the filter widens step by step
        // back to everything.
        for (int i = 0; i < 9; ++i) QTest::keyClick(tree.Line(), Qt::Key_Backspace);
        QCOMPARE(rows(tree.filter), rows(tree.model));
    }

    void theRowUnderThePointerIsLit()
    {
        // Draws nothing and only notes the row that is painted as lit. It is declared before the
        // tree because the view doesn't own its delegate and must not outlive it.
        struct Lit : QStyledItemDelegate {
            mutable QString row;
            void paint(QPainter*, const QStyleOptionViewItem& option, const QModelIndex& index) const override
            {
                if (option.state & QStyle::State_MouseOver) row = index.data().toString();
            }
        } delegate;
        Tree tree;
        tree.view.setItemDelegate(&delegate);
        tree.view.setStyleSheet("QTreeView::item:hover { color: red; }"); // else no row is ever lit
        tree.view.expandAll();
        tree.view.resize(300, 400);
        tree.view.show();
        // The wait lets pending layout and hover events run, and grab() then paints the view at
        // once. An empty answer means that no row was painted as lit.
        const auto lit = [&] {
            delegate.row.clear();
            QTest::qWait(20);
            tree.view.grab();
            return delegate.row;
        };
        QCOMPARE(lit(), QString());
        const QModelIndex lift = tree.filter.mapFromSource(tree.model.GetElementIndexByElementID("lift"));
        const QPoint place = tree.view.visualRect(lift).center();
        // Starting outside the viewport makes the second step a real move into it, wherever the
        // pointer was.
        for (const QPoint& pointer : {QPoint(-90, -90), place})
            QCursor::setPos(tree.view.viewport()->mapToGlobal(pointer));
        QCOMPARE(lit(), QString("Lift"));
        QTest::keyClicks(tree.Line(), "e"); // leaves Desk, Gate and Fence
        // The pointer stands still while the rows move beneath it. With rows of equal height, Lift
        // was the fourth line, after Hall, Door and Desk; now the fourth is Gate, after Hall, Desk
        // and Yard.
        QCOMPARE(lit(), tree.view.indexAt(place).data().toString());
        QVERIFY(lit() != "Lift");
        tree.Line()->clear();
        QCOMPARE(lit(), QString("Lift"));
        tree.view.collapse(tree.filter.index(0, 0));
        QCOMPARE(lit(), tree.view.indexAt(place).data().toString());
    }

    void aButtonTakesOneClick()
    {
        Tree tree;
        QPixmap button(24, 24);
        button.fill(Qt::red);
        const QModelIndex source = tree.model.GetElementIndexByElementID("desk");
        tree.model.setData(source, button, RightPixmapRole);
        tree.view.expandAll();
        tree.view.resize(300, 400);
        tree.view.show();
        const QModelIndex desk = tree.filter.mapFromSource(source);
        const QRect row = tree.view.visualRect(desk);
        // Ten pixels in from the right end of the row, well inside a picture that is 24 wide.
        const QPoint onButton(row.right() - 10, row.center().y());
        QStringList clicked;
        connect(
            &tree.view, &cortexkit::CAIAbstractItemView::SignalClicked, this, [&](const QModelIndex& index, int role) {
                clicked << QString("%1 %2").arg(index.data().toString()).arg(role);
            });
        QSignalSpy opened(&tree.view, &QTreeView::doubleClicked);

        // Neither the left button beside the picture nor the right button on it may count as a
        // click on the button.
        QTest::mouseClick(tree.view.viewport(), Qt::LeftButton, {}, row.center());
        QTest::mouseClick(tree.view.viewport(), Qt::RightButton, {}, onButton);
        QCOMPARE(clicked, QStringList());
        QTest::mouseClick(tree.view.viewport(), Qt::LeftButton, {}, onButton);
        QCOMPARE(clicked, QStringList("Desk 436"));
        QTest::mouseDClick(tree.view.viewport(), Qt::LeftButton, {}, onButton); // goes on from the click
        QTest::mouseRelease(tree.view.viewport(), Qt::LeftButton, {}, onButton);
        QCOMPARE(clicked.size(), 1);
        // A double click on the button must not open the row as well.
        QCOMPARE(opened.size(), 0);
    }

    void aSearchCountsTheRowsThatItHides()
    {
        // Static, because a message handler is a plain function and can't capture a local. It
        // keeps its value between runs, hence the reset.
        static int s_warnings;
        s_warnings = 0;
        QStandardItemModel model;
        auto* group = new QStandardItem("Group");
        group->appendRow(new QStandardItem("Door"));
        model.appendRow(group);
        KestGUIToolkit::CSecondarySortFilterModel found;
        found.setSourceModel(&model);
        found.setFilterFixedString("elsewhere");
        // Asking for a hidden row makes the filter keep a record of the group's children while the
        // group itself is filtered out. Lift is then added behind its back; if that record misses
        // it, adding Desk later finds the counts at odds.
        QVERIFY(!found.mapFromSource(group->child(0)->index()).isValid()); // as a list asks for its chosen row
        group->appendRow(new QStandardItem("Lift"));
        found.setFilterFixedString("");
        const auto before = qInstallMessageHandler(
            [](QtMsgType type, const QMessageLogContext&, const QString&) { s_warnings += type == QtWarningMsg; });
        group->appendRow(new QStandardItem("Desk"));
        // Put back before the checks, since a failing check leaves the function and the handler
        // would stay installed.
        qInstallMessageHandler(before);
        QCOMPARE(s_warnings, 0); // Qt's: it would crash soon
        QCOMPARE(found.rowCount(found.index(0, 0)), 3);
    }
};

// The include after this line is needed because a class with Q_OBJECT stands in a source file: its
// generated code must be compiled along with it.
QTEST_MAIN(TreeModelsTest)
#include "TreeModelsTest.moc"
