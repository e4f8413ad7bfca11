#pragma once

#include "base/Task.h"
#include "stage/draw/Pixels.h"
#include "stage/draw/Sprite.h"

#include <memory>

/// A picture on the graphics card. It lives as long as somebody holds it, and whoever shows it does:
///
///     picture.SetSprite(Texture::Make(pixels)->Whole());
///
/// Without a window it only keeps its pixels.
class Texture : public std::enable_shared_from_this<Texture> {
public:
    static std::shared_ptr<Texture> Make(const Pixels& pixels);
    /// To be filled by Replace. The smaller copies, each half the size of the one before, are for being seen from afar.
    static std::shared_ptr<Texture> MakeBlank(int width, int height, int halvings);
    /// A picture from the internet; see Pixels::FromOutside.
    static Task<std::shared_ptr<Texture>> FromOutside(std::vector<uint8_t> file);
    /// Only how much of each pixel is covered, in one byte, for what is drawn in a single colour. Empty at first.
    static std::shared_ptr<Texture> MakeCover(int width, int height);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    int Width() const { return width; }
    int Height() const { return height; }
    Pixels Read() const;
    /// As a file, made on a worker.
    Task<std::vector<uint8_t>> ToPng() const;
    /// Replaces a part, whose upper left corner lies at (x, y), of itself or of one of its smaller copies.
    void Replace(int x, int y, const Pixels& part, int halvings = 0);
    /// The same for a page of cover.
    void ReplaceCover(int x, int y, int width, int height, std::span<const uint8_t> cover);

    /// All of it as one sprite with 100 pixels in a unit.
    const Sprite* Whole() const { return &whole; }

    /// Its name for the graphics card; 0 without a window.
    unsigned Id() const { return id; }

private:
    Texture(int width, int height);
    void CheckPart(int x, int y, int width, int height) const;

    int width, height;
    unsigned id = 0;
    Pixels kept;
    Sprite whole;
};
