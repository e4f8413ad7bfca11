// What the button of the setup leads to: a match, the choice of a tribe and then a lobby, the seats at this device, or a search.
#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/core/storage/VersioningInfoHolder.h"
#include "client/menus/setup/GameSetupScreen.h"
#include "client/menus/setup/SetupRequests.h"
#include "client/menus/start/MatchCreation.h"
#include "client/menus/start/ServerNotices.h"
#include "client/menus/tribes/TribeSelectorScreen.h"
#include "client/multiplayer/matches/popups/LobbyPopup.h"
#include "client/online/lists/NewGames.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/screens/Visit.h"
#include "logic/model/GameSettings.h"

void GameSetupScreen::OnStartGameClicked()
{
    // Before the question, so that the match is created from what the rows show.
    FinishEditing();
    AskBeforeReplacing([] { CreateMatchBehindCurtain(&GameManager::CreateSinglePlayerGame); });
}

void GameSetupScreen::OnContinueClicked()
{
    Log::Verbose("Continue Clicked");
    FinishEditing();
    UIManager& screens = *UIManager::Instance;
    // A match at this device needs no server, so it goes on to the seats without the checks below.
    if (GameManager::PreliminaryGameSettings().gameType != GameType::Multiplayer) {
        screens.ShowScreen(Screens::PlayerPicker);
        return;
    }
    if (!GameManager::CanCreateMultiplayerGame())
        return Log::Verbose("Can't create multiplayer game as requirements are not met.");
    // The message is filled by the check itself and shown when new online matches are turned off.
    if (std::string message; !GameManager::GetVersioningInfoHolder().IsNewMultiplayerEnabled(&message))
        return ServerNotices::Show("versioning.newmultiplayer.title", message, "versioning.newmultiplayer");

    auto& selector = dynamic_cast<TribeSelectorScreen&>(*screens.ShowScreen(Screens::TribeSelector));
    selector.SetGameOwnerId(AccountManager::PlayerAccountId());
    // Captures nothing, so it does not depend on this screen. The settings are read when the tribe
    // is picked, not now; no disabled tribes becomes an empty list.
    selector.onTribePicked = [](TribeData::Type tribe, SkinType skin, TribeData::Type,
                                std::optional<std::vector<TribeData::Type>> disabledTribes) {
        CreateLobby(*GameManager::Instance(), SetupRequests::Lobby(GameManager::PreliminaryGameSettings(), tribe, skin,
                                                                   disabledTribes.value_or(std::vector<TribeData::Type>())));
    };
}

bool GameSetupScreen::IsAsking()
{
    const GameType type = GameManager::PreliminaryGameSettings().gameType;
    // Each type looks at its own request: a lobby being created does not block a search.
    return (type == GameType::Multiplayer && NewGames::IsCreatingLobby()) ||
           (type == GameType::Matchmaking && NewGames::IsFindingOpponents());
}

void GameSetupScreen::RefreshOpen()
{
    // Looks for the screen anew, as a request may end after it was left. With another screen in
    // front there is nothing to refresh.
    GameSetupScreen* const open = UIManager::Exists() ? UIManager::Instance->TryGetCurrentScreen<GameSetupScreen>() : nullptr;
    if (open) open->RefreshInfo();
}

/// Whoever has gone on is left in peace: the lobby then just appears in the list of matches.
Task<> GameSetupScreen::CreateLobby(GameManager& manager, CreateLobbyBindingModel wish)
{
    const Visit visit;
    // Fetched before the wait, while the selector is still the current screen; turning off its
    // choice keeps a second pick from creating another lobby.
    const Ref selector = UIManager::Instance->TryGetCurrentScreen<TribeSelectorScreen>();
    selector->SetChoiceEnabled(false);
    Token banner = NetworkUtils::HoldLoader();
    const auto response = co_await NewGames::CreateLobby(manager, std::move(wish));
    banner.End();
    RefreshOpen();
    // The selector is touched again only if the player is still there.
    if (visit.IsStillGoingOn()) selector->SetChoiceEnabled(true);
    // Errors are shown even to a player who has gone on; just the change of screens below depends
    // on the visit.
    if (Dialogs::ShowIfRefused(response)) co_return;
    if (!response.Data) co_return PopupManager::ShowBackendErrorPopup(Localization::Get("misc.error.unknown"));
    if (!visit.IsStillGoingOn()) co_return;

    UIManager& screens = *UIManager::Instance;
    // Takes the finished steps off the stack, along with a list that was opened before, so that
    // going back from the new list does not lead into them.
    for (const Screens done : {Screens::MultiplayerScreen, Screens::TribeSelector, Screens::GameSetup})
        screens.RemoveScreenFromStack(done);
    screens.ShowScreen(Screens::MultiplayerScreen);
    LobbyPopup::Open(*response.Data);
}

void GameSetupScreen::OnFindMatchClicked()
{
    FinishEditing();
    FindMatch(*GameManager::Instance(), SetupRequests::Search(GameManager::PreliminaryGameSettings()));
}

// The wish is taken by value, so it lives in the coroutine and outlasts the caller.
Task<> GameSetupScreen::FindMatch(GameManager& manager, SubmitMatchmakingBindingModel wish)
{
    const Visit visit;
    const auto searching = NewGames::FindOpponents(manager, std::move(wish));
    // Once after the request is made and once after the answer, so that the button follows
    // IsFindingOpponents both times.
    RefreshOpen();
    Token banner = NetworkUtils::HoldLoader();
    const auto response = co_await searching;
    banner.End();
    RefreshOpen();
    if (Dialogs::ShowIfRefused(response))
        Log::Error("Backend Error {0}", response.ErrorMessage.value_or(""));
    else if (visit.IsStillGoingOn())
        UIManager::Instance->OnBack();
}
