/*
 * Hands out parsed rules and avatar data by version, asking the installed provider for a text only
 * when that version is not yet known. Both kinds of data run through the same template, each with
 * its own map, mutex and log texts. The public functions forward to Get or Load of one of the two
 * objects; the pointers they return stay owned by the maps, which drop nothing while the program
 * runs.
 */
#include "logic/data/QuennoriaDataManager.h"

#include "base/Log.h"
#include "logic/data/AvatarData.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/bytes/VersionManager.h"

#include <chrono>
#include <map>
#include <mutex>

IQuennoriaDataProvider* QuennoriaDataManager::provider = nullptr;

namespace {

/// All versions of one kind of data that were asked for, and what the log says about them.
template<class T> struct Versions {
    // Picks which of the provider's two methods this kind of data is read with.
    std::optional<std::string> (IQuennoriaDataProvider::*loadText)(int32_t);
    std::string_view loading, loaded, failed;
    std::map<int32_t, std::unique_ptr<T>> known{};
    // Recursive because Get still holds it when it calls Load, which locks again.
    std::recursive_mutex mutex{}; // saved matches are read on several threads, each with the rules of its version

    const T* Load(int32_t version)
    {
        const std::lock_guard lock(mutex);
        if (!QuennoriaDataManager::provider) throw std::runtime_error("Missing data provider");
        if (const auto found = known.find(version); found != known.end()) return found->second.get();
        const std::optional<std::string> text = (QuennoriaDataManager::provider->*loadText)(version);
        // An absent and an empty text count alike. Nothing is stored, so the next call asks the
        // provider again.
        if (!text || text->empty()) {
            Log::Error("Failed to load version {0}", version);
            return nullptr;
        }
        const auto start = std::chrono::steady_clock::now();
        Log::Verbose(loading, version);
        auto data = std::make_unique<T>();
        // If this throws, the half-read data is freed and the version stays unknown.
        data->Parse(*text);
        const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
        Log::Info(loaded, version, time.count());
        return known.emplace(version, std::move(data)).first->second.get();
    }

    const T* Get(int32_t version)
    {
        const std::lock_guard lock(mutex);
        if (const auto found = known.find(version); found != known.end()) return found->second.get();
        // When this fails, two errors are logged: the general one from Load and then the one that
        // names the kind of data.
        const T* data = Load(version);
        if (!data) Log::Error(failed, version);
        return data;
    }
};

Versions<GameLogicData> gameLogicDatas{&IQuennoriaDataProvider::LoadGameLogicData, "Loading game logic data version {0}...",
                                       "Game logic data version {0} loaded in {1} ms",
                                       "Could not load gameLogicData version {0}"};
Versions<AvatarData> avatarDatas{&IQuennoriaDataProvider::LoadAvatarData, "Loading avatar data version {0}...",
                                 "Avatar data version {0} loaded in {1} ms", "Could not load avatar data version {0}"};

} // namespace

namespace QuennoriaDataManager {

const GameLogicData* GetGameLogicData(int32_t version) { return gameLogicDatas.Get(version); }
const GameLogicData* LoadGameLogicData(int32_t version) { return gameLogicDatas.Load(version); }
const GameLogicData* GetLatestGameLogicData() { return GetGameLogicData(VersionManager::GAME_LOGIC_DATA_VERSION); }
const AvatarData* GetAvatarData(int32_t version) { return avatarDatas.Get(version); }
const AvatarData* LoadAvatarData(int32_t version) { return avatarDatas.Load(version); }

} // namespace QuennoriaDataManager
