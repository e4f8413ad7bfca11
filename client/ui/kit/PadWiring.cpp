/*
 * Decides where the focus goes from each control. SetExplicitNavigation collects the controls
 * below a parent, ScoreOf rates each as a target in four directions, and SelectBestScores turns
 * the ratings into neighbours. Rows of lists are wired by hand instead, through their main and
 * accessory controls. The result is a snapshot: after controls move, appear or vanish, it has to
 * be made again.
 */
#include "client/ui/kit/PadWiring.h"

#include "client/ui/lists/IListCellNavigation.h"
#include "stage/canvas/Box.h"

#include <array>

namespace {

// The index here is also the row in WiringScores, so both need the same length. On equal scores
// the earlier direction is settled first.
constexpr std::pair<FocusDirection, Vec2> WIRED_WAYS[] = {{FocusDirection::Left, {-1, 0}},
                                                          {FocusDirection::Up, {0, 1}},
                                                          {FocusDirection::Right, {1, 0}},
                                                          {FocusDirection::Down, {0, -1}}};

/// For each direction, how well each candidate lies there.
using WiringScores = std::array<std::vector<float>, 4>;

float DotOf(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }

struct Apart {
    float forward, squared;
};

// Measures from a point on the edge to a rectangle. If its lower left and upper right corners lie
// on different sides of the ray, only the way forward counts; otherwise the nearest corner does.
// Going up, a rectangle from (-5, 10) to (5, 20) has forward 10 and squared 100, one from (10, 10)
// to (20, 20) has 10 and 200.
Apart FromEdge(Vec2 edge, Vec2 way, const Rect& to)
{
    const Vec2 a = to.LowerLeft() - edge, b = to.UpperRight() - edge;
    const auto side = [way](Vec2 p) { return way.y * p.x - way.x * p.y >= 0; };
    Apart apart{std::min(DotOf(way, a), DotOf(way, b)), INFINITY};
    if (side(a) != side(b)) return {apart.forward, apart.forward * apart.forward}; // it lies straight ahead
    for (const Vec2 corner : {a, b, Vec2{a.x, b.y}, Vec2{b.x, a.y}})
        apart = {std::min(apart.forward, DotOf(way, corner)), std::min(apart.squared, DotOf(corner, corner))};
    return apart;
}

float ScoreOf(const Box& from, Vec2 way, const Rect& to, bool useCenter, float distanceWeight)
{
    const Rect own = from.World();
    if (way.x != 0 && !LiesBeside(own, to)) return 0;
    const Vec2 between = to.Center() - own.Center();
    Apart apart{DotOf(way, between), DotOf(between, between)};
    // Boxes that touch are compared by their middles even without useCenter, as there is no gap
    // between them to measure.
    if (!useCenter && !own.Touches(to)) {
        const Matrix& world = from.object.World();
        // The direction is turned into the box's own space to find the point on its edge, and that
        // point is brought back into the world.
        apart = FromEdge(world * UIUtils::GetPointOnRectEdge(from, world.Inverse().Turn(way)), way, to);
    }
    // What lies behind or level scores 0 and is never chosen. Between middles, a weight of 0.5
    // gives the cosine of the angle, whatever the distance; at 1, a target straight ahead and
    // twice as far scores half.
    return apart.forward > 0.001f ? apart.forward / std::pow(std::max(apart.squared, 1e-6f), distanceWeight) : 0;
}

/// The clearest direction is decided first, and whoever is chosen counts half for the others.
void SelectBestScores(const std::vector<Control*>& candidates, WiringScores& scores, Neighbours& neighbours)
{
    for (const auto& [direction, way] : WIRED_WAYS) neighbours.Set(direction, nullptr);
    for (size_t round = 0; round < scores.size(); ++round) {
        const auto best =
            std::ranges::max_element(scores, {}, [](const std::vector<float>& row) { return std::ranges::max(row); });
        const auto chosen = size_t(std::ranges::max_element(*best) - best->begin());
        // Nothing is left in any open direction; those keep the null from above.
        if ((*best)[chosen] <= 0) return;
        neighbours.Set(WIRED_WAYS[best - scores.begin()].first, candidates[chosen]);
        std::ranges::fill(*best, 0.0f);
        for (std::vector<float>& row : scores) row[chosen] /= 2;
    }
}

void WireCell(IListCellNavigation& cell, FocusDirection direction, Control* mainTarget, Control* accessoryTarget)
{
    // The main control comes second, so its target stands if both are the same control.
    if (Control* const accessory = cell.GetAccessorySelectable()) accessory->neighbours.Set(direction, accessoryTarget);
    if (Control* const main = cell.GetMainSelectable()) main->neighbours.Set(direction, mainTarget);
}

} // namespace

void UIUtils::SetExplicitNavigation(const Object& parent, bool useCenter, float distanceWeight)
{
    std::vector<Control*> controls = parent.Below<Control>();
    // These are neither wired nor reached. One that is merely not interactive stays in the list:
    // it gets neighbours but is nobody's target.
    std::erase_if(controls,
                  [](const Control* c) { return c->neighbours.way == Way::Nowhere || !c->IsEnabled() || !c->object.Get<Box>(); });
    std::vector<Rect> places;
    for (const Control* const control : controls) { // a little smaller, so that the cells of a grid lie ahead of each other
        constexpr Vec2 HAIR{0.25f, 0.25f};
        const Rect place = control->object.Get<Box>()->World();
        places.push_back(Rect::Between(place.LowerLeft() + HAIR, place.UpperRight() - HAIR));
    }

    WiringScores scores;
    for (Control* const control : controls) {
        const Box& box = *control->object.Get<Box>();
        for (size_t row = 0; row < scores.size(); ++row) {
            scores[row].assign(controls.size(), 0);
            for (size_t i = 0; i < controls.size(); ++i)
                if (controls[i] != control && controls[i]->interactive)
                    scores[row][i] = ScoreOf(box, WIRED_WAYS[row].second, places[i], useCenter, distanceWeight);
        }
        control->neighbours.wraps = false;
        SelectBestScores(controls, scores, control->neighbours);
    }
}

void UIUtils::SetSelectOnLeft(Control& control, Control* target) { control.neighbours.Set(FocusDirection::Left, target); }
void UIUtils::SetSelectOnUp(Control& control, Control* target) { control.neighbours.Set(FocusDirection::Up, target); }
void UIUtils::SetSelectOnRight(Control& control, Control* target) { control.neighbours.Set(FocusDirection::Right, target); }
void UIUtils::SetSelectOnDown(Control& control, Control* target) { control.neighbours.Set(FocusDirection::Down, target); }

void UIUtils::UpdateInternalNavigation(IListCellNavigation& cell)
{
    Control *const main = cell.GetMainSelectable(), *const accessory = cell.GetAccessorySelectable();
    if (!main) return;
    // A lone main control loses both its left and right neighbour. With two, only the way between
    // them is set, and the outer sides keep what they had.
    const bool isAlone = !accessory || accessory == main;
    SetSelectOnLeft(isAlone ? *main : *accessory, isAlone ? nullptr : main);
    SetSelectOnRight(*main, isAlone ? nullptr : accessory);
}

void UIUtils::SetSelectOnUp(IListCellNavigation& cell, Control* mainTarget, Control* accessoryTarget)
{
    WireCell(cell, FocusDirection::Up, mainTarget, accessoryTarget);
}

void UIUtils::SetSelectOnDown(IListCellNavigation& cell, Control* mainTarget, Control* accessoryTarget)
{
    WireCell(cell, FocusDirection::Down, mainTarget, accessoryTarget);
}

Vec2 UIUtils::GetPointOnRectEdge(const Box& box, Vec2 direction)
{
    // Stretches the direction until its longer part reaches the edge: (2, 1) in a box of 100 by 40
    // ends 50 across and 10 up from the middle. A zero direction gives the middle itself.
    const float longer = std::max(std::abs(direction.x), std::abs(direction.y));
    return box.Local().Center() + (longer > 0 ? direction / longer : direction) * box.Local().Size() / 2;
}
