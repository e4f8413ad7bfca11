#pragma once

#include "base/SubtractiveRandom.h"

#include <algorithm>
#include <cstdint>
#include <vector>

/// What happens to bytes on bad disks, on their way, and in bad hands: one to three faults at a time.
class Damage {
public:
    explicit Damage(int32_t seed) : random(seed) {}

    std::vector<uint8_t> Copy(std::vector<uint8_t> bytes)
    {
        for (int32_t left = 1 + random.Next(3); left > 0; --left) Hurt(bytes);
        return bytes;
    }

private:
    void Hurt(std::vector<uint8_t>& bytes)
    {
        const auto at = static_cast<size_t>(random.Next(static_cast<int32_t>(bytes.size())));
        switch (random.Next(4)) {
        case 0:
            bytes[at] ^= static_cast<uint8_t>(1 << random.Next(8));
            break;
        case 1:
            bytes[at] = static_cast<uint8_t>(random.Next(256));
            break;
        case 2:
            bytes.resize(at + 1);
            break;
        default: // a count that promises much
            for (size_t i = at; i < std::min(at + 2 + 2 * random.Next(2), bytes.size()); ++i) bytes[i] = i % 2 ? 0x7F : 0xFF;
        }
    }

    SubtractiveRandom random;
};
