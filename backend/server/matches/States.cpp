/*
 * Keeps each match as bytes and commands in the database, and as a decoded position in memory.
 * Peek rebuilds a position by running the stored commands on the stored bytes, and Load also keeps
 * it in held. Write sets new bytes and drops the commands, while Append adds to them. Neither
 * touches held, so until Hold or LetGo is called, Load and Peek go on giving the old position.
 */
#include "backend/server/matches/States.h"

#include "backend/records/MapSize.h"
#include "backend/server/Tally.h"
#include "base/Clock.h"
#include "base/LZ4Pickler.h"
#include "logic/engine/ActionManager.h"
#include "logic/engine/CommandBase.h"
#include "logic/model/GameState.h"
#include "logic/model/bytes/Serialization.h"

#include <malloc.h>

namespace Server {

GameState States::Decode(const Bytes& bytes) { return SerializationHelpers::FromByteArray<GameState>(bytes).value(); }

GameState States::DecodeUpload(const Bytes& sent, bool isPacked, size_t maxSize)
{
    // Packed data is limited while it is unpacked; the next check covers what came unpacked.
    const Bytes bytes = isPacked ? LZ4Pickler::Unpickle(sent, maxSize) : sent;
    if (bytes.size() > maxSize) throw std::invalid_argument("Too large");
    // The envelope's and the match's own; rules of any other version would have to be read first.
    ByteReader reader(bytes);
    // The limit has to be in the reader before Deserialize comes to the map.
    reader.longestSide = MapSizeExtensions::MAX_MAP_SIZE;
    const int32_t version = SerializationHelpers::ReadVersion(reader);
    // The second version is read through a copy, so the reader itself still stands before it when
    // Deserialize begins. It is not looked at when the first is unsupported.
    if (ByteReader ahead = reader;
        !VersionManager::IsGameVersionSupported(version) || SerializationHelpers::ReadVersion(ahead) != version)
        throw std::invalid_argument("Another version");
    GameState state;
    state.Deserialize(reader, version);
    return state;
}

Bytes States::Encode(const GameState& state) { return SerializationHelpers::ToByteArray(state, state.Version); }

std::shared_ptr<const Position> States::Load(const Guid& game)
{
    // Hold is called even for a position that was in memory already, as this is what starts its
    // ten minutes again.
    const auto position = Peek(game);
    Hold(game, position);
    return position;
}

std::shared_ptr<const Position> States::Peek(const Guid& game) const
{
    if (const auto found = held.find(game); found != held.end()) return found->second.position;
    const std::string id = game.ToString();
    Bytes bytes = database.Run("SELECT bytes FROM states WHERE game = ?", {id}).at(0).Blob(0);
    const auto state = std::make_shared<GameState>(Decode(bytes));
    ActionManager manager(*state);
    // Each command was made for the state that the one before it left, so the order matters.
    const auto commands = database.Run("SELECT bytes FROM commands WHERE game = ? ORDER BY place", {id});
    for (const Database::Row& row : commands)
        if (std::string error; !manager.ExecuteCommand(CommandBase::FromByteArray(row.Blob(0)), error))
            throw std::runtime_error(Format("A stored command of the match {0} is refused: {1}", id, error));
    // A position's bytes must be those of its state. Without commands the stored ones still are,
    // which saves encoding.
    if (!commands.empty()) bytes = Encode(*state);
    return std::make_shared<Position>(state, std::move(bytes));
}

Bytes States::LoadInitial(const Guid& game)
{
    return database.Run("SELECT bytes FROM initial_states WHERE game = ?", {game.ToString()}).at(0).Blob(0);
}

void States::WriteInitial(const Guid& game, const Bytes& bytes)
{
    database.Run("REPLACE INTO initial_states VALUES (?, ?)", {game.ToString(), bytes});
}

// The new bytes already contain what the commands did. If these stayed, Peek would run them a
// second time, so both statements belong in one transaction.
void States::Write(const Guid& game, const Bytes& bytes)
{
    database.Run("REPLACE INTO states VALUES (?, ?)", {game.ToString(), bytes});
    database.Run("DELETE FROM commands WHERE game = ?", {game.ToString()});
}

void States::Append(const Guid& game, const std::vector<QuennoriaCommandViewModel>& commands)
{
    // The index becomes the place by which Peek sorts. SerializedData must be present.
    for (const QuennoriaCommandViewModel& command : commands)
        database.Run("INSERT INTO commands VALUES (?, ?, ?)",
                     {game.ToString(), int64_t(command.CommandIndex), *command.SerializedData});
}

void States::Erase(const Guid& game)
{
    for (const char* const statement : {"DELETE FROM initial_states WHERE game = ?", "DELETE FROM states WHERE game = ?",
                                        "DELETE FROM commands WHERE game = ?"})
        database.Run(statement, {game.ToString()});
}

// Who still has the earlier position keeps it unchanged, for only the pointer in the map is
// replaced.
void States::Hold(const Guid& game, std::shared_ptr<const Position> position)
{
    held[game] = {std::move(position), Clock::UtcNow()};
}

void States::LetIdleOnesGo(DateTime now)
{
    constexpr TimeSpan TRIM_INTERVAL = TimeSpan::FromSeconds(30);
    std::erase_if(held, [&](const auto& entry) { return HasPassed(TimeSpan::FromMinutes(10), entry.second.used, now); });
    // The allocator would keep what a burst has needed.
    if (!HasPassed(TRIM_INTERVAL, lastTrim, now)) return;
    lastTrim = now;
    malloc_trim(0);
}

} // namespace Server
