#pragma once

#include "base/DateTime.h"
#include "base/Guid.h"
#include "logic/data/SkinData.h"
#include "logic/data/TribeData.h"
#include "logic/model/GameState.h"

class SubtractiveRandom;

/// Sets a match up, and answers what clients, turn timers and the server ask about its players.
///
///     GameState match = GameStateUtils::CreateLocalGame(VersionManager::GAME_VERSION, settings, player);
///
/// Where something is drawn, a generator can be given; without one nobody can foretell it. What was drawn is saved with the match.
namespace GameStateUtils {

inline constexpr int32_t STARTING_CURRENCY = 5;
inline constexpr int32_t STARTING_TUTORIAL_CURRENCY = 0;

// ---- A new match

/// Everything but the first command: opponents, colours, names, map, first units. The generator decides all of it.
GameState CreateLocalGame(int32_t gameVersion, const GameSettings& settings, PlayerState ownPlayer,
                          SubtractiveRandom* random = nullptr);
/// Its beginning: the players, and the empty map that a world is then made on.
GameState GatherPlayers(int32_t gameVersion, const GameSettings& settings, PlayerState ownPlayer, SubtractiveRandom& random);
void AddAIOpponent(GameState& gameState, TribeData::Type tribe, int32_t handicap, SkinType skin);
void AddNaturePlayer(GameState& gameState);
/// The first stars, and no grudge against anybody.
void EndowPlayer(GameState& gameState, PlayerState& player);
/// Puts the first unit of the player's tribe into its capital, ready to go.
void TrainStartingUnit(GameState& gameState, PlayerState& player);
/// No two players have the same colour; which ones change theirs, the seed of the match decides. Names those who have no name, too.
void SetPlayerColors(GameState& gameState);
void SetPlayerNames(GameState& gameState);

// ---- Tribes

std::vector<const TribeData*> GetTribes(int32_t gameVersion);
int32_t GetMaxPlayers(int32_t gameVersion);
int32_t GetMaxOpponents(int32_t gameVersion);
/// One that nobody has yet, as long as there are such.
TribeData::Type GetRandomPickableTribe(const GameState& gameState, SubtractiveRandom* random = nullptr);
TribeData::Type GetRandomPickableTribe(int32_t gameVersion, const GameSettings& settings, const PlayerList* players = nullptr,
                                       SubtractiveRandom* random = nullptr);

// ---- Picking tribes in turn, before an online match

/// Throws a ServerException when it is not for this user to pick this tribe now.
void SetPlayerTribe(GameState& gameState, TribeData::Type tribe, const std::vector<TribeData::Type>* disabledTribes,
                    SkinType skin, const Guid& userId, const std::optional<Guid>& gameOwnerId,
                    SubtractiveRandom* random = nullptr);
/// Without a tribe one is drawn. Computer players whose turn to pick comes next pick at once.
void AssignTribe(GameState& gameState, PlayerState& player, const TribeData* tribe, SkinType skin,
                 SubtractiveRandom* random = nullptr);
void StepNextPlayer(GameState& gameState);
void WrapCurrentPlayerIndexIgnoringNature(GameState& gameState);
uint8_t GetNextPlayerIndex(const GameState& gameState, std::optional<uint8_t> index = std::nullopt);
int32_t NumPlayersExcludingNature(const GameState& gameState);
bool IsReadyToStart(const GameState& gameState);
/// People first, in their order.
void SortBotsLast(PlayerList& players);

// ---- Players

std::optional<Guid> GetCurrentPlayerAccountId(const GameState& gameState);
std::optional<Guid> GetFirstHumanPlayerAccountId(const GameState& gameState);
/// Its place in the list of commands; 0 also when there is none.
int32_t GetLastPerformedCommandByPlayer(const GameState& gameState, uint8_t playerId);
int32_t CountAlivePlayers(const GameState& gameState);
/// Those who play by hand, but for the excluded one.
int32_t CountRealAlivePlayers(const GameState& gameState, const std::optional<Guid>& excludedAccount = std::nullopt);
/// After the turn that is played now. The last round has a single turn, unless a computer player would have it.
bool MovesAgain(const GameState& gameState, uint8_t playerId);
/// The last opponent was not defeated but left.
bool SecondLastPlayerResigned(const GameState& gameState);

// ---- The time that a turn adds

TimeSpan GetBaseTimeIncrement(const GameState& gameState, const PlayerState& player);
TimeSpan GetTimeBonusForPlayer(const GameState& gameState, const PlayerState& player);
TimeSpan GetTotalTimeIncrement(const GameState& gameState, const PlayerState& player);

} // namespace GameStateUtils
