#pragma once

#include "base/Token.h"
#include "client/assets/AtlasData.h"
#include "stage/core/Stage.h"
#include "stage/draw/PackAtlas.h"
#include "stage/sound/Sound.h"
#include "stage/system/Files.h"

#include <sstream>
#include <unistd.h>

/// The atlas outside the catalogue, then its pictures: those of assets/art/extras.txt, and of the pads the buttons that are shown.
inline std::vector<std::string> NamesOfExtras()
{
    std::vector<std::string> names{"Extras"};
    std::istringstream lines(ReadFile(AssetFolder() / "art/extras.txt"));
    for (std::string line; std::getline(lines, line);) {
        if (!line.starts_with("  ") || line.find(':') != std::string::npos) continue;
        std::istringstream words(line);
        for (std::string name; std::getline(words >> std::ws, name, ';');) names.push_back(name);
    }
    for (const char* const make : {"pad0", "pad1", "pad2"})
        for (const char* const plate : {"_bordered_", "_borderless_"})
            for (const char* const button : {"RightClusterEast", "RightClusterSouth", "RightClusterNorth", "RightClusterWest",
                                             "LeftBumper", "RightBumper", "LeftTrigger", "RightTrigger", "Start", "Select"})
                names.push_back(std::string(make) + plate + button);
    return names;
}

/// All atlases of the game with all their sprites, each of them a dot: quickly loaded, and nobody has to draw them before. They are
/// files in a folder of their own, so what waits for them waits.
inline void UseSmallAtlases()
{
    static const std::filesystem::path folder = [] {
        const std::filesystem::path made = std::filesystem::path(testing::TempDir()) / ("assets-" + std::to_string(getpid()));
        std::filesystem::create_directories(made / "atlases");
        std::vector<std::vector<std::string_view>> rows = AtlasData::raw;
        const std::vector<std::string> extras = NamesOfExtras();
        rows.emplace_back(extras.begin(), extras.end());
        for (const std::vector<std::string_view>& row : rows) {
            std::vector<PictureToPack> pictures;
            for (size_t i = 1; i < row.size(); ++i) {
                pictures.push_back({.name = std::string(row[i]), .pixels = Pixels(2, 2)});
                pictures.back().border = {1, 1, 1, 1}; // some are sliced
                std::fill(pictures.back().pixels.colors.begin(), pictures.back().pixels.colors.end(), 0xFFFFFFFF);
            }
            WriteAtlas(PackAtlas(pictures), made / "atlases" / (std::string(row.front()) + ".atlas"));
        }
        return made;
    }();
    // Made after the name of the folder, so it runs while that still lives: a name that is gone may read "." or "/".
    static const Token removal([] { std::filesystem::remove_all(folder); });
    SetAssetFolder(folder);
}

/// And beside them all else that the game reads, but for its sounds. The splash, which names its own, gets a silent one.
inline void UseGameAssetsWithSmallAtlases()
{
    const std::filesystem::path assets = AssetFolder();
    UseSmallAtlases();
    for (const auto& entry : std::filesystem::directory_iterator(assets))
        if (const auto name = entry.path().filename(); name != "sounds" && !std::filesystem::exists(AssetFolder() / name))
            std::filesystem::create_symlink(std::filesystem::absolute(entry.path()), AssetFolder() / name);
    Sound::Make("effects/Theme", 44100, 1, std::vector<int16_t>(100));
}

/// Lets the frames pass until a task is done, and gives its result.
template<class T> T Await(Task<T> task)
{
    for (int frames = 0; !task.IsDone() && frames < 1000; ++frames) Stage::RunFrame();
    EXPECT_TRUE(task.IsDone());
    std::optional<T> result;
    [](Task<T> task, std::optional<T>& result) -> Task<> { result = co_await std::move(task); }(std::move(task), result);
    return result.value();
}
