#pragma once

#include "backend/records/Games.h"
#include "client/multiplayer/matches/rows/MatchRow.h"

class GameInfoTimer;
struct GameStateSummary;

/// A match in a list, online or at this device: one's head, its name, whose turn it is, and the clock. It opens the match's popup;
/// the clock opens one of its own, from which a slow player is reminded, skipped or kicked.
class GameInfoRow final : public Kind<GameInfoRow, MatchRow> {
public:
    Ref<GameInfoTimer> timer;
    FIELDS_OF_DERIVED(GameInfoRow, MatchRow, timer)

    void SetData(const GameSummaryViewModel& summary);
    /// For those who have decoded it already; null when that failed.
    void SetData(const GameSummaryViewModel& summary, const GameStateSummary* state);
    const GameSummaryViewModel& Summary() const { return summaryViewModel; }

    void ShowGameInfo();
    void OnTimerClicked();

    void OnCreated() override;
    void Update() override;

protected:
    void Open() override { ShowGameInfo(); }

private:
    void ShowOnlineGame(const GameStateSummary& state);
    void ShowHotseatGame(const GameStateSummary& state);

    GameSummaryViewModel summaryViewModel;
};
