// What the button of the setup leads to: a match, the choice of a tribe and then a lobby, the seats at this device, or a search.
#include "backend/client/BackendAdapter.h"
#include "base/Log.h"
#include "client/core/app/GameManager.h"
#include "client/core/storage/VersioningInfoHolder.h"
#include "client/input/InputManager.h"
#include "client/menus/setup/GameSetupScreen.h"
#include "client/menus/setup/SetupRequests.h"
#include "client/menus/start/MatchCreation.h"
#include "client/menus/start/ServerNotices.h"
#include "client/menus/tribes/TribeSelectorScreen.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/screens/UIInputBlocker.h"
#include "client/ui/screens/UIManager.h"
#include "logic/model/GameSettings.h"

namespace {

/// Under the banner. Gives why it failed, whichever way that was; nothing when it did not.
template<class Answer, class Model>
Task<std::optional<std::string>> AskServer(PendingResponse<Answer> (BackendAdapter::*ask)(Model), Model model)
{
    BackendAdapter* const backend = GameManager::Instance()->backend;
    if (!backend) co_return Localization::Get("gamesettings.online.noserver");
    NetworkUtils::ShowLoader();
    const Token banner([] { NetworkUtils::HideLoader(); });
    try {
        const ServerResponse<Answer> response = co_await (backend->*ask)(std::move(model));
        if (response.Success && response.Data) co_return std::nullopt;
        co_return response.ErrorMessage.value_or(Localization::Get("misc.error.unknown"));
    } catch (const std::exception& error) {
        co_return error.what();
    }
}

} // namespace

void GameSetupScreen::OnStartGameClicked()
{
    FinishEditing();
    CreateMatchBehindCurtain(&GameManager::CreateSinglePlayerGame);
}

void GameSetupScreen::OnContinueClicked()
{
    Log::Verbose("Continue Clicked");
    FinishEditing();
    UIManager& screens = *UIManager::Instance;
    if (GameManager::PreliminaryGameSettings().gameType != GameType::Multiplayer) {
        screens.ShowScreen(Screens::PlayerPicker);
        return;
    }
    if (!GameManager::CanCreateMultiplayerGame())
        return Log::Verbose("Can't create multiplayer game as requirements are not met.");
    if (std::string message; !GameManager::GetVersioningInfoHolder().IsNewMultiplayerEnabled(&message))
        return ServerNotices::Show("versioning.newmultiplayer.title", message, "versioning.newmultiplayer");

    auto& selector = dynamic_cast<TribeSelectorScreen&>(*screens.ShowScreen(Screens::TribeSelector));
    selector.SetGameOwnerId(AccountManager::PlayerAccountId());
    selector.onTribePicked = [this](TribeData::Type tribe, SkinType skin, TribeData::Type,
                                    std::optional<std::vector<TribeData::Type>> disabledTribes) {
        CreateLobby(tribe, skin, disabledTribes.value_or(std::vector<TribeData::Type>()));
    };
}

Task<> GameSetupScreen::CreateLobby(TribeData::Type tribe, SkinType skin, std::vector<TribeData::Type> disabledTribes)
{
    CreateLobbyBindingModel model = SetupRequests::Lobby(GameManager::PreliminaryGameSettings(), tribe, skin, disabledTribes);
    Token pointerBlock = UIInputBlocker::Block(), keyBlock = InputManager::Block(InputType::Input | InputType::UI);
    const std::optional<std::string> failure = co_await AskServer(&BackendAdapter::CreateLobby, std::move(model));
    pointerBlock.End();
    keyBlock.End();
    if (failure) {
        PopupManager::ShowBackendErrorPopup(*failure);
        co_return;
    }
    UIManager& screens = *UIManager::Instance;
    for (const Screens done : {Screens::MultiplayerScreen, Screens::TribeSelector, Screens::GameSetup})
        screens.RemoveScreenFromStack(done);
    screens.ShowScreen(screens.GetScreen(Screens::MultiplayerScreen) ? Screens::MultiplayerScreen : Screens::StartScreen);
}

Task<> GameSetupScreen::FindMatch()
{
    FinishEditing();
    SubmitMatchmakingBindingModel model = SetupRequests::Search(GameManager::PreliminaryGameSettings());
    isSearching = true;
    RefreshInfo();
    const std::optional<std::string> failure = co_await AskServer(&BackendAdapter::SubmitMatchmakingRequest, std::move(model));
    isSearching = false;
    if (Showing()) RefreshInfo();
    if (failure) {
        Log::Error("Backend Error {0}", *failure);
        PopupManager::ShowBackendErrorPopup(*failure);
    } else if (Showing())
        UIManager::Instance->OnBack();
}
