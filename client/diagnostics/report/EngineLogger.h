#pragma once

#include "base/Journal.h"
#include "base/Log.h"

/// Writes what the game logs into the Journal, where the stage's own messages stand, and watches what the main thread writes there:
/// an exception ends the game, after the match is saved, and a picture for which there was no memory makes the graphics cheap.
/// So whoever can go on logs an error, and an exception only who cannot.
class EngineLogger : public LineLogger {
public:
    /// The one of the run, which hears the Log from now on.
    static EngineLogger& Install();
    /// It hears and watches nothing more.
    static void Remove();

    void LogException(const std::exception& exception) override;
    static void LogCallback(const Journal::Entry& entry);

protected:
    void WriteLine(LoggingLevel level, const std::string& line) override;
};
