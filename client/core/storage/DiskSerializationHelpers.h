#pragma once

#include "base/LZ4Pickler.h"
#include "logic/model/bytes/Serialization.h"

#include <exception>
#include <filesystem>
#include <string>

/// How records lie on the disk: in the envelope in which they travel (their version, then their bytes), saved matches also packed.
/// Readers take both forms. A write either comes to its end or leaves the old file as it was.
///
///     DiskSerializationHelpers::ToDisk(DiskSerializationHelpers::ToLZ4CompressedByteArray(match, match.Version), file);
///     if (auto match = DiskSerializationHelpers::FromLZ4CompressedDisk<LocalGameData>(file)) Resume(*match);
namespace DiskSerializationHelpers {

/// Writes bytes that are ready. What goes wrong is logged and handed over, never thrown.
bool ToDisk(std::span<const uint8_t> bytes, const std::filesystem::path& file, std::exception_ptr* failure = nullptr);
/// There was no room for it.
bool IsDiskFullException(const std::exception_ptr& failure);

/// The bytes of a file. None, without a word, when there is no such file, and with a warning when it cannot be read.
std::optional<std::string> ReadIfThere(const std::filesystem::path& file);
/// A newer version of the game has written it, and will want to read it again.
bool IsNewer(const std::filesystem::path& file);
/// What was packed, or the bytes themselves when they were never packed. None when they are damaged.
std::vector<uint8_t> Unpack(std::span<const uint8_t> bytes);

inline std::span<const uint8_t> AsBytes(std::string_view content)
{
    return {reinterpret_cast<const uint8_t*>(content.data()), content.size()};
}

template<IBinarySerializable T>
bool ToDisk(const T& record, const std::filesystem::path& file, int32_t version, std::exception_ptr* failure = nullptr)
{
    std::vector<uint8_t> bytes;
    try {
        bytes = SerializationHelpers::ToByteArray(record, version);
    } catch (const std::exception& error) {
        Log::Error("Failed to save data with error {0}", error);
        if (failure) *failure = std::current_exception();
        return false;
    }
    return ToDisk(bytes, file, failure);
}

template<IBinarySerializable T> std::vector<uint8_t> ToLZ4CompressedByteArray(const T& record, int32_t version)
{
    return LZ4Pickler::Pickle(SerializationHelpers::ToByteArray(record, version));
}

// Readers give nothing when there is no such file, or no such record in it. The version is the one that was read, or the current one
// when it was not reached.

template<IBinarySerializable T>
std::optional<T> FromLZ4CompressedByteArray(std::span<const uint8_t> bytes, int32_t* version = nullptr)
{
    return SerializationHelpers::FromByteArray<T>(Unpack(bytes), version);
}

template<IBinarySerializable T> std::optional<T> FromDisk(const std::filesystem::path& file, int32_t* version = nullptr)
{
    return SerializationHelpers::FromByteArray<T>(AsBytes(ReadIfThere(file).value_or("")), version);
}

template<IBinarySerializable T>
std::optional<T> FromLZ4CompressedDisk(const std::filesystem::path& file, int32_t* version = nullptr)
{
    return FromLZ4CompressedByteArray<T>(AsBytes(ReadIfThere(file).value_or("")), version);
}

/// Into a record that is there already. When that fails, the record may be half filled and is of no use any more.
template<IBinarySerializable T>
bool FromLZ4CompressedDisk(const std::filesystem::path& file, T& record, int32_t* version = nullptr)
{
    int32_t read = VersionManager::GAME_VERSION;
    const std::optional<std::string> content = ReadIfThere(file);
    bool isRead = false;
    if (content) try {
            const std::vector<uint8_t> bytes = Unpack(AsBytes(*content));
            ByteReader reader(bytes);
            read = SerializationHelpers::ReadVersion(reader);
            record.Deserialize(reader, read);
            isRead = true;
        } catch (const std::exception& error) {
            Log::Warning("Failed to deserialize with: {0}", error);
        }
    if (version) *version = read;
    return isRead;
}

} // namespace DiskSerializationHelpers
