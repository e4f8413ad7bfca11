#pragma once

#include <initializer_list>
#include <string_view>

/// A small program for the graphics card. Most drawing needs none of its own: Triangles bring theirs.
///
///     Shader shader(CORNERS, COLORS);       // two texts, without their "#version" line
///     shader.Use();
///     shader.Set("scales", {1 / width, 1 / height});
class Shader {
public:
    /// Throws with the driver's words when the texts have a mistake.
    Shader(std::string_view corners, std::string_view colors);
    ~Shader();
    Shader(const Shader&) = delete;
    Shader& operator=(const Shader&) = delete;

    /// What is drawn from now on goes through it.
    void Use() const;
    /// One to four numbers, or a whole one. It has to be in use.
    void Set(const char* name, std::initializer_list<float> value) const;
    void Set(const char* name, int value) const;

private:
    unsigned id;
};
