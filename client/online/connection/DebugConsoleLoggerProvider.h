#pragma once

#include "backend/client/logging/ILogger.h"

/// Makes everything that the backend's client says a line of the game's own log.
class DebugConsoleLogger : public ILogger {
public:
    explicit DebugConsoleLogger(std::string categoryName) : categoryName(std::move(categoryName)) {}

    void Log(LogLevel level, std::string_view message, const std::exception* exception) override;
    bool IsEnabled(LogLevel) const override { return true; }

private:
    std::string categoryName;
};

class DebugConsoleLoggerProvider : public ILoggerProvider {
public:
    std::unique_ptr<ILogger> CreateLogger(std::string categoryName) override
    {
        return std::make_unique<DebugConsoleLogger>(std::move(categoryName));
    }
};
