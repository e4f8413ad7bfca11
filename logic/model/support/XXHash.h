#pragma once

#include <array>
#include <cstdint>
#include <span>

/// All chance in the rules. It has no state but its seed: the same numbers always give the same answer, so a rule names what its
/// luck hangs on (the place, the command, a counter) and every machine agrees.
///
///     const int32_t reward = state.RandomHash().Range(0, 5, coordinates.x, coordinates.y, state.CurrentCommand);
class XXHash {
public:
    explicit XXHash(int32_t seed) : seed(static_cast<uint32_t>(seed)) {}

    template<class... I> uint32_t GetHash(I... keys) const
    {
        return Hash(std::array<int32_t, sizeof...(I)>{static_cast<int32_t>(keys)...});
    }
    /// From 0 to 1, both included.
    template<class... I> float Value(I... keys) const { return static_cast<float>(GetHash(keys...)) * 0x1p-32f; }
    /// From min to below max; throws when that leaves nothing.
    template<class... I> int32_t Range(int32_t min, int32_t max, I... keys) const { return Pick(min, max, GetHash(keys...)); }
    template<class... I> float Range(float min, float max, I... keys) const
    {
        return (max - min) * static_cast<float>(GetHash(keys...)) * 0x1p-32f + min;
    }

private:
    uint32_t Hash(std::span<const int32_t> keys) const;
    static int32_t Pick(int32_t min, int32_t max, uint32_t hash);

    uint32_t seed;
};
