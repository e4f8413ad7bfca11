#pragma once

#include "base/Task.h"
#include "client/assets/preview/UITile.h"
#include "client/assets/preview/UIWorldPreviewData.h"
#include "stage/core/Template.h"

struct SkinVisualsTransientData;

/// Fills its box with a piece of a tribe's country, and fills it anew when the box gets another size:
///
///     Country: <preview/WorldPreview>
///       Box size=(402 200)
///
///     country->SetPreview(&tribe, skin);
class UIWorldPreview : public Kind<UIWorldPreview> {
public:
    Ref<Box> tilesParent;
    const Template* tilePrefab = nullptr; // its box is the size of a tile
    FIELDS_OF(UIWorldPreview, tilesParent, tilePrefab)

    /// What stands there is the tribe's, in its colour; the one that is mixed in gives the look.
    void SetPreview(const TribeData* tribe, SkinType skin, const TribeData* mixTribe = nullptr);
    /// Draws only if something has changed, and as soon as the pictures of the map are loaded.
    void SetPreview();
    /// Takes the size of its box now, and not only in the next frame.
    void ForceSize();

    /// Null beyond the grid.
    UITile* TryGetTile(WorldCoordinates position) const;
    const UITileData* TryGetData(WorldCoordinates position) const;

    void OnEnabled() override { OnResized(); }
    void OnResized() override;

private:
    static bool TribeDataEq(const TribeData* a, const TribeData* b);
    Task<> DrawWhenLoaded();
    Task<> DrawInNextFrame();
    UITile& GetTile(size_t index);
    void PlaceTiles();
    void Furnish(UITile& tile, const TribeData& seenAs, const SkinVisualsTransientData& look) const;

    const TribeData *tribeData = nullptr, *mixTribeData = nullptr;
    SkinType skinType = SkinType::Default;
    bool needsRedraw = false;
    Vec2 size; // for which the grid is made
    std::vector<UITile*> tiles;
    size_t usedTiles = 0; // the others are hidden
};
