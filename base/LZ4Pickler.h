#pragma once

#include <cstdint>
#include <span>
#include <vector>

/// Bytes made smaller, behind a small header that says how long they were. Saved matches lie on the disk like this, and clients and
/// servers send them to each other.
///
/// The header is one byte: its lowest three bits are the version of this format, 0; the highest two say whether the difference of
/// the lengths follows in 1, 2 or 4 bytes (1, 2, 3) and then one LZ4 block, or the data as they are (0).
namespace LZ4Pickler {

/// How hard it tries. Reading takes the same time.
enum class Level : uint8_t { Fast, Max };

/// Nobody has a match that is larger. Whoever sends a few bytes cannot ask for more memory than this.
inline constexpr size_t LARGEST = 64 << 20;

/// Never more than one byte longer than the data; nothing stays nothing.
std::vector<uint8_t> Pickle(std::span<const uint8_t> data, Level level = Level::Fast);
/// Throws a ReadError when that is not what Pickle makes.
std::vector<uint8_t> Unpickle(std::span<const uint8_t> pickle, size_t largest = LARGEST);

} // namespace LZ4Pickler
