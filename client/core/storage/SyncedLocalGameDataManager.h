#pragma once

#include "base/SmallMap.h"
#include "client/core/storage/ISyncedLocalGameDataManager.h"

#include <map>
#include <set>

/// Shares matches through the cloud of the system. What is played here goes there within seconds; what another device has played
/// comes here unless this one has played on meanwhile. A deleted match leaves a mark of one byte behind, so that the others delete
/// it, too.
class SyncedLocalGameDataManager : public ISyncedLocalGameDataManager, public Owner {
public:
    static constexpr double SAVE_FREQUENCY = 5; // seconds
    static constexpr double RETRY_SECONDS = 5;
    static constexpr uint8_t DELETED_BYTE = 31;

    explicit SyncedLocalGameDataManager(NativeSyncedLocalGames& cloud) : cloud(cloud) {}
    ~SyncedLocalGameDataManager() override { LetGo(); }

    void Init() override;
    void Update() override;
    void FlushSaves() override;
    void SyncGames() override { Fetch(); }

protected:
    void Save(const SyncedGame& game, const Bytes& bytes) override { Queue(game.ToString(), bytes, false); }
    void MarkNew(const SyncedGame& game) override { newGames.insert(game.ToString()); }
    void MarkDirty(const SyncedGame& game) override { dirtyGames.insert(game.ToString()); }
    void Delete(const SyncedGame& game) override;

private:
    using MetaData = SyncedGameMetaData;

    void Queue(const std::string& name, const Bytes& bytes, bool isForced);
    Task<> Send(Bytes bytes, std::string name);

    Task<> Fetch();
    Task<> HearOfChange(MetaData version);
    Task<> HearOfConflict(std::vector<MetaData> versions);
    void ResolveGames(const std::vector<MetaData>& versions);
    Task<> Resolve(std::vector<MetaData> versions, MetaData newest);
    void LoadIfNewer(const MetaData& version);
    Task<Bytes> Load(MetaData version);
    Task<> DeleteForGood(std::string name);

    bool StoreLocally(const SyncedGame& game, const MetaData& version, const Bytes& bytes);
    static void DeleteLocally(const SyncedGame& game);

    bool IsCacheNewerOrSame(const MetaData& version) const;
    bool IsLocalNewerOrSame(const MetaData& version) const;
    void Remember(const MetaData& version);
    void ReadCache();

    NativeSyncedLocalGames& cloud;
    std::vector<Subscription> subscriptions;
    double lastSaveTime = 0;
    int syncRetries = 2; // how often an empty cloud is asked again

    SmallMap<std::string, MetaData> cache; // the version of each document that is here; kept for the next run
    std::map<std::string, MetaData> modifiedGamesReceived;
    std::map<std::string, std::vector<MetaData>> resolveGamesReceived;
    std::set<std::string> newGames;   // not sent yet
    std::set<std::string> dirtyGames; // played since they were queued
    std::map<std::string, Bytes> queuedSaves;
    std::set<std::string> saveInProgress;
};
