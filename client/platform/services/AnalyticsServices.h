#pragma once

#include "base/Enumeration.h"
#include "base/Task.h"
#include "client/platform/analytics/AnalyticsValue.h"

#include <variant>

// Who counts what players do. Our own code asks no more of these services than stands here.

/// Whether a service finds on this phone all that it needs.
ENUMERATION(DependencyStatus, int32_t, Available = 0, Missing = 1, Outdated = 2, Disabled = 3, Failed = 4);

/// The statistics of phones.
class IFirebaseAnalytics {
public:
    struct Parameter {
        std::string name;
        std::variant<std::monostate, std::string, int64_t, double> value; // the first one says that there is none

        bool operator==(const Parameter&) const = default;
    };

    virtual ~IFirebaseAnalytics() = default;

    /// Also mends what it can.
    virtual Task<DependencyStatus> CheckDependencies() = 0;
    virtual void SetCollectionEnabled(bool enabled) = 0;
    virtual void LogEvent(const std::string& name, std::vector<Parameter> parameters) = 0;
    virtual void SetUserId(const std::string& id) = 0;
    /// None removes it.
    virtual void SetUserProperty(const std::string& name, const std::optional<std::string>& value) = 0;
};

/// The statistics that come with an engine. None of our editions has them.
class IEngineAnalytics {
public:
    struct Switches {
        bool initializesOnStartup = false, isEnabled = false, sendsDeviceStatistics = false, limitsUserTracking = true,
             reportsPerformance = false;

        bool operator==(const Switches&) const = default;
    };

    virtual ~IEngineAnalytics() = default;

    virtual Task<> Initialize() = 0;
    virtual void Set(const Switches& switches) = 0;
    virtual void StartCollecting() = 0;
    virtual void StopCollecting() = 0;
    virtual void Record(const std::string& name, const AnalyticsParameters& parameters) = 0;
};

/// Both are the AnalyticsStandIn.
namespace PlatformServices {
IFirebaseAnalytics& FirebaseAnalytics();
IEngineAnalytics& EngineAnalytics();
} // namespace PlatformServices
