/*
 * Takes bubbles from the pool, puts them under the container and ties them to a tile, a position
 * or a box. ShowHint goes the whole way: it places the bubble, gives it a type and a callback,
 * shows it and returns the token that holds it.
 */
#include "client/hud/worldicons/UIWorldIconContainer.h"

#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"

HintIcon* UIWorldIconContainer::GetHintIcon()
{
    HintIcon* const hint = instance ? ObjectPool::GetPooledObject<HintIcon>("HintIcon") : nullptr;
    if (hint) hint->object.SetParent(&instance->object);
    return hint;
}

HintIcon* UIWorldIconContainer::GetHintIcon(WorldCoordinates coordinate)
{
    HintIcon* const hint = GetHintIcon();
    if (hint) hint->SetCoordinates(coordinate);
    return hint;
}

HintIcon* UIWorldIconContainer::GetHintIcon(Vec2 position)
{
    HintIcon* const hint = GetHintIcon();
    if (hint) hint->SetPosition(position);
    return hint;
}

HintIcon* UIWorldIconContainer::GetHintIcon(Box& uiElement)
{
    HintIcon* const hint = GetHintIcon();
    if (hint) hint->SetUIElement(uiElement);
    return hint;
}

/// From the middle of that tile. Where somebody is seen, it is over their head, so that their face is free.
static Vec2 FindTip(WorldCoordinates coordinate)
{
    constexpr float ABOVE_FACE = 0.1f;
    const MapRenderer* const map = MapRenderer::Current();
    const Tile* const tile = map ? map->GetTileInstance(coordinate) : nullptr;
    const Unit* const unit = tile ? tile->GetUnit() : nullptr;
    if (!unit || !unit->GetVisible()) return HintIcon::TILE_OFFSET;
    const float face = unit->HeadPosition().y - unit->object.WorldPosition().y; // who is still on the way will be there
    // The higher of the usual offset and a place 0.1 above the head, measured from the visual
    // centre. With the tile at 1, the face 0.5 above the unit's place and the centre at 1.1, it is
    // 1 + 0.5 + 0.1 - 1.1 = 0.5, which beats 0.2.
    return {0, std::max(HintIcon::TILE_OFFSET.y, tile->Position().y + face + ABOVE_FACE - tile->VisualCenter().y)};
}

Token UIWorldIconContainer::ShowHint(HintIconType type, WorldCoordinates tile, std::function<void()> callback)
{
    HintIcon* const hint = GetHintIcon(tile);
    if (!hint) return {};
    hint->SetWorldOffset(FindTip(tile));
    // The type has to be set before Show, which needs its look.
    hint->SetType(type);
    hint->Callback = std::move(callback);
    hint->Show();
    return hint->Hold();
}
