/*
 * Builds a new match from settings and the player's own state. GatherPlayers collects the players
 * and an empty map, CreateLocalGame has the world generated on it, and then each player gets
 * currency and, outside the tutorial, a first unit. The order matters: colours depend on tribes,
 * names on colours, the map size on the count of players, and units on the finished map. One
 * random generator is handed through the draws of seed, tribes and map, so changing the order of
 * draws changes the match.
 */
#include "logic/match/GameStateUtils.h"

#include "base/SubtractiveRandom.h"
#include "logic/data/GameLogicData.h"
#include "logic/mapgen/MapGenerator.h"
#include "logic/mapgen/QuenLanguage.h"
#include "logic/mapgen/RandomGeneratorUtils.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/model/support/ArrayExtensions.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"

// A new match. Tribes are in GameStateUtilsTribes.cpp, questions about players in GameStateUtilsPlayers.cpp.

namespace GameStateUtils {

// The tutorial map is made from this seed, whatever generator the caller hands in.
static constexpr int32_t TUTORIAL_MAP_SEED = 543210;

static PlayerState& AddComputerPlayer(GameState& gameState, uint8_t id, TribeData::Type tribe)
{
    PlayerState& player = gameState.PlayerStates.emplace_back();
    player.Id = id;
    player.AccountId = Guid();
    player.AutoPlay = true;
    // There is no map yet that a start tile could lie on.
    player.startTile = WorldCoordinates::NULL_COORDINATES;
    player.tribe = tribe;
    player.hasChosenTribe = tribe != TribeData::Type::None;
    return player;
}

void AddAIOpponent(GameState& gameState, TribeData::Type tribe, int32_t handicap, SkinType skin)
{
    const PlayerList& players = gameState.PlayerStates;
    // One above the last player's id, so the last entry must have the highest one. Opponents are
    // therefore added before the nature player, which has a fixed id of its own.
    const int32_t id = players.empty() ? 1 : players.back().Id + 1;
    PlayerState& player = AddComputerPlayer(gameState, static_cast<uint8_t>(id), tribe);
    player.handicap = handicap;
    // The default skin counts as no wish, and the settings decide.
    player.skinType = skin == SkinType::Default ? gameState.Settings.GetSelectedSkin(tribe) : skin;
    Log::Verbose("Created player: {0}", player);
}

void AddNaturePlayer(GameState& gameState)
{
    // A match has at most one nature player; a second call changes nothing.
    if (gameState.TryGetPlayer(PlayerState::NATURE_PLAYER_ID)) return;
    PlayerState& player = AddComputerPlayer(gameState, PlayerState::NATURE_PLAYER_ID, TribeData::Type::Nature);
    player.UserName = "Nature";
    Log::Verbose("Created player: {0}", player);
}

void SetPlayerColors(GameState& gameState)
{
    const GameLogicData& data = gameState.GetGameLogicData();
    std::vector<int32_t> taken;
    std::vector<PlayerState*> clashing;
    for (PlayerState& player : gameState.PlayerStates) {
        player.color = data.GetTribeColor(player.tribe, player.skinType);
        // Of several players with the same colour, the first in the list keeps it and the others
        // are set aside until all wishes are known.
        if (!ArrayExtensions::AddOnce(taken, player.color)) clashing.push_back(&player);
    }
    if (!clashing.empty()) {
        std::vector<int32_t> free;
        for (const auto& [type, tribe] : data.AllTribeData())
            if (!ArrayExtensions::Contains(taken, tribe.color)) free.push_back(tribe.color);
        // Seeded from the match, so the same players and seed lead to the same colours, and the
        // caller's generator is not advanced.
        SubtractiveRandom random(gameState.Seed);
        for (PlayerState* player : clashing) {
            if (free.empty()) {
                // Once the tribe colours have run out, a number is drawn instead: a value of 0.5
                // gives 8388607.
                player->color = static_cast<int32_t>(RandomGeneratorUtils::Value(random) * 16777215);
                continue;
            }
            const auto place = free.begin() + random.Next(0, static_cast<int32_t>(free.size()));
            player->color = *place;
            // Taken out, so that the next clashing player cannot draw it again.
            free.erase(place);
        }
    }
    SetPlayerNames(gameState);
}

void SetPlayerNames(GameState& gameState)
{
    // Names that are already set stay. The colour goes into the word, so that players with the
    // same tribe and skin ask for different ones; colours must be set before.
    for (PlayerState& player : gameState.PlayerStates)
        if (player.UserName.empty())
            player.UserName = QuenLanguage::MakeWord(gameState.Version, player.tribe, player.skinType, 0, player.color + 1);
}

void TrainStartingUnit(GameState& gameState, PlayerState& player)
{
    const TribeData* tribe = gameState.GetGameLogicData().TryGetData(player.tribe);
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, player.startTile);
    if (!tribe || !tribe->startingUnit || !tile) return;
    Held<UnitState> unit = ActionUtils::TrainUnitScored(gameState, player, *tile, *tribe->startingUnit);
    // Clears whatever training has set, so that the unit can act in the first turn.
    unit->moved = unit->attacked = false;
}

void EndowPlayer(GameState& gameState, PlayerState& player)
{
    for (const PlayerState& other : gameState.PlayerStates) PlayerExtensions::SetAgression(player, other.Id, 0);
    // Stands after the loop, because the nature player gets its relations to the others too, but
    // no currency.
    if (player.Id == PlayerState::NATURE_PLAYER_ID) return;
    player.SetCurrency(gameState.IsTutorial() ? STARTING_TUTORIAL_CURRENCY : STARTING_CURRENCY);
}

GameState GatherPlayers(int32_t gameVersion, const GameSettings& settings, PlayerState ownPlayer, SubtractiveRandom& random)
{
    GameState gameState;
    gameState.Version = gameVersion;
    gameState.Settings = settings;
    const bool isTutorial = gameState.IsTutorial();
    // The settings must be in place before IsTutorial is asked. The tutorial draws no seed.
    gameState.Seed = isTutorial ? 0 : random.Next();

    // Goes in first, because the opponents count on from its id: after a player 1 come 2, 3 and so
    // on.
    gameState.PlayerStates.push_back(std::move(ownPlayer));
    const int32_t handicap = settings.Handicap();
    if (isTutorial)
        AddAIOpponent(gameState, TribeData::Type::Zaraz, handicap, SkinType::Default);
    else
        for (int32_t i = 0; i < settings.opponentCount; ++i)
            AddAIOpponent(gameState, GetRandomPickableTribe(gameState, &random), handicap, SkinType::Default);
    SetPlayerColors(gameState);
    // Added after the colours are dealt out, so it does not take one from the others, and after
    // the opponents because of their ids.
    AddNaturePlayer(gameState);

    // A map that is too small for the players grows: a setting of 11 with a minimum of 14 gives
    // 14. A setting of 0 gives the minimum as well.
    const int32_t side = std::max(settings.MapSize(), MapDataExtensions::GetMinimumMapSize(gameState.PlayerCount()));
    gameState.Map = MapData(static_cast<uint16_t>(side), static_cast<uint16_t>(side));
    return gameState;
}

GameState CreateLocalGame(int32_t gameVersion, const GameSettings& settings, PlayerState ownPlayer, SubtractiveRandom* random)
{
    std::optional<SubtractiveRandom> ownRandom;
    // The optional lives as long as this function, so the pointer stays valid for the generator
    // below.
    if (!random) random = &ownRandom.emplace();

    GameState gameState = GatherPlayers(gameVersion, settings, std::move(ownPlayer), *random);
    const bool isTutorial = gameState.IsTutorial();
    MapGenerator generator(random);
    if (isTutorial)
        generator.GenerateInternal(TUTORIAL_MAP_SEED, gameState, settings.GetMapGeneratorSettings());
    else
        generator.Generate(gameState, settings.GetMapGeneratorSettings());

    for (PlayerState& player : gameState.PlayerStates) {
        EndowPlayer(gameState, player);
        if (!isTutorial && player.Id != PlayerState::NATURE_PLAYER_ID) TrainStartingUnit(gameState, player);
    }
    return gameState;
}

} // namespace GameStateUtils
