/*
 * Checks which reason each command's IsValid gives for a refusal, and in which order the reasons
 * come. Most tests hand ExpectRefusals a list of obstacles: each names the refusal expected now
 * and a step that clears it, and after the last one the command must be valid. All steps of a list
 * work on one match and one command, so their order matters, and a step often prepares the next
 * refusal while it removes the present one. ExpectUnitRefusals puts the two obstacles shared by
 * unit commands in front. A few cases that fit no such chain build their own match.
 */
#include "tests/logic/commands/Refusal.h"
#include "logic/commands/AttackCommand.h"
#include "logic/commands/BuildCommand.h"
#include "logic/commands/CaptureCommand.h"
#include "logic/commands/CityRewardCommand.h"
#include "logic/commands/DecomposeCommand.h"
#include "logic/commands/DestroyCommand.h"
#include "logic/commands/ExamineRuinsCommand.h"
#include "logic/commands/MoveCommand.h"
#include "logic/commands/ResearchCommand.h"
#include "logic/commands/TrainCommand.h"
#include "logic/commands/UnitCommand.h"
#include "logic/commands/UpgradeCommand.h"
#include "logic/diplomacy/BreakPeaceCommand.h"
#include "logic/diplomacy/EstablishEmbassyCommand.h"
#include "logic/diplomacy/PeaceRequestResponseCommand.h"
#include "logic/diplomacy/PeaceTreatyCommand.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"

// Who may not do what, and why.

namespace refusal_test {

// The game data has no entry for this value, so a command or unit that carries it meets the
// "Missing ... data" refusals.
template<class T> constexpr T NO_SUCH_TYPE = static_cast<T>(200);

// Swaps the kind through the game data, so it needs a unit on the tile and a type the data knows.
// NO_SUCH_TYPE has to be written to the unit's type directly instead.
void SetKind(TestMatch& match, int32_t x, UnitData::Type type)
{
    match.Tile(x, 0).unit->SetUnitData(match.GetGameLogicData().GetUnitData(type));
}
// Teaches player 1, who gives the commands in these tests.
void Learn(TestMatch& match, TechData::Type tech) { match.Player(1).availableTech.push_back(tech); }
// Sets only player 1's side of the relation; what player 2 holds about player 1 stays as it was.
void SetState(TestMatch& match, DiplomacyRelationState state) { match.Player(1).relations[uint8_t(2)].State = state; }

// Move and attack commands are made from a unit, yet their lists begin with an empty tile. This
// supplies the id and the place without putting anything on the map.
UnitState FirstUnit(WorldCoordinates coordinates)
{
    UnitState unit;
    unit.id = 1;
    unit.coordinates = coordinates;
    return unit;
}

/// Every command but those that answer a question, given by nobody.
std::vector<std::shared_ptr<CommandBase>> AllCommands()
{
    std::vector<std::shared_ptr<CommandBase>> commands;
    // CityReward and PeaceRequestResponse are missing because they need a pending trigger, the
    // very thing that stops the others. The list is kept by hand, so a new command is covered by
    // the two tests below only once it is added here.
    for (const CommandType type : {CommandType::Build,      CommandType::Attack,
                                   CommandType::Recover,    CommandType::HealOthers,
                                   CommandType::Train,      CommandType::Move,
                                   CommandType::Capture,    CommandType::Research,
                                   CommandType::Destroy,    CommandType::Disband,
                                   CommandType::Promote,    CommandType::ExamineRuins,
                                   CommandType::Upgrade,    CommandType::FreezeArea,
                                   CommandType::BreakIce,   CommandType::Stay,
                                   CommandType::Explode,    CommandType::Boost,
                                   CommandType::Decompose,  CommandType::PeaceTreaty,
                                   CommandType::BreakPeace, CommandType::EstablishEmbassy,
                                   CommandType::Hide,       CommandType::Disembark,
                                   CommandType::Flood})
        commands.push_back(GameState::GetCommand(type));
    return commands;
}

TEST(Refusal, ComesBeforeTheTurnAndWhileSomethingIsOwed)
{
    for (const std::shared_ptr<CommandBase>& command : AllCommands()) {
        // A fresh match for each command, since the turn and the trigger set below would otherwise
        // carry over to the next one.
        TestMatch match({"f1 f2"});
        // Player 1 is on turn, so an order from player 2 comes too early.
        command->PlayerId = 2;
        EXPECT_EQ(RefusalOf(*command, match), "Player mismatch") << command->ToString();
        // Now it is player 2's turn, which leaves the trigger as the first thing in the way. The
        // commands still have no sensible target or type, so this also shows that the trigger is
        // looked at before those.
        match.CurrentPlayerIndex = 1;
        match.AddPendingCommandTrigger({.playerId = 2, .type = CommandTriggerType::PeaceRequest});
        EXPECT_EQ(RefusalOf(*command, match), "Pending command trigger exists") << command->ToString();
    }
}

TEST(Refusal, TellsThatNobodyIsThere)
{
    TestMatch match({"f"});
    // Without players the commands differ: some look for the player first, others stumble over
    // something else before that.
    match.PlayerStates.clear();
    std::string told;
    // Commands that give another reason are passed over here; the text below lists exactly those
    // that name the missing player.
    for (const std::shared_ptr<CommandBase>& command : AllCommands())
        if (RefusalOf(*command, match) == "Player does not exist") told += command->Id() + " ";
    // The ids stand in the order of AllCommands, each followed by a space, the last one too.
    EXPECT_EQ(told, "build attack train move research upgrade hide ");
}

TEST(Refusal, OfMoves)
{
    // The target lies three tiles away, which is too far for a Warrior and within reach of a
    // Rider. The Rider added first has already moved, but its owner is checked before that.
    ExpectRefusals<MoveCommand>(
        {"f1 f f f"}, {1, FirstUnit({0, 0}), {3, 0}},
        {{"Tile is missing unit",
          [](TestMatch& match, MoveCommand&) { match.AddUnit(2, UnitData::Type::Rider, 0, 0).moved = true; }},
         {"Player mismatch", [](TestMatch& match, MoveCommand&) { match.Tile(0, 0).unit->owner = 1; }},
         {"Can't move",
          [](TestMatch& match, MoveCommand&) {
              // Both changes belong together: the unit may move again, and its unknown type
              // becomes the next thing to be refused.
              match.Tile(0, 0).unit->moved = false;
              match.Tile(0, 0).unit->type = NO_SUCH_TYPE<UnitData::Type>;
          }},
         {"Missing unit data", [](TestMatch& match, MoveCommand&) { SetKind(match, 0, UnitData::Type::Warrior); }},
         {"Invalid path", [](TestMatch& match, MoveCommand&) { SetKind(match, 0, UnitData::Type::Rider); }}});

    TestMatch match({"f1+rider f"});
    // Left of the map, right of it, and the tile the unit already stands on: all three count as a
    // path that does not exist.
    for (const WorldCoordinates nowhere : {WorldCoordinates(-1, 0), WorldCoordinates(2, 0), WorldCoordinates(0, 0)})
        EXPECT_EQ(RefusalOf(MoveCommand(1, *match.Tile(0, 0).unit, nowhere), match), "Invalid path") << nowhere.ToString();
}

TEST(Refusal, OfAttacks)
{
    // Unlike with moves, the unit data is checked before the question whether the unit can still
    // act. That is why the spent attack shows up only after the kind has been mended.
    ExpectRefusals<AttackCommand>(
        {"f1 f f2 f2"}, {1, FirstUnit({0, 0}), {1, 0}},
        {{"Tile is missing unit",
          [](TestMatch& match, AttackCommand&) { match.AddUnit(2, UnitData::Type::Rider, 0, 0).attacked = true; }},
         {"Player mismatch",
          [](TestMatch& match, AttackCommand&) {
              // The attack stays spent from the first step, so the owner and the type can change
              // here without making the unit ready.
              match.Tile(0, 0).unit->owner = 1;
              match.Tile(0, 0).unit->type = NO_SUCH_TYPE<UnitData::Type>;
          }},
         {"Missing unit data", [](TestMatch& match, AttackCommand&) { SetKind(match, 0, UnitData::Type::Warrior); }},
         {"Can't attack", [](TestMatch& match, AttackCommand&) { match.Tile(0, 0).unit->attacked = false; }},
         {"Invalid attack target", [](TestMatch& match, AttackCommand&) { match.AddUnit(2, UnitData::Type::Warrior, 1, 0); }}});
}

TEST(Refusal, OfBuildings)
{
    // The order is data, price, tech, tile. Two of currency pay for HarvestFruit, Hunting unlocks
    // it, and it still needs fruit on the tile.
    ExpectRefusals<BuildCommand>(
        {"f1/city f1"}, {1, NO_SUCH_TYPE<ImprovementData::Type>, {1, 0}},
        {{"Missing improvement data",
          [](TestMatch&, BuildCommand& command) { command.Type = ImprovementData::Type::HarvestFruit; }},
         {"Not enough resources", [](TestMatch& match, BuildCommand&) { match.Player(1).currency = 2; }},
         {"Not unlocked", [](TestMatch& match, BuildCommand&) { Learn(match, TechData::Type::Hunting); }},
         {"Can't build", [](TestMatch& match, BuildCommand&) { match.Tile(1, 0).resource.emplace(ResourceData::Type::Fruit); }}});
    // A place off the map, land with nothing on it and a city all get the same answer. Only then
    // does it matter whose tile it is.
    ExpectRefusals<DestroyCommand>(
        {"f2/city f2"}, {1, {5, 0}},
        {{"Missing improvement",
          [](TestMatch&, DestroyCommand& command) {
              command.Coordinates = {1, 0};
          }},
         {"Missing improvement",
          [](TestMatch&, DestroyCommand& command) {
              // The city is found now, but it counts as nothing that could be destroyed.
              command.Coordinates = {0, 0};
          }},
         {"Missing improvement", // nobody tears a city down
          [](TestMatch& match, DestroyCommand&) { match.Tile(0, 0).improvement->type = ImprovementData::Type::Sawmill; }},
         {"Player mismatch", [](TestMatch& match, DestroyCommand&) { match.Tile(0, 0).owner = 1; }}});
    // Decomposing treats bare land and cities as destroying does. The tile belongs to player 1
    // from the start, so no mismatch comes up.
    ExpectRefusals<DecomposeCommand>({"f1/city f1"}, {1, {1, 0}},
                                     {{"Missing improvement",
                                       [](TestMatch&, DecomposeCommand& command) {
                                           command.Coordinates = {0, 0};
                                       }},
                                      {"Missing improvement", [](TestMatch& match, DecomposeCommand&) {
                                           // Only the type changes; the improvement stays in place
                                           // and keeps its other values.
                                           match.Tile(0, 0).improvement->type = ImprovementData::Type::Sawmill;
                                       }}});
}

TEST(Refusal, OfNewUnits)
{
    // Price and tech are checked before the place. The Jelly then needs a city of its own player,
    // a neighbouring tile it can enter, a free city tile and room among the units the city
    // supports, in that order.
    ExpectRefusals<TrainCommand>(
        {"f1/city f1+warrior f1+warrior"}, {1, NO_SUCH_TYPE<UnitData::Type>, {1, 0}},
        {{"Missing unit data", [](TestMatch&, TrainCommand& command) { command.Type = UnitData::Type::Jelly; }},
         {"Not enough resources", [](TestMatch& match, TrainCommand&) { match.Player(1).currency = 8; }},
         {"Not unlocked", [](TestMatch& match, TrainCommand&) { Learn(match, TechData::Type::Aquatism); }},
         {"Player mismatch",
          [](TestMatch& match, TrainCommand& command) {
              // The first place held no city. The new one does, and the Warrior put there prepares
              // the "occupied" refusal, which has to wait until a neighbouring tile suits the
              // Jelly.
              command.Coordinates = {0, 0};
              match.AddUnit(1, UnitData::Type::Warrior, 0, 0);
          }},
         {"Unit can't move to any surrounding tile",
          [](TestMatch& match, TrainCommand&) { match.Tile(1, 0).terrain = TerrainData::Type::Water; }},
         {"Tile is occupied by unit", [](TestMatch& match, TrainCommand&) { match.Tile(0, 0).unit = nullptr; }},
         {"City can't support more units", [](TestMatch& match, TrainCommand&) { match.Tile(0, 0).improvement->level = 2; }}});
    // A Cloak is trained on foreign land, but not next to a temple: with the temple at 0, tile 1
    // is refused and tile 2 is allowed.
    ExpectRefusals<TrainCommand>({"f2/temple f2 f2"}, {1, UnitData::Type::Cloak, {1, 0}},
                                 {{"Not enough resources",
                                   [](TestMatch& match, TrainCommand&) {
                                       // Money and tech arrive together, so the missing tech never
                                       // shows up in this list.
                                       match.Player(1).currency = 8;
                                       Learn(match, TechData::Type::Diplomacy);
                                   }},
                                  {"Withing temple range", [](TestMatch&, TrainCommand& command) {
                                       command.Coordinates = {2, 0};
                                   }}});
    // The price is asked before anything about the unit, so the money comes while the tile is
    // still empty. After that follow the unit, its owner, the owner of the land and last the kind.
    ExpectRefusals<UpgradeCommand>(
        {"f2 f"}, {1, NO_SUCH_TYPE<UnitData::Type>, {0, 0}},
        {{"Missing unit data", [](TestMatch&, UpgradeCommand& command) { command.Type = UnitData::Type::BabyDragon; }},
         {"Not enough resources", [](TestMatch& match, UpgradeCommand&) { match.Player(1).currency = 15; }},
         {"Tile is missing unit", [](TestMatch& match, UpgradeCommand&) { match.AddUnit(2, UnitData::Type::Warrior, 0, 0); }},
         {"Player mismatch", [](TestMatch& match, UpgradeCommand&) { match.Tile(0, 0).unit->owner = 1; }},
         {"Outside of territory", [](TestMatch& match, UpgradeCommand&) { match.Tile(0, 0).owner = 1; }},
         {"Invalid upgrade for this unit", [](TestMatch& match, UpgradeCommand&) {
              // A Warrior cannot become a BabyDragon. The egg can, and Spiritualism is learned in
              // the same step so that the command ends valid.
              SetKind(match, 0, UnitData::Type::DragonEgg);
              Learn(match, TechData::Type::Spiritualism);
          }}});
}

TEST(Refusal, OfResearch)
{
    // Archery has to be within reach in the tech tree before its price counts: Hunting opens it,
    // and then 100 of currency pay for it.
    ExpectRefusals<ResearchCommand>(
        {"f1/city"}, {1, NO_SUCH_TYPE<TechData::Type>},
        {{"Missing tech data", [](TestMatch&, ResearchCommand& command) { command.Type = TechData::Type::Archery; }},
         {"Tech not unlockable", [](TestMatch& match, ResearchCommand&) { Learn(match, TechData::Type::Hunting); }},
         {"Not enough resources", [](TestMatch& match, ResearchCommand&) { match.Player(1).currency = 100; }}});
}

TEST(Refusal, OfCities)
{
    // The command names unit 1 by id and the city by its place. The Rider is found although it
    // stands beside the city, so its owner is judged before its position.
    ExpectRefusals<CaptureCommand>(
        {"f1 f f2/city"}, {1, 1, {9, 9}},
        {{"Missing tile",
          [](TestMatch&, CaptureCommand& command) {
              command.Coordinates = {1, 0};
          }},
         {"Missing city",
          [](TestMatch&, CaptureCommand& command) {
              command.Coordinates = {2, 0};
          }},
         {"Tile is missing unit", [](TestMatch& match, CaptureCommand&) { match.AddUnit(2, UnitData::Type::Rider, 1, 0); }},
         {"Player mismatch", [](TestMatch& match, CaptureCommand&) { match.Tile(1, 0).unit->owner = 1; }},
         {"Can't capture", [](TestMatch& match, CaptureCommand&) {
              // The old Rider leaves the map first, so that unit 1 is not there twice.
              match.Tile(1, 0).unit = nullptr;
              // The command still asks for unit 1, so the new Rider is given that id by hand.
              match.AddUnit(1, UnitData::Type::Rider, 2, 0).id = 1;
          }}});

    // Puts a question to player 1 about the tile at x. Questions pile up within a match; an
    // earlier one is not replaced.
    const auto owe = [](TestMatch& match, CommandTriggerType type, int32_t x) {
        match.AddPendingCommandTrigger({.playerId = 1, .type = type, .coordinates = {x, 0}});
    };
    // A trigger counts only if both its type and its place fit. The peace request at tile 0 is of
    // the wrong type, and the level-up there leads on to the missing city.
    ExpectRefusals<CityRewardCommand>(
        {"f2 f1/city f1/city"}, {1, CityReward::SuperUnit, {0, 0}},
        {{"No command trigger", [&](TestMatch& match, CityRewardCommand&) { owe(match, CommandTriggerType::PeaceRequest, 0); }},
         {"No command trigger", [&](TestMatch& match, CityRewardCommand&) { owe(match, CommandTriggerType::CityLevelUp, 0); }},
         {"Missing city",
          [](TestMatch& match, CityRewardCommand&) { match.Tile(0, 0).improvement = match.Tile(2, 0).improvement; }},
         {"Player mismatch",
          [&](TestMatch& match, CityRewardCommand& command) {
              // The question now concerns tile 1 while the command points at tile 2, an own city
              // about which nothing was asked.
              owe(match, CommandTriggerType::CityLevelUp, 1);
              // At level 2 the Workshop may be chosen and the SuperUnit may not, which the last
              // obstacle relies on.
              match.Tile(1, 0).improvement->level = 2;
              command.Coordinates = {2, 0};
          }},
         {"No command trigger",
          [](TestMatch&, CityRewardCommand& command) {
              command.Coordinates = {1, 0};
          }}, // another city's
         {"City reward does not match improvement level",
          [](TestMatch&, CityRewardCommand& command) { command.Reward = CityReward::Workshop; }}});

    TestMatch match({"f1/city f2/city"});
    owe(match, CommandTriggerType::CityLevelUp, 0);
    // The trigger is there, but it asks player 1, so player 2 cannot answer it.
    EXPECT_EQ(RefusalOf(CityRewardCommand(2, CityReward::Workshop, {0, 0}), match), "Player mismatch");
    const CityRewardCommand explorer(1, CityReward::TutorialExplorer, {0, 0});
    // The city and the trigger are in order; the explorer is refused for the game mode alone, as
    // the change below shows.
    EXPECT_EQ(RefusalOf(explorer, match), "City reward does not match improvement level");
    match.Settings.baseGameMode = GameMode::Tutorial;
    EXPECT_EQ(RefusalOf(explorer, match), "valid");
}

/// A unit of somebody else first, which cannot do it either.
template<class C>
void ExpectUnitRefusals(const std::vector<std::string>& map, UnitData::Type kind, const std::vector<Obstacle<C>>& obstacles)
{
    // The map starts without units. The first step adds one of player 2, the second hands it to
    // player 1, and from then on the command's own obstacles apply.
    std::vector<Obstacle<C>> all{{"Tile is missing unit", [kind](TestMatch& match, C&) { match.AddUnit(2, kind, 0, 0); }},
                                 {"Player mismatch", [](TestMatch& match, C&) { match.Tile(0, 0).unit->owner = 1; }}};
    all.insert(all.end(), obstacles.begin(), obstacles.end());
    // Every command used here can be made from a player and a place alone, and all of them act at
    // the first tile.
    ExpectRefusals<C>(map, C(1, {0, 0}), all);
}

TEST(Refusal, OfWhatUnitsDoOnTheirTile)
{
    using enum UnitData::Type;
    // A unit in full health has nothing to recover from.
    ExpectUnitRefusals<RecoverCommand>(
        {"f1 f2"}, Warrior, {{"Can't recover", [](TestMatch& match, RecoverCommand&) { match.Tile(0, 0).unit->health = 50; }}});
    // Being able to heal is enough; the command is valid though nobody else is there to be healed.
    ExpectUnitRefusals<HealOthersCommand>(
        {"f1 f2"}, Warrior, {{"Can't heal others", [](TestMatch& match, HealOthersCommand&) { SetKind(match, 0, MindBender); }}});
    ExpectUnitRefusals<PromoteCommand>(
        {"f1 f2"}, Warrior, {{"Can't promote", [](TestMatch& match, PromoteCommand&) { match.Tile(0, 0).unit->xp = 3; }}});
    // The water next to the unit is there from the start, so only the kind of unit is missing.
    ExpectUnitRefusals<FreezeAreaCommand>(
        {"f1 w"}, Warrior, {{"Can't freeze", [](TestMatch& match, FreezeAreaCommand&) { SetKind(match, 0, Nivalu); }}});
    ExpectUnitRefusals<BreakIceCommand>({"f1 f"}, Warrior, {{"Can't break ice", [](TestMatch& match, BreakIceCommand&) {
                                                                 // Ice beside the unit is all it takes; the Warrior
                                                                 // itself needs no change.
                                                                 match.Tile(1, 0).terrain = TerrainData::Type::Ice;
                                                             }}});
    // First the unit must be able to boost, then there must be a unit of its own side next to it.
    ExpectUnitRefusals<BoostCommand>(
        {"f1 f"}, Warrior,
        {{"Missing ability", [](TestMatch& match, BoostCommand&) { SetKind(match, 0, Shaman); }},
         {"Missing target", [](TestMatch& match, BoostCommand&) { match.AddUnit(1, Warrior, 1, 0); }}});
    ExpectUnitRefusals<ExamineRuinsCommand>({"f1 f"}, Warrior,
                                            {{"Unit can't examine ruin at this tile", [](TestMatch& match, ExamineRuinsCommand&) {
                                                  // The ruin appears under the unit, since ruins are
                                                  // examined from their own tile.
                                                  match.Tile(0, 0).improvement.emplace().type = ImprovementData::Type::Ruin;
                                              }}});
    ExpectUnitRefusals<DisembarkCommand>({"w1 f"}, Transportship,
                                         {{"cant disembark here", [](TestMatch& match, DisembarkCommand&) {
                                               // The ship lacks both a passenger and a bridge. They
                                               // come in one step because the same refusal covers
                                               // both.
                                               match.Tile(0, 0).unit->passengerUnit.emplace();
                                               match.Tile(0, 0).improvement.emplace().type = ImprovementData::Type::Bridge;
                                           }}});
    // These five have nothing to add to the shared obstacles: as soon as the unit belongs to
    // player 1, even a plain Warrior passes.
    ExpectUnitRefusals<StayCommand>({"f1 f2"}, Warrior, {});
    ExpectUnitRefusals<HideCommand>({"f1 f2"}, Warrior, {});
    ExpectUnitRefusals<DisbandCommand>({"f1 f2"}, Warrior, {});
    ExpectUnitRefusals<ExplodeCommand>({"f1 f2"}, Warrior, {});
    ExpectUnitRefusals<FloodCommand>({"f1 f2"}, Warrior, {});

    TestMatch match({"f1 f/ruin+warrior9"});
    match.CurrentPlayerIndex = 1;
    // The text starts with something in it, so finding it empty shows that IsValid cleared it and
    // gave no reason.
    std::string_view error = "?";
    EXPECT_FALSE(ExamineRuinsCommand(PlayerState::NATURE_PLAYER_ID, {1, 0}).IsValid(match, error));
    EXPECT_EQ(error, "") << "nature gets no reason";
}

TEST(Refusal, OfDiplomacy)
{
    // The order is tech, state, target. The state towards player 2 has to be in order before it is
    // asked whether player 2 is known and alive.
    ExpectRefusals<PeaceTreatyCommand>(
        {"f1/city f2 f3/city"}, {1, 2, {1, 0}},
        {{"Not unlocked",
          [](TestMatch& match, PeaceTreatyCommand&) {
              // The tech clears the first obstacle, and the peace set with it becomes the second:
              // whoever is at peace already cannot ask for it.
              Learn(match, TechData::Type::Diplomacy);
              SetState(match, DiplomacyRelationState::Peace);
          }},
         {"Invalid diplomacy state",
          [](TestMatch& match, PeaceTreatyCommand&) {
              SetState(match, DiplomacyRelationState::Neutral);
              // A request still waiting in player 2's messages blocks another one, although the
              // relation is neutral again.
              PlayerDiplomacyExtensions::SendMessage(match.Player(2), DiplomacyMessageType::PeaceRequest, 1);
          }},
         {"Invalid diplomacy state", [](TestMatch& match, PeaceTreatyCommand&) { match.Player(2).messages.clear(); }},
         {"Invalid diplomacy target",
          [](TestMatch& match, PeaceTreatyCommand&) {
              // Being known is not enough: 2 is still refused, 4 has no place on this map, and 3
              // owns a city.
              match.Player(1).knownPlayers = {2, 3, 4};
          }},
         {"Invalid diplomacy target",
          [](TestMatch&, PeaceTreatyCommand& command) { command.OpponentId = 4; }}, // the second is dead
         {"Invalid diplomacy target", [](TestMatch&, PeaceTreatyCommand& command) { command.OpponentId = 3; }}});
    // Breaking a peace asks for no tech here. It begins with the state, then wants an opponent who
    // is known and has a city.
    ExpectRefusals<BreakPeaceCommand>(
        {"f1/city f2"}, {1, 2, {1, 0}},
        {{"Invalid diplomacy state",
          [](TestMatch& match, BreakPeaceCommand&) { SetState(match, DiplomacyRelationState::Peace); }},
         {"Invalid diplomacy target", [](TestMatch& match, BreakPeaceCommand&) { match.Player(1).knownPlayers = {2}; }},
         {"Invalid diplomacy target", [](TestMatch& match, BreakPeaceCommand&) {
              // The city brings player 2 back among the living, which makes the target valid.
              match.Tile(1, 0).improvement.emplace().type = ImprovementData::Type::City;
          }}});
    // Here the target comes first, then price, tech and state, so the list mends them in another
    // order than the peace treaty does.
    ExpectRefusals<EstablishEmbassyCommand>(
        {"f1/city f2/city f"}, {1, 2, {9, 0}},
        {{"Invalid diplomacy target",
          [](TestMatch&, EstablishEmbassyCommand& command) {
              // The new tile exists but is empty. It becomes a target once a unit of player 2
              // stands on it.
              command.Coordinates = {2, 0};
          }},
         {"Invalid diplomacy target",
          [](TestMatch& match, EstablishEmbassyCommand&) { match.AddUnit(2, UnitData::Type::Rider, 2, 0); }},
         {"Not enough resources", [](TestMatch& match, EstablishEmbassyCommand&) { match.Player(1).currency = 6; }},
         {"Not unlocked",
          [](TestMatch& match, EstablishEmbassyCommand&) {
              Learn(match, TechData::Type::Diplomacy);
              // Player 2's city tile changes hands, which makes the state invalid even though the
              // tech is there now.
              match.Tile(1, 0).owner = 1;
          }},
         {"Invalid diplomacy state",
          [](TestMatch& match, EstablishEmbassyCommand&) {
              match.Tile(1, 0).owner = 2;
              // The city is given back, and an embassy that exists already takes its place as the
              // reason. It is kept in player 2's relation to player 1.
              match.Player(2).relations[uint8_t(1)].EmbassyLevel = 1;
          }},
         {"Invalid diplomacy state",
          [](TestMatch& match, EstablishEmbassyCommand&) { match.Player(2).relations[uint8_t(1)].EmbassyLevel = 0; }}});
    // The answer must come from the player on turn and name the one who asked. It starts with
    // player 5, who is not on turn.
    ExpectRefusals<PeaceRequestResponseCommand>(
        {"f5/city f1"}, {5, 4, true},
        {{"Player mismatch",
          [](TestMatch& match, PeaceRequestResponseCommand& command) {
              command.PlayerId = 1;
              // A trigger of another type is no peace request, so the answer still finds nothing
              // to respond to.
              match.AddPendingCommandTrigger({.playerId = 1, .type = CommandTriggerType::CityLevelUp});
          }},
         {"No command trigger",
          [](TestMatch& match, PeaceRequestResponseCommand& command) {
              // The level-up stays pending next to the request and does not stand in the way of
              // the answer in the end.
              match.AddPendingCommandTrigger({.playerId = 1, .opponentId = 4, .type = CommandTriggerType::PeaceRequest});
              command.OpponentId = 5;
          }},
         {"No command trigger",
          [](TestMatch&, PeaceRequestResponseCommand& command) { command.OpponentId = 4; }}}); // 5 never asked
}

} // namespace refusal_test
