/*
 * Turns a session into bytes and back, and writes, lists and deletes the files of matches.
 * SaveSession checks that the state may be saved, serializes it, hands a packed copy of local
 * matches to the synced store and queues the write; a write that fails can bring up a popup whose
 * retry saves again. Since writes wait in SaveQueue, listing and deleting let it finish first.
 * Deserialize checks what it has read before it replaces the state of the session. Replays are
 * neither saved nor loaded here.
 */
#include "client/core/GameManager.h"
#include "client/core/storage/DiskSerializationHelpers.h"
#include "client/core/storage/ISyncedLocalGameDataManager.h"
#include "client/core/storage/Paths.h"
#include "client/core/storage/SaveQueue.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/session/saves/SessionRecords.h"
#include "client/ui/buttons/UIBasicButton.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"
#include "stage/system/Files.h"

// The files of matches: what is in them, when they are written, and when they go.

namespace {

constexpr const char* REPLAYS_ARE_NOT_SAVED = "Replays cannot be serialized at this point";

// Works without a session: the failure callback holds copies of path and bytes, and a retry calls
// this function again with the same ones.
void WriteReadyBytes(const std::filesystem::path& file, const ClientBase::Bytes& data, bool showSaveErrorPopup)
{
    SaveQueue::Write(file, data, [=] {
        if (showSaveErrorPopup) ClientBase::TriggerSaveToDiskFailedPopup([=] { WriteReadyBytes(file, data, true); });
    });
}

} // namespace

void ClientBase::Serialize(ByteWriter& writer, int32_t version) const
{
    switch (clientType) {
    case ClientType::Local:
        return LocalGameData::Serialize(writer, version, *initialGameState, *currentGameState, actionManager->LastSeenCommand);
    case ClientType::PassAndPlay:
        // Pass-and-play also needs the state of the last turn and one seen command for each
        // player.
        return HotseatGameData::Serialize(writer, version, *initialGameState, *currentGameState, *lastTurnGameState,
                                          lastSeenCommands);
    case ClientType::Remote: {
        // Something else may stand in the place of an order that has not arrived, and has to be shown the next time.
        const uint16_t shown = actionManager->LastSeenCommand;
        // With 12 shown and unconfirmedFrom at 10, 10 is written. Without an unconfirmed order,
        // the shown number is written as it is.
        const auto seen = static_cast<uint16_t>(std::min<int32_t>(shown, unconfirmedFrom.value_or(shown)));
        Log::Verbose("{0} Serialize :: LastSeenCommand is {1}", LOG_PREFIX, seen);
        return RemoteGameData{seen}.Serialize(writer, version);
    }
    case ClientType::Replay:
        throw std::logic_error(REPLAYS_ARE_NOT_SAVED);
    }
}

void ClientBase::Deserialize(ByteReader& reader, int32_t version)
{
    if (IsReplay()) throw std::logic_error(REPLAYS_ARE_NOT_SAVED);
    if (clientType == ClientType::Remote) return; // its file is read when the server has sent the match
    // Shared by both local formats. It moves only the two states out of data, so the callers can
    // still read the remaining fields afterwards.
    const auto takeStates = [&](auto& data) {
        data.Deserialize(reader, version);
        // Checked before Reset, so that a file which cannot be played throws while the session
        // still has its old state.
        if (data.currentGameState.Version != version || !IsPlayable(data.initialGameState, data.currentGameState))
            throw ReadError("This is no match that can be played");
        Reset();
        initialGameState = std::make_unique<GameState>(std::move(data.initialGameState));
        currentGameState = std::make_unique<GameState>(std::move(data.currentGameState));
        hasInitializedSaveData = true;
    };
    if (clientType == ClientType::Local) {
        LocalGameData data;
        takeStates(data);
        lastSeenCommand = data.lastSeenCommand;
    } else {
        HotseatGameData data;
        takeStates(data);
        lastTurnGameState = std::make_unique<GameState>(std::move(data.lastTurnGameState));
        // One entry for each player: a short list is filled up with zeros, a long one is cut.
        data.lastSeenCommands.resize(currentGameState->PlayerStates.size());
        // savedSeenCommands remembers what the file holds. PrepareAndValidateSaveState compares it
        // with the live list to skip a save without news.
        lastSeenCommands = savedSeenCommands = data.lastSeenCommands;
        // Makes GetCurrentLocalPlayer work out the player from the loaded command stack.
        currentLocalPlayerIndex = -1;
    }
}

// ---- Writing

bool ClientBase::PrepareAndValidateSaveState()
{
    // seekBlock is held while a seek runs, when the state is only on its way to the wanted
    // command.
    if (IsReplay() || !actionManager || !hasInitializedSaveData || seekBlock) return false;
    // The online file holds nothing but the seen command, so the condition of the state does not
    // matter.
    if (clientType == ClientType::Remote) return true;
    // A match may be left behind its very first curtain, before its start has run.
    const bool isBeforeStart = currentGameState->CommandStack.size() == 1;
    // Queued commands normally forbid a save. A stack of exactly one command is the exception.
    if (isSessionEnded || isStateBroken || (currentGameState->HasQueuedCommands() && !isBeforeStart)) return false;
    if (clientType == ClientType::PassAndPlay && lastSeenCommands == savedSeenCommands) return false; // nothing has happened
    // Runs the waiting actions first, so that the file does not hold a command that is half
    // carried out.
    if (BringStateUpToDate()) return true;
    Log::Info("Failed to bring state up to date, abort save");
    // An action that has thrown here has done so outside of the pump, which would stand still.
    Loop::Current().Post([this, pump = Ref(*actionManager)] {
        // Runs later from the loop, so everything is asked again. The pump comes first, because
        // this may only be used while it exists.
        if (pump && isStateBroken && !hasGivenUp && !pump->IsAborting()) OnStepFailed(true);
    });
    return false;
}

void ClientBase::SaveSession(const Guid& id, bool showSaveErrorPopup)
{
    // A refused save leaves isSaveDue as it was, so one that is due stays due.
    if (!PrepareAndValidateSaveState()) return Log::Info("Cannot save state, no valid saveable state");
    isSaveDue = false;
    // Serialize writes the format of the client type, in the version of the current state.
    Bytes bytes = SerializationHelpers::ToByteArray(*this, currentGameState->Version);
    if (clientType != ClientType::Remote) {
        // The synced store and the file get the same packed bytes; an online match is written
        // unpacked and to the file alone.
        bytes = LZ4Pickler::Pickle(bytes);
        ISyncedLocalGameDataManager& synced = GameManager::GetSyncedLocalGameDataManager();
        if (clientType == ClientType::PassAndPlay)
            synced.SavePassAndPlayGame(bytes, id);
        else
            currentGameState->IsWeeklyChallenge() ? synced.SaveWeeklyChallengeGame(bytes, id)
                                                  : synced.SaveSinglePlayerGame(bytes);
    }
    // An online match goes on without its file, which only counts what was seen.
    const bool tellsOfFailure = showSaveErrorPopup && clientType != ClientType::Remote;
    // A failure is reported after this method has returned. The pump is therefore tested before
    // any member, and a session that has ended shows no popup.
    const auto tell = [this, pump = Ref(*actionManager), id, tellsOfFailure] {
        if (!tellsOfFailure || !pump || isSessionEnded) return;
        // Tested once more on pressing, as the match can be left while the popup is open.
        TriggerSaveToDiskFailedPopup([this, pump, id] {
            if (pump) RetrySave(id);
        });
    };
    SaveQueue::Write(GetSavePath(id), std::move(bytes), tell, olderSaves);
}

void ClientBase::RetrySave(const Guid& id)
{
    isSaveDue = true;
    if (!HasQueuedActions()) SaveSession(id, true); // else at the end of the batch, whose actions are still to be shown
}

std::filesystem::path ClientBase::GetSavePath(const Guid& id) const
{
    const std::filesystem::path usual = GetUsualSavePath(id);
    std::error_code ignored;
    // An empty saveFolder does not exist either, so the first call fills it in. Later calls keep
    // to that folder as long as it is there, even if the usual path has changed.
    if (!exists(saveFolder, ignored)) saveFolder = usual.parent_path(); // the first sign-in on a phone has renamed it
    return saveFolder / usual.filename();
}

std::filesystem::path ClientBase::GetUsualSavePath(const Guid& id) const
{
    if (IsReplay()) return Paths::GetReplayFilePath(id);
    if (clientType == ClientType::Remote) return Paths::GetMultiplayerFilePath(id);
    if (clientType == ClientType::PassAndPlay) return Paths::GetHotseatFilePath(id);
    // Only a local match gets this far, and it has two folders, depending on whether it is a
    // weekly challenge.
    const bool isWeeklyChallenge = currentGameState && currentGameState->IsWeeklyChallenge();
    return isWeeklyChallenge ? Paths::GetWeeklyChallengeFilePath(id) : Paths::GetSingleplayerFilePath(id);
}

void ClientBase::WaitForSaves() { SaveQueue::Wait(); }

void ClientBase::SaveLocalGameData(const Guid& id, const std::filesystem::path& folder, bool isWeeklyChallenge, Bytes data,
                                   bool showSaveErrorPopup)
{
    const std::filesystem::path usual =
        isWeeklyChallenge ? Paths::GetWeeklyChallengeFilePath(id) : Paths::GetSingleplayerFilePath(id);
    // A given folder replaces only the directory; the file name stays the usual one.
    WriteReadyBytes(folder.empty() ? usual : folder / usual.filename(), data, showSaveErrorPopup);
}

void ClientBase::SaveHotSeatGameState(const Guid& id, Bytes data, bool showSaveErrorPopup)
{
    WriteReadyBytes(Paths::GetHotseatFilePath(id), data, showSaveErrorPopup);
}

void ClientBase::TriggerSaveToDiskFailedPopup(std::function<void()> retry)
{
    using States = PopupButtonData::States;
    // Several writes can fail in a row. Only the first brings up the popup, and the retries of the
    // later ones are dropped.
    if (PopupManager::IsPopupShowing<BasicPopup>(SAVE_TO_DISK_FAIL_POPUP_ID)) return;
    const std::function<void()> leave = GameManager::ReturnToMenu;
    BasicPopup& popup = PopupManager::GetBasicPopup({
        Localization::Get("gamesaverbinary.unable.to.save.title"),
        Localization::Get("gamesaverbinary.unable.to.save"),
        {{"buttons.exitgame", States::None, leave, -1, true, ColorConstants::redButtonColorStates},
         {"buttons.tryagain", States::Selected, std::move(retry)}},
    });
    // This is the identifier that the check at the top looks for when the next write fails.
    popup.identifier = SAVE_TO_DISK_FAIL_POPUP_ID;
    popup.IsUnskippable = true;
    popup.Show();
}

// ---- Listing and deleting

std::vector<Guid> ClientBase::GetLocalSessions(const std::filesystem::path& folder)
{
    // Files that are still in the queue would be missing from the list.
    WaitForSaves();
    // A multimap, because two files can have the same time and a plain map would lose one of them.
    // The greater comparison puts the newest first.
    std::multimap<std::filesystem::file_time_type, Guid, std::greater<>> newestFirst;
    std::error_code ignored;
    // Files whose name is no id are left out. The error code keeps last_write_time from throwing
    // if a file vanishes meanwhile.
    for (const std::filesystem::path& file : ListFiles(folder, "*.state"))
        if (const auto id = Guid::Parse(file.stem().string())) newestFirst.emplace(last_write_time(file, ignored), *id);
    std::vector<Guid> ids;
    for (const auto& [time, id] : newestFirst) ids.push_back(id);
    return ids;
}

std::vector<Guid> ClientBase::GetSinglePlayerSessions()
{
    return GetLocalSessions(Paths::GetSaveDirectoryPath(Paths::SINGLEPLAYER_SAVE_DIRECTORY));
}

std::vector<Guid> ClientBase::GetPassAndPlaySessions()
{
    return GetLocalSessions(Paths::GetSaveDirectoryPath(Paths::HOTSEAT_SAVE_DIRECTORY));
}

std::vector<Guid> ClientBase::GetWeeklyChallengeSessions()
{
    return GetLocalSessions(Paths::GetSaveDirectoryPath(Paths::WEEKLYCHALLENGE_SAVE_DIRECTORY));
}

void ClientBase::DeleteSave(const std::filesystem::path& file)
{
    // A write still in the queue would bring the file back after it was removed.
    SaveQueue::Wait();
    std::error_code error;
    // A file that does not exist is no error for remove, so deleting twice logs nothing.
    std::filesystem::remove(file, error);
    if (error) Log::Error("Failed to delete {0}: {1}", file.string(), error.message());
}

void ClientBase::DeleteSinglePlayerGames(bool localOnly)
{
    // With localOnly the synced copy stays. The synced store takes no id for single-player
    // matches, neither here nor in SaveSession.
    if (!localOnly) GameManager::GetSyncedLocalGameDataManager().DeleteSinglePlayerGame();
    DeleteLocalGamesFromDisk(Paths::GetSaveDirectoryPath(Paths::SINGLEPLAYER_SAVE_DIRECTORY));
}

void ClientBase::DeleteSinglePlayerGame(const Guid& id, bool localOnly)
{
    if (!localOnly) GameManager::GetSyncedLocalGameDataManager().DeleteSinglePlayerGame();
    DeleteSave(Paths::GetSingleplayerFilePath(id));
}

void ClientBase::DeleteWeeklyChallengeGame(const Guid& id, bool localOnly)
{
    if (!localOnly) GameManager::GetSyncedLocalGameDataManager().DeleteWeeklyChallengeGame(id);
    DeleteSave(Paths::GetWeeklyChallengeFilePath(id));
}

void ClientBase::DeletePassAndPlayGame(const Guid& id, bool localOnly)
{
    if (!localOnly) GameManager::GetSyncedLocalGameDataManager().DeletePassAndPlayGame(id);
    DeleteSave(Paths::GetHotseatFilePath(id));
}

void ClientBase::DeleteLocalGamesFromDisk(const std::filesystem::path& folder)
{
    WaitForSaves();
    for (const std::filesystem::path& file : ListFiles(folder, "*.state")) DeleteSave(file);
}
