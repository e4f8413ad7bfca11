#pragma once

#include "client/diagnostics/scripts/Hand.h"
#include "stage/core/Geometry.h"
#include "stage/input/Puppet.h"

/// The single movements of which all that Hands do is made. They know nothing of the game.
namespace Gestures {

/// Mouse and finger where they are told, the others where they are.
void Hold(Hand hand, Vec2 place, bool isDown);
Task<> Tap(Hand hand, Vec2 place);
/// Arrows or cross. Up is x + 1, and right is y − 1.
Task<> PressDirection(Hand hand, WorldCoordinates step);
Task<> Strike(Key key);
Task<> Strike(PadPart part);
Task<> PushStick(bool isRight, Vec2 direction, float seconds);

/// The pad is what was used last.
bool HasCursor();
/// By the arrows.
Task<> MoveFocus(Ref<Control> goal);
/// Until a press would be the control's: it is scrolled into view, and has the focus of the keys or the cursor of the pad.
Task<> Reach(Hand hand, Ref<Control> goal);

} // namespace Gestures
