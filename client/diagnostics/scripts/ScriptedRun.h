#pragma once

#include "base/Task.h"

#include <filesystem>
#include <string>

class Object;
struct ClientOptions;

/// Makes a run with --script a test of the game: it fails on a logged error, an exception and a key without a text, and its script
/// knows these words besides those of stage/input/Script.h:
///
///     press KEY       clicks the front control that shows the text of this key
///     reads KEY       expects that text, with anything in its places
///     screen NAME     expects the top screen
///     open NAME       puts that screen on top, where no button leads to it
///     stored KEY VALUE    expects that among the preferences
///     tidy            waits until all is at rest, and fails on what is cut, covered or out of reach (Tidiness.h)
///     shot NAME       tidy, then a picture
///     glimpse NAME    a picture at once, of something that moves
///     error "TEXT"    an error that contains TEXT is to come: it does not fail the run, its absence does
///     when desktop, when phone     when full: with FULL_SCRIPTS=1     when english     when news: in a language with news
///
/// On the phone the question of privacy has been answered with no, unless the script's head says "# consent: ask".
/// press, tidy and shot wait, so times count anew after them.
/// A program calls Open after ClientOptions::Apply and before Screen::Open. Without a script it only lets warnings and errors reach
/// the terminal.
namespace ScriptedRun {
void Open(const ClientOptions& options);
/// By the game, last; no script starts a browser. Whoever fetches it takes it out.
inline std::string openedAddress;
/// What `shot` does.
Task<> Shot(std::string name);
/// Where its picture goes.
std::filesystem::path FileOfShot(std::string name);
/// What `reads` expects.
bool Reads(const std::string& key);
/// What `press` presses; throws while there is none.
Object& FindControl(const std::string& key);
} // namespace ScriptedRun
