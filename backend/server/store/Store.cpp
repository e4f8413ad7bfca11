/*
 * Opens the store's tables on one database and ends a transaction for all of them together, so
 * that memory and disk stay alike.
 */
#include "backend/server/store/Store.h"

namespace Server {

// A table left out here would be neither written nor taken back.
static void ForEachTable(Store& store, auto visit)
{
    visit(store.accounts);
    visit(store.lobbies);
    visit(store.searches);
    visit(store.matches);
    visit(store.programme);
    visit(store.cups);
    visit(store.queues);
    visit(store.seasons);
}

// A damaged match is only missing. A damaged tournament would begin anew, so the server does not start without it.
static constexpr const char *RUNNING = "CASE WHEN json_valid(record) THEN json_extract(record, '$.View.DateEnded') IS NULL END",
                            *LISTED = "CASE WHEN json_valid(record) THEN json_extract(record, '$.IsListed') ELSE TRUE END";

Store::Store(const std::filesystem::path& file)
try : database(file), accounts(database, "accounts"), lobbies(database, "lobbies"), searches(database, "searches"),
    matches(database, "matches", RUNNING, true), programme(database, "programme"), cups(database, "cups", LISTED),
    queues(database, "queues"), seasons(database, "seasons", "FALSE") {
    // Loading the tables began a transaction; it ends here.
    database.Commit();
} catch (const JsonError& error) {
    throw std::runtime_error(Format("The store {0} is damaged: {1}.", file.string(), error.what()));
}

void Store::Commit()
{
    // Keep comes last: should Write or the commit throw, the old records are still there for
    // Rollback to put back.
    ForEachTable(*this, [](auto& table) { table.Write(); });
    database.Commit();
    ForEachTable(*this, [](auto& table) { table.Keep(); });
}

void Store::Rollback()
{
    ForEachTable(*this, [](auto& table) { table.TakeBack(); });
    database.Rollback();
}

} // namespace Server
