/*
 * Checks how the tool bar of a play window places its buttons, moves those that do not fit behind
 * the dots, and keeps each button in step with its action. The Bar helper makes buttons that are
 * named by number and linked to actions, and Seen() turns the layout into a short text to compare.
 * A button has no place until AddWidgets() gives it one, in group 0 at the left or in group 1 at
 * the right. The last tests read the user's arrangement from the settings and ask for an icon of
 * an unknown type.
 */
#include "Hubstore/Hubstore.h"
#include "KestGUIToolkit/Action.h"
#include "KestGUIToolkit/IconManager.h"
#include "KestGUIToolkit/PlayWndToolBar.h"
#include "Site/Site.h"
#include <QSignalSpy>
#include <QTest>

using namespace KestGUIToolkit;

class PlayWndToolBarTest : public QObject {
    Q_OBJECT

    struct Bar : CPlayWndToolBar {
        explicit Bar(int buttons)
        {
            resize(400, 24);
            for (int i = 0; i < buttons; ++i) {
                auto* action = new CAction(QString::number(i), this);
                auto* button = new QToolButton(this);
                button->setFixedSize(25, 24);
                action->SetLinkButton(button);
                actions << action;
                // this-> is needed, as the parameter with the number of buttons hides the member.
                this->buttons << button;
            }
            show();
        }
        // By place from left to right, "|" before what stands behind the dots.
        QString Seen() const
        {
            // The maps sort by x, which gives the order from left to right. Two buttons at the
            // same x would overwrite each other, so an overlap shows as a lost number.
            QMap<int, QString> bar, behind;
            for (const QWidget* button : buttons) {
                // Asks whether the button would be seen if its parent were, so that those behind
                // the dots count while the list is closed.
                if (!button->isVisibleTo(button->parentWidget())) continue;
                const QString name = static_cast<const QToolButton*>(button)->toolTip();
                (button->parentWidget() == this ? bar : behind)[button->x()] = name;
                if (!button->parentWidget()->rect().contains(button->geometry())) return name + " is cut off";
            }
            const QString dots = behind.isEmpty() ? QString() : "|" + QStringList(behind.values()).join("");
            return QStringList(bar.values()).join("") + dots;
        }
        QList<CAction*> actions;
        QList<QWidget*> buttons;
    };

private slots:
    void buttonsFindTheirPlace()
    {
        Bar bar(8);
        QCOMPARE(bar.Seen(), QString()); // none was added
        bar.AddWidgets(0, bar.buttons.mid(0, 3));
        bar.AddWidgets(1, bar.buttons.mid(3, 4));
        QCOMPARE(bar.Seen(), QString("0123456"));
        // The right group ends at the last pixel: QRect::right() is 400 - 1.
        QCOMPARE(bar.buttons[6]->geometry().right(), 399);

        bar.actions[4]->setVisible(false);
        bar.actions[7]->setVisible(false);
        // Being visible is not enough to appear: button 7 was not added, so it must not turn up in
        // the bar.
        bar.actions[7]->setVisible(true); // it has no place
        QCOMPARE(bar.Seen(), QString("012356"));
        bar.actions[4]->setVisible(true);

        // Seven buttons take 7 * 25 = 175 pixels; at a width of 199 all of them still stand in the
        // bar, at 198 they do not. The right group gives way first, beginning with its left end: 3
        // and 4 go, 5 and 6 stay. At 90 that whole group is behind the dots and the left one has
        // lost its last button. Back at 400 the first order returns.
        for (const auto& [width, seen] : std::initializer_list<std::pair<int, const char*>>{
                 {199, "0123456"}, {198, "01256|34"}, {90, "01|23456"}, {30, "|0123456"}, {400, "0123456"}}) {
            bar.resize(width, 24);
            QCOMPARE(bar.Seen(), QString(seen));
        }
        bar.DeleteWidgets(bar.buttons.mid(0, 6));
        QCOMPARE(bar.Seen(), QString("6"));
        // A button that is added again goes to the end of its group, behind 6.
        bar.AddWidgets(1, {bar.buttons[0]});
        QCOMPARE(bar.Seen(), QString("60"));
    }

    void aButtonIsItsEntry()
    {
        Bar bar(2);
        bar.AddWidgets(1, bar.buttons);
        auto* button = static_cast<QToolButton*>(bar.buttons[0]);
        QSignalSpy triggered(bar.actions[0], &QAction::triggered);
        bar.actions[0]->setCheckable(true);
        QTest::mouseClick(button, Qt::LeftButton);
        QCOMPARE(triggered.size(), 1);
        QVERIFY(bar.actions[0]->isChecked() && button->isChecked());
        // A disabled action has to disable its button as well, so the second click below triggers
        // nothing and the count stays at 1.
        bar.actions[0]->setEnabled(false);
        bar.actions[0]->setText("stop");
        QCOMPARE(button->toolTip(), QString("stop"));
        QTest::mouseClick(button, Qt::LeftButton);
        QCOMPARE(triggered.size(), 1);

        // Switched off while it is pressed.
        bar.actions[1]->setText("record");
        QTest::mousePress(bar.buttons[1], Qt::LeftButton);
        // Taken out of the list as it is deleted, because Seen() would otherwise read a dead
        // button. The action remains and must no longer touch it when its visibility changes.
        delete bar.buttons.takeLast();
        bar.actions[1]->setVisible(false);
        QCOMPARE(bar.Seen(), QString("stop"));
        // The other way round: the button outlives its action, and Find() must not return the
        // deleted one.
        delete bar.actions[0];
        QVERIFY(!CAction::Find(button));
    }

    void theDotsOpenWhatDoesNotFit()
    {
        Bar bar(8);
        bar.AddWidgets(1, bar.buttons);
        // The eight buttons need 200 pixels, so some go behind the dots, beginning with button 0.
        // It is therefore visible only while the list is open.
        bar.resize(100, 24);
        QTest::mouseClick(bar.findChild<QToolButton*>("m_pExtendBtn"), Qt::LeftButton);
        auto* extension = bar.findChild<QFrame*>("m_pExtendWidget");
        QVERIFY(bar.buttons[0]->isVisible());
        QVERIFY(extension->x() >= bar.mapToGlobal({}).x()); // else it covers the picture beside
        QSignalSpy hides(&bar, &CPlayWndToolBar::signalHideToolBarAndTopWidget);
        QEvent leave(QEvent::Leave);
        QCoreApplication::sendEvent(extension, &leave);
        QVERIFY(!extension->isVisible());
        QCOMPARE(hides.size(), 1);
        QTest::mouseClick(bar.findChild<QToolButton*>("m_pExtendBtn"), Qt::LeftButton);
        // The list is a separate window and would not vanish just because the bar does.
        bar.hide();
        QVERIFY(!extension->isVisible());
    }

    void theUserArrangesTheButtons()
    {
        const auto* config = hubstore::CLocalDataManagerDelegate().GetToolbarConfig();
        const auto arrangement = [config] { // positions with their buttons, "-" where one is hidden
            const kest7310::ToolbarStruct bar = config->GetToolbar();
            QStringList buttons;
            for (int i = 0; i < 6; ++i) buttons << (bar.show[i] ? "" : "-") + QString::number(bar.buttonID[i]);
            return buttons.join(" ");
        };
        // Position 2 holds a hidden 0 in each arrangement. The buttons named in toolBarOrder come
        // first and the others fill up in rising order: after 6 and 1 follow 2, 3 and 4, and 5 is
        // no longer among the six.
        QCOMPARE(arrangement(), QString("5 4 -0 1 2 3"));
        site::Site::Instance()->SetSetting("toolBarOrder", QVariantList{6, 1});
        QCOMPARE(arrangement(), QString("6 1 -0 2 3 4"));
        // Chooses which buttons are shown and leaves the order alone, so 1, 3 and 4 keep their
        // positions but are hidden.
        site::Site::Instance()->SetSetting("toolBarButtons", QVariantList{2, 6});
        QCOMPARE(arrangement(), QString("6 -1 -0 2 -3 -4"));
    }

    void anUnknownIconKeepsItsPlace()
    {
        // A number without an icon of its own still has to give something to draw, not a null
        // icon.
        const QIcon icon = CUiSingleton<CIconManager>::Instance()->GetIconCacheByType(IconCacheType(99999));
        QVERIFY(!icon.isNull());
    }
};

QTEST_MAIN(PlayWndToolBarTest)
#include "PlayWndToolBarTest.moc"
