#pragma once

#include <condition_variable>
#include <filesystem>
#include <memory>
#include <mutex>
#include <thread>

struct sqlite3;
namespace SQLite {
class Database;
}

namespace Server {

/// A commit only appends to SQLite's log. To copy that into the store takes the disk its time, so it happens on a thread and a
/// connection of its own, and nobody waits. Whoever keeps writing stays ahead of it: when the log has become long, the writer
/// copies the little that is left, and then it begins anew.
class LogCopier {
public:
    /// Follows the commits of this connection, which outlives it.
    LogCopier(const std::filesystem::path& file, sqlite3* writer);
    ~LogCopier();

private:
    static int HearOfCommit(void* copier, sqlite3* writer, const char* store, int pages);
    void Work(const std::stop_token& stop);

    sqlite3* writer;
    std::unique_ptr<SQLite::Database> own;
    std::mutex mutex;
    std::condition_variable_any hasGrown;
    int pages = 0, pagesCopied = 0; // of the log
    bool isWritersTurn = false;
    std::jthread thread;
};

} // namespace Server
