/*
 * Answers questions about variables and keeps the console's file, from two stores that do not
 * meet. ConfigVar's values and the Get methods look into defaults, then fall back to what is built
 * in. Load, Save and the Debug methods work on debugValues alone. Load has to succeed before Save
 * writes anything.
 */
#include "client/core/settings/Config.h"

#include "base/Format.h"
#include "base/Text.h"
#include "client/core/settings/BuildConfig.h"
#include "client/core/storage/Paths.h"
#include "stage/system/Files.h"

#include <charconv>

// The whole text has to be a number that fits T, or the fallback holds: as int32_t, "60" gives 60,
// but "60x", "2.5", " 60" and an empty text do not count.
template<class T> static T Parse(std::string_view text, T otherwise)
{
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? number : otherwise;
}

/// Some are asked for every tile that is drawn, so numbers are read without making a text.
template<class T> static T GetNumber(std::string_view key, T otherwise)
{
    const std::string* const given = Config::defaults.Find(key);
    return given ? Parse(*given, otherwise) : otherwise;
}

std::string ConfigVar::Value() const { return Config::GetString(name, defaultValue); }
// The built-in text is parsed first and becomes the fallback: fps given as "abc" is still 60,
// while a variable whose built-in text is empty ends at 0.
int32_t ConfigVar::IntValue() const { return GetNumber(name, Parse(defaultValue, 0)); }
float ConfigVar::FloatValue() const { return GetNumber(name, Parse(defaultValue, 0.0f)); }

std::span<const ConfigVar> Config::Variables()
{
    // Kept by hand: a variable that is missing here is refused by --config and has no comment in
    // the file.
    static constexpr ConfigVar ALL[] = {playerName,
                                        frameRate,
                                        vSync,
                                        dragThreshold,
                                        replayCameraDecoupling,
                                        fakePlayerId,
                                        engineLogLevel,
                                        signalRLogLevel,
                                        liveModeBaseTime,
                                        liveModeCityBonus,
                                        liveModePopulationBonus,
                                        showFPS,
                                        showClientState,
                                        debugTileInfo,
                                        debugTileOverlay,
                                        alwaysRenderUnits,
                                        showReplayState,
                                        setPretendPlatform,
                                        friendCodes,
                                        developer,
                                        scene};
    return ALL;
}

std::string Config::GetString(const std::string& key, const std::string& otherwise)
{
    const std::string* const given = defaults.Find(key);
    return given ? *given : otherwise;
}

int32_t Config::GetInt(const std::string& key, int32_t otherwise) { return GetNumber(key, otherwise); }
float Config::GetFloat(const std::string& key, float otherwise) { return GetNumber(key, otherwise); }

bool Config::GetBool(const std::string& key, bool otherwise)
{
    const std::string text = ToLowerAscii(GetString(key, Format("{0}", otherwise)));
    // Words other than these four leave the fallback standing: "yes" is true only if otherwise is
    // true. The fallback itself goes through the same test as text.
    return text == "1" || text == "true" || (text != "0" && text != "false" && otherwise);
}

// Naming a scene is enough, even while cl_developer is 0.
bool Config::IsDeveloper() { return developer.IntValue() > 0 || !scene.Value().empty(); }

std::string Config::GetBackendURI()
{
    // An empty address counts as given, too: "--server None" means no server and must not fall
    // through to that of the build.
    if (server) return *server;
    const BuildConfig* const config = BuildConfigHelper::GetSelectedBuildConfig();
    return config ? config->GetServerURL() : "";
}

SmallMap<std::string, std::string>& Config::Comments()
{
    // Filled at the first use with the built-in comments; those from the file replace them later,
    // key by key.
    static SmallMap<std::string, std::string> comments = [] {
        SmallMap<std::string, std::string> made;
        for (const ConfigVar& variable : Variables()) made[variable.name] = Format("# {0}", variable.comment);
        return made;
    }();
    return comments;
}

void Config::AddComment(const std::string& key, const std::string& comment)
{
    // Each stored comment starts with '#', because Save writes it as it is and Load knows it by
    // that sign.
    Comments()[key] = comment.starts_with('#') ? comment : "# " + comment;
}

void Config::Load()
{
    if (isLoaded) return;
    const std::filesystem::path file = Paths::GetUserConfigFilePath(), old = Paths::GetLegacyConfigFilePath();
    std::error_code ignored;
    // The old file moves only if there is no new one yet. Errors are ignored, since usually there
    // is nothing to move.
    if (!std::filesystem::exists(file)) std::filesystem::rename(old, file, ignored);
    std::filesystem::remove(old, ignored);
    const std::string text = std::filesystem::exists(file) ? ReadFile(file) : "";
    // Only now, after reading: if ReadFile throws, this stays false, a later Load tries again and
    // Save leaves the file alone.
    isLoaded = true;

    std::string comment;
    for (std::string& line : Split(text, '\n')) {
        if (line.ends_with('\r')) line.pop_back();
        // These lines do not clear the comment, so it still reaches its variable across an empty
        // line.
        if (line.empty() || line.starts_with("--")) continue;
        if (line.starts_with('#')) {
            comment = line;
            continue;
        }
        const std::vector<std::string> parts = Split(line, ' ');
        // "fps 60" is taken. A line with more or fewer parts is dropped, and its comment with it,
        // so that it does not stick to the next variable.
        if (parts.size() == 2) {
            SetValue(parts[0], parts[1]);
            if (!comment.empty()) AddComment(parts[0], comment);
        }
        comment.clear();
    }
}

void Config::Save()
{
    if (!isLoaded) return; // what lies there may be readable again
    // Each of these lines starts with "--", which Load skips, so the heading does not pile up from
    // run to run.
    std::string text =
        "-- Config file is re-written every time engine exit playmode. Change any value while game is off (or they'll "
        "be overwritten).\n"
        "-- Delete this file and start/stop game to get it back with default values.\n"
        "-- KTHXBYE //Derevuvo\n\n";
    if (!debugValues.IsEmpty()) text += "\n\n\n";
    for (const auto& [key, value] : debugValues) {
        // The comment has to come before its variable, as Load gives it to the line that follows.
        if (const std::string* const comment = Comments().Find(key)) text += *comment + '\n';
        text += key + ' ' + value + "\n\n";
    }
    if (!debugValues.IsEmpty()) text += '\n';
    ReplaceFile(Paths::GetUserConfigFilePath(), text);
}

// Compares entry by entry to ignore the letter case; the first that matches wins. The pointer goes
// into debugValues, so use it before the map changes.
std::pair<std::string, std::string>* Config::Find(const std::string& name)
{
    const auto found = std::find_if(debugValues.begin(), debugValues.end(),
                                    [&](const auto& entry) { return EqualIgnoringAsciiCase(entry.first, name); });
    return found == debugValues.end() ? nullptr : &*found;
}

bool Config::DebugTryReadVariable(const std::string& name, std::string& value)
{
    const auto* const found = Find(name);
    // An unknown name empties the caller's text as well.
    value = found ? found->second : "";
    return found;
}

bool Config::DebugTryWriteVariable(const std::string& name, const std::string& value)
{
    auto* const found = Find(name);
    // Changes what is there but never adds an entry, unlike SetValue.
    if (found) found->second = value;
    return found;
}

// Goes to debugValues, so Value() of the same variable, which reads defaults, does not change.
void ConfigVar::SetValue(const std::string& value) const { Config::SetValue(name, value); }
