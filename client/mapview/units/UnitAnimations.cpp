// How units walk, sway and turn.

#include "base/Log.h"
#include "client/assets/audio/AudioManager.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Building.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/mapview/units/UnitLogic.h"
#include "client/ui/kit/MapExtensions.h"
#include "client/ui/kit/motion/AnimationCurves.h"
#include "client/ui/kit/motion/TweenUtils.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"

#include <numbers>

namespace {

constexpr float STEP_TIME = 0.1f;
constexpr float FOLLOWER_DELAY = 0.08f; // after which the next part of a long unit sets out
constexpr float LINK_DELAY = 0.05f;     // after which it sways
constexpr float ROCKING = 6;            // degrees
constexpr float CLOUD_DEPTH = 0.6f;     // the share of a step in which a walker shrinks into a cloud, or grows out of it

Tile* ViewAt(WorldCoordinates coordinates)
{
    return MapRenderer::Current() ? MapRenderer::Current()->GetTileInstance(coordinates) : nullptr;
}

bool IsInSight(WorldCoordinates coordinates)
{
    // A place without a view counts as out of sight.
    const Tile* const tile = ViewAt(coordinates);
    return tile && tile->IsInSight();
}

SFXTypes ChooseFootsteps(const UnitState& unit, const TileData& ground, SkinType skin)
{
    using enum UnitAbility::Type;
    using UnitDataExtensions::HasAbility;
    const UnitData& data = unit.GetUnitData();
    const TerrainData::Type terrain = ground.terrain;
    // The order decides, as the first row that holds gives the sound. A flier over water is heard
    // as MoveAir, and a Ninja skin in a forest sneaks. Ground that fits no row gives None.
    const std::pair<bool, SFXTypes> rows[] = {
        {HasAbility(data, Fly), SFXTypes::MoveAir},
        {ground.IsWater(), SFXTypes::MoveWater},
        {ground.IsWetland(), SFXTypes::MoveWetland},
        {HasAbility(unit, Skate) && terrain != TerrainData::Type::Ice, SFXTypes::MoveStop},
        {UnitDataExtensions::IsAmphibious(data) && ground.IsLand(), SFXTypes::Flap},
        {unit.HasEffect(UnitEffect::Invisible) || skin == SkinType::Ninja, SFXTypes::MoveSneak},
        {HasAbility(data, Creep), SFXTypes::Creep},
        {terrain == TerrainData::Type::Field || terrain == TerrainData::Type::Mountain, SFXTypes::MoveGrass},
        {terrain == TerrainData::Type::Forest, SFXTypes::MoveForest},
        {terrain == TerrainData::Type::Ice, SFXTypes::MoveIce},
    };
    for (const auto& [holds, sound] : rows)
        if (holds) return sound;
    return SFXTypes::None;
}

} // namespace

void Unit::Move(std::span<const WorldCoordinates> path, bool shouldAnimate, const Completion& onComplete)
{
    // A path of one tile or none is no move, and completes at once.
    if (path.size() > 1)
        MoveInternal(path, shouldAnimate, onComplete);
    else
        onComplete();
}

void Unit::MoveInternal(std::span<const WorldCoordinates> path, bool shouldAnimate, const Completion& onComplete)
{
    // Finishing an older motion can end this view. The completion is still called, so that whoever
    // waits for it can go on.
    if (!FinishMotion()) return onComplete();
    // The unit belongs to its destination from now on, even while it is still seen walking there.
    // The old tile is cleared only if no other unit has taken it over.
    if (tile && tile->GetUnit() == this) tile->SetUnit(nullptr);
    tile = ViewAt(path.front());
    if (tile) tile->SetUnit(this);
    unitLogic->HideOverHeadIcon();
    if (shouldAnimate) return AnimatePathMove(path, onComplete);
    object.SetPosition(MapExtensions::ToPosition(path.front()));
    if (tile) tile->RenderUnit();
    // RenderUnit may have ended this view, after which unitLogic must not be used; the completion
    // is due all the same.
    if (!IsGone()) unitLogic->OnMoveComplete();
    onComplete();
}

bool Unit::FinishMotion()
{
    // Only the motions that carry the unit from place to place are finished here; a sway may go
    // on.
    for (Tween* const motion : {&moveTween, &attackMoveTween, &attackReturnTween}) motion->Finish();
    return !IsGone();
}

void Unit::AnimatePathMove(std::span<const WorldCoordinates> path, const Completion& onComplete)
{
    if (!FinishMotion() || path.empty()) return onComplete();
    // The sway and the walk both work on spriteContainer, so the sway has to end first.
    swayTween.Finish();
    PlayMoveSFX(path.front());

    const auto has = [&](UnitAbility::Type ability) { return UnitDataExtensions::HasAbility(*unitState, ability); };
    const float rocking = rocks && !has(UnitAbility::Type::Fly) && !has(UnitAbility::Type::Creep) ? ROCKING : 0;
    // The path is copied, because the tween outlives the caller's span, and reversed, so that it
    // runs from start to destination.
    const auto walk = [this, rocking, way = std::vector(path.rbegin(), path.rend())](float progress) {
        const size_t last = way.size() - 1;
        const float steps = std::clamp(AnimationCurves::Get().moveUnitAnimationCurve(progress), 0.0f, 1.0f) * float(last);
        // With four tiles, last is 3. A curve value of 0.5 gives 1.5 steps: step 1, half way from
        // way[1] to way[2]. At 1 the step is capped at 2 with a share of 1, so way[3] is reached
        // without reading past the end.
        const size_t step = std::min(size_t(steps), last ? last - 1 : 0);
        ShowStep(way[step], way[std::min(step + 1, last)], steps - float(step));
        // The sine is zero at each whole step, so the unit stands upright on every tile. It leans
        // to -6 degrees after half a step and to 6 after one and a half.
        spriteContainer->SetAngle(-rocking * std::sin(steps * std::numbers::pi_v<float>));
    };
    // Puts the unit at its start right away instead of waiting for the first tick of the tween.
    walk(0);
    // One more than the number of tiles: a path of four has three steps and lasts 0.5 seconds.
    const float duration = float(path.size() + 1) * STEP_TIME;
    moveTween = Animate(*this, 0.0f, 1.0f, duration, walk, Ease::InOutSine).Then([this] { EndWalk(); });
    // The completion has its own clock. With a follower it comes after 0.08 seconds, while this
    // part is still walking, so that the next can set out close behind.
    After(*this, unitState->HasFollower() ? FOLLOWER_DELAY : duration, onComplete);
}

void Unit::ShowStep(WorldCoordinates from, WorldCoordinates to, float share)
{
    // Going from a tile in sight to one out of sight, a share of 0.7 leaves 0.3, and a scale of
    // 0.3 / 0.6 = 0.5. Up to a share of 0.4 the unit keeps its full size.
    const float inSight = Mix(float(IsInSight(from)), float(IsInSight(to)), share);
    const bool isSeen = inSight > 0 && !IsInvisibleForLocalPlayer();
    // Called only on a change, since SetVisible also updates the badge and may reset the alpha.
    if (isSeen != GetVisible()) SetVisible(isSeen);
    spriteContainer->SetScale(std::min(1.0f, inSight / CLOUD_DEPTH));
    if (from != to) FlipUnit(from, to);
    object.SetPosition(Mix(MapExtensions::ToPosition(from), MapExtensions::ToPosition(to), share));
}

void Unit::EndWalk()
{
    // A walk that ends out of sight leaves the scale at 0. Without this reset the unit would still
    // have no size when it is next shown.
    spriteContainer->SetAngle(0);
    spriteContainer->SetScale(1);
    if (tile && tile->Data()) tile->RenderUnit();
    if (IsGone()) return; // the match was ahead, and has lost it
    if (tile && UnitDataExtensions::HasAbility(*unitState, UnitAbility::Type::Tentacles))
        tile->Tentacles().AnimateShow(unitState->owner);
    unitLogic->OnMoveComplete();
}

void Unit::PlayMoveSFX(WorldCoordinates to) const
{
    // Also makes sure that ViewAt finds a tile in the next line.
    if (!IsInSight(to)) return;
    const TileData& ground = *ViewAt(to)->Data();
    const PlayerState* const owner = Owner();
    SFXTypes sound = ChooseFootsteps(*unitState, ground, owner ? owner->GetVisualSkin() : SkinType::Default);
    // In a move, tile is already the destination, as MoveInternal sets it before the walk begins,
    // so this is the building there.
    const Building* const building = tile ? tile->GetImprovement() : nullptr;
    if (building && ImprovementDataExtensions::HasAbility(building->Data(), ImprovementAbility::Type::Bridge)) {
        Log::Spam("Moving onto a bridge over {0}", ground.terrain);
        const auto has = [&](UnitAbility::Type ability) {
            return UnitDataExtensions::HasAbility(unitState->GetUnitData(), ability);
        };
        // On a bridge over water, a walker sounds as on grass; swimmers and fliers keep the sound
        // chosen above.
        if (ground.IsWater() && !has(UnitAbility::Type::Swim) && !has(UnitAbility::Type::Fly)) {
            Log::Spam("Its feet stay dry");
            sound = SFXTypes::MoveGrass;
        }
    }
    AudioManager::PlaySFXAtTile(sound, to);
}

void Unit::Sway()
{
    if (!swayTween.IsRunning()) swayTween = TweenUtils::Sway(*spriteContainer);
}

void Unit::SwayLinked(bool up)
{
    // An id of 0 means that there is no further part, which ends the chain. Each part passes the
    // sway on after 0.05 seconds, so the second one away starts after 0.1.
    const uint32_t id = up ? unitState->leader : unitState->follower;
    const GameState* const match = Seam<IMatchView>::Get().State();
    const UnitState* const linked = id && match ? match->TryGetUnit(id) : nullptr;
    if (!linked || linked->coordinates == unitState->coordinates) return;
    Tile* const there = ViewAt(linked->coordinates);
    if (!there || !there->GetUnit()) return;
    // The timer hangs on the tile, and the unit is looked up again when it fires, because it may
    // have left or been replaced by then.
    After(*there, LINK_DELAY, [there, up] {
        Unit* const next = there->GetUnit();
        if (!next || !next->State()) return;
        next->Sway();
        next->SwayLinked(up);
    });
}

void Unit::FlipUnit(WorldCoordinates from, WorldCoordinates to)
{
    using enum GridDirection;
    const GridDirection way = WorldCoordinates::GetDirection(from, to);
    // Four directions mirror the pictures and all other results leave them as they are, so each
    // step of a bent path can turn the unit.
    SetFlipped(way == SW || way == W || way == NW || way == N);
}

void Unit::SetFlipped(bool flipped)
{
    // The state is written even for a part with a leader, though its picture is not mirrored.
    unitState->flipped = flipped;
    if (unitState->HasLeader()) return; // the parts of a long unit all look the same way
    object.SetScale({flipped ? -1.0f : 1.0f, object.scale.y});
    // The badge hangs below the mirrored object, and mirroring it again cancels that out: -1 times
    // -1 is 1.
    if (statusDisplay) statusDisplay->object.SetScale(object.scale); // its numbers can be read from both sides
}
