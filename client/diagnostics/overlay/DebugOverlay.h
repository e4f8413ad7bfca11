#pragma once

#include "base/Format.h"
#include "stage/core/Color.h"
#include "stage/core/Geometry.h"
#include "stage/core/Kind.h"

#include <memory>

class Instances;
class Texture;

/// Letters, bars, lines and graphs over the whole screen, for developers. Nothing stays: whoever wants to see something draws it in
/// every frame, in Update or LateUpdate.
///
///     DebugOverlay::DrawText(2, 5, "^F00Turn^FFF {0}", state.CurrentTurn);
///
/// Places are cells, in which a letter fits, counted from the upper left corner. "^F00" colours what follows. One stands on the
/// stage from the boot on; without it nothing is drawn.
class DebugOverlay final : public Kind<DebugOverlay> {
public:
    static constexpr int ORDER = 1000; // after all who draw

    static constexpr int MIN_SIZE = 2;
    int width = 144, height = 45;        // in cells
    int charCols = 26;                   // of the page of letters
    int cellWidth = 19, cellHeight = 32; // there, in pixels; twice as large as on the screen
    FIELDS_OF(DebugOverlay, width, height, charCols, cellWidth, cellHeight)

    DebugOverlay();
    ~DebugOverlay() override;

    /// From now on it is the one; a second one stays idle. The size is the screen's, in pixels, and is looked at only once.
    void Init(int screenWidth, int screenHeight);
    void Init() { Init(width, height); }
    static void Resize(int screenWidth, int screenHeight);
    void Shutdown();
    static DebugOverlay* Instance() { return instance.Get(); }
    static int Width() { return instance ? instance->width : 0; }
    static int Height() { return instance ? instance->height : 0; }

    /// Is added to the places of texts, bars and graphs, until the end of the frame.
    static void SetOrigin(float x, float y);
    template<class... A> static void DrawText(float x, float y, std::string_view format, const A&... arguments)
    {
        DrawText(x, y, WHITE, format, arguments...);
    }
    /// Without arguments the text is shown as it stands.
    template<class... A> static void DrawText(float x, float y, Color color, std::string_view format, const A&... arguments)
    {
        if (!instance) return;
        if constexpr (sizeof...(A) == 0)
            instance->Write(x, y, color, format);
        else
            instance->Write(x, y, color, Format(format, arguments...));
    }
    static void DrawRect(float x, float y, float w, float h, Color color);
    /// These two don't look at the origin. The character 0 is a bar.
    static void AddQuad(float x, float y, float w, float h, char32_t character, Color color);
    static void DrawLine(float x1, float y1, float x2, float y2, Color color);

    /// Rings of samples, of which the one at start is drawn first, each in its colour. The highest is as high as the graph, or as
    /// maxRange if that is more. Throws std::invalid_argument without any ring, or when there are more or fewer colours.
    using Samples = std::span<const float>;
    static void DrawGraph(float x, float y, float w, float h, std::span<const Samples> data, int64_t start,
                          std::span<const Color> colors, float maxRange);
    static void DrawGraph(float x, float y, float w, float h, Samples data, int64_t start, Color color, float maxRange);
    /// The same as bars that stand on each other.
    static void DrawHistogram(float x, float y, float w, float h, std::span<const Samples> data, int64_t start,
                              std::span<const Color> colors, float maxRange);
    static void DrawHistogram(float x, float y, float w, float h, Samples data, int64_t start, Color color, float maxRange);

    /// Takes back what was drawn in this frame.
    static void Clear();

    // As the graphics card gets them.
    struct QuadInstanceData {
        float place[4]; // twice the cell, then its letter's column and row on the page
        float size[4];  // twice in cells
        float color[4]; // a letter has no cover of its own
    };
    struct LineInstanceData {
        float ends[4];
        float color[4];
    };
    /// What this frame has, and what is drawn of the last one.
    std::span<const QuadInstanceData> Quads() const { return {quadData.data(), quadsUsed}; }
    std::span<const LineInstanceData> Lines() const { return {lineData.data(), linesUsed}; }
    size_t QuadRoom() const { return quadData.size(); }

    void LateUpdate() override;
    void OnDestroyed() override { Shutdown(); }

private:
    struct OnCard;

    void Write(float x, float y, Color color, std::string_view text);
    void Render();

    static inline Ref<DebugOverlay> instance;

    Vec2 origin;
    std::vector<QuadInstanceData> quadData, drawnQuads;
    std::vector<LineInstanceData> lineData, drawnLines;
    size_t quadsUsed = 0, quadsToDraw = 0, linesUsed = 0, linesToDraw = 0;
    std::unique_ptr<OnCard> onCard;
};
