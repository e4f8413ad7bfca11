/*
 * Turns offsets between tiles into one of eight directions and back, and lists the places around a
 * centre. One table of steps, indexed by the number of the direction, serves both ways, so
 * ToDirection and ToCoordinates undo each other for the eight directions. Offsets that are no
 * single step are scored against the same table to find the closest direction.
 */
#include "logic/model/map/WorldCoordinates.h"

#include "base/Format.h"
#include "base/SubtractiveRandom.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

// The index is cast to GridDirection and back, so the order here has to follow the numbers of that
// enumeration.
constexpr std::array<WorldCoordinates, GridDirections::COUNT> STEPS{{
    {-1, -1}, // SW
    {-1, 0},  // W
    {-1, 1},  // NW
    {0, 1},   // N
    {1, 1},   // NE
    {1, 0},   // E
    {1, -1},  // SE
    {0, -1},  // S
}};

} // namespace

float WorldCoordinates::Magnitude() const { return static_cast<float>(std::sqrt(static_cast<double>(SqrMagnitude()))); }

GridDirection WorldCoordinates::ToDirection(WorldCoordinates offset)
{
    const auto step = std::find(STEPS.begin(), STEPS.end(), offset);
    return static_cast<GridDirection>(step - STEPS.begin()); // one past the last is NONE
}

GridDirection WorldCoordinates::GetDirectionFromDistanceVector(WorldCoordinates vector)
{
    // The weights are to each other as 1 to the length of a diagonal step, so the scores compare as projections do.
    constexpr int32_t STRAIGHT = 1393;
    constexpr int32_t DIAGONAL = 985;
    // The comparison is strict and starts at 0, so a zero vector keeps SW. For (2,1), NE scores 3
    // * 985 = 2955 and E 2 * 1393 = 2786, so NE wins; for (5,2), E wins with 6965 against 6895.
    // Components below a million keep the scores within int32_t.
    int32_t best = 0;
    GridDirection result = GridDirection::SW;
    for (int32_t d = 0; d < GridDirections::COUNT; ++d) {
        const WorldCoordinates step = STEPS[d];
        const int32_t score = (vector.x * step.x + vector.y * step.y) * (step.SqrMagnitude() == 1 ? STRAIGHT : DIAGONAL);
        if (score > best) {
            best = score;
            result = static_cast<GridDirection>(d);
        }
    }
    return result;
}

GridDirection WorldCoordinates::GetDirection(WorldCoordinates from, WorldCoordinates to)
{
    // Neighbours and the tile itself need the exact lookup, since the scoring would answer SW for
    // a zero offset instead of NONE.
    return MapDataExtensions::ChebyshevDistance(from, to) > 1 ? GetDirectionFromDistanceVector(to - from)
                                                              : ToDirection(to - from);
}

std::vector<WorldCoordinates> WorldCoordinates::GetArea(WorldCoordinates center, int32_t radius, bool allowDiagonal,
                                                        bool includeCenter)
{
    std::vector<WorldCoordinates> area;
    GetAreaPreallocated(area, center, radius, allowDiagonal, includeCenter);
    return area;
}

void WorldCoordinates::GetAreaPreallocated(std::vector<WorldCoordinates>& list, WorldCoordinates center, int32_t radius,
                                           bool allowDiagonal, bool includeCenter)
{
    // Clearing keeps the capacity, so a caller can reuse one list for many calls. A negative
    // radius leaves it empty.
    list.clear();
    for (int32_t y = center.y - radius; y <= center.y + radius; ++y)
        for (int32_t x = center.x - radius; x <= center.x + radius; ++x) {
            if (!includeCenter && WorldCoordinates(x, y) == center) continue;
            if (allowDiagonal || x == center.x || y == center.y) list.emplace_back(x, y);
        }
}

std::string WorldCoordinates::ToString() const { return Format("({0},{1})", x, y); }

GridDirection GridDirections::Average(GridDirection a, GridDirection b)
{
    const WorldCoordinates sum = ToCoordinates(a) + ToCoordinates(b);
    // Opposite directions cancel out, and the answer is then a quarter turn on from a: N (3) and S
    // (7) give 5, which is E. The order of the arguments therefore matters in this case.
    if (sum == WorldCoordinates()) return FromNumber(static_cast<int32_t>(a) + COUNT / 4);
    return WorldCoordinates::GetDirectionFromDistanceVector(sum);
}

WorldCoordinates GridDirections::ToCoordinates(GridDirection direction)
{
    const auto number = static_cast<size_t>(direction);
    // NONE lies past the table and becomes (0,0), a step that goes nowhere.
    return number < STEPS.size() ? STEPS[number] : WorldCoordinates();
}

WorldCoordinates GridDirections::ToCoordinates(GridDirectionFlag directions)
{
    using enum GridDirectionFlag;
    const auto holds = [&](GridDirectionFlag any) { return (directions & any) != None; };
    // Each axis is decided by itself, so N and E together give (1,1), just as NE alone does. Where
    // flags contradict each other, east wins over west and north over south.
    return {holds(NE | E | SE) ? 1 : holds(SW | W | NW) ? -1 : 0, holds(NW | N | NE) ? 1 : holds(SE | S | SW) ? -1 : 0};
}

std::array<GridDirection, GridDirections::COUNT> GridDirections::FanFrom(GridDirection first)
{
    // The turns go outwards from the first direction, to both sides in turn, and end with the
    // opposite one. From N (3) the numbers are 3, 2, 4, 1, 5, 0, 6 and -1, so this relies on
    // FromNumber to wrap around.
    constexpr int32_t TURNS[COUNT] = {0, -1, 1, -2, 2, -3, 3, -4};
    std::array<GridDirection, COUNT> fan;
    for (size_t i = 0; i < fan.size(); ++i) fan[i] = FromNumber(static_cast<int32_t>(first) + TURNS[i]);
    return fan;
}

// The range includes COUNT, which is NONE, so a caller has to cope with no direction.
GridDirection GridDirections::Random() { return static_cast<GridDirection>(SubtractiveRandom().Next(0, COUNT + 1)); }
