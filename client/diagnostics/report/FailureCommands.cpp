/*
 * Sets off a log file, an exception and a signal on purpose.
 */
#include "client/diagnostics/report/FailureCommands.h"

#include "base/Loop.h"
#include "client/diagnostics/report/BugReport.h"

#include <csignal>
#include <stdexcept>

void FailureCommands::Report() { BugReport::BuildLogFile(true); }

void FailureCommands::Fail()
{
    // Posted, so that the exception does not unwind through whoever called Fail.
    Loop::Current().Post([] { throw std::runtime_error("A developer wanted the game to fail"); });
}

void FailureCommands::FailHard() { std::raise(SIGSEGV); }
