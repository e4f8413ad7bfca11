#pragma once

#include "base/Guid.h"
#include "client/assets/SpriteHandle.h"
#include "client/ui/popups/BasicPopup.h"

class GameModeButtonWrapper;
class MapSizeButtonWrapper;
class MoreInfoButtonWrapper;
class PlayerButton;
class TimerInfoButtonWrapper;
struct PlayerData;

/// What the popups of a match and of a lobby share: a sign before the name, the discs that tell the settings, and a grid of seats
/// over the description. Their templates start from matches/popups/Match.
class MatchPopup : public BasicPopup {
public:
    /// The grid, in its order.
    const std::vector<Ref<PlayerButton>>& Seats() const { return playerButtons; }

    /// The same buttons again stay as they are, with what they do: a push must not take one from under a finger.
    void SetButtonData(std::vector<PopupButtonData> buttons) override;
    void Init() override;
    using BasicPopup::Show;
    void Show(Vec2 origin) override;
    void ResetPopup() override;
    void OnDisabled() override;

protected:
    /// What the statistics call it when the popup is shown, and when one of its buttons is pressed.
    struct EventNames {
        const char *view, *click;
    };
    virtual EventNames GetEventNames() const = 0;
    void CountClick(const char* option) const;
    // Both close the popup, and count that.
    PopupButtonData BackButton();
    PopupButtonData OkButton();

    /// At the tournaments' service; empty where there is none.
    static std::string MatchPageOf(const std::optional<Guid>& externalMatchId);
    /// With the sign of the tournaments' service, which opens the match's page there if it has one; else with that of a live match.
    void ShowName(std::string_view name, bool isLive, bool isOfTournament, const std::optional<Guid>& externalMatchId);
    /// For what cannot be read.
    void ShowNoData();
    /// At the top: leaving, resigning, deleting. An empty key hides it.
    void SetLeaveButton(const std::string& key, std::function<void()> action);

    /// Empties the grid. When the token goes, the focus is on the seat or button of the same name again.
    Token Refill();
    PlayerButton& AddSeat(const PlayerData& player, std::function<void()> onClicked, bool isDead = false, bool isBot = false);
    /// One for somebody who has yet to come. Without an action it cannot be pressed.
    PlayerButton& AddEmptySeat(const std::string& key, std::function<void()> onClicked,
                               std::string_view from = "matches/popups/EmptySeat");

    Ref<MapSizeButtonWrapper> mapSizeButton;
    Ref<GameModeButtonWrapper> gameModeButton;
    Ref<TimerInfoButtonWrapper> timerInfoButton;
    Ref<MoreInfoButtonWrapper> moreInfoButton;
    std::vector<Subscription> heard; // while it is shown

private:
    PlayerButton& MakeSeat(std::string_view from, std::function<void()> onClicked);
    void ClearPlayerButtons();

    Ref<Object> facts, grid;
    Ref<UIButtonBase> headerIcon;
    std::string headerIconAddress; // which a click opens
    std::vector<Ref<PlayerButton>> playerButtons;
    SpriteHandle iconSpriteHandle;
};
