#include "Fundo/Fundo.h"
#include <QTest>
#include <ctime>
#include <future>

using Call = std::function<void()>;
struct Subject : Fundo::CObserverableWrap<Subject, Call> {
    void Ring()
    {
        Notify([](Call& observer) { observer(); });
    }
};

class FundoTest : public QObject {
    Q_OBJECT

private slots:
    void namesOfFiles()
    {
        const struct {
            const char *text, *name;
        } cases[] = {{"Gate 3", "Gate 3"}, {"大门", "大门"}, {"a/b\\c:d", "a_b_c_d"},
            {"\u201C*?\"<>|\n\x7F", "_________"}, {"", "_"}, {".", "_"}, {"..", "_"}, {".. ", "_"}, {"../..", "_._.."},
            {".hidden", "_hidden"}};
        for (const auto& c : cases) QCOMPARE(Fundo::StringUtil::StringReplaceInvalidChar(c.text).c_str(), c.name);
    }

    void invalidCharactersGoInOnePass()
    {
        using namespace Fundo::StringUtil;
        QCOMPARE(StringEraseInvalidChar("a/:b*?\u201Cc<>|\\\"\n").c_str(), "abc\\\"\n");
        QCOMPARE(StringEraseInvalidChar("\xE2\x80/\x9C").c_str(), ""); // the mark, broken by another character

        std::string marks;
        for (int i = 0; i < 1000000; ++i) marks += "/\u201C";
        const std::clock_t begin = std::clock();
        QVERIFY(StringEraseInvalidChar(marks).empty());
        QCOMPARE(StringReplaceInvalidChar(marks), std::string(2000000, '_'));
        QVERIFY(std::clock() - begin < 2 * CLOCKS_PER_SEC); // a pass for each character takes minutes
    }

    void lastErrorBelongsToItsThread()
    {
        Fundo::Error::SetLastError({50, 7});
        const auto other = std::async(std::launch::async, [] {
            const int before = Fundo::Error::GetLastError().code;
            Fundo::Error::SetLastError({17, 4514});
            return before;
        });
        other.wait();
        QCOMPARE(Fundo::Error::GetLastError().module, 50);
        QCOMPARE(Fundo::Error::GetLastError().code, 7);
    }

    void unregisteringWaitsForARunningCall()
    {
        Subject subject;
        std::promise<void> entered, mayLeave;
        int calls = 0;
        Call observer = [&] {
            if (++calls > 1) return;
            entered.set_value();
            mayLeave.get_future().wait();
        };
        subject.RegisterObserver(&observer);
        const auto ringing = std::async(std::launch::async, [&] { subject.Ring(); });
        entered.get_future().wait();

        const auto unregistered = std::async(std::launch::async, [&] { subject.SyncUnregisterObserver(&observer); });
        const bool waited = unregistered.wait_for(std::chrono::milliseconds(50)) == std::future_status::timeout;
        mayLeave.set_value();
        unregistered.wait();
        ringing.wait();
        subject.Ring();
        QVERIFY(waited);
        QCOMPARE(calls, 1);
    }

    void unregisteringFromInsideACall()
    {
        Subject subject;
        QStringList calls;
        Call last = [&] { calls << "last"; };
        Call first = [&] {
            calls << "first";
            subject.AsyncUnregisterObserver(&first);
            subject.AsyncUnregisterObserver(&last);
        };
        subject.RegisterObserver(&first);
        subject.RegisterObserver(&last);
        subject.Ring();
        subject.Ring();
        QCOMPARE(calls, QStringList("first"));
    }
};

QTEST_GUILESS_MAIN(FundoTest)
#include "FundoTest.moc"
