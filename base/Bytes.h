#pragma once

#include <array>
#include <bit>
#include <concepts>
#include <cstdint>
#include <cstring>
#include <limits>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

/// Numbers and texts as bytes, the lowest byte first. A text is its length in groups of seven bits, lowest group first, and its
/// UTF-8 bytes.

static_assert(std::endian::native == std::endian::little, "The bytes of numbers are copied as they lie in memory.");

template<class T>
concept Number = std::is_arithmetic_v<T> && !std::same_as<T, bool>;

/// The bytes do not hold what was expected.
class ReadError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

class ByteWriter {
public:
    template<Number T> void Write(std::type_identity_t<T> value)
    {
        for (const uint8_t byte : std::bit_cast<std::array<uint8_t, sizeof(T)>>(value)) bytes.push_back(byte);
    }
    void WriteBool(bool value) { Write<uint8_t>(value ? 1 : 0); }
    /// Throws when the text is not UTF-8.
    void WriteText(std::string_view text);
    void WriteBytes(std::span<const uint8_t> more) { bytes.insert(bytes.end(), more.begin(), more.end()); }
    /// A count in the given width. One that does not fit throws: a shortened one would lose everything behind it.
    template<Number T> void WriteCount(size_t count)
    {
        CheckCount(count, std::numeric_limits<T>::max());
        Write<T>(static_cast<T>(count));
    }
    /// Writes a block behind its own length in bytes, as int32; body fills the block.
    template<class F> void WriteBlock(F&& body)
    {
        const size_t place = bytes.size();
        Write<int32_t>(0);
        body();
        const size_t length = bytes.size() - place - sizeof(int32_t);
        CheckCount(length, std::numeric_limits<int32_t>::max());
        const auto written = static_cast<int32_t>(length);
        std::memcpy(bytes.data() + place, &written, sizeof written);
    }

    size_t Size() const { return bytes.size(); }
    std::vector<uint8_t>& Bytes() { return bytes; }

private:
    static void CheckCount(size_t count, uint64_t limit);

    std::vector<uint8_t> bytes;
};

/// Reads what lies in somebody else's bytes, which have to outlive it. Whatever is not there throws ReadError.
class ByteReader {
public:
    explicit ByteReader(std::span<const uint8_t> bytes) : rest(bytes) {}

    template<Number T> T Read()
    {
        T value;
        std::memcpy(&value, Take(sizeof(T)).data(), sizeof(T));
        return value;
    }
    bool ReadBool() { return Read<uint8_t>() != 0; }
    std::string ReadText();
    std::span<const uint8_t> ReadBytes(size_t count) { return Take(count); }
    /// A count of entries that take at least so many bytes each. One that the rest cannot hold fails before anything is reserved.
    template<Number T> size_t ReadCount(size_t leastBytesEach = 1)
    {
        const T count = Read<T>();
        if constexpr (std::is_signed_v<T>)
            if (count < 0) FailCount();
        if (static_cast<uint64_t>(count) * leastBytesEach > rest.size()) FailCount();
        return static_cast<size_t>(count);
    }
    /// A block behind its own length, with an end of its own.
    ByteReader ReadBlock() { return ByteReader(Take(ReadCount<int32_t>())); }

    size_t Left() const { return rest.size(); }

    uint16_t longestSide = std::numeric_limits<uint16_t>::max(); // of a map, where strangers have sent it

private:
    std::span<const uint8_t> Take(size_t count)
    {
        if (count > rest.size()) FailEnd();
        const auto taken = rest.first(count);
        rest = rest.subspan(count);
        return taken;
    }
    [[noreturn]] static void FailEnd();
    [[noreturn]] static void FailCount();

    std::span<const uint8_t> rest;
};
