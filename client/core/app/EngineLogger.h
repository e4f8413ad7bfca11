#pragma once

#include "base/Log.h"

/// Writes what the game logs into the Journal, where the stage's own messages stand.
class EngineLogger : public LineLogger {
public:
    /// The one of the run, which hears the Log from now on.
    static EngineLogger& Install();

    void LogException(const std::exception& exception) override;

protected:
    void WriteLine(LoggingLevel level, const std::string& line) override;
};
