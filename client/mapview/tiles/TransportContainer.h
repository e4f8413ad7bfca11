#pragma once

#include "client/mapview/QuennoriaSpriteRenderer.h"
#include "logic/model/map/GridDirection.h"

#include <array>

class Tile;

/// The roads and trade routes that lead from the middle of a tile to its neighbours, a picture for each way.
class TransportContainer : public Kind<TransportContainer> {
public:
    NESTED_ENUMERATION(TransportType, int32_t, Road = 0, Route = 1);

    Ref<Tile> tile;
    FIELDS_OF(TransportContainer, tile)

    void Render();
    void SetVisible(bool visible);
    void SetDepth(int depth);
    const std::vector<QuennoriaSpriteRenderer*>& GetSpriteRenderers() const { return spriteRenderers; }

private:
    bool ShouldShow(GridDirection direction) const;
    void UpdateRoadInDirection(GridDirection direction, TransportType type, bool show);
    QuennoriaSpriteRenderer& CreateRoad(GridDirection direction);

    std::array<QuennoriaSpriteRenderer*, GridDirections::COUNT> lines{};
    std::vector<QuennoriaSpriteRenderer*> spriteRenderers; // as they came; they live as long as this one
    bool visible = false;
    int depth = 0;
};
