#pragma once

#include <filesystem>
#include <functional>
#include <optional>

namespace Server {

/// A file of the operator's that may change while the server runs.
class WatchedFile {
public:
    /// The file may be none. The log calls its content by the name: "notices".
    WatchedFile(std::filesystem::path file, std::string name) : file(std::move(file)), name(std::move(name)) {}

    /// Hands over the text, unless it is the same file as last time. What the reader throws is logged.
    void ReadIfChanged(const std::function<void(const std::string&)>& read);

private:
    /// A right that is given changes neither time nor size.
    struct Stamp {
        std::filesystem::file_time_type written;
        uintmax_t size = 0;
        bool isReadable = false;
        bool operator==(const Stamp&) const = default;
    };

    std::filesystem::path file;
    std::string name;
    std::optional<Stamp> stamp; // when it was read
};

} // namespace Server
