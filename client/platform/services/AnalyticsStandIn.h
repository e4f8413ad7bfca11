#pragma once

#include "client/platform/services/AnalyticsServices.h"

/// Keeps what it is told and sends nothing, in tests and under --platform phone.
class AnalyticsStandIn : public IFirebaseAnalytics, public IEngineAnalytics {
public:
    struct Sent {
        std::string name;
        std::vector<Parameter> parameters;

        /// As a script writes it: `tribe_pick tribe=Ardun game_type=singleplayer`.
        std::string ToString() const;
        static std::string TextOf(const Parameter& parameter);
    };

    static AnalyticsStandIn& Get();

    DependencyStatus status = DependencyStatus::Available; // what it answers

    // What the phone's service was told
    int checks = 0;
    bool isCollecting = false;
    std::vector<Sent> events;
    std::string userId;
    std::vector<std::pair<std::string, std::optional<std::string>>> userProperties; // each call

    // What the engine's was told
    bool isInitialized = false, isEngineCollecting = false;
    Switches switches;
    std::vector<std::pair<std::string, AnalyticsParameters>> engineEvents;

    Task<DependencyStatus> CheckDependencies() override;
    void SetCollectionEnabled(bool enabled) override { isCollecting = enabled; }
    void LogEvent(const std::string& name, std::vector<Parameter> parameters) override;
    void SetUserId(const std::string& id) override { userId = id; }
    void SetUserProperty(const std::string& name, const std::optional<std::string>& value) override;

    Task<> Initialize() override;
    void Set(const Switches& wanted) override { switches = wanted; }
    void StartCollecting() override { isEngineCollecting = true; }
    void StopCollecting() override { isEngineCollecting = false; }
    void Record(const std::string& name, const AnalyticsParameters& parameters) override;
};
