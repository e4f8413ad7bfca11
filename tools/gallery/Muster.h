/*
 * Builds a whole game state in its constructor, as a show of units and buildings, and offers
 * itself as the match view through a seam. The players come first, because their number gives the
 * width of the map; the buildings found in the rules give its height. Then each tile is settled
 * for the player whose two columns it lies in, and units and buildings are put on top. Later steps
 * find their player from the tile's x or their tile from the player's id, so this order has to
 * stay.
 */
#pragma once

#include "client/assets/PrefabManager.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"

/// A match that nobody could play: each tribe has one unit of every kind, and behind them stands every building in all its levels.
/// The units of every second tribe could still act, and shine.
class Muster : public GameState, IMatchView {
public:
    static constexpr int UNIT_ROWS = 28; // in two columns for each people
    static constexpr int TOWN_LEVELS = 12;

    explicit Muster(bool showsSkins)
    {
        // AddPlayer passes Version on to choose the colour, so it has to be set before the first
        // player.
        Version = VersionManager::GAME_VERSION;
        Seed = 1;
        CurrentState = GameState::State::Started;
        const GameLogicData& rules = GetGameLogicData();
        for (const TribeData* const tribe : rules.GetAllTribes()) {
            if (!showsSkins)
                AddPlayer(*tribe, SkinType::Default);
            else
                for (const SkinType skin : tribe->skins) AddPlayer(*tribe, skin);
        }
        const std::vector<Look> looks = FindBuildings();
        const int width = int(PlayerStates.size()) * 2;
        // The rows for buildings are rounded up: 16 players make a width of 32, and 40 looks then
        // need (40 + 31) / 32 = 2 rows below the 28 for units.
        Map = MapData(uint16_t(width), uint16_t(UNIT_ROWS + (int(looks.size()) + width - 1) / width));
        for (TileData& tile : Map.tiles) Settle(tile);
        int kind = 0;
        for (const auto& [type, unit] : rules.AllUnitData()) {
            // Kinds fill the first column downwards, then the second: kind 30 stands in column 1,
            // row 2. Two columns hold 56 kinds; one more would land in the neighbour's columns.
            for (const PlayerState& player : PlayerStates) AddUnit(unit, player, kind / UNIT_ROWS, kind % UNIT_ROWS);
            ++kind;
        }
        for (size_t i = 0; i < looks.size(); ++i) AddBuilding(looks[i], Map.tiles[size_t(UNIT_ROWS * width) + i]);
    }

    GameState* State() override { return this; }
    bool IsViewing(uint8_t player) override { return player % 2; }

private:
    // Points into the rules instead of copying them, so a look must not outlive them.
    struct Look {
        const ImprovementData* building;
        int level;
    };

    void AddPlayer(const TribeData& tribe, SkinType skin)
    {
        PlayerState& player = PlayerStates.emplace_back();
        // Taken after the player is added, so ids start at 1; AddUnit subtracts that 1 again to
        // find the columns.
        player.Id = uint8_t(PlayerStates.size());
        player.tribe = tribe.type();
        player.skinType = skin;
        player.color = PlayerState::GetPlayerColor(Version, tribe.type(), skin);
        player.hasChosenTribe = true;
    }

    const PlayerState& PlayerOf(const TileData& tile) const { return PlayerStates[size_t(tile.coordinates.x / 2)]; }

    void Settle(TileData& tile) const
    {
        const PlayerState& player = PlayerOf(tile);
        SetGround(tile, TerrainData::Type::Field);
        tile.climate = GetGameLogicData().GetTribeData(player.tribe).climate;
        tile.skin = player.skinType;
    }

    static void SetGround(TileData& tile, TerrainData::Type terrain)
    {
        tile.terrain = terrain;
        // Asked only after the new terrain is in place, since the altitude has to fit it.
        tile.altitude = tile.IsWater() ? -1 : 1;
    }

    void AddUnit(const UnitData& unit, const PlayerState& player, int column, int row)
    {
        TileData& tile = Map.tiles[size_t((player.Id - 1) * 2 + column + row * Map.width)];
        if (UnitDataExtensions::IsWaterBound(unit) || UnitDataExtensions::IsVehicle(unit))
            SetGround(tile, TerrainData::Type::Water);
        tile.unit = UnitState::Create(*this, player.Id, CurrentTurn, unit, tile.coordinates, WorldCoordinates::NULL_COORDINATES);
        tile.unit->id = GetNextUnitId();
        // Settle has given the tile its climate, and turning the ground to water leaves that
        // alone.
        tile.unit->style = int16_t(tile.climate);
    }

    std::vector<Look> FindBuildings() const
    {
        std::vector<Look> looks;
        for (const auto& [type, building] : GetGameLogicData().AllImprovementData()) {
            if (!PrefabManager::HavePrefab(type)) continue;
            const bool isTown = type == ImprovementData::Type::City, isTower = type == ImprovementData::Type::LightHouse;
            const bool growsWithAge = ImprovementDataExtensions::HasAbility(&building, ImprovementAbility::Type::Patina);
            const int last = isTown ? TOWN_LEVELS : isTower ? 5 : std::max(1, building.maxLevel);
            // Towns run from 0 to 12, which makes 13 looks. A building with Patina counts from 0,
            // so its levels 1 to 5 are stored as 0 to 4.
            for (int level = isTown ? 0 : 1; level <= last; ++level) looks.push_back({&building, level - growsWithAge});
        }
        // Towns would hide what stands behind them.
        std::stable_partition(looks.begin(), looks.end(),
                              [](const Look& look) { return look.building->type() != ImprovementData::Type::City; });
        return looks;
    }

    /// Level 0 of a town is the village that nobody owns.
    void AddBuilding(const Look& look, TileData& tile)
    {
        const ImprovementData::Type type = look.building->type();
        const PlayerState& player = PlayerOf(tile);
        ImprovementState& there = tile.improvement.emplace();
        there.type = type;
        there.level = uint16_t(look.level);
        there.founder = player.Id;
        // Other buildings and the village keep a founder but get no name, owner or ruling city.
        if (type != ImprovementData::Type::City || look.level == 0) return;
        there.name = Format("{0}", player.tribe);
        tile.owner = player.Id;
        tile.rulingCityCoordinates = tile.coordinates;
    }

    // A member's initialiser runs before the constructor's body, so the seam is plugged before the
    // first player is added. IMatchView is a private base, so *this can be passed as one only from
    // inside the class.
    const Token plug = Seam<IMatchView>::Plug(*this);
};
