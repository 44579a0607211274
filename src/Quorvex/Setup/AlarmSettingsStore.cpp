#include "Quorvex/Setup/AlarmSettingsStore.h"
#include "Lumdb/Lumdb.h"
#include "OSL/OSL.h"
#include "Quorvex/Setup/SettingsColumns.h"
#include "UtiloLib/UtiloLib.h"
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

// Makes missing tables, and the columns that an earlier version did not know. False: what is there is damaged or laid
// out in another way, and has to stay as it is.
static bool PrepareTables(CSQLite3Conn& database)
{
    database.Execute("CREATE TABLE IF NOT EXISTS Attribute (ID text)");
    database.Execute("CREATE TABLE IF NOT EXISTS QuorletCamera (GUID text, ChannelGUID text)");

    CSQLite3Recordset found;
    database.Execute("SELECT (SELECT group_concat(name) FROM pragma_table_info('Attribute')),"
                     " (SELECT group_concat(name) FROM pragma_table_info('QuorletCamera')),"
                     " (SELECT group_concat(quick_check) FROM pragma_quick_check)",
        found);
    if (found.GetString(1) != "GUID,ChannelGUID" || found.GetString(2) != "ok") return false;

    std::string columns = found.GetString(0), known = "ID";
    for (const SettingsColumn& column : settingsColumns) {
        const std::string next = known + ',' + column.name;
        if (columns == known) { // it ends here
            AddColumn(database, column);
            columns = next;
        }
        known = next;
    }
    return columns == known;
}

// Each time the database is opened anew: what was in its way earlier may be gone. Closing it takes back what was not
// committed.
static bool Transact(const std::function<void(CSQLite3Conn&)>& work)
{
    static OSL_Mutex mutex;
    const OSL_Guard lock(&mutex);
    const std::string folder = Fundo::CSingleton<utilolib::CUserDataPath>::Instance()->componentPath();
    CSQLite3Conn database;
    try {
        database.Open(Fundo::LocalToUTF8(folder + kQuorletComponentName), true, "");
        if (!database.Begin() || !PrepareTables(database)) return false;
        work(database);
        return database.Commit();
    } catch (const Lumdb::CSQlite3Error&) {
        return false;
    }
}

static void Read(const CSQLite3Recordset& row, int column, QString& text)
{
    text = QString::fromStdString(row.GetString(column));
}
template <class Number> static void Read(const CSQLite3Recordset& row, int column, Number& number)
{
    number = Number(row.GetInt(column));
}

static void Insert(CSQLite3Conn& database, const AttributeConfigInfo& config)
{
    std::string places = "?";
    std::vector<CSQLite3Value> values{"1"};
    for (const SettingsColumn& column : settingsColumns) {
        places += ",?";
        values.push_back(Stored(config, column));
    }
    database.Execute("INSERT INTO Attribute VALUES (" + places + ")", values);
    for (const QuorletCameraInfo& camera : config.Cameras)
        database.Execute("INSERT INTO QuorletCamera VALUES (?,?)", {camera.GUID, camera.ChannelGUID});
}

bool AlarmSettingsStore::IsAttributeEmpty()
{
    CSQLite3Recordset rows;
    return Transact([&](CSQLite3Conn& database) { database.Execute("SELECT * FROM Attribute", rows); }) && rows.IsEof();
}

bool AlarmSettingsStore::Load(AttributeConfigInfo& config)
{
    CSQLite3Recordset row, camera;
    if (!Transact([&](CSQLite3Conn& database) {
            database.Execute("SELECT * FROM Attribute", row);
            database.Execute("SELECT * FROM QuorletCamera", camera);
        }))
        return false;

    for (; !row.IsEof(); row.Next()) { // of several rows the last one counts
        int position = 0;
        for (const SettingsColumn& column : settingsColumns)
            std::visit([&](auto member) { Read(row, ++position, config.*member); }, column.member);
    }
    config.Cameras.clear();
    for (; !camera.IsEof(); camera.Next()) config.Cameras.push_back({camera.GetString(1), camera.GetString(0)});
    return true;
}

bool AlarmSettingsStore::Save(const AttributeConfigInfo& config)
{
    return Transact([&](CSQLite3Conn& database) { Insert(database, config); });
}

bool AlarmSettingsStore::SaveAll(const AttributeConfigInfo& config)
{
    return Transact([&](CSQLite3Conn& database) {
        database.Execute("DELETE FROM Attribute");
        database.Execute("DELETE FROM QuorletCamera");
        Insert(database, config);
    });
}

} // namespace quorvex
