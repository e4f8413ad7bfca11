#pragma once

#include "backend/records/StartScreen.h"

#include <filesystem>

namespace Server {

/// What the operator tells all players, from a file that may change while the server runs.
class Notices {
public:
    struct DisabledFeature {
        VersionedFeature Feature{};
        std::optional<std::string> Below; // a SemanticVersion; absent for all
        std::optional<std::string> Message;
        FIELDS_OF(DisabledFeature, Feature | Required(), Below, Message);
    };
    struct Content {
        std::vector<NewsItem> News;
        std::optional<std::string> SystemMessage;
        std::vector<DisabledFeature> Disabled;
        FIELDS_OF(Content, News, SystemMessage, Disabled);
    };

    /// Without a file there are none.
    explicit Notices(std::filesystem::path file) : file(std::move(file)) { Current(); }

    /// A broken file is logged, and the last good one holds.
    const Content& Current();

private:
    std::filesystem::path file;
    std::optional<std::pair<std::filesystem::file_time_type, uintmax_t>> stamp; // time and size when it was read
    Content content;
};

} // namespace Server
