// The small widgets and texts that several screens share.
#include "PlayWindow/MovieLabel.h"
#include "PlayWindow/ScreenClass.h"
#include "Quorvex/PersonFrequency/DeviceTime.h"
#include "Quorvex/Public/NoDataPanel.h"
#include "Quorvex/Public/QuorixPropItem.h"
#include "Quorvex/Public/QuorixTitle.h"
#include "Quorvex/Public/SvgImgBgWid.h"
#include "Quorvex/Public/TargetPageController.h"
#include "Support/ColourArea.h"
#include "Support/LinkIcons.h"
#include <QLineEdit>
#include <QMovie>
#include <QPushButton>
#include <QSignalSpy>
#include <QTemporaryFile>
#include <QTest>

using namespace quorvex;

// Drives the small widgets one slot at a time and judges them from outside: by the fonts, palettes
// and places of child widgets found by object name, and by the pixels of a grabbed picture where
// no property tells. Clicks and typed keys act as the user, and signals gathered in a string or
// list tell what came of them. The screen class is set through a function and not on a widget, so
// slots that check looks by screen width set it first.
class PublicWidgetsTest : public QObject {
    Q_OBJECT

private slots:
    void packedTimes()
    {
        // From the top down lie the years since 2000 in 6 bits, the month in 4, day and hour in 5
        // each, minute and second in 6 each, 32 in all. The six values differ, so two swapped
        // fields would show.
        const uint32_t time = 24u << 26 | 3 << 22 | 5 << 17 | 7 << 12 | 8 << 6 | 9;
        QCOMPARE(PackedTimeToText(time), std::string("2024-03-05 07:08:09"));
    }

    void turningPages()
    {
        CTargetPageController bar;
        QSignalSpy turned(&bar, &CTargetPageController::SignalPageChanged);
        auto* edit = bar.findChild<QLineEdit*>("pPageEdit");
        // Each button is named by its second letter, so "NL" means that next and last can be
        // pressed while home and previous cannot.
        const auto buttons = [&] { // that can be pressed
            QString names;
            for (const char* name : {"pHomePageBtn", "pPreviousBtn", "pNextBtn", "pLastPageBtn"})
                if (bar.findChild<QPushButton*>(name)->isEnabled()) names += name[1];
            return names;
        };
        // Clears first, since the keys would otherwise be added to the page already in the field.
        const auto type = [edit](const QString& page) {
            edit->clear();
            QTest::keyClicks(edit, page);
            QTest::keyClick(edit, Qt::Key_Return);
        };
        // Joins the pages signalled since the last call and empties the spy, so each check sees
        // what its own step has caused.
        const auto told = [&turned] {
            QString pages;
            for (const QList<QVariant>& signal : turned) pages += signal[0].toString();
            turned.clear();
            return pages;
        };

        bar.SetPageInfo(CountPages(41), 41);
        QCOMPARE(told() + buttons(), QString("1NL"));
        // Next leads to 2 and last to 3; the second press of last finds the button disabled and
        // tells nothing; previous leads to 2 and home to 1, hence 2321.
        for (const char* name : {"pNextBtn", "pLastPageBtn", "pLastPageBtn", "pPreviousBtn", "pHomePageBtn"})
            bar.findChild<QPushButton*>(name)->click();
        QCOMPARE(told() + buttons(), QString("2321NL"));
        type("3");
        QCOMPARE(told() + buttons(), QString("3HP"));
        // The current page, nothing, one past the end, one before the start, a letter and a number
        // too large for 32 bits: each is refused without a signal.
        for (const char* page : {"3", "", "4", "0", "x", "99999999999"}) {
            type(page);
            QCOMPARE(edit->text(), QString("3")); // which is still shown
        }
        QCOMPARE(told(), QString());
        // Entries count from 0 over the whole list, so 40 is the last of the 41.
        QCOMPARE(bar.Walk(3, 1), 40);                                   // from an entry that is not on this page
        for (const int step : {1, 5}) QCOMPARE(bar.Walk(40, step), 40); // there is nothing behind the last one

        // An empty list still tells page 1 and keeps the field, but no button can be pressed and
        // no typed page is told, not even 1.
        bar.SetPageInfo(CountPages(0), 0);
        QCOMPARE(told() + buttons(), QString("1"));
        QCOMPARE(edit->isHidden(), false);
        for (const char* page : {"0", "1"}) type(page);
        QCOMPARE(told(), QString());
    }

    void eachScreenHasItsRules()
    {
        QLabel label("text");
        label.setStyleSheet("#m_pText_VQTRA_1366 { color: #ff0000 } #m_pText_VQTRA_4k { color: #00ff00 }");
        // Shown while it has no name, so the sheet is applied before NameByScreen and has to take
        // effect anew after it. Width 1024 takes the name for 1366.
        label.show();
        const std::pair<int, QRgb> colours[] = {{1024, 0xffff0000}, {1366, 0xffff0000}, {4096, 0xff00ff00}};
        for (const auto& [width, colour] : colours) {
            SetScreenClass(width);
            NameByScreen(&label, "m_pText_VQTRA_");
            QCOMPARE(label.palette().color(QPalette::WindowText).rgb(), colour);
        }
    }

    void aLongTitleOfAnAttributeIsSeenWhole()
    {
        SetScreenClass(1920);
        CQuorixPropItem item(nullptr);
        item.resize(42, 64);
        item.setStyleSheet("QLabel { color: #ff0000; font-size: 10px; }");
        item.SetTitleVisible(false);
        item.SetTitle("|iiiiiiiiiiiiiiiiiiiiiiii|");
        item.SetTitleVisible(true);
        auto* title = item.findChild<QLabel*>();
        QVERIFY(title);
        // If the text fitted, finding both bars below would prove nothing.
        QVERIFY(title->fontMetrics().horizontalAdvance(title->text()) > title->width());
        const QImage shown = title->grab().toImage();
        // Counts the rows that have a drawn pixel in the given columns, each row once. The bars
        // must stand in the outer three of the 42 columns on either side.
        const auto isDrawn = [&](int from, int to) { // as high as a bar is, which no other letter is
            int rows = 0;
            for (int y = 0; y < shown.height(); ++y)
                for (int x = from; x < to; ++x)
                    if (shown.pixelColor(x, y).red() > 60) {
                        ++rows;
                        break;
                    }
            return rows > 9;
        };
        QVERIFY(isDrawn(0, 3) && isDrawn(39, 42));
    }

    void countersGrowWithTheScreen()
    {
        CQuorixTitle title(nullptr);
        // The order is face, human, two-wheel, vehicle. The last two, 2^32 - 1 and 2^31, would
        // turn negative in a signed 32-bit number.
        title.SetCounts(0, 7, 4294967295, 2147483648);
        // 1366 and 1367 try both sides of a step, and 1024 comes last to show that the same title
        // shrinks again after 4096.
        const int sizes[][2] = {{1366, 24}, {1367, 32}, {1920, 40}, {3840, 44}, {4096, 48}, {1024, 24}};
        for (const auto& [width, size] : sizes) {
            SetScreenClass(width);
            title.InitTitle();
            for (const QLabel* label : title.findChildren<QLabel*>()) QCOMPARE(label->font().pixelSize(), size);
        }
        const auto text = [&](const char* label) { return title.findChild<QLabel*>(label)->text(); };
        QCOMPARE(text("labelFace"), QString("0"));
        QCOMPARE(text("labelHuman"), QString("7"));
        QCOMPARE(text("labelTwoWheel"), QString("4294967295"));
        QCOMPARE(text("labelVehicle"), QString("2147483648"));
    }

    void countersStandEvenly()
    {
        CQuorixTitle title(nullptr);
        title.resize(738, 64);
        title.show();
        int place = 0;
        for (const char* kind : {"Face", "Human", "Vehicle", "TwoWheel"}) {
            // A kind takes 189 pixels and its number starts 70 after its button: the fourth button
            // stands at 3 * 189 = 567, its number at 637, give or take 2.
            QVERIFY(qAbs(title.findChild<QWidget*>(QString("btn") + kind)->x() - place) <= 2);
            QVERIFY(qAbs(title.findChild<QWidget*>(QString("label") + kind)->x() - place - 70) <= 2);
            place += 189;
        }
    }

    void aClickIsReportedOnce() // however often the dashboard has been laid out
    {
        CQuorixTitle title(nullptr);
        QStringList clicked;
        connect(&title, &CQuorixTitle::signalClickedFace, this, [&] { clicked += "btnFace"; });
        connect(&title, &CQuorixTitle::signalClickedHuman, this, [&] { clicked += "btnHuman"; });
        connect(&title, &CQuorixTitle::signalClickedVehicle, this, [&] { clicked += "btnVehicle"; });
        connect(&title, &CQuorixTitle::signalClickedTwoWheel, this, [&] { clicked += "btnTwoWheel"; });
        const QStringList buttons = {"btnFace", "btnHuman", "btnVehicle", "btnTwoWheel"};
        const auto clickAll = [&] {
            for (const QString& button : buttons)
                QTest::mouseClick(title.findChild<QPushButton*>(button), Qt::LeftButton);
        };
        clickAll();
        QCOMPARE(clicked, QStringList());
        // Clicks are reported from the first InitTitle on. If each call connected the buttons
        // again, one click would be listed three times.
        for (int layout = 0; layout < 3; ++layout) title.InitTitle();
        clickAll();
        QCOMPARE(clicked, buttons);
    }

    void emptyStripsFollowTheDashboardsSheet()
    {
        QWidget dashboard;
        dashboard.setStyleSheet("QLabel#m_pNoDataText { color: #123456; font-size: 24px }");
        for (QWidget* panel : {static_cast<QWidget*>(new CNoDataColPanel(&dashboard)),
                 static_cast<QWidget*>(new CNoDataRowPanel(&dashboard))}) {
            panel->resize(100, 50);
            dashboard.show();
            auto* text = panel->findChild<QLabel*>("m_pNoDataText");
            QCOMPARE(text->text(), QString("NoDataInfo"));
            QCOMPARE(text->font().pixelSize(), 24);
            QCOMPARE(text->palette().color(QPalette::WindowText), QColor(0x123456));
            // The 15 pixel label keeps to the bottom right corner: 100 - 15 = 85 and 50 - 15 = 35.
            QCOMPARE(panel->findChild<QLabel*>("", Qt::FindDirectChildrenOnly)->geometry(), QRect(85, 35, 15, 15));
        }
    }

    void picturesFillTheirWidget_data()
    {
        QTest::addColumn<QSize>("size");
        QTest::addColumn<bool>("keepAspect");
        QTest::addColumn<QRect>("shown");
        // 100 x 50 doubles to 200 x 100 and is centred, so it starts (200 - 100) / 2 = 50 from the
        // top.
        QTest::newRow("wide") << QSize(100, 50) << true << QRect(0, 50, 200, 100);
        QTest::newRow("tall") << QSize(50, 100) << true << QRect(50, 0, 100, 200);
        QTest::newRow("stretched") << QSize(50, 100) << false << QRect(0, 0, 200, 200);
    }
    void picturesFillTheirWidget()
    {
        QFETCH(QSize, size);
        QFETCH(bool, keepAspect);
        QFETCH(QRect, shown);
        QTemporaryFile file;
        QVERIFY(file.open());
        // The path covers the whole view box, so the red area is exactly the place that the
        // picture takes.
        const char* picture =
            "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 %1 %2'><path d='M0 0H%1V%2H0' fill='red'/></svg>";
        file.write(QString(picture).arg(size.width()).arg(size.height()).toUtf8());
        file.close();

        const QRgb red = 0xffff0000, lime = 0xffc3d90a, grey = 0xff999999;
        CSvgImgBgWid widget;
        widget.resize(200, 200);
        widget.SetKeepAspect(keepAspect);
        widget.SetText("4", false);
        QVERIFY(QRect(50, 50, 100, 100).contains(area(widget, lime)));
        const int height = area(widget, lime).height();
        widget.SetSvgFile(file.fileName());
        QCOMPARE(area(widget, red), shown);
        QVERIFY(area(widget, lime).isEmpty()); // it lies under the picture

        widget.SetTextOnly("4", true);
        QVERIFY(area(widget, red).isEmpty());
        QVERIFY(area(widget, grey).height() < height);

        // The button is told nothing about the aspect and is covered entirely in all three rows of
        // data.
        CSvgImgBgBtn button;
        button.resize(200, 200);
        button.setText("42");
        button.SetSvgFile(file.fileName());
        QCOMPARE(area(button, red), QRect(0, 0, 200, 200));
    }

    void aMovieCarriesAText()
    {
        // Derives to reach m_text. In the checks below red is the text, which follows the
        // alignment into the lower right, and lime belongs to the frame of the movie.
        struct Titled : CMovieLabel {
            Titled() { m_text = "Loading"; }
        } label;
        linkIcons();
        QMovie movie(":/Kest7310/Dialog/Images/Public/Control/Dialog/Loading.gif");
        label.setStyleSheet("color: #ff0000; background: #ffffff");
        label.setMovie(&movie);
        // Gives the movie a frame without an event loop having to run.
        QVERIFY(movie.jumpToFrame(0));
        label.setAlignment(Qt::AlignRight | Qt::AlignBottom);
        label.resize(200, 100);
        QVERIFY(QRect(100, 70, 100, 30).contains(area(label, 0xffff0000)));
        QVERIFY(!area(label, 0xffc3d90a).isEmpty());
    }
};

QTEST_MAIN(PublicWidgetsTest)
#include "PublicWidgetsTest.moc"
