#include "tools/quennoria/ReportWords.h"

#include "client/diagnostics/report/FailureCommands.h"
#include "client/platform/services/Device.h"
#include "client/ui/popups/PopupManager.h"
#include "stage/draw/Window.h"
#include "tools/quennoria/Words.h"

static void FailAsTold(const Words& words)
{
    if (!words.empty() && words != Words{"hard"}) throw std::invalid_argument("nothing or hard belongs behind it");
    words.empty() ? FailureCommands::Fail() : FailureCommands::FailHard();
}

/// The count of five is cleared every two seconds, which nobody sees.
static Task<> KnockAtCorner(const Words&)
{
    for (int knocks = 0; knocks < 9 && !PopupManager::PopupShowing(); ++knocks) {
        co_await Script::Tap(Window::Size() - Vec2{10, 10});
        co_await Script::NextTurn(); // without a finger, or it would be one press
    }
    if (!PopupManager::PopupShowing()) throw std::runtime_error("nobody answers");
}

/// Since the last one that was looked for.
static void ExpectShared(const Words& words)
{
    RequireCount(words, 1);
    std::vector<DeviceStandIn::Shared>& shared = DeviceStandIn::Get().shared;
    const auto found = std::ranges::find(shared, words[0], &DeviceStandIn::Shared::name);
    if (found == shared.end() || found->content.empty()) throw std::runtime_error("the phone was given no such file to share");
    shared.erase(shared.begin(), found + 1);
}

void AddReportWords()
{
    Script::AddWord("shared", &ExpectShared);
    Script::AddWord("report", [](const Words&) { FailureCommands::Report(); });
    Script::AddWord("fail", &FailAsTold);
    Script::AddWord("knock", &KnockAtCorner);
}
