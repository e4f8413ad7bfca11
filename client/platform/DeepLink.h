#pragma once

#include "base/Guid.h"

#include <map>
#include <optional>
#include <string>

/// A link as it came, such as quennoria://opengame?id=…, whatever its scheme. Its pieces stay as they are written: %3A is three
/// characters.
struct DeepLink {
    std::string text;
    std::string host; // in lower case
    std::string path; // begins with a slash, or is empty
    std::string query;

    /// None for what is no link, has control characters or is longer than 8 KB.
    static std::optional<DeepLink> Parse(std::string text);
    /// Opens a lobby, a match or its replay, here or with whoever gets it.
    static std::string ToGame(const Guid& id) { return "quennoria://opengame?id=" + id.ToString(); }

    /// The host and the path: "opengame", "cm/v1/launch_game".
    std::string Name() const;
    /// What the query says. The first value of a key counts, and a key without "=" has none.
    std::map<std::string, std::string> QueryMap() const;
    /// For the log: without what only the server and the player may know.
    std::string Printed() const { return WithoutSecrets(text); }
    static std::string WithoutSecrets(std::string_view text);
};
