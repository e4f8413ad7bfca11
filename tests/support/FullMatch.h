/*
 * Builds one densely filled GameState by hand, for tests that need a value in as many fields as
 * possible. A small TestMatch supplies the tiles, units and players; settings, a city, a ship with
 * a passenger, a chain of units, both players and the stacks are then filled in on top. Later
 * parts use the coordinates and ids of earlier ones, so the order of the blocks matters. Nothing
 * is run: the state is put together from values and need not be one that play would reach.
 */
#pragma once

#include "logic/commands/MoveCommand.h"
#include "logic/commands/TrainCommand.h"
#include "logic/rules/unit/MoveAction.h"
#include "logic/score/IncreaseScoreAction.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/support/TestMatch.h"

/// A match in the middle of everything: one of each kind of record, and no field as a new record has it.
inline GameState MakeFullMatch(int32_t version = VersionManager::GAME_VERSION)
{
    // The last string is the row y = 0, read from x = 0: Tile(2, 0) is its third entry,
    // w1+transportship, and Tile(0, 0) the city with the warrior.
    TestMatch match({"f2/city+giant    f2/port   o          i", "t/ruin           m+rider9  w          f1/fruit",
                     "f1/city+warrior  f1+archer w1+transportship  t1/temple"},
                    version);
    match.CurrentTurn = 7;
    match.CurrentPlayerIndex = 1;
    match.CurrentCommand = 2;
    match.HasFlaggedNeedForUpdateRoutes = true;

    GameSettings& settings = match.Settings;
    // The defaults go first, so that they cannot overwrite the single values set below.
    settings.ApplyGameTypeDefaults(GameType::Multiplayer);
    settings.SetBaseGameMode(GameMode::Might);
    // In UTF-8 these 8 letters take 10 bytes, so a length counted in letters would not fit.
    settings.gameName = "Südwärts";
    settings.opponentCount = 1;
    settings.difficulty = BotDifficulty::Crazy;
    settings.disabledTribes = {TribeData::Type::Vazorav};
    settings.unlockedTribes = {TribeData::Type::Ovaro};
    settings.selectedSkins = {{TribeData::Type::Ovaro, SkinType::Scholar}, {TribeData::Type::Vazorav, SkinType::None}};
    settings.TimeLimit = 60;
    settings.SetLiveModePreset();

    TileData& city = match.Tile(0, 0);
    city.hasRoad = city.hasRoute = true;
    city.skin = SkinType::Swamp;
    city.climate = 2;
    city.AddEffect(TileData::EffectType::Flooded);
    ImprovementState& town = *city.improvement;
    // Values at the edge: xp is below zero, and 65535 is the most that 16 unsigned bits hold.
    town.founded = 1, town.xp = -1, town.population = 3, town.baseScore = 100, town.upgrade = 65535;
    town.connectedToCapitalOfPlayer = 1;
    town.name = "Ova";
    // CityWall stands here twice; whatever keeps rewards as a set would come back with two entries
    // instead of three.
    town.rewards = {CityReward::Workshop, CityReward::CityWall, CityReward::CityWall};
    town.AddEffect(ImprovementEffect::robbed);

    UnitState& ship = *match.Tile(2, 0).unit;
    ship.passengerUnit = UnitState::Create(match, 1, 3, match.GetGameLogicData().GetUnitData(UnitData::Type::Warrior),
                                           ship.coordinates, city.coordinates);
    // The passenger stands on no tile of its own and is reached only through the ship; its id
    // comes from the match's own counter.
    ship.passengerUnit->id = match.GetNextUnitId();
    ship.promotionLevel = 1, ship.xp = 3, ship.createdTurn = 5, ship.style = 2;
    ship.moved = ship.attacked = ship.flipped = true;
    ship.skinType = SkinType::Scholar;
    ship.AddEffect(UnitEffect::Poisoned);

    UnitState *head = match.Tile(0, 0).unit.TryGet(), *middle = match.Tile(1, 0).unit.TryGet();
    UnitState& tail = match.AddUnit(1, UnitData::Type::Warrior, 3, 0);
    // Each link is kept twice, as follower on one unit and leader on the next, and both must name
    // the same pair. The head gets no leader here and the tail no follower.
    head->follower = middle->id, middle->leader = head->id;
    middle->follower = tail.id, tail.leader = middle->id;

    PlayerState& player = match.Player(1);
    player.AccountId = Guid::Parse("0123abcd-4567-89ef-0123-456789abcdef");
    player.AutoPlay = false;
    player.handicap = 2;
    player.aggressions = {{2, 3}, {255, -4}};
    player.currency = 12, player.score = 1500, player.endScore = 1600;
    player.availableTech.push_back(TechData::Type::Fishing);
    player.knownPlayers = {2};
    // Types 1 to 8 are added in order, so type 1 lands at index 0 as long as the list was empty
    // before.
    for (int32_t type = 1; type <= 8; ++type) {
        player.tasks.push_back(TaskBase::GetTask(static_cast<TaskData::Type>(type)));
        player.tasks.back()->IsStarted = true;
    }
    // The cast is unchecked: it relies on type 1 being the PacifistTask and on its place at index
    // 0.
    static_cast<PacifistTask&>(*player.tasks[0]).Turns = 4;
    player.kills = 5, player.casualities = 6, player.wipeOuts = 1;
    player.tribeMix = TribeData::Type::Vazorav;
    player.builtUniqueImprovements = {ImprovementData::Type::Monument1};
    DiplomacyRelation& relation = player.relations[uint8_t(2)];
    relation.State = DiplomacyRelationState::Peace;
    relation.EmbassyLevel = 1;
    relation.LastAttackTurn = relation.LastPeaceBrokenTurn = relation.FirstMeet = 2;
    relation.EmbassyBuildTurn = relation.PreviousAttackTurn = 3;
    player.messages = {{DiplomacyMessageType::PeaceRequest, 2}};
    player.skinType = SkinType::Scholar;
    PlayerState& loser = match.Player(2);
    // Both turns lie before CurrentTurn 7: resigned in 5, killed in 6.
    loser.killerId = 1, loser.killedTurn = 6;
    loser.resignedAtCommandIndex = 1, loser.wipedAtCommandIndex = 2, loser.resignedTurn = 5;
    // Gives each player a different colour: 0x102031 for player 1, 0x102032 for player 2.
    for (PlayerState& each : match.PlayerStates) each.color = 0x102030 + each.Id;

    match.AddPendingCommandTrigger({1, 0, CommandTriggerType::CityLevelUp, city.coordinates});
    match.AddPendingCommandTrigger({2, 1, CommandTriggerType::PeaceRequest, {}});
    match.CommandStack = {std::make_shared<TrainCommand>(1, UnitData::Type::Warrior, city.coordinates),
                          std::make_shared<EndTurnCommand>(1), std::make_shared<EndTurnCommand>(2)};
    // The back of the stack runs first, so the move would come before the score.
    match.ActionStack = {
        std::make_shared<IncreaseScoreAction>(1, 5, city.coordinates, 0),
        std::make_shared<MoveAction>(1, ship.id, std::vector<WorldCoordinates>{{3, 1}, {2, 0}}, MoveAction::MoveReason::Push)};
    // Moves the GameState part out of the local TestMatch; anything that TestMatch adds to it ends
    // with this function.
    return std::move(static_cast<GameState&>(match));
}
