/*
 * Answers each call about relations, embassies and messages between players by throwing NotBuilt
 * with the qualified name of the function. No function here calls another or keeps state. The
 * throw is the whole body, so a caller gets neither a value nor a partial change.
 */
#include "logic/engine/PlayerDiplomacyExtensions.h"

#include "logic/NotBuilt.h"

namespace PlayerDiplomacyExtensions {

// The two overloads differ in the constness of the player, which decides whether the relation
// comes back writable. Both throw the same text, so the message alone does not tell which one was
// called.
DiplomacyRelation& GetRelation(PlayerState&, uint8_t) { throw NotBuilt("PlayerDiplomacyExtensions::GetRelation"); }

const DiplomacyRelation& GetRelation(const PlayerState&, uint8_t) { throw NotBuilt("PlayerDiplomacyExtensions::GetRelation"); }

bool HasPeaceWith(const PlayerState&, uint8_t) { throw NotBuilt("PlayerDiplomacyExtensions::HasPeaceWith"); }

bool HasBrokenPeaceWith(const PlayerState&, uint8_t) { throw NotBuilt("PlayerDiplomacyExtensions::HasBrokenPeaceWith"); }

// Takes both players and the game state, while HasPeaceWith and HasBrokenPeaceWith take one player
// and a uint8_t.
bool HasWarWith(const PlayerState&, const PlayerState&, const GameState&)
{
    throw NotBuilt("PlayerDiplomacyExtensions::HasWarWith");
}

int32_t GetLastAttack(const PlayerState&, uint8_t) { throw NotBuilt("PlayerDiplomacyExtensions::GetLastAttack"); }

bool DidPlayerAttackOpponentWithinTurn(const PlayerState&, const PlayerState&, const GameState&)
{
    throw NotBuilt("PlayerDiplomacyExtensions::DidPlayerAttackOpponentWithinTurn");
}

int32_t GetAllyCount(const PlayerState&, const GameState&) { throw NotBuilt("PlayerDiplomacyExtensions::GetAllyCount"); }

bool HasEmbassyWith(const PlayerState&, const PlayerState&) { throw NotBuilt("PlayerDiplomacyExtensions::HasEmbassyWith"); }

int32_t GetEmbassyLevel(const PlayerState&, const PlayerState&) { throw NotBuilt("PlayerDiplomacyExtensions::GetEmbassyLevel"); }

bool HasActiveEmbassyWith(const PlayerState&, const PlayerState&, const GameState&)
{
    throw NotBuilt("PlayerDiplomacyExtensions::HasActiveEmbassyWith");
}

std::vector<uint8_t> GetEmbassiesInCapitalOf(const PlayerState&, const GameState&)
{
    throw NotBuilt("PlayerDiplomacyExtensions::GetEmbassiesInCapitalOf");
}

int32_t GetIncomeFromEmbassy(const PlayerState&, const PlayerState&, const GameState&)
{
    throw NotBuilt("PlayerDiplomacyExtensions::GetIncomeFromEmbassy");
}

int32_t GetTotalIncomeFromEmbassiesAndDividend(const PlayerState&, const PlayerState&, const GameState&)
{
    throw NotBuilt("PlayerDiplomacyExtensions::GetTotalIncomeFromEmbassiesAndDividend");
}

// Both the player and the game state are writable here, yet the throw comes first, so neither is
// touched.
void ModifyDiplomacyRelationsFromAttack(PlayerState&, uint8_t, GameState&)
{
    throw NotBuilt("PlayerDiplomacyExtensions::ModifyDiplomacyRelationsFromAttack");
}

int32_t FindMessage(const PlayerState&, DiplomacyMessageType, uint8_t)
{
    throw NotBuilt("PlayerDiplomacyExtensions::FindMessage");
}

bool HasMessage(const PlayerState&, DiplomacyMessageType, uint8_t) { throw NotBuilt("PlayerDiplomacyExtensions::HasMessage"); }

// The exception is not the same as a false result: a caller that tests the bool never reaches its
// else branch.
bool TryRemoveMessage(PlayerState&, DiplomacyMessageType, uint8_t)
{
    throw NotBuilt("PlayerDiplomacyExtensions::TryRemoveMessage");
}

void SendMessage(PlayerState&, DiplomacyMessageType, uint8_t) { throw NotBuilt("PlayerDiplomacyExtensions::SendMessage"); }

} // namespace PlayerDiplomacyExtensions
