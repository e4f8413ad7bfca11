#include "client/hud/IngameMenuScreen.h"

#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/input/InputManager.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/session/reactions/story/ResignReaction.h"
#include "client/session/replay/ReplaysManager.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/Localization.h"
#include "logic/model/GameState.h"

bool IngameMenuScreen::ShouldShowResignButton()
{
    ClientBase* const client = GameManager::Client();
    const GameState* const state = client ? client->GetGameState() : nullptr;
    return state && !client->IsSpectating() && (GameTypeUtils::IsOnline(state->Settings.gameType) || state->IsWeeklyChallenge());
}

bool IngameMenuScreen::ShouldShowFavoriteButton()
{
    const ClientBase* const client = GameManager::Client();
    return client && client->IsReplay() && !(client->GetGameState() && client->GetGameState()->IsWeeklyChallenge());
}

void IngameMenuScreen::Init()
{
    SettingsScreen::Init();
    saveAndExitButton->OnClickedSignal.Add(*this, &IngameMenuScreen::OnSaveAndExitClicked);
    resignButton->OnClickedSignal.Add(*this, &IngameMenuScreen::OnResignClicked);
    favoriteButton->OnClickedSignal.Add(*this, [this] { OnFavoriteButtonClickedAsync(); });
}

void IngameMenuScreen::Show(bool instant)
{
    resignButton->object.Parent()->SetActive(ShouldShowResignButton()); // its row
    UpdateFavoriteButton();
    const bool isReplay = GameManager::Client() && GameManager::Client()->IsReplay();
    saveAndExitButton->SetKey(isReplay ? "buttons.exit" : "settings.saveexit"); // watching saves nothing
    SettingsScreen::Show(instant);
    settingsToggleGroup->ShowGraphicsSettings(false);
    settingsToggleGroup->ShowGameplaySettings(GameManager::Client() && !isReplay);
    settingsToggleGroup->ShowReplaySettings(isReplay);
}

void IngameMenuScreen::OnSaveAndExitClicked()
{
    Log::Verbose("Save and exit to the start menu");
    SettleChoices(); // the scene goes without hiding its screens
    GameManager::ReturnToMenu();
    GameManager::GetAnalyticsManager().SendEvent("menu_exit_click");
}

void IngameMenuScreen::OnResignClicked()
{
    Log::Verbose("Trigger resign confirmation popup");
    const PopupButtonData yes(
        "buttons.ok", PopupButtonData::States::Selected, [this] { OnResignOkClickedAsync(); }, -1, true,
        ColorConstants::redButtonColorStates);
    const bool isAttempt = GameManager::GetGameState()->IsWeeklyChallenge();
    BasicPopup& popup = PopupManager::GetBasicPopup(
        {Localization::Get("onlineview.game.resign.title"),
         Localization::Get(isAttempt ? "onlineview.game.resign.attempt" : "onlineview.game.resign.info"),
         {{"buttons.back"}, yes}});
    popup.IsUnskippable = true;
    popup.StillAsked = [] {
        return ShouldShowResignButton() && GameManager::GetGameState()->CurrentState != GameState::State::Ended;
    };
    popup.Show(InputManager::GetInputPosition());
}

/// In newer matches the resignation comes back as a command, and its reaction asks.
static void OfferToWatch()
{
    const Ref pump = GameManager::Client()->ActionManager();
    pump->Pause();
    ResignReaction::ShowResignCompletePopup(Completion([pump] {
        if (pump) pump->Resume();
    }));
}

/// The others were quicker, and the result says more than the refusal.
static bool HasEndedMeanwhile(const Guid& gameId)
{
    const GameSummaryViewModel* const match = GameManager::GetRemoteGameDataManager().TryGetGameSummaryViewModel(gameId);
    return match && match->State == GameSessionState::Ended;
}

Task<> IngameMenuScreen::OnResignOkClickedAsync()
{
    UIManager::Instance->OnBack();
    NotificationManager::Alert(Localization::Get("onlineview.game.resigning"));
    Token alert(&NotificationManager::EndAlert);
    try {
        const auto response = co_await GameManager::Client()->ResignCurrentGameAsync();
        alert.End();
        if (!response)
            PopupManager::ShowErrorPopup(Localization::GetErrorMessage(ErrorCode::GameNotFound));
        else if (!response->Success) {
            if (!HasEndedMeanwhile(GameManager::Client()->CurrentGameId()))
                PopupManager::ShowBackendErrorPopup(Localization::GetErrorMessage(*response));
        } else if (GameManager::GetGameState() && GameManager::GetGameState()->Version < VersionManager::LOBBY_VERSION_4)
            OfferToWatch();
    } catch (const Cancelled&) { // the match was left meanwhile
    } catch (const std::exception& error) {
        PopupManager::ShowBackendErrorPopup(error);
    }
}

// ---- The star of a replay

Task<> IngameMenuScreen::UpdateFavoriteButton()
{
    favoriteButton->SetActive(ShouldShowFavoriteButton());
    if (!ShouldShowFavoriteButton()) co_return;
    ReplaysManager& replays = GameManager::GetReplaysManager();
    if (!replays.GetCurrentReplaySummary()) co_return;
    const bool isFavorite = co_await replays.IsFavoriteReplay(replays.GetCurrentReplaySummary()->GameId);
    UpdateFavoriteButtonImage(isFavorite);
}

void IngameMenuScreen::UpdateFavoriteButtonImage(bool isFavorite)
{
    favoriteButton->LoadImage(isFavorite ? "favorite-enabled" : "favorite-disabled");
}

Task<> IngameMenuScreen::OnFavoriteButtonClickedAsync()
{
    ReplaysManager& replays = GameManager::GetReplaysManager();
    const std::optional<GameSummaryViewModel> summary = replays.GetCurrentReplaySummary();
    if (!summary) co_return;
    const bool wasFavorite = co_await replays.IsFavoriteReplay(summary->GameId);
    UpdateFavoriteButtonImage(!wasFavorite);
    favoriteButton->SetButtonEnabled(false);
    const std::optional<ErrorCode> error = co_await replays.SetCachedFavoriteReplay(*summary, !wasFavorite);
    favoriteButton->SetButtonEnabled(true);
    UpdateFavoriteButton();
    if (error) NetworkUtils::ShowLoaderError(*error, 2);
}
