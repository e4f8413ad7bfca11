/*
 * Passes log lines and exceptions on to the Journal, through one logger that Install makes and
 * registers.
 */
#include "client/core/app/EngineLogger.h"

#include "base/Journal.h"

EngineLogger& EngineLogger::Install()
{
    static EngineLogger& logger = *new EngineLogger; // others still log while the program ends
    // Taken out first, so that a second Install does not leave the logger registered twice.
    Log::RemoveLogger(logger);
    Log::AddLogger(logger);
    return logger;
}

void EngineLogger::LogException(const std::exception& exception) { Journal::Exception(exception); }

void EngineLogger::WriteLine(LoggingLevel level, const std::string& line)
{
    // Levels other than Error and Warning become plain entries.
    const Journal::Kind kind = level == LoggingLevel::Error     ? Journal::Kind::Error
                               : level == LoggingLevel::Warning ? Journal::Kind::Warning
                                                                : Journal::Kind::Log;
    Journal::Write(kind, line, level <= StackTraceLevel ? Journal::Stack() : "");
}
