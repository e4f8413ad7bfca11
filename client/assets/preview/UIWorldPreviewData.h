#pragma once

#include "logic/data/TribeData.h"
#include "logic/model/map/TileData.h"

/// What stands on one tile of a preview. (0, 0) is in the middle; x counts columns to the right, y rows upwards.
struct UITileData {
    WorldCoordinates Position{0, 0};
    TerrainData::Type terrainType = TerrainData::Type::None;
    ResourceData::Type resourceType = ResourceData::Type::None;
    UnitData::Type unitType = UnitData::Type::None;
    ImprovementData::Type improvementType = ImprovementData::Type::None;
    std::vector<TileData::EffectType> tileEffects = {};

    void AddTileEffect(TileData::EffectType effect) { tileEffects.push_back(effect); }
    bool HasEffect(TileData::EffectType effect) const;
    /// Without its effects.
    UITileData Clone() const { return {Position, terrainType, resourceType, unitType, improvementType}; }
};

/// The tiles that are different for one tribe.
struct PreviewData {
    TribeData::Type tribeType = TribeData::Type::None;
    std::vector<UITileData> TileDataList;
};

struct UICityPosition {
    WorldCoordinates position{0, 0};
    int level = 1;
};

/// The piece of country into which whoever chooses a tribe looks. It is drawn by hand: assets/data/WorldPreview.stage tells how.
struct UIWorldPreviewData {
    UITileData DefaultData; // wherever nothing else is said
    std::vector<UITileData> DefaultDataList;
    std::vector<PreviewData> PreviewOverrides;
    std::vector<UICityPosition> CityPositions; // the same for all tribes
    WorldCoordinates offset{0, 0};

    /// As the file has it.
    struct Drawing {
        std::string beyond;
        std::vector<std::string> rows;
        SmallMap<TribeData::Type, std::vector<std::string>> tribes;
        FIELDS_OF(Drawing, beyond, rows, tribes)
    };
    /// Throws std::invalid_argument for a word that means nothing, and for rows that have no middle.
    static UIWorldPreviewData Read(const Drawing& drawing);
    /// The game's own.
    static const UIWorldPreviewData& Get();

    /// The tribe's own, else the common one, else null.
    const UITileData* TryGetData(WorldCoordinates position, TribeData::Type tribe) const;

    // For whoever draws one.
    void Sort();
    /// Moves all tiles by the offset, those of odd rows above the middle one column less.
    void ApplyOffset();

private:
    std::vector<std::vector<UITileData>*> AllLists();
};
