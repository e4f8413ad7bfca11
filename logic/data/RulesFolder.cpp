/*
 * Builds an older version's text by recursion: start from the newest file, then merge one patch
 * per version on the way down.
 */
#include "logic/data/RulesFolder.h"

#include "logic/model/bytes/VersionManager.h"

#include <nlohmann/json.hpp>

#include <fstream>
#include <sstream>

std::optional<std::string> RulesFolder::LoadGameLogicData(int32_t version)
{
    if (version < 1 || version > VersionManager::GAME_LOGIC_DATA_VERSION) return std::nullopt;
    if (version == VersionManager::GAME_LOGIC_DATA_VERSION) return ReadFile("newest.json");
    // With 20 as the newest, a call for 18 reads 20, merges the patch of 19, then that of 18.
    std::optional<std::string> text = LoadGameLogicData(version + 1);
    const std::optional<std::string> patch = ReadFile(std::to_string(version) + ".patch.json");
    // A missing patch leaves the newer text as it is; without the newest file there is no text at
    // all.
    if (!text || !patch) return text;
    auto json = nlohmann::ordered_json::parse(*text);
    json.merge_patch(nlohmann::ordered_json::parse(*patch));
    return json.dump();
}

std::optional<std::string> RulesFolder::LoadAvatarData(int32_t) { return ReadFile("avatars.json"); }

std::optional<std::string> RulesFolder::ReadFile(const std::string& name) const
{
    std::ifstream file(folder / name, std::ios::binary);
    if (!file) return std::nullopt;
    std::ostringstream text;
    text << file.rdbuf();
    return std::move(text).str();
}
