/*
 * Runs CheckRules and CheckAvatars on the small texts in tests/support/rules, where a fault can be
 * placed without the weight of the full rules. Cases of one entry go through Patched, which merges
 * a patch into a copy; faults that need several entries are built by hand on a copy or written as
 * raw text. Check parses the result as GameLogicData or AvatarData, calls the matching checker and
 * returns its complaints as lines in their order. The unchanged small texts have to pass without a
 * complaint, since the cases expect no more than their own.
 */
#include "logic/data/RulesCheck.h"
#include "logic/data/RulesFolder.h"
#include "logic/model/bytes/VersionManager.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

namespace rules_check_test {

using Json = nlohmann::ordered_json;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

/// What is said about the text, one line each.
template<class Root> std::vector<std::string> Check(const std::string& text, bool isForPlayers)
{
    // Root decides both how the text is read and which checker gets it. The parse faults go along
    // with the data, as some of the complaints are about the text itself, such as a field that
    // stands there twice.
    Root data;
    std::vector<TextFault> faults;
    data.Parse(text, &faults);
    std::vector<std::string> lines;
    std::vector<RulesComplaint> complaints;
    // The branch has to be settled at compile time: CheckRules takes rules and CheckAvatars takes
    // avatars, so with a plain if one of the two calls would not compile. Avatars are checked
    // without a version.
    if constexpr (std::same_as<Root, GameLogicData>)
        complaints = CheckRules({data, faults, VersionManager::GAME_LOGIC_DATA_VERSION, isForPlayers});
    else
        complaints = CheckAvatars({data, faults, isForPlayers});
    // The order of the complaints is kept, and the tests with several complaints depend on it.
    for (const RulesComplaint& complaint : complaints) lines.push_back(complaint.ToString());
    return lines;
}

// Both small texts are read when the program starts, before the first test runs, so they have to
// be found from the working directory whichever tests are picked.
const Json SMALL_RULES =
    Json::parse(*RulesFolder("tests/support/rules").LoadGameLogicData(VersionManager::GAME_LOGIC_DATA_VERSION));
const Json SMALL_AVATARS = Json::parse(*RulesFolder("tests/support/rules").LoadAvatarData(1));

// The text is taken by value, so the patch changes a copy and the shared constants stay as they
// were for the next case.
std::string Patched(Json text, const Json& patch)
{
    text.merge_patch(patch);
    return text.dump();
}

// Rules are checked here with isForPlayers false. The small text has few entries, and what it
// leaves out is no fault under that setting.
TEST(RulesCheck, FindsEachFaultAndNothingElse)
{
    // Some patches change more than the fault needs, to keep a second complaint away. For vazorav,
    // style and climate both become 14, because a climate that differs from the style is a fault
    // of its own. Where ovaro starts with hunting alone, hunting also opens field, or the tribe
    // could not enter its land. The rewards of port, 2 and -3, add up to the -1 in the complaint.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"unitData": {"rider": {"atack": 20}}})", "unitData rider: there is no field atack"},
        {R"({"improvementData": {"temple": {"rewards": [{"stars": 2}]}}})", "improvementData temple: there is no field stars"},
        {R"({"techData": {"basic": {"unitUnlocks": "warrior"}}})", "techData basic: a list is expected"},
        {R"({"techData": {"roads": {"unitUnlocks": ["knight"]}}})", "techData roads: knight has no entry"},
        {R"({"techData": {"roads": {"improvementUnlocks": ["road", "farm"]}}})", "techData roads: farm has no entry"},
        {R"({"tribeData": {"ovaro": {"resourceModifier": {"metal": 2}}}})", "tribeData ovaro: metal has no entry"},
        {R"({"skinData": {"scholar": {"idx": 6}}})", "skinData scholar: idx is 6, but the name stands for 5"},
        {R"({"tribeData": {"ovaro": {"style": 3}}})", "tribeData ovaro: climate is 2 and style 3"},
        {R"({"tribeData": {"ovaro": {"style": 0, "climate": 0}}})", "tribeData ovaro: climate is 0"},
        {R"({"tribeData": {"vazorav": {"style": 14, "climate": 14}}})", "tribeData vazorav: climate is 14, but 15 belongs"},
        {R"({"tribeData": {"ovaro": {"language": null}}})", "tribeData ovaro: language is empty"},
        {R"({"tribeData": {"ovaro": {"startingUnit": null}}})", "tribeData ovaro: there is no startingUnit"},
        {R"({"tribeData": {"ovaro": {"startingResource": []}}})", "tribeData ovaro: there is no startingResource"},
        {R"({"tribeData": {"ovaro": {"terrainModifier": {"field": 0, "forest": 0, "mountain": 0}}}})",
         "tribeData ovaro: its land has neither"},
        {R"({"resourceData": {"fruit": {"resourceTerrainRequirements": []}}})",
         "tribeData ovaro: its startingResource lies on no"},
        {R"({"techData": {"hunting": {"movementUnlocks": {"field": 1}}}, "tribeData": {"ovaro": {"startingTech": ["hunting"]}}})",
         "tribeData ovaro: startingTech lacks basic"},
        {R"({"tribeData": {"vazorav": {"techOverrides": {"basic": "hunting"}}}})", "tribeData vazorav: it replaces a technology"},
        {R"({"tribeData": {"vazorav": {"unitOverrides": {"warrior": "rider"}}}})",
         "tribeData vazorav: it replaces its startingUnit"},
        {R"({"tribeData": {"nature": {"startingUnit": "rider"}}})", "tribeData nature: it has a startingUnit"},
        {R"({"unitData": {"warrior": {"unitAbilities": ["carry"]}}})", "unitData warrior: it has carry"},
        {R"({"unitData": {"giant": {"health": 0}}})", "unitData giant: health is 0"},
        {R"({"techData": {"archery": {"defenceBonusUnlocks": {"forest": 1}}}})", "techData archery: its bonus on forest is 1"},
        {R"({"improvementData": {"city": {"maxLevel": 5}}})", "improvementData city: maxLevel is 5"},
        {R"({"improvementData": {"city": {"adjacencyImprovements": [{"improvement": "road"}]}}})",
         "improvementData city: it has adjac"},
        {R"({"improvementData": {"city": {"improvementAbilities": ["patina"], "growthRate": 1}}})",
         "improvementData city: it has pat"},
        {R"({"improvementData": {"temple": {"growthRate": 0}}})", "improvementData temple: growthRate is 0"},
        {R"({"improvementData": {"sawmill": {"adjacencyImprovements": [{"improvement": "sawmill"}]}}})",
         "improvementData sawmill: adjacencyImprovements lead back to it"},
        {R"({"improvementData": {"bridge": {"maxLevel": 1}}})", "improvementData bridge: it has a maxLevel"},
        {R"({"tribeData": {"vazorav": {"unitOverrides": {"dagger": "rider"}}}})", "unitData rider: it lacks independent"},
        {R"({"improvementData": {"port": {"work": 1}}})", "improvementData port: work is 1"},
        {R"({"improvementData": {"port": {"rewards": [{"currency": 2}, {"currency": -3}]}}})",
         "improvementData port: its rewards add up to -1"},
    };
    // This has to hold first: a complaint about the unpatched text would turn up in the cases
    // below as well.
    EXPECT_THAT(Check<GameLogicData>(SMALL_RULES.dump(), false), IsEmpty());
    for (const auto& [patch, complaint] : cases)
        EXPECT_THAT(Check<GameLogicData>(Patched(SMALL_RULES, Json::parse(patch)), false), ElementsAre(StartsWith(complaint)))
            << patch;
}

TEST(RulesCheck, FindsFaultsThatTakeMoreThanOneEntry)
{
    // The copy takes over the climate 2 of ovaro, which is the fault wanted here. It needs an idx
    // of its own, since a name has a fixed number and the copied one would be a second fault. The
    // later tribe alone is blamed.
    Json twins = SMALL_RULES;
    twins["tribeData"]["dravik"] = twins["tribeData"]["ovaro"];
    twins["tribeData"]["dravik"]["idx"] = 4;
    EXPECT_THAT(Check<GameLogicData>(twins.dump(), false),
                ElementsAre(StartsWith("tribeData dravik: another tribe has the climate 2")));

    // Both tribes start with basic, so a single missing key brings one complaint for each of them,
    // in the order of the tribes.
    Json locked = SMALL_RULES;
    locked["techData"]["basic"]["movementUnlocks"].erase("field");
    EXPECT_THAT(Check<GameLogicData>(locked.dump(), false),
                ElementsAre(StartsWith("tribeData ovaro: startingTech does not open field"),
                            StartsWith("tribeData vazorav: startingTech does not open")));

    // The walk through the technologies counts repeated entries too: 200 times basic takes it to
    // 207 steps. The test also shows that the walk comes to an end.
    Json endless = SMALL_RULES;
    for (int i = 0; i < 200; ++i) endless["techData"]["icefishing"]["techUnlocks"].push_back("basic");
    EXPECT_THAT(Check<GameLogicData>(endless.dump(), false),
                ElementsAre(StartsWith("tribeData vazorav: the walk takes 207 steps")));

    // The nested braces make a list with one object in it, the form that the patches write as
    // [{"improvement": "market"}]. With it the circle runs through three improvements, and each of
    // them is named.
    Json circle = SMALL_RULES;
    circle["improvementData"]["lumberhut"]["adjacencyImprovements"] = {{{"improvement", "market"}}};
    EXPECT_THAT(Check<GameLogicData>(circle.dump(), false),
                ElementsAre(StartsWith("improvementData lumberhut: adjacency"), StartsWith("improvementData sawmill: adjacency"),
                            StartsWith("improvementData market: adjacency")));

    // The name is known, so the complaint can tell the number that belongs there, 3.
    Json numberless = SMALL_RULES;
    numberless["unitData"]["rider"].erase("idx");
    EXPECT_THAT(Check<GameLogicData>(numberless.dump(), false),
                ElementsAre(StartsWith("unitData rider: idx is missing; it is 3")));

    // This is written as raw text because a Json object holds one value for a key, and the second
    // rider or cost would be lost before Check saw it. The idx is given so that its absence adds
    // no complaint.
    const std::string twice =
        R"({"unitData": {"rider": {"idx": 3, "health": 1}, "rider": {"idx": 3, "health": 1, "cost": 1, "cost": 2}}})";
    EXPECT_THAT(Check<GameLogicData>(twice, false), ElementsAre(StartsWith("unitData rider: rider stands there twice"),
                                                                StartsWith("unitData rider: cost stands there twice")));
}

TEST(RulesCheck, ANewNameHasOneNumberInAllTexts)
{
    // The number is spliced into a text with a single unit. 261 is accepted and 260 is not, so the
    // number hangs on the name piper and cannot be chosen freely in a text.
    const auto text = [](int idx) { return R"({"unitData": {"piper": {"health": 100, "idx": )" + std::to_string(idx) + "}}}"; };
    EXPECT_THAT(Check<GameLogicData>(text(261), false), IsEmpty());
    EXPECT_THAT(Check<GameLogicData>(text(260), false),
                ElementsAre(StartsWith("unitData piper: idx is 260, but the name stands for 261")));
}

// Unlike the small rules, the small avatars have to pass with isForPlayers true.
TEST(RulesCheck, FacesAreWhole)
{
    EXPECT_THAT(Check<AvatarData>(SMALL_AVATARS.dump(), true), IsEmpty());
    // In the last case part1layer3 stays in the list beside part7layer3, so the category still has
    // a part and the missing entry is the one fault.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"avatarCategory": {"layer3": {"parts": []}}})", "avatarCategory layer3: it has no parts"},
        {R"({"avatarPart": {"part1layer1": {"colorPalette": null}}})", "avatarPart part1layer1: it has no colorPalette"},
        {R"({"avatarPart": {"part1layer1": {"sprite": ""}}})", "avatarPart part1layer1: it has no sprite"},
        {R"({"avatarCategory": {"layer3": {"parts": ["part1layer3", "part7layer3"]}}})",
         "avatarCategory layer3: part7layer3 has no entry"},
    };
    for (const auto& [patch, complaint] : cases)
        EXPECT_THAT(Check<AvatarData>(Patched(SMALL_AVATARS, Json::parse(patch)), true), ElementsAre(StartsWith(complaint)))
            << patch;
}

} // namespace rules_check_test
