#pragma once

#include "logic/model/map/WorldCoordinates.h"
#include "stage/canvas/text/Label.h"

/// Names the tiles around the one on which it stands, and tells how far it is from each to the next cloud, as explorers count.
/// It can be moved; ten frames later its texts have followed.
class InspectPathfinding final : public Kind<InspectPathfinding> {
public:
    Ref<Label> label; // its copies stand on the tiles
    Ref<Object> parentAnchorMarker;
    int radius = 2;
    bool showFogDistance = true;
    FIELDS_OF(InspectPathfinding, label, parentAnchorMarker, radius, showFogDistance)

    /// Row by row from the south-west.
    const std::vector<Ref<Label>>& Children() const { return children; }

    void Update() override;
    void OnDestroyed() override { RemoveAllChildren(); }

private:
    void MakeChildren();
    void RemoveAllChildren();
    std::vector<int32_t> FogDistances(WorldCoordinates center) const;

    int frameCounter = 0, lastRadius = -1;
    WorldCoordinates lastTile;
    Ref<Object> childParent;
    std::vector<Ref<Label>> children;
};
