/*
 * Reads just the version at the front of a stored record, without decoding what follows.
 */
#include "logic/model/bytes/Serialization.h"

std::optional<int32_t> SerializationHelpers::PeekVersion(std::span<const uint8_t> bytes)
{
    try {
        ByteReader reader(bytes);
        return ReadVersion(reader);
    } catch (const ReadError& error) {
        // Only ReadError becomes an empty result; other exceptions go on to the caller.
        Log::Error("Failed to peek version with error {0}", error);
        return std::nullopt;
    }
}
