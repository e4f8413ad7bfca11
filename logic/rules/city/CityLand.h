#pragma once

#include "logic/data/TribeAbility.h"

struct GameState;
struct PlayerState;
struct TileData;

namespace CityLand {

/// What becomes of the land of a city that has a new owner or a wider border: it takes on the climate of its owner, what grows there
/// looks around itself anew, and the owner gets to know all of it. A tribe with the ability changes every tile, others only heal
/// what such a tribe has left behind.
void Settle(GameState& gameState, PlayerState& owner, const TileData& cityTile,
            TribeAbility::Type ability = TribeAbility::Type::Spread);

} // namespace CityLand
