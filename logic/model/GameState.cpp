/*
 * Makes, copies, searches and saves a match. Players, units and tasks are found by walking through
 * their lists from the front, with a shortcut for a player whose Id fits the seat. Copy goes
 * through Serialize and Deserialize, so both have to agree on the fields. Debts of players go to
 * the back of pendingCommandTriggers and are searched from there, so the newest is settled first.
 * The rules data is looked up on first use and kept for as long as Version stays the same.
 */
#include "logic/model/GameState.h"

#include "base/Exceptions.h"
#include "base/SubtractiveRandom.h"
#include "logic/data/GameLogicData.h"
#include "logic/data/QuennoriaDataManager.h"
#include "logic/engine/ActionBase.h"
#include "logic/engine/CommandBase.h"

#include <limits>

GameState::GameState() : Seed(SubtractiveRandom().Next(std::numeric_limits<int32_t>::min(), std::numeric_limits<int32_t>::max()))
{}
GameState::GameState(GameState&&) noexcept = default;
GameState& GameState::operator=(GameState&&) noexcept = default;
GameState::~GameState() = default;

GameState GameState::Copy() const
{
    ByteWriter writer;
    Serialize(writer, Version);
    ByteReader reader(writer.Bytes());
    // Starts with a random Seed like any new match; reading the fields puts the original one in
    // its place.
    GameState copy;
    copy.Deserialize(reader, Version);
    return copy;
}

uint8_t GameState::CurrentPlayer() const
{
    return PlayerStates.empty() ? PlayerState::NO_PLAYER_ID : PlayerStates.at(CurrentPlayerIndex).Id;
}

const GameLogicData& GameState::FindGameLogicData(int32_t gameVersion)
{
    const int32_t dataVersion = VersionManager::GetGameLogicDataVersionFromGameVersion(gameVersion);
    if (const GameLogicData* data = QuennoriaDataManager::GetGameLogicData(dataVersion)) return *data;
    throw DerevuvoException(Format("There are no rules for game version {0}", gameVersion));
}

const GameLogicData& GameState::GetGameLogicData() const
{
    // Deserialize may put another Version into a match that has already looked up its data, so the
    // pointer counts only together with the version it was found for.
    if (!gameLogicData || gameLogicDataVersion != Version) {
        gameLogicData = &FindGameLogicData(Version);
        gameLogicDataVersion = Version;
    }
    return *gameLogicData;
}

// Gives a pointer into the list itself, const if the list is. It is good only until the list moves
// its elements.
template<class L, class F> static auto* FindIn(L& list, F&& isWanted)
{
    const auto found = std::find_if(list.begin(), list.end(), isWanted);
    return found == list.end() ? nullptr : &*found;
}

const PlayerState* GameState::TryGetPlayer(uint8_t playerId) const
{
    // Ids usually sit one above their index: id 3 is tried at index 2 first. Id 0 wraps around to
    // 4294967295, fails the size check and goes on to the search, as does a player who sits
    // elsewhere.
    if (const size_t seat = playerId - 1u; seat < PlayerStates.size() && PlayerStates[seat].Id == playerId)
        return &PlayerStates[seat];
    return FindIn(PlayerStates, [&](const PlayerState& player) { return player.Id == playerId; });
}

const PlayerState& GameState::GetPlayer(uint8_t playerId) const
{
    if (const PlayerState* player = TryGetPlayer(playerId)) return *player;
    throw DerevuvoNullNotAllowedException(Format("The match has no player {0}", playerId));
}

const PlayerState* GameState::TryGetPlayer(const Guid& accountId) const
{
    return FindIn(PlayerStates, [&](const PlayerState& player) { return player.AccountId == accountId; });
}

int32_t GameState::IndexOfPlayerId(uint8_t playerId) const
{
    for (size_t i = 0; i < PlayerStates.size(); ++i)
        if (PlayerStates[i].Id == playerId) return static_cast<int32_t>(i);
    return -1;
}

const PlayerState* GameState::GetFirstHumanPlayer() const
{
    // Takes the first in turn order, dead or alive.
    return FindIn(PlayerStates, [](const PlayerState& player) { return !player.AutoPlay; });
}

uint8_t GameState::TileIsCapitalOfPlayer(WorldCoordinates coordinates) const
{
    // Compares with the tile where the player started, whoever holds it now.
    const PlayerState* player = FindIn(PlayerStates, [&](const PlayerState& p) { return p.startTile == coordinates; });
    return player ? player->Id : PlayerState::NO_PLAYER_ID;
}

const UnitState* GameState::TryGetUnit(uint32_t unitId) const
{
    // Walks over the whole map, so a caller with many ids pays for the map each time.
    const TileData* tile = FindIn(Map.tiles, [&](const TileData& t) { return t.unit && t.unit->id == unitId; });
    return tile ? tile->unit.TryGet() : nullptr;
}

TaskBase* GameState::TryGetTask(const PlayerState& player, TaskData::Type type)
{
    const auto* task = FindIn(player.tasks, [&](const auto& t) { return t->GetTaskType() == type; });
    // The list holds owning pointers, so what was found is the owner; the task stays the property
    // of the player.
    return task ? task->get() : nullptr;
}

void GameState::CheckTask(const PlayerState& player, TaskBase& task)
{
    // Nothing is remembered here about earlier reports, so a task that keeps answering true is
    // reported at each check.
    if (task.IsTaskCompleted(*this, player)) task.OnTaskCompleted(*this, player);
}

void GameState::CheckTask(const PlayerState& player, TaskData::Type type)
{
    // Goes through all tasks of the type, while TryGetTask stops at the first.
    for (const std::unique_ptr<TaskBase>& task : player.tasks)
        if (task->GetTaskType() == type) CheckTask(player, *task);
}

void GameState::CheckTasks(const PlayerState& player)
{
    // OnTaskCompleted must not add or remove tasks of this player, since the loop is still walking
    // over them.
    for (const std::unique_ptr<TaskBase>& task : player.tasks) CheckTask(player, *task);
}

void GameState::AddPendingCommandTrigger(const CommandTrigger& trigger)
{
    Log::Verbose("Adding command trigger: {0} for player {1} @ {2}", trigger.type, trigger.playerId, trigger.coordinates);
    pendingCommandTriggers.push_back(trigger);
}

static const CommandTrigger* FindNewest(const std::vector<CommandTrigger>& triggers, auto&& isWanted)
{
    const auto newest = std::find_if(triggers.rbegin(), triggers.rend(), isWanted);
    return newest == triggers.rend() ? nullptr : &*newest;
}

const CommandTrigger* GameState::TryGetPendingCommandTrigger(uint8_t playerId) const
{
    return FindNewest(pendingCommandTriggers, [&](const CommandTrigger& trigger) { return trigger.playerId == playerId; });
}

const CommandTrigger* GameState::TryGetPendingCommandTrigger(uint8_t playerId, CommandTriggerType type) const
{
    return FindNewest(pendingCommandTriggers,
                      [&](const CommandTrigger& trigger) { return trigger.playerId == playerId && trigger.type == type; });
}

void GameState::PopPendingCommandTrigger(uint8_t playerId, CommandTriggerType type)
{
    const CommandTrigger* trigger = TryGetPendingCommandTrigger(playerId, type);
    if (!trigger) throw DerevuvoException(Format("Failed to pop command trigger for player {0} with type {1}", playerId, type));
    // Logged before the erase, because trigger points at the very element that goes away.
    Log::Verbose("Popping command trigger: {0} for player {1} @ {2}", type, playerId, trigger->coordinates);
    // The distance from the start of the storage is the index: the third trigger gives 2. The
    // others keep their order, which the search for the newest relies on.
    pendingCommandTriggers.erase(pendingCommandTriggers.begin() + (trigger - pendingCommandTriggers.data()));
}

// The list is empty before the caller sees the old one, so triggers added while those are handled
// start a new list.
std::vector<CommandTrigger> GameState::PopAllPendingCommandTriggers() { return std::exchange(pendingCommandTriggers, {}); }

void GameState::Serialize(ByteWriter& writer, int32_t version) const { WriteFields(writer, *this, version); }

void GameState::Deserialize(ByteReader& reader, int32_t version)
{
    ReadFields(reader, *this, version);
    // CurrentPlayer uses the index to reach into the list, so one past the end is refused here. A
    // match without players passes with any index, as CurrentPlayer does not use it then. The
    // fields have already been overwritten when this throws.
    if (!PlayerStates.empty() && CurrentPlayerIndex >= PlayerStates.size()) throw ReadError("It is nobody's turn");
}
