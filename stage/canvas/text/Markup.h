#pragma once

#include "stage/core/Color.h"
#include "stage/draw/SpriteRef.h"

#include <optional>
#include <string>
#include <vector>

/// A text without its tags, and what these said about it:
///
///     <b>bold</b>  <u>underlined</u>  <size=18>  <size=80%>  <color=#FF8800>  <color=yellow>  <alpha=#80>
///     <nobr>stays on one line</nobr>  <link="Page_3">underlined, to be clicked</link>
///     <space=39> leaves so much room  <sprite="star" index=0 color=#FFCC00> is a small picture
///
/// An unknown or broken tag is text. What is not closed goes on to the end.
struct Markup {
    Markup() = default;
    explicit Markup(std::string_view text, bool tags = true);

    /// How letters look from one place on, until the next one says otherwise.
    struct Look {
        size_t start = 0; // in bytes
        bool isBold = false, isUnderlined = false, staysTogether = false;
        float size = 0;  // in units; 0 is the text's own
        float share = 1; // of the text's own size
        std::optional<Color> color;
        float alpha = 1;
        friend bool operator==(const Look&, const Look&) = default;
    };
    struct Link {
        std::string id;
        size_t start, end;
    };
    /// Stands in the text as one letter, U+FFFC.
    struct Object {
        size_t at;
        float width = 0; // of an empty space
        SpriteRef sprite;
        Color color = WHITE;
    };

    std::string plain;
    std::vector<Look> looks; // the first one starts at 0
    std::vector<Link> links;
    std::vector<Object> objects;

    const Look& LookAt(size_t byte) const;
    const Object* ObjectAt(size_t byte) const;
};
