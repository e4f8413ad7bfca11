/*
 * Keeps weighted values in the order they were added and picks one by walking along their running
 * sum.
 */
#include "logic/queries/ProbabilityTable.h"

void ProbabilityTable::Add(int32_t value, float probability) { valueProbabilities.push_back({value, probability}); }

void ProbabilityTable::Normalize()
{
    float sum = 0;
    for (const ValueProbability& entry : valueProbabilities) sum += entry.probability;
    // An empty table or one with only zero weights stays as it is, since there is nothing to
    // divide by.
    if (sum == 0) return;
    for (ValueProbability& entry : valueProbabilities) entry.probability /= sum;
}

int32_t ProbabilityTable::GetValueForRandomValue(float randomValue) const
{
    float sum = 0;
    for (const ValueProbability& entry : valueProbabilities) {
        sum += entry.probability;
        // With weights 0.25 and 0.75, a random value of 0.25 still picks the first entry and 0.3
        // the second.
        if (randomValue <= sum) return entry.value;
    }
    return -1;
}
