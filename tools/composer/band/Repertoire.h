#pragma once

#include "tools/composer/band/Recipe.h"

#include <functional>
#include <optional>

namespace Composer {

/// One sound of the game, and what it is made from.
struct Piece {
    enum class Kind { Effect, Music, Land };

    Kind kind = Kind::Effect;
    std::string name; // "effects/Sword"
    bool loops = false;
    Recipe recipe;               // of an effect or a land
    std::filesystem::path score; // of music
    std::optional<int> lead;     // of a skin

    std::filesystem::path FileIn(const std::filesystem::path& sounds) const { return sounds / (name + ".ogg"); }
};

/// All that is written down in a folder like assets/scores.
std::vector<Piece> ReadRepertoire(const std::filesystem::path& scores);

/// Plays into the folder what has changed since the last time, removes what is no longer written down, and tells how many it has
/// played. `hand` stands for the composer itself: with another one, everything is played anew.
int Compose(const std::vector<Piece>& pieces, const std::filesystem::path& sounds, std::string_view hand);

/// Shares the numbers below the count among all cores. Throws the first failure when all have ended.
void OnAllCores(size_t count, const std::function<void(size_t)>& work);

} // namespace Composer
