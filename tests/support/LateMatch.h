/*
 * Builds a board as rows of text for TestMatch to read, then sets the turn and fills the command
 * stack directly, without executing a command. Terrain and units come from a hash with a fixed
 * seed, owners and cities from the coordinates alone.
 */
#pragma once

#include "logic/commands/MoveCommand.h"
#include "tests/support/TestMatch.h"

/// What a match has grown to late in a large game: 30 by 30 tiles, 16 players with two cities each, 150 units, 5,000 commands.
/// It is always the same.
inline TestMatch MakeLateMatch()
{
    constexpr int32_t SIZE = 30;
    const XXHash random(1);
    std::vector<std::string> rows(SIZE);
    int32_t units = 150;
    for (int32_t y = 0; y < SIZE; ++y)
        for (int32_t x = 0; x < SIZE; ++x) {
            // Tiles of the same 8 by 8 block share an owner: x 11, y 20 gives 'A' + 1 + 4 * 2,
            // which is 'J'.
            const auto owner = std::string(1, static_cast<char>('A' + std::min(x / 8, 3) + 4 * std::min(y / 8, 3)));
            // Four columns (3, 11, 19, 27) meet eight rows (y % 8 is 2 or 5), which makes 32
            // cities.
            const bool isCity = x % 8 == 3 && y % 8 % 3 == 2 && y % 8 < 6;
            std::string word = isCity ? "f" : std::string(1, "ffffttmwwo"[random.Range(0, 10, x, y)]);
            // Must come before the owner is appended, or the word would no longer equal "o".
            const bool hasUnit = word != "o" && units > 0 && random.Range(0, 14, y, x) < 3;
            word += owner;
            if (isCity) word += "/city";
            if (hasUnit && units-- > 0) word += word[0] == 'w' ? "+transportship" : "+warrior";
            rows[SIZE - 1 - y] += word + " ";
        }
    TestMatch match(rows);
    match.CurrentTurn = 30;
    for (int32_t i = 0; i < 5000; ++i) {
        const auto command = std::make_shared<MoveCommand>();
        command->PlayerId = static_cast<uint8_t>(1 + i % 16);
        command->UnitId = static_cast<uint32_t>(i);
        match.CommandStack.push_back(command);
    }
    match.CurrentCommand = 5000;
    return match;
}
