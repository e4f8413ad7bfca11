/*
 * Answers questions about the loaded definitions without changing them. Simple lookups go straight
 * to a table. Questions about a tribe first exchange definitions for the tribe's overrides, and
 * the search for a required technology walks the tribe's own tree, built anew on each call. Lists
 * hold pointers into the tables, so they are usable as long as this object is.
 */
#include "logic/data/GameLogicData.h"

#include "base/Log.h"
#include "base/Sort.h"
#include "logic/data/DataExtensions.h"

#include <algorithm>

// What the definitions answer by themselves. Questions about a match are in GameLogicDataQueries.cpp.

namespace {

// For callers that cannot go on without the definition: it throws where TryGetData would give
// null. The complaint ends up in front of the type in the message.
template<class K, class V> const V& Get(const DefinitionTable<K, V>& table, K type, std::string_view complaint)
{
    if (const V* definition = table.Find(type)) return *definition;
    throw std::runtime_error(std::string(complaint) + EnumText(type));
}

// Overrides are kept under the type of the definition they replace. The result can still be null,
// if none was given or if the override itself holds null.
template<class T> const T* Override(const T* definition, const TribeData* tribe, const auto TribeData::*overrides)
{
    if (!definition || !tribe) return definition;
    const auto* other = (tribe->*overrides).Find(definition->type());
    return other ? *other : definition;
}

// Takes the list by value, so the caller's list can be moved in and the sorted one moved out.
std::vector<const TribeData*> ByStyle(std::vector<const TribeData*> tribes)
{
    Sort(std::span(tribes), [](const TribeData* a, const TribeData* b) { return a->style < b->style; });
    return tribes;
}

// Null when nothing fits. The technologies are dereferenced untested, so the list must hold no
// null; GetAllTechForTribe sees to that.
template<class F> const TechData* FirstTech(const std::vector<const TechData*>& list, F&& isWanted)
{
    const auto found = std::find_if(list.begin(), list.end(), [&](const TechData* tech) { return isWanted(*tech); });
    return found == list.end() ? nullptr : *found;
}

} // namespace

const TribeData& GameLogicData::GetTribeData(TribeData::Type type) const
{
    return Get(tribes, type, "Failed to get TribeData for tribe ");
}
const TechData& GameLogicData::GetTechData(TechData::Type type) const
{
    return Get(tech, type, "Failed to get TechData for tech ");
}
const UnitData& GameLogicData::GetUnitData(UnitData::Type type) const
{
    return Get(units, type, "Failed to get UnitData for type: ");
}
const ImprovementData& GameLogicData::GetImprovementData(ImprovementData::Type type) const
{
    return Get(improvements, type, "Failed to get improvementData for type ");
}
const ResourceData& GameLogicData::GetResourceData(ResourceData::Type type) const
{
    return Get(resources, type, "Failed to get resoureceData for type "); // spelled so wherever it is looked for
}
const TaskData& GameLogicData::GetTaskData(TaskData::Type type) const { return Get(tasks, type, "Failed to get task from id "); }
const TerrainData& GameLogicData::GetTerrainData(TerrainData::Type type) const
{
    return Get(terrains, type, "Failed to get terrainData for type ");
}

TribeData::Type GameLogicData::GetTribeTypeFromStyle(int32_t style) const
{
    // Types up to Nature are passed over even if their style matches. Among several matches the
    // first in the order of the table wins.
    for (const auto& [type, tribe] : tribes)
        if (type > TribeData::Type::Nature && tribe.style == style) return type;
    return TribeData::Type::None;
}

int32_t GameLogicData::GetTribeColor(TribeData::Type tribe, SkinType skin) const
{
    // A negative colour in a skin means that it has none of its own. Black, which is 0, is a real
    // colour and does replace that of the tribe.
    if (const SkinData* look = skinData.Find(skin); look && look->color >= 0) return look->color;
    const TribeData* definition = TryGetData(tribe);
    return definition ? definition->color : 0xffffff;
}

std::string GameLogicData::GetTribeLanguage(TribeData::Type tribe, SkinType skin) const
{
    // An empty language in the skin leaves the choice to the tribe, and an unknown tribe gives an
    // empty string.
    if (const SkinData* look = skinData.Find(skin); look && !look->language.empty()) return look->language;
    const TribeData* definition = TryGetData(tribe);
    return definition ? definition->language : std::string();
}

// Goes by category alone, so types up to Nature can be among the result, unlike in GetAllTribes.
std::vector<const TribeData*> GameLogicData::GetTribes(TribeData::CategoryEnum category) const
{
    std::vector<const TribeData*> list;
    for (const auto& [type, tribe] : tribes)
        if (tribe.category == category) list.push_back(&tribe);
    return ByStyle(std::move(list));
}

std::vector<const TribeData*> GameLogicData::GetAllTribes() const
{
    std::vector<const TribeData*> list;
    for (const auto& [type, tribe] : tribes)
        if (type > TribeData::Type::Nature) list.push_back(&tribe);
    return ByStyle(std::move(list));
}

// Every type in the table, also those up to Nature, in table order and not by style.
std::vector<TribeData::Type> GameLogicData::GetAllTribeTypes() const
{
    std::vector<TribeData::Type> list;
    for (const auto& [type, tribe] : tribes) list.push_back(type);
    return list;
}

const TechData* GameLogicData::GetOverride(const TechData* tech, const TribeData* tribe) const
{
    return Override(tech, tribe, &TribeData::techOverrides);
}
const UnitData* GameLogicData::GetOverride(const UnitData* unit, const TribeData* tribe) const
{
    return Override(unit, tribe, &TribeData::unitOverrides);
}
const ImprovementData* GameLogicData::GetOverride(const ImprovementData* improvement, const TribeData* tribe) const
{
    return Override(improvement, tribe, &TribeData::improvementOverrides);
}

// The way back from GetOverride: if a tribe replaces A by B, B gives A. What replaces nothing for
// this tribe comes back unchanged.
const ImprovementData* GameLogicData::GetOriginal(const ImprovementData* improvement, const TribeData* tribe) const
{
    if (!improvement || !tribe) return improvement;
    for (const auto& [type, other] : tribe->improvementOverrides)
        if (other == improvement)
            if (const ImprovementData* original = improvements.Find(type)) return original;
    return improvement;
}

// Walks the tree breadth first from Basic, so technologies nearer to the root stand earlier in the
// result. The unlocks of the override are followed, not those of the technology it replaces.
std::vector<const TechData*> GameLogicData::GetAllTechForTribe(const TribeData* tribe) const
{
    std::vector<const TechData*> queue{tech.Find(TechData::Type::Basic)}, tree;
    // The limit counts places in the queue, repeats included. If Basic unlocks A and B and both
    // unlock C, the queue is Basic, A, B, C, C: five steps for a tree of four. Walking by index
    // matters, since the queue grows inside the loop and iterators would become invalid.
    for (size_t step = 0; step < TECH_TREE_STEPS && step < queue.size(); ++step) {
        const TechData* next = GetOverride(queue[step], tribe);
        // Also catches a missing Basic, which puts null at the start of the queue and leaves the
        // tree empty.
        if (!next)
            Log::Warning("tech {0} not found", "");
        else if (std::find(tree.begin(), tree.end(), next) == tree.end()) {
            tree.push_back(next);
            // Done only for a technology that is new to the tree, so circles in the data come to
            // an end.
            for (const TechData* const unlocked : next->techUnlocks) queue.push_back(unlocked);
        }
    }
    return tree;
}

// An unknown tribe gives an empty list, whereas a null tribe in the other overload gives the tree
// without overrides.
std::vector<const TechData*> GameLogicData::GetAllTechForTribe(TribeData::Type tribe) const
{
    const TribeData* definition = TryGetData(tribe);
    return definition ? GetAllTechForTribe(definition) : std::vector<const TechData*>();
}

// The first match in the breadth-first tree is returned, hence one nearest to the root. Null means
// that this tribe's tree never unlocks the type.
const TechData* GameLogicData::GetRequiredTech(const TribeData* tribe, TechData::Type type) const
{
    return FirstTech(GetAllTechForTribe(tribe), [&](const TechData& t) { return DataExtensions::Contains(t.techUnlocks, type); });
}
const TechData* GameLogicData::GetRequiredTech(const TribeData* tribe, ImprovementData::Type type) const
{
    return FirstTech(GetAllTechForTribe(tribe),
                     [&](const TechData& t) { return DataExtensions::Contains(t.improvementUnlocks, type); });
}
const TechData* GameLogicData::GetRequiredTech(const TribeData* tribe, UnitData::Type type) const
{
    return FirstTech(GetAllTechForTribe(tribe), [&](const TechData& t) { return DataExtensions::Contains(t.unitUnlocks, type); });
}
const TechData* GameLogicData::GetRequiredTech(const TribeData* tribe, TaskData::Type type) const
{
    return FirstTech(GetAllTechForTribe(tribe), [&](const TechData& t) { return DataExtensions::Contains(t.taskUnlocks, type); });
}
const TechData* GameLogicData::GetRequiredTech(const TribeData* tribe, PlayerAbility::Type ability) const
{
    // Abilities are plain values and not definitions, so they are compared directly.
    return FirstTech(GetAllTechForTribe(tribe), [&](const TechData& t) {
        return std::find(t.abilityUnlocks.begin(), t.abilityUnlocks.end(), ability) != t.abilityUnlocks.end();
    });
}
const TechData* GameLogicData::GetRequiredTech(const TribeData* tribe, TerrainData::Type type) const
{
    return FirstTech(GetAllTechForTribe(tribe), [&](const TechData& t) { return t.movementUnlocks.Contains(type); });
}

// Searches the whole table and not a tribe's tree, so the result may be a technology that the
// tribe replaces or cannot reach.
const TechData* GameLogicData::GetTechThatUnlocks(const ImprovementData* improvement, const TribeData* tribe) const
{
    // Technologies list the improvements before any override, and the search compares pointers. An
    // override has to be turned back first or it would not be found.
    const ImprovementData* original = GetOriginal(improvement, tribe);
    for (const auto& [type, candidate] : tech) {
        const auto& unlocks = candidate.improvementUnlocks;
        // The list of unlocks can contain null, so without the test of original a null improvement
        // could match such an entry.
        if (original && std::find(unlocks.begin(), unlocks.end(), original) != unlocks.end()) return &candidate;
    }
    return nullptr;
}

const TechData* GameLogicData::GetTechThatUnlocks(TerrainData::Type type) const
{
    for (const auto& [_, candidate] : tech)
        if (candidate.movementUnlocks.Contains(type)) return &candidate;
    return nullptr;
}

// Whether an improvement is hidden is asked after the override, so a tribe's version can show what
// the general one hides, or the reverse.
std::vector<const ImprovementData*> GameLogicData::GetImprovementsFromTech(const TechData* tech, const TribeData* tribe) const
{
    std::vector<const ImprovementData*> list;
    if (!tech) return list;
    for (const ImprovementData* unlocked : tech->improvementUnlocks)
        if (const ImprovementData* improvement = GetOverride(unlocked, tribe); improvement && !improvement->hidden)
            list.push_back(improvement);
    return list;
}

// A terrain that two of the technologies unlock is listed twice. Null technologies and terrains
// without a definition are left out.
std::vector<const TerrainData*> GameLogicData::GetMovementsWithUnlockedTeck(const std::vector<const TechData*>& techList) const
{
    std::vector<const TerrainData*> list;
    for (const TechData* known : techList) {
        if (!known) continue;
        for (const auto& [type, _] : known->movementUnlocks)
            if (const TerrainData* terrain = terrains.Find(type)) list.push_back(terrain);
    }
    // Ocean alone becomes ocean and water; a list that already has water is not changed.
    if (DataExtensions::Contains(list, TerrainData::Type::Ocean) && !DataExtensions::Contains(list, TerrainData::Type::Water))
        if (const TerrainData* water = terrains.Find(TerrainData::Type::Water)) list.push_back(water); // the way to the ocean
    return list;
}

std::vector<const ResourceData*> GameLogicData::GetAllResources() const
{
    std::vector<const ResourceData*> list;
    for (const auto& [type, resource] : resources) list.push_back(&resource);
    return list;
}

// An improvement appears once for each of its requirements that names the resource. None is
// answered with an empty list before any requirement is compared.
std::vector<const ImprovementData*> GameLogicData::GetImprovementForResource(ResourceData::Type resource) const
{
    std::vector<const ImprovementData*> list;
    if (resource == ResourceData::Type::None) return list;
    for (const auto& [type, improvement] : improvements)
        for (const TerrainRequirements& requirement : improvement.terrainRequirements)
            if (DataExtensions::IsType(requirement.resource, resource)) list.push_back(&improvement);
    return list;
}

// A null improvement requires nothing. None gets no special treatment here, so it matches a
// requirement that points to the definition of None.
bool GameLogicData::IsResourceRequiredByImprovement(ResourceData::Type resource, const ImprovementData* improvement) const
{
    return improvement && DataExtensions::Contains(improvement->terrainRequirements, resource);
}
