/*
 * Builds a row of one-letter labels that look cut from paper, hang on long threads and sway.
 * Logo::OnCreated makes and measures every letter through Hang, and only then centres the row and
 * gives each letter its place, phase and thread. From there each LogoLetter works alone: Update
 * turns it by its phase, and Build lays its mesh three times for shadow, second sheet and face.
 */
#include "client/ui/paper/Logo.h"

#include "stage/canvas/Image.h"
#include "stage/core/Frame.h"

#include <cmath>
#include <numbers>

namespace {

/// Sizes and heights are shares of a letter.
constexpr struct {
    const char* sign;
    float size, drop;
    bool hasStar = false;
} LOGO_LETTERS[] = {{"Q", 1.12f, 0.02f}, {"u", 1, 0.03f},  {"e", 1, -0.02f},      {"n", 1, 0.03f}, {"n", 1, -0.02f},
                    {"o", 1, 0.02f},     {"r", 1, -0.03f}, {"ı", 1, 0.02f, true}, {"a", 1, -0.01f}};

constexpr float LETTER_GAP = 0.035f, LETTER_LIFT = 0.035f, THREAD_LENGTH = 1200;

Image& AddLogoPart(const char* name, Object& parent, SpriteRef sprite, Vec2 pivot, Vec2 place, Vec2 size)
{
    Object& part = Object::Make(name, &parent);
    Box& box = part.Add<Box>();
    box.SetPivot(pivot);
    box.SetPosition(place);
    box.SetSize(size);
    Image& image = part.Add<Image>();
    image.catchesPointer = false;
    image.SetSprite(sprite);
    return image;
}

} // namespace

void LogoLetter::Build(Triangles& triangles) const
{
    // The mesh is kept between builds, so without this the previous triangles would be laid again.
    face.Clear();
    Label::Build(face);
    const float lift = fontSize * LETTER_LIFT * canvasScale;
    // The matrix only moves the mesh. With font size 150 and canvasScale 1 the lift is 5.25, so
    // the second sheet lies about 1 to the right and 5.25 down.
    const auto lay = [&](Vec2 shift, const Paint& paint) { triangles.Add(face, Matrix{{1, 0}, {0, 1}, shift * lift}, paint); };
    lay({0.7f, -1.9f}, Paint(WHITE.WithAlpha(0.25f), Color::Named("Shadow")));
    lay({0.2f, -1}, Paint(WHITE, below));
    lay({}, Paint());
}

Rect LogoLetter::Extent() const
{
    const Rect own = Label::Extent();
    // Has to cover the furthest shift in Build, which is 1.9 * 0.035, or about 0.07 of the font
    // size.
    const float more = fontSize * 0.2f;
    return {own.x - more, own.y - more, own.width + 2 * more, own.height + 2 * more};
}

void LogoLetter::Update()
{
    constexpr double DEGREES = 2, SECONDS = 4;
    // The phase sets both the start and the period, which runs from 3.5 to 4.5 seconds, so letters
    // drift apart. Phase 0.618 gives 4.118 seconds.
    const double own = static_cast<double>(phase), turns = Frame::UnscaledTime() / (SECONDS + own - 0.5) + own;
    object.SetAngle(static_cast<float>(DEGREES * std::sin(2 * std::numbers::pi * turns)));
}

void Logo::OnCreated()
{
    Object& threads = Object::Make("Threads", &object);
    threads.Add<Box>();
    std::vector<LogoLetter*> letters;
    // Starts one gap short, because the loop adds a gap after every letter, the last included.
    float width = -LETTER_GAP * letterSize;
    for (const auto& one : LOGO_LETTERS) {
        letters.push_back(&Hang(one.sign, one.size * letterSize));
        width += letters.back()->WantedSize().x + LETTER_GAP * letterSize;
    }
    float left = -width / 2;
    for (size_t i = 0; i < letters.size(); ++i) {
        const Vec2 size = letters[i]->WantedSize();
        const Vec2 place{left + size.x / 2, -LOGO_LETTERS[i].drop * letterSize};
        Box& box = *letters[i]->object.Get<Box>();
        box.SetSize(size + Vec2{2, 2});
        box.SetPosition(place);
        // Gives 0, 0.618, 0.236, 0.854 and so on, which keeps neighbours well apart.
        letters[i]->phase = std::fmod(0.618f * static_cast<float>(i), 1.0f);
        // Height of the thread's lower end above the letter's centre: 15 units at letterSize 150,
        // but 51 for the first letter. Threads are no children of the letters, so they do not turn
        // with them; the star is one and does.
        const float hook = letterSize * (i == 0 ? 0.34f : 0.1f);
        AddLogoPart("Thread", threads, thread, {0.5f, 0}, place + Vec2{0, hook}, {3, THREAD_LENGTH});
        if (LOGO_LETTERS[i].hasStar)
            AddLogoPart("Star", letters[i]->object, star, {0.5f, 0.5f}, {0, letterSize * 0.4f}, Vec2{0.36f, 0.36f} * letterSize)
                .SetTint(Color::Named("Yellow"));
        left += size.x + LETTER_GAP * letterSize;
    }
}

LogoLetter& Logo::Hang(const char* sign, float size)
{
    Object& hanging = Object::Make("Letter", &object);
    hanging.Add<Box>();
    LogoLetter& one = hanging.Add<LogoLetter>();
    one.catchesPointer = false;
    one.below = below;
    one.SetTint(letter);
    one.SetEdge(sheet);
    one.SetWrap(false);
    one.SetStyle(FontStyle::Heavy);
    one.SetFontSize(size);
    one.SetText(sign);
    return one;
}
