/*
 * Checks that asking the atlas manager a second time for the same sprite yields the very same
 * object and allocates nothing, the first lookup having paid.
 */
#include "client/assets/SpriteAtlasManager.h"
#include "tests/support/CountedMemory.h"

TEST(Lookups, AllocateOnlyForWhatIsNew)
{
    SpriteAtlasManager atlases;
    const auto ask = [&](std::string_view name) {
        return &atlases.DoSpriteLookup(name, TribeData::Type::Ovaro, SkinType::Ninja);
    };
    const auto* const found = ask("bodytint_knighthorse_with_a_long_name");
    const size_t before = CountedMemory::allocations;
    EXPECT_EQ(ask("bodytint_knighthorse_with_a_long_name"), found);
    EXPECT_EQ(CountedMemory::allocations, before);
}
