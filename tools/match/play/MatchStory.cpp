/*
 * Plays one match between computer players of equal strength and gathers what each of them did.
 * Tell counts a command before the runner executes it, and the leader is noted once for each turn
 * number. Places in story.players stand for places in match.PlayerStates, so nature, which has no
 * story, must come after all others there.
 */
#include "tools/match/play/MatchStory.h"

#include "logic/commands/BuildCommand.h"
#include "logic/commands/ResearchCommand.h"
#include "logic/commands/TrainCommand.h"
#include "logic/commands/UpgradeCommand.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/ResourceDataUtils.h"
#include "tools/match/play/BotsRunner.h"

namespace {

// Needs the match as it is before the command: at EndTurn the currency is still what the player
// leaves unspent.
void Tell(PlayerStory& player, const GameState& match, const CommandBase& command)
{
    switch (command.GetCommandType()) {
    case CommandType::Train:
        ++player.trained[EnumText(static_cast<const TrainCommand&>(command).Type)];
        break;
    case CommandType::Upgrade:
        ++player.trained[EnumText(static_cast<const UpgradeCommand&>(command).Type)];
        break;
    case CommandType::Build:
        ++player.built[EnumText(static_cast<const BuildCommand&>(command).Type)];
        break;
    case CommandType::Research: {
        const std::string name = EnumText(static_cast<const ResearchCommand&>(command).Type);
        // Asked before the count below, which would make the map non-empty.
        if (player.researched.IsEmpty()) player.firstTechnology = name;
        ++player.researched[name];
        break;
    }
    case CommandType::EndTurn: {
        const PlayerState& state = match.GetPlayer(command.PlayerId);
        ++player.turns;
        // Adds 0 or 1: with an income of 11, a turn that leaves 12 stars counts and one that
        // leaves 11 doesn't.
        player.richTurns += state.currency > ResourceDataUtils::CalculateIncomeFor(match, state.Id);
        // Overwritten each turn up to the tenth, so whoever drops out earlier keeps the last
        // number.
        if (match.CurrentTurn <= 10) player.citiesOnTurn10 = state.cities;
        break;
    }
    default:
        break;
    }
}

int32_t IndexOfLeader(const GameState& match)
{
    return static_cast<int32_t>(match.IndexOfPlayer(*match.GetPlayersSortedByRank().front()));
}

} // namespace

MatchStory MatchStory::Play(const NewMatch& wish, BotDifficulty difficulty, CommandType only)
{
    GameState match = wish.Create();
    MatchStory story{.mode = wish.mode};
    for (PlayerState& player : match.PlayerStates) {
        if (player.Id == PlayerState::NATURE_PLAYER_ID) continue;
        player.AutoPlay = true;
        player.handicap = GameSettings::HandicapFromDifficulty(difficulty);
        story.players.push_back({.tribe = player.tribe});
    }
    // Seed 6 with four players picks place 2, so successive seeds pass the restriction around the
    // seats.
    story.players[static_cast<size_t>(wish.seed) % story.players.size()].only = only;

    std::vector<int32_t> leaders; // at the end of each turn
    BotsRunner runner(match);
    while (match.CurrentState != GameState::State::Ended && match.CurrentTurn <= LAST_TURN) {
        const auto index = static_cast<size_t>(match.CurrentPlayerIndex);
        PlayerStory* const player = index < story.players.size() ? &story.players[index] : nullptr;
        const auto command = runner.ChooseCommand(player ? player->only : CommandType::None);
        if (player) Tell(*player, match, *command);
        runner.Run(command);
        // The first command after which the turn is 5 makes the list six long, with -1 in the new
        // place, and the leader of that moment goes in. Later commands of turn 5 find it filled.
        leaders.resize(match.CurrentTurn + 1, -1);
        if (leaders.back() < 0) leaders.back() = IndexOfLeader(match);
    }
    story.turns = static_cast<int32_t>(match.CurrentTurn);
    for (size_t i = 0; i < story.players.size(); ++i) story.players[i].score = match.PlayerStates[i].score;
    // A match cut off after LAST_TURN keeps -1.
    if (match.CurrentState == GameState::State::Ended) story.winner = IndexOfLeader(match);
    // With places 0 to 30 this takes place 15.
    if (!leaders.empty()) story.halfTimeLeader = leaders[leaders.size() / 2];
    return story;
}
