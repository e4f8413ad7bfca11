/*
 * Decides which buttons the first menu offers, links them for moving the focus, and answers
 * clicks, keys and news from the server. UpdateButtons is the hub: it runs on every Show and again
 * when the language or a local game changes, and works out visibility, the main button and the
 * focus links together. Several clicks pass through Open, which acts only while this screen is the
 * current one. What OnEnabled registers, OnDisabled drops again.
 */
#include "client/menus/start/StartScreen.h"

#include "client/assets/SpriteAtlasManager.h"
#include "client/assets/audio/AudioManager.h"
#include "client/assets/backdrops/StartSceneBg.h"
#include "client/competitive/weekly/WeeklyChallengePopup.h"
#include "client/competitive/weekly/WeeklyChallengesButton.h"
#include "client/core/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/events/LocalizationEvents.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/core/storage/ISyncedLocalGameDataManager.h"
#include "client/core/storage/Paths.h"
#include "client/core/storage/VersioningInfoHolder.h"
#include "client/diagnostics/console/DebugConsole.h"
#include "client/diagnostics/console/DebugUtils.h"
#include "client/input/InputManager.h"
#include "client/menus/start/GameModeScreen.h"
#include "client/menus/start/ServerNotices.h"
#include "client/platform/NativeHelpers.h"
#include "client/platform/analytics/AnalyticsHelpers.h"
#include "client/session/ClientBase.h"
#include "client/ui/buttons/UIRoundButton.h"
#include "client/ui/buttons/UITextButton.h"
#include "client/ui/kit/PadWiring.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/paper/PaperSheet.h"
#include "client/ui/popups/BasicPopup.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/widgets/NotificationBadge.h"
#include "logic/model/GameSettings.h"
#include "stage/core/Stage.h"
#include "stage/core/Template.h"
#include "stage/sound/Voice.h"

namespace {

bool SceneHas(Screens screen) { return UIManager::Instance->GetScreen(screen); }

Task<bool> PreloadMenuAtlases()
{
    return SpriteAtlasManager::Get().PreloadSpriteAtlases(SpriteAtlasManager::MENU_ATLASES,
                                                          SpriteAtlasManager::SPRITE_ATLAS_LOAD_RETRY_COUNT);
}

/// Shows the buttons that are offered, hides the others, and gives the controls of the first.
std::vector<Control*> ShowOffered(std::initializer_list<std::pair<UIButtonBase*, bool>> buttons)
{
    std::vector<Control*> shown;
    // The order of the list becomes the order of the focus. A button may be null, as Quit is until
    // it is first needed, and is then passed over.
    for (const auto& [button, isOffered] : buttons) {
        if (button) button->SetActive(isOffered);
        if (button && isOffered) shown.push_back(button->button());
    }
    return shown;
}

} // namespace

// ---- Coming and going

void StartScreen::OnEnabled()
{
    RefreshBadges();
    GameManager::GetVersioningInfoHolder().SetOnUpdated([this] { RefreshVersionInfo(); });
    heard.push_back(LocalizationEvents::OnLocalizationUpdated.Add(*this, [this] { UpdateButtons(); }));
    heard.push_back(GameEvents::OnRefreshBadges.Add(*this, [this] { RefreshBadges(); }));
    heard.push_back(GameManager::GetSyncedLocalGameDataManager().OnLocalGameChanged.Add(
        *this, [this](const SyncedGame&) { UpdateButtons(); }));
    StartSceneBg::SetBright(true);
}

void StartScreen::OnStarted()
{
    // Started early and not waited for; NewGame asks again and does wait.
    PreloadMenuAtlases();
    Voice* const theme = AudioManager::GetAudioSource(AudioManager::AudioSourceTypes::ThemeMusic);
    if (theme && !theme->IsPlaying()) theme->Play();
    // The hold begins with the press and ends when the pointer leaves or the click resumes the
    // match. CopyHeldGame reads the time in between.
    resumeButton->OnDown.Add(*this, [this](int, const Pointer*) { resumeHeldSince = Frame::UnscaledTime(); });
    resumeButton->OnExit.Add(*this, [this](int, const Pointer*) { resumeHeldSince.reset(); });
    DebugConsole::Hide();
}

void StartScreen::OnDisabled()
{
    // The callback captures this screen, so it is taken back here. The manager is checked first,
    // because it may already be gone.
    if (GameManager::Instance()) GameManager::GetVersioningInfoHolder().SetOnUpdated(nullptr);
    heard.clear();
}

void StartScreen::Show(bool instant)
{
    // Comes before the base shows the screen, so that the visible buttons and the default
    // selection are settled by then.
    UpdateButtons();
    UIScreenBase::Show(instant);
    // Each showing starts from fresh settings; NewGame puts the game type into them later.
    GameManager::PreliminaryGameSettings().HardReset();
    if (GetUIDeeplinkData() && GetUIDeeplinkData()->screen == Screens::WeeklyChallenges) OnWeeklyChallengedButtonClick();
}

void StartScreen::ShowCompleted()
{
    if (!PopupManager::PopupShowing()) UIScreenBase::ShowCompleted(); // else that keeps the focus
}

// ---- Its buttons

void StartScreen::UpdateButtons()
{
    const bool canResume = GameManager::HasSaveGame();
    const bool canQuit = SystemManager::ShouldShowQuitButton() && UIManager::Instance->type == UIManager::Type::StartMenu;
    // Made at most once, when first offered. Later calls only show or hide it.
    if (canQuit && !quitButton) quitButton = CreateQuitButton();
    const std::vector<Control*> column = ShowOffered(
        {{newGameButton.Get(), true},
         {resumeButton.Get(), canResume},
         {multiplayerButton.Get(), SystemManager::ShouldShowMultiplayerButton() && SceneHas(Screens::MultiplayerScreen)},
         {quitButton.Get(), canQuit}});
    const std::vector<Control*> discs =
        ShowOffered({{settingsButton.Get(), SceneHas(Screens::Settings)},
                     {highscoreButton.Get(), SystemManager::IsHighscoreSupported() && SceneHas(Screens::Highscore)},
                     {throneRoomButton.Get(), SceneHas(Screens::ThroneRoom)},
                     {aboutButton.Get(), SceneHas(Screens::About)}});
    tray->SetActive(!discs.empty());
    // Must come before the links below, which ask whether the news button is active.
    UpdateNewsButtonVisibility();
    ShowMainButton(canResume ? *resumeButton : *newGameButton);

    const auto at = [](const std::vector<Control*>& controls, size_t i) { return i < controls.size() ? controls[i] : nullptr; };
    Control* const news = newsButton->object.IsActive() ? newsButton->button() : nullptr;
    for (size_t i = 0; i < column.size(); ++i) {
        UIUtils::SetSelectOnUp(*column[i], i > 0 ? column[i - 1] : news);
        // With New Game and Resume in the column, Resume has i = 1: up leads to New Game, and down
        // to the first disc, or to null when there are no discs.
        UIUtils::SetSelectOnDown(*column[i], i + 1 < column.size() ? column[i + 1] : at(discs, 0));
    }
    for (size_t i = 0; i < discs.size(); ++i) {
        // The column has a last entry even in the barest menu, since New Game is offered
        // unconditionally.
        UIUtils::SetSelectOnUp(*discs[i], column.back());
        UIUtils::SetSelectOnLeft(*discs[i], i > 0 ? discs[i - 1] : nullptr);
        UIUtils::SetSelectOnRight(*discs[i], at(discs, i + 1));
    }
    if (news) UIUtils::SetSelectOnDown(*news, column.front());

    Control* const weekly = weeklyChallengesButton->button->button(); // it comes and goes with the badges
    for (Control* const control : column) UIUtils::SetSelectOnRight(*control, weekly);
    if (news) UIUtils::SetSelectOnRight(*news, weekly);
    UIUtils::SetSelectOnLeft(*weekly, column.front());
    UIUtils::SetSelectOnDown(*weekly, column.front());
}

/// One button is blue and larger than the others: the template has two looks, and these two buttons exchange them.
void StartScreen::ShowMainButton(UITextButton& main)
{
    UITextButton& other = &main == newGameButton.Get() ? *resumeButton : *newGameButton;
    // Set before the early return below, so the selection follows the main button even when the
    // looks are already right.
    SetDefaultSelectable(main.button());
    omnicursorDefaultAffix = main.rectTransform();
    // The width tells who has the large look now. If main is 200 wide and the other 260, they
    // exchange everything; on the next call 260 is more than 200 and nothing is swapped back.
    if (main.rectTransform().size.x > other.rectTransform().size.x) return;
    const Vec2 size = main.rectTransform().size;
    main.rectTransform().SetSize(other.rectTransform().size);
    other.rectTransform().SetSize(size);
    std::swap(main.object.Get<PaperSheet>()->thread, other.object.Get<PaperSheet>()->thread);
    std::swap(main.labelEdge, other.labelEdge);
    const UIButtonBase::ColorStates colors = main.bgColorStates;
    main.SetBgColorStates(other.bgColorStates);
    other.SetBgColorStates(colors);
}

UITextButton& StartScreen::CreateQuitButton()
{
    UITextButton& button = *startButtonPrefab->Make(startButtonLayoutGroup->object).Get<UITextButton>();
    button.object.name = "Quit";
    button.SetKey("startmenu.quit");
    // Hooked up here and not in SubscribeButtonsEvents, as the button may be made after that has
    // run.
    button.OnClickedSignal.Add(*this, &StartScreen::OnQuitGameClicked);
    return button;
}

void StartScreen::UpdateNewsButtonVisibility()
{
    newsButton->SetActive(SystemManager::IsNewsFeedEnabled() && !Localization::IsAsianLanguage() && SceneHas(Screens::News));
}

void StartScreen::RefreshBadges()
{
    newsBadge->SetValue(GameManager::UnreadNewsCount());
    // Without consent to the server the count is not even asked for, and the badge gets 0.
    multiplayerBadge->SetValue(SettingsUtils::HasServerConsent.Get() ? GameManager::ActionableGamesCount() : 0);
    weeklyChallengesButton->Refresh();
}

void StartScreen::SubscribeButtonsEvents()
{
    UIScreenBase::SubscribeButtonsEvents();
    newGameButton->OnClickedSignal.Add(*this, &StartScreen::OnNewGameButtonClick);
    resumeButton->OnClickedSignal.Add(*this, [this] { ResumeGame(); });
    multiplayerButton->OnClickedSignal.Add(*this, &StartScreen::ShowMultiplayer);
    settingsButton->OnClickedSignal.Add(*this, &StartScreen::ShowSettings);
    highscoreButton->OnClickedSignal.Add(*this, &StartScreen::ShowHighscore);
    throneRoomButton->OnClickedSignal.Add(*this, &StartScreen::ShowThroneRoom);
    aboutButton->OnClickedSignal.Add(*this, &StartScreen::ShowAbout);
    newsButton->OnClickedSignal.Add(*this, &StartScreen::ShowNews);
    weeklyChallengesButton->OnClickedSignal().Add(*this, &StartScreen::OnWeeklyChallengedButtonClick);
}

void StartScreen::UnsubscribeButtonsEvents()
{
    UIScreenBase::UnsubscribeButtonsEvents();
    // Hidden buttons are included, since they have callbacks too. Quit is spared: its callback is
    // added once when it is made, and SubscribeButtonsEvents would not bring it back.
    for (UIButtonBase* const button : object.Below<UIButtonBase>(Hidden::Include))
        if (button != quitButton.Get()) button->ClearCallbacks();
}

// ---- What they do

bool StartScreen::IsInFront() const { return Showing() && !PopupManager::PopupShowing() && !UIBlackFader::IsShowing(); }

void StartScreen::CopyHeldGame()
{
    constexpr double SECONDS = 3;
    // Pressed at 10.0, it passes in the first frame at 13.0 or later. Unscaled time keeps the wait
    // the same whatever the speed of the game.
    if (!resumeHeldSince || Frame::UnscaledTime() < *resumeHeldSince + SECONDS) return;
    // Cleared so that one hold copies once and not again in every further frame.
    resumeHeldSince.reset();
    // Saves still under way are waited for before the files are listed and copied.
    ClientBase::WaitForSaves();
    std::vector<std::filesystem::path> files;
    for (const Guid& match : ClientBase::GetSinglePlayerSessions()) files.push_back(Paths::GetSingleplayerFilePath(match));
    DebugUtils::CopyFilesToClipBoard(files);
}

void StartScreen::Update()
{
    CopyHeldGame();
    if (!IsInFront()) return;
    if (InputManager::GetKeyUp(Key::N))
        NewGame();
    else if (InputManager::GetKeyUp(Key::R) && GameManager::HasSaveGame())
        ResumeGame();
}

Task<> StartScreen::NewGame()
{
    GameManager::GetAnalyticsManager().SendEvent("new_game_click");
    const Task<bool> loading = PreloadMenuAtlases();
    // The result is not looked at, so the player gets on even when the atlases could not be
    // loaded.
    co_await loading;
    if (!IsInFront()) co_return; // it was pressed twice
    GameManager::PreliminaryGameSettings().gameType = GameType::SinglePlayer;
    // Both must hold for the tutorial: a newcomer who already has a saved match goes to the choice
    // of game mode.
    if (SettingsUtils::IsFirstTime.Get() && !GameManager::HasSaveGame())
        GameModeScreen::StartTutorial();
    else
        Open(Screens::GameMode);
}

Task<> StartScreen::ResumeGame()
{
    // The click ends the hold, so CopyHeldGame does not go on counting while the match loads.
    resumeHeldSince.reset();
    const Task<bool> resuming = GameManager::Instance()->ResumeSingleplayerGame();
    const bool isOpen = co_await resuming;
    if (isOpen) GameManager::GetAnalyticsManager().SendEvent("game_resume", {{"game_id", AnalyticsHelpers::CurrentGameId()}});
}

void StartScreen::ShowMultiplayer()
{
    UIManager::OpenMultiplayerScreen();
    GameManager::GetAnalyticsManager().SendEvent("multiplayer_button_click");
}

void StartScreen::OnWeeklyChallengedButtonClick()
{
    if (std::string message; !GameManager::GetVersioningInfoHolder().IsWeeklyChallengeEnabled(&message))
        return ServerNotices::Show("versioning.weeklychallenge.title", message, "versioning.weeklychallenge");
    // A click while the popup is open closes it and goes no further, so the link below stays
    // untouched.
    if (WeeklyChallengePopup* const open = PopupManager::GetCurrentPopup<WeeklyChallengePopup>()) return open->Hide();

    // The link is copied and then cleared, so it works once: the next Show finds none and does not
    // open the popup by itself.
    const std::optional<UIDeepLinkData> link = GetUIDeeplinkData();
    SetDeepLinkData(std::nullopt);
    // Holds the link by value, because on a first visit it is handed to the info popup and may run
    // after this function has returned.
    const auto show = [link] {
        WeeklyChallengePopup& popup = PopupManager::GetWeeklyChallengePopup();
        if (link) {
            popup.SetDeeplinkData(*link);
            popup.ShowInstant();
        }
        popup.Show(InputManager::GetInputPosition());
    };
    WeeklyChallengePopup::IsFirstTimeViewingWCPopup() ? PopupManager::ShowWeeklyChallengeInfoPopup(show) : show();
}

void StartScreen::Open(Screens screen)
{
    // A second click, or one that comes when another screen is already current, does nothing.
    if (UIManager::Instance->CurrentScreen() == screenType) UIManager::Instance->ShowScreen(screen);
}

void StartScreen::OnQuitGameClicked() { Stage::Quit(); }

void StartScreen::OnButtonUp(Buttons button)
{
    if (button == Buttons::Cancel && SystemManager::IsAndroid() && !PopupManager::PopupShowing())
        NativeHelpers::MoveToBackground();
}

// ---- What the server says

void StartScreen::RefreshVersionInfo()
{
    constexpr const char* SWITCHED_OFF = "appversioning";
    VersioningInfoHolder& versioning = GameManager::GetVersioningInfoHolder();
    std::string message;
    PopupManager::CloseLapsed();
    if (!versioning.IsAppEnabled(&message)) {
        // This runs at every update of the versioning info; the name keeps a second blocking popup
        // from being laid over the first.
        if (!PopupManager::IsPopupShowing<BasicPopup>(SWITCHED_OFF)) {
            BasicPopup& popup = PopupManager::GetBlockingPopup(SWITCHED_OFF, Localization::Get("versioning.updateapp.title"),
                                                               ServerNotices::TextOf(message, "versioning.updateapp"));
            // Fetches the holder anew whenever it is asked, so the answer follows the current
            // state and not the one at the time of showing.
            popup.StillAsked = [] { return !GameManager::GetVersioningInfoHolder().IsAppEnabled(); };
            popup.Show();
        }
    } else if (!versioning.IsNetworkEnabled(&message) && !std::exchange(hasShownNetworkDisabledInfo, true)) {
        // Shown once in a run. The flag is exchanged only when the network turns out to be off, so
        // updates before that do not use the notice up.
        BasicPopup& popup = Dialogs::Get(Localization::Get("versioning.updatenetwork.title"),
                                         ServerNotices::TextOf(message, "versioning.updatenetwork"));
        popup.StillAsked = [] { return !GameManager::IsNetworkEnabled(); };
        popup.Show();
    }
    RefreshBadges(); // the weekly challenge comes and goes with them

    const std::string toEverybody = versioning.GetSystemMessage();
    // Just the last text is remembered: A followed by B and then A again gives three notices,
    // while A twice in a row gives one.
    if (toEverybody.empty() || toEverybody == SettingsUtils::LastSeenSystemMessage.Get()) return;
    // Stored before the popup appears, so an update that arrives while it is open does not show
    // the same text again.
    SettingsUtils::LastSeenSystemMessage.Set(toEverybody);
    ServerNotices::Show("versioning.systemmessage.title", toEverybody);
}
