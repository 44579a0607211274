/*
 * Checks that a button doesn't go on looking hovered after a pop-up was open, for as long as a
 * StaleHover object exists. Both tests set WA_UnderMouse themselves beside moving the cursor, then
 * show and hide a pop-up. The first waits for a repaint without the flag, the second for the flag
 * to go once a neighbour is entered.
 */
#include "client/StaleHover.h"
#include <QTest>

class StaleHoverTest : public QObject {
    Q_OBJECT

private slots:
    void theMouseHasLeftWhenAPopupCloses()
    {
        // The hover state is noted only while painting, so looksLit turns false only if something
        // asks for a repaint after the flag has gone.
        struct : QWidget {
            void paintEvent(QPaintEvent*) override { looksLit = underMouse(); }
            bool looksLit = false;
        } button;
        const StaleHover hover;
        button.setGeometry(100, 100, 50, 50);
        button.show();
        QCursor::setPos(125, 125);
        button.setAttribute(Qt::WA_UnderMouse);
        button.update();
        QTRY_VERIFY(button.looksLit);
        QWidget popup(nullptr, Qt::Popup);
        popup.setGeometry(200, 100, 50, 50);
        popup.show();
        QCursor::setPos(225, 125);
        button.setAttribute(Qt::WA_UnderMouse, false); // as Qt does, without painting
        popup.hide();
        QTRY_VERIFY(!button.looksLit);
    }

    void theMouseLeavesAfterAPopupHasClosed()
    {
        const StaleHover hover;
        QWidget window, button(&window), other(&window);
        window.setGeometry(100, 100, 200, 50);
        button.setGeometry(0, 0, 50, 50);
        other.setGeometry(100, 0, 50, 50);
        window.show();
        QCursor::setPos(125, 125);
        button.setAttribute(Qt::WA_UnderMouse);
        QWidget popup(nullptr, Qt::Popup);
        popup.show();
        popup.hide(); // by a key
        QTest::qWait(1);
        QVERIFY(button.underMouse());
        QCursor::setPos(225, 125);
        // The three points are one place: 25 in the widget, 125 in the window as other starts at
        // 100, and 225 on the screen as the window starts at 100.
        QEnterEvent enter({25, 25}, {125, 25}, {225, 125});
        qApp->sendEvent(&other, &enter); // Qt thinks that the mouse comes from the pop-up
        QVERIFY(!button.underMouse());
    }
};

QTEST_MAIN(StaleHoverTest)
#include "StaleHoverTest.moc"
