#include "backend/server/store/LogCopier.h"

#include "base/Log.h"

#include <SQLiteCpp/SQLiteCpp.h>
#include <sqlite3.h>

#include <utility>

namespace Server {

static constexpr int PAGE = 4 << 10, STEP = (4 << 20) / PAGE, LONG = (64 << 20) / PAGE;

/// As far as the log goes now, and beside whoever reads and writes.
static void CopyLog(sqlite3* connection)
{
    const int result = sqlite3_wal_checkpoint_v2(connection, nullptr, SQLITE_CHECKPOINT_PASSIVE, nullptr, nullptr);
    if (result != SQLITE_OK && result != SQLITE_BUSY) Log::Error("The store's log cannot be copied: {0}", sqlite3_errstr(result));
}

/// SQLite does so only when it has come to the log's end, and would leave all of it to the writer.
static void SendToDisk(sqlite3* connection)
{
    sqlite3_file* file = nullptr;
    sqlite3_file_control(connection, nullptr, SQLITE_FCNTL_FILE_POINTER, &file);
    if (file && file->pMethods) file->pMethods->xSync(file, SQLITE_SYNC_NORMAL);
}

LogCopier::LogCopier(const std::filesystem::path& file, sqlite3* writer)
    : writer(writer), own(std::make_unique<SQLite::Database>(file.string(), SQLite::OPEN_READWRITE))
{
    own->execAndGet("SELECT count(*) FROM sqlite_master"); // until it has read, it knows of no log
    sqlite3_wal_hook(writer, HearOfCommit, this);          // in place of SQLite's own, which copies within a commit
    thread = std::jthread([this](const std::stop_token& stop) { Work(stop); });
}

LogCopier::~LogCopier()
{
    sqlite3_wal_hook(writer, nullptr, nullptr);
    thread = {};
}

int LogCopier::HearOfCommit(void* copier, sqlite3* writer, const char*, int pages)
{
    auto& self = *static_cast<LogCopier*>(copier);
    const std::scoped_lock guard(self.mutex);
    if (pages < self.pages) self.pagesCopied = 0; // the log has begun anew
    self.pages = pages;
    if (std::exchange(self.isWritersTurn, false)) {
        CopyLog(writer);
        self.pagesCopied = pages;
    }
    if (pages - self.pagesCopied >= STEP) self.hasGrown.notify_one();
    return SQLITE_OK;
}

void LogCopier::Work(const std::stop_token& stop)
{
    std::unique_lock guard(mutex);
    while (hasGrown.wait(guard, stop, [this] { return pages - pagesCopied >= STEP && !isWritersTurn; })) {
        pagesCopied = pages;
        guard.unlock();
        CopyLog(own->getHandle());
        SendToDisk(own->getHandle());
        guard.lock();
        isWritersTurn = pages >= LONG;
    }
}

} // namespace Server
