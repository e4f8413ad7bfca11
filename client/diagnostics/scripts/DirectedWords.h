#pragma once

#include "base/Task.h"

#include <string>

/// The words of scripts that play together. Where tests/scripts/NAME is a folder, each WHO.script in it is a game of its own, and
/// all have one real server and go by the real clock. Times count anew after each of these words, and frames go on while they wait.
///
///     meet POINT [SECONDS]    waits, 60 s unless said, for every client whose scripts name this point
///     give KEY                hands the clipboard's text to the others
///     take KEY [SECONDS]      waits for that text and puts it on the clipboard
///     line cut | hold | slow MS | mend        this client's line; cut also refuses new connections
///     line cut SECONDS        waits so long without it, and mends it
///     storm SEED, calm        cuts, holds and slows this client's line at random, for up to 5 s each; and no longer
///     server kill | start     the same store and port again
///
/// Afterwards the director searches all logs and data for every secret and token, also the report that a player would send and
/// what a crash would tell at the end. `plant secret`, `plant log` and `plant crash` prove that it would find one.
namespace DirectedWords {
/// The game was started by tests/scripts/director, which keeps its whole log.
bool IsDirected();
/// Only in such a game.
void Add();
/// The director's answer to some words and a text; for other words that need it. Throws where there is none.
Task<std::string> Ask(std::string order, std::string text = {});
/// The address of a line to the server that no word disturbs.
std::string SpareLine();
/// What a line that falls makes the log say. The director judges it: it knows whether it has let the line fall.
bool IsErrorOfLine(std::string_view error);
} // namespace DirectedWords
