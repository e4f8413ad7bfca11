/*
 * Asks a computer player which commands it would consider and compares them, with their scores,
 * against texts. A case draws a small map and changes the fresh match through a callback; Check
 * then runs the analysis passes for player 1, calls one option function and joins its commands and
 * scores into one line. Feel, Learn and All build such callbacks, so that a case can combine an
 * opinion, techs and relations in a single expression. The order of steps in Check matters,
 * because the option functions are called after the analysis has seen the changed match.
 */
#include "logic/ai/EmpireOptions.h"
#include "logic/ai/OpinionManager.h"
#include "logic/ai/Situation.h"
#include "logic/ai/UnitOptions.h"
#include "logic/commands/BuildCommand.h"
#include "tests/support/TestMatch.h"

// What computer players think of doing, and how much they want it. Each text lists the commands of player 1 in the order in which
// they are weighed. The numbers are worked out by hand.

namespace options_test {

// An empty `options` expects that nothing is offered. That differs from a score of 0.0, where the
// command is offered but not wanted, as with the city of somebody whom the player likes.
struct Case {
    std::string_view what;
    // The digit after a terrain letter is the owner of the tile, the one after a unit's name is
    // the owner of the unit: "f2/city+warrior1" is a warrior of player 1 in a city of player 2.
    std::vector<std::string> map;
    std::function<void(TestMatch&)> before;
    std::string options;
};

void Nothing(TestMatch&) {}
// Writes the total of player 1's opinion of player 2 directly, in place of whatever the match
// began with.
auto Feel(float opinion)
{
    return [opinion](TestMatch& match) { match.Player(1).opinions->Opinions[uint8_t(2)].total = opinion; };
}
// Adds to what player 1 knows already, while `know` in OfScholars replaces it.
template<class... T> auto Learn(T... tech)
{
    return [=](TestMatch& match) { (match.Player(1).availableTech.push_back(tech), ...); };
}
// The fold over the comma runs the steps from left to right, so a later step can overwrite an
// earlier one. The steps are captured by value and live as long as the returned callback.
template<class... F> auto All(F... steps)
{
    return [=](TestMatch& match) { (steps(match), ...); };
}
// Sets both directions, so that the peace holds whichever player's relation is read. With two
// players, 3 - id is the other one: 1 gives 2 and 2 gives 1.
void MakePeace(TestMatch& match)
{
    for (const uint8_t id : {uint8_t(1), uint8_t(2)})
        match.Player(id).relations[uint8_t(3 - id)].State = DiplomacyRelationState::Peace;
}

using AddOptions = std::function<void(const TestMatch&, const PlayerState&, AI::Options&)>;

// Since the text follows the order of the options, a case fails on a changed order as well as on a
// changed score.
void Check(const std::vector<Case>& cases, const AddOptions& addOptions)
{
    for (const Case& c : cases) {
        TestMatch match(c.map);
        PlayerState& player = match.Player(1);
        player.handicap = 2;
        player.currency = 100;
        player.opinions->IsInitiated = true;
        // Comes after the presets, so that a case can replace them, as `know` does with the 100
        // stars, and before the analysis, which has to see the changes.
        c.before(match);
        AI::AnalyzeSituation(match, player);
        AI::StudyTargets(match, player);
        AI::StudyArmies(match, player);
        AI::StudyEmpire(match, player);
        AI::Options options;
        addOptions(match, player, options);
        std::string text;
        for (const auto& [command, score] : options) {
            text += text.empty() ? "" : ", ";
            text += command->Id();
            // The command's id is the same for whatever is built, so the type is added; otherwise
            // a sawmill and a temple would both read "build".
            if (const auto* build = dynamic_cast<const BuildCommand*>(command.get()))
                text += " " + ToLowerAscii(EnumText(build->Type));
            // One decimal is compared, so smaller differences in a score go unnoticed.
            text += Format(" {0:F1}", score);
        }
        EXPECT_EQ(text, c.options) << c.what;
    }
}

TEST(Options, OfAUnitOnTheSpot)
{
    const auto wound = [](TestMatch& match) { match.Tile(0, 0).unit->health = 50; };
    // Three xp are enough for the warrior to be offered its promotion.
    const auto trainOnce = [](TestMatch& match) { match.Tile(0, 0).unit->xp = 3; };
    Check(
        {
            {"take a village", {"f/city+warrior1"}, Nothing, "capture 400.0"},
            {"an enemy's city", {"f2/city+warrior1"}, Feel(-1), "capture 900.0"},
            {"one of somebody whom it likes", {"f2/city+warrior1"}, Feel(0.8f), "capture 0.0"},
            {"search a ruin", {"f/ruin+warrior1"}, Nothing, "examineruins 500.0"},
            {"rest", {"f+warrior1"}, wound, "recover 9.0"}, // 2 for the health, 7 for the place
            {"heal another",
             {"f+mindbender1  f+warrior1"},
             [](TestMatch& match) { match.Tile(1, 0).unit->health = 50; },
             "healothers 100.0"},
            {"learn", {"f+warrior1"}, trainOnce, "promote 5000.0"},
            {"freeze the sea", {"f+nivalu1  w  w"}, [](TestMatch& match) { match.Tile(0, 0).climate = 2; }, "freezearea 50.0"},
            {"break ice", {"f+warrior1  i"}, Nothing, "breakice 50.0"},
            {"that it lives on",
             {"f+warrior1  i"},
             [](TestMatch& match) { match.Player(1).tribe = TribeData::Type::Vazorav; },
             ""},
            {"cheer up a friend", {"f+shaman1  f+warrior1"}, Nothing, "boost 50.0"},
            {"explode among the weak", {"f+segment1  f+warrior2"}, Nothing, ""},
            {"explode among giants", {"f+giant2  f", "f+segment1  f+giant2"}, Nothing, "explode 120.0"},
        },
        [](const TestMatch& match, const PlayerState& player, AI::Options& options) {
            // The 7 is the worth of the place. It comes back in the case of rest: 2 for the health
            // and 7 for the place make 9.0.
            AI::AddUnitActionOptions(match, player, *match.Map.tiles[0].unit, 7, options);
        });
}

// The scores of the embassy add up as 1, plus the opinion, plus 5 in peace: 1 + 100 = 101 for
// somebody dear, and 1 - 0.5 + 5 = 5.5 for a friend about to be dropped. With an opinion of -6
// nothing is offered.
TEST(Options, OfDiplomats)
{
    const auto knowEachOther = [](TestMatch& match) {
        match.Player(1).knownPlayers = {2};
        match.Player(1).availableTech.push_back(TechData::Type::Diplomacy);
    };
    const std::vector<std::string> map{"f1/city  f2/city  f2  f2"};
    // Begins at x = 1, because player 1's own city is at 0. Two warriors stand in the city and on
    // the field of player 2, and breaking the peace is no longer offered. The row has room for
    // three.
    const auto march = [](int32_t count) {
        return [count](TestMatch& match) {
            for (int32_t x = 1; x <= count; ++x) match.AddUnit(1, UnitData::Type::Warrior, x, 0);
        };
    };
    Check(
        {
            {"an embassy with a stranger", map, knowEachOther, "establishembassy 1.0"},
            {"with a friend", map, All(knowEachOther, MakePeace), "establishembassy 6.0"},
            {"with nobody whom it hates", map, All(knowEachOther, Feel(-6)), ""},
            {"peace with somebody dear", map, All(knowEachOther, Feel(100)), "peacetreaty 1000.0, establishembassy 101.0"},
            {"the end of a friendship", map, All(knowEachOther, MakePeace, Feel(-0.5f)),
             "breakpeace 250.0, establishembassy 5.5"},
            {"not while two are over there", map, All(knowEachOther, MakePeace, Feel(-0.5f), march(2)), "establishembassy 5.5"},
        },
        AI::AddPossibleDiplomacyCommands);
}

TEST(Options, OfBuilders)
{
    const auto inPerfection = [](TestMatch& match) { match.Settings.SetBaseGameMode(GameMode::Perfection); };
    // The xp of the city's improvement lifts the same fruit from 25 to 195.
    const auto nearlyGrown = [](TestMatch& match) { match.Tile(0, 0).improvement->xp = 1; };
    using enum TechData::Type;
    // With the fruit on the building site both scores are half of what they are without it: 20
    // instead of 40 for the mill, 12.5 instead of 25 for the temple.
    Check(
        {
            {"food for a city", {"f1/city  f1/fruit"}, Learn(Hunting), "build harvestfruit 25.0"},
            {"that is about to grow", {"f1/city  f1/fruit"}, All(Learn(Hunting), nearlyGrown), "build harvestfruit 195.0"},
            {"a mill that would waste the fruit",
             {"f1/city  f1/fruit  t1/lumberhut"},
             Learn(Mathematics),
             "build sawmill 20.0, build temple 12.5"},
            {"a temple", {"f1/city  f1"}, Learn(Mathematics), "build temple 25.0"},
            {"a temple where it counts", {"f1/city  f1"}, All(Learn(Mathematics), inPerfection), "build temple 35.0"},
        },
        AI::AddPossibleImprovementCommands);
}

TEST(Options, OfScholars)
{
    using enum TechData::Type;
    // Replaces the list of techs, so that a single known tech decides what can be researched. The
    // texts show just "research" without the tech, and would not tell two of them apart.
    const auto know = [](TechData::Type tech, int32_t stars) {
        // The comma joins both assignments into one expression, whose value the
        // std::function<void> drops.
        return [=](TestMatch& match) { match.Player(1).availableTech = {tech}, match.Player(1).currency = stars; };
    };
    // The buildings that mathematics allows here bring (40 + 25) / 5 = 13 of the 18 points, which
    // leaves 5 for the rest.
    const std::vector<std::string> woods{"f1/city  t1/lumberhut  f1"};
    Check(
        {
            {"roads, for the field of a single city", {"f1/city"}, know(Riding, 100), "research 3.0"},
            {"roads, where they lead somewhere", {"f1/city  f1  f  f1/city"}, know(Riding, 100), "research 18.0"},
            {"roads, which lead over mountains, too", {"f1/city  m  m"}, know(Riding, 100), "research 9.0"},
            // A fifth of the mill (40) and the temple (25), and what scholars are good for.
            {"mathematics", woods, know(Archery, 100), "research 18.0"},
            {"mathematics, with one star of seven", woods, know(Archery, 1), "research 3.7"},
        },
        AI::AddPossibleResearchCommands);
}

} // namespace options_test
