#pragma once

#include <string>
#include <vector>

class Control;
class Object;

/// Finds what a player would stumble over on a screen, without drawing it:
///
/// - a text that is cut, smaller than 11 units, or has a letter that no font knows; a place like {0} or a "<format error>"
///   to be seen; two texts that overlap, unless one is scrolled along under the solid sheet of the other
/// - a usable control that is covered, or outside of the safe area with no Scroller to bring it in
/// - on the desktop, a usable control to which no direction keys lead from the first one, unless it is marked OffFocusPath
namespace Tidiness {

/// One line for each complaint about something from the object downwards; it begins with that thing's path.
std::vector<std::string> Check(const Object& panel, Control* firstFocus);
/// Of the curtain, else of the front popup, else of the top screen, else of all there is.
std::vector<std::string> CheckFront();

/// Another number whenever a text or control has moved or faded.
size_t Fingerprint();

} // namespace Tidiness
