/*
 * Chooses commands by chance for tests that drive a match into unusual states. A pending question
 * is answered first, then a final turn is closed, and only then are offers collected from random
 * tiles and one of them drawn. The match is only read, so the caller has to run the command before
 * asking again. Choices depend on the seed and on the matches shown, which lets a failure be
 * repeated.
 */
#pragma once

#include "base/SubtractiveRandom.h"
#include "logic/commands/AttackCommand.h"
#include "logic/commands/CommandTriggerUtils.h"
#include "logic/commands/CommandUtils.h"
#include "logic/commands/MoveCommand.h"
#include "logic/commands/ResearchCommand.h"
#include "logic/commands/UnitCommand.h"
#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/PeaceRequestResponseCommand.h"
#include "logic/match/EndMatchCommand.h"
#include "logic/model/GameState.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/turns/EndTurnCommand.h"

/// Does whatever the rules allow, without any sense. In a few hundred turns it tries what no sane player would ever do.
class RandomPlayer {
public:
    explicit RandomPlayer(int32_t seed) : random(seed) {}

    std::shared_ptr<CommandBase> Choose(const GameState& match)
    {
        const uint8_t id = match.CurrentPlayer();
        // A pending trigger goes before everything else, even the final turn, and the list of
        // offers is not touched for it.
        if (const CommandTrigger* trigger = match.TryGetPendingCommandTrigger(id)) {
            if (trigger->type == CommandTriggerType::PeaceRequest)
                return std::make_shared<PeaceRequestResponseCommand>(id, trigger->opponentId, random.Next(2) == 0);
            if (std::shared_ptr<CommandBase> answer = CommandTriggerUtils::TryGetTriggerCommand(match)) return answer;
            return std::make_shared<EndTurnCommand>(id); // a damaged match may ask what has no answer
        }
        if (match.CurrentState == GameState::State::FinalTurn) return std::make_shared<EndMatchCommand>(id);

        offered.clear();
        const PlayerState& player = match.GetPlayer(id);
        // Stops at the first tile that offers anything, so the offers usually come from one place.
        // After 60 fruitless tiles the player gives up looking.
        for (int32_t tries = 0; tries < 60 && offered.empty(); ++tries)
            OfferForTile(match, player, match.Map.tiles[random.Next(static_cast<int32_t>(match.Map.tiles.size()))]);
        // Diplomacy and research belong to no tile. They join in about one choice of six, and may
        // be the only offers when the tiles gave none.
        if (random.Next(6) == 0) {
            Add(CommandUtils::GetDiplomacyCommandsForOpponents(match, player, player.knownPlayers, false));
            for (const TechData* tech : match.GetGameLogicData().GetUnlockableTech(&player))
                Offer(match, std::make_shared<ResearchCommand>(id, tech->type()));
        }
        // With offers at hand a turn still ends by chance, once in 25 choices on average, so turns
        // stay finite even if something can be done forever.
        if (offered.empty() || random.Next(25) == 0) return std::make_shared<EndTurnCommand>(id);
        return offered[random.Next(static_cast<int32_t>(offered.size()))];
    }

private:
    // Adds what can be done on one tile: first what needs no unit, then, if a unit of this player
    // stands there, its actions, attacks and moves. A tile may well add nothing.
    void OfferForTile(const GameState& match, const PlayerState& player, const TileData& tile)
    {
        Add(CommandUtils::GetTrainableUnits(match, player, tile, false));
        Add(CommandUtils::GetTrainableAgents(match, player, tile, false));
        Add(CommandUtils::GetBuildableImprovements(match, player, tile, false));
        if (random.Next(10) == 0)
            for (const auto& command : CommandUtils::GetImprovementAbilities(match, player, tile, false)) Offer(match, command);
        if (!tile.unit || tile.unit->owner != player.Id) return;
        const UnitState& unit = *tile.unit;
        Add(CommandUtils::GetUnitActions(match, player, tile, false));
        for (const WorldCoordinates target : UnitDataExtensions::GetAttackOptions(unit, match, unit.GetUnitData().range))
            Offer(match, std::make_shared<AttackCommand>(player.Id, unit, target));
        if (unit.CanMove())
            for (const WorldCoordinates target :
                 UnitDataExtensions::GetMovementOptions(unit, match, UnitDataExtensions::GetMovement(unit, match)))
                Offer(match, std::make_shared<MoveCommand>(player.Id, unit, target));
    }
    // Takes lists of any command type and turns their pointers into those of the base. Nothing is
    // checked here, unlike in Offer, so the lists must hold only what is allowed.
    template<class C> void Add(const std::vector<std::shared_ptr<C>>& commands)
    {
        offered.insert(offered.end(), commands.begin(), commands.end());
    }
    // For commands put together here or taken from a wider list: those the match would refuse are
    // dropped silently.
    void Offer(const GameState& match, std::shared_ptr<CommandBase> command)
    {
        if (command->IsValid(match)) offered.push_back(std::move(command));
    }

    SubtractiveRandom random;
    // Emptied at each new search, not after a choice, so the last offers live on until then.
    std::vector<std::shared_ptr<CommandBase>> offered;
};
