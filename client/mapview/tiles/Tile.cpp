/*
 * Keeps the views on one map square in line with the match. Render reads the tile's data, builds
 * the skin data once and passes it to the parts, which make, reuse or destroy the views of
 * resource, building and unit. The parts that change ground, borders, paths, resources or
 * buildings set isDirty; BatchSprites clears it and joins the rear sprites into one shape. Most
 * helpers use Data() unchecked, so they need a running match and valid coordinates; Render itself
 * returns early without them.
 */
#include "client/mapview/tiles/Tile.h"

#include "base/Exceptions.h"
#include "client/assets/PrefabManager.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/core/seams/IMapControl.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/core/settings/Config.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/skins/SkinVisualsRenderer.h"
#include "client/mapview/tiles/Building.h"
#include "client/mapview/tiles/Resource.h"
#include "client/mapview/tiles/TerrainMaterialHelper.h"
#include "client/mapview/units/Unit.h"
#include "client/ui/kit/ColorConstants.h"
#include "client/ui/kit/ColorUtil.h"
#include "client/ui/kit/MapExtensions.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameSkin.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"

#include <cmath>

namespace {

constexpr int32_t CLIMATE_WITHOUT_SKINS = 13;

IMatchView& Match() { return Seam<IMatchView>::Get(); }

/// Somebody else's land, seen by somebody.
bool IsForeign(const TileData& tile)
{
    // Owner 0 means nobody's land, which is not foreign. Without a local player nothing is.
    const PlayerState* const local = Match().LocalPlayer();
    return local && tile.owner != 0 && tile.owner != local->Id;
}

/// Light and dark banks drift through the clouds, and no cloud is quite like its neighbours.
void VaryCloud(QuennoriaSpriteRenderer& cloud, WorldCoordinates place)
{
    const float x = float(place.x), y = float(place.y);
    // The sum runs from −2 to 2, so the light lies between 0.84 and 1. At (0, 0) it is 0.92, and
    // blue is a little brighter at about 0.95. It all hangs on the coordinates alone, so a cloud
    // looks the same each time it is drawn.
    const float bank = std::sin(0.7f * x + 1.7f * std::sin(0.5f * y)) + std::sin(0.6f * y + 1.3f * std::sin(0.4f * x));
    const float light = 0.92f + 0.04f * bank;
    cloud.SetColor({light, light, (1 + 2 * light) / 3, 1});
    cloud.SetFlip(std::sin(12.9f * x * x + 78.2f * y + 3.7f * x * y) > 0, false);
}

} // namespace

const TileData* Tile::Data() const
{
    const GameState* const state = Match().State();
    return state ? MapDataExtensions::GetTile(state->Map, coordinates) : nullptr;
}

int32_t Tile::Climate() const { return Data() ? Data()->climate : 0; }

Building* Tile::GetImprovement() const { return improvement.Get(); }

Resource* Tile::GetResource() const { return resource.Get(); }

Unit* Tile::GetUnit() const { return unit.Get(); }

void Tile::SetUnit(Unit* view) { unit = view; }

PlayerState* Tile::Owner() const
{
    const TileData* const data = Data();
    return data && data->owner ? Match().State()->TryGetPlayer(data->owner) : nullptr;
}

bool Tile::OwnedBy(uint8_t playerId) const { return Data() && Data()->owner == playerId; }

Tile* Tile::GetNeighbor(GridDirection direction) const
{
    return MapRenderer::Current()->GetTileInstance(coordinates + GridDirections::ToCoordinates(direction));
}

bool Tile::IsHidden() const
{
    // Needs data to be there; IsInSight tests for that before it asks.
    const TileData& data = *Data();
    // In a replay without fog nothing is hidden. With shared fog a tile is hidden only while
    // nobody at all has explored it. Otherwise the view of the local player decides, as in a
    // normal match.
    if (Match().IsReplay()) {
        if (!SettingsUtils::ReplayEnableFog.Get()) return false;
        if (SettingsUtils::ReplaySharedFog.Get()) return data.explorers.empty();
    }
    const PlayerState* const local = Match().LocalPlayer();
    return local && !data.GetExplored(local->Id);
}

bool Tile::IsInteractableByPlayer(uint8_t playerId) const
{
    return (resource && resource->IsInteractableByPlayer(playerId)) ||
           (improvement && improvement->IsInteractableByPlayer(playerId));
}

SkinType Tile::GetVisualSkinTypeForTile() const
{
    // A skin for the whole game beats everything, even missing tile data. After it comes a Dark
    // Elf owner, then the skin of the tile itself, unless its climate has none.
    if (GameSkin::HasGameSkin()) return GameSkin::skin();
    const TileData* const data = Data();
    if (!data) throw DerevuvoException("Tile.GetVisualSkinForTile() TileData instance is null");
    if (data->owner) {
        const PlayerState* const owner = Owner();
        if (!owner) throw DerevuvoException("Tile.GetVisualSkinForTile() returns null for tileOwner");
        if (owner->GetVisualSkin() == SkinType::DarkElf) return SkinType::DarkElf;
    }
    return data->climate == CLIMATE_WITHOUT_SKINS ? SkinType::Default : data->skin;
}

Color Tile::GetOutlineColor() const
{
    const TileData& data = *Data();
    // A city counts only from level 2 on; at level 1 the pale outline of the wetland still
    // applies.
    const bool hasTown = data.HasImprovement(ImprovementData::Type::City) && data.improvement->level > 1;
    const bool isPale = data.IsWetland() && GetVisualSkinTypeForTile() != SkinType::Swamp &&
                        !data.HasEffect(TileData::EffectType::Swamped) && !hasTown;
    return isPale ? ColorConstants::almostWhite : ColorConstants::glowColor;
}

void Tile::SetDepth(int to)
{
    // The number is kept for Depth() and handed on with a fixed offset for each layer. Ground and
    // cloud share an offset, since RenderTerrain shows only one of them at a time, and so do
    // mountain and forest.
    depth = to;
    border->SetDepth(to);
    terrainRenderer->spriteRenderer->SetOrder(to + MapRenderer::TERRAIN_SORT_OFFSET);
    fogOfWarRenderer->SetOrder(to + MapRenderer::TERRAIN_SORT_OFFSET);
    shoreline->SetDepth(to + MapRenderer::TRANSPORT_SORT_OFFSET);
    transport->SetDepth(to);
    mountainRenderer->SetOrder(to + MapRenderer::TERRAIN_FEATURE_SORT_OFFSET);
    forestRenderer->SetOrder(to + MapRenderer::TERRAIN_FEATURE_SORT_OFFSET);
    combined->SetOrder(to);
}

SkinVisualsTransientData Tile::SkinData() const
{
    SkinVisualsTransientData data;
    const GameState& state = *Match().State();
    data.SetupForTile(state, state.GetGameLogicData(), *this);
    return data;
}

void Tile::Render()
{
    if (!Data()) return;
    const SkinVisualsTransientData skinData = SkinData();
    RenderTerrain(skinData);
    RenderResource(skinData);
    RenderImprovement(skinData);
    RenderUnit();
    RenderBorder();
    RenderTransportPaths();
    tentacles->Render();
    RenderDebug();
    RefreshHoverState();
    // Comes last, when the unit's view has been brought up to date.
    if (unit) Seam<IMapControl>::Get().TryUpdateSelection(*unit);
}

void Tile::RenderTerrain(const SkinVisualsTransientData& skinData)
{
    const TileData& data = *Data();
    SkinVisualsRenderer::SkinTile(*visualSkinReference, skinData);
    // Tells the map that the joined shape no longer matches. Each part sets this itself because it
    // can also be called without Render.
    isDirty = true;
    // Water is never greyed, whoever owns it.
    const bool isGrey = IsForeign(data) && !data.IsWater();
    for (const auto& [feature, terrain] :
         {std::pair(mountainRenderer, TerrainData::Type::Mountain), {forestRenderer, TerrainData::Type::Forest}}) {
        const bool isThere = data.terrain == terrain;
        feature->object.SetActive(isThere);
        if (isThere) TerrainMaterialHelper::SetSpriteSaturated(*feature, isGrey);
    }
    terrainRenderer->UpdateGraphics(*this, skinData.tileClimateSettings.tribe, skinData.tileClimateSettings.skin, isGrey);
    const bool isHidden = IsHidden();
    terrainRenderer->object.SetActive(!isHidden);
    fogOfWarRenderer->object.SetActive(isHidden);
    if (isHidden)
        VaryCloud(*fogOfWarRenderer, coordinates);
    else
        KillFogAnimation();
    RenderShorelines(!isHidden);
}

void Tile::RenderShorelines(bool explored)
{
    isDirty = true;
    const TileData::Shorelines& shores = Data()->shorelines;
    shoreline->SetContainerVisible(shores.any && explored);
    if (shores.any) shoreline->Show(shores);
}

void Tile::RenderResource(const SkinVisualsTransientData& skinData)
{
    isDirty = true;
    const TileData& data = *Data();
    // A building covers the resource: the type becomes None, and the view is destroyed below.
    const ResourceData::Type type = data.resource && !data.improvement ? data.resource->type : ResourceData::Type::None;
    // A view of the same type is kept and only updated; any other is destroyed before a new one is
    // made.
    if (resource && (type == ResourceData::Type::None || resource->Data()->type() != type)) {
        resource->DestroyView();
        resource = nullptr;
    }
    const ResourceData* const rules = Match().State()->GetGameLogicData().TryGetData(type);
    if (rules && PrefabManager::HavePrefab(type)) {
        if (!resource) resource = PrefabManager::GetPrefab(type)->Make(object).Get<Resource>();
        resource->SetData(*rules);
        resource->SetTile(*this);
        resource->SetOutlineColor(GetOutlineColor());
        resource->object.SetPosition(visualCenter->position);
        resource->UpdateObject(skinData);
    }
    // After the update, because UpdateObject shows the resource by the player's knowledge alone,
    // even under a cloud.
    if (resource) resource->SetVisible(!IsHidden());
}

void Tile::RenderImprovement(const SkinVisualsTransientData& skinData)
{
    isDirty = true;
    const TileData& data = *Data();
    const ImprovementData::Type type = data.improvement ? data.improvement->type : ImprovementData::Type::None;
    // Without a building the type is None, which differs from that of any view still here, so the
    // view goes.
    if (improvement && improvement->Data()->type() != type) {
        improvement->DestroyView();
        improvement = nullptr;
    }
    const ImprovementData* const rules = Match().State()->GetGameLogicData().TryGetData(type);
    // The fires are brought up to date on this way out too, so a tile that has just lost its
    // building is not skipped.
    if (!rules || !PrefabManager::HavePrefab(type)) return RenderFires();
    if (!improvement) improvement = PrefabManager::GetPrefab(type)->Make(object).Get<Building>();
    improvement->SetData(*rules);
    improvement->SetTile(*this);
    improvement->object.SetPosition(visualCenter->position + Vec2{0, data.IsWater() ? MapExtensions::WATER_LEVEL : 0});
    improvement->UpdateObject(skinData);
    improvement->SetVisible(!IsHidden());
    RenderFires();
}

Unit& Tile::TakeUnitView(const UnitState& state)
{
    // The unit may still have its view on the tile it came from. Using that one again keeps a
    // single view for each unit.
    if (Unit* const view = UnitExtensions::GetInstance(state)) {
        // Whoever takes a view over takes it away from the tile on which it stood.
        if (Tile* const former = view->GetTile(); former && former != this && former->GetUnit() == view) former->SetUnit(nullptr);
        return *view;
    }
    const PlayerState* const owner = Match().State()->TryGetPlayer(state.owner);
    Unit& view = Unit::CreateUnit(state.GetUnitData(), TribeData::Type::None, owner ? owner->GetVisualSkin() : SkinType::Default);
    view.object.name = Format("P{0}_{1}_{2}", state.owner, state.type, state.id);
    return view;
}

void Tile::RenderUnit()
{
    const Held<UnitState>& state = Data()->unit;
    // The view no longer fits when the unit is gone, dead, or another in type or id.
    if (unit && (!state || unit->State()->health == 0 || unit->State()->type != state->type || unit->State()->id != state->id)) {
        Unit* const view = unit.Get();
        // Let go before the view is destroyed or left to another tile, so that this tile does not
        // hold on to it.
        unit = nullptr;
        // A unit that only stands elsewhere now keeps its view, which goes to that tile.
        const GameState& match = *Match().State();
        const UnitState* const now = match.TryGetUnit(view->State()->id);
        // Say unit 7 has walked from here to the next tile: the match still finds it alive and of
        // the same type, and it is not the unit standing here, so its view lives on until
        // TakeUnitView fetches it. If it has died or changed type, the view is destroyed.
        if (!now || now->health == 0 || now->type != view->State()->type || now == state.TryGet()) view->DestroyView();
    }
    // A unit whose owner the match does not know gets no view.
    if (state && Match().State()->TryGetPlayer(state->owner)) {
        if (!unit) unit = TakeUnitView(*state);
        unit->SetState(state);
        unit->SetTile(*this);
        // A unit under way is placed by its movement; setting the position here would make it jump
        // to the end.
        if (!unit->IsUnderWay()) unit->object.SetPosition(MapExtensions::ToPosition(coordinates));
        unit->SetOutlineColor(GetOutlineColor());
        unit->UpdateObject();
    }
    if (!unit) return;
    unitVisible = (!IsHidden() && !unit->IsInvisibleForLocalPlayer()) || Config::alwaysRenderUnits.IntValue() == 1;
    // A walking unit keeps its present visibility, but unitVisible already holds the new answer
    // for whoever asks.
    if (!unit->IsWalking()) unit->SetVisible(unitVisible);
}

void Tile::RenderDebug()
{
    const bool isShown = Config::debugTileOverlay.IntValue() == 1;
    if (isShown && !debugOverlay) debugOverlay = Template::Get("tools/TileOwner").Make(object).Get<Picture>();
    // Until the setting is first switched on there is no overlay. Once made it is kept, and only
    // shown or hidden.
    if (!debugOverlay) return;
    debugOverlay->object.SetActive(isShown);
    const PlayerState* const owner = Owner();
    debugOverlay->SetTint(owner ? ClientPlayerExtensions::GetPlayerColor(*owner) : WHITE);
}

void Tile::RenderBorder()
{
    isDirty = true;
    const TileData& data = *Data();
    // Under a cloud the owner counts as nobody, so the border does not give away whose land it is.
    const PlayerState* const owner = IsHidden() ? nullptr : Owner();
    if (!owner) return border->Render(GridDirectionFlag::None, WHITE);
    GridDirectionFlag foreign = GridDirectionFlag::None;
    for (int32_t i = 0; i < GridDirections::COUNT; ++i) {
        const TileData* const beside = MapDataExtensions::GetTile(std::as_const(Match().State()->Map),
                                                                  coordinates + GridDirections::ToCoordinates(GridDirection(i)));
        // A missing neighbour counts as foreign, which closes the border at the edge of the map. A
        // tile of player 2 beside one of player 2 and one of player 3 gets a line only towards the
        // latter.
        if (!beside || beside->owner != data.owner) foreign |= GridDirections::ToFlag(GridDirection(i));
    }
    border->Render(foreign, ClientPlayerExtensions::GetPlayerColor(*owner));
}

void Tile::RenderTransportPaths()
{
    isDirty = true;
    transport->SetVisible(!IsHidden());
    transport->Render();
}

void Tile::DestroyInstance()
{
    // Effects are ended first, while the tile and its views still exist.
    StopFire();
    StopFoam();
    StopRainbowFire(true);
    // The casts give the three views one common type for the list; an empty reference becomes null
    // and is skipped.
    for (WorldObject* const view : {static_cast<WorldObject*>(improvement.Get()), static_cast<WorldObject*>(resource.Get()),
                                    static_cast<WorldObject*>(unit.Get())})
        if (view) view->DestroyView();
    object.Destroy();
}

std::vector<QuennoriaSpriteRenderer*> Tile::SortedSpriteRenderers() const
{
    // Under a cloud nothing else is drawn.
    if (IsHidden()) return {fogOfWarRenderer.Get()};
    std::vector<QuennoriaSpriteRenderer*> list;
    const auto add = [&](const auto& renderers) {
        // Parts that are switched off, such as the forest on a plain, are left out here.
        for (QuennoriaSpriteRenderer* const renderer : renderers)
            if (renderer->object.IsActiveInTree()) list.push_back(renderer);
    };
    list.push_back(terrainRenderer->spriteRenderer.Get());
    add(shoreline->GetSpriteRenderers());
    add(border->GetBackSpriteRenderers());
    add(transport->GetSpriteRenderers());
    add(std::array{forestRenderer.Get(), mountainRenderer.Get()});
    // Gathered in a list of its own so that add can drop the hidden sprites. The building writes
    // straight into the result, and the front of the border goes over it.
    std::vector<QuennoriaSpriteRenderer*> standing;
    if (resource) resource->AddSpriteRenderersTo(standing);
    add(standing);
    if (improvement) improvement->AddSpriteRenderersTo(list);
    add(border->GetFrontSpriteRenderers());
    return list;
}

void Tile::BatchSprites()
{
    isDirty = false;
    // Frees the sprites of the last join first, since the new choice may leave some of them out.
    UnbatchRenderers();
    static const Layer TERRAIN("Terrain");
    const SpriteAtlasManager& atlases = SpriteAtlasManager::Get();
    std::vector<QuennoriaSpriteRenderer*> taken;
    for (QuennoriaSpriteRenderer* const renderer : SortedSpriteRenderers()) {
        // Sprites on another layer or without a picture are passed over and do not end the run,
        // unlike one from another atlas.
        if (renderer->layer != TERRAIN || !renderer->HasSprite()) continue;
        // The first picture from elsewhere ends it: what lies in front of it has to stay there.
        if (atlases.GetAtlasNameForSprite(renderer->GetSpriteName()) != GameSkin::GetTerrainBatchingAtlas()) break;
        taken.push_back(renderer);
    }
    // A single sprite gains nothing by joining, so below two the shape is off and the sprites draw
    // themselves. If the atlas matches for the first two, fails for the third and matches for the
    // fourth, only the first two are joined.
    combined->object.SetActive(taken.size() > 1);
    if (taken.size() < 2) return;
    std::vector<Shape::Part> parts;
    // Brings each sprite's world matrix into the space of the tile, so the joined shape does not
    // depend on where the tile lies.
    const Matrix toTile = object.World().Inverse();
    for (QuennoriaSpriteRenderer* const renderer : taken) parts.push_back({renderer, toTile * renderer->object.World()});
    combined->Join(parts);
    for (QuennoriaSpriteRenderer* const renderer : taken) {
        renderer->SetBatched(true);
        // Remembered so that UnbatchRenderers can let exactly these draw themselves again.
        batchedSpriteRenderers.emplace_back(renderer);
    }
}

void Tile::Unbatch()
{
    // The dirty flag is left alone: the tile is taken apart, but nothing on it has changed.
    UnbatchRenderers();
    combined->object.SetActive(false);
}

void Tile::UnbatchRenderers()
{
    // A view may have been destroyed since the join, so each reference is tested before use.
    for (const Ref<QuennoriaSpriteRenderer>& renderer : batchedSpriteRenderers)
        if (renderer) renderer->SetBatched(false);
    batchedSpriteRenderers.clear();
}
