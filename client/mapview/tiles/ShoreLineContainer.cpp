/*
 * Switches the foam strips by side and gives each the sprite its shoreline asks for. The numbers
 * in Show must keep the order of GetSpriteRenderers: north, south, east, west.
 */
#include "client/mapview/tiles/ShoreLineContainer.h"

#include "client/assets/SpriteAtlasManager.h"

void ShoreLineContainer::Show(const TileData::Shorelines& shorelines)
{
    ShowSide(0, shorelines.N);
    ShowSide(1, shorelines.S);
    ShowSide(2, shorelines.E);
    ShowSide(3, shorelines.W);
}

void ShoreLineContainer::ShowSide(size_t side, const TileData::Shoreline& shoreline)
{
    QuennoriaSpriteRenderer& strip = *GetSpriteRenderers()[side];
    strip.object.SetActive(shoreline.visible);
    if (!shoreline.visible) return;
    std::string& original = originalSpriteNames[side];
    // Remembered before the first change, so that each ending is added to the bare name and not to
    // the last one.
    if (original.empty()) original = strip.GetSpriteName();
    const std::string wanted = original + std::string(shoreline.spriteExt());
    if (wanted == strip.GetSpriteName()) return;
    if (const Sprite* const sprite = SpriteAtlasManager::Get().GetSprite(wanted, ResourceSpriteAtlas::TERRAIN_FEATURES))
        strip.SetSprite(sprite);
}

void ShoreLineContainer::SetDepth(int order)
{
    for (QuennoriaSpriteRenderer* const strip : GetSpriteRenderers()) strip->SetOrder(order);
}
