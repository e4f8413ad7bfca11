/*
 * Keeps game settings within what the setup rows offer. A table holds one rule per row, and the
 * public functions look up the rule by the row's number to ask whether it applies, what it offers,
 * how a value is labelled and how it is read or written. Choose writes through the rule and then
 * calls Settle, which walks the table from top to bottom and replaces stored values that are not
 * offered. The order counts, because network, mode and map decide what later rows offer. The
 * caller owns the settings; the one thing saved here is the network chosen last.
 */
#include "client/menus/setup/SetupChoices.h"

#include "backend/records/MapSize.h"
#include "backend/records/TimeLimit.h"
#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/core/settings/Config.h"
#include "client/core/settings/GameSettingsExtensions.h"
#include "client/core/settings/SystemManager.h"
#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "logic/model/GameSettings.h"
#include "logic/model/map/MapDataExtensions.h"
#include "stage/system/Preferences.h"

#include <algorithm>

namespace setup_choices {

using Settings = const GameSettings&;
using Values = std::vector<int32_t>;

constexpr int32_t ANY = 0;                                  // in a search
constexpr int32_t LIVE = -1, DAY = 24 * 60, WEEK = 7 * DAY; // minutes

// The cast lets enumerators and plain integers share one list: scoped enumerators do not convert
// by themselves, and braces refuse narrowing.
template<class... T> Values Of(T... values) { return {static_cast<int32_t>(values)...}; }

bool IsAlone(Settings s) { return s.gameType == GameType::SinglePlayer; }
bool IsCustom(Settings s) { return IsAlone(s) && s.baseGameMode == GameMode::Custom; }
bool IsSearch(Settings s) { return s.gameType == GameType::Matchmaking; }
// Defined by exclusion, so a game type that is neither single player nor matchmaking counts as
// shared. Settle relies on this to turn such types into Multiplayer.
bool IsShared(Settings s) { return !IsAlone(s) && !IsSearch(s); }
bool ChoosesMap(Settings s) { return !IsAlone(s) || IsCustom(s); }

// ANY goes to the front on purpose: where a rule has no fallback, Settle takes the first value, so
// an unknown mode or map preset in a search becomes "any".
Values WithAnyInSearch(Settings s, Values values)
{
    if (IsSearch(s)) values.insert(values.begin(), ANY);
    return values;
}

// Depends on map size, preset and rules mode, which is why the Opponents row stands after theirs
// in the table. If the game allows 15 and the map holds 3, Sandbox offers 0, 1, 2, 3 and
// Domination 1, 2, 3.
Values OpponentCounts(Settings s)
{
    int32_t max = GameManager::GetMaxOpponents();
    if (IsCustom(s)) max = std::min(max, MapDataExtensions::GetMaximumOpponentCountForMapSize(s.MapSize(), s.mapPreset));
    Values counts;
    // Zero opponents are offered in a custom game unless it is played by Domination rules; the
    // other single player modes start at 1 too.
    for (int32_t count = IsCustom(s) && s.rulesGameMode != GameMode::Domination ? 0 : 1; count <= max; ++count)
        counts.push_back(count);
    return counts;
}

/// 0, which no row offers, where its parts do not fit together.
int32_t StoredTimeLimit(Settings s)
{
    // Live needs both marks, the preset and the limit of -1. A preset beside 1440 minutes yields
    // 0, and Settle then stores a day.
    if (s.LiveGamePreset) return s.TimeLimit == LIVE ? LIVE : 0;
    // Minutes count if the base time says the same: 1440 needs exactly 86400 seconds. The exact
    // float comparison holds because OnTimeLimitChanged computes the seconds by the same
    // expression, and whole numbers of this size fit a float without rounding.
    return s.TimeLimit > 0 && s.BaseTimeSeconds == static_cast<float>(s.TimeLimit) * 60 ? s.TimeLimit : 0;
}

// Writes the limit, the live flags and the base time together, since StoredTimeLimit rejects a set
// in which they disagree.
void OnTimeLimitChanged(GameSettings& s, int32_t minutes)
{
    s.TimeLimit = minutes;
    s.LiveGamePreset = s.IsAutoSkipEnabled = minutes == LIVE;
    s.BaseTimeSeconds = minutes == LIVE ? Config::liveModeBaseTime.FloatValue() : static_cast<float>(minutes) * 60;
    // What follows belongs to live matches; with a limit in minutes the timer switches and bonuses
    // keep the values they had.
    if (minutes != LIVE) return;
    s.UseDynamicTimers = s.UseTimeBanks = true;
    s.TimeBonusPerCity = Config::liveModeCityBonus.FloatValue();
    s.TimeBonusPerPopulation = Config::liveModePopulationBonus.FloatValue();
}

// Replaces the whole settings by those saved for another type. Name and players are copied over
// before the final move, because that move overwrites their source.
void TakeSettingsOf(GameSettings& s, GameType type)
{
    GameSettings loaded;
    // The result is not looked at: whatever the load leaves in the fresh object is used, and the
    // type is set afterwards in either case.
    GameSettingsExtensions::TryLoadFromDisk(loaded, type, GameMode::Custom);
    loaded.gameType = type;
    loaded.gameName = s.gameName;
    loaded.players = s.players;
    // Counted from the players carried over, so a count from the loaded file cannot disagree with
    // the seats.
    loaded.opponentCount = loaded.players.Count();
    s = std::move(loaded);
}

// Settle calls TakeSettingsOf directly when online play is not supported, so that forced change
// does not overwrite the remembered preference.
void OnNetworkChanged(GameSettings& s, int32_t type)
{
    Log::Verbose("OnNetworkChanged index: {0}, can create MP Game: {1}", GameType(type) == GameType::Multiplayer ? 0 : 1,
                 GameManager::CanCreateMultiplayerGame());
    Preferences::SetInt("previous_multiplayer_game_type", type);
    Preferences::Save();
    TakeSettingsOf(s, GameType(type));
}

std::string NameOfMode(int32_t mode) { return Localization::Get(GameModeUtils::GetTitle(GameMode(mode))); }

std::string NameOfSize(int32_t width)
{
    // Indexed by the numeric value of MapSize, with the unspecified size first. A new size needs
    // its key at the same position, or the lookup names the wrong size or reads past the end.
    static constexpr const char* KEYS[] = {"gamesettings.unspecified", "gamesettings.size.tiny",  "gamesettings.size.small",
                                           "gamesettings.size.normal", "gamesettings.size.large", "gamesettings.size.huge",
                                           "gamesettings.size.massive"};
    return Localization::Get(KEYS[static_cast<size_t>(MapSizeExtensions::MapSizeFromInt(width))]);
}

std::string NameOfAny() { return Localization::Get("gamesettings.unspecified"); }

// One row as plain function pointers, so the lambdas in the table must not capture anything; what
// they need comes in through the settings or the value.
struct Rule {
    const char* headerKey;
    // The other functions do not check this themselves. CustomMode and Mode share a header key,
    // but their conditions exclude each other, so at most one of them applies.
    bool (*applies)(Settings);
    // Must not be empty when the rule applies, because Settle reads its first element.
    Values (*offered)(Settings);
    // Sees the value but not the settings. That is why Opponents and Players are separate rows
    // although both store opponentCount: one labels 3 as "3", the other as "4".
    std::string (*label)(int32_t);
    // May answer with a number outside the offer to mark settings as unfit; Settle then replaces
    // them.
    int32_t (*stored)(Settings);
    void (*store)(GameSettings&, int32_t);
    // Has to be among the offered values, or Settle would store it anew on each call. 10000 is in
    // the list of score limits, and a day is in both lists of time limits.
    std::optional<int32_t> fallback = {}; // else the first that is offered
};

/// In the order of SetupRow.
constexpr Rule RULES[] = {
    {.headerKey = "gamesettings.network",
     .applies = [](Settings s) { return IsShared(s) && SystemManager::IsOnlineMultiplayerSupported(); },
     .offered = [](Settings) { return Of(GameType::Multiplayer, GameType::PassAndPlay); },
     .label =
         [](int32_t type) {
             return Localization::Get(GameType(type) == GameType::Multiplayer ? "gamesettings.network.online"
                                                                              : "gamesettings.network.passplay");
         },
     .stored = [](Settings s) { return int32_t(s.gameType); },
     .store = &OnNetworkChanged},
    {.headerKey = "gamesettings.mode",
     .applies = &IsCustom,
     .offered = [](Settings) { return Of(GameMode::Perfection, GameMode::Domination, GameMode::Sandbox); },
     .label = &NameOfMode,
     .stored = [](Settings s) { return int32_t(s.rulesGameMode); },
     .store = [](GameSettings& s, int32_t mode) { s.SetRulesGameMode(GameMode(mode)); }},
    {.headerKey = "gamesettings.mode",
     .applies = [](Settings s) { return !IsAlone(s); },
     .offered = [](Settings s) { return WithAnyInSearch(s, Of(GameMode::Glory, GameMode::Might)); },
     .label = [](int32_t mode) { return mode == ANY ? NameOfAny() : NameOfMode(mode); },
     .stored = [](Settings s) { return int32_t(s.baseGameMode); },
     .store = [](GameSettings& s, int32_t mode) { s.SetBaseGameMode(GameMode(mode)); }},
    {.headerKey = "gamesettings.scorelimit",
     .applies = [](Settings s) { return IsShared(s) && s.rulesGameMode == GameMode::Glory; },
     .offered = [](Settings) { return Of(5000, 10000, 15000, 20000, 25000); },
     .label = [](int32_t points) { return LocalizationUtils::FormatNumber(points); },
     .stored = [](Settings s) { return s.rules.ScoreLimit; },
     .store = [](GameSettings& s, int32_t points) { s.rules.ScoreLimit = points; },
     .fallback = 10000},
    {.headerKey = "gamesettings.map",
     .applies = &ChoosesMap,
     .offered =
         [](Settings s) {
             // Outside a search the list starts with Dryland, which therefore replaces a preset
             // that is not offered.
             return WithAnyInSearch(s, Of(MapPreset::Dryland, MapPreset::Lakes, MapPreset::Pangea, MapPreset::Continents,
                                          MapPreset::Archipelago, MapPreset::WaterWorld));
         },
     .label =
         [](int32_t preset) {
             // ANY is tested before the cast, so 0 gets the general word instead of being looked
             // up as a preset.
             return preset == ANY ? NameOfAny() : Localization::Get(MapPresetExtensions::GetLocalizationName(MapPreset(preset)));
         },
     .stored = [](Settings s) { return int32_t(s.mapPreset); },
     .store = [](GameSettings& s, int32_t preset) { s.mapPreset = MapPreset(preset); }},
    {.headerKey = "gamesettings.size",
     .applies = &ChoosesMap,
     .offered =
         [](Settings s) {
             Values widths;
             // Steps through the enumerators by number, so the sizes from Tiny to Massive must
             // stay consecutive. The row deals in widths, hence the conversion.
             for (int32_t size = int32_t(MapSize::Tiny); size <= int32_t(MapSize::Massive); ++size)
                 widths.push_back(MapSizeExtensions::ToMapWidth(MapSize(size)));
             // In a search a stored 0 is kept as "any", while an unknown width becomes the normal
             // one, because this rule names a fallback.
             return WithAnyInSearch(s, widths);
         },
     .label = &NameOfSize,
     .stored = [](Settings s) { return s.MapSize(); },
     .store = [](GameSettings& s, int32_t width) { s.mapSize = width; },
     .fallback = MapSizeExtensions::NORMAL},
    {.headerKey = "gamesettings.opponents",
     .applies = &IsAlone,
     .offered = &OpponentCounts,
     .label = [](int32_t count) { return std::to_string(count); },
     .stored = [](Settings s) { return s.opponentCount; },
     .store = [](GameSettings& s, int32_t count) { s.opponentCount = count; }},
    {.headerKey = "gamesettings.players",
     .applies = &IsSearch,
     .offered = [](Settings) { return Of(ANY, 1, 3, 8); },
     .label = [](int32_t opponents) { return opponents == ANY ? NameOfAny() : std::to_string(opponents + 1); },
     .stored = [](Settings s) { return s.opponentCount; },
     .store = [](GameSettings& s, int32_t count) { s.opponentCount = count; }},
    {.headerKey = "gamesettings.difficulty",
     .applies = &IsAlone,
     .offered =
         [](Settings) { return Of(BotDifficulty::Easy, BotDifficulty::Normal, BotDifficulty::Hard, BotDifficulty::Crazy); },
     .label = [](int32_t level) { return Localization::Get(GameModeUtils::GetDifficultyName(BotDifficulty(level))); },
     // Frozen opponents are for developers, and stay until somebody chooses others.
     .stored = [](Settings s) { return int32_t(s.difficulty == BotDifficulty::Frozen ? BotDifficulty::Crazy : s.difficulty); },
     .store = [](GameSettings& s, int32_t level) { s.difficulty = BotDifficulty(level); }},
    {.headerKey = "gamesettings.timelimit",
     .applies = [](Settings s) { return IsSearch(s) || s.gameType == GameType::Multiplayer; },
     .offered = [](Settings s) { return IsSearch(s) ? Of(LIVE, DAY) : Of(LIVE, DAY, WEEK); },
     .label =
         [](int32_t minutes) {
             // Live has to be tested first, since -1 would otherwise be shown as a duration of
             // minus 60 seconds. A day of 1440 minutes becomes 86400 seconds.
             return minutes == LIVE ? Localization::Get("gamesettings.livegame")
                                    : LocalizationUtils::GetTimeString(TimeSpan::FromSeconds(minutes * 60.0));
         },
     .stored = &StoredTimeLimit,
     .store = &OnTimeLimitChanged,
     .fallback = DAY},
};

// The row's number is used as an index without a check, so a new SetupRow needs its rule at the
// same place in the table.
const Rule& RuleOf(SetupRow row) { return RULES[static_cast<size_t>(row)]; }

} // namespace setup_choices

bool SetupChoices::Applies(SetupRow row, const GameSettings& settings) { return setup_choices::RuleOf(row).applies(settings); }

const char* SetupChoices::HeaderKey(SetupRow row) { return setup_choices::RuleOf(row).headerKey; }

std::vector<int32_t> SetupChoices::Offered(SetupRow row, const GameSettings& settings)
{
    return setup_choices::RuleOf(row).offered(settings);
}

std::string SetupChoices::LabelOf(SetupRow row, int32_t value) { return setup_choices::RuleOf(row).label(value); }

// Not always the raw field: Frozen is shown as Crazy, and a time limit whose parts disagree as 0.
int32_t SetupChoices::Shown(SetupRow row, const GameSettings& settings) { return setup_choices::RuleOf(row).stored(settings); }

// Difficulty is stored even if the value seems unchanged: with Frozen stored the row marks Crazy,
// and choosing Crazy must still replace Frozen. Neither the row's condition nor the value is
// checked first; an unoffered value in a row that applies is corrected by Settle.
void SetupChoices::Choose(SetupRow row, GameSettings& settings, int32_t value)
{
    // The same mode or network once more would load its rules or its file anew.
    if (value != Shown(row, settings) || row == SetupRow::Difficulty) setup_choices::RuleOf(row).store(settings, value);
    Settle(settings);
}

// Works in three steps: network and mode first, then the table row by row, and the score limit
// last.
void SetupChoices::Settle(GameSettings& settings)
{
    using namespace setup_choices;
    if (IsShared(settings) && settings.gameType != GameType::PassAndPlay) {
        settings.gameType = GameType::Multiplayer;
        // Has to happen before the loop: without online support the Network row does not apply, so
        // its rule could not correct the type.
        if (!SystemManager::IsOnlineMultiplayerSupported()) TakeSettingsOf(settings, GameType::PassAndPlay);
    }
    // Custom is left out because there the rules mode is a choice of its own. Elsewhere the base
    // mode wins.
    if (settings.baseGameMode != GameMode::Custom && settings.rulesGameMode != settings.baseGameMode)
        settings.SetBaseGameMode(settings.baseGameMode);
    // Condition and offer are asked afresh for each row, so a replacement made further up is
    // already taken into account. A smaller map, for instance, shortens the list of opponents in
    // the same pass.
    for (const Rule& rule : RULES) {
        if (!rule.applies(settings)) continue;
        const Values offered = rule.offered(settings);
        // A value that is not offered goes to the fallback or the first entry, not to the nearest
        // one. With 11 opponents on a custom map that holds 8, Sandbox goes to 0 and Domination to
        // 1.
        if (std::ranges::count(offered, rule.stored(settings)) == 0)
            rule.store(settings, rule.fallback.value_or(offered.front()));
    }
    // The ScoreLimit row applies to Glory alone, so the loop leaves an old limit standing in other
    // modes. On a return to Glory, a limit of 0 is not offered and becomes 10000.
    if (IsShared(settings) && settings.rulesGameMode != GameMode::Glory) settings.rules.ScoreLimit = 0;
}

bool SetupChoices::HasAdvancedSettings(const GameSettings& settings)
{
    // Size 0 and preset None stand for "no preference".
    return settings.MapSize() != 0 || settings.mapPreset != MapPreset::None;
}
