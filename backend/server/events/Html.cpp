/*
 * Builds pages from pieces of markup. Plain text becomes Html through the converting constructor,
 * which escapes it once; Tag, Link and the operators then join finished pieces without escaping
 * them again. Page wraps the result in the document and its style, whose classes button, card, won
 * and hint are the ones that callers name in their tags.
 */
#include "backend/server/events/Html.h"

#include "base/Format.h"

namespace Server {

static constexpr const char* PAGE_STYLE = R"(
body { margin: 0; background: #171A42; color: #FFFFFF; font: 18px/1.45 sans-serif; overflow-wrap: anywhere }
main { max-width: 34em; margin: 0 auto; padding: 1em }
h1 { font-size: 1.6em; line-height: 1.2; padding-bottom: .4em; border-bottom: 2px dashed #8388C8 }
h2 { font-size: 1.1em; margin: 1.5em 0 .5em; color: #FFCC00 }
p { color: #D4D7F2 }
a { color: #66FFFF }
a.button { display: inline-block; padding: .7em 1.6em; border-radius: 2em; background: #0099FF; color: #FFFFFF; font-weight: bold;
           text-decoration: none }
.card { margin: .6em 0; padding: .6em .9em; border-radius: .5em; background: #343668 }
.won { color: #FFCC00; font-weight: bold }
.won::after { content: " \2605" }
.hint { color: #AEB2DC; font-size: .85em }
)";

Html::Html(const std::string& text)
{
    // An ampersand becomes &#38;. Quotes are replaced too, because Link puts text inside an
    // attribute. Bytes of UTF-8 letters beyond ASCII match none of the five and pass through.
    for (const char letter : text)
        if (std::string_view("&<>\"'").find(letter) == std::string_view::npos)
            markup += letter;
        else
            markup += Format("&#{0};", static_cast<int32_t>(letter));
}

Html Html::Tag(std::string_view opening, const Html& content)
{
    Html tag;
    // The closing tag takes the opening up to its first space, so "div class=card" is closed as
    // div, and "p" is taken whole.
    tag.markup = Format("<{0}>{1}</{2}>", opening, content.markup, opening.substr(0, opening.find(' ')));
    return tag;
}

Html Html::Link(const std::string& address, const Html& content, bool isButton)
{
    return Tag(Format("a {0}href=\"{1}\"", isButton ? "class=button " : "", Html(address).markup), content);
}

std::string Html::Page(const std::string& title, const Html& body)
{
    // The style is passed as an argument because its braces would be read as placeholders in the
    // format text.
    return Format(
        "<!DOCTYPE html>\n<html lang=en><head><meta charset=utf-8>"
        "<meta name=viewport content=\"width=device-width, initial-scale=1\">{0}<style>{1}</style></head>\n{2}</html>\n",
        Tag("title", title).markup, PAGE_STYLE, Tag("body", Tag("main", Tag("h1", title) + body)).markup);
}

Html& Html::operator+=(const Html& more)
{
    markup += more.markup;
    return *this;
}

} // namespace Server
