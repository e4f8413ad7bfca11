/*
 * Carries out the player's wish to end the turn. EndTurnAction is pushed first, then the map is
 * walked once: the player's units rest, grow and are made ready, and improvements on the player's
 * land heal or fall apart. Unit and improvement are judged separately, because a unit may stand on
 * land of another owner. Flags on units are changed directly, while healing, growth, refunds and
 * destruction go through pushed actions.
 */
#include "logic/turns/EndTurnCommand.h"

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/support/ArrayExtensions.h"
#include "logic/queries/TileDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/player/IncreaseCurrencyAction.h"
#include "logic/rules/tile/DestroyImprovementAction.h"
#include "logic/rules/unit/HealAction.h"
#include "logic/rules/unit/HealOthersAction.h"
#include "logic/rules/unit/UpgradeAction.h"
#include "logic/turns/EndTurnAction.h"

namespace {

constexpr uint16_t HEAL_AMOUNT_OF_IMPROVEMENTS = 40;

/// The unit rests if it has not done anything, grows if it is old enough, and is ready for the next turn.
void EndTurnOfUnit(GameState& gameState, UnitState& unit)
{
    // Asked before the flags below are cleared, while the unit still shows what it did in this
    // turn.
    if (UnitDataExtensions::CanRecover(unit, gameState)) PushAction<HealAction>(gameState, unit.owner, unit.coordinates, 0);
    const UnitData& unitData = unit.GetUnitData();
    if (UnitDataExtensions::HasAbility(unitData, UnitAbility::Type::Grow)) {
        const auto upgrades =
            gameState.GetGameLogicData().GetUnlockedUpgradesForUnit(gameState.TryGetPlayer(unit.owner), gameState, &unitData);
        // With a growth rate of 3 the unit changes at age 3 or later. If several upgrades are
        // unlocked, the first in the list is taken, and the action's cost is 0. Without an
        // unlocked upgrade the unit stays as it is.
        if (!upgrades.empty() && int64_t{UnitDataExtensions::GetAge(unit, gameState)} >= unitData.growthRate)
            PushAction<UpgradeAction>(gameState, unit.owner, upgrades[0]->type(), unit.coordinates, 0);
    }
    unit.moved = unit.attacked = false;
    unit.RemoveEffect(UnitEffect::Frozen);
    unit.previousTurnEndCoordinates = unit.coordinates;
}

void EndTurnOfImprovement(GameState& gameState, const TileData& tile)
{
    const ImprovementData* data = gameState.GetGameLogicData().TryGetData(tile.improvement->type);
    // A type without data has neither abilities nor a cost to pay back, so nothing happens to it.
    if (!data) return;
    if (ImprovementDataExtensions::HasAbility(data, ImprovementAbility::Type::Heal)) {
        const auto options = TileDataExtensions::GetHealOptions(tile, tile.owner, gameState, true);
        // The tile itself is healed by an action with a fixed amount, and the second action is
        // pushed whenever the list holds anything.
        if (ArrayExtensions::Contains(options, &tile))
            PushAction<HealAction>(gameState, tile.owner, tile.coordinates, HEAL_AMOUNT_OF_IMPROVEMENTS);
        if (!options.empty()) PushAction<HealOthersAction>(gameState, tile.owner, tile.coordinates);
    }
    // A bridge waits until nobody stands on it.
    const bool isInUse = tile.unit && ImprovementDataExtensions::HasAbility(data, ImprovementAbility::Type::Bridge);
    if (tile.improvement->HasEffect(ImprovementEffect::decomposing) && !isInUse) {
        // One action for each point of the cost: an improvement of cost 3 pushes three before its
        // destruction, and one of cost 0 pushes none.
        for (int32_t star = 0; star < data->cost; ++star)
            PushAction<IncreaseCurrencyAction>(gameState, tile.owner, tile.coordinates,
                                               IncreaseCurrencyAction::DEFAULT_DELAY_MILLISECONDS);
        PushAction<DestroyImprovementAction>(gameState, tile.owner, tile.coordinates);
    }
}

} // namespace

void EndTurnCommand::Execute(GameState& gameState) const
{
    CommandBase::Execute(gameState);
    PushAction<EndTurnAction>(gameState, PlayerId);
    for (TileData& tile : gameState.Map.tiles) {
        if (tile.unit && tile.unit->owner == PlayerId) EndTurnOfUnit(gameState, *tile.unit);
        if (tile.owner == PlayerId && tile.improvement) EndTurnOfImprovement(gameState, tile);
    }
    // Done once, after every tile has been visited.
    ActionUtils::UpdateTentacles(gameState);
}

std::string EndTurnCommand::ToString() const { return Text("{0} (PlayerId: {1})"); }
