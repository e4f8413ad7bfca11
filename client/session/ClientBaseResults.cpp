/*
 * Uploads the score of a match and carries out resignations. UploadHighscore sends a weekly
 * challenge through SendAttempt and any other score through SendHighscore and SendScore, then
 * turns the outcome into a ScoreFate, which picks the banner and decides whether a retry is
 * offered. The sending coroutines own copies of the match data, since the session may be gone
 * before the answer comes. After a wait, the reference to the pump tells whether the members may
 * still be touched.
 */
#include "backend/client/BackendAdapter.h"
#include "client/competitive/weekly/WeeklyChallengeAnalytics.h"
#include "client/competitive/weekly/WeeklyChallengeModel.h"
#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/storage/VersioningInfoHolder.h"
#include "client/online/signin/LoginManager.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/Localization.h"
#include "logic/match/ResignCommand.h"
#include "logic/model/GameState.h"
#include "logic/model/bytes/Serialization.h"
#include "stage/core/Waits.h"

// What the server hears of the end of a match: a score, or that the player gives up.

namespace {

/// Also when the player has resigned before, and it is still shown.
bool IsAttemptOver(const GameState& state)
{
    const bool hasResigned = !state.CommandStack.empty() && state.CommandStack.back()->GetCommandType() == CommandType::Resign;
    return hasResigned || state.CurrentState == GameState::State::Ended;
}

/// The server plays an attempt again, so a resignation has to come in the player's own turn, like any other command.
bool CanResignAttempt(const GameState& state)
{
    // At rest means that no command is queued and no action is left on the stack.
    const bool isAtRest = !state.HasQueuedCommands() && state.ActionStack.empty();
    // An attempt that is over also gives true. That ends the wait in ResignCurrentGameAsync, which
    // then returns without a command.
    return IsAttemptOver(state) || (isAtRest && state.CurrentPlayer() == ClientBase::LOCAL_PLAYER_ID);
}

void ShowUploadFailedBanner()
{
    NetworkUtils::ShowLoaderError(Localization::Get("highscore.uploading.failed"), NetworkUtils::RESULT_DURATION);
}

bool IsOfAnotherWeek(const Guid& attempt, const WeeklyChallengeViewModel& week)
{
    const auto isIt = [&](const WeeklyChallengeEntryViewModel& entry) { return entry.QuennoriaGameDataId == attempt; };
    // Without personal data or a list of entries nothing can be told, and the answer is false.
    return week.HasPersonalData && week.WeeklyChallengeEntryViewModels &&
           std::ranges::none_of(*week.WeeklyChallengeEntryViewModels, isIt);
}

// Waiting leaves the score open for another try. The other three are decisions, after which
// UploadHighscore marks the score as uploaded.
enum class ScoreFate { Waiting, Listed, TooLate, Refused };

/// It belongs to no session: the day's attempt is not lost when the player goes on to another match. Its file goes once the server
/// has decided on it.
Task<ScoreFate> SendAttempt(GameManager& manager, UploadWeeklyChallengeGameBindingModel attempt)
{
    if (!manager.backend) co_return ScoreFate::Waiting;
    if (!manager.backend->IsAuthenticated()) co_await GameManager::GetLoginManager().LoginAsync(true, false);
    // Taken before the request, so that the model gets the time of asking and not that of the
    // answer.
    const DateTime asked = Clock::ServerNow();
    const auto response = co_await manager.backend->UploadWeeklyChallengeHighscoresHttp(attempt);
    // InvalidUserCommand is a decision of the server and lets the file go. Other failures keep the
    // file and return Waiting.
    const bool isRefused = response.ErrorCode == ErrorCode::InvalidUserCommand;
    if (!response.Success && !isRefused) co_return ScoreFate::Waiting;
    ClientBase::DeleteWeeklyChallengeGame(attempt.GameId, false);
    if (isRefused) {
        Dialogs::ShowIfRefused(response);
        co_return ScoreFate::Refused;
    }
    // A success without week data still counts as listed; there is nothing to compare the attempt
    // with.
    if (!response.Data) co_return ScoreFate::Listed;
    GameManager::GetWeeklyChallengeModel().SetCurrentWeekDataFromHighscore(*response.Data, asked);
    co_return IsOfAnotherWeek(attempt.GameId, *response.Data) ? ScoreFate::TooLate : ScoreFate::Listed;
}

Task<ScoreFate> SendAttempt(const ClientBase& session)
{
    // This overload is no coroutine: it has serialized both states by the time it returns its
    // task, which therefore keeps no reference to the session. Each state is written in its own
    // version.
    const GameState &initial = *session.InitialGameState(), &current = *session.GetGameState();
    return SendAttempt(*GameManager::Instance(),
                       {.GameId = session.CurrentGameId(),
                        .InitialGameStateData = SerializationHelpers::ToByteArray(initial, initial.Version),
                        .CurrentGameStateData = SerializationHelpers::ToByteArray(current, current.Version),
                        .Seed = current.Seed});
}

/// Nor does a highscore belong to one.
Task<bool> SendScore(GameManager& manager, UploadHighscoresBindingModel entry)
{
    // Reads the backend without a check; SendHighscore has made sure that there is one.
    if (!manager.backend->IsAuthenticated()) co_await GameManager::GetLoginManager().LoginAsync(true, false);
    const auto response = co_await manager.backend->UploadHighscoresHttp(entry);
    if (response.Success)
        BackendEvents::OnHighscoreListed.Raise();
    else
        Log::Error("Failed to upload highscroe, reason: {0}", response.ErrorMessage.value_or(""));
    co_return response.Success;
}

} // namespace

bool ClientBase::ShouldUploadHighScore() const
{
    // The two flags allow one upload at a time, and none after the server has decided.
    return clientType == ClientType::Local && currentGameState && !isUploadingHighscore && !hasUploadedHighScore &&
           GameModeUtils::HighscoreEnabled(currentGameState->Settings.baseGameMode);
}

Task<> ClientBase::UploadHighscore()
{
    // Without consent no flag is set, so a later call can still upload.
    if (!ShouldUploadHighScore() || !SettingsUtils::HasServerConsent.Get()) co_return;
    Log::Verbose("Uploading highscore...");
    // Set before the first wait, so that a second call meanwhile is turned away by
    // ShouldUploadHighScore.
    isUploadingHighscore = true;
    VersioningInfoHolder& versions = GameManager::GetVersioningInfoHolder();
    const bool isAttempt = currentGameState->IsWeeklyChallenge();
    if (std::string message; !(isAttempt ? versions.IsWeeklyChallengeEnabled(&message) : versions.IsHighscoreEnabled(&message))) {
        // The check may leave its message empty; then a general text for this kind of score is
        // shown.
        if (message.empty()) message = Localization::Get(isAttempt ? "versioning.weeklychallenge" : "versioning.highscores");
        ShowUploadFailedBanner();
        co_return PopupManager::ShowErrorPopup(message); // and it stays "uploading": there is no point in another try
    }

    // Looked at again after the wait: when it is empty, the flags of this session are left alone.
    const Ref pump = *actionManager;
    Token banner = NetworkUtils::HoldLoader("highscore.uploading");
    // Starts as Waiting, so an exception or a failed send leads to the retry without a branch of
    // its own.
    ScoreFate fate = ScoreFate::Waiting;
    try {
        if (isAttempt) {
            const Task<ScoreFate> sending = SendAttempt(*this);
            fate = co_await sending;
        } else {
            const bool isListed = co_await SendHighscore();
            if (isListed) fate = ScoreFate::Listed;
        }
    } catch (const std::exception& error) {
        Log::Error("Failed to upload highscroe, reason: {0}", error);
    }
    // Ended by hand, so that the progress banner is gone before the result is shown.
    banner.End();
    if (pump) {
        isUploadingHighscore = false;
        // Refused counts as uploaded too: sending the same attempt again is not offered.
        hasUploadedHighScore = fate != ScoreFate::Waiting;
    }
    // The result banner also appears when the player has left the match. A retry needs the
    // session, so without it a score that still waits gets only the failure banner.
    if (fate == ScoreFate::Listed || fate == ScoreFate::TooLate)
        NetworkUtils::ShowLoader(
            Localization::Get(fate == ScoreFate::Listed ? "highscore.uploading.successful" : "weeklychallenge.toolate"), 0,
            NetworkUtils::RESULT_DURATION);
    else if (pump && fate == ScoreFate::Waiting)
        ShowRetryUploadHighscorePopup();
    else
        ShowUploadFailedBanner();
}

/// Takes all that it needs before its first wait: the player may leave meanwhile.
Task<bool> ClientBase::SendHighscore()
{
    BackendAdapter* const server = GameManager::Instance()->backend;
    // False becomes Waiting in UploadHighscore, which then offers the retry.
    if (!server) co_return false;
    const Bytes initial = SerializationHelpers::ToByteArray(*initialGameState, initialGameState->Version);
    const Bytes current = SerializationHelpers::ToByteArray(*currentGameState, currentGameState->Version);
    const Task<bool> sending = SendScore(*GameManager::Instance(), {initial, current});
    co_return co_await sending;
}

void ClientBase::ShowRetryUploadHighscorePopup()
{
    using States = PopupButtonData::States;
    ShowUploadFailedBanner();
    // The popup can stay open longer than the session lives, hence the check on pressing. The
    // retry runs through ShouldUploadHighScore again, which isUploadingHighscore no longer blocks
    // by then.
    const std::function<void()> retry = [session = Ref(this)] {
        if (session) session->UploadHighscore();
    };
    PopupManager::GetBasicPopup(
        {Localization::Get("highscore.error.title"),
         Localization::Get(currentGameState->IsWeeklyChallenge() ? "weeklychallenge.notsent" : "highscore.error"),
         {{"buttons.back"}, {"buttons.ok", States::Selected, retry}}})
        .Show();
}

Task<std::optional<ServerResponse<ResponseViewModel>>> ClientBase::ResignCurrentGameAsync()
{
    // An online match is resigned at the server; the rest of the method deals with a weekly
    // challenge in this session.
    if (clientType == ClientType::Remote && !IsDebugSession()) {
        const Token banner = NetworkUtils::HoldLoader();
        auto resigning = SendResignation();
        co_return co_await resigning;
    }
    // No value means that there was nothing to resign here, as in a replay or an ordinary local
    // match.
    if (IsReplay() || !currentGameState || !currentGameState->IsWeeklyChallenge()) co_return std::nullopt;
    ServerResponse<ResponseViewModel> response{ResponseViewModel()};
    // Tested before the state in each round of the wait, because leaving the match during a frame
    // would make currentGameState unusable.
    const Ref pump = *actionManager;
    while (pump && !CanResignAttempt(*currentGameState)) co_await NextFrame();
    // Either the session has gone or the attempt ended while waiting; in both cases no
    // ResignCommand is given.
    if (!pump || IsAttemptOver(*currentGameState)) co_return response;
    std::string error;
    // The resignation runs through the pump like any other command, and its error text goes into
    // the response.
    response.Success = actionManager->ExecuteCommand(std::make_shared<ResignCommand>(LOCAL_PLAYER_ID, LOCAL_PLAYER_ID), error);
    if (!response.Success) response.ErrorMessage = error;
    if (response.Success) WeeklyChallengeAnalytics::Send(WeeklyChallengeAnalytics::WcEvent::Resigned);
    co_return response;
}
