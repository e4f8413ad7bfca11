#include "client/diagnostics/report/EngineLogger.h"

#include "base/Loop.h"
#include "client/diagnostics/report/CrashReporter.h"
#include "client/platform/GraphicsUtils.h"
#include "stage/core/Stage.h"

static EngineLogger& TheLogger()
{
    static EngineLogger& logger = *new EngineLogger; // others still log while the program ends
    return logger;
}

EngineLogger& EngineLogger::Install()
{
    Remove();
    Log::AddLogger(TheLogger());
    Journal::OnMainEntry.Add(&EngineLogger::LogCallback);
    return TheLogger();
}

void EngineLogger::Remove()
{
    Log::RemoveLogger(TheLogger());
    Journal::OnMainEntry.Remove(&EngineLogger::LogCallback);
}

void EngineLogger::LogException(const std::exception& exception) { Journal::Exception(exception); }

void EngineLogger::WriteLine(LoggingLevel level, const std::string& line)
{
    const Journal::Kind kind = level == LoggingLevel::Error     ? Journal::Kind::Error
                               : level == LoggingLevel::Warning ? Journal::Kind::Warning
                                                                : Journal::Kind::Log;
    Journal::Write(kind, line, level <= StackTraceLevel ? Journal::Stack() : "");
}

/// Both wait for the next frame: an entry comes in the middle of things, where no match may be saved and no picture made anew.
void EngineLogger::LogCallback(const Journal::Entry& entry)
{
    if (entry.kind == Journal::Kind::Exception) {
        CrashReporter::Write(entry);
        Stage::exitCode = 1;
        Loop::Current().Post(&Stage::Quit);
    }
    if (entry.kind == Journal::Kind::Warning && entry.text.find("Failed to create RenderTexture") != entry.text.npos)
        Loop::Current().Post(&GraphicsUtils::ReduceGraphicsSettings);
}
