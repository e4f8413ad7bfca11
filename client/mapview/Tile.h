#pragma once

#include "client/mapview/BorderContainer.h"
#include "client/mapview/IInteractable.h"
#include "client/mapview/ShoreLineContainer.h"
#include "client/mapview/SkinVisualsReference.h"
#include "client/mapview/SkinVisualsTransientData.h"
#include "client/mapview/TentacleContainer.h"
#include "client/mapview/TerrainRenderer.h"
#include "client/mapview/TransportContainer.h"
#include "logic/model/WorldCoordinates.h"
#include "stage/draw/Shape.h"

class Building;
class Resource;
class Unit;

/// One square of the map as it is seen: ground, woods, borders, roads, and what stands there. It keeps its coordinates and looks
/// the rest up in the match that is shown now. Render draws all of it anew; the other Render operations do a part.
///
/// Most of a tile can be joined into one shape (BatchSprites); the map does so with tiles that have not changed for a while.
class Tile : public Kind<Tile>, public IInteractable {
public:
    static constexpr float WATER_SELECTION_Y_OFFSET = -0.05f;

    Ref<TerrainRenderer> terrainRenderer;
    Ref<QuennoriaSpriteRenderer> mountainRenderer, forestRenderer, fogOfWarRenderer;
    Ref<Picture> overlayRenderer; // where a unit may go, or whom it may hit
    Ref<BorderContainer> border;
    Ref<TransportContainer> transport;
    Ref<TentacleContainer> tentacles;
    Ref<Object> visualCenter; // where resources, buildings and effects stand
    Ref<ShoreLineContainer> shoreline;
    Ref<SkinVisualsReference> visualSkinReference;
    Ref<Shape> combined; // shows the joined pictures
    FIELDS_OF(Tile, terrainRenderer, mountainRenderer, forestRenderer, fogOfWarRenderer, overlayRenderer | Optional(), border,
              transport, tentacles, visualCenter, shoreline, visualSkinReference, combined)

    // ---- What is there

    void SetCoordinates(WorldCoordinates to) { coordinates = to; }
    WorldCoordinates Coordinates() const { return coordinates; }
    /// In the match that is shown now; null without one.
    const TileData* Data() const;
    int32_t Climate() const;
    PlayerState* Owner() const;
    bool OwnedBy(uint8_t playerId) const;
    /// Null at the edge of the map.
    Tile* GetNeighbor(GridDirection direction) const;
    /// The one who looks has not seen it yet.
    bool IsHidden() const;
    bool IsInteractableByPlayer(uint8_t playerId) const;
    SkinType GetVisualSkinTypeForTile() const;
    Color GetOutlineColor() const;

    Building* GetImprovement() const;
    Resource* GetResource() const;
    Unit* GetUnit() const;
    /// Only stores it.
    void SetUnit(Unit* view);
    bool UnitVisible() const { return unitVisible; }
    TentacleContainer& Tentacles() const { return *tentacles; }

    Vec2 Position() const { return object.WorldPosition(); }
    Vec2 VisualCenter() const { return visualCenter->WorldPosition(); }
    int Depth() const { return depth; }
    void SetDepth(int depth);

    // ---- Drawing

    void Render();
    void RenderTerrain(const SkinVisualsTransientData& skinData);
    void RenderShorelines(bool explored);
    void RenderResource(const SkinVisualsTransientData& skinData);
    void RenderImprovement(const SkinVisualsTransientData& skinData);
    void RenderResource() { RenderResource(SkinData()); }
    void RenderImprovement() { RenderImprovement(SkinData()); }
    void RenderUnit();
    void RenderBorder();
    void RenderTransportPaths();
    /// With everything that stands on it.
    void DestroyInstance();

    // ---- Joining

    bool IsDirty() const { return isDirty; }
    void BatchSprites();
    void Unbatch();
    /// From the back to the front.
    std::vector<QuennoriaSpriteRenderer*> SortedSpriteRenderers() const;

private:
    SkinVisualsTransientData SkinData() const;
    Unit& TakeUnitView(const UnitState& state);
    void UnbatchRenderers();

    WorldCoordinates coordinates = WorldCoordinates::NULL_COORDINATES;
    int depth = 0;
    Ref<Resource> resource;
    Ref<Building> improvement;
    Ref<Unit> unit;
    bool unitVisible = false;
    bool isDirty = true;
    std::vector<Ref<QuennoriaSpriteRenderer>> batchedSpriteRenderers;
};
