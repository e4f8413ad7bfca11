// What the game itself has to be checked.

#include "base/AssetFolder.h"
#include "logic/data/RulesFolder.h"
#include "logic/model/bytes/VersionManager.h"
#include "tools/textcheck/check/LocalisationKeys.h"
#include "tools/textcheck/check/TextCheck.h"

#include <fstream>

namespace {

std::string ContentOf(const std::filesystem::path& path)
{
    std::ifstream file(path);
    return {std::istreambuf_iterator<char>(file), {}};
}

void ReadAll(TextCheck::Files& files, const char* folder, const std::set<std::string>& endings)
{
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (endings.contains(entry.path().extension())) files[entry.path()] = ContentOf(entry.path());
}

/// Of every version that can still be played.
std::set<std::string> KeysOfAllRules()
{
    std::set<std::string> keys;
    RulesFolder folder("assets/rules");
    const int32_t oldest = VersionManager::GetGameLogicDataVersionFromGameVersion(VersionManager::MIN_SUPPORTED_GAME_VERSION);
    for (int32_t version = VersionManager::GAME_LOGIC_DATA_VERSION; version >= oldest; --version) {
        GameLogicData rules;
        rules.Parse(folder.LoadGameLogicData(version).value());
        keys.merge(LocalisationKeys(rules));
    }
    return keys;
}

} // namespace

TextCheck TextCheck::OfTheGame()
{
    std::filesystem::current_path(AssetFolder() / "..");
    TextCheck check;
    for (const char* const folder : {"backend/records", "logic", "client", "tools/gallery", "assets/templates", "assets/data"})
        ReadAll(check.sources, folder, {".h", ".cpp", ".stage"});
    for (const char* const folder : {"assets/texts/en", "assets/gallery/texts/en"}) ReadAll(check.english, folder, {".json"});
    for (const char* const folder : {"assets/texts", "assets/gallery/texts"}) ReadAll(check.translations, folder, {".json"});
    std::erase_if(check.translations, [&](const auto& file) {
        return check.english.contains(file.first) || file.first.ends_with("/languages.json");
    });
    ReadAll(check.server, "backend/server", {".h", ".cpp"});
    ReadAll(check.names, "assets/texts", {".txt"});
    std::erase_if(check.names, [](const auto& file) { return !file.first.ends_with("/names.txt"); });
    check.families = ContentOf(check.familiesFile = "assets/texts/families.txt");
    check.keysOfRules = KeysOfAllRules();
    return check;
}
