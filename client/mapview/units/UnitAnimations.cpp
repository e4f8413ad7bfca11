// How units move. So far they jump: the end stands at once, and whoever waits for it goes on.

#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/mapview/units/UnitLogic.h"
#include "client/ui/kit/MapExtensions.h"
#include "logic/queries/UnitDataExtensions.h"

void Unit::Move(std::span<const WorldCoordinates> path, bool shouldAnimate, const Completion& onComplete)
{
    if (path.size() < 2) return onComplete();
    if (tile && tile->GetUnit() == this) tile->SetUnit(nullptr);
    tile = MapRenderer::Current()->GetTileInstance(path.front());
    if (tile) tile->SetUnit(this);
    unitLogic->HideOverHeadIcon();
    if (shouldAnimate) return AnimatePathMove(path, onComplete);
    if (tile) tile->RenderUnit();
    unitLogic->OnMoveComplete();
    onComplete();
}

void Unit::AnimatePathMove(std::span<const WorldCoordinates> path, const Completion& onComplete)
{
    if (path.size() > 1) {
        const Tile* const there = MapRenderer::Current()->GetTileInstance(path[0]);
        if (there && !GetVisible() && !there->IsHidden() && !IsInvisibleForLocalPlayer()) SetVisible(true);
        FlipUnit(path[1], path[0]);
        object.SetPosition(MapExtensions::ToPosition(path[0]));
    }
    if (tile) tile->RenderUnit();
    unitLogic->OnMoveComplete();
    onComplete();
}

void Unit::Attack(WorldCoordinates target, bool moveToTarget, const Completion& onComplete)
{
    const Tile* const there = MapRenderer::Current()->GetTileInstance(target);
    if (Unit* const enemy = there ? there->GetUnit() : nullptr) enemy->SetFlipped(enemy->unitState->flipped);
    SetFlipped(unitState->flipped);
    if (there && UnitDataExtensions::GetRange(unitState->GetUnitData()) < 2)
        AnimateMeleeAttackMovement(*there, moveToTarget, onComplete);
    else
        onComplete();
}

void Unit::AnimateMeleeAttackMovement(const Tile& target, bool moveToTarget, const Completion& onComplete)
{
    if (moveToTarget) object.SetPosition(MapExtensions::ToPosition(target.Coordinates()));
    onComplete();
}

void Unit::FlipUnit(WorldCoordinates from, WorldCoordinates to)
{
    using enum GridDirection;
    const GridDirection way = WorldCoordinates::GetDirection(from, to);
    SetFlipped(way == SW || way == W || way == NW || way == N);
}

void Unit::SetFlipped(bool flipped)
{
    unitState->flipped = flipped;
    if (unitState->HasLeader()) return; // the parts of a long unit all look the same way
    object.SetScale({flipped ? -1.0f : 1.0f, object.scale.y});
    if (statusDisplay) statusDisplay->object.SetScale(object.scale); // its numbers can be read from both sides
}
