#pragma once

#include "base/Enumeration.h"
#include "base/Task.h"
#include "logic/model/map/WorldCoordinates.h"
#include "stage/core/Ref.h"

class CommandBase;
class Control;
class Object;

/// Plays on the map as a person would, for scripts and tests: it looks at the screen, and does all else through the Puppet.
///
///     co_await Hands::Choose(Hand::Keys, {3, 4});     // arrows until the mark is there, then Space
///
/// Each of these throws when it does not get where it wants to be.
ENUMERATION(Hand, uint8_t, Mouse, Finger, Keys, Pad);

namespace Hands {

/// Moves the map until the tile is in view, and then pointer, mark or cursor to it. A finger only moves the map.
Task<> PointAt(Hand hand, WorldCoordinates tile);
/// And taps it.
Task<> Choose(Hand hand, WorldCoordinates tile);
/// Keys and pad press what has the focus or the cursor, as the default button of a popup has.
Task<> Press(Hand hand, Control& control);
/// The pad steers its cursor to something on a canvas, scrolls to it if need be, and presses it.
Task<> SteerTo(Ref<Object> target);
/// The button of the action bar or of the ring whose object has that name.
Task<> PressOrder(Hand hand, std::string name);
/// The oldest one over the map. Keys have no way to.
Task<> PressBubble(Hand hand);

/// Whether a hand knows how to give such a command.
bool CanGive(const CommandBase& command);
/// Up to the last tap; a question that follows is the caller's.
Task<> Give(Hand hand, std::shared_ptr<const CommandBase> command);

} // namespace Hands
