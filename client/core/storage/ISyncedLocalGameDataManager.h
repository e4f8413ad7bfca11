#pragma once

#include "client/core/storage/SyncedGame.h"

/// Shares the matches of this device with the player's other ones. Whoever saves, plays or deletes a match says so here. This one is
/// for systems without a cloud and does nothing.
class ISyncedLocalGameDataManager {
public:
    using Bytes = std::vector<uint8_t>;

    virtual ~ISyncedLocalGameDataManager() = default;

    virtual void Init() {}       // once the player is signed in
    virtual void Update() {}     // each frame
    virtual void FlushSaves() {} // before the program ends
    virtual void SyncGames() {}  // right after Init

    void SaveSinglePlayerGame(const Bytes& bytes) { Save({}, bytes); }
    void SaveWeeklyChallengeGame(const Bytes& bytes, const Guid& id) { Save({Kind::WeeklyChallenge, id}, bytes); }
    void SavePassAndPlayGame(const Bytes& bytes, const Guid& id) { Save({Kind::PassAndPlay, id}, bytes); }

    void MarkNewSinglePlayerGame() { MarkNew({}); }
    void MarkNewWeeklyChallengeGame(const Guid& id) { MarkNew({Kind::WeeklyChallenge, id}); }
    void MarkNewPassAndPlayGame(const Guid& id) { MarkNew({Kind::PassAndPlay, id}); }

    void MarkDirtySinglePlayerGame() { MarkDirty({}); } // with every command
    void MarkDirtyWeeklyChallengeGame(const Guid& id) { MarkDirty({Kind::WeeklyChallenge, id}); }
    void MarkDirtyPassAndPlayGame(const Guid& id) { MarkDirty({Kind::PassAndPlay, id}); }

    void DeleteSinglePlayerGame() { Delete({}); }
    void DeleteWeeklyChallengeGame(const Guid& id) { Delete({Kind::WeeklyChallenge, id}); }
    void DeletePassAndPlayGame(const Guid& id) { Delete({Kind::PassAndPlay, id}); }

    /// Another device has played on or deleted a match, and its file here has changed or is gone.
    Event<const SyncedGame&> OnLocalGameChanged;
    /// What another device has played could not be written here. The function tries again.
    static inline Event<const std::function<void()>&> OnStoreFailed;

protected:
    using Kind = SyncedGame::Kind;

    virtual void Save(const SyncedGame&, const Bytes&) {}
    virtual void MarkNew(const SyncedGame&) {}
    virtual void MarkDirty(const SyncedGame&) {}
    virtual void Delete(const SyncedGame&) {}
};
