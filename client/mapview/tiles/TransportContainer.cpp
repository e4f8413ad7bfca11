/*
 * Draws the roads or routes of a tile as one sprite for each direction in which a matching path
 * goes on. Render asks ShouldShow about each direction and passes the answer to
 * UpdateRoadInDirection, which makes a sprite only when it is first needed and reuses it
 * afterwards. The visible flag and the depth are remembered, because sprites may be made after
 * they were set.
 */
#include "client/mapview/tiles/TransportContainer.h"

#include "base/Format.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "logic/model/GameSkin.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"

void TransportContainer::Render()
{
    const TileData* const there = tile->Data();
    if (!there) return;
    // One type serves the whole tile, and a road goes before a route.
    const TransportType type = there->HasRoad() ? TransportType::Road : TransportType::Route;
    bool isConnected = false;
    for (int32_t i = 0; i < GridDirections::COUNT; ++i) {
        const bool show = ShouldShow(GridDirection(i));
        UpdateRoadInDirection(GridDirection(i), type, show);
        isConnected = isConnected || show;
    }
    // A road that leads nowhere yet still shows that it is there.
    const GameState& state = *Seam<IMatchView>::Get().State();
    // Cities and route openers need no such stub. It follows the visible flag, so a hidden tile
    // does not show it.
    if (!isConnected && there->HasRoad() && !there->HasImprovement(ImprovementData::Type::City) && !there->IsRouteOpener(state))
        UpdateRoadInDirection(GridDirection::S, TransportType::Road, visible);
}

void TransportContainer::SetVisible(bool to)
{
    // ShouldShow reads this flag, so a Render while it is false switches every line off.
    visible = to;
    for (QuennoriaSpriteRenderer* const line : spriteRenderers) line->object.SetActive(to);
}

void TransportContainer::SetDepth(int to)
{
    depth = to;
    for (QuennoriaSpriteRenderer* const line : spriteRenderers) line->SetOrder(to + MapRenderer::TRANSPORT_SORT_OFFSET);
}

bool TransportContainer::ShouldShow(GridDirection direction) const
{
    const GameState& state = *Seam<IMatchView>::Get().State();
    const TileData& there = *tile->Data();
    // A tile takes part if it has a route, has a road or opens routes. The data is used without a
    // test, which Render has already made.
    if (!visible || !(there.hasRoute || there.HasRoad() || there.IsRouteOpener(state))) return false;
    const TileData* const neighbour =
        MapDataExtensions::GetTile(std::as_const(state.Map), there.coordinates + GridDirections::ToCoordinates(direction));
    // At the edge of the map there is no neighbour, and so no line.
    return neighbour && there.HasMatchingTransportPath(*neighbour, state);
}

void TransportContainer::UpdateRoadInDirection(GridDirection direction, TransportType type, bool show)
{
    // A reference to the slot, so that the sprite made below is stored in it.
    QuennoriaSpriteRenderer*& line = lines[size_t(direction)];
    // A direction that was never shown gets no object just to be hidden.
    if (!line && !show) return;
    if (!line) line = &CreateRoad(direction);
    line->object.SetActive(show);
    if (!show) return;
    const std::string name = Format(type == TransportType::Road ? "roads000{0}" : "routes000{0}", int32_t(direction));
    // The name holds both type and direction, such as roads0003 for a road in direction 3, so an
    // equal name saves the lookup, while a route that becomes a road gets its new picture.
    if (line->GetSpriteName() == name) return;
    const SkinType skin = GameSkin::HasGameSkin() ? GameSkin::skin() : SkinType::Default;
    line->SetSprite(SpriteAtlasManager::Get().DoSpriteLookup(name, TribeData::Type::None, skin).sprite);
}

QuennoriaSpriteRenderer& TransportContainer::CreateRoad(GridDirection direction)
{
    QuennoriaSpriteRenderer& line = Object::Make(EnumText(direction), &object).Add<QuennoriaSpriteRenderer>();
    line.SetLayer(Layer("Terrain"));
    // Takes the depth set earlier, since SetDepth reaches only lines that already exist.
    line.SetOrder(depth + MapRenderer::TRANSPORT_SORT_OFFSET);
    spriteRenderers.push_back(&line);
    return line;
}
