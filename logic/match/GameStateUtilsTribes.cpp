/*
 * Settles which tribe each player of a match gets, in turn order. A pick enters through
 * SetPlayerTribe, which checks it and throws before anything is changed, and goes on to
 * AssignTribe, which writes the tribe, skin and currency to the player. AssignTribe then moves
 * CurrentPlayerIndex on and calls itself for as long as the next in turn is an AutoPlay player
 * without a tribe. The turn index leaves out a Nature player, but only one that stands last in
 * PlayerStates.
 */
#include "backend/records/ErrorCode.h"
#include "base/SubtractiveRandom.h"
#include "logic/data/GameLogicData.h"
#include "logic/mapgen/RandomGeneratorUtils.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/support/ArrayExtensions.h"
#include "logic/queries/GameLogicDataUtils.h"
#include "logic/queries/PlayerExtensions.h"

namespace GameStateUtils {

std::vector<const TribeData*> GetTribes(int32_t gameVersion) { return GameState::FindGameLogicData(gameVersion).GetAllTribes(); }

// There is one seat for each tribe in the data of that version: 16 tribes would give 16 players
// and 15 opponents.
int32_t GetMaxPlayers(int32_t gameVersion) { return static_cast<int32_t>(GetTribes(gameVersion).size()); }

int32_t GetMaxOpponents(int32_t gameVersion) { return GetMaxPlayers(gameVersion) - 1; }

TribeData::Type GetRandomPickableTribe(const GameState& gameState, SubtractiveRandom* random)
{
    return GetRandomPickableTribe(gameState.Version, gameState.Settings, &gameState.PlayerStates, random);
}

TribeData::Type GetRandomPickableTribe(int32_t gameVersion, const GameSettings& settings, const PlayerList* players,
                                       SubtractiveRandom* random)
{
    std::optional<SubtractiveRandom> ownRandom;
    // The optional owns the fallback generator, so the pointer stays valid until the method
    // returns. Pass a generator to go on with an existing sequence.
    if (!random) random = &ownRandom.emplace();
    const ProbabilityTable tribes = GameLogicDataUtils::GetPickableTribes(GetTribes(gameVersion), settings, players, false);
    const int32_t picked = tribes.GetValueForRandomValue(RandomGeneratorUtils::Value(*random));
    // A -1 means that the table gave no tribe; the caller still gets one to assign.
    return picked == -1 ? TribeData::Type::Zizerazo : static_cast<TribeData::Type>(picked);
}

// ---- Picking in turn

void SetPlayerTribe(GameState& gameState, TribeData::Type tribe, const std::vector<TribeData::Type>* disabledTribes,
                    SkinType skin, const Guid& userId, const std::optional<Guid>& gameOwnerId, SubtractiveRandom* random)
{
    PlayerState* player = gameState.TryGetPlayer(userId);
    if (!player) throw ServerException(ErrorCode::PlayerNotFound, "Failed to pick tribe. Could not find player");
    if (player->hasChosenTribe) throw ServerException(ErrorCode::PickTribeFailed, "User has already picked tribe");
    // Work on a copy: if a check below throws, the settings of the match are as they were.
    GameSettings settings = gameState.Settings;
    // Only the owner's list replaces the disabled tribes; one sent by another player is ignored.
    // Without an owner the comparison is false for everybody.
    if (disabledTribes && gameOwnerId == userId) settings.disabledTribes = *disabledTribes;
    const TribeData* definition = gameState.GetGameLogicData().TryGetData(tribe);
    // The check for a missing definition matters beyond this method, as AssignTribe takes null as
    // a wish for a random tribe.
    if (!definition || !settings.IsTribeEnabled(tribe)) throw ServerException(ErrorCode::PickTribeFailed, "Invalid tribe");
    if (GetCurrentPlayerAccountId(gameState) != userId)
        throw ServerException(ErrorCode::PickTribeFailed, "Player picked out of order");
    // Store the settings before AssignTribe: the random picks for the AutoPlay players that follow
    // read the disabled tribes from them.
    gameState.Settings = std::move(settings);
    AssignTribe(gameState, *player, definition, skin, random);
}

/// One that belongs to a tribe and to none of the players, if there is any left.
static int32_t DrawFreeColor(const GameState& gameState, SubtractiveRandom& random)
{
    // The player who needs a new color still has the old one here, so that one counts as taken
    // too.
    std::vector<int32_t> free;
    for (const auto& [type, tribe] : gameState.GetGameLogicData().AllTribeData())
        if (std::none_of(gameState.PlayerStates.begin(), gameState.PlayerStates.end(),
                         [color = tribe.color](const PlayerState& player) { return player.color == color; }))
            free.push_back(tribe.color);
    // With every tribe color in use, a random number has to do; it is not compared with the colors
    // of the players.
    if (free.empty()) return static_cast<int32_t>(RandomGeneratorUtils::Value(random) * 16777215);
    return free[random.Next(0, static_cast<int32_t>(free.size()))];
}

// A null tribe asks for a random one. A call may assign several players: with a person first and
// two AutoPlay players next, the person's pick settles all three.
void AssignTribe(GameState& gameState, PlayerState& player, const TribeData* tribe, SkinType skin, SubtractiveRandom* random)
{
    std::optional<SubtractiveRandom> ownRandom;
    if (!random) random = &ownRandom.emplace();

    player.tribe = tribe ? tribe->type() : GetRandomPickableTribe(gameState, random);
    // Nature keeps its own tribe whatever was passed or drawn, and gets no starting currency.
    if (player.Id == PlayerState::NATURE_PLAYER_ID)
        player.tribe = TribeData::Type::Nature;
    else
        player.SetCurrency(STARTING_CURRENCY);
    player.hasChosenTribe = true;
    player.skinType = skin;
    // Someone assigned out of turn must not move the index. The step comes after hasChosenTribe is
    // set and before the next player is looked up below, which relies on both.
    if (gameState.CurrentPlayer() == player.Id) StepNextPlayer(gameState);
    Log::Verbose("Set tribe of player {0}(idx: {1}) to : {2}", player.Id, gameState.CurrentPlayerIndex, player.tribe);

    bool isMirrorPick = false;
    for (const PlayerState& other : gameState.PlayerStates) {
        PlayerExtensions::SetAgression(player, other.Id, 0);
        // Comparing accounts leaves out the player itself. Two players without an account compare
        // equal as well, so they don't make a mirror pick of each other.
        isMirrorPick |= other.AccountId != player.AccountId && other.hasChosenTribe && other.tribe == player.tribe;
    }
    if (isMirrorPick) player.color = DrawFreeColor(gameState, *random);

    PlayerState* next = gameState.TryGetPlayer(gameState.CurrentPlayer());
    // The recursion ends at a player who picks in person or who already has a tribe. If the index
    // wraps back to this same player, hasChosenTribe stops it.
    if (next && next->AutoPlay && !next->hasChosenTribe) AssignTribe(gameState, *next, nullptr, SkinType::Default, random);
}

void StepNextPlayer(GameState& gameState)
{
    ++gameState.CurrentPlayerIndex;
    WrapCurrentPlayerIndexIgnoringNature(gameState);
}

void WrapCurrentPlayerIndexIgnoringNature(GameState& gameState) { gameState.CurrentPlayerIndex = GetNextPlayerIndex(gameState); }

// Adds nothing to the index, only wraps it; StepNextPlayer does the adding. With three players and
// Nature last, 3 becomes 0 and 2 stays 2. Without players the index comes back unchanged, which
// avoids a division by zero.
uint8_t GetNextPlayerIndex(const GameState& gameState, std::optional<uint8_t> index)
{
    const uint8_t place = index.value_or(gameState.CurrentPlayerIndex);
    const int32_t count = NumPlayersExcludingNature(gameState);
    return count == 0 ? place : static_cast<uint8_t>(place % count);
}

int32_t NumPlayersExcludingNature(const GameState& gameState)
{
    const PlayerList& players = gameState.PlayerStates;
    // Nature is looked for in the last place only; anywhere else it would count as a normal
    // player. The bool is subtracted as 0 or 1.
    const bool endsWithNature = !players.empty() && players.back().Id == PlayerState::NATURE_PLAYER_ID;
    return static_cast<int32_t>(players.size()) - endsWithNature;
}

bool IsReadyToStart(const GameState& gameState)
{
    const PlayerList& players = gameState.PlayerStates;
    // An empty list counts as ready. A Nature player has to be assigned as well, since it is not
    // left out here.
    return std::all_of(players.begin(), players.end(), [](const PlayerState& player) { return player.hasChosenTribe; });
}

void SortBotsLast(PlayerList& players)
{
    // Those with an account move to the front and both groups keep their order: bot1, A, bot2, B
    // becomes A, B, bot1, bot2. A Nature player without an account that stood last therefore stays
    // last, as the turn index needs.
    std::stable_partition(players.begin(), players.end(),
                          [](const PlayerState& player) { return player.AccountId && !player.AccountId->IsEmpty(); });
}

} // namespace GameStateUtils
