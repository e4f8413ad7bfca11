#pragma once

#include "backend/records/ServerResponse.h"
#include "backend/records/StartScreen.h"
#include "base/Task.h"

/// What the server has switched off for this version of the game, and what it has to say to everybody. Until it answers, its last
/// answer holds. What nobody has spoken of is enabled, and so is the network while the server cannot be asked: whoever cannot ask
/// whether a maintenance is over has to try.
///
///     std::string message;
///     if (!versioning.IsHighscoreEnabled(&message)) Explain(message);
class VersioningInfoHolder : public Owner {
public:
    using Request = std::function<Task<ServerResponse<VersioningViewModel>>(const VersioningBindingModel&)>;

    explicit VersioningInfoHolder(Request request) : request(std::move(request)) {}
    ~VersioningInfoHolder() override { LetGo(); }

    Task<> LoadVersionInformation();
    /// An answer has come in this run, or a failure.
    bool HasAsked() const { return hasAnswer || hasFailed; }
    /// By the last answer. It may be enabled again while the game is open.
    bool IsAnythingDisabled();
    /// Null when the server has never answered.
    const VersioningViewModel* GetVersioningViewModel();
    /// Empty when there is none.
    std::string GetSystemMessage();

    // The message says why not; it may be empty.

    bool IsFeatureEnabled(VersionedFeature feature, std::string* message = nullptr);
    bool IsAppEnabled(std::string* message = nullptr);
    bool IsNetworkEnabled(std::string* message = nullptr);
    bool IsNewMultiplayerEnabled(std::string* message = nullptr);
    bool IsNewMatchmakingEnabled(std::string* message = nullptr);
    bool IsHighscoreEnabled(std::string* message = nullptr);
    bool IsWeeklyChallengeEnabled(std::string* message = nullptr);

    /// Called in the frame after the server has answered; whoever comes later, in the frame after that. There is one place, and
    /// null makes it free.
    void SetOnUpdated(std::function<void()> callback);

private:
    bool AreEnabled(std::initializer_list<VersionedFeature> features, std::string* message);
    Task<> TellInTheNextFrame();

    const Request request;
    std::optional<VersioningViewModel> versioningViewModel;
    std::function<void()> onUpdated;
    bool hasAttemptedVersioningCacheLoad = false;
    bool hasAnswer = false;
    bool hasFailed = false; // the last request
    bool isTelling = false;
};
