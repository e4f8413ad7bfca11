/*
 * Deals with poisonous ground, tentacles, bubbles and hidden units that stand in the way. Tentacle
 * marks are written straight onto the tiles, while poison, bubbles and reveals are pushed as
 * actions and show in the state only later. Marking the tiles and finding who holds one share the
 * same test of the unit, so the two agree on who can hold.
 */
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/unit/AttackAction.h"
#include "logic/rules/unit/BubbleAction.h"
#include "logic/rules/unit/PoisonUnitAction.h"
#include "logic/rules/unit/RevealAction.h"

namespace ActionUtils {

static bool IsHoldingTentacles(const UnitState& unit)
{
    // A frozen unit still has the ability but holds nothing while the effect lasts.
    return UnitDataExtensions::HasAbility(unit, UnitAbility::Type::Tentacles) && !unit.HasEffect(UnitEffect::Frozen);
}

void CheckStepOnPoison(const TileData& tile, const UnitState& unit, GameState& gameState)
{
    if (!tile.improvement) return;
    const ImprovementData* data = gameState.GetGameLogicData().TryGetData(tile.improvement->type);
    const PlayerState* owner = gameState.TryGetPlayer(unit.owner);
    // The owner is needed for the tribe's resistance and as the player of the pushed actions, so a
    // unit without one is left alone.
    if (!ImprovementDataExtensions::HasAbility(data, ImprovementAbility::Type::Poison) || !owner ||
        PlayerExtensions::HasTribeAbility(owner, TribeAbility::Type::PoisonResist, gameState) ||
        UnitDataExtensions::HasAbility(unit, UnitAbility::Type::Fly))
        return;
    // Origin and target are the same tile, because the ground does the harm and no other unit is
    // involved.
    PushAction<PoisonUnitAction>(gameState, owner->Id, tile.coordinates, tile.coordinates);
    // Before, such ground also wounded.
    if (gameState.Version < VersionManager::DIPLOMACY_VERSION_5)
        PushAction<AttackAction>(gameState, owner->Id, tile.coordinates, tile.coordinates, 20, false,
                                 AttackAction::AnimationType::None, 0);
}

void UpdateTentacles(GameState& gameState)
{
    // There were no tentacles before.
    if (gameState.Version < VersionManager::ZOVODAZU_REWORK) return;
    // All marks are wiped before the first new one is set. In a single pass, a tile that was
    // marked by an earlier neighbour would lose its mark when its own turn came.
    for (TileData& tile : gameState.Map.tiles) tile.RemoveEffect(TileData::EffectType::Tentacle);
    for (const TileData& tile : gameState.Map.tiles)
        if (tile.unit && IsHoldingTentacles(*tile.unit))
            for (TileData* held : MapDataExtensions::GetTileNeighbors(gameState.Map, tile.coordinates))
                held->AddEffect(TileData::EffectType::Tentacle);
}

const TileData* getTentacleOwner(const GameState& gameState, const TileData& tile, const PlayerState& player)
{
    const TileData* owner = nullptr;
    for (const TileData* near : MapDataExtensions::GetTileNeighbors(gameState.Map, tile.coordinates)) {
        // Only an opponent's unit that can hold and has no active peace treaty with the player
        // counts.
        if (!near->HasOpponentUnit(player.Id) || !IsHoldingTentacles(*near->unit) ||
            near->unit->HasActivePeaceTreaty(gameState, player))
            continue;
        // The first one held it then, and now the healthiest.
        if (gameState.Version < VersionManager::ZOVODAZU_REWORK_BALANCE) return near;
        // A tie keeps the one found first: with healths of 10, 15 and 15 the second neighbour is
        // the owner.
        if (!owner || near->unit->health > owner->unit->health) owner = near;
    }
    return owner;
}

void CheckBubbleStep(const TileData& tile, const UnitState& unit, GameState& gameState)
{
    if (tile.IsWetland() && UnitDataExtensions::HasAbility(unit, UnitAbility::Type::Amphibious)) AddBubble(unit, gameState);
}

void AddBubble(const UnitState& unit, GameState& gameState)
{
    // Pushed only when the unit has no bubble yet, so repeated calls on a bubbled unit add
    // nothing. The action runs in the name of the current player, who need not own the unit.
    if (!unit.HasEffect(UnitEffect::Bubble)) PushAction<BubbleAction>(gameState, gameState.CurrentPlayer(), unit.id, true);
}

void RemoveBubble(const UnitState& unit, GameState& gameState)
{
    if (unit.HasEffect(UnitEffect::Bubble)) PushAction<BubbleAction>(gameState, gameState.CurrentPlayer(), unit.id, false);
}

bool ActionIsBlockedByInvisibleUnit(GameState& gameState, const TileData* tile, uint8_t playerId, bool injectRevealAction,
                                    bool revealWithPopup)
{
    if (!tile || !tile->unit || !tile->unit->IsInvisible(gameState, playerId)) return false;
    // The answer is true with or without the reveal. As the reveal is only pushed, the unit is
    // still hidden when the caller goes on.
    if (injectRevealAction) PushAction<RevealAction>(gameState, playerId, tile->coordinates, revealWithPopup);
    return true;
}

} // namespace ActionUtils
