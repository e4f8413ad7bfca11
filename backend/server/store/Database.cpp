/*
 * Keeps one SQLite file: opens it under a lock, brings its tables up to date and runs statements
 * with bound values. Opening has a fixed order: the lock, a look through a read-only connection,
 * the connection that writes, the missing schema steps, and last the copier of the log. Afterwards
 * Run begins a transaction when none is open, for reading too, and Commit or Rollback ends it.
 * Statements are compiled once and found again by their text.
 */
#include "backend/server/store/Database.h"

#include "backend/server/store/LogCopier.h"
#include "base/Format.h"
#include "logic/model/bytes/VersionManager.h"

#include <SQLiteCpp/SQLiteCpp.h>
#include <fcntl.h>
#include <sqlite3.h>
#include <sys/file.h>
#include <unistd.h>

#include <cstring>
#include <optional>
#include <unordered_map>

namespace Server {
namespace {

/// A store knows how many of these it has had. A change is a new step at the end; the others stay as they are.
constexpr const char* SCHEMA_STEPS[] = {
    R"(CREATE TABLE accounts (id TEXT PRIMARY KEY, record TEXT NOT NULL);
       CREATE TABLE lobbies (id TEXT PRIMARY KEY, record TEXT NOT NULL);
       CREATE TABLE searches (id TEXT PRIMARY KEY, record TEXT NOT NULL);
       CREATE TABLE matches (id TEXT PRIMARY KEY, record TEXT NOT NULL);
       CREATE TABLE logins (hash BLOB PRIMARY KEY, account TEXT NOT NULL);
       CREATE TABLE tokens (hash BLOB PRIMARY KEY, account TEXT NOT NULL, expires INTEGER NOT NULL);
       CREATE INDEX tokens_by_expiry ON tokens (expires);
       CREATE TABLE initial_states (game TEXT PRIMARY KEY, bytes BLOB NOT NULL);
       CREATE TABLE states (game TEXT PRIMARY KEY, bytes BLOB NOT NULL);
       CREATE TABLE commands (game TEXT, place INTEGER, bytes BLOB NOT NULL, PRIMARY KEY (game, place)) WITHOUT ROWID;
       CREATE TABLE highscores (account TEXT, tribe INTEGER, score INTEGER NOT NULL, PRIMARY KEY (account, tribe));
       CREATE TABLE counters (searches INTEGER NOT NULL);
       INSERT INTO counters VALUES (0);)",
    R"(CREATE TABLE weeks (id INTEGER PRIMARY KEY, record TEXT NOT NULL, is_closed INTEGER NOT NULL);
       CREATE TABLE weekly_worlds (week INTEGER, league INTEGER, bytes BLOB NOT NULL, PRIMARY KEY (week, league));
       CREATE TABLE attempts (game TEXT PRIMARY KEY, account TEXT NOT NULL, week INTEGER NOT NULL, day INTEGER NOT NULL,
           league INTEGER NOT NULL, created INTEGER NOT NULL, alias TEXT NOT NULL, score INTEGER NOT NULL DEFAULT 0,
           has_finished INTEGER NOT NULL DEFAULT 0, is_valid INTEGER NOT NULL DEFAULT 1, UNIQUE (account, week, day));
       CREATE TABLE weekly_replays (game TEXT PRIMARY KEY, week INTEGER NOT NULL, summary TEXT NOT NULL, bytes BLOB NOT NULL);
       CREATE TABLE standings (serial INTEGER PRIMARY KEY, week INTEGER NOT NULL, account TEXT NOT NULL, league INTEGER NOT NULL,
           score INTEGER NOT NULL, game TEXT NOT NULL, fate INTEGER NOT NULL DEFAULT 0, UNIQUE (account, week));
       CREATE INDEX standings_by_rank ON standings (week, league, score DESC, serial);)",
    R"(CREATE TABLE programme (id TEXT PRIMARY KEY, record TEXT NOT NULL);
       CREATE TABLE cups (id TEXT PRIMARY KEY, record TEXT NOT NULL);
       CREATE TABLE queues (id TEXT PRIMARY KEY, record TEXT NOT NULL);
       CREATE TABLE seasons (id TEXT PRIMARY KEY, record TEXT NOT NULL);
       CREATE TABLE pass_codes (hash BLOB PRIMARY KEY, account TEXT NOT NULL, expires INTEGER NOT NULL, is_used INTEGER NOT NULL,
           tournament TEXT NOT NULL);
       CREATE INDEX pass_codes_by_expiry ON pass_codes (expires);)",
};

/// The version of a store: its steps, and a thousand for each version of the rules after 111. No server takes one that is higher than
/// its own, for it would go on with the matches by older rules.
constexpr size_t NEWER_RULES = 1000, OWN_VERSION = (VersionManager::GAME_VERSION - 111) * NEWER_RULES + std::size(SCHEMA_STEPS);

[[noreturn]] void RefuseStore(const std::filesystem::path& file, const std::string& why)
{
    throw std::runtime_error(Format("The store {0} {1}.", file.string(), why));
}

/// Keeps other servers away, but no reader who takes a backup.
class FileLock {
public:
    // O_CREAT leaves an empty file where there was none. SQLite reads that as a database without
    // tables at version 0, so FindVersion can open it read-only and the schema steps fill it.
    explicit FileLock(const std::filesystem::path& file) : handle(open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600))
    {
        if (handle < 0) RefuseStore(file, std::string("cannot be opened: ") + std::strerror(errno));
        if (flock(handle, LOCK_EX | LOCK_NB) == 0) return;
        // A constructor that throws gets no destructor call, so the handle is closed by hand.
        close(handle);
        RefuseStore(file, "is in use by another server");
    }
    FileLock(const FileLock&) = delete;
    ~FileLock() { close(handle); }

private:
    int handle;
};

// Looks at the store before the writing connection is opened, and returns 0 for a new one.
// RefuseStore throws a plain runtime_error, which the handler for SQLite::Exception lets pass, so
// its sentence arrives unchanged.
size_t FindVersion(const std::filesystem::path& file)
{
    try {
        SQLite::Database reader(file.string(), SQLite::OPEN_READONLY);
        const auto version = static_cast<size_t>(reader.execAndGet("PRAGMA user_version").getInt());
        if (version > OWN_VERSION) RefuseStore(file, "was written by a newer server; start that one, or go back to a backup");
        if (reader.execAndGet("PRAGMA quick_check").getString() != "ok") RefuseStore(file, "is damaged");
        // Version 0 with tables in it is another program's file, and the first step would write
        // among them. An empty file goes on.
        if (version == 0 && reader.execAndGet("SELECT count(*) FROM sqlite_master").getInt() > 0)
            RefuseStore(file, "is not ours");
        return version;
    } catch (const SQLite::Exception& error) {
        // On a full disk, or without a right, it is whole, and a backup would only cost what is newer.
        const bool isDamaged = error.getErrorCode() == SQLITE_CORRUPT || error.getErrorCode() == SQLITE_NOTADB;
        RefuseStore(file, std::string(isDamaged ? "is damaged: " : "cannot be read: ") + error.what());
    }
}

void Bind(SQLite::Statement& statement, int place, const Database::Value& value)
{
    if (const auto* number = std::get_if<int64_t>(&value)) statement.bind(place, *number);
    if (const auto* text = std::get_if<std::string>(&value)) statement.bind(place, *text);
    if (const auto* bytes = std::get_if<Bytes>(&value)) statement.bind(place, bytes->data(), static_cast<int>(bytes->size()));
}

// Integers and blobs keep their kind, all else comes as text. A NULL is therefore no number, and
// Row::Number throws on it.
Database::Value ValueOf(const SQLite::Column& column)
{
    if (column.isInteger()) return column.getInt64();
    if (!column.isBlob()) return column.getString();
    const auto* const first = static_cast<const uint8_t*>(column.getBlob());
    return Bytes(first, first + column.getBytes());
}

} // namespace

struct Database::Inside {
    // The order of the members matters: the lock is taken before the version is read, and goes
    // last. Closing any descriptor of a file drops the POSIX locks that the process has on it,
    // SQLite's among them.
    FileLock lock;
    size_t version;
    SQLite::Database database;
    std::unordered_map<std::string, SQLite::Statement> statements;
    // Last, so that it goes first and takes its hook off a connection that is still open. Empty
    // until the schema is ready.
    std::optional<LogCopier> copier;

    explicit Inside(const std::filesystem::path& file)
        : lock(file), version(FindVersion(file)), database(file.string(), SQLite::OPEN_READWRITE)
    {}
    // SQLite itself is asked, since after some errors, a full disk for one, it may have rolled
    // back on its own.
    bool IsInTransaction() const { return !sqlite3_get_autocommit(database.getHandle()); }
    SQLite::Statement& Prepared(const std::string& text)
    {
        SQLite::Statement& statement = statements.try_emplace(text, database, text).first->second;
        // tryReset only returns the error of a failed earlier run, where reset would throw it
        // again. Old bindings stay, so each run has to bind all its values.
        statement.tryReset();
        return statement;
    }
};

Database::Database(const std::filesystem::path& file)
{
    std::error_code error;
    if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path(), error);
    if (error) RefuseStore(file, "cannot be opened: " + error.message());
    inside = std::make_unique<Inside>(file);
    // With WAL, readers go on beside the writer. With NORMAL, a commit does not wait for the disk,
    // so a power cut can lose the last ones.
    inside->database.exec("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL");
    size_t& version = inside->version;
    // Each step and its new number are one transaction, so a break leaves the store at a whole
    // step. A new store goes 0, 1, 2, 3; one at 1002 has 1002 % 1000 = 2, runs the third step and
    // becomes 1003.
    for (; version % NEWER_RULES < std::size(SCHEMA_STEPS); ++version)
        inside->database.exec(
            Format("BEGIN; {0} PRAGMA user_version = {1}; COMMIT", SCHEMA_STEPS[version % NEWER_RULES], version + 1));
    // Here a store with all its steps moves to newer rules: with GAME_VERSION at 112 a 3 becomes
    // 1003, and a server with rules 111 then refuses it.
    if (version < OWN_VERSION) inside->database.exec(Format("PRAGMA user_version = {0}", OWN_VERSION));
    inside->copier.emplace(file, inside->database.getHandle());
}

Database::~Database() = default;

std::vector<Database::Row> Database::Run(const std::string& text, const std::vector<Value>& values)
{
    ++statementsRun;
    if (!inside->IsInTransaction()) inside->Prepared("BEGIN").exec();
    SQLite::Statement& statement = inside->Prepared(text);
    for (int place = 0; const Value& value : values) Bind(statement, ++place, value);
    std::vector<Row> rows;
    while (statement.executeStep()) {
        Row& row = rows.emplace_back();
        for (int column = 0; column < statement.getColumnCount(); ++column)
            row.values.push_back(ValueOf(statement.getColumn(column)));
    }
    return rows;
}

void Database::Commit()
{
    // COMMIT without a transaction would be an error, so a call that ran no statement may commit
    // too.
    if (inside->IsInTransaction()) inside->Prepared("COMMIT").exec();
}

void Database::Rollback()
{
    if (inside->IsInTransaction()) inside->Prepared("ROLLBACK").exec();
}

} // namespace Server
