#pragma once

#include "base/Journal.h"

#include <filesystem>

/// Leaves Crash.txt in the data folder when the game fails: what has happened, the version, the crash keys and the stack. Nobody is
/// sent anything. docs/debugging.md tells how to read it.
class CrashReporter {
public:
    /// From now on, also when a signal ends the program. The sanitizers have better to say then, and keep their signals. Both texts
    /// stay where they are.
    static void Open(const char* version, const char* commit);
    /// Only the first one of a run, as what follows may be its doing.
    static void Write(const Journal::Entry& failure);
    static std::filesystem::path File();
};
