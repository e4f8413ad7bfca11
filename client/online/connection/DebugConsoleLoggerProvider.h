/*
 * Connects the backend library's logging interface to the game's log: the provider makes one
 * logger for each category, and the logger carries that name into its lines.
 */
#pragma once

#include "backend/client/logging/ILogger.h"
#include "backend/client/logging/LogScope.h"

/// Makes everything that the backend's client says a line of the game's own log.
class DebugConsoleLogger : public ILogger {
public:
    explicit DebugConsoleLogger(std::string categoryName) : categoryName(std::move(categoryName)) {}

    void Log(LogLevel level, std::string_view message, const std::exception* exception) override;
    // No level is turned away here, so any filtering has to happen before Log is called.
    bool IsEnabled(LogLevel) const override { return true; }
    template<class S> LogScope<S> BeginScope(S state) const { return {std::move(state)}; }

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
