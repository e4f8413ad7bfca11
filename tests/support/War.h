#pragma once

#include "base/SubtractiveRandom.h"
#include "logic/commands/AttackCommand.h"
#include "logic/commands/BuildCommand.h"
#include "logic/commands/CityRewardCommand.h"
#include "logic/commands/CommandUtils.h"
#include "logic/commands/MoveCommand.h"
#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/PeaceRequestResponseCommand.h"
#include "logic/engine/ActionManager.h"
#include "logic/model/bytes/StateDigest.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/unit/TrainAction.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/support/ActionTexts.h"
#include "tests/support/TestMatch.h"

/// A match of hundreds of orders, each thrown with dice: three players of any tribe fight, build and take each other's cities.
/// Whatever happens, a match that is saved and read before every order goes on as if it were not, and since SCORE_FIXES the scores
/// that players gain and lose on the way are what they would count at the end.
class War {
public:
    War(int32_t version, int32_t seed) : dice(seed), match(Draw(version)) {}

    /// What the last order was, if something went wrong.
    std::optional<std::string> Fight(int32_t steps)
    {
        for (int32_t step = 0; step < steps && match.CurrentState != GameState::State::Ended; ++step) {
            GameState copy = match.Copy();
            const std::string what = dice.Next(4) == 0 && !IsAsked() ? Reinforce(copy) : Command(copy);
            if (StateDigest(match) != StateDigest(copy) || !AreScoresRight()) return what;
        }
        return {};
    }

private:
    using Order = std::shared_ptr<CommandBase>;
    using Orders = std::vector<Order>;

    template<class List> decltype(auto) Pick(const List& list)
    {
        return list[static_cast<size_t>(dice.Next(static_cast<int32_t>(list.size())))];
    }
    bool IsAsked() const { return match.TryGetPendingCommandTrigger(match.CurrentPlayer()); }
    const PlayerState& Player() const { return *match.TryGetPlayer(match.CurrentPlayer()); }

    /// Three players side by side with a city each, who know no other land than their own, and villages to the north and south.
    GameState Draw(int32_t version)
    {
        constexpr int32_t SIZE = 9;
        const std::vector<std::string> places{"f?", "f?", "f?",      "t?",        "m?",         "i?",
                                              "w?", "w?", "w?/port", "f?/temple", "f?/mycelium"};
        std::vector<std::string> rows(SIZE);
        for (int32_t y = 0; y < SIZE; ++y)
            for (int32_t x = 0; x < SIZE; ++x) {
                const bool isCorner = x % (SIZE - 1) + y % (SIZE - 1) == 0;
                std::string place = isCorner ? "w?/lighthouse" : x % 3 == 1 && y % 3 == 1 ? "f?/city" : Pick(places);
                place[1] = static_cast<char>(y / 3 == 1 ? '1' + x / 3 : '0');
                rows[static_cast<size_t>(y)] += place + " ";
            }
        TestMatch drawn(rows, version);
        const GameLogicData& data = drawn.GetGameLogicData();
        for (PlayerState& player : drawn.PlayerStates) {
            player.AutoPlay = false;
            player.currency = 200;
            player.availableTech.clear();
            for (const auto& [type, tech] : data.AllTechData()) player.availableTech.push_back(type);
            for (TileData& tile : drawn.Map.tiles) tile.SetExplored(player.Id, tile.owner == player.Id);
            if (player.Id != PlayerState::NATURE_PLAYER_ID) player.tribe = Pick(data.GetAllTribes())->type();
            player.score = static_cast<uint32_t>(PlayerExtensions::GetScore(player, drawn).totalScore);
        }
        return std::move(static_cast<GameState&>(drawn));
    }

    /// A new unit comes from somewhere, whether or not there is room for it.
    std::string Reinforce(GameState& copy)
    {
        std::vector<UnitData::Type> types;
        for (const auto& [type, data] : match.GetGameLogicData().AllUnitData()) types.push_back(type);
        const auto action =
            std::make_shared<TrainAction>(match.CurrentPlayer(), Pick(types), Pick(match.Map.tiles).coordinates, 0);
        for (GameState* state : {&match, &copy}) {
            PushAction(*state, std::make_shared<TrainAction>(*action));
            EXPECT_TRUE(ActionManagerUtils::PerformAllQueuedActions(*state)) << "It never ends";
        }
        return action->ToString();
    }
    std::string Command(GameState& copy)
    {
        const Order order = IsAsked() ? Answer(*match.TryGetPendingCommandTrigger(match.CurrentPlayer())) : Pick(FindOrders());
        for (GameState* state : {&match, &copy}) {
            std::string error;
            EXPECT_TRUE(ActionManager(*state).ExecuteCommand(order, error)) << error;
        }
        return order->ToString();
    }
    Order Answer(const CommandTrigger& trigger)
    {
        if (trigger.type == CommandTriggerType::PeaceRequest)
            return std::make_shared<PeaceRequestResponseCommand>(trigger.playerId, trigger.opponentId, dice.Next(2) == 0);
        const int32_t level = MapDataExtensions::GetTile(match.Map, trigger.coordinates)->improvement->level;
        return std::make_shared<CityRewardCommand>(
            trigger.playerId, Pick(ImprovementDataExtensions::GetCityRewardsForLevel(level - 1)), trigger.coordinates);
    }
    /// Never empty. Cities are taken wherever it can be done, or it would hardly ever happen.
    Orders FindOrders()
    {
        if (Orders orders = FindCaptures(); !orders.empty()) return orders;
        if (dice.Next(2) == 0)
            if (Orders orders = FindWork(); !orders.empty()) return orders;
        return FindMoves();
    }
    Orders FindCaptures() const
    {
        Orders orders;
        for (const TileData& tile : match.Map.tiles)
            if (tile.unit && tile.unit->owner == Player().Id && tile.HasImprovement(ImprovementData::Type::City))
                for (const Order& order : CommandUtils::GetUnitActions(match, Player(), tile, false))
                    if (order->GetCommandType() == CommandType::Capture) orders.push_back(order);
        return orders;
    }
    /// What can be built on one of the player's tiles, or done with what stands there.
    Orders FindWork()
    {
        std::vector<const TileData*> land;
        MapDataExtensions::GetPlayerEmpireTiles(std::as_const(match.Map), Player().Id, land);
        Orders orders;
        for (int32_t tries = 0; tries < 10 && orders.empty() && !land.empty(); ++tries) {
            const TileData& tile = *Pick(land);
            orders = CommandUtils::GetImprovementAbilities(match, Player(), tile, false);
            for (const auto& order : CommandUtils::GetBuildableImprovements(match, Player(), tile, false))
                if (order->Type != ImprovementData::Type::LandFill || match.Version >= VersionManager::ZOVODAZU_REWORK)
                    orders.push_back(order); // older matches forget what is flooded
        }
        return orders;
    }
    /// What one of the player's units can do now, or the end of the turn.
    Orders FindMoves()
    {
        const PlayerState& player = Player();
        Orders orders{std::make_shared<EndTurnCommand>(player.Id)};
        std::vector<const UnitState*> units;
        MapDataExtensions::GetPlayerUnits(std::as_const(match.Map), player.Id, units);
        if (units.empty()) return orders;
        const UnitState& unit = *Pick(units);
        const TileData& tile = *MapDataExtensions::GetTile(match.Map, unit.coordinates);
        for (const Order& order : CommandUtils::GetUnitActions(match, player, tile, false)) orders.push_back(order);
        const int32_t movement = UnitDataExtensions::GetMovement(unit, match), range = UnitDataExtensions::GetRange(unit, match);
        if (unit.CanMove() && movement > 0)
            for (const WorldCoordinates target : UnitDataExtensions::GetMovementOptions(unit, match, movement))
                orders.push_back(std::make_shared<MoveCommand>(player.Id, unit, target));
        if (unit.CanAttack())
            for (const WorldCoordinates target : UnitDataExtensions::GetAttackOptions(unit, match, range))
                orders.insert(orders.end(), 4, std::make_shared<AttackCommand>(player.Id, unit, target));
        return orders;
    }

    bool AreScoresRight() const
    {
        if (match.Version < VersionManager::SCORE_FIXES || !match.ActionStack.empty()) return true;
        return std::ranges::all_of(match.PlayerStates, [&](const PlayerState& player) {
            return player.Id == PlayerState::NATURE_PLAYER_ID ||
                   static_cast<int32_t>(player.score) == PlayerExtensions::GetScore(player, match).totalScore;
        });
    }

    SubtractiveRandom dice;
    GameState match;
};

/// Says which war went wrong, and by what order.
inline void FightWars(std::initializer_list<int32_t> versions, int32_t count, int32_t steps = 300)
{
    for (const int32_t version : versions)
        for (int32_t seed = 1; seed <= count; ++seed)
            if (const auto wrong = War(version, seed).Fight(steps))
                ADD_FAILURE() << "In version " << version << " with seed " << seed << ": " << *wrong;
}
