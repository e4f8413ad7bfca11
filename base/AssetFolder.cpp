#include "base/AssetFolder.h"

#include <cstdlib>
#include <pwd.h>
#include <unistd.h>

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

std::filesystem::path DataFolderOf(std::string_view program)
{
    const char* const shared = std::getenv("XDG_DATA_HOME");
    if (shared && *shared == '/') return std::filesystem::path(shared) / program;
    const std::filesystem::path place = std::filesystem::path(".local/share") / program;
    if (const char* const home = std::getenv("HOME")) return home / place;
    // A system service has none. Where its user has no home either, or an older version has kept things where it was started, they
    // lie there.
    std::error_code ignored;
    const passwd* const user = exists(place, ignored) ? nullptr : getpwuid(getuid());
    return user && access(user->pw_dir, W_OK) == 0 ? user->pw_dir / place : place;
}
