#include "client/StaleHover.h"
#include <QtTest>

class StaleHoverTest : public QObject {
    Q_OBJECT

private slots:
    void theMouseHasLeftWhenAPopupCloses()
    {
        struct : QWidget {
            void paintEvent(QPaintEvent*) override { looksLit = underMouse(); }
            bool looksLit = false;
        } button;
        StaleHover hover;
        qApp->installEventFilter(&hover);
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
};

QTEST_MAIN(StaleHoverTest)
#include "StaleHoverTest.moc"
