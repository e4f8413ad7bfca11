/*
 * Collects letters, bars and lines in cells of the screen during a frame and draws them in two
 * batches. AddQuad and DrawLine append records to quadData and lineData, and the texts, graphs and
 * histograms all come down to these two. LateUpdate lets DebugDraw::Tick add its lines, swaps the
 * lists with drawnQuads and drawnLines and starts afresh; Render, called by Stage::OnDrawn, reads
 * the drawn lists alone. Init has to make an instance first, as the drawing calls that go through
 * it do nothing without one.
 */
#include "client/diagnostics/overlay/DebugOverlay.h"

#include "client/diagnostics/overlay/DebugDraw.h"
#include "client/diagnostics/overlay/Letters.h"
#include "stage/canvas/Canvas.h"
#include "stage/canvas/text/LetterGrid.h"
#include "stage/core/Stage.h"
#include "stage/draw/Graphics.h"
#include "stage/draw/Instances.h"
#include "stage/draw/Texture.h"
#include "stage/draw/Window.h"

#include <numeric>

namespace {

// The picture's first row is its upper one, so y goes down as it does in the cells.
constexpr std::string_view QUAD_CORNERS = R"(
    layout(location = 0) in vec4 place; // twice the cell, then its letter's column and row on the page
    layout(location = 1) in vec4 size;  // twice in cells
    layout(location = 2) in vec4 tint;
    uniform vec4 scales;                // of a cell, as a share of the screen and of the page
    uniform vec4 pixels;                // the screen's, and a cell's on the page
    out vec2 onPage;
    out vec4 color;
    void main()
    {
        vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);
        vec2 from = place.xy * 0.5 * scales.xy * pixels.xy;
        vec2 extent = size.xy * 0.5 * scales.xy * pixels.xy;
        vec2 part = vec2(1);
        if (tint.a == 0) { // letters are sharp where two pixels of the page are one of the screen
            from = floor(from + 0.5);
            extent = floor(size.xy * pixels.zw * 0.25);
            part = extent * 4 / (size.xy * pixels.zw);
        }
        gl_Position = vec4((from + corner * extent) / pixels.xy * 2 - 1, 0, 1);
        onPage = (place.zw + corner * part) * scales.zw;
        color = tint;
    })";

// Letters come with an alpha of 0, so the page decides their cover, while a bar brings its own
// alpha. The colour is multiplied by the cover, as in LINE_COLORS.
constexpr std::string_view QUAD_COLORS = R"(
    in vec2 onPage;
    in vec4 color;
    uniform sampler2D page;
    out vec4 seen;
    void main()
    {
        float cover = max(color.a, texture(page, onPage).r); // a bar has the place of the blank
        seen = vec4(color.rgb, 1) * cover;
    })";

// Widens a line to a rectangle of 1.5 pixels. This is reckoned in pixels, since cells needn't be
// square and the width would change with the direction. A line without length gets a fixed
// direction instead of a division by zero.
constexpr std::string_view LINE_CORNERS = R"(
    layout(location = 0) in vec4 ends;
    layout(location = 1) in vec4 tint;
    uniform vec4 scales; // of a cell and of a pixel, as a share of the screen
    out vec4 color;
    void main()
    {
        const float WIDTH = 1.5;
        vec2 from = ends.xy * scales.xy / scales.zw, to = ends.zw * scales.xy / scales.zw;
        float far = distance(from, to);
        vec2 along = far > 0 ? (to - from) / far : vec2(1, 0);
        vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1) - 0.5;
        vec2 place = (corner.x < 0 ? from : to) + (along * corner.x + vec2(-along.y, along.x) * corner.y) * WIDTH;
        gl_Position = vec4(place * scales.zw * 2 - 1, 0, 1);
        color = tint;
    })";

constexpr std::string_view LINE_COLORS = R"(
    in vec4 color;
    out vec4 seen;
    void main() { seen = vec4(color.rgb * color.a, color.a); }
)";

constexpr size_t ROOM_STEP = 128;

/// The next record of a list that only grows.
template<class T> T& Next(std::vector<T>& list, size_t& used)
{
    // Grows in steps, and used alone tells how much is valid. The reference holds until the list
    // grows again, so it has to be filled at once.
    if (used == list.size()) list.resize(list.size() + ROOM_STEP);
    return list[used++];
}

/// The digit of a colour escape; what is none gives less than nothing.
float ValueOf(char digit)
{
    constexpr std::string_view HEXES = "0123456789ABCDEF";
    const size_t value = HEXES.find(digit);
    // Doubles the digit as in short colour codes: F is 15 * 17 / 255 = 1, and 8 is 136 / 255,
    // about 0.53. Small letters aren't in the list and count as no digit.
    return (value == HEXES.npos ? -1.0f : static_cast<float>(value)) * 17 / 255;
}

void Check(std::span<const DebugOverlay::Samples> data, std::span<const Color> colors)
{
    if (data.empty()) throw std::invalid_argument("Invalid data argument (data must contain at least one non null array");
    if (data.size() != colors.size()) throw std::invalid_argument("Length of colors must match number of datasets");
}

// The greater of the highest sample and maxRange fills the height, so maxRange is a least range
// and not a limit. A height of 10 with a highest of 4 and a maxRange of 5 gives 2 cells for each
// unit. Without a positive range the scale is 1.
float ScaleFor(float height, float highest, float maxRange)
{
    const float range = std::max(highest, maxRange);
    return range > 0 ? height / range : 1;
}

/// Of a ring, counted from its start, which may lie many rounds ahead.
float SampleAt(DebugOverlay::Samples samples, int64_t start, size_t place, size_t count)
{
    // With a start of 130 and 60 samples, place 5 is 135 % 60 = 15. The count must not be 0, which
    // holds because the callers' loops don't run then.
    return samples[(static_cast<size_t>(start) + place) % count];
}

} // namespace

struct DebugOverlay::OnCard {
    // Three and two are the vec4 inputs of the shaders. AddQuad and DrawLine fill their records in
    // the same order, so a change in one needs the other.
    Instances quads{QUAD_CORNERS, QUAD_COLORS, 3};
    Instances lines{LINE_CORNERS, LINE_COLORS, 2};
    std::shared_ptr<Texture> letters;
};

// Both are defined here, where OnCard is complete, because the pointer that owns it has to be able
// to destroy it.
DebugOverlay::DebugOverlay() = default;
DebugOverlay::~DebugOverlay() = default;

void DebugOverlay::Init(int screenWidth, int screenHeight)
{
    // The first overlay wins, and a second one stays idle: LateUpdate and Shutdown compare
    // themselves with instance too.
    if (instance) return;
    instance = *this;
    quadData.resize(ROOM_STEP);
    lineData.resize(ROOM_STEP);
    Resize(screenWidth, screenHeight);
    Object::Make("First", &object).Add<Canvas>().object.Destroy(); // canvases draw in the same moment, from the first one on
    Stage::OnDrawn.Add(*this, &DebugOverlay::Render);
}

void DebugOverlay::Resize(int screenWidth, int screenHeight)
{
    if (!instance) return;
    // Twice as many cells as whole letters of the page fit, so a letter is seen at half its size
    // there. The division cuts off first: 800 pixels with a cellWidth of 9 give 88 * 2 = 176.
    instance->width = std::max(MIN_SIZE, screenWidth / instance->cellWidth * 2);
    instance->height = std::max(MIN_SIZE, screenHeight / instance->cellHeight * 2);
}

void DebugOverlay::Shutdown()
{
    if (instance != this) return;
    instance = nullptr;
    Stage::OnDrawn.Remove(*this, &DebugOverlay::Render);
    onCard.reset();
    quadData = drawnQuads = {};
    lineData = drawnLines = {};
    quadsUsed = quadsToDraw = linesUsed = linesToDraw = 0;
}

// ---- Texts, bars and lines

void DebugOverlay::SetOrigin(float x, float y)
{
    if (instance) instance->origin = {x, y};
}

void DebugOverlay::Write(float x, float y, Color color, std::string_view text)
{
    for (float column = 0; !text.empty();) {
        // A caret and three digits set the colour and take up no column; the alpha stays. "^F00Hi"
        // writes two letters in red. With fewer than three characters after it, the caret is
        // written as a letter.
        if (text[0] == '^' && text.size() > 3) {
            color = {ValueOf(text[1]), ValueOf(text[2]), ValueOf(text[3]), color.a};
            text.remove_prefix(4);
        } else
            AddQuad(x + origin.x + column++, y + origin.y, 1, 1, ShownLetter(TakeLetter(text)), color);
    }
}

void DebugOverlay::DrawRect(float x, float y, float w, float h, Color color)
{
    if (instance) AddQuad(instance->origin.x + x, instance->origin.y + y, w, h, 0, color);
}

// The origin isn't added here but by Write and DrawRect, so callers who come directly, such as
// DebugLog, give places on the whole screen.
void DebugOverlay::AddQuad(float x, float y, float w, float h, char32_t character, Color color)
{
    if (!instance) return;
    // The page begins with the blank. 'A' is 65 - 32 = 33, which on a page of 16 columns is column
    // 1, row 2.
    const int place = character ? static_cast<int>(character) - ' ' : 0;
    const auto column = static_cast<float>(place % instance->charCols), row = static_cast<float>(place / instance->charCols);
    // Places and sizes are stored doubled, and the shader halves them. An alpha of 0 is the sign
    // of a letter, so a letter's own alpha isn't kept.
    Next(instance->quadData, instance->quadsUsed) = {
        {2 * x, 2 * y, column, row}, {2 * w, 2 * h, 0, 0}, {color.r, color.g, color.b, character ? 0 : color.a}};
}

void DebugOverlay::DrawLine(float x1, float y1, float x2, float y2, Color color)
{
    if (instance) Next(instance->lineData, instance->linesUsed) = {{x1, y1, x2, y2}, {color.r, color.g, color.b, color.a}};
}

// ---- Graphs

void DebugOverlay::DrawGraph(float x, float y, float w, float h, std::span<const Samples> data, int64_t start,
                             std::span<const Color> colors, float maxRange)
{
    if (!instance) return;
    Check(data, colors);
    // The first set decides the number, so the others must hold at least as many samples. With
    // none, highest stays at the lowest float and maxRange alone sets the scale.
    const size_t count = data[0].size(); // may be none
    float highest = std::numeric_limits<float>::lowest();
    for (const Samples samples : data)
        for (const float sample : samples.first(count)) highest = std::max(highest, sample);
    const float scale = ScaleFor(h, highest, maxRange), step = w / static_cast<float>(std::max<size_t>(count, 1));
    const Vec2 corner = instance->origin + Vec2{x, y + h};
    for (size_t k = 0; k < data.size(); ++k) {
        const auto pointAt = [&](size_t j) {
            // Larger samples go up, and y counts downwards, hence the minus.
            return corner + Vec2{step * static_cast<float>(j), -scale * SampleAt(data[k], start, j, count)};
        };
        for (size_t j = 1; j < count; ++j) DrawLine(pointAt(j - 1).x, pointAt(j - 1).y, pointAt(j).x, pointAt(j).y, colors[k]);
    }
    DrawLine(x, y + h, x + w, y + h, colors[0]);
    DrawLine(x, y, x, y + h, colors[0]);
}

void DebugOverlay::DrawHistogram(float x, float y, float w, float h, std::span<const Samples> data, int64_t start,
                                 std::span<const Color> colors, float maxRange)
{
    if (!instance) return;
    Check(data, colors);
    const size_t count = data[0].size();
    float highest = std::numeric_limits<float>::lowest();
    // The bars are stacked, so the highest sum counts and not the highest sample. The ring's start
    // can be left out here, since it shifts all sets alike.
    for (size_t j = 0; j < count; ++j)
        highest = std::max(highest, std::accumulate(data.begin(), data.end(), 0.0f,
                                                    [j](float sum, Samples samples) { return sum + samples[j]; }));
    const float scale = ScaleFor(h, highest, maxRange), step = w / static_cast<float>(std::max<size_t>(count, 1));
    for (size_t j = 0; j < count; ++j) {
        float sum = 0;
        for (size_t k = 0; k < data.size(); ++k) {
            const float bar = scale * SampleAt(data[k], start, j, count);
            // With a scale of 2, samples of 2 and 3 make bars of 4 and 6: the first has its top at
            // y + h - 4, the second stands on it with its top at y + h - 10.
            DrawRect(x + step * static_cast<float>(j), y + h - bar - sum, step, bar, colors[k]);
            sum += bar;
        }
    }
}

void DebugOverlay::DrawGraph(float x, float y, float w, float h, Samples data, int64_t start, Color color, float maxRange)
{
    DrawGraph(x, y, w, h, std::span(&data, 1), start, std::span(&color, 1), maxRange);
}

void DebugOverlay::DrawHistogram(float x, float y, float w, float h, Samples data, int64_t start, Color color, float maxRange)
{
    DrawHistogram(x, y, w, h, std::span(&data, 1), start, std::span(&color, 1), maxRange);
}

// ---- Once a frame

void DebugOverlay::Clear()
{
    if (!instance) return;
    // The records stay in memory and are written over, so a steady picture needs no new memory.
    instance->quadsUsed = instance->linesUsed = 0;
    instance->origin = {};
}

void DebugOverlay::LateUpdate()
{
    if (instance != this) return;
    // This has to come before the counts are taken, or the lines of the world would slip into the
    // next frame.
    DebugDraw::Tick();
    quadsToDraw = quadsUsed;
    linesToDraw = linesUsed;
    if (quadsUsed > 0) {
        // Before the swap both lists get the same size, so the one that is filled next keeps the
        // room already gained. An empty list isn't swapped; its count of 0 is enough to keep
        // Render from drawing the old records.
        drawnQuads.resize(quadData.size());
        drawnQuads.swap(quadData);
    }
    if (linesUsed > 0) {
        drawnLines.resize(lineData.size());
        drawnLines.swap(lineData);
    }
    Clear();
}

void DebugOverlay::Render()
{
    if (!Graphics::IsOn() || (quadsToDraw == 0 && linesToDraw == 0)) return;
    // Shaders and letters are made at the first drawing, once graphics are known to be on, and
    // again after Shutdown has let them go.
    if (!onCard) onCard = std::make_unique<OnCard>();
    if (!onCard->letters) onCard->letters = MakeLetterGrid(charCols, cellWidth, cellHeight);
    const Texture& page = *onCard->letters;
    const Vec2 cell{1 / static_cast<float>(width), 1 / static_cast<float>(height)}, screen = Window::Size();
    const Vec2 letter{static_cast<float>(cellWidth), static_cast<float>(cellHeight)};

    // Lines go first, so that texts and bars lie over them.
    onCard->lines.shader.Use();
    onCard->lines.shader.Set("scales", {cell.x, cell.y, 1 / screen.x, 1 / screen.y});
    onCard->lines.Draw(drawnLines.data(), linesToDraw, drawnLines.size(), page);

    onCard->quads.shader.Use();
    onCard->quads.shader.Set(
        "scales", {cell.x, cell.y, letter.x / static_cast<float>(page.Width()), letter.y / static_cast<float>(page.Height())});
    onCard->quads.shader.Set("pixels", {screen.x, screen.y, letter.x, letter.y});
    onCard->quads.Draw(drawnQuads.data(), quadsToDraw, drawnQuads.size(), page);
}
