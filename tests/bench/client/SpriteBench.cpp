#include "client/assets/SpriteAtlasManager.h"
#include "tests/bench/Yardstick.h"

/// Every tile, building and unit asks whenever it is drawn anew, and nearly always for what was asked before.
static void FindKnownSprites(benchmark::State& state)
{
    constexpr int ANSWERS = 100'000;
    constexpr std::string_view NAMES[]{"ground",  "Forest", "mountain",        "ResourceGFX_fruit",
                                       "House_5", "head",   "bodytint_default"};
    SpriteAtlasManager atlases; // it remembers just as well what it does not find
    MeasureInSorts(state, 1, [&] {
        for (int i = 0; i < ANSWERS; ++i) {
            const auto tribe = static_cast<TribeData::Type>(2 + i % 16);
            const SkinType skin = i % 3 ? SkinType::Default : SkinType::Ninja;
            benchmark::DoNotOptimize(atlases.DoSpriteLookup(NAMES[i % std::size(NAMES)], tribe, skin).sprite);
        }
    });
}
BENCHMARK(FindKnownSprites)->Unit(benchmark::kMicrosecond);
