#include "stage/draw/Pixels.h"

#include "base/Format.h"

#include <png.h>

#include <algorithm>

namespace {

uint32_t Premultiply(uint32_t color)
{
    const uint32_t alpha = color >> 24;
    if (alpha == 255) return color;
    // Two channels at once; x / 255, rounded, is (x + 128 + (x + 128) / 256) / 256.
    uint32_t redBlue = (color & 0xFF00FF) * alpha + 0x800080;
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
    void Check(int done, const char* what, const std::filesystem::path& file) const
    {
        if (!done) throw std::runtime_error(Format("Cannot {0} {1}: {2}", what, file.string(), image.message));
    }
};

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
    const int right = width > 1, below = height > 1;
    for (int y = 0; y < half.height; ++y)
        for (int x = 0; x < half.width; ++x) {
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
{
    Png png;
    png.Check(png_image_begin_read_from_file(&png.image, file.c_str()), "read", file);
    png.image.format = PNG_FORMAT_BGRA;
    Pixels pixels(static_cast<int>(png.image.width), static_cast<int>(png.image.height));
    png.Check(png_image_finish_read(&png.image, nullptr, pixels.colors.data(), 0, nullptr), "read", file);
    for (uint32_t& color : pixels.colors) color = Premultiply(color);
    return pixels;
}

void Pixels::Write(const std::filesystem::path& file) const
{
    Png png;
    png.image.width = static_cast<png_uint_32>(width);
    png.image.height = static_cast<png_uint_32>(height);
    png.image.format = PNG_FORMAT_BGRA;
    png.image.flags = PNG_IMAGE_FLAG_FAST; // four times as fast for a third more bytes
    png.Check(png_image_write_to_file(&png.image, file.c_str(), 0, PlainColors().data(), 0, nullptr), "write", file);
}
