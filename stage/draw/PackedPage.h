#pragma once

#include "stage/draw/Pixels.h"

#include <memory>
#include <vector>

class Texture;

/// The page of an atlas as it lies on the disk, with its smaller copies: in bands of LZ4, which unpack many times quicker than a
/// PNG and go to the graphics card one by one, so that no page is ever whole in memory twice.
class PackedPage {
public:
    explicit PackedPage(const Pixels& page);
    PackedPage(PackedPage&&) = default; // and no copy: a large one takes 20 MB
    /// Throws when the file is not there or is no page.
    static PackedPage Read(const std::filesystem::path& file);
    void Write(const std::filesystem::path& file) const;

    int Width() const { return width; }
    int Height() const { return height; }
    /// Throws when a band is damaged.
    Pixels Unpack() const { return Unpack(0, height); }
    /// Only the rows from the top to above the bottom.
    Pixels Unpack(int top, int bottom) const;

private:
    friend class PageUpload;
    PackedPage() = default;

    struct Band {
        int halvings, top, width, height;
    };
    std::vector<Band> Bands() const;
    // Both take the next band from the bytes; the first leaves it packed.
    static std::string_view TakeBlock(std::string_view& bytes);
    static void Unpack(std::string_view& bytes, const Band& band, Pixels& into);

    int width = 0, height = 0;
    std::string bytes; // width and height; then for each band its length and its block
};

/// A page on its way to the graphics card. A large one takes as long as several frames, so it can go there in parts:
///
///     PageUpload upload(std::move(page));
///     while (upload.SendBand()) {
///     }
///     Show(upload.texture);
class PageUpload {
public:
    explicit PageUpload(PackedPage page);
    PageUpload(const PageUpload&) = delete;

    /// False when all are there. Throws when the next one is damaged.
    bool SendBand();

    const std::shared_ptr<Texture> texture;

private:
    const PackedPage page;
    const std::vector<PackedPage::Band> bands = page.Bands();
    size_t next = 0;
    std::string_view rest; // of the page's bytes
    Pixels rows;
};
