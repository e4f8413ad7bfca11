#include "logic/rules/unit/EmbarkAction.h"

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"

/// The kind of ship that waits for the unit.
static UnitData::Type GetShipFor(const UnitState& unit, int32_t version)
{
    using enum UnitData::Type;
    const bool isNaval = version >= VersionManager::NAVAL_1;
    if (isNaval && unit.type == Giant) return Juggernaut;
    // Since then rebels become pirates.
    if (version >= VersionManager::DIPLOMACY_VERSION_5 && unit.type == Dagger) return Pirate;
    if (UnitDataExtensions::HasAbility(unit, UnitAbility::Type::Hide)) return Cloak_Boat;
    return isNaval ? Transportship : Boat;
}

void EmbarkAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    const PlayerState* player = gameState.TryGetPlayer(PlayerId);
    if (!tile || !tile->unit || !player) return;
    const Held<UnitState> passenger = tile->unit;
    const UnitData* shipData = gameState.GetGameLogicData().TryGetData(GetShipFor(*passenger, gameState.Version));
    if (!shipData) return;

    Held<UnitState> ship = ActionUtils::TrainUnit(gameState, *player, *tile, *shipData);
    // Ships with a health of their own came later.
    if (!UnitDataExtensions::HasAbility(*shipData, UnitAbility::Type::Protect) || gameState.Version < VersionManager::NAVAL_1)
        ship->health = passenger->health;
    ship->home = passenger->home;
    ship->direction = passenger->direction;
    ship->flipped = passenger->flipped;
    ship->effects = passenger->effects; // they go back when it lands
    ship->passengerUnit = passenger;
    // Since then a heavy ship splashes those around it.
    if (gameState.Version >= VersionManager::NAVAL_1 && UnitDataExtensions::HasAbility(*shipData, UnitAbility::Type::Stomp))
        ActionUtils::AreaDamage(gameState, *ship, Coordinates);
}

std::string EmbarkAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordiantes: {2})", Coordinates); }
