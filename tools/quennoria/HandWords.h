#pragma once

#include "base/Task.h"

#include <functional>

class Object;

/// Teaches scripts to play on the map with mouse, finger, keys or pad: by, choose, point, handplay and follow. docs/scripts.md says what
/// they mean.
void AddHandWords();

/// What `reach` does. Whoever finds it throws while it is not there.
Task<> PressWithHand(std::function<Object&()> find);
