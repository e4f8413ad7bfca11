/*
 * Reads PNG and JPEG into 32-bit colors with alpha in the top byte, halves them and writes PNG. In
 * memory the channels are already multiplied by alpha, so that Halved() can average them without
 * transparent pixels tinting the result. PNG keeps them undivided by alpha's share, so
 * Premultiply() runs after reading one and Divide() before writing one.
 */
#include "stage/draw/Pixels.h"

#include "base/Format.h"
#include "stage/system/Files.h"

#include <SDL_image.h>
#include <png.h>

#include <algorithm>
#include <memory>

namespace {

uint32_t Premultiply(uint32_t color)
{
    const uint32_t alpha = color >> 24;
    if (alpha == 255) return color;
    // Two channels at once; x / 255, rounded, is (x + 128 + (x + 128) / 256) / 256.
    uint32_t redBlue = (color & 0xFF00FF) * alpha + 0x800080;
    // Each channel has 16 bits to itself and stays below 65536, so red never receives a carry from
    // blue. Channel 200 at alpha 128: 25600 + 128 = 25728, plus 100 is 25828, and / 256 gives 100.
    redBlue = (redBlue + (redBlue >> 8 & 0xFF00FF)) >> 8 & 0xFF00FF;
    uint32_t green = (color >> 8 & 0xFF) * alpha + 0x80;
    green = (green + (green >> 8)) & 0xFF00;
    return alpha << 24 | redBlue | green;
}

uint32_t Divide(uint32_t color)
{
    const uint32_t alpha = color >> 24;
    if (alpha == 255 || alpha == 0) return color;
    const auto channel = [&](int shift) {
        // Adding half of alpha rounds to the nearest, yet the way back is not exact: 100 at alpha
        // 128 gives 199, where 200 went in. A channel above its alpha would pass 255 and spill
        // into its neighbor, hence the cap.
        const uint32_t value = ((color >> shift & 0xFF) * 255 + alpha / 2) / alpha;
        return (value > 255 ? 255 : value) << shift;
    };
    return alpha << 24 | channel(16) | channel(8) | channel(0);
}

/// Frees what the library holds, however the work ends.
struct Png {
    png_image image{};
    Png() { image.version = PNG_IMAGE_VERSION; }
    ~Png() { png_image_free(&image); }
    void Check(int done) const
    {
        if (!done) throw std::runtime_error(image.message);
    }
    /// What follows the header.
    Pixels Read()
    {
        // Has to be set between reading the header and the pixels: it makes the library deliver
        // four bytes for each pixel, whatever the file holds, as the buffer expects.
        image.format = PNG_FORMAT_BGRA;
        Pixels pixels(static_cast<int>(image.width), static_cast<int>(image.height));
        Check(png_image_finish_read(&image, nullptr, pixels.colors.data(), 0, nullptr));
        std::transform(pixels.colors.begin(), pixels.colors.end(), pixels.colors.begin(), Premultiply);
        return pixels;
    }
};

/// A JPEG is a row of parts, of which one tells the size.
uint32_t ReadLongestSideOfJpeg(std::span<const uint8_t> file)
{
    const auto number = [&](size_t place) { return static_cast<uint32_t>(file[place] << 8 | file[place + 1]); };
    for (size_t place = 2; place + 9 < file.size() && file[place] == 0xFF;) {
        const uint8_t kind = file[place + 1];
        // These kinds open the frame header, with height at 5 and width at 7; the three left out
        // share the range but hold tables or are reserved.
        if (kind >= 0xC0 && kind <= 0xCF && kind != 0xC4 && kind != 0xC8 && kind != 0xCC)
            return std::max(number(place + 5), number(place + 7));
        // A part's length counts its own two bytes but not the two of the marker: length 16 at
        // place 2 leads to 20. A repeated 0xFF is only filling.
        place += kind == 0xFF ? 1 : 2 + number(place + 2);
    }
    throw std::runtime_error("no JPEG either");
}

Pixels ReadJpeg(std::span<const uint8_t> file)
{
    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    SDL_RWops* const stream = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
    const Surface read(IMG_LoadTyped_RW(stream, 1, "JPG"), &SDL_FreeSurface);
    const Surface surface(read ? SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_ARGB8888, 0) : nullptr, &SDL_FreeSurface);
    if (!surface) throw std::runtime_error(SDL_GetError());
    Pixels pixels(surface->w, surface->h);
    // Row by row, as the surface may pad its rows to a longer pitch. A JPEG has no alpha, so
    // nothing needs multiplying.
    for (int y = 0; y < pixels.height; ++y) {
        const auto* const row = static_cast<const uint8_t*>(surface->pixels) + static_cast<size_t>(y) * surface->pitch;
        std::copy_n(reinterpret_cast<const uint32_t*>(row), pixels.width, &pixels.At(0, y));
    }
    return pixels;
}

void CheckSide(uint32_t longest)
{
    if (longest > Pixels::LONGEST_SIDE) throw std::runtime_error(Format("{0} pixels are too many", longest));
}

} // namespace

std::vector<uint32_t> Pixels::PlainColors() const
{
    std::vector<uint32_t> plain(colors.size());
    std::transform(colors.begin(), colors.end(), plain.begin(), Divide);
    return plain;
}

Pixels Pixels::Halved() const
{
    Pixels half(std::max(width / 2, 1), std::max(height / 2, 1));
    // 0 when there is only one column or row, which is then read twice instead of reading past the
    // edge. Of an odd width above 1 the last column is left out.
    const int right = width > 1, below = height > 1;
    for (int y = 0; y < half.height; ++y)
        for (int x = 0; x < half.width; ++x) {
            // Two channels are summed at once, 16 bits apart; four times 255 plus 2 is 1022, so
            // they never meet. Values 1, 1, 1, 0 give 5 / 4 = 1, not 0.
            uint32_t redBlue = 0x20002, alphaGreen = 0x20002; // half of what is divided away, so that it rounds
            for (const uint32_t color :
                 {At(x * 2, y * 2), At(x * 2 + right, y * 2), At(x * 2, y * 2 + below), At(x * 2 + right, y * 2 + below)}) {
                redBlue += color & 0xFF00FF;
                alphaGreen += color >> 8 & 0xFF00FF;
            }
            half.At(x, y) = (redBlue >> 2 & 0xFF00FF) | (alphaGreen >> 2 & 0xFF00FF) << 8;
        }
    return half;
}

Pixels Pixels::Read(const std::filesystem::path& file)
try {
    Png png;
    png.Check(png_image_begin_read_from_file(&png.image, file.c_str()));
    return png.Read();
} catch (const std::exception& error) {
    throw std::runtime_error(Format("Cannot read the picture {0}: {1}", file.string(), error));
}

std::vector<uint8_t> Pixels::ToPng() const
{
    Png png;
    png.image.width = static_cast<png_uint_32>(width);
    png.image.height = static_cast<png_uint_32>(height);
    png.image.format = PNG_FORMAT_BGRA;
    png.image.flags = PNG_IMAGE_FLAG_FAST; // four times as fast for a third more bytes
    const std::vector<uint32_t> plain = PlainColors();
    // An upper bound for the finished file. The write takes size as the room there is and leaves
    // in it the bytes used, to which the buffer is then cut.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png.image);
    std::vector<uint8_t> file(size);
    png.Check(png_image_write_to_memory(&png.image, file.data(), &size, 0, plain.data(), 0, nullptr));
    file.resize(size);
    return file;
}

void Pixels::Write(const std::filesystem::path& file) const
{
    const std::vector<uint8_t> png = ToPng();
    ReplaceFile(file, {reinterpret_cast<const char*>(png.data()), png.size()});
}

Pixels Pixels::FromOutside(std::span<const uint8_t> file)
try {
    if (file.size() > LARGEST_FILE) throw std::runtime_error(Format("{0} bytes are too many", file.size()));
    if (file.size() > 2 && file[0] == 0xFF && file[1] == 0xD8) {
        // The side is checked from the header alone, before the decoder makes room for all pixels;
        // the PNG way below keeps the same order.
        CheckSide(ReadLongestSideOfJpeg(file));
        return ReadJpeg(file);
    }
    Png png;
    png.Check(png_image_begin_read_from_memory(&png.image, file.data(), file.size()));
    CheckSide(std::max(png.image.width, png.image.height));
    return png.Read();
} catch (const std::exception& error) {
    throw std::runtime_error(Format("The picture is not usable: {0}", error));
}
