#pragma once

#include "base/Log.h"

#include <mutex>

/// Keeps what is logged while it lives, one text a line: "Warning: Missing name for value 200".
class LogRecorder : public LineLogger {
public:
    explicit LogRecorder(LoggingLevel level = LoggingLevel::Spam)
    {
        LogLevel = level;
        Log::AddLogger(*this);
    }
    ~LogRecorder() override { Log::RemoveLogger(*this); }
    LogRecorder(const LogRecorder&) = delete;
    LogRecorder& operator=(const LogRecorder&) = delete;

    std::vector<std::string> lines;

protected:
    void WriteLine(LoggingLevel level, const std::string& line) override
    {
        const std::scoped_lock alone(writing); // workers log, too
        lines.push_back(EnumText(level) + ": " + line);
    }

private:
    std::mutex writing;
};
