/*
 * Each method throws NotBuilt under its own name, so Add and Normalize leave the table as it was.
 */
#include "logic/engine/ProbabilityTable.h"

#include "logic/NotBuilt.h"

void ProbabilityTable::Add(int32_t, float) { throw NotBuilt("ProbabilityTable::Add"); }

void ProbabilityTable::Normalize() { throw NotBuilt("ProbabilityTable::Normalize"); }

int32_t ProbabilityTable::GetValueForRandomValue(float) const { throw NotBuilt("ProbabilityTable::GetValueForRandomValue"); }
