/*
 * The four factories throw NotBuilt with their own name, so no settings object leaves them.
 */
#include "logic/engine/PathFinderSettings.h"

#include "logic/NotBuilt.h"

PathFinderSettings PathFinderSettings::CreateDefault(const PlayerState&, std::vector<const TerrainData*>, int32_t,
                                                     const GameState&)
{
    throw NotBuilt("PathFinderSettings::CreateDefault");
}

// Has the same parameters as CreateDefault, so only the name tells the two apart at a call.
PathFinderSettings PathFinderSettings::CreateRouterSettings(const PlayerState&, std::vector<const TerrainData*>, int32_t,
                                                            const GameState&)
{
    throw NotBuilt("PathFinderSettings::CreateRouterSettings");
}

PathFinderSettings PathFinderSettings::CreateForUnit(const UnitState&, const GameState&)
{
    throw NotBuilt("PathFinderSettings::CreateForUnit");
}

// Takes the terrain list by value, like the first two, but no number.
PathFinderSettings PathFinderSettings::CreateForScout(const PlayerState&, std::vector<const TerrainData*>, const GameState&)
{
    throw NotBuilt("PathFinderSettings::CreateForScout");
}
