#pragma once

#include "logic/data/AvatarData.h"
#include "logic/data/GameLogicData.h"

/// The rules data is only data: a slip in it crashes nothing, it quietly spoils the play. Here stands all that a text has to keep,
/// with what happens otherwise. The program rulescheck asks it of every text.

/// What somebody wrote, as the game read it.
struct RulesText {
    const GameLogicData& data;
    const std::vector<TextFault>& faults; // found while it was read
    int32_t version;
    bool isForPlayers; // such a text has to have everything that the rules ask for; one for a test only has to be sound
};

struct AvatarText {
    const AvatarData& data;
    const std::vector<TextFault>& faults;
    bool isForPlayers;
};

struct RulesComplaint {
    std::string section, entry;
    std::string text;           // what stands there
    std::string_view rule;      // what should
    std::string_view otherwise; // what happens if not

    /// One line: unitData warrior: health is 0 (a unit has health; otherwise it can never be fought)
    std::string ToString() const;
};

std::vector<RulesComplaint> CheckRules(const RulesText& text);
std::vector<RulesComplaint> CheckAvatars(const AvatarText& text);
