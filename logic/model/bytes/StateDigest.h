#pragma once

#include <cstdint>

struct GameState;

/// One number for where a match stands. Matches that were played the same way have the same, on every machine, whether or not they
/// have been saved meanwhile; nearly all others have another one.
///
/// It covers what the match writes, save for what went in and did not come out (the settings, the list of commands) and for what
/// mere questions leave behind (empty relations and aggressions).
uint64_t StateDigest(const GameState& state);
