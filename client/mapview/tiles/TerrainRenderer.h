#pragma once

#include "client/mapview/QuennoriaSpriteRenderer.h"
#include "logic/data/SkinData.h"
#include "logic/data/TribeData.h"

class Tile;

/// The ground of a tile: land in the look of its people, or water, which shows its cut side at the front edges of the map.
class TerrainRenderer : public Kind<TerrainRenderer> {
public:
    /// The families of sprites of one kind of water; any but the first may be missing.
    struct WaterSpriteData {
        std::string defaultSprite, cornerSprite, leftSprite, rightSprite;
        FIELDS_OF(WaterSpriteData, defaultSprite, cornerSprite, leftSprite, rightSprite)

        const std::string& GetSpriteName(const Tile& tile) const;
    };

    Ref<QuennoriaSpriteRenderer> spriteRenderer;
    WaterSpriteData waterSprites, oceanSprites, iceSprites;
    FIELDS_OF(TerrainRenderer, spriteRenderer, waterSprites, oceanSprites, iceSprites)

    void UpdateGraphics(const Tile& tile, TribeData::Type climate, SkinType skin, bool shouldDesaturate);

private:
    std::string_view BaseName(const Tile& tile) const;

    bool isDesaturated = false;
};
