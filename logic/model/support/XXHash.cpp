/*
 * Hashes the keys' bytes with the seed and folds the result into a range.
 */
#include "logic/model/support/XXHash.h"

#include <stdexcept>
#include <xxhash.h>

uint32_t XXHash::Hash(std::span<const int32_t> keys) const { return XXH32(keys.data(), keys.size_bytes(), seed); }

int32_t XXHash::Pick(int32_t min, int32_t max, uint32_t hash)
{
    if (max <= min) throw std::invalid_argument("A random number needs a range that is not empty");
    // Unsigned arithmetic keeps wide ranges from overflowing. From -3 to 4 the width is 7, so hash
    // 10 gives 0.
    const uint32_t width = static_cast<uint32_t>(max) - static_cast<uint32_t>(min);
    return static_cast<int32_t>(static_cast<uint32_t>(min) + hash % width);
}
