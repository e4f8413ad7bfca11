#pragma once

#include "base/Enumeration.h"
#include "base/Event.h"
#include "base/Format.h"

/// What the engine layer and everything that went wrong has to say. Loggers write into it, bug reports read from it. A text
/// that nobody listens to goes to the standard error stream. Every thread may write.
class Journal {
public:
    NESTED_ENUMERATION(Kind, int32_t, Error, Assert, Warning, Log, Exception);
    struct Entry {
        Kind kind;
        std::string text;
        std::string stack; // may be empty
    };

    static void Write(Kind kind, std::string text, std::string stack = {});
    template<class... A> static void Log(std::string_view f, const A&... a) { Write(Kind::Log, Format(f, a...)); }
    template<class... A> static void Warning(std::string_view f, const A&... a) { Write(Kind::Warning, Format(f, a...)); }
    template<class... A> static void Error(std::string_view f, const A&... a) { Write(Kind::Error, Format(f, a...)); }
    static void Exception(const std::exception& exception);

    /// For every entry, on the thread that writes it.
    static inline Event<const Entry&> OnEntry;
    /// For those that the main thread writes.
    static inline Event<const Entry&> OnMainEntry;

    /// Where the program is, one call a line.
    static std::string Stack();

    /// Runs something that must not take its caller down: what it throws is written here, and false returned.
    template<class F> static bool Guard(F&& run)
    {
        try {
            run();
            return true;
        } catch (const std::exception& exception) {
            Exception(exception);
        } catch (...) {
            Write(Kind::Exception, "Something was thrown that is no exception");
        }
        return false;
    }
};
