#include "backend/client/BackendAdapter.h"
#include "client/competitive/weekly/WeeklyChallengeAnalytics.h"
#include "client/competitive/weekly/WeeklyChallengeModel.h"
#include "client/core/app/GameManager.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/storage/VersioningInfoHolder.h"
#include "client/online/signin/LoginManager.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/Localization.h"
#include "logic/match/ResignCommand.h"
#include "logic/model/GameState.h"
#include "logic/model/bytes/Serialization.h"

// What the server hears of the end of a match: a score, or that the player gives up.

namespace {

void ShowUploadFailedBanner()
{
    NetworkUtils::ShowLoaderError(Localization::Get("highscore.uploading.failed"), NetworkUtils::RESULT_DURATION);
}

/// It belongs to no session: the day's attempt is not lost when the player goes on to another match.
Task<bool> SendAttempt(GameManager& manager, UploadWeeklyChallengeGameBindingModel entry)
{
    if (!manager.backend->IsAuthenticated()) co_await GameManager::GetLoginManager().LoginAsync(true, false);
    const auto response = co_await manager.backend->UploadWeeklyChallengeHighscoresHttp(entry);
    if (response.Success && response.Data) GameManager::GetWeeklyChallengeModel().SetCurrentWeekDataFromHighscore(*response.Data);
    co_return response.Success;
}

} // namespace

bool ClientBase::ShouldUploadHighScore() const
{
    return clientType == ClientType::Local && currentGameState && !isUploadingHighscore && !hasUploadedHighScore &&
           GameModeUtils::HighscoreEnabled(currentGameState->Settings.baseGameMode);
}

Task<> ClientBase::UploadHighscore()
{
    if (!ShouldUploadHighScore() || !SettingsUtils::HasServerConsent.Get()) co_return;
    Log::Verbose("Uploading highscore...");
    isUploadingHighscore = true;
    if (std::string message; !GameManager::GetVersioningInfoHolder().IsHighscoreEnabled(&message)) {
        ShowUploadFailedBanner();
        co_return PopupManager::ShowErrorPopup(message); // and it stays "uploading": there is no point in another try
    }

    const Ref pump = *actionManager;
    Token banner = NetworkUtils::HoldLoader("highscore.uploading");
    bool isUploaded = false;
    try {
        isUploaded = co_await SendHighscore();
    } catch (const std::exception& error) {
        Log::Error("Failed to upload highscroe, reason: {0}", error);
    }
    banner.End();
    if (pump) {
        isUploadingHighscore = false;
        hasUploadedHighScore = isUploaded;
    }
    if (isUploaded)
        NetworkUtils::ShowLoader(Localization::Get("highscore.uploading.successful"), 0, NetworkUtils::RESULT_DURATION);
    else
        pump ? ShowRetryUploadHighscorePopup() : ShowUploadFailedBanner(); // a match that was left cannot be sent again
}

/// Takes all that it needs before its first wait: the player may leave meanwhile.
Task<bool> ClientBase::SendHighscore()
{
    BackendAdapter* const server = GameManager::Instance()->backend;
    if (!server) co_return false;
    const Bytes initial = SerializationHelpers::ToByteArray(*initialGameState, initialGameState->Version);
    const Bytes current = SerializationHelpers::ToByteArray(*currentGameState, currentGameState->Version);
    if (currentGameState->IsWeeklyChallenge()) {
        const Task<bool> sending =
            SendAttempt(*GameManager::Instance(), {gameId, initial, current, false, currentGameState->Seed});
        co_return co_await sending;
    }
    if (!server->IsAuthenticated()) co_await GameManager::GetLoginManager().LoginAsync(true, false);
    const UploadHighscoresBindingModel entry{initial, current};
    const auto response = co_await server->UploadHighscoresHttp(entry);
    if (!response.Success) Log::Error("Failed to upload highscroe, reason: {0}", response.ErrorMessage.value_or(""));
    co_return response.Success;
}

void ClientBase::ShowRetryUploadHighscorePopup()
{
    using States = PopupButtonData::States;
    ShowUploadFailedBanner();
    const std::function<void()> retry = [session = Ref(this)] {
        if (session) session->UploadHighscore();
    };
    PopupManager::GetBasicPopup({Localization::Get("highscore.error.title"),
                                 Localization::Get("highscore.error"),
                                 {{"buttons.back"}, {"buttons.ok", States::Selected, retry}}})
        .Show();
}

Task<std::optional<ServerResponse<ResponseViewModel>>> ClientBase::ResignCurrentGameAsync()
{
    if (clientType == ClientType::Remote && !IsDebugSession()) {
        const Token banner = NetworkUtils::HoldLoader();
        auto resigning = backend->Resign({gameId});
        co_return co_await resigning;
    }
    if (IsReplay() || !currentGameState || !currentGameState->IsWeeklyChallenge()) co_return std::nullopt;
    ServerResponse<ResponseViewModel> response{ResponseViewModel()};
    std::string error;
    response.Success = actionManager->ExecuteCommand(std::make_shared<ResignCommand>(LOCAL_PLAYER_ID, LOCAL_PLAYER_ID), error);
    if (!response.Success) response.ErrorMessage = error;
    if (response.Success) WeeklyChallengeAnalytics::Send(WeeklyChallengeAnalytics::WcEvent::Resigned);
    co_return response;
}
