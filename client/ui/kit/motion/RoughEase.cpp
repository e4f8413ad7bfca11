/*
 * Builds an ease from a list of jagged points, between which it runs in straight lines, and keeps
 * the named ones in a map that later calls ask first.
 */
#include "client/ui/kit/motion/RoughEase.h"

#include "stage/core/Geometry.h"
#include "stage/system/Chance.h"

#include <map>

namespace {

std::map<std::string, Ease> cachedEases;

float TaperAt(RoughEase::Taper taper, float x)
{
    switch (taper) {
    case RoughEase::Taper::In:
        return x * x;
    case RoughEase::Taper::Out:
        return (1 - x) * (1 - x);
    case RoughEase::Taper::Both:
        // Reaches its peak of 0.5 in the middle, so the swing there is half of that without a
        // taper.
        return 2 * std::min(x, 1 - x) * std::min(x, 1 - x);
    default:
        return 1;
    }
}

/// From (0, 0) to (1, 1), by their time.
std::vector<Vec2> MakeRoughPoints(const RoughEase::Wishes& wishes)
{
    std::vector<Vec2> points{{0, 0}, {1, 1}};
    for (int n = wishes.points - 1; n >= 0; --n) {
        const float x = wishes.randomize ? Chance::Float() : float(n) / float(wishes.points);
        const float swing = wishes.strength * 0.4f * TaperAt(wishes.taper, x);
        // With a strength of 1.5 and no taper the swing is 0.6, so the even zigzag goes 0.3 to
        // either side in turn.
        const float side = wishes.randomize ? Chance::Float() - 0.5f : n % 2 ? -0.5f : 0.5f;
        const float y = (wishes.templateEase ? (*wishes.templateEase)(x) : x) + swing * side;
        // The two ends are in the list already. With 4 even points, x is 0.75, 0.5, 0.25 and 0,
        // and the last is dropped.
        if (x > 0 && x < 1) points.push_back({x, wishes.restrictMinAndMax ? std::clamp(y, 0.0f, 1.0f) : y});
    }
    std::ranges::stable_sort(points, {}, &Vec2::x);
    return points;
}

} // namespace

Ease RoughEase::Create(const Wishes& wishes, const std::string& name)
{
    if (const std::optional<Ease> known = ByName(name)) return *known;
    // Copies of the ease share one list, so they all tremble alike.
    const Ease ease = [points = std::make_shared<const std::vector<Vec2>>(MakeRoughPoints(wishes))](float share) {
        if (share <= 0 || share >= 1) return std::clamp(share, 0.0f, 1.0f);
        // The share lies strictly between 0 and 1, the times of the first and last point, so there
        // is a point on either side and the divisor below is above zero.
        const auto next = std::ranges::upper_bound(*points, share, {}, &Vec2::x);
        const Vec2 from = next[-1], to = *next;
        return Mix(from.y, to.y, (share - from.x) / (to.x - from.x));
    };
    if (!name.empty()) cachedEases.emplace(name, ease);
    return ease;
}

std::optional<Ease> RoughEase::ByName(const std::string& name)
{
    const auto known = cachedEases.find(name);
    return known == cachedEases.end() ? std::nullopt : std::optional(known->second);
}
