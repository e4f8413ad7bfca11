#pragma once

/// The words of scripts that play together. Where tests/scripts/NAME is a folder, each WHO.script in it is a game of its own, and
/// all have one real server and go by the real clock. Times count anew after each of these words, and frames go on while they wait.
///
///     meet POINT [SECONDS]    waits, 60 s unless said, for every client whose scripts name this point
///     give KEY                hands the clipboard's text to the others
///     take KEY [SECONDS]      waits for that text and puts it on the clipboard
///     line cut | hold | slow MS | mend        this client's line; cut also refuses new connections
///     server kill | start     the same store and port again
namespace DirectedWords {
/// Only in a game that tests/scripts/director has started.
void Add();
} // namespace DirectedWords
