#pragma once

#include "base/SmallMap.h"
#include "logic/engine/CommandBase.h"
#include "tools/match/play/NewMatch.h"

/// What is told of a player after a match.
struct PlayerStory {
    TribeData::Type tribe = TribeData::Type::None;
    CommandType only = CommandType::None; // besides moving units
    uint32_t score = 0;
    int32_t citiesOnTurn10 = 0;
    std::string firstTechnology;
    SmallMap<std::string, int32_t> trained, built, researched; // how often
    int32_t turns = 0;
    int32_t richTurns = 0; // those that ended with more stars left than the next one brings

    FIELDS_OF(PlayerStory, tribe, only, score, citiesOnTurn10, firstTechnology, trained, built, researched, turns, richTurns)
};

/// What is told of a match between computer players.
struct MatchStory {
    GameMode mode = GameMode::None;
    std::vector<PlayerStory> players;
    int32_t turns = 0;
    int32_t winner = -1;         // its place in the list; -1 while there is none
    int32_t halfTimeLeader = -1; // likewise

    /// Nobody sits through more turns.
    static constexpr uint32_t LAST_TURN = 200;

    FIELDS_OF(MatchStory, mode, players, turns, winner, halfTimeLeader)

    /// Plays it. One of the players may be given a single thing to do besides moving its units.
    static MatchStory Play(const NewMatch& wish, BotDifficulty difficulty, CommandType only = CommandType::None);
};
