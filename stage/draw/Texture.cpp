/*
 * Keeps a picture either on the graphics card, under id, or in kept when Graphics is off. Which of
 * the two is settled at creation, and reading and replacing go by whether id is set. Pictures use
 * four channels with multiplied colours; covers store one byte for each pixel, which is read back
 * as all four channels. Slow PNG and JPEG work goes to a worker, while the calls to OpenGL stay
 * outside it.
 */
#include "stage/draw/Texture.h"

#include "stage/draw/Graphics.h"

#include <epoxy/gl.h>

namespace {

constexpr GLenum COLOR_FORMAT = GL_BGRA, NUMBERS = GL_UNSIGNED_INT_8_8_8_8_REV; // 0xAARRGGBB

void SetFilters(GLint halvings)
{
    // Applies to the texture bound at the moment. Without this limit OpenGL expects halvings down
    // to 1 x 1 and treats a texture that lacks them as incomplete.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, halvings);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, halvings ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

} // namespace

std::shared_ptr<Texture> Texture::Make(const Pixels& pixels)
{
    const std::shared_ptr<Texture> texture = MakeBlank(pixels.width, pixels.height, 0);
    texture->Replace(0, 0, pixels);
    return texture;
}

std::shared_ptr<Texture> Texture::MakeBlank(int width, int height, int halvings)
{
    const std::shared_ptr<Texture> texture(new Texture(width, height));
    if (!Graphics::IsOn()) {
        texture->kept = Pixels(width, height);
        return texture;
    }
    glGenTextures(1, &texture->id);
    glBindTexture(GL_TEXTURE_2D, texture->id);
    SetFilters(halvings);
    for (int i = 0; i <= halvings; ++i) {
        // No side shrinks to nothing: 100 x 5 at the third halving is 12 x 1, as 5 >> 3 would be
        // 0.
        const auto halve = [i](int length) { return i ? std::max(length >> i, 1) : length; };
        // The null pointer only reserves memory; the content is undefined until Replace fills it.
        glTexImage2D(GL_TEXTURE_2D, i, GL_RGBA8, halve(width), halve(height), 0, COLOR_FORMAT, NUMBERS, nullptr);
    }
    return texture;
}

Task<std::shared_ptr<Texture>> Texture::FromOutside(std::vector<uint8_t> file)
{
    Task<Pixels> reading = OnWorker([file = std::move(file)] { return Pixels::FromOutside(file); });
    co_return Make(co_await reading);
}

Task<std::vector<uint8_t>> Texture::ToPng() const
{
    // Read runs here, before the worker gets the job, because an OpenGL context is current only on
    // its own thread. The worker then owns a copy of the pixels.
    return OnWorker([pixels = Read()] { return pixels.ToPng(); });
}

std::shared_ptr<Texture> Texture::MakeCover(int width, int height)
{
    const std::shared_ptr<Texture> texture(new Texture(width, height));
    if (!Graphics::IsOn()) {
        texture->kept = Pixels(width, height);
        return texture;
    }
    glGenTextures(1, &texture->id);
    glBindTexture(GL_TEXTURE_2D, texture->id);
    const std::vector<uint8_t> empty(static_cast<size_t>(width) * height);
    // Rows of single bytes follow each other without gaps. With the usual alignment of 4, a cover
    // 5 wide would be read as if each row took 8 bytes.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, width, height, 0, GL_RED, GL_UNSIGNED_BYTE, empty.data());
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    // Shaders see the one stored byte in red, green, blue and alpha alike: white, already
    // multiplied by its cover.
    constexpr GLint EVERYWHERE[] = {GL_RED, GL_RED, GL_RED, GL_RED};
    glTexParameteriv(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_RGBA, EVERYWHERE);
    SetFilters(0);
    return texture;
}

Texture::Texture(int width, int height) : width(width), height(height)
{
    whole.name = "texture";
    whole.page = this;
    const auto right = static_cast<float>(width), bottom = static_cast<float>(height);
    // Has to be set before SetOutline, which works out the pivot's place from it.
    whole.pixels = {0, 0, right, bottom};
    whole.SetOutline({{0, 0}, {right, 0}, {right, bottom}, {0, bottom}});
}

Texture::~Texture()
{
    if (id && Graphics::IsOn()) glDeleteTextures(1, &id);
}

Pixels Texture::Read() const
{
    if (!id) return kept;
    Pixels pixels(width, height);
    glBindTexture(GL_TEXTURE_2D, id);
    glGetTexImage(GL_TEXTURE_2D, 0, COLOR_FORMAT, NUMBERS, pixels.colors.data());
    return pixels;
}

void Texture::CheckPart(int x, int y, int partWidth, int partHeight) const
{
    if (x < 0 || y < 0 || x + partWidth > width || y + partHeight > height)
        throw std::out_of_range("A part reaches over the edge of its texture.");
}

void Texture::ReplaceCover(int x, int y, int partWidth, int partHeight, std::span<const uint8_t> cover)
{
    CheckPart(x, y, partWidth, partHeight);
    if (!id) {
        // Takes one byte for each pixel, row by row, so cover needs partWidth * partHeight of
        // them. The factor repeats the byte in all four channels: 0x80 becomes 0x80808080, the
        // same as the card's swizzle gives.
        for (int i = 0; i < partWidth * partHeight; ++i)
            kept.At(x + i % partWidth, y + i / partWidth) = cover[static_cast<size_t>(i)] * 0x01010101u;
        return;
    }
    glBindTexture(GL_TEXTURE_2D, id);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, partWidth, partHeight, GL_RED, GL_UNSIGNED_BYTE, cover.data());
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
}

// On the card, halvings names the level that is written. In memory only the full size exists, so
// parts meant for smaller levels are dropped.
void Texture::Replace(int x, int y, const Pixels& part, int halvings)
{
    CheckPart(x, y, part.width, part.height);
    if (id) {
        glBindTexture(GL_TEXTURE_2D, id);
        glTexSubImage2D(GL_TEXTURE_2D, halvings, x, y, part.width, part.height, COLOR_FORMAT, NUMBERS, part.colors.data());
    } else if (halvings == 0)
        for (int row = 0; row < part.height; ++row)
            std::copy_n(&part.colors[static_cast<size_t>(row) * part.width], part.width, &kept.At(x, y + row));
}
