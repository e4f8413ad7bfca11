// What the button of the setup leads to: a match, the choice of a tribe and then a lobby, the seats at this device, or a search.
#include "base/Log.h"
#include "client/core/app/GameManager.h"
#include "client/core/storage/VersioningInfoHolder.h"
#include "client/input/InputManager.h"
#include "client/menus/setup/GameSetupScreen.h"
#include "client/menus/setup/SetupRequests.h"
#include "client/menus/start/MatchCreation.h"
#include "client/menus/start/ServerNotices.h"
#include "client/menus/tribes/TribeSelectorScreen.h"
#include "client/multiplayer/matches/popups/LobbyPopup.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/lists/LobbyManager.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/screens/UIInputBlocker.h"
#include "client/ui/screens/UIManager.h"
#include "logic/model/GameSettings.h"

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
    Token banner = NetworkUtils::HoldLoader();
    const auto response = co_await QuennoriaBackendAdapter::Instance().CreateLobby(std::move(model));
    for (Token* const held : {&banner, &pointerBlock, &keyBlock}) held->End();
    if (Dialogs::ShowIfRefused(response)) co_return;
    if (!response.Data) co_return PopupManager::ShowBackendErrorPopup(Localization::Get("misc.error.unknown"));

    GameManager::GetLobbyManager().AddOrUpdateLobby(*response.Data);
    UIManager& screens = *UIManager::Instance;
    for (const Screens done : {Screens::MultiplayerScreen, Screens::TribeSelector, Screens::GameSetup})
        screens.RemoveScreenFromStack(done);
    screens.ShowScreen(Screens::MultiplayerScreen);
    LobbyPopup::Open(*response.Data);
}

Task<> GameSetupScreen::FindMatch()
{
    FinishEditing();
    SubmitMatchmakingBindingModel model = SetupRequests::Search(GameManager::PreliminaryGameSettings());
    isSearching = true;
    RefreshInfo();
    Token banner = NetworkUtils::HoldLoader();
    const auto response = co_await QuennoriaBackendAdapter::Instance().SubmitMatchmakingRequest(std::move(model));
    banner.End();
    isSearching = false;
    if (Showing()) RefreshInfo();
    if (Dialogs::ShowIfRefused(response))
        Log::Error("Backend Error {0}", response.ErrorMessage.value_or(""));
    else if (Showing())
        UIManager::Instance->OnBack();
}
