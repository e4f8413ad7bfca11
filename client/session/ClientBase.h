#pragma once

#include "backend/records/Enumerations.h"
#include "backend/records/ServerResponse.h"
#include "base/Bytes.h"
#include "base/Event.h"
#include "base/Task.h"
#include "client/session/replay/KeyFrameCache.h"

#include <deque>
#include <filesystem>
#include <span>

class BackendAdapter;
class ClientActionManager;
class CommandBase;
struct GameSettings;
struct GameState;
struct GameSummaryViewModel;
struct PlayerData;
struct PlayerState;
struct QuennoriaCommandViewModel;
struct SyncedGame;

ENUMERATION(CreateSessionResult, int32_t, Success = 0, FailedCreate = 1, FailedOpen = 2);

/// The session of one match: it owns the match's states and the pump that plays them, takes every order, and keeps the match on the
/// disk or in step with the server. The GameManager holds the current one; the four kinds stand in Clients.h.
///
///     const bool isOpen = co_await client.OpenSession(id, GameType::SinglePlayer);   // ready, and the pump is paused
///     client.ActionManager()->Resume();                                              // once the map stands
///     client.SendCommand(std::make_shared<EndTurnCommand>(1));
///     client.Disconnect();                                                           // saves, and lets the match go
///
/// The state may be replaced by whatever runs the pump: keep ids and coordinates, and ask for it again. One that was replaced lives
/// until the frame ends. A session that holds no match has neither state nor pump.
class ClientBase : public Owner {
public:
    NESTED_ENUMERATION(ClientType, int32_t, Local = 0, Remote = 1, PassAndPlay = 2, Replay = 3);
    using Bytes = std::vector<uint8_t>;
    using Commands = std::vector<std::shared_ptr<CommandBase>>;
    /// Called once: true when the match stands at the command, false when something else came first.
    using SeekCompletion = std::function<void(bool)>;

    static constexpr std::string_view LOG_PREFIX = "<color=#63d863>[CL]</color>";
    static constexpr std::string_view SAVE_TO_DISK_FAIL_POPUP_ID = "savetodiskfail";
    static constexpr int32_t MAX_STATE_UPDATES_PER_FRAME = 20;
    static constexpr uint8_t LOCAL_PLAYER_ID = 1;
    static constexpr int32_t SERVER_MESSAGE_DELAY = 1000;          // milliseconds
    static constexpr double RESET_RETRY_TIME = 10, SYNC_DELAY = 3; // seconds

    const ClientType clientType;
    int32_t currentViewingPlayer = 0; // replay: the id of the player who is shown,
    bool doAutoSwitchPlayers = true;  // unless the view follows the turn

    ~ClientBase() override;

    // ---- What it holds

    ClientActionManager* ActionManager() const { return actionManager.get(); }
    GameState* GetGameState() const { return currentGameState.get(); }
    const GameState* InitialGameState() const { return initialGameState.get(); }
    const Guid& CurrentGameId() const { return gameId; }
    const KeyFrameCache& KeyFrames() const { return keyFrames; }

    bool IsReady() const { return isReady; }
    bool IsSessionEnded() const { return isSessionEnded; }
    bool IsReplay() const { return clientType == ClientType::Replay; }
    bool IsRecap() const;
    bool IsDebugSession() const { return gameId == Guid(); }
    bool HasQueuedActions() const;
    /// Computer players move on this device.
    bool HasLocalAI() const { return clientType != ClientType::Remote; }
    bool IsWaitingForServer() const { return isWaitingForServer; }
    /// The server has not taken what was done here last, and the match has yet to be read anew.
    bool HasLostMove() const { return unconfirmedFrom && !isWaitingForServer; }
    /// No order is taken now: the last one is still under way.
    bool IsWaitingForCommand();

    // ---- Who plays here (ClientBasePlayers.cpp)

    /// Through whose eyes the match is seen. Null only without a match.
    PlayerState* GetCurrentLocalPlayer();
    bool IsPlayerLocal(uint8_t playerId);
    bool IsSpectating();
    bool GetAutoSwitchPlayers() const { return doAutoSwitchPlayers; }
    const PlayerData* TryGetPlayerData(uint8_t playerId) const;
    void SetNewLocalPlayerTurnForPassAndPlay(uint8_t playerId);
    int32_t CalculateCurrentLocalPlayerIndexForPassAndPlay() const;

    /// How many commands have been shown. At a shared device: to the player whose turn it is.
    uint16_t GetLastSeenCommand() const;
    void SetLastSeenCommand(uint16_t commandIndex);
    uint16_t GetLastSeenCommandForPlayerIndex(int32_t playerIndex) const;

    void SetBestScorePerTurn(std::vector<int32_t> scores) { bestScoreForTurn = std::move(scores); }
    /// -1 when there is none to beat.
    int32_t GetBestScoreForCurrentTurn() const;

    // ---- Beginning (ClientBaseOpening.cpp) and end. When an opening fails, the player has been told why.

    CreateSessionResult CreateSession(std::span<const uint8_t> serializedGameState, const Guid& id);
    Task<CreateSessionResult> CreateSession(const GameSettings& settings, Guid id);
    Task<bool> OpenSession(Guid id, GameType gameType);
    /// True, and a popup, when what was read cannot be played.
    static bool TryHandleGameReadError(bool success, int32_t version);

    /// The match is over: its save goes.
    void EndSession();
    /// The match is left: it is on the disk when this comes back.
    void Disconnect();
    /// Lets the match go without saving it.
    void Reset();

    // ---- Commands (ClientBaseCommands.cpp, ClientBaseOnline.cpp)

    /// The one way by which an order reaches the match.
    Task<> SendCommand(std::shared_ptr<CommandBase> command);
    Task<bool> SendCommandToServer(std::shared_ptr<CommandBase> command, int32_t commandIndex);
    bool CanReceiveCommand(const CommandBase& command);
    bool ReceiveCommand(std::shared_ptr<CommandBase> command);
    /// Takes them unchecked.
    bool ReceiveCommand(Commands commands);

    // ---- What a hand orders on buttons, perhaps too early (ClientBaseOrders.cpp)

    /// Sent now or, in the player's own turn, kept until all before it has been shown and has reached the server. Gives false, and
    /// does nothing, where TakesOrder does. What is kept is dropped with all behind it once it is not valid any more, and when the
    /// turn ends.
    bool GiveOrder(std::shared_ptr<CommandBase> command, std::function<void()> onSent = {});
    bool TakesOrder(const CommandBase& command);
    /// It is the player's turn, and nobody has ended it.
    bool KeepsOrders();
    /// The match has told or asked something that who gave them did not know.
    void DropOrders() { keptOrders.clear(); }

    /// What the server has pushed for this match: it is played if it fits, dropped if it is known, and else the match is read anew.
    void ReceivePush(const std::vector<QuennoriaCommandViewModel>& pushed);
    /// Whatever their indices. If one cannot be read, none is played and the match is read anew.
    void ReceiveEncodedCommands(const std::vector<QuennoriaCommandViewModel>& pushed);
    bool IsValidIncomingCommandIndices(const std::vector<QuennoriaCommandViewModel>& pushed) const;
    bool ShouldResetGameStateDueToInvalidCommandIndices(const std::vector<QuennoriaCommandViewModel>& pushed) const;

    // ---- Another state (ClientBaseUpdates.cpp)

    /// As soon as the pump has stopped. Bytes that hold no match throw, and change nothing.
    void UpdateGameState(std::span<const uint8_t> serializedGameState, StateUpdateReason reason);
    void UpdateGameState(GameState state, StateUpdateReason reason);
    /// Throws while the pump works.
    void UpdateGameStateImmediate(std::span<const uint8_t> serializedGameState, StateUpdateReason reason);
    void UpdateGameStateImmediate(GameState state, StateUpdateReason reason);
    /// Reads the match anew, from its file or from the server.
    void ResetGameState(StateUpdateReason reason);
    /// After a new connection: listens to the match again, and takes what the server has of it.
    Task<> CatchUp();
    /// Reads an online match anew that has lagged behind its summary for a while.
    void EnsureGameStateSynced();
    static bool IsGameStateOutOfSync(const Guid& id, const GameState& state);

    using Arguments = std::span<const std::string>; // of the developer's console
    void CmdSaveState(Arguments arguments);
    void CmdCommandHistory(Arguments arguments) const;
    void CmdGoToCommand(Arguments arguments);
    void CmdForceStateUpdate(Arguments arguments);

    // ---- Another command (ClientBaseSeeking.cpp)

    /// Brings the match to where so many commands have run, and leaves the pump there. The newest state is kept aside as the
    /// target, and comes back when the pump has caught up with it.
    void SeekToCommand(uint16_t commandIndex, SeekCompletion onComplete = {});
    void SeekToCommandImmediate(uint16_t commandIndex, SeekCompletion onComplete = {});
    bool HasTargetState() const { return targetGameState != nullptr; }
    void ClearTargetState();
    bool ShouldApplyTargetState() const;
    void ApplyTargetState();
    /// The command that ran last has thrown. It goes with all behind it, and the player is told; a seek mends the state.
    void EndReplayAtFailure();

    // ---- Saves (ClientBaseSaves.cpp). Files are written on a worker; whatever reads, lists or deletes them here waits for that.

    void SaveSession(const Guid& id, bool showSaveErrorPopup);
    bool PrepareAndValidateSaveState();
    void Serialize(ByteWriter& writer, int32_t version) const;
    void Deserialize(ByteReader& reader, int32_t version);
    /// Where the open match is kept under that id.
    std::filesystem::path GetSavePath(const Guid& id) const;
    /// Comes back when everything that was saved is on the disk.
    static void WaitForSaves();

    static void SaveLocalGameData(const Guid& id, const std::filesystem::path& folder, bool isWeeklyChallenge, Bytes data,
                                  bool showSaveErrorPopup);
    static void SaveHotSeatGameState(const Guid& id, Bytes data, bool showSaveErrorPopup);
    static void TriggerSaveToDiskFailedPopup(std::function<void()> retry);

    /// The one that was saved last comes first.
    static std::vector<Guid> GetLocalSessions(const std::filesystem::path& folder);
    static std::vector<Guid> GetSinglePlayerSessions();
    static std::vector<Guid> GetPassAndPlaySessions();
    static std::vector<Guid> GetWeeklyChallengeSessions();

    // With localOnly, the copy in the player's cloud stays.
    static void DeleteSinglePlayerGames(bool localOnly);
    static void DeleteSinglePlayerGame(const Guid& id, bool localOnly);
    static void DeleteWeeklyChallengeGame(const Guid& id, bool localOnly);
    static void DeletePassAndPlayGame(const Guid& id, bool localOnly);
    static void DeleteLocalGamesFromDisk(const std::filesystem::path& folder);

    // ---- Highscores and resigning (ClientBaseResults.cpp)

    bool ShouldUploadHighScore() const;
    /// Never throws: the player is told.
    Task<> UploadHighscore();
    void ShowRetryUploadHighscorePopup();
    /// None where there is nobody to resign to.
    Task<std::optional<ServerResponse<ResponseViewModel>>> ResignCurrentGameAsync();

protected:
    explicit ClientBase(ClientType clientType, BackendAdapter* backend = nullptr);

private:
    friend ClientActionManager;

    bool IsCurrent() const;
    void CreateOrResetActionManager(uint16_t lastSeen);
    void OnFinishedProcessing();
    void OnInterruptCommand();
    void OnStepFailed(bool hasBrokenState);
    void RefreshWallets();

    void PrepareSession();
    void SessionOpened();
    CreateSessionResult BeginMatch(GameState initial, GameState current);
    bool OpenSavedSession();
    bool IsPlayable(const GameState& initial, const GameState& current) const;

    void SendLocalCommand(std::shared_ptr<CommandBase> command);
    Task<> SendKeptOrders();
    bool IsKept(const CommandBase& command) const;
    bool AreSame(const CommandBase& a, const CommandBase& b) const;
    bool CanSendNow(const CommandBase& command);
    bool IsFreeForOrders();

    bool IsOfThisMatch(const GameState& state) const;
    bool CountStateUpdate();
    uint16_t ChooseLastSeenCommand(StateUpdateReason reason) const;
    void ForgetLostCommands(const GameState& fromServer);
    void OnStateUpdated(StateUpdateReason reason, bool hasUnseenCommands);
    void WhenAborted(std::function<void(bool)> goOn);
    void ResetFromDisk(StateUpdateReason reason);
    void ShowResetFailedPopup();
    void OnLocalGameChanged(const SyncedGame& game);

    bool BringStateUpToDate();
    GameState RestoreStateBefore(uint16_t commandIndex) const;
    void OnSeekEnded(bool wasThereAlready);
    Task<> TakeAllKeyFrames();

    void RetrySave(const Guid& id);
    static void DeleteSave(const std::filesystem::path& file);
    std::filesystem::path GetUsualSavePath(const Guid& id) const;

    // With the server (ClientBaseOnline.cpp)
    Task<bool> OpenOnlineSession(Guid id);
    Task<bool> JoinOnlineGame(Guid id);
    void ReadSeenCommandsOfOnlineGame(const GameSummaryViewModel& summary);
    Task<> SendOnlineCommand(std::shared_ptr<CommandBase> command);
    void TellOfLostCommand();
    Task<ServerResponse<ResponseViewModel>> SendResignation();
    void NoteIfArrived(const GameState& fromServer);
    Task<> ResetFromServer(StateUpdateReason reason);
    void ShowOutOfSyncPopup(StateUpdateReason reason);
    void ReportParticipationDone();
    void UnsubscribeFromGame();
    Task<bool> SendHighscore();

    BackendAdapter* const backend;
    Guid account; // of an online match: who opened it, whoever is signed in now

    std::unique_ptr<ClientActionManager> actionManager;
    Guid gameId;
    mutable std::filesystem::path saveFolder;      // in which its file lies, whoever signs in meanwhile
    std::vector<std::filesystem::path> olderSaves; // whose place a new match takes, as soon as it is written itself
    std::unique_ptr<GameState> initialGameState;
    std::unique_ptr<GameState> currentGameState;
    std::vector<PlayerData> playerData;
    std::vector<int32_t> bestScoreForTurn;
    uint16_t lastSeenCommand = 0;
    uint8_t lastViewingPlayer = 0;
    bool isReady = false;
    bool isSessionEnded = false;

    // At a shared device
    std::unique_ptr<GameState> lastTurnGameState;
    std::vector<uint16_t> lastSeenCommands;  // by the index of the player
    std::vector<uint16_t> savedSeenCommands; // as they were read
    int32_t currentLocalPlayerIndex = -1;    // not known yet

    // Updates and seeks
    int64_t lastStateUpdateFrame = -1;
    int32_t stateUpdateCount = 0;
    std::unique_ptr<GameState> targetGameState;
    KeyFrameCache keyFrames;
    Task<> takingKeyFrames; // of a replay
    Token seekBlock;        // held while one runs
    uint32_t seekCount = 0;

    // Saves, and steps that threw
    bool hasInitializedSaveData = false;
    bool isSaveDue = false;     // also within a computer player's turn
    bool isStateBroken = false; // half changed: it is neither saved nor played on
    bool hasGivenUp = false;
    std::map<size_t, int32_t> failures; // how often, by the number of commands that had run
    Subscription hearsOfOtherDevices;

    // Orders that wait
    struct KeptOrder {
        std::shared_ptr<CommandBase> command;
        std::function<void()> onSent;
        uint32_t turn;
    };
    std::deque<KeptOrder> keptOrders;
    Task<> sendingOrders;

    // The server
    bool isWaitingForServer = false;
    std::shared_ptr<const CommandBase> commandOnItsWay; // while it is
    bool isUploadingHighscore = false;
    bool hasUploadedHighScore = false;
    std::optional<int32_t> unconfirmedFrom;         // from this place on, the server may have other commands than are known here
    std::shared_ptr<const CommandBase> lostCommand; // the last that the server has not taken,
    int32_t lostPlace = 0;                          // and where it would stand
    uint32_t resets = 0, resetsBeforeLoss = 0;
    double lastResetTime = 0;
    Task<> resetTask; // done once the server has answered
};
