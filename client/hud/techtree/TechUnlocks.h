#pragma once

#include "logic/data/TechData.h"

#include <variant>
#include <vector>

class Box;
struct PlayerState;
struct Sprite;

/// What a technology brings, for the tree's discs and for the buttons of its popup alike.
namespace TechUnlocks {

struct Movement {
    TerrainData::Type terrain;
};
struct DefenceBonus {
    TerrainData::Type terrain;
};
using Unlock =
    std::variant<const UnitData*, const ImprovementData*, Movement, DefenceBonus, PlayerAbility::Type, const TaskData*>;

/// In that order of kinds, and as the player's tribe has them; without what is hidden or not in the rules of the open match.
std::vector<Unlock> Of(const TechData& tech, const PlayerState& player);
/// The unit that building it makes for the player's tribe; null for most.
const UnitData* UnitMadeBy(const ImprovementData& improvement, const PlayerState& player);
/// Where the art lacks one, an error is logged and the default icon stands in.
const Sprite* SpriteOf(const ImprovementData& improvement, const PlayerState& player);
/// A new one without a parent.
Box& MakePicture(const Unlock& unlock, const PlayerState& player);

} // namespace TechUnlocks
