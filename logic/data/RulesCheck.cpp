/*
 * Tests a parsed text of the rules or of the avatars against tables of constraints and returns
 * what breaks them as complaints. Each row of a table joins a rule, the consequence of breaking it
 * and a test function; the test walks the data and calls complain for what it finds, so one run
 * can report many things. CheckRules and CheckAvatars are the ways in, and ToString turns a
 * complaint into a line to read. The tests only read the text and share no state, so none relies
 * on another having run.
 */
#include "logic/data/RulesCheck.h"

#include "base/Format.h"
#include "logic/data/DataExtensions.h"
#include "logic/data/RulesConstraint.h"

#include <array>
#include <set>

namespace {

// The faults already lie in text.faults; this only passes on those of one kind. With the kind as a
// template argument, each kind becomes a plain function that can stand in a row of its own, with
// its own rule and consequence.
template<TextFault::Kind KIND, class Text> void TestText(const Text& text, const Complain<Text>& complain)
{
    for (const TextFault& fault : text.faults)
        if (fault.kind == KIND) complain(fault.section, fault.entry, fault.text);
}

using ComplainFaces = Complain<AvatarText>;

// ---- Tribes

void TestClimates(const RulesText& text, const ComplainRules& complain)
{
    constexpr int32_t ALWAYS_FROZEN = 15;
    // Climates met so far. Of two tribes with the same climate, the one that comes later in the
    // walk gets the complaint.
    std::set<int32_t> taken;
    for (const TribeData* tribe : text.data.GetAllTribes()) {
        if (tribe->climate != tribe->style)
            complain(*tribe, Format("climate is {0} and style {1}", tribe->climate, tribe->style));
        if (tribe->climate < 1) complain(*tribe, Format("climate is {0}", tribe->climate));
        if (!taken.insert(tribe->climate).second)
            complain(*tribe, Format("another tribe has the climate {0} too", tribe->climate));
        // Works in both directions: another tribe with climate 15 is reported, and so is vazorav
        // with any other climate. If vazorav has no entry, the lookup gives null and any tribe
        // with 15 is reported.
        if ((tribe->climate == ALWAYS_FROZEN) != (tribe == text.data.TryGetData(TribeData::Type::Vazorav)))
            complain(*tribe, Format("climate is {0}, but {1} belongs to vazorav", tribe->climate, ALWAYS_FROZEN));
    }
}

// Each gap gets its own complaint, so a tribe without language, unit and resource is reported
// three times. Null entries among the resources are passed over here, as names without an entry
// belong to the row for references.
void TestStart(const RulesText& text, const ComplainRules& complain)
{
    for (const TribeData* tribe : text.data.GetAllTribes()) {
        if (tribe->language.empty()) complain(*tribe, "language is empty");
        if (!tribe->startingUnit) complain(*tribe, "there is no startingUnit");
        if (tribe->startingResource.empty()) complain(*tribe, "there is no startingResource");
        for (const ResourceData* resource : tribe->startingResource)
            if (resource && resource->resourceTerrainRequirements.empty())
                complain(*tribe, "its startingResource lies on no terrain");
    }
}

// A tribe is reported only if all three kinds of land are switched off. A kind without a modifier
// counts as present: field 0 and forest 0 with no entry for mountain passes, while 0 for all three
// does not.
void TestTerrain(const RulesText& text, const ComplainRules& complain)
{
    constexpr std::array LAND{TerrainData::Type::Field, TerrainData::Type::Forest, TerrainData::Type::Mountain};
    for (const TribeData* tribe : text.data.GetAllTribes())
        if (std::ranges::all_of(LAND, [&](TerrainData::Type terrain) {
                const float* modifier = tribe->terrainModifier.Find(terrain);
                return modifier && *modifier <= 0;
            }))
            complain(*tribe, "its land has neither field nor forest nor mountain");
}

void TestStartingTech(const RulesText& text, const ComplainRules& complain)
{
    for (const TribeData* tribe : text.data.GetAllTribes()) {
        // Two separate demands: basic itself has to be in the list, and the technologies of the
        // list taken together have to open field, whichever of them does so.
        if (!Has(tribe->startingTech, text.data.TryGetData(TechData::Type::Basic))) complain(*tribe, "startingTech lacks basic");
        if (!DataExtensions::Contains(text.data.GetMovementsWithUnlockedTeck(tribe->startingTech), TerrainData::Type::Field))
            complain(*tribe, "startingTech does not open field");
    }
}

// Compares pointers: as long as the tribe puts nothing in the place of a definition, GetOverride
// gives back the very same object. Any other result means that the tribe starts with something it
// replaces.
void TestOwnOverrides(const RulesText& text, const ComplainRules& complain)
{
    for (const TribeData* tribe : text.data.GetAllTribes()) {
        for (const TechData* tech : tribe->startingTech)
            if (text.data.GetOverride(tech, tribe) != tech) complain(*tribe, "it replaces a technology of its startingTech");
        if (text.data.GetOverride(tribe->startingUnit, tribe) != tribe->startingUnit)
            complain(*tribe, "it replaces its startingUnit");
    }
}

void TestTreeSize(const RulesText& text, const ComplainRules& complain)
{
    for (const TribeData* tribe : text.data.GetAllTribes()) {
        // Counts one step for the start and one for each unlock, not for each technology, so one
        // that two others unlock counts twice. Three technologies with 2, 1 and 0 unlocks make 1 +
        // 2 + 1 + 0 = 4. Reaching the limit exactly is already too much.
        size_t steps = 1;
        for (const TechData* tech : text.data.GetAllTechForTribe(tribe)) steps += tech->techUnlocks.size();
        if (steps >= GameLogicData::TECH_TREE_STEPS) complain(*tribe, Format("the walk takes {0} steps or more", steps));
    }
}

void TestNature(const RulesText& text, const ComplainRules& complain)
{
    // A text without nature passes, as does one where nature's unit is left out.
    const TribeData* nature = text.data.TryGetData(TribeData::Type::Nature);
    if (nature && nature->startingUnit) complain(*nature, "it has a startingUnit");
}

// ---- Units and technologies

void TestPassenger(const RulesText& text, const ComplainRules& complain)
{
    // A text without a warrior passes here; TestKnownUnits reports that.
    const UnitData* warrior = text.data.TryGetData(UnitData::Type::Warrior);
    if (warrior && Has(warrior->unitAbilities, UnitAbility::Type::Carry)) complain(*warrior, "it has carry");
}

// Health that the text leaves at 0 is caught as well as a negative one.
void TestHealth(const RulesText& text, const ComplainRules& complain)
{
    for (const auto& [type, unit] : text.data.units)
        if (unit.health < 1) complain(unit, Format("health is {0}", unit.health));
}

void TestDefenceBonus(const RulesText& text, const ComplainRules& complain)
{
    // Looks at each terrain of each technology by itself, so one technology can be reported
    // several times. A bonus of 1 is reported, 2 is not.
    for (const auto& [type, tech] : text.data.tech)
        for (const auto& [terrain, bonus] : tech.defenceBonusUnlocks)
            if (bonus < 2) complain(tech, Format("its bonus on {0} is {1}", EnumExtensions::GetName(terrain), bonus));
}

// ---- Buildings

void TestCity(const RulesText& text, const ComplainRules& complain)
{
    const ImprovementData* city = text.data.TryGetData(ImprovementData::Type::City);
    // The absence of a city is left to TestKnownImprovements; going on would read through a null
    // pointer.
    if (!city) return;
    if (city->maxLevel) complain(*city, Format("maxLevel is {0}", city->maxLevel));
    if (!city->adjacencyImprovements.empty()) complain(*city, "it has adjacencyImprovements");
    if (Has(city->improvementAbilities, ImprovementAbility::Type::Patina)) complain(*city, "it has patina");
}

void TestPatina(const RulesText& text, const ComplainRules& complain)
{
    // Only patina makes growthRate matter here. A building with patina that names no growthRate
    // has the default 0 and is reported; one without patina may keep the 0.
    for (const auto& [type, improvement] : text.data.improvements)
        if (Has(improvement.improvementAbilities, ImprovementAbility::Type::Patina) && improvement.growthRate < 1)
            complain(improvement, Format("growthRate is {0}", improvement.growthRate));
}

void TestWork(const RulesText& text, const ComplainRules& complain)
{
    for (const auto& [type, improvement] : text.data.improvements) {
        // Work is paid for each level, so a building with work needs a source of levels:
        // neighbours, one of two abilities, or being one of the two types named here. maxLevel is
        // not asked, since it bounds levels without giving any. A new way to gain levels has to be
        // added here too, or its buildings are reported.
        const bool hasLevels = !improvement.adjacencyImprovements.empty() ||
                               Has(improvement.improvementAbilities, ImprovementAbility::Type::Patina) ||
                               Has(improvement.improvementAbilities, ImprovementAbility::Type::Exponential) ||
                               type == ImprovementData::Type::IceBank || type == ImprovementData::Type::LightHouse;
        // Work of 0 or less is not looked at.
        if (improvement.work > 0 && !hasLevels) complain(improvement, Format("work is {0}", improvement.work));
    }
}

// Adds up population, currency and score separately over the whole list, so a negative entry is
// accepted if others make up for it. Population 3 and -1 give 2 and pass; currency 2 and -5 give
// -3 and are reported.
void TestRewards(const RulesText& text, const ComplainRules& complain)
{
    for (const auto& [type, improvement] : text.data.improvements)
        for (const int32_t Rewards::*kind : {&Rewards::population, &Rewards::currency, &Rewards::score}) {
            int32_t sum = 0;
            for (const Rewards& reward : improvement.rewards) sum += reward.*kind;
            if (sum < 0) complain(improvement, Format("its rewards add up to {0}", sum));
        }
}

/// The level of the first counts in that of the second, through others or not.
bool Counts(const ImprovementData& second, const ImprovementData& first, std::set<const ImprovementData*>& seen)
{
    // Walks the neighbours depth first. The comparison with first comes before the insertion into
    // seen, so the way back to the start is found, while any other building is entered once and a
    // circle elsewhere cannot make the walk endless. Neighbours that name only a resource have no
    // improvement and are skipped. If A counts B and B counts A, asking for A goes to B, which is
    // new, and from there meets A: true.
    return std::any_of(second.adjacencyImprovements.begin(), second.adjacencyImprovements.end(), [&](const auto& neighbor) {
        const ImprovementData* counted = neighbor.improvement;
        return counted && (counted == &first || (seen.insert(counted).second && Counts(*counted, first, seen)));
    });
}

void TestLevelCircles(const RulesText& text, const ComplainRules& complain)
{
    for (const auto& [type, improvement] : text.data.improvements) {
        // Has to be empty for each building, as entries left from an earlier walk would cut this
        // one short. Each member of a circle is reported, but not a building that merely leads
        // into one: if C counts A, and A and B count each other, the walk from C ends at the
        // second A.
        std::set<const ImprovementData*> seen;
        if (Counts(improvement, improvement, seen)) complain(improvement, "adjacencyImprovements lead back to it");
    }
}

void TestBridge(const RulesText& text, const ComplainRules& complain)
{
    const ImprovementData* bridge = text.data.TryGetData(ImprovementData::Type::Bridge);
    // All three conditions share one complaint, so a bridge is reported at most once. A text
    // without a bridge passes.
    if (bridge && (bridge->maxLevel != 0 || !bridge->adjacencyImprovements.empty() || !bridge->growthRewards.empty()))
        complain(*bridge, "it has a maxLevel, adjacencyImprovements or growthRewards");
}

void TestRebels(const RulesText& text, const ComplainRules& complain)
{
    // The ability is looked for on the unit that each tribe really gets in place of the dagger, so
    // a tribe's own replacement has to be independent too. The complaint names that unit, not the
    // tribe.
    const UnitData* common = text.data.TryGetData(UnitData::Type::Dagger);
    for (const TribeData* tribe : text.data.GetAllTribes())
        if (const UnitData* rebel = text.data.GetOverride(common, tribe);
            rebel && !Has(rebel->unitAbilities, UnitAbility::Type::Independent))
            complain(*rebel, "it lacks independent");
}

// ---- What the rules create or ask for by its name

void TestKnownTribes(const RulesText& text, const ComplainRules& complain)
{
    constexpr int32_t COMMON_CLIMATE = 2;
    // There is no definition to attach the complaint to, so the section and the name are given as
    // words. The other tests for absent entries do the same.
    for (const TribeData::Type type : {TribeData::Type::Zizerazo, TribeData::Type::Doruvuv})
        if (!text.data.TryGetData(type)) complain("tribeData", EnumExtensions::GetName(type), "it is missing");
    // Goes from the climate to a tribe type and from there to its entry. An entry that has
    // alienclimate is as bad as none. The complaint leaves its entry empty, since no single tribe
    // is at issue.
    const TribeData* common = text.data.TryGetData(text.data.GetTribeTypeFromStyle(COMMON_CLIMATE));
    if (!common || Has(common->tribeAbilities, TribeAbility::Type::AlienClimate))
        complain("tribeData", "", Format("no tribe without alienclimate has the climate {0}", COMMON_CLIMATE));
}

// Asks only whether the entries exist; where they may lie is checked by TestStart, and just for
// the resources that tribes start with.
void TestKnownResources(const RulesText& text, const ComplainRules& complain)
{
    for (const ResourceData::Type type : {ResourceData::Type::Fish, ResourceData::Type::Fruit, ResourceData::Type::Game})
        if (!text.data.TryGetData(type)) complain("resourceData", EnumExtensions::GetName(type), "it is missing");
}

void TestKnownImprovements(const RulesText& text, const ComplainRules& complain)
{
    using enum ImprovementData::Type;
    // The number is the first version that must have the building. A text of version 16 may lack
    // the lighthouse, one of version 17 may not.
    constexpr std::pair<ImprovementData::Type, int32_t> KNOWN[] = {{City, 1}, {Ruin, 1}, {LightHouse, 17}};
    for (const auto& [type, firstVersion] : KNOWN)
        if (text.version >= firstVersion && !text.data.TryGetData(type))
            complain("improvementData", EnumExtensions::GetName(type), "it is missing");
}

void TestKnownUnits(const RulesText& text, const ComplainRules& complain)
{
    using enum UnitData::Type;
    constexpr int32_t EVER = INT32_MAX;
    // None stands for "no condition" in the table below, so a row that carries it is tested
    // without looking at any unit's abilities.
    constexpr UnitAbility::Type ALWAYS = UnitAbility::Type::None;
    struct Created {
        UnitData::Type type;
        UnitAbility::Type because; // some unit has this ability
        // Both ends belong to the range. Rows that give no versions hold for version 1 and all
        // later ones.
        int32_t firstVersion = 1, lastVersion = EVER;
        bool isCarrier = false;
    };
    // Ranges that follow each other hand a role from one unit to the next: version 16 needs the
    // battleship, 17 and 18 the bombership, 19 and later the rammership. When a unit is replaced,
    // close its range and open the new one at the next version, or old texts are reported for
    // lacking it.
    constexpr Created CREATED[] = {
        {Warrior, ALWAYS},
        {Giant, ALWAYS},
        {Swordsman, ALWAYS},
        {Dagger, UnitAbility::Type::Infiltrate},
        {Segment, UnitAbility::Type::Eat},
        {Centipede, UnitAbility::Type::Eat},
        // what units become on the water
        {Boat, ALWAYS, 1, 16, true},
        {Cloak_Boat, ALWAYS, 1, EVER, true},
        {Pirate, ALWAYS, 13, EVER, true},
        {Transportship, ALWAYS, 17, EVER, true},
        {Juggernaut, ALWAYS, 17, EVER, true},
        // what lies in ruins
        {Battleship, ALWAYS, 1, 16},
        {Bombership, ALWAYS, 17, 18},
        {Rammership, ALWAYS, 19, EVER},
    };
    const auto& units = text.data.units;
    for (const Created& created : CREATED) {
        // A conditional row counts only if some unit of this text has the ability: without any
        // unit that has infiltrate, the dagger may be absent.
        const bool isCreated = created.because == ALWAYS || std::any_of(units.begin(), units.end(), [&](const auto& entry) {
                                   return Has(entry.second.unitAbilities, created.because);
                               });
        if (!isCreated || text.version < created.firstVersion || text.version > created.lastVersion) continue;
        const UnitData* unit = text.data.TryGetData(created.type);
        if (!unit)
            complain("unitData", EnumExtensions::GetName(created.type), "it is missing");
        else if (created.isCarrier)
            for (const UnitAbility::Type ability : {UnitAbility::Type::Carry, UnitAbility::Type::Swim})
                if (!Has(unit->unitAbilities, ability)) complain(*unit, Format("it lacks {0}", EnumExtensions::GetName(ability)));
    }
}

// A row's first two texts end up in the printed complaint, the second after the word "otherwise",
// so both have to read well there. A new test does nothing until it has a row here.
constexpr Constraint<RulesText> RULES[] = {
    {"keys name fields, each once", "they are ignored in silence", TestText<TextFault::Kind::Key>},
    {"what is named has an entry", "the reference is empty or the terrain missing", TestText<TextFault::Kind::Reference>},
    {"idx is the number of the name, in all texts", "its type is wrong, or depends on which text came first",
     TestText<TextFault::Kind::Number>},
    {"a tribe has a climate of its own, which is its style too", "its land is drawn as another's, never claimed or always frozen",
     TestClimates},
    {"a tribe has a language, a first unit and a first resource", "names are empty, nobody stands there or no map can be made",
     TestStart},
    {"a tribe has land to live on", "nothing grows around its cities", TestTerrain},
    {"a tribe knows basic and enters fields", "part of its tree stays out of reach, or its first unit at home", TestStartingTech},
    {"a tribe keeps what it starts with", "the technology is offered again, or the wrong unit trained", TestOwnOverrides},
    {"the walk through a tree takes less than 200 steps", "the tree is cut short", TestTreeSize},
    {"nature starts without a unit", "one stands off the map", TestNature},
    {"a warrior carries nobody", "its passenger gets a passenger, without end", TestPassenger},
    {"a unit has health", "it can never be fought", TestHealth},
    {"a defence bonus is 2 or more", "it has no effect", TestDefenceBonus},
    {"a city has no maxLevel, no adjacency and no patina", "it loses levels at the start of a turn", TestCity},
    {"patina has a growthRate of 1 or more", "it does not grow, or its levels are negative", TestPatina},
    {"no building counts itself, or others that count it, as a neighbour", "their levels drive each other up", TestLevelCircles},
    {"a bridge does not grow", "its direction counts as a level", TestBridge},
    {"rebels are independent", "they use up the places of the city in which they rise", TestRebels},
    {"only what grows by neighbours, age or ice works", "it pays nothing", TestWork},
    {"rewards take nothing away", "nobody knows what happens", TestRewards},
    {"the tribes that the rules name are there", "the tutorial or the land of some players has none", TestKnownTribes, true},
    {"the resources that every world has are there", "what lies beside a capital has no rules", TestKnownResources, true},
    {"the buildings that the rules place are there", "they have no rules", TestKnownImprovements, true},
    {"the units that the rules create are there, and ships carry", "nothing appears, or nobody gets ashore", TestKnownUnits,
     true},
};

// ---- Faces

void TestLayers(const AvatarText& text, const ComplainFaces& complain)
{
    using enum AvatarCategory::Type;
    // A layer without an entry and one with an empty list of parts get the same complaint. The
    // null test has to come first.
    for (const AvatarCategory::Type type : {Layer0, Layer1, Layer2, Layer3, Layer4}) {
        const AvatarCategory* category = text.data.TryGetData(type);
        if (!category || category->parts.empty()) complain("avatarCategory", EnumExtensions::GetName(type), "it has no parts");
    }
}

void TestParts(const AvatarText& text, const ComplainFaces& complain)
{
    for (const auto& [type, part] : text.data.avatarParts) {
        if (!part.colorPalette) complain(part, "it has no colorPalette");
        // Either picture is enough; only a part with neither is reported. The palette is asked for
        // separately, so a part can get two complaints.
        if (part.sprite.empty() && part.tintSprite.empty()) complain(part, "it has no sprite");
    }
}

// Shares the three text tests with the rules, but words their consequences for faces.
constexpr Constraint<AvatarText> FACES[] = {
    {"keys name fields, each once", "they are ignored in silence", TestText<TextFault::Kind::Key>},
    {"what is named has an entry", "a part is missing", TestText<TextFault::Kind::Reference>},
    {"idx is the number of the name", "everybody sees another face", TestText<TextFault::Kind::Number>},
    {"each layer has a part", "a face has a hole", TestLayers, true},
    {"a part has colours and a picture", "it cannot be seen", TestParts, true},
};

} // namespace

std::string RulesComplaint::ToString() const
{
    // An empty entry also drops the space before it, so the colon follows the section directly:
    // "tribeData: no tribe without alienclimate has the climate 2 (the tribes that the rules name
    // are there; otherwise ...)".
    return Format("{0}{1}{2}: {3} ({4}; otherwise {5})", section, entry.empty() ? "" : " ", entry, text, rule, otherwise);
}

std::vector<RulesComplaint> CheckRules(const RulesText& text)
{
    // Both sets of constraints write into this one list, the ones of this table first. The list
    // stays empty when nothing is reported.
    std::vector<RulesComplaint> complaints;
    Check<RulesText>(text, RULES, complaints);
    Check<RulesText>(text, PlayConstraints(), complaints);
    return complaints;
}

std::vector<RulesComplaint> CheckAvatars(const AvatarText& text)
{
    std::vector<RulesComplaint> complaints;
    // Avatars have a single table; PlayConstraints concerns only the rules.
    Check<AvatarText>(text, FACES, complaints);
    return complaints;
}
