#pragma once

#include "client/online/signin/PlatformServices.h"

/// Plays the shop and the car, in tests and under --platform phone. It answers as its script says, and left alone it says yes. Only
/// a server with --test-logins believes it.
class PlatformStandIn : public IPlayGames, public IArcade {
public:
    struct Script {
        SignInStatus status = SignInStatus::Success;
        std::optional<std::string> accessCode; // in place of the player's name
        std::exception_ptr failure;            // of the question for the code or the gamer
        bool hasArcade = true, isDevelopmentBackend = false;
        std::optional<Gamer> gamer = Gamer{"Driver", "driver", "vehicle", "a token", "a token for notices"};
    };

    static PlatformStandIn& Get();

    Script script;
    bool wasInteractive = false; // the last sign-in at the shop

    /// Who owns this phone; it is kept with the preferences.
    static std::string Player();
    static void SetPlayer(const std::string& name);

    Task<SignInStatus> Authenticate(bool isInteractive) override;
    Task<std::string> RequestServerSideAccess() override;
    std::optional<std::string> LocalUserName() const override;

    void Open(int32_t version) override;
    bool IsDevelopmentBackend() const override { return script.isDevelopmentBackend; }
    Task<std::optional<Gamer>> RequestDefaultGamer(bool showSignIn) override;

private:
    bool isSignedIn = false;
};
