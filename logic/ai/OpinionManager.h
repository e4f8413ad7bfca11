#pragma once

#include "logic/ai/OpinionState.h"

#include <vector>

struct GameState;
struct PlayerState;

/// What a player thinks of all others. It is not saved but found out anew from the match: at the start of the player's turn, at a
/// meeting, and when somebody asks for the first time.
class OpinionManager {
public:
    using Type = OpinionType;

    static constexpr float LoveLimit = 2; // above this, peace is welcome
    static constexpr float HateLimit = -2;
    static constexpr int32_t Longsight = 4; // so many turns an attack is remembered

    SmallMap<uint8_t, OpinionState> Opinions; // by player, in the order in which they were met
    bool IsInitiated = false;

    void UpdateOpinions(const GameState& gameState, const PlayerState& player);
    /// 0 for somebody of whom nothing is known.
    float GetOpinion(uint8_t opponentId) const;
    /// Those that matter, the strongest first.
    std::vector<std::pair<Type, float>> GetReasons(uint8_t opponentId) const;
};
