/*
 * Closes one player's turn and opens the next. It hands the turn on, checks whether the game is
 * decided, pushes the start of the following turn, and then clears what lasts until the end of a
 * turn: robbed improvements and broken peace.
 */
#include "logic/turns/EndTurnAction.h"

#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/match/GameOverAction.h"
#include "logic/model/GameState.h"
#include "logic/turns/PassPlayerAction.h"
#include "logic/turns/StartTurnAction.h"

void EndTurnAction::Execute(GameState& gameState)
{
    PlayerState* player = gameState.TryGetPlayer(PlayerId);
    // Each finished turn moves the pacifist task on by one, if the player has that task.
    if (TaskBase* pacifist = player ? GameState::TryGetTask(*player, TaskData::Type::Pacifist) : nullptr)
        pacifist->Bump(gameState, 1);

    // Must come before the pushes below: they ask for CurrentPlayer() again and expect the next
    // player. If another player is current already, the turn is not moved a second time.
    if (PlayerId == gameState.CurrentPlayer()) gameState.EndPlayerTurn();
    GameOverAction::PushIfDecided(gameState, PlayerId);
    PushAction<StartTurnAction>(gameState, gameState.CurrentPlayer());
    if (gameState.Settings.gameType == GameType::PassAndPlay) PushAction<PassPlayerAction>(gameState, gameState.CurrentPlayer());

    for (TileData& tile : gameState.Map.tiles)
        if (tile.owner == PlayerId && tile.improvement) tile.improvement->RemoveEffect(ImprovementEffect::robbed);

    if (!player) return;
    for (const PlayerState& other : gameState.PlayerStates) {
        // The relation is a reference, so the change below lands in the player's own state. The
        // other side's relation is left as it is.
        DiplomacyRelation& relation = PlayerDiplomacyExtensions::GetRelation(*player, other.Id);
        if (relation.State != DiplomacyRelationState::BrokenPeace) continue;
        Log::Verbose("Remove cooldown for {0} against {1}", player->Id, other.Id);
        relation.State = DiplomacyRelationState::Neutral;
    }
}
