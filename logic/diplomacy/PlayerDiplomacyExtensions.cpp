/*
 * Answers questions about peace, war, embassies and unread messages from the records that players
 * keep of each other, and changes those records after an attack. War is not stored: it follows
 * from the turns of the last attacks, and it suspends the income of embassies. Since each side has
 * its own record, the order of the two players in a call decides whose record is read.
 */
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"

#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/DestroyEmbassyAction.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"

namespace PlayerDiplomacyExtensions {

const DiplomacyRelation& GetRelation(const PlayerState& player, uint8_t opponentId)
{
    static const DiplomacyRelation NONE;
    return opponentId == PlayerState::NO_PLAYER_ID ? NONE : player.relations[opponentId];
}

DiplomacyRelation& GetRelation(PlayerState& player, uint8_t opponentId)
{
    // The record for nobody is emptied on each call, so whatever a caller writes into it is gone
    // by the next one.
    return opponentId == PlayerState::NO_PLAYER_ID ? player.relationToNobody = {} : player.relations[opponentId];
}

static bool HasState(const PlayerState& player, uint8_t opponentId, DiplomacyRelationState state)
{
    return opponentId != PlayerState::NO_PLAYER_ID && GetRelation(player, opponentId).State == state;
}

bool HasPeaceWith(const PlayerState& player, uint8_t opponentId)
{
    return HasState(player, opponentId, DiplomacyRelationState::Peace);
}

bool HasBrokenPeaceWith(const PlayerState& player, uint8_t opponentId)
{
    return HasState(player, opponentId, DiplomacyRelationState::BrokenPeace);
}

bool HasWarWith(const PlayerState& player, const PlayerState& opponent, const GameState& gameState)
{
    // Peace in the player's own record rules war out; otherwise an attack by either side is
    // enough.
    return !HasPeaceWith(player, opponent.Id) && (DidPlayerAttackOpponentWithinTurn(player, opponent, gameState) ||
                                                  DidPlayerAttackOpponentWithinTurn(opponent, player, gameState));
}

int32_t GetLastAttack(const PlayerState& player, uint8_t opponentId) { return GetRelation(player, opponentId).LastAttackTurn; }

bool DidPlayerAttackOpponentWithinTurn(const PlayerState& player, const PlayerState& opponent, const GameState& gameState)
{
    // An attack in turn 7 gives 0 in turn 7 and counts. In turn 8 it gives 1 and counts only until
    // the attacker has made its turn; in turn 9 it gives 2 and is over. The 64 bits let the
    // difference go below zero without wrapping.
    const int64_t turnsAgo = int64_t(gameState.CurrentTurn) - GetLastAttack(player, opponent.Id);
    return turnsAgo < 1 || (turnsAgo == 1 && !PlayerExtensions::HasMadeCurrentTurn(player, gameState));
}

int32_t GetAllyCount(const PlayerState& player, const GameState& gameState)
{
    int32_t allies = 0;
    for (const PlayerState& other : gameState.PlayerStates)
        if (other.Id != PlayerState::NATURE_PLAYER_ID && other.Id != player.Id && HasPeaceWith(player, other.Id)) ++allies;
    return allies > 0 && PlayerExtensions::IsAlive(player, gameState) ? allies : 0;
}

// ---- Embassies

int32_t GetEmbassyLevel(const PlayerState& player, const PlayerState& opponent)
{
    // The host keeps the level, so the opponent's record is read and not the player's.
    return GetRelation(opponent, player.Id).EmbassyLevel;
}

bool HasEmbassyWith(const PlayerState& player, const PlayerState& opponent) { return GetEmbassyLevel(player, opponent) > 0; }

bool HasActiveEmbassyWith(const PlayerState& player, const PlayerState& opponent, const GameState& gameState)
{
    return HasEmbassyWith(player, opponent) && !HasWarWith(player, opponent, gameState);
}

std::vector<uint8_t> GetEmbassiesInCapitalOf(const PlayerState& player, const GameState& gameState)
{
    std::vector<uint8_t> guests;
    for (const PlayerState& other : gameState.PlayerStates)
        if (HasEmbassyWith(other, player)) guests.push_back(other.Id);
    return guests;
}

int32_t GetIncomeFromEmbassy(const PlayerState& player, const PlayerState& other, const GameState& gameState)
{
    // The arguments are swapped on purpose: the embassy belongs to the other and stands with the
    // player.
    if (!HasActiveEmbassyWith(other, player, gameState)) return 0;
    const int32_t income = gameState.GetGameLogicData().GetDiplomacyData().embassyIncome * GetEmbassyLevel(other, player);
    // Peace in the player's record doubles the income. With an embassyIncome of 2 and level 1,
    // that is 4 instead of 2.
    return HasPeaceWith(player, other.Id) ? 2 * income : income;
}

int32_t GetTotalIncomeFromEmbassiesAndDividend(const PlayerState& player, const PlayerState& other, const GameState& gameState)
{
    return GetIncomeFromEmbassy(player, other, gameState) + GetIncomeFromEmbassy(other, player, gameState);
}

void ModifyDiplomacyRelationsFromAttack(PlayerState& player, uint8_t opponentId, GameState& gameState)
{
    if (opponentId == PlayerState::NO_PLAYER_ID) return;
    Log::Verbose("opinion {0} attacked {1}", player.Id, opponentId);
    const auto turn = static_cast<int32_t>(gameState.CurrentTurn);
    DiplomacyRelation& relation = GetRelation(player, opponentId);
    // The old last turn moves down before the new one replaces it: after attacks in turns 5 and 8,
    // the previous one is 5 and the last one 8.
    relation.PreviousAttackTurn = std::exchange(relation.LastAttackTurn, turn);
    // The victim's LastAttackTurn stays as it is, because it stands for attacks by the owner of
    // the record; war would otherwise be blamed on the wrong side.
    if (PlayerState* opponent = gameState.TryGetPlayer(opponentId)) GetRelation(*opponent, player.Id).PreviousAttackTurn = turn;
    // Two actions are needed, since each side may have an embassy with the other. They run after
    // the current action has finished.
    PushAction<DestroyEmbassyAction>(gameState, player.Id, opponentId);
    PushAction<DestroyEmbassyAction>(gameState, opponentId, player.Id);
}

// ---- Messages

int32_t FindMessage(const PlayerState& player, DiplomacyMessageType type, uint8_t senderId)
{
    for (size_t i = 0; i < player.messages.size(); ++i)
        if (player.messages[i].Type == type && player.messages[i].Sender == senderId) return static_cast<int32_t>(i);
    return -1;
}

bool HasMessage(const PlayerState& player, DiplomacyMessageType type, uint8_t senderId)
{
    return FindMessage(player, type, senderId) != -1;
}

bool TryRemoveMessage(PlayerState& player, DiplomacyMessageType type, uint8_t senderId)
{
    const int32_t place = FindMessage(player, type, senderId);
    // Only the first match goes; an equal message further back would stay.
    if (place != -1) player.messages.erase(player.messages.begin() + place);
    return place != -1;
}

void SendMessage(PlayerState& recipient, DiplomacyMessageType type, uint8_t senderId)
{
    // Duplicates are not refused here. A sender that wants only one message asks HasMessage first,
    // as PeaceTreatyCommand does.
    recipient.messages.push_back({type, senderId});
}

} // namespace PlayerDiplomacyExtensions
