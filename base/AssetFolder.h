#pragma once

#include <filesystem>

/// What comes with the program. It is looked for from the program's own folder upwards, so it does not matter where one starts it.
const std::filesystem::path& AssetFolder();
void SetAssetFolder(std::filesystem::path folder);
