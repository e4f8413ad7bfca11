#pragma once

#include "base/Event.h"
#include "logic/model/map/WorldCoordinates.h"
#include "stage/core/Kind.h"
#include "stage/core/Ref.h"
#include "stage/core/Template.h"

class Tile;
class Unit;
struct GameState;

/// The map of the match that is shown: a Tile for each square, and a Unit for each unit. It watches nothing; whoever changes the
/// match tells it what to draw anew: one tile (Tile::Render), or everything (Refresh).
class MapRenderer : public Kind<MapRenderer> {
public:
    static constexpr float TILE_WIDTH = 0.9622f, TILE_HEIGHT = 0.576f;
    static constexpr float TILE_WIDTH_HALF = 0.4811f, TILE_HEIGHT_HALF = 0.288f;
    static constexpr float HEAD_ROOM = 0.12f; // by which people rise above the upper corner of their tile
    static constexpr int DEPTH_INCREASE_PER_ROW = 100;
    // From the depth of a tile, back to front.
    static constexpr int TERRAIN_SORT_OFFSET = 1, BORDERS_BACK_SORT_OFFSET = 2, TRANSPORT_SORT_OFFSET = 2,
                         WORLD_OBJECT_SORT_OFFSET = 2, TERRAIN_FEATURE_SORT_OFFSET = 3, RESOURCES_OUTLINE_SORT_OFFSET = 4,
                         RESOURCES_SORT_OFFSET = 5, HOUSES_SORT_OFFSET = 6, WALLS_SORT_OFFSET = 97, BUILDINGS_SORT_OFFSET = 98,
                         BORDERS_FRONT_SORT_OFFSET = 99;

    const Template* tilePrefab = nullptr;
    int batchBudget = 100; // tiles that are joined in one frame; with 0 none ever is
    FIELDS_OF(MapRenderer, tilePrefab, batchBudget)

    /// Null while no map is shown.
    static MapRenderer* Current() { return instance.Get(); }
    bool IsRendered() const { return !renderedTiles.empty(); }
    const std::vector<Unit*>& RenderedUnits() const { return renderedUnits; }

    /// Shows the map of the match, with the views that are there already if its size is the same.
    void RenderMap();
    /// Draws everything anew. While the effects of a command are shown, only their part in it is done at once, the rest later.
    void Refresh(bool isTriggeredByActionSystem);
    void RefreshIfNeeded(bool isTriggeredByActionSystem)
    {
        if (shouldRefresh) Refresh(isTriggeredByActionSystem);
    }
    void ReRenderAllTiles();
    void RefreshUnitPositions();
    void Clear();
    void ClearUnits();
    /// Whatever burns, flies, sways or is still to come ends at once: the match has jumped to another time.
    void ClearEffects();
    void AddUnit(Unit& unit) { renderedUnits.push_back(&unit); }
    void RemoveUnit(Unit& unit) { std::erase(renderedUnits, &unit); }

    /// Null off the map.
    Tile* GetTileInstance(WorldCoordinates coordinates) const;
    Unit* GetUnitInstance(uint32_t unitId) const;
    /// Of those whose picture is seen at that place of the world, the one in front; or null.
    Unit* GetUnitSeenAt(Vec2 place, const Unit* except) const;
    Tile* GetTownSeenAt(Vec2 place) const;
    /// The nearest tile has the highest.
    static int GetDepthForTile(int mapHeight, WorldCoordinates c) { return mapHeight - DEPTH_INCREASE_PER_ROW * (c.x + c.y); }
    Rect GetWorldBounds() const;
    void UpdateShorelineOnTile(WorldCoordinates coordinates);
    void ReRenderShorelinesOnNeighbours(WorldCoordinates center);

    void OnCreated() override;
    void Update() override;
    void LateUpdate() override;
    static constexpr int ORDER = 10;

private:
    const GameState* State() const;

    std::vector<Tile*> renderedTiles; // in the order of the map
    std::vector<Unit*> renderedUnits;
    bool shouldRefresh = false;
    Subscription skinChanges, settingsChanges;
    static inline Ref<MapRenderer> instance;
};
