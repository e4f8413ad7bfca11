#pragma once

#include "backend/server/Limits.h"
#include "base/SubtractiveRandom.h"

#include <filesystem>
#include <optional>
#include <string>

namespace Server {

/// What a server is started with; docs/server.md tells of each.
struct Options {
    std::filesystem::path store;
    std::string address = "127.0.0.1";
    uint16_t port = 5111; // 0 takes a free one
    std::filesystem::path certificate, key;
    std::filesystem::path notices, events;
    bool testLogins = false;
    std::optional<int32_t> seed;
    Limits limits;

    /// For the tribes and the world of a new match.
    SubtractiveRandom NewChance() const { return seed ? SubtractiveRandom(*seed) : SubtractiveRandom(); }
};

} // namespace Server
