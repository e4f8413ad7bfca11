/*
 * Keeps a tile object for each tile of the map, in the order of map.tiles, and the list of units
 * on view. RenderMap makes or reuses the tiles and places them; Refresh draws them again, but
 * waits while the match is processing until Update finds it done. LateUpdate then batches the
 * sprites of a limited number of changed tiles. The shared order matters: GetTileInstance takes an
 * index into the map and uses it on renderedTiles.
 */
#include "client/mapview/MapRenderer.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "client/assets/LevelManager.h"
#include "client/assets/effects/Fire.h"
#include "client/assets/effects/Puff.h"
#include "client/assets/effects/Shine.h"
#include "client/assets/effects/Sparkles.h"
#include "client/assets/effects/WeaponGFX.h"
#include "client/core/events/InputEvents.h"
#include "client/core/events/SettingsEvents.h"
#include "client/core/seams/IMapControl.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/cities/City.h"
#include "client/mapview/icons/WorldIconContainer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/ui/kit/MapExtensions.h"
#include "logic/model/GameSkin.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "stage/core/Frame.h"

static constexpr std::string_view LOG_PREFIX = "<color=#dce54d>[MapRenderer]</color>";

const GameState* MapRenderer::State() const { return Seam<IMatchView>::Get().State(); }

void MapRenderer::OnCreated()
{
    if (instance) return object.Destroy();
    instance = this;
    skinChanges = GameSkin::OnGameSkinChanged.Add(*this, [this] {
        if (!IsRendered() || !State()) return;
        // Without this RenderMap would find as many tiles as before and reuse the objects of the
        // former skin.
        Clear();
        RenderMap();
    });
    settingsChanges = SettingsEvents::OnSettingsUpdated.Add(*this, [this](SettingsType type) {
        const bool isFog = type == SettingsType::ReplaySharedFog || type == SettingsType::ReplayEnableFog;
        if (isFog && Seam<IMatchView>::Get().IsReplay()) Refresh(false);
    });
}

void MapRenderer::RenderMap()
{
    const double start = Clock::Seconds();
    const MapData& map = State()->Map;
    ClearUnits();
    Log::Verbose("{0} Render map ({1}x{2}) tilecount {3}", LOG_PREFIX, map.width, map.height, map.tiles.size());
    // Only the number counts: a map of 16x16 that follows another of 256 tiles keeps the objects,
    // and the loop below gives them new coordinates.
    const bool isNew = renderedTiles.size() != map.tiles.size();
    if (isNew) {
        for (Tile* const tile : renderedTiles) tile->DestroyInstance();
        renderedTiles.clear();
        for (size_t i = 0; i < map.tiles.size(); ++i)
            renderedTiles.push_back(tilePrefab->Make(LevelManager::TileHolder()).Get<Tile>());
    }
    for (size_t i = 0; i < map.tiles.size(); ++i) {
        Tile& tile = *renderedTiles[i];
        const WorldCoordinates coordinates = map.tiles[i].coordinates;
        tile.SetCoordinates(coordinates);
        tile.object.name = Format("Tile {0}", coordinates);
        tile.SetDepth(GetDepthForTile(map.height, coordinates));
        tile.object.SetPosition(MapExtensions::ToPosition(coordinates));
    }
    // This is a loop of its own so that no tile renders while another still has its former
    // coordinates.
    for (Tile* const tile : renderedTiles) tile->Render();
    Log::Verbose("{0} Map rendered in {1} seconds (frame {2})", LOG_PREFIX, Clock::Seconds() - start, Frame::Number());
    if (isNew)
        InputEvents::OnSelectionCleared.Raise();
    else
        Seam<IMapControl>::Get().UpdateAfterMapRefresh();
}

void MapRenderer::Refresh(bool isTriggeredByActionSystem)
{
    // The action system passes true and goes ahead in the middle of processing; for others the
    // request is kept, and several of them become one refresh.
    if (!isTriggeredByActionSystem && Seam<IMatchView>::Get().IsProcessing()) {
        shouldRefresh = true;
        return;
    }
    shouldRefresh = false;
    // Units change tiles before the tiles render, so that each tile already has its new unit.
    RefreshUnitPositions();
    if (IsRendered()) {
        Log::Verbose("{0} Refreshing map...", LOG_PREFIX);
        for (Tile* const tile : renderedTiles) tile->Render();
    }
    Seam<IMapControl>::Get().UpdateAfterMapRefresh();
}

void MapRenderer::ReRenderAllTiles()
{
    const double start = Clock::Seconds();
    for (Tile* const tile : renderedTiles) tile->Render();
    Log::Verbose("{0} Map rendered (cheap: only call tile.Render()) in {1} seconds (frame {2})", LOG_PREFIX,
                 Clock::Seconds() - start, Frame::Number());
}

void MapRenderer::RefreshUnitPositions()
{
    const GameState* const state = State();
    std::vector<Unit*> fallen; // where another one stands now, so that no tile would think of them again
    for (Unit* const unit : renderedUnits) {
        const UnitState* const now = state ? state->TryGetUnit(unit->State()->id) : nullptr;
        Tile* const tile = now ? GetTileInstance(now->coordinates) : nullptr;
        // Units that are gone from the state, have no tile or already stand right are left alone.
        if (!tile || tile->GetUnit() == unit) continue;
        // The former tile is emptied only if it still names this unit. When A and B swap places, A
        // goes first and takes B's tile; B then finds A there and must not remove it.
        if (Tile* const former = unit->GetTile(); former && former->GetUnit() == unit) former->SetUnit(nullptr);
        if (Unit* const other = tile->GetUnit(); other && !state->TryGetUnit(other->State()->id)) fallen.push_back(other);
        unit->SetTile(*tile);
        tile->SetUnit(unit);
        // A unit under way keeps its place, or its movement would jump to the end.
        if (!unit->IsUnderWay()) unit->object.SetPosition(MapExtensions::ToPosition(now->coordinates));
    }
    // DestroyView takes a unit out of renderedUnits, which the loop above is still walking
    // through, so it has to wait until here.
    for (Unit* const unit : fallen) unit->DestroyView();
}

void MapRenderer::Clear()
{
    if (IsRendered()) {
        Log::Info("{0} Clearing map...", LOG_PREFIX);
        for (Tile* const tile : renderedTiles) tile->DestroyInstance();
        renderedTiles.clear();
    }
    ClearUnits();
}

// The loop ends because DestroyView removes the unit from the list; it takes the first again each
// time instead of holding an iterator.
void MapRenderer::ClearUnits()
{
    while (!renderedUnits.empty()) renderedUnits.front()->DestroyView();
}

void MapRenderer::ClearEffects()
{
    for (Tile* const tile : renderedTiles) tile->ClearEffects();
    WorldIconContainer::Clear();
    ObjectPool::ReturnAll<WeaponGFX>();
    ObjectPool::ReturnAll<Fire>();
    ObjectPool::ReturnAll<Puff>();
    ObjectPool::ReturnAll<Shine>();
    ObjectPool::ReturnAll<Sparkles>();
}

Tile* MapRenderer::GetTileInstance(WorldCoordinates coordinates) const
{
    const GameState* const state = State();
    const int32_t index = state ? MapDataExtensions::GetTileIndex(state->Map, coordinates) : -1;
    // The state can already have a larger map than the one rendered, so the index is checked
    // against the tiles as well.
    return index < 0 || size_t(index) >= renderedTiles.size() ? nullptr : renderedTiles[size_t(index)];
}

Unit* MapRenderer::GetUnitInstance(uint32_t unitId) const
{
    for (Unit* const unit : renderedUnits)
        if (unit->State() && unit->State()->id == unitId) return unit;
    return nullptr;
}

Unit* MapRenderer::GetUnitSeenAt(Vec2 place, const Unit* except) const
{
    constexpr Rect REACH{-1.5f, -1, 3, 4}; // of the largest, around its feet
    Unit* front = nullptr;
    float lowest = std::numeric_limits<float>::infinity();
    for (Unit* const unit : renderedUnits) {
        if (unit == except || !unit->GetTile()) continue; // an explorer has none
        const Vec2 feet = unit->object.WorldPosition();
        // The lowest feet are in front. The rough rectangle rules out most places before IsSeenAt
        // is asked.
        if (feet.y >= lowest || !REACH.Contains(place - feet) || !unit->IsSeenAt(place)) continue;
        front = unit;
        lowest = feet.y;
    }
    return front;
}

Tile* MapRenderer::GetTownSeenAt(Vec2 place) const
{
    constexpr int ROWS = 5; // over which the highest town rises
    const WorldCoordinates ground = MapExtensions::ScreenToWorldCoordinates(place);
    Tile* front = nullptr;
    // A town rises over the ground behind it, so the one seen here may stand up to five rows
    // nearer, at lower coordinates. That makes 7 x 7 = 49 tiles, of which the greatest depth wins.
    for (int x = ground.x - ROWS; x <= ground.x + 1; ++x)
        for (int y = ground.y - ROWS; y <= ground.y + 1; ++y) {
            Tile* const tile = GetTileInstance({x, y});
            const City* const town = tile ? dynamic_cast<City*>(tile->GetImprovement()) : nullptr;
            if (town && (!front || tile->Depth() > front->Depth()) && town->IsSeenAt(place)) front = tile;
        }
    return front;
}

Rect MapRenderer::GetWorldBounds() const
{
    const GameState* const state = State();
    if (!state || state->Map.tiles.empty()) return {-0.5f, -0.5f, 1, 1};
    // One tile height is added to the map's own: with a height of 10 the bounds are 11 tile
    // heights tall around 4.5, from -1 to 10, measured from this object.
    const Vec2 size{state->Map.width * TILE_WIDTH, state->Map.height * TILE_HEIGHT + TILE_HEIGHT};
    const Vec2 center = object.WorldPosition() + Vec2{0, (state->Map.height * TILE_HEIGHT - TILE_HEIGHT) / 2};
    return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
}

void MapRenderer::UpdateShorelineOnTile(WorldCoordinates coordinates)
{
    if (Tile* const tile = GetTileInstance(coordinates)) tile->RenderShorelines(!tile->IsHidden());
}

void MapRenderer::ReRenderShorelinesOnNeighbours(WorldCoordinates center)
{
    for (const WorldCoordinates around : WorldCoordinates::GetArea(center, 1, true, false)) UpdateShorelineOnTile(around);
}

void MapRenderer::Update()
{
    if (shouldRefresh && !Seam<IMatchView>::Get().IsProcessing()) Refresh(false);
}

void MapRenderer::LateUpdate()
{
    // Unchanged tiles use up none of it. With a budget of 20 and 50 dirty tiles, the first 20 are
    // batched and the other 30 unbatched in this frame.
    int budget = batchBudget;
    for (Tile* const tile : renderedTiles) {
        if (!tile->IsDirty()) continue;
        if (budget > 0) {
            --budget;
            tile->BatchSprites();
        } else
            tile->Unbatch();
    }
}
