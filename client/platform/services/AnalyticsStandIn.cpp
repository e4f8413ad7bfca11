/*
 * Takes analytics calls and keeps them in memory, where they can be read back. Both services are
 * one static object behind two interfaces, so whatever is recorded through either stays, and the
 * lists keep growing, until somebody clears them or the process ends.
 */
#include "client/platform/services/AnalyticsStandIn.h"

#include "base/Log.h"
#include "client/platform/analytics/EventTable.h"

IFirebaseAnalytics& PlatformServices::FirebaseAnalytics() { return AnalyticsStandIn::Get(); }
IEngineAnalytics& PlatformServices::EngineAnalytics() { return AnalyticsStandIn::Get(); }

AnalyticsStandIn& AnalyticsStandIn::Get()
{
    static AnalyticsStandIn standIn;
    return standIn;
}

std::string AnalyticsStandIn::Sent::TextOf(const Parameter& parameter)
{
    if (const auto* const text = std::get_if<std::string>(&parameter.value)) return *text;
    if (const auto* const whole = std::get_if<int64_t>(&parameter.value)) return Format("{0}", *whole);
    if (const auto* const real = std::get_if<double>(&parameter.value)) return Format("{0}", *real);
    // Reached when the parameter has no value: in ToString() it then reads "name=" with nothing
    // behind.
    return "";
}

std::string AnalyticsStandIn::Sent::ToString() const
{
    std::string text = name;
    for (const Parameter& parameter : parameters) text += ' ' + parameter.name + '=' + TextOf(parameter);
    return text;
}

// ---- The phone's

Task<DependencyStatus> AnalyticsStandIn::CheckDependencies()
{
    ++checks;
    co_return status;
}

void AnalyticsStandIn::LogEvent(const std::string& name, std::vector<Parameter> parameters)
{
    std::vector<std::string> keys;
    for (const Parameter& parameter : parameters) keys.push_back(parameter.name);
    // The event is kept even if the table finds a fault, so the log is the only sign of one. The
    // keys were copied because the parameters are moved away next.
    if (const std::string fault = EventTable::FindFault(name, keys); !fault.empty()) Log::Error("{0}", fault);
    events.push_back({name, std::move(parameters)});
}

void AnalyticsStandIn::SetUserProperty(const std::string& name, const std::optional<std::string>& value)
{
    // A removal is an entry too, one without a value. The last entry for a name is the one in
    // force.
    userProperties.emplace_back(name, value);
}

// ---- The engine's

Task<> AnalyticsStandIn::Initialize()
{
    isInitialized = true;
    co_return;
}

void AnalyticsStandIn::Record(const std::string& name, const AnalyticsParameters& parameters)
{
    engineEvents.emplace_back(name, parameters);
}
