#pragma once

#include "logic/data/DiplomacyData.h"
#include "logic/data/IQuennoriaDataRoot.h"
#include "logic/data/TaskData.h"
#include "logic/data/TextFault.h"
#include "logic/data/TribeData.h"

#include <set>

struct GameSettings;
struct GameState;
struct MapData;
struct PlayerState;
struct TileData;
struct WorldCoordinates;

/// The rules of one data version: all definitions, and what the rules ask about them. A match gets its instance from its state:
///
///     const GameLogicData& data = state.GetGameLogicData();
///     if (const UnitData* unit = data.TryGetData(UnitData::Type::Warrior)) …
///
/// Definitions and players may be none, so they are passed as pointers; null gives the answer that means nothing. What has to be
/// there is a reference. Lists keep the order of the text, and may hold null where the text names something that it does not define.
class GameLogicData : public IQuennoriaDataRoot<GameLogicData> {
public:
    DefinitionTable<TribeData::Type, TribeData> tribes;
    DefinitionTable<TerrainData::Type, TerrainData> terrains;
    DefinitionTable<ResourceData::Type, ResourceData> resources;
    DefinitionTable<TaskData::Type, TaskData> tasks;
    DefinitionTable<ImprovementData::Type, ImprovementData> improvements;
    DefinitionTable<UnitData::Type, UnitData> units;
    DefinitionTable<TechData::Type, TechData> tech;
    DefinitionTable<SkinType, SkinData> skinData;
    DiplomacyData diplomacyData;
    std::set<int32_t> spreadingClimates; // of the tribes whose land grows

    /// What can't be built on water by a player who builds there as on fields.
    static constexpr ImprovementData::Type nonPontoonImprovements[] = {ImprovementData::Type::Road, ImprovementData::Type::Temple,
                                                                       ImprovementData::Type::Canal,
                                                                       ImprovementData::Type::GrowForest};

    /// Reads the text into this instance, which has to be new. Throws when the text is not sound; what it only passes over is
    /// added to the faults.
    void Parse(std::string_view text, std::vector<TextFault>* faults = nullptr);

    const auto& AllTribeData() const { return tribes; }
    const auto& AllTechData() const { return tech; }
    const auto& AllUnitData() const { return units; }
    const auto& AllImprovementData() const { return improvements; }
    const auto& AllResourceData() const { return resources; }
    const auto& AllTaskData() const { return tasks; }
    const auto& AllTerrainData() const { return terrains; }
    const DiplomacyData& GetDiplomacyData() const { return diplomacyData; }

    // ---- Definitions by type

    /// The definition, or null; the type None has none, but for terrains.
    const TribeData* TryGetData(TribeData::Type type) const
    {
        return type == TribeData::Type::None ? nullptr : tribes.Find(type);
    }
    const UnitData* TryGetData(UnitData::Type type) const { return type == UnitData::Type::None ? nullptr : units.Find(type); }
    const ImprovementData* TryGetData(ImprovementData::Type type) const
    {
        return type == ImprovementData::Type::None ? nullptr : improvements.Find(type);
    }
    const ResourceData* TryGetData(ResourceData::Type type) const
    {
        return type == ResourceData::Type::None ? nullptr : resources.Find(type);
    }
    const TechData* TryGetData(TechData::Type type) const { return tech.Find(type); }
    const TerrainData* TryGetData(TerrainData::Type type) const { return terrains.Find(type); }
    const TaskData* TryGetData(TaskData::Type type) const { return tasks.Find(type); }

    /// The definition; throws when there is none.
    const TribeData& GetTribeData(TribeData::Type type) const;
    const TechData& GetTechData(TechData::Type type) const;
    const UnitData& GetUnitData(UnitData::Type type) const;
    const ImprovementData& GetImprovementData(ImprovementData::Type type) const;
    const ResourceData& GetResourceData(ResourceData::Type type) const;
    const TaskData& GetTaskData(TaskData::Type type) const;
    const TerrainData& GetTerrainData(TerrainData::Type type) const;

    // ---- Tribes

    /// The first tribe of that style, or None.
    TribeData::Type GetTribeTypeFromStyle(int32_t style) const;
    int32_t GetTribeColor(TribeData::Type tribe, SkinType skin) const;
    std::string GetTribeLanguage(TribeData::Type tribe, SkinType skin) const;
    /// By ascending style.
    std::vector<const TribeData*> GetTribes(TribeData::CategoryEnum category) const;
    /// All that can be played, by ascending style.
    std::vector<const TribeData*> GetAllTribes() const;
    std::vector<TribeData::Type> GetAllTribeTypes() const;
    bool HaveValidTribesToPick(const GameSettings& settings) const;
    bool IsSpreadingClimate(int32_t climate) const { return spreadingClimates.contains(climate); }

    // ---- What a tribe has in place of the common definitions

    const TechData* GetOverride(const TechData* tech, const TribeData* tribe) const;
    const UnitData* GetOverride(const UnitData* unit, const TribeData* tribe) const;
    const ImprovementData* GetOverride(const ImprovementData* improvement, const TribeData* tribe) const;
    /// The way back: the common building that this one replaces for the tribe, or the building itself.
    const ImprovementData* GetOriginal(const ImprovementData* improvement, const TribeData* tribe) const;

    // ---- The tree of technologies

    /// Everything the tribe can ever learn, level by level. What lies more than so many steps away is left out.
    static constexpr size_t TECH_TREE_STEPS = 200;
    std::vector<const TechData*> GetAllTechForTribe(const TribeData* tribe) const;
    std::vector<const TechData*> GetAllTechForTribe(TribeData::Type tribe) const;
    /// The first technology of the tribe's tree that names what is asked for, or null.
    const TechData* GetRequiredTech(const TribeData* tribe, TechData::Type type) const;
    const TechData* GetRequiredTech(const TribeData* tribe, ImprovementData::Type type) const;
    const TechData* GetRequiredTech(const TribeData* tribe, UnitData::Type type) const;
    const TechData* GetRequiredTech(const TribeData* tribe, PlayerAbility::Type ability) const;
    const TechData* GetRequiredTech(const TribeData* tribe, TaskData::Type type) const;
    const TechData* GetRequiredTech(const TribeData* tribe, TerrainData::Type type) const;
    /// The first of all technologies, whoever may learn it.
    const TechData* GetTechThatUnlocks(const ImprovementData* improvement, const TribeData* tribe) const;
    const TechData* GetTechThatUnlocks(TerrainData::Type type) const;
    std::vector<const ImprovementData*> GetImprovementsFromTech(const TechData* tech, const TribeData* tribe) const;
    std::vector<const TerrainData*> GetMovementsWithUnlockedTeck(const std::vector<const TechData*>& techList) const;

    // ---- Resources

    std::vector<const ResourceData*> GetAllResources() const;
    std::vector<const ImprovementData*> GetImprovementForResource(ResourceData::Type resource) const;
    bool IsResourceRequiredByImprovement(ResourceData::Type resource, const ImprovementData* improvement) const;

    // ---- What a player has unlocked, and what comes next

    const std::vector<const TechData*>& GetUnlockedTech(const PlayerState* player) const;
    std::vector<const UnitData*> GetUnlockedUnits(const PlayerState* player, const GameState& state,
                                                  bool shouldIncludeHidden = false) const;
    std::vector<const UnitData*> GetUnlockedUpgradesForUnit(const PlayerState* player, const GameState& state,
                                                            const UnitData* baseUnit) const;
    std::vector<const ImprovementData*> GetUnlockedImprovements(const PlayerState* player) const;
    std::vector<const TechData*> GetUnlockableTech(const PlayerState* player) const;
    std::vector<const ImprovementData*> GetUnlockableImprovements(const PlayerState* player) const;
    std::vector<const TerrainData*> GetUnlockedMovements(const PlayerState* player) const;
    bool HasUnlockedMovementOnTerrain(const PlayerState* player, TerrainData::Type terrain) const;
    std::vector<PlayerAbility::Type> GetUnlockedAbilities(const PlayerState* player) const;
    bool HasAbility(const PlayerState* player, PlayerAbility::Type ability) const;
    int32_t GetUnlockedDefenceBonus(const PlayerState* player, TerrainData::Type terrain) const;
    bool IsUnlocked(TechData::Type type, const PlayerState* player) const;
    bool IsUnlocked(UnitData::Type type, const PlayerState* player) const;
    bool IsUnlocked(ImprovementData::Type type, const PlayerState* player) const;
    bool IsUnlocked(PlayerAbility::Type ability, const PlayerState* player) const;
    bool IsUnlockable(TechData::Type type, const PlayerState* player) const;
    bool IsUnlockable(UnitData::Type type, const PlayerState* player) const;
    bool IsUnlockable(ImprovementData::Type type, const PlayerState* player) const;
    bool IsUnlockable(PlayerAbility::Type ability, const PlayerState* player) const;
    bool IsResourceVisibleToPlayer(ResourceData::Type resource, const PlayerState* player) const;
    const ImprovementData* GetActionableImprovementForResource(ResourceData::Type resource, const PlayerState* player) const;
    int32_t GetTechPrice(const TechData* tech, const PlayerState* player, const GameState& state) const;

    // ---- What may be built where

    bool CanBuild(const GameState& gameState, const TileData& tile, const PlayerState* player,
                  const ImprovementData* improvement) const;
    bool MeetsRequirement(const TileData& tile, const ImprovementData* improvement, const PlayerState* player,
                          const GameState& gameState) const;
    bool MeetsAdjacencyRequirement(const MapData& map, const TileData& tile,
                                   const std::vector<AdjacencyRequirements>& requirements) const;
    bool HasImprovementWithinCityBorders(const MapData& map, const WorldCoordinates& cityCoordinates,
                                         ImprovementData::Type type) const;
    bool HasPlayerBuiltUniqueImprovement(const GameState& gameState, const PlayerState* player, ImprovementData::Type type) const;

    static constexpr auto Fields()
    {
        return FieldList(Field{"tribeData", &GameLogicData::tribes}, Field{"terrainData", &GameLogicData::terrains},
                         Field{"resourceData", &GameLogicData::resources}, Field{"taskData", &GameLogicData::tasks},
                         Field{"improvementData", &GameLogicData::improvements}, Field{"unitData", &GameLogicData::units},
                         Field{"techData", &GameLogicData::tech}, Field{"skinData", &GameLogicData::skinData},
                         Field{"diplomacyData", &GameLogicData::diplomacyData});
    }
};
