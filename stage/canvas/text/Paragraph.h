#pragma once

#include "stage/canvas/text/Fonts.h"
#include "stage/canvas/text/Markup.h"
#include "stage/core/Geometry.h"

/// A letter that has found its place. Heights count from the same point as its corners.
struct Character {
    int line = 0;
    float ascender = 0, descender = 0;
    Vec2 lowerLeft, upperRight;
    size_t byte = 0; // where it stands in the text without its tags
};

/// A part of a text that can be clicked.
struct TextLink {
    std::string id, text;
    size_t first, length; // its characters
};

/// What becomes of a word that is longer than its line: it stays whole and asks for the room, it is broken anywhere, or it is cut
/// and ends in "…".
ENUMERATION(Overflow, uint8_t, Keep, Break, Ellipsis);

/// A text whose lines are broken. Places are units from the upper left corner of its box, y upwards.
class Paragraph {
public:
    struct Wishes {
        FontStyle style = FontStyle::Bold;
        float fontSize = 18;
        bool wrap = true;
        Vec2 box;         // lines are broken at its width, and cut at its edges; 0 is without end
        Vec2 align{0, 1}; // of the lines in the box: 0 is left and below, 1 is right and above
        Overflow overflow = Overflow::Keep;
        float gapHeight = 0; // of what somebody lays into its empty spaces; then the lines keep so far apart
    };

    Paragraph() = default;
    Paragraph(const Markup& markup, const Wishes& wishes);

    struct Glyph {
        uint32_t font, glyph;
        Vec2 place; // where its base line starts
        uint32_t character;
    };
    /// A bar under letters of one colour.
    struct Underline {
        Rect bar;
        uint32_t character;
    };
    struct Picture {
        const Markup::Object* object;
        Rect frame;
        uint32_t character;
    };

    std::vector<Character> characters; // without the empty spaces
    std::vector<TextLink> links;
    std::vector<Glyph> glyphs;
    std::vector<Underline> underlines;
    std::vector<Picture> pictures;
    Vec2 size;          // of all lines, also of what is cut
    bool isCut = false; // something is missing, and "…" stands for it
};
