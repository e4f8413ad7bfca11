/*
 * Makes a way of cubic pieces and lets one walk it at an even pace. StartAt builds the pieces and
 * samples them into places and the distances walked up to them; At searches these distances, so
 * StartAt must come first.
 */
#include "stage/motion/Path.h"

#include <stdexcept>

namespace {

constexpr size_t STEPS = 32; // of each piece

struct Piece {
    Vec2 start, first, second, end;

    Vec2 At(float t) const
    {
        const float back = 1 - t;
        return start * (back * back * back) + first * (3 * back * back * t) + second * (3 * back * t * t) + end * (t * t * t);
    }
};

} // namespace

Path Path::Through(std::vector<Vec2> points) { return {std::move(points), false}; }

Path Path::Bezier(std::vector<Vec2> points)
{
    if (points.size() % 3 != 0) throw std::invalid_argument("Each Bézier piece has an end and two handles");
    return {std::move(points), true};
}

void Path::StartAt(Vec2 start)
{
    std::vector<Piece> pieces;
    if (isBezier) {
        // A triple holds the end first, then the two handles; it begins where the one before
        // ended.
        for (size_t i = 0; i < points.size(); i += 3)
            pieces.push_back({i > 0 ? points[i - 3] : start, points[i + 1], points[i + 2], points[i]});
    } else {
        std::vector<Vec2> all{start};
        // Equal neighbours are dropped, for between them there is no direction.
        for (const Vec2 point : points)
            if (point != all.back()) all.push_back(point);
        const auto direction = [&](size_t i) { // the nearer neighbour counts more, so that the way makes no loops
            const Vec2 before = i > 0 ? all[i] - all[i - 1] : all[i + 1] - all[i];
            const Vec2 behind = i + 1 < all.size() ? all[i + 1] - all[i] : before;
            // With lengths 1 before and 3 behind, the share is 0.25, so the direction before
            // counts three quarters.
            return Mix(before.Unit(), behind.Unit(), before.Length() / (before.Length() + behind.Length()));
        };
        for (size_t i = 0; i + 1 < all.size(); ++i) {
            // A third makes a straight piece run evenly.
            const float handle = (all[i + 1] - all[i]).Length() / 3;
            pieces.push_back({all[i], all[i] + direction(i) * handle, all[i + 1] - direction(i + 1) * handle, all[i + 1]});
        }
    }
    places = {pieces.empty() ? start : pieces[0].start};
    distances = {0};
    for (const Piece& piece : pieces)
        for (size_t step = 1; step <= STEPS; ++step) {
            const Vec2 place = piece.At(static_cast<float>(step) / STEPS);
            distances.push_back(distances.back() + (place - places.back()).Length());
            places.push_back(place);
        }
}

Vec2 Path::At(float share) const
{
    const float distance = share * Length();
    // Distances of 0, 10 and 30 and a share of 0.5 give 15, so i is 2 and the place lies a quarter
    // into that stretch. At the very end the search finds nothing, and the last stretch is taken.
    const auto next = std::upper_bound(distances.begin() + 1, distances.end(), distance) - distances.begin();
    const auto i = std::min(static_cast<size_t>(next), places.size() - 1);
    if (i == 0) return places[0];
    const float length = distances[i] - distances[i - 1];
    return length > 0 ? Mix(places[i - 1], places[i], (distance - distances[i - 1]) / length) : places[i];
}
