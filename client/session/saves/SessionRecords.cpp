/*
 * Writes and reads the records of a saved match as a plain run of values, without names or tags.
 * Each Deserialize has to read in the order in which the static Serialize of its type writes, so
 * the two change together. The other Serialize passes the record's own fields to the static one,
 * which gives both ways of saving the same format.
 */
#include "client/session/saves/SessionRecords.h"

void LocalGameData::Serialize(ByteWriter& writer, int32_t version, const GameState& initial, const GameState& current,
                              uint16_t seen)
{
    initial.Serialize(writer, version);
    current.Serialize(writer, version);
    writer.Write<uint16_t>(seen);
}

void LocalGameData::Serialize(ByteWriter& writer, int32_t version) const
{
    Serialize(writer, version, initialGameState, currentGameState, lastSeenCommand);
}

void LocalGameData::Deserialize(ByteReader& reader, int32_t version)
{
    initialGameState.Deserialize(reader, version);
    currentGameState.Deserialize(reader, version);
    lastSeenCommand = reader.Read<uint16_t>();
}

void HotseatGameData::Serialize(ByteWriter& writer, int32_t version, const GameState& initial, const GameState& current,
                                const GameState& lastTurn, std::span<const uint16_t> seen)
{
    for (const GameState* state : {&initial, &current, &lastTurn}) state->Serialize(writer, version);
    // The count goes first, in 16 bits, so the list may hold at most 65535 entries; three players
    // take four values.
    writer.Write<uint16_t>(static_cast<uint16_t>(seen.size()));
    for (const uint16_t index : seen) writer.Write<uint16_t>(index);
}

void HotseatGameData::Serialize(ByteWriter& writer, int32_t version) const
{
    Serialize(writer, version, initialGameState, currentGameState, lastTurnGameState, lastSeenCommands);
}

void HotseatGameData::Deserialize(ByteReader& reader, int32_t version)
{
    for (GameState* state : {&initialGameState, &currentGameState, &lastTurnGameState}) state->Deserialize(reader, version);
    // Sizes the list by the stored count, so that the loop below reads just as many entries as
    // were written.
    lastSeenCommands.resize(reader.Read<uint16_t>());
    for (uint16_t& index : lastSeenCommands) index = reader.Read<uint16_t>();
}
