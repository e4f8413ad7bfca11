#pragma once

#include "base/Enumeration.h"
#include "base/Task.h"

#include <string>

// Who says who the player is, on devices that have accounts of their own.

/// The game service of a phone's shop.
class IPlayGames {
public:
    NESTED_ENUMERATION(SignInStatus, int32_t, Success = 0, InternalError = 1, Canceled = 2);

    virtual ~IPlayGames() = default;

    /// Only an interactive one may ask the player something.
    virtual Task<SignInStatus> Authenticate(bool isInteractive) = 0;
    /// The code with which our server can ask the shop's; empty when there is none.
    virtual Task<std::string> RequestServerSideAccess() = 0;
    /// None while nobody is signed in.
    virtual std::optional<std::string> LocalUserName() const = 0;
};

/// The arcade of a car.
class IArcade {
public:
    struct Gamer {
        std::string nickname, uuid;
        std::string vuid; // of the vehicle
        std::string authToken, notificationToken;
    };
    /// What RequestDefaultGamer throws when nobody is signed in at the car.
    static constexpr std::string_view NOT_FOUND = "TeslaArcade_ResultCode_NotFound";

    virtual ~IArcade() = default;

    /// Before all else; throws when it cannot.
    virtual void Open(int32_t version) = 0;
    virtual bool IsDevelopmentBackend() const = 0;
    virtual Task<std::optional<Gamer>> RequestDefaultGamer(bool showSignIn) = 0;
};

/// None of our editions has the real ones, so both are the PlatformStandIn.
namespace PlatformServices {
IPlayGames& PlayGames();
IArcade& Arcade();
} // namespace PlatformServices
