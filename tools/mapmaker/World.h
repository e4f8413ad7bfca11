#pragma once

#include "logic/mapgen/MapGenerator.h"
#include "logic/model/GameState.h"
#include "tools/match/play/NewMatch.h"

/// Which world is wanted: that of a new match, or something special.
struct WorldOptions : NewMatch {
    std::vector<TribeData::Type> firstTribes; // of the first players; the others are drawn
    std::optional<int32_t> attempt;           // one attempt with this seed, without a search
    bool isTutorial = false;

    std::string ToString() const;
};

/// One that was made, and how.
struct World {
    WorldOptions options;
    GameState match;
    MapGenerator::Search search;
    double seconds = 0;

    explicit World(const WorldOptions& options);

    // ---- What is to be told about it

    std::vector<const PlayerState*> Players() const;
    const TileData& CapitalOf(const PlayerState& player) const;
    MapGenerator::CityRating Rate(const PlayerState& player) const;
    /// Steps to the nearest other capital.
    int32_t NearestCapital(const PlayerState& player) const;
    int32_t Count(ImprovementData::Type type) const;
    int32_t CountVillages() const;
    /// From 0 to 1.
    double LandShare() const;
    bool HasLockedCapital() const;

    /// Whatever no world may have.
    std::vector<std::string> FindFaults() const;
};
