#include "tools/quennoria/ReportWords.h"

#include "client/diagnostics/report/FailureCommands.h"
#include "stage/draw/Window.h"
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
    Script::AddPlace("corner", 0, [](const Words&) { return Window::Size() - Vec2{10, 10}; });
}
