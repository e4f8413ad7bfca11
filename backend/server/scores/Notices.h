#pragma once

#include "backend/records/StartScreen.h"
#include "backend/server/WatchedFile.h"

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
    explicit Notices(std::filesystem::path file) : file(std::move(file), "notices") { Current(); }

    /// A broken file is logged, and the last good one holds.
    const Content& Current();

private:
    WatchedFile file;
    Content content;
};

} // namespace Server
