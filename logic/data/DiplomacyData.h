#pragma once

#include "base/Fields.h"

#include <cstdint>

/// What embassies cost and yield.
struct DiplomacyData {
    int32_t embassyCost = 0;
    int32_t embassyIncome = 0;
    // Carried with the data; no rule asks for them.
    int32_t embasyGrowthTime = 0;
    int32_t embassyMaxLevel = 0;
    int32_t embassyUpgradeCost = 0;
    int32_t dividendIncome = 0;

    FIELDS_OF(DiplomacyData, embassyCost, embassyIncome, embasyGrowthTime, embassyMaxLevel, embassyUpgradeCost, dividendIncome)
};
