#pragma once

#include "client/mapview/QuennoriaSpriteRenderer.h"
#include "logic/model/map/TileData.h"

#include <array>

/// Foam where the shallow water of a tile meets land, a strip for each side.
class ShoreLineContainer : public Kind<ShoreLineContainer> {
public:
    Ref<QuennoriaSpriteRenderer> north, south, east, west;
    FIELDS_OF(ShoreLineContainer, north, south, east, west)

    void SetContainerVisible(bool visible) { object.SetActive(visible); }
    void Show(const TileData::Shorelines& shorelines);
    void SetDepth(int order);
    std::array<QuennoriaSpriteRenderer*, 4> GetSpriteRenderers() const
    {
        return {north.Get(), south.Get(), east.Get(), west.Get()};
    }

private:
    void ShowSide(size_t side, const TileData::Shoreline& shoreline);

    std::array<std::string, 4> originalSpriteNames; // those of the template, without any addition
};
