#pragma once

#include "tools/artist/pictures/Atelier.h"

#include <filesystem>

/// Draws every atlas and writes it as the game loads it: UI.png with UI.atlas beside it. When the folder already holds what this very
/// program would draw from these texts, nothing is done. Throws when a name has no picture yet or an atlas no longer fits on its page.
void DrawPages(const Atelier& atelier, const std::filesystem::path& sources, const std::filesystem::path& folder, int jobs);

/// Width and height in pixels, or nothing when there is no such PNG file.
std::optional<std::pair<int, int>> SizeOfPage(const std::filesystem::path& png);
