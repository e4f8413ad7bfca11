/*
 * Draws a grid of tiles that covers the box and furnishes it from UIWorldPreviewData. Changes of
 * tribe, skin or size only raise needsRedraw; the SetPreview without arguments decides whether
 * drawing is possible and lowers the flag at its end. If the size, the tribe or the atlases are
 * not there yet, it returns with the flag still up, and a later call catches up. Tiles are pooled:
 * the first usedTiles are on show, the rest wait hidden.
 */
#include "client/assets/preview/UIWorldPreview.h"

#include "base/Log.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/mapview/skins/SkinVisualsTransientData.h"
#include "client/ui/kit/UISprites.h"
#include "logic/model/GameSkin.h"
#include "stage/core/Waits.h"

static const std::vector<std::string> PREVIEW_ATLASES{ResourceSpriteAtlas::TERRAIN_BUILDINGS,
                                                      ResourceSpriteAtlas::TERRAIN_FEATURES, ResourceSpriteAtlas::UNITS,
                                                      ResourceSpriteAtlas::HEADS};

// Two different objects of the same type count as equal. If one is null, they are equal only if
// both are.
bool UIWorldPreview::TribeDataEq(const TribeData* a, const TribeData* b) { return a && b ? a->type() == b->type() : a == b; }

void UIWorldPreview::SetPreview(const TribeData* tribe, SkinType skin, const TribeData* mixTribe)
{
    if (GameSkin::HasGameSkin()) skin = GameSkin::skin();
    // Adds to the flag and never lowers it, so a redraw that still waits for its atlases is not
    // lost when the same tribe is set again.
    needsRedraw |= !TribeDataEq(tribe, tribeData) || !TribeDataEq(mixTribe, mixTribeData) || skin != skinType;
    tribeData = tribe;
    mixTribeData = mixTribe;
    skinType = skin;
    SetPreview();
}

void UIWorldPreview::ForceSize()
{
    const Vec2 now = object.Get<Box>()->Local().Size();
    // The exchange stores the new size and returns the old one: going from 400 × 200 to 402 × 200
    // raises the flag, the same size leaves it as it was.
    needsRedraw |= std::exchange(size, now) != now;
}

void UIWorldPreview::OnResized()
{
    if (!IsOn() || !tribeData) return;
    // With a known size this is a change, which waits a frame. Without one nothing has been
    // measured yet, and SetPreview measures the box itself.
    if (size.x > 0 && size.y > 0)
        DrawInNextFrame(); // when the layout has come to rest
    else
        SetPreview();
}

Task<> UIWorldPreview::DrawInNextFrame()
{
    co_await NextFrame();
    ForceSize();
    SetPreview();
}

Task<> UIWorldPreview::DrawWhenLoaded()
{
    const bool areThere = co_await SpriteAtlasManager::Get().PreloadSpriteAtlases(PREVIEW_ATLASES);
    // SetPreview checks everything again, since tribe and size may have changed during the wait.
    // After a failed load nothing is drawn, and needsRedraw stays up for the next call.
    if (areThere) SetPreview();
}

void UIWorldPreview::SetPreview()
{
    if (size.x <= 0 || size.y <= 0) ForceSize();
    if (size.x <= 0 || size.y <= 0 || !tribeData) return;
    if (!needsRedraw) return Log::Spam("[UIWorldPreview] Nothing has changed, the redraw is skipped");
    if (!SpriteAtlasManager::Get().AreSpriteAtlasesLoaded(PREVIEW_ATLASES)) {
        DrawWhenLoaded();
        return;
    }
    Log::Spam("[UIWorldPreview] Drawing {0}", tribeData->type());
    PlaceTiles();
    // Has to follow PlaceTiles, which may add tiles, and precede the towns, whose renderers it
    // switches off.
    for (UITile* const tile : tiles) tile->HideAll();

    const TribeData& seenAs = mixTribeData ? *mixTribeData : *tribeData;
    // Depends on the tribe itself, not on the one mixed in: a town of level 1 is drawn with level
    // 3 for Rezurude and with level 1 for the others.
    const int headStart = tribeData->type() == TribeData::Type::Rezurude ? 2 : 0;
    for (const UICityPosition& town : UIWorldPreviewData::Get().CityPositions)
        if (UITile* const tile = TryGetTile(town.position)) {
            tile->cityRenderer->object.SetActive(true);
            tile->cityRenderer->CreateCity(seenAs.type(), town.level + headStart, false, skinType);
        }
    SkinVisualsTransientData look;
    look.SetupStatic(seenAs.type(), skinType, tribeData->color, seenAs.type(), skinType);
    for (size_t i = 0; i < usedTiles; ++i) Furnish(*tiles[i], seenAs, look);
    needsRedraw = false;
}

// The index may be at most the number of tiles, in which case one is added. The pool never
// shrinks, so a smaller box and then a larger one reuse the same tiles.
UITile& UIWorldPreview::GetTile(size_t index)
{
    if (index == tiles.size()) tiles.push_back(tilePrefab->Make(tilesParent->object).Get<UITile>());
    tiles[index]->object.SetActive(true);
    return *tiles[index];
}

/// Row by row from the top, so that each is drawn over those behind it.
void UIWorldPreview::PlaceTiles()
{
    const Vec2 tileSize = tilePrefab->Original().Get<Box>()->size;
    const float top = 1.8f * tileSize.y, rowStep = 0.315f * tileSize.y;
    // Counts to each side of the middle, rounded up so that the edges are covered. For a box of
    // 402 × 200 and tiles of 100 × 100, lastX is ceil(2.01) = 3 and lastY is ceil(4.45) = 5, which
    // makes 7 columns and 11 rows.
    const int lastX = int(std::ceil(size.x * 0.5f / tileSize.x)), lastY = int(std::ceil(size.y * 0.667f / (tileSize.y * 0.3f)));
    // However many rows there are, the middle one lies just below the middle: what stands on it rises.
    tilesParent->SetPosition({0, float(lastY) * rowStep - top - 0.07f * size.y});
    usedTiles = 0;
    for (int row = 0; row <= 2 * lastY; ++row)
        for (int x = -lastX; x <= lastX; ++x) {
            UITile& tile = GetTile(usedTiles++);
            // Rows are made downwards while y counts upwards: with lastY 5, row 0 has y 5 and row
            // 10 has y -5.
            tile.Position = {x, lastY - row};
            tile.object.name = Format("UITile_{0}_{1}", x, lastY - row);
            // Even rows lie half a tile further left, so that the rows interlock. With a width of
            // 100, column 1 is at 50 in an even row and at 100 in an odd one.
            tile.object.Get<Box>()->SetPosition({(float(x) - (row % 2 ? 0 : 0.5f)) * tileSize.x, top - float(row) * rowStep});
        }
    // Leftovers of a larger grid keep their old Position, but TryGetTile looks only at the first
    // usedTiles and does not find them.
    for (size_t i = usedTiles; i < tiles.size(); ++i) {
        tiles[i]->object.name = "UITile unused";
        tiles[i]->object.SetActive(false);
    }
}

void UIWorldPreview::Furnish(UITile& tile, const TribeData& seenAs, const SkinVisualsTransientData& look) const
{
    // Null means that neither the tribe nor the common drawing says anything about this place, as
    // happens when the box shows more than was drawn.
    const UITileData* const own = TryGetData(tile.Position);
    const UITileData& data = own ? *own : UIWorldPreviewData::Get().DefaultData;
    SpriteAtlasManager& atlases = SpriteAtlasManager::Get();
    const UIUtils::SkinnedTerrainSprites terrain = UIUtils::GetTerrainSprite(look, data.terrainType, atlases);
    tile.SetTerrainSprite(terrain.groundTerrain, TerrainDataExtensions::IsWater(data.terrainType));
    if (data.terrainType == TerrainData::Type::Mountain) tile.SetMountainSprite(terrain.forestOrMountainTerrain);
    if (data.terrainType == TerrainData::Type::Forest) tile.SetForestSprite(terrain.forestOrMountainTerrain);
    if (data.resourceType != ResourceData::Type::None)
        tile.SetResourceSprite(UIUtils::GetResourceSprite(look, data.resourceType, atlases),
                               data.resourceType == ResourceData::Type::Game);
    if (data.improvementType != ImprovementData::Type::None)
        tile.SetImprovementSprite(UIUtils::GetImprovementSprite(look, data.improvementType, atlases));
    tile.SetUnit(seenAs, data.unitType, skinType);
}

UITile* UIWorldPreview::TryGetTile(WorldCoordinates position) const
{
    for (size_t i = 0; i < usedTiles; ++i)
        if (tiles[i]->Position == position) return tiles[i];
    return nullptr;
}

// Asks for the tribe itself even when another is mixed in: the mix changes the look, not what
// stands where.
const UITileData* UIWorldPreview::TryGetData(WorldCoordinates position) const
{
    return UIWorldPreviewData::Get().TryGetData(position, tribeData ? tribeData->type() : TribeData::Type::None);
}
