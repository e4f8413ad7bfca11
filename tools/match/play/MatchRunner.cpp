/*
 * Chooses and executes the commands of a match one at a time. Callers alternate ChooseCommand and
 * Run; Run hands the command to the ActionManager and then counts it towards the current player's
 * turn, so that players who go round in circles end in an exception instead of a hang.
 * ShadowedRunner repeats each command on a copy from just before it and compares the two outcomes,
 * which is why every run ends by taking the copy for the next.
 */
#include "tools/match/play/MatchRunner.h"

#include "base/Journal.h"
#include "logic/ai/AI.h"
#include "logic/ai/OpinionManager.h"
#include "logic/commands/CommandTriggerUtils.h"
#include "logic/engine/ActionBase.h"
#include "logic/match/StartMatchCommand.h"
#include "logic/model/bytes/StateDigest.h"
#include "logic/model/support/ArrayExtensions.h"
#include "logic/queries/PlayerExtensions.h"

std::shared_ptr<CommandBase> MatchRunner::ChooseCommand(CommandType only)
{
    if (match.CommandStack.empty()) return std::make_shared<StartMatchCommand>(match.CurrentPlayer());
    // A decision the match is waiting for goes before the AI's own moves, and `only` has no say in
    // it.
    if (std::shared_ptr<CommandBase> answer = CommandTriggerUtils::TryGetTriggerCommand(match)) return answer;
    return AI::GetMove(match, match.GetPlayer(match.CurrentPlayer()), only);
}

void MatchRunner::Run(const std::shared_ptr<CommandBase>& command)
{
    std::string error;
    bool isDone = false;
    try {
        isDone = manager.ExecuteCommand(command, error);
    } catch (const std::exception& exception) {
        // What the rules throw takes the same way as a refusal, so that the message names the
        // command.
        error = exception.what();
    }
    if (!isDone) Fail(*command, error);
    CountCommand();
}

void MatchRunner::CountCommand()
{
    // The command that hands over the turn counts as the first of the new one: StartTurn sets 0
    // and the line below makes it 1.
    if (match.CurrentPlayer() != playerId) StartTurn();
    // The 1000th command still passes, the 1001st throws.
    if (++commandsInTurn <= MOST_COMMANDS) return;
    std::string last = Format("The turn of player {0} would never end:", playerId);
    for (auto command = match.CommandStack.end() - 10; command != match.CommandStack.end(); ++command)
        last += Format("\n    {0}", **command);
    throw std::runtime_error(last);
}

void MatchRunner::StartTurn()
{
    playerId = match.CurrentPlayer();
    commandsInTurn = 0;
    // The rules do it for computer players only, and here one of them has the seat of a person.
    const PlayerState& player = match.GetPlayer(playerId);
    if (!player.AutoPlay) player.opinions->UpdateOpinions(match, player);
}

void MatchRunner::Fail(const CommandBase& command, std::string_view reason) const
{
    throw std::runtime_error(
        Format("Command {0}, {1} of player {2}: {3}", match.CurrentCommand, command, command.PlayerId, reason));
}

void ShadowedRunner::TakeCopy() { shadow = match.Copy(); }

void ShadowedRunner::Run(const std::shared_ptr<CommandBase>& command)
{
    // Written before the run, so that the copy gets the command as it was given, whatever
    // executing does to it.
    const std::vector<uint8_t> bytes = CommandBase::ToByteArray(*command, match.Version);
    MatchRunner::Run(command);
    std::string error;
    if (!ActionManager(*shadow).ExecuteCommand(CommandBase::FromByteArray(bytes), error)) Fail(*command, "on the copy, " + error);
    Compare(*command);
    CheckScores(*command);
    TakeCopy();
}

void ShadowedRunner::Compare(const CommandBase& command) const
{
    // Digests settle the usual case; the differences are looked for only once it is certain that
    // there are some.
    if (StateDigest(match) == StateDigest(*shadow)) return;
    std::string differences = "the match and its copy part";
    for (const Difference& difference : FindDifferences(match.Copy(), shadow->Copy()))
        differences += Format("\n    {0} {1} | {2}", difference.path, difference.a, difference.b);
    Fail(command, differences);
}

void ShadowedRunner::CheckScores(const CommandBase& command)
{
    if (!match.ActionStack.empty()) return; // some points still wait for a player's decision
    for (const PlayerState& player : match.PlayerStates) {
        if (player.Id == PlayerState::NATURE_PLAYER_ID) continue;
        const int32_t total = PlayerExtensions::GetScore(player, match).totalScore;
        // AddOnce is asked only about a wrong score, and lets each player be reported once instead
        // of after every later command.
        if (player.score != static_cast<uint32_t>(total) && ArrayExtensions::AddOnce(wrongScores, player.Id))
            Journal::Warning("Since command {0}, {1}, player {2} has a score of {3} and should have {4}", match.CurrentCommand,
                             command, player.Id, player.score, total);
    }
}
