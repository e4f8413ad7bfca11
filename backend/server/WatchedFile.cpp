/*
 * Looks at a file's time, size and readability, and hands its text to the reader only when one of
 * these differs from the last look.
 */
#include "backend/server/WatchedFile.h"

#include "base/Log.h"

#include <fstream>
#include <utility>

namespace Server {

void WatchedFile::ReadIfChanged(const std::function<void(const std::string&)>& read)
{
    if (file.empty()) return;
    std::error_code missing;
    Stamp now{std::filesystem::last_write_time(file, missing), std::filesystem::file_size(file, missing)};
    std::ifstream stream(file);
    now.isReadable = stream.is_open();
    // The new stamp is kept before anything is read, so a file that fails is logged once and tried
    // again when it changes.
    if (std::exchange(stamp, now) == now) return;
    try {
        if (missing || !stream) throw std::runtime_error("it cannot be read");
        read(std::string(std::istreambuf_iterator<char>(stream), {}));
    } catch (const std::exception& error) {
        Log::Error("The {0} in {1} are left aside: {2}", name, file.string(), error.what());
    }
}

} // namespace Server
