#pragma once

#include "logic/model/GameState.h"

/// What a file holds of a match, by the kind of its session. The version in front of it is the match's own.
///
/// A session writes the states that it holds, without copying them into a record: that is what the static Serialize is for.

/// One person's match, also the challenge of the week.
struct LocalGameData {
    GameState initialGameState;
    GameState currentGameState;
    uint16_t lastSeenCommand = 0;

    static void Serialize(ByteWriter& writer, int32_t version, const GameState& initial, const GameState& current, uint16_t seen);
    void Serialize(ByteWriter& writer, int32_t version) const;
    void Deserialize(ByteReader& reader, int32_t version);
};

/// A match at a shared device.
struct HotseatGameData {
    GameState initialGameState;
    GameState currentGameState;
    GameState lastTurnGameState;
    std::vector<uint16_t> lastSeenCommands; // by the index of the player

    static void Serialize(ByteWriter& writer, int32_t version, const GameState& initial, const GameState& current,
                          const GameState& lastTurn, std::span<const uint16_t> seen);
    void Serialize(ByteWriter& writer, int32_t version) const;
    void Deserialize(ByteReader& reader, int32_t version);
};

/// Of an online match the server has all but this.
struct RemoteGameData {
    uint16_t lastSeenCommand = 0;

    void Serialize(ByteWriter& writer, int32_t) const { writer.Write<uint16_t>(lastSeenCommand); }
    void Deserialize(ByteReader& reader, int32_t) { lastSeenCommand = reader.Read<uint16_t>(); }
};
