#include "base/AssetFolder.h"

static std::filesystem::path assetFolder;

static std::filesystem::path FindAssets()
{
    std::error_code error;
    for (std::filesystem::path at = std::filesystem::read_symlink("/proc/self/exe", error).parent_path(); !at.empty();
         at = at.parent_path()) {
        if (std::filesystem::is_directory(at / "assets", error)) return at / "assets";
        if (at == at.parent_path()) break;
    }
    return "assets";
}

const std::filesystem::path& AssetFolder()
{
    if (assetFolder.empty()) assetFolder = FindAssets();
    return assetFolder;
}

void SetAssetFolder(std::filesystem::path folder) { assetFolder = std::move(folder); }
