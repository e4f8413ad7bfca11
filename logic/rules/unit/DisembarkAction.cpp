/*
 * Puts the passenger of a ship on the tile in the ship's place, with the ship's effects and
 * bearing, and ends its turn. The swap happens at once; an upgrade that came due and the
 * correction of the score are pushed as actions. Both units stay held throughout, since the ship
 * is still read after it has left the tile.
 */
#include "logic/rules/unit/DisembarkAction.h"

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/unit/UpgradeAction.h"
#include "logic/score/DecreaseScoreAction.h"
#include "logic/score/ScoreSheet.h"

static constexpr uint32_t GROWN_UP_AFTER = 2; // turns

void DisembarkAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!tile || !tile->unit || !tile->unit->passengerUnit) return;
    const Held<UnitState> ship = tile->unit;
    // Usually the ship's health is the unit's health, so a ship at 4 lands a unit at 4. A ship
    // with Protect took the damage itself, and from NAVAL_1 on the unit keeps its own.
    Held<UnitState> unit = ship->passengerUnit;
    // Ships with a health of their own came later.
    if (!UnitDataExtensions::HasAbility(*ship, UnitAbility::Type::Protect) || gameState.Version < VersionManager::NAVAL_1)
        unit->health = ship->health;
    unit->effects = ship->effects; // whatever happened to the ship at sea happened to both
    unit->direction = ship->direction;
    unit->flipped = ship->flipped;
    unit->moved = unit->attacked = true;
    // Other actions find the tile of a unit through these coordinates, so they must match where it
    // now stands.
    unit->coordinates = tile->coordinates;
    tile->unit = unit;

    // A unit at age 2 is still too young; from 3 on it takes the first upgrade unlocked for the
    // player, if there is one.
    if (UnitDataExtensions::HasAbility(*unit, UnitAbility::Type::Grow) &&
        UnitDataExtensions::GetAge(*unit, gameState) > GROWN_UP_AFTER) {
        const auto upgrades = gameState.GetGameLogicData().GetUnlockedUpgradesForUnit(gameState.TryGetPlayer(PlayerId), gameState,
                                                                                      &unit->GetUnitData());
        if (!upgrades.empty()) PushAction<UpgradeAction>(gameState, PlayerId, upgrades[0]->type(), Coordinates, 0);
    }
    // Since then the ship's score goes with the ship.
    if (gameState.Version >= VersionManager::SCORE_FIXES) {
        // Just the difference goes: with 50 for the ship and 20 for the unit, 30 are taken.
        const int32_t scoreOfBoth = ScoreSheet::GetUnitScore(*ship, gameState);
        PushAction<DecreaseScoreAction>(gameState, PlayerId, scoreOfBoth - ScoreSheet::GetUnitScore(*unit, gameState));
    }
}

std::string DisembarkAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordiantes: {2})", Coordinates); }
