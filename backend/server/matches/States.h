#pragma once

#include "backend/records/GameRequests.h"
#include "backend/server/store/Database.h"
#include "base/DateTime.h"

#include <map>

struct GameState;

namespace Server {

/// A match at one moment. It never changes; a move makes another one.
struct Position {
    std::shared_ptr<const GameState> state;
    Bytes bytes;
};

/// The states of matches. In the database each is its bytes at the last turn's end and the commands since; in memory it stays until
/// nobody has asked for ten minutes.
class States {
public:
    explicit States(Database& database) : database(database) {}

    std::shared_ptr<const Position> Load(const Guid& game);
    /// For who only looks at many: it does not stay in memory for that.
    std::shared_ptr<const Position> Peek(const Guid& game) const;
    Bytes LoadInitial(const Guid& game);

    // These write to the database only. Once that has committed, Hold tells the memory.
    void WriteInitial(const Guid& game, const Bytes& bytes);
    void Write(const Guid& game, const Bytes& bytes);
    void Append(const Guid& game, const std::vector<QuennoriaCommandViewModel>& commands);
    void Erase(const Guid& game);

    void Hold(const Guid& game, std::shared_ptr<const Position> position);
    void LetGo(const Guid& game) { held.erase(game); }
    void LetIdleOnesGo(DateTime now);

    static GameState Decode(const Bytes& bytes);
    /// What a client has sent; throws when it is no match.
    static GameState DecodeUpload(const Bytes& sent, bool isPacked, size_t maxSize);
    static Bytes Encode(const GameState& state);

private:
    struct Held {
        std::shared_ptr<const Position> position;
        DateTime used;
    };

    Database& database;
    std::map<Guid, Held> held;
    DateTime lastTrim;
};

} // namespace Server
