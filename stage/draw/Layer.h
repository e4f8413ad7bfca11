#pragma once

#include "base/Description.h"

#include <string>
#include <vector>

/// How far in front something is drawn, by name. The program sets the one list of layers before anything is shown.
class Layer {
public:
    /// From the back to the front.
    static void SetAll(std::vector<std::string> names);
    static const std::vector<std::string>& All();

    Layer() = default; // the one at the back
    /// Throws when the list has no such layer.
    explicit Layer(std::string_view name);
    static std::optional<Layer> Parse(std::string_view name);
    const std::string& ToString() const;
    size_t Place() const { return place; }

    friend bool operator==(Layer, Layer) = default;

private:
    uint8_t place = 0;
};

template<> struct Describer<Layer> : TextDescriber<Layer> {};
