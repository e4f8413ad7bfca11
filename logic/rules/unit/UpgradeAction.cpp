/*
 * Exchanges the unit on a tile for a newly trained one of another type, then copies over the
 * identity and the state of the turn, so that it goes on as the same unit. The old unit's maximum
 * health and score are taken before the exchange, as both serve for comparison afterwards.
 */
#include "logic/rules/unit/UpgradeAction.h"

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/score/IncreaseScoreAction.h"
#include "logic/score/ScoreSheet.h"

static constexpr int32_t LEAST_HEALTH = 10; // one point, as players see it

void UpgradeAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    const UnitData* data = gameState.GetGameLogicData().TryGetData(Type);
    PlayerState* player = gameState.TryGetPlayer(PlayerId);
    if (!tile || !tile->unit || !data || !player) return;
    player->SetCurrency(player->Currency() - Cost);

    // Keeps the old unit alive after it has left the tile, for the copying below.
    const Held<UnitState> old = tile->unit;
    const int32_t oldMaxHealth = UnitDataExtensions::GetMaxHealth(*old, gameState);
    const int32_t oldScore = ScoreSheet::GetUnitScore(*old, gameState);
    Held<UnitState> unit = ActionUtils::TrainUnit(gameState, *player, *tile, *data);
    // Without a passenger the new unit keeps the health that TrainUnit gave it.
    if (old->passengerUnit) {
        // A hull that protects is as sound as the old one was: it misses as many points.
        const bool hasOwnHealth =
            UnitDataExtensions::HasAbility(*data, UnitAbility::Type::Protect) && gameState.Version >= VersionManager::NAVAL_1;
        // With 70 of 100 before and a new hull of 150, the result is 70 + 150 - 100 = 120, again
        // 30 short. A negative result would wrap in the unsigned field, so the lower bound is
        // applied before the cast.
        const int32_t health = hasOwnHealth ? std::max(old->health + unit->health - oldMaxHealth, LEAST_HEALTH) : old->health;
        unit->health = static_cast<uint16_t>(health);
        unit->passengerUnit = old->passengerUnit;
    }
    // Followers are found by id, so a part in front still finds this unit after the upgrade.
    unit->id = old->id;
    unit->follower = old->follower;
    unit->home = old->home;
    unit->moved = old->moved;
    unit->attacked = old->attacked;
    unit->direction = old->direction;
    unit->flipped = old->flipped;
    unit->effects = old->effects;

    // Before, an upgrade left the score as it was.
    if (gameState.Version >= VersionManager::SCORE_FIXES)
        PushAction<IncreaseScoreAction>(gameState, PlayerId, ScoreSheet::GetUnitScore(*unit, gameState) - oldScore, Coordinates,
                                        0);
    ActionUtils::ExploreFromTile(gameState, *player, *tile, UnitDataExtensions::GetSightRange(*data), true);
}

std::string UpgradeAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Type: {2}, Coordinates: {3}, Cost: {4})", Type, Coordinates, Cost);
}
