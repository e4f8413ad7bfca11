/*
 * Cuts a link into host, path and query at its punctuation and decodes nothing. Parse does the
 * cutting and refuses what is unfit; Name and QueryMap read the pieces it left. WithoutSecrets
 * works on the raw text instead, so it also serves addresses that were not parsed.
 */
#include "client/platform/DeepLink.h"

#include "base/Text.h"

#include <algorithm>

// "/cm/v1/" becomes "cm/v1": the first other character is at 1, the last at 5, so 5 are kept. Text
// of slashes alone gives "".
static std::string TrimSlashes(const std::string& text)
{
    const size_t first = text.find_first_not_of('/');
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of('/') + 1 - first);
}

static bool IsScheme(std::string_view text)
{
    const auto isLetter = [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); };
    const auto fits = [&](char c) { return isLetter(c) || (c >= '0' && c <= '9') || c == '+' || c == '-' || c == '.'; };
    return !text.empty() && isLetter(text[0]) && std::ranges::all_of(text, fits);
}

std::optional<DeepLink> DeepLink::Parse(std::string text)
{
    constexpr size_t LONGEST = 8192;
    const size_t colon = text.find(':');
    // Where char is signed, the bytes of letters beyond ASCII are negative; without c >= 0 they
    // would count as control characters.
    const bool hasControls = std::ranges::any_of(text, [](char c) { return (c >= 0 && c < ' ') || c == 127; });
    // The missing colon is tested before IsScheme, which would otherwise be given a length far
    // beyond the text.
    if (text.size() > LONGEST || hasControls || colon == text.npos || !IsScheme({text.data(), colon})) return std::nullopt;

    DeepLink link;
    // A '#' before the colon has already failed as a scheme, so this one lies behind it. Without a
    // '#' the length is huge and substr stops at the end.
    std::string rest = text.substr(colon + 1, text.find('#') - colon - 1);
    if (const size_t mark = rest.find('?'); mark != rest.npos) {
        link.query = rest.substr(mark + 1);
        rest.resize(mark);
    }
    if (rest.starts_with("//")) {
        const size_t end = std::min(rest.find('/', 2), rest.size());
        const std::string authority = rest.substr(2, end - 2);
        // Drops the user before the '@', and the next line the port: "me@Host:80" gives "host".
        const std::string place = authority.substr(authority.rfind('@') + 1); // npos + 1 is 0
        link.host = ToLowerAscii(place.substr(0, place.find(':')));
        rest.erase(0, end);
    }
    link.path = rest;
    link.text = std::move(text);
    return link;
}

std::string DeepLink::Name() const { return TrimSlashes(host + path); }

std::map<std::string, std::string> DeepLink::QueryMap() const
{
    std::map<std::string, std::string> map;
    // Leading question marks are skipped. With nothing else in the query the position is npos, and
    // min turns it into the size, which substr accepts.
    for (const std::string& pair : Split(query.substr(std::min(query.find_first_not_of('?'), query.size())), '&'))
        if (const std::vector<std::string> parts = Split(pair, '='); parts.size() > 1) map.emplace(parts[0], parts[1]);
    return map;
}

std::string DeepLink::WithoutSecrets(std::string_view text)
{
    std::string printed;
    for (size_t at = 0; at < text.size();) {
        printed += text[at++];
        // A secret's key counts only right after one of these characters, so "barcode=1" is
        // printed whole, while "?code=12&x=1" becomes "?code=…&x=1".
        if (std::string_view("?&#;/=").find(printed.back()) == std::string_view::npos) continue;
        for (const std::string_view secret : {"ott=", "code="})
            if (EqualIgnoringAsciiCase(text.substr(at, secret.size()), secret)) {
                printed.append(secret).append("…");
                at = std::min(text.find_first_of("&#", at), text.size());
            }
    }
    return printed;
}
