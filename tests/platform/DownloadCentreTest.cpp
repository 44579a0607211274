// What the user sees of the downloads, whatever order the reports come in.
#include "Panelstore/DownloadCentre.h"
#include "Support/LoadSite.h"
#include <QTest>
#include <thread>

using Panelstore::CDownloadCentre;
using Panelstore::DownloadComm;

class DownloadCentreTest : public QObject {
    Q_OBJECT

    CDownloadCentre* const m_centre = CDownloadCentre::Instance();
    // What the centre asked of the engine, as "operation guid", in order.
    QStringList m_commands;

    // Sends one message with an entry of the same type for each guid. A waiting number of 2 among
    // four downloads means that the last two still wait; -1 gives no such number. Returns false if
    // the message is refused.
    static bool report(
        const char* type, const std::vector<std::string>& guids, int waiting = -1, int error = 0, int percent = 0)
    {
        protocol::ShowDownloadProgressRequestData message;
        message.WaitDownloadNum = waiting;
        for (const std::string& guid : guids) {
            protocol::ProgressD progress;
            progress.guid = progress.name = guid;
            progress.updateType = type;
            progress.progress = percent;
            progress.firstErrorCode = error ? 50 : 0;
            progress.secondErrorCode = error;
            message.progressDList.push_back(progress);
        }
        return DownloadComm::DownloadProgress(message);
    }
    QString states() const
    {
        // One letter for each row, picked by the number of its state, so the letters must keep the
        // order of the states.
        QString states;
        for (int row = 0; row < m_centre->rowCount(); ++row)
            states += "WRPDF"[m_centre->index(row).data(CDownloadCentre::StateRole).toInt()];
        return states;
    }
    void operate(int row, const char* operation) { m_centre->Operate(m_centre->index(row), operation); }

private slots:
    void init()
    {
        QCOMPARE(LoadSite("{}"), QString());
        m_commands.clear();
        // Plays the engine: notes the command and, except for a pause, answers before Operate has
        // returned. The answer to a pause is left to the tests, which send it early, late or
        // twice.
        DownloadComm::SetOperateHandler([this](const protocol::OperateDownloadRequestData& command) {
            const auto& operation = command.operationList.at(0);
            m_commands << QString::fromStdString(operation.operationType + ' ' + operation.guid);
            if (operation.operationType != "pause") report("update", {operation.guid}); // the engine's answer
        });
        for (const char* guid : {"a", "b", "c", "d"}) QVERIFY(report("add", {guid}));
    }
    // The centre is a single instance that outlives a test, so its rows are removed here. Deleting
    // row 0 has to take effect at once, or the loop would not end.
    void cleanup()
    {
        while (m_centre->rowCount()) operate(0, "delete");
    }

    void fromWaitingToDone()
    {
        QCOMPARE(states(), QString("WWWW"));
        report("update", {"a", "b", "c", "d"}, 2);
        QCOMPARE(states(), QString("RRWW"));
        // The report is sent once join() returns, but it comes from another thread, so the state
        // is awaited rather than compared at once.
        std::thread([] { report("update", {"c"}); }).join(); // its own report: it has begun
        QTRY_COMPARE(states(), QString("RRRW"));
        report("autoStop", {"a"});
        // With 1 of 4 waiting the first three would be running. "a" has ended already and must
        // stay so, which gives DRRW.
        report("update", {"a", "b", "c", "d"}, 1); // was on its way
        QCOMPARE(states(), QString("DRRW"));
        report("exceptionStop", {"b"}, -1, 10);
        QCOMPARE(states(), QString("DFRW"));
        QVERIFY(!m_centre->index(1).data(CDownloadCentre::ReasonRole).toString().isEmpty());
    }

    void commandsShowAtOnce()
    {
        report("update", {"a", "b", "c", "d"}, 2);
        operate(0, "pause");
        QCOMPARE(states(), QString("PRWW"));
        report("update", {"a", "b", "c", "d"}, 2); // was on its way
        report("manualStop", {"a"});
        QCOMPARE(states(), QString("PRWW"));
        operate(0, "continue");
        // The engine has already answered with an update of "a" alone, as it did for "c" in the
        // test above. After a "continue" that answer must not count as begun.
        QCOMPARE(states(), QString("WRWW"));
        report("update", {"a", "b", "c", "d"}, 2); // it was the next one
        QCOMPARE(states(), QString("RRWW"));
        operate(0, "pause");
        operate(0, "continue");
        // The stop belongs to the pause, which "continue" has since overtaken, so the first one is
        // passed over. The second has no pause of its own left to explain it and does count.
        report("manualStop", {"a"}); // of the pause
        QCOMPARE(states(), QString("WRWW"));
        report("manualStop", {"a"}); // another one
        QCOMPARE(states(), QString("PRWW"));
        operate(0, "continue");
        report("update", {"a", "b", "c", "d"}, 2);
        operate(1, "delete");
        // A late report must not bring a deleted row back: "a", "c" and "d" remain.
        report("update", {"b"});
        QCOMPARE(states(), QString("RWW"));
        QCOMPARE(m_commands, QStringList({"pause a", "continue a", "pause a", "continue a", "continue a", "delete b"}));
    }

    void theTimeLeftDoesNotGrowFromOnePercentToTheNext()
    {
        const auto left = [this] { return m_centre->index(0).data(CDownloadCentre::LeftRole).toInt(); };
        report("update", {"a"});
        QTest::qWait(3050);
        report("update", {"a"}, -1, 0, 2);
        const int before = left();
        // About 3.05 seconds for 2 percent makes 3.05 / 2 * 98, or roughly 149 seconds for the
        // rest. The upper bound leaves room for a slow machine.
        QVERIFY2(before > 140 && before < 170, qPrintable(QString::number(before)));
        QTest::qWait(500);
        // Without a new report, working it out again from the time passed would give 3.55 / 2 *
        // 98, about 174 seconds. The value shown must not rise like that.
        QVERIFY(left() <= before);
    }

    void aFullCentre()
    {
        site::Site::Instance()->SetSetting("downloadLimit", 5);
        // Four are there already, so two more would make 6 against a limit of 5 and the message is
        // refused. One alone still fits, and after that a place must be freed first.
        QVERIFY(!report("add", {"e", "f"}));
        QVERIFY(report("add", {"e"}));
        QVERIFY(!report("add", {"f"}));
        operate(0, "delete");
        QVERIFY(report("add", {"f"}));
        QCOMPARE(states(), QString("WWWWW"));
    }
};

QTEST_MAIN(DownloadCentreTest)
#include "DownloadCentreTest.moc"
