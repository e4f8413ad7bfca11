#pragma once

#include "stage/draw/Visible.h"

/// Keeps everything below its object together that lies on its layer: nothing else comes between. Within, the order of each
/// counts as always. The group as a whole is placed by its own order; where that is equal, whoever stands lower is in front, as
/// people in a crowd. Pictures below it on other layers sort for themselves. Of groups within each other the outermost counts.
class DrawGroup final : public Kind<DrawGroup> {
public:
    Layer layer;
    int order = 0;
    FIELDS_OF(DrawGroup, layer, order)

    void SetLayer(Layer layer);
    void SetOrder(int order);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnMoved() override;
};
