#pragma once

#include "stage/core/Color.h"
#include "stage/draw/Sprite.h"

#include <memory>
#include <optional>
#include <span>

class Texture;

/// How the colours of a page change on their way to the screen: they are multiplied by the tint, then mixed with their own grey,
/// then with the overlay.
struct Paint {
    Paint() = default;
    Paint(Color tint, Color overlay = CLEAR, float grey = 0);
    /// In the colours of a map the tint's alpha tells how much colour is left, not how much one sees through.
    static Paint OfMap(Color tint, Color overlay = CLEAR) { return {tint.WithAlpha(1), overlay, 1 - tint.a}; }
    /// This one, put on what is painted already.
    Paint Over(const Paint& first) const;

    uint32_t tint = 0xFFFFFFFF; // 0xAABBGGRR
    uint32_t overlay = 0;       // its alpha is its strength
    float grey = 0;
};

struct Vertex {
    Vec2 position;
    uint16_t place[2] = {}; // on the page; 32768 is its right or lower edge
    Paint paint;

    /// The place is given as a share of the page, from its upper left corner.
    void SetPlace(Vec2 share);
};
static_assert(sizeof(Vertex) == 24);

/// What is seen, and on how many pixels.
struct View {
    Rect seen;
    int width, height;
};

/// Triangles in the order in which they are drawn, the last in front. They stay on the graphics card: what was written once can
/// be drawn in every frame, and a change sends only itself.
///
///     triangles.Clear();
///     triangles.Add(*sprite, matrix, paint);
///     triangles.Draw(view);
class Triangles {
public:
    Triangles();
    ~Triangles();
    Triangles(Triangles&&);
    Triangles& operator=(Triangles&&);

    void Clear();
    /// Room for corners on a page, to be filled by the caller; the triangles count from the first of them.
    std::span<Vertex> Add(const Texture& page, size_t corners, std::span<const uint16_t> triangles);
    /// Nothing while its page is not loaded. Gives the new corners, whose colours may still be changed.
    std::span<Vertex> Add(const Sprite& sprite, const Matrix& matrix, const Paint& paint);
    /// The whole frame of the sprite in another size: its border stays as wide as so many pixels in a unit make it, the rest is
    /// stretched.
    std::span<Vertex> AddStretched(const Sprite& sprite, const Rect& frame, float perUnit, const Matrix& matrix,
                                   const Paint& paint);
    void Add(const Triangles& others, const Matrix& matrix, const Paint& paint);
    /// What is added from now on is only seen within this part of the view.
    void Clip(std::optional<Rect> part) { clip = part; }

    /// A place in the list, between what was added before and after.
    struct Place {
        uint32_t corner = 0, index = 0, run = 0;
    };
    Place End() const;
    /// What another list holds between two places, as it is.
    void Add(const Triangles& others, const Place& from, const Place& to);
    /// Goes back to a place: what is added next replaces what lies there, which must have the same triangles on the same page.
    void Replace(const Place& from) { next = from.corner; }
    /// One can replace the other.
    bool IsAlike(const Triangles& other) const;
    /// Around all corners.
    Rect Bounds() const;

    void Draw(const View& view);

private:
    struct Run { // one call to the graphics card
        std::shared_ptr<const Texture> page;
        std::optional<Rect> clip;
        size_t firstCorner, corners, firstIndex, indices;
        Rect bounds;
        bool isMeasured;
    };
    struct Range {
        size_t first, last;
    };
    struct OnCard;
    /// The triangles count their corners from start.
    template<class N> std::span<Vertex> Append(const Texture& page, size_t corners, std::span<const N> triangles, size_t start);
    void Upload();

    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<Run> runs;
    std::optional<Rect> clip;
    size_t next = 0;

    std::unique_ptr<OnCard> onCard;
    bool isNew = true;          // the card knows nothing of it
    std::vector<Range> changed; // or only these corners have changed since
};
