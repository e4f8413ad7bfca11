/*
 * Gives the current notices, and parses their file again only when it has changed.
 */
#include "backend/server/scores/Notices.h"

#include "backend/records/Json.h"
#include "logic/model/bytes/VersionManager.h"

namespace Server {

const Notices::Content& Notices::Current()
{
    file.ReadIfChanged([this](const std::string& text) {
        Content read = FromJson<Content>(text);
        for (const DisabledFeature& feature : read.Disabled)
            if (feature.Below && !SemanticVersion::Parse(*feature.Below)) throw std::runtime_error("Below is no version");
        // Reached only when everything was parsed and checked, so a failure leaves the old content
        // whole.
        content = std::move(read);
    });
    return content;
}

} // namespace Server
