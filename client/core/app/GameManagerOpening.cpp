// From a wish to play to the moment at which the level is asked for. GameManagerLevel.cpp goes on from there.

#include "client/core/GameManager.h"

#include "base/Log.h"
#include "client/core/events/UIEvents.h"
#include "client/input/cursor/InputSystemCursorOverride.h"
#include "client/session/Clients.h"
#include "client/session/replay/ReplaysManager.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/overlays/WayBack.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/Localization.h"
#include "logic/model/GameSettings.h"
#include "logic/model/support/ArrayExtensions.h"
#include "stage/core/Stage.h"
#include "stage/core/Waits.h"

namespace {

// One length serves the fade in, the wait after it and the fade out in Open, so LowerCurtain
// returns when the fade has had its time.
constexpr float CURTAIN_SECONDS = 0.5f;

// Returns at once when the fader already shows, so an opening may call it at several points and
// the player waits for one fade at most.
Task<> LowerCurtain()
{
    if (UIBlackFader::IsShowing()) co_return;
    UIBlackFader::FadeIn(CURTAIN_SECONDS, {}, "gamesettings.creatingworld");
    co_await Delay(CURTAIN_SECONDS);
}

// Wraps an answer that is known already, so that an opening lambda can return it where others
// return the task of a client.
Task<bool> Answer(bool answer) { co_return answer; }

// Folds the results other than Success into false. Which one it was is not passed on to Open.
Task<bool> IsSuccess(Task<CreateSessionResult> creation)
{
    const CreateSessionResult result = co_await creation;
    co_return result == CreateSessionResult::Success;
}

// Takes the id and the summary by value, because they must live in the coroutine until the session
// has answered.
Task<bool> OpenReplaySession(GameManager& game, Guid gameId, GameSummaryViewModel summary, GameType gameType)
{
    // Has to come before Client() is asked below, which must give the replay client and not the
    // one of an earlier match.
    game.SetReplayClient();
    GameManager::GetReplaysManager().SetCurrentReplaySummary(summary);
    // Armed across the wait: if the task is stopped or throws there, the client is dropped. Once
    // an answer is in, even false, Forget leaves the client in place.
    Token leaves([&game] { game.SetClient(nullptr); }); // who turns back wants no late answer
    const bool isOpen = co_await GameManager::Client()->OpenSession(gameId, gameType);
    leaves.Forget();
    co_return isOpen;
}

// Tells which scene stands, not whether a match is loaded in it. Open asks isLevelLoaded for that.
bool IsInLevel() { return Stage::Scene() == GameManager::LEVEL_SCENE; }

} // namespace

// ---- What all openings have in common

/// Gives up the match that the server keeps waiting while the player goes on elsewhere, without a curtain.
static std::function<void()> giveWay;

// Runs one opening at a time. The openSession callback is not called until an old level has been
// left, so callers may replace the client in it. True means that the level has been asked for, and
// isLoadingGame then stays set; false comes after the clean-up at the end, or at once if another
// load is running that cannot give way.
Task<bool> GameManager::Open(std::string startMessage, std::string failureMessage, OpenSession openSession, bool keepsLevel)
{
    // Giving way merely stops the older opening. It still has to run through its own failure path
    // and clear isLoadingGame, and the loop waits for that before this opening takes the flag.
    if (TryGiveWay())
        while (isLoadingGame) co_await NextFrame();
    if (isLoadingGame) co_return false;
    // Set before the waits below, so a second request made during them finds the game busy.
    SetLoadingGame(true);
    Log::Info("{0}", startMessage);

    bool hasToldWhy = false, hasTurnedBack = false, hasGivenWay = false;
    try {
        // By way of the menu: the match that shows is saved before anything is read or deleted, and a popup has a scene to stay in.
        if (IsInLevel() && !(keepsLevel && isLevelLoaded)) {
            // Skipped for a loaded level that the caller wants kept. A level scene without a
            // loaded level is left even then.
            co_await LowerCurtain();
            co_await LoadStartScene();
        }
        size_t popups = PopupManager::OpenPopups().size();
        const Subscription watches = UIEvents::OnPopupStackChanged.Add(*this, [&] {
            const size_t now = PopupManager::OpenPopups().size();
            // A growing stack counts as an explanation: from 1 to 2 popups sets the flag, from 2
            // back to 1 just updates the count that the next change is compared with.
            hasToldWhy |= now > std::exchange(popups, now);
        });
        Task<bool> opening = openSession();
        // The flag is set before Stop, so whatever runs on because of the stop already knows that
        // the player wanted it.
        const std::function<void()> turnBack = [&hasTurnedBack, opening]() mutable {
            hasTurnedBack = true;
            opening.Stop();
        };
        Token wayBack = WayBack::Offer(turnBack);
        // Under a blocking curtain giveWay stays empty, and a new request is then refused instead
        // of replacing this one.
        if (!UIBlackFader::IsBlocking())
            giveWay = [&hasGivenWay, turnBack] {
                hasGivenWay = true;
                turnBack();
            };
        // Clears giveWay on the way out of this block, also by an exception, because the function
        // refers to locals of this coroutine.
        Token waiting([] { giveWay = nullptr; });
        const bool isOpen = co_await opening;
        // Both ways out are closed before the next wait. Turning back during the curtain would
        // come too late, since the session is open and the level follows.
        waiting.End();
        wayBack.End();
        if (isOpen) {
            co_await LowerCurtain();
            LoadLevel();
            co_return true;
        }
    } catch (const std::exception& error) {
        if (!hasTurnedBack) Log::Error("{0} Opening failed with {1}", LOG_PREFIX, error);
    }

    Log::Warning("{0}", failureMessage);
    // The opening may have failed in a level scene that has no match loaded, and the player must
    // not be left there.
    if (IsInLevel() && !isLevelLoaded) co_await LoadStartScene();
    // Follows the change of scene, so that no new opening starts in the middle of it. A newer Open
    // that waits in its loop goes on after this.
    SetLoadingGame(false);
    // An opening that gave way leaves the curtain to its successor.
    if (UIBlackFader::IsShowing() && !hasGivenWay) UIBlackFader::FadeOut(CURTAIN_SECONDS);
    if (!hasToldWhy && !hasTurnedBack) PopupManager::ShowErrorPopup(Localization::Get("misc.errorloadinggame"));
    co_return false;
}

bool GameManager::TryGiveWay()
{
    // Works on a copy, because stopping the opening can set giveWay to null while the function is
    // still running.
    const std::function<void()> give = isLoadingGame ? giveWay : nullptr;
    if (give) give();
    return static_cast<bool>(give);
}

void GameManager::SetLoadingGame(bool loading)
{
    isLoadingGame = loading;
    if (loading) InputSystemCursorOverride::Hide();
}

// A link may interrupt a load that can give way, but nothing while the curtain shows.
bool GameManager::ShouldAllowDeeplinks() const { return (!isLoadingGame || giveWay) && !UIBlackFader::IsShowing(); }

// ---- Alone

bool GameManager::HasSaveGame() { return !ClientBase::GetSinglePlayerSessions().empty(); }

Task<bool> GameManager::CreateSinglePlayerGame()
{
    return Open(Format("{0} Starting new Singleplayer {1} Game...", LOG_PREFIX, PreliminaryGameSettings().baseGameMode),
                Format("{0} Failed to start singleplayer game", LOG_PREFIX), [this] {
                    SetLocalClient();
                    // Written into the settings themselves, so the choice outlasts this match.
                    if (settings->mapPreset == MapPreset::None) settings->mapPreset = MapPreset::Continents;
                    return IsSuccess(client->CreateSession(*settings, Guid::New()));
                });
}

Task<bool> GameManager::ResumeSingleplayerGame()
{
    return Open(Format("{0} Loading Singleplayer Game...", LOG_PREFIX),
                Format("{0} Failed to resume Singleplayer game: No saved game found", LOG_PREFIX), [this] {
                    SetLocalClient();
                    const std::vector<Guid> saves = ClientBase::GetSinglePlayerSessions();
                    // An empty list is answered before front() is reached, which needs at least
                    // one element.
                    return saves.empty() ? Answer(false) : client->OpenSession(saves.front(), GameType::SinglePlayer);
                });
}

// ---- The challenge of the week

bool GameManager::ExistsWeeklyChallengeGame(const Guid& gameId)
{
    return ArrayExtensions::Contains(ClientBase::GetWeeklyChallengeSessions(), gameId);
}

Task<bool> GameManager::StartNewWeeklyChallengeGame(std::vector<uint8_t> gameState, Guid gameId,
                                                    std::vector<int32_t> bestScoresPerTurn)
{
    // The lambda copies state, id and scores, since it runs after this method has returned and its
    // parameters are gone.
    return Open(Format("{0} Starting new Weekly Challenge Game...", LOG_PREFIX),
                Format("{0} Failed to start singleplayer game", LOG_PREFIX), [=, this] {
                    SetWeeklyChallengeClient();
                    client->SetBestScorePerTurn(bestScoresPerTurn);
                    return Answer(client->CreateSession(gameState, gameId) == CreateSessionResult::Success);
                });
}

Task<bool> GameManager::ResumeWeeklyChallengeGame(Guid gameId, std::vector<int32_t> bestScoresPerTurn)
{
    return Open(Format("{0} Loading Weekly Challenge Game...", LOG_PREFIX),
                Format("{0} Failed to resume Weekly Challenge game: No saved game found", LOG_PREFIX), [=, this] {
                    SetWeeklyChallengeClient();
                    client->SetBestScorePerTurn(bestScoresPerTurn);
                    return ExistsWeeklyChallengeGame(gameId) ? client->OpenSession(gameId, GameType::WeeklyChallenge)
                                                             : Answer(false);
                });
}

// ---- With others at this device

Task<bool> GameManager::CreateHotseatGame()
{
    return Open(Format("{0} Starting new Hotseat {1} Game...", LOG_PREFIX, PreliminaryGameSettings().baseGameMode),
                Format("{0} Failed to create Hotseat game", LOG_PREFIX), [this] {
                    SetHotseatClient();
                    return IsSuccess(client->CreateSession(*settings, Guid::New()));
                });
}

Task<bool> GameManager::ResumeHotseatGame(Guid gameId)
{
    return Open(Format("{0} Loading Hotseat Game...", LOG_PREFIX),
                Format("{0} Failed to resume Hotseat game: {1}", LOG_PREFIX, gameId), [=, this] {
                    SetHotseatClient();
                    return client->OpenSession(gameId, GameType::PassAndPlay);
                });
}

// ---- Online

Task<bool> GameManager::OpenMultiplayerGame(Guid gameId)
{
    // The match that shows goes on until the server has handed over the other one.
    const bool isAnother = client && client->CurrentGameId() != gameId;
    // With match A on the screen and B asked for, isAnother is true and A stays until B is open.
    // Asking for A again, or having no client, gives false, and a standing level is left first.
    return Open(
        Format("{0} Opening multiplayer game...", LOG_PREFIX),
        Format("{0} Failed to open Multiplayer game: {1}", LOG_PREFIX, gameId), [=, this] { return OpenRemoteSession(gameId); },
        isAnother);
}

// The new session stays in a local until it is open, so a refusal leaves the current client and
// its match untouched.
Task<bool> GameManager::OpenRemoteSession(Guid gameId)
{
    const auto session = std::make_shared<RemoteClient>(RequireBackend());
    const bool isOpen = co_await session->OpenSession(gameId, GameType::Multiplayer);
    if (!isOpen) co_return false;
    co_await LowerCurtain();
    // If a walk to the start scene is under way, waiting for it is enough; unloading the level as
    // well would do the work twice.
    if (!goingToStartScene.IsDone())
        co_await goingToStartScene; // the player has left meanwhile
    else if (IsInLevel()) {
        UIManager::SetQueuedDeeplink({}); // it led back from the match that goes
        co_await UnloadLevelScene();
    }
    // Comes last, so the old level is unloaded while its own client is still set.
    SetRemoteClient(session);
    co_return true;
}

Task<bool> GameManager::OpenReplay(Guid gameId, const GameSummaryViewModel& summary, GameType gameType)
{
    return Open(Format("{0} Opening replay...", LOG_PREFIX), Format("{0} Failed to open replay: {1}", LOG_PREFIX, gameId),
                [=, this] { return OpenReplaySession(*this, gameId, summary, gameType); });
}

// Within an opening the exception ends in the catch of Open, which logs it and goes on to the
// failure path.
BackendAdapter& GameManager::RequireBackend() const
{
    if (!backend) throw std::runtime_error("There is no server to ask");
    return *backend;
}

// ---- The session

void GameManager::SetClient(std::shared_ptr<ClientBase> session) { client = std::move(session); }

void GameManager::SetLocalClient()
{
    PreliminaryGameSettings().gameType = GameType::SinglePlayer;
    SetClient(std::make_shared<LocalClient>());
}

void GameManager::SetWeeklyChallengeClient()
{
    PreliminaryGameSettings().gameType = GameType::WeeklyChallenge;
    SetClient(std::make_shared<LocalClient>());
}

void GameManager::SetHotseatClient()
{
    PreliminaryGameSettings().gameType = GameType::PassAndPlay;
    SetClient(std::make_shared<HotseatClient>());
}

// Competitive survives; a type left from before, such as SinglePlayer, becomes Multiplayer.
void GameManager::SetOnlineGameType()
{
    GameType& type = PreliminaryGameSettings().gameType;
    if (type != GameType::Competitive) type = GameType::Multiplayer;
}

void GameManager::SetRemoteClient(std::shared_ptr<ClientBase> opened)
{
    SetOnlineGameType();
    SetClient(std::move(opened));
}

// The game type is set even when a replay client is kept. If there is no backend, the exception
// comes before SetClient and the old client remains.
void GameManager::SetReplayClient()
{
    SetOnlineGameType();
    if (client && client->IsReplay()) return;
    Log::Verbose("{0} Setting up replay client...", LOG_PREFIX);
    SetClient(std::make_shared<ReplayClient>(RequireBackend()));
}
