#pragma once

#include <string>

/// Names one sprite of one atlas; SpriteData has those that the game asks for.
struct SpriteAddress {
    std::string atlas;
    std::string sprite;

    std::string ToString() const { return atlas + ' ' + sprite; }
    friend bool operator==(const SpriteAddress&, const SpriteAddress&) = default;
};
