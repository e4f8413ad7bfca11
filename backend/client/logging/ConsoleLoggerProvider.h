#pragma once

#include "backend/client/logging/ILogger.h"
#include "backend/client/logging/LogScope.h"

/// Writes coloured lines to the standard output; for programs that have no log of their own.
class ConsoleLoggerProvider : public ILoggerProvider {
public:
    class ConsoleLog : public ILogger {
    public:
        explicit ConsoleLog(std::string categoryName) : categoryName(std::move(categoryName)) {}

        void Log(LogLevel level, std::string_view message, const std::exception* exception) override;
        bool IsEnabled(LogLevel) const override { return true; }
        template<class S> LogScope<S> BeginScope(S state) const { return {std::move(state)}; }

    private:
        std::string categoryName;
    };

    std::unique_ptr<ILogger> CreateLogger(std::string categoryName) override
    {
        return std::make_unique<ConsoleLog>(std::move(categoryName));
    }
};
