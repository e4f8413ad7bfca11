#pragma once

#include "logic/model/GameState.h"

class Arguments;
class SubtractiveRandom;

/// What a new match is like. `match` plays it and `mapmaker` draws its world: the same options give the same one.
struct NewMatch {
    int32_t seed = 1; // of everything that chance decides
    int32_t players = 4;
    int32_t size = 0; // of the map; 0 leaves it to the mode
    MapPreset preset = MapPreset::Continents;
    GameMode mode = GameMode::Glory;
    std::optional<int32_t> turnLimit;        // of the mode, if there is none
    std::vector<TribeData::Type> tribes;     // that may be drawn; if empty, all
    std::optional<TribeData::Type> ownTribe; // of the first seat; else it is drawn, too
    int32_t gameVersion = VersionManager::GAME_VERSION;

    static constexpr std::string_view USAGE =
        R"(--seed N           everything that chance decides at the creation (1)
--players N        computer players, 2 to 16 (4)
--size N           the side of the map, where the mode leaves the choice (16)
--preset NAME      none, dryland, lakes, continents, archipelago, waterworld or pangea (continents)
--mode NAME        perfection, domination, glory, might, tutorial or sandbox (glory)
--turns N          the last turn (the mode's own, if it has one)
--game-version N   the version of the rules (the newest)
)";

    static NewMatch TakeFrom(Arguments& arguments);
    /// The match before its first command. A person has the first seat: without one, every match is decided at once.
    GameState Create() const;
    /// Only its players and the empty map. Whoever then makes a world with the same generator has that of the match.
    GameState GatherPlayers(SubtractiveRandom& random) const;

private:
    GameSettings MakeSettings() const;
    PlayerState MakePerson(const GameSettings& settings, SubtractiveRandom& random) const;
};
