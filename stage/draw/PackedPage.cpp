/*
 * Packs a page of pixels into one string of bytes and reads it back: width and height, then LZ4
 * blocks, each behind its length. No block says which band it holds, so packing, unpacking and
 * uploading all walk the list from Bands() and take the blocks strictly in turn. Unpack() gives
 * rows of the full size only, while PageUpload sends one band of any size per call.
 */
#include "stage/draw/PackedPage.h"

#include "base/Format.h"
#include "stage/draw/Texture.h"
#include "stage/system/Files.h"

#include <lz4.h>

#include <cstring>

namespace {

constexpr int HALVINGS = 3; // as many as the gaps on a page allow
constexpr int BAND_HEIGHT = 64;
constexpr int LONGEST_PAGE_SIDE = 8192;
constexpr size_t PAGE_HEAD = 2 * sizeof(int32_t);

void PutNumber(std::string& bytes, int32_t number) { bytes.append(reinterpret_cast<const char*>(&number), sizeof number); }

/// −1 when the bytes end before.
int32_t TakeNumber(std::string_view& bytes)
{
    int32_t number = -1;
    if (bytes.size() < sizeof number) return number;
    std::memcpy(&number, bytes.data(), sizeof number);
    bytes.remove_prefix(sizeof number);
    return number;
}

} // namespace

// Full size first, then each smaller copy, from top to bottom; a height of 150 gives bands of 64,
// 64 and 22 rows. Another order or band height would misread pages already written.
std::vector<PackedPage::Band> PackedPage::Bands() const
{
    std::vector<Band> bands;
    for (int halvings = 0; halvings <= HALVINGS; ++halvings) {
        const int across = std::max(width >> halvings, 1), down = std::max(height >> halvings, 1);
        for (int top = 0; top < down; top += BAND_HEIGHT)
            bands.push_back({halvings, top, across, std::min(BAND_HEIGHT, down - top)});
    }
    return bands;
}

PackedPage::PackedPage(const Pixels& page) : width(page.width), height(page.height)
{
    PutNumber(bytes, width);
    PutNumber(bytes, height);
    const Pixels* level = &page;
    Pixels halved;
    std::string block;
    for (const Band& band : Bands()) {
        // The first band of a smaller copy makes that copy from the one before. Its sizes agree
        // with the shifts in Bands(): 100 becomes 50, 25, 12.
        if (band.halvings > 0 && band.top == 0) level = &(halved = level->Halved());
        const int size = band.width * band.height * 4;
        block.resize(static_cast<size_t>(LZ4_compressBound(size)));
        const auto* const rows = reinterpret_cast<const char*>(&level->colors[static_cast<size_t>(band.top) * band.width]);
        const int length = LZ4_compress_default(rows, block.data(), size, static_cast<int>(block.size()));
        PutNumber(bytes, length);
        bytes.append(block, 0, static_cast<size_t>(length));
    }
}

PackedPage PackedPage::Read(const std::filesystem::path& file)
{
    PackedPage page;
    page.bytes = ReadFile(file);
    std::string_view head = page.bytes;
    page.width = TakeNumber(head);
    page.height = TakeNumber(head);
    // A file too short for its head gives −1 and is refused here too, so the readers can skip
    // PAGE_HEAD bytes without asking.
    if (std::min(page.width, page.height) < 1 || std::max(page.width, page.height) > LONGEST_PAGE_SIDE)
        throw std::runtime_error(Format("{0} is no page of pictures", file.string()));
    return page;
}

void PackedPage::Write(const std::filesystem::path& file) const { ReplaceFile(file, bytes); }

std::string_view PackedPage::TakeBlock(std::string_view& bytes)
{
    const int length = TakeNumber(bytes);
    if (length < 0 || static_cast<size_t>(length) > bytes.size()) throw std::runtime_error("A page of pictures is damaged");
    const std::string_view block = bytes.substr(0, static_cast<size_t>(length));
    bytes.remove_prefix(block.size());
    return block;
}

void PackedPage::Unpack(std::string_view& bytes, const Band& band, Pixels& into)
{
    into.width = band.width;
    into.height = band.height;
    into.colors.resize(static_cast<size_t>(band.width) * band.height);
    const std::string_view block = TakeBlock(bytes);
    const int size = band.width * band.height * 4;
    auto* const rows = reinterpret_cast<char*>(into.colors.data());
    // LZ4 gives the number of bytes written, or a negative one. A block that unpacks to less than
    // its band is refused as well.
    if (LZ4_decompress_safe(block.data(), rows, static_cast<int>(block.size()), size) != size)
        throw std::runtime_error("A page of pictures is damaged");
}

Pixels PackedPage::Unpack(int top, int bottom) const
{
    Pixels part(width, bottom - top), rows;
    std::string_view rest = std::string_view(bytes).substr(PAGE_HEAD);
    for (const Band& band : Bands()) {
        if (band.halvings > 0 || band.top >= bottom) break;
        if (band.top + band.height <= top) {
            TakeBlock(rest);
            continue;
        }
        Unpack(rest, band, rows);
        // For rows 70 to 130 the band at 64 gives 58 rows, from its row 6 on, and the band at 128
        // gives 2 more, which land at row 58 of the part.
        const int first = std::max(band.top, top), end = std::min(band.top + band.height, bottom);
        std::copy_n(&rows.At(0, first - band.top), static_cast<size_t>(end - first) * width, &part.At(0, first - top));
    }
    return part;
}

// The members are set in the order of the header: the texture takes its sizes before from is moved
// away, and rest looks into the bytes of the member page, not of from.
PageUpload::PageUpload(PackedPage from)
    : texture(Texture::MakeBlank(from.Width(), from.Height(), HALVINGS)), page(std::move(from)),
      rest(std::string_view(page.bytes).substr(PAGE_HEAD))
{}

bool PageUpload::SendBand()
{
    if (next == bands.size()) return false;
    const PackedPage::Band& band = bands[next++];
    PackedPage::Unpack(rest, band, rows);
    texture->Replace(0, band.top, rows, band.halvings);
    return true;
}
