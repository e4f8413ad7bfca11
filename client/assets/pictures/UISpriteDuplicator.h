#pragma once

#include "client/assets/pictures/UIDuplicatedSprites.h"

/// Shows something of the map in the interface, as it looks now: a unit, a building, a town, a whole tile. Each of its pictures
/// becomes an image, and together they lie in the middle of the container; what is higher than that stands on its lower edge.
///
///     UISpriteDuplicator::RenderSprites({.container = *preview, .source = unit.object, .scale = 1.8f});
///
/// What is switched off below the source is left out, and so are the plates of cities.
namespace UISpriteDuplicator {

struct SpriteDuplicationData {
    Ref<UIDuplicatedSprites> container;
    Ref<Object> source;
    float scale = 1;
    std::string excludeSortingLayer = {}; // the name of a Layer
    Vec2 offset = {};
    bool forceFullAlpha = false; // also of a unit that hides
    bool withOutlines = true;
};

/// In place of all that the container had. It stays empty when the source is gone.
void RenderSprites(const SpriteDuplicationData& data);

} // namespace UISpriteDuplicator
