#pragma once

#include "tools/artist/pictures/Atelier.h"

#include <filesystem>

/// Draws every atlas and writes it as the game loads it: UI.page with UI.atlas beside it. When the folder already holds what this very
/// program would draw from these texts, nothing is done. Throws when a name has no picture yet or an atlas no longer fits on its page.
void DrawPages(const Atelier& atelier, const std::filesystem::path& sources, const std::filesystem::path& folder, int jobs);
