/*
 * Builds the explanatory texts of the setup menus from the current settings. Each function reads
 * the settings, picks localization keys and fills in numbers or names, without keeping state. The
 * longer texts are joined from parts, and a part with nothing to say leaves no stray separator
 * behind.
 */
#include "client/menus/setup/SetupTexts.h"

#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "logic/model/GameSettings.h"
#include "logic/model/bytes/VersionManager.h"

#include <cmath>

namespace {

// Maps are square, so a width of 18 gives 324 tiles. A width of 0 would give 0, which is why
// MapSize and Matchmaking test for it before they ask.
std::string TileCountOf(const GameSettings& s) { return LocalizationUtils::FormatNumber(s.MapSize() * s.MapSize()); }
std::string ModeTitleOf(const GameSettings& s) { return Localization::Get(GameModeUtils::GetTitle(s.rulesGameMode)); }
std::string PresetNameOf(const GameSettings& s)
{
    return Localization::Get(MapPresetExtensions::GetLocalizationName(s.mapPreset));
}

// The separator is added between two parts that both have text, so neither an empty start nor an
// empty part leaves a loose comma or line break.
void AppendPart(std::string& text, std::string_view separator, const std::string& part)
{
    if (!text.empty() && !part.empty()) text += separator;
    text += part;
}

} // namespace

std::string SetupTexts::Mode(const GameSettings& settings)
{
    // Tutorial and None return an empty text, which Overview relies on to leave out the last line.
    if (settings.rulesGameMode == GameMode::None || settings.rulesGameMode == GameMode::Tutorial) return {};
    // The score limit is handed over for every mode that gets this far, not just for Glory.
    return Localization::Get(GameModeUtils::GetDescription(settings.rulesGameMode),
                             LocalizationUtils::FormatNumber(settings.rules.ScoreLimit));
}

std::string SetupTexts::Network(const GameSettings& settings)
{
    // Whatever is not Multiplayer gets the text for passing the device around.
    return Localization::Get(settings.gameType == GameType::Multiplayer ? "gamesettings.online.info"
                                                                        : "gamesettings.passplay.info");
}

std::string SetupTexts::MapSize(const GameSettings& settings)
{
    if (settings.MapSize() == 0) return Localization::Get("gamesettings.size.tiles.unspecified");
    return Localization::Get("gamesettings.size.tiles", TileCountOf(settings));
}

std::string SetupTexts::TimeLimit(const GameSettings& settings)
{
    // The TimeLimit row does not apply to pass and play, so Settle leaves a live flag there
    // untouched; the game type has to be checked as well.
    const bool isLive = settings.LiveGamePreset && settings.gameType != GameType::PassAndPlay;
    return isLive ? Localization::Get("gamesettings.livegame.description") : "";
}

std::string SetupTexts::SinglePlayer(const GameSettings& settings)
{
    const std::string text = Localization::Get("gamesettings.info.local", settings.opponentCount, TileCountOf(settings));
    if (settings.rulesGameMode != GameMode::Perfection) return text;
    // A multiplier of 0.5 becomes 150 percent. Rounding instead of cutting off matters, since
    // float arithmetic may land just below a whole number: 114.99999 is to read 115, not 114.
    const float percent = (settings.DifficultyBonusMultiplier(VersionManager::GAME_VERSION) + 1) * 100;
    // No separator is inserted before the turn limit, so a space or break there has to come from
    // the localized texts.
    return text + Localization::Get("gamesettings.info.turnlimit30") + '\n' +
           Localization::Get("gamesettings.info.difficulty.bonus", static_cast<int32_t>(std::nearbyint(percent)));
}

// Names just the criteria that were narrowed down; None and 0 mean that the search leaves them
// open.
std::string SetupTexts::Matchmaking(const GameSettings& settings)
{
    std::string text;
    const auto add = [&](std::string_view key, const auto&... arguments) {
        AppendPart(text, LanguageUtils::CommaWithSpace(), Localization::Get(key, arguments...));
    };
    if (settings.rulesGameMode != GameMode::None) add("gamesettings.info.matchmaking.gamemode", ModeTitleOf(settings));
    // The setting counts opponents, the text counts players: 3 is shown as 4.
    if (settings.opponentCount != 0) add("tribepicker.players", settings.opponentCount + 1);
    if (settings.mapPreset != MapPreset::None) add("gamesettings.info.matchmaking.mappreset", PresetNameOf(settings));
    if (settings.MapSize() != 0) add("gamesettings.info.matchmaking.mapsize", TileCountOf(settings));
    // Live must be tested before the general case, because -1 is also different from 0 and would
    // be formatted as minus 60 seconds.
    if (settings.TimeLimit == -1)
        add("gamesettings.livegame");
    else if (settings.TimeLimit != 0)
        add("gamesettings.info.matchmaking.timelimit",
            LocalizationUtils::GetTimeString(TimeSpan::FromSeconds(settings.TimeLimit * 60.0)));
    // With no criterion set, a general text stands in for the empty list.
    return text.empty() ? Localization::Get("gamesettings.matchmaking.noedit") : text;
}

std::string SetupTexts::Overview(const GameSettings& settings, int playerCount)
{
    // A count of 0 or less leaves out the line, and AppendPart then starts the text with the map
    // type, without a break before it.
    std::string text = playerCount > 0 ? Localization::Get("tribepicker.players", playerCount) : "";
    AppendPart(text, "\n", Localization::Get("tribepicker.maptype", PresetNameOf(settings)));
    text += '\n' + Localization::Get("tribepicker.mapsize", TileCountOf(settings));
    text += '\n' + Localization::Get("tribepicker.gamemode", ModeTitleOf(settings));
    // Joined by AppendPart, unlike the two lines above, because the description of the mode may be
    // empty.
    AppendPart(text, "\n", Mode(settings));
    return text;
}
