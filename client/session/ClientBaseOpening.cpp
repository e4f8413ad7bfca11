/*
 * A session gets its match here: built from settings, decoded from bytes, or read from a save; an
 * id of the server is passed on to OpenOnlineSession. Each road calls Reset before it sets gameId
 * and fills in the match. New and decoded matches meet in BeginMatch, which keeps the initial
 * state beside the current one, retires older saves and writes the first one. All roads that
 * succeed end in PrepareSession, and the session counts as ready only once SessionOpened has run.
 */
#include "backend/records/Games.h"
#include "client/core/GameManager.h"
#include "client/core/storage/DiskSerializationHelpers.h"
#include "client/core/storage/ISyncedLocalGameDataManager.h"
#include "client/core/storage/Paths.h"
#include "client/online/signin/AccountManager.h"
#include "client/platform/analytics/AnalyticsHelpers.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"
#include "logic/mapgen/MapGenerator.h"
#include "logic/match/GameStateUtils.h"
#include "logic/match/StartMatchCommand.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/model/players/PlayerDataUtils.h"
#include "logic/queries/PlayerExtensions.h"
#include "stage/system/Files.h"

// How a session comes by its match: a new one, or one from a file. Those of the server are in ClientBaseOnline.cpp.

namespace {

PlayerState MakePerson(uint8_t id, const Guid& account, TribeData::Type tribe, TribeData::Type tribeMix, SkinType skin)
{
    PlayerState person;
    person.Id = id;
    person.AccountId = account;
    person.AutoPlay = false;
    person.tribe = tribe;
    person.tribeMix = tribeMix;
    person.skinType = skin;
    person.hasChosenTribe = true;
    return person;
}

GameState CreateSinglePlayerMatch(const GameSettings& settings)
{
    // The person takes LOCAL_PLAYER_ID because IsPlayable looks for that id in a local match.
    PlayerState person = MakePerson(ClientBase::LOCAL_PLAYER_ID, Guid(), GameManager::StartingTribe(),
                                    GameManager::StartingTribeMix(), GameManager::StartingSkin());
    person.UserName = AccountManager::AliasInternal();
    return GameStateUtils::CreateLocalGame(VersionManager::GAME_VERSION, settings, std::move(person));
}

void TakeSeat(GameState& state, const PlayerData& seat)
{
    // A computer player gets a random tribe; of its seat only the difficulty and the skin are
    // used.
    if (seat.type == PlayerData::Type::Bot)
        return GameStateUtils::AddAIOpponent(state, GameStateUtils::GetRandomPickableTribe(state),
                                             GameSettings::HandicapFromDifficulty(seat.botDifficulty), seat.skinType);
    // Ids start at 1 and follow the order of the seats: with two players in the list the next one
    // gets 3.
    const auto id = static_cast<uint8_t>(state.PlayerStates.size() + 1);
    state.PlayerStates.push_back(MakePerson(id, seat.profile.id, seat.tribe, seat.tribeMix, seat.skinType));
    state.PlayerStates.back().UserName = seat.GetNameInternal();
    Log::Verbose("Created player: {0}", state.PlayerStates.back());
}

GameState CreatePassAndPlayMatch(const GameSettings& settings)
{
    GameState state;
    state.Version = VersionManager::GAME_VERSION;
    state.Settings = settings;
    for (const PlayerData* seat : settings.Players()) TakeSeat(state, *seat);
    // Colours are given while only the seats are in the list; nature joins after them and so does
    // not shift their ids.
    GameStateUtils::SetPlayerColors(state);
    GameStateUtils::AddNaturePlayer(state);

    Log::Verbose("{0} Creating world...", ClientBase::LOG_PREFIX);
    // The side is the larger of what the settings ask for and what the players need: 11 asked and
    // 14 needed gives a map of 14 by 14.
    const auto side =
        static_cast<uint16_t>(std::max(settings.MapSize(), MapDataExtensions::GetMinimumMapSize(state.PlayerCount())));
    state.Map = MapData(side, side);
    MapGenerator().Generate(state, settings.GetMapGeneratorSettings());

    Log::Verbose("{0} Creating initial state for {1} players...", ClientBase::LOG_PREFIX, state.PlayerCount());
    for (PlayerState& player : state.PlayerStates) {
        // This runs before nature is skipped, so nature too starts with an aggression of 0 towards
        // everyone. Two people and nature make three entries for each of the three, but only the
        // two people get currency and a unit.
        for (const PlayerState& other : state.PlayerStates) PlayerExtensions::SetAgression(player, other.Id, 0);
        if (player.Id == PlayerState::NATURE_PLAYER_ID) continue;
        player.SetCurrency(GameStateUtils::STARTING_CURRENCY);
        GameStateUtils::TrainStartingUnit(state, player);
    }
    return state;
}

CreateSessionResult FailToCreate()
{
    PopupManager::ShowErrorPopup(Localization::Get("misc.errorloadinggame"));
    return CreateSessionResult::FailedCreate;
}

} // namespace

CreateSessionResult ClientBase::CreateSession(std::span<const uint8_t> serializedGameState, const Guid& id)
{
    Reset();
    gameId = id;
    int32_t version = 0;
    std::optional<GameState> state = SerializationHelpers::FromByteArray<GameState>(serializedGameState, &version);
    // The state stands in for both arguments, so the comparisons between them hold by themselves.
    // What is really tested is that it is whole: its local player, its tiles and its position.
    if (TryHandleGameReadError(state && IsPlayable(*state, *state), version)) return CreateSessionResult::FailedCreate;
    // The copy needs a statement of its own: the order in which arguments are evaluated is not
    // fixed, and within the call the state could be moved away before it is copied.
    GameState initial = state->Copy();
    return BeginMatch(std::move(initial), std::move(*state));
}

Task<CreateSessionResult> ClientBase::CreateSession(const GameSettings& settings, Guid id)
{
    if (IsReplay()) throw DerevuvoException("Not allowed to create a session in replay");
    // This comes before Reset, so a refused call leaves the session as it was. A failure further
    // down finds it already reset.
    if (clientType == ClientType::Remote) co_return FailToCreate();
    Reset();
    gameId = id;
    Log::Info("{0} Creating session with key: {1}", LOG_PREFIX, id);
    GameState state, initial;
    try {
        state = clientType == ClientType::Local ? CreateSinglePlayerMatch(settings) : CreatePassAndPlayMatch(settings);
        initial = state.Copy();
    } catch (const std::exception& error) {
        Log::Error("{0} Failed to create the match with {1}", LOG_PREFIX, error);
        co_return FailToCreate();
    }
    if (!IsPlayable(initial, state)) co_return FailToCreate();
    // The command is added after the copy, so the initial state does not contain it. It is only
    // put on the stack here, not executed.
    state.CommandStack.push_back(std::make_shared<StartMatchCommand>(LOCAL_PLAYER_ID));
    co_return BeginMatch(std::move(initial), std::move(state));
}

CreateSessionResult ClientBase::BeginMatch(GameState initial, GameState current)
{
    ISyncedLocalGameDataManager& synced = GameManager::GetSyncedLocalGameDataManager();
    if (clientType == ClientType::PassAndPlay) {
        synced.MarkNewPassAndPlayGame(gameId);
        lastTurnGameState = std::make_unique<GameState>(initial.Copy());
        // One entry for each player state, all at 0: nobody has seen a command yet.
        lastSeenCommands.assign(initial.PlayerStates.size(), 0);
        savedSeenCommands.clear();
        currentLocalPlayerIndex = 0;
    } else if (clientType == ClientType::Local && !IsDebugSession()) {
        const bool isWeeklyChallenge = initial.IsWeeklyChallenge();
        // Older matches of the same kind give way to the new one. Their files are only noted in
        // olderSaves here. With A and B stored, a new C notes both, while A given once more notes
        // only B.
        for (const Guid& older : isWeeklyChallenge ? GetWeeklyChallengeSessions() : GetSinglePlayerSessions()) {
            if (older == gameId) continue; // the server has given it once more
            olderSaves.push_back(isWeeklyChallenge ? Paths::GetWeeklyChallengeFilePath(older)
                                                   : Paths::GetSingleplayerFilePath(older));
            if (isWeeklyChallenge) synced.DeleteWeeklyChallengeGame(older); // the others share one document with the new one
        }
        isWeeklyChallenge ? synced.MarkNewWeeklyChallengeGame(gameId) : synced.MarkNewSinglePlayerGame();
    }
    Log::Info("{0} Session created successfully", LOG_PREFIX);
    initialGameState = std::make_unique<GameState>(std::move(initial));
    hasInitializedSaveData = true;
    UpdateGameStateImmediate(std::move(current), StateUpdateReason::GameCreated);
    saveFolder = GetUsualSavePath(gameId).parent_path();
    SaveSession(gameId, false);
    PrepareSession();
    // The settings are read from initialGameState because the parameter was moved from above.
    AnalyticsHelpers::SendGameStartEvent(gameId, initialGameState->Settings, GetCurrentLocalPlayer());
    return CreateSessionResult::Success;
}

Task<bool> ClientBase::OpenSession(Guid id, GameType gameType)
{
    Log::Info("{0} Opening session: {1}...", LOG_PREFIX, id);
    Reset();
    gameId = id;
    const bool isWeeklyChallenge = clientType == ClientType::Local && gameType == GameType::WeeklyChallenge;
    // The folder must be known before a save is looked for, and OpenSavedSession also tells a
    // weekly challenge by its name.
    saveFolder = (isWeeklyChallenge ? Paths::GetWeeklyChallengeFilePath(id) : GetUsualSavePath(id)).parent_path();
    if (clientType == ClientType::Local || clientType == ClientType::PassAndPlay) co_return OpenSavedSession();
    co_return co_await OpenOnlineSession(id);
}

bool ClientBase::OpenSavedSession()
{
    // A save that is still being written must be finished before the file is read.
    WaitForSaves();
    int32_t version = 0;
    const std::filesystem::path file = GetSavePath(gameId);
    // The file is decoded straight into this session, so a failed read can leave it half filled.
    // That is why the failure branch ends with Reset.
    const bool isRead = DiskSerializationHelpers::FromLZ4CompressedDisk(file, *this, &version);
    if (TryHandleGameReadError(isRead, version)) {
        // As long as an attempt is there, its week offers no other.
        const bool isAttempt = saveFolder.filename() == Paths::WEEKLYCHALLENGE_SAVE_DIRECTORY;
        // A file of an unsupported version stays where it is, since being unreadable here does not
        // mean that it is damaged.
        if (isAttempt && VersionManager::IsGameVersionSupported(version)) SetAside(file);
        Reset();
        return false;
    }
    Log::Info("{0} Session opened, version: {1}", LOG_PREFIX, version);
    UpdateGameStateImmediate(std::move(*currentGameState), StateUpdateReason::GameJoined);
    PrepareSession();
    return true;
}

/// Bytes can decode and still be no match.
bool ClientBase::IsPlayable(const GameState& initial, const GameState& current) const
{
    // Who counts as the local player depends on the kind of session: any human in pass and play,
    // the own account online, otherwise LOCAL_PLAYER_ID.
    const auto isWhole = [&](const GameState& state) {
        const bool hasLocalPlayer = clientType == ClientType::PassAndPlay ? state.GetFirstHumanPlayer()
                                    : clientType == ClientType::Remote    ? state.TryGetPlayer(account)
                                                                          : state.TryGetPlayer(LOCAL_PLAYER_ID);
        const auto hasOwners = [&](const TileData& tile) {
            return (tile.owner == PlayerState::NO_PLAYER_ID || state.TryGetPlayer(tile.owner)) &&
                   (!tile.unit || state.TryGetPlayer(tile.unit->owner));
        };
        // The map is tested for being empty because all_of is true for no tiles at all. The
        // position may equal the length of the stack: 5 of 5 means that all is performed, 6 of 5
        // is refused.
        return hasLocalPlayer && !state.Map.tiles.empty() && std::ranges::all_of(state.Map.tiles, hasOwners) &&
               state.CurrentCommand <= state.CommandStack.size();
    };
    // The same seed and version tie the two states to one match, and the current one may not lie
    // behind the initial one.
    return isWhole(initial) && isWhole(current) && initial.Seed == current.Seed && initial.Version == current.Version &&
           initial.CurrentCommand <= current.CurrentCommand;
}

bool ClientBase::TryHandleGameReadError(bool success, int32_t version)
{
    // True tells the caller to stop, and the player has been told why. The version counts even if
    // the reading went well: a match that decodes but is too old is still refused, with
    // GameVersionTooOld.
    const bool isSupported = VersionManager::IsGameVersionSupported(version);
    if (success && isSupported) return false;
    const ErrorCode code = isSupported                                    ? ErrorCode::GameStateDeserializationFailed
                           : VersionManager::IsGameVersionTooOld(version) ? ErrorCode::GameVersionTooOld
                                                                          : ErrorCode::UnsupportedOpenVersion;
    PopupManager::ShowErrorPopup(Localization::GetErrorMessage(code));
    return true;
}

void ClientBase::PrepareSession()
{
    actionManager->Pause();
    if (clientType == ClientType::Local || clientType == ClientType::PassAndPlay) {
        Log::Info("{0} Session ready, position {1}/{2}", LOG_PREFIX, actionManager->LastSeenCommand,
                  currentGameState->CurrentCommand);
        playerData = PlayerDataUtils::PlayerDataFromPlayerStates(currentGameState->PlayerStates, {});
        hearsOfOtherDevices = GameManager::GetSyncedLocalGameDataManager().OnLocalGameChanged.Add(
            *this, [this](const SyncedGame& game) { OnLocalGameChanged(game); });
        return SessionOpened();
    }
    if (IsReplay()) {
        currentViewingPlayer = lastViewingPlayer = 1;
        // A replay starts from the beginning; for an online match JoinOnlineGame has already set
        // how far the player has seen.
        lastSeenCommand = 0;
        takingKeyFrames = TakeAllKeyFrames();
    }
    Log::Info("{0} Session ready, position {1}/{2}", LOG_PREFIX, lastSeenCommand, currentGameState->CurrentCommand);
    // The seek may end after this match was left. The pump is then gone, and a session that has
    // been closed must not be reported as opened.
    SeekToCommand(lastSeenCommand, [this, pump = Ref(*actionManager)](bool) {
        if (pump) SessionOpened();
    });
}

void ClientBase::SessionOpened()
{
    // The flag is set first, so that the manager finds the session ready when it is told. A
    // session that is not the current one becomes ready without a word to it.
    isReady = true;
    if (IsCurrent()) GameManager::Instance()->OnClientSessionOpened();
}
