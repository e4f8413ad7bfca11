/*
 * Checks what can be done with a record through its declared fields: printing, comparing, writing
 * to a field found by name, and visiting at compile time. Town is the sample, with a base, an
 * enumeration, an optional, a list and a map of owned towns. MakeTown gives the values that
 * printing and comparing start from, so a change to Town's fields or to MakeTown has to be carried
 * into the expected texts.
 */
#include "base/Description.h"

#include <deque>

namespace {

ENUMERATION(Weather, int16_t, Sun = 0, Rain = 1);

struct Width {
    int bytes;
};

struct Place {
    int32_t x = 0;
    int32_t y = 0;
    FIELDS_OF(Place, x, y);
};

struct Town : Place {
    std::string name;
    std::string key;
    Weather weather = Weather::Sun;
    std::optional<float> height;
    std::vector<Place> gates;
    SmallMap<uint8_t, std::unique_ptr<Town>, std::deque<std::pair<uint8_t, std::unique_ptr<Town>>>> colonies;

    // Credential keeps the value of key out of printed texts and differences alike, both show ***
    // in its place. Width{3} stays with the field as data and is read back with Get, which gives
    // null for a field without one.
    FIELDS_OF_DERIVED(Town, Place, name | Required() | Width{3}, key | Credential(), weather, height, gates, colonies);
};

Town MakeTown()
{
    Town town;
    town.x = -3;
    town.name = "Aru";
    town.key = "sesame";
    // No Weather is declared as 9, so the number itself is printed, while a declared value shows
    // its name.
    town.weather = Weather(9);
    town.height = 0.1f;
    town.gates = {{}, {}};
    town.colonies[4] = std::make_unique<Town>();
    return town;
}

TEST(Description, PrintsWhatMayBeSeen)
{
    EXPECT_EQ(PrintFields(MakeTown()), "{x=-3 y=0 name=\"Aru\" key=*** weather=9 height=0.1 gates=[{x=0 y=0} {x=0 y=0}] "
                                       "colonies=[4:{x=0 y=0 name=\"\" key=*** weather=Sun height=none gates=[] colonies=[]}]}");
}

TEST(Description, NamesWhatDiffers)
{
    const Town a = MakeTown();
    Town b = MakeTown();
    EXPECT_TRUE(HaveEqualFields(a, b));
    EXPECT_TRUE(FindDifferences(a, b).empty());
    b.x = 5;
    b.key = "open";
    b.gates[1].y = 2;
    b.height.reset();
    b.colonies[4]->weather = Weather::Rain;
    EXPECT_FALSE(HaveEqualFields(a, b));
    std::vector<std::string> found;
    for (const Difference& difference : FindDifferences(a, b)) found.push_back(difference.ToString());
    // Differences come in the order of the fields, not of the changes: height was reset after the
    // gate was moved, yet stands before it. A path names a list's entry by its index and a map's
    // by its key.
    EXPECT_EQ(found, (std::vector<std::string>{"x: -3 / 5", "key: *** / ***", "height: 0.1 / none", "gates[1].y: 0 / 2",
                                               "colonies[4].weather: Sun / Rain"}));
}

TEST(Description, FillsAnyRecord)
{
    Town town;
    for (const FieldDescription& field : Describe<Town>().fields()) {
        const Description& type = field.type();
        if (field.name == "y") EXPECT_TRUE(WriteInteger(type, field.In(&town), 7));
        // 40000 does not fit into int16_t, whose largest value is 32767. The write is refused and
        // the field keeps its old value.
        if (field.name == "weather") EXPECT_FALSE(WriteInteger(type, field.In(&town), 40000));
        if (field.name == "name") EXPECT_EQ(field.Get<Width>()->bytes, 3);
        if (field.name == "gates") EXPECT_EQ(field.Get<Width>(), nullptr);
        if (field.name == "colonies") {
            const uint8_t key = 2;
            // add gives an untyped pointer to the entry for the key, so the cast must name the
            // map's exact value type.
            static_cast<std::unique_ptr<Town>*>(type.add(field.In(&town), &key))->reset(new Town);
        }
    }
    EXPECT_EQ(town.y, 7);
    EXPECT_EQ(town.weather, Weather::Sun);
    EXPECT_TRUE(town.colonies.At(2));
}

TEST(ForEachField, VisitsTheBasesFieldsFirst)
{
    Town town;
    std::string names;
    ForEachField(
        town, [&](const auto& field, auto&) { names += std::string(field.name) + (field.template HAS<Required> ? "! " : " "); });
    EXPECT_EQ(names, "x y name! key weather height gates colonies ");
}

} // namespace
