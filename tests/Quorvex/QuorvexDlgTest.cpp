// The dashboard itself: its looks on screens of every width, and what clicks do to it.
#include "Quorvex/CameraTree/QuorixCameraTreeWidget.h"
#include "Quorvex/QuorvexDlg.h"
#include <QAbstractButton>
#include <QLabel>
#include <QTreeView>
#include <QtTest>

using quorvex::CQuorvexDlg;

class QuorvexDlgTest : public QObject {
    Q_OBJECT

    // as on a screen with a task bar of 40 pixels
    static std::unique_ptr<CQuorvexDlg> shown(int width, int height)
    {
        auto dialog = std::make_unique<CQuorvexDlg>(nullptr);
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

private slots:
    void screenClasses()
    {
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
            QCOMPARE(dialog->findChild<QLabel*>("labelFace")->fontInfo().pixelSize(), c.counter);
        }
    }

    void everythingLiesOnTheScreen()
    {
        for (const QSize& size : {QSize(1366, 768), QSize(1920, 1080), QSize(3840, 2160)}) {
            const auto dialog = shown(size.width(), size.height());
            dialog->setFixedSize(size);
            const QRect screen(QPoint(), size);
            QRect taken;
            for (const char* part : {"widgetTopBtns", "framePreviewLeft", "widgetHuman", "widgetVehicle"}) {
                QVERIFY2(screen.contains(place(*dialog, part)), part);
                if (QByteArray(part) == "widgetTopBtns") continue;
                QVERIFY2(taken.bottom() < place(*dialog, part).top(), part);
                taken = place(*dialog, part);
            }
            QVERIFY(screen.contains(place(*dialog, "m_pFaceContrastScrollArea")));
            QVERIFY(place(*dialog, "widgetRealSnap").isEmpty()); // there is room for two rows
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
    }

    void theFaceColumnHasTwoPages()
    {
        const auto dialog = shown(1920, 1080);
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

    void theCameraTreeSlidesInAndOut()
    {
        const auto dialog = shown(1920, 1080);
        const auto* tree = dialog->findChild<quorvex::CQuorixCameraTreeWidget*>();
        QCOMPARE(tree->geometry().right(), 25);
        click(dialog.get(), "btnShrink");
        QCOMPARE(tree->x(), 1);
        click(dialog.get(), "btnShrink");
        QCOMPARE(tree->geometry().right(), 25);
    }
};

QTEST_MAIN(QuorvexDlgTest)
#include "QuorvexDlgTest.moc"
