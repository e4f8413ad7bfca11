#pragma once

#include "backend/records/Games.h"
#include "client/multiplayer/matches/popups/MatchPopup.h"

struct GameStateSummary;
struct PlayerData;

/// Tells of one match, a replay or a search, and offers all that can be done with it from outside: open, resign, delete, share,
/// look at a player. While it is shown it follows what the server says.
///
///     GameInfoPopup& popup = PopupManager::GetGameInfoPopup();
///     popup.SetData(summary, false);
///     popup.Show(InputManager::GetInputPosition());
class GameInfoPopup final : public Kind<GameInfoPopup, MatchPopup> {
public:
    Ref<UIButtonBase> shareButton;
    FIELDS_OF_DERIVED(GameInfoPopup, MatchPopup, shareButton)

    void SetData(const GameSummaryViewModel& summary, bool isReplay);
    void SetData(const MatchmakingGameSummaryViewModel& search);

    /// Shows it unasked, out of the middle, unless the popup of any match is open.
    static void Offer(const GameSummaryViewModel& summary);
    /// The open one that shows this match, or this search; or null.
    static GameInfoPopup* Find(const Guid& gameId);
    static GameInfoPopup* Find(int64_t searchId);
    /// The popup of one seat, here or in a tournament. It does not come over another one that was opened meanwhile.
    static Task<> ShowPlayerInfo(PlayerData player, bool isAutoPlay, int32_t handicap, bool isHotseatGame);

    void Init() override;
    void ResetPopup() override;
    void OnEnabled() override;

private:
    EventNames GetEventNames() const override { return {"match_info_popup_view", "match_info_click"}; }
    void ShowFacts(const GameStateSummary& state, int32_t version);
    void ShowSeats(const GameStateSummary& state);
    void ShowButtons(const GameStateSummary& state);
    void OnShareReplayButtonClicked();
    bool Shows(const Guid& gameId) const { return summaryViewModel && summaryViewModel->GameId == gameId; }
    bool Shows(int64_t searchId) const { return matchmakingSummaryViewModel && matchmakingSummaryViewModel->Id == searchId; }

    void OnRecievedGameSummary(const GameSummaryViewModel& summary);
    void OnRecievedGameDeletion(const Guid& id);
    void OnRecievedPlayerResignation(const PlayerResignedViewModel& notice);
    Routine OnMatchmakingGameUpdated(int64_t id, MatchmakingUpdateReason reason);
    Routine OnGameSummariesUpdated();

    // One of the two, while it is filled
    std::optional<GameSummaryViewModel> summaryViewModel;
    std::optional<MatchmakingGameSummaryViewModel> matchmakingSummaryViewModel;
    bool isReplay = false;
    bool isListedOnline = false;
    std::string gameName; // as it is shown
};
