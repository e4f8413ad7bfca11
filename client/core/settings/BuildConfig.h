#pragma once

#include "base/Enumeration.h"
#include "base/Fields.h"

#include <string>

/// The servers that a build of the game can belong to.
ENUMERATION(BuildServerURL, int32_t, None = 0, Custom = 1, Localhost = 2, Production = 3, Slot1 = 4, Slot2 = 5, Staging = 6,
            Testing = 7);

/// The game's pages on the web. What has no address has no button.
struct URLs {
    std::string PRIVACY_POLICY, PRIVACY_POLICY_ARCADE, TERMS, HOMEPAGE;
    std::string FACEBOOK, INSTAGRAM, TWITTER, DISCORD, YOUTUBE, REDDIT;
    std::string GOOGLEPLAY, APPSTORE, STEAM, WIKI, SPOTIFY, SHOP;
    std::string BETA_DISCORD; // for those who try early versions
    std::string SHARE;        // of a service that shows the match with an id below /g/
    FIELDS_OF(URLs, PRIVACY_POLICY, PRIVACY_POLICY_ARCADE, TERMS, HOMEPAGE, FACEBOOK, INSTAGRAM, TWITTER, DISCORD, YOUTUBE,
              REDDIT, GOOGLEPLAY, APPSTORE, STEAM, WIKI, SPOTIFY, SHOP, BETA_DISCORD, SHARE)

    /// Those of this build.
    static const URLs& Current();
    static const std::string& GetPrivacyPolicyURL();
};

/// What this build of the game is connected with: assets/data/SelectedBuildConfig.stage.
struct BuildConfig {
    BuildServerURL buildServerURL = BuildServerURL::Production;
    std::string customServerURL; // for Custom
    URLs urls;
    FIELDS_OF(BuildConfig, buildServerURL, customServerURL, urls)

    /// Empty when there is no such server.
    std::string GetServerURL() const;
};

namespace BuildConfigHelper {
/// Null, and an error in the log, when the file is missing.
const BuildConfig* GetSelectedBuildConfig();
} // namespace BuildConfigHelper
