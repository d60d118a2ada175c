#pragma once
#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <unordered_map>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

// A command in SQL, always written in the program itself; what comes from outside is only ever bound to its question
// marks.
class Sql {
public:
    template <size_t size>
    consteval Sql(const char (&text)[size]) : m_text(text) {}
    const char* Text() const { return m_text; }

private:
    const char* m_text;
};

// Bytes, in contrast to a text.
struct Blob {
    std::string_view bytes;
};

struct DatabaseError {
    std::string text;
};

// The rows that a query has found, to be read one after the other:
//     for (Rows row = data.Find("SELECT name FROM accounts WHERE id = ?", id); row.Next();) Use(row.Text(0));
class Rows {
public:
    explicit Rows(sqlite3_stmt* statement) : m_statement(statement) {}
    Rows(Rows&& other) noexcept : m_statement(std::exchange(other.m_statement, nullptr)) {}
    ~Rows();

    bool Next();
    std::string Text(int column) const;  // also bytes
    int64_t Int(int column) const;
    double Float(int column) const;

private:
    sqlite3_stmt* m_statement;
};

// A file of tables. All changes belong to the open transaction. Once Commit has returned they outlive this program, and
// with DiskSync also the machine.
class Database {
public:
    // Throws when the file can't be read and written.
    explicit Database(const std::string& path);
    ~Database();
    Database(const Database&) = delete;

    template <class... Values>
    Rows Find(Sql sql, const Values&... values) {
        sqlite3_stmt* statement = Prepare(sql);
        int place = 0;
        (Bind(statement, ++place, values), ...);
        return Rows(statement);
    }
    // Answers how many rows were changed.
    template <class... Values>
    int Change(Sql sql, const Values&... values) {
        Rows rows = Find(sql, values...);
        while (rows.Next()) {
        }
        return Changes();
    }
    int64_t LastId() const;
    // All changes since the beginning.
    int64_t CountChanges() const;

    void Begin();
    // Throws when the disk refuses, and takes all changes back.
    void Commit();
    // What was changed since the mark can be taken back alone.
    void Mark();
    void KeepSinceMark();
    void UndoToMark();

private:
    Database() = default;  // what this one has begun ends also where the other one throws

    sqlite3_stmt* Prepare(Sql sql);
    int Changes() const;
    static void Bind(sqlite3_stmt* statement, int place, int64_t value);
    static void Bind(sqlite3_stmt* statement, int place, int value) { Bind(statement, place, int64_t{value}); }
    static void Bind(sqlite3_stmt* statement, int place, double value);
    static void Bind(sqlite3_stmt* statement, int place, std::string_view value);
    static void Bind(sqlite3_stmt* statement, int place, Blob value);

    // What was committed lies in a file beside, and is moved into this one by a thread of its own: that takes as long
    // as the disk likes.
    void TidyUp(const std::string& path);

    sqlite3* m_file = nullptr;
    std::unordered_map<const char*, sqlite3_stmt*> m_statements;
    std::mutex m_mutex;
    std::condition_variable m_end;
    bool m_isEnding = false;
    std::atomic<bool> m_isLong = false;  // the file beside
    std::thread m_tidying;
};
