#include "backend/client/line/Uri.h"

#include "base/Format.h"
#include "base/Text.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <stdexcept>

Uri::Uri(std::string_view text)
{
    const auto require = [](bool isSo) {
        if (!isSo) throw std::invalid_argument("An address looks like https://host:port/path");
    };
    const size_t schemeEnd = text.find("://");
    const std::string scheme = ToLowerAscii(text.substr(0, schemeEnd));
    require(schemeEnd != text.npos && (scheme == "http" || scheme == "https"));
    require(std::ranges::none_of(text, [](uint8_t letter) { return letter <= ' '; }));
    IsSecure = scheme == "https";
    Port = IsSecure ? 443 : 80;

    // The fragment goes first, so a question mark behind the # does not begin a query.
    text = text.substr(0, text.find('#')).substr(schemeEnd + 3);
    if (const size_t mark = text.find('?'); mark != text.npos) {
        Query = text.substr(mark + 1);
        text = text.substr(0, mark);
    }
    std::string_view host = text.substr(0, text.find('/'));
    Path = host.size() < text.size() ? text.substr(host.size()) : "/";

    // An address ending in a bracket has no port, so the colons of [::1] are left alone, while
    // [::1]:8080 is split at its last colon.
    if (const size_t colon = host.rfind(':'); colon != host.npos && !host.ends_with(']')) {
        const char* end = host.data() + host.size();
        const auto [rest, error] = std::from_chars(host.data() + colon + 1, end, Port);
        // Refuses an empty port, trailing letters as in 80x, and numbers beyond 16 bits such as
        // 70000.
        require(error == std::errc() && rest == end);
        host = host.substr(0, colon);
    }
    const bool isBracketed = host.starts_with('[') && host.ends_with(']');
    Host = ToLowerAscii(isBracketed ? host.substr(1, host.size() - 2) : host);
    // The @ keeps out user names, and a bare IPv6 address fails on its colons.
    require(!Host.empty() && Host.find_first_of(isBracketed ? "@[]" : "@[]:") == Host.npos);
}

Uri Uri::With(std::string_view path, std::string query) const
{
    Uri other = *this;
    other.Path = std::string(path.starts_with('/') ? "" : "/").append(path);
    other.Query = std::move(query);
    return other;
}

std::string Uri::Authority() const
{
    const std::string host = Host.find(':') == Host.npos ? Host : '[' + Host + ']';
    return Port == (IsSecure ? 443 : 80) ? host : host + ':' + std::to_string(Port);
}

std::string Uri::Escape(std::string_view text)
{
    std::string escaped;
    for (const uint8_t letter : text) {
        // Works byte by byte, so é in UTF-8 becomes %C3%A9; the test for 0x80 keeps the locale out
        // of isalnum.
        const bool isPlain =
            (letter < 0x80 && std::isalnum(letter)) || letter == '-' || letter == '_' || letter == '.' || letter == '~';
        escaped += isPlain ? std::string(1, static_cast<char>(letter)) : Format("%{0:X2}", letter);
    }
    return escaped;
}
