#include "backend/server/scores/Notices.h"

#include "backend/records/Json.h"
#include "base/Log.h"
#include "logic/model/bytes/VersionManager.h"

#include <fstream>
#include <utility>

namespace Server {

const Notices::Content& Notices::Current()
{
    if (file.empty()) return content;
    std::error_code missing;
    const std::pair now(std::filesystem::last_write_time(file, missing), std::filesystem::file_size(file, missing));
    if (std::exchange(stamp, now) == now) return content;
    try {
        std::ifstream stream(file);
        if (missing || !stream) throw std::runtime_error("it cannot be read");
        Content read = FromJson<Content>(std::string(std::istreambuf_iterator<char>(stream), {}));
        for (const DisabledFeature& feature : read.Disabled)
            if (feature.Below && !SemanticVersion::Parse(*feature.Below)) throw std::runtime_error("Below is no version");
        content = std::move(read);
    } catch (const std::exception& error) {
        Log::Error("The notices in {0} are left aside: {1}", file.string(), error.what());
    }
    return content;
}

} // namespace Server
