/*
 * Checks a combo box whose choices are the items inside the groups of a two-level tree; a group
 * itself cannot be chosen. The tests change the tree under the box, choose by code, by keyboard
 * and by mouse, and compare the shown text, the current index and the signals. Each test starts
 * from the model and box that init builds anew, with nothing chosen. A small part also checks the
 * model that puts a row for clearing above the groups.
 */
#include "ui/LiveView/GroupComboBox.h"
#include <QLineEdit>
#include <QSignalSpy>
#include <QStandardItemModel>
#include <QTest>
#include <QTreeView>

class GroupComboBoxTest : public QObject {
    Q_OBJECT

    std::unique_ptr<QStandardItemModel> m_rooms; // "1a" and "1b" in group "1", and so on
    std::unique_ptr<CGroupComboBox> m_box;

    // Searches the top level only, so "1" finds the group and no item inside it. Without such a
    // group the result is null.
    QStandardItem* group(const QString& name) const { return m_rooms->findItems(name).value(0); }

private slots:
    void init()
    {
        m_rooms = std::make_unique<QStandardItemModel>();
        m_box = std::make_unique<CGroupComboBox>();
        for (const QString name : {"0", "1", "2"}) {
            auto* group = new QStandardItem(name);
            m_rooms->appendRow(group);
            // Group "0" stays empty, so the first group of the tree has nothing to choose.
            if (name != "0") group->appendRows({new QStandardItem(name + "a"), new QStandardItem(name + "b")});
        }
        m_box->SetLocationModel(m_rooms.get());
    }

    void theChoiceFollowsTheTree()
    {
        QString told;
        connect(m_box.get(), &CGroupComboBox::SignalCurrentIndexChanged,
            [&](const QModelIndex& index) { told = index.data().toString(); });
        QCOMPARE(m_box->currentText(), QString());
        m_box->SetCurrentIndex(group("1")->index()); // no item
        QCOMPARE(m_box->currentText(), QString());
        m_box->SetCurrentIndex(group("1")->child(1)->index());
        // The two insertions move the chosen item from row 1 to row 2 of its group, and the group
        // from row 1 to row 2 of the tree. The choice has to follow the item, not the numbers.
        group("1")->insertRow(0, new QStandardItem("1c"));
        m_rooms->insertRow(0, new QStandardItem("3"));
        QCOMPARE(m_box->currentText(), QString("1b"));
        QCOMPARE(m_box->CurrentModelIndex(), group("1")->child(2)->index());
        group("1")->child(0)->setText("1c new"); // not the chosen one
        QCOMPARE(m_box->currentText(), QString("1b"));
        group("1")->child(2)->setText("1 new");
        QCOMPARE(m_box->currentText(), QString("1 new"));

        // The group holds "1c new", "1a" and "1 new" here. When the chosen last one goes, the
        // choice falls to its neighbour "1a", not to the first item. Removing "1c new" then
        // changes nothing, and removing "1a" leaves the box empty although group "2" still has
        // items.
        group("1")->removeRow(2);
        QCOMPARE(m_box->currentText(), QString("1a")); // the last one now
        group("1")->removeRow(0);
        QCOMPARE(m_box->currentText(), QString("1a"));
        group("1")->removeRow(0);
        QCOMPARE(m_box->currentText(), QString());
        QVERIFY(!m_box->CurrentModelIndex().isValid());
        // The signal has named "1b" before, so an empty text means that it came again with an
        // invalid index when the choice was lost.
        QCOMPARE(told, QString());
        // The emptied box still belongs to group "1": an item added to "2" is ignored, while "1d"
        // is chosen at once.
        group("2")->appendRow(new QStandardItem("2c")); // of another group
        QCOMPARE(m_box->currentText(), QString());
        group("1")->appendRow(new QStandardItem("1d"));
        QCOMPARE(m_box->currentText(), QString("1d"));
        // The tree is "3", "0", "1", "2" here. Once the group of the choice is removed as a whole,
        // the first item of the remaining group takes over.
        m_rooms->removeRows(0, 2); // the empty ones
        m_rooms->removeRow(group("1")->row());
        QCOMPARE(m_box->currentText(), QString("2a"));
        m_rooms->removeRows(0, m_rooms->rowCount());
        QCOMPARE(m_box->currentText(), QString());
        // With no former group left, only the first new group counts: "5a" leaves the box empty,
        // "4a" is chosen.
        for (const QString name : {"4", "5"}) m_rooms->appendRow(new QStandardItem(name)); // a new tree
        group("5")->appendRow(new QStandardItem("5a"));
        QCOMPARE(m_box->currentText(), QString());
        group("4")->appendRow(new QStandardItem("4a"));
        QCOMPARE(m_box->currentText(), QString("4a"));
    }

    void theChoiceCanBeTakenBack()
    {
        QVector<QModelIndex> chosen;
        connect(m_box.get(), &CGroupComboBox::SignalCurrentIndexChanged, [&](QModelIndex index) { chosen += index; });
        const QModelIndex item = group("1")->child(1)->index();
        // The second round shows that an item can be chosen again after it was cleared, and that
        // this is signalled again.
        for (int time = 0; time < 2; ++time) {
            m_box->SetCurrentIndex(item);
            QCOMPARE(m_box->currentText(), QString("1b"));
            m_box->ClearSelection();
            QCOMPARE(m_box->currentText(), QString());
            QVERIFY(!m_box->CurrentModelIndex().isValid());
        }
        // Two signals for two choices: ClearSelection itself sends none.
        QCOMPARE(chosen, QVector<QModelIndex>(2, item));
        CCombinationModelWithClearItem model;
        model.AddModel(m_rooms.get());
        // Three groups and the row for clearing, which comes first and alone has data for
        // ClearRole.
        QCOMPARE(model.rowCount(), 4);
        QCOMPARE(model.index(0, 0).data(CCombinationModelWithClearItem::ClearRole).toString(), QString("Clear"));
        QVERIFY(!model.index(1, 0).data(CCombinationModelWithClearItem::ClearRole).isValid());
    }

    void itemsAreFoundByTheirName()
    {
        m_box->show();
        const QSignalSpy presses(m_box.get(), &CGroupComboBox::SignalPressed);
        for (int time = 0; time < 2; ++time) { // then it is chosen already
            m_box->showPopup();
            const auto* list = m_box->findChild<KestGUIToolkit::CFilterViewContainer*>();
            QVERIFY(list->isVisible());
            auto* line = list->findChild<QLineEdit*>();
            QTest::keyClicks(line, "2b");
            QTest::keyClick(line, Qt::Key_Return);
            QTRY_COMPARE(m_box->currentText(), QString("2b"));
            QVERIFY(!list->isVisible());
        }
        // Time for a late signal to arrive. Choosing the same item again must close the list but
        // not count as a second press.
        QTest::qWait(10);
        QCOMPARE(presses.size(), 1);
    }

    void whoeverHearsOfTheChoiceMayDeleteTheBox()
    {
        // The box dies inside its own signal, so it must not use its members after emitting it.
        connect(m_box.get(), &CGroupComboBox::SignalCurrentIndexChanged, this, [this] { m_box.reset(); });
        m_box->show();
        m_box->showPopup();
        const auto* list = m_box->findChild<QTreeView*>();
        // An item of the first row in the list's own model. The row cannot be that of m_rooms,
        // whose first group has no items.
        const QModelIndex item = list->model()->index(1, 0, list->model()->index(0, 0));
        QTest::mouseClick(list->viewport(), Qt::LeftButton, {}, list->visualRect(item).center());
        QTRY_VERIFY(!m_box);
    }
};

QTEST_MAIN(GroupComboBoxTest)
#include "GroupComboBoxTest.moc"
