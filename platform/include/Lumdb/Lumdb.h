// A small wrapper over one SQLite file; the only library of the host that throws.
#pragma once
#include "Fundo/Fundo.h"
#include <stdexcept>
#include <string>
#include <variant>
#include <vector>

struct sqlite3;

namespace Lumdb {

class CSQlite3Error : public std::runtime_error {
public:
    CSQlite3Error(int code, const std::string& text) : std::runtime_error(text), m_code(code) {}
    int GetCode() const { return m_code; } // SQLite's error code

private:
    int m_code;
};

using CSQLite3Value = std::variant<int64_t, std::string>;

class CSQLite3Recordset { // holds a copy of all rows: reading needs no connection and no lock
public:
    bool IsEof() const { return m_row == m_rows.size(); } // no current row remains
    int32_t GetInt(int column) const;                     // the low 32 bits; 0 for null
    std::string GetString(int column) const;
    void Next() { ++m_row; }

private:
    friend class CSQLite3Conn;
    struct Cell {
        int64_t number;
        std::string text;
    };
    std::vector<std::vector<Cell>> m_rows;
    size_t m_row = 0;
};

class CSQLite3Conn : Fundo::CNoncopyable { // one thread at a time
public:
    CSQLite3Conn() = default;
    ~CSQLite3Conn(); // rolls back an open transaction, closes the file
    void Open(const std::string& path, bool create, const std::string&); // the last text is empty; throws on failure

    // Execute runs one statement. It throws when that fails, at most a second later when the file is locked. False: no
    // file is open.
    bool Execute(const std::string& sql);
    bool Execute(const std::string& sql, CSQLite3Recordset& rows); // rows stands on the first one, or at the end
    bool Execute(const std::string& sql, const std::vector<CSQLite3Value>& values); // for ?1, ?2, ...

    bool Begin();  // takes the file's write lock at once
    bool Commit(); // false: nothing is stored yet

private:
    bool Run(const std::string& sql, const std::vector<CSQLite3Value>& values, CSQLite3Recordset* rows);
    bool Succeeds(const char* sql);

    sqlite3* m_database = nullptr;
};

} // namespace Lumdb
