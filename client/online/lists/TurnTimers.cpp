// How much time the players of each match have left, and the skip of one who has none.

#include "base/Clock.h"
#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/GameState.h"
#include "stage/core/Frame.h"

namespace {

// A cached match above this version that comes without a deadline is answered from the
// participator's TimeBank. At 93 or below the time is worked out here.
constexpr int32_t LAST_VERSION_WITHOUT_DEADLINES = 93;

// Counts TimeLimit, in minutes, from the last end of a turn, or from the creation while no turn
// has ended yet. The result is not clamped: with a limit of 60 and a turn that ended 75 minutes
// ago it is minus 15 minutes. It is empty where both dates are missing.
std::optional<TimeSpan> TimeLeftByLimit(const GameSummaryViewModel& summary)
{
    const std::optional<DateTime> start = summary.DateLastEndTurn ? summary.DateLastEndTurn : summary.DateCreated;
    if (!start) return std::nullopt;
    return TimeSpan::FromMinutes(summary.TimeLimit) - (Clock::ServerNow() - *start);
}

std::optional<TimeSpan> TimeLeftInOldLiveMatch(const GameState& state, const ParticipatorViewModel& participator)
{
    const PlayerState* const player = state.TryGetPlayer(state.CurrentPlayer());
    if (!player) return std::nullopt;
    // A missing bank counts as zero: 30 seconds of base time, no bank and a bonus of 5 seconds
    // make 35.
    return TimeSpan::FromSeconds(state.Settings.BaseTimeSeconds) + participator.TimeBank.value_or(TimeSpan()) +
           GameStateUtils::GetTimeBonusForPlayer(state, *player);
}

bool IsSamePerson(const std::optional<ParticipatorViewModel>& one, const ParticipatorViewModel& other)
{
    // Compared by UserId, so two copies of one participator match even if their other fields
    // differ. An empty one matches nobody.
    return one && one->UserId == other.UserId;
}

bool ShouldAutoSkipPlayer(const RemoteGameDataManager::CachedGameData& game)
{
    // A time that is not known never leads to a skip, while exactly zero does. The value is the
    // one that UpdateTimer stored last, not a fresh one.
    return game.gameSummaryViewModel.State == GameSessionState::Started && game.gameStateSummary->IsAutoSkipEnabled &&
           game.currentPlayerTimeLeft && *game.currentPlayerTimeLeft <= TimeSpan();
}

} // namespace

void RemoteGameDataManager::Update()
{
    // The counter is compared before the step is added and goes back to zero, so a surplus is
    // lost: with a frequency of 1 and frames of 0.4 it runs on every third call, that is every
    // 1.2. The times are refreshed before the skips, which judge by fresh values where both fall
    // due in one call.
    if (turnTimer >= TURN_TIMER_UPDATE_FREQUENCY) {
        turnTimer = 0;
        for (auto& [id, game] : gameDataCache) UpdateTimer(game);
    }
    if (skipTimer >= SKIP_TIMER_UPDATE_FREQUENCY) {
        skipTimer = 0;
        for (const auto& [id, game] : gameDataCache) PerformAutoSkipInternal(game);
    }
    turnTimer += Frame::UnscaledStep();
    skipTimer += Frame::UnscaledStep();
}

// ---- The time that is left

void RemoteGameDataManager::UpdateTimer(CachedGameData& game) const
{
    // The times of an ended match stay as they were last stored.
    if (game.gameSummaryViewModel.State == GameSessionState::Ended) return;
    const auto timeOf = [&](const std::optional<ParticipatorViewModel>& one) {
        // An empty participator is passed on as null, which gives the time by the limit of the
        // match.
        return CalculateTimeLeftForParticipator(game.gameSummaryViewModel, one ? &*one : nullptr);
    };
    game.currentPlayerTimeLeft = timeOf(game.currentParticipator);
    const bool isOwnTurn = game.localParticipator && IsSamePerson(game.currentParticipator, *game.localParticipator);
    // On the player's own turn the value is taken over, for a second reading of the server's clock
    // could give one person two different times.
    game.localPlayerTimeLeft = isOwnTurn ? game.currentPlayerTimeLeft : timeOf(game.localParticipator);
}

std::optional<TimeSpan> RemoteGameDataManager::GetGameTimeLeftForCurrentPlayer(const Guid& gameId) const
{
    const CachedGameData* const game = gameDataCache.Find(gameId);
    return game ? game->currentPlayerTimeLeft : std::nullopt;
}

std::optional<TimeSpan> RemoteGameDataManager::GetGameTimeLeftForLocalPlayer(const Guid& gameId) const
{
    return GetGameTimeLeftForParticipator(gameId, TryGetLocalParticipator(gameId), false);
}

std::optional<TimeSpan> RemoteGameDataManager::GetGameTimeLeftForParticipator(const Guid& gameId,
                                                                              const ParticipatorViewModel* participator,
                                                                              bool forceUpdate) const
{
    const CachedGameData* const game = gameDataCache.Find(gameId);
    if (!game || !participator) return std::nullopt;
    // Stored times exist for two people, whoever is to move and the local player. Anybody else is
    // worked out anew, as everybody is with forceUpdate.
    if (!forceUpdate && IsSamePerson(game->currentParticipator, *participator)) return game->currentPlayerTimeLeft;
    if (!forceUpdate && IsSamePerson(game->localParticipator, *participator)) return game->localPlayerTimeLeft;
    return CalculateTimeLeftForParticipator(game->gameSummaryViewModel, participator);
}

std::optional<TimeSpan> RemoteGameDataManager::CalculateTimeLeftForParticipator(const Guid& gameId,
                                                                                const ParticipatorViewModel* participator) const
{
    const GameSummaryViewModel* const summary = TryGetGameSummaryViewModel(gameId);
    // An unknown match gives nothing, whereas a null participator in a known one still gets the
    // time by the limit.
    return summary ? CalculateTimeLeftForParticipator(*summary, participator) : std::nullopt;
}

std::optional<TimeSpan> RemoteGameDataManager::CalculateTimeLeftForParticipator(const GameSummaryViewModel& summary,
                                                                                const ParticipatorViewModel* participator) const
{
    if (!participator) return TimeLeftByLimit(summary);
    // A deadline goes before all other sources, whatever the version: at 11:58 one of 12:00 leaves
    // two minutes, and at 12:01 minus one.
    if (participator->DateCurrentTurnDeadline) return *participator->DateCurrentTurnDeadline - Clock::ServerNow();
    const CachedGameData* const game = gameDataCache.Find(summary.GameId);
    if (game && game->gameVersion > LAST_VERSION_WITHOUT_DEADLINES) return participator->TimeBank;
    const GameState* const open = GameManager::GetGameState();
    const bool isLive = open && open->Settings.LiveGamePreset && summary.State == GameSessionState::Started;
    return isLive ? TimeLeftInOldLiveMatch(*open, *participator) : TimeLeftByLimit(summary);
}

// ---- Skipping. Everybody who has the match in their list asks for it, once for each turn.

void RemoteGameDataManager::PerformAutoSkipInternal(const CachedGameData& game)
{
    if (!game.currentParticipator) return;
    // The request is also the key by which a repetition is found: the same player in a later turn
    // makes a different one.
    const SkipTurnBindingModel request{game.gameSummaryViewModel.GameId, game.currentParticipator->UserId,
                                       game.gameStateSummary->CurrentTurn, true};
    if (std::ranges::count(skipRequests, request) > 0)
        return Log::Verbose("[AutoSkip] Skip request already sent for game {0}", request.GameId);
    if (!ShouldAutoSkipPlayer(game)) return;
    Log::Verbose("[AutoSkip] Sending skip request for game {0}", request.GameId);
    QuennoriaBackendAdapter::Instance().SkipTurn(request);
    // Noted without waiting for an answer, or the next round of the skip timer would send it
    // again. It blocks further requests for this turn until UpdateSkipRequest drops it.
    skipRequests.push_back(request);
}

void RemoteGameDataManager::UpdateSkipRequest(const CachedGameData& game)
{
    if (!game.gameStateSummary) return;
    const std::optional<ParticipatorViewModel>& mover =
        game.currentParticipator ? game.currentParticipator : game.localParticipator;
    const auto stale = std::ranges::find_if(skipRequests, [&](const SkipTurnBindingModel& request) {
        // A request for turn 7 is stale once the match is at turn 8, or still at turn 7 but with
        // another player to move. Without a known mover the turn alone decides.
        return request.GameId == game.gameSummaryViewModel.GameId &&
               (request.TurnNumber < game.gameStateSummary->CurrentTurn || (mover && mover->UserId != request.UserId));
    });
    if (stale != skipRequests.end()) skipRequests.erase(stale);
}
