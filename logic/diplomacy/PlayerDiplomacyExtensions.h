#pragma once

#include "logic/model/players/DiplomacyMessage.h"
#include "logic/model/players/DiplomacyRelation.h"

struct GameState;
struct PlayerState;

/// Peace, war and embassies between two players. Each of the two has a record of the other, and they need not agree. An embassy
/// stands in the record of its host.
namespace PlayerDiplomacyExtensions {

/// The player's record of the other. A first question makes it, and from then on it is saved with the player. Nobody (0) has one
/// that is forgotten at once.
DiplomacyRelation& GetRelation(PlayerState& player, uint8_t opponentId);
const DiplomacyRelation& GetRelation(const PlayerState& player, uint8_t opponentId);

bool HasPeaceWith(const PlayerState& player, uint8_t opponentId);
/// Peace has ended, and for a moment the two still cannot attack each other.
bool HasBrokenPeaceWith(const PlayerState& player, uint8_t opponentId);
/// One of the two has attacked the other lately.
bool HasWarWith(const PlayerState& player, const PlayerState& opponent, const GameState& gameState);
int32_t GetLastAttack(const PlayerState& player, uint8_t opponentId);
/// An attack counts until the attacker's turn in the next round.
bool DidPlayerAttackOpponentWithinTurn(const PlayerState& player, const PlayerState& opponent, const GameState& gameState);
/// How many players it has peace with; none when it is dead.
int32_t GetAllyCount(const PlayerState& player, const GameState& gameState);

// ---- Embassies: the player's own, in the capital of the opponent

bool HasEmbassyWith(const PlayerState& player, const PlayerState& opponent);
int32_t GetEmbassyLevel(const PlayerState& player, const PlayerState& opponent);
/// There is one, and no war.
bool HasActiveEmbassyWith(const PlayerState& player, const PlayerState& opponent, const GameState& gameState);
/// The players who have one in the capital of this player.
std::vector<uint8_t> GetEmbassiesInCapitalOf(const PlayerState& player, const GameState& gameState);
/// What the player earns by the embassy of the other in its own capital.
int32_t GetIncomeFromEmbassy(const PlayerState& player, const PlayerState& other, const GameState& gameState);
/// What the two earn by each other.
int32_t GetTotalIncomeFromEmbassiesAndDividend(const PlayerState& player, const PlayerState& other, const GameState& gameState);

/// Puts an attack on record, and closes the embassies between the two.
void ModifyDiplomacyRelationsFromAttack(PlayerState& player, uint8_t opponentId, GameState& gameState);

// ---- Messages that the player has not read yet

/// The first one's place, or -1.
int32_t FindMessage(const PlayerState& player, DiplomacyMessageType type, uint8_t senderId);
bool HasMessage(const PlayerState& player, DiplomacyMessageType type, uint8_t senderId);
bool TryRemoveMessage(PlayerState& player, DiplomacyMessageType type, uint8_t senderId);
void SendMessage(PlayerState& recipient, DiplomacyMessageType type, uint8_t senderId);

} // namespace PlayerDiplomacyExtensions
