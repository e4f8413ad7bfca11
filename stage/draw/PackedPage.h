#pragma once

#include "stage/draw/Pixels.h"

#include <memory>

class Texture;

/// The page of an atlas as it lies on the disk, with its smaller copies: in bands of LZ4, which unpack many times quicker than a
/// PNG and go to the graphics card one by one, so that no page is ever whole in memory twice.
class PackedPage {
public:
    explicit PackedPage(const Pixels& page);
    /// Throws when the file is not there or is no page.
    static PackedPage Read(const std::filesystem::path& file);
    void Write(const std::filesystem::path& file) const;

    int Width() const { return width; }
    int Height() const { return height; }
    /// Both throw when a band is damaged.
    Pixels Unpack() const;
    std::shared_ptr<Texture> Upload() const;

private:
    PackedPage() = default;

    struct Band {
        int halvings, top, width, height;
    };
    std::vector<Band> Bands() const;
    /// Takes the next band from the bytes.
    static void Unpack(std::string_view& bytes, const Band& band, Pixels& into);

    int width = 0, height = 0;
    std::string bytes; // width and height; then for each band its length and its block
};
