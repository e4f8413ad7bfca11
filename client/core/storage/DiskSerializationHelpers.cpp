/*
 * Moves saved bytes to and from disk and reports file errors as results instead of throwing them.
 * Packed and unpacked data are told apart by their first four bytes, on which both IsNewer and
 * Unpack rely.
 */
#include "client/core/storage/DiskSerializationHelpers.h"

#include "stage/system/Files.h"

/// An envelope that was never packed: its first bytes are a version, and no packed data begin like that.
static bool BeginsWithVersion(std::span<const uint8_t> bytes)
{
    // As a little-endian number these four bytes are 1 to 127: 05 00 00 00 is version 5, while 80
    // 00 00 00 and four zeros are none.
    return bytes.size() >= 4 && bytes[0] > 0 && bytes[0] < 0x80 && bytes[1] == 0 && bytes[2] == 0 && bytes[3] == 0;
}

bool DiskSerializationHelpers::ToDisk(std::span<const uint8_t> bytes, const std::filesystem::path& file,
                                      std::exception_ptr* failure)
{
    try {
        ReplaceFile(file, {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
        return true;
    } catch (const std::exception& error) {
        Log::Error("Failed to save data with error {0}", error);
        // Keeps the exception alive beyond this block, so that IsDiskFullException can look at it
        // later.
        if (failure) *failure = std::current_exception();
        return false;
    }
}

bool DiskSerializationHelpers::IsDiskFullException(const std::exception_ptr& failure)
{
    if (failure) try {
            // Throwing it again is the way to learn its type. Anything but a FileError counts as
            // not full.
            std::rethrow_exception(failure);
        } catch (const FileError& error) {
            return error.isFull;
        } catch (...) {
        }
    return false;
}

std::optional<std::string> DiskSerializationHelpers::ReadIfThere(const std::filesystem::path& file)
{
    std::error_code ignored;
    if (std::filesystem::exists(file, ignored)) try {
            return ReadFile(file);
        } catch (const FileError& error) {
            Log::Warning("Failed to load from disk with error {0}", error);
        }
    return std::nullopt;
}

bool DiskSerializationHelpers::IsNewer(const std::filesystem::path& file)
{
    const std::string content = ReadIfThere(file).value_or("");
    // The first byte is enough, since the check before it has proved the other three zero. A
    // missing or unreadable file gives an empty text and so false.
    return BeginsWithVersion(AsBytes(content)) && content[0] > VersionManager::GAME_VERSION;
}

std::vector<uint8_t> DiskSerializationHelpers::Unpack(std::span<const uint8_t> bytes)
{
    try {
        // Leads to the handler below, which returns such bytes unchanged.
        if (BeginsWithVersion(bytes)) throw ReadError("These bytes are not packed");
        std::vector<uint8_t> unpacked = LZ4Pickler::Unpickle(bytes);
        // An empty result counts as a failure unless the input was empty, too.
        if (unpacked.empty() && !bytes.empty()) throw ReadError("Failed to uncompress");
        return unpacked;
    } catch (const ReadError& error) {
        Log::Warning("LZ4 uncompress failed with {0}", error);
        if (!BeginsWithVersion(bytes)) return {}; // what stands there would pass for a version
        return {bytes.begin(), bytes.end()};
    }
}
