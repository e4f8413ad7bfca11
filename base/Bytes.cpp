/*
 * Writes and reads texts behind a length in groups of seven bits, where a set high bit says that
 * another group follows. A length of 300 is written as AC 02, and read as 44 + (2 << 7).
 */
#include "base/Bytes.h"

#include "base/Text.h"

void ByteWriter::CheckCount(size_t count, uint64_t limit)
{
    if (count > limit) throw std::length_error("A list of " + std::to_string(count) + " entries is too long to be written");
}

void ByteWriter::WriteText(std::string_view text)
{
    // Both checks come before the first byte is written, so a refused text leaves nothing behind.
    if (!IsUtf8(text)) throw std::invalid_argument("A text that is not UTF-8 cannot be written");
    CheckCount(text.size(), std::numeric_limits<int32_t>::max());
    size_t length = text.size();
    for (; length >= 0x80; length >>= 7) Write<uint8_t>(static_cast<uint8_t>(length | 0x80));
    Write<uint8_t>(static_cast<uint8_t>(length));
    WriteBytes({reinterpret_cast<const uint8_t*>(text.data()), text.size()});
}

std::string ByteReader::ReadText()
{
    uint64_t length = 0;
    for (int shift = 0;; shift += 7) {
        // Five groups are enough for any length that WriteText allows.
        if (shift == 35) throw ReadError("The length of a text does not end");
        const auto group = Read<uint8_t>();
        length |= static_cast<uint64_t>(group & 0x7F) << shift;
        if (group < 0x80) break;
    }
    // Fails before the string is made, so a false length reserves no memory.
    const auto bytes = Take(length);
    std::string text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    if (!IsUtf8(text)) throw ReadError("A text is not UTF-8");
    return text;
}

void ByteReader::FailEnd() { throw ReadError("The bytes end too early"); }
void ByteReader::FailCount() { throw ReadError("A count is negative, or larger than the bytes that are left"); }
