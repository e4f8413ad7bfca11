#pragma once

#include "logic/data/SkinData.h"

#include <string>

struct ImprovementData;
struct ImprovementState;
struct PlayerState;
struct TileData;

/// What a building of the open match is good for, in the player's language.
namespace BuildingUtils {

/// One that stands has a state, an owner and a tile; one that is about to be built has no state; one that is only known from a
/// technology has none of them.
std::string GetInfo(SkinType skinOfCurrentLocalPlayer, const ImprovementData& improvementData,
                    const ImprovementState* improvementState = nullptr, const PlayerState* owner = nullptr,
                    const TileData* tileData = nullptr);
bool IsStarProductionType(const ImprovementData& improvementData);

} // namespace BuildingUtils
