#pragma once

#include "logic/data/GameLogicData.h"

/// Nothing stands on the tile afterwards: a harvest, a cleared forest.
bool LeavesNothing(const ImprovementData& improvement);

/// What players can do with one tile again and again: the steps from one kind of land and resource to another. A way that leads back
/// to where it began has to cost something on the whole, or somebody gets rich by walking in circles.
class TileChanges {
public:
    explicit TileChanges(const GameLogicData& data);

    /// What takes part in the shortest circles that cost nothing or pay, and what changes nothing at all.
    std::vector<const ImprovementData*> FindCircles() const;

private:
    struct Tile {
        TerrainData::Type terrain;
        ResourceData::Type resource;
        bool isFlooded;

        bool operator==(const Tile&) const = default;
    };
    struct Step {
        size_t from, to; // places in tiles
        int32_t cost;
        const ImprovementData* improvement;
    };

    static std::optional<Tile> Change(Tile tile, const ImprovementData& improvement);
    static bool IsAllowed(const ImprovementData& improvement, const Tile& tile);

    std::vector<Tile> tiles; // all there can be
    std::vector<Step> steps;
};
