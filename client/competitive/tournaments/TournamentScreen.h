#pragma once

#include "client/competitive/tournaments/TournamentManager.h"
#include "client/multiplayer/matches/hub/NetworkListScreen.h"

class ChallengermodeConnection;
class CMAccountButton;
class EventRow;
class Texture;

/// The server's tournaments and queues in sections, the ways to the ladder and the rules, and the player's pass. It keeps nothing:
/// every build reads the TournamentManager.
class TournamentScreen final : public Kind<TournamentScreen, NetworkListScreen> {
public:
    Ref<CMAccountButton> accountButton;
    Ref<ChallengermodeConnection> connection;
    const Template *tournamentRowTemplate = nullptr, *queueRowTemplate = nullptr, *labelButtonRowTemplate = nullptr;
    FIELDS_OF_DERIVED(TournamentScreen, NetworkListScreen, accountButton, connection, tournamentRowTemplate, queueRowTemplate,
                      labelButtonRowTemplate)

    /// In the place of all rows. After a failure they are only what has come by itself.
    void ShowList(const std::vector<SharedTournament>& tournaments, const std::vector<SharedQueue>& queues,
                  bool hasFailed = false);
    int BuildCount() const { return builds; }

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Task<> LoadAsync(bool forceReload) override;
    Task<> BuildListAsync() override;
    Control* AboveList() const override;

    void ShowLogo(EventRow& row, const std::optional<std::string>& address);
    void AddLabelButtonRow(const std::string& headerKey, const std::string& buttonKey, std::function<void()> action);

    std::map<std::string, std::shared_ptr<Texture>> icons; // by their addresses; null until it has come
    int builds = 0;
};
