#include "base/AssetFolder.h"

/// Made when it is first asked for, which may be before main.
static std::filesystem::path& ChosenAssetFolder()
{
    static std::filesystem::path folder;
    return folder;
}

static std::filesystem::path FindAssets()
{
    std::error_code error;
    for (std::filesystem::path at = std::filesystem::read_symlink("/proc/self/exe", error).parent_path(); !at.empty();
         at = at.parent_path()) {
        for (const char* place : {"share/games/quennoria", "assets"}) // installed, and in the checkout
            if (std::filesystem::is_directory(at / place, error)) return at / place;
        if (at == at.parent_path()) break;
    }
    return "assets";
}

const std::filesystem::path& AssetFolder()
{
    if (ChosenAssetFolder().empty()) ChosenAssetFolder() = FindAssets();
    return ChosenAssetFolder();
}

void SetAssetFolder(std::filesystem::path folder) { ChosenAssetFolder() = std::move(folder); }
