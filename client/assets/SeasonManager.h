#pragma once

#include "base/DateTime.h"
#include "logic/data/SkinData.h"

#include <optional>

class BuildAction;
struct GameState;
struct PlayerState;

/// Which look the time of the year brings. Asked for every unit and every text, so the date is read only once a minute.
namespace SeasonManager {

/// In UTC, and up to a minute old.
DateTime Now();
/// From 22 December to 5 January.
bool IsChristmas();
/// In November.
bool IsHalloween();

/// Then the Revivu wear skulls, once they have built their fifth monument.
bool ShouldPlayerHaveRevivuHalloweenHeads(const GameState& state, const PlayerState& player);
/// That is the moment: their units and buttons have to be drawn anew.
bool ShouldShowRevivuHalloweenHeadsAfterBuildAction(const GameState& state, const BuildAction& action);
/// The skin whose head the player wears for the season, in the match that is shown. Only the head changes.
std::optional<SkinType> TryGetHeadVariant(const PlayerState& player);

} // namespace SeasonManager
