#pragma once

#include "client/ui/screens/UIScreenBase.h"

class NotificationBadge;
class Template;
class UIRoundButton;
class UITextButton;
class WeeklyChallengesButton;

/// The first menu: a column of buttons under the logo, and a tray of discs. A button is there only while the scene has the screen
/// that it leads to and the edition offers it, so a new screen below Interface/Canvas/Screens brings its button with it.
class StartScreen final : public Kind<StartScreen, UIScreenBase> {
public:
    Ref<UITextButton> newGameButton, resumeButton, multiplayerButton;
    Ref<UIRoundButton> newsButton, settingsButton, highscoreButton, throneRoomButton, aboutButton;
    Ref<WeeklyChallengesButton> weeklyChallengesButton;
    Ref<NotificationBadge> newsBadge, multiplayerBadge;
    Ref<Box> startButtonLayoutGroup; // the column
    Ref<Object> tray;
    const Template* startButtonPrefab = nullptr;
    FIELDS_OF_DERIVED(StartScreen, UIScreenBase, newGameButton, resumeButton, multiplayerButton, newsButton, settingsButton,
                      highscoreButton, throneRoomButton, aboutButton, weeklyChallengesButton, newsBadge, multiplayerBadge,
                      startButtonLayoutGroup, tray, startButtonPrefab)

    /// Which buttons there are, and the ways between them.
    void UpdateButtons();
    /// Tells what the server has switched off, and what it has to say to everybody.
    void RefreshVersionInfo();
    void RefreshBadges();

    /// The very first one is the tutorial.
    Task<> NewGame();
    Task<> ResumeGame();
    void ShowMultiplayer();
    /// Opens its popup, or closes it.
    void OnWeeklyChallengedButtonClick();
    void ShowSettings() { Open(Screens::Settings); }
    void ShowHighscore() { Open(Screens::Highscore); }
    void ShowThroneRoom() { Open(Screens::ThroneRoom); }
    void ShowAbout() { Open(Screens::About); }
    void ShowNews() { Open(Screens::News); }
    void ShowBetaInfo() { Open(Screens::BetaInfo); }

    void Show(bool instant) override;
    /// There is nothing to go back to; a phone shows what was there before the game.
    void OnButtonUp(Buttons button) override;
    void OnEnabled() override;
    void OnStarted() override;
    void Update() override;
    void OnDisabled() override;

protected:
    void ShowCompleted() override;
    void SubscribeButtonsEvents() override;
    void UnsubscribeButtonsEvents() override;

private:
    void ShowMainButton(UITextButton& main);
    void Open(Screens screen);
    /// Neither a popup nor the curtain lies over it.
    bool IsInFront() const;
    UITextButton& CreateQuitButton();
    void UpdateNewsButtonVisibility();
    void OnQuitGameClicked();
    void OnNewGameButtonClick() { NewGame(); }
    /// Whoever holds Resume for three seconds has the match on the clipboard, to send it to somebody who can find out more.
    void CopyHeldGame();

    static inline bool hasShownNetworkDisabledInfo = false; // in this run
    Ref<UITextButton> quitButton;
    std::optional<double> resumeHeldSince;
    std::vector<Subscription> heard;
};
