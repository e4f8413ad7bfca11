/*
 * Reads, replaces, lists and sets aside files with POSIX calls and std::filesystem. A descriptor
 * object opens a file, closes it at the end of its scope and turns failed reads, writes and
 * flushes into a FileError. ReplaceFile writes a neighbour of the file, flushes it and renames it
 * over the old one. The data folder is one shared path, which must be set before it is asked for.
 */
#include "stage/system/Files.h"

#include <algorithm>
#include <cerrno>
#include <fcntl.h>
#include <sys/stat.h>
#include <system_error>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

[[noreturn]] void Fail(const fs::path& file, int error)
{
    throw FileError(file.string() + ": " + std::generic_category().message(error), error == ENOSPC || error == EDQUOT);
}

/// A file that is open, and closed again.
class Descriptor {
public:
    Descriptor(const fs::path& file, int flags) : file(file), number(open(file.c_str(), flags | O_CLOEXEC, 0644))
    {
        if (number < 0) Fail(file, errno);
    }
    ~Descriptor()
    {
        if (number >= 0) close(number);
    }
    std::string Read()
    {
        constexpr size_t STEP = 1 << 16;
        std::string content;
        // The size is a hint; the loop goes on until read returns 0. The extra step leaves room
        // for that last, empty read: a file of 100000 bytes reserves 165536, and reads that find
        // 65536, 34464 and 0 bytes never grow the buffer.
        if (struct stat facts; fstat(number, &facts) == 0) content.reserve(static_cast<size_t>(facts.st_size) + STEP);
        for (;;) {
            const size_t size = content.size();
            content.resize(size + STEP);
            const ssize_t count = read(number, content.data() + size, STEP);
            // Cuts off what the read did not fill. After an interrupted read nothing is added, and
            // the loop tries again.
            content.resize(size + static_cast<size_t>(std::max<ssize_t>(0, count)));
            if (count < 0 && errno != EINTR) Fail(file, errno);
            if (count == 0) return content;
        }
    }
    void Write(std::string_view content)
    {
        while (!content.empty()) {
            const ssize_t written = write(number, content.data(), content.size());
            if (written < 0 && errno == EINTR) continue;
            if (written < 0) Fail(file, errno);
            // write may take less than it was given; the rest goes in the next round.
            content.remove_prefix(static_cast<size_t>(written));
        }
    }
    void Flush()
    {
        if (fsync(number) != 0 && errno != EINVAL) Fail(file, errno); // some file systems cannot do that with a folder
    }

private:
    // A reference: the path must outlive the descriptor.
    const fs::path& file;
    int number;
};

fs::path data;

} // namespace

std::string ReadFile(const fs::path& file) { return Descriptor(file, O_RDONLY).Read(); }

void ReplaceFile(const fs::path& file, std::string_view content)
{
    std::error_code error;
    const fs::path folder = file.has_parent_path() ? file.parent_path() : ".";
    fs::create_directories(folder, error);
    if (error) Fail(folder, error.value());
    const fs::path beside = file.string() + "_tmp";
    try {
        {
            Descriptor written(beside, O_WRONLY | O_CREAT | O_TRUNC);
            written.Write(content);
            // Before the rename, or after a power cut the name might lead to content that never
            // reached the disk.
            written.Flush();
        }
        if (rename(beside.c_str(), file.c_str()) != 0) Fail(file, errno);
    } catch (const FileError&) {
        fs::remove(beside, error);
        throw;
    }
    Descriptor(folder, O_RDONLY | O_DIRECTORY).Flush(); // the new name, too
}

void SetAside(const fs::path& file)
{
    std::error_code ignored; // there may be none
    // An earlier _unread is replaced.
    fs::rename(file, file.string() + "_unread", ignored);
}

std::vector<fs::path> ListFiles(const fs::path& folder, std::string_view pattern)
{
    const size_t star = std::min(pattern.find('*'), pattern.size());
    const std::string_view start = pattern.substr(0, star), end = pattern.substr(std::min(pattern.size(), star + 1));
    std::vector<fs::path> files;
    std::error_code error;
    for (fs::directory_iterator at(folder, error), last; !error && at != last; at.increment(error)) {
        const std::string name = at->path().filename().string();
        // The length check keeps the two ends from overlapping: ab*ba does not fit aba, which has
        // 3 letters where 4 are needed.
        const bool fits = star == pattern.size()
                              ? name == pattern
                              : name.size() >= start.size() + end.size() && name.starts_with(start) && name.ends_with(end);
        std::error_code ignored;
        if (fits && at->is_regular_file(ignored)) files.push_back(at->path());
    }
    std::sort(files.begin(), files.end());
    return files;
}

const fs::path& DataFolder()
{
    if (data.empty()) throw std::logic_error("The program has not said where its data folder is");
    return data;
}

void SetDataFolder(fs::path folder)
{
    try {
        fs::create_directories(folder);
        fs::permissions(folder, fs::perms::owner_all);
    } catch (const fs::filesystem_error& error) {
        throw std::runtime_error("Nothing can be kept in " + folder.string() + ": " + error.code().message());
    }
    // Set last, so that a folder that failed leaves the previous one in place.
    data = std::move(folder);
}
