/*
 * Passes each message to the registered loggers one after another; a line logger checks its level
 * first and only then turns format and arguments into a line.
 */
#include "base/Log.h"

#include <algorithm>
#include <cstdio>

std::vector<Logger*>& Log::Loggers()
{
    // Made at the first call, so loggers can be added while other statics are still being
    // initialised.
    static std::vector<Logger*> loggers;
    return loggers;
}

bool Log::IsWritten(Logger::LoggingLevel level)
{
    return std::any_of(Loggers().begin(), Loggers().end(), [&](const Logger* logger) { return level <= logger->LogLevel; });
}

void Log::Exception(const std::exception& exception)
{
    for (Logger* logger : Loggers()) logger->LogException(exception);
}

void Log::SendTo(Operation operation, std::string_view format, FormatArguments arguments)
{
    for (Logger* logger : Loggers()) (logger->*operation)(format, arguments);
}

void LineLogger::LogException(const std::exception& exception)
{
    // The exception goes in as an argument, so braces in its text are not read as places.
    const FormatArgument arguments[] = {exception};
    WriteAt(LoggingLevel::Exception, "{0}", arguments);
}

void LineLogger::WriteAt(LoggingLevel level, std::string_view format, FormatArguments arguments)
{
    if (level > LogLevel) return;
    std::string line;
    try {
        line = FormatWith(format, arguments);
    } catch (const std::exception&) {
        line = format;
    }
    WriteLine(level, line);
}

void ConsoleLogger::WriteLine(LoggingLevel level, const std::string& line)
{
    std::fprintf(stderr, "%s: %s\n", EnumText(level).c_str(), line.c_str());
}
