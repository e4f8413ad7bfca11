/*
 * Takes one person from a city, together with the score that person was worth.
 */
#include "logic/rules/city/DecreasePopulationAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/score/ScoreSheet.h"

void DecreasePopulationAction::Execute(GameState& gameState)
{
    TileData* city = MapDataExtensions::GetTile(gameState.Map, Target);
    if (!city || !city->HasImprovement(ImprovementData::Type::City)) return;
    // The score is taken at once from the city's present owner, not from PlayerId. Without an
    // owner the population still falls.
    if (PlayerState* owner = gameState.TryGetPlayer(city->owner)) ActionUtils::RemoveScore(*owner, ScoreSheet::cityXPScore);
    city->improvement->AddPopulation(-1);
}

std::string DecreasePopulationAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Target: {2}, Delay: {3})", Target, Delay);
}
