#pragma once

#include "tools/composer/critic/Heard.h"

/// Pictures for those who cannot listen.
namespace Composer {

/// effects.png, music.png and lands.png with spectrograms, scores.png with piano rolls. A loop goes on a little beyond its seam,
/// which is marked below it.
void DrawSheets(const std::vector<Piece>& pieces, const std::filesystem::path& sounds, const std::filesystem::path& folder);
void DrawRecording(const Samples& recording, const std::vector<Cue>& cues, const std::filesystem::path& file);

} // namespace Composer
