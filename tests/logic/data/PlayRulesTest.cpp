/*
 * Spoils the rules in assets/rules by a small JSON patch and expects CheckRules to name just the
 * fault that the patch made. Patched loads the text of a version, merges the patch and turns the
 * result back into text; Check parses that text, hands data and parse faults to CheckRules and
 * gives the complaints back as lines. Apart from the test for the missing resource, the tests
 * compare the whole list of lines, so an extra complaint fails them as much as a missing one. A
 * change to the assets can therefore upset a case here, when its patch no longer causes the same
 * complaints.
 */
#include "logic/data/RulesCheck.h"
#include "logic/data/RulesFolder.h"
#include "logic/model/bytes/VersionManager.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

namespace play_rules_test {

using Json = nlohmann::ordered_json;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

// The text that is loaded and the version that CheckRules judges by both come from this constant,
// so the tests move on to new rules as soon as VersionManager does.
constexpr int32_t NEWEST = VersionManager::GAME_LOGIC_DATA_VERSION;

// The version must be the one that the text was loaded for, because CheckRules judges by it what
// the rules may contain. Without one, the text is taken for the newest.
std::vector<std::string> Check(const std::string& text, int32_t version = NEWEST)
{
    GameLogicData data;
    std::vector<TextFault> faults;
    // Faults in the text itself are gathered in the list and travel on with the data, so that
    // CheckRules can report them beside what it finds in the rules.
    data.Parse(text, &faults);
    std::vector<std::string> lines;
    // The last field is the one that RulesCheckTest fills from isForPlayers. It is true here, and
    // false there for the small rules, which do without much that is asked for here.
    for (const RulesComplaint& complaint : CheckRules({data, faults, version, true})) lines.push_back(complaint.ToString());
    return lines;
}

// The patch works as a JSON merge patch: null takes an entry out, an object is merged key by key,
// and a list replaces the old list as a whole. So the unitAbilities ["swim"] for pirate leave it
// swim alone, which is how it comes to lack carry.
std::string Patched(int32_t version, const char* patch)
{
    // The path is relative, so the tests have to run from the directory that holds assets. The
    // ordered Json keeps the entries in the order of the file.
    Json text = Json::parse(*RulesFolder("assets/rules").LoadGameLogicData(version));
    text.merge_patch(Json::parse(patch));
    // It goes back to text because Check starts from text, and so the parser takes part in each
    // case.
    return text.dump();
}

TEST(PlayRules, FindEachFaultAndNothingElse)
{
    // A patch must restate the list elements that should stay, while keys of an object stay by
    // themselves. Thus riding2 gets ice, water and ocean beside what it unlocks already, and the
    // count comes to 5, whereas an empty unitUnlocks brings smithery down to 0. In the case of
    // enchantwhale, a cost of 6 against 7 for disbanding would earn 1 in each round.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"tribeData": {"zizerazo": null}})", "tribeData zizerazo: it is missing"},
        {R"({"tribeData": {"ovaro": {"tribeAbilities": ["alienclimate"]}}})",
         "tribeData: no tribe without alienclimate has the climate 2"},
        {R"({"improvementData": {"lighthouse": null}})", "improvementData lighthouse: it is missing"},
        {R"({"unitData": {"juggernaut": null}})", "unitData juggernaut: it is missing"},
        {R"({"unitData": {"pirate": {"unitAbilities": ["swim"]}}})", "unitData pirate: it lacks carry"},
        {R"({"techData": {"roads": {"cost": 3}}})", "techData roads: cost is 3 on tier 2"},
        {R"({"techData": {"smithery": {"techUnlocks": ["construction", "polarwarfare"]}}, "tribeData": {"vazorav": {"techOverrides": {"aquatism": null}}}})",
         "techData mining: on tier 1 it leads to 2 others, of which one leads to 2"},
        {R"({"techData": {"smithery": {"unitUnlocks": []}}})", "techData smithery: it unlocks 0 things"},
        {R"({"techData": {"riding2": {"movementUnlocks": {"ice": 1, "water": 1, "ocean": 1}}}})",
         "techData riding2: it unlocks 5 things"},
        {R"({"techData": {"icefishing": {"improvementUnlocks": ["fishing", "outpost", "mine"]}}})",
         "tribeData vazorav: it learns mine twice"},
        {R"({"techData": {"basic": {"unitUnlocks": []}}})", "techData basic: it does not unlock warrior"},
        {R"({"techData": {"climbing": {"movementUnlocks": {"ice": null}}}})",
         "techData icefishing: no common one opens ice before"},
        {R"({"tribeData": {"vavezod": {"techOverrides": {"roads": "roads"}}}})", "tribeData vavezod: it replaces roads"},
        {R"({"techData": {"shields": {"abilityUnlocks": []}}})", "techData shields: it does not grant peacetreaty"},
        {R"({"techData": {"archery": {"defenceBonusUnlocks": null}}})", "techData archery: it gives no bonus on forest"},
        {R"({"tribeData": {"vazorav": {"techOverrides": {"navigation": null}}}})",
         "tribeData vazorav: vazoravm is in the wrong tree"},
        {R"({"tribeData": {"rezurude": {"startingTech": ["basic"]}}})",
         "tribeData rezurude: startingTech is not basic and then its own"},
        {R"({"tribeData": {"zumedi": {"startingResource": ["fish"]}}})", "tribeData zumedi: startingTech does not open water"},
        {R"({"tribeData": {"vazorav": {"improvementOverrides": {"lumberhut": "mine"}}}})",
         "tribeData vazorav: it overrides mine"},
        {R"({"unitData": {"babydragon": {"hidden": false}}})", "unitData babydragon: it can be trained"},
        {R"({"unitData": {"babydragon": {"upgradesFrom": null}}})", "tribeData vavezod: startingTech has nothing for dragonegg"},
        {R"({"unitData": {"babydragon": {"growthRate": 0}}})", "unitData babydragon: growthRate is 0"},
        {R"({"tribeData": {"doruvuv": {"tribeAbilities": []}}})", "tribeData doruvuv: it lacks poisonresist"},
        {R"({"unitData": {"icearcher": {"unitAbilities": ["dash"]}}})", "tribeData vazorav: no unit of its tree has freeze"},
        {R"({"techData": {"farming": {"improvementUnlocks": ["harvestfruit", "growforest"]}, "spiritualism": {"improvementUnlocks": []}}})",
         "tribeData zizerazo: growforest can be bought"},
        {R"({"taskData": {"killer": {"improvementUnlocks": ["mine"]}}})",
         "taskData killer: it does not unlock one unique building"},
        {R"({"techData": {"trade": {"taskUnlocks": []}}})", "taskData wealth: no technology starts it"},
        {R"({"skinData": {"default": {}}})", "skinData default: it is there"},
        {R"({"unitData": {"bombership": {"hidden": false}}})", "unitData bombership: it is not hidden"},
        {R"({"unitData": {"knight": {"movement": 1}}})", "unitData knight: swordsman is as good for no more"},
        {R"({"unitData": {"pirate": {"movementTerrain": ["water"]}}})", "unitData pirate: it has movementTerrain"},
        {R"({"unitData": {"giant": {"cost": 0}}})", "unitData giant: cost is 0"},
        {R"({"unitData": {"levadon": {"hidden": false}}})", "unitData levadon: it can be trained"},
        {R"({"unitData": {"juggernaut": {"cost": 5}}})", "unitData juggernaut: cost is 5"},
        {R"({"unitData": {"levadon": {"movementTerrain": ["wetland"], "unitAbilities": ["swim"]}}})",
         "unitData levadon: it can never enter wetland"},
        {R"({"unitData": {"rider": {"unitAbilities": ["crush"]}}})", "unitData rider: it has crush"},
        {R"({"techData": {"riding": {"abilityUnlocks": ["glide"]}}})", "techData riding: it has glide"},
        {R"({"improvementData": {"road": {"terrainRequirements": [{"terrain": "field"}]}}})",
         "improvementData road: it asks for more"},
        {R"({"improvementData": {"atoll": {"improvementAbilities": ["bridge"]}}})", "improvementData atoll: it has bridge"},
        {R"({"improvementData": {"market": {"maxLevel": 0}}})", "improvementData market: maxLevel is 0"},
        {R"({"improvementData": {"lighthouse": {"maxLevel": 4}}})", "improvementData lighthouse: maxLevel is 4"},
        {R"({"improvementData": {"windmill": {"growthRewards": [{"score": 5}]}}})",
         "improvementData windmill: growthRewards have a score"},
        {R"({"improvementData": {"hunting": {"rewards": [{"score": 5}]}}})", "improvementData hunting: rewards have a score"},
        {R"({"improvementData": {"fungi": {"cost": 1}}})", "improvementData fungi: it spreads with a cost or rewards"},
        {R"({"improvementData": {"monument3": {"cost": 0}}})", "improvementData monument3: it gives population for nothing"},
        {R"({"improvementData": {"enchantwhale": {"cost": 6}}})",
         "improvementData enchantwhale: it costs 6, and disbanding its unit pays 7"},
        {R"({"unitData": {"segment": {"cost": 2}}})", "unitData segment: cost is 2"},
        {R"({"improvementData": {"port": {"rewards": [{"currency": 1}]}}})",
         "improvementData port: it stays, and its rewards have currency"},
        {R"({"improvementData": {"canal": {"cost": 0}}})", "improvementData canal: it costs nothing and can be repeated"},
    };
    // The rules as they are must give no complaint. Otherwise the cases below would find that
    // complaint next to their own.
    EXPECT_THAT(Check(Patched(NEWEST, "{}")), IsEmpty());
    // ElementsAre with one matcher asks for exactly one complaint. StartsWith leaves the end of
    // its wording open, so explanations can be reworded without touching the table.
    for (const auto& [patch, complaint] : cases)
        EXPECT_THAT(Check(Patched(NEWEST, patch)), ElementsAre(StartsWith(complaint))) << patch;
}

/// Whatever else names it misses it, too.
TEST(PlayRules, FindAMissingResource)
{
    // Contains lets other complaints stand beside this one, where ElementsAre would fail on them.
    EXPECT_THAT(Check(Patched(NEWEST, R"({"resourceData": {"game": null}})")),
                testing::Contains(StartsWith("resourceData game: it is missing")));
}

// In the first case both improvements of the circle are named, in whatever order they are found.
// In the second, clearforest creates nothing, so the circle has one member and one complaint is
// due.
TEST(PlayRules, FindCirclesOfMoney)
{
    // Woods that grow for what clearing them pays.
    EXPECT_THAT(Check(Patched(NEWEST, R"({"improvementData": {"clearforest": {"rewards": [{"currency": 7}]}}})")),
                testing::UnorderedElementsAre(StartsWith("improvementData clearforest: it leads back"),
                                              StartsWith("improvementData growforest: it leads back")));
    // What changes nothing can be done for ever.
    EXPECT_THAT(Check(Patched(NEWEST, R"({"improvementData": {"clearforest": {"creates": []}}})")),
                ElementsAre(StartsWith("improvementData clearforest: it leads back")));
}

// The first loop shows that no check is applied to a version whose rules were different; the table
// then shows that the checks still find faults there.
TEST(PlayRules, OlderVersionsKeepToWhatTheirRulesKnow)
{
    for (int32_t version = 9; version <= NEWEST; ++version)
        EXPECT_THAT(Check(Patched(version, "{}"), version), IsEmpty()) << version;
    // The version comes first, since the same number picks the text to patch and the rules to
    // judge it by. A case with text from 16 and a check for NEWEST could bring complaints that
    // have nothing to do with the patch.
    const std::tuple<int32_t, const char*, const char*> cases[] = {
        {19, R"({"unitData": {"crab": {"unitAbilities": ["autoflood"]}}})", "unitData crab: it has autoflood"},
        {16, R"({"techData": {"sailing": {"unitUnlocks": ["ship", "scoutship"]}}})",
         "unitData scoutship: a technology unlocks it"},
        {16, R"({"techData": {"diplomacy": {"taskUnlocks": []}}})", "taskData explorer: no technology starts it"},
        {9, R"({"techData": {"diplomacy": {"abilityUnlocks": ["embassy"]}}})", "techData diplomacy: it grants embassy"},
    };
    for (const auto& [version, patch, complaint] : cases)
        EXPECT_THAT(Check(Patched(version, patch), version), ElementsAre(StartsWith(complaint))) << patch;
}

} // namespace play_rules_test
