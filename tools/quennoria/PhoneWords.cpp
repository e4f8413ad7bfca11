#include "tools/quennoria/PhoneWords.h"

#include "client/core/settings/SystemManager.h"
#include "client/platform/services/AnalyticsStandIn.h"
#include "client/platform/services/Device.h"
#include "stage/input/Puppet.h"
#include "tools/quennoria/Words.h"

namespace {

using SentEvent = AnalyticsStandIn::Sent;

bool Has(const SentEvent& event, const std::string& pair)
{
    return std::ranges::any_of(
        event.parameters, [&](const auto& parameter) { return parameter.name + '=' + SentEvent::TextOf(parameter) == pair; });
}

/// The name and each KEY=VALUE that is wanted; the event may have more.
bool Matches(const SentEvent& event, const Words& words)
{
    return event.name == words[0] &&
           std::all_of(words.begin() + 1, words.end(), [&](const auto& pair) { return Has(event, pair); });
}

std::string Describe(const std::vector<SentEvent>& events)
{
    std::string list;
    for (const SentEvent& event : events) list += "\n  " + event.ToString();
    return list.empty() ? "nothing" : list;
}

/// Each is found once, wherever it stands in the record. "nothing" expects that none came since the last one was looked for.
Task<> ExpectEvent(Words words)
{
    constexpr double PATIENCE = 5;
    static size_t seen = 0; // how long the record was at the last word
    if (!SystemManager::IsFirebaseAnalyticsSupported()) throw std::runtime_error("only a phone has statistics");
    if (words.empty()) throw std::invalid_argument("a name or nothing belongs behind it");
    std::vector<SentEvent>& events = AnalyticsStandIn::Get().events;
    if (words[0] == "nothing") {
        if (events.size() == seen) co_return;
        throw std::runtime_error("the phone was told: " +
                                 Describe({events.begin() + static_cast<std::ptrdiff_t>(seen), events.end()}));
    }
    for (const double begun = Frame::UnscaledTime();;) {
        const auto found = std::ranges::find_if(events, [&](const SentEvent& event) { return Matches(event, words); });
        if (found != events.end()) {
            events.erase(found);
            break;
        }
        if (Frame::UnscaledTime() > begun + PATIENCE) throw std::runtime_error("the phone was told only: " + Describe(events));
        co_await Script::NextTurn();
    }
    seen = events.size();
}

Task<> ExpectSettings()
{
    for (Watch watch; !watch.IsOver(DeviceStandIn::Get().settingsOpened ? "" : "the phone's settings");)
        co_await Script::NextTurn();
    DeviceStandIn::Get().settingsOpened = 0;
}

/// The player has been in the phone's settings, and comes back to the game.
Task<> ChangeDevice(Words words)
{
    if (words == Words{"settings"}) co_return co_await ExpectSettings();
    RequireCount(words, 2);
    if (words[0] != "notifications" || (words[1] != "on" && words[1] != "off"))
        throw std::invalid_argument("notifications on or notifications off belongs behind it");
    Puppet::GoAway(true);
    co_await Script::NextTurn();
    DeviceStandIn::Get().notificationsEnabled = words[1] == "on";
    Puppet::GoAway(false);
    co_await Script::NextTurn();
}

} // namespace

void AddPhoneWords()
{
    Script::AddWord("event", &ExpectEvent);
    Script::AddWord("device", &ChangeDevice);
}
