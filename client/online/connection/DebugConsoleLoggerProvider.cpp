/*
 * Turns each message of the backend's client into one line with its category and sends it to the
 * game's log by level.
 */
#include "client/online/connection/DebugConsoleLoggerProvider.h"

#include "base/Log.h"

void DebugConsoleLogger::Log(LogLevel level, std::string_view message, const std::exception* exception)
{
    const std::string line = Format("[{0}], {1}, {2}", categoryName, message, exception ? exception->what() : "");
    if (level == LogLevel::Trace || level == LogLevel::Debug)
        ::Log::Verbose("{0}", line);
    else if (level == LogLevel::Information)
        ::Log::Info("{0}", line);
    else if (level == LogLevel::Warning)
        ::Log::Warning("{0}", line);
    else if (level == LogLevel::Error || level == LogLevel::Critical)
        ::Log::Error("{0}", line);
    // A critical message with an exception is logged twice: as an error line, then as the
    // exception itself.
    if (level == LogLevel::Critical && exception) ::Log::Exception(*exception);
}
