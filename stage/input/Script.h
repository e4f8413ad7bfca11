#pragma once

#include "stage/core/Geometry.h"

#include <functional>
#include <string>
#include <vector>

struct Options;

/// A text file that plays in a person's stead, with --script FILE: seconds, then what happens.
///
///     # what is behind a # is a remark
///     0.5  move 640 360                  0.6  click                   1.0  drag 640 360 400 360 0.3
///     1.5  click Hud/ButtonBar/EndTurn   # the middle of what the template calls so
///     1.8  wheel 2
///     2.0  key Space                     2.1  type "Ostrevel"         2.2  hold LeftAlt 0.5
///     2.5  pad south                     2.6  stick left 0.7 0 0.4    2.7  touch 0 100 200 300 200 0.5
///     3.0  until Popups/Basic 10         # waits for it, at most so many seconds
///     0.1  expect Popups/Basic/Ok        # now, or the program ends with exit code 1
///     0.5  window 720 1280               1.0  shot menu.png           1.1  quit
///
/// Times count from the start, or from the end of the last until. Places are pixels from the lower left corner; instead of two
/// numbers, each may be the name of an object. An object is found wherever it is, by as much of its path as one likes to write,
/// but only while it is active. On a machine without a screen the program ends with the script.
///
/// It makes the same messages as hands do, so nobody can tell the difference. It holds times and no frames: at every pace it does
/// the same.
class Script {
public:
    using Words = std::vector<std::string>;

    /// A word of the program's own, before the script is read. What it throws ends the program like an expect.
    static void AddWord(std::string word, std::function<void(const Words&)> what);
    static void Click(Vec2 place);

    /// Throws a NotationError that names the line.
    static void Open(const Options& options);
    static void Close();
};
