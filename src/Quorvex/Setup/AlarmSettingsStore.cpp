#include "Quorvex/Setup/AlarmSettingsStore.h"
#include "Lumdb/Lumdb.h"
#include "Quorvex/Setup/SettingsColumns.h"
#include "UtiloLib/UtiloLib.h"
#include <QDateTime>
#include <QFileInfo>
#include <QLocale>
#include <functional>

namespace quorvex {

using Lumdb::CSQLite3Conn;
using Lumdb::CSQLite3Recordset;
using Lumdb::CSQLite3Value;

// Numbers are stored as signed 32 bits, those of a mask unchanged.
static CSQLite3Value Stored(int32_t number) { return int64_t(number); }
static CSQLite3Value Stored(const QString& text) { return text.toStdString(); }
static CSQLite3Value Stored(const AttributeConfigInfo& config, const SettingsColumn& column)
{
    return std::visit([&](auto member) { return Stored(config.*member); }, column.member);
}

static void AddColumn(CSQLite3Conn& database, const SettingsColumn& column)
{
    const std::string name = column.name;
    const bool isText = std::holds_alternative<QString AttributeConfigInfo::*>(column.member);
    database.Execute("ALTER TABLE Attribute ADD COLUMN " + name + (isText ? " text" : " integer"));
    database.Execute("UPDATE Attribute SET " + name + "=?", {Stored({}, column)});
}

static bool BeginsWith(const std::string& columns, const std::string& known)
{
    return (columns + ',').compare(0, known.size() + 1, known + ',') == 0;
}

// Makes missing tables, and the columns that an earlier version did not know. Those of a later one stand behind ours.
static StoreResult PrepareTables(CSQLite3Conn& database)
{
    database.Execute("CREATE TABLE IF NOT EXISTS Attribute (ID text)");
    database.Execute("CREATE TABLE IF NOT EXISTS QuorletCamera (GUID text, ChannelGUID text)");

    CSQLite3Recordset found;
    database.Execute("SELECT (SELECT group_concat(name) FROM pragma_table_info('Attribute')),"
                     " (SELECT group_concat(name) FROM pragma_table_info('QuorletCamera')),"
                     " (SELECT group_concat(quick_check) FROM pragma_quick_check)",
        found);
    if (found.GetString(2) != "ok") return {StoreResult::Damaged};
    if (!BeginsWith(found.GetString(1), "GUID,ChannelGUID")) return {StoreResult::Newer};

    std::string columns = found.GetString(0), known = "ID";
    for (const SettingsColumn& column : settingsColumns) {
        const std::string next = known + ',' + column.name;
        if (columns == known) { // it ends here
            AddColumn(database, column);
            columns = next;
        }
        known = next;
    }
    return {BeginsWith(columns, known) ? StoreResult::None : StoreResult::Newer};
}

static StoreResult ResultOf(const Lumdb::CSQlite3Error& error)
{
    enum { Busy = 5, LockedTable = 6, Corrupt = 11, Full = 13, NoDatabase = 26 }; // SQLite's codes
    switch (error.GetCode()) {
    case Busy:
    case LockedTable: return {StoreResult::Locked};
    case Corrupt:
    case NoDatabase: return {StoreResult::Damaged};
    case Full: return {StoreResult::DriveFull};
    default: return {StoreResult::NoAccess};
    }
}

static std::string DatabasePath()
{
    return Fundo::CSingleton<utilolib::CUserDataPath>::Instance()->componentPath() + kQuorletComponentName;
}

static constexpr int s_unnoticed = 50, s_patient = 1000; // milliseconds that another program is waited for

// Each time the database is opened anew: what was in its way earlier may be gone. Closing it takes back what was not
// committed.
static StoreResult Transact(int patience, const std::function<void(CSQLite3Conn&)>& work)
{
    CSQLite3Conn database;
    try {
        database.Open(Fundo::LocalToUTF8(DatabasePath()), true, "");
        database.Execute("PRAGMA busy_timeout=" + std::to_string(patience));
        database.Execute("BEGIN IMMEDIATE"); // as Begin does, which doesn't tell why it fails
        const StoreResult tables = PrepareTables(database);
        if (!tables) return tables;
        work(database);
        database.Execute("COMMIT");
        return {StoreResult::None};
    } catch (const Lumdb::CSQlite3Error& error) {
        if (QFileInfo(QString::fromLocal8Bit(DatabasePath().c_str())).isDir()) return {StoreResult::IsFolder};
        return ResultOf(error);
    }
}

static StoreResult Save(int patience, const std::function<void(CSQLite3Conn&)>& work)
{
    const StoreResult result = Transact(patience, work);
    if (result.obstacle != StoreResult::Damaged) return result;
    const QString path = QString::fromLocal8Bit(DatabasePath().c_str());
    const QString now = QLocale::c().toString(QDateTime::currentDateTime(), " yyyy-MM-dd hh-mm-ss-zzz");
    return QFile::rename(path, path + " damaged" + now) ? Transact(patience, work) : result;
}

static void Read(const CSQLite3Recordset& row, int column, QString& text)
{
    const std::string stored = row.GetString(column);
    if (!stored.empty()) text = QString::fromStdString(stored); // else nobody has chosen the folder
}
template <class Number> static void Read(const CSQLite3Recordset& row, int column, Number& number)
{
    number = Number(row.GetInt(column));
}

// Of several rows the last one counts; without one nothing changes.
static void ReadAll(CSQLite3Conn& database, AttributeConfigInfo& config)
{
    CSQLite3Recordset row, camera;
    database.Execute("SELECT * FROM Attribute", row);
    database.Execute("SELECT * FROM QuorletCamera", camera);
    if (!row.IsEof() || !camera.IsEof()) config.Cameras.clear();
    for (; !row.IsEof(); row.Next()) {
        int position = 0;
        for (const SettingsColumn& column : settingsColumns)
            std::visit([&](auto member) { Read(row, ++position, config.*member); }, column.member);
    }
    for (; !camera.IsEof(); camera.Next()) config.Cameras.push_back({camera.GetString(1), camera.GetString(0)});
    const auto isEvery = [](const QuorletCameraInfo& camera) { return camera.ChannelGUID == everyCamera; };
    const auto every = std::find_if(config.Cameras.begin(), config.Cameras.end(), isEvery);
    if (every != config.Cameras.end()) config.Cameras.erase(every + 1, config.Cameras.end()); // nobody has chosen those
}

static void WriteAll(CSQLite3Conn& database, const AttributeConfigInfo& config, const AlarmSettingsStore::Cameras& site)
{
    // One row stays, with what a later version has in it.
    database.Execute("DELETE FROM Attribute WHERE rowid <> (SELECT max(rowid) FROM Attribute)");
    database.Execute("INSERT INTO Attribute (ID) SELECT '1' WHERE NOT EXISTS (SELECT * FROM Attribute)");
    std::string columns = "ID=?";
    std::vector<CSQLite3Value> values{"1"};
    for (const SettingsColumn& column : settingsColumns) {
        columns += std::string(",") + column.name + "=?";
        values.push_back(Stored(config, column));
    }
    database.Execute("UPDATE Attribute SET " + columns, values);
    database.Execute("DELETE FROM QuorletCamera");
    AlarmSettingsStore::Cameras cameras = config.Cameras;
    if (cameras == AttributeConfigInfo().Cameras) cameras.insert(cameras.end(), site.begin(), site.end());
    for (const QuorletCameraInfo& camera : cameras)
        database.Execute(
            "INSERT INTO QuorletCamera (GUID, ChannelGUID) VALUES (?,?)", {camera.GUID, camera.ChannelGUID});
}

StoreResult AlarmSettingsStore::Load(AttributeConfigInfo& config)
{
    AttributeConfigInfo stored = config;
    const StoreResult result = Transact(s_unnoticed, [&](CSQLite3Conn& database) { ReadAll(database, stored); });
    if (result) config = stored;
    return result;
}

StoreResult AlarmSettingsStore::SaveAll(const AttributeConfigInfo& config, const Cameras& site)
{
    return Save(s_unnoticed, [&](CSQLite3Conn& database) { WriteAll(database, config, site); });
}

StoreResult AlarmSettingsStore::SaveChanges(
    const AttributeConfigInfo& before, AttributeConfigInfo& config, const Cameras& site)
{
    AttributeConfigInfo stored;
    const StoreResult result = Save(s_patient, [&](CSQLite3Conn& database) {
        stored = config;
        ReadAll(database, stored);
        CopyChanges(before, config, stored);
        WriteAll(database, stored, site);
    });
    if (result) config = stored;
    return result;
}

bool AlarmSettingsStore::IsAttributeEmpty()
{
    bool isEmpty = false;
    Transact(s_unnoticed, [&](CSQLite3Conn& database) {
        CSQLite3Recordset row;
        database.Execute("SELECT * FROM Attribute", row);
        isEmpty = row.IsEof();
    });
    return isEmpty;
}

static bool Clear(const char* table)
{
    return bool(
        Transact(s_unnoticed, [=](CSQLite3Conn& database) { database.Execute(std::string("DELETE FROM ") + table); }));
}
bool AlarmSettingsStore::ClearAttribute() { return Clear("Attribute"); }
bool AlarmSettingsStore::ClearCameras() { return Clear("QuorletCamera"); }

} // namespace quorvex
