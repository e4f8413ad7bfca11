/*
 * Translates a tournament's settings from the esports service's enumerations and optional values
 * into the game's own. FromExternalSettings builds the whole record with the help of the three
 * parsers, which replace an unknown value by a default instead of failing.
 */
#include "backend/records/Tournaments.h"

using Settings = TournamentGameSettingsViewModel;

Settings Settings::FromExternalSettings(const ExternalGameSettings& gameSettings)
{
    // LiveMode outranks TimeLimit: a live game with a limit of 300 still gets -1, and with both
    // absent the result is 0. Version is not carried over.
    return {.MapWidth = MapSizeExtensions::ToMapWidth(ParseMapSize(gameSettings.MapSize)),
            .MapPreset = ParseMapType(gameSettings.MapType),
            .GameMode = ParseGameMode(gameSettings.GameMode),
            .DisabledTribes = gameSettings.BannedTribes.value_or(std::vector<int32_t>()),
            .TimeLimit = gameSettings.LiveMode.value_or(false) ? -1 : gameSettings.TimeLimit.value_or(0),
            .AllowSteamPlayers = gameSettings.AllowSteamPlayers,
            .AllowMobilePlayers = gameSettings.AllowMobilePlayers};
}

::MapPreset Settings::ParseMapType(ExternalMapType mapType)
{
    constexpr ::MapPreset PRESETS[] = {MapPreset::Dryland, MapPreset::Lakes, MapPreset::Continents, MapPreset::Archipelago,
                                       MapPreset::WaterWorld}; // by ExternalMapType
    const auto place = static_cast<uint32_t>(mapType);
    return place < std::size(PRESETS) ? PRESETS[place] : MapPreset::Continents;
}

::GameMode Settings::ParseGameMode(ExternalGameMode gameMode)
{
    return gameMode == ExternalGameMode::Glory ? GameMode::Glory : GameMode::Might;
}

MapSize Settings::ParseMapSize(ExternalMapSize mapSize)
{
    // The game's sizes lie one higher, so Huge, 4, becomes MapSize 5.
    const bool isKnown = mapSize >= ExternalMapSize::Tiny && mapSize <= ExternalMapSize::Massive;
    return isKnown ? MapSize(static_cast<int32_t>(mapSize) + 1) : MapSize::Normal;
}
