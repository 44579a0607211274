/*
 * Drives the table's drop-down editor and the combo box with keys, as a user would. The first test
 * gives a cell its choices through ChoicesRole, opens the editor, picks the next entry and checks
 * what is written back to the model. The second opens a combo box inside a popup window and checks
 * that a key meant for the list closes the list alone. Lists may open and close with a delay, so
 * their visibility is polled rather than read once.
 */
#include "KestGUIToolkit/ComboBox.h"
#include "KestGUIToolkit/ItemDelegates.h"
#include "KestGUIToolkit/MultiPairData.h"
#include "KestGUIToolkit/TableView.h"
#include <QAbstractItemView>
#include <QPushButton>
#include <QSignalSpy>
#include <QStandardItemModel>
#include <QTest>
#include <QVBoxLayout>

using namespace KestGUIToolkit;

class TableDelegateTest : public QObject {
    Q_OBJECT

private slots:
    void aCellIsSetToOneOfItsChoices_data()
    {
        // Two places share the name Gate, so the text can't tell them apart. With number 7 the
        // editor must start at index 1, where a match by text would stop at index 0.
        QList<CMultiPairData> places;
        for (const auto& [number, name] : {std::pair(3, "Gate"), std::pair(7, "Gate"), std::pair(9, "Ramp")}) {
            places += CMultiPairData();
            places.last().SetValue(Qt::DisplayRole, name);
            places.last().SetValue(NumberRole, number);
            places.last().SetValue(Qt::ForegroundRole, QColor(Qt::gray));
        }
        QTest::addColumn<QVariant>("choices");
        QTest::addColumn<QVariant>("number");
        QTest::addColumn<QString>("text");
        QTest::addColumn<QVariant>("chosenNumber");
        // Plain texts carry no number, so the cell must have none after the choice either.
        QTest::newRow("texts") << QVariant(QStringList{"15", "16", "17"}) << QVariant() << "16" << QVariant();
        QTest::newRow("numbers") << QVariant::fromValue(places) << QVariant(7) << "Gate" << QVariant(9);
    }
    void aCellIsSetToOneOfItsChoices()
    {
        QFETCH(const QVariant, choices);
        QFETCH(const QVariant, number);
        QFETCH(const QString, text);
        QFETCH(const QVariant, chosenNumber);
        QStandardItemModel model(1, 1);
        const QModelIndex cell = model.index(0, 0);
        model.setData(cell, text);
        model.setData(cell, choices, ChoicesRole);
        if (number.isValid()) model.setData(cell, number, NumberRole);
        CTableView table;
        table.setModel(&model);
        table.setItemDelegate(new CTableDelegate(&table));
        // The triggers concern only what the user does; edit() below opens the editor regardless
        // of them.
        table.setEditTriggers(QAbstractItemView::DoubleClicked);
        table.show();

        QSignalSpy finished(&table, &CTableView::SignalEditingFinished);
        table.edit(cell);
        auto* list = table.findChild<QComboBox*>();
        QVERIFY(list);
        QCOMPARE(list->count(), 3);
        QCOMPARE(list->currentIndex(), 1);
        // Choices with data of their own bring their other roles, here the colour, into the list;
        // plain texts have none.
        QCOMPARE(list->itemData(1, Qt::ForegroundRole).isValid(), number.isValid());
        // Nobody calls showPopup() here: the editor has to open its list by itself.
        QTRY_VERIFY(list->view()->isVisible());
        // From index 1 one step down leads to index 2, which is 17 among the texts and Ramp with
        // number 9 among the places. Text and number must change together.
        QTest::keyClick(list->view(), Qt::Key_Down);
        QTest::keyClick(list->view(), Qt::Key_Return);
        QTRY_COMPARE(finished.size(), 1);
        QCOMPARE(cell.data().toString(), QString(number.isValid() ? "Ramp" : "17"));
        QCOMPARE(cell.data(NumberRole), chosenNumber);
    }

    void aKeyClosesOnlyTheList_data()
    {
        QTest::addColumn<Qt::Key>("key");
        QTest::newRow("Escape") << Qt::Key_Escape;
        QTest::newRow("Return") << Qt::Key_Return;
    }
    void aKeyClosesOnlyTheList()
    {
        QFETCH(Qt::Key, key);
        // The list is a popup above another popup, so a key that closes too much would take this
        // window along.
        QWidget popup(nullptr, Qt::Popup);
        QVBoxLayout rows(&popup);
        auto* box = new CComboBox;
        auto* button = new QPushButton("Next");
        rows.addWidget(box);
        rows.addWidget(button);
        box->addItems({"Fit", "Fill"});
        QSignalSpy pressed(button, &QPushButton::clicked);
        popup.show();
        // With the focus here, a click set off by the same key would be counted in pressed.
        button->setFocus();
        box->showPopup();
        QTRY_VERIFY(box->view()->isVisible());
        QTest::keyClick(box->view(), Qt::Key_Down);
        // Sent to the window and not to the view, the key passes through the application's own
        // handling of popups, which a key given to the widget would skip.
        QTest::keyClick(box->view()->window()->windowHandle(), key); // as it comes from the keyboard
        QTRY_VERIFY(!box->view()->isVisible());
        QVERIFY(popup.isVisible() && pressed.isEmpty());
        // Down has only moved the highlight to Fill. Escape drops that and leaves Fit, the first
        // item; Return accepts it.
        QCOMPARE(box->currentText(), QString(key == Qt::Key_Escape ? "Fit" : "Fill"));
    }
};

QTEST_MAIN(TableDelegateTest)
#include "TableDelegateTest.moc"
