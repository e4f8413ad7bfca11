#pragma once

#include "base/Enumeration.h"

#include <exception>
#include <memory>
#include <string>
#include <string_view>

/// Where the backend's client says what it does. It knows nothing of the game's own log: whoever wants to listen gives the adapter
/// a provider. Loggers are called on the adapter's thread only, and never hear a token or an argument of the hub.

ENUMERATION(LogLevel, int32_t, Trace = 0, Debug = 1, Information = 2, Warning = 3, Error = 4, Critical = 5, None = 6);

class ILogger {
public:
    virtual ~ILogger() = default;

    /// Each logger decides by itself what it writes. The exception may be null.
    virtual void Log(LogLevel level, std::string_view message, const std::exception* exception) = 0;
    virtual bool IsEnabled(LogLevel level) const = 0;
};

class ILoggerProvider {
public:
    virtual ~ILoggerProvider() = default;

    virtual std::unique_ptr<ILogger> CreateLogger(std::string categoryName) = 0;
};
