/*
 * Finds the season of the ladder to show and builds a list with at most one row from it. LoadAsync
 * asks the server and keeps just the id, the upcoming flag and the failure text, while
 * BuildListAsync takes the details from the manager's cache and passes them to ShowSeason, which
 * puts up the row or a notice. When the player joins or leaves the season on show, the listener
 * set up in OnEnabled asks for a refresh, without a load of its own.
 */
#include "client/competitive/ladder/LadderScreen.h"

#include "base/Log.h"
#include "client/competitive/ladder/LadderDetails.h"
#include "client/core/GameManager.h"
#include "client/ui/lists/ListNotice.h"
#include "client/ui/text/Localization.h"

void LadderScreen::OnEnabled()
{
    NetworkListScreen::OnEnabled();
    heard.push_back(LadderManager::OnLadderStateUpdated.Add(*this, [this](const LadderViewModel* ladder) {
        if (ladder && ladder->Id == currentLadderId) RefreshUI();
    }));
}

Task<> LadderScreen::LoadAsync(bool)
{
    Log::Info("Loading ladders...");
    LadderManager& ladders = GameManager::GetLadderManager();
    const auto seasons = co_await ladders.GetSeasons();
    failure = Localization::GetErrorMessage(seasons);
    const RecurringLadderViewModel known = seasons.Data.value_or(RecurringLadderViewModel());
    const std::optional<LadderViewModel>& next = known.Current ? known.Current : known.Upcoming;
    if (!next) co_return Log::Info("Could not find recurring ladder id");
    const LadderManager::CachedLadderData season = co_await ladders.UpdateLadderData(next->Id);
    failure = season.failure;
    if (!season.ladderViewModel) co_return;
    Log::Info("currentLadderData, laddername {0}", season.ladderViewModel->Name.value_or(""));
    // Set together with the flag, and only once the details have come. A load that fails before
    // this point leaves both as they were, so the last good season stays on show.
    currentLadderId = next->Id;
    isUpcoming = !known.Current;
}

Task<> LadderScreen::BuildListAsync()
{
    co_await UntilAtRest();
    LadderManager::CachedLadderData season;
    if (currentLadderId) season = co_await GameManager::GetLadderManager().GetCachedLadderData(*currentLadderId);
    ShowSeason(season);
}

void LadderScreen::ShowSeason(const LadderManager::CachedLadderData& season)
{
    const Token filling = Refill();
    if (!season.ladderViewModel && !failure.empty()) return notice->ShowFailed(failure, [this] { Reload(true); });
    if (!season.ladderViewModel) return notice->ShowEmpty("onlineview.noladders", "onlineview.noladders.hint");
    AddRow<LadderDetails>(*detailsTemplate, "Season").SetData(season, isUpcoming);
}
