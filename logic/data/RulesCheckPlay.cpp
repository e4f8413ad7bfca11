/*
 * Holds the rules that a text for players is measured against, as a table of constraints that
 * PlayConstraints hands out at the end. A row pairs the wording of a rule and of its consequence
 * with a test function, which reads the RulesText and calls complain for each slip it finds, so
 * one run can report many. The tests change nothing in the data and share no state, so the order
 * of the rows does not affect what a test finds. Several go tribe by tribe and resolve each
 * definition through GetOverride first, because a tribe can have its own version of a technology,
 * unit or improvement. Others compare text.version with three limits, since what an old text must
 * not have, a newer one may need.
 */
#include "base/Format.h"
#include "logic/data/DataExtensions.h"
#include "logic/data/RulesConstraint.h"
#include "logic/data/TileChanges.h"

#include <array>
#include <set>

// What a text for players has to keep so that every rule, every computer player and every screen gets on with it.

namespace {

using Improvement = ImprovementAbility::Type;
using Ability = UnitAbility::Type;

bool Has(const ImprovementData& improvement, Improvement ability) { return Has(improvement.improvementAbilities, ability); }
bool Has(const UnitData& unit, Ability ability) { return Has(unit.unitAbilities, ability); }

// Takes a reference, so a pointer has to be tested for null before it is handed over.
template<class T> const std::string& NameOf(const T& definition) { return EnumExtensions::GetName(definition.type()); }

/// The data versions after which the rules changed so much that the text has to differ.
constexpr int32_t LAST_WITHOUT_DIPLOMACY = 9, LAST_WITH_OLD_SHIPS = 16, LAST_WITHOUT_FLOODS = 19;

// Null when the text has no such technology. Callers have to test for it, because an incomplete
// text is just what these tests may be given.
const TechData* Tech(const RulesText& text, TechData::Type type) { return text.data.TryGetData(type); }

/// Calls visit(tech, depth) for each technology of each tribe, from basic on.
template<class F> void WalkTrees(const RulesText& text, F&& visit)
{
    // The walk goes breadth first: the queue grows while it is read, and i marks the next
    // technology to visit. One that can be reached by two ways is visited twice, each time with
    // the depth of that way, and one shared by several tribes is visited again for each of them.
    for (const TribeData* tribe : text.data.GetAllTribes()) {
        std::vector<std::pair<const TechData*, int32_t>> queue{{Tech(text, TechData::Type::Basic), 0}};
        // A text may hold technologies that lead back to each other, and then the queue would
        // never run out. TECH_TREE_STEPS ends the walk in that case.
        for (size_t i = 0; i < queue.size() && i < GameLogicData::TECH_TREE_STEPS; ++i) {
            // This has to be a copy. The emplace_back below can move the queue's storage, and a
            // reference into it would dangle while depth is still being read.
            const auto [common, depth] = queue[i];
            // The queue holds definitions as the parent names them, and the tribe's own version is
            // looked up only here. The branches that follow are therefore those of the tribe's
            // version, not of the common one.
            const TechData* tech = text.data.GetOverride(common, tribe);
            if (!tech) continue;
            visit(*tribe, *tech, depth);
            for (const TechData* next : tech->techUnlocks) queue.emplace_back(next, depth + 1);
        }
    }
}

// ---- The tree of technologies

void TestPrices(const RulesText& text, const ComplainRules& complain)
{
    // Depth serves as the expected price: basic stands at depth 0 and has to cost 0, what it leads
    // to costs 1, and so on. A technology that two ways reach at different depths cannot satisfy
    // both and is complained of.
    WalkTrees(text, [&](const TribeData&, const TechData& tech, int32_t depth) {
        if (tech.cost != depth) complain(tech, Format("cost is {0} on tier {1}", tech.cost, depth));
    });
}

// Judges each technology by its own number of branches and by the largest number among those it
// leads to. Tier 2 is not limited when it is visited itself, because its branches were already
// counted as "most" from tier 1; from tier 3 on nothing may follow.
void TestShape(const RulesText& text, const ComplainRules& complain)
{
    WalkTrees(text, [&](const TribeData& tribe, const TechData& tech, int32_t depth) {
        const size_t count = tech.techUnlocks.size();
        size_t most = 0;
        // The followers are counted in the tribe's version, as WalkTrees will visit them. One that
        // resolves to nothing adds nothing to "most", though it still counts as a branch.
        for (const TechData* next : tech.techUnlocks)
            if (const TechData* own = text.data.GetOverride(next, &tribe)) most = std::max(most, own->techUnlocks.size());
        // On tier 1 there is room for one follower with up to two of its own, or for two followers
        // with at most one each. So 1 follower leading to 2 fits, 2 followers of which one leads
        // to 2 do not, and 3 followers never do.
        const bool fits = depth == 0   ? count <= 5
                          : depth == 1 ? count <= 1 ? most <= 2 : count == 2 && most <= 1
                                       : depth < 3 || count == 0;
        if (!fits) complain(tech, Format("on tier {0} it leads to {1} others, of which one leads to {2}", depth, count, most));
    });
}

// Goes over the table instead of the trees, so a technology is counted once and even if no tribe
// can reach it. The sum covers units, improvements, movement, defence bonuses, player abilities
// and tasks; followers in the tree do not count. One unit, one improvement and two terrains make
// 4, which is the most allowed.
void TestUnlocks(const RulesText& text, const ComplainRules& complain)
{
    for (const auto& [type, tech] : text.data.tech) {
        if (type == TechData::Type::Basic) continue; // it shows the tribe's head
        const size_t count = tech.unitUnlocks.size() + text.data.GetImprovementsFromTech(&tech, nullptr).size() +
                             tech.movementUnlocks.Size() + tech.defenceBonusUnlocks.Size() + tech.abilityUnlocks.size() +
                             tech.taskUnlocks.size();
        if (count < 1 || count > 4) complain(tech, Format("it unlocks {0} things", count));
    }
}

void TestTwice(const RulesText& text, const ComplainRules& complain)
{
    // The set starts empty for each tribe, as two tribes may well learn the same thing.
    for (const TribeData* tribe : text.data.GetAllTribes()) {
        std::set<const void*> known;
        // Things are told apart by address, which lets units and improvements share one set. Two
        // definitions count as the same only if they are the same object; a null entry is passed
        // over.
        const auto add = [&](const auto* unlocked) {
            if (unlocked && !known.insert(unlocked).second) complain(*tribe, Format("it learns {0} twice", NameOf(*unlocked)));
        };
        for (const TechData* tech : text.data.GetAllTechForTribe(tribe)) {
            for (const UnitData* unit : tech->unitUnlocks) add(unit);
            for (const ImprovementData* improvement : tech->improvementUnlocks) add(improvement);
        }
    }
}

// Looks at basic first, which must open field and forest and unlock warrior, and then at the four
// terrains that a common technology has to open.
void TestLand(const RulesText& text, const ComplainRules& complain)
{
    const TechData* basic = Tech(text, TechData::Type::Basic);
    // Everything below reads through basic, so without it this one complaint has to end the test.
    if (!basic) return complain("techData", "basic", "it is missing");
    for (const TerrainData::Type terrain : {TerrainData::Type::Field, TerrainData::Type::Forest})
        if (!basic->movementUnlocks.Contains(terrain))
            complain(*basic, Format("it does not open {0}", EnumExtensions::GetName(terrain)));
    if (!DataExtensions::Contains(basic->unitUnlocks, UnitData::Type::Warrior)) complain(*basic, "it does not unlock warrior");

    // With a null tribe the list is that of the common tree, free of any tribe's overrides.
    const std::vector<const TechData*> common = text.data.GetAllTechForTribe(static_cast<const TribeData*>(nullptr));
    using enum TerrainData::Type;
    for (const TerrainData::Type terrain : {Mountain, Water, Ocean, Ice}) {
        const TechData* first = text.data.GetTechThatUnlocks(terrain);
        // It is not enough that some technology opens the terrain: the one that GetTechThatUnlocks
        // returns must be in the common tree. If a tribe's own technology is returned instead,
        // that is the one complained of. If there is none at all, the entry stays empty.
        if (!Has(common, first))
            complain("techData", first ? NameOf(*first) : "",
                     Format("no common one opens {0} before", EnumExtensions::GetName(terrain)));
    }
}

void TestAskedByName(const RulesText& text, const ComplainRules& complain)
{
    using enum TechData::Type;
    // An override under one of these four types would give a tribe something else than what is
    // asked for by that type, so not even a harmless one is accepted.
    for (const TribeData* tribe : text.data.GetAllTribes())
        for (const TechData::Type type : {Basic, Shields, Diplomacy, Roads})
            if (tribe->techOverrides.Contains(type)) complain(*tribe, Format("it replaces {0}", EnumExtensions::GetName(type)));

    const std::pair<TechData::Type, PlayerAbility::Type> abilities[] = {{Shields, PlayerAbility::Type::PeaceTreaty},
                                                                        {Diplomacy, PlayerAbility::Type::Embassy}};
    // Asked only from data version 10 on. A text of version 9 passes even without these
    // technologies, and TestOldPeace forbids it the same two abilities. Both tests use the same
    // limit, so no version is both required to have them and forbidden to.
    for (const auto& [type, ability] : abilities)
        if (const TechData* tech = Tech(text, type);
            text.version > LAST_WITHOUT_DIPLOMACY && (!tech || !Has(tech->abilityUnlocks, ability)))
            complain("techData", EnumExtensions::GetName(type),
                     Format("it does not grant {0}", EnumExtensions::GetName(ability)));
    // Unlike the abilities above, this holds for every data version. A missing technology and one
    // that lacks road lead to the same complaint.
    if (const TechData* roads = Tech(text, Roads);
        !roads || !DataExtensions::Contains(roads->improvementUnlocks, ImprovementData::Type::Road))
        complain("techData", "roads", "it does not unlock road");

    const std::pair<TechData::Type, TerrainData::Type> bonuses[] = {
        {Aquatism, TerrainData::Type::Water}, {Archery, TerrainData::Type::Forest}, {Meditation, TerrainData::Type::Mountain}};
    // A missing technology counts as one without the bonus, so these three have to exist in every
    // text for players.
    for (const auto& [type, terrain] : bonuses)
        if (const TechData* tech = Tech(text, type); !tech || !tech->defenceBonusUnlocks.Contains(terrain))
            complain("techData", EnumExtensions::GetName(type),
                     Format("it gives no bonus on {0}", EnumExtensions::GetName(terrain)));

    // Whoever knows it skates.
    for (const TribeData* tribe : text.data.GetAllTribes())
        if (Has(text.data.GetAllTechForTribe(tribe), Tech(text, Vazoravm)) != (tribe->type() == TribeData::Type::Vazorav))
            complain(*tribe, "vazoravm is in the wrong tree");
}

// ---- Tribes

void TestFirstLand(const RulesText& text, const ComplainRules& complain)
{
    for (const TribeData* tribe : text.data.GetAllTribes()) {
        // The size is tested first, so the first element is read only if there is one. The test
        // goes on after this complaint, because the land can still be judged with whatever
        // technologies are listed.
        if (tribe->startingTech.size() < 2 || !DataExtensions::IsType(tribe->startingTech[0], TechData::Type::Basic))
            complain(*tribe, "startingTech is not basic and then its own");
        const std::vector<const TerrainData*> open = text.data.GetMovementsWithUnlockedTeck(tribe->startingTech);
        // Only the first starting resource decides which land has to be open. A tribe without one
        // has nothing to test here.
        const ResourceData* first = tribe->startingResource.empty() ? nullptr : tribe->startingResource[0];
        if (!first) continue;
        for (const TerrainData* terrain : first->resourceTerrainRequirements) {
            // For Vazorav, water is replaced by ice before the question is asked. If its first
            // resource lies in water, its startingTech therefore has to open ice, and whether it
            // opens water does not matter.
            const bool willFreeze =
                tribe->type() == TribeData::Type::Vazorav && DataExtensions::IsType(terrain, TerrainData::Type::Water);
            const TerrainData* land = willFreeze ? text.data.TryGetData(TerrainData::Type::Ice) : terrain;
            if (land && !Has(open, land)) complain(*tribe, Format("startingTech does not open {0}", NameOf(*land)));
        }
    }
}

void TestWaysToWork(const RulesText& text, const ComplainRules& complain)
{
    // An improvement that a tribe overrides may not be tied to a resource, neither in the common
    // version nor in the tribe's own. Both are looked at, because a resource in only one of them
    // already makes the two ways differ.
    for (const TribeData* tribe : text.data.GetAllTribes())
        for (const auto& [type, own] : tribe->improvementOverrides) {
            // Null if the tribe overrides something that has no common version. The loop below
            // then runs over an empty list instead of reading through it.
            const ImprovementData* common = text.data.TryGetData(type);
            for (const ImprovementData* improvement : {common, own})
                for (const TerrainRequirements& requirement :
                     improvement ? improvement->terrainRequirements : std::vector<TerrainRequirements>())
                    if (requirement.resource) complain(*tribe, Format("it overrides {0}", NameOf(*improvement)));
        }
}

// Follows the giant of each tribe through what it grows into. At each step some unit from the
// starting technologies must name the present one in upgradesFrom, and has to be hidden. The walk
// ends well at a unit without Grow.
void TestGrowth(const RulesText& text, const ComplainRules& complain)
{
    for (const TribeData* tribe : text.data.GetAllTribes()) {
        std::vector<const UnitData*> ready;
        for (const TechData* tech : tribe->startingTech)
            if (tech) ready.insert(ready.end(), tech->unitUnlocks.begin(), tech->unitUnlocks.end());
        const UnitData* unit = text.data.GetOverride(text.data.TryGetData(UnitData::Type::Giant), tribe);
        // Units that upgrade from each other in a ring would keep this going forever. A chain
        // without repetition cannot be longer than the table of units, so its size is enough of a
        // limit.
        for (size_t steps = 0; unit && Has(*unit, Ability::Grow) && steps < text.data.units.Size(); ++steps) {
            // The match is by address: upgradesFrom has to point to the very version that the walk
            // has reached. If the tribe overrides its giant, a unit that names the common giant is
            // not found.
            const auto next =
                std::find_if(ready.begin(), ready.end(), [&](const UnitData* u) { return u && u->upgradesFrom == unit; });
            if (next == ready.end()) {
                complain(*tribe, Format("startingTech has nothing for {0} to become", NameOf(*unit)));
                break;
            }
            if (!(*next)->hidden) complain(**next, "it can be trained");
            unit = *next;
        }
    }
    // This covers every unit of the table that has Grow, also those that no giant leads to.
    for (const auto& [type, unit] : text.data.units)
        if (Has(unit, Ability::Grow) && unit.growthRate < 1) complain(unit, Format("growthRate is {0}", unit.growthRate));
}

void TestSpecialTribes(const RulesText& text, const ComplainRules& complain)
{
    using enum TribeAbility::Type;
    // Flooded is asked of Zovodazu only from data version 20 on. TestFloods forbids it up to
    // version 19, so a text of version 19 needs Spread alone.
    const std::pair<TribeData::Type, std::vector<TribeAbility::Type>> needs[] = {
        {TribeData::Type::Zovodazu, text.version > LAST_WITHOUT_FLOODS ? std::vector{Flooded, Spread} : std::vector{Spread}},
        {TribeData::Type::Vazorav, {AlienClimate, Spread}},
        {TribeData::Type::Doruvuv, {PoisonResist}}};
    // A tribe that the text does not have is passed over; only one that is there has to be
    // complete.
    for (const auto& [type, abilities] : needs)
        if (const TribeData* tribe = text.data.TryGetData(type))
            for (const TribeAbility::Type ability : abilities)
                if (!Has(tribe->tribeAbilities, ability))
                    complain(*tribe, Format("it lacks {0}", EnumExtensions::GetName(ability)));

    for (const TribeData* tribe : text.data.GetAllTribes())
        if (tribe->bonus == TribeData::BonusEnum::Spores && !text.data.TryGetData(ImprovementData::Type::Fungi))
            complain(*tribe, "its bonus needs fungi");

    const TribeData* vazorav = text.data.TryGetData(TribeData::Type::Vazorav);
    // Without Vazorav this starts as true, so the complaint below, which reads through the
    // pointer, is reached only if the tribe is there.
    bool freezes = !vazorav;
    for (const TechData* tech : text.data.GetAllTechForTribe(vazorav))
        for (const UnitData* common : tech->unitUnlocks)
            if (const UnitData* unit = text.data.GetOverride(common, vazorav)) freezes |= Has(*unit, Ability::Freeze);
    if (!freezes) complain(*vazorav, "no unit of its tree has freeze");
    if (const ImprovementData* bank = text.data.TryGetData(ImprovementData::Type::IceBank))
        if (!DataExtensions::Contains(bank->adjacencyImprovements, ImprovementData::Type::VazoravClimate))
            complain(*bank, "it does not name vazoravclimate as a neighbour");
}

// Keeps the first turn of Zizerazo narrow: harvestfruit must be the one improvement that can be
// bought, it has to give population, and hunting must still be unknown but directly within reach.
// Without the tribe or the improvement there is nothing to test.
void TestTutorial(const RulesText& text, const ComplainRules& complain)
{
    const TribeData* tribe = text.data.TryGetData(TribeData::Type::Zizerazo);
    const ImprovementData* harvest = text.data.TryGetData(ImprovementData::Type::HarvestFruit);
    if (!tribe || !harvest) return;
    if (DataExtensions::GetPopulation(harvest->rewards) < 1) complain(*harvest, "it gives no population");

    bool canHarvest = false;
    for (const TechData* tech : tribe->startingTech)
        for (const ImprovementData* improvement : text.data.GetImprovementsFromTech(tech, tribe)) {
            // Compared by address with the common harvestfruit, so any other definition in the
            // list counts as something else that can be bought.
            canHarvest |= improvement == harvest;
            if (improvement != harvest) complain(*tribe, Format("{0} can be bought in the first turn", NameOf(*improvement)));
        }
    if (!canHarvest) complain(*tribe, "it cannot harvestfruit in the first turn");
    if (DataExtensions::Contains(tribe->startingTech, TechData::Type::Hunting))
        complain(*tribe, "it knows hunting from the start");
    const TechData* basic = text.data.GetOverride(Tech(text, TechData::Type::Basic), tribe);
    // A missing basic is passed over here, since TestLand already complains of it.
    if (basic && !DataExtensions::Contains(basic->techUnlocks, TechData::Type::Hunting))
        complain(*basic, "it does not lead to hunting");
}

void TestTasks(const RulesText& text, const ComplainRules& complain)
{
    for (const auto& [type, task] : text.data.tasks) {
        // Null stands for none as well as for several unlocks, so both end in the complaint below,
        // together with one building that is not Unique.
        const ImprovementData* monument = task.improvementUnlocks.size() == 1 ? task.improvementUnlocks[0] : nullptr;
        if (!monument || !Has(*monument, Improvement::Unique)) complain(task, "it does not unlock one unique building");
    }
    using enum TaskData::Type;
    // Tasks that the text does not have are passed over. The task for explorers depends on the
    // data version and is tested in TestOldShips.
    for (const TaskData::Type type : {Pacifist, Genius, Wealth})
        if (text.data.TryGetData(type) && !text.data.GetRequiredTech(nullptr, type))
            complain("taskData", EnumExtensions::GetName(type), "no technology starts it");
}

void TestSkins(const RulesText& text, const ComplainRules& complain)
{
    if (text.data.skinData.Contains(SkinType::Default)) complain("skinData", "default", "it is there");
}

// ---- Units

constexpr std::array BOARDED = {UnitData::Type::Transportship, UnitData::Type::Juggernaut, UnitData::Type::Pirate,
                                UnitData::Type::Cloak_Boat, UnitData::Type::Boat};

// Concerns units with Carry only. Their movementTerrain must be empty, as a list of terrains would
// restrict a ship that is to go wherever swimming allows.
void TestShips(const RulesText& text, const ComplainRules& complain)
{
    for (const auto& [type, unit] : text.data.units) {
        if (!Has(unit, Ability::Carry)) continue;
        if (!Has(unit, Ability::Swim)) complain(unit, "it cannot swim");
        if (!unit.movementTerrain.empty()) complain(unit, "it has movementTerrain");
        if (!unit.hidden) complain(unit, "it is not hidden");
    }
}

void TestWorth(const RulesText& text, const ComplainRules& complain)
{
    for (const auto& [type, unit] : text.data.units) {
        const bool isBoarded = std::find(BOARDED.begin(), BOARDED.end(), type) != BOARDED.end();
        // Works in both directions: a unit in BOARDED that costs 2 is wrong, and so is any other
        // unit that costs 0. A new unit that comes about by boarding therefore has to be added to
        // BOARDED as well.
        if (isBoarded != (unit.cost == 0)) complain(unit, Format("cost is {0}", unit.cost));
    }
}

/// What grown cities are given, and what other buildings create.
void TestGifts(const RulesText& text, const ComplainRules& complain)
{
    // A set, because tribes without a giant of their own share the common one, which should be
    // complained of once. It can also hold null, from an improvement that creates no unit, and the
    // last loop skips that.
    std::set<const UnitData*> gifts;
    for (const TribeData* tribe : text.data.GetAllTribes())
        gifts.insert(text.data.GetOverride(text.data.TryGetData(UnitData::Type::Giant), tribe));
    for (const auto& [type, improvement] : text.data.improvements) gifts.insert(DataExtensions::GetUnit(improvement.creates));
    for (const UnitData* gift : gifts)
        if (gift && !gift->hidden) complain(*gift, "it can be trained");
}

void TestFloodedLand(const RulesText& text, const ComplainRules& complain)
{
    // A unit that names one of these terrains needs a way in: either Navigate, or some technology
    // that opens the terrain. It does not matter here which tribe has that technology.
    for (const auto& [type, unit] : text.data.units)
        for (const TerrainData::Type terrain : {TerrainData::Type::Wetland, TerrainData::Type::Mangrove})
            if (DataExtensions::Contains(unit.movementTerrain, terrain) && !Has(unit, Ability::Navigate) &&
                !text.data.GetTechThatUnlocks(terrain))
                complain(unit, Format("it can never enter {0}", EnumExtensions::GetName(terrain)));
}

void TestDeadAbilities(const RulesText& text, const ComplainRules& complain)
{
    // One generic lambda serves four kinds of definition with four different enums. It complains
    // of each ability that also stands in the list given as unread.
    const auto test = [&](const auto& definition, const auto& abilities, const auto& unread) {
        for (const auto ability : abilities)
            if (std::find(std::begin(unread), std::end(unread), ability) != std::end(unread))
                complain(definition, Format("it has {0}", EnumExtensions::GetName(ability)));
    };
    // Once an ability in one of these four lists gets an effect, it has to be taken out of its
    // list, or a text that uses it is still complained of.
    constexpr Ability UNITS[] = {Ability::Build, Ability::Crush, Ability::Decay, Ability::Detect, Ability::Agent};
    constexpr Improvement IMPROVEMENTS[] = {Improvement::Block, Improvement::Expand, Improvement::Harvest,
                                            Improvement::Scientific};
    constexpr PlayerAbility::Type PLAYERS[] = {PlayerAbility::Type::Glide, PlayerAbility::Type::Dividend};
    constexpr TribeAbility::Type TRIBES[] = {TribeAbility::Type::Freeze};
    for (const auto& [type, unit] : text.data.units) test(unit, unit.unitAbilities, UNITS);
    for (const auto& [type, improvement] : text.data.improvements)
        test(improvement, improvement.improvementAbilities, IMPROVEMENTS);
    for (const auto& [type, tech] : text.data.tech) test(tech, tech.abilityUnlocks, PLAYERS);
    for (const auto& [type, tribe] : text.data.tribes) test(tribe, tribe.tribeAbilities, TRIBES);
}

/// Bots compare units by these alone, and never train one that another equals in all for no more stars.
void TestChoice(const RulesText& text, const ComplainRules& complain)
{
    constexpr Ability SEEN[] = {Ability::Dash,       Ability::Fortify,    Ability::Escape, Ability::Tentacles,
                                Ability::Infiltrate, Ability::FreezeArea, Ability::Skate};
    // Equal values count as beaten. Two units alike in all of this beat each other and are both
    // complained of. With the same values otherwise, a unit of cost 3 is beaten by one of cost 2,
    // unless it has an ability from SEEN that the cheaper one lacks; what the other has in
    // addition does not help it.
    const auto isBeaten = [&](const UnitData& unit, const UnitData& by) {
        return by.cost <= unit.cost && by.attack >= unit.attack && by.defence >= unit.defence && by.movement >= unit.movement &&
               by.range >= unit.range && std::all_of(std::begin(SEEN), std::end(SEEN), [&](Ability ability) {
                   return !Has(unit, ability) || Has(by, ability);
               });
    };
    for (const TribeData* tribe : text.data.GetAllTribes()) {
        std::set<const UnitData*> units;
        // Units are compared within one tribe's tree and in that tribe's version. Hidden ones are
        // left out, as they cannot be trained and so are no alternative.
        for (const TechData* tech : text.data.GetAllTechForTribe(tribe))
            for (const UnitData* common : tech->unitUnlocks)
                if (const UnitData* unit = text.data.GetOverride(common, tribe); unit && !unit->hidden) units.insert(unit);
        for (const UnitData* unit : units)
            for (const UnitData* other : units)
                if (other != unit && isBeaten(*unit, *other))
                    complain(*unit, Format("{0} is as good for no more", NameOf(*other)));
    }
}

// ---- Older data versions

void TestFloods(const RulesText& text, const ComplainRules& complain)
{
    if (text.version > LAST_WITHOUT_FLOODS) return;
    // The second argument is a pointer to a member, so the same loop can read the ability list of
    // tribes, technologies, units and improvements, which have different names and types.
    const auto test = [&](const auto& table, auto abilities, const auto& floods) {
        for (const auto& [type, definition] : table)
            for (const auto ability : floods)
                if (Has(definition.*abilities, ability))
                    complain(definition, Format("it has {0}", EnumExtensions::GetName(ability)));
    };
    test(text.data.tribes, &TribeData::tribeAbilities, std::array{TribeAbility::Type::Flooded});
    test(text.data.tech, &TechData::abilityUnlocks, std::array{PlayerAbility::Type::Bubble});
    test(text.data.units, &UnitData::unitAbilities,
         std::array{Ability::Drench, Ability::AutoFlood, Ability::Tentacles, Ability::Amphibious});
    test(text.data.improvements, &ImprovementData::improvementAbilities,
         std::array{Improvement::Flood, Improvement::Fill, Improvement::Bubble});
}

// Asks for the right set of ships on each side of the limit. Up to version 16 Ship and Battleship
// need a technology and the other three must have none; from 17 on it is the reverse.
void TestOldShips(const RulesText& text, const ComplainRules& complain)
{
    using enum UnitData::Type;
    const bool isOld = text.version <= LAST_WITH_OLD_SHIPS;
    for (const UnitData::Type type : {Ship, Battleship, Scoutship, Rammership, Bombership}) {
        // True if the age of the text and of the ship agree. For version 16, Scoutship gives true
        // == false, so it is not wanted, and a technology that unlocks it is complained of. For
        // version 17 it gives false == false, so it is wanted.
        const bool wanted = isOld == (type == Ship || type == Battleship);
        if (wanted != (text.data.GetRequiredTech(nullptr, type) != nullptr))
            complain("unitData", EnumExtensions::GetName(type), wanted ? "no technology unlocks it" : "a technology unlocks it");
    }
    const TaskData::Type corners = isOld ? TaskData::Type::Explorer : TaskData::Type::ExploreLighthouses;
    if (!text.data.TryGetData(corners)) complain("taskData", EnumExtensions::GetName(corners), "it is missing");
    // Only the older task has to be started by a technology; for the newer one it is enough to
    // exist.
    if (isOld && !text.data.GetRequiredTech(nullptr, corners)) complain("taskData", "explorer", "no technology starts it");
}

void TestOldPeace(const RulesText& text, const ComplainRules& complain)
{
    // The counterpart of TestAskedByName, which requires Embassy and PeaceTreaty from version 10
    // on.
    if (text.version > LAST_WITHOUT_DIPLOMACY) return;
    for (const auto& [type, unit] : text.data.units)
        if (Has(unit, Ability::Infiltrate)) complain(unit, "it has infiltrate");
    for (const auto& [type, tech] : text.data.tech)
        for (const PlayerAbility::Type ability : {PlayerAbility::Type::Embassy, PlayerAbility::Type::PeaceTreaty})
            if (Has(tech.abilityUnlocks, ability)) complain(tech, Format("it grants {0}", EnumExtensions::GetName(ability)));
}

// ---- Buildings

template<class F> void ForEachImprovement(const RulesText& text, F&& visit)
{
    for (const auto& [type, improvement] : text.data.improvements) visit(type, improvement);
}

void TestRoads(const RulesText& text, const ComplainRules& complain)
{
    const ImprovementData* road = text.data.TryGetData(ImprovementData::Type::Road);
    if (!road) return complain("improvementData", "road", "it is missing");
    if (!Has(*road, Improvement::Freelance)) complain(*road, "it lacks freelance");
    if (Has(*road, Improvement::Manual)) complain(*road, "it is manual");
    // Two entries that contain both field and forest can be nothing but these two. The size rules
    // out a third terrain, and field named twice fails for lack of forest.
    bool isFree = road->adjacencyRequirements.empty() && road->terrainRequirements.size() == 2 &&
                  DataExtensions::Contains(road->terrainRequirements, TerrainData::Type::Field) &&
                  DataExtensions::Contains(road->terrainRequirements, TerrainData::Type::Forest);
    // A requirement may name the right terrain and still ask for a resource on it, which would
    // close most tiles to roads, so this is tested separately.
    for (const TerrainRequirements& requirement : road->terrainRequirements) isFree &= !requirement.resource;
    if (!isFree) complain(*road, "it asks for more, or for other things, than field or forest");
    ForEachImprovement(text, [&](ImprovementData::Type type, const ImprovementData& improvement) {
        if (type != ImprovementData::Type::Bridge && Has(improvement, Improvement::Bridge))
            complain(improvement, "it has bridge");
    });
}

void TestLevels(const RulesText& text, const ComplainRules& complain)
{
    ForEachImprovement(text, [&](ImprovementData::Type type, const ImprovementData& improvement) {
        const bool isOpen = type == ImprovementData::Type::City || type == ImprovementData::Type::LightHouse;
        // Neighbours and age are the two ways to grow that are tested here. An improvement with
        // neither may leave maxLevel at 0.
        const bool grows = !improvement.adjacencyImprovements.empty() || Has(improvement, Improvement::Patina);
        // For cities and lighthouses anything but 0 is wrong, even if they also grow. For the
        // rest, a building with adjacencyImprovements and maxLevel 0 is complained of, and with
        // maxLevel 1 it passes.
        if (isOpen ? improvement.maxLevel != 0 : grows && improvement.maxLevel < 1)
            complain(improvement, Format("maxLevel is {0}", improvement.maxLevel));
    });
}

void TestScore(const RulesText& text, const ComplainRules& complain)
{
    ForEachImprovement(text, [&](ImprovementData::Type, const ImprovementData& improvement) {
        // Looks at the score alone; growthRewards may hold other things without Patina.
        if (DataExtensions::GetScore(improvement.growthRewards) && !Has(improvement, Improvement::Patina))
            complain(improvement, "growthRewards have a score without patina");
        if (DataExtensions::GetScore(improvement.rewards) && LeavesNothing(improvement))
            complain(improvement, "rewards have a score, and nothing is left standing");
    });
}

void TestSpread(const RulesText& text, const ComplainRules& complain)
{
    ForEachImprovement(text, [&](ImprovementData::Type, const ImprovementData& improvement) {
        // A single one of the three is enough for a complaint: a cost, rewards, or growthRewards.
        if (Has(improvement, Improvement::Spread) &&
            (improvement.cost || !improvement.rewards.empty() || !improvement.growthRewards.empty()))
            complain(improvement, "it spreads with a cost or rewards");
    });
}

void TestPopulationPrice(const RulesText& text, const ComplainRules& complain)
{
    ForEachImprovement(text, [&](ImprovementData::Type, const ImprovementData& improvement) {
        // Both kinds of reward are added up, so population that comes only with growth also needs
        // a cost of at least 1.
        const int32_t population =
            DataExtensions::GetPopulation(improvement.rewards) + DataExtensions::GetPopulation(improvement.growthRewards);
        if (population > 0 && improvement.cost < 1) complain(improvement, "it gives population for nothing");
    });
}

void TestUnitPrices(const RulesText& text, const ComplainRules& complain)
{
    ForEachImprovement(text, [&](ImprovementData::Type, const ImprovementData& improvement) {
        // Doubling the cost avoids the rounding that halving an odd price would bring. For a unit
        // of 8 a building of 4 passes, as 8 is not less than 8, while one of 3 gives 6 and is
        // complained of. For a unit of 5 the building has to cost 3.
        if (const UnitData* unit = DataExtensions::GetUnit(improvement.creates); unit && 2 * improvement.cost < unit->cost)
            complain(improvement, Format("it costs {0}, and disbanding its unit pays {1}", improvement.cost, unit->cost / 2));
    });
    // The price has to be exactly 1. Half of it, rounded down as above, is 0, so disbanding such a
    // unit pays nothing, however it was come by.
    for (const UnitData::Type type : {UnitData::Type::Dagger, UnitData::Type::Segment})
        if (const UnitData* unit = text.data.TryGetData(type); unit && unit->cost != 1)
            complain(*unit, Format("cost is {0}", unit->cost));
}

void TestDecompose(const RulesText& text, const ComplainRules& complain)
{
    for (const TribeData* tribe : text.data.GetAllTribes()) {
        // A tribe that no technology gives Decompose may have buildings that pay currency, so its
        // tree is not looked at.
        if (!text.data.GetRequiredTech(tribe, PlayerAbility::Type::Decompose)) continue;
        for (const TechData* tech : text.data.GetAllTechForTribe(tribe))
            for (const ImprovementData* improvement : text.data.GetImprovementsFromTech(tech, tribe))
                if (!LeavesNothing(*improvement) && DataExtensions::GetCurrency(improvement->rewards) > 0)
                    complain(*improvement, "it stays, and its rewards have currency");
    }
}

void TestCircles(const RulesText& text, const ComplainRules& complain)
{
    // The circles come back as pointers to definitions and are compared by address below. This
    // works because the loop hands on references into the same table and not copies.
    const std::vector<const ImprovementData*> circles = TileChanges(text.data).FindCircles();
    ForEachImprovement(text, [&](ImprovementData::Type, const ImprovementData& improvement) {
        if (Has(circles, &improvement)) complain(improvement, "it leads back to where it began");
        // Where nothing is left standing the tile can be worked again, so even without a circle a
        // cost below 1 would allow endless repetition. Hidden improvements are exempt.
        if (!improvement.hidden && LeavesNothing(improvement) && improvement.cost < 1)
            complain(improvement, "it costs nothing and can be repeated");
    });
}

// A test counts only through its row here; a new function without one is never run by way of
// PlayConstraints. The data versions 19, 16 and 9 are written out in the wording, so they have to
// be changed together with the LAST_ constants that the tests use.
constexpr Constraint<RulesText> PLAY[] = {
    {"basic is free, the others cost 1, 2 and 3 by tier", "prices and statistics are wrong", TestPrices, true},
    {"the tree has five branches of two ways each", "its pictures cover each other", TestShape, true},
    {"a technology unlocks one to four things", "its pictures cannot be read", TestUnlocks, true},
    {"a tree unlocks each thing once", "it is offered twice", TestTwice, true},
    {"basic opens the land of the first turn, and common technologies the rest", "bots and beginners stand before closed land",
     TestLand, true},
    {"what screens and bots ask for by name means the same for all", "they ask in vain", TestAskedByName, true},
    {"a tribe starts with basic and its own technology, and enters the land around it", "no map is fair to it", TestFirstLand,
     true},
    {"a tribe's own way to work a resource comes with its technology", "tips find no technology for it", TestWaysToWork, true},
    {"what grows can become something that the tribe knows from the start", "it stays as it is", TestGrowth, true},
    {"the special tribes have what their rules rely on", "they are not special", TestSpecialTribes, true},
    {"the tutorial's first turn always ends with a warrior", "a beginner is stuck", TestTutorial, true},
    {"a task can start and unlocks one unique building", "its screen fails, or nobody ever reaches it", TestTasks, true},
    {"the plain look has no entry", "every tribe gets its colour", TestSkins, true},
    {"ships that carry swim, enter all water and are hidden", "nobody gets ashore, or they are built inland", TestShips, true},
    {"a unit has its price; what units become by boarding costs nothing", "bots, scores and refunds are wrong", TestWorth, true},
    {"nobody trains what is a gift", "a giant is only a matter of stars", TestGifts, true},
    {"a unit has an edge over all that are no dearer", "bots never train it", TestChoice, true},
    {"water units can enter the flooded land that they name", "they stop at the shore", TestFloodedLand, true},
    {"an ability does something", "its description promises what does not happen", TestDeadAbilities, true},
    {"up to data version 19 nothing floods", "tiles forget it when a match is saved", TestFloods, true},
    {"up to data version 16 there are ships and battleships, later the newer ones", "the rules of that time do not know them",
     TestOldShips, true},
    {"up to data version 9 nobody infiltrates or makes peace", "the rules of that time do not know it", TestOldPeace, true},
    {"a road needs field or forest and nothing else, and only a bridge bridges", "bots wish for roads that nobody can build",
     TestRoads, true},
    {"what grows has a maxLevel; cities and lighthouses have none", "it never grows in older matches", TestLevels, true},
    {"score comes from what stands, and with growth only from age", "the score drifts away from what it is made of", TestScore,
     true},
    {"what spreads is free and gives nothing", "it charges its owner and feeds his neighbour", TestSpread, true},
    {"population has its price", "bots cannot compare it", TestPopulationPrice, true},
    {"a building costs half its unit at least; daggers and segments cost 1", "disbanding makes money", TestUnitPrices, true},
    {"what can be decomposed gives no currency", "building and decomposing makes money", TestDecompose, true},
    {"changing a tile back and forth costs more than it pays", "there is endless money, or a bot's turn without end", TestCircles,
     true},
};

} // namespace

// The span points to a constant array that lasts as long as the program, so callers may keep it.
// The function stands outside the unnamed namespace because other sources could not link to it
// otherwise.
std::span<const Constraint<RulesText>> PlayConstraints() { return PLAY; }
