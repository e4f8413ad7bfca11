#pragma once

#include "base/Bytes.h"
#include "base/Log.h"
#include "logic/model/bytes/VersionManager.h"

#include <optional>

/// A record that writes and reads itself in the layout of a game version. Reading starts from a freshly made record.
template<class T>
concept IBinarySerializable = requires(const T& written, T& read, ByteWriter& writer, ByteReader& reader, int32_t version)
{
    written.Serialize(writer, version);
    read.Deserialize(reader, version);
};

/// The envelope in which a record is stored and sent: its version, then its bytes in the layout of that version.
///
///     const std::vector<uint8_t> bytes = SerializationHelpers::ToByteArray(state, state.Version);
///     if (std::optional<GameState> copy = SerializationHelpers::FromByteArray<GameState>(bytes)) use(*copy);
namespace SerializationHelpers {

/// Throws when the record cannot be written, since that means it is broken.
template<IBinarySerializable T> std::vector<uint8_t> ToByteArray(const T& record, int32_t version)
{
    ByteWriter writer;
    writer.Write<int32_t>(version);
    record.Serialize(writer, version);
    return std::move(writer.Bytes());
}

inline int32_t ReadVersion(ByteReader& reader) { return reader.Read<int32_t>(); }

/// The record, or none and a warning when the bytes do not hold one. No bytes at all give none without a word. The version is
/// the one that was read, or the current one when it was not reached.
template<IBinarySerializable T> std::optional<T> FromByteArray(std::span<const uint8_t> bytes, int32_t* version = nullptr)
{
    int32_t read = VersionManager::GAME_VERSION;
    std::optional<T> record;
    if (!bytes.empty()) try {
            ByteReader reader(bytes);
            read = ReadVersion(reader);
            record.emplace().Deserialize(reader, read);
        } catch (const std::exception& error) {
            record.reset();
            Log::Warning("Failed to deserialize with error {0}", error);
        }
    if (version) *version = read;
    return record;
}

/// The version alone; none, and an error in the log, when not even that is there.
std::optional<int32_t> PeekVersion(std::span<const uint8_t> bytes);

} // namespace SerializationHelpers
