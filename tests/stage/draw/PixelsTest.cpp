/*
 * Checks how pictures are decoded, refused and shrunk. Most input for Pixels::FromOutside is made
 * here, as JPEG through SDL_image or as PNG through ToPng, and then altered or cut short. Refusal
 * turns the exception into its text, so that a test can look for the reason or for an empty
 * string.
 */
#include "stage/draw/Pixels.h"

#include <SDL_image.h>

/// What is wrong with a picture, or nothing.
static std::string Refusal(std::span<const uint8_t> file)
{
    try {
        Pixels::FromOutside(file);
        return "";
    } catch (const std::runtime_error& error) {
        return error.what();
    }
}

static std::vector<uint8_t> ToJpeg(const Pixels& pixels)
{
    // A memory stream cannot grow, so the buffer has to be large enough for the whole file. It is
    // cut to the written length afterwards.
    std::vector<uint8_t> file(100'000);
    SDL_RWops* const stream = SDL_RWFromMem(file.data(), static_cast<int>(file.size()));
    // The surface borrows the pixels without copying them, so they must outlive it. Its rows are
    // width * 4 bytes apart.
    SDL_Surface* const surface = SDL_CreateRGBSurfaceWithFormatFrom(
        const_cast<uint32_t*>(pixels.colors.data()), pixels.width, pixels.height, 32, pixels.width * 4, SDL_PIXELFORMAT_ARGB8888);
    EXPECT_EQ(IMG_SaveJPG_RW(surface, stream, 0, 95), 0) << SDL_GetError();
    // The position after saving is the length of the file, and has to be asked for before the
    // stream is closed.
    file.resize(static_cast<size_t>(SDL_RWtell(stream)));
    SDL_FreeSurface(surface);
    SDL_RWclose(stream);
    return file;
}

TEST(PixelsTest, PicturesFromOutsideAreReadWithCare)
{
    Pixels pixels(300, 200);
    // Red grows with x and blue with y: at (290, 100) they are 290 * 255 / 300 = 246 and 100 * 255
    // / 200 = 127. JPEG is lossy, hence the tolerance of 8 below.
    for (int y = 0; y < 200; ++y)
        for (int x = 0; x < 300; ++x) pixels.At(x, y) = 0xFF000000 | (x * 255 / 300) << 16 | (y * 255 / 200);
    const std::vector<uint8_t> jpeg = ToJpeg(pixels);
    const Pixels read = Pixels::FromOutside(jpeg);
    ASSERT_EQ(std::pair(read.width, read.height), std::pair(300, 200));
    EXPECT_NEAR(read.At(290, 100) >> 16 & 255, 246, 8);
    EXPECT_NEAR(read.At(290, 100) & 255, 127, 8);
    pixels.At(3, 4) = 0x80402000;
    const std::vector<uint8_t> png = pixels.ToPng();
    EXPECT_EQ(Pixels::FromOutside(png), pixels);

    // Small files that claim to be huge.
    const auto claiming = [](std::vector<uint8_t> file, size_t place, std::vector<uint8_t> size) {
        std::copy(size.begin(), size.end(), file.begin() + static_cast<std::ptrdiff_t>(place));
        return file;
    };
    // The start of a JPEG frame header: marker, length 17 and 8 bits a sample. Height and width
    // follow at frame + 5, two bytes each with the high byte first, so 0xEA60 is 60000 and 0x1001
    // is 4097.
    const std::vector<uint8_t> kind = {0xFF, 0xC0, 0, 17, 8};
    const size_t frame = std::search(jpeg.begin(), jpeg.end(), kind.begin(), kind.end()) - jpeg.begin();
    ASSERT_LT(frame, jpeg.size());
    EXPECT_THAT(Refusal(claiming(jpeg, frame + 5, {0xEA, 0x60, 0xEA, 0x60})), testing::HasSubstr("60000 pixels are too many"));
    EXPECT_THAT(Refusal(claiming(jpeg, frame + 5, {0, 8, 0x10, 1})), testing::HasSubstr("4097 pixels are too many"));
    // These two are honest files with few pixels in all, so each side must be limited by itself.
    EXPECT_THAT(Refusal(Pixels(60000, 1).ToPng()), testing::HasSubstr("60000 pixels are too many"));
    EXPECT_THAT(Refusal(Pixels(1, 4097).ToPng()), testing::HasSubstr("4097 pixels are too many"));

    // The steps grow with the length, so short beginnings are tried densely and long ones
    // sparsely.
    for (size_t length = 0; length < png.size() / 2; length += 1 + length / 8)
        EXPECT_NE(Refusal(std::span(png).first(length)), "") << length << " bytes";
    for (size_t length = 0; length < jpeg.size(); length += 1 + length / 8) // shows as much as came
        if (const auto part = std::span(jpeg).first(length); Refusal(part).empty())
            EXPECT_EQ(Pixels::FromOutside(part).height, 200);
    std::vector<uint8_t> large = png;
    // The beginning is still a good PNG, so the size alone, one byte over the limit, must lead to
    // the refusal.
    large.resize(Pixels::LARGEST_FILE + 1);
    EXPECT_THAT(Refusal(large), testing::HasSubstr("bytes are too many"));
    EXPECT_NE(Refusal(std::vector<uint8_t>{'G', 'I', 'F', '8', '9', 'a'}), "");
}

TEST(PixelsTest, HalvedPicturesKeepTheirColour)
{
    Pixels pixels(5, 2);
    // Two rows of five. The odd fifth column is dropped, so its 1s must not show. The second block
    // averages two empty and two half covered pixels: (0 + 0 + 0x80 + 0x80) / 4 = 0x40, for alpha
    // and red alike, so the red does not darken.
    pixels.colors = {0xFFFF0000, 0xFFFF0000, 0, 0, 1, 0xFFFF0000, 0xFFFF0000, 0x80800000, 0x80800000, 1};
    const Pixels half = pixels.Halved();
    EXPECT_EQ(half.width, 2);
    EXPECT_EQ(half.height, 1);
    EXPECT_EQ(half.At(0, 0), 0xFFFF0000);
    EXPECT_EQ(half.At(1, 0), 0x40400000u);
    EXPECT_EQ(Pixels(1, 1).Halved(), Pixels(1, 1));
}
