#pragma once

#include "logic/data/Definition.h"

struct ImprovementData;

/// A goal that a player may reach once, and what it unlocks then.
struct TaskData {
    NESTED_ENUMERATION(Type, int32_t, None = 0, Pacifist = 1, Genius = 2, Network = 3, Wealth = 4, Killer = 5, Metropolis = 6,
                       Explorer = 7, ExploreLighthouses = 8);

    int32_t idx = 0;
    std::vector<const ImprovementData*> improvementUnlocks;

    Type type() const { return static_cast<Type>(idx); }
    std::string displayName() const;
    std::string description() const;

    FIELDS_OF(TaskData, idx, improvementUnlocks)
};
