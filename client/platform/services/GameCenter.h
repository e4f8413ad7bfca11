#pragma once

#include "base/Task.h"

#include <string>

/// The game service of another maker's phones. None of our editions runs on them.
class IGameCenter {
public:
    /// With which our server can ask the service who the player is; or why there is none.
    struct IdentityVerificationSignature {
        std::optional<std::string> publicKeyUrl;
        std::vector<uint8_t> signature, salt;
        uint64_t timestamp = 0;
        std::optional<std::string> error;
    };

    virtual ~IGameCenter() = default;

    virtual Task<bool> Authenticate() = 0;
    virtual bool IsAuthenticated() const = 0;
    virtual std::string UserName() const = 0;
    virtual std::optional<std::string> LegacyPlayerId() const = 0;
    virtual std::optional<std::string> TeamPlayerId() const = 0;
    virtual std::optional<std::string> GamePlayerId() const = 0;
};

/// Answers as a test tells it.
class GameCenterStandIn final : public IGameCenter {
public:
    static GameCenterStandIn& Get();

    bool accepts = true, isAuthenticated = false;
    std::string userName = "Player";
    std::optional<std::string> legacyPlayerId, teamPlayerId, gamePlayerId;

    Task<bool> Authenticate() override;
    bool IsAuthenticated() const override { return isAuthenticated; }
    std::string UserName() const override { return userName; }
    std::optional<std::string> LegacyPlayerId() const override { return legacyPlayerId; }
    std::optional<std::string> TeamPlayerId() const override { return teamPlayerId; }
    std::optional<std::string> GamePlayerId() const override { return gamePlayerId; }
};

namespace PlatformServices {
/// The GameCenterStandIn.
IGameCenter& GameCenter();
} // namespace PlatformServices
