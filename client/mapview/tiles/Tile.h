#pragma once

#include "base/Completion.h"
#include "client/core/seams/IMapScreen.h"
#include "client/mapview/IInteractable.h"
#include "client/mapview/skins/SkinVisualsReference.h"
#include "client/mapview/skins/SkinVisualsTransientData.h"
#include "client/mapview/tiles/BorderContainer.h"
#include "client/mapview/tiles/ShoreLineContainer.h"
#include "client/mapview/tiles/TerrainRenderer.h"
#include "client/mapview/tiles/TransportContainer.h"
#include "client/mapview/units/TentacleContainer.h"
#include "logic/model/map/WorldCoordinates.h"
#include "stage/draw/Shape.h"
#include "stage/motion/Tween.h"

class Building;
class Resource;
class Unit;

/// What lies on a tile while a unit is selected: it can go there, or change between land and sea, or hit somebody, or would die.
ENUMERATION(OverlayType, int32_t, Walk = 0, Disembark = 1, Attack = 2, Kill = 3);

/// One square of the map as it is seen: ground, woods, borders, roads, and what stands there. It keeps its coordinates and looks
/// the rest up in the match that is shown now. Render draws all of it anew; the other Render operations do a part.
///
/// Most of a tile can be joined into one shape (BatchSprites); the map does so with tiles that have not changed for a while.
class Tile : public Kind<Tile>, public IInteractable {
public:
    static constexpr float WATER_SELECTION_Y_OFFSET = -0.05f;

    Ref<TerrainRenderer> terrainRenderer;
    Ref<QuennoriaSpriteRenderer> mountainRenderer, forestRenderer, fogOfWarRenderer;
    Ref<Picture> overlayRenderer;
    SpriteRef walkOverlay, disembarkOverlay, attackOverlay, killOverlay;
    Ref<BorderContainer> border;
    Ref<TransportContainer> transport;
    Ref<TentacleContainer> tentacles;
    Ref<Object> visualCenter; // where resources, buildings and effects stand
    Ref<ShoreLineContainer> shoreline;
    Ref<SkinVisualsReference> visualSkinReference;
    Ref<Shape> combined; // shows the joined pictures
    FIELDS_OF(Tile, terrainRenderer, mountainRenderer, forestRenderer, fogOfWarRenderer, overlayRenderer, walkOverlay,
              disembarkOverlay, attackOverlay, killOverlay, border, transport, tentacles, visualCenter, shoreline,
              visualSkinReference, combined)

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

    // ---- What happens to it (TileEffects.cpp)

    void ShowOverlay(OverlayType type);
    void HideOverlay();
    void OnSelected();
    void OnDeselected();
    /// Somebody sees it for the first time.
    void OnExplored(uint8_t playerId, float delay);
    void LevelUpCity(const Completion& onComplete);
    /// An icon above it, for so many seconds or until it is tapped.
    void ShowIconBubble(HintIconType type, std::function<void()> tapped, float timeout, const Completion& onTimeout);
    void HideIconBubble();

    // These leave nothing behind, and are not to be seen yet.
    void Damage(int32_t) {}
    void Heal(int32_t) {}
    void Sway(float) {}
    void KillSway() {}
    void SpawnPuff() {}
    void SpawnDarkPuff() {}
    void SpawnExplosion() {}
    void SpawnPoison() {}
    void SpawnHalo() {}
    void SpawnShine(float) {}
    void SpawnSparkles(float) {}
    void SpawnEmbers(float) {}
    void SpawnFoam(float) {}
    void SpawnFire(float) {}
    void StopFire() {}
    void StopRainbowFire(bool) {}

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
    HintIconType iconBubbleType = HintIconType::None;
    Token iconBubble;
    Tween iconBubbleTimeout;
};
