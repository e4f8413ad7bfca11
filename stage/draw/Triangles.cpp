/*
 * Gathers textured triangles as corners and indices, and joins neighbours with the same page and
 * clip into runs, one draw call each. What is added goes through Append, which grows the lists at
 * their end or, after Replace, overwrites corners that are there already. It notes which of the
 * two happened, so that Upload sends either the whole list or only the changed corners. The
 * callers fill the corners after Append has returned, so Draw uploads and measures them only when
 * it needs them.
 */
#include "stage/draw/Triangles.h"

#include "stage/draw/Graphics.h"
#include "stage/draw/Shader.h"
#include "stage/draw/Texture.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <array>

namespace {

constexpr float WHOLE = 32768; // the width of a page in the numbers of a vertex

// Red goes into the lowest byte. Values are cut to 0..1 and rounded: (1, 0.5, 0, 1) becomes 255,
// 128, 0 and 255, hence 0xFF0080FF.
uint32_t Pack(Color color)
{
    const auto channel = [](float value, int shift) {
        return static_cast<uint32_t>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f) << shift;
    };
    return channel(color.r, 0) | channel(color.g, 8) | channel(color.b, 16) | channel(color.a, 24);
}

Rect Around(std::span<const Vertex> corners)
{
    if (corners.empty()) return {};
    // Starting from a corner and not from zero keeps the origin out of the rectangle.
    Vec2 low = corners[0].position, high = low;
    for (const Vertex& corner : corners) {
        const Vec2 p = corner.position;
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    return Rect::Between(low, high);
}

} // namespace

Paint::Paint(Color tint, Color overlay, float grey) : tint(Pack(tint)), overlay(Pack(overlay)), grey(grey) {}

Paint Paint::Over(const Paint& first) const
{
    // Overlays are not mixed: this one replaces the first as soon as its alpha byte is not 0,
    // otherwise the first stays.
    Paint both = overlay >> 24 ? *this : first;
    // What is left of the colour is multiplied: two greys of 0.5 leave a quarter of it, so the
    // result is 0.75.
    both.grey = 1 - (1 - grey) * (1 - first.grey);
    both.tint = 0;
    // Byte by byte a * b / 255, rounded. A factor of 255 gives the other byte back exactly, so a
    // white tint changes nothing.
    for (int shift = 0; shift < 32; shift += 8)
        both.tint |= ((tint >> shift & 0xFF) * (first.tint >> shift & 0xFF) + 127) / 255 << shift;
    return both;
}

void Vertex::SetPlace(Vec2 share)
{
    // A share of 1 becomes 32768, which leaves room for places beyond the edge up to nearly twice
    // the page. What lies further out, or below 0, is cut off, for it would not fit into 16 bits.
    place[0] = static_cast<uint16_t>(std::clamp(share.x * WHOLE + 0.5f, 0.0f, 65535.0f));
    place[1] = static_cast<uint16_t>(std::clamp(share.y * WHOLE + 0.5f, 0.0f, 65535.0f));
}

/// Where the graphics card keeps it.
struct Triangles::OnCard {
    GLuint array = 0, corners = 0, indices = 0;

    OnCard()
    {
        glGenVertexArrays(1, &array);
        glGenBuffers(1, &corners);
        glGenBuffers(1, &indices);
        // Has to come before the attributes are described: each glVertexAttribPointer remembers
        // the buffer that is bound at that moment.
        Bind();
        struct Part {
            GLint count;
            GLenum type;
            GLboolean isShare;
            size_t offset;
        };
        // The position in this list is the number of the attribute in the shader. Colours arrive
        // there as shares from 0 to 1, places as the plain numbers up to 65535.
        constexpr Part PARTS[] = {{2, GL_FLOAT, false, offsetof(Vertex, position)},
                                  {2, GL_UNSIGNED_SHORT, false, offsetof(Vertex, place)},
                                  {4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, paint) + offsetof(Paint, tint)},
                                  {4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, paint) + offsetof(Paint, overlay)},
                                  {1, GL_FLOAT, false, offsetof(Vertex, paint) + offsetof(Paint, grey)}};
        for (GLuint i = 0; i < std::size(PARTS); ++i) {
            glEnableVertexAttribArray(i);
            glVertexAttribPointer(i, PARTS[i].count, PARTS[i].type, PARTS[i].isShare, sizeof(Vertex),
                                  reinterpret_cast<const void*>(PARTS[i].offset));
        }
    }
    ~OnCard()
    {
        // A list may live longer than the window, and without a context these calls must not be
        // made.
        if (!Graphics::IsOn()) return;
        glDeleteVertexArrays(1, &array);
        glDeleteBuffers(1, &corners);
        glDeleteBuffers(1, &indices);
    }
    void Bind() const
    {
        // The vertex array remembers the index buffer but not GL_ARRAY_BUFFER, into which Upload
        // writes; so that one is bound each time.
        glBindVertexArray(array);
        glBindBuffer(GL_ARRAY_BUFFER, corners);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
    }
};

// These four stand here because OnCard is only complete in this file, and its unique_ptr needs to
// know how to delete it.
Triangles::Triangles() = default;
Triangles::~Triangles() = default;
Triangles::Triangles(Triangles&&) = default;
Triangles& Triangles::operator=(Triangles&&) = default;

// The buffers on the card are kept for the next content. The clip is dropped too, so Clip has to
// be called after this.
void Triangles::Clear()
{
    vertices.clear();
    indices.clear();
    runs.clear();
    changed.clear();
    clip.reset();
    next = 0;
    isNew = true;
}

std::span<Vertex> Triangles::Add(const Texture& page, size_t corners, std::span<const uint16_t> triangles)
{
    return Append(page, corners, triangles, 0);
}

// While next lies before the end, corners are overwritten and the triangles given are ignored,
// since the old indices stay. The span returned is good only until the list grows again, which may
// move the corners.
template<class N>
std::span<Vertex> Triangles::Append(const Texture& page, size_t corners, std::span<const N> triangles, size_t start)
{
    const size_t first = next;
    next += corners;
    if (first < vertices.size()) {
        if (next > vertices.size()) throw std::logic_error("More corners than there were before.");
        // Ranges that follow each other become one: replacing corners 0 to 4 and then 4 to 8 sends
        // a single range 0 to 8.
        if (changed.empty() || changed.back().last != first) changed.push_back({first, first});
        changed.back().last = next;
        // Finds the first run that begins behind this corner; the one before it holds the corner.
        // There is one, because the first run begins at 0.
        const auto after = std::upper_bound(runs.begin(), runs.end(), first,
                                            [](size_t corner, const Run& run) { return corner < run.firstCorner; });
        std::prev(after)->isMeasured = false;
    } else {
        isNew = true;
        vertices.resize(next);
        // Only the last run can be continued, or the order of drawing would change. The shared
        // pointer keeps the page alive as long as the run needs it.
        if (runs.empty() || runs.back().page.get() != &page || runs.back().clip != clip)
            runs.push_back({page.shared_from_this(), clip, first, 0, indices.size(), 0, {}, false});
        // From the caller's count to that of this list: with start 100 and first 40, corner 102
        // becomes 42.
        for (const N corner : triangles) indices.push_back(static_cast<uint32_t>(corner - start + first));
        runs.back().corners += corners;
        runs.back().indices += triangles.size();
        runs.back().isMeasured = false;
    }
    return std::span(vertices).subspan(first, corners);
}

std::span<Vertex> Triangles::Add(const Sprite& sprite, const Matrix& matrix, const Paint& paint)
{
    if (!sprite.page || sprite.corners.empty()) return {};
    const std::span<Vertex> added = Add(*sprite.page, sprite.corners.size(), sprite.triangles);
    const Vec2 scale = {1.0f / sprite.page->Width(), 1.0f / sprite.page->Height()};
    for (size_t i = 0; i < added.size(); ++i) {
        added[i] = {matrix * sprite.corners[i], {}, paint};
        added[i].SetPlace(sprite.OnPage(sprite.corners[i]) * scale);
    }
    return added;
}

std::span<Vertex> Triangles::AddStretched(const Sprite& sprite, const Rect& frame, float perUnit, const Matrix& matrix,
                                          const Paint& paint)
{
    if (!sprite.page || sprite.corners.empty()) return {};
    // Four lines each way, and a mesh of three by three fields between them.
    const Edges& border = sprite.border;
    // How many times the two edges fit into the length, in pixels. At least 1 is taken for the
    // edges, so that a sprite without a border does not divide by zero.
    const auto room = [perUnit](float length, float edges) { return length * perUnit / std::max(edges, 1.0f); };
    // In a frame 1 unit wide, with 100 pixels in a unit and edges of 80 and 80, room is 100 / 160
    // = 0.625. Each edge becomes 80 * 0.625 / 100 = 0.5 units, and they just meet in the middle.
    const float shrink = // in both directions alike, so that corners stay round
        std::min({1.0f, room(frame.width, border.left + border.right), room(frame.height, border.bottom + border.top)}) / perUnit;
    const auto lines = [shrink](float start, float length, float first, float last) {
        return std::array{start, start + first * shrink, start + length - last * shrink, start + length};
    };
    const Rect& pixels = sprite.pixels;
    // The y lines go upwards from the bottom, while rows on the page are counted downwards; so v
    // begins with the largest value.
    const std::array x = lines(frame.x, frame.width, border.left, border.right),
                     y = lines(frame.y, frame.height, border.bottom, border.top),
                     u = {pixels.x, pixels.x + border.left, pixels.x + pixels.width - border.right, pixels.x + pixels.width},
                     v = {pixels.y + pixels.height, pixels.y + pixels.height - border.bottom, pixels.y + border.top, pixels.y};
    // The corners are numbered in rows of four, from the lower left. A field takes its own corner,
    // the next one and the two above: 0, 4, 5 and 0, 5, 1. Corners 3 and 7 end a row and begin no
    // field.
    static const std::vector<uint16_t> FIELDS = [] {
        std::vector<uint16_t> triangles;
        for (const uint16_t corner : {0, 1, 2, 4, 5, 6, 8, 9, 10})
            for (const uint16_t step : {0, 4, 5, 0, 5, 1}) triangles.push_back(corner + step);
        return triangles;
    }();
    const std::span<Vertex> added = Add(*sprite.page, 16, FIELDS);
    for (size_t i = 0; i < added.size(); ++i) {
        added[i] = {matrix * Vec2{x[i % 4], y[i / 4]}, {}, paint};
        added[i].SetPlace({u[i % 4] / sprite.page->Width(), v[i / 4] / sprite.page->Height()});
    }
    return added;
}

// The others must be a different list, for Append grows the very vectors that are read here. The
// clip set in this list applies to what is added.
void Triangles::Add(const Triangles& others, const Matrix& matrix, const Paint& paint)
{
    for (const Run& run : others.runs) {
        const std::span<const uint32_t> triangles = std::span(others.indices).subspan(run.firstIndex, run.indices);
        const std::span<Vertex> added = Append(*run.page, run.corners, triangles, run.firstCorner);
        for (size_t i = 0; i < added.size(); ++i) {
            const Vertex& from = others.vertices[run.firstCorner + i];
            added[i] = {matrix * from.position, {from.place[0], from.place[1]}, paint.Over(from.paint)};
        }
    }
}

Triangles::Place Triangles::End() const
{
    return {static_cast<uint32_t>(vertices.size()), static_cast<uint32_t>(indices.size()), static_cast<uint32_t>(runs.size())};
}

void Triangles::Add(const Triangles& others, const Place& from, const Place& to)
{
    // If one sprite makes run 0 and a second on the same page continues it, the place between them
    // says run 1, although the second lies in run 0.
    for (size_t i = from.run > 0 ? from.run - 1 : 0; i < to.run; ++i) { // the run before may have gone on
        const Run& run = others.runs[i];
        // Cuts the run down to what lies between the two places, first its corners and then its
        // indices.
        const size_t first = std::max<size_t>(run.firstCorner, from.corner),
                     last = std::min<size_t>(run.firstCorner + run.corners, to.corner);
        if (first >= last) continue;
        const size_t start = std::max<size_t>(run.firstIndex, from.index),
                     end = std::min<size_t>(run.firstIndex + run.indices, to.index);
        const std::span<const uint32_t> triangles = std::span(others.indices).subspan(start, end - start);
        std::copy_n(&others.vertices[first], last - first, Append(*run.page, last - first, triangles, first).begin());
    }
}

// Positions, places on the page and paints may differ, since Replace writes just those. Indices
// and runs have to agree because overwriting leaves them as they are.
bool Triangles::IsAlike(const Triangles& other) const
{
    return vertices.size() == other.vertices.size() && indices == other.indices &&
           std::equal(runs.begin(), runs.end(), other.runs.begin(), other.runs.end(),
                      [](const Run& a, const Run& b) { return a.page == b.page && a.clip == b.clip && a.corners == b.corners; });
}

Rect Triangles::Bounds() const { return Around(vertices); }

// Needs the buffers of this list bound. Indices are sent only with a new list; replacing a sprite
// of four corners sends 4 * 24 = 96 bytes.
void Triangles::Upload()
{
    size_t count = 0, bytes = 0;
    if (isNew) {
        count = vertices.size();
        bytes = indices.size() * sizeof(uint32_t);
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(count * sizeof(Vertex)), vertices.data(), GL_DYNAMIC_DRAW);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(bytes), indices.data(), GL_DYNAMIC_DRAW);
    } else
        for (const Range& range : changed) {
            glBufferSubData(GL_ARRAY_BUFFER, static_cast<GLintptr>(range.first * sizeof(Vertex)),
                            static_cast<GLsizeiptr>((range.last - range.first) * sizeof(Vertex)), &vertices[range.first]);
            count += range.last - range.first;
        }
    isNew = false;
    changed.clear();
    Graphics::work.vertices += count;
    Graphics::work.bytes += bytes + count * sizeof(Vertex);
}

void Triangles::Draw(const View& view)
{
    if (vertices.empty() || view.seen.IsEmpty() || !Graphics::IsOn()) return;
    if (!onCard) onCard = std::make_unique<OnCard>();
    onCard->Bind();
    if (isNew || !changed.empty()) Upload();

    // The uppermost row of a picture comes first, so the view stands on its head.
    const Vec2 pixels = {view.width / view.seen.width, view.height / view.seen.height};
    const Vec2 scale = {2 / view.seen.width, -2 / view.seen.height};
    const Shader& shader = Graphics::Colors();
    shader.Use();
    // Scale and offset, which bring the view to -1..1. With seen.x = 10 and a width of 20 the
    // scale is 0.1 and the offset -2, so 10 lands on -1 and 30 on 1; the y axis is turned round.
    shader.Set("view", {scale.x, scale.y, -1 - view.seen.x * scale.x, 1 - view.seen.y * scale.y});
    const Texture* page = nullptr;
    bool isClipped = false;
    for (Run& run : runs) {
        if (!run.isMeasured) {
            run.bounds = Around(std::span(vertices).subspan(run.firstCorner, run.corners));
            run.isMeasured = true;
        }
        if (!run.bounds.Touches(view.seen) || (run.clip && !run.clip->Touches(run.bounds))) continue;
        if (run.clip) {
            const Vec2 lower = (run.clip->LowerLeft() - view.seen.LowerLeft()) * pixels,
                       upper = (run.clip->UpperRight() - view.seen.LowerLeft()) * pixels;
            // Upside down like the picture: in a view 720 high, a clip from 600 to 700 gets top 20
            // and height 100. Edges are rounded, not sizes, so clips that share an edge meet
            // without a gap.
            const auto left = std::lround(lower.x), top = view.height - std::lround(upper.y);
            glScissor(left, top, std::max(std::lround(upper.x) - left, 0L),
                      std::max(view.height - std::lround(lower.y) - top, 0L));
        }
        if (run.clip.has_value() != isClipped) (isClipped = !isClipped) ? glEnable(GL_SCISSOR_TEST) : glDisable(GL_SCISSOR_TEST);
        if (run.page.get() != page) glBindTexture(GL_TEXTURE_2D, (page = run.page.get())->Id());
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(run.indices), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(run.firstIndex * sizeof(uint32_t)));
        ++Graphics::work.draws;
    }
    // Otherwise the last clip would also cut what is drawn or cleared after this.
    if (isClipped) glDisable(GL_SCISSOR_TEST);
}
