#include "backend/records/Json.h"
#include "base/Format.h"
#include "base/Log.h"
#include "logic/data/GameLogicData.h"
#include "logic/data/RulesCheck.h"
#include "logic/data/RulesFolder.h"
#include "logic/model/bytes/VersionManager.h"
#include "tools/rulescheck/Report.h"
#include "tools/textcheck/check/LocalisationKeys.h"

#include <algorithm>
#include <fstream>
#include <iostream>
#include <set>

// Reads texts of rules and says what is wrong with them.

namespace {

constexpr std::string_view USAGE =
    R"(rulescheck [text …] [--tables] [--tree] [--keys] [--reverse]

Reads texts of rules, such as assets/rules/newest.json or assets/rules/avatars.json, and says what is wrong with them.
Without a text it reads everything that players get: each data version from assets/rules, the newest first, and the catalogue of
faces. What is wrong with several texts is said once.

--tables   prints all definitions
--tree     prints each tribe's tree of technologies, with costs and what they unlock
--keys     prints the keys of the texts that the data needs
--reverse  reads the texts in the opposite order, which must not change anything
)";

constexpr std::string_view PLAYERS_FOLDER = "assets/rules";
constexpr std::string_view NEWEST = "newest.json";
constexpr std::string_view ENGLISH = "assets/texts/en/rules.json";

struct Text {
    std::string name;
    bool isForPlayers;
    std::optional<int32_t> version; // none: the catalogue of faces
    std::optional<std::string> content;

    GameLogicData rules;
    AvatarData avatars;
    std::vector<TextFault> faults;
    std::string error;

    void Read()
    {
        try {
            if (!content) throw std::runtime_error("there is no such text");
            version ? rules.Parse(*content, &faults) : avatars.Parse(*content, &faults);
        } catch (const std::exception& failure) {
            error = failure.what();
        }
    }
    std::vector<std::string> Complaints() const
    {
        if (!error.empty()) return {error};
        std::vector<std::string> lines;
        for (const RulesComplaint& complaint :
             version ? CheckRules({rules, faults, *version, isForPlayers}) : CheckAvatars({avatars, faults, isForPlayers}))
            lines.push_back(complaint.ToString());
        return lines;
    }
};

using Texts = std::vector<std::unique_ptr<Text>>;

/// What players would read as a bare key.
std::vector<std::string> MissingTexts(const GameLogicData& rules)
{
    std::ifstream file{std::string(ENGLISH)};
    const std::string content{std::istreambuf_iterator<char>(file), {}};
    const auto texts = FromJson<SmallMap<std::string, std::string>>(content);
    std::vector<std::string> lines;
    for (const std::string& key : LocalisationKeys(rules))
        if (!texts.Contains(key)) lines.push_back(Format("{0} has no entry in {1}", key, ENGLISH));
    return lines;
}

/// A text is called after its data version: 19.patch.json is what makes version 19 of the next one.
std::unique_ptr<Text> OpenText(const std::filesystem::path& path)
{
    const std::string name = path.filename().string();
    const std::filesystem::path folder = path.has_parent_path() ? path.parent_path() : ".";
    auto text = std::make_unique<Text>();
    text->name = path.string();
    text->isForPlayers = std::filesystem::exists(PLAYERS_FOLDER) && std::filesystem::exists(folder) &&
                         std::filesystem::equivalent(folder, PLAYERS_FOLDER);
    RulesFolder rules(folder);
    if (name.starts_with("avatars"))
        text->content = rules.LoadAvatarData(VersionManager::AVATAR_DATA_VERSION);
    else {
        text->version = name == NEWEST ? VersionManager::GAME_LOGIC_DATA_VERSION : std::atoi(name.c_str());
        text->content = rules.LoadGameLogicData(*text->version);
    }
    return text;
}

Texts OpenAllForPlayers()
{
    const std::filesystem::path folder = PLAYERS_FOLDER;
    Texts texts;
    texts.push_back(OpenText(folder / NEWEST));
    const int32_t oldest = VersionManager::GetGameLogicDataVersionFromGameVersion(VersionManager::MIN_SUPPORTED_GAME_VERSION);
    for (int32_t version = VersionManager::GAME_LOGIC_DATA_VERSION - 1; version >= oldest; --version)
        texts.push_back(OpenText(folder / (std::to_string(version) + ".patch.json")));
    texts.push_back(OpenText(folder / "avatars.json"));
    return texts;
}

} // namespace

int main(int count, char** arguments)
{
    std::vector<std::string_view> paths, options;
    for (const std::string_view argument : std::span(arguments, count).subspan(1))
        (argument.starts_with("--") ? options : paths).push_back(argument);
    const auto wants = [&](std::string_view option) { return std::erase(options, option) > 0; };
    const bool tables = wants("--tables"), tree = wants("--tree"), keys = wants("--keys"), reverse = wants("--reverse");
    if (!options.empty()) {
        std::cerr << USAGE;
        return options.front() == "--help" ? 0 : 1;
    }
    ConsoleLogger logger(Logger::LoggingLevel::Warning);
    Log::AddLogger(logger);

    Texts texts = paths.empty() ? OpenAllForPlayers() : Texts();
    for (const std::string_view path : paths) texts.push_back(OpenText(path));
    if (reverse) std::reverse(texts.begin(), texts.end());
    for (const auto& text : texts) text->Read();
    if (reverse) std::reverse(texts.begin(), texts.end());

    bool isSound = true;
    std::set<std::string> said; // what holds for several versions is said for the first
    for (const auto& text : texts) {
        std::cout << text->name << ": " << (text->version ? CountsOf(text->rules) : CountsOf(text->avatars)) << "\n";
        std::vector<std::string> complaints = text->Complaints();
        if (text->isForPlayers && text->version && text->error.empty())
            for (std::string& missing : MissingTexts(text->rules)) complaints.push_back(std::move(missing));
        isSound &= complaints.empty();
        for (const std::string& complaint : complaints)
            if (said.insert(complaint).second) std::cout << text->name << ": " << complaint << "\n";
        if (tables) text->version ? PrintTables(text->rules, std::cout) : PrintTables(text->avatars, std::cout);
        if (tree && text->version) PrintTrees(text->rules, std::cout);
        if (keys && text->version)
            for (const std::string& key : LocalisationKeys(text->rules)) std::cout << key << "\n";
    }
    return isSound ? 0 : 1;
}
