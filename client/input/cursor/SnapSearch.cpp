/*
 * Chooses what the pad's cursor goes to, either ahead in a direction or nearest to a point. Both
 * searches gather controls from the graphics of all canvases, give each a metric in which lower is
 * better, and let BestClickable drop those that a click at their middle would not reach. In
 * InDirection a tile competes with the controls by metric; in Nearest the tile under the point
 * wins outright. The candidate list is shared between calls, so one search has to finish before
 * the next begins.
 */
#include "client/input/cursor/SnapSearch.h"

#include "client/core/seams/IMapScreen.h"
#include "client/core/seams/Seam.h"
#include "client/input/cursor/Outline.h"
#include "client/input/cursor/SnapMarkers.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/ui/buttons/UIButtonBase.h"
#include "client/ui/kit/MapExtensions.h"
#include "client/ui/kit/scrolling/ScrollRectHighlightHelper.h"
#include "client/ui/screens/UINavigationManager.h"
#include "logic/model/map/TileData.h"
#include "stage/canvas/Canvas.h"
#include "stage/canvas/Graphic.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/canvas/controls/Slider.h"
#include "stage/canvas/controls/TextField.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Window.h"

namespace {

constexpr float NOWHERE = std::numeric_limits<float>::infinity();

/// Left on an object whose snap target has been found. A copy of the object has to find its own.
class CachedOmnicursorSnapTarget : public Kind<CachedOmnicursorSnapTarget> {
public:
    // Unset means not searched yet; a set but null reference means searched with nothing found,
    // which saves the walk as well.
    std::optional<Ref<Box>> cachedSnapTarget;
};

/// Whatever lies further to the side than an angle is not ahead. Up to a share of 180 degrees, all angles are equally good.
struct Cone {
    float degrees, straight;

    // The distance is weighted by the angle's share of 180 degrees, but by no less than straight.
    // In CONTROL_CONE 100 pixels at 10 degrees give 100 * 0.1 = 10, at 27 degrees 100 * 0.15 = 15,
    // and from 30 degrees on NOWHERE. In TILE_CONE 100 pixels straight ahead give 7, so a tile
    // beats a control at the same distance.
    float Metric(Vec2 direction, Vec2 way) const
    {
        const float across = direction.x * way.y - direction.y * way.x, along = direction.x * way.x + direction.y * way.y;
        const float angle = way == Vec2() ? 0 : Vec2{along, std::abs(across)}.Angle();
        return angle < degrees ? way.Length() * std::max(angle / 180, straight) : NOWHERE;
    }
};
constexpr Cone CONTROL_CONE{30, 0.1f}, TILE_CONE{40, 0.07f};

bool IsExcluded(const Object& object, std::span<const Ref<Object>> excluded)
{
    return std::ranges::any_of(excluded, [&](const Ref<Object>& other) { return other == &object; });
}

// ---- Controls

struct UICandidate {
    Box* ButtonTransform = nullptr;
    float DistanceMetric = NOWHERE;
    int layer = 0; // from the back to the front, over all canvases
};

// Has to count as CollectCandidates does, since BestClickable compares the two numbers. With 40
// graphics in the canvases behind its own, a graphic at depth 3 gets 43.
int LayerOf(const Graphic& graphic)
{
    const Canvas* const own = graphic.object.Above<Canvas>();
    int behind = 0;
    for (const Canvas* const canvas : Canvas::All()) {
        if (canvas == own) break;
        behind += int(canvas->Graphics().size());
    }
    return behind + graphic.Depth();
}

/// Good until the next call.
template<class M> std::vector<UICandidate>& CollectCandidates(const M& metricOf)
{
    static std::vector<UICandidate> candidates;
    candidates.clear();
    const Object* const scope = UINavigationManager::FrontScope();
    int layer = 0;
    for (const Canvas* const canvas : Canvas::All())
        for (const Graphic* const graphic : canvas->Graphics()) {
            // Graphics that are skipped below count too, or the numbers would drift from those of
            // LayerOf.
            ++layer;
            Box* const target =
                graphic->CanBeHit() && !graphic->IsClipped() ? SnapSearch::FindSnapTarget(graphic->object) : nullptr;
            const bool isInFront = target && (!scope || target->object.IsBelow(*scope));
            const float metric = isInFront ? metricOf(*target) : NOWHERE;
            // A control with several graphics is entered once for each; BestClickable drops them
            // together.
            if (metric < NOWHERE) candidates.push_back({target, metric, layer - 1});
        }
    return candidates;
}

/// Of a switch, its whole row.
const Box& PlaceOf(const Box& target)
{
    const Control* const control = target.object.Above<Control>();
    return control && control->row ? *control->row : target;
}

/// The middle of what its list shows of it: a row that only looks over the edge is found, and scrolled in when the cursor rests.
Vec2 SeenMiddle(const Box& target)
{
    const Scroller* const list = target.object.Above<Scroller>();
    const bool glides = list && list->object.Get<ScrollRectHighlightHelper>();
    // A row 100 high of which 30 show is aimed at in the middle of those 30. Outside such a list,
    // or with nothing in sight, the middle of the whole box is used.
    const Rect seen = glides ? target.World().Common(list->object.Get<Box>()->World()) : Rect();
    return (seen.IsEmpty() ? target.World() : seen).Center();
}

/// The best one that a click at its middle would reach. What covers one usually covers many, as a veil does; those are not tested.
UICandidate BestClickable(std::vector<UICandidate>& candidates)
{
    // Each round removes at least the candidate it tested. When the tests or the candidates run
    // out, the empty result carries NOWHERE and loses to any tile within the cone.
    for (int tests = 0; tests < SnapSearch::MAX_CLICKABLE_TESTS && !candidates.empty(); ++tests) {
        const UICandidate best = *std::ranges::min_element(candidates, {}, &UICandidate::DistanceMetric);
        const Graphic* const hit = Canvas::HitAt(SeenMiddle(*best.ButtonTransform));
        const Box* const reached = hit ? SnapSearch::FindSnapTarget(hit->object) : nullptr;
        if (reached == best.ButtonTransform) return best;
        // With nothing hit, -1 lies behind every layer, so the test below stops before it would
        // use a null hit.
        const int cover = hit ? LayerOf(*hit) : -1;
        std::erase_if(candidates, [&](const UICandidate& other) {
            if (other.ButtonTransform == best.ButtonTransform) return true;
            // What lies behind the cover and has its middle under it would fail the same test. The
            // target to which the cover itself belongs stays, as it may be the next best.
            return other.layer < cover && other.ButtonTransform != reached && hit->Hits(SeenMiddle(*other.ButtonTransform));
        });
    }
    return {};
}

// ---- Tiles

Vec2 ScreenPoint(const Tile& tile) { return Camera::Main()->ToScreen(tile.Position()); }
WorldCoordinates CoordinatesAt(Vec2 screen) { return MapExtensions::ToWorldCoordinates(Camera::Main()->ToWorld(screen)); }

/// Only when the place lies well within it.
Tile* TileRightAt(Vec2 screen)
{
    constexpr Vec2 INNER{0.33677f, 0.2016f};
    Tile* const tile = MapRenderer::Current()->GetTileInstance(CoordinatesAt(screen));
    if (!tile) return nullptr;
    const Rect inner = Rect::Between(tile->Position() - INNER, tile->Position() + INNER);
    return inner.Contains(Camera::Main()->ToWorld(screen)) && SnapSearch::IsClickable(*tile) ? tile : nullptr;
}

std::pair<Tile*, float> TileAhead(Vec2 origin, Vec2 direction, std::span<const Ref<Object>> excluded)
{
    // Well within a tile the cone is not asked, and a tenth of the distance counts: 30 pixels from
    // its middle give 3.
    if (Tile* const tile = TileRightAt(origin); tile && !IsExcluded(tile->object, excluded))
        return {tile, 0.1f * (ScreenPoint(*tile) - origin).Length()};
    std::pair<Tile*, float> best{nullptr, NOWHERE};
    const WorldCoordinates middle = CoordinatesAt(origin);
    for (int x = -1; x <= 1; ++x)
        for (int y = -1; y <= 1; ++y) {
            Tile* const tile = MapRenderer::Current()->GetTileInstance({middle.x + x, middle.y + y});
            if (!tile || IsExcluded(tile->object, excluded)) continue;
            const float metric = TILE_CONE.Metric(direction, ScreenPoint(*tile) - origin);
            // The cheap comparison comes first, so the interface is searched only for a tile that
            // would take the lead.
            if (metric < best.second && SnapSearch::IsOnScreen(*tile) && SnapSearch::IsClickable(*tile)) best = {tile, metric};
        }
    return best;
}

Box* OwnSnapTarget(const Object& object)
{
    // The marker is asked before the slider: a marked slider is settled on as a whole, an unmarked
    // one at its handle.
    if (object.Get<UIButtonBase>() || object.Get<CustomOmnicursorSnapTarget>()) return object.Get<Box>();
    if (const Slider* const slider = object.Get<Slider>()) return slider->handle.Get();
    return object.Get<TextField>() ? object.Get<Box>() : nullptr;
}

} // namespace

Box* SnapSearch::FindSnapTarget(Object& hit)
{
    CachedOmnicursorSnapTarget* const cache = hit.Get<CachedOmnicursorSnapTarget>();
    if (cache && cache->cachedSnapTarget) return cache->cachedSnapTarget->Get();
    Box* target = nullptr;
    bool mayChange = false;
    // An ignoring object is only passed over; a parent above it can still be the target.
    for (const Object* at = &hit; at && !target; at = at->Parent()) {
        const IgnoredByOmnicursorRaycast* const marker = at->Get<IgnoredByOmnicursorRaycast>();
        mayChange |= marker != nullptr;
        if (!marker || !marker->ignore) target = OwnSnapTarget(*at);
    }
    // A marker met on the way can change its ignore later, so nothing is stored then and the next
    // call walks again.
    if (!mayChange) (cache ? *cache : hit.Add<CachedOmnicursorSnapTarget>()).cachedSnapTarget.emplace(target);
    return target;
}

SnapSearch::Found SnapSearch::InDirection(Vec2 origin, Vec2 direction, std::span<const Ref<Object>> excluded, bool withTiles)
{
    direction = direction.Unit();
    const UICandidate control = BestClickable(CollectCandidates([&](const Box& target) {
        if (IsExcluded(target.object, excluded)) return NOWHERE;
        // Measured to the outline and not to the middle, so a wide control counts from the side
        // that faces the cursor.
        return CONTROL_CONE.Metric(direction, ClosestOutlinePoint(PlaceOf(target).Corners(), origin, direction) - origin);
    }));
    // On equal metrics the control wins; with NOWHERE on both sides neither is set.
    if (withTiles)
        if (const auto [tile, metric] = TileAhead(origin, direction, excluded); metric < control.DistanceMetric)
            return {nullptr, tile};
    return {control.ButtonTransform, nullptr};
}

SnapSearch::Found SnapSearch::Nearest(Vec2 origin, bool withTiles)
{
    if (Tile* const tile = withTiles ? TileRightAt(origin) : nullptr) return {nullptr, tile};
    const auto distance = [&](const Box& target) { // a click follows where it settles, so the middle has to be in sight
        const Scroller* const list = target.object.Above<Scroller>();
        const Vec2 middle = target.World().Center();
        return list && !list->object.Get<Box>()->World().Contains(middle) ? NOWHERE : (middle - origin).Length();
    };
    return {BestClickable(CollectCandidates(distance)).ButtonTransform, nullptr};
}

Vec2 SnapSearch::RaisedPoint(const Tile& tile)
{
    using enum TerrainData::Type;
    const TileData* const data = tile.Data();
    const TerrainData::Type terrain = data ? data->terrain : None;
    const bool isLand = terrain == Field || terrain == Mountain || terrain == Forest || terrain == Ice;
    return Camera::Main()->ToScreen(tile.Position() + Vec2{0, isLand ? 0.08f : 0});
}

bool SnapSearch::IsOnScreen(const Tile& tile) { return Rect::Between({}, Window::Size()).Contains(ScreenPoint(tile)); }

bool SnapSearch::IsCoveredByHud(const Tile& tile) { return Seam<IMapScreen>::Get().Covers(ScreenPoint(tile)); }

bool SnapSearch::IsUnderResources(const Tile& tile)
{
    const Vec2 place = ScreenPoint(tile), window = Window::Size();
    const float across = place.x / window.x;
    // Heights grow upwards here: with a tenth covered in this column, a window 1000 high gives 900
    // and above.
    return place.y >= (1 - Seam<IMapScreen>::Get().CoveredTopBetween(across, across)) * window.y;
}

bool SnapSearch::IsClickable(const Tile& tile)
{
    if (IsCoveredByHud(tile)) return false;
    // A graphic need not belong to a button to be in the way. The marker is looked for on its own
    // object alone, not on the parents as in FindSnapTarget.
    return !Canvas::HitAt(ScreenPoint(tile), [](const Graphic& graphic) {
        const IgnoredByOmnicursorRaycast* const marker = graphic.object.Get<IgnoredByOmnicursorRaycast>();
        return !marker || !marker->ignore;
    });
}
