#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// An address that begins with http:// or https://. Its pieces are kept as they are written.
struct Uri {
    bool IsSecure = false;
    std::string Host; // in lower case; an IPv6 address without its brackets
    uint16_t Port = 0;
    std::string Path;  // begins with a slash
    std::string Query; // without the question mark

    /// Throws std::invalid_argument when the text is no such address.
    explicit Uri(std::string_view text);

    /// Makes any text fit to stand in a query.
    static std::string Escape(std::string_view text);

    /// The same server, with this path from its root.
    Uri With(std::string_view path, std::string query = {}) const;
    /// The host, and the port unless it is the usual one.
    std::string Authority() const;
    std::string PathAndQuery() const { return Query.empty() ? Path : Path + '?' + Query; }
    std::string ToString() const { return (IsSecure ? "https://" : "http://") + Authority() + PathAndQuery(); }
};
