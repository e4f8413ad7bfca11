/*
 * Adds one person to a city and pushes the score for it, and a level-up if one is due.
 */
#include "logic/rules/city/IncreasePopulationAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/city/CityLevelUpAction.h"
#include "logic/score/IncreaseScoreAction.h"
#include "logic/score/ScoreSheet.h"

void IncreasePopulationAction::Execute(GameState& gameState)
{
    TileData* city = MapDataExtensions::GetTile(gameState.Map, Target);
    if (!city || !city->HasImprovement(ImprovementData::Type::City)) return;
    // Changed at once, so that the level check below already counts the new person.
    city->improvement->AddPopulation(1);
    // The cities of others grow when their turn begins.
    if (ImprovementDataExtensions::ShouldLevelUp(*city->improvement) && city->owner == gameState.CurrentPlayer())
        PushAction<CityLevelUpAction>(gameState, PlayerId, Target);
    // Pushed after the level-up, so the score comes first. It goes to PlayerId, not to whoever
    // owns the city.
    PushAction<IncreaseScoreAction>(gameState, PlayerId, ScoreSheet::cityXPScore, Target, 0);
}

std::string IncreasePopulationAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Source: {2}, Target: {3}, Delay: {4})", Source, Target, Delay);
}
