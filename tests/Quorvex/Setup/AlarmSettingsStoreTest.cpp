/*
 * Checks that alarm settings and the list of cameras survive being stored in an SQLite file, also
 * when that file is older, newer, locked, damaged or can't grow. init() gives each test an empty
 * data folder, and the store's static functions and the test's own connection then work on the
 * same file in it. Tests change that file behind the store's back through database() and compare
 * the outcome through stored(), a short text. Where a refused load or save must not touch
 * anything, the bytes of the whole file are compared.
 */
#include "Lumdb/Lumdb.h"
#include "Quorvex/Setup/AlarmSettingsStore.h"
#include "Quorvex/Setup/SettingsColumns.h"
#include "Site/Site.h"
#include "Support/FullDisk.h"
#include <QTest>
#include <optional>

using namespace quorvex;

class AlarmSettingsStoreTest : public QObject {
    Q_OBJECT

    std::optional<QTemporaryDir> m_folder;

    // This has to be the place where the store looks inside the data folder, or database() would
    // change a file that nobody reads.
    QString path() const { return m_folder->filePath(kQuorletComponentName); }

    // Another program that has the database open.
    std::unique_ptr<Lumdb::CSQLite3Conn> database(std::initializer_list<QByteArray> statements = {}) const
    {
        // If the caller drops the result, the connection closes at the end of that statement and
        // leaves no lock behind. aLockIsNotWaitedForLong() keeps it for that very reason.
        auto database = std::make_unique<Lumdb::CSQLite3Conn>();
        database->Open(path().toStdString(), true, "");
        for (const QByteArray& statement : statements) database->Execute(statement.toStdString());
        return database;
    }

    QByteArray file() const
    {
        QFile file(path());
        // A missing file reads as empty.
        return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
    }

    static AttributeConfigInfo settings(const QString& folder, const std::vector<QuorletCameraInfo>& cameras)
    {
        // Whatever isn't given here keeps its usual value.
        AttributeConfigInfo config;
        config.SavePicPath = folder;
        config.Cameras = cameras;
        return config;
    }

    static QString stored() // the folder and the cameras
    {
        AttributeConfigInfo config;
        // A fresh record is loaded each time, so a setting that isn't stored shows its usual value
        // and not one left from before. Camera door on device d1 in folder old reads "old:
        // door@d1".
        if (!AlarmSettingsStore::Load(config)) return "unreadable";
        QString text = config.SavePicPath + ":";
        for (const QuorletCameraInfo& camera : config.Cameras)
            text += QString::fromStdString(" " + camera.ChannelGUID + "@" + camera.GUID);
        return text;
    }

private slots:
    void init()
    {
        // emplace() first destroys the former folder and what is in it, so no test sees another
        // one's database.
        m_folder.emplace();
        site::Site::Instance()->SetSetting("dataFolder", m_folder->path());
    }

    void everySettingComesBack()
    {
        // each column in its turn gets a value that is not its usual one
        for (const SettingsColumn& column : settingsColumns) {
            // One column differs from the usual at a time, so two columns mixed up in saving or
            // loading would show: the change would turn up in the wrong member.
            AttributeConfigInfo saved, loaded;
            std::visit(
                [&](auto member) {
                    // The values are chosen to be awkward. The text has both kinds of quotes,
                    // which would break a statement put together carelessly, and letters outside
                    // ASCII. The number is above the largest signed 32-bit value, so reading it as
                    // signed would make it negative.
                    auto& value = saved.*member;
                    if constexpr (std::is_same_v<decltype(value), bool&>) value = !value;
                    else if constexpr (std::is_same_v<decltype(value), QString&>) value = "C:/Bob's \"Bilder\"; é 图";
                    else value = 0x80000001;
                },
                column.member);
            // From the second round on this overwrites the row of the round before, so the former
            // column must also return to its usual value.
            QVERIFY(AlarmSettingsStore::SaveAll(saved));
            QVERIFY(AlarmSettingsStore::Load(loaded));
            for (const SettingsColumn& other : settingsColumns)
                QVERIFY2(
                    std::visit([&](auto member) { return loaded.*member == saved.*member; }, other.member), other.name);
        }
    }

    void theSettingsOfTodaysUsersStayReadable()
    {
        // The row fills two columns and leaves the others NULL, which must not make it unreadable.
        // There is no table for cameras either, and that counts as having none.
        database({"CREATE TABLE Attribute (ID text, PreviewMode integer, ShowHuman integer, ShowCar integer,"
                  " ShowSnap integer, ShowComtractSuc integer, ShowComtractFail integer, ShowStranger integer,"
                  " ShowHumanToFace integer, ShowFrequency integer, ShowFaceSnap integer, SavePicEnable integer,"
                  " SavePicPath text, AttrEnable integer, AttributeForFaceEnable integer, AttributeForFace integer,"
                  " AttributeForPersonEnable integer, AttributeForPerson integer, AttributeForCarEnable integer,"
                  " AttributeForCar integer, AttributeForBikeEnable integer, AttributeForBike integer,"
                  " ShowLowFrequency integer, ShowFaceMonitor integer, AttributeForOtherEnable integer,"
                  " AttributeForOther integer)",
            "INSERT INTO Attribute (ID, SavePicPath) VALUES ('1', 'mine')"});
        QCOMPARE(stored(), QString("mine:"));
    }

    void anEarlierVersionsTableGetsTheMissingColumns_data()
    {
        QTest::addColumn<int>("columns"); // behind the first one
        QTest::newRow("none") << 0;
        QTest::newRow("some") << 10;
        // Even here the last column is missing, which the trigger in the test relies on.
        QTest::newRow("all but the last") << int(std::size(settingsColumns)) - 1;
    }
    void anEarlierVersionsTableGetsTheMissingColumns()
    {
        QFETCH(int, columns);
        QByteArray names = "ID text", values = "'1'";
        // Builds a table with the first columns of today's list, each holding 0, as an earlier
        // version would have left it.
        for (int i = 0; i < columns; ++i) {
            names += QByteArray(", ") + settingsColumns[i].name;
            values += ", 0";
        }
        // The trigger can name AttributeForOther before that column exists. RAISE(FAIL) stops the
        // statement but keeps what was done before it, so the unchanged file below shows that the
        // columns already added are taken back as well.
        database({"CREATE TABLE Attribute (" + names + ")", "INSERT INTO Attribute VALUES (" + values + ")",
            "CREATE TRIGGER Refuse BEFORE UPDATE OF AttributeForOther ON Attribute"
            " BEGIN SELECT RAISE(FAIL, 'no'); END"});
        const QByteArray before = file();
        QCOMPARE(stored(), QString("unreadable")); // for the last column cannot be filled
        QVERIFY(file() == before);

        // With the hindrance gone the same file can be upgraded, so the failed attempt has left
        // nothing in the way.
        database({"DROP TRIGGER Refuse"});
        AttributeConfigInfo loaded;
        const AttributeConfigInfo usual;
        QVERIFY(AlarmSettingsStore::Load(loaded));
        for (int i = 0; i < int(std::size(settingsColumns)); ++i)
            std::visit(
                [&](auto member) {
                    // With 10 columns, numbers 0 to 9 keep their stored 0 and those from 10 on get
                    // the usual value of a new record. QVariant lets one expected 0 stand against
                    // members of different types.
                    const QVariant expected = i < columns ? QVariant(0) : QVariant(usual.*member);
                    QVERIFY2(QVariant(loaded.*member) == expected, settingsColumns[i].name);
                },
                settingsColumns[i].member);
        QVERIFY(AlarmSettingsStore::SaveAll(settings("new", {})));
        QCOMPARE(stored(), QString("new:"));
    }

    void camerasAreReplacedAndKeepTheirOrder()
    {
        // The order is neither that of the channels nor that of the devices, so sorting by either
        // would show. Two channels of one device, d1, are two cameras.
        QVERIFY(AlarmSettingsStore::SaveAll(settings("a", {{"door", "d1"}, {"desk", "d2"}, {"bay", "d1"}})));
        QCOMPARE(stored(), QString("a: door@d1 desk@d2 bay@d1"));
        QVERIFY(AlarmSettingsStore::SaveAll(settings("b", {})));
        QCOMPARE(stored(), QString("b:"));
    }

    void whatWasSavedCanBeForgotten()
    {
        // No file exists yet at this point, and that counts as empty.
        QVERIFY(AlarmSettingsStore::IsAttributeEmpty());
        QVERIFY(AlarmSettingsStore::SaveAll(settings("a", {{"door", "d1"}})));
        QVERIFY(!AlarmSettingsStore::IsAttributeEmpty());
        // The two parts are forgotten separately: the folder is still there after the cameras are
        // gone.
        QVERIFY(AlarmSettingsStore::ClearCameras());
        QCOMPARE(stored(), QString("a:"));
        QVERIFY(AlarmSettingsStore::ClearAttribute());
        QVERIFY(AlarmSettingsStore::IsAttributeEmpty());
    }

    void withoutSettingsTheRecordKeepsItsOwn()
    {
        // There is a table of cameras but none for the settings. Loading succeeds all the same,
        // replaces the cameras and leaves the other members as the caller had them.
        database({"CREATE TABLE QuorletCamera (GUID text, ChannelGUID text)",
            "INSERT INTO QuorletCamera VALUES ('d1', 'door')"});
        AttributeConfigInfo config = settings("mine", {{"old", "old"}});
        QVERIFY(AlarmSettingsStore::Load(config));
        QCOMPARE(config.SavePicPath, QString("mine"));
        // stored() starts with a new record, so the folder is empty here where config has kept
        // "mine".
        QCOMPARE(stored(), QString(": door@d1"));
    }

    void onlyWhatWasChangedIsWrittenOverWhatIsStored()
    {
        // Two windows open with the same settings and save one after the other. What differs
        // between shown and the second argument is what that user has changed, and nothing else is
        // written over the stored values.
        const AttributeConfigInfo shown = settings("old", {{"door", "d1"}});
        AttributeConfigInfo mine = shown, others = shown;
        mine.ShowHuman = !shown.ShowHuman;
        mine.SavePicPath = "mine";
        QVERIFY(AlarmSettingsStore::SaveChanges(shown, mine)); // the first ones are stored as a whole
        QCOMPARE(stored(), QString("mine: door@d1"));

        others.Cameras = {{"desk", "d2"}};
        others.PreviewMode = 2;
        // others still holds the folder "old", just as shown does, so this is no change and the
        // stored "mine" stays. Its cameras and PreviewMode do differ and are written. The call
        // also brings others up to date with the result.
        QVERIFY(AlarmSettingsStore::SaveChanges(shown, others));
        QCOMPARE(stored(), QString("mine: desk@d2"));
        QCOMPARE(others.SavePicPath, QString("mine")); // who saves hears of it
        QCOMPARE(others.ShowHuman, !shown.ShowHuman);
        QCOMPARE(others.PreviewMode, 2);
    }

    void ofSeveralRowsTheLastOneCounts()
    {
        QVERIFY(AlarmSettingsStore::SaveAll(settings("first", {})));
        // Doubles the row and then changes the copy, so the two rows can be told apart by their
        // folder.
        database({"INSERT INTO Attribute SELECT * FROM Attribute",
            "UPDATE Attribute SET SavePicPath = 'second' WHERE rowid = 2"});
        QCOMPARE(stored(), QString("second:"));
        // Saving has to reach the row that loading reads, or "second" would come back.
        QVERIFY(AlarmSettingsStore::SaveAll(settings("third", {})));
        QCOMPARE(stored(), QString("third:"));
    }

    void aSaveThatFailsHalfWayLeavesTheOldSettings()
    {
        QVERIFY(AlarmSettingsStore::SaveAll(settings("old", {{"door", "d1"}})));
        // The camera d2 goes in before d3 is refused, and FAIL keeps that first insert. The old
        // settings can come back only if the store undoes the whole save, folder included.
        database({"CREATE TRIGGER Refuse BEFORE INSERT ON QuorletCamera WHEN NEW.GUID = 'd3'"
                  " BEGIN SELECT RAISE(FAIL, 'no'); END"});
        QVERIFY(!AlarmSettingsStore::SaveAll(settings("new", {{"desk", "d2"}, {"bay", "d3"}})));
        QCOMPARE(stored(), QString("old: door@d1"));
        // A transaction left open by the failure would get in the way of this save.
        QVERIFY(AlarmSettingsStore::SaveAll(settings("new", {{"desk", "d2"}})));
        QCOMPARE(stored(), QString("new: desk@d2"));
    }

    void aFullDiskLeavesTheOldSettings()
    {
        QVERIFY(AlarmSettingsStore::SaveAll(settings("old", {{"door", "d1"}})));
        {
            // The file may not grow beyond its present size, and a thousand cameras don't fit into
            // that.
            const FullDisk disk(rlim_t(file().size()));
            QVERIFY(!AlarmSettingsStore::SaveAll(settings("new", std::vector<QuorletCameraInfo>(1000))));
        }
        QCOMPARE(stored(), QString("old: door@d1"));
    }

    void aLockIsNotWaitedForLong()
    {
        QVERIFY(AlarmSettingsStore::SaveAll(settings("old", {})));
        // The connection is kept in a variable because the lock lasts as long as its transaction.
        // An exclusive one keeps others from reading too.
        const auto other = database({"BEGIN EXCLUSIVE"});
        AttributeConfigInfo config;
        QElapsedTimer timer;
        timer.start();
        QCOMPARE(AlarmSettingsStore::Load(config).obstacle, StoreResult::Locked); // where the user waits
        // restart() also sets the clock back to zero, so the limits below apply to the save alone.
        QVERIFY(timer.restart() < 800);
        QCOMPARE(AlarmSettingsStore::SaveChanges({}, config).obstacle, StoreResult::Locked);
        QVERIFY(timer.elapsed() > 500 && timer.elapsed() < 3000); // the other one may just be saving
        other->Commit();
        QCOMPARE(stored(), QString("old:"));
    }

    void aLaterVersionsColumnsStay()
    {
        QVERIFY(AlarmSettingsStore::SaveAll(settings("old", {{"door", "d1"}})));
        // Stands for a later version that has added columns and changed nothing else. Nothing the
        // store needs is missing, so it may go on reading and saving.
        database({"ALTER TABLE Attribute ADD COLUMN ShowDrones integer", "UPDATE Attribute SET ShowDrones = 7",
            "ALTER TABLE QuorletCamera ADD COLUMN Preset integer"});
        QCOMPARE(stored(), QString("old: door@d1"));
        QVERIFY(AlarmSettingsStore::SaveAll(settings("new", {{"desk", "d2"}})));
        QCOMPARE(stored(), QString("new: desk@d2"));
        Lumdb::CSQLite3Recordset drones;
        database()->Execute("SELECT ShowDrones FROM Attribute", drones);
        // The 7 survives if the stored row is updated in place; deleting and inserting it anew
        // would lose what the store doesn't know.
        QCOMPARE(drones.GetInt(0), 7);
    }

    void whatAnotherVersionHasStoredIsLeftAlone_data()
    {
        QTest::addColumn<QByteArray>("change");
        // A column that is missing while an unknown one is there can't be mended by adding it, as
        // is done for an earlier version's table. Loading and saving are both refused.
        QTest::newRow("other name") << QByteArray("ALTER TABLE Attribute RENAME COLUMN ShowLowFrequency TO ShowRare");
        QTest::newRow("other cameras") << QByteArray("ALTER TABLE QuorletCamera RENAME COLUMN ChannelGUID TO Channel");
    }
    void whatAnotherVersionHasStoredIsLeftAlone()
    {
        QFETCH(QByteArray, change);
        QVERIFY(AlarmSettingsStore::SaveAll(settings("old", {{"door", "d1"}})));
        database({change});
        // Taken after the change, so it is the other version's file that must stay as it is.
        const QByteArray before = file();
        QCOMPARE(stored(), QString("unreadable"));
        QCOMPARE(AlarmSettingsStore::SaveAll({}).obstacle, StoreResult::Newer);
        QVERIFY(file() == before);
    }

    void aDamagedFileIsPutAsideWhenTheNextSettingsAreSaved_data()
    {
        QTest::addColumn<QByteArray>("damaged"); // these bytes of the file
        QTest::newRow("no database") << QByteArray("SQLite format 3");
        // The first case spoils the beginning of the file, so it is no database at all. This one
        // spoils a camera's row and leaves the beginning alone. The escapes are octal because a
        // hexadecimal one would swallow the d1 behind it.
        QTest::newRow("damaged row") << QByteArray("\3\21\25d1door"); // lengths, texts
    }
    void aDamagedFileIsPutAsideWhenTheNextSettingsAreSaved()
    {
        QFETCH(QByteArray, damaged);
        QVERIFY(AlarmSettingsStore::SaveAll(settings("old", {{"door", "d1"}})));
        {
            QFile database(path());
            // If the bytes aren't found, indexOf() gives -1, seek() refuses that and the test
            // stops instead of damaging some other place.
            QVERIFY(database.open(QIODevice::ReadWrite) && database.seek(file().indexOf(damaged)));
            // Overwrites one byte without changing the length. The block closes the file, so the
            // byte is on the disk before the store opens it.
            database.putChar('x');
        }
        const QByteArray before = file();
        QCOMPARE(stored(), QString("unreadable"));
        // Loading alone must not move or mend anything; that waits for a save.
        QVERIFY(file() == before);

        QVERIFY(AlarmSettingsStore::SaveAll(settings("new", {})));
        QCOMPARE(stored(), QString("new:"));
        const QStringList aside = QDir(m_folder->path()).entryList({"* damaged *"});
        QCOMPARE(aside.size(), 1);
        QFile old(m_folder->filePath(aside.first()));
        // The file put aside is the damaged one byte for byte, so the user can still try to rescue
        // it.
        QVERIFY(old.open(QIODevice::ReadOnly) && old.readAll() == before);
    }
};

// Nothing here draws or opens a window, so the test runs without a display.
QTEST_GUILESS_MAIN(AlarmSettingsStoreTest)
#include "AlarmSettingsStoreTest.moc"
