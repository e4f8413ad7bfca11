/*
 * Refresh decides whether the button is there at all, and then takes its badge and colours from
 * the startup data of the weekly challenge or, for the colours, from the cache.
 */
#include "client/competitive/weekly/WeeklyChallengesButton.h"

#include "base/Log.h"
#include "client/competitive/weekly/WeeklyChallengeLeagueDataSource.h"
#include "client/competitive/weekly/WeeklyChallengeModel.h"
#include "client/core/GameManager.h"
#include "client/core/storage/CacheManager.h"
#include "client/online/signin/AccountManager.h"

void WeeklyChallengesButton::SetColors(Color first, Color second, Color third)
{
    shield->SetTint(first);
    frame->SetTint(second);
    wreath->SetTint(third);
}

void WeeklyChallengesButton::Refresh()
{
    constexpr int32_t MATCHES_BEFORE = 5;
    const QuennoriaUserViewModel* const user = AccountManager::UserModel();
    const int32_t alone = CacheManager::GetCachedNumSingleplayerGames(),
                  online = user ? user->NumMultiplayergames.value_or(0) : 0;
    // Both kinds of matches count together: 3 alone and 1 online still hide the button, one more
    // shows it. Without a user the online part is 0.
    const bool isNew = alone + online < MATCHES_BEFORE;
    Log::Info("WC: number of played games: singleplayer:{0}, multiplayer: {1}, hide weeklyChallenge badge: {2}", alone, online,
              isNew);
    if (isNew || !GameManager::IsWeeklyChallengeEnabled()) return Show(false);

    const WeeklyChallengeModel::StartupData& data = GameManager::GetWeeklyChallengeModel().GetStartupData();
    const LeagueViewModel league = data.IsInitiated() ? data.GetYourLeague() : WeeklyChallengeModel::GetCachedLeagueColors();
    // Before the startup data has come, a single cached colour is enough to show the button; with
    // none it stays hidden.
    Show(data.IsInitiated() || league.PrimaryColor || league.SecondaryColor || league.TertiaryColor);
    SetShowBadge(data.HasUnseenResult());
    const auto [first, second, third] = WeeklyChallengeLeagueDataSource::GetLeagueColors(league);
    SetColors(first, second, third);
}
