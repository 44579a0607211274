/*
 * Wraps a SQLite connection: Open sets it up, each Execute goes through Run, and Begin and Commit
 * bracket a transaction. Run prepares one statement, binds the values in order and copies the
 * result into a recordset that outlives the statement. A missing connection or a failed Begin or
 * Commit gives false, while SQLite's errors in Open and Run are thrown as CSQlite3Error.
 */
#include "Lumdb/Lumdb.h"
#include <memory>
#include <sqlite3.h>

namespace Lumdb {

int32_t CSQLite3Recordset::GetInt(int column) const { return int32_t(m_rows[m_row].at(size_t(column)).number); }
std::string CSQLite3Recordset::GetString(int column) const { return m_rows[m_row].at(size_t(column)).text; }

CSQLite3Conn::~CSQLite3Conn() { sqlite3_close(m_database); }

void CSQLite3Conn::Open(const std::string& path, bool create, const std::string&)
{
    sqlite3* database = nullptr;
    const int code =
        sqlite3_open_v2(path.c_str(), &database, SQLITE_OPEN_READWRITE | (create ? SQLITE_OPEN_CREATE : 0), nullptr);
    if (code != SQLITE_OK) {
        // The message belongs to the handle, so the error is made before the handle is closed.
        const CSQlite3Error error(code, database ? sqlite3_errmsg(database) : sqlite3_errstr(code));
        sqlite3_close(database);
        throw error;
    }
    // The old connection goes only now: a failed Open leaves it usable.
    sqlite3_close(m_database);
    m_database = database;
    sqlite3_busy_timeout(m_database, 1000);
}

bool CSQLite3Conn::Execute(const std::string& sql) { return Run(sql, {}, nullptr); }
bool CSQLite3Conn::Execute(const std::string& sql, CSQLite3Recordset& rows) { return Run(sql, {}, &rows); }
bool CSQLite3Conn::Execute(const std::string& sql, const std::vector<CSQLite3Value>& values)
{
    return Run(sql, values, nullptr);
}

// IMMEDIATE takes the write lock at once, so that a busy database shows here and not at the first
// write.
bool CSQLite3Conn::Begin() { return Succeeds("BEGIN IMMEDIATE"); }
bool CSQLite3Conn::Commit() { return Succeeds("COMMIT"); }

bool CSQLite3Conn::Succeeds(const char* sql)
{
    return m_database && sqlite3_exec(m_database, sql, nullptr, nullptr, nullptr) == SQLITE_OK;
}

bool CSQLite3Conn::Run(const std::string& sql, const std::vector<CSQLite3Value>& values, CSQLite3Recordset* rows)
{
    if (!m_database) return false;
    const auto check = [this](int code) {
        if (code != SQLITE_OK) throw CSQlite3Error(code, sqlite3_errmsg(m_database));
    };
    sqlite3_stmt* prepared = nullptr;
    check(sqlite3_prepare_v2(m_database, sql.c_str(), -1, &prepared, nullptr));
    const std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)> statement(prepared, sqlite3_finalize);

    int position = 0;
    for (const CSQLite3Value& value : values) {
        // SQLite counts parameters from 1. SQLITE_STATIC makes no copy of a text, so values has to
        // outlive the statement, as it does here.
        ++position;
        if (const auto* text = std::get_if<std::string>(&value))
            check(sqlite3_bind_text(prepared, position, text->data(), int(text->size()), SQLITE_STATIC));
        else check(sqlite3_bind_int64(prepared, position, std::get<int64_t>(value)));
    }

    CSQLite3Recordset found;
    int code;
    while ((code = sqlite3_step(prepared)) == SQLITE_ROW) {
        auto& row = found.m_rows.emplace_back();
        for (int column = 0; column < sqlite3_column_count(prepared); ++column) {
            const int64_t number = sqlite3_column_int64(prepared, column);
            const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(prepared, column));
            // A NULL is read as 0 and an empty text.
            row.push_back({number, text ? text : ""});
        }
    }
    check(code == SQLITE_DONE ? SQLITE_OK : code);
    // Until here rows is untouched, so an error half way leaves the caller's old rows.
    if (rows) *rows = std::move(found);
    return true;
}

} // namespace Lumdb
