/*
 * Translates between layer names and places in one shared list. A Layer keeps only its place, so
 * after SetAll existing ones go by whatever name stands there now.
 */
#include "stage/draw/Layer.h"

#include "base/Format.h"

#include <algorithm>

static std::vector<std::string> names = {"Default"};

void Layer::SetAll(std::vector<std::string> all) { names = std::move(all); }
const std::vector<std::string>& Layer::All() { return names; }

Layer::Layer(std::string_view name)
{
    const std::optional<Layer> layer = Parse(name);
    if (!layer) throw std::invalid_argument(Format("There is no layer {0}", name));
    *this = *layer;
}

std::optional<Layer> Layer::Parse(std::string_view name)
{
    const auto found = std::find(names.begin(), names.end(), name);
    if (found == names.end()) return std::nullopt;
    Layer layer;
    // One byte holds the place, so the list can have at most 256 layers.
    layer.place = static_cast<uint8_t>(found - names.begin());
    return layer;
}

// Throws when the list has become too short for this place.
const std::string& Layer::ToString() const { return names.at(place); }
