/*
 * Packs bytes with LZ4 and unpacks them, storing them as they are when packing gains nothing. The
 * header holds how many bytes were saved, not the length itself, so reading adds that number to
 * the size of the block. That sum is checked before memory is taken for the result.
 */
#include "base/LZ4Pickler.h"

#include "base/Bytes.h"

#include <lz4.h>
#include <lz4hc.h>

namespace {

constexpr int VERSION_BITS = 7;
constexpr int LONGEST_RATIO = 255; // LZ4 cannot reach more

// The sizes go to LZ4 as int, so callers must keep data within LARGEST. A failed call returns 0
// and leaves the block empty, which Pickle takes as not shorter.
std::vector<uint8_t> Compress(std::span<const uint8_t> data, LZ4Pickler::Level level)
{
    const int length = static_cast<int>(data.size()), room = LZ4_compressBound(length);
    std::vector<uint8_t> block(static_cast<size_t>(room));
    const auto* const from = reinterpret_cast<const char*>(data.data());
    auto* const to = reinterpret_cast<char*>(block.data());
    block.resize(static_cast<size_t>(level == LZ4Pickler::Level::Fast
                                         ? LZ4_compress_fast(from, to, length, room, 1)
                                         : LZ4_compress_HC(from, to, length, room, LZ4HC_CLEVEL_MAX)));
    return block;
}

} // namespace

std::vector<uint8_t> LZ4Pickler::Pickle(std::span<const uint8_t> data, Level level)
{
    if (data.empty()) return {};
    const std::vector<uint8_t> block = data.size() > LARGEST ? std::vector<uint8_t>() : Compress(data, level);
    const bool isShorter = !block.empty() && block.size() < data.size();
    // For 1000 bytes packed into 300 the difference is 700: code 2, first byte 0x80, 303 bytes in
    // all. When the block is longer this wraps round, but code 0 then leaves it unused.
    const size_t difference = data.size() - block.size();
    const int code = !isShorter ? 0 : difference <= 0xff ? 1 : difference <= 0xffff ? 2 : 3;

    ByteWriter writer;
    writer.Write<uint8_t>(static_cast<uint8_t>(code << 6));
    if (code == 1) writer.Write<uint8_t>(static_cast<uint8_t>(difference));
    if (code == 2) writer.Write<uint16_t>(static_cast<uint16_t>(difference));
    if (code == 3) writer.Write<uint32_t>(static_cast<uint32_t>(difference));
    writer.WriteBytes(isShorter ? block : data);
    return std::move(writer.Bytes());
}

std::vector<uint8_t> LZ4Pickler::Unpickle(std::span<const uint8_t> pickle, size_t largest)
{
    if (pickle.empty()) return {};
    ByteReader reader(pickle);
    const auto flags = reader.Read<uint8_t>();
    if (flags & VERSION_BITS) throw ReadError("These bytes are not packed, or by a newer version");
    const int code = flags >> 6;
    const uint64_t difference = code == 0   ? 0
                                : code == 1 ? reader.Read<uint8_t>()
                                : code == 2 ? reader.Read<uint16_t>()
                                            : reader.Read<uint32_t>();
    const std::span<const uint8_t> block = reader.ReadBytes(reader.Left());
    if (difference == 0) return {block.begin(), block.end()};
    const uint64_t length = block.size() + difference;
    // A block of 10 bytes can give at most 2550. The sum is made in 64 bits, so a 4-byte
    // difference cannot wrap it.
    if (length > largest || length > block.size() * LONGEST_RATIO) throw ReadError("No packed bytes can be that long");

    std::vector<uint8_t> data(length);
    const int written = LZ4_decompress_safe(reinterpret_cast<const char*>(block.data()), reinterpret_cast<char*>(data.data()),
                                            static_cast<int>(block.size()), static_cast<int>(length));
    // A negative result means a malformed block, a smaller one a false length.
    if (written != static_cast<int>(length)) throw ReadError("The packed bytes are damaged");
    return data;
}
