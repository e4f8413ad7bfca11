#pragma once

#include "base/Text.h"
#include "logic/engine/ActionBase.h"
#include "logic/engine/CommandBase.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "tests/support/SmallWorld.h"

/// A match in the small world, drawn as one sees it, with north above:
///
///     TestMatch match({"f1/city+warrior  f1/fruit  w+transportship1",
///                      "t                m         f2/city         "});
///     match.Tile(0, 1).unit->health = 50;
///
/// Each tile is a word: the terrain (f field, t trees, m mountain, i ice, w water, o ocean), the digit of its owner, /a building or
/// resource, +a unit. A unit belongs to the owner of its tile, or to the player whose digit follows it; 9 is nature. Where there are
/// many players, A to P are 1 to 16. All else has its name from the rules data.
///
/// Everybody has explored everything. A player's first city, row by row from the south, is its capital, and owned land belongs to
/// the nearest city of its owner.
class TestMatch : public GameState {
public:
    explicit TestMatch(const std::vector<std::string>& rows, int32_t version = VersionManager::GAME_VERSION)
    {
        SmallWorld::Install();
        Version = version;
        Seed = 12345;
        CurrentState = State::Started;
        Settings.SetBaseGameMode(GameMode::Sandbox); // nothing but the test decides it

        std::vector<std::vector<std::string>> words;
        for (const std::string& row : rows) {
            words.push_back(Split(row, ' '));
            std::erase(words.back(), "");
        }
        Map = MapData(static_cast<uint16_t>(words[0].size()), static_cast<uint16_t>(words.size()));
        Settings.mapSize = Map.width;
        for (TileData& tile : Map.tiles) Draw(tile, words[Map.height - 1 - tile.coordinates.y].at(tile.coordinates.x));
        AddPlayer(PlayerState::NATURE_PLAYER_ID).tribe = TribeData::Type::Nature;
        for (TileData& tile : Map.tiles) Settle(tile);
    }

    TileData& Tile(int32_t x, int32_t y) { return Map.tiles.at(WorldCoordinates::ToIndex(x, y, Map.width)); }
    PlayerState& Player(uint8_t id) { return *TryGetPlayer(id); }

    /// A computer player of the tribe Ovaro that knows everybody's land.
    PlayerState& AddPlayer(uint8_t id)
    {
        PlayerState& player = PlayerStates.emplace_back();
        player.Id = id;
        player.UserName = "Player " + std::to_string(id);
        player.AccountId = Guid();
        player.AutoPlay = true;
        player.tribe = TribeData::Type::Ovaro;
        player.hasChosenTribe = true;
        player.startTile = WorldCoordinates::NULL_COORDINATES;
        player.availableTech = {TechData::Type::Basic};
        for (TileData& tile : Map.tiles) tile.SetExplored(id, true);
        return player;
    }
    UnitState& AddUnit(uint8_t owner, UnitData::Type type, int32_t x, int32_t y)
    {
        TileData& tile = Tile(x, y);
        tile.unit = UnitState::Create(*this, owner, CurrentTurn, GetGameLogicData().GetUnitData(type), tile.coordinates,
                                      WorldCoordinates::NULL_COORDINATES);
        tile.unit->id = GetNextUnitId();
        return *tile.unit;
    }

private:
    void Draw(TileData& tile, std::string_view word)
    {
        const auto takeUntil = [&](std::string_view ends) {
            const size_t length = std::min(word.find_first_of(ends), word.size());
            const std::string taken(word.substr(0, length));
            word.remove_prefix(length);
            return taken;
        };
        const auto toPlayer = [&](char digit) {
            const auto id =
                static_cast<uint8_t>(digit == '9' ? PlayerState::NATURE_PLAYER_ID : digit - (digit < 'A' ? '0' : 'A' - 1));
            while (id != PlayerState::NATURE_PLAYER_ID && PlayerStates.size() < id)
                AddPlayer(static_cast<uint8_t>(PlayerStates.size() + 1));
            return id;
        };
        using enum TerrainData::Type;
        static const SmallMap<char, TerrainData::Type> TERRAINS{{'f', Field}, {'t', Forest}, {'m', Mountain},
                                                                {'i', Ice},   {'w', Water},  {'o', Ocean}};
        const std::string ground = takeUntil("/+");
        tile.terrain = TERRAINS.At(ground.at(0));
        tile.altitude = tile.IsWater() ? -1 : 1;
        if (ground.size() > 1) tile.owner = toPlayer(ground[1]);
        while (word.starts_with('/')) {
            word.remove_prefix(1);
            const std::string name = takeUntil("/+");
            if (const auto type = EnumCache<ImprovementData::Type>::TryGetType(name))
                tile.improvement.emplace().type = *type;
            else
                tile.resource.emplace(EnumCache<ResourceData::Type>::GetType(name));
        }
        if (word.starts_with('+')) {
            word.remove_prefix(1);
            const std::string name = takeUntil("123456789ABCDEFGHIJKLMNOP");
            const uint8_t owner = word.empty() ? tile.owner : toPlayer(word[0]);
            AddUnit(owner, EnumCache<UnitData::Type>::GetType(name), tile.coordinates.x, tile.coordinates.y);
        }
    }
    /// What the first turns would have done.
    void Settle(TileData& tile)
    {
        const auto closestCity = [&](uint8_t owner) {
            const TileData* closest = nullptr;
            const auto distance = [&](const TileData* city) {
                return MapDataExtensions::ChebyshevDistance(city->coordinates, tile.coordinates);
            };
            for (const TileData& city : Map.tiles)
                if (city.owner == owner && city.HasImprovement(ImprovementData::Type::City) &&
                    (!closest || distance(&city) < distance(closest)))
                    closest = &city;
            return closest ? closest->coordinates : WorldCoordinates::NULL_COORDINATES;
        };
        if (tile.owner != 0) tile.rulingCityCoordinates = closestCity(tile.owner);
        if (tile.unit) tile.unit->home = closestCity(tile.unit->owner);
        if (tile.improvement) tile.improvement->founder = tile.owner;
        if (!tile.HasImprovement(ImprovementData::Type::City)) return;
        tile.improvement->level = tile.improvement->production = tile.improvement->borderSize = 1;
        if (tile.owner == 0) return;
        PlayerState& player = Player(tile.owner);
        if (player.cities++ > 0) return;
        player.startTile = tile.coordinates;
        tile.capitalOf = player.Id;
    }
};
