#include "tools/quennoria/ReportWords.h"

#include "client/diagnostics/report/FailureCommands.h"
#include "tools/quennoria/Words.h"

static void FailAsTold(const Words& words)
{
    if (!words.empty() && words != Words{"hard"}) throw std::invalid_argument("nothing or hard belongs behind it");
    words.empty() ? FailureCommands::Fail() : FailureCommands::FailHard();
}

void AddReportWords()
{
    Script::AddWord("report", [](const Words&) { FailureCommands::Report(); });
    Script::AddWord("fail", &FailAsTold);
}
