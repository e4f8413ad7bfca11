#pragma once

#include "tools/composer/band/Repertoire.h"
#include "tools/composer/band/Score.h"

#include <iosfwd>
#include <map>

/// Holds sounds and scores against what can be counted of docs/style/sound.md. Each fault is a line for people.
namespace Composer {

using Faults = std::vector<std::string>;

/// Everything below the assets, with a row for each sound.
Faults CheckAll(const std::filesystem::path& assets, std::ostream& rows);

/// The sounds are exactly those that the game asks for, and each skin plays the score of its tribe.
Faults CheckNames(const std::vector<Piece>& pieces, const std::filesystem::path& rules);
/// The row is told what was measured.
Faults CheckSound(const Piece& piece, const Samples& samples, std::string& row);
Faults CheckLikeness(const std::map<std::string, Samples>& effects);
Faults CheckScore(const Score& score);
Faults CheckMottos(const std::map<std::string, Score>& scores);

} // namespace Composer
