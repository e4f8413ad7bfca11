#pragma once

#include "tools/composer/band/Band.h"
#include "tools/composer/band/Recipe.h"

#include <random>

/// How a single layer of a recipe sounds, at whatever loudness comes out.
namespace Composer {

/// Gives the same numbers for the same name.
class Dice {
public:
    explicit Dice(std::string_view name);
    float Between(float min, float max) { return min + (max - min) * static_cast<float>(engine()) / engine.max(); }

private:
    std::minstd_rand engine;
};

Track PlayLayer(const Layer& layer, Dice& dice);
/// A loop of that many frames, unlike left and right.
Samples PlayBed(const Layer& layer, size_t length, Dice& dice);

/// Takes away most of what lies above 3 kHz.
void Dull(Track& track);
/// The instruments begin a little late.
void CutLeadIn(Track& track);

} // namespace Composer
