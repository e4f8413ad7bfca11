/*
 * Keeps the lines of text that lie over the screen, and measures the frame rate as one such line.
 * SetItem enters or replaces a text under its key; Update then draws the texts frame by frame,
 * ages them and takes out those that are due. Draw splits a text into coloured letters with
 * ReadMarkup and gives them to DebugOverlay as quads. FPSCounter gathers rates in its own Update
 * and has Measure write the result back through DebugDraw::TextLog, under a fixed key so that it
 * replaces itself.
 */
#include "client/diagnostics/overlay/DebugLog.h"

#include "client/diagnostics/overlay/DebugDraw.h"
#include "client/diagnostics/overlay/DebugOverlay.h"
#include "client/diagnostics/overlay/Letters.h"
#include "stage/core/Frame.h"
#include "stage/core/Stage.h"
#include "stage/draw/Window.h"
#include "stage/system/Chance.h"

// ---- The texts

void DebugLog::SetItem(std::string text, float timeToLive, std::string key, bool rightAligned)
{
    // Draws numbers below zero until one is free. Even the largest int stays in range here: -1 -
    // 2147483647 is the smallest int.
    while (key.empty()) {
        const std::string number = Format("{0}", -1 - Chance::Below(std::numeric_limits<int>::max()));
        if (!log.Contains(number)) key = number;
    }
    if (LogItem* const known = log.Find(key)) {
        // The side isn't taken over: a known text stays on the side where it was first put.
        known->text = std::move(text);
        known->timeToLive = timeToLive;
    } else
        log[key] = {std::move(text), timeToLive, rightAligned};
}

void DebugLog::Update()
{
    constexpr float FIRST = 5, STEP = 20; // pixels
    float left = FIRST, right = FIRST;
    for (size_t i = 0; i < log.Size();) {
        LogItem& item = log.Entry(i).second;
        // Each side has its own height, and exchange hands out the present one while moving it on.
        // The first text on the right is at 5 even if the left has already reached 25. Empty texts
        // use up no row.
        if (!item.text.empty())
            Draw(item, std::exchange(item.rightAligned ? right : left, (item.rightAligned ? right : left) + STEP));
        const bool expires = item.timeToLive > 0;
        // Ageing follows the drawing, so even a very short text is seen for one frame. It uses the
        // unscaled step.
        if (expires) item.timeToLive -= Frame::UnscaledStep();
        // After a removal the index stays, because the next entry has moved into this place. The
        // key is copied first, so that Remove doesn't work with a view into the entry it takes
        // out.
        if (item.text.empty() || (expires && item.timeToLive <= 0))
            log.Remove(std::string(log.Entry(i).first));
        else
            ++i;
    }
}

/// The letters with their colours, as the tags say: <color=#FF0000>, </color>. Other tags are left out.
static std::vector<std::pair<char32_t, Color>> ReadMarkup(std::string_view text, Color plain)
{
    std::vector<std::pair<char32_t, Color>> letters;
    for (Color color = plain; !text.empty();) {
        // A '<' that no '>' follows is an ordinary letter.
        const size_t close = text[0] == '<' ? text.find('>') : text.npos;
        if (close == text.npos) {
            const char32_t letter = TakeLetter(text);
            letters.emplace_back(letter == U'▲' ? U'^' : letter == U'▼' ? U'v' : ShownLetter(letter), color);
            continue;
        }
        const std::string_view tag = text.substr(1, close - 1);
        // A colour that can't be read leaves the present one. Colours don't nest: the closing tag
        // goes back to plain, whatever came before.
        if (tag.starts_with("color=")) color = Color::Parse(tag.substr(6)).value_or(color);
        if (tag == "/color") color = plain;
        text.remove_prefix(close + 1);
    }
    return letters;
}

void DebugLog::Draw(const LogItem& item, float y) const
{
    constexpr float MARGIN = 5;
    // The size of a cell in pixels, by which pixel positions become cells. If 800 pixels hold 200
    // cells, a cell is 4 wide, and ten letters on the right start at 800 - 5 - 40 = 755.
    const Vec2 cell = Window::Size() * Vec2{1 / static_cast<float>(std::max(DebugOverlay::Width(), 1)),
                                            1 / static_cast<float>(std::max(DebugOverlay::Height(), 1))};
    const std::vector<std::pair<char32_t, Color>> letters = ReadMarkup(item.text, textColor);
    const float width = static_cast<float>(letters.size()) * cell.x;
    const float start = item.rightAligned ? Window::Size().x - MARGIN - width : MARGIN;
    const auto write = [&](Vec2 shift, std::optional<Color> shade) {
        for (size_t i = 0; i < letters.size(); ++i)
            DebugOverlay::AddQuad((start + shift.x) / cell.x + static_cast<float>(i), (y + shift.y) / cell.y, 1, 1,
                                  letters[i].first, shade.value_or(letters[i].second));
    };
    constexpr float DARK = 40 / 255.0f;
    // Four dark copies, a pixel off towards each corner, make an outline. They go first so that
    // the coloured letters lie on top.
    for (const Vec2 shift : {Vec2{-1, -1}, Vec2{1, -1}, Vec2{-1, 1}, Vec2{1, 1}}) write(shift, Color{DARK, DARK, DARK});
    write({}, {});
}

// ---- The frames

void FPSCounter::ShowFPS(bool enabled, bool lowest, bool average)
{
    if (!enabled) {
        isMeasuring = false;
        return Reset();
    }
    showLowest = lowest;
    showAverage = average;
    DebugDraw::TextLog().SetItem("Calculating FPS", -1, "DebugDrawFPSCounter", true);
    isMeasuring = true;
    frameAccumulation = 0;
    Measure();
}

void FPSCounter::Reset()
{
    frameCount = frameCountAverage = 0;
    averageFPS = frameAccumulation = frameAccumulationAverage = lastFPS = 0;
    lowestFPS = std::numeric_limits<float>::infinity();
    initialUpdate = true;
}

void FPSCounter::Update()
{
    // A step of 0 has no rate and would divide by zero.
    if (Frame::UnscaledStep() > 0) {
        frameAccumulation += 1 / Frame::UnscaledStep();
        ++frameCount;
    }
    if (isMeasuring && Frame::UnscaledTime() >= measured + static_cast<double>(updateInterval)) Measure();
}

void FPSCounter::Measure()
{
    const auto red = [](const std::string& text) { return "<color=#FF0000>" + text + "</color>"; };
    const auto write = [this](float value) { return FormatWith("{0:F" + std::to_string(precision) + "}", {{value}}); };
    // This is the mean of the single rates, not frames by time: steps of 0.01 and 0.04 seconds
    // give (100 + 25) / 2 = 62.5.
    const float fps = frameAccumulation / static_cast<float>(std::max(1, frameCount));
    std::string label = fps < lastFPS ? red("▼") : "<color=#00FF00>▲</color>";
    label += static_cast<double>(fps) < Stage::highestRate ? red(write(fps)) : write(fps);
    frameAccumulation = 0;
    frameCount = 0;
    lastFPS = fps;
    if (showLowest) {
        const bool isNew = fps > 0 && fps < lowestFPS;
        if (isNew) lowestFPS = fps;
        label += " / LOW: " + (isNew ? red(write(lowestFPS)) : write(lowestFPS));
        // The lowest value of the first measurement is shown but then forgotten, so it doesn't
        // stand as the record for those that follow.
        if (std::exchange(initialUpdate, false)) lowestFPS = std::numeric_limits<float>::infinity();
    }
    if (showAverage) {
        frameAccumulationAverage += fps;
        averageFPS = frameAccumulationAverage / static_cast<float>(++frameCountAverage);
        label += " / AVG: " + write(averageFPS);
    }
    DebugDraw::TextLog().SetItem(std::move(label), -1, "DebugDrawFPSCounter", true);
    measured = Frame::UnscaledTime();
}
