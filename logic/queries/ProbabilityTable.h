#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

/// Values with weights, from which a random number picks one.
///
///     table.Add(tribe, 1);
///     table.Normalize();
///     const int32_t picked = table.GetValueForRandomValue(random); // from 0 to 1
class ProbabilityTable {
public:
    void Add(int32_t value, float probability);
    /// Makes the weights add up to 1.
    void Normalize();
    /// -1 when the table ends before the random value is reached.
    int32_t GetValueForRandomValue(float randomValue) const;
    size_t Count() const { return valueProbabilities.size(); }

private:
    struct ValueProbability {
        int32_t value;
        float probability;
    };
    std::vector<ValueProbability> valueProbabilities;
};
