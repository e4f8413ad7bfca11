#pragma once

#include "client/mapview/skins/TribeAndSkin.h"

class GameLogicData;
class Tile;
struct GameState;
struct PlayerState;
struct UnitState;

/// The peoples from which the parts of one object may take their looks, made just before it is drawn and then forgotten. Its hashes
/// tell whether anything has changed since the last time.
struct SkinVisualsTransientData {
    TribeAndSkin unitSettings;                // the owner of the unit, as others see it
    TribeAndSkin tileOwnerSettings;           // whose land it is
    TribeAndSkin tileClimateSettings;         // whose land it looks like
    TribeAndSkin unitClimateSettings;         // the owner of the unit, as it was born
    TribeAndSkin birthClimateSettings;        // the land on which the unit was trained
    TribeAndSkin foundingTribeSettings;       // who built the building
    SkinType headVariant = SkinType::Default; // whose head a unit wears for the season; set it before SetupStatic
    int32_t tileHash = 0, unitHash = 0, improvementHash = 0;

    /// One fixed look for everything.
    static const SkinVisualsTransientData& DEFAULT();
    void SetupStatic(TribeData::Type tribe, SkinType skin, int32_t color, TribeData::Type birthClimate, SkinType birthSkin);
    void SetupForTile(const GameState& state, const GameLogicData& data, const Tile& tile);
    void SetupForUnit(const GameState& state, const GameLogicData& data, const UnitState& unit, const PlayerState& owner);

    /// With the level; none counts as 0.
    int32_t GetUnitHash(int32_t level) const { return WithLevel(unitHash, level); }
    int32_t GetTileHash(int32_t level) const { return WithLevel(tileHash, level); }
    int32_t GetImprovementHash(int32_t level) const { return WithLevel(improvementHash, level); }

private:
    static int32_t WithLevel(int32_t hash, int32_t level) { return int32_t(uint32_t(hash) + uint32_t(level < 0 ? 0 : level)); }
    static uint32_t CalcHashForTribeAndSkin(const TribeAndSkin& t, uint32_t factor);
    void UpdateTileHashes();
    void UpdateUnitHash();
};
