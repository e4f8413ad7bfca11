/*
 * Answers what a player has unlocked, what can be unlocked next, what a technology costs and what
 * may be built on a tile. The questions about unlocking go through Unlocked, which derives its
 * lists from the player's technologies and keeps them in a cache inside the player state;
 * FindNextTech adds what follows from them. Improvements granted by completed tasks are not part
 * of that cache and are added by the methods that need them. Questions about building start in
 * CanBuild, which asks about owner, terrain, unit and neighbours in turn and refuses at the first
 * test that fails.
 */
#include "logic/data/DataExtensions.h"
#include "logic/data/GameConstants.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/model/support/ArrayExtensions.h"
#include "logic/queries/GameLogicDataUtils.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/UnitDataExtensions.h"

#include <cmath>
#include <cstring>

// What the rules data is asked about a match.

namespace {

/// One of the technologies has the value in that list.
template<class T, class V>
bool AnyHas(const std::vector<const TechData*>& techList, const std::vector<T> TechData::*unlocks, V type)
{
    // The technologies are dereferenced unchecked, so the list must hold no null. The cached lists
    // of known and next technologies meet this, as both are filled after a null check.
    return std::any_of(techList.begin(), techList.end(), [&](const TechData* tech) {
        // Lists of definitions are searched by the type of what they point to, lists of plain
        // values such as abilities by the value itself. The choice is made at compile time because
        // each search fits just one kind of list.
        if constexpr (std::is_pointer_v<T>)
            return DataExtensions::Contains(tech->*unlocks, type);
        else
            return ArrayExtensions::Contains(tech->*unlocks, type);
    });
}

/// Visits the definitions of the tasks that the player has completed.
template<class F> void ForEachCompletedTask(const GameLogicData& data, const PlayerState& player, F&& visit)
{
    // A completed task without a definition in this data version is passed over, so the visitor
    // gets a reference that exists.
    for (const std::unique_ptr<TaskBase>& task : player.tasks)
        if (const TaskData* definition = task->IsCompleted ? data.TryGetData(task->GetTaskType()) : nullptr) visit(*definition);
}

/// Notes what follows from the known technologies and can be researched next.
void FindNextTech(const GameLogicData& data, const PlayerState& player, PlayerState::UnlockedTech& unlocked)
{
    const TribeData* tribe = data.TryGetData(player.tribe);
    if (!tribe) return;
    // Reads the known technologies from the cache under construction, so that list has to be
    // complete before this is called.
    for (const TechData* known : unlocked.tech) {
        // The tribe's own version of a known technology decides what follows from it, and each
        // follower is replaced by the tribe's version in turn.
        const TechData* own = data.GetOverride(known, tribe);
        if (!own) continue;
        for (const TechData* next : own->techUnlocks) {
            const TechData* tech = data.GetOverride(next, tribe);
            // Two known technologies may lead to the same next one. AddOnce lets it through the
            // first time, so neither it nor its improvements are noted again for the second path.
            if (!tech || PlayerExtensions::HasTech(player, tech->type()) || !ArrayExtensions::AddOnce(unlocked.nextTech, tech))
                continue;
            for (const ImprovementData* improvement : data.GetImprovementsFromTech(tech, tribe))
                unlocked.nextImprovements.push_back(improvement);
        }
    }
}

} // namespace

bool GameLogicData::HaveValidTribesToPick(const GameSettings& settings) const
{
    // One enabled tribe among those defined is enough; without any tribes the answer is false.
    return std::any_of(tribes.begin(), tribes.end(), [&](const auto& entry) { return settings.IsTribeEnabled(entry.first); });
}

// ---- What a player has unlocked

/// Worked out anew only when the player has learnt something, or leads another tribe.
static const PlayerState::UnlockedTech& Unlocked(const GameLogicData& data, const PlayerState* player)
{
    // Shared by all calls without a player, so that callers can read empty lists instead of
    // checking for null.
    static const PlayerState::UnlockedTech NOTHING;
    if (!player) return NOTHING;
    // The cache is written although the player is const, so a mere question may change this part
    // of the player state.
    PlayerState::UnlockedTech& cache = player->unlockedTechCache;
    // The lists are compared byte by byte and in order, so the same technologies in another order
    // also lead to a rebuild. Empty lists are settled before memcmp, because their data pointers
    // may be null.
    const auto &known = cache.availableTech, &now = player->availableTech;
    const bool isSame =
        known.size() == now.size() && (now.empty() || !std::memcmp(known.data(), now.data(), now.size() * sizeof now[0]));
    if (isSame && cache.tribe == player->tribe) return cache;
    // Stores the tribe and technologies that the next call compares with, and resets the other
    // members, so that the loops below don't append to the old lists.
    cache = {player->tribe, player->availableTech};
    for (const TechData::Type type : player->availableTech) {
        const TechData* tech = data.TryGetData(type);
        // A technology that this data version doesn't define stays in availableTech but gets no
        // entry in the list of definitions, so the two lists may differ in length.
        if (!tech) continue;
        cache.tech.push_back(tech);
        for (const ImprovementData* improvement : data.GetImprovementsFromTech(tech, data.TryGetData(player->tribe)))
            cache.improvements.push_back(improvement);
        // The first technology in the player's order that names a terrain sets its bonus. If one
        // gives 2 and a later one gives 4 for the same terrain, it stays 2.
        for (const auto& [terrain, bonus] : tech->defenceBonusUnlocks)
            if (!cache.defenceBonuses.Contains(terrain)) cache.defenceBonuses[terrain] = bonus;
        ArrayExtensions::EnqueueRange(cache.abilities, tech->abilityUnlocks);
    }
    // Both steps from here on work on the finished list of known technologies and so have to come
    // after the loop.
    FindNextTech(data, *player, cache);
    cache.movements = data.GetMovementsWithUnlockedTeck(cache.tech);
    return cache;
}

const std::vector<const TechData*>& GameLogicData::GetUnlockedTech(const PlayerState* player) const
{
    // The reference leads into the player's cache. The next question after the player has learnt
    // something rewrites that list, so don't hold on to it across such a change.
    return Unlocked(*this, player).tech;
}

/// Those that are asked for, but no unique one that the player has already.
template<class F> static std::vector<const UnitData*> FindUnlockedUnits(const GameLogicData& data, const PlayerState* player,
                                                                        const GameState& state, F&& isAskedFor)
{
    std::vector<const UnitData*> list;
    const TribeData* tribe = player ? data.TryGetData(player->tribe) : nullptr;
    // Dereferences the player without a check. That holds because a null player has no unlocked
    // technologies, so the loops below never get as far as calling it.
    const auto hasOne = [&](const UnitData& unit) {
        return std::any_of(state.Map.tiles.begin(), state.Map.tiles.end(), [&](const TileData& tile) {
            return tile.unit && tile.unit->owner == player->Id && tile.unit->type == unit.type();
        });
    };
    for (const TechData* known : data.GetUnlockedTech(player))
        for (const UnitData* unlocked : known->unitUnlocks) {
            // The filter sees the tribe's version of the unit, so whether it is hidden or what it
            // upgrades from is taken from the override.
            const UnitData* unit = data.GetOverride(unlocked, tribe);
            if (!unit || !isAskedFor(*unit)) continue;
            // The search over the whole map comes last in the condition and so runs just for units
            // with the Unique ability.
            if (!UnitDataExtensions::HasAbility(*unit, UnitAbility::Type::Unique) || !hasOne(*unit)) list.push_back(unit);
        }
    return list;
}

std::vector<const UnitData*> GameLogicData::GetUnlockedUnits(const PlayerState* player, const GameState& state,
                                                             bool shouldIncludeHidden) const
{
    return FindUnlockedUnits(*this, player, state, [&](const UnitData& unit) { return shouldIncludeHidden || !unit.hidden; });
}

std::vector<const UnitData*> GameLogicData::GetUnlockedUpgradesForUnit(const PlayerState* player, const GameState& state,
                                                                       const UnitData* baseUnit) const
{
    // Definitions are compared by address, so baseUnit has to be the very object that upgradesFrom
    // points to; a copy of it would match nothing.
    return FindUnlockedUnits(*this, player, state, [&](const UnitData& unit) { return unit.upgradesFrom == baseUnit; });
}

std::vector<const ImprovementData*> GameLogicData::GetUnlockedImprovements(const PlayerState* player) const
{
    const PlayerState::UnlockedTech& unlocked = Unlocked(*this, player);
    // The test for an empty list must come first: it also catches a null player, who would
    // otherwise be dereferenced for the tribe. A player without technologies gets an empty list
    // here, whatever tasks are completed.
    if (unlocked.tech.empty() || !TryGetData(player->tribe)) return {};
    // A copy, so that the improvements from tasks are added for this answer and don't pile up in
    // the cache.
    std::vector<const ImprovementData*> list = unlocked.improvements;
    ForEachCompletedTask(*this, *player, [&](const TaskData& task) {
        for (const ImprovementData* improvement : task.improvementUnlocks)
            if (improvement) list.push_back(improvement);
    });
    return list;
}

std::vector<const TerrainData*> GameLogicData::GetUnlockedMovements(const PlayerState* player) const
{
    return Unlocked(*this, player).movements;
}

bool GameLogicData::HasUnlockedMovementOnTerrain(const PlayerState* player, TerrainData::Type terrain) const
{
    return DataExtensions::Contains(Unlocked(*this, player).movements, terrain);
}

std::vector<PlayerAbility::Type> GameLogicData::GetUnlockedAbilities(const PlayerState* player) const
{
    return Unlocked(*this, player).abilities;
}

bool GameLogicData::HasAbility(const PlayerState* player, PlayerAbility::Type ability) const
{
    return ArrayExtensions::Contains(Unlocked(*this, player).abilities, ability);
}

int32_t GameLogicData::GetUnlockedDefenceBonus(const PlayerState* player, TerrainData::Type terrain) const
{
    // A terrain without a bonus gives 1, and so does a null player, whose table is empty.
    return DictionaryExtensions::GetValueOrDefault(Unlocked(*this, player).defenceBonuses, terrain, 1);
}

bool GameLogicData::IsUnlocked(TechData::Type type, const PlayerState* player) const
{
    // Asks the player directly instead of the cache, so a technology counts even when this data
    // version has no definition for it.
    return player && PlayerExtensions::HasTech(*player, type);
}

bool GameLogicData::IsUnlocked(UnitData::Type type, const PlayerState* player) const
{
    // Compares with the units as the technologies name them; the tribe's overrides are not looked
    // up here, unlike in the lists of unlocked units.
    return AnyHas(GetUnlockedTech(player), &TechData::unitUnlocks, type);
}

bool GameLogicData::IsUnlocked(ImprovementData::Type type, const PlayerState* player) const
{
    if (!player) return false;
    bool isUnlocked = false;
    // Without a tribe definition the technologies are skipped, but completed tasks below still
    // count.
    if (const TribeData* tribe = TryGetData(player->tribe))
        for (const TechData* known : GetUnlockedTech(player))
            for (const ImprovementData* improvement : known->improvementUnlocks)
                isUnlocked |=
                    DataExtensions::IsType(improvement, type) || DataExtensions::IsType(GetOverride(improvement, tribe), type);
    ForEachCompletedTask(*this, *player,
                         [&](const TaskData& task) { isUnlocked |= DataExtensions::Contains(task.improvementUnlocks, type); });
    return isUnlocked;
}

bool GameLogicData::IsUnlocked(PlayerAbility::Type ability, const PlayerState* player) const
{
    return HasAbility(player, ability);
}

// ---- What comes next

static const PlayerState::UnlockedTech& Unlockable(const GameLogicData& data, const PlayerState* player)
{
    // A null player passes this check and gets empty lists; a player whose tribe is None is an
    // error for the callers of this function.
    if (player && player->tribe == TribeData::Type::None)
        throw std::runtime_error("Can't get unlockable tech for player with tribe 'None'");
    return Unlocked(data, player);
}

std::vector<const TechData*> GameLogicData::GetUnlockableTech(const PlayerState* player) const
{
    return Unlockable(*this, player).nextTech;
}

std::vector<const ImprovementData*> GameLogicData::GetUnlockableImprovements(const PlayerState* player) const
{
    return Unlockable(*this, player).nextImprovements;
}

bool GameLogicData::IsUnlockable(TechData::Type type, const PlayerState* player) const
{
    // Goes to Unlocked directly, so a player with the tribe None gets false here, while the three
    // variants below throw through GetUnlockableTech.
    return DataExtensions::Contains(Unlocked(*this, player).nextTech, type);
}
bool GameLogicData::IsUnlockable(UnitData::Type type, const PlayerState* player) const
{
    return AnyHas(GetUnlockableTech(player), &TechData::unitUnlocks, type);
}
bool GameLogicData::IsUnlockable(ImprovementData::Type type, const PlayerState* player) const
{
    return AnyHas(GetUnlockableTech(player), &TechData::improvementUnlocks, type);
}
bool GameLogicData::IsUnlockable(PlayerAbility::Type ability, const PlayerState* player) const
{
    return AnyHas(GetUnlockableTech(player), &TechData::abilityUnlocks, ability);
}

bool GameLogicData::IsResourceVisibleToPlayer(ResourceData::Type resource, const PlayerState* player) const
{
    using GameLogicDataUtils::ContainsImprovementRequiredForResource;
    // A resource shows as soon as an improvement that needs it is unlocked or one technology away.
    // The second list is asked for just when the first has no match, so the exception for the
    // tribe None can arise only then.
    return ContainsImprovementRequiredForResource(GetUnlockedImprovements(player), resource) ||
           ContainsImprovementRequiredForResource(GetUnlockableImprovements(player), resource);
}

const ImprovementData* GameLogicData::GetActionableImprovementForResource(ResourceData::Type resource,
                                                                          const PlayerState* player) const
{
    if (resource == ResourceData::Type::None) return nullptr;
    // Stricter than visibility: improvements that are still one technology away don't count, so a
    // visible resource may give null here.
    return GameLogicDataUtils::TryGetImprovementRequiredForResource(GetUnlockedImprovements(player), resource);
}

int32_t GameLogicData::GetTechPrice(const TechData* tech, const PlayerState* player, const GameState&) const
{
    // A technology with cost 0 has to leave here, since the formula below would still charge the
    // flat 4.
    if (!tech || tech->cost == 0) return 0;
    const int32_t cities = player ? player->cities : 0;
    // Comes to cost times cities plus 4. With cost 5 and 3 cities that is 9 + 10 = 19; with no
    // cities, or no player, 9 - 5 = 4 remains.
    float price = (static_cast<float>(tech->cost) + 4) + static_cast<float>((cities - 1) * tech->cost);
    // The multiplier applies to the whole price, the flat 4 included, and rounding up comes after
    // it, so a fraction counts as a full unit.
    if (HasAbility(player, PlayerAbility::Type::Literacy)) price *= GameConstants::LITERACY_COST_MULTIPLIER;
    return static_cast<int32_t>(std::ceil(price));
}

// ---- What may be built where

namespace {

bool MayBuildOnLandOf(const TileData& tile, const GameState& state, const PlayerState& player, const ImprovementData& improvement)
{
    // Roads were the only thing to be built on nobody's land; then it became an ability.
    if (state.Version < VersionManager::NAVAL_1 && improvement.type() == ImprovementData::Type::Road)
        return !PlayerState::AreDifferentPlayers(tile.owner, player.Id);
    // Before NAVAL_1, anything but a road needs the player's own land, as the version test below
    // then fails.
    if (tile.owner == player.Id) return true;
    using ImprovementDataExtensions::HasAbility;
    // Freelance alone opens land without an owner. Together with Manual it opens land of any
    // owner, other players included.
    return state.Version >= VersionManager::NAVAL_1 && HasAbility(&improvement, ImprovementAbility::Type::Freelance) &&
           (tile.owner == PlayerState::NO_PLAYER_ID || HasAbility(&improvement, ImprovementAbility::Type::Manual));
}

} // namespace

// A road is blocked by a road but not by another improvement on the tile; other types are blocked
// by any improvement there unless they are Discrete themselves. Null arguments and hidden
// improvements give false.
bool GameLogicData::CanBuild(const GameState& gameState, const TileData& tile, const PlayerState* player,
                             const ImprovementData* improvement) const
{
    if (!player || !improvement || improvement->hidden) return false;
    const auto has = [&](ImprovementAbility::Type ability) {
        return ImprovementDataExtensions::HasAbility(improvement, ability);
    };
    const ImprovementData::Type type = improvement->type();

    // What is quickly known and mostly false comes first.
    if (type == ImprovementData::Type::Road ? tile.HasRoad() : tile.improvement && !has(ImprovementAbility::Type::Discrete))
        return false;
    if (!MayBuildOnLandOf(tile, gameState, *player, *improvement)) return false;
    if (!MeetsRequirement(tile, improvement, player, gameState)) return false;
    if (type == ImprovementData::Type::Bridge &&
        (tile.IsWetland() || tile.GetPossibleBridgeDirection(gameState, *player) == GridDirection::NONE))
        return false;

    // May be null, so each later use has to check it.
    const UnitState* unit = tile.GetUnit(gameState, player->Id);
    // Two rules in one condition. Where a unit stands, it has to be the player's own or belong to
    // somebody the player has peace with. Where none stands, Manual improvements are refused,
    // because they need a unit on the tile.
    if (unit ? unit->owner != player->Id && !PlayerDiplomacyExtensions::HasPeaceWith(*player, unit->owner)
             : has(ImprovementAbility::Type::Manual))
        return false;

    if (has(ImprovementAbility::Type::Unique) && HasPlayerBuiltUniqueImprovement(gameState, player, type)) return false;
    // An improvement that brings forth a resource is refused where that resource already exists.
    // Entries that create something else have no resource and are skipped.
    for (const Creates& created : improvement->creates)
        if (created.resource && tile.HasResource(created.resource->type())) return false;

    // Flood and Fill are opposites: the first is refused on wetland, the second everywhere else.
    if (has(ImprovementAbility::Type::Flood) && tile.IsWetland()) return false;
    if (has(ImprovementAbility::Type::Fill)) {
        if (!tile.IsWetland()) return false;
        // Since then no land is filled in under somebody who lives in the water.
        if (gameState.Version >= VersionManager::SUMMER24_BUG_CLEANUP && unit &&
            UnitDataExtensions::HasAbility(*unit, UnitAbility::Type::Water))
            return false;
    }
    // The searches through surrounding tiles come last. Limited means one of the type for each
    // city, counted for the city that rules this tile.
    return MeetsAdjacencyRequirement(gameState.Map, tile, improvement->adjacencyRequirements) &&
           !(has(ImprovementAbility::Type::Limited) &&
             HasImprovementWithinCityBorders(gameState.Map, tile.rulingCityCoordinates, type));
}

bool GameLogicData::MeetsRequirement(const TileData& tile, const ImprovementData* improvement, const PlayerState* player,
                                     const GameState& gameState) const
{
    if (!improvement) return false;
    const auto hasAbility = [&](PlayerAbility::Type ability) {
        return player && PlayerExtensions::HasAbility(*player, ability, gameState);
    };
    // Treehouse lets a forest pass as a field for any improvement. Pontoon does the same for tiles
    // that aren't land, except for the improvements listed in nonPontoonImprovements.
    const auto isLikeField = [&] {
        if (tile.terrain == TerrainData::Type::Forest && hasAbility(PlayerAbility::Type::Treehouse)) return true;
        return !tile.IsLand() && !ArrayExtensions::Contains(nonPontoonImprovements, improvement->type()) &&
               hasAbility(PlayerAbility::Type::Pontoon);
    };
    // An exact match of terrain is enough. Otherwise wetland is told apart by what grows on it: a
    // wet tile with forest passes as Mangrove, any other wet tile as Wetland.
    const auto isOn = [&](TerrainData::Type terrain) {
        if (tile.terrain == terrain) return true;
        const bool isForest = tile.terrain == TerrainData::Type::Forest;
        switch (terrain) {
        case TerrainData::Type::Wetland:
            return tile.IsWetland() && !isForest;
        case TerrainData::Type::Mangrove:
            return tile.IsWetland() && isForest;
        case TerrainData::Type::Field:
            return isLikeField();
        default:
            return false;
        }
    };
    // A definition with index 0 counts as not named, just like null.
    const auto isNamed = [](const auto* definition) { return definition && definition->idx != 0; };
    // Any of the resources, and any of the terrains; where none is named, none is needed.
    const auto hasAny = [&](auto TerrainRequirements::*kind, const auto& isThere) {
        bool needsOne = false;
        for (const TerrainRequirements& requirement : improvement->terrainRequirements) {
            if (!isNamed(requirement.*kind)) continue;
            if (isThere((requirement.*kind)->type())) return true;
            needsOne = true;
        }
        // Reached when nothing matched: true if no entry named this kind at all, false if one did.
        return !needsOne;
    };
    // Resources and terrains are pooled over all entries, not matched pair by pair. With the
    // entries A on X and B on Y, a tile with A on Y passes too.
    return hasAny(&TerrainRequirements::resource, [&](ResourceData::Type type) { return tile.HasResource(type); }) &&
           hasAny(&TerrainRequirements::terrain, isOn);
}

bool GameLogicData::MeetsAdjacencyRequirement(const MapData& map, const TileData& tile,
                                              const std::vector<AdjacencyRequirements>& requirements) const
{
    // One entry is met by any one of the things it names, not by all of them together.
    const auto isMetBy = [](const AdjacencyRequirements& requirement, const TileData& neighbor) {
        return (requirement.improvement && neighbor.HasImprovement(requirement.improvement->type())) ||
               (requirement.terrain && requirement.terrain->type() == neighbor.terrain &&
                neighbor.terrain != TerrainData::Type::None) ||
               (requirement.resource && neighbor.HasResource(requirement.resource->type()));
    };
    // No requirements means that they are met. Without this line the search below would find no
    // match and refuse.
    if (requirements.empty()) return true;
    return MapDataExtensions::AnyInArea(map, tile.coordinates, 1, false, [&](const TileData& neighbor) {
        // Neighbours count only with the same owner as the tile itself, whoever is building; for a
        // tile without an owner these are the other unowned ones.
        if (neighbor.owner != tile.owner) return false;
        for (const AdjacencyRequirements& requirement : requirements)
            if (isMetBy(requirement, neighbor)) return true;
        return false;
    });
}

bool GameLogicData::HasImprovementWithinCityBorders(const MapData& map, const WorldCoordinates& cityCoordinates,
                                                    ImprovementData::Type type) const
{
    constexpr int32_t LARGEST_BORDER = 2;
    return MapDataExtensions::AnyInArea(map, cityCoordinates, LARGEST_BORDER, false, [&](const TileData& tile) {
        // Tiles within two steps may belong to a neighbouring city, so each has to name this city
        // as its ruler.
        return tile.HasImprovement(type) && tile.rulingCityCoordinates == cityCoordinates;
    });
}

bool GameLogicData::HasPlayerBuiltUniqueImprovement(const GameState&, const PlayerState* player, ImprovementData::Type type) const
{
    // Relies on the list kept in the player state instead of searching the map, so whatever builds
    // a unique improvement has to enter it there.
    return player && ArrayExtensions::Contains(player->builtUniqueImprovements, type);
}

int32_t UnitData::getPromotionLimit(const PlayerState* player, const GameState& state) const
{
    // A null player gets the common limit of 3; Discipline lowers it to 2.
    return player && PlayerExtensions::HasAbility(*player, PlayerAbility::Type::Discipline, state) ? 2 : 3;
}
