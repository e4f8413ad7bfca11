#pragma once

#include "backend/records/WeeklyChallenge.h"

/// What the start screen shows of the online world, the news, and what the service has turned off.

struct StartBindingModel {
    std::optional<DateTime> LastSeenNews;
    FIELDS_OF(StartBindingModel, LastSeenNews);
};

struct StartViewModel : IServerResponseData {
    int32_t UnseenNewsItemCount = 0;
    int32_t ActionableGamesCount = 0;
    std::optional<std::vector<LeagueViewModel>> LeagueViewModels;
    int32_t LeagueId = 0; // the user's
    std::optional<DateTime> LastSeenWeeklyChallengeDate;
    std::optional<DateTime> LastWeeklyChallengeEntryDate;
    FIELDS_OF(StartViewModel, UnseenNewsItemCount, ActionableGamesCount, LeagueViewModels, LeagueId, LastSeenWeeklyChallengeDate,
              LastWeeklyChallengeEntryDate);
};

struct GetNewsBindingModel {
    std::optional<DateTime> StartDate; // nothing older
    FIELDS_OF(GetNewsBindingModel, StartDate);
};

struct NewsItem {
    int32_t Id = 0;
    std::optional<int64_t> Date; // seconds since 1970
    std::optional<std::string> Body;
    std::optional<std::string> Image;
    std::optional<std::string> Link;
    FIELDS_OF(NewsItem, Id | Required(), Date, Body, Image, Link);
};

struct NewsObject : IServerResponseData {
    std::optional<std::vector<NewsItem>> News;
    FIELDS_OF(NewsObject, News | Present());
};

struct VersioningBindingModel {
    std::optional<std::string> SemanticVersion;
    std::optional<std::string> Platform;
    std::optional<std::string> Language; // of the game
    std::optional<std::string> SystemLanguage;
    FIELDS_OF(VersioningBindingModel, SemanticVersion, Platform, Language, SystemLanguage);
};

struct VersionEnabledStatus {
    VersionedFeature Feature{};
    bool Enabled = false;
    std::optional<std::string> Message; // why not
    FIELDS_OF(VersionEnabledStatus, Feature, Enabled, Message);
};

/// Features that are not in the list are enabled.
struct VersioningViewModel : IServerResponseData {
    std::optional<std::vector<VersionEnabledStatus>> VersionEnabledStatuses;
    std::optional<std::string> SystemMessage; // for everybody
    FIELDS_OF(VersioningViewModel, VersionEnabledStatuses | Required(), SystemMessage);
};
