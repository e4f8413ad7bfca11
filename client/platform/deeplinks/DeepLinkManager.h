#pragma once

#include "base/Task.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

class Intent;
struct DeepLink;

/// Opens what a link asks for. Links come from the system, from notices and from a second start of the game, wait until nothing is
/// being loaded, and are followed one after the other:
///
///     GameManager::GetDeepLinkManager().Process("quennoria://multiplayerscreen");
///
///     opengame?id=…, cm/v1/launch_game?id=…       a lobby, a match or its replay
///     openstartedgame?id=…                        a running match
///     joinlobby?id=…                              an invitation
///     multiplayerscreen
///     opentournament?id=…, openmatchmakingqueue?id=…
///     cm_oauth_callback?code=…&state=…            the way back from the page of the tournament pass
///     cm/v1/verify_account?ott=…                  asks whether an account may be linked
class DeepLinkManager : public Owner {
public:
    using ShouldAllowProcessingDelegate = std::function<bool()>;

    DeepLinkManager();
    ~DeepLinkManager() override;

    /// The menu stands: from here on links are followed, first the one with which the game was started.
    void Initialize(ShouldAllowProcessingDelegate shouldAllow);

    /// From any thread. What is no link is ignored.
    void Process(std::string text);
    /// Done when nothing is left to be followed.
    Task<> ProcessAsync(DeepLink link);

    bool ShouldProcessQueued() const;
    void ProcessQueued() { ProcessQueuedAsync(); }
    Task<> ProcessQueuedAsync();
    /// The game has the focus or a connection again: a link that had to wait for that comes first.
    void ProcessIntents();
    bool IsProcessing() const;

private:
    void OnAsked(const std::string& link);
    bool AllowsQueuingOfIntent(const Intent& intent) const;

    std::shared_ptr<Loop> home = Loop::CurrentShared();
    std::vector<std::shared_ptr<Intent>> queuedIntents;
    std::shared_ptr<Intent> processingIntent; // stays until the next one begins
    ShouldAllowProcessingDelegate shouldAllowProcessing;
};
