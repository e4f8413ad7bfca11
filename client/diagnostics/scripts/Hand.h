#pragma once

#include "base/Enumeration.h"
#include "base/Task.h"
#include "logic/model/map/WorldCoordinates.h"
#include "stage/core/Geometry.h"
#include "stage/core/Ref.h"

class CommandBase;
class Control;
class HintIcon;
class Object;
enum class HudButton;

/// Plays on the map as a person would, for scripts and tests: it looks at the screen, and does all else through the Puppet.
///
///     co_await Hands::Choose(Hand::Keys, {3, 4});     // arrows until the mark is there, then Space
///
/// Each of these throws when it does not get where it wants to be.
ENUMERATION(Hand, uint8_t, Mouse, Finger, Keys, Pad);

namespace Hands {

/// Where a click now means that tile, in pixels.
Vec2 PlaceOf(WorldCoordinates tile);
/// Moves the map until the tile is in view, and then pointer, mark or cursor to it. A finger only moves the map.
Task<> PointAt(Hand hand, WorldCoordinates tile);
/// And taps it.
Task<> Choose(Hand hand, WorldCoordinates tile);
/// As often as it takes for the action bar to show that tile, or the unit on it.
Task<> SelectTile(Hand hand, WorldCoordinates tile);
Task<> SelectUnit(Hand hand, WorldCoordinates tile);
/// Keys and pad press what has the focus or the cursor, as the default button of a popup has.
Task<> Press(Hand hand, Control& control);
/// The button of the action bar or of the ring whose object has that name.
Task<> PressOrder(Hand hand, std::string name);
/// One over a tile. Keys have no way to.
Task<> PressBubble(Hand hand, Ref<HintIcon> bubble);

/// Whether a hand knows how to give such a command.
bool CanGive(const CommandBase& command);
/// Up to the last tap; a question that follows, and the way back to the map, are the caller's.
Task<> Give(Hand hand, std::shared_ptr<const CommandBase> command);

// ---- Away from the map (HandOffMap.cpp)

/// Or its key.
Task<> PressHudButton(Hand hand, HudButton button);
/// Gets to a control of a popup or a screen, and presses it.
Task<> ReachAndPress(Hand hand, Ref<Control> control);
/// In the tree, on a player's card, or as the answer to a question of the match.
bool IsGivenOffMap(const CommandBase& command);
Task<> GiveOffMap(Hand hand, std::shared_ptr<const CommandBase> command);
/// The popup in front is such a question: each of its buttons is a command.
bool IsCommandAsked();
/// Closes the popup in front, or else the screen that lies over the map.
Task<> GoBack(Hand hand);

// ---- As a newcomer (HandFollowing.cpp)

/// A popup, a bubble or the open tree shows what to do next.
bool HasLead();
/// Does that, and knows nothing but what is on the screen and where the advisor would send a unit.
Task<> Follow(Hand hand);

} // namespace Hands
