/*
 * Maps login providers to platforms and decides which platforms may meet. The predicates build on
 * each other's short lists, so adding a platform to one list changes the matching as well.
 */
#include "backend/records/Platform.h"

#include <algorithm>
#include <initializer_list>
#include <utility>

static bool IsOneOf(Platform platform, std::initializer_list<Platform> platforms)
{
    return std::find(platforms.begin(), platforms.end(), platform) != platforms.end();
}

namespace PlatformExtensions {

Platform PlatformFromLoginProvider(std::string_view loginProvider)
{
    // Compared letter by letter, so case counts: "Steam" gives Unknown.
    static constexpr std::pair<std::string_view, Platform> PROVIDERS[] = {
        {"steam", Platform::Steam},
        {"fake", Platform::Steam}, // test accounts
        {"main_googleplay", Platform::Android},
        {"googleplay", Platform::AndroidAlpha},
        {"main_gamecenter", Platform::Ios},
        {"main_gamecenter_v2", Platform::Ios},
        {"gamecenter", Platform::IosAlpha},
        {"arcade_gamecenter", Platform::AppleArcade},
        {"arcade_gamecenter_v2", Platform::AppleArcade},
        {"arcade_gamecenter_v3", Platform::AppleArcade},
        {"tesla", Platform::Tesla},
        {"main_tesla", Platform::Tesla},
        {"nsa_id_token", Platform::NintendoSwitchWithMultiplayer},
    };
    for (const auto& [provider, platform] : PROVIDERS)
        if (provider == loginProvider) return platform;
    return Platform::Unknown;
}

bool IsMobileProduction(Platform platform)
{
    return IsOneOf(platform, {Platform::Android, Platform::Ios, Platform::AppleArcade});
}

bool IsMobileAlpha(Platform platform) { return IsOneOf(platform, {Platform::AndroidAlpha, Platform::IosAlpha}); }

bool IsMobile(Platform platform) { return IsMobileProduction(platform) || IsMobileAlpha(platform); }

bool IsComputer(Platform platform) { return IsOneOf(platform, {Platform::Steam, Platform::Tesla}); }

bool IsCrossPlay(Platform platform1, Platform platform2)
{
    // Tesla counts as a computer, yet plays with released phones: Tesla and Ios may meet, Tesla
    // and Steam may not.
    const auto playsWithPhones = [](Platform platform) { return IsMobileProduction(platform) || platform == Platform::Tesla; };
    // Equality comes first, so platforms outside all groups still meet their own kind.
    return platform1 == platform2 || (playsWithPhones(platform1) && playsWithPhones(platform2)) ||
           (IsMobileAlpha(platform1) && IsMobileAlpha(platform2));
}

bool IsCompatible(Platform platform1, Platform platform2)
{
    constexpr Platform OFFLINE = Platform::NintendoSwitchWithoutMultiplayer;
    // Equal answers mean both alpha or both not: Ios with IosAlpha fails. This is wider than
    // IsCrossPlay for Steam with Ios, which passes, but narrower for the offline Switch, which
    // fails even with itself.
    return IsMobileAlpha(platform1) == IsMobileAlpha(platform2) && platform1 != OFFLINE && platform2 != OFFLINE;
}

} // namespace PlatformExtensions
