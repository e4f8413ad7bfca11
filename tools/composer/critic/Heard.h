#pragma once

#include "tools/composer/critic/Check.h"

/// What the game wrote with --listen FILE.wav: the recording, and in FILE.txt all that it started.
namespace Composer {

struct Cue {
    double time = 0;
    std::string name;
    double volume = 1, pitch = 1, pan = 0;
};

std::vector<Cue> ReadCues(const std::filesystem::path& file);

/// Every effect that began alone and at full volume has to be there, on time and on its side. A row is written for each.
Faults CheckRecording(const Samples& recording, const std::vector<Cue>& cues, const std::filesystem::path& sounds,
                      std::ostream& rows);

} // namespace Composer
