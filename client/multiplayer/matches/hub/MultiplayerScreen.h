#pragma once

#include "client/multiplayer/matches/hub/NetworkListScreen.h"

struct HotseatSave;
struct MatchmakingGameSummaryViewModel;
struct MatchSections;

/// All matches with other people: invitations, those that wait for one's move, the rest, searches, and below them the matches at
/// this device, which are there whatever the server does.
class MultiplayerScreen final : public Kind<MultiplayerScreen, NetworkListScreen> {
public:
    const Template *gameInfoRowTemplate = nullptr, *matchmakingGameInfoRowTemplate = nullptr, *lobbyInfoRowTemplate = nullptr;
    FIELDS_OF_DERIVED(MultiplayerScreen, NetworkListScreen, gameInfoRowTemplate, matchmakingGameInfoRowTemplate,
                      lobbyInfoRowTemplate)

    /// On to the setup of a search, unless the server has switched searches off.
    static void OnNewMatchmakingGame();

    void Show(bool instant) override;
    void OnEnabled() override;
    void Update() override;

protected:
    Task<> LoadAsync(bool forceReload) override;
    Task<> BuildListAsync() override;
    Task<> AddStartMessages() override;

private:
    void AddSections(const MatchSections& sections);
    void AddNoGamesRow();
    void AddMatchmakingGames(const std::vector<MatchmakingGameSummaryViewModel>& searches);
    void AddMatchmakingButton();
    void AddHotSeatGames(const std::vector<HotseatSave>& saves);
    static void SignInIfEnabled();

    bool isPaused = false;
    bool hasAsked = false; // whoever has refused just now is not asked again only to show that
};
