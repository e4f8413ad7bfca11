#pragma once

#include "base/Event.h"
#include "stage/canvas/Graphic.h"
#include "stage/canvas/layout/Layout.h"
#include "stage/canvas/text/Paragraph.h"
#include "stage/draw/Layer.h"

class Shape;

/// Where lines stand in their box.
ENUMERATION(Align, uint8_t, UpperLeft, Upper, UpperRight, Left, Center, Right, LowerLeft, Lower, LowerRight);

/// Shows a text in its box, in all languages and with the tags of Markup. A row or column never makes it narrower than
/// its longest word, unless its overflow allows that. What does not fit into its box all the same is cut, and ends in "…".
///
/// A label whose object has no box stands in the world, around its object: a hundred of its units are one of the world, and it is
/// drawn in its layer and order as a Picture is.
class Label : public Kind<Label, Graphic>, public Measurable {
public:
    std::string text;
    bool tags = true; // no: a text is shown as it is, as names and messages from other people
    bool wrap = true; // lines are broken where the box ends
    Overflow overflow = Overflow::Keep;
    float fontSize = 18;
    float minFontSize = 0, maxFontSize = 0; // when set, the letters become as large as the box allows
    Align align = Align::Center;
    FontStyle style = FontStyle::Bold;
    Color edge = CLEAR; // of a thin line around the letters, for bright grounds
    Layer layer;        // in the world
    int order = 0;
    FIELDS_OF_DERIVED(Label, Graphic, text, tags, wrap, overflow, fontSize, minFontSize, maxFontSize, align, style, edge, layer,
                      order)

    void SetText(std::string text);
    void SetTags(bool tags) { Set(this->tags, tags); }
    void SetWrap(bool wrap) { Set(this->wrap, wrap); }
    void SetOverflow(Overflow overflow) { Set(this->overflow, overflow); }
    void SetFontSize(float size) { Set(fontSize, size); }
    void SetFontSizeRange(float minFontSize, float maxFontSize);
    void SetAlign(Align align) { Set(this->align, align); }
    void SetStyle(FontStyle style) { Set(this->style, style); }
    void SetEdge(Color edge);
    /// So high is what somebody lays into the empty spaces of the text; the lines make room for it.
    void SetGapHeight(float height) { Set(gapHeight, height); }
    void SetLayer(Layer layer);
    void SetOrder(int order);

    /// All that is known of the text once it is laid out, which asking does if need be. Places are those of the object.
    const std::vector<Character>& Characters() const { return LaidOut().characters; }
    const std::vector<TextLink>& Links() const { return LaidOut().links; }
    /// The number of the link that lies there, or −1.
    int LinkAt(Vec2 screen) const;
    /// From the first time that somebody asks for this, its links can be clicked. Other clicks go on to those above.
    Event<const TextLink&>& OnLinkClicked();
    /// Some of the text is missing.
    bool IsCut() const { return LaidOut().isCut; }
    /// Some letter is in none of the fonts, and is seen as an empty frame.
    bool LacksGlyph() const { return std::ranges::count(LaidOut().glyphs, 0u, &Paragraph::Glyph::glyph) > 0; }
    /// Around all characters.
    Rect Bounds() const;
    /// As large as it wants to be if its lines may be so long; 0 is without end.
    Vec2 WantedSize(float width = 0) const;
    /// In which the text is shown now.
    float ShownFontSize() const;

    DesiredSize Measure(int axis) const override;
    void Build(Triangles& triangles) const override;
    Rect Extent() const override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnMoved() override;
    void OnResized() override;

protected:
    void Changed() override;

private:
    template<class T> void Set(T& value, T to)
    {
        if (std::exchange(value, to) != to) Remade();
    }
    void Remade();
    const Markup& GetMarkup() const;
    const Paragraph& LaidOut() const;
    Paragraph::Wishes WishesFor(float size, Vec2 box) const;
    float FindSize(Vec2 box) const;
    float LeastWidth() const;
    void WriteInWorld();
    static void HearFrames();
    static void EndFrame();

    float gapHeight = 0;
    mutable std::optional<Markup> markup;
    mutable Paragraph paragraph;
    mutable Rect laidOutIn;
    mutable float shownSize = 0;
    mutable bool isLaidOut = false;
    mutable std::vector<std::pair<float, Vec2>> wanted; // by width
    mutable std::optional<float> leastWidth;
    Ref<Shape> inWorld;
    bool isShownInWorld = false; // as it is now
};
