#pragma once

#include "base/Format.h"

#include <exception>
#include <vector>

/// Where diagnostics go. Each logger decides by its own level what it writes; a logger of ours never throws.
class Logger {
public:
    NESTED_ENUMERATION(LoggingLevel, int32_t, Exception = 0, Error = 1, Warning = 2, Info = 3, Verbose = 4, Spam = 5);

    virtual ~Logger() = default;

    virtual void LogSpam(std::string_view format, FormatArguments arguments) = 0;
    virtual void LogVerbose(std::string_view format, FormatArguments arguments) = 0;
    virtual void LogInfo(std::string_view format, FormatArguments arguments) = 0;
    virtual void LogWarning(std::string_view format, FormatArguments arguments) = 0;
    virtual void LogError(std::string_view format, FormatArguments arguments) = 0;
    virtual void LogException(const std::exception& exception) = 0;

    LoggingLevel LogLevel = LoggingLevel::Verbose;        // the most detailed level that is written
    LoggingLevel StackTraceLevel = LoggingLevel::Verbose; // up to here with a stack trace
};

/// Hands every message to every registered logger. Nothing is formatted before a logger wants it, so a message costs next to
/// nothing; a text that is expensive to make can be given as a function. Loggers are added at the start, before others log.
class Log {
public:
    static void AddLogger(Logger& logger) { Loggers().push_back(&logger); }
    static void RemoveLogger(Logger& logger) { std::erase(Loggers(), &logger); }
    static bool HasLogger() { return !Loggers().empty(); }
    /// Somebody writes messages of that level: worth asking before taking the time of something.
    static bool IsWritten(Logger::LoggingLevel level);
    static std::vector<Logger*>& Loggers();

    template<class... A> static void Spam(std::string_view format, const A&... a) { Send(&Logger::LogSpam, format, a...); }
    template<class... A> static void Verbose(std::string_view format, const A&... a) { Send(&Logger::LogVerbose, format, a...); }
    template<class... A> static void Info(std::string_view format, const A&... a) { Send(&Logger::LogInfo, format, a...); }
    template<class... A> static void Warning(std::string_view format, const A&... a) { Send(&Logger::LogWarning, format, a...); }
    template<class... A> static void Error(std::string_view format, const A&... a) { Send(&Logger::LogError, format, a...); }
    static void Exception(const std::exception& exception);
    /// Takes a message and forgets it.
    template<class... A> static void Learn(std::string_view, const A&...) {}

private:
    using Operation = void (Logger::*)(std::string_view, FormatArguments);

    template<class... A> static void Send(Operation operation, std::string_view format, const A&... arguments)
    {
        if (!HasLogger()) return;
        if constexpr (sizeof...(A) == 0)
            SendTo(operation, format, {});
        else {
            const FormatArgument list[] = {arguments...};
            SendTo(operation, format, list);
        }
    }
    static void SendTo(Operation operation, std::string_view format, FormatArguments arguments);
};

/// A logger that only has to say where a line goes. It writes what its level asks for; a text that does not fit its values is
/// written as it stands.
class LineLogger : public Logger {
public:
    void LogSpam(std::string_view f, FormatArguments a) override { WriteAt(LoggingLevel::Spam, f, a); }
    void LogVerbose(std::string_view f, FormatArguments a) override { WriteAt(LoggingLevel::Verbose, f, a); }
    void LogInfo(std::string_view f, FormatArguments a) override { WriteAt(LoggingLevel::Info, f, a); }
    void LogWarning(std::string_view f, FormatArguments a) override { WriteAt(LoggingLevel::Warning, f, a); }
    void LogError(std::string_view f, FormatArguments a) override { WriteAt(LoggingLevel::Error, f, a); }
    void LogException(const std::exception& exception) override;

protected:
    virtual void WriteLine(LoggingLevel level, const std::string& line) = 0;

private:
    void WriteAt(LoggingLevel level, std::string_view format, FormatArguments arguments);
};

/// Writes to the standard error stream; for programs without a window.
class ConsoleLogger : public LineLogger {
public:
    explicit ConsoleLogger(LoggingLevel level) { LogLevel = level; }

protected:
    void WriteLine(LoggingLevel level, const std::string& line) override;
};
