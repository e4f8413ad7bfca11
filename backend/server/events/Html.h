#pragma once

#include <string>
#include <string_view>

namespace Server {

/// A piece of a page. Whatever text goes into one is escaped on the way, so a name can never become markup.
///
///     Html::Tag("p", "Won by " + Html::Tag("b", name))
class Html {
public:
    Html() = default;
    Html(const std::string& text);
    Html(const char* text) : Html(std::string(text)) {}

    /// The opening is markup of our own: "p", "div class=pair".
    static Html Tag(std::string_view opening, const Html& content);
    static Html Link(const std::string& address, const Html& content, bool isButton = false);
    /// A whole page in the game's colours.
    static std::string Page(const std::string& title, const Html& body);

    Html& operator+=(const Html& more);
    friend Html operator+(Html first, const Html& second) { return first += second; }

private:
    std::string markup;
};

} // namespace Server
