#pragma once

#include "base/Guid.h"
#include "base/Task.h"
#include "base/Token.h"
#include "logic/data/TribeData.h"
#include "stage/core/Kind.h"

#include <functional>

class AnalyticsManager;
class BackendAdapter;
class ClientActionManager;
class ClientBase;
class CommandBase;
class DeepLinkManager;
class ImageDownloader;
class IMessagingManager;
class ISyncedLocalGameDataManager;
class LadderManager;
class LobbyManager;
class LoginManager;
class RemoteGameDataManager;
class ReplaysManager;
class SpriteAtlasManager;
class Tile;
class TournamentManager;
class VersioningInfoHolder;
class WeeklyChallengeModel;
class XXHash;
struct AnimationCurves;
struct ConnectionChangeEvent;
struct GameSettings;
struct GameState;
struct GameSummaryViewModel;
struct HotseatProfilesState;
struct PlayerState;
struct ScoreDetails;
enum class GameType : int32_t;

/// The one object that lives from the boot to the end of the run. It owns the session and the managers of the client and hands them
/// out, opens matches and leaves them, and lets computer players take their turns:
///
///     GameManager::PreliminaryGameSettings().opponentCount = 3;
///     GameManager::Instance()->CreateSinglePlayerGame();
///     …
///     if (const GameState* state = GameManager::GetGameState()) Show(state->CurrentTurn);
///     …
///     GameManager::ReturnToMenu();
///
/// What asks for the match, and DelayCall, work without one, as in the gallery: then nobody plays. Everything else needs the boot.
/// Each concern has a file of its own in client/core/app, for they know all rooms. The managers are only named here, or every change
/// would rebuild the client.
class GameManager : public Kind<GameManager> {
public:
    static constexpr const char* LOG_PREFIX = "<color=#FFFFFF>[GameManager]</color>";
    static constexpr const char* START_SCENE = "StartScene";
    static constexpr const char* LEVEL_SCENE = "Level";

    GameManager();
    ~GameManager() override;

    /// Null before the boot has made it.
    static GameManager* Instance() { return instance.Get(); }
    /// Reads the rules; once, right after it was made.
    void Initialize();

    // ---- The match that is played

    /// Null before the first match; in the menu it is the last one, without a state. After a wait, ask again.
    static ClientBase* Client();
    /// The same while it holds a match that the server keeps; else null.
    static ClientBase* OnlineClient();
    /// Null between two matches. Never keep it: the session may replace it.
    static GameState* GetGameState();
    static PlayerState* LocalPlayer();
    /// Somebody at this device plays that player.
    static bool IsPlayerLocal(uint8_t playerId);
    /// And it is the one through whose eyes the match is seen now.
    static bool IsPlayerViewing(uint8_t playerId);

    // ---- What it owns

    static SpriteAtlasManager& GetSpriteAtlasManager();
    static ReplaysManager& GetReplaysManager();
    static VersioningInfoHolder& GetVersioningInfoHolder();
    static ISyncedLocalGameDataManager& GetSyncedLocalGameDataManager();
    static LoginManager& GetLoginManager();
    static LobbyManager& GetLobbyManager();
    static RemoteGameDataManager& GetRemoteGameDataManager();
    static WeeklyChallengeModel& GetWeeklyChallengeModel();
    static ImageDownloader& GetImageDownloader();
    static TournamentManager& GetTournamentManager();
    static LadderManager& GetLadderManager();
    static DeepLinkManager& GetDeepLinkManager();
    /// Also there without a GameManager, as in the gallery; nothing is sent then.
    static AnalyticsManager& GetAnalyticsManager();
    static IMessagingManager& GetMessagingManager();
    /// For developers: joins the running season, and logs how that went.
    static Task<> JoinLadderAsync();
    static const AnimationCurves& GetSharedAnimationCurves();
    /// What online sessions and replays talk to; null while there is no server.
    BackendAdapter* backend = nullptr;
    /// Throws then.
    BackendAdapter& RequireBackend() const;

    // ---- Later, by the time of the stage

    /// At once when there is nothing to wait for.
    static void DelayCall(int32_t milliseconds, std::function<void()> callback);
    static void DelayCall(float seconds, std::function<void()> callback);
    /// Drops all that still wait. A Completion that one of them holds then runs by itself.
    static void CancelDelay();

    // ---- Opening a match. One at a time; a level that shows is left first. True once the level is being loaded; whoever gets false
    // need not tell the player.

    Task<bool> CreateSinglePlayerGame();
    Task<bool> ResumeSingleplayerGame();
    Task<bool> StartNewWeeklyChallengeGame(std::vector<uint8_t> gameState, Guid gameId, std::vector<int32_t> bestScoresPerTurn);
    Task<bool> ResumeWeeklyChallengeGame(Guid gameId, std::vector<int32_t> bestScoresPerTurn);
    Task<bool> CreateHotseatGame();
    Task<bool> ResumeHotseatGame(Guid gameId);
    Task<bool> OpenMultiplayerGame(Guid gameId);
    Task<bool> OpenReplay(Guid gameId, const GameSummaryViewModel& summary, GameType gameType);

    static bool HasSaveGame();
    static bool ExistsWeeklyChallengeGame(const Guid& gameId);

    /// Gives up one that waits for the server without a curtain, for the player goes on elsewhere. False when there is none.
    bool TryGiveWay();
    void SetLoadingGame(bool loading);
    bool IsLoadingGame() const { return isLoadingGame; }
    /// The level stands, with its pictures, and is not being left.
    bool IsLevelLoaded() const { return isLevelLoaded; }
    bool ShouldAllowDeeplinks() const;

    // The steps of an opening: a session of the right kind becomes the current one, and the level is loaded.

    void SetLocalClient();
    void SetWeeklyChallengeClient();
    void SetHotseatClient();
    void SetRemoteClient(std::shared_ptr<ClientBase> opened);
    void SetReplayClient();
    void SetClient(std::shared_ptr<ClientBase> session);
    void LoadLevel();
    /// The level's scene has started; its pictures are loaded next.
    Task<> OnLevelLoaded();
    /// The session is ready. The match begins when the level is, too, whichever comes first.
    void OnClientSessionOpened();

    // ---- Leaving it

    static void ReturnToMenu();
    /// Done when the menu stands.
    static Task<> LoadStartScene();
    static Task<> UnloadLevelScene();

    /// The match is over: its result is shown, its score goes to the records and the highscores, and its save goes.
    static void MatchEnded(bool hasWon, const ScoreDetails& scoreDetails, uint8_t winnerId);

    /// Tells the server of a match that was played to its end in a car.
    static void TrackFinishedGame(const GameState& state);

    // ---- Moves that no person makes

    /// The session has run all that it had: in the next frame a computer player moves, if it is the turn of one.
    void TryCreateAndExecuteAICommands();
    /// A computer player of this device has the turn, or a person for whom the computer plays.
    static bool IsBotToMove();
    /// What the computer would do next for that player.
    std::shared_ptr<CommandBase> ChooseBotCommand(const GameState& state, const PlayerState& player);
    /// Runs so many of the stored commands without showing them, a hundred in a frame. The callback comes exactly once: with false
    /// when the pump was aborted, got another state or went meanwhile.
    static void Simulate(ClientActionManager& actionManager, int32_t commandCount, std::function<void(bool)> onComplete = {});

    // ---- The next match

    static GameSettings& PreliminaryGameSettings();
    static void SetPreliminaryGameSettings(const GameSettings& settings);
    /// Drawn anew each time until somebody sets it.
    static TribeData::Type StartingTribe();
    static void SetStartingTribe(TribeData::Type tribe);
    static TribeData::Type StartingTribeMix();
    static void SetStartingTribeMix(TribeData::Type tribe);
    static SkinType StartingSkin();
    static void SetStartingSkin(SkinType skin);
    static int32_t GetMaxOpponents();

    /// The people at this device: at least 16.
    static HotseatProfilesState& GetHotseatProfilesState();
    static bool TryLoadHotseatProfilesState();
    static void SaveHotseatProfilesState();

    // ---- What waits for the player

    static int32_t ActionableGamesCount();
    static void SetActionableGamesCount(int32_t count);
    static int32_t UnreadNewsCount();
    static void SetUnreadNewsCount(int32_t count);
    static int32_t UnreadNewsCountUnfiltered(); // in all languages
    static void SetUnreadNewsCountUnfiltered(int32_t count);

    // ---- What is offered

    static bool IsMultiplayerEnabled();
    static bool CanCreateMultiplayerGame();
    static bool IsNetworkEnabled();
    static bool IsWeeklyChallengeEnabled();
    static bool CanBeAuthenticated();
    static bool AreNotificationsEnabled();
    static bool HasSuccessfullyCheckedSteamNotifications();
    static void RefreshSteamNotificationStatus();

    /// For decoration that looks the same each time.
    static const XXHash& GetDeterminsticRNG();
    static float TimeScale();
    /// Of all that goes by the time of the stage. The match may hasten it further (ClientActionManager::Pace).
    static void SetTimeScale(float scale);

    // ---- For developers

    static inline Ref<Tile> debugTile;                   // the last one that was selected
    static inline bool debugShouldSkipReactions = false; // but not in recaps
    static inline bool debugAutoPlayLocalPlayer = false;
    static inline bool debugSkipNextSend = false; // the next online command is run here and not sent
    static inline bool debugShowGameUI = true;
    static inline GameState* mockedGameState = nullptr;
    /// If it is set, it is asked in place of the computer player.
    std::function<std::shared_ptr<CommandBase>(const GameState&, const PlayerState&)> debugGetMove;

    void OnCreated() override;
    void Update() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    class MatchView;
    using OpenSession = std::function<Task<bool>()>;

    void OnSceneLoaded(const std::string& scene);
    void OnSyncedMatchNotStored(const std::function<void()>& retry);
    void OnQuit(std::vector<Task<>>& lastTasks);
    void WatchWindow();
    void FollowPaceOfMatch();
    void ApplyTimeScale() const;

    Task<bool> Open(std::string startMessage, std::string failureMessage, OpenSession openSession, bool keepsLevel = false);
    Task<bool> OpenRemoteSession(Guid gameId);
    void SetOnlineGameType();
    void OnAllAtlasesLoaded();
    void OnGameReady();
    Task<> BeginPlaying();
    Task<> GiveUpLevel();
    Task<> LeaveLevel();
    Task<> GoToStartScene();

    static void SendEndGameEvents();

    void StartOnlineServices();
    Task<> FollowVersionInformation();
    void OnBackendConnectionChanged(ConnectionChangeEvent change);
    Task<> RefreshAfterConnecting();
    Task<> SubscribeToGameParticipantStatuses(bool subscribe);

    Task<> StepBot();
    bool MoveBot();

    static inline Ref<GameManager> instance;

    std::shared_ptr<ClientBase> client;
    std::unique_ptr<VersioningInfoHolder> versioningInfoHolder;
    std::unique_ptr<LoginManager> loginManager;
    std::unique_ptr<LobbyManager> lobbyManager;
    std::unique_ptr<WeeklyChallengeModel> weeklyChallengeModel;
    std::unique_ptr<RemoteGameDataManager> remoteGameDataManager;
    std::unique_ptr<ImageDownloader> imageDownloader;
    std::unique_ptr<TournamentManager> tournamentManager;
    std::unique_ptr<LadderManager> ladderManager;
    std::unique_ptr<AnalyticsManager> analyticsManager;
    std::unique_ptr<DeepLinkManager> deepLinkManager;
    std::unique_ptr<IMessagingManager> messagingManager; // made when it is first asked for
    std::unique_ptr<MatchView> matchView;
    std::unique_ptr<ReplaysManager> replaysManager;

    bool isLevelLoaded = false;
    bool isLoadingGame = false;
    bool isGameReady = false; // the map of this level has been drawn
    bool isBotStepDue = false;
    Task<> loadingLevel, beginning, leavingLevel, goingToStartScene;

    std::unique_ptr<GameSettings> settings;
    std::optional<TribeData::Type> startingTribe;
    TribeData::Type startingTribeMix = TribeData::Type::None;
    SkinType startingSkin = SkinType::Default;
    std::unique_ptr<HotseatProfilesState> hotseatProfilesState;
    int32_t actionableGamesCount = 0, unreadNewsCount = 0, unreadNewsCountUnfiltered = 0;
    bool steamNotificationsEnabled = false, hasSuccessfullyCheckedSteamNotifications = false;

    float defaultMaximumDelta = 0, timeScale = 1, pace = 1;
    double startTime = 0;
    bool isFocused = false, isPaused = false;
};
