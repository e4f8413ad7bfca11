#pragma once

#include "stage/draw/Shader.h"

class Texture;

/// Many things that differ in a few numbers, such as the letters of a page: one call draws them all, through a shader of their own.
/// Each has as many vec4 as the shader has inputs, and four corners, which gl_VertexID counts: left and right, then the same two
/// further on.
///
///     Instances sparks(CORNERS, COLORS, 2);
///     sparks.shader.Use();
///     sparks.shader.Set("time", {seconds});
///     sparks.Draw(records.data(), count, records.size(), Graphics::White());
class Instances {
public:
    Instances(std::string_view corners, std::string_view colors, int inputs);
    ~Instances();
    Instances(const Instances&) = delete;
    Instances& operator=(const Instances&) = delete;

    const Shader shader;
    /// The first of those for which there is room. The card makes new room only when that has changed.
    void Draw(const void* records, size_t count, size_t room, const Texture& page);

private:
    const size_t recordSize;
    unsigned array = 0, buffer = 0;
    size_t roomOnCard = 0;
};
