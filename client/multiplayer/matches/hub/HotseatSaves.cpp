/*
 * Lists and deletes the matches saved on this device. A listing waits for pending writes, compares
 * the folder with the saves it already knows, and starts a worker for each new or changed file. It
 * then awaits the results, puts the present names and avatars on its own copies and sorts them.
 * The known saves are shared by all calls and hold the reading itself, so a later listing can take
 * up one that was begun before.
 */
#include "client/multiplayer/matches/hub/HotseatSaves.h"

#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/core/storage/DiskSerializationHelpers.h"
#include "client/core/storage/ISyncedLocalGameDataManager.h"
#include "client/core/storage/Paths.h"
#include "client/core/storage/SaveQueue.h"
#include "client/online/signin/AccountManager.h"
#include "client/session/saves/SessionRecords.h"
#include "logic/model/players/HotseatProfilesState.h"
#include "stage/system/Files.h"

#include <chrono>
#include <map>

namespace {

namespace fs = std::filesystem;

// Size and time together tell whether the file is still the one that was read; the reading is kept
// even if it yielded nothing.
struct KnownSave {
    uintmax_t size = 0;
    fs::file_time_type time;
    Task<std::optional<HotseatSave>> reading;
};
std::map<fs::path, KnownSave> knownSaves;

// Goes from the file clock to the system clock, then to ticks of TimeSpan. A file written one
// second after the start of 1970 gives PER_SECOND ticks, added to the date of second 0.
DateTime DateOf(fs::file_time_type time)
{
    using Ticks = std::chrono::duration<int64_t, std::ratio<1, TimeSpan::PER_SECOND>>;
    const auto since1970 = std::chrono::duration_cast<Ticks>(std::chrono::file_clock::to_sys(time).time_since_epoch());
    return DateTime::FromUnixSeconds(0) + TimeSpan(since1970.count());
}

// Runs on a worker and touches nothing shared. Every way of failing gives an empty result, which
// the listing skips.
std::optional<HotseatSave> ConvertStateOnFileToSummary(const fs::path& file, DateTime written)
{
    // The name without its extension has to be the match's id, as it is the only source of the id
    // here.
    const std::optional<Guid> id = Guid::Parse(file.stem().string());
    if (!id) {
        Log::Warning("Found file with incorrect id: {0}", file.stem().string());
        return std::nullopt;
    }
    const auto data = std::make_unique<HotseatGameData>();
    if (!DiskSerializationHelpers::FromLZ4CompressedDisk(file, *data)) return std::nullopt;
    const GameState& state = data->currentGameState;
    if (state.PlayerCount() <= 0) {
        Log::Error("{0} players in game with id {1}", state.PlayerCount(), *id);
        return std::nullopt;
    }
    HotseatSave save{{.GameId = *id, .DateLastCommand = written, .State = GameSessionState::Started},
                     GameStateSummary::Of(state)};
    // The summary is packed in the version of the saved state, as a summary from the server would
    // carry it.
    save.summary.GameSummaryData = SerializationHelpers::ToByteArray(save.state, state.Version);
    // The list is made even if no player has an id, because AddProfiles dereferences it unchecked.
    save.summary.Participators.emplace();
    for (const GamePlayerSummary& player : save.state.PlayerSummaries)
        if (player.QuennoriaId)
            save.summary.Participators->push_back(
                {.UserId = *player.QuennoriaId, .Name = player.UserName, .InvitationState = PlayerInvitationState::Accepted});
    return save;
}

/// Names and faces may have changed since it was saved.
void AddProfiles(GameSummaryViewModel& summary)
{
    summary.OwnerId = AccountManager::PlayerAccountId();
    const std::vector<PlayerProfileState>& profiles = GameManager::GetHotseatProfilesState().players;
    for (ParticipatorViewModel& person : *summary.Participators) {
        const auto profile = std::ranges::find(profiles, person.UserId, &PlayerProfileState::id);
        // Someone without a profile here keeps the name that was saved with the match.
        if (profile == profiles.end()) continue;
        if (!profile->name.empty()) person.Name = profile->name;
        if (const AvatarState* const avatar = profile->avatarState.TryGet())
            person.AvatarStateData = SerializationHelpers::ToByteArray(*avatar, VersionManager::AVATAR_VERSION);
    }
}

/// Forgets those that are gone, and has those read that are new or have changed.
void LookAtFolder()
{
    // The map starts empty and only files found now are put back, so deleted ones drop out without
    // a search for them.
    std::map<fs::path, KnownSave> former = std::exchange(knownSaves, {});
    for (const fs::path& file : ListFiles(Paths::GetSaveDirectoryPath(Paths::HOTSEAT_SAVE_DIRECTORY), "*.state")) {
        std::error_code error;
        KnownSave now{fs::file_size(file, error), fs::last_write_time(file, error), {}};
        if (error) continue;
        const auto known = former.find(file);
        if (known != former.end() && known->second.size == now.size && known->second.time == now.time)
            now.reading = known->second.reading;
        else
            now.reading = OnWorker([file, written = DateOf(now.time)]() -> std::optional<HotseatSave> {
                // A damaged file becomes an empty result and stays one until its size or time
                // changes, so it is not read again on each listing.
                try {
                    return ConvertStateOnFileToSummary(file, written);
                } catch (const std::exception& damage) {
                    Log::Warning("Failed to deserialize with: {0}", damage);
                    return std::nullopt;
                }
            });
        knownSaves[file] = std::move(now);
    }
}

} // namespace

Task<std::vector<HotseatSave>> HotseatSaves::GetHotSeatGames()
{
    // The wait comes before the look at the folder, or a half-written file could be measured and
    // read.
    SaveQueue::Wait();
    LookAtFolder();
    // A copy, because another listing may replace the shared map while this one is suspended in
    // the loop.
    const std::map<fs::path, KnownSave> listed = knownSaves;
    std::vector<HotseatSave> saves;
    for (const auto& entry : listed) {
        std::optional<HotseatSave> save = co_await entry.second.reading;
        if (!save) continue;
        // This changes the call's own copy. The cached reading keeps the saved names, and each
        // listing applies the profiles as they are then.
        AddProfiles(save->summary);
        saves.push_back(std::move(*save));
    }
    std::ranges::stable_sort(saves, std::greater(), [](const HotseatSave& save) { return save.summary.DateLastCommand; });
    co_return saves;
}

bool HotseatSaves::DeletePaPGame(const Guid& gameId)
{
    // A write still under way could otherwise put the file back after it was removed.
    SaveQueue::Wait();
    GameManager::GetSyncedLocalGameDataManager().DeletePassAndPlayGame(gameId);
    std::error_code error;
    fs::remove(Paths::GetHotseatFilePath(gameId), error);
    if (error) Log::Warning("Failed to delete the match {0}: {1}", gameId, error.message());
    // A file that was already gone is no error to remove, so that also counts as success.
    return !error;
}
