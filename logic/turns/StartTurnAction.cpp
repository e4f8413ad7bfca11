/*
 * Opens a player's turn. From DIPLOMACY_VERSION on, embassy levels are worked out first, then
 * tiles pay, messages are read and old breaches of peace expire; earlier versions shift
 * aggressions instead. The walk over the map lets the player's own tiles grow before it asks what
 * they earn. Income, new resources, buildings, level-ups and meetings are pushed as actions, while
 * relations and aggressions are changed at once.
 */
#include "logic/turns/StartTurnAction.h"

#include "logic/ai/OpinionManager.h"
#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/MeetAction.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/diplomacy/ReceiveDiplomacyMessageAction.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/TileDataExtensions.h"
#include "logic/rules/city/CityLevelUpAction.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/player/IncreaseCurrencyAction.h"
#include "logic/rules/tile/BuildAction.h"
#include "logic/rules/tile/CreateResourceAction.h"

namespace {

constexpr int32_t INCOME_DELAY = 10;

/// What grows does so when it is new, when its time has come round, or every turn.
bool IsTimeToGrow(const ImprovementState& improvement, const ImprovementData& data, const GameState& gameState)
{
    const int32_t age = improvement.GetAge(gameState);
    // A rate of 0 grows once, at age 0, and -1 grows every turn. A rate of 3 grows at ages 0, 3, 6
    // and so on. The 0 must be caught first, as it cannot be a divisor.
    if (data.growthRate == 0) return age == 0;
    return data.growthRate == -1 || age % data.growthRate == 0;
}

void AttractGame(GameState& gameState, const TileData& tile)
{
    for (const TileData* near : MapDataExtensions::GetTileNeighbors(gameState.Map, tile.coordinates)) {
        // The forest must have the same owner as the attracting tile and be free of improvements
        // and resources.
        if (near->owner != tile.owner || near->improvement || near->resource || near->terrain != TerrainData::Type::Forest)
            continue;
        PushAction<CreateResourceAction>(gameState, tile.owner, ResourceData::Type::Game, near->coordinates,
                                         CreateResourceAction::CreateReason::Attract);
        // One animal at a time: the first fitting neighbour ends the search, so the order of the
        // neighbours decides. If none fits, nothing happens.
        return;
    }
}

// Builds the same improvement on the first neighbouring field that has none, whoever owns that
// field.
void Spread(GameState& gameState, const TileData& tile)
{
    for (const TileData* near : MapDataExtensions::GetTileNeighbors(gameState.Map, tile.coordinates)) {
        if (near->improvement || near->terrain != TerrainData::Type::Field) continue;
        PushAction<BuildAction>(gameState, tile.owner, tile.improvement->type, near->coordinates, true);
        return;
    }
}

/// Lets what stands on the player's own tile grow, and says what it earns.
class OwnTiles {
public:
    explicit OwnTiles(GameState& gameState) : gameState(gameState) {}

    int32_t Grow(const TileData& tile)
    {
        // Nothing grows or pays in turn 0, so the first income comes in turn 1 at the earliest.
        if (!tile.improvement || gameState.CurrentTurn == 0) return 0;
        const ImprovementData* data = gameState.GetGameLogicData().TryGetData(tile.improvement->type);
        if (!data) return 0;
        if (ImprovementDataExtensions::HasAbility(data, ImprovementAbility::Type::Attract) &&
            IsTimeToGrow(*tile.improvement, *data, gameState))
            AttractGame(gameState, tile);
        // Spreading also needs the highest level, while attracting works at any level.
        if (ImprovementDataExtensions::HasAbility(data, ImprovementAbility::Type::Spread) &&
            tile.improvement->level >= data->maxLevel && IsTimeToGrow(*tile.improvement, *data, gameState))
            Spread(gameState, tile);
        if (ImprovementDataExtensions::ShouldLevelUp(*tile.improvement) && tile.owner == gameState.CurrentPlayer())
            PushAction<CityLevelUpAction>(gameState, tile.owner, tile.coordinates);
        // Counting the ice of the whole map once is enough.
        if (tile.improvement->type == ImprovementData::Type::IceBank && !iceBankLevel)
            iceBankLevel = ActionUtils::GetIceBankLevel(gameState);
        // Brings the level up to date first and takes the returned value for the income, so a
        // level gained now already pays in this turn.
        const int32_t level = ActionUtils::UpdateImprovementLevel(gameState, tile.owner, tile, iceBankLevel);
        return TileDataExtensions::CalculateWork(tile, gameState, level);
    }

private:
    GameState& gameState;
    // Empty until the first ice bank is met. It lives as long as this object, which is one start
    // of a turn, so the next turn counts anew.
    std::optional<int32_t> iceBankLevel;
};

void Earn(GameState& gameState, uint8_t playerId, const TileData& tile, int32_t amount)
{
    // Tiles that earn nothing push no action.
    if (amount > 0) PushAction<IncreaseCurrencyAction>(gameState, playerId, tile.coordinates, amount, INCOME_DELAY);
}

void ReadMessages(GameState& gameState, PlayerState& player)
{
    // Goes from the last message to the first, so that removing one does not move those still to
    // be read.
    for (size_t place = player.messages.size(); place-- > 0;) {
        // The list may have shrunk by more than one since the last step, so the place is checked
        // again.
        if (place >= player.messages.size()) continue;
        // A copy, because removing the message from the list would leave a reference dangling.
        const DiplomacyMessage message = player.messages[place];
        const PlayerState* sender = gameState.TryGetPlayer(message.Sender);
        // Since then the messages of the fallen are dropped.
        if (gameState.Version >= VersionManager::DIPLOMACY_VERSION_4 &&
            !(sender && PlayerExtensions::IsAlive(*sender, gameState))) {
            PlayerDiplomacyExtensions::TryRemoveMessage(player, message.Type, message.Sender);
            continue;
        }
        PushAction<ReceiveDiplomacyMessageAction>(gameState, player.Id, message.Sender, message.Type);
        // A message from somebody the player has not met yet also brings about the meeting, placed
        // at the player's start tile.
        if (!PlayerExtensions::KnowsPlayer(player, message.Sender))
            PushAction<MeetAction>(gameState, player.Id, message.Sender, player.startTile);
    }
}

/// Once both have had a turn since the peace was broken, they are free to fight.
void ForgetBrokenPeace(const GameState& gameState, PlayerState& player)
{
    for (const PlayerState& other : gameState.PlayerStates) {
        if (!PlayerDiplomacyExtensions::HasBrokenPeaceWith(player, other.Id)) continue;
        DiplomacyRelation& relation = PlayerDiplomacyExtensions::GetRelation(player, other.Id);
        // A player with a higher id gets one turn more. For player 2 and a peace broken in turn
        // 10, player 1 is free from turn 11 and player 3 from turn 12. The sum is made in 64 bits
        // so that a large turn number cannot overflow.
        const int64_t firstTurn = int64_t{relation.LastPeaceBrokenTurn} + (other.Id > player.Id ? 2 : 1);
        if (other.Id != player.Id && gameState.CurrentTurn >= firstTurn) relation.State = DiplomacyRelationState::Neutral;
    }
}

/// Before DIPLOMACY_VERSION, players slowly came to dislike those who did better, and everybody who stood on their land.
void DriftAggressions(const GameState& gameState, PlayerState& player)
{
    for (const PlayerState& other : gameState.PlayerStates) {
        if (other.Id == player.Id) continue;
        PlayerExtensions::NormalizeAggression(player, other.Id);
        // An equal score counts like a better one and adds 100.
        if (PlayerExtensions::KnowsPlayer(player, other.Id))
            PlayerExtensions::ModifyAggression(player, other.Id, other.score < player.score ? -100 : 100);
        // Towards players without AutoPlay the handicap counts too: 1 gives -100, 2 gives 0 and 3
        // gives +100.
        if (!other.AutoPlay) PlayerExtensions::ModifyAggression(player, other.Id, player.handicap * 100 - 200);
    }
}

void ResentIntruder(PlayerState& player, const TileData& tile)
{
    if (!tile.unit || tile.unit->owner == player.Id) return;
    const uint8_t intruder = tile.unit->owner;
    // Any foreign unit on the land costs 500. In a city another 2000 follow, 2500 together, and
    // the promise not to attack is dropped.
    PlayerExtensions::ModifyAggression(player, intruder, 500);
    if (!tile.HasImprovement(ImprovementData::Type::City)) return;
    PlayerExtensions::RemoveNonagression(player, intruder);
    PlayerExtensions::ModifyAggression(player, intruder, 2000);
}

} // namespace

void StartTurnAction::Execute(GameState& gameState)
{
    PlayerState* found = gameState.TryGetPlayer(PlayerId);
    if (!found) return;
    PlayerState& player = *found;
    const bool hasDiplomacy = gameState.Version >= VersionManager::DIPLOMACY_VERSION;

    if (hasDiplomacy)
        for (PlayerState& other : gameState.PlayerStates) ActionUtils::CalculateEmbassyLevel(gameState, player, other);
    else
        DriftAggressions(gameState, player);

    OwnTiles ownTiles(gameState);
    for (const TileData& tile : gameState.Map.tiles) {
        if (tile.owner == PlayerId) {
            // Grow also does the growing, so it must run once for each own tile, even where it
            // earns 0.
            Earn(gameState, PlayerId, tile, ownTiles.Grow(tile));
            if (!hasDiplomacy) ResentIntruder(player, tile);
        } else if (hasDiplomacy) {
            // Land of others can pay as well. It is not made to grow here, as that belongs to its
            // owner's turn, so the stored level is used, or 0 without an improvement.
            const int32_t level = tile.improvement ? tile.improvement->level : 0;
            Earn(gameState, PlayerId, tile, TileDataExtensions::CalculateWork(tile, gameState, player, level));
        }
    }

    gameState.CheckTask(player, TaskData::Type::Pacifist);
    gameState.CheckTask(player, TaskData::Type::Explorer);
    // The check takes pointers to tiles, so the whole map is handed over as a list. They point
    // into the map itself and hold while its tiles are not moved.
    std::vector<const TileData*> tiles;
    for (const TileData& tile : gameState.Map.tiles) tiles.push_back(&tile);
    ActionUtils::CheckTribeConnection(gameState, player, tiles);

    if (!hasDiplomacy) return;
    // Opinions are kept up to date for players on AutoPlay, before their messages are read.
    if (player.AutoPlay) player.opinions->UpdateOpinions(gameState, player);
    ReadMessages(gameState, player);
    ForgetBrokenPeace(gameState, player);
    ActionUtils::TryRevealAllCapitals(gameState, player);
}
