#pragma once

#include "logic/model/GameState.h"

// A match as a file, as `match --save` writes it. What is no match, or can't be written, throws.

GameState ReadMatch(const std::string& path);
void WriteMatch(const std::string& path, const GameState& match);
