#pragma once

#include "client/platform/services/InstallReferrer.h"

#include <map>

/// Where this installation came from. The shop is asked until it has answered once; its answer is kept among the preferences.
namespace InstallReferrerInfo {

struct Origin {
    const char* utm;      // its name in the referrer
    const char* property; // among those that the statistics know of the player
    const char* key;      // among the preferences
};
inline constexpr Origin ORIGINS[] = {{"utm_source", "first_utm_source", "install_referrer_source"},
                                     {"utm_medium", "first_utm_medium", "install_referrer_medium"},
                                     {"utm_campaign", "first_utm_campaign", "install_referrer_campaign"}};

bool IsKnown();
/// True when there is something new. Throws when a key occurs twice; the shop is then asked again.
bool Store(const IInstallReferrer::Details& details);
/// As they stand there; a piece that is no KEY=VALUE is left out.
std::map<std::string, std::string> ParseQueryString(std::string_view queryString);

} // namespace InstallReferrerInfo
