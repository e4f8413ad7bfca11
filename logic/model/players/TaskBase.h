#pragma once

#include "logic/data/TaskData.h"
#include "logic/model/bytes/RecordBytes.h"

#include <array>

struct GameState;
struct PlayerState;
struct TileData;
struct WorldCoordinates;

/// A goal that a player can reach once in a match. It joins the player's tasks when it is enabled, counts while the match goes
/// on, and is reported when it is reached. What each kind counts stands in TaskRules.cpp.
class TaskBase {
public:
    bool IsStarted = false;
    bool IsCompleted = false;

    TaskBase() = default;
    /// Whatever it is given, the task is started and completed.
    explicit TaskBase(bool) : IsStarted(true), IsCompleted(true) {}
    virtual ~TaskBase() = default;

    FIELDS_OF(TaskBase, IsStarted, IsCompleted)

    /// A new task of that kind. Throws when there is none.
    static std::unique_ptr<TaskBase> GetTask(TaskData::Type type);

    virtual void EnableTask() { IsStarted = true; }
    /// Counts progress. True when the goal may have been reached.
    virtual bool Bump(const GameState&, int32_t /*amount*/) { return false; }
    virtual void Reset() {}
    /// True once, when the goal is reached for the first time.
    virtual bool IsTaskCompleted(const GameState&, const PlayerState&) { return false; }
    /// Counts as reached from now on, and is reported.
    virtual void OnTaskCompleted(GameState& state, const PlayerState& player);
    /// How far it is, such as 3/5.
    virtual std::string GetCompletionStatus(const GameState&, const PlayerState&) const { return {}; }

    virtual TaskData::Type GetTaskType() const = 0;
    virtual const Description& GetDescription() const = 0;
    virtual void Serialize(ByteWriter& writer, int32_t version) const = 0;
    virtual void Deserialize(ByteReader& reader, int32_t version) = 0;
};

template<class T, TaskData::Type TYPE> class KindOfTask : public TaskBase {
public:
    using TaskBase::TaskBase;
    TaskData::Type GetTaskType() const override { return TYPE; }
    const Description& GetDescription() const override { return Describe<T>(); }
    void Serialize(ByteWriter& writer, int32_t version) const override
    {
        WriteFields(writer, static_cast<const T&>(*this), version);
    }
    void Deserialize(ByteReader& reader, int32_t version) override { ReadFields(reader, static_cast<T&>(*this), version); }
};

/// Turns without a fight.
class PacifistTask : public KindOfTask<PacifistTask, TaskData::Type::Pacifist> {
public:
    static constexpr int32_t PACIFIST_TARGET = 5;
    int32_t Turns = 0;

    using KindOfTask::KindOfTask;
    explicit PacifistTask(int32_t turns) : Turns(turns) {}
    FIELDS_OF_DERIVED(PacifistTask, TaskBase, Turns)

    bool Bump(const GameState& state, int32_t amount) override;
    void Reset() override;
    bool IsTaskCompleted(const GameState& state, const PlayerState& player) override;
    std::string GetCompletionStatus(const GameState& state, const PlayerState& player) const override;
};

/// All technologies.
class GeniusTask : public KindOfTask<GeniusTask, TaskData::Type::Genius> {
public:
    using KindOfTask::KindOfTask;

    bool IsTaskCompleted(const GameState& state, const PlayerState& player) override;
    std::string GetCompletionStatus(const GameState& state, const PlayerState& player) const override;
};

/// Cities connected to the capital.
class NetworkTask : public KindOfTask<NetworkTask, TaskData::Type::Network> {
public:
    static constexpr int32_t NETWORK_TARGET = 5;
    using KindOfTask::KindOfTask;

    bool IsTaskCompleted(const GameState& state, const PlayerState& player) override;
    std::string GetCompletionStatus(const GameState& state, const PlayerState& player) const override;
};

/// Stars in hand.
class WealthTask : public KindOfTask<WealthTask, TaskData::Type::Wealth> {
public:
    static constexpr int32_t WEALTH_TARGET = 100;
    using KindOfTask::KindOfTask;

    bool IsTaskCompleted(const GameState& state, const PlayerState& player) override;
    std::string GetCompletionStatus(const GameState& state, const PlayerState& player) const override;
};

/// Enemies killed.
class KillerTask : public KindOfTask<KillerTask, TaskData::Type::Killer> {
public:
    static constexpr int32_t KILLER_TARGET = 10;
    int32_t Kills = 0;

    using KindOfTask::KindOfTask;
    explicit KillerTask(int32_t kills) : Kills(kills) {}
    FIELDS_OF_DERIVED(KillerTask, TaskBase, Kills)

    void EnableTask() override;
    bool Bump(const GameState& state, int32_t amount) override;
    void Reset() override;
    bool IsTaskCompleted(const GameState& state, const PlayerState& player) override;
    std::string GetCompletionStatus(const GameState& state, const PlayerState& player) const override;
};

/// One large city.
class MetropolisTask : public KindOfTask<MetropolisTask, TaskData::Type::Metropolis> {
public:
    static constexpr int32_t METROPOLIS_TARGET = 5;
    using KindOfTask::KindOfTask;

    bool IsTaskCompleted(const GameState& state, const PlayerState& player) override;
    std::string GetCompletionStatus(const GameState& state, const PlayerState& player) const override;
};

/// The whole map.
class ExplorerTask : public KindOfTask<ExplorerTask, TaskData::Type::Explorer> {
public:
    int32_t ExploredTiles = 0;

    using KindOfTask::KindOfTask;
    explicit ExplorerTask(int32_t exploredTiles) : ExploredTiles(exploredTiles) {}
    FIELDS_OF_DERIVED(ExplorerTask, TaskBase, ExploredTiles)

    bool Bump(const GameState& state, int32_t amount) override;
    bool IsTaskCompleted(const GameState& state, const PlayerState& player) override;
    std::string GetCompletionStatus(const GameState& state, const PlayerState& player) const override;
};

/// The lighthouses in the corners of the map.
class ExploreLightHouseTask : public KindOfTask<ExploreLightHouseTask, TaskData::Type::ExploreLighthouses> {
public:
    using KindOfTask::KindOfTask;

    static std::array<WorldCoordinates, 4> GetCorners(const GameState& state);
    static int32_t GetNumLighthousesExploredBy(uint8_t playerId, const GameState& state);
    /// NULL_COORDINATES when the player has found none.
    static WorldCoordinates TryGetFirstDiscoveredLighthouseTile(uint8_t playerId, const GameState& state);
    /// The tile is one of the corners.
    static bool EvaluateTile(const TileData& tile, const GameState& state);
    static constexpr bool ShouldUseLighthouseTasks(const GameState&) { return true; }

    bool IsTaskCompleted(const GameState& state, const PlayerState& player) override;
    std::string GetCompletionStatus(const GameState& state, const PlayerState& player) const override;
};

/// A task among others stands behind its type.
template<> struct ByteForm<std::unique_ptr<TaskBase>> {
    static void Write(ByteWriter& writer, const std::unique_ptr<TaskBase>& task, int32_t version);
    static void Read(ByteReader& reader, std::unique_ptr<TaskBase>& task, int32_t version);
};
