#pragma once

#include "client/competitive/tournaments/Statuses.h"
#include "client/multiplayer/matches/popups/MatchPopup.h"

class MoreTournamentInfoButtonWrapper;
class TournamentGameModeButtonWrapper;
class TournamentGameSettingsButtonWrapper;
class TournamentSlotsButtonWrapper;
class TournamentStatusDisplay;

/// What the popups of a tournament and of a queue share: the strip that says what comes next, the button that does it, the discs
/// of the settings and the host. Their templates start from competitive/popups/Event.
class EventPopup : public MatchPopup {
public:
    Ref<TournamentStatusDisplay> statusDisplay;

    void Init() override;

protected:
    EventNames GetEventNames() const override { return {"tournament_popup_view", "tournament_info_click"}; }
    /// What the blue button does.
    virtual void Take(NextStep step) = 0;

    /// Of a tournament or a queue.
    template<class Event> void ShowEvent(const Guid& id, const Event& event)
    {
        identifier = id.ToString();
        ShowTexts(event.Name, event.Description, event.HostName);
        ShowSettings(event.GameSettings);
    }
    void ShowNoEvent(std::string_view headerKey);
    void ShowStatus(const StatusLine& line, std::function<void()> whenTimeIsUp = {});
    void ShowStep(NextStep step, bool closesPopup);

    /// "Name: Spring Cup", and a line break.
    static std::string InfoLine(std::string_view key, const std::string& value);
    static std::string LinkToOverview();
    /// Says so if it is.
    static bool IsGameTooOld(int32_t minimumGameVersion);

    Ref<TournamentSlotsButtonWrapper> tournamentSlotsButton;
    Ref<MoreTournamentInfoButtonWrapper> tournamentMoreInfoButton;
    Ref<UITextButton> hostButton;

private:
    void ShowTexts(const std::optional<std::string>& name, const std::optional<std::string>& about,
                   const std::optional<std::string>& host);
    void ShowSettings(const std::optional<TournamentGameSettingsViewModel>& settings);
    void ShowParts(bool show);

    Ref<TournamentGameSettingsButtonWrapper> tournamentGameSettingsButton;
    Ref<TournamentGameModeButtonWrapper> tournamentGameModeButton;
};
