/*
 * Keeps the view of one unit in step with its UnitState. CreateUnit builds the view and registers
 * it with the map; the caller must then set the state, since most methods read it without a check.
 * UpdateObject is the main redraw: it refreshes badge, links between the parts of a long unit,
 * colours, outline and facing. While the unit is selected, it keeps lists of the tiles and foes
 * marked for it, so that they can be cleared again. DestroyView takes the unit out of map, tile
 * and selection, and OnDestroyed gives back what came from the pool.
 */
#include "client/mapview/units/Unit.h"

#include "base/Log.h"
#include "client/assets/LevelManager.h"
#include "client/assets/PrefabManager.h"
#include "client/assets/backdrops/RaruRudaManager.h"
#include "client/core/events/InputEvents.h"
#include "client/core/seams/IMapControl.h"
#include "client/core/seams/IMapScreen.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/skins/SkinVisualsRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/SegmentConnector.h"
#include "client/mapview/units/UnitLogic.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"

namespace {

/// What has befallen a unit shows in its colour; the first that holds counts.
struct Hue {
    UnitEffect effect;
    Color color;
    float strength;
};
// The order is the ranking: a unit both frozen and poisoned gets the first colour at 0.8, and
// nothing of the second.
constexpr Hue HUES[] = {{UnitEffect::Frozen, {0.4f, 0.9f, 1}, 0.8f},
                        {UnitEffect::Poisoned, {0.4f, 0.9f, 0}, 0.5f},
                        {UnitEffect::Boosted, {1, 0.3f, 0}, 0.5f}};

// Holds only for units of the local player, so the dot never tells which foes can detect.
bool DetectsHiddenUnits(const UnitState& unit)
{
    const PlayerState* const local = Seam<IMatchView>::Get().LocalPlayer();
    return local && local->Id == unit.owner && unit.IsDetectingHiddenUnits(*Seam<IMatchView>::Get().State());
}

} // namespace

Unit* UnitExtensions::GetInstance(const UnitState& unit)
{
    MapRenderer* const map = MapRenderer::Current();
    return map ? map->GetUnitInstance(unit.id) : nullptr;
}

// Needs a current MapRenderer. The unit has no state yet when it is added to the map, so nothing
// called from here may read it.
Unit& Unit::CreateUnit(const UnitData& data, TribeData::Type tribe, SkinType skin)
{
    Object& object = PrefabManager::GetPrefab(data.type(), tribe, skin)->Make(LevelManager::UnitHolder());
    Unit& unit = *object.Get<Unit>();
    unit.skinVisuals = object.Get<SkinVisualsReference>();
    // Read while the container is still where the prefab put it; the badge is later placed against
    // this value.
    unit.picturesAtRest = unit.spriteContainer->position;
    unit.ShowBubble(false);
    unit.unitLogic = object.Add<UnitLogic>();
    unit.unitLogic->InitializeWithUnitReference(unit);
    MapRenderer::Current()->AddUnit(unit);
    return unit;
}

PlayerState* Unit::Owner() const
{
    GameState* const state = Seam<IMatchView>::Get().State();
    // A view without state, or without a match, counts as orphaned too and logs the same error.
    PlayerState* const owner = state && unitState ? state->TryGetPlayer(unitState->owner) : nullptr;
    if (!owner) Log::Error("Found orphaned unit: {0}", object.name);
    return owner;
}

void Unit::UpdateObject()
{
    const GameState* const state = Seam<IMatchView>::Get().State();
    const PlayerState* const owner = Owner();
    if (!state || !owner) return;
    SkinVisualsTransientData skinData;
    skinData.SetupForUnit(*state, state->GetGameLogicData(), *unitState, *owner);
    UpdateObject(skinData);
}

void Unit::UpdateObject(const SkinVisualsTransientData& skinData)
{
    UpdateStatusDisplay();
    // The link is refreshed from both ends, so it comes about whichever part is drawn last. If the
    // follower is drawn before its leader has a view, the leader's own redraw sets it.
    if (unitState->HasLeader()) UpdateConnector();
    if (MapRenderer* const map = MapRenderer::Current(); map && unitState->HasFollower())
        if (Unit* const follower = map->GetUnitInstance(unitState->follower)) follower->UpdateConnector();
    Seam<IMapControl>::Get().TryUpdateSelection(*this);

    // A unit that has moved but still has somebody to attack is not exhausted.
    const bool isExhausted = unitState->moved && !CanAttackAnything();
    // Exhaustion alone gives white at 0.4. An effect replaces that completely, so a poisoned,
    // exhausted unit shows the poison at 0.5 and only its missing outline tells that it is done.
    Hue hue{{}, WHITE, isExhausted ? 0.4f : 0};
    for (const Hue& one : HUES)
        if (unitState->HasEffect(one.effect)) {
            hue = one;
            break;
        }
    ShowBubble(unitState->HasEffect(UnitEffect::Bubble));
    SkinVisualsRenderer::SkinUnit(*skinVisuals, skinData);
    SkinVisualsRenderer::ColorizeUnit(*skinVisuals, hue.color, hue.strength);
    SkinVisualsRenderer::ShowOutline(*skinVisuals, !isExhausted && Seam<IMatchView>::Get().IsViewing(unitState->owner));
    // The arms lie in the containers of this tile and its neighbours, not among the unit's own
    // pictures, so they need the colour separately.
    if (tile && UnitDataExtensions::HasAbility(unitState->GetUnitData(), UnitAbility::Type::Tentacles))
        tile->Tentacles().SetOverlayColor(hue.color, hue.strength);
    SetFlipped(unitState->flipped);
    UpdateHeadScale(RaruRudaManager::active);
}

void Unit::UpdateConnector()
{
    Log::Verbose("Set master to {0}", unitState->leader);
    // When the leader has no view, master becomes null and SegmentConnector hides its picture.
    if (connector) connector->master = MapRenderer::Current()->GetUnitInstance(unitState->leader);
}

void Unit::UpdateHeadScale(bool large)
{
    if (headPositionMarker) headPositionMarker->SetScale(large ? RaruRudaManager::headScale : 1);
}

void Unit::SetVisible(bool visible)
{
    // The container must be switched before the badge is updated, because UpdateStatusDisplay asks
    // GetVisible. An invisible unit keeps the alpha it has.
    spriteContainer->SetActive(visible);
    UpdateStatusDisplay();
    if (visible && !unitState->HasEffect(UnitEffect::Invisible)) SetAlpha(1);
}

// Asks the whole tree, so a unit below a hidden parent counts as hidden as well.
bool Unit::GetVisible() const { return spriteContainer && spriteContainer->IsActiveInTree(); }

bool Unit::IsSeenAt(Vec2 place) const { return GetVisible() && SkinVisualsRenderer::Covers(*skinVisuals, place); }

void Unit::SetAlpha(float alpha) { SkinVisualsRenderer::SetAlpha(*skinVisuals, alpha); }

void Unit::SetOutlineColor(Color color) { SkinVisualsRenderer::SetOutlineColor(*skinVisuals, color); }

void Unit::ShowBubble(bool show)
{
    if (bubble) bubble->SetActive(show);
}

Vec2 Unit::HeadPosition() const
{
    if (headPositionMarker) return headPositionMarker->WorldPosition();
    // The bounds are in the unit's own space: a top at 1.2 gives a point at 1.1, which is then
    // converted to the world.
    return object.ToWorld({0, SkinVisualsRenderer::GetSpriteBounds(*skinVisuals).UpperRight().y - 0.1f});
}

Vec2 Unit::GetSpriteCenter() const { return SkinVisualsRenderer::GetSpriteBounds(*skinVisuals).Center(); }

// ---- The badge

void Unit::UpdateStatusDisplay()
{
    const bool isShown = Seam<IMapScreen>::Get().ShowsLabels() && GetVisible() && unitState->health != 0 &&
                         unitState->type != UnitData::Type::Scout;
    if (!isShown) {
        // The reference is cleared with the return, so the badge is not given back twice and the
        // next showing fetches another.
        if (statusDisplay) statusDisplay->ReturnToPool();
        statusDisplay = nullptr;
        return;
    }
    if (!statusDisplay) {
        statusDisplay = ObjectPool::GetPooledObject<UnitStatusDisplay>("UnitStatusDisplay");
        if (!statusDisplay) return;
        statusDisplay->object.SetParent(spriteContainer.Get());
        // The badge hangs below spriteContainer, so that container's own offset is taken off
        // again. With pictures resting at (0, 0.5) it gets (0, -0.3), which is 0.2 above the
        // unit's origin.
        statusDisplay->object.SetPosition(Vec2{0, 0.2f} - picturesAtRest);
        statusDisplay->object.SetScale(object.scale); // its last owner may have looked the other way
    }
    MakeRoomForTowns();
    statusDisplay->Show(*unitState);
    ShowStatusDisplayDot(ShouldShowStatusDot());
}

void Unit::MakeRoomForTowns() const
{
    if (statusDisplay && State()) statusDisplay->GiveWay(IsTownAt({0, 1}), IsTownAt({1, 0}));
}

bool Unit::IsTownAt(WorldCoordinates step) const
{
    const MapRenderer* const map = MapRenderer::Current();
    const Tile* const behind = map ? map->GetTileInstance(unitState->coordinates + step) : nullptr;
    // An owner of 0 means that nobody holds the tile, and a hidden town needs no room, as its
    // plate would give it away.
    return behind && !behind->IsHidden() && behind->Data()->owner && behind->Data()->HasImprovement(ImprovementData::Type::City);
}

void Unit::ShowStatusDisplayDot(bool show)
{
    if (statusDisplay) statusDisplay->SetDot(show);
}

bool Unit::ShouldShowStatusDot() const
{
    const PlayerState* const local = Seam<IMatchView>::Get().LocalPlayer();
    const bool canHide = UnitDataExtensions::HasAbility(*unitState, UnitAbility::Type::Hide);
    // More than a question: drawing a foe that can hide also refreshes the dots of the units
    // around it, since what they detect may have changed. The result still concerns this unit
    // alone.
    if (canHide && local && local->Id != unitState->owner) ActivateNeighbourDetectors();
    return DetectsHiddenUnits(*unitState);
}

void Unit::ActivateNeighbourDetectors() const
{
    const MapData& map = Seam<IMatchView>::Get().State()->Map;
    // Sets only the dots and does not redraw the neighbours, so the call cannot travel on from
    // unit to unit.
    for (const TileData* const beside : MapDataExtensions::GetTileNeighbors(map, unitState->coordinates))
        if (Unit* const view = beside->unit ? UnitExtensions::GetInstance(*beside->unit) : nullptr)
            view->ShowStatusDisplayDot(DetectsHiddenUnits(*beside->unit));
}

// ---- Selection

bool Unit::CanAttack(WorldCoordinates target) const { return unitState->CanAttack() && unitLogic->HasAttackOption(target); }
bool Unit::CanAttackAnything() const { return unitLogic->CanAttackAnything(); }
bool Unit::CanMoveTo(WorldCoordinates target) const { return unitLogic->CanMoveTo(target); }
bool Unit::CanMoveAnywhere() const { return unitLogic->CanMoveAnywhere(); }

void Unit::OnSelected()
{
    UpdateOverlays();
    Seam<IMapScreen>::Get().HidePopup();
    InputEvents::OnUnitSelected.Raise(this);
    if (IsGone()) return; // the match went on when the popup closed
    Sway();
    SwayLinked(true);
    SwayLinked(false);
}

// Unlike OnSelected, it closes no popup and does not sway.
void Unit::UpdateSelection()
{
    UpdateOverlays();
    InputEvents::OnUnitSelected.Raise(this);
}

void Unit::OnDeselected() { ClearOverlays(); }

void Unit::UpdateOverlays()
{
    // Old marks go first, or tiles and foes that no longer apply would keep theirs.
    ClearOverlays();
    unitLogic->UpdateOverlays();
}

void Unit::AddOverlay(Tile& marked) { overlayTiles.emplace_back(marked); }
void Unit::AddOverlay(Unit& enemy) { overlayUnits.emplace_back(enemy); }

void Unit::ClearOverlays()
{
    // The list is emptied before the loop runs, so a call that comes back here meanwhile finds
    // nothing left to clear.
    for (const Ref<Unit>& enemy : std::exchange(overlayUnits, {}))
        if (enemy) enemy->HideDeathIndicator();
    for (const Ref<Tile>& marked : std::exchange(overlayTiles, {}))
        if (marked) marked->HideOverlay();
}

void Unit::ShowDeathIndicator()
{
    // A hidden unit must not sweat, as the drops would show where it is. A repeated call keeps the
    // drops it already has and only puts them at the head again.
    if (!GetVisible()) return;
    if (!sweatDrops) sweatDrops = ObjectPool::GetPooledObject<SweatDrops>("Drops");
    if (!sweatDrops) return;
    sweatDrops->IsUsed = true;
    sweatDrops->object.SetParent(&object);
    sweatDrops->object.SetWorldPosition(HeadPosition());
    sweatDrops->object.SetActive(true);
}

void Unit::HideDeathIndicator()
{
    if (sweatDrops) sweatDrops->ReturnToPool();
    sweatDrops = nullptr;
}

// ---- The end

void Unit::DestroyView()
{
    Log::Verbose("Destroying {0}", unitState ? unitState->ToString() : "");
    if (MapRenderer* const map = MapRenderer::Current()) map->RemoveUnit(*this);
    // The tile is cleared only if it still holds this unit; another may have moved in already. The
    // base class comes last, as the steps before it still use the view.
    if (tile && tile->GetUnit() == this) tile->SetUnit(nullptr);
    Seam<IMapControl>::Get().TryDeselectUnit(*this);
    WorldObject::DestroyView();
}

void Unit::OnDestroyed()
{
    // Badge and drops are borrowed from the pool and hang below this unit, so they are handed back
    // rather than lost with it.
    if (statusDisplay) statusDisplay->ReturnToPool();
    HideDeathIndicator();
}

// ---- Who it is

bool Unit::IsInvisibleForLocalPlayer() const
{
    IMatchView& match = Seam<IMatchView>::Get();
    const PlayerState* const local = match.LocalPlayer();
    // Without a local player nothing counts as invisible.
    return local && unitState->IsInvisible(*match.State(), local->Id);
}

bool Unit::IsInteractableByPlayer(uint8_t playerId) const
{
    const GameState* const state = Seam<IMatchView>::Get().State();
    return state && unitState->owner == playerId && UnitDataExtensions::CanPerformAnyAction(*unitState, *state);
}

WorldCoordinates Unit::GetHomeTile() const { return unitState ? unitState->home : WorldCoordinates::NULL_COORDINATES; }

std::string Unit::ToString() const
{
    // Falls back to the object's name when there is no owner, after Owner has logged its error.
    const PlayerState* const owner = Owner();
    return owner ? Format("{0} ({1})", owner->tribe, owner->GetNameInternal()) : object.name;
}
