#include "logic/rules/city/UpdateCityConnectionsAction.h"

#include "logic/NotBuilt.h"

void UpdateCityConnectionsAction::Execute(GameState&) { throw NotBuilt("UpdateCityConnectionsAction::Execute"); }

std::string UpdateCityConnectionsAction::ToString() const
{
    std::string ids;
    for (const uint8_t id : playersToUpdate) ids += (ids.empty() ? "" : ", ") + std::to_string(id);
    return Text("{0} (PlayerId: {1}, OtherPlayers: {2})", ids);
}
