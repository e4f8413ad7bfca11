/*
 * Picks one of four variants of an effect, either at random or by a fixed rule from a place on the
 * map.
 */
#include "client/assets/audio/AudioUtils.h"

#include "stage/system/Chance.h"

#include <cmath>

static constexpr SFXTypes COIN_SOUNDS[]{SFXTypes::Coin1, SFXTypes::Coin2, SFXTypes::Coin3, SFXTypes::Coin4};
static constexpr SFXTypes CLOUD_SOUNDS[]{SFXTypes::Cloud1, SFXTypes::Cloud2, SFXTypes::Cloud3, SFXTypes::Cloud4};

SFXTypes AudioUtils::GetCloudForCoordinate(WorldCoordinates coordinates)
{
    // For (1, 2), |sin 3| * 4 is 0.56, which rounds up to 1: Cloud1. A sum of 0 gives n = 0.
    const int n = static_cast<int>(std::ceil(std::abs(std::sin(double(coordinates.x) + coordinates.y)) * 4));
    return n > 0 ? CLOUD_SOUNDS[n - 1] : SFXTypes::Cloud4;
}

SFXTypes AudioUtils::RandomCoin() { return COIN_SOUNDS[Chance::Below(4)]; }

SFXTypes AudioUtils::RandomCloud() { return CLOUD_SOUNDS[Chance::Below(4)]; }
