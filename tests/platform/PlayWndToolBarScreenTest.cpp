// What stands behind the dots is a window of its own, whose size the screen tells later.
#include "KestGUIToolkit/PlayWndToolBar.h"
#include <QTest>

class PlayWndToolBarScreenTest : public QObject {
    Q_OBJECT

private slots:
    void theDotsOpenWhatStandsBehindThemNow()
    {
        KestGUIToolkit::CPlayWndToolBar bar;
        bar.resize(100, 24);
        QList<QWidget*> buttons;
        for (int i = 0; i < 8; ++i) {
            auto* button = new QToolButton(&bar);
            button->setFixedSize(25, 24);
            buttons += button;
        }
        bar.AddWidgets(1, buttons);
        bar.show();
        QVERIFY(QTest::qWaitForWindowExposed(&bar));
        auto* dots = bar.findChild<QToolButton*>("m_pExtendBtn");
        auto* list = bar.findChild<QFrame*>("m_pExtendWidget");
        dots->click();
        QVERIFY(QTest::qWaitForWindowExposed(list));
        const QSize size = list->size();

        bar.DeleteWidgets(buttons); // as when the next camera comes
        bar.AddWidgets(1, buttons);
        QTest::qWait(100);
        QVERIFY(!list->isVisible());
        dots->click();
        QTest::qWait(100);
        QCOMPARE(list->size(), size);
    }
};

QTEST_MAIN(PlayWndToolBarScreenTest)
#include "PlayWndToolBarScreenTest.moc"
