/*
 * Checks which template is chosen for a date, a tribe and a skin, with a clock that stands still.
 * GoTo puts the shared clock on an exact second, SetupData fills the manager with templates that
 * hold little more than a name, and that name tells which entry an answer came from. Clock and
 * manager are both used without an object, so a test has to fill the tables before it asks and
 * thaw the clock before it ends.
 */
#include "client/assets/PrefabManager.h"

#include "base/Clock.h"
#include "client/assets/SeasonManager.h"
#include "tests/support/LogRecorder.h"

namespace prefab_manager_test {

using Unit = UnitData::Type;
using Tribe = TribeData::Type;

static const Template* Make(const char* name) { return &Template::Define(name, std::string(name) + ":\n"); }

/// A season may begin a minute late.
static void GoTo(DateTime::Calendar date)
{
    // The two steps cancel out, so the clock ends exactly on the date: for 1 November, 00:00:00,
    // it is frozen at 31 October, 23:58:59, and then moved on by 61 seconds.
    constexpr TimeSpan LATE = TimeSpan::FromSeconds(61);
    Clock::Freeze(DateTime(date) - LATE);
    Clock::Advance(LATE);
}

TEST(Seasons, HalloweenIsInNovember)
{
    // Each edge is tried on the last second before it and the first second after it, so the whole
    // of 30 November still counts.
    const std::pair<DateTime::Calendar, bool> days[]{
        {{2026, 10, 31, 23, 59, 59}, false}, {{2026, 11, 1}, true}, {{2026, 11, 30, 23, 59, 59}, true}, {{2026, 12, 1}, false}};
    for (const auto& [date, isHalloween] : days) {
        GoTo(date);
        EXPECT_EQ(SeasonManager::IsHalloween(), isHalloween) << DateTime(date).ToString();
    }
    Clock::Thaw();
}

TEST(Prefabs, UnitsAreChosenByTribeSkinAndSeason)
{
    // An entry for both tribe and skin wins, then the skin without a tribe, then the tribe in its
    // default skin, then the plain unit, and last the entry for Unit::None.
    PrefabManager::SetupData({
        .units = {{Unit::None, Tribe::None, SkinType::Default, Make("StandIn")},
                  {Unit::Warrior, Tribe::None, SkinType::Default, Make("Warrior")},
                  {Unit::Warrior, Tribe::Revivu, SkinType::Default, Make("Revivu")},
                  {Unit::Warrior, Tribe::None, SkinType::Skeleton, Make("Skeleton")},
                  {Unit::Warrior, Tribe::Ovaro, SkinType::Skeleton, Make("OvaroSkeleton")},
                  {Unit::Bunny, Tribe::None, SkinType::Default, Make("Bunny")},
                  {Unit::Pirate, Tribe::None, SkinType::Pirate, Make("Pirate")}},
        .christmasUnits = {{Unit::Bunny, Make("Santa")}},
        .unitPictures = {{Unit::Warrior, Tribe::Revivu, SkinType::Default, Make("Portrait")}},
    });
    // The two names differ only for the Revivu warrior in the default skin. In the Ninja skin the
    // same warrior shows "Revivu" in both places, so a picture counts for its exact skin and is no
    // fallback for others. Santa stands in from 22 December to the end of 5 January, and the
    // warrior, who has no Christmas entry, stays as he is.
    struct {
        DateTime::Calendar date;
        Unit unit;
        Tribe tribe;
        SkinType skin;
        const char* map;
        const char* interface;
        bool warns = false;
    } const cases[]{
        {{2026, 6, 1}, Unit::Warrior, Tribe::Ovaro, SkinType::Default, "Warrior", "Warrior"},
        {{2026, 6, 1}, Unit::Warrior, Tribe::Ovaro, SkinType::Skeleton, "OvaroSkeleton", "OvaroSkeleton"},
        {{2026, 6, 1}, Unit::Warrior, Tribe::Revivu, SkinType::Skeleton, "Skeleton", "Skeleton"}, // before the tribe's
        {{2026, 6, 1}, Unit::Warrior, Tribe::Revivu, SkinType::Ninja, "Revivu", "Revivu"},
        {{2026, 6, 1}, Unit::Warrior, Tribe::Revivu, SkinType::Default, "Revivu", "Portrait"},
        {{2026, 6, 1}, Unit::Giant, Tribe::Revivu, SkinType::Default, "StandIn", "StandIn", true},
        {{2026, 6, 1}, Unit::Pirate, Tribe::None, SkinType::Default, "StandIn", "StandIn", true},
        {{2026, 12, 21, 23, 59, 59}, Unit::Bunny, Tribe::Ovaro, SkinType::Ninja, "Bunny", "Bunny"},
        {{2026, 12, 22}, Unit::Bunny, Tribe::Ovaro, SkinType::Ninja, "Santa", "Santa"},
        {{2026, 12, 22}, Unit::Warrior, Tribe::Ovaro, SkinType::Default, "Warrior", "Warrior"},
        {{2027, 1, 5, 23, 59, 59}, Unit::Bunny, Tribe::None, SkinType::Default, "Santa", "Santa"},
        {{2027, 1, 6}, Unit::Bunny, Tribe::None, SkinType::Default, "Bunny", "Bunny"},
    };
    for (const auto& c : cases) {
        GoTo(c.date);
        LogRecorder log;
        EXPECT_EQ(PrefabManager::GetPrefab(c.unit, c.tribe, c.skin)->Name(), c.map) << DateTime(c.date).ToString();
        EXPECT_EQ(PrefabManager::GetUnitOrUiOverride(c.unit, c.tribe, c.skin)->Name(), c.interface);
        EXPECT_EQ(log.lines.size(), c.warns ? 2u : 0u);
    }
    Clock::Thaw();
}

TEST(Prefabs, OtherThingsHaveOneEach)
{
    PrefabManager::SetupData({.resources = {{ResourceData::Type::Fish, Make("Fish")}}, .gfx = {{GFXType::Puff, Make("Puff")}}});
    LogRecorder log;
    EXPECT_TRUE(PrefabManager::HavePrefab(ResourceData::Type::Fish));
    EXPECT_FALSE(PrefabManager::HavePrefab(ResourceData::Type::Crop));
    EXPECT_EQ(PrefabManager::GetPrefab(GFXType::Puff)->Name(), "Puff");
    EXPECT_EQ(PrefabManager::GetPrefab(UnitData::WeaponEnum::Claw), nullptr);
    // Just one line: asking HavePrefab about the missing Crop leaves no warning, while getting a
    // missing weapon does.
    EXPECT_THAT(log.lines, testing::ElementsAre("Warning: Couldn't find prefab for type: Claw"));
    const Prefabs twice{.gfx = {{GFXType::Puff, Make("Puff")}, {GFXType::Puff, Make("Puff")}}};
    EXPECT_THROW(PrefabManager::SetupData(twice), std::invalid_argument);
}

} // namespace prefab_manager_test
