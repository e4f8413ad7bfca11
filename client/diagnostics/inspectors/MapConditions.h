#pragma once

#include <span>

struct GameState;

/// What a new map should not have, or seldom has. MapTools looks for it.
struct MapCondition {
    const char* name;
    bool (*holds)(const GameState& state);

    static std::span<const MapCondition> All();
};
