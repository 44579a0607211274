/*
 * Shows notices through one shared message manager and checks where they stand, what they say,
 * which of them merge and when they go. A test makes messages with show() or a call of the
 * manager, then reads the live labels back through findMessages(), texts() or takeMessages(). The
 * manager is a singleton, so labels outlast the test function that made them; cleanup() runs an
 * event loop to its end after each test and expects none to be left. Positions are compared in
 * screen coordinates, since the labels are windows of their own.
 */
#include "Panelstore/Messages.h"
#include "Support/Messages.h"
#include <QDesktopServices>
#include <QDialog>
#include <QMenu>
#include <QScreen>
#include <QTemporaryDir>
#include <QTest>
#include <QTimer>

class MessagesTest : public QObject {
    Q_OBJECT

    Panelstore::CInformationMgr* const m_messages =
        KestGUIToolkit::CUiSingleton<Panelstore::CInformationMgr>::Instance();

    // The three flags stay false for plain text; oneMessageGrows() sets the first one for a text
    // whose last line is the path of a file.
    void show(const QString& text, QWidget* parent = nullptr)
    {
        m_messages->ShowInformationAtScreenRightBottom(text, parent, false, false, false);
    }
    static QStringList texts()
    {
        // Sorted, so that comparisons do not depend on the order in which the labels are found.
        // Duplicates are kept, which theSameMessageAgainTakesNoRoom() needs.
        QStringList texts;
        for (const QLabel* label : findMessages()) texts += label->text();
        texts.sort();
        return texts;
    }

private slots:
    void cleanup() // no message stays when the program ends
    {
        // The quit has to wait in the queue until exec() runs: called directly, before the loop
        // has begun, it would do nothing and exec() would not return.
        QTimer::singleShot(0, qApp, &QCoreApplication::quit);
        QCoreApplication::exec();
        QCOMPARE(texts(), QStringList());
    }

    void manyMessagesStayReadable()
    {
        // The lengths go from 1 to 20 repeats, so that short and long messages are mixed. The last
        // one has i = 99 and 1 + 99 % 20 = 20 repeats, which is the text looked for below: the
        // newest message has to be there, whatever became of older ones.
        for (int i = 0; i < 100; ++i) show(QString("%1 ").arg(i).repeated(1 + i % 20));
        const QList<QLabel*> labels = findMessages();
        QVERIFY(labels.size() > 3);
        QVERIFY(texts().contains(QString("99 ").repeated(20)));
        for (const QLabel* label : labels) {
            QVERIFY(label->screen()->availableGeometry().contains(label->geometry()));
            for (const QLabel* other : labels)
                QVERIFY(label == other || !label->geometry().intersects(other->geometry()));
        }
    }

    // Messages for one pane have to keep off the tool bars of all panes in the window, not just
    // off its own.
    void toolBarsOfPlayWindowsStayFree()
    {
        const QRect screen = QGuiApplication::primaryScreen()->availableGeometry();
        // With 30 rows there is no free place: on a screen 900 high a pane has 30 pixels, less
        // than the 50 of its bar. Then it only counts that all three messages are still shown, so
        // the check of the bars leaves this case out.
        for (const int rows : {1, 2, 3, 30}) {
            QWidget window;
            window.setWindowFlag(Qt::FramelessWindowHint); // a frame would move it once it is shown
            window.setGeometry(screen);
            QList<QWidget*> panes;
            for (int row = 0; row < rows; ++row) {
                panes << new QWidget(&window);
                panes.last()->setGeometry(0, row * screen.height() / rows, screen.width(), screen.height() / rows);
                // No bar is made here; this property alone tells how much of the pane's lower edge
                // is taken.
                panes.last()->setProperty("toolBarHeight", 50);
            }
            window.show();
            for (const char* text : {"first", "second", "third"}) show(text, panes.first());
            QCOMPARE(findMessages().size(), 3);
            for (const QLabel* label : findMessages())
                for (const QWidget* pane : panes) {
                    // The lowest 50 pixels of the pane, moved to screen coordinates to be
                    // comparable with the label's position.
                    const QRect bar(pane->mapToGlobal({0, pane->height() - 50}), QSize(pane->width(), 50));
                    QVERIFY(rows == 30 || !QRect(label->pos(), label->size()).intersects(bar));
                }
            // The next turn expects exactly 3 messages, so those of this turn have to go first.
            takeMessages();
        }
    }

    // The picture has to shrink to the room between two bars: on a screen 1000 high each of the
    // five panes has 200 pixels, of which 25 are its bar, so 175 are left for a picture that is
    // 1080 high.
    void aSnapshotIsSmallerBetweenManyToolBars()
    {
        const QTemporaryDir folder;
        QImage picture(1920, 1080, QImage::Format_RGB32);
        picture.fill(Qt::red);
        QVERIFY(picture.save(folder.filePath("Gate.png")));
        QWidget window;
        window.setWindowFlag(Qt::FramelessWindowHint);
        window.setGeometry(QGuiApplication::primaryScreen()->availableGeometry());
        QList<QWidget*> panes;
        for (int row = 0; row < 5; ++row) {
            panes << new QWidget(&window);
            panes.last()->setGeometry(0, row * window.height() / 5, window.width(), window.height() / 5);
            panes.last()->setProperty("toolBarHeight", 25);
        }
        window.show();
        m_messages->ShowSnapshotAtScreenRightBottom(folder.filePath("Gate.png"), &window);
        // The message need not be there when the call returns, so events run until it is.
        QTRY_COMPARE(findMessages().size(), 1);
        const QRect shown(findMessages()[0]->pos(), findMessages()[0]->size());
        QVERIFY(shown.top() > window.height() / 2); // above are the buttons of pages
        for (const QWidget* pane : panes)
            QVERIFY(!shown.intersects({pane->mapToGlobal({0, pane->height() - 25}), QSize(pane->width(), 25)}));
    }

    // Runs eight cases: a menu or a dialog, beside or below, opened before the messages or after
    // them. Messages have to avoid what is already open and also move away from what opens later.
    void whatTheUserHasOpenedStaysFree()
    {
        const QRect screen = QGuiApplication::primaryScreen()->availableGeometry();
        QWidget window;
        window.setGeometry(screen);
        window.show();
        const QRect beside(screen.center() - QPoint(30, 250), QSize(300, 500)), // a notice fits there
            below(screen.left(), screen.bottom() - 250, screen.width(), 250);   // or above this one
        // Only the first element names its type; the compiler takes it from there and converts the
        // other braces to it.
        for (const auto& [isMenu, place] : {std::pair(true, beside), {false, beside}, {true, below}, {false, below}})
            for (const bool isOpenBefore : {true, false}) {
                std::unique_ptr<QWidget> opened;
                if (isMenu) opened = std::make_unique<QMenu>(&window);
                else opened = std::make_unique<QDialog>(&window);
                opened->setFixedSize(place.size());
                opened->move(place.topLeft());
                if (isOpenBefore) opened->show();
                show("done", &window);
                show("done, too", &window);
                // Does nothing if it was open before. Otherwise it opens now, on top of where the
                // two messages may stand.
                opened->show();
                for (const QLabel* label : findMessages()) {
                    // Moving away may need some events, hence the retry. The checks after it are
                    // made at once: a message that moved must neither leave the screen nor cover
                    // the other one.
                    QTRY_VERIFY(!QRect(label->pos(), label->size()).intersects(opened->frameGeometry()));
                    QVERIFY(screen.contains(label->geometry()));
                }
                QVERIFY(!findMessages()[0]->geometry().intersects(findMessages()[1]->geometry()));
                takeMessages();
            }
    }

    void aSnapshotIsShownWithItsPlace()
    {
        const QTemporaryDir folder;
        QImage picture(320, 180, QImage::Format_RGB32);
        picture.fill(Qt::red);
        QVERIFY(picture.save(folder.filePath("Gate 1.png")));
        m_messages->ShowSnapshotAtScreenRightBottom(folder.filePath("Gate 1.png"), nullptr);
        QTRY_COMPARE(findMessages().size(), 1);
        QLabel* message = findMessages().first();
        const QImage shown = message->grab().toImage();
        // A third of the way down is still inside the picture, as the text stands below it.
        QCOMPARE(shown.pixelColor(shown.width() / 2, shown.height() / 3), QColor(Qt::red));
        const int text = message->fontMetrics().size(0, message->text()).width();
        QVERIFY(shown.width() < qMax(text, message->findChild<QLabel*>()->width()) + 40); // no hole beside it
        // The label's text may hold zero-width spaces (U+200B), which let a long path break into
        // lines. They are taken out before the comparison.
        QCOMPARE(message->text().remove(QChar(0x200b)), "Gate 1.png\n" + folder.path());
        // Gives the first column with a bright red channel between two heights, or 0 if there is
        // none. Both the red picture and the light letters count as bright. The outer 4 pixels are
        // skipped, so that a border is not taken for content.
        const auto findLeft = [&](int top, int bottom) { // of what is there
            for (int x = 4; x < shown.width(); ++x)
                for (int y = top; y < bottom; ++y)
                    if (shown.pixelColor(x, y).red() > 180) return x;
            return 0;
        };
        // The inner label holds the picture, so its lower edge divides picture from text. Both
        // parts have to begin at the same left edge, give or take 2 pixels.
        const int below = message->findChild<QLabel*>()->geometry().bottom() + 1;
        QVERIFY(qAbs(findLeft(below, shown.height() - 4) - findLeft(4, below)) <= 2); // letters have some room
        QVERIFY(message->findChild<QTimer*>()->interval() > 10000); // there is more to read than in others

        QDesktopServices::unsetUrlHandler("file"); // there is no program for folders here
        // A click asks for the folder to be opened. As that fails here, the answer has to be a
        // message that ends with the path, by which the file can still be found.
        QTest::mouseClick(message, Qt::LeftButton);
        QVERIFY(takeMessages().join("").endsWith(folder.filePath("Gate 1.png")));
    }

    void oneMessageGrows()
    {
        // Four texts leave three messages: the longer "Door" text takes the place of "Door:
        // ended", which it begins with. "No room" comes after a text that holds it and still gets
        // a message of its own.
        for (const char* text : {"Door: ended", "Gate: ended", "Door: ended\nNo room", "No room"}) show(text);
        QCOMPARE(texts(), QStringList({"Door: ended\nNo room", "Gate: ended", "No room"}));
        // The new text takes the place of both "Door: ended\nNo room" and "No room", so two
        // messages are left. Its path is told as the name of the file followed by the folder.
        m_messages->ShowInformationAtScreenRightBottom("Door: ended\nNo room\n/a.mp4", nullptr, true, false, false);
        QStringList told = takeMessages();
        told.sort();
        QCOMPARE(told, QStringList({"Door: ended No room Saved a.mp4 /", "Gate: ended"}));
    }

    void theSameMessageAgainTakesNoRoom()
    {
        // Four calls leave three messages, so one repeat adds none, yet "a" still stands twice
        // with "b" shown in between.
        for (const char* text : {"a", "a", "b", "a"}) show(text);
        QCOMPARE(texts(), QStringList({"a", "a", "b"}));
    }

    void aMessageGoesByItselfButNotUnderThePointer()
    {
        show("read");
        show("ignored");
        for (QLabel* label : findMessages()) {
            auto* expiry = label->findChild<QTimer*>();
            QVERIFY(expiry->isActive() && expiry->interval() >= 3000 && expiry->interval() <= 10000);
            // Also replaces the interval, so a later start without an argument waits 50 ms too and
            // not several seconds.
            expiry->start(50);
            QEvent enter(QEvent::Enter);
            // Sent before any event can run, so the timer of "read" has no chance to fire first.
            // The pointer itself is not moved.
            if (label->text() == "read") QCoreApplication::sendEvent(label, &enter);
        }
        QTRY_COMPARE(texts(), QStringList("read"));
        // Twice the 50 ms, so a timer that still ran would have fired by now.
        QTest::qWait(100);
        QCOMPARE(texts(), QStringList("read"));
        QEvent leave(QEvent::Leave);
        QCoreApplication::sendEvent(findMessages().first(), &leave);
        QTRY_COMPARE(texts(), QStringList());
    }

    void markupIsText()
    {
        show("<i></i>");
        const QImage picture = findMessages().first()->grab().toImage();
        // Counts light pixels, the letters. Taken as markup, "<i></i>" would draw nothing and
        // leave hardly any.
        int light = 0;
        for (int y = 0; y < picture.height(); ++y)
            for (int x = 0; x < picture.width(); ++x) light += picture.pixelColor(x, y).lightness() > 150;
        QVERIFY(light > 20);
    }

    void aMessageOutlivesItsDialog()
    {
        auto dialog = std::make_unique<QDialog>();
        dialog->setModal(true);
        dialog->show();
        show("saved", dialog.get());
        dialog.reset();
        QCoreApplication::processEvents();
        QCOMPARE(texts(), QStringList("saved"));
    }

    void aMessageGoesWithItsWindow()
    {
        // Refuses to close until isDone is set. In the close it accepts, it calls tell() while the
        // window is still there, so that message is given a window which is about to go.
        struct : QWidget {
            void closeEvent(QCloseEvent* event) override
            {
                event->setAccepted(isDone);
                if (isDone) tell();
            }
            bool isDone = false;
            std::function<void()> tell;
        } window;
        window.tell = [&] { show("ended by closing", &window); };
        window.show();
        // Declared after the window so that it is destroyed first and leaves its parent's
        // children; otherwise the window would delete an object on the stack.
        QDialog dialog(&window);
        dialog.show();
        show("saved", &dialog);
        dialog.close();
        window.close();
        QCOMPARE(texts(), QStringList("saved")); // both go on
        window.isDone = true;
        // "saved" was shown for the dialog, but goes with the window that owns the dialog. The
        // message made during this close has to stay.
        window.close();
        QCOMPARE(texts(), QStringList("ended by closing"));
    }

    void aModalDialogDoesNotKeepClicksAway()
    {
        show("before");
        QDialog dialog;
        dialog.setModal(true);
        dialog.show();
        QVERIFY(QTest::qWaitForWindowActive(&dialog));
        show("after");
        // The message that came after the dialog must not have taken the focus from it.
        QVERIFY(dialog.isActiveWindow());
        // Clicks go to the native window, not to the widget: that way they pass the check for
        // modal dialogs, which events sent straight to a widget would skip.
        for (const QLabel* label : findMessages()) QTest::mouseClick(label->windowHandle(), Qt::LeftButton);
        QTRY_COMPARE(texts(), QStringList());
    }

    void anErrorTellsWhatIsKnown()
    {
        // What is empty is left out together with its separator: all three parts give "Door: Live
        // view failed\nNo connection", the error alone gives "No connection". The third text is
        // the beginning of the first one and still gets its own message.
        m_messages->ShowLastErrorInfo("No connection", "Door", "Live view failed", nullptr);
        m_messages->ShowLastErrorInfo("No connection", "", "", nullptr);
        m_messages->ShowLastErrorInfo("", "Door", "Live view failed", nullptr);
        QCOMPARE(
            texts(), QStringList({"Door: Live view failed", "Door: Live view failed\nNo connection", "No connection"}));
    }
};

QTEST_MAIN(MessagesTest)
#include "MessagesTest.moc"
