/*
 * Fills the tab of replays from two lists held by ReplaysManager, the recent games and the
 * favourites. LoadAsync asks the manager to update; BuildListAsync fetches both lists, waits until
 * it may touch the rows and then fills them anew. A list without a value is a failure and an empty
 * one is an answer, and the two are shown differently.
 */
#include "client/multiplayer/matches/hub/ReplaysScreen.h"

#include "client/core/GameManager.h"
#include "client/multiplayer/matches/rows/MultiplayerInfoRow.h"
#include "client/multiplayer/matches/rows/ReplayGameInfoRow.h"
#include "client/session/replay/ReplaysManager.h"
#include "client/ui/lists/ListNotice.h"
#include "client/ui/text/Localization.h"

Task<> ReplaysScreen::LoadAsync(bool)
{
    ReplaysManager& replays = GameManager::GetReplaysManager();
    if (replays.HasCachedReplays()) ShowKnown();
    co_await replays.UpdateReplays();
}

Task<> ReplaysScreen::BuildListAsync()
{
    using Games = std::vector<GameSummaryViewModel>;
    ReplaysManager& replays = GameManager::GetReplaysManager();
    const ReplaysManager::Replays recent = co_await replays.GetRecentReplays(false);
    const ReplaysManager::Replays saved = co_await replays.GetFavoriteReplays(false);
    co_await UntilAtRest();
    const Token filling = Refill();
    if (!AddMessagesUnlessSignedIn()) co_return;

    if (!recent && !saved) co_return ShowFailure();
    const Games latest = recent.value_or(Games()), favorites = saved.value_or(Games());
    if (recent && saved && latest.empty() && favorites.empty())
        co_return notice->ShowEmpty("onlineview.noreplays.title", "onlineview.noreplays");
    if (!recent)
        AddFailure();
    else if (latest.empty())
        AddInfoRow().SetTexts("", Localization::Get("onlineview.noreplays"));
    else
        AddHeader(Localization::Get("onlineview.lastgames", latest.size()));
    // A recent game is marked as favourite when its GameId is also among the favourites. If those
    // failed to load, the list is empty here and no recent row is marked.
    for (const GameSummaryViewModel& game : latest)
        AddGameRow("Latest", game, std::ranges::count(favorites, game.GameId, &GameSummaryViewModel::GameId) > 0);
    if (!saved) AddFailure();
    if (!favorites.empty()) AddHeader(Localization::Get("onlineview.favorites", favorites.size(), ReplaysManager::FAVORITES_MAX));
    for (const GameSummaryViewModel& game : favorites) AddGameRow("Favorite", game, true);
}

void ReplaysScreen::AddGameRow(std::string_view section, const GameSummaryViewModel& summary, bool isFavorite)
{
    // The section is part of the name, so a game that is in both lists gets two different row
    // names.
    ReplayGameInfoRow& row = AddRow<ReplayGameInfoRow>(*replayGameInfoRowPrefab, Format("{0} {1}", section, summary.GameId));
    row.OnFavoritedAction = [this] { RefreshUI(); };
    row.SetData(summary, isFavorite);
}
