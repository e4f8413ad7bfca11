#include "logic/ai/MilitaryStats.h"

#include "logic/NotBuilt.h"

float MilitaryStats::GetTotal() const { throw NotBuilt("MilitaryStats::GetTotal"); }

float MilitaryStats::GetMax() const { throw NotBuilt("MilitaryStats::GetMax"); }

float MilitaryStats::GetWeightedTotal() const { throw NotBuilt("MilitaryStats::GetWeightedTotal"); }

MilitaryStats MilitaryStats::GetNormal() const { throw NotBuilt("MilitaryStats::GetNormal"); }

std::string MilitaryStats::ToString() const { throw NotBuilt("MilitaryStats::ToString"); }
