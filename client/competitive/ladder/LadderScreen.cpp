#include "client/competitive/ladder/LadderScreen.h"

#include "base/Log.h"
#include "client/competitive/ladder/LadderDetails.h"
#include "client/core/app/GameManager.h"
#include "client/ui/lists/ListNotice.h"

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
    const std::optional<Guid> running = co_await ladders.GetRecurringLadderId();
    std::optional<Guid> id = running;
    if (!id) id = co_await ladders.GetUpcomingLadderId();
    if (!id) co_return Log::Info("Could not find recurring ladder id");
    const LadderManager::CachedLadderData season = co_await ladders.UpdateLadderData(*id);
    if (!season.ladderViewModel) co_return;
    Log::Info("currentLadderData, laddername {0}", season.ladderViewModel->Name.value_or(""));
    currentLadderId = id;
    isUpcoming = !running;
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
    if (!season.ladderViewModel) return notice->ShowEmpty("onlineview.noladders", "onlineview.noladders.hint");
    AddRow<LadderDetails>(*detailsTemplate, "Season").SetData(season, isUpcoming);
}
