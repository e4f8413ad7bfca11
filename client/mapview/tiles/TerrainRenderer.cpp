/*
 * Chooses the ground sprite of a tile in two steps: a base name from terrain, climate and effects,
 * then a lookup with tribe and skin. Greying is applied on top, and only when it changes.
 */
#include "client/mapview/tiles/TerrainRenderer.h"

#include "client/assets/SpriteAtlasManager.h"
#include "client/mapview/tiles/TerrainMaterialHelper.h"
#include "client/mapview/tiles/Tile.h"
#include "logic/model/map/TileData.h"

static constexpr int32_t WET_CLIMATE = 11; // its mountains stand in the wet

const std::string& TerrainRenderer::WaterSpriteData::GetSpriteName(const Tile& tile) const
{
    const bool isAtWest = !tile.GetNeighbor(GridDirection::W), isAtSouth = !tile.GetNeighbor(GridDirection::S);
    // The corner comes first because both edge tests hold there too. A missing corner sprite falls
    // back to left, then right, then the default.
    if (isAtWest && isAtSouth && !cornerSprite.empty()) return cornerSprite;
    if (isAtWest && !leftSprite.empty()) return leftSprite;
    if (isAtSouth && !rightSprite.empty()) return rightSprite;
    return defaultSprite;
}

std::string_view TerrainRenderer::BaseName(const Tile& tile) const
{
    const TileData& data = *tile.Data();
    switch (data.terrain) {
    case TerrainData::Type::Ice:
        return iceSprites.GetSpriteName(tile);
    case TerrainData::Type::Ocean:
        return oceanSprites.GetSpriteName(tile);
    case TerrainData::Type::Water:
        return waterSprites.GetSpriteName(tile);
    default:
        break;
    }
    // Returns before the swamp test, so these mountains stay on plain wetland even when swamped.
    if (data.climate == WET_CLIMATE && data.terrain == TerrainData::Type::Mountain) return "wetland";
    if (!data.IsWetland()) return "ground";
    return data.HasEffect(TileData::EffectType::Swamped) ? "wetland_swamp" : "wetland";
}

void TerrainRenderer::UpdateGraphics(const Tile& tile, TribeData::Type climate, SkinType skin, bool shouldDesaturate)
{
    const auto& found = SpriteAtlasManager::Get().DoSpriteLookup(BaseName(tile), climate, skin);
    // A failed lookup leaves the last sprite in place.
    if (found.HasSprite()) spriteRenderer->SetSprite(found.sprite);
    if (shouldDesaturate == isDesaturated) return;
    isDesaturated = shouldDesaturate;
    TerrainMaterialHelper::SetSpriteSaturated(*spriteRenderer, shouldDesaturate);
}
