#include "backend/client/logging/ConsoleLoggerProvider.h"

#include "base/Format.h"

#include <cstdio>
#include <unistd.h>

void ConsoleLoggerProvider::ConsoleLog::Log(LogLevel level, std::string_view message, const std::exception* exception)
{
    if (level < LogLevel::Trace || level > LogLevel::Critical) return;
    constexpr const char *WHITE = "\x1B[97m", *YELLOW = "\x1B[93m", *RED = "\x1B[91m";
    constexpr int NO_EVENT = 0;
    const char* color = level < LogLevel::Warning ? WHITE : level == LogLevel::Warning ? YELLOW : RED;
    const std::string line = Format("[{0}], {1}, {2}, {3}", categoryName, NO_EVENT, message, exception ? exception->what() : "");
    std::printf("%s%s\n", isatty(STDOUT_FILENO) ? color : "", line.c_str());
}
