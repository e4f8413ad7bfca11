#pragma once

#include <filesystem>
#include <string_view>

/// What comes with the program. It is looked for from the program's own folder upwards, so it does not matter where one starts it.
const std::filesystem::path& AssetFolder();
void SetAssetFolder(std::filesystem::path folder);

/// Where a program of that name keeps what is its user's.
std::filesystem::path DataFolderOf(std::string_view program);
