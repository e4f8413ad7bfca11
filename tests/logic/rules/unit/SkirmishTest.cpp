/*
 * Plays a fixed list of steps on one drawn map and checks that copying the match before every step
 * does not alter its end. STEPS pairs each happening with a test of its result, and Fight goes
 * through them in order on the match from Draw. After a step the stack has to be empty and the
 * stored scores have to equal freshly computed ones. The test then compares the digests of two
 * fights, one straight through and one with copies, and prints both logs if they differ.
 */
#include "logic/commands/AttackCommand.h"
#include "logic/commands/MoveCommand.h"
#include "logic/commands/UnitCommand.h"
#include "logic/commands/UpgradeCommand.h"
#include "logic/engine/ActionManager.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/rules/unit/TrainAction.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/logic/rules/unit/Rules.h"
#include "tests/support/LogRecorder.h"

// One little war, in which nearly everything happens that can happen to units.

namespace skirmish_test {

using Happening = std::function<void(GameState&)>;

// The result of GetTile is dereferenced at once, so the place has to lie on the map.
const TileData& TileAt(const GameState& match, WorldCoordinates place) { return *MapDataExtensions::GetTile(match.Map, place); }
bool IsThere(const GameState& match, WorldCoordinates place, uint8_t owner, UnitData::Type type)
{
    const TileData& tile = TileAt(match, place);
    return tile.unit && tile.unit->owner == owner && tile.unit->type == type;
}

template<class C, class... V> Happening Give(uint8_t player, V... values)
{
    // Everything is captured by value, because the happening is kept in STEPS long after the
    // arguments are gone. The command is built anew at each call, so the two fights do not share
    // one.
    return [=](GameState& match) {
        std::string error;
        EXPECT_TRUE(ActionManager(match).ExecuteCommand(std::make_shared<C>(player, values...), error)) << error;
    };
}
/// An order to the unit on a tile.
template<class C> Happening Send(uint8_t player, WorldCoordinates from, WorldCoordinates to)
{
    // The unit is looked up when the step happens, not when STEPS is built: there is no match yet
    // at that time, and a copied match has unit objects of its own.
    return [=](GameState& match) { Give<C>(player, *TileAt(match, from).unit, to)(match); };
}

using enum UnitData::Type;

struct Step {
    const char* name;
    Happening happen;
    std::function<bool(const GameState&)> hasHappened;
};
// The order matters, since later steps build on earlier ones. The spy that boards at (1,2) in the
// second step is bumped into there in the fourth and lands on the same tile in the seventh, after
// player 2 and nature have ended their turns.
const Step STEPS[] = {
    {"a rider kills and takes the tile", Send<AttackCommand>(1, {3, 1}, {4, 1}),
     [](const GameState& match) {
         return IsThere(match, {4, 1}, 1, Rider);
     }},
    {"a spy hides and boards", Send<MoveCommand>(1, {2, 2}, {1, 2}),
     [](const GameState& match) {
         return IsThere(match, {1, 2}, 1, Cloak_Boat) && TileAt(match, {1, 2}).unit->IsInvisible(match, 2);
     }},
    {"player 1 has done", Give<EndTurnCommand>(1), [](const GameState& match) { return match.CurrentPlayer() == 2; }},
    {"a swimmer runs into the boat", Send<MoveCommand>(2, {0, 2}, {1, 2}),
     [](const GameState& match) {
         // The swimmer does not get through: it is still at (0,2), but the boat is uncovered and
         // player 2 now knows player 1.
         return IsThere(match, {0, 2}, 2, Amphibian) && !TileAt(match, {1, 2}).unit->IsInvisible(match, 2) &&
                PlayerExtensions::KnowsPlayer(*match.TryGetPlayer(2), 1);
     }},
    {"player 2 has done", Give<EndTurnCommand>(2),
     [](const GameState& match) { return match.CurrentPlayer() == PlayerState::NATURE_PLAYER_ID; }},
    {"nature has done", Give<EndTurnCommand>(PlayerState::NATURE_PLAYER_ID),
     [](const GameState& match) { return match.CurrentPlayer() == 1; }},
    {"the spy lands, seen by all", Give<DisembarkCommand>(1, WorldCoordinates(1, 2)),
     [](const GameState& match) {
         return IsThere(match, {1, 2}, 1, Cloak) && !TileAt(match, {1, 2}).unit->IsInvisible(match, 2);
     }},
    {"an archer changes sides", Send<AttackCommand>(1, {3, 2}, {4, 2}),
     [](const GameState& match) {
         return IsThere(match, {4, 2}, 1, Archer);
     }},
    {"an archer gets a catapult", Give<UpgradeCommand>(1, Catapult, WorldCoordinates(1, 0)),
     [](const GameState& match) {
         return IsThere(match, {1, 0}, 1, Catapult);
     }},
    {"a giant is given to a city where somebody stands",
     [](GameState& match) {
         // This step goes past the commands and pushes the action itself, so it also has to empty
         // the stack, which Fight checks. The warrior standing in the city is moved to (1,1) to
         // make room.
         PushAction<TrainAction>(match, 1, Giant, WorldCoordinates(0, 0), 0);
         ActionManagerUtils::PerformAllQueuedActions(match);
     },
     [](const GameState& match) {
         return IsThere(match, {0, 0}, 1, Giant) && IsThere(match, {1, 1}, 1, Warrior);
     }},
    {"one blows itself up", Give<ExplodeCommand>(1, WorldCoordinates(2, 0)),
     [](const GameState& match) {
         return !TileAt(match, {2, 0}).unit && TileAt(match, {3, 0}).unit->HasEffect(UnitEffect::Poisoned);
     }},
};

GameState Draw()
{
    // The top row is y = 2 and the bottom row y = 0, so the city with the warrior is (0,0) and the
    // cloak stands at (2,2).
    TestMatch match({"w2+amphibian     f1/port     f1+cloak    f1+mindbender f2+archer  f2 f2",
                     "f1               f1          f1          f1+rider      f2+warrior f2 f2",
                     "f1/city+warrior  f1+archer   f1+segment  f2+rider      f2         f2 f2/city"});
    for (PlayerState& player : match.PlayerStates) {
        player.AutoPlay = false;
        player.currency = 20;
        for (const auto tech : {TechData::Type::Fishing, TechData::Type::Trade}) player.availableTech.push_back(tech);
    }
    match.Tile(1, 2).AddEffect(TileData::EffectType::Flooded);
    // Weak enough for the rider's one attack to kill it, as the first step expects.
    match.Tile(4, 1).unit->health = 10;
    // Gives both players the score that their drawn belongings are worth. Fight compares the
    // running score with the computed one, so a wrong start would fail at every step.
    for (const uint8_t id : {1, 2})
        match.Player(id).score = static_cast<uint32_t>(PlayerExtensions::GetScore(match.Player(id), match).totalScore);
    // Moves the plain GameState out of the TestMatch, so that Fight can assign a copy to it.
    return std::move(static_cast<GameState&>(match));
}

struct Outcome {
    uint64_t digest;
    std::string log;
};
Outcome Fight(bool isReadAgain)
{
    LogRecorder log;
    GameState match = Draw();
    for (const Step& step : STEPS) {
        if (isReadAgain) match = match.Copy();
        step.happen(match);
        EXPECT_TRUE(step.hasHappened(match)) << step.name;
        EXPECT_TRUE(match.ActionStack.empty()) << step.name;
        for (const uint8_t id : {1, 2}) {
            const PlayerState& player = *match.TryGetPlayer(id);
            EXPECT_EQ(static_cast<int32_t>(player.score), PlayerExtensions::GetScore(player, match).totalScore)
                << "player " << int{id} << " when " << step.name;
        }
    }
    Outcome outcome{StateDigest(match), ""};
    for (const std::string& line : log.lines) outcome.log += line + "\n";
    return outcome;
}

TEST(Skirmish, EndsTheSameWhetherOrNotItIsSaved)
{
    // The two fights run one after the other, each with its own LogRecorder, so their lines do not
    // mix.
    const Outcome straight = Fight(false), readAgain = Fight(true);
    EXPECT_EQ(straight.digest, readAgain.digest) << "Straight through:\n"
                                                 << straight.log << "\nRead again before every step:\n"
                                                 << readAgain.log;
}

} // namespace skirmish_test
