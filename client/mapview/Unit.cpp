/*
 * Turns the state of one unit in the match into its view: skin, hue, outline, direction and status
 * badge. CreateUnit makes the view from a prefab and enters it in the map's list; the state must
 * be set before the view is drawn. The badge is borrowed from a pool while the unit is seen and
 * handed back otherwise. DestroyView takes the view out of map, tile and selection before the
 * object itself goes.
 */
#include "client/mapview/Unit.h"

#include "base/Log.h"
#include "client/assets/LevelManager.h"
#include "client/assets/PrefabManager.h"
#include "client/core/IMapControl.h"
#include "client/core/IMatchView.h"
#include "client/core/Seam.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/SkinVisualsRenderer.h"
#include "client/mapview/Tile.h"
#include "logic/data/GameLogicData.h"
#include "logic/engine/UnitDataExtensions.h"
#include "logic/model/GameState.h"

namespace {

/// What has befallen a unit shows in its colour; the first that holds counts.
struct Hue {
    UnitEffect effect;
    Color color;
    float strength;
};
// The order is the ranking: a unit both frozen and poisoned gets the frozen hue at 0.8, and the
// poison does not show.
constexpr Hue HUES[] = {{UnitEffect::Frozen, {0.4f, 0.9f, 1}, 0.8f},
                        {UnitEffect::Poisoned, {0.4f, 0.9f, 0}, 0.5f},
                        {UnitEffect::Boosted, {1, 0.3f, 0}, 0.5f}};

} // namespace

Unit* UnitExtensions::GetInstance(const UnitState& unit)
{
    MapRenderer* const map = MapRenderer::Current();
    return map ? map->GetUnitInstance(unit.id) : nullptr;
}

Unit& Unit::CreateUnit(const UnitData& data, TribeData::Type tribe, SkinType skin)
{
    Object& object = PrefabManager::GetPrefab(data.type(), tribe, skin)->Make(LevelManager::UnitHolder());
    Unit& unit = *object.Get<Unit>();
    unit.skinVisuals = object.Get<SkinVisualsReference>();
    MapRenderer::Current()->AddUnit(unit);
    return unit;
}

// Null also without a match or a state; each of these cases logs the error.
PlayerState* Unit::Owner() const
{
    GameState* const state = Seam<IMatchView>::Get().State();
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
    Seam<IMapControl>::Get().TryUpdateSelection(*this);
    // Moved with no attack left gives 0.4 of white. An effect replaces that hue wholly, yet the
    // outline below still goes by this flag, so an exhausted frozen unit is coloured as frozen and
    // has no outline.
    const bool isExhausted = unitState->moved && !unitState->CanAttack();
    Hue hue{{}, WHITE, isExhausted ? 0.4f : 0};
    for (const Hue& one : HUES)
        if (unitState->HasEffect(one.effect)) {
            hue = one;
            break;
        }
    SkinVisualsRenderer::SkinUnit(*skinVisuals, skinData);
    SkinVisualsRenderer::ColorizeUnit(*skinVisuals, hue.color, hue.strength);
    SkinVisualsRenderer::ShowOutline(*skinVisuals, !isExhausted && Seam<IMatchView>::Get().IsViewing(unitState->owner));
    object.SetScale({unitState->flipped ? -1.0f : 1.0f, 1});
    // Comes after the scale, because the badge copies the mirroring to cancel it: -1 times -1 is
    // 1.
    UpdateStatusDisplay();
}

void Unit::SetVisible(bool visible)
{
    spriteContainer->SetActive(visible);
    UpdateStatusDisplay();
}

void Unit::UpdateStatusDisplay()
{
    const bool isShown = GetVisible() && unitState->health != 0 && unitState->type != UnitData::Type::Scout;
    if (!isShown) {
        if (statusDisplay) statusDisplay->ReturnToPool();
        // Forgotten once returned, so that neither a later update nor OnDestroyed gives the same
        // badge back twice.
        statusDisplay = nullptr;
        return;
    }
    if (!statusDisplay) {
        statusDisplay = ObjectPool::GetPooledObject<UnitStatusDisplay>("UnitStatusDisplay");
        if (!statusDisplay) return;
        statusDisplay->object.SetParent(spriteContainer.Get());
        // Taking off the container's own offset puts the badge 0.2 above the origin of the
        // container's parent: a container at height 0.05 gets it at 0.15.
        statusDisplay->object.SetPosition(Vec2{0, 0.2f} - spriteContainer->position);
    }
    statusDisplay->object.SetScale({object.scale.x, 1}); // its numbers can be read from both sides
    statusDisplay->Show(*unitState);
    const PlayerState* const local = Seam<IMatchView>::Get().LocalPlayer();
    statusDisplay->SetDot(local && local->Id == unitState->owner &&
                          unitState->IsDetectingHiddenUnits(*Seam<IMatchView>::Get().State()));
}

void Unit::OnDestroyed()
{
    if (statusDisplay) statusDisplay->ReturnToPool();
}

bool Unit::GetVisible() const { return spriteContainer && spriteContainer->IsActiveInTree(); }

void Unit::SetOutlineColor(Color color) { SkinVisualsRenderer::SetOutlineColor(*skinVisuals, color); }

void Unit::DestroyView()
{
    if (MapRenderer* const map = MapRenderer::Current()) map->RemoveUnit(*this);
    // The tile may already hold another view, which must stay; only a link to this one is cut.
    if (tile && tile->GetUnit() == this) tile->SetUnit(nullptr);
    Seam<IMapControl>::Get().TryDeselectUnit(*this);
    WorldObject::DestroyView();
}

bool Unit::IsInvisibleForLocalPlayer() const
{
    IMatchView& match = Seam<IMatchView>::Get();
    const PlayerState* const local = match.LocalPlayer();
    return local && unitState->IsInvisible(*match.State(), local->Id);
}

bool Unit::IsInteractableByPlayer(uint8_t playerId) const
{
    const GameState* const state = Seam<IMatchView>::Get().State();
    return state && unitState->owner == playerId && UnitDataExtensions::CanPerformAnyAction(*unitState, *state);
}
