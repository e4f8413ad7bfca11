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
class Fire;
class Resource;
class Unit;
enum class SFXTypes : int32_t;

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
    /// There is a match, and no cloud: what happens here is seen and heard.
    bool IsInSight() const { return Data() && !IsHidden(); }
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
    /// For developers, with debugTileOverlay=1: in the colour of its owner.
    void RenderDebug();
    /// With everything that stands on it.
    void DestroyInstance();

    // ---- What hands do to it (TileInteraction.cpp)

    double HoverStartedTime = -1; // by the time of the stage; −1 while no pointer is over it

    void OnHoverStart() override;
    void OnHoverEnd() override;
    /// A cloud gives way under a finger.
    void OnPress() override;
    void OnRelease() override;
    /// The pointer stops being a hand when there is nothing to do here any more.
    void RefreshHoverState();
    /// For the one who looks.
    bool CanPerformAnyAction() const;
    void ShowOverlay(OverlayType type);
    void HideOverlay();
    /// The selected unit can go there, or hit whoever stands there.
    bool HasOverlay() const { return overlayRenderer->object.IsActive(); }
    void OnSelected();
    void OnDeselected();
    /// The cloud lies where it belongs, at once.
    void KillFogAnimation();
    /// An icon above it, for so many seconds or until it is tapped.
    void ShowIconBubble(HintIconType type, std::function<void()> tapped, float timeout, const Completion& onTimeout);
    void HideIconBubble();

    // ---- What happens to it (TileEffects.cpp). Under a cloud nothing is seen or heard of it. Times are seconds.

    /// Somebody sees it for the first time.
    void OnExplored(uint8_t playerId, float delay);
    /// The town shakes and springs up, larger.
    void LevelUpCity(const Completion& onComplete);
    void LevelUpCityDone();
    /// The town is drawn smaller than it is.
    bool ShouldLevelUpCity() const;
    /// In tenths, as the match counts health. Below 0 it only bursts.
    void Damage(int32_t amount);
    void Heal(int32_t amount);
    void ShowRateCount(float value);
    void Sway(float delay);
    void KillSway() { swayTween.Finish(); }

    void SpawnPuff();
    /// The one puff that is seen on a cloud: somebody has tapped it.
    void SpawnCloudPuff();
    void SpawnDarkPuff();
    void SpawnExplosion();
    void SpawnHeal();
    void SpawnPoison();
    /// Over whoever stands here.
    void SpawnHalo();
    void SpawnShine(float time);
    void SpawnSparkles(float time);
    void SpawnGreenParticles(float time);
    void SpawnEmbers(float time);
    /// With −1 until it is stopped. Of each kind there is one at most, and a time that is up ends whichever is there then.
    void SpawnFire(float time);
    void SpawnFoam(float time);
    /// Until it is stopped, and above a cloud, too.
    void SpawnRainbowFire();
    void StopFire();
    void StopFoam();
    void StopRainbowFire(bool immediate);
    /// It stands still, without fire or bubble, and forgets what was to come.
    void ClearEffects();

    void OnDestroyed() override { LeaveHoveredCounter(); }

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
    void RenderFires();
    void LeaveHoveredCounter();
    void MoveCloud(float height, float seconds, Ease ease);
    void Reveal();
    void PlaySFX(SFXTypes id, float volume = 1) const;
    /// Null when there is none, or when nobody would see it here.
    template<class T> T* TakeEffect(std::string_view pool) const;
    void DoPuff(std::string_view pool, const Object& parent, Vec2 localPosition);
    void DoSparkles(std::string_view pool, float time);
    void DoFire(std::string_view pool, Ref<Fire>& running, float time);

    WorldCoordinates coordinates = WorldCoordinates::NULL_COORDINATES;
    int depth = 0;
    Ref<Picture> debugOverlay; // made when it is first wanted
    Ref<Resource> resource;
    Ref<Building> improvement;
    Ref<Unit> unit;
    bool unitVisible = false;
    bool isDirty = true;
    std::vector<Ref<QuennoriaSpriteRenderer>> batchedSpriteRenderers;
    HintIconType iconBubbleType = HintIconType::None;
    Token iconBubble;
    Tween iconBubbleTimeout;
    bool hoverRegistered = false;
    bool fogIsPressed = false;
    Tween fogTween, swayTween;
    Ref<Fire> fireFx, rainbowFireFx, foamFx;
};
