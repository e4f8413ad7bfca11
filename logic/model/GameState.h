#pragma once

#include "logic/model/CommandTrigger.h"
#include "logic/model/GameSettings.h"
#include "logic/model/map/MapData.h"
#include "logic/model/players/PlayerState.h"
#include "logic/model/support/XXHash.h"

class ActionBase;
class CommandBase;
class GameLogicData;
enum class ActionType : uint16_t;
enum class CommandType : uint16_t;

/// A whole match: its settings, map and players, all commands that were given, and the actions that still have to run. Everything
/// that the rules read or change hangs here, and the bytes of a match are the bytes of this record.
///
/// A match can be moved but not copied by accident; Copy() makes another one out of its bytes. Lookups give null when there is
/// nothing to find.
struct GameState {
    NESTED_ENUMERATION(State, uint8_t, Unknown = 0, Lobby = 1, Started = 2, FinalTurn = 3, Ended = 4);

    int32_t Version = 0; // of the rules and of the bytes; it never changes
    int32_t Seed;        // of all chance; anything at first
    uint32_t CurrentTurn = 0;
    uint8_t CurrentPlayerIndex = 0; // of the player whose turn it is
    uint32_t CurrentUnitId = 0;     // the last one given out
    State CurrentState = State::Unknown;
    GameSettings Settings;
    MapData Map;
    PlayerList PlayerStates;     // in the order of their turns, nature among them
    uint16_t CurrentCommand = 0; // the next of CommandStack; those before it have been executed
    std::vector<std::shared_ptr<CommandBase>> CommandStack;
    std::vector<std::shared_ptr<ActionBase>> ActionStack; // the last one runs first
    std::vector<CommandTrigger> pendingCommandTriggers;   // what players owe, the oldest first
    bool HasFlaggedNeedForUpdateRoutes = false;

    GameState();
    GameState(GameState&&) noexcept;
    GameState& operator=(GameState&&) noexcept;
    ~GameState();
    /// The same match once more, without what is not saved.
    GameState Copy() const;

    /// The id; 0 in a match without players.
    uint8_t CurrentPlayer() const;
    /// Nature does not count.
    int32_t PlayerCount() const { return static_cast<int32_t>(PlayerStates.size()) - 1; }
    /// The rules data of this match. Throws when its version has none.
    const GameLogicData& GetGameLogicData() const;
    static const GameLogicData& FindGameLogicData(int32_t gameVersion);
    XXHash RandomHash() const { return XXHash(Seed); }
    bool IsTutorial() const { return Settings.IsTutorial(); }
    bool IsWeeklyChallenge() const { return Settings.IsWeeklyChallenge(); }

    // ---- Players

    const PlayerState* TryGetPlayer(uint8_t playerId) const;
    const PlayerState* TryGetPlayer(const Guid& accountId) const;
    PlayerState* TryGetPlayer(uint8_t playerId) { return const_cast<PlayerState*>(std::as_const(*this).TryGetPlayer(playerId)); }
    PlayerState* TryGetPlayer(const Guid& accountId)
    {
        return const_cast<PlayerState*>(std::as_const(*this).TryGetPlayer(accountId));
    }
    /// For those who cannot go on without: throws when there is none.
    const PlayerState& GetPlayer(uint8_t playerId) const;
    PlayerState& GetPlayer(uint8_t playerId) { return const_cast<PlayerState&>(std::as_const(*this).GetPlayer(playerId)); }
    /// -1 when there is no such player.
    int32_t IndexOfPlayerId(uint8_t playerId) const;
    int32_t IndexOfPlayer(const PlayerState& player) const { return IndexOfPlayerId(player.Id); }
    const PlayerState* GetFirstHumanPlayer() const;
    /// The player who started on that tile, or 0.
    uint8_t TileIsCapitalOfPlayer(WorldCoordinates coordinates) const;

    // ---- Units

    /// Passengers are not found.
    const UnitState* TryGetUnit(uint32_t unitId) const;
    UnitState* TryGetUnit(uint32_t unitId) { return const_cast<UnitState*>(std::as_const(*this).TryGetUnit(unitId)); }
    uint32_t GetNextUnitId() { return ++CurrentUnitId; }

    // ---- Tasks

    static TaskBase* TryGetTask(const PlayerState& player, TaskData::Type type);
    /// Reports the task if it has just been completed.
    void CheckTask(const PlayerState& player, TaskBase& task);
    void CheckTask(const PlayerState& player, TaskData::Type type);
    void CheckTasks(const PlayerState& player);

    // ---- Decisions that players owe

    void AddPendingCommandTrigger(const CommandTrigger& trigger);
    /// The newest one of the player, or null.
    const CommandTrigger* TryGetPendingCommandTrigger(uint8_t playerId) const;
    const CommandTrigger* TryGetPendingCommandTrigger(uint8_t playerId, CommandTriggerType type) const;
    /// Removes the newest one of that type. Throws when there is none.
    void PopPendingCommandTrigger(uint8_t playerId, CommandTriggerType type);
    std::vector<CommandTrigger> PopAllPendingCommandTriggers();

    // ---- Commands and actions (CommandRegistry.cpp, ActionRegistry.cpp)

    /// A new command of that type. Throws when there is none.
    static std::shared_ptr<CommandBase> GetCommand(CommandType type);
    static std::shared_ptr<ActionBase> GetAction(ActionType type);
    /// With the type in front.
    static void SerializeCommand(const CommandBase& command, ByteWriter& writer, int32_t version);
    static std::shared_ptr<CommandBase> DeserializeCommand(ByteReader& reader, int32_t version);
    static void SerializeAction(const ActionBase& action, ByteWriter& writer, int32_t version);
    static std::shared_ptr<ActionBase> DeserializeAction(ByteReader& reader, int32_t version);

    /// The history of the match: all its commands, and nothing else.
    std::vector<uint8_t> GetCommandStack() const;
    void LoadCommandStack(std::span<const uint8_t> bytes);
    bool HasQueuedCommands() const { return CurrentCommand < CommandStack.size(); }
    void DebugPrintActions() const;

    // ---- Whose turn comes next (GameStateQueries.cpp)

    /// Goes on to the next player who is alive, and to the next turn after the last one.
    void EndPlayerTurn(bool newTurn = false);
    int32_t GetNextPlayerIndex(int32_t index) const;
    /// The first living person at or after the index. So many players are tried; -1 is all.
    std::optional<int32_t> TryGetNextHumanPlayerIndex(int32_t index, int32_t iterations = -1) const;
    int32_t GetLivingHumanCount() const;

    // ---- Who wins (GameStateQueries.cpp)

    using Ranking = std::vector<const PlayerState*>;

    /// The list of commands has hardly any room left, so the match is decided for whoever leads.
    bool IsNearlyFull() const;
    /// True when the match is decided. The winner is the one who leads, decided or not; in old matches that may be nobody.
    bool TryGetWinner(const PlayerState*& winner) const;
    void RecalculatePlayerStateValues() const;
    Ranking GetPlayersSortedByRank() const;
    Ranking GetPlayersSortedByRankForMultiplayerResults() const;
    static Ranking GetPlayersSortedForGameMode(Ranking players, GameMode mode, bool shouldIgnoreResigns);
    static Ranking GetPlayersSortedByElimination(const Ranking& players, bool shouldIgnoreResigns);
    static void SortPlayersByScore(Ranking& players);
    static void SortPlayersByCities(Ranking& players);
    static void SortPlayersByCapitals(Ranking& players);
    static void SortPlayersByElimination(Ranking& players);

    FIELDS_OF(GameState, Version, CurrentCommand, CurrentTurn, CurrentPlayerIndex, CurrentUnitId, CurrentState, Seed, Settings,
              Map, PlayerStates, pendingCommandTriggers, CommandStack, ActionStack,
              HasFlaggedNeedForUpdateRoutes | Since{VersionManager::SKIN_PACK_3_VERSION_2})
    void Serialize(ByteWriter& writer, int32_t version) const;
    void Deserialize(ByteReader& reader, int32_t version);

private:
    // What GetGameLogicData found, and for which version.
    mutable const GameLogicData* gameLogicData = nullptr;
    mutable int32_t gameLogicDataVersion = 0;
};

template<> struct ByteForm<std::shared_ptr<CommandBase>> {
    static void Write(ByteWriter& writer, const std::shared_ptr<CommandBase>& command, int32_t version)
    {
        GameState::SerializeCommand(*command, writer, version);
    }
    static void Read(ByteReader& reader, std::shared_ptr<CommandBase>& command, int32_t version)
    {
        command = GameState::DeserializeCommand(reader, version);
    }
};
template<> struct ByteForm<std::shared_ptr<ActionBase>> {
    static void Write(ByteWriter& writer, const std::shared_ptr<ActionBase>& action, int32_t version)
    {
        GameState::SerializeAction(*action, writer, version);
    }
    static void Read(ByteReader& reader, std::shared_ptr<ActionBase>& action, int32_t version)
    {
        action = GameState::DeserializeAction(reader, version);
    }
};
