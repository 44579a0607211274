/*
 * Checks how several cameras take turns in one window. A cycle is given the window, a preview, the
 * cameras and a stream type for each, and is then stepped by hand in both directions. The test
 * reads back from the preview which camera is shown and with which stream type. It is one long
 * sequence: each step relies on the camera that the step before left in the window.
 */
#include "Livecast/StreamCycle.h"
#include "Support/LoadSite.h"
#include <QLabel>
#include <QTest>

class TurnsTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();

private slots:
    void init()
    {
        QCOMPARE(LoadHall(R"(
            {"id": "door", "name": "Door", "no": 1},
            {"id": "desk", "name": "Desk", "no": 2},
            {"id": "yard", "name": "Yard", "no": 3},
            {"id": "gate", "name": "Gate", "no": 4})"),
            QString());
    }

    void turns()
    {
        QLabel window;
        Livecast::CPreviewICamera preview;
        Livecast::CPreviewStreamCycle cycle;
        const auto find = [&](const char* id) { return m_site->FindCamera(id); };
        const auto shown = [&] {
            const kest7310::ICamera* camera = preview.IsPreview() ? preview.GetPreviewCamera() : nullptr;
            return camera ? QString::fromStdString(camera->GetID()) : QString();
        };
        QVERIFY(!cycle.SetParams({window.winId()}, {0}, {&preview}, {nullptr}, 5));
        QVERIFY(!cycle.SetParams({window.winId()}, {0}, {&preview}, {find("door"), find("desk")}, 5));
        // The null camera is left out together with its type. Desk therefore keeps type 1, its own
        // by position, and doesn't slip to the 0 before it.
        QVERIFY(cycle.SetParams(
            {window.winId()}, {0, 0, 1, 0}, {&preview}, {find("door"), nullptr, find("desk"), find("yard")}, 5));
        QVERIFY(!cycle.NextCycle()); // not yet
        QVERIFY(cycle.StartCycle());
        QStringList seen;
        const auto step = [&](bool isDone) { seen << (isDone ? shown() : "none"); };
        step(cycle.NextCycle());
        step(cycle.NextCycle());
        QCOMPARE(preview.GetLastStreamTypeOfRealStream(), 1);
        step(cycle.PrevCycle());
        step(cycle.PrevCycle());
        m_site->SetOnline("door", false);
        step(cycle.NextCycle()); // who can't be shown is left out
        QVERIFY(cycle.TemporaryPreview(find("gate"), window.winId(), 0));
        step(true);
        step(cycle.NextCycle());
        // The second step back wraps from Door to Yard. Forward from there Door is offline, so
        // Desk follows. Gate is a guest and doesn't move the turn: after it comes Yard.
        QCOMPARE(seen.join(" "), QString("door desk door yard desk gate yard"));

        // New types wait for the next turn; the running preview keeps its 0.
        cycle.SetStreamTypes({2, 2, 2});
        QCOMPARE(preview.GetLastStreamTypeOfRealStream(), 0);
        cycle.PrevCycle();
        QCOMPARE(preview.GetLastStreamTypeOfRealStream(), 2);
        cycle.NextCycle();

        QVERIFY(cycle.InsertCamera(find("gate"), 0));
        QVERIFY(!cycle.InsertCamera(find("gate"), 0));
        cycle.RemoveCamera(find("yard"));
        QCOMPARE(shown(), QString());
        QVERIFY(cycle.NextCycle());
        QCOMPARE(shown(), QString("gate"));
        std::list<kest7310::ICamera*> queue;
        cycle.GetICameraQue(queue);
        QCOMPARE(queue.size(), size_t(3));
        // The loop walks the test's own list, so removing from the cycle doesn't disturb it.
        for (kest7310::ICamera* camera : queue) cycle.RemoveCamera(camera);
        QVERIFY(!cycle.NextCycle());
        QVERIFY(cycle.IsCycle());
        cycle.StopCycle();
        QVERIFY(!cycle.IsCycle() && !preview.GetPreviewCamera());
    }
};

QTEST_MAIN(TurnsTest)
#include "TurnsTest.moc"
