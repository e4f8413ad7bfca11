/*
 * Builds the tile and object motions from one height tween, adding sparkles, foam and shine where
 * a tile grows or appears. CacheRoughTweens fills the named store of RoughEase, from which
 * GetRoughEase draws at random; AnimateGrow uses a plain curve while that store is empty.
 */
#include "client/ui/kit/motion/TweenUtils.h"

#include "base/Format.h"
#include "client/mapview/tiles/Tile.h"
#include "client/ui/kit/MapExtensions.h"
#include "client/ui/kit/motion/RoughEase.h"
#include "logic/model/map/TileData.h"
#include "stage/system/Chance.h"

namespace {

std::string RoughName(int index) { return Format("rough_{0}", index); }

/// Only up or down: others may move it sideways meanwhile.
Tween MoveToHeight(Object& object, float y, float seconds, Ease ease = Ease::OutQuad)
{
    return MakeTween(object, seconds, std::move(ease), [&object, y] {
        // The starting height is read when this outer function is called, not when the tween is
        // made. A later step in a sequence can so begin where the one before it ended.
        return [&object, y, from = object.position.y](float share) {
            object.SetPosition({object.position.x, Mix(from, y, share)});
        };
    });
}

/// The match is lent for the length of one drawing, and comes back as it was.
void RenderAsOwnedBy(Tile& tile, uint8_t playerId)
{
    auto* const data = const_cast<TileData*>(tile.Data());
    if (!data) return;
    // The token needs a name to live until the drawing is done; it then puts the former owner
    // back.
    const Token giveBack([data, owner = std::exchange(data->owner, playerId)] { data->owner = owner; });
    tile.Render();
}

} // namespace

void TweenUtils::CacheRoughTweens()
{
    // Names that are already known are not made again, so a second call changes nothing.
    for (int i = 0; i < roughCashCount; ++i)
        RoughEase::Create({.strength = 1.5f, .points = 100, .restrictMinAndMax = true}, RoughName(i));
}

std::optional<Ease> TweenUtils::GetRoughEase() { return RoughEase::ByName(RoughName(Chance::Below(roughCashCount))); }

Sequence TweenUtils::Sway(Object& object, float delay)
{
    // The height is noted before anything moves, as the spring must return to it: from 1 it dips
    // to 0.95 and comes back to 1.
    const float y = object.position.y;
    Sequence sway(object);
    sway.Append(MoveToHeight(object, y - 0.05f, 0.1f).After(delay)).Append(MoveToHeight(object, y, 0.5f, Ease::OutElastic));
    return sway;
}

Tween TweenUtils::AnimateGrow(Tile& tile, Completion onLevelUp, Completion onComplete)
{
    return MoveToHeight(tile.object, tile.object.position.y - 0.1f, 0.5f, GetRoughEase().value_or(Ease::OutQuad))
        .After(0.3f)
        .Then([tile = Ref<Tile>(tile), onLevelUp, onComplete] {
            // This callback runs first and may remove the tile, so the reference is checked only
            // afterwards.
            onLevelUp();
            if (tile) GrowAnimComplete(*tile, onComplete);
        });
}

void TweenUtils::GrowAnimComplete(Tile& tile, Completion onComplete)
{
    // The goal is computed from the coordinates, not from the present height, so nothing remains
    // of the sinking.
    MoveTo(tile.object, MapExtensions::ToPosition(tile.Coordinates()), 0.2f, Ease::OutElastic).Then(std::move(onComplete));
    tile.SpawnSparkles(1);
}

Tween TweenUtils::AnimateLostCity(Tile& tile, uint8_t playerId, Completion onComplete)
{
    RenderAsOwnedBy(tile, playerId);
    // A sway still running would write the same height as the rise below.
    tile.KillSway();
    tile.SpawnShine(2);
    tile.SpawnSparkles(1);
    tile.SpawnFoam(2);
    const Vec2 place = MapExtensions::ToPosition(tile.Coordinates());
    // The tile is lowered at once, since the rise itself waits for 0.3 seconds.
    tile.object.SetPosition(place - Vec2{0, 0.3f});
    return MoveToHeight(tile.object, place.y, 2, Ease::InOutSine).After(0.3f).Then(std::move(onComplete));
}
