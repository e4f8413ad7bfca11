// Its life from the boot to the end of the run, what it hands out, and the delayed calls.

#include "client/core/GameManager.h"

#include "backend/client/ServerResponseHelpers.h"
#include "base/Attempt.h"
#include "base/Clock.h"
#include "client/assets/QuennoriaDataHolder.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/assets/audio/AudioManager.h"
#include "client/assets/backdrops/RaruRudaManager.h"
#include "client/competitive/ladder/LadderManager.h"
#include "client/competitive/tournaments/TournamentManager.h"
#include "client/competitive/weekly/WeeklyChallengeModel.h"
#include "client/core/StartupManager.h"
#include "client/core/events/LocalizationEvents.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/core/settings/Config.h"
#include "client/core/settings/SystemManager.h"
#include "client/core/storage/CacheManager.h"
#include "client/core/storage/ISyncedLocalGameDataManager.h"
#include "client/core/storage/VersioningInfoHolder.h"
#include "client/diagnostics/report/DebugCommands.h"
#include "client/hud/resources/ResourceManager.h"
#include "client/input/InputManager.h"
#include "client/menus/news/NewsDataModel.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/lists/LobbyManager.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/online/records/ScoreManager.h"
#include "client/online/signin/LoginManager.h"
#include "client/online/web/ImageDownloader.h"
#include "client/platform/AndroidRotationLockUtil.h"
#include "client/platform/NativeHelpers.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/platform/deeplinks/DeepLinkManager.h"
#include "client/platform/messaging/ApplePushNotificationMessagingManager.h"
#include "client/platform/messaging/FirebaseMessagingManager.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/session/replay/ReplaysManager.h"
#include "client/ui/kit/motion/AnimationCurves.h"
#include "client/ui/kit/motion/TweenUtils.h"
#include "client/ui/text/Localization.h"
#include "logic/model/GameState.h"
#include "logic/model/players/HotseatProfilesState.h"
#include "stage/core/Stage.h"
#include "stage/core/Waits.h"
#include "stage/draw/Window.h"
#include "stage/motion/Tween.h"
#include "stage/system/Preferences.h"

/// What the map is told about the match.
class GameManager::MatchView : public IMatchView {
public:
    GameState* State() override { return GetGameState(); }
    std::optional<Guid> GameId() override
    {
        const ClientBase* const session = Client();
        // A debug session has a state but gives no id here, just like a session whose state is not
        // there yet.
        if (!session || !session->GetGameState() || session->IsDebugSession()) return std::nullopt;
        return session->CurrentGameId();
    }
    PlayerState* LocalPlayer() override { return GameManager::LocalPlayer(); }
    bool IsViewing(uint8_t playerId) override { return IsPlayerViewing(playerId); }
    bool IsReplay() override { return Client() && Client()->IsReplay(); }
    bool IsSpectating() override { return Client() && State() && Client()->IsSpectating(); }
    bool IsRecap() override { return Client() && Client()->IsRecap(); }
    bool IsProcessing() override { return Client() && Client()->HasQueuedActions(); }
    bool Send(std::shared_ptr<CommandBase> command) override
    {
        // State() is tested first because CanReceiveCommand takes a reference to it. False means
        // that the command was not sent.
        if (!State() || IsReplay() || !ClientActionManager::CanReceiveCommand(*command, *State())) return false;
        Client()->SendCommand(std::move(command));
        return true;
    }
    // Unlike Send, this asks neither about a replay nor whether the command can be received. The
    // answer is GiveOrder's own, or false without a session.
    bool Order(std::shared_ptr<CommandBase> command) override { return Client() && Client()->GiveOrder(std::move(command)); }
    void EnsureGameStateSynced() override
    {
        if (OnlineClient() && instance->isLevelLoaded) OnlineClient()->EnsureGameStateSynced();
    }
    void LevelLoaded() override { instance->loadingLevel = instance->OnLevelLoaded(); }

private:
    // Holds the seam for as long as this object lives, so resetting matchView is what takes it
    // out.
    Token plug = Seam<IMatchView>::Plug(*this);
};

GameManager::GameManager() = default;
GameManager::~GameManager() = default;

// ---- Its life

static void StopTweensOfScene(const std::string&)
{
    Log::Info("Killing tweens upon unloading scene");
    StopAllTweens();
}

static void PerformMaintenance()
{
    constexpr TimeSpan LIFE_OF_IMAGES = TimeSpan::FromDays(30);
    Log::Verbose("{0} Performaing maintenance...", GameManager::LOG_PREFIX);
    // What is passed is a moment and not a span: on 31 March the limit is 1 March at the same
    // hour.
    CacheManager::ClearImageCacheAsync(Clock::UtcNow() - LIFE_OF_IMAGES);
}

static void LanguageChangedMetadata(const Languages& language)
{
    AnalyticsManager::SetCrashMetaData("application_language", language.name);
}

static Task<> StartAnalytics(AnalyticsManager& analytics)
{
    // AppStarted is sent only once Init has finished.
    co_await analytics.Init();
    analytics.SendEvent("AppStarted", {{"version", VersionManager::SemanticVersion()},
                                       {"gameVersion", VersionManager::GAME_VERSION},
                                       {"installerName", ""}, // nobody tells
                                       {"installMode", ""}});
}

// Makes this object the one GameManager of the run. A second one destroys its own object and
// returns before a matchView is made, and the missing matchView is how OnDisabled and OnDestroyed
// know that they must leave the shared state alone.
void GameManager::OnCreated()
{
    if (instance) {
        Log::Warning("{0} An instance is already loaded", LOG_PREFIX);
        object.Destroy();
        return;
    }
    // The static getters go through instance, so it is set before the managers are made, which may
    // call them.
    instance = this;
    object.survives = true;
    // Unscaled, so that the pace of a match does not distort the playing time that OnQuit adds up.
    startTime = Frame::UnscaledTime();
    DebugCommands::Setup();
    // These states are static and outlive a GameManager, so a new one has to clear what the former
    // left.
    StartupManager::Reset();
    ScoreManager::Forget();
    NewsDataModel::Reset();
    Stage::OnSceneUnloaded.Add(&StopTweensOfScene);
    Stage::OnSceneLoaded.Add(*this, &GameManager::OnSceneLoaded);
    AndroidRotationLockUtil::FixAndroidAutorotate();
    LocalizationEvents::OnLanguageChanged.Add(&LanguageChangedMetadata);
    // The event tells only of later changes, so the language in force now is reported by hand.
    LanguageChangedMetadata(Localization::Language());
    NativeHelpers::SetPlatformAudioStateChangeListener([](PlatformAudioState) { AudioManager::VolumeChanged(); });
    Stage::OnQuit.Add(*this, &GameManager::OnQuit);
    ISyncedLocalGameDataManager::OnStoreFailed.Add(*this, &GameManager::OnSyncedMatchNotStored);
    matchView = std::make_unique<MatchView>();
    analyticsManager = std::make_unique<AnalyticsManager>();
    deepLinkManager = std::make_unique<DeepLinkManager>();
    // Not awaited: the rest of OnCreated goes on while the analytics may still be starting.
    StartAnalytics(*analyticsManager);
    // The lambda asks for the backend at each use instead of keeping a reference from now, when
    // StartOnlineServices has not run yet.
    replaysManager = std::make_unique<ReplaysManager>([this]() -> BackendAdapter& { return RequireBackend(); });
    versioningInfoHolder = std::make_unique<VersioningInfoHolder>(
        [this](const VersioningBindingModel& model) { return RequireBackend().GetVersioning(model); });
    StartOnlineServices();

    // A negative setting is raised to zero: -1 becomes 0, while 60 stays 60.
    Stage::highestRate = std::max(0, Config::frameRate.IntValue());
    Window::SetVerticalSync(Config::vSync.IntValue());
    defaultMaximumDelta = Frame::LongestStep();
    TweenUtils::CacheRoughTweens();
    RefreshSteamNotificationStatus(); // a window may never get the focus
    PerformMaintenance();
}

// Reads the rules and what depends on them, and must follow OnCreated. If either set of data
// cannot be read it throws, which ends the boot in the Bootloader's handler.
void GameManager::Initialize()
{
    static QuennoriaDataHolder dataHolder; // the rules are read once and kept for the whole run
    Log::Verbose("{0} Initializing QuennoriaData...", LOG_PREFIX);
    Log::Verbose("[VersionManager] GameLogicData version is {0}", VersionManager::GAME_LOGIC_DATA_VERSION);
    // Set before the two loads, which need a provider. The holder is static, so the pointer stays
    // good even after this GameManager has gone.
    QuennoriaDataManager::provider = &dataHolder;
    if (!QuennoriaDataManager::LoadGameLogicData(VersionManager::GAME_LOGIC_DATA_VERSION) ||
        !QuennoriaDataManager::LoadAvatarData(VersionManager::AVATAR_DATA_VERSION))
        throw std::runtime_error("The rules cannot be read");
    ResourceManager::InitResources();
    Log::Verbose("{0} Initialized", LOG_PREFIX);
    if (SystemManager::IsFirebaseAnalyticsSupported()) analyticsManager->SetFirebaseUserProperties();
}

void GameManager::OnSyncedMatchNotStored(const std::function<void()>& retry) { ClientBase::TriggerSaveToDiskFailedPopup(retry); }

void GameManager::Update()
{
    // Goes first, so that a link taken up when the window regains the focus can be handled in the
    // same frame.
    WatchWindow();
    if (deepLinkManager->ShouldProcessQueued()) deepLinkManager->ProcessQueued();
    GetSyncedLocalGameDataManager().Update();
    // Written anew in each frame, so that a crash report names the last frame that got this far.
    AnalyticsManager::SetCrashMetaData("last_frame", Frame::Number());
    QuennoriaBackendAdapter::Instance().Update();
    remoteGameDataManager->Update();
    RaruRudaManager::Update();
    FollowPaceOfMatch();
}

// Compares the window with what was noted in the last frame and acts only on a change, first of
// being minimised, then of the focus.
void GameManager::WatchWindow()
{
    // The exchange notes the new state and returns the old one, so the block runs once for each
    // change. When the window is minimised, false is compared with true, isPaused is already true
    // inside, and the next frame compares true with true and passes by.
    if (std::exchange(isPaused, Window::IsMinimised()) != Window::IsMinimised()) {
        AndroidRotationLockUtil::FixAndroidAutorotate();
        Log::Info("ApplicationPause {0}", isPaused);
        if (!isPaused) GetMessagingManager().HandleOpenedThroughNotification();
        AnalyticsManager::SetCrashMetaData(isPaused ? "last_pause_frame" : "last_unpause_frame", Frame::Number());
    }
    // The same comparison the other way round: an unchanged focus leaves here. Both gain and loss
    // are recorded below, but only a gain goes on to the notifications and the links.
    if (std::exchange(isFocused, Window::HasFocus()) == Window::HasFocus()) return;
    AndroidRotationLockUtil::FixAndroidAutorotate();
    Log::Info("ApplicationFocused {0}", isFocused);
    AnalyticsManager::SetCrashMetaData(isFocused ? "last_focus_frame" : "last_unfocus_frame", Frame::Number());
    if (!isFocused) return;
    RefreshSteamNotificationStatus();
    deepLinkManager->ProcessIntents();
}

// Brings to the disk what the run still holds, then lets go of the network. What takes longer than
// this call goes into lastTasks.
void GameManager::OnQuit(std::vector<Task<>>& lastTasks)
{
    const auto seconds = static_cast<float>(Frame::UnscaledTime() - startTime);
    Log::Info("Application ending after {0} seconds", seconds);
    // Adds this run to the sum of the earlier ones: 3600 stored seconds and a run of 120.5 give
    // 3720.5.
    Preferences::SetFloat("total_playtime", Preferences::GetFloat("total_playtime") + seconds);
    Preferences::Write();
    CacheManager::WriteMissingRecords();
    if (client && client->GetGameState()) client->SaveSession(client->CurrentGameId(), false);
    // Follows SaveSession, so that the match handed over just now is part of what is waited for.
    ClientBase::WaitForSaves();
    GetSyncedLocalGameDataManager().FlushSaves();
    ServerResponseHelpers::OnError = nullptr; // what is still under way fails now, as it should
    // Closing takes time, so its Task is handed to the caller instead of being awaited here.
    // Without a backend there is no connection to close.
    if (backend) lastTasks.push_back(QuennoriaBackendAdapter::Instance().CloseConnection());
}

void GameManager::OnDisabled()
{
    // Only the real instance writes the variables. Attempt keeps a failed write from disturbing
    // the rest of the shutdown.
    if (matchView) Attempt(&Config::Save);
}

void GameManager::OnDestroyed()
{
    if (!matchView) return; // it was a second one
    // Plain functions have no owner to go with, unlike the members that were added with *this, so
    // they are removed by name. Left in, they would still be called after this object is gone.
    Stage::OnSceneUnloaded.Remove(&StopTweensOfScene);
    LocalizationEvents::OnLanguageChanged.Remove(&LanguageChangedMetadata);
    // The delayed calls stand in a static list and would otherwise run their callbacks after this
    // object has gone.
    CancelDelay();
    // Back to normal speed, so that whatever runs next does not inherit the pace of the last
    // match.
    timeScale = pace = 1;
    ApplyTimeScale();
    deepLinkManager.reset();
    // Unplugs the map's view before the session is taken down, so that the map no longer asks
    // about a match that is going away.
    matchView.reset();
    if (client) client->Disconnect();
    lobbyManager->Destroy();
    remoteGameDataManager->Destroy();
    client.reset();
    backend = nullptr;
    QuennoriaBackendAdapter::Forget();
}

// ---- The match that is played

ClientBase* GameManager::Client() { return instance ? instance->client.get() : nullptr; }

// Gives the session only if it is a remote one that already has its ActionManager, and else null.
// EnsureGameStateSynced relies on this and tests nothing more about the connection.
ClientBase* GameManager::OnlineClient()
{
    ClientBase* const session = Client();
    return session && session->clientType == ClientBase::ClientType::Remote && session->ActionManager() ? session : nullptr;
}

GameState* GameManager::GetGameState()
{
    // A mocked state goes before the session's own, here and in LocalPlayer and IsPlayerLocal, so
    // that the three agree with each other.
    if (mockedGameState) return mockedGameState;
    return Client() ? Client()->GetGameState() : nullptr;
}

PlayerState* GameManager::LocalPlayer()
{
    if (mockedGameState) return mockedGameState->TryGetPlayer(ClientBase::LOCAL_PLAYER_ID);
    return Client() ? Client()->GetCurrentLocalPlayer() : nullptr;
}

bool GameManager::IsPlayerLocal(uint8_t playerId)
{
    if (mockedGameState) return playerId == ClientBase::LOCAL_PLAYER_ID;
    // No mock is in force at this point, so a local player can only have come from a session, and
    // Client() is not null after the first test.
    return LocalPlayer() && Client()->IsPlayerLocal(playerId);
}

// Narrower than IsPlayerLocal: if players 1 and 2 are both local and LocalPlayer() is 1, the
// answer is true for 1 and false for 2.
bool GameManager::IsPlayerViewing(uint8_t playerId) { return IsPlayerLocal(playerId) && LocalPlayer()->Id == playerId; }

// ---- What it owns

SpriteAtlasManager& GameManager::GetSpriteAtlasManager() { return SpriteAtlasManager::Get(); }
// This getter and those below it dereference instance and the manager without a test, so they may
// be called only once the GameManager has made that manager.
ReplaysManager& GameManager::GetReplaysManager() { return *instance->replaysManager; }
VersioningInfoHolder& GameManager::GetVersioningInfoHolder() { return *instance->versioningInfoHolder; }
LoginManager& GameManager::GetLoginManager() { return *instance->loginManager; }
WeeklyChallengeModel& GameManager::GetWeeklyChallengeModel() { return *instance->weeklyChallengeModel; }
LobbyManager& GameManager::GetLobbyManager() { return *instance->lobbyManager; }
TournamentManager& GameManager::GetTournamentManager() { return *instance->tournamentManager; }
LadderManager& GameManager::GetLadderManager() { return *instance->ladderManager; }
RemoteGameDataManager& GameManager::GetRemoteGameDataManager() { return *instance->remoteGameDataManager; }
ImageDownloader& GameManager::GetImageDownloader() { return *instance->imageDownloader; }
DeepLinkManager& GameManager::GetDeepLinkManager() { return *instance->deepLinkManager; }

AnalyticsManager& GameManager::GetAnalyticsManager()
{
    // Stands in before the GameManager has made its own, so that callers can report something at
    // any time without a test.
    static AnalyticsManager nobody;
    return instance && instance->analyticsManager ? *instance->analyticsManager : nobody;
}

// Firebase is asked about first, so an iOS device that supports it gets Firebase and not Apple's
// own service. Where neither applies, an empty manager spares the callers a test for null.
static std::unique_ptr<IMessagingManager> MakeMessagingManager()
{
    if (SystemManager::IsFirebaseMessagingSupported()) return std::make_unique<FirebaseMessagingManager>();
    if (SystemManager::IsIOS()) return std::make_unique<ApplePushNotificationMessagingManager>();
    return std::make_unique<EmptyMessagingManager>();
}

IMessagingManager& GameManager::GetMessagingManager()
{
    // Made at the first use and then kept, so the choice of service is made once for each
    // GameManager.
    if (!instance->messagingManager) instance->messagingManager = MakeMessagingManager();
    return *instance->messagingManager;
}

const AnimationCurves& GameManager::GetSharedAnimationCurves() { return AnimationCurves::Get(); }

ISyncedLocalGameDataManager& GameManager::GetSyncedLocalGameDataManager()
{
    static ISyncedLocalGameDataManager withoutCloud; // none of our editions has one
    return withoutCloud;
}

// ---- Later

static std::vector<Task<>> delayRoutines;

static Task<> CallAfter(float seconds, std::function<void()> callback)
{
    co_await Delay(seconds);
    // Guard runs the callback here, since nobody waits for this coroutine. A call without delay
    // does not go through it, so there an exception reaches whoever called DelayCall.
    if (callback) Journal::Guard(callback);
}

void GameManager::DelayCall(int32_t milliseconds, std::function<void()> callback)
{
    // The cast comes before the division, so that fractions are kept: 1500 gives 1.5, where whole
    // numbers would give 1.
    DelayCall(static_cast<float>(milliseconds) / 1000, std::move(callback));
}

// With zero or less the callback runs at once, before this returns, and CancelDelay has no hold on
// it. An empty callback is allowed either way.
void GameManager::DelayCall(float seconds, std::function<void()> callback)
{
    if (seconds > 0) {
        // Routines that have ended are dropped whenever a new one comes, or the list would grow
        // through the whole run.
        std::erase_if(delayRoutines, [](const Task<>& routine) { return routine.IsDone(); });
        delayRoutines.push_back(CallAfter(seconds, std::move(callback)));
    } else if (callback)
        callback();
}

void GameManager::CancelDelay()
{
    // The list is emptied before the walk, so a DelayCall made meanwhile goes into a fresh list
    // and does not disturb the one being walked. All pending calls are stopped; a single one
    // cannot be picked out.
    for (Task<>& routine : std::exchange(delayRoutines, {})) {
        if (routine.IsDone()) continue;
        Log::Verbose("Cancelled ongoing delay");
        routine.Stop();
    }
}
