/*
 * Keeps the matches here and their documents in the cloud in step, by document name. Outwards,
 * Queue holds the bytes of matches that are new, dirty or deleted, FlushSaves hands them to Send,
 * and Send remembers the version that the cloud gives back. Inwards, Fetch and the cloud's two
 * events lead to LoadIfNewer or Resolve, and Load then writes or deletes the file and raises
 * OnLocalGameChanged. The cache of known versions and the marks for dirty, queued and sending
 * matches decide together whether this device is ahead. A deletion travels as a document of a
 * single byte.
 */
#include "client/core/storage/SyncedLocalGameDataManager.h"

#include "backend/records/Json.h"
#include "base/Clock.h"
#include "base/Log.h"
#include "client/core/storage/DiskSerializationHelpers.h"
#include "client/core/storage/Paths.h"
#include "client/core/storage/SaveQueue.h"
#include "stage/core/Ref.h"
#include "stage/core/Waits.h"
#include "stage/system/Files.h"
#include "stage/system/Preferences.h"

static const std::string CACHE_KEY = "quennoria_synced_games";

/// What the cloud gives, or nothing when it fails. It is acted upon a frame later: the cloud may answer at once, while somebody walks
/// over the lists of the manager.
template<class T> static Task<T> Ask(Task<T> question)
{
    // A failure leaves this as it is: false, none or an empty list, which the callers read as
    // "could not be done".
    T answer{};
    try {
        answer = co_await question;
    } catch (const std::exception& error) {
        Log::Warning("SLGDM The cloud failed with {0}", error);
    }
    co_await NextFrame();
    co_return answer;
}

void SyncedLocalGameDataManager::Init()
{
    // Comes before the subscriptions, since every version heard of is compared with the cache.
    ReadCache();
    subscriptions.push_back(cloud.OnChanged.Add(*this, [this](const MetaData& version) { HearOfChange(version); }));
    subscriptions.push_back(
        cloud.OnConflict.Add(*this, [this](const std::vector<MetaData>& versions) { HearOfConflict(versions); }));
}

// ---- From here to the cloud

void SyncedLocalGameDataManager::Update()
{
    // FlushSaves sets the time whoever calls it, so a flush forced by Queue also puts off the next
    // regular one.
    if (Clock::Seconds() - lastSaveTime >= SAVE_FREQUENCY) FlushSaves();
}

void SyncedLocalGameDataManager::Delete(const SyncedGame& game)
{
    Log::Spam("SLGDM delete game {0}", game);
    // Forced, because a match can be deleted without being new or dirty. The mark takes the place
    // of bytes that still wait under this name.
    Queue(game.ToString(), {DELETED_BYTE}, true);
}

void SyncedLocalGameDataManager::Queue(const std::string& name, const Bytes& bytes, bool isForced)
{
    // The dirty mark is used up here: marked once and saved twice, a match is queued the first
    // time and passed over the second. The new mark stays until FlushSaves has sent it.
    const bool isNew = newGames.contains(name), isDirty = dirtyGames.erase(name) > 0;
    if (isNew || isDirty || isForced) {
        Log::Spam("SLGDM Queueing save for game {0}", name);
        // Only the latest state of a match waits; earlier bytes that were not sent are replaced.
        queuedSaves[name] = bytes;
    } else
        Log::Spam("SLGDM Asked to save, but was not dirty {0}", name);
    if (isNew || isForced) FlushSaves();
}

void SyncedLocalGameDataManager::FlushSaves()
{
    lastSaveTime = Clock::Seconds();
    for (auto at = queuedSaves.begin(); at != queuedSaves.end();) {
        const auto& [name, bytes] = *at;
        // One save per name is under way at a time. When the name is taken already, the entry
        // stays and goes with a later flush.
        if (!saveInProgress.insert(name).second) {
            Log::Spam("SLGDM Save already in progress for {0}", name);
            ++at;
            continue;
        }
        // Send gets its own copies, so the entry may be erased below. It does not touch the queue
        // during this loop, because Ask lets a frame pass first.
        Send(bytes, name);
        const bool isNew = newGames.erase(name) > 0; // a new one is sent twice, to be sure
        // A new match keeps its entry but loses its mark: the first flush sends it and leaves it,
        // and a later one, when the first save is through, sends it again and erases it.
        at = isNew ? std::next(at) : queuedSaves.erase(at);
    }
}

Task<> SyncedLocalGameDataManager::Send(Bytes bytes, std::string name)
{
    Log::Spam("SLGDM Start saving game {0} {1}", name, bytes.size());
    // The cloud gets a copy, as the bytes are needed again if it fails.
    Task<std::optional<MetaData>> saving = Ask(cloud.NativeSaveGame(bytes, name));
    const std::optional<MetaData> saved = co_await saving;
    saveInProgress.erase(name);
    if (saved) {
        Log::Verbose("SLGDM Finished saving synced game {0}, length {1}", name, bytes.size());
        // A newer version may have become known while this one was on its way; the cache must not
        // go back to an older date.
        if (!IsCacheNewerOrSame(*saved)) Remember(*saved);
    } else {
        Log::Warning("SLGDM Failed to save game {0}, will try again", name);
        queuedSaves.try_emplace(name, std::move(bytes)); // newer ones may wait already
    }
}

// ---- From the cloud to here

Task<> SyncedLocalGameDataManager::Fetch()
{
    Task<std::vector<MetaData>> fetching = Ask(cloud.NativeFetchSavedGames());
    const std::vector<MetaData> versions = co_await fetching;
    // An empty list may mean a failure or a cloud without documents, and both are tried again.
    // Each time uses up one of syncRetries; at 0 nothing more is asked.
    if (!versions.empty())
        ResolveGames(versions);
    else if (syncRetries-- > 0) {
        co_await Wait(TimeSpan::FromSeconds(RETRY_SECONDS));
        SyncGames();
    }
}

Task<> SyncedLocalGameDataManager::HearOfChange(MetaData version)
{
    co_await NextFrame();
    // For a name not heard of before this is a blank entry, which differs from the version and
    // lets it through. Device, name and date must all be the same for a repeat.
    MetaData& last = modifiedGamesReceived[version.name];
    if (last == version) {
        Log::Info("SLGDM Already received modified synced game: {0}", version);
        co_return;
    }
    Log::Info("SLGDM Modified synced game received: {0}", version);
    last = version;
    LoadIfNewer(version);
}

Task<> SyncedLocalGameDataManager::HearOfConflict(std::vector<MetaData> versions)
{
    co_await NextFrame();
    if (versions.empty()) co_return;
    // The name of the first version stands for the whole list. The lists are compared in order, so
    // the same versions in another order count as news.
    std::vector<MetaData>& last = resolveGamesReceived[versions[0].name];
    if (last == versions) {
        Log::Info("SLGDM Already received resolve conflict for this game: {0}", versions[0].name);
        co_return;
    }
    last = versions;
    ResolveGames(versions);
}

void SyncedLocalGameDataManager::ResolveGames(const std::vector<MetaData>& versions)
{
    SmallMap<std::string, std::vector<MetaData>> byName;
    for (const MetaData& version : versions) byName[version.name].push_back(version);
    // Fewer names than versions means that some name came more than once: five versions under
    // three names hold at least one conflict.
    if (byName.Size() < versions.size()) {
        Log::Spam("SLGDM Conflicting synced games received");
        for (const MetaData& version : versions) Log::Spam("SLGDM Conflicting game {0}", version);
    }
    for (const auto& [name, same] : byName) {
        const MetaData& newest = *std::max_element(same.begin(), same.end(), [](const MetaData& a, const MetaData& b) {
            return a.modificationDate < b.modificationDate;
        });
        if (same.size() > 1)
            Resolve(same, newest);
        else
            LoadIfNewer(newest);
    }
}

Task<> SyncedLocalGameDataManager::Resolve(std::vector<MetaData> versions, MetaData newest)
{
    // Refers to the coroutine's own copy of newest, so it stays valid across the waits below.
    const std::string& name = newest.name;
    if (saveInProgress.contains(name)) {
        Log::Info("SLGDM Skipping resolve sync conflict because save in progress for game {0}", name);
        co_return;
    }
    Bytes right;
    // The right bytes are sought in this order: those that wait to be sent, then the file here if
    // the cache is at least as new as the newest version, and last the cloud's newest version.
    const bool isQueued = queuedSaves.contains(name);
    if (isQueued)
        right = queuedSaves.at(name);
    else if (IsCacheNewerOrSame(newest)) {
        const std::optional<SyncedGame> game = SyncedGame::Parse(name);
        if (!game) Log::Error("SLGDM Trying to get filepath from something unknown {0}", name);
        const std::string content = game ? DiskSerializationHelpers::ReadIfThere(game->GetPath()).value_or("") : "";
        right.assign(content.begin(), content.end());
    }
    // Also the case when the file is missing or the name is unknown, not only when the cache is
    // behind.
    if (right.empty()) {
        if (const MetaData* const cached = cache.Find(name))
            Log::Info(
                "SLGDM Found a conflict {0} but we don't have the latest data (cache {1}, resolved {2}), will load and resolve",
                name, cached->modificationDate, newest.modificationDate);
        else
            Log::Info("SLGDM Found a conflict {0} but it was not in the cache, will load and resolve", name);
        // Load also stores the version here, so that this device and the cloud end up with the
        // same bytes. It gives nothing when the version could not be loaded or stored, or when
        // this device has moved ahead, and then the conflict is left alone.
        Task<Bytes> loading = Load(newest);
        right = co_await loading;
        if (right.empty()) {
            Log::Error("SLGDM Failed to resolve conflict {0}", name);
            co_return;
        }
    }
    // Bytes taken from the queue stay in it and are sent by a flush as well.
    Task<bool> resolving = Ask(cloud.NativeResolveConflicts(versions, right));
    const bool isResolved = co_await resolving;
    if (isQueued)
        Log::Info("SLGDM Resolving sync conflict where save was queued for game {0} finished with success: {1}", name,
                  isResolved);
    else
        Log::Info("SLGDM Resolving sync conflict for game {0} finished with success: {1}", name, isResolved);
}

void SyncedLocalGameDataManager::LoadIfNewer(const MetaData& version)
{
    if (!IsLocalNewerOrSame(version)) Load(version);
}

Task<SyncedLocalGameDataManager::Bytes> SyncedLocalGameDataManager::Load(MetaData version)
{
    // Used only before the first wait, since other tasks may change the cache meanwhile.
    const MetaData* const cached = cache.Find(version.name);
    Log::Info("SLGDM Will load game {0}\ncached: {1} saveInProgress: {2} queuedForSave: {3}, dirty {4}", version,
              cached ? cached->ToString() : "not in cache", saveInProgress.contains(version.name),
              queuedSaves.contains(version.name), dirtyGames.contains(version.name));
    Task<Bytes> loading = Ask(cloud.NativeLoadGame(version));
    Bytes bytes = co_await loading;
    Log::Spam("SLGDM Loaded synced game {0}, size {1}", version, bytes.size());

    const std::optional<SyncedGame> game = SyncedGame::Parse(version.name);
    SaveQueue::Wait(); // a late write must not undo what comes here
    // Whether this device is ahead is asked again, because a match can be played on while the
    // cloud answers. Say the version has date 100 and the cache had 90, so it was loaded; if the
    // match has become dirty since, the bytes are dropped here.
    if (bytes.empty())
        Log::Error("SLGDM Failed to load game {0}", version);
    else if (IsLocalNewerOrSame(version))
        Log::Error("SLGDM Loaded synced game already replaced with more recent one {0}", version);
    else if (!game)
        Log::Error("SLGDM Loaded something unknown, {0}, throwing it away", version);
    else if (bytes == Bytes{DELETED_BYTE}) {
        Log::Spam("SLGDM Loaded deleted game {0}", version);
        Log::Info("SLGDM Found a deletion of synced game, will delete locally");
        // Known from now on, so that the same mark is not loaded again.
        Remember(version);
        DeleteLocally(*game);
        // The other devices have to find the mark, too.
        const TimeSpan age = Clock::UtcNow() - DateTime::FromUnixSeconds(static_cast<int64_t>(version.modificationDate));
        // A mark of 3 minutes ago stays in the cloud, one of 6 minutes ago is removed together
        // with its document.
        if (age > TimeSpan::FromMinutes(5)) DeleteForGood(version.name);
        OnLocalGameChanged.Raise(*game);
        // The mark goes back as it is, so that Resolve can put the deletion in the place of all
        // conflicting versions.
        co_return bytes;
    } else if (StoreLocally(*game, version, bytes))
        co_return bytes;
    co_return Bytes();
}

bool SyncedLocalGameDataManager::StoreLocally(const SyncedGame& game, const MetaData& version, const Bytes& bytes)
{
    // Asked for once and kept: for a single-player match without a file, a second call would give
    // a different path, and the event below would name the wrong id.
    const std::filesystem::path file = game.GetPath();
    if (!DiskSerializationHelpers::ToDisk(bytes, file)) {
        // Only the version is kept, not the bytes: the retry compares again and loads anew if this
        // device is still behind. The manager may be gone by then, hence the Ref.
        OnStoreFailed.Raise([self = Ref<SyncedLocalGameDataManager>(this), version] {
            if (self) self->LoadIfNewer(version);
        });
        return false;
    }
    // Only after the write has succeeded. Remembered sooner, the version would count as known and
    // the retry would pass it over.
    Remember(version);
    // A single-player match comes from the cloud without an id, so the id is taken from the file's
    // name.
    OnLocalGameChanged.Raise({game.kind, Guid::Parse(file.stem().string()).value_or(Guid())});
    return true;
}

Task<> SyncedLocalGameDataManager::DeleteForGood(std::string name)
{
    Log::Info("SLGDM Permanently deleting synced game {0} from the cloud", name);
    Task<bool> deleting = Ask(cloud.NativeDeleteGame(name));
    const bool isDeleted = co_await deleting;
    Log::Info("SLGDM Deleted synced game {0} with success: {1}", name, isDeleted);
}

// ---- Here

void SyncedLocalGameDataManager::DeleteLocally(const SyncedGame& game)
{
    std::error_code ignored;
    // The document does not say which match it was, so all state files in this folder go.
    if (game.kind == SyncedGame::Kind::SinglePlayer)
        for (const auto& file : ListFiles(Paths::GetSaveDirectoryPath(Paths::SINGLEPLAYER_SAVE_DIRECTORY), "*.state"))
            std::filesystem::remove(file, ignored);
    else
        std::filesystem::remove(game.GetPath(), ignored);
}

bool SyncedLocalGameDataManager::IsCacheNewerOrSame(const MetaData& version) const
{
    const MetaData* const known = cache.Find(version.name);
    // An equal date counts as known: with 100 in the cache, a version of 100 is not loaded and one
    // of 101 is. A name that is not in the cache is never ahead.
    return known && known->modificationDate >= version.modificationDate;
}

bool SyncedLocalGameDataManager::IsLocalNewerOrSame(const MetaData& version) const
{
    const std::string& name = version.name;
    // A match that is played here passes through these in turn: dirty after a command, queued with
    // the save, being sent after the flush, and known once the cloud has taken it. Any one of them
    // keeps the cloud's version out, so progress made here is not overwritten on the way.
    const bool isKnown = IsCacheNewerOrSame(version), isBeingSent = saveInProgress.contains(name),
               isQueued = queuedSaves.contains(name), isDirty = dirtyGames.contains(name);
    Log::Spam("SLGDM Is local synced game newer or same IsCacheNewerOrSame: {0} || IsSaveInProgress: {1} || IsQueuedForSave: {2} "
              "|| IsGameDirty {3}",
              isKnown, isBeingSent, isQueued, isDirty);
    return isKnown || isBeingSent || isQueued || isDirty;
}

void SyncedLocalGameDataManager::Remember(const MetaData& version)
{
    cache[version.name] = version;
    std::string text;
    try {
        text = ToJson(cache);
    } catch (const std::exception& error) {
        Log::Error("SLGDM Failed to save cache with {0} objects: {1}", cache.Size(), error);
    }
    // Written with every version rather than at the end, so that the next start does not load
    // again what is here already.
    Preferences::SetText(CACHE_KEY, text);
    Preferences::Save();
}

void SyncedLocalGameDataManager::ReadCache()
{
    // Without a text the cache stays empty, and no version from the cloud counts as known.
    const std::string text = Preferences::GetText(CACHE_KEY);
    if (!text.empty()) try {
            // Assigned only when the whole text could be read; a failure leaves the cache as it
            // was.
            cache = FromJson<decltype(cache)>(text);
        } catch (const std::exception& error) {
            Log::Error("SLGDM Failed to read cache {0} : {1}", text, error);
        }
}
