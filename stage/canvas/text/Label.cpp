#include "stage/canvas/text/Label.h"

#include "stage/canvas/controls/Pointer.h"
#include "stage/canvas/text/Letters.h"
#include "stage/core/Stage.h"
#include "stage/draw/Atlas.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Graphics.h"
#include "stage/draw/Shape.h"
#include "stage/draw/Window.h"

#include <cmath>

namespace {

constexpr float UNITS = 100; // of a label in one of the world

/// What a label looks like in the world.
class Lettering final : public Kind<Lettering, Shape> {};

/// Beside a label whose links somebody listens to.
class LinkClicks final : public Kind<LinkClicks>, public OnClick {
public:
    Event<const TextLink&> OnClicked;

    void Clicked(const Pointer& pointer) override
    {
        const Label* const label = object.Get<Label>();
        const int link = label && pointer.IsPrimary() ? label->LinkAt(pointer.position) : -1;
        if (link < 0)
            Pass(object.Parent(), &OnClick::Clicked, pointer);
        else
            OnClicked.Raise(TextLink(label->Links()[static_cast<size_t>(link)])); // a copy: who hears it may change the text
    }
};

std::vector<Label*> worldLabels;
float worldScale = 0; // for how many pixels in a unit their letters are cut

/// A power of two, so that they are cut anew only when the zoom has halved or doubled.
float WorldScale()
{
    const Camera* const camera = Camera::Main();
    if (!camera || !(camera->size > 0)) return 1;
    const float pixels = static_cast<float>(Window::Height()) / (2 * camera->size * UNITS);
    return std::exp2(std::ceil(std::log2(std::clamp(pixels, 0.05f, 20.0f)) - 0.01f));
}

} // namespace

// ---- Changes

void Label::SetText(std::string to)
{
    if (to == text) return;
    text = std::move(to);
    Remade();
}

void Label::SetFontSizeRange(float toMin, float toMax)
{
    Set(minFontSize, toMin);
    Set(maxFontSize, toMax);
}

void Label::SetEdge(Color to)
{
    edge = to;
    Changed();
}

void Label::SetLayer(Layer to)
{
    layer = to;
    if (inWorld) inWorld->SetLayer(to);
}

void Label::SetOrder(int to)
{
    order = to;
    if (inWorld) inWorld->SetOrder(to);
}

void Label::Remade()
{
    markup.reset();
    wanted.clear();
    leastWidth.reset();
    isLaidOut = false;
    Changed();
    Layout::Mark(object);
}

void Label::Changed()
{
    isShownInWorld = false;
    if (!inWorld) Graphic::Changed();
}

// ---- Laying out

const Markup& Label::GetMarkup() const
{
    if (!markup) markup.emplace(text, tags);
    return *markup;
}

Paragraph::Wishes Label::WishesFor(float size, Vec2 box) const
{
    const int place = static_cast<int>(align);
    return {style,    size,     wrap, box, {static_cast<float>(place % 3) / 2, 1 - static_cast<float>(place / 3) / 2},
            overflow, gapHeight};
}

/// The largest size whose lines fit into the box.
float Label::FindSize(Vec2 box) const
{
    const float largest = maxFontSize > 0 ? maxFontSize : fontSize;
    if (minFontSize <= 0 || largest <= minFontSize) return largest;
    constexpr float STEP = 0.5f, ROUNDING = 0.01f;
    int fits = 0, tooLarge = static_cast<int>((largest - minFontSize) / STEP) + 1;
    while (tooLarge - fits > 1) {
        const int middle = (fits + tooLarge) / 2;
        const Vec2 size = Paragraph(GetMarkup(), WishesFor(minFontSize + static_cast<float>(middle) * STEP, {box.x, 0})).size;
        (size.x <= box.x + ROUNDING && size.y <= box.y + ROUNDING ? fits : tooLarge) = middle;
    }
    return minFontSize + static_cast<float>(fits) * STEP;
}

const Paragraph& Label::LaidOut() const
{
    const Rect box = Local();
    if (isLaidOut && box == laidOutIn) return paragraph;
    isLaidOut = true;
    laidOutIn = box;
    shownSize = FindSize(box.Size());
    paragraph = Paragraph(GetMarkup(), WishesFor(shownSize, box.Size()));
    const Vec2 start{box.x, box.y + box.height};
    for (Character& character : paragraph.characters) {
        character.ascender += start.y;
        character.descender += start.y;
        character.lowerLeft += start;
        character.upperRight += start;
    }
    return paragraph;
}

float Label::ShownFontSize() const
{
    LaidOut();
    return shownSize;
}

Vec2 Label::WantedSize(float width) const
{
    for (const auto& [known, size] : wanted)
        if (known == width) return size;
    const Vec2 size = Paragraph(GetMarkup(), WishesFor(maxFontSize > 0 ? maxFontSize : fontSize, {width, 0})).size;
    wanted.emplace_back(width, size);
    return size;
}

DesiredSize Label::Measure(int axis) const
{
    const float wanted = Along(WantedSize(axis && wrap ? Local().width : 0), axis);
    return {axis ? wanted : LeastWidth(), wanted, 0};
}

/// That of its longest word, in the smallest letters that it may take.
float Label::LeastWidth() const
{
    if (overflow != Overflow::Keep) return 0;
    const float largest = maxFontSize > 0 ? maxFontSize : fontSize,
                size = minFontSize > 0 ? std::min(minFontSize, largest) : largest;
    if (!leastWidth) leastWidth = Paragraph(GetMarkup(), WishesFor(size, {1, 0})).size.x;
    return *leastWidth;
}

Rect Label::Bounds() const
{
    const std::vector<Character>& characters = Characters();
    if (characters.empty()) return {};
    Rect bounds = Rect::Between(characters[0].lowerLeft, characters[0].upperRight);
    for (const Character& c : characters) bounds = bounds.Joined(Rect::Between(c.lowerLeft, c.upperRight));
    return bounds;
}

int Label::LinkAt(Vec2 screen) const
{
    const Vec2 place = object.ToLocal(screen);
    const std::vector<TextLink>& links = Links();
    for (size_t i = 0; i < links.size(); ++i)
        for (size_t c = links[i].first; c < links[i].first + links[i].length; ++c)
            if (Rect::Between(paragraph.characters[c].lowerLeft, paragraph.characters[c].upperRight).Contains(place))
                return static_cast<int>(i);
    return -1;
}

Event<const TextLink&>& Label::OnLinkClicked()
{
    LinkClicks* const clicks = object.Get<LinkClicks>();
    return (clicks ? *clicks : object.Add<LinkClicks>()).OnClicked;
}

// ---- Drawing

/// Without a size of its own the box cuts nothing.
Rect Label::Extent() const
{
    const Rect box = Local();
    return box.IsEmpty() ? Bounds() : box;
}

/// For how many pixels in a unit letters are cut. What rests a few whole percents above its size, as a button does under the
/// pointer, gets letters of its own and stays sharp; what is on its way keeps those of the canvas.
static float CuttingScale(const Matrix& world, float canvasScale)
{
    constexpr float MOST_PERCENTS = 110;
    const float percents = 100 * world.x.x / canvasScale, whole = std::round(percents);
    return whole > 100 && whole <= MOST_PERCENTS && std::abs(percents - whole) < 1e-3f ? canvasScale * whole / 100 : canvasScale;
}

void Label::Build(Triangles& triangles) const
{
    const Paragraph& shown = LaidOut();
    const Matrix& world = object.World();
    if (shown.glyphs.empty() && shown.pictures.empty()) return;
    const Matrix matrix{world.x, world.y, world * Vec2{laidOutIn.x, laidOutIn.y + laidOutIn.height}};
    Letters::Write(triangles, shown, GetMarkup(), matrix, CuttingScale(world, canvasScale),
                   {tint, edge, [this](Color color) { return GetPaint(color); }});
}

void Label::OnEnabled()
{
    if (object.Get<Box>()) return Graphic::OnEnabled();
    HearFrames();
    Lettering* lettering = object.Get<Lettering>(); // a copy of a label has one already
    if (!lettering) lettering = &object.Add<Lettering>();
    lettering->SetLayer(layer);
    lettering->SetOrder(order);
    lettering->SetEnabled(true);
    inWorld = lettering;
    isShownInWorld = false;
    worldLabels.push_back(this);
}

void Label::OnDisabled()
{
    if (std::erase(worldLabels, this) == 0) return Graphic::OnDisabled();
    if (inWorld) inWorld->SetEnabled(false); // it may have gone first
}

void Label::OnMoved()
{
    if (!inWorld) Graphic::OnMoved();
}

void Label::OnResized() { Changed(); }

void Label::HearFrames()
{
    [[maybe_unused]] static const bool isHeard = [] {
        Stage::OnLayout.Add(&Label::EndFrame);
        Atlas::OnLoaded.Add(+[] { worldScale = 0; }); // with pictures that stand in texts
        return true;
    }();
}

void Label::EndFrame()
{
    const float scale = WorldScale();
    const bool isZoomed = std::exchange(worldScale, scale) != scale;
    for (Label* const label : worldLabels)
        if (isZoomed || !label->isShownInWorld) label->WriteInWorld();
}

void Label::WriteInWorld()
{
    isShownInWorld = true;
    if (!Graphics::IsOn()) return;
    Triangles triangles;
    Letters::Write(triangles, LaidOut(), GetMarkup(), {{1 / UNITS, 0}, {0, 1 / UNITS}, {}}, worldScale,
                   {tint, edge, [this](Color color) { return Paint(color, overlay); }});
    inWorld->SetTriangles(std::move(triangles));
}
