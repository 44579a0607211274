/*
 * Leads a ControlStates through the phases of a playback and checks which controls it shows and
 * which of those can be used. A table row names the last phase, describes the player in a few
 * words and gives two expected texts. The test turns the words into PlayFacts, enters the phases
 * on the way one after another, and writes the outcome as a short text of numbers to compare. It
 * does so twice per row, first with the camera's abilities left at their defaults and then with
 * all of them set.
 */
#include "controller/Playback/ControlStates.h"
#include <QTest>

using namespace KestPlayWindow;

class ControlStatesTest : public QObject {
    Q_OBJECT

    // The controls that can be seen, by their numbers; those in brackets can't be used.
    static QString shown(const ControlStates& states)
    {
        QString text, last;
        // Neighbours with the same form are joined, and first keeps the start of the current run.
        // With 4 to 6 usable and 7 hidden, 4 and 5 are skipped, 6 writes "4-6 " and first becomes
        // 7.
        for (int control = 1, first = 1; control <= PlaybackMenuParam::PrivacyMask; ++control) {
            // The number stays open as %1, since otherwise no two neighbours could have equal
            // forms.
            const auto form = [&](int of) {
                return !states.Is(ControlRule::Visible, of) ? QString()
                    : states.Is(ControlRule::Enabled, of)   ? QString("%1 ")
                                                            : QString("(%1) ");
            };
            // The last control ends its run in any case: without this check the final run would
            // never be written, and a number behind the last one would be asked for.
            const bool isRun = control < PlaybackMenuParam::PrivacyMask && form(control + 1) == form(control);
            if (isRun) continue;
            if (!form(control).isEmpty())
                text += form(control).arg(
                    first == control ? QString::number(control) : QString("%1-%2").arg(first).arg(control));
            // Hidden runs move it on as well, though they write nothing. Otherwise the next run
            // would start too early, such as "7-9" where 7 is hidden and "8-9" is right.
            first = control + 1;
        }
        return text.trimmed();
    }

private slots:
    // In the player column the order of the words doesn't matter, as they are only looked up. A
    // number missing from an expected text means that the control must be hidden, which is not the
    // same as brackets.
    void phases_data()
    {
        using namespace PlayPhase;
        QTest::addColumn<int>("phase"); // the last one
        QTest::addColumn<QString>("player");
        QTest::addColumn<QString>("unable"); // nothing is known of the camera
        QTest::addColumn<QString>("able");   // it can do everything

        QTest::newRow("no camera") << int(Unbound) << ""
                                   << "(2) (4-6) (9-12) 13 (15-24) 25 28 33"
                                   << "(1-2) (4-6) (9-12) 13 (14-24) 25 (26-27) 28 (29-32) 33 (34)";
        QTest::newRow("ready") << int(Ready) << "bound"
                               << "2 (4-6) (8-9) (11-12) 13 (15-22) 23 (24) 25 28 33"
                               << "1-2 (4-9) 10 (11-12) 13-14 (15-22) 23 (24) 25 (26-27) 28-29 (30-32) 33 (34)";
        QTest::newRow("opening") << int(Opening) << "bound playing"
                                 << "(2) 4 (5-6) (8-9) (11-12) 13 (15-22) 23 (24) 25 28 33"
                                 << "(1-2) 4 (5-12) 13 (14-22) 23 (24) 25 (26-27) 28-29 (30-32) 33 (34)";
        // The plain case, against which the next rows are best read: each changes one word, and
        // the difference in the numbers is what that word does. Backwards, for example, 2 appears,
        // 1 goes and 24 can't be used.
        QTest::newRow("forwards") << int(Playing) << "bound playing"
                                  << "3-6 8-9 11-13 15-25 28 33"
                                  << "1 3-34";
        QTest::newRow("backwards") << int(Playing) << "bound playing reverse"
                                   << "2-6 8-9 11-13 15-23 (24) 25 28 33"
                                   << "2-23 (24) 25-34";
        QTest::newRow("transcoded") << int(Playing) << "bound playing converting"
                                    << "2-6 8-9 11-13 15-25 28 33"
                                    << "2-13 15-34";
        // At the limits of the speed only one direction is closed: 5 is in brackets here, 6 in the
        // next row.
        QTest::newRow("fastest") << int(Playing) << "bound playing fastest"
                                 << "3-4 (5) 6 8-9 11-13 15-25 28 33"
                                 << "1 3-4 (5) 6-34";
        QTest::newRow("slowest") << int(Playing) << "bound playing slowest"
                                 << "3-5 (6) 8-9 11-13 15-25 28 33"
                                 << "1 3-5 (6) 7-34";
        // "few" only clears hasClips, the speed stays 0. That alone hides 22 and puts 6 in
        // brackets.
        QTest::newRow("few speeds, no clips") << int(Playing) << "bound playing few"
                                              << "3-5 (6) 8-9 11-13 15-21 23-25 28 33"
                                              << "1 3-5 (6) 7-21 23-34";
        QTest::newRow("paused") << int(Paused) << "bound playing paused"
                                << "2 4 (5-6) 8-9 11-13 15-25 28 33"
                                << "1-2 4 (5-6) 7-34";
        // The same facts and numbers as for "paused", reached in another phase: a change to one of
        // these rows probably concerns both.
        QTest::newRow("single frames") << int(Frame) << "bound playing paused"
                                       << "2 4 (5-6) 8-9 11-13 15-25 28 33"
                                       << "1-2 4 (5-6) 7-34";
        QTest::newRow("stopped") << int(Stopped) << "bound"
                                 << "2 (4-6) (9) (11-12) 13 (15-22) 23 (24) 25 28 33"
                                 << "1-2 (4-6) (9) 10 (11-12) 13-14 (15-22) 23 (24) 25 (26-27) 28 (29-32) 33 (34)";
        // Differs from "stopped" by hasLast alone, which makes 9 and 17 to 21 usable.
        QTest::newRow("played to the end") << int(Stopped) << "bound last"
                                           << "2 (4-6) 9 (11-12) 13 (15-16) 17-21 (22) 23 (24) 25 28 33"
                                           << "1-2 (4-6) 9-10 (11-12) 13-14 (15-16) 17-21 (22) 23 (24) 25 (26-27) 28 "
                                              "(29-32) 33 (34)";
        // With a camera that can do everything, 26 and 27 are in brackets while it runs and usable
        // in the paused row below, where 14 is hidden instead.
        QTest::newRow("with others") << int(SyncOn) << "bound playing sync"
                                     << "4 9 11-13 15-25 28 33"
                                     << "4 9-25 (26-27) 28-34";
        QTest::newRow("paused with others") << int(SyncPaused) << "bound playing sync paused"
                                            << "4 9 11-13 15-25 28 33"
                                            << "4 9-13 15-34";
        // Must equal "forwards", so that nothing of the shared playback remains.
        QTest::newRow("alone again") << int(SyncOff) << "bound playing"
                                     << "3-6 8-9 11-13 15-25 28 33"
                                     << "1 3-34";
        QTest::newRow("cloud") << int(Playing) << "bound playing cloud"
                               << "3-4 8-9 11-12 (13) 15-25 28 33"
                               << "1 3-4 7-9 (10) 11-12 (13) 14-34";
        QTest::newRow("sound") << int(Playing) << "bound playing sound"
                               << "3-6 8 11-13 16 19-25 28 33"
                               << "1 3-8 10-14 16 19-34";
    }
    void phases()
    {
        using namespace PlayPhase;
        QFETCH(int, phase);
        QFETCH(QString, player);
        const QStringList words = player.split(' ');
        // Facts and states are made anew for both passes, so the second can't profit from what the
        // first has entered.
        for (const bool isAble : {false, true}) {
            PlayFacts facts;
            // The cast assigns only the base part with the abilities; the other facts keep their
            // defaults.
            if (isAble)
                static_cast<PlaybackAbilityInfo&>(facts) = {true, true, true, true, true, true, true, true, true};
            ControlStates states;
            // Stopped comes first so that Unbound is a real change of phase, also for the row that
            // ends there.
            states.Enter(Stopped, facts);
            states.Enter(Unbound, facts);
            facts.isEnabled = words.contains("bound");
            facts.isSound = words.contains("sound");
            facts.isCloud = words.contains("cloud");
            facts.hasClips = !words.contains("few");
            if (phase != Unbound) states.Enter(Ready, facts);
            // Set only after Ready was entered, so that Ready is first seen without a running
            // playback. From here on the facts are final: a paused row passes through Opening and
            // Playing with isNormal already false.
            facts.isPlaying = facts.takesTags = words.contains("playing");
            facts.isReverse = words.contains("reverse");
            facts.isConverting = words.contains("converting");
            facts.isNormal = !words.contains("paused");
            facts.speed = words.contains("fastest") ? 4 : words.contains("slowest") ? -4 : 0;
            facts.isSync = words.contains("sync");
            facts.hasLast = words.contains("last");
            if (phase != Unbound && phase != Ready) states.Enter(Opening, facts);
            // Relies on the numeric order of the phases: those above Playing are reached through
            // it, Opening is not.
            if (phase > Playing) states.Enter(Playing, facts);
            // Some phases are entered a second time here, such as Ready, Opening and Unbound in
            // their own rows. Entering a phase again must therefore not change the outcome.
            states.Enter(Phase(phase), facts);
            QTEST(shown(states), isAble ? "able" : "unable");
        }
    }
};

// No widget is made, so the test runs without a GUI application.
QTEST_GUILESS_MAIN(ControlStatesTest)
#include "ControlStatesTest.moc"
