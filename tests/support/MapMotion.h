#pragma once

#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "tests/support/TestMatch.h"

/// Lets somebody go a way, given from where it stands: first in the match, then on the map.
inline void Walk(TestMatch& match, std::vector<WorldCoordinates> way, const Completion& onComplete = {}, bool animates = true)
{
    const WorldCoordinates from = way.front(), to = way.back();
    Unit& view = *UnitExtensions::GetInstance(*match.Tile(from.x, from.y).unit);
    match.Tile(to.x, to.y).unit = std::exchange(match.Tile(from.x, from.y).unit, {});
    match.Tile(to.x, to.y).unit->coordinates = to;
    std::ranges::reverse(way);
    view.Move(way, animates, onComplete);
}

/// The names of the effects, weapons and icons that are out of their pools.
inline std::vector<std::string> EffectsInUse(const Object& level)
{
    std::vector<std::string> names;
    for (const char* const holder : {"Pool", "World"})
        for (IPooledObject* const pooled : level.Find(holder)->Below<IPooledObject>(Hidden::Include))
            if (pooled->IsUsed) names.push_back(dynamic_cast<Component&>(*pooled).object.name);
    return names;
}
