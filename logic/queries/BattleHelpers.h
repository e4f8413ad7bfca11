#pragma once

#include "base/Fields.h"

#include <cstdint>
#include <string>

struct GameState;
struct UnitState;

/// What an attack would do.
struct BattleResults {
    int32_t attackDamage = 0;
    int32_t retaliationDamage = -1; // -1: the defender does not strike back
    bool shouldMoveToDefeatedEnemyTile = false;
    bool shouldResetPacifistTask = false;
    FIELDS_OF(BattleResults, attackDamage, retaliationDamage, shouldMoveToDefeatedEnemyTile, shouldResetPacifistTask)

    std::string ToString() const;
};

/// The formula of every fight. There is no luck in it: the client and the computer player foresee what will happen.
namespace BattleHelpers {

/// Players at peace do each other no harm when that is accounted for.
BattleResults GetBattleResults(const GameState& gameState, const UnitState& attacker, const UnitState& defender,
                               bool accountForPeace);
/// The same without the question whether the attacker moves on, which takes longer than all the rest. Players at peace do each
/// other no harm.
BattleResults GetDamage(const GameState& gameState, const UnitState& attacker, const UnitState& defender);
/// What the player is told of an attack: those who are frozen by it do not strike back. Computer players and the commands of a match
/// go by the formula alone.
BattleResults GetForecast(const GameState& gameState, const UnitState& attacker, const UnitState& defender, bool accountForPeace);
bool CanDefenderRetaliate(const GameState& gameState, const UnitState& attacker, const UnitState& defender);
/// To a multiple of ten, halves upwards.
int32_t Round(int32_t number);

} // namespace BattleHelpers
