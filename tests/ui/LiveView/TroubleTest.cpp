// What a play window shows in place of a picture, and how it gets back to one.
#include "Site/LiveStream.h"
#include "Support/BothKinds.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "Support/SetRight.h"
#include "ui/LiveView/LiveViewWndTitle.h"
#include "ui/LiveView/StreamKeyConfigWindow.h"
#include <QLineEdit>
#include <QSignalSpy>
#include <QTest>

using KestPlayWindow::CStreamKeyConfigWindow;

// Puts a play window into trouble and checks what it shows instead of a picture: a tip, the title
// bar, the page asking for a stream key or a button. Tests prepare the trouble through the shared
// site, by queued faults, stream notices, rights or keys, then start a preview and poll with the
// QTRY macros, because much of the outcome arrives later through the event loop. init() loads the
// same three cameras and builds a new window for each test, and cleanup() destroys it before
// looking at what was left over. Where a test compares without polling, the window has to have
// changed within the call before it.
class TroubleTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    // Some tests reset this themselves to see what a destroyed window does. cleanup() copes with
    // that, but plays(), title() and most other steps dereference it unchecked.
    std::unique_ptr<PaneWindow> m_pane;

    bool plays() const { return inside(*m_pane).ui.preview->IsPlaying(); }
    // A hidden parent makes a widget count as unseen too. A misspelled name also gives null, so a
    // check that something is gone proves little unless the same name was found before.
    static QWidget* find(const QWidget& window, const char* name) // null: it isn't seen
    {
        auto* found = window.findChild<QWidget*>(name);
        return found && found->isVisible() ? found : nullptr;
    }
    // Replaces the whole text and submits it with Return, so the OK button isn't involved. The
    // page needn't be shown, but it must contain a line edit, as the result of the search isn't
    // checked.
    static void enter(const QWidget& page, const QString& key)
    {
        auto* line = page.findChild<QLineEdit*>();
        line->setText(key);
        QTest::keyClick(line, Qt::Key_Return);
    }
    // A visible title bar gives at least the "|" between its two labels, so an empty result can
    // only mean that the bar is hidden. "Yard|" is a camera name with nothing in the second label.
    QString title() const
    {
        QStringList texts;
        for (const char* label : {"m_pWndLabel", "m_pAnalyzeResultLabel"})
            texts += inside(*m_pane).ui.title->findChild<QLabel*>(label)->text();
        return inside(*m_pane).ui.title->isVisible() ? texts.join("|") : QString();
    }

private slots:
    // "vault" is on the recorder, which has the key "lighthouse", so starting it without a stored
    // key leads to the key page. "yard" and "lane" are on the cloud, which has no key here, and
    // play at once unless a test changes that.
    void init()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder", "streamKey": "lighthouse"},
                                   {"id": "cloud", "name": "Cloud", "accessMode": 1}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "vault", "name": "Vault", "deviceID": "recorder"},
                           {"id": "yard", "name": "Yard", "deviceID": "cloud"},
                           {"id": "lane", "name": "Lane", "deviceID": "cloud"}]}]})"),
            QString());
        m_pane = makePlayWindow();
        // The size matters: at 400 by 300 the key page fits into the window, while at 200 by 120
        // only a button for it is shown.
        m_pane->resize(400, 300);
    }
    // The window goes first, so that it can't meet another fault or add a message during the
    // checks. A test that leaves a fault unused on purpose has to take it away itself, as
    // aRemovedChannelIsClosed() does with ClearFaults().
    void cleanup()
    {
        m_pane.reset();
        takeMessages();
        QCOMPARE(idleFaults(), QString());
    }

    void aLostPictureComesBackByItself()
    {
        m_pane->StartPreview("yard");
        QTRY_VERIFY(plays());
        QCOMPARE(title(), QString());
        // The closing 1 limits the fault to one use. The stream breaks once and the window's own
        // next attempt succeeds, without a second StartPreview() from here.
        m_site->AddFault({"Stream", "yard", 0, {50, 10}, 1});
        QTRY_COMPARE(findTip(*m_pane), QString("ReconnectingNoAnswer"));
        QCOMPARE(title(), QString("Yard|")); // without the mouse, too
        QVERIFY(m_pane->childAt(inside(*m_pane).ui.close->geometry().center())
            == inside(*m_pane).ui.close); // above the tip
        QTRY_VERIFY(plays());
        QCOMPARE(findTip(*m_pane), QString());
        QCOMPARE(title(), QString());
    }

    void aFailureIsClosedByKeys()
    {
        // QApplication::focusWidget() is null while no window of the application is active, so the
        // focus checks below need this.
        QVERIFY(QTest::qWaitForWindowActive(m_pane.get()));
        m_site->AddFault({"Connect", "yard", 0, {50, 10}, 1});
        m_pane->StartPreview("yard");
        QTRY_VERIFY(!findTip(*m_pane).isEmpty());
        m_pane->setFocus();
        QTest::keyClick(m_pane.get(), Qt::Key_Tab);
        QCOMPARE(QApplication::focusWidget(), inside(*m_pane).ui.close);
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
        QCOMPARE(findTip(*m_pane), QString());
        // The close button had the focus and goes away with the tip. The focus has to return to
        // the window, or the keyboard would lead nowhere.
        QCOMPARE(QApplication::focusWidget(), m_pane.get());
    }

    void nothingIsToldOfAStoppedOne()
    {
        m_pane->StartPreview("yard");
        QTRY_VERIFY(plays());
        m_site->Change<site::LiveStream>("yard", [](site::LiveStream& stream) { stream.notices = {{7, 0, {50, 10}}}; });
        QTRY_VERIFY(!findTip(*m_pane).isEmpty());
        // Stopping a camera that this window doesn't show must leave its tip alone; only its own
        // camera's stop clears it.
        m_pane->StopCamera("lane");
        QVERIFY(!findTip(*m_pane).isEmpty());
        m_pane->StopCamera("yard");
        QCOMPARE(findTip(*m_pane), QString());

        m_pane->StartPreview("lane");
        QTRY_VERIFY(plays());
        m_site->Change<site::LiveStream>("lane", [](site::LiveStream& stream) { stream.notices = {{7, 0, {50, 10}}}; });
        // Sleeping blocks the event loop, so a notice raised meanwhile stays queued. StopPreview()
        // then runs before it is delivered, and qWait() delivers it to a window that has already
        // stopped. With qWait() here the tip would appear before the stop and the test would miss
        // its case.
        QThread::msleep(200); // it waits for the GUI thread
        m_pane->StopPreview();
        QTest::qWait(20);
        QCOMPARE(findTip(*m_pane), QString());
        QVERIFY(!plays());
    }

    // After a failed connection the window asks for the channel's data. The answer {17, 4514},
    // told as ElementRemoved, closes the window, while an answer that fails in another way leaves
    // it open.
    void aRemovedChannelIsClosed()
    {
        QSignalSpy closed(m_pane.get(), &PaneWindow::SignalPlayClosedByBtn);
        m_site->AddFault({"Connect", "yard", 0, {50, 10}, 1});
        // The delay of 100 leaves time to see the connection tip before the answer closes the
        // window.
        m_site->AddFault({"CGetChannelInfoComm", "yard", 100, {17, 4514}, 1});
        m_pane->StartPreview("yard");
        QTRY_COMPARE(findTip(*m_pane), QString("ConnectingToTheDeviceNoAnswer"));
        QTRY_COMPARE(closed.count(), 1);
        QCOMPARE(findTip(*m_pane), QString());
        QCOMPARE(takeMessages(), QStringList("Yard: ElementRemoved"));

        m_site->AddFault({"Connect", "lane", 0, {50, 10}, 1});
        m_site->AddFault({"CGetChannelInfoComm", "lane", 100, {17, 4514}, 1});
        m_pane->StartPreview("lane");
        QTRY_VERIFY(!findTip(*m_pane).isEmpty());
        m_pane->StartPreview("yard"); // stays when the answer comes
        // Waits longer than the 100 that lane's answer takes, so that it has arrived while yard is
        // shown. It must not close a window that has moved on to another camera.
        QTest::qWait(200);
        QTRY_VERIFY(plays());

        // Two failures come in a row, but the first question is still open when the second
        // arrives, so no second one may be asked. The first ends without an answer and the
        // ElementRemoved fault stays unused, which is why ClearFaults() finds exactly one.
        m_site->AddFault({"CGetChannelInfoComm", "yard", 100, {50, 10}, 1});
        m_site->AddFault({"CGetChannelInfoComm", "yard", 0, {17, 4514}, 1}); // nobody asks again meanwhile
        const site::LiveStream::Notice failure{KestPlayWindow::CLiveViewEvent::ConnectFailed, 0, {50, 10}};
        m_site->Change<site::LiveStream>("yard", [=](site::LiveStream& stream) {
            stream.notices = {failure, failure};
        });
        QTRY_VERIFY(!findTip(*m_pane).isEmpty());
        QTest::qWait(200);
        QCOMPARE(m_site->ClearFaults().size(), size_t(1));
        QVERIFY(m_pane->GetPreviewCamera() && closed.count() == 1); // nobody knows whether it was removed

        // The open question counts per camera. Lane's stays unanswered for 500, yet yard must ask
        // its own at once and be closed by the answer, which brings the count from 1 to 2.
        for (const char* camera : {"lane", "yard"}) m_site->AddFault({"Connect", camera, 0, {50, 10}, 1});
        m_site->AddFault({"CGetChannelInfoComm", "lane", 500, {50, 10}, 1});
        m_site->AddFault({"CGetChannelInfoComm", "yard", 0, {17, 4514}, 1});
        m_pane->StartPreview("lane");
        QTRY_VERIFY(!findTip(*m_pane).isEmpty());
        m_pane->StartPreview("yard"); // before the other one's answer
        QTRY_COMPARE(closed.count(), 2);
    }

    void aFailureGoesWithItsCamera()
    {
        m_site->AddFault({"Connect", "yard", 0, {50, 10}});
        m_pane->StartPreview("yard");
        QTRY_VERIFY(!findTip(*m_pane).isEmpty());
        // The camera leaves the site before the window is told to stop it, so the window has to
        // recognise its failure by the id alone.
        m_site->RemoveCamera("yard");
        m_pane->StopCamera("yard");
        QCOMPARE(findTip(*m_pane), QString());
        QTRY_COMPARE(title(), QString());
    }

    void aRefusedStartIsTriedAgain()
    {
        m_site->AddFault({"StartPreview", "lane", 0, {50, 5}, 1}); // each camera's refusal is told
        m_pane->StartPreview("lane");
        // Yard is refused twice: at the start below and at the window's first retry. The attempt
        // after that brings the picture. The spy is made after lane's start, so lane's refusal
        // isn't among the two it counts.
        m_site->AddFault({"StartPreview", "yard", 0, {50, 5}, 2});
        QSignalSpy told(inside(*m_pane).ui.preview, &CLiveViewController::SignalShowErrorInfo);
        m_pane->StartPreview("yard");
        const QString tip("ConnectingToTheDeviceTooManyStreams");
        QCOMPARE(findTip(*m_pane), tip);
        takeMessages();
        setRight(Right::LiveView, "vault", false);
        // A start that fails for lack of the right returns false and must not replace what the
        // window is busy with: yard's tip, title and pending retry go on.
        QVERIFY(!m_pane->StartPreview("vault")); // which ends nothing
        QCOMPARE(takeMessages(), QStringList("Vault: TheUserHasNoPermission"));
        QTRY_COMPARE(told.count(), 2);
        QCOMPARE(findTip(*m_pane), tip);
        QCOMPARE(title(), QString("Yard|"));
        QTRY_VERIFY(plays());
        QCOMPARE(findTip(*m_pane), QString());
    }

    // The first four errors are final, so the window gives up at once. {50, 5} would be retried,
    // as aRefusedStartIsTriedAgain() shows, but here a stop, a close or the removal of the camera
    // ends that. The row that removes "lane" has to stay last, since the others start that camera.
    void whatStaysAsItIsIsNotTriedAgain()
    {
        const auto nothing = [](PaneWindow&) {};
        const struct {
            Fundo::Error::ErrorCode error;
            std::function<void(PaneWindow&)> then;
            const char* tip;
        } cases[] = {
            {{50, 1}, nothing, "LiveViewFailed WrongLogin"},
            {{50, 23}, nothing, "LiveViewFailed NotSupported"},
            {{65, 104}, nothing, "LiveViewFailed WrongStreamKey"},
            {{17, 4514}, nothing, "LiveViewFailed ElementRemoved"},
            {{50, 5}, [](PaneWindow& pane) { pane.StopPreview(); }, ""},
            {{50, 5}, [](PaneWindow& pane) { pane.OnCloseBtnClicked(); }, ""},
            {{50, 5}, [this](PaneWindow&) { m_site->RemoveCamera("lane"); }, "CameraNotFound"},
        };
        std::vector<std::unique_ptr<PaneWindow>> panes;
        for (const auto& c : cases) {
            // Added directly before each start, so that each window meets the error of its own row
            // although they share one camera.
            m_site->AddFault({"StartPreview", "lane", 0, c.error, 1}); // the next start would do
            panes.push_back(makePlayWindow());
            panes.back()->StartPreview("lane");
            c.then(*panes.back());
        }
        // Has to be longer than the window waits before a retry. The faults are used up by then,
        // so a wrong retry would succeed and show as a preview camera; with a shorter wait the
        // test would pass without proving anything.
        QTest::qWait(4000);
        for (size_t i = 0; i < panes.size(); ++i) {
            QVERIFY(!panes[i]->GetPreviewCamera());
            QCOMPARE(findTip(*panes[i]), QString(cases[i].tip));
        }
    }

    void onlyWhoHasJustComeBackIsTold() // others have long before
    {
        m_pane->StartPreview("lane");
        QTRY_VERIFY(plays());
        m_site->AddFault({"Stream", "lane", 0, {50, 10}, 1});
        QTRY_VERIFY(!findTip(*m_pane).isEmpty());
        QTRY_VERIFY(plays());
        // Polls with findMessages(), which leaves the messages in place for takeMessages() to
        // compare.
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("LaneReconnected"));
    }

    void aRightThatIsLostMeanwhileCounts()
    {
        // The refusal leaves a retry pending, and the right is withdrawn before it runs. The retry
        // must check the right again, then give up and say why.
        m_site->AddFault({"StartPreview", "yard", 0, {50, 5}, 1});
        m_pane->StartPreview("yard");
        setRight(Right::LiveView, "yard", false);
        QTRY_COMPARE(findTip(*m_pane), QString("TheUserHasNoPermission"));
        QVERIFY(!m_pane->GetPreviewCamera());
    }

    void theLastRefusalCounts()
    {
        m_site->FindCamera("yard")->SetSelectedStreamType(3);
        m_site->AddFault({"Connect", "yard", 0, {50, 23}, 1}); // so another stream is tried
        m_pane->StartPreview("yard", 2);
        // Added only after the first start, which it would otherwise refuse. It hits the start of
        // the other stream, and the tip must name this refusal instead of the earlier
        // NotSupported.
        m_site->AddFault({"StartPreview", "yard", 0, {50, 5}, 1});
        QTRY_COMPARE(findTip(*m_pane), QString("ConnectingToTheDeviceTooManyStreams"));
        QVERIFY(!m_pane->GetPreviewCamera());
    }

    void theRightKeyBringsThePicture()
    {
        m_site->Change<site::LiveStream>("cloud", [](site::LiveStream& stream) { stream.key = "lantern"; });
        // Without a use count the fault holds for the whole test, so the cloud's device never
        // answers this question and the key has to be checked in another way.
        m_site->AddFault({"GetCheckInfoCfg", "cloud", 0, {50, 23}}); // only the cloud knows it
        for (const auto& [camera, key] : {std::pair("vault", "lighthouse"), std::pair("yard", "lantern")}) {
            m_pane->StartPreview(camera);
            QTRY_VERIFY(find(*m_pane, "m_pPageStreamKeyWindow"));
            const auto* page = m_pane->findChild<CStreamKeyConfigWindow*>();
            const auto* text = page->findChild<QLabel*>("m_pLabelInfo");
            auto* line = page->findChild<QLineEdit*>();
            QCOMPARE(line->text(), QString()); // not the one of another camera
            line->setText("lig");
            // A repeated request for the same camera must not wipe what is being typed, whereas a
            // change of camera must empty the line, as checked above.
            m_pane->OnUpdateLiveViewState(KestPlayWindow::CLiveViewEvent(15, camera)); // asked for again meanwhile
            QCOMPARE(line->text(), QString("lig"));
            enter(*page, ""); // nobody is asked
            QVERIFY(text->text() != "IncorrectStreamKey");
            enter(*page, "candle");
            QTRY_COMPARE(text->text(), QString("IncorrectStreamKey"));
            QVERIFY(!line->isReadOnly());
            QCOMPARE(m_pane->focusWidget(), line);
            QCOMPARE(line->selectedText(), QString("candle")); // the next one takes its place
            // A refused key must not be stored with the camera.
            QVERIFY(m_site->FindCamera(camera)->GetChannelData().streamKey.empty());
            line->setText(key);
            // The wrong key went in by Return, the right one goes by the button, so both ways of
            // submitting are covered.
            QTest::mouseClick(find(*page, "m_pBtnOK"), Qt::LeftButton);
            QTRY_VERIFY(plays());
            QVERIFY(!page->isVisible());
        }
        QCOMPARE(takeMessages(), QStringList());
    }

    // No answer is not a refusal: when the check fails with {50, 10}, the typed key is accepted
    // and stored.
    void aSilentCloudRefusesNoKey()
    {
        m_site->Change<site::LiveStream>("cloud", [](site::LiveStream& stream) { stream.key = "lantern"; });
        m_site->AddFault({"GetCheckInfoCfg", "cloud", 0, {50, 23}});
        m_site->AddFault({"CPlinqDataMgr", "yard", 0, {50, 10}, 1});
        m_pane->StartPreview("yard");
        QTRY_VERIFY(find(*m_pane, "m_pPageStreamKeyWindow"));
        enter(*m_pane->findChild<CStreamKeyConfigWindow*>(), "lantern");
        QTRY_VERIFY(plays());
        m_site->AddFault({"IsStreamKeyCorrect", "yard", 0, {50, 10}, 1});
        m_site->FindCamera("yard")->SetStreamKey({}, true);
        // It has the window as parent but lives on the stack. That works because it is destroyed
        // at the end of this test, before cleanup() deletes the window, and so leaves its parent's
        // list in time.
        CStreamKeyConfigWindow past(0, m_pane.get()); // knows no live stream
        past.SetStreamKey(m_site->FindCamera("yard"));
        enter(past, "lantern");
        QTRY_COMPARE(m_site->FindCamera("yard")->GetChannelData().streamKey, std::string("lantern"));
    }

    void aWrongKeyIsOneCamerasOnly()
    {
        m_site->Change<site::LiveStream>("cloud", [](site::LiveStream& stream) { stream.key = "lantern"; });
        m_pane->StartPreview("vault");
        QTRY_VERIFY(find(*m_pane, "m_pPageStreamKeyWindow"));
        const auto* page = m_pane->findChild<CStreamKeyConfigWindow*>();
        const auto* text = page->findChild<QLabel*>("m_pLabelInfo");
        enter(*page, "candle");
        QTRY_COMPARE(text->text(), QString("IncorrectStreamKey"));
        m_pane->StartPreview("yard");
        // The page may still be up for vault with "candle" in it. Waiting for visibility alone
        // would succeed at once on that old page, so this first waits until it is hidden or
        // emptied.
        QTRY_VERIFY(!page->isVisible() || page->findChild<QLineEdit*>()->text().isEmpty());
        QTRY_VERIFY(page->isVisible());
        QVERIFY(text->text() != "IncorrectStreamKey");
    }

    void theTitleLeavesTheLockFree()
    {
        for (const int height : {150, 178, 400}) {
            m_pane->resize(290, height);
            m_pane->StartPreview("vault");
            QTRY_VERIFY(find(*m_pane, "m_pPageStreamKeyWindow"));
            const QWidget* button = find(*m_pane, "m_pBtnOK");
            // bottomLeft() is the button's last pixel row, so at a height of 150 it may be 149 at
            // most.
            QVERIFY(button->mapTo(m_pane.get(), button->rect().bottomLeft()).y() < height);
            const QWidget* lock = find(*m_pane, "labelLock");
            // At 150 there is no room and the lock is left out; at 178 and 400 it is shown and
            // must begin below the title bar.
            QCOMPARE(bool(lock), height > 150);
            const QRect title = find(*m_pane, "m_pTitleWidget")->geometry();
            if (lock) QVERIFY(lock->mapTo(m_pane.get(), QPoint()).y() > title.bottom());
        }
    }

    void aWrongKeyTakesNoFocus() // somebody may be typing elsewhere
    {
        // The wrong key is stored beforehand, so the page opens with its complaint though nobody
        // typed into it. Only a key refused after typing brings the focus to the line, as
        // theRightKeyBringsThePicture() checks.
        m_site->FindCamera("vault")->SetStreamKey("candle", true);
        m_pane->setFocus();
        m_pane->StartPreview("vault");
        QTRY_VERIFY(find(*m_pane, "m_pPageStreamKeyWindow"));
        QCOMPARE(m_pane->findChild<CStreamKeyConfigWindow*>()->findChild<QLabel*>("m_pLabelInfo")->text(),
            QString("IncorrectStreamKey"));
        QCOMPARE(m_pane->focusWidget(), m_pane.get());
    }

    void aKeyThatNobodyCanCheckIsAskedForAgain()
    {
        kest7310::ICamera* camera = m_site->FindCamera("vault");
        for (const char* question : {"GetCheckInfoCfg", "SetCheckInfoCfg"}) {
            // The first round leaves "candle" stored. Unless it is cleared, the second would open
            // with the complaint already there.
            camera->SetStreamKey({}, true);
            m_site->AddFault({question, "recorder", 0, {50, 23}, 1});
            m_pane->StartPreview("vault");
            QTRY_VERIFY(find(*m_pane, "m_pPageStreamKeyWindow"));
            const auto* page = m_pane->findChild<CStreamKeyConfigWindow*>();
            enter(*page, "candle");
            // With either question failing as unsupported, the key can't be checked beforehand and
            // is stored as typed. It is the start of the picture that then shows it to be wrong,
            // and the page must come back.
            QTRY_COMPARE(camera->GetChannelData().streamKey, std::string("candle"));
            QTRY_COMPARE(page->findChild<QLabel*>("m_pLabelInfo")->text(), QString("IncorrectStreamKey"));
            QVERIFY(page->isVisible());
        }
    }

    void aPictureThatIsLostForItsKeyAsksForIt()
    {
        m_pane->StartPreview("yard");
        QTRY_VERIFY(plays());
        m_site->Change<site::LiveStream>("yard", [](site::LiveStream& stream) {
            // The same error that ends a refused start with a WrongStreamKey tip opens the key
            // page when it hits a running picture.
            stream.notices = {{7, 0, {65, 104}}};
        });
        QTRY_VERIFY(find(*m_pane, "m_pPageStreamKeyWindow"));
    }

    void anAnswerThatComesTooLateChangesNothing()
    {
        // The empty error makes this a delay only: the right key is confirmed, but 200 later.
        // Hiding the window meanwhile gives up the question, so the key must not be stored when
        // the answer comes.
        m_site->AddFault({"GetCheckInfoCfg", "recorder", 200, {}, 1});
        m_pane->StartPreview("vault");
        QTRY_VERIFY(find(*m_pane, "m_pPageStreamKeyWindow"));
        enter(*m_pane->findChild<CStreamKeyConfigWindow*>(), "lighthouse");
        m_pane->hide();
        m_pane->show();
        QVERIFY(!m_pane->findChild<QLineEdit*>()->isReadOnly()); // it can be typed again
        m_pane->findChild<QLineEdit*>()->setText("light");
        m_pane->StartPreview("vault");
        QTRY_VERIFY(find(*m_pane, "m_pPageStreamKeyWindow"));
        QCOMPARE(m_pane->findChild<QLineEdit*>()->text(), QString()); // nobody goes on with what was half typed
        QTest::qWait(300);
        QVERIFY(m_site->FindCamera("vault")->GetChannelData().streamKey.empty());
        // Leaves the page in two ways while the answer is on its way: by another camera, then by
        // destroying the window. The second has to come last, as there is no window afterwards.
        // After 50 the question is still open, and the 300 that follow outlast the rest of the
        // 200.
        for (const bool closes : {false, true}) {
            m_site->AddFault({"GetCheckInfoCfg", "recorder", 200, {}, 1});
            m_pane->StartPreview("vault");
            QTRY_VERIFY(find(*m_pane, "m_pPageStreamKeyWindow"));
            enter(*m_pane->findChild<CStreamKeyConfigWindow*>(), "lighthouse");
            QTest::qWait(50);
            if (closes) m_pane.reset();
            else m_pane->StartPreview("yard");
            QTest::qWait(300);
            QVERIFY(m_site->FindCamera("vault")->GetChannelData().streamKey.empty());
        }
    }

    void whoeverTypesAKeyHasSelectedTheWindow()
    {
        m_pane->StartPreview("vault");
        QTRY_VERIFY(find(*m_pane, "m_pPageStreamKeyWindow"));
        QSignalSpy selected(m_pane.get(), &PaneWindow::SignalPlayWindowSelected);
        auto* line = m_pane->findChild<QLineEdit*>();
        QTest::mouseClick(line, Qt::LeftButton);
        QCOMPARE(selected.count(), 1);
        QVERIFY(line->hasFocus());
        connect(m_pane.get(), &PaneWindow::SignalPlayWindowSelected, [this] { m_pane.reset(); });
        // Only a press, because the handler destroys the window and the line with it, and a
        // release would go to a deleted widget. The window must survive being destroyed in the
        // middle of its own mouse handling.
        QTest::mousePress(line, Qt::LeftButton);
        QVERIFY(!m_pane);
    }

    void aSmallWindowAsksBesideItself()
    {
        m_pane->resize(200, 120);
        m_pane->StartPreview("vault");
        QTRY_VERIFY(find(*m_pane, "m_pBtnStreamKey"));
        const QWidget* button = find(*m_pane, "m_pBtnStreamKey");
        // Sent to the native window instead of the button, so that Qt finds the receiver of each
        // press itself, as with a real mouse. The popup has to be open after the whole double
        // click, not closed again by its second half.
        QTest::mouseDClick(
            m_pane->windowHandle(), Qt::LeftButton, {}, button->mapTo(m_pane.get(), button->rect().center()));
        QVERIFY(QApplication::activePopupWidget());
        QVERIFY(m_pane->IsInUse());    // no other camera comes here now
        m_pane->StartPreview("vault"); // whoever closes the question closes that, too
        QVERIFY(!QApplication::activePopupWidget());
        QTRY_VERIFY(find(*m_pane, "m_pBtnStreamKey"));
        QVERIFY(!m_pane->IsInUse());
        QTest::mouseClick(find(*m_pane, "m_pBtnStreamKey"), Qt::LeftButton);
        // The question is a top-level window here and has an OK button of its own name.
        // topLevelWidgets() returns a copy of the list, so a window that closes inside the loop
        // doesn't disturb it.
        for (QWidget* window : QApplication::topLevelWidgets())
            if (qobject_cast<CStreamKeyConfigWindow*>(window)) {
                window->findChild<QLineEdit*>()->setText("lighthouse");
                QTest::mouseClick(find(*window, "m_pPopupBtnOK"), Qt::LeftButton);
            }
        QTRY_VERIFY(plays());
    }

    void afterTheTimeLimitAButtonGoesOn()
    {
        m_pane->StartPreview("yard");
        QTRY_VERIFY(plays());
        m_site->Change<site::LiveStream>("yard", [](site::LiveStream& stream) { stream.notices = {{25, 3}}; });
        QTRY_VERIFY(find(*m_pane, "m_pContinueBtn"));
        QCOMPARE(m_pane->childAt(m_pane->rect().center()), find(*m_pane, "m_pContinueBtn"));
        QTest::qWait(20); // until its end has been told
        QVERIFY(!m_pane->GetPreviewCamera());
        QCOMPARE(title(), QString("Yard|Kest-7310_Client.35af2e5612ca495d85e468991fe1f653.msg"));
        QCOMPARE(takeMessages(), QStringList());
        QWidget* button = find(*m_pane, "m_pContinueBtn");
        for (const QSize size : {QSize(400, 300), QSize(500, 200)}) {
            m_pane->resize(size);
            const QPoint middle = button->mapTo(m_pane.get(), button->rect().center());
            // The distance adds up both directions, so 2 allows one pixel of rounding in each.
            QVERIFY((middle - m_pane->rect().center()).manhattanLength() <= 2);
        }
        // The window has no preview camera any more, as checked above, so it must have kept which
        // one to start again.
        QTest::mouseClick(button, Qt::LeftButton);
        QTRY_VERIFY(plays());
        QVERIFY(!find(*m_pane, "m_pContinueBtn"));
    }
};

int main(int argc, char** argv) { return testBothKinds<TroubleTest>(argc, argv); }
#include "TroubleTest.moc"
