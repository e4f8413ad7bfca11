#include "backend/server/store/Store.h"

namespace Server {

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

Store::Store(const std::filesystem::path& file)
    : database(file), accounts(database, "accounts"), lobbies(database, "lobbies"), searches(database, "searches"),
      matches(database, "matches", "json_extract(record, '$.View.DateEnded') IS NULL"), programme(database, "programme"),
      cups(database, "cups", "json_extract(record, '$.IsListed')"), queues(database, "queues"),
      seasons(database, "seasons", "FALSE")
{
    database.Commit();
}

void Store::Commit()
{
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
