#pragma once

#include "base/Description.h"
#include "base/Event.h"
#include "base/Format.h"
#include "base/Task.h"

#include <filesystem>

/// A match that lies only on this device, and in the player's cloud if there is one. Its document there is called after it:
/// "quen_single_player", "wc_" or "pp_" and the match.
struct SyncedGame {
    NESTED_ENUMERATION(Kind, int32_t, SinglePlayer, WeeklyChallenge, PassAndPlay);

    Kind kind = Kind::SinglePlayer;
    Guid id; // in the cloud there is one single-player match at most, whatever its id is

    std::string ToString() const;
    static std::optional<SyncedGame> Parse(std::string_view document);

    /// Where it lies here. Of single-player matches, without an id, it is the one that is there, or a new one.
    std::filesystem::path GetPath() const;

    friend bool operator==(const SyncedGame&, const SyncedGame&) = default;
};

/// One version of a document in the cloud.
struct SyncedGameMetaData {
    std::string deviceName; // that wrote it
    std::string name;
    double modificationDate = 0; // seconds since 1970
    FIELDS_OF(SyncedGameMetaData, deviceName, name, modificationDate)

    std::string ToString() const { return Format("{0} {1} {2}", deviceName, name, modificationDate); }
    friend bool operator==(const SyncedGameMetaData&, const SyncedGameMetaData&) = default;
};

/// The documents that the system keeps for all devices of a player. Whoever brings a game to a system with such a cloud writes one
/// of these. It raises its events on the main thread; its tasks may end on any.
class NativeSyncedLocalGames {
public:
    virtual ~NativeSyncedLocalGames() = default;

    /// Another device has changed a document.
    Event<const SyncedGameMetaData&> OnChanged;
    /// Several devices have changed one, and nobody knows which version is right.
    Event<const std::vector<SyncedGameMetaData>&> OnConflict;

    /// The current version of every document; several where there is a conflict.
    virtual Task<std::vector<SyncedGameMetaData>> NativeFetchSavedGames() = 0;
    /// None when it could not be done.
    virtual Task<std::optional<SyncedGameMetaData>> NativeSaveGame(std::vector<uint8_t> bytes, std::string name) = 0;
    /// Empty when it could not be done.
    virtual Task<std::vector<uint8_t>> NativeLoadGame(SyncedGameMetaData version) = 0;
    virtual Task<bool> NativeDeleteGame(std::string name) = 0;
    /// These bytes take the place of all those versions.
    virtual Task<bool> NativeResolveConflicts(std::vector<SyncedGameMetaData> versions, std::vector<uint8_t> bytes) = 0;
};
