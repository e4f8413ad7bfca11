#pragma once

#include "base/AssetFolder.h"

#include <filesystem>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

/// What std::filesystem leaves open.

class FileError : public std::runtime_error {
public:
    FileError(const std::string& message, bool isFull) : std::runtime_error(message), isFull(isFull) {}

    bool isFull; // there is no room for it
};

/// The whole file; throws a FileError.
std::string ReadFile(const std::filesystem::path& file);

/// Either the file has the new content afterwards, or it is as it was: also when the machine stops in the middle. Folders that
/// are missing are made. Throws a FileError.
void ReplaceFile(const std::filesystem::path& file, std::string_view content);

/// One that cannot be read gives way to a new one: it lies beside that as NAME_unread, for somebody may know how to mend it.
void SetAside(const std::filesystem::path& file);

/// The files in a folder, by name; the pattern may hold a *, as in "*.state". None when there is no such folder.
std::vector<std::filesystem::path> ListFiles(const std::filesystem::path& folder, std::string_view pattern = "*");

/// What the program keeps for its user; nobody else may look into it. Named by the program when it starts.
const std::filesystem::path& DataFolder();
void SetDataFolder(std::filesystem::path folder);
