// The level comes, the match begins when both it and the session are ready, and the level goes again.

#include "client/core/GameManager.h"

#include "backend/client/BackendAdapter.h"
#include "base/Attempt.h"
#include "base/Log.h"
#include "client/assets/LevelManager.h"
#include "client/assets/backdrops/StartSceneBg.h"
#include "client/core/events/GameEvents.h"
#include "client/core/events/ResourceEvents.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/core/storage/CacheManager.h"
#include "client/diagnostics/console/DebugConsole.h"
#include "client/diagnostics/console/DebugUtils.h"
#include "client/input/InputManager.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/InputSystemCursorOverride.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/icons/WorldIconContainer.h"
#include "client/menus/result/ResultScreen.h"
#include "client/online/records/ScoreManager.h"
#include "client/platform/analytics/AnalyticsHelpers.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/session/reactions/story/PassPlayerReaction.h"
#include "client/ui/kit/MapExtensions.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/Localization.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/score/ScoreDetails.h"
#include "stage/core/Stage.h"
#include "stage/core/Waits.h"

namespace {

// Loads the level scene, starts play once both the level and the session are ready, and takes
// everything down again on the way to the menu. OnAllAtlasesLoaded and OnClientSessionOpened both
// end in OnGameReady, which lets the later of the two through once and hands over to BeginPlaying.
// ReturnToMenu goes through LoadStartScene, GoToStartScene and UnloadLevelScene to LeaveLevel.
// isLevelLoaded and isGameReady carry the state between these steps, and the tasks
// goingToStartScene and leavingLevel keep a second request from starting the same work twice.
// MatchEnded settles results and scores before it ends the session.
constexpr float LIFT_SECONDS = 1; // of the curtain

// GiveUpLevel destroys the map and the LeaveLevel that follows tries again, so finding no map is a
// normal case here.
void DestroyMap()
{
    if (MapRenderer* const map = MapRenderer::Current()) map->object.Destroy();
}

/// Where the menu opens after that match.
std::optional<UIDeepLinkData> WayBackFrom(const ClientBase& session)
{
    // Asked before the game type, so the replay of a single-player match also leads back to the
    // replays.
    if (session.IsReplay()) return UIDeepLinkData{Screens::ReplaysScreen};
    const GameState* const state = session.GetGameState();
    // A session without a state counts as played alone, and so does a weekly challenge whatever
    // its game type. Alone means no deep link.
    const bool isAlone = !state || state->Settings.gameType == GameType::SinglePlayer || state->IsWeeklyChallenge();
    return isAlone ? std::nullopt : std::optional(UIDeepLinkData{Screens::MultiplayerScreen});
}

} // namespace

void GameManager::OnSceneLoaded(const std::string& scene)
{
    Log::Info("Finished loading scene: {0}", scene);
    AnalyticsManager::SetCrashMetaData("loaded_scene", scene);
    AnalyticsManager::SetCrashMetaData("loaded_scene_frame", Frame::Number());
    if (scene == START_SCENE) {
        // LeaveLevel has disabled all input on the way here, and the menu would not react without
        // this.
        InputManager::EnableAllInput();
        // Leaving has stopped the curtain wherever it was.
        if (UIBlackFader::IsShowing() && !isLoadingGame) UIBlackFader::FadeOut(LIFT_SECONDS / 2);
    } else if (scene == LEVEL_SCENE) {
        // LoadLevel has disabled all input. It is enabled first and then blocked again if the
        // loading screen still covers the level.
        InputManager::EnableAllInput();
        InputManager::ResetInputBlocker();
        InputManager::BlockInputIfShowingLoadingScreen();
    }
}

// ---- Coming

void GameManager::LoadLevel()
{
    Log::Info("{0} Loading level...", LOG_PREFIX);
    Template::Get(std::string("scenes/") + LEVEL_SCENE); // a damaged one throws while somebody can still tell the player
    // Cleared before the scene opens: a session that becomes ready during loading is turned away
    // by OnGameReady, and the new match gets its own single pass through it.
    isLevelLoaded = isGameReady = false;
    // Snapping is off in a replay and on otherwise, also while there is no client yet.
    QuennoriaInput::Omnicursor().EnableTileSnapping = !client || !client->IsReplay();
    PopupManager::RemoveAllPopups();
    InputManager::DisableAllInput();
    Stage::Open(LEVEL_SCENE);
}

// Does not return to the caller with an error: when the atlases fail to load, the level is given
// up. GiveUpLevel is started without being awaited, as C++ allows no co_await inside a catch
// block.
Task<> GameManager::OnLevelLoaded()
{
    Log::Info("{0} Level loaded", LOG_PREFIX);
    DebugUtils::UpdateGameUIVisiblity();
    try {
        co_await LevelManager::PreloadAtlases();
    } catch (const std::exception& error) {
        Log::Error("{0} {1}", LOG_PREFIX, error);
        GiveUpLevel();
        co_return;
    }
    OnAllAtlasesLoaded();
}

void GameManager::OnAllAtlasesLoaded()
{
    // Must be set before OnGameReady, which returns at once while the level does not count as
    // loaded.
    isLevelLoaded = true;
    SetLoadingGame(false);
    OnGameReady();
}

// Covers the session that opens after its level has loaded. If it opens earlier, OnGameReady
// returns and OnAllAtlasesLoaded calls it again.
void GameManager::OnClientSessionOpened()
{
    Log::Verbose("{0} Session opened", LOG_PREFIX);
    OnGameReady();
}

// The exchange stands last in the condition, so isGameReady is set only when everything else
// holds. If the level is loaded but the client is not ready, the call returns and the flag stays
// false; the call after the session opens passes and sets it; a third one returns.
void GameManager::OnGameReady()
{
    // An online session opens while another one's level may show.
    if (!isLevelLoaded || !client || !client->IsReady() || std::exchange(isGameReady, true)) return;
    const GameState::State phase = client->GetGameState()->CurrentState;
    Log::Info("{0} Game is ready, in state {1} let's go!", LOG_PREFIX, phase);
    DebugConsole::Hide();
    // Drawing and placing the camera count as one step: if either throws, the level is given up
    // before any listener hears of the map.
    const bool isDrawn = Attempt([] {
        MapRenderer::Current()->RenderMap();
        // Also in a replay whose camera does not follow the moves
        CameraController::Instance()->Lead(MapExtensions::ToPosition(LocalPlayer()->startTile), 0);
    });
    if (!isDrawn) {
        GiveUpLevel();
        return;
    }
    const auto guard = [](const auto& call) { Journal::Guard(call); }; // no listener keeps the curtain down
    GameEvents::OnMapLoaded.RaiseThrough(guard);
    // Relies on the order of the enum: Started and whatever follows it count as resumed. A replay
    // does so in any state.
    const bool isResumed = phase >= GameState::State::Started || client->IsReplay();
    Log::Verbose(isResumed ? "{0} Game is resumed" : "{0} Game is started", LOG_PREFIX);
    if (isResumed) GameEvents::OnMatchResumed.RaiseThrough(guard);
    ResourceEvents::OnRefreshWallets.RaiseThrough(guard, LocalPlayer()->Id);
    InputSystemCursorOverride::Hide();
    SubscribeToGameParticipantStatuses(true);
    // The task is kept so that LeaveLevel can stop it while it still waits for the curtain.
    beginning = BeginPlaying();
}

// Has three endings. Pass and play shows the overlay for the current player and leaves the action
// manager as it is, a replay is left to its own controls, and any other match has its action
// manager resumed.
Task<> GameManager::BeginPlaying()
{
    if (client->clientType == ClientBase::ClientType::PassAndPlay) {
        if (UIBlackFader::IsShowing()) UIBlackFader::FadeOut(LIFT_SECONDS);
        const GameState& state = *client->GetGameState();
        PassPlayerReaction::ShowOverlay(state.GetPlayer(state.CurrentPlayer()), true);
        co_return;
    }
    if (UIBlackFader::IsShowing()) {
        UIBlackFader::FadeOut(LIFT_SECONDS);
        // A last seen command of 0 resumes the match while the curtain is still rising; any other
        // value waits the full second first.
        if (client->GetLastSeenCommand() != 0)
            co_await Delay(LIFT_SECONDS); // nothing that is new to the player happens behind it
    }
    if (client->IsReplay()) co_return; // its strip says when it plays
    // isLevelLoaded is read here, after the delay, because the level may have been left in the
    // meantime.
    if (ClientActionManager* const pump = isLevelLoaded ? client->ActionManager() : nullptr) pump->Resume();
}

// Loading is marked as over before the start scene comes, because OnSceneLoaded lifts the curtain
// there only when no game is loading. The popup is shown last, since LeaveLevel removes all popups
// on the way.
Task<> GameManager::GiveUpLevel()
{
    DestroyMap();
    if (client) client->Reset(); // nothing has happened in it, so its save stays as it is
    SetLoadingGame(false);
    co_await LoadStartScene();
    PopupManager::ShowErrorPopup(Localization::Get("misc.errorloadinggame"));
}

// ---- Going

void GameManager::ReturnToMenu()
{
    AnalyticsManager::SetCrashMetaData("return_to_menu_frame", Frame::Number());
    Log::Info("Returning to menu {0}", Frame::Number());
    // LeaveLevel clears isLevelLoaded as its first step, so a second request during the way out
    // ends here.
    if (!instance || !instance->isLevelLoaded) {
        Log::Warning("Failed to return to menu, because we're not in game scene");
        return;
    }
    // Must happen before LoadStartScene, as leaving may reset the client that WayBackFrom reads. A
    // deep link that is already queued has precedence.
    if (!UIManager::HasQueuedDeeplink() && Client()) UIManager::SetQueuedDeeplink(WayBackFrom(*Client()));
    LoadStartScene();
    StartSceneBg::SetBright(true);
}

// While a change to the start scene is running, further callers get that same task and wait for
// the same end. A new one begins only after it is done.
Task<> GameManager::LoadStartScene()
{
    if (instance->goingToStartScene.IsDone()) instance->goingToStartScene = instance->GoToStartScene();
    return instance->goingToStartScene;
}

// The level is taken down completely before the start scene opens. The extra frame means that
// whoever awaits this continues one frame after the opening.
Task<> GameManager::GoToStartScene()
{
    co_await UnloadLevelScene();
    Log::Spam("Loading scene...");
    Stage::Open(START_SCENE);
    co_await NextFrame();
}

// Shares a running departure in the same way, so the steps of LeaveLevel do not overlap with
// themselves.
Task<> GameManager::UnloadLevelScene()
{
    if (instance->leavingLevel.IsDone()) instance->leavingLevel = instance->LeaveLevel();
    return instance->leavingLevel;
}

// Whatever one step throws, the next one is taken. A match whose rules have stumbled is still left in peace.
Task<> GameManager::LeaveLevel()
{
    // Comes first, so that during the frames below OnGameReady and ReturnToMenu already refuse to
    // act.
    isLevelLoaded = false;
    // A BeginPlaying that still waits for the curtain would otherwise resume the action manager of
    // a match that is being left.
    beginning.Stop();
    // Sent while the client is still connected to its match, because the request carries the
    // current game id.
    SubscribeToGameParticipantStatuses(false);
    CancelDelay();
    Attempt([this] {
        // A simulation that spreads over frames looks for the abort after each frame it waits, and
        // the two frames below give it time to end.
        if (client && client->ActionManager()) client->ActionManager()->AbortExecution();
    });
    Journal::Guard(&WorldIconContainer::CancelDelays);
    Journal::Guard(&StopAllTweens);
    Journal::Guard(&InputManager::DisableAllInput);

    Log::Spam("Waiting one frame... {0} ({1})", object.name, object.IsActive());
    co_await NextFrame();
    Log::Spam("Waiting another frame...");
    co_await NextFrame();

    Log::Spam("Disconnecting client...");
    // Having no client counts as disconnected. The reset below is for a replay or for a client
    // whose disconnecting threw; another match is only disconnected.
    const bool isDisconnected = !client || Attempt([this] { client->Disconnect(); });
    if (client && (!isDisconnected || client->IsReplay())) Journal::Guard([this] { client->Reset(); });
    Log::Spam("Destroying map...");
    Journal::Guard(&DestroyMap);
    Log::Spam("Removing popups...");
    Journal::Guard(&PopupManager::RemoveAllPopups);
    Log::Spam("Killing tweens...");
    // Done a second time, because the frames and steps since the first may have started new delays
    // and tweens.
    Journal::Guard(&WorldIconContainer::CancelDelays);
    Journal::Guard(&StopAllTweens);
}

// ---- The end of the match

static void UpdateFinishedSingleplayerGamesCount()
{
    const BackendAdapter* const backend = GameManager::Instance()->backend;
    const bool isSignedIn = backend && backend->IsAuthenticated() && backend->ClientUserData->User;
    // Counted on the device whether or not anybody is signed in, so 7 becomes 8 offline too. The
    // account's own number is brought in only when user data is there.
    CacheManager::CacheNumSinglePlayerGames(CacheManager::GetCachedNumSingleplayerGames() + 1);
    if (isSignedIn) ScoreManager::SyncNumSingleplayerGames(backend->ClientUserData->User->NumGames);
}

static void UpdatePersonalBests(const GameState& state, bool hasWon, const ScoreDetails& scoreDetails)
{
    const PlayerState& player = *GameManager::LocalPlayer();
    // A negative value is stored as 0. Cast directly, -3 would become 4294967293 and stand as a
    // record.
    const auto record = [](int32_t value) { return static_cast<uint32_t>(std::max(value, 0)); };
    // Perfection records the score and Domination the rating; other modes leave the personal bests
    // alone.
    if (state.Settings.baseGameMode == GameMode::Perfection)
        ScoreManager::SetTribeScore(player.tribe, record(scoreDetails.TotalScoreIncludingBonus()), false);
    else if (state.Settings.baseGameMode == GameMode::Domination)
        ScoreManager::SetTribeRating(player.tribe, record(PlayerExtensions::GetRating(player, state, hasWon).averageRating),
                                     false);
}

void GameManager::SendEndGameEvents()
{
    if (GetGameState()->Settings.gameType == GameType::SinglePlayer) UpdateFinishedSingleplayerGamesCount();
    AnalyticsHelpers::SendGameFinishEvent(*GetGameState(), *LocalPlayer());
    // Won means first in the ranking here, independently of the hasWon that MatchEnded receives.
    Log::Learn(GetGameState()->GetPlayersSortedByRank().front() == LocalPlayer() ? "extra: won" : "extra: lost");
    Log::Learn("episode_end");
}

// A replay shows the result screen again but sends no events and changes no personal bests, so
// that watching a match does not count it twice.
void GameManager::MatchEnded(bool hasWon, const ScoreDetails& scoreDetails, uint8_t winnerId)
{
    ClientBase& session = *Client();
    GameState& state = *session.GetGameState();
    if (!session.IsReplay()) SendEndGameEvents();
    // From here on IsBotToMove answers false for this match.
    if (state.Settings.gameType == GameType::SinglePlayer) state.CurrentState = GameState::State::Ended;
    ResultScreen::Show(hasWon, scoreDetails, winnerId);
    if (!session.IsReplay()) UpdatePersonalBests(state, hasWon, scoreDetails);
    // Without a stored consent key the result screen asks and nothing is uploaded here. With one,
    // the upload still needs a player who can be authenticated.
    if (session.ShouldUploadHighScore() && !SettingsUtils::HasServerConsentKey())
        ResultScreen::AskToGoOnline();
    else if (session.ShouldUploadHighScore() && CanBeAuthenticated())
        session.UploadHighscore(); // only with the player's consent
    // Follows the steps above because they still read the session and its state.
    session.EndSession();
    CacheManager::WriteMissingRecords(); // on a full disk the match's own file has just made room
}
