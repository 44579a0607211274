// A window of the client closes while it records, or the last one while downloads aren't done.
#include "PlayWindow/MediaFiler.h"
#include "Support/DownloadSite.h"
#include "Support/PlayWindow.h"
#include "client/ClosingQuestion.h"
#include <QDialog>
#include <QLabel>
#include <QPushButton>
#include <QSignalSpy>

class ClosingTest : public DownloadSite {
    Q_OBJECT

    ClosingQuestion m_question;

    // The filter is installed on the window itself, so the question sees the close event before
    // the window does and can stop it.
    struct Window : QWidget {
        explicit Window(ClosingQuestion& question)
        {
            installEventFilter(&question);
            show();
        }
    };
    void download(int count, int seconds = 600) const
    {
        while (count--)
            m_downloads->addDownloadTask(
                m_site->FindCamera("door"), noon, noon + seconds, {}, "door", nullptr, true, {});
    }
    static QPushButton* button(QDialog* dialog, const char* text)
    {
        for (auto* button : dialog->findChildren<QPushButton*>())
            if (button->text() == text) return button;
        return nullptr;
    }
    // Closes the window. What was asked is added to the texts; without an answer nothing may be asked.
    static bool closes(QWidget& window, QStringList& asked, const std::function<void(QDialog*)>& answer = {})
    {
        const QObject patience; // an answer that comes late is for nobody
        // The answer has to be set up before close(), which doesn't return while a modal question
        // is open. After 50 ms the timer fires in the event loop of the dialog, or in the wait
        // below if nothing was asked.
        QTimer::singleShot(50, &patience, [&] {
            auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            if (!dialog) return;
            for (const auto* label : dialog->findChildren<QLabel*>()) asked += label->text();
            if (answer) answer(dialog);
            else dialog->reject();
        });
        const bool isClosed = window.close();
        QTest::qWait(60);
        return isClosed && !window.isVisible();
    }

private slots:
    void init()
    {
        QCOMPARE(open(R"({"id": "door", "name": "Door"})"), QString());
        slowDown();
    }
    void cleanup() { close(); }

    void onlyOneAnswerLosesThem()
    {
        // init() has slowed the site down; with that undone the first download, one second long,
        // can finish and become D.
        m_site->ClearFaults();
        download(1, 1);
        QTRY_COMPARE_WITH_TIMEOUT(states(), QString("D"), 20000);
        slowDown();
        download(18);
        operate(1, "pause");
        // Of the 18 new downloads 16 run at a time. Row 1 is paused, which leaves its place to row
        // 17, and row 18 waits: one D, one P, 16 R and one W.
        QTRY_COMPARE(states(), "DP" + QString(16, 'R') + "W");
        const struct {
            const char* name;
            std::function<void(QDialog*)> answer;
            bool closes;
        } answers[] = {
            {"Return", [](QDialog* dialog) { QTest::keyClick(dialog->focusWidget(), Qt::Key_Return); }, false},
            {"Escape", [](QDialog* dialog) { QTest::keyClick(dialog->focusWidget(), Qt::Key_Escape); }, false},
            {"cross", [](QDialog* dialog) { dialog->findChild<QPushButton*>("m_pBtnClose")->click(); }, false},
            {"go on", [](QDialog* dialog) { button(dialog, "Keep downloading")->click(); }, false},
            {"lose", [](QDialog* dialog) { button(dialog, "Close anyway")->click(); }, true},
        };
        for (const auto& a : answers) {
            Window window(m_question);
            QStringList asked;
            QSignalSpy kept(&m_question, &ClosingQuestion::downloadsKept);
            QVERIFY2(closes(window, asked, a.answer) == a.closes, a.name);
            // A question that is declined emits downloadsKept once, whether by key, cross or
            // button; giving the downloads up emits nothing. The spy is made anew in each round,
            // so the counts don't add up.
            QCOMPARE(kept.count(), a.closes ? 0 : 1);
            QVERIFY2(asked.join(' ').contains("18 downloads"), qPrintable(asked.join(' ')));
        }
    }

    void asksOnlyBeforeTheEnd()
    {
        QStringList asked;
        // The window is destroyed at the end of this statement, so it is not among the open ones
        // when the next two are made.
        QVERIFY(closes(*std::make_unique<Window>(m_question), asked)); // nothing is downloaded
        download(1);
        Window first(m_question), second(m_question);
        second.showMinimized();
        QVERIFY(closes(first, asked)); // the program runs on
        QCOMPARE(asked, QStringList());
        QVERIFY(!closes(second, asked));
        QVERIFY(asked.join(' ').contains("1 download isn't"));
    }

    void aPausedDownloadIsLostOnlyByAnAnswer()
    {
        download(1);
        QTRY_COMPARE(states(), QString("R"));
        operate(0, "pause");
        QTRY_COMPARE(states(), QString("P"));
        Window window(m_question);
        QStringList asked;
        QVERIFY(!closes(window, asked));
    }

    void nothingIsLostWhereAllHasFailed()
    {
        download(1);
        QTRY_COMPARE(states(), QString("R"));
        m_site->SetOnline("recorder", false);
        QTRY_COMPARE(states(), QString("F"));
        // The recorder is reachable again before the window closes, so it is the failed download
        // itself that raises no question.
        m_site->SetOnline("recorder", true);
        Window window(m_question);
        QStringList asked;
        QVERIFY(closes(window, asked));
        QCOMPARE(asked, QStringList());
    }

    void aWindowAsksBeforeItsRecordingsEnd()
    {
        m_site->SetSetting("captureFolder", m_folder->path());
        Window window(m_question), other(m_question);
        const auto pane = makePlayWindow(&window);
        QVERIFY(pane->StartPreview("door", 0));
        QTRY_VERIFY(pane->IsLiveViewRunning());
        // The same action starts a recording and, when one is running, ends it; the last use in
        // this test relies on that.
        const auto switchRecord = [&] { return pane->DoLiveViewAction(CLiveViewMenuMgr::StartRecording); };
        const auto answer = [](const char* text) { return [=](QDialog* dialog) { button(dialog, text)->click(); }; };
        QStringList asked;
        QVERIFY(switchRecord());
        QVERIFY(closes(other, asked)); // which doesn't record
        QCOMPARE(asked, QStringList());
        QVERIFY(!closes(window, asked));
        QVERIFY(!closes(window, asked, answer("Keep recording")));
        QVERIFY(asked.join(' ').contains("1 recording is running: Door."));
        download(1);
        asked.clear();
        QVERIFY(!closes(window, asked, answer("Go on")));
        // Here both reasons meet: the window records, and it is the last one open while a download
        // isn't done. One dialog names both, and its buttons have other texts than with recordings
        // alone.
        QVERIFY(asked.join(' ').contains("1 recording is running") && asked.join(' ').contains("1 download isn't"));
        operate(0, "delete");
        auto second = makePlayWindow(&window);
        QVERIFY(second->StartPreview("door", 0));
        QTRY_VERIFY(second->IsLiveViewRunning());
        QVERIFY(second->DoLiveViewAction(CLiveViewMenuMgr::StartRecording));
        QVERIFY(closes(window, asked, answer("Close")));
        QVERIFY2(asked.join(' ').contains("2 recordings are running: Door, Door."), qPrintable(asked.join(' ')));
        // Closing has merely hidden the window, and its first pane still records. With the second
        // pane gone, one call of switchRecord ends what is left.
        second.reset();

        window.show();
        asked.clear();
        QVERIFY(switchRecord()); // the user has ended it
        QVERIFY(closes(window, asked));
        QCOMPARE(asked, QStringList());
        Fundo::CSingleton<KestPlayWindow::MediaFiler>::Instance()->Finish();
    }

    void aSignalDoesNotWaitForTheAnswer()
    {
        download(1);
        // The test has a question of its own because Skip() lasts: the later window closes
        // unasked, too, and m_question would carry that into other tests.
        ClosingQuestion question;
        Window asking(question), later(question);
        QStringList asked;
        // A hidden window doesn't count as open, so closing the other one raises the question.
        later.hide();
        QVERIFY(closes(asking, asked, [&](QDialog* dialog) {
            // After Skip() the rejection no longer keeps the window, and closes() returns true.
            question.Skip();
            dialog->reject(); // as the end of all event loops does
        }));
        later.show();
        asked.clear();
        QVERIFY(closes(later, asked));
        QCOMPARE(asked, QStringList());
    }
};

QTEST_MAIN(ClosingTest)
#include "ClosingTest.moc"
