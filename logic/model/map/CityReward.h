#pragma once

#include "base/Enumeration.h"

/// What a city that has grown may choose, and what else can happen to a city.
ENUMERATION(CityReward, int32_t, None = 0, CityWall = 1, Park = 2, Workshop = 3, Explorer = 4, BorderGrowth = 5, SuperUnit = 6,
            Resources = 7, PopulationGrowth = 8, Rebellion = 11, TutorialExplorer = 100);
