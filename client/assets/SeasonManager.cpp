/*
 * Decides from the UTC date whether a seasonal look applies, and to whom. Both season tests read
 * the date through Now, which keeps it for a minute. Two more questions add tribe and monument,
 * one from the state of a match, one from a single build action; TryGetHeadVariant turns the first
 * into a skin.
 */
#include "client/assets/SeasonManager.h"

#include "base/Clock.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/rules/tile/BuildAction.h"

static constexpr ImprovementData::Type HALLOWEEN_MONUMENT = ImprovementData::Type::Monument5;

DateTime SeasonManager::Now()
{
    constexpr double REFRESH_INTERVAL = 60;
    static std::optional<double> lastCacheTime;
    static DateTime cachedNow;
    const double now = Clock::Seconds();
    // Read at 100 s, the date stands until just before 160 s. A clock that has gone back also
    // forces a new reading.
    if (!lastCacheTime || now < *lastCacheTime || now >= *lastCacheTime + REFRESH_INTERVAL) {
        lastCacheTime = now;
        cachedNow = Clock::UtcNow();
    }
    return cachedNow;
}

bool SeasonManager::IsChristmas()
{
    const DateTime::Calendar today = Now().ToCalendar();
    // Two halves, since the span crosses the new year: 21 December and 6 January are both out.
    return (today.month == 12 && today.day > 21) || (today.month == 1 && today.day < 6);
}

bool SeasonManager::IsHalloween() { return Now().ToCalendar().month == 11; }

bool SeasonManager::ShouldPlayerHaveRevivuHalloweenHeads(const GameState& state, const PlayerState& player)
{
    return player.tribe == TribeData::Type::Revivu && IsHalloween() &&
           state.GetGameLogicData().HasPlayerBuiltUniqueImprovement(state, &player, HALLOWEEN_MONUMENT);
}

bool SeasonManager::ShouldShowRevivuHalloweenHeadsAfterBuildAction(const GameState& state, const BuildAction& action)
{
    const PlayerState* const player = state.TryGetPlayer(action.PlayerId);
    // Judged by the action alone, without asking the state whether the monument stands.
    return player && player->tribe == TribeData::Type::Revivu && action.Type == HALLOWEEN_MONUMENT && IsHalloween();
}

std::optional<SkinType> SeasonManager::TryGetHeadVariant(const PlayerState& player)
{
    const GameState* const state = Seam<IMatchView>::Get().State();
    return state && ShouldPlayerHaveRevivuHalloweenHeads(*state, player) ? std::optional(SkinType::Skeleton) : std::nullopt;
}
