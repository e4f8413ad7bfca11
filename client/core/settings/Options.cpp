/*
 * Turns the arguments of the program into ClientOptions and puts them into force. Parse lets the
 * base Options take its share, then hands each option in WITH_VALUE, with the argument after it,
 * to its function. These check the text at once and throw invalid_argument with a message for the
 * player. Nothing outside the options changes until Apply.
 */
#include "client/core/settings/Options.h"

#include "backend/client/line/Uri.h"
#include "base/Format.h"
#include "base/Text.h"
#include "client/core/settings/BuildConfig.h"
#include "client/core/settings/Config.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "stage/system/Files.h"

#include <functional>
#include <nlohmann/json.hpp>
#include <stdexcept>

namespace {

constexpr std::string_view LINK_SCHEME = "quennoria:";

// For when a near match helps more than a list: the message names the closest known word, if
// FindNearest has one.
[[noreturn]] void Fail(const std::string& option, const std::string& word, const std::vector<std::string_view>& known)
{
    const std::string_view nearest = FindNearest(word, known);
    throw std::invalid_argument(
        Format("{0} does not know '{1}'{2}", option, word, nearest.empty() ? "" : Format("; do you mean '{0}'?", nearest)));
}

// Lists every valid name, as the player can hardly know the codes and scenes that come with the
// assets.
[[noreturn]] void FailAmong(std::string_view kind, const std::string& word, const std::vector<std::string>& known)
{
    std::string list;
    for (const std::string& name : known) list += " " + name;
    throw std::invalid_argument(Format("There is no {0} '{1}', but{2}", kind, word, list));
}

void ParseServer(ClientOptions& options, const std::string& text)
{
    if (text.find("://") != text.npos) {
        try {
            // Built only to see whether it throws; the text is kept as it was typed.
            Uri{text};
        } catch (const std::invalid_argument&) {
            throw std::invalid_argument(Format("--server wants an address such as https://example.org:5111 and not '{0}'", text));
        }
        options.server = text;
        return;
    }
    // "example.org" or "localhost:5111" is an address without its scheme. Caught here, it gets a
    // fitting message instead of being looked up as the name of a server.
    if (text.find_first_of(".:") != text.npos)
        throw std::invalid_argument(Format("--server wants the whole address, such as https://{0}", text));
    const EnumNames& names = NamesOf<BuildServerURL>();
    const EnumNames::Entry* const server = names.Find(text);
    if (!server) {
        std::vector<std::string_view> known;
        for (const EnumNames::Entry& entry : names.Entries()) known.push_back(entry.name);
        Fail("--server", text, known);
    }
    const BuildConfig* const build = BuildConfigHelper::GetSelectedBuildConfig();
    // A copy, so that only this choice changes and customServerURL stays that of the build:
    // "Custom" works if the build brings such an address.
    BuildConfig chosen = build ? *build : BuildConfig();
    chosen.buildServerURL = static_cast<BuildServerURL>(server->value);
    options.server = chosen.GetServerURL();
    // None is the one name that may come out empty: it asks for no server at all.
    if (options.server->empty() && chosen.buildServerURL != BuildServerURL::None)
        throw std::invalid_argument(Format("--server: '{0}' has no address", text));
}

void ParsePlatform(ClientOptions& options, const std::string& text)
{
    if (text != "phone" && text != "desktop") Fail("--platform", text, {"phone", "desktop"});
    options.isPhone = text == "phone";
}

void ParseConfig(ClientOptions& options, const std::string& text)
{
    // The first sign separates, so the value may hold more of them: "a=b=c" is the name "a" with
    // "b=c". An empty value is allowed.
    const size_t sign = text.find('=');
    if (sign == text.npos) throw std::invalid_argument(Format("--config wants NAME=VALUE and not '{0}'", text));
    const std::string name = text.substr(0, sign), value = text.substr(sign + 1);
    // Throws for an unknown name before anything is stored.
    CheckVariable(name, value);
    options.config[name] = value;
}

/// "de" is German, whatever country the texts are for.
void ParseLanguage(ClientOptions& options, const std::string& text)
{
    // Accepted besides the codes from the file.
    std::vector<std::string> codes{"long"};
    for (const nlohmann::json& language : nlohmann::json::parse(ReadFile(AssetFolder() / "texts" / "languages.json")))
        codes.push_back(language.at("code"));
    // The order decides which country wins below: with "pt-BR" and "pt-PT" in the file, "pt" finds
    // "pt-BR".
    std::ranges::sort(codes);
    const auto withoutCountry = [](const std::string& code) { return code.substr(0, code.find_first_of("-_")); };
    auto found = std::ranges::find(codes, text);
    // The exact code goes first. Then the country is cut off on both sides, so "de_AT" finds
    // "de-DE" if that is the German one in the file.
    if (found == codes.end()) found = std::ranges::find(codes, withoutCountry(text), withoutCountry);
    if (found == codes.end()) FailAmong("language", text, codes);
    options.language = *found;
}

const std::map<std::string, std::function<void(ClientOptions&, const std::string&)>, std::less<>> WITH_VALUE{
    {"--server", ParseServer},
    {"--platform", ParsePlatform},
    {"--data", [](ClientOptions& options, const std::string& text) { options.data = text; }},
    {"--config", ParseConfig},
    {"--language", ParseLanguage},
    {"--shots", [](ClientOptions& options, const std::string& text) { options.shots = text; }},
};

/// Those that can stand without a match.
std::vector<std::string> FindScenes()
{
    std::vector<std::string> scenes;
    for (const auto& file : std::filesystem::directory_iterator(AssetFolder() / "templates" / "scenes"))
        if (const std::string name = file.path().stem().string(); name != "Boot" && name != "Level") scenes.push_back(name);
    // A folder is listed in no fixed order; sorted, the message reads the same everywhere.
    std::ranges::sort(scenes);
    return scenes;
}

} // namespace

void CheckVariable(const std::string& name, const std::string& value)
{
    // These two names are no ConfigVar but may be given as well.
    std::vector<std::string_view> known{"logWarningOnMissingLocalizationKey", "trackObsoleteComponents"};
    for (const ConfigVar& variable : Config::Variables()) known.push_back(variable.name);
    if (std::ranges::find(known, name) == known.end()) Fail("--config", name, known);
    // Only the scene has its value checked, since it has to be a file among the assets. Empty
    // means no scene and passes.
    if (name != Config::scene.name || value.empty()) return;
    const std::vector<std::string> scenes = FindScenes();
    if (std::ranges::find(scenes, value) == scenes.end()) FailAmong("scene", value, scenes);
}

ClientOptions ClientOptions::Parse(const std::vector<std::string>& arguments)
{
    ClientOptions options;
    static_cast<Options&>(options) = Options::Parse(arguments);
    // What the base did not know is taken out, so that rest can be filled again with what is
    // unknown here, too.
    const std::vector<std::string> given = std::exchange(options.rest, {});
    for (size_t i = 0; i < given.size(); ++i) {
        const auto known = WITH_VALUE.find(given[i]);
        // The scheme may be in any letter case, and the last link wins. For a known option the
        // index moves on to its value, so that argument is not looked at again: a link after
        // "--data" is a folder name.
        if (ToLowerAscii(given[i].substr(0, LINK_SCHEME.size())) == LINK_SCHEME)
            options.link = given[i];
        else if (known == WITH_VALUE.end())
            options.rest.push_back(given[i]);
        else if (++i == given.size())
            throw std::invalid_argument(given[i - 1] + " needs a value");
        else
            known->second(options, given[i]);
    }
    return options;
}

std::filesystem::path ClientOptions::Folder() const
{
    // A folder of its own in any case: it is closed to everybody else.
    return data.empty() ? DataFolderOf("quennoria") : std::filesystem::absolute(data) / "quennoria";
}

void ClientOptions::Apply() const
{
    // Folder, edition and Config are all set before SettingsUtils::Open, which comes last.
    SetDataFolder(Folder());
    SystemManager::edition = isPhone ? SystemManager::Edition::Phone : SystemManager::Edition::Desktop;
    Config::server = server;
    Config::language = language;
    // Cleared first, so that nothing from an earlier Apply stays behind.
    Config::defaults.Clear();
    for (const auto& [name, value] : config) Config::defaults[name] = value;
    SettingsUtils::Open();
}
