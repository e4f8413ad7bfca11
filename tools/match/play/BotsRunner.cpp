/*
 * Switches AutoPlay off for the player behind each command, lets the base runner execute it and
 * switches it on again, then refreshes the next player's opinions after an EndTurn.
 */
#include "tools/match/play/BotsRunner.h"

#include "logic/ai/OpinionManager.h"
#include "logic/queries/PlayerExtensions.h"

void BotsRunner::Run(const std::shared_ptr<CommandBase>& command)
{
    PlayerState& person = FindPerson(command->PlayerId);
    person.AutoPlay = false;
    MatchRunner::Run(command);
    person.AutoPlay = true;
    // The next player has just looked around, and easier ones like people.
    if (command->GetCommandType() != CommandType::EndTurn) return;
    const PlayerState& next = match.GetPlayer(match.CurrentPlayer());
    next.opinions->UpdateOpinions(match, next);
}

/// Nature can't be one.
PlayerState& BotsRunner::FindPerson(uint8_t playerId)
{
    // For nature's commands the first living player in the list stands in.
    for (PlayerState& player : match.PlayerStates)
        if (playerId == PlayerState::NATURE_PLAYER_ID ? PlayerExtensions::IsAlive(player, match) : player.Id == playerId)
            return player;
    // Left for when nobody fits, such as nature acting after the last player has fallen.
    return match.PlayerStates.front();
}
