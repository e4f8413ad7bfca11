#pragma once

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <span>
#include <vector>

/// A picture in memory, in the form in which Cairo draws and the graphics card reads: one number 0xAARRGGBB for each pixel, the
/// colours already multiplied by their alpha, the uppermost row first. PNG files hold plain colours: reading and writing
/// converts them.
class Pixels {
public:
    Pixels() = default;
    Pixels(int width, int height) : width(width), height(height), colors(static_cast<size_t>(width) * height) {}

    int width = 0;
    int height = 0;
    std::vector<uint32_t> colors;

    uint32_t& At(int x, int y) { return colors[static_cast<size_t>(y) * width + x]; }
    uint32_t At(int x, int y) const { return colors[static_cast<size_t>(y) * width + x]; }
    uint8_t Alpha(int x, int y) const { return static_cast<uint8_t>(At(x, y) >> 24); }

    /// 0xAARRGGBB as everybody else writes them, not multiplied.
    std::vector<uint32_t> PlainColors() const;

    /// The same picture at half the width and height.
    Pixels Halved() const;

    /// One of our own PNG files. Throws when it is not there or is none.
    static Pixels Read(const std::filesystem::path& file);
    void Write(const std::filesystem::path& file) const;
    /// The same picture gives the same bytes.
    std::vector<uint8_t> ToPng() const;

    /// A picture from somewhere on the internet, PNG or JPEG. Throws when it is no such thing, and before it takes any memory for
    /// one that is larger than people have a use for.
    static Pixels FromOutside(std::span<const uint8_t> file);
    static constexpr size_t LARGEST_FILE = 16 << 20;
    static constexpr int LONGEST_SIDE = 4096;

    friend bool operator==(const Pixels&, const Pixels&) = default;
};
