#pragma once

#include "stage/canvas/Image.h"

/// Colours four corners of its picture red, and lifts them a little.
class VertexColorTest final : public Kind<VertexColorTest, Graphic> {
public:
    SpriteRef sprite; // with a border, so that it has many corners
    int32_t testVertex = 0;
    FIELDS_OF_DERIVED(VertexColorTest, Graphic, sprite, testVertex)

    void SetTestVertex(int32_t first);
    void Build(Triangles& triangles) const override;
};

/// Says which.
class VertexColorCompanion final : public Kind<VertexColorCompanion> {
public:
    int32_t testVertex = 0;
    FIELDS_OF(VertexColorCompanion, testVertex)

    void OnCreated() override;
    void Update() override;

private:
    int32_t lastVert = -1;
};
