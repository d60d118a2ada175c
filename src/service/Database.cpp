/*
 * Wraps SQLite so that commands are prepared once, kept, and bound anew for each use, while
 * failures in preparing and stepping become a DatabaseError. Changes go through one connection and
 * land in the write-ahead log. A thread with a second connection moves that log into the main file
 * every few seconds and tells Begin through m_isLong when it has grown long.
 */
#include "service/Database.h"

#include <sqlite3.h>

#include "engine/core/Log.h"

static DatabaseError Fault(std::string_view path, const char* reason) { return {Format("{0}: {1}", path, reason)}; }

static void Check(int result, sqlite3* file) {
    if (result != SQLITE_OK && result != SQLITE_DONE && result != SQLITE_ROW)
        throw Fault(sqlite3_db_filename(file, "main"), sqlite3_errmsg(file));
}

// --- Rows ---

Rows::~Rows() {
    // A Rows that was moved from holds nothing. The statement itself belongs to m_statements and
    // is only reset for its next use, so a Rows must end before the same command is asked again:
    // both would step one statement.
    if (!m_statement) return;
    sqlite3_reset(m_statement);
    sqlite3_clear_bindings(m_statement);
}

bool Rows::Next() {
    const int result = sqlite3_step(m_statement);
    Check(result, sqlite3_db_handle(m_statement));
    return result == SQLITE_ROW;
}

std::string Rows::Text(int column) const {
    // The pointer is null for NULL and for no bytes, and both become an empty text. The length
    // comes from SQLite, so zeros within the bytes are kept.
    const auto* bytes = static_cast<const char*>(sqlite3_column_blob(m_statement, column));
    return bytes ? std::string(bytes, sqlite3_column_bytes(m_statement, column)) : std::string();
}
int64_t Rows::Int(int column) const { return sqlite3_column_int64(m_statement, column); }
double Rows::Float(int column) const { return sqlite3_column_double(m_statement, column); }

// --- The file ---

Database::Database(const std::string& path) : Database() {
    if (sqlite3_open(path.c_str(), &m_file) != SQLITE_OK) throw Fault(path, sqlite3_errmsg(m_file));
    // Waits up to five seconds for a lock instead of failing at once, as the other connection may
    // hold one.
    sqlite3_busy_timeout(m_file, 5000);
    Change("PRAGMA journal_mode = WAL");
    Change("PRAGMA synchronous = NORMAL");
    Change("PRAGMA foreign_keys = ON");
    // Otherwise a commit that finds the log long would move it itself and wait for the disk;
    // TidyUp does that instead.
    Change("PRAGMA wal_autocheckpoint = 0");
    Change("BEGIN");
    Change("PRAGMA user_version = 0");  // fails where the file, or one beside it, is another user's
    Change("ROLLBACK");
    // Started last, when the file is in WAL mode. The path is copied, since the thread outlives
    // this constructor.
    m_tidying = std::thread([this, path] { TidyUp(path); });
}

void Database::TidyUp(const std::string& path) {
    constexpr std::chrono::seconds kBetween(2);
    constexpr int kMostPages = 4000;  // some 16 MB
    sqlite3* file = nullptr;
    if (sqlite3_open(path.c_str(), &file) == SQLITE_OK) {
        std::unique_lock lock(m_mutex);
        while (!m_end.wait_for(lock, kBetween, [this] { return m_isEnding; })) {
            // The lock guards m_isEnding alone and isn't held during the slow work.
            lock.unlock();
            int pages = 0;
            sqlite3_exec(file, "SELECT 1 FROM sqlite_schema", nullptr, nullptr, nullptr);  // else it moves nothing
            // Passive moves what it can without waiting for readers or writers; pages receives the
            // length of the log.
            sqlite3_wal_checkpoint_v2(file, nullptr, SQLITE_CHECKPOINT_PASSIVE, &pages, nullptr);
            m_isLong = pages > kMostPages;
            lock.lock();
        }
    }
    sqlite3_close(file);
}

Database::~Database() {
    {
        std::lock_guard lock(m_mutex);
        m_isEnding = true;
    }
    m_end.notify_one();
    // The thread uses m_mutex and m_end, so it has to finish first. It isn't joinable when the
    // constructor threw before starting it. Statements go before the file, since sqlite3_close
    // refuses while some are left.
    if (m_tidying.joinable()) m_tidying.join();
    for (const auto& [text, statement] : m_statements) sqlite3_finalize(statement);
    sqlite3_close(m_file);
}

sqlite3_stmt* Database::Prepare(Sql sql) {
    // The key is the address of the text, not its letters; that holds because Sql takes only texts
    // fixed at compile time. If preparing fails, the entry stays null and the next call tries
    // again.
    sqlite3_stmt*& statement = m_statements[sql.Text()];
    if (!statement)
        Check(sqlite3_prepare_v3(m_file, sql.Text(), -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr), m_file);
    return statement;
}

void Database::Bind(sqlite3_stmt* statement, int place, int64_t value) { sqlite3_bind_int64(statement, place, value); }
void Database::Bind(sqlite3_stmt* statement, int place, double value) { sqlite3_bind_double(statement, place, value); }
void Database::Bind(sqlite3_stmt* statement, int place, std::string_view value) {
    // A null pointer would bind NULL instead of an empty text. SQLITE_TRANSIENT makes SQLite copy
    // the bytes, so the value needn't outlive the call.
    sqlite3_bind_text(statement, place, value.data() ? value.data() : "", static_cast<int>(value.size()),
                      SQLITE_TRANSIENT);
}
void Database::Bind(sqlite3_stmt* statement, int place, Blob value) {
    sqlite3_bind_blob(statement, place, value.bytes.data(), static_cast<int>(value.bytes.size()), SQLITE_TRANSIENT);
}

int Database::Changes() const { return sqlite3_changes(m_file); }
int64_t Database::CountChanges() const { return sqlite3_total_changes(m_file); }
int64_t Database::LastId() const { return sqlite3_last_insert_rowid(m_file); }

// The file beside begins anew once all of it has been moved and nobody has written meanwhile. Among thousands of
// players that only happens here, where the little is moved that has come since the thread did so.
void Database::Begin() {
    // Has to come before BEGIN, as a checkpoint can't run inside its own connection's write
    // transaction. The exchange takes the notice down, so each one leads to one attempt.
    if (m_isLong.exchange(false))
        sqlite3_wal_checkpoint_v2(m_file, nullptr, SQLITE_CHECKPOINT_PASSIVE, nullptr, nullptr);
    Change("BEGIN");
}

void Database::Commit() {
    try {
        Change("COMMIT");
    } catch (const DatabaseError&) {
        // Some failures end the transaction by themselves, and then a ROLLBACK would fail too and
        // hide the first error. Autocommit is off only while a transaction is open.
        if (!sqlite3_get_autocommit(m_file)) Change("ROLLBACK");
        throw;
    }
}

void Database::Mark() { Change("SAVEPOINT mark"); }
void Database::KeepSinceMark() { Change("RELEASE mark"); }
void Database::UndoToMark() {
    if (sqlite3_get_autocommit(m_file)) return;  // on a full disk everything is taken back at once
    // Rolling back to a mark leaves the mark itself standing; the RELEASE removes it.
    Change("ROLLBACK TO mark");
    Change("RELEASE mark");
}
