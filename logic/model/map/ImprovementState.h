#pragma once

#include "logic/data/ImprovementData.h"
#include "logic/model/bytes/RecordBytes.h"
#include "logic/model/map/CityReward.h"
#include "logic/model/support/ShortList.h"

struct GameState;

ENUMERATION(ImprovementEffect, uint16_t, decomposing = 0, robbed = 1);

/// What stands on a tile: a farm, a temple, a bridge, a ruin, or a city with all that it is. It belongs to the owner of the tile.
/// What can be asked about it besides its fields stands in ImprovementDataExtensions and ImprovementExtensions.
struct ImprovementState {
    ImprovementData::Type type = ImprovementData::Type::None;
    uint8_t founder = 0;     // the player who built it
    uint16_t level = 0;      // of a city or of what grows; a bridge from west to east has 1
    uint16_t founded = 0;    // the turn
    int16_t xp = 0;          // population of a city on its way to the next level
    int16_t population = 0;  // of a city
    uint16_t production = 0; // of a city: its base income
    uint16_t baseScore = 0;  // what it was worth when it was built
    uint16_t borderSize = 0; // how far the land of a city reaches
    uint16_t upgrade = 0;    // goes down with every level of a city
    uint8_t connectedToCapitalOfPlayer = 0;
    std::string name;                 // of a city; empty is none
    ShortList<CityReward, 8> rewards; // taken so far; one may come twice
    ShortList<ImprovementEffect, 4> effects;

    bool HasEffect(ImprovementEffect effect) const;
    void AddEffect(ImprovementEffect effect);
    void RemoveEffect(ImprovementEffect effect);
    void AddPopulation(int16_t amount);
    /// In turns.
    int32_t GetAge(const GameState& state) const;
    /// For bridges only; anything else gives false and a warning.
    bool GetIsBridgeHorizontal() const;
    void SetIsBridgeHorizontal(bool horizontal);

    FIELDS_OF(ImprovementState, type | As<uint16_t>(), level, founded, xp, population, production, baseScore, borderSize, upgrade,
              connectedToCapitalOfPlayer, name, founder, rewards | As<uint16_t>(), effects)
    void Serialize(ByteWriter& writer, int32_t version) const;
    void Deserialize(ByteReader& reader, int32_t version);
};
