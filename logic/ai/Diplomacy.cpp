/*
 * Weighs embassies, peace treaties and the breaking of peace with the players that this one knows.
 * AddPossibleDiplomacyCommands gets the commands from CommandUtils, tells their kinds apart by
 * casts and has them scored. Opinion decides about peace and its end, aggression and price about
 * embassies.
 */
#include "logic/ai/EmpireOptions.h"
#include "logic/ai/OpinionManager.h"
#include "logic/commands/CommandUtils.h"
#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/BreakPeaceCommand.h"
#include "logic/diplomacy/EstablishEmbassyCommand.h"
#include "logic/diplomacy/PeaceTreatyCommand.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"

namespace AI {

/// 0 when none is wanted.
static float GetEmbassyScore(const GameState& gameState, const PlayerState& player, uint8_t opponentId)
{
    const DiplomacyData& diplomacy = gameState.GetGameLogicData().GetDiplomacyData();
    const int32_t aggression = PlayerExtensions::GetAggression(player, opponentId, gameState);
    const PlayerState* opponent = gameState.TryGetPlayer(opponentId);
    if (!opponent || aggression > HIGH_AGGRESSION || PlayerDiplomacyExtensions::HasWarWith(player, *opponent, gameState))
        return 0;
    const float fromFriends =
        PlayerDiplomacyExtensions::HasPeaceWith(player, opponentId) ? static_cast<float>(diplomacy.embassyIncome * 5) : 0;
    // With an income of 2, a price factor of 0.5 and an aggression of 300 this is 1 - 0.3 = 0.7;
    // peace adds 2 * 5 = 10. High aggression can push the sum below 0, and then no embassy is
    // offered.
    return fromFriends + (getPriceFactor(diplomacy.embassyCost, player) * static_cast<float>(diplomacy.embassyIncome) +
                          static_cast<float>(aggression) * -0.001f);
}

/// Each opponent has to be loved to another degree, which hangs on where it lives.
static bool WantsPeace(const GameState& gameState, const PeaceTreatyCommand& command, float opinion)
{
    const float value = gameState.RandomHash().Value(command.Coordinates.x, command.Coordinates.y);
    // A value of 0.5 asks for an opinion of more than twice LoveLimit.
    return value * opinion > OpinionManager::LoveLimit;
}

static float RateBreakingPeace(const GameState& gameState, const BreakPeaceCommand& command, float opinion)
{
    const int32_t units =
        MapDataExtensions::CountPlayerUnitsWithinOpponentBorders(gameState.Map, command.PlayerId, command.OpponentId);
    // An opinion of -2 with 3 units over there gives 1000 - 600 = 400. At -1 it is 500 - 600 =
    // -100, and the peace holds.
    return opinion * -500 - static_cast<float>(200 * units); // they would stand among enemies
}

void AddPossibleDiplomacyCommands(const GameState& gameState, const PlayerState& player, Options& options)
{
    for (const auto& command : CommandUtils::GetDiplomacyCommandsForOpponents(gameState, player, player.knownPlayers, false)) {
        // Stays 0 for other kinds of commands and for refused ones, and the test at the end drops
        // them.
        float score = 0;
        if (const auto* embassy = dynamic_cast<const EstablishEmbassyCommand*>(command.get()))
            score = GetEmbassyScore(gameState, player, embassy->OpponentId);
        else if (const auto* treaty = dynamic_cast<const PeaceTreatyCommand*>(command.get()))
            score = WantsPeace(gameState, *treaty, player.opinions->GetOpinion(treaty->OpponentId)) ? 1000 : 0;
        else if (const auto* end = dynamic_cast<const BreakPeaceCommand*>(command.get())) {
            const float opinion = player.opinions->GetOpinion(end->OpponentId);
            if (opinion < BREAK_PEACE_LIMIT) score = RateBreakingPeace(gameState, *end, opinion);
        }
        if (score > 0) options.push_back({command, score});
    }
}

} // namespace AI
