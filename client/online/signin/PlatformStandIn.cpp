/*
 * One object answers for both the shop and the car, from a public script that is filled in before
 * a sign-in is asked for. The shop's side also remembers whether the last answer was a success,
 * and gives out a name while it was. That name is read from the preferences, whereas the script
 * and the flag end with the process.
 */
#include "client/online/signin/PlatformStandIn.h"

#include "client/core/settings/Config.h"
#include "stage/system/Preferences.h"

static constexpr const char* STAND_IN_PLAYER_KEY = "standInPlayer";

IPlayGames& PlatformServices::PlayGames() { return PlatformStandIn::Get(); }
IArcade& PlatformServices::Arcade() { return PlatformStandIn::Get(); }

PlatformStandIn& PlatformStandIn::Get()
{
    static PlatformStandIn standIn;
    return standIn;
}

std::string PlatformStandIn::Player() { return Preferences::GetText(STAND_IN_PLAYER_KEY, Config::playerName.Value()); }

void PlatformStandIn::SetPlayer(const std::string& name)
{
    Preferences::SetText(STAND_IN_PLAYER_KEY, name);
    Preferences::Save();
}

// ---- The shop

Task<IPlayGames::SignInStatus> PlatformStandIn::Authenticate(bool isInteractive)
{
    wasInteractive = isInteractive;
    // A refusal also signs out whoever was in before, so LocalUserName goes back to none.
    isSignedIn = script.status == SignInStatus::Success;
    co_return script.status;
}

Task<std::string> PlatformStandIn::RequestServerSideAccess()
{
    if (script.failure) std::rethrow_exception(script.failure);
    // An access code that is set but empty goes out as it is, which plays a shop that has none to
    // give.
    co_return script.accessCode.value_or(Player());
}

std::optional<std::string> PlatformStandIn::LocalUserName() const { return isSignedIn ? std::optional(Player()) : std::nullopt; }

// ---- The car

void PlatformStandIn::Open(int32_t)
{
    if (!script.hasArcade) throw std::runtime_error("This car has no arcade");
}

Task<std::optional<IArcade::Gamer>> PlatformStandIn::RequestDefaultGamer(bool)
{
    if (script.failure) std::rethrow_exception(script.failure);
    co_return script.gamer;
}
