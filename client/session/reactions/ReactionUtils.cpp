/*
 * Helpers through which reactions find and redraw views, move the camera and play sounds. The
 * lookups build on each other, from TileAt through SeenTile and UnitOnSeenTile to SeenUnit, each
 * adding a condition and passing null on, so callers need one check. What stands in the match is
 * read from tile data, while the views may lag behind it; several helpers exist to bring the two
 * together.
 */
#include "client/session/reactions/ReactionUtils.h"

#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/core/events/InputEvents.h"
#include "client/core/events/ResourceEvents.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/session/ClientBase.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/screens/UIScreenBase.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"

namespace ReactionUtils {

Tile* TileAt(WorldCoordinates coordinates)
{
    const MapRenderer* const map = MapRenderer::Current();
    return map ? map->GetTileInstance(coordinates) : nullptr;
}

Tile* SeenTile(WorldCoordinates coordinates)
{
    Tile* const tile = TileAt(coordinates);
    return tile && tile->IsInSight() ? tile : nullptr;
}

Unit* UnitOnSeenTile(WorldCoordinates coordinates)
{
    const Tile* const tile = SeenTile(coordinates);
    return tile ? tile->GetUnit() : nullptr;
}

Unit* SeenUnit(WorldCoordinates coordinates)
{
    Unit* const unit = UnitOnSeenTile(coordinates);
    return unit && !unit->IsInvisibleForLocalPlayer() ? unit : nullptr;
}

Unit* FetchUnitView(Tile& tile)
{
    const Held<UnitState>& there = tile.Data()->unit;
    // Comparing ids also catches a view left from a former unit, which is drawn anew. With nobody
    // there in the match, a leftover view is returned as it is.
    if (there && (!tile.GetUnit() || tile.GetUnit()->State()->id != there->id)) tile.RenderUnit();
    return tile.GetUnit();
}

void RenderArea(WorldCoordinates center, int32_t radius, bool includeCenter)
{
    // A missing tile also means a missing map or match, so the state is not asked for its area.
    if (!TileAt(center)) return;
    for (const TileData* const data :
         MapDataExtensions::GetArea(GameManager::GetGameState()->Map, center, radius, true, includeCenter))
        if (Tile* const tile = SeenTile(data->coordinates)) tile->Render();
}

void RenderImprovementAt(WorldCoordinates coordinates)
{
    if (Tile* const tile = SeenTile(coordinates)) tile->RenderImprovement();
}

bool HasTentacles(const UnitState& unit)
{
    return UnitDataExtensions::HasAbility(unit.GetUnitData(), UnitAbility::Type::Tentacles);
}

void UpdateFire(Tile& tile) { tile.Data()->IsBeingCaptured(*GameManager::GetGameState()) ? tile.SpawnFire(-1) : tile.StopFire(); }

void RemoveFallenUnit(Tile& tile)
{
    Unit* const fallen = tile.GetUnit();
    // A unit with health left stays, so this may be called whether or not somebody fell.
    if (!fallen || fallen->State()->health != 0) return;
    // The home is read from the view, so this has to precede its removal.
    RenderImprovementAt(fallen->GetHomeTile());
    fallen->DestroyView();
}

void ShowNewUnit(Tile& tile, uint8_t playerId)
{
    // Drawing comes first, as it may create the unit view that is asked for its home below.
    tile.Render();
    tile.SpawnPuff();
    PlaySFX(GameManager::IsPlayerLocal(playerId) ? SFXTypes::Spawn : SFXTypes::SpawnEnemy, tile);
    if (const Unit* const unit = tile.GetUnit()) RenderImprovementAt(unit->GetHomeTile());
}

void CameraFocusIfExplored(uint8_t playerId, WorldCoordinates coordinates, bool shouldNudgeToCenter, float duration,
                           const Completion& onComplete)
{
    const Tile* const tile = TileAt(coordinates);
    CameraController* const camera = CameraController::Instance();
    // Completing at once keeps the caller's chain going when there is nothing to move to.
    if (!tile || !camera || !tile->Data()->GetExplored(playerId)) return onComplete();
    camera->RevealTile(tile, true, duration, false, shouldNudgeToCenter, onComplete);
}

void UpdateSurroundingBordersAndTransportPaths(uint8_t, const TileData& cityTile)
{
    // One tile beyond the border: a borderSize of 1 redraws a radius of 2.
    if (cityTile.improvement) RenderArea(cityTile.coordinates, cityTile.improvement->borderSize + 1, false);
}

void NullEmbassyIncome(uint8_t playerId, std::optional<uint8_t> otherPlayerId)
{
    const uint8_t local = LocalPlayerId();
    if (!local || (playerId != local && otherPlayerId != local)) return;
    ResourceEvents::OnIncomeChanged.Raise(local);
    // The one who is not the viewer: with viewer 2 and players 3 and 2, that is 3. If the viewer
    // stands alone, only the income is refreshed.
    const uint8_t other = playerId == local ? otherPlayerId.value_or(PlayerState::NO_PLAYER_ID) : playerId;
    if (other == PlayerState::NO_PLAYER_ID || other == PlayerState::NATURE_PLAYER_ID) return;
    if (const PlayerState* const player = GameManager::GetGameState()->TryGetPlayer(other))
        RenderImprovementAt(player->startTile);
}

static void ShakeGround(Tile& target)
{
    const MapData& map = GameManager::GetGameState()->Map;
    target.SpawnPuff();
    target.Sway(0);
    float delay = 0.1f;
    for (const TileData* const beside : MapDataExtensions::GetTileNeighbors(map, target.Coordinates())) {
        // Neighbours sway at 0.1, 0.12, 0.14 and so on; one without a view still takes its turn in
        // the delay.
        if (Tile* const tile = TileAt(beside->coordinates)) tile->Sway(delay);
        delay += 0.02f;
    }
}

void StompDamageAnimation(Tile& target)
{
    // Judged by the unit that stands on the tile in the match now; an empty tile gets the regular
    // stomp.
    const UnitState* const unit = target.Data()->unit.TryGet();
    const bool isElectric = unit && unit->GetUnitData().weapon == UnitData::WeaponEnum::Burn;
    isElectric ? ElectricStompDamageAnimation(target) : RegularStompDamageAnimation(target);
}

void ElectricStompDamageAnimation(Tile& target)
{
    const UnitState* const unit = target.Data()->unit.TryGet();
    const PlayerState* const owner = unit ? GameManager::GetGameState()->TryGetPlayer(unit->owner) : nullptr;
    // The sound follows the skin of the unit's owner, or the default when either is missing.
    AudioManager::PlaySFX(SFXTypes::Burn, owner ? owner->GetVisualSkin() : SkinType::Default);
    ShakeGround(target);
}

void RegularStompDamageAnimation(Tile& target)
{
    AudioManager::PlaySFX(SFXTypes::Stomp);
    ShakeGround(target);
}

void PlaySFX(SFXTypes sound, const Tile& tile, float volume)
{
    if (tile.IsInSight()) AudioManager::PlaySFXAtTile(sound, tile.Coordinates(), SkinType::Default, volume);
}

void ClearSelection()
{
    // Without a session the event is still raised.
    if (!GameManager::Client() || !GameManager::Client()->IsReplay()) InputEvents::OnSelectionCleared.Raise();
}

bool IsRecap() { return GameManager::Client() && GameManager::Client()->IsRecap(); }

uint8_t LocalPlayerId() { return GameManager::LocalPlayer() ? GameManager::LocalPlayer()->Id : PlayerState::NO_PLAYER_ID; }

void CloseTechTree()
{
    // Checked first, since the instance may not exist while a level is changing.
    UIScreenBase* const tree = UIManager::Exists() ? UIManager::Instance->GetScreen(Screens::TechTree) : nullptr;
    if (tree && tree->Showing()) tree->OnBack();
}

} // namespace ReactionUtils
