#pragma once

#include "logic/data/GameLogicData.h"

#include <set>

/// The keys of all texts about what the data defines.
std::set<std::string> LocalisationKeys(const GameLogicData& data);
