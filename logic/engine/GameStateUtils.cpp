/*
 * Counts the players still alive, in two ways that share one helper. The other functions, from
 * setting up a game to working out turn times, throw NotBuilt with their own name. Those that take
 * a GameState by reference therefore leave it as it was.
 */
#include "logic/engine/GameStateUtils.h"

#include "logic/NotBuilt.h"
#include "logic/engine/PlayerExtensions.h"

namespace GameStateUtils {

GameState CreateLocalGame(int32_t, const GameSettings&, PlayerState) { throw NotBuilt("GameStateUtils::CreateLocalGame"); }

void AddAIOpponent(GameState&, TribeData::Type, int32_t, SkinType) { throw NotBuilt("GameStateUtils::AddAIOpponent"); }

void AddNaturePlayer(GameState&) { throw NotBuilt("GameStateUtils::AddNaturePlayer"); }

void SetPlayerColors(GameState&) { throw NotBuilt("GameStateUtils::SetPlayerColors"); }

void SetPlayerNames(GameState&) { throw NotBuilt("GameStateUtils::SetPlayerNames"); }

std::vector<const TribeData*> GetTribes(int32_t) { throw NotBuilt("GameStateUtils::GetTribes"); }

int32_t GetMaxPlayers(int32_t) { throw NotBuilt("GameStateUtils::GetMaxPlayers"); }

int32_t GetMaxOpponents(int32_t) { throw NotBuilt("GameStateUtils::GetMaxOpponents"); }

// Both overloads throw the same text, so the message does not show which one was called.
TribeData::Type GetRandomPickableTribe(const GameState&) { throw NotBuilt("GameStateUtils::GetRandomPickableTribe"); }

TribeData::Type GetRandomPickableTribe(int32_t, const GameSettings&, const PlayerList*)
{
    throw NotBuilt("GameStateUtils::GetRandomPickableTribe");
}

// The last two parameters are an account that must be given and one that may be absent.
void SetPlayerTribe(GameState&, TribeData::Type, const std::vector<TribeData::Type>*, SkinType, const Guid&,
                    const std::optional<Guid>&)
{
    throw NotBuilt("GameStateUtils::SetPlayerTribe");
}

void AssignTribe(GameState&, PlayerState&, const TribeData*, SkinType) { throw NotBuilt("GameStateUtils::AssignTribe"); }

void StepNextPlayer(GameState&) { throw NotBuilt("GameStateUtils::StepNextPlayer"); }

void WrapCurrentPlayerIndexIgnoringNature(GameState&) { throw NotBuilt("GameStateUtils::WrapCurrentPlayerIndexIgnoringNature"); }

// An index is never returned, so a caller cannot use the result to step through PlayerStates.
uint8_t GetNextPlayerIndex(const GameState&, std::optional<uint8_t>) { throw NotBuilt("GameStateUtils::GetNextPlayerIndex"); }

int32_t NumPlayersExcludingNature(const GameState&) { throw NotBuilt("GameStateUtils::NumPlayersExcludingNature"); }

bool IsReadyToStart(const GameState&) { throw NotBuilt("GameStateUtils::IsReadyToStart"); }

void SortBotsLast(PlayerList&) { throw NotBuilt("GameStateUtils::SortBotsLast"); }

std::optional<Guid> GetCurrentPlayerAccountId(const GameState&) { throw NotBuilt("GameStateUtils::GetCurrentPlayerAccountId"); }

std::optional<Guid> GetFirstHumanPlayerAccountId(const GameState&)
{
    throw NotBuilt("GameStateUtils::GetFirstHumanPlayerAccountId");
}

int32_t GetLastPerformedCommandByPlayer(const GameState&, uint8_t)
{
    throw NotBuilt("GameStateUtils::GetLastPerformedCommandByPlayer");
}

// Counts the players who are not nature, pass the caller's test and are alive. Nature is left out
// here, once for all counts, so a caller's test need not think of it.
static int32_t CountLiving(const GameState& gameState, auto&& isCounted)
{
    const PlayerList& players = gameState.PlayerStates;
    return static_cast<int32_t>(std::count_if(players.begin(), players.end(), [&](const PlayerState& player) {
        // The order goes from a plain id comparison to the IsAlive call, which also needs the
        // whole state; it is made only for players who passed the rest. An empty list gives 0.
        return player.Id != PlayerState::NATURE_PLAYER_ID && isCounted(player) && PlayerExtensions::IsAlive(player, gameState);
    }));
}

// Bots count too, as the test lets everyone through.
int32_t CountAlivePlayers(const GameState& gameState)
{
    return CountLiving(gameState, [](const PlayerState&) { return true; });
}

// Leaves out players on AutoPlay and, if an account is given, the one who holds it. With nature,
// one living bot and two living humans, CountAlivePlayers gives 3, this gives 2, and with one
// human's account excluded it gives 1.
int32_t CountRealAlivePlayers(const GameState& gameState, const std::optional<Guid>& excludedAccount)
{
    return CountLiving(gameState, [&](const PlayerState& player) {
        // Whether an account was given is asked first, so without one nobody is dropped for the
        // account.
        return !player.AutoPlay && !(excludedAccount && player.AccountId == excludedAccount);
    });
}

bool SecondLastPlayerResigned(const GameState&) { throw NotBuilt("GameStateUtils::SecondLastPlayerResigned"); }

// This and the two time functions below throw, so no span comes back, not even zero.
TimeSpan GetBaseTimeIncrement(const GameState&, const PlayerState&) { throw NotBuilt("GameStateUtils::GetBaseTimeIncrement"); }

TimeSpan GetTimeBonusForPlayer(const GameState&, const PlayerState&) { throw NotBuilt("GameStateUtils::GetTimeBonusForPlayer"); }

TimeSpan GetTotalTimeIncrement(const GameState&, const PlayerState&) { throw NotBuilt("GameStateUtils::GetTotalTimeIncrement"); }

} // namespace GameStateUtils
