// What dialogs show has room on each screen, and grows with its texts.
#include "KestGUIToolkit/File.h"
#include "KestGUIToolkit/ToolTip.h"
#include "PlayWindow/Question.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/VideoSheet.h"
#include "PlayWindow/WaitShowWid.h"
#include "Site/Host.h"
#include "ui/LiveView/CustomCaptureDialog.h"
#include "ui/LiveView/LinkageAccessPoint.h"
#include "ui/PTZ/InputPresetInfoDlg.h"
#include "ui/PTZ/LightHouseConfig.h"
#include <QAbstractButton>
#include <QLabel>
#include <QLayout>
#include <QLineEdit>
#include <QTest>
#include <QTimer>
#include <QToolTip>
#include <algorithm>

using namespace KestPlayWindow;

// Builds dialogs for screens of several widths and measures the widgets that Qt has laid out. Each
// pass sets the screen class first, then creates a window with the matching screen property, and
// only then the dialog. Questions are modal: a timer set before question::Ask inspects the dialog
// from within and rejects it, so that Ask returns.
class DialogSizesTest : public QObject {
    Q_OBJECT

    static QString problems(const QDialog& dialog)
    {
        QStringList found;
        // The search finds nested layouts too, so an item without a widget, such as a spacer or an
        // inner layout, can be skipped below.
        for (const QLayout* layout : dialog.findChildren<QLayout*>())
            for (int i = 0; i < layout->count(); ++i) {
                const QWidget* part = layout->itemAt(i)->widget();
                if (!part || !part->isVisible()) continue;
                const QSize room = part->size(), needed = layout->itemAt(i)->minimumSize();
                // A part is cut if it got less than its layout item needs or reaches beyond its
                // parent's rectangle.
                const bool isCut = room.width() < needed.width() || room.height() < needed.height()
                    || !part->parentWidget()->rect().contains(part->geometry());
                const auto* button = qobject_cast<const QAbstractButton*>(part);
                const QSize icon = button && !button->icon().isNull() ? button->iconSize() : QSize();
                // actualSize never exceeds the size asked for and is smaller when the icon has no
                // larger picture: a 16 pixel picture at an icon size of 32 counts as small.
                const bool isSmall = !icon.isEmpty() && button->icon().actualSize(icon).height() < icon.height();
                if (isCut || isSmall) found += part->objectName() + (isCut ? " is cut" : " has a small icon");
            }
        return found.join(", ");
    }

private slots:
    void initTestCase() { site::InstallLook(); }

    void allHasRoomOnEachScreen()
    {
        using Make = QDialog* (*)(QWidget*);
        const std::pair<const char*, Make> dialogs[] = {
            {"park", [](QWidget* window) -> QDialog* { return new CLightHouseConfig(window); }},
            {"preset", [](QWidget* window) -> QDialog* { return new CInputPresetInfoDlg(window, false); }},
            {"number", [](QWidget* window) -> QDialog* { return new CInputPresetInfoDlg(window, true); }},
            {"snapshot", [](QWidget* window) -> QDialog* { return new CCustomCaptureDialog(window); }},
            {"door", [](QWidget* window) -> QDialog* { return new CLinkageAccessPoint(window); }},
            {"wait",
                [](QWidget* window) -> QDialog* {
                    auto* dialog = new quorvex::CWaitShowWid(window, quorvex::CWaitShowWid::s_loading, "Saving…");
                    dialog->AddCancelButton();
                    return dialog;
                }},
        };
        for (const auto& [name, make] : dialogs) {
            QSize usual;
            // The narrowest screen has to come first, because it sets usual, by which the growth
            // on the others is measured.
            for (const int width : {1366, 1920, 3840}) {
                quorvex::SetScreenClass(width);
                QWidget window;
                // Set before the style sheet, because Qt does not apply a rule anew when a
                // property it depends on changes later.
                window.setProperty("screen", quorvex::ScreenSizes());
                window.setStyleSheet(
                    KestGUIToolkit::CFile::ReadAll({"Quorvex.qss", "Screen" + quorvex::ScreenSizes() + ".qss"},
                        ":/Quorvex/Qss/QuorixDetectionAlarm/"));
                QDialog* dialog = make(&window);
                dialog->show();
                QTest::qWait(1); // the layout may still change its mind
                const QByteArray where = QByteArray(name) + " at " + QByteArray::number(width) + ": ";
                // Both sides carry the dialog and the width, so a failure tells where it happened;
                // it passes if problems() is empty.
                QCOMPARE(where + problems(*dialog).toUtf8(), where);
                if (width == 1366) usual = dialog->size();
                // A dialog 400 wide at first and 800 wide at a SizeFactor of 2 has a growth of 1.
                // The limits leave room for a tenth less and a fifth more.
                const double growth = double(dialog->width()) / usual.width() / quorvex::SizeFactor();
                QVERIFY2(growth > .9 && growth < 1.2, where + QByteArray::number(growth));
            }
        }
    }

    void aHintLeavesTheTitleReadable()
    {
        for (const int width : {1366, 3840}) {
            quorvex::SetScreenClass(width);
            QWidget window;
            window.setProperty("screen", quorvex::ScreenSizes());
            window.setStyleSheet(KestGUIToolkit::CFile::ReadAll(
                {"Quorvex.qss", "Screen" + quorvex::ScreenSizes() + ".qss"}, ":/Quorvex/Qss/QuorixDetectionAlarm/"));
            CCustomCaptureDialog dialog(&window);
            dialog.SetTitle("Name the snapshot");
            dialog.show();
            QTest::qWait(1);
            auto* field = dialog.findChild<QLineEdit*>("m_pEditName");
            const auto* title = dialog.findChild<QLabel*>("m_pTitleLabel");
            KestGUIToolkit::CToolTip::ShowText(field->mapToGlobal({}), "Enter a name", field);
            const QWidgetList all = QApplication::topLevelWidgets();
            // QTipLabel is the private class in which Qt shows a tool tip, so it is looked up by
            // its class name among the top-level windows.
            const auto hint = std::find_if(all.begin(), all.end(),
                [](const QWidget* each) { return each->isVisible() && each->inherits("QTipLabel"); });
            QVERIFY(hint != all.end());
            // The label may be wider than its text, so the end is measured from the text.
            const int end = title->mapToGlobal({}).x() + title->fontMetrics().horizontalAdvance(title->text());
            QVERIFY((*hint)->x() > end);
            QVERIFY((*hint)->geometry().right() < dialog.findChild<QWidget*>("m_pBtnClose")->mapToGlobal({}).x());
            QVERIFY((*hint)->height() < 3 * (*hint)->fontMetrics().height());
            QToolTip::hideText();
        }
    }

    void aQuestionStaysOnTheScreen() // whatever it names
    {
        // A word of 200 letters offers no space to break at; many has 16 of them, and the last
        // text has 400 short items, 3200 characters in all.
        const QString endless(200, 'W'), many = QString(endless + ", ").repeated(16);
        for (const QSize screen : {QSize(1366, 768), QSize(3840, 2160)}) {
            quorvex::SetScreenClass(screen.width());
            QWidget window;
            window.setProperty("screen", quorvex::ScreenSizes());
            for (const QString& text : {endless, many, QString("Gate 1, ").repeated(400)}) {
                // Ask does not return before the dialog is closed, so the check is queued first
                // and runs while the dialog is open. The variables captured by reference are still
                // alive then for the same reason.
                QTimer::singleShot(0, this, [&] {
                    auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
                    const QSize size = dialog->size();
                    for (const QLabel* label : dialog->findChildren<QLabel*>()) {
                        if (!label->wordWrap()) continue;
                        QVERIFY(label->width() >= label->minimumSizeHint().width()); // the longest word
                        QVERIFY(label->height() >= label->heightForWidth(label->width()));
                    }
                    dialog->reject();
                    // Compared after the rejection, so that a dialog that is too large is closed
                    // all the same. On the small screen boundedTo cuts 1400 x 500 to 1366 x 500,
                    // which then differs.
                    QCOMPARE(size.boundedTo(screen), size);
                });
                question::Ask(&window, "Not finished yet", text, "Keep recording", "Close");
            }
        }
    }

    void noWordOfAQuestionStandsAlone()
    {
        const QString shorter = "Replace \"Station\"? The position saved there is lost";
        for (const int width : {1366, 1920, 3840}) {
            quorvex::SetScreenClass(width);
            QWidget window;
            window.setProperty("screen", quorvex::ScreenSizes());
            for (const QString& text : {shorter, shorter + ". Patrols 1, 2, 3 and 4 lead there and go on without it"}) {
                QTimer::singleShot(0, this, [&] {
                    auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
                    for (const QLabel* label : dialog->findChildren<QLabel*>()) {
                        if (label->text() != text) continue;
                        const QFontMetrics metrics = label->fontMetrics();
                        // The division keeps whole lines only: a height of 35 at a line spacing of
                        // 17 makes 2.
                        const int lines = label->height() / metrics.lineSpacing(),
                                  whole = metrics.horizontalAdvance(text);
                        QCOMPARE(lines, text == shorter ? 1 : 2);
                        // For two lines in a label 300 wide the text has to measure more than 450,
                        // for one line more than 150.
                        QVERIFY(whole > (lines - .5) * label->width()); // the last line is filled by half
                    }
                    dialog->reject();
                });
                question::Ask(&window, "Preset 1", text, "Replace");
            }
        }
    }
};

QTEST_MAIN(DialogSizesTest)
#include "DialogSizesTest.moc"
