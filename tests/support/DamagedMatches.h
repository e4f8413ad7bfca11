#pragma once

#include "logic/model/GameState.h"
#include "logic/model/bytes/StateDigest.h"
#include "tests/support/CountedMemory.h"
#include "tests/support/Damage.h"

/// Whatever arrives, it ends as a match or as a refusal, and takes no more memory than so many bytes can ask for: read gets 100,000
/// damaged copies. Returns which part of them still were matches, for some damage changes only a number.
inline double ReadDamagedMatches(int32_t seed, const std::vector<uint8_t>& sound, size_t mostMemory, const auto& read)
{
    constexpr int32_t COPIES = 100'000;
    Damage damage(seed);
    int32_t matches = 0;
    for (int32_t i = 0; i < COPIES; ++i) {
        const std::vector<uint8_t> bytes = damage.Copy(sound);
        const size_t before = CountedMemory::mostUsed = CountedMemory::used.load();
        if (const std::optional<GameState> match = read(bytes)) {
            ++matches;
            StateDigest(*match);
        }
        if (CountedMemory::mostUsed - before >= mostMemory) {
            ADD_FAILURE() << "copy " << i << " takes " << CountedMemory::mostUsed - before << " bytes";
            break;
        }
    }
    return double(matches) / COPIES;
}
