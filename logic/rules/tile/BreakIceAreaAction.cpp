/*
 * Breaks the ice of an area by pushing one BreakIceAction for each tile that has breakable ice.
 * The stack runs first what was pushed last. So the routes, and after them the city connections,
 * are updated once the ice is gone.
 */
#include "logic/rules/tile/BreakIceAreaAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/city/UpdateCityConnectionsAction.h"
#include "logic/rules/city/UpdateRoutesAction.h"
#include "logic/rules/tile/BreakIceAction.h"

void BreakIceAreaAction::Execute(GameState& gameState)
{
    const auto area = MapDataExtensions::GetAreaSorted(gameState.Map, Coordinates, Radius, true, true);
    if (area.empty()) return;
    PushAction<UpdateCityConnectionsAction>(gameState, PlayerId, std::vector<uint8_t>{PlayerId});
    PushAction<UpdateRoutesAction>(gameState, PlayerId);
    for (size_t place = area.size(); place-- > 0;) // the nearest is pushed last, and so breaks first
        if (area[place]->HasBreakableIce(gameState, PlayerId))
            PushAction<BreakIceAction>(gameState, PlayerId, area[place]->coordinates);
}

std::string BreakIceAreaAction::ToString() const
{
    // Text fills {0} and {1} itself, so the arguments given here start at {2}.
    return Text("{0} (PlayerId: {1}, Coordinates: {2}, Radius: {3})", Coordinates, Radius);
}
