/*
 * Checks what a player sees and hears when the rules carry out an action, and how long that takes.
 * The table of deeds holds factories that build an action for a chosen actor; Show executes it on
 * the match, runs its reaction in small steps and writes effects and sounds down as a story to
 * compare. Three tests run the whole table: as the person, as another player in sight, and under
 * clouds. Others draw small maps of their own and look at the views afterwards, and a few go
 * through the pump or a command instead of Show.
 */
#include "client/assets/ObjectPool.h"
#include "client/assets/audio/AudioManager.h"
#include "client/core/events/InputEvents.h"
#include "client/hud/notifications/NotificationBase.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/resources/ResourceManager.h"
#include "client/input/map/ClientInteraction.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/cities/CityStatusDisplay.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/session/reactions/ReactionManager.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/ui/kit/MapExtensions.h"
#include "logic/commands/AttackCommand.h"
#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/BreakPeaceAction.h"
#include "logic/diplomacy/PeaceRequestResponseAction.h"
#include "logic/diplomacy/RevealCapitalAction.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/city/ConnectCityAction.h"
#include "logic/rules/city/DisconnectCityAction.h"
#include "logic/rules/city/ExpandCityAction.h"
#include "logic/rules/city/IncreasePopulationAction.h"
#include "logic/rules/player/ExploreAction.h"
#include "logic/rules/player/IncreaseCurrencyAction.h"
#include "logic/rules/tile/BreakIceAction.h"
#include "logic/rules/tile/BreakIceAreaAction.h"
#include "logic/rules/tile/BuildAction.h"
#include "logic/rules/tile/BuildRoadAction.h"
#include "logic/rules/tile/ClimateChangeAction.h"
#include "logic/rules/tile/CreateResourceAction.h"
#include "logic/rules/tile/DecomposeAction.h"
#include "logic/rules/tile/DestroyImprovementAction.h"
#include "logic/rules/tile/DestroyResourceAction.h"
#include "logic/rules/tile/FloodTileAction.h"
#include "logic/rules/tile/FreezeAreaAction.h"
#include "logic/rules/tile/FreezeTileAction.h"
#include "logic/rules/tile/ImprovementLevelDownAction.h"
#include "logic/rules/tile/ImprovementLevelUpAction.h"
#include "logic/rules/unit/AttackAction.h"
#include "logic/rules/unit/BoostAction.h"
#include "logic/rules/unit/BoostOthersAction.h"
#include "logic/rules/unit/BubbleAction.h"
#include "logic/rules/unit/ConvertAction.h"
#include "logic/rules/unit/DisbandUnitAction.h"
#include "logic/rules/unit/DisembarkAction.h"
#include "logic/rules/unit/EatAction.h"
#include "logic/rules/unit/EmbarkAction.h"
#include "logic/rules/unit/ExplodeUnitAction.h"
#include "logic/rules/unit/FreezeUnitAction.h"
#include "logic/rules/unit/HealAction.h"
#include "logic/rules/unit/HealOthersAction.h"
#include "logic/rules/unit/HideAction.h"
#include "logic/rules/unit/KillUnitAction.h"
#include "logic/rules/unit/MoveAction.h"
#include "logic/rules/unit/PoisonUnitAction.h"
#include "logic/rules/unit/PromoteAction.h"
#include "logic/rules/unit/RecoverAction.h"
#include "logic/rules/unit/ReselectAction.h"
#include "logic/rules/unit/RevealAction.h"
#include "logic/rules/unit/ScoutMoveAction.h"
#include "logic/rules/unit/TrainAction.h"
#include "logic/rules/unit/UpgradeAction.h"
#include "logic/score/IncreaseScoreAction.h"
#include "stage/canvas/text/Label.h"
#include "tests/client/session/reactions/DrawnGameTest.h"

namespace map_reactions_test {

using Place = WorldCoordinates;
using Made = std::shared_ptr<ActionBase>;
using Animation = AttackAction::AnimationType;

// A is the one who acts, B the other.
const std::vector<std::string> LAND{"f         f           f           f                  f            fB/city",
                                    "f/city    f           f           f                  f            f",
                                    "f+jellyA  f+cloakB    f+giantA    f+transportshipA   f+centipedeA f",
                                    "f+cloakA  f+warriorA  f+warriorB  w+warriorA         f+icearcherA f",
                                    "fA/fruit  fA/farm     f+archerA   w                  i            f",
                                    "fA/city   fA          f           f                  f            f"};
// Places in LAND: x counts columns from the left and y counts rows from the bottom, so ENEMY {2,
// 2} is the third entry of the fourth string, f+warriorB. NOWHERE lies outside the six by six map,
// for actions whose place has no tile.
const Place CITY{0, 0}, FRUIT{0, 1}, FARM{1, 1}, FIELD{1, 0}, ARCHER{2, 1}, WATER{3, 1}, ICE{4, 1}, CLOAK{0, 2}, WARRIOR{1, 2},
    ENEMY{2, 2}, SWIMMER{3, 2}, ICE_ARCHER{4, 2}, HIDDEN{1, 3}, GIANT{2, 3}, CENTIPEDE{4, 3}, NOWHERE{40, -3};

// Brings the shared land and the recorder to the tests. UnitAt is made public at the end because
// the free factories below the struct call it from outside.
struct MapReactionsTest : DrawnGameTest {
    // Draws LAND with the actor's number for A and the other's for B: with actor 2, f+warriorA
    // becomes f+warrior2. Player 1 stays the watching person either way, so the actor decides
    // whether a deed is one's own.
    void OpenLand(uint8_t actor, bool isUnderClouds = false)
    {
        // A copy, since LAND is shared and the letters are replaced in place.
        std::vector<std::string> rows = LAND;
        for (std::string& row : rows) {
            std::ranges::replace(row, 'A', actor == 1 ? '1' : '2');
            std::ranges::replace(row, 'B', actor == 1 ? '2' : '1');
        }
        // Units all start with the same 60 health. Under clouds, player 1 keeps sight of just the
        // tiles it owns, which with actor 2 means the city marked B in the far corner.
        OpenDrawn(rows, [isUnderClouds](TestMatch& match) {
            for (TileData& tile : match.Map.tiles) {
                if (tile.unit) tile.unit->health = 60;
                if (isUnderClouds) tile.SetExplored(1, tile.owner == 1);
            }
        });
        LookAt({2, 2});
        Run(0.1);
    }

    struct Shown {
        std::string
            story; // what begins together, effects by name and then sounds in their order; " > " leads to what begins later
        // Stays -1 when the reaction has not finished within the three seconds that Show waits.
        int milliseconds = -1; // until the reaction was complete
    };

    /// The action alone, without what follows from it.
    Shown Show(const Made& action)
    {
        Shown shown;
        std::vector<std::string> sounds;
        // Declared after sounds, so it is destroyed first: the handler that writes into sounds is
        // tied to this owner.
        const Owner ears;
        const auto hearing =
            AudioManager::OnEffectAsked.Add(ears, [&](SFXTypes sound, Place) { sounds.push_back("~" + EnumText(sound)); });
        // Effects already in use are remembered, so that just new ones enter the story. An effect
        // joins the set once told and is named a single time, even if it stays on screen for many
        // steps.
        std::set<Object*> before = Effects();

        // The rules change first; the reaction then shows a match that is already in its new
        // state.
        action->Execute(Match());
        // Drops follow-up actions that the execution pushed, so neither their effects nor their
        // time enter the record.
        Match().ActionStack.clear();
        int now = 0;
        // Held here until the recording ends, because a reaction can go on for many steps after
        // its Execute returns.
        const std::unique_ptr<ReactionBase> reaction = ReactionManager::GetReaction(action);
        // The first callback notes the clock at completion, so a reaction that finishes inside
        // Execute gives 0. The second turns a completion that gets lost into a test failure.
        reaction->Execute(Completion([&] { shown.milliseconds = now; }, [] { ADD_FAILURE() << "It lost its completion"; }));
        // Each pass collects first, then tests for completion, then advances by ten milliseconds.
        // What appears in the same step as the completion therefore still belongs to the story.
        while (now < 3000) {
            // The set sorts the names and merges equal ones: two puffs in one step read as one
            // Puff.
            std::set<std::string> names;
            for (Object* const effect : Effects())
                if (before.insert(effect).second) names.insert(effect->name);
            sounds.insert(sounds.begin(), names.begin(), names.end());
            // Joins the entries of one step with spaces and sets them off from earlier steps with
            // an arrow. For a blow, ~Club goes into the empty story; a later step finds it filled
            // and adds " > Explosion", then " WorldDamage" and " ~Hit2".
            for (size_t i = 0; i < sounds.size(); ++i) shown.story += (i ? " " : shown.story.empty() ? "" : " > ") + sounds[i];
            sounds.clear();
            if (shown.milliseconds >= 0) break;
            // The clock moves before the run, so a completion during the first step is noted as
            // 10, as for "use up".
            now += 10;
            Run(0.01, 100);
        }
        return shown;
    }

    // Finds the effects on display: pooled objects in use, below the parent of the map renderer's
    // object, whose name is in the list. Other pooled objects are passed over, so an effect with a
    // new name has to be added here before a story can mention it.
    static std::set<Object*> Effects()
    {
        static const std::set<std::string> NAMES{"Puff", "DarkPuff",    "Explosion", "Heal",     "Poison",
                                                 "Halo", "Shine",       "Sparkles",  "Embers",   "Fire",
                                                 "Foam", "WorldDamage", "WorldHeal", "WorldIcon"};
        std::set<Object*> effects;
        // The object is reached by a cast from the pool interface to Component; being a cast to a
        // reference, it throws if a pooled thing is not one.
        for (IPooledObject* const pooled : MapRenderer::Current()->object.Parent()->Below<IPooledObject>())
            if (Object& object = dynamic_cast<Component&>(*pooled).object; pooled->IsUsed && NAMES.contains(object.name))
                effects.insert(&object);
        return effects;
    }
    using DrawnGameTest::UnitAt;
};

// Makes a factory for an action whose constructor takes the actor first. The arguments are copied
// into it and the actor comes later, so DEEDS can be filled before a match is open and one row
// serves both players.
template<class A, class... P> std::function<Made(uint8_t)> Do(P... arguments)
{
    return [=](uint8_t actor) { return std::make_shared<A>(actor, arguments...); };
}

// An attack with fixed numbers; just the places, the animation and the advance vary between deeds.
std::function<Made(uint8_t)> Blow(Place from, Place to, Animation animation, bool advances = false)
{
    return Do<AttackAction>(from, to, 30, advances, animation, uint16_t(150));
}

// The path is given with its goal first and its start last. The unit's id is read when the factory
// is called, so a match must be open by then and a unit must stand at the start.
std::function<Made(uint8_t)> Step(Place from, Place to)
{
    return [=](uint8_t actor) {
        return std::make_shared<MoveAction>(actor, MapReactionsTest::UnitAt(from).id, std::vector{to, from}, true);
    };
}

// Like Do, for actions that name a unit by its id. The id is looked up at the call, because it
// belongs to the match that is open then.
template<class A, class... P> std::function<Made(uint8_t)> DoWithUnit(Place place, P... arguments)
{
    return [=](uint8_t actor) { return std::make_shared<A>(actor, MapReactionsTest::UnitAt(place).id, arguments...); };
}

/// The swimmer boards unseen, and lands again.
Made Landing(uint8_t actor)
{
    // Runs on the open match while the deed is being made, before Show begins, so boarding adds
    // neither effects nor time to the record.
    EmbarkAction(actor, SWIMMER).Execute(*GameManager::GetGameState());
    return std::make_shared<DisembarkAction>(actor, SWIMMER);
}

// One row of the table: how to make the action, and the story and time expected when the person
// does it. The test for another player's deeds uses the same values unless it lists a difference.
struct Deed {
    const char* name;
    std::function<Made(uint8_t)> make;
    const char* story;
    int milliseconds;
    // Time still taken when the person cannot see the deed. Just two rows set it: splash and
    // passive hit hold for 150 milliseconds even unseen.
    int millisecondsUnderClouds = 0;
};

// A name with ~ is a sound, one without is an effect. An empty story with 0 means that the
// reaction completes at once and shows nothing; an empty story can also take time, as "rest" does
// with 200. A blow that advances tells the same story as one that does not, but completes at 100
// instead of 250. The rows with id 999 or NOWHERE check that a reaction still completes when its
// unit or place does not exist.
const Deed DEEDS[] = {
    {"blow", Blow(WARRIOR, ENEMY, Animation::Normal), "~Club > Explosion WorldDamage ~Hit2", 250},
    {"blow with advance", Blow(WARRIOR, ENEMY, Animation::Normal, true), "~Club > Explosion WorldDamage ~Hit2", 100},
    {"arrow", Blow(ARCHER, ENEMY, Animation::Normal), "~Arrow > Explosion WorldDamage ~Hit2", 400},
    {"splash", Blow(ARCHER, ENEMY, Animation::Splash), "DarkPuff Explosion WorldDamage ~Hit2", 150, 150},
    {"passive hit", Blow(GIANT, ENEMY, Animation::Passive), "Explosion WorldDamage ~Hit2", 150, 150},
    {"hit without a picture", Blow(GIANT, ENEMY, Animation::None), "", 0},
    {"boost", Do<BoostAction>(WARRIOR), "Embers Shine ~Sword", 200},
    {"boost others", Do<BoostOthersAction>(WARRIOR), "Shine ~Promote", 0},
    {"bubble", DoWithUnit<BubbleAction>(WARRIOR, true), "~BubbleAppear", 0},
    {"bubble bursts", DoWithUnit<BubbleAction>(WARRIOR, false), "Foam ~BubbleDisappear", 0},
    {"bubble without a unit", Do<BubbleAction>(999u, true), "", 0},
    {"convert", Do<ConvertAction>(WARRIOR, ENEMY), "Puff Sparkles ~Magic", 0},
    {"disband", Do<DisbandUnitAction>(WARRIOR, false), "Puff ~Plop", 0},
    {"build", Do<BuildAction>(ImprovementData::Type::Temple, FIELD, false), "Puff ~Plop", 0},
    {"tear down", Do<DestroyImprovementAction>(FARM), "Explosion ~Kill", 200},
    {"decompose", Do<DecomposeAction>(FARM), "Poison ~Parasite", 100},
    {"use up", Do<DestroyResourceAction>(FRUIT), "", 10},
    {"attract", Do<CreateResourceAction>(ResourceData::Type::Game, FIELD, CreateResourceAction::CreateReason::Attract),
     "Shine ~GrowSmall ~Popup", 100},
    {"break ice", Do<BreakIceAction>(ICE), "Puff ~BreakIce", 50},
    {"break ice around", Do<BreakIceAreaAction>(ICE, uint16_t(1)), "", 0},
    {"change climate", Do<ClimateChangeAction>(FIELD, 3), "~Transform", 50},
    {"walk", Step(ARCHER, {2, 0}), "~MoveGrass", 300},
    {"stomp", Step(GIANT, {2, 4}), "Puff ~Stomp ~MoveGrass", 300},
    {"explore", Do<ExploreAction>(FIELD), "Puff ~Explore", 0},
    {"board", Do<EmbarkAction>(SWIMMER), "", 0},
    {"land", &Landing, "Puff ~Plop", 0},
    {"hide", Do<HideAction>(CLOAK), "Puff Sparkles ~Explore", 200},
    {"kill", Do<KillUnitAction>(ENEMY), "Puff ~Kill", 400},
    {"explode", Do<ExplodeUnitAction>(WARRIOR), "~Grow > Embers Puff ~Explode", 600},
    {"eat", DoWithUnit<EatAction>(CENTIPEDE), "Puff ~Spawn", 100},
    {"wider borders", Do<ExpandCityAction>(CITY), "", 0},
    {"level up", Do<ImprovementLevelUpAction>(FARM), "Puff ~Plop", 300},
    {"level down", Do<ImprovementLevelDownAction>(FARM, uint16_t(0)), "Puff", 0},
    {"a star", Do<IncreaseCurrencyAction>(CITY, 40), "WorldIcon", 40},
    {"points from nowhere", Do<IncreaseScoreAction>(50, Place::NULL_COORDINATES, 0), "", 0},
    {"a person", Do<IncreasePopulationAction>(FRUIT, CITY), "WorldIcon > Sparkles ~GrowSmall", 330},
    {"freeze around", Do<FreezeAreaAction>(ICE_ARCHER, uint16_t(1), false, false), "Shine", 0},
    {"freeze water", Do<FreezeTileAction>(WATER), "~Freeze", 50},
    {"frost without a blow", Do<FreezeUnitAction>(Place::NULL_COORDINATES, ENEMY, 0), "~Freeze", 0},
    {"frost by an arrow", Do<FreezeUnitAction>(ICE_ARCHER, ENEMY, 10), "~Ice > Explosion Puff Sparkles WorldDamage ~Hit1 ~Freeze",
     300},
    {"flood", Do<FloodTileAction>(FIELD), "Foam Sparkles ~Flood", 50},
    {"heal", Do<HealAction>(WARRIOR, uint16_t(20)), "Heal WorldHeal ~Heal", 200},
    {"heal others", Do<HealOthersAction>(WARRIOR), "Shine ~Magic", 0},
    {"train", Do<TrainAction>(UnitData::Type::Warrior, CITY, 0), "Puff ~Spawn", 200},
    {"train where one stands", Do<TrainAction>(UnitData::Type::Warrior, WARRIOR, 0), "", 0},
    {"upgrade", Do<UpgradeAction>(UnitData::Type::Scoutship, Place{3, 3}, 0), "Puff ~Promote", 200},
    {"promote", Do<PromoteAction>(WARRIOR), "Halo Sparkles ~Promote", 0},
    {"poison", Do<PoisonUnitAction>(ARCHER, ENEMY), "Poison ~Parasite", 100},
    {"rest", Do<RecoverAction>(WARRIOR), "", 200},
    {"find", Do<RevealAction>(HIDDEN, WARRIOR, true), "Puff Sparkles ~Popup ~Explore", 300},
    {"show a capital", Do<RevealCapitalAction>(ENEMY), "Sparkles", 400},
    {"explorer", Do<ScoutMoveAction>(900u, 1u, 7u, FIELD, std::vector<Place>()), "~MoveGrass", 300},
    {"road", Do<BuildRoadAction>(FIELD), "", 0},
    {"blow off the map", Blow(NOWHERE, NOWHERE, Animation::Splash), "", 0},
    {"move of nobody", Do<MoveAction>(999u, std::vector{FIELD, NOWHERE}, true), "", 0},
};

TEST_F(MapReactionsTest, OnesOwnDeedsAreSeenAndHeardInTheirOrder)
{
    for (const Deed& deed : DEEDS) {
        // A fresh land for each deed, since the one before has changed the match.
        OpenLand(1);
        const Shown shown = Show(deed.make(1));
        EXPECT_EQ(shown.story, deed.story) << deed.name;
        // An expected 0 must be met exactly, which means completion inside Execute. Other times
        // may be off by 25, so 250 passes from 230 to 270 on the ten millisecond clock.
        EXPECT_NEAR(shown.milliseconds, deed.milliseconds, deed.milliseconds ? 25 : 0) << deed.name;
    }
}

// Player 2 acts while the person watches. Spawning gets the sound SpawnEnemy, stars, new people
// and explorers are not shown, and a unit trained on an occupied place appears with a puff, where
// one's own shows nothing.
TEST_F(MapReactionsTest, AnothersDeedsInSightLookTheSameButForThese)
{
    const std::map<std::string, Shown> differences{
        {"attract", {"", 100}},
        {"explore", {"", 0}},
        {"eat", {"Puff ~SpawnEnemy", 100}},
        {"a star", {"", 0}},
        {"a person", {"", 0}},
        {"train", {"Puff ~SpawnEnemy", 200}},
        {"train where one stands", {"Puff ~SpawnEnemy", 200}},
        {"upgrade", {"Puff ~SpawnEnemy", 200}},
        {"show a capital", {"", 0}},
        {"explorer", {"", 0}},
    };
    for (const Deed& deed : DEEDS) {
        OpenLand(2);
        const Shown shown = Show(deed.make(2));
        // A deed without an entry must match its row in DEEDS. An entry replaces both story and
        // time, as for "attract", which loses its story but keeps its 100 milliseconds.
        const Shown right = differences.contains(deed.name) ? differences.at(deed.name) : Shown{deed.story, deed.milliseconds};
        EXPECT_EQ(shown.story, right.story) << deed.name;
        EXPECT_NEAR(shown.milliseconds, right.milliseconds, right.milliseconds ? 25 : 0) << deed.name;
    }
}

// In a recap the person's own deeds are something to watch: the camera wants to follow, no unit
// gets selected, and the one trained on an occupied place is shown to appear. Outside a recap the
// three checks go the other way.
TEST_F(MapReactionsTest, ARecapFollowsOnesOwnDeedsAndSelectsNobody)
{
    for (const bool isRecap : {false, true}) {
        OpenLand(1);
        // With this flag cleared the warrior still has its move, so outside a recap the
        // reselection has somebody to select.
        UnitAt(WARRIOR).moved = false;
        if (isRecap) Pump().StartRecap();
        // These reactions are created but not executed; they are just asked whether they want the
        // camera.
        for (const Made& action : {Blow(WARRIOR, ENEMY, Animation::Normal)(1), Do<IncreasePopulationAction>(FRUIT, CITY)(1)})
            EXPECT_EQ(ReactionManager::GetReaction(action)->ShouldFocusCamera(), isRecap) << action->ToString();
        Show(DoWithUnit<ReselectAction>(WARRIOR)(1));
        EXPECT_EQ(ClientInteraction::Current()->SelectedUnit(), isRecap ? nullptr : View(WARRIOR).GetUnit());
        EXPECT_EQ(Show(Do<TrainAction>(UnitData::Type::Warrior, WARRIOR, 0)(1)).story, isRecap ? "Puff ~Spawn" : "");
    }
}

// Player 2 acts where the person has not explored. The story must be empty for every deed, while
// the time comes from its row: exactly 0 where none is set, and 150 give or take 15 for splash and
// passive hit.
TEST_F(MapReactionsTest, UnderTheCloudsNothingIsShownAndNoTimePasses)
{
    for (const Deed& deed : DEEDS) {
        OpenLand(2, true);
        const Shown shown = Show(deed.make(2));
        EXPECT_EQ(shown.story, "") << deed.name;
        EXPECT_NEAR(shown.milliseconds, deed.millisecondsUnderClouds, deed.millisecondsUnderClouds ? 15 : 0) << deed.name;
    }
}

// The converter stands under a cloud and its victim in sight. The effects must show all the same,
// and the victim's view must end up visible and owned by player 2.
TEST_F(MapReactionsTest, WhoIsConvertedFromUnderTheCloudsStandsThereInNewColours)
{
    OpenDrawn({"f1/city  f+warrior1  f+mindbender2  f2/city"}, [](TestMatch& match) { match.Tile(2, 0).SetExplored(1, false); });
    EXPECT_EQ(Show(std::make_shared<ConvertAction>(2, Place{2, 0}, Place{1, 0})).story, "Puff Sparkles ~Magic");
    ASSERT_TRUE(View({1, 0}).GetUnit());
    EXPECT_TRUE(View({1, 0}).GetUnit()->GetVisible());
    EXPECT_EQ(View({1, 0}).GetUnit()->Owner()->Id, 2);
}

// A warrior of player 2 steps from a tile in sight into the city of player 3. With the city
// explored, the step is heard and fire follows; with the city under a cloud, even the step stays
// silent.
TEST_F(MapReactionsTest, OnlyACityInSightIsSeenToBurn)
{
    for (const bool isSeen : {false, true}) {
        OpenDrawn({"f1/city  f3/city  f+warrior2  f2/city"}, [&](TestMatch& match) { match.Tile(1, 0).SetExplored(1, isSeen); });
        EXPECT_EQ(Show(Step({2, 0}, {1, 0})(2)).story, isSeen ? "~MoveGrass > Fire" : "");
    }
}

// With two turns left, player 2 in the person's city brings a notice; with one left it does not,
// while the person's own entry into a city still does. In the final turn that one is silent too.
TEST_F(MapReactionsTest, WhoStandsInACityIsToldOfOnlyWhileTheyMoveAgain)
{
    const auto countNotices = [&](uint8_t mover, int32_t turnsLeft) {
        OpenDrawn({"f1/city  f+warrior2  f+warrior1  f2/city"}, [&](TestMatch& match) {
            // The limit is counted from the match's own turn: at turn 5 with 2 turns left it
            // becomes 7. For 0 the state is set to the final turn as well.
            match.Settings.rules.TurnLimit = static_cast<int32_t>(match.CurrentTurn) + turnsLeft;
            if (turnsLeft == 0) match.CurrentState = GameState::State::FinalTurn;
        });
        Show(mover == 1 ? Step({2, 0}, {3, 0})(1) : Step({1, 0}, {0, 0})(2));
        return NotificationManager::instance->Notifications().size();
    };
    EXPECT_EQ(countNotices(2, 2), 1);
    EXPECT_EQ(countNotices(2, 1), 0);
    EXPECT_EQ(countNotices(1, 1), 1) << "the last turn is the person's";
    EXPECT_EQ(countNotices(1, 0), 0);
}

// An enemy standing in the town hides its income. The enemy can go by a step, by being disbanded
// or by exploding, and the reaction to each has to bring the income back.
TEST_F(MapReactionsTest, ATownShowsItsIncomeAgainHoweverTheStrangerGoes)
{
    for (const auto& go : {Step({0, 0}, {1, 0}), Do<DisbandUnitAction>(Place{0, 0}, false), Do<ExplodeUnitAction>(Place{0, 0})}) {
        OpenDrawn({"f1/city+warrior2  f  f2/city"});
        // The reference is taken before the action and read after it, so the check is on the same
        // display object and not on one looked up anew.
        const Object& income = *View({0, 0}).object.Below<CityStatusNameContainer>().at(0)->workContainer;
        EXPECT_FALSE(income.IsActive());
        // Made after the map is opened, because Step reads the unit's id from the open match.
        const Made action = go(2);
        Show(action);
        EXPECT_TRUE(income.IsActive()) << action->ToString();
    }
}

// No road is drawn on this map: the sign has to come and go with the reactions to the two actions
// alone.
TEST_F(MapReactionsTest, ATownShowsWhetherARoadLeadsHome)
{
    OpenDrawn({"f1/city  f  f1/city  f2/city"});
    const auto hasSign = [] {
        // A picture may have no sprite, so that is tested before the name is read.
        return std::ranges::any_of(View({2, 0}).object.Below<Picture>(), [](const Picture* picture) {
            return picture->sprite && picture->sprite->name == "actionIcons_Road";
        });
    };
    EXPECT_FALSE(hasSign());
    Show(std::make_shared<ConnectCityAction>(1, Place{2, 0}));
    EXPECT_TRUE(hasSign());
    Show(std::make_shared<DisconnectCityAction>(1, Place{2, 0}));
    EXPECT_FALSE(hasSign());
}

// The landing happens on one tile and the count is shown on another, so the reaction has to draw
// the home town anew, not just the place of the unit.
TEST_F(MapReactionsTest, ATownCountsWhoHasLanded)
{
    OpenDrawn({"f1/city  w+warrior1  f2/city"}, [](TestMatch& match) { match.Tile(1, 0).unit->home = {0, 0}; });
    const auto countDots = [] {
        return std::ranges::count_if(View({0, 0}).object.Below<Picture>(), [](const Picture* picture) {
            return picture->sprite && picture->sprite->name == "cityProgressDots";
        });
    };
    // Straight through the rules, so the unit is aboard without a reaction having drawn anything.
    EmbarkAction(1, {1, 0}).Execute(Match());
    MapDataExtensions::GetTile(Match().Map, {1, 0})->unit->home = Place::NULL_COORDINATES; // as when the town was taken meanwhile
    // Drawn by hand once the home is cleared, to start from no dots; the dot found at the end must
    // then come from the landing.
    View({0, 0}).RenderImprovement();
    EXPECT_EQ(countDots(), 0);
    Show(std::make_shared<DisembarkAction>(1, Place{1, 0}));
    EXPECT_EQ(countDots(), 1);
}

// The person is neither of the two players. Peace between 2 and 3 joins their roads across the
// border between {2, 0} and {3, 0}, so more road sprites are on at {2, 0}; breaking it must bring
// back the first count exactly.
TEST_F(MapReactionsTest, TheRoadsOfTwoOthersJoinWithTheirPeaceAndPartWithIt)
{
    OpenDrawn({"f1/city  f2/city  f2  f3  f3/city"}, [](TestMatch& match) {
        for (const int x : {1, 2, 3, 4}) match.Tile(x, 0).hasRoad = true;
    });
    const auto countRoads = [] {
        return std::ranges::count_if(View({2, 0}).transport->GetSpriteRenderers(), &QuennoriaSpriteRenderer::IsOn);
    };
    // Measured rather than written as a number, so the test rests on the change and not on how
    // many sprites a road uses.
    const auto apart = countRoads();
    Show(std::make_shared<PeaceRequestResponseAction>(2, 3, true));
    EXPECT_GT(countRoads(), apart);
    Show(std::make_shared<BreakPeaceAction>(2, 3));
    EXPECT_EQ(countRoads(), apart);
}

// Income from a hidden place must still reach the wallet: no WorldIcon appears, but the currency
// goes up by one.
TEST_F(MapReactionsTest, StarsFromUnderACloudAreCountedAndDoNotFly)
{
    OpenDrawn({"f1/city  f  f2/city"}, [](TestMatch& match) { match.Tile(2, 0).SetExplored(1, false); });
    const int32_t before = ResourceManager::GetWallet(1).currency;
    EXPECT_EQ(Show(Do<IncreaseCurrencyAction>(Place{2, 0}, 40)(1)).story, "");
    EXPECT_EQ(ResourceManager::GetWallet(1).currency, before + 1);
}

// The training is not seen, yet it must leave behind a unit that the next step can show. Both
// actions run on the same match, and after the second the warrior must be seen on {1, 0} with a
// visible view.
TEST_F(MapReactionsTest, WhoWasTrainedUnderTheCloudsWalksOutOfThem)
{
    OpenDrawn({"f1/city  f  f2/city"}, [](TestMatch& match) { match.Tile(2, 0).SetExplored(1, false); });
    Show(std::make_shared<TrainAction>(2, UnitData::Type::Warrior, Place{2, 0}, 0));
    EXPECT_EQ(Show(Step({2, 0}, {1, 0})(2)).story, "~MoveGrass");
    EXPECT_TRUE(ReactionUtils::SeenUnit({1, 0}) && View({1, 0}).GetUnit()->GetVisible());
}

// The Jelly arrives on the hidden tile {2, 0}, but one of its arms lies on the seen neighbour {1,
// 0}. The reaction therefore has to bring tiles around the unit up to date even when the unit's
// own place is not shown.
TEST_F(MapReactionsTest, TheArmsOfABeastThatIsBornUnderTheCloudsReachOutOfThem)
{
    OpenDrawn({"f1/city  f  f2/city"}, [](TestMatch& match) { match.Tile(2, 0).SetExplored(1, false); });
    const auto countArms = [] { return std::ranges::count_if(View({1, 0}).Tentacles().object.Children(), &Object::IsActive); };
    EXPECT_EQ(countArms(), 0);
    Show(std::make_shared<TrainAction>(2, UnitData::Type::Jelly, Place{2, 0}, 0));
    EXPECT_EQ(countArms(), 1);
}

// Neither action touches the invisible unit itself. The reactions to making and breaking peace
// have to refresh units that already stand on the map, or the cloak would stay as it was drawn
// before.
TEST_F(MapReactionsTest, WhoHidesIsSeenWhileThereIsPeace)
{
    OpenDrawn({"f1/city  f+cloak2  f2/city"}, [](TestMatch& match) { match.Tile(1, 0).unit->AddEffect(UnitEffect::Invisible); });
    // A tile without a unit view counts as not seen, so a hidden unit may either have no view or
    // an invisible one.
    const auto isSeen = [] { return View({1, 0}).GetUnit() && View({1, 0}).GetUnit()->GetVisible(); };
    EXPECT_FALSE(isSeen());
    Show(std::make_shared<PeaceRequestResponseAction>(1, 2, true));
    EXPECT_TRUE(isSeen());
    Show(std::make_shared<BreakPeaceAction>(1, 2));
    EXPECT_FALSE(isSeen());
}

// The person is told of a village they reach, and warned when an enemy enters their own town.
// Player 2 entering a village or the city of player 3 brings no card.
TEST_F(MapReactionsTest, WhoEntersATownIsToldOrItsOwnerIsWarned)
{
    // The first string is the upper row, y 1. The warrior of player 2 starts at {1, 1} between the
    // cities of players 1 and 3, with the village below it at {1, 0}.
    const std::vector<std::string> rows{"f1/city  f+warrior2  f3/city", "f+warrior1  f/city  f2/city"};
    const std::tuple<uint8_t, Place, Place, std::vector<std::string>> visits[] = {
        {1, {0, 0}, {1, 0}, {"At the gates: Village"}},
        {2, {1, 1}, {0, 1}, {" is in danger!"}},
        {2, {1, 1}, {1, 0}, {}},
        {2, {1, 1}, {2, 1}, {}},
    };
    for (const auto& [actor, from, to, titles] : visits) {
        OpenDrawn(rows);
        Show(Step(from, to)(actor));
        const auto& cards = NotificationManager::instance->Notifications();
        // The number of cards is asserted as well, so an unexpected card fails the visits that
        // list no title.
        ASSERT_EQ(cards.size(), titles.size()) << to.ToString();
        // The texts of all cards are joined, hidden labels included, so a title is found whichever
        // label holds it and whatever stands before it.
        std::string texts;
        for (const auto& card : cards)
            for (const Label* const label : card->object.Below<Label>(Hidden::Include)) texts += label->text;
        for (const std::string& title : titles) EXPECT_THAT(texts, testing::HasSubstr(title));
    }
}

// The attack goes in as a command, so the blow and the advance follow each other through the pump
// as in play. Once the killer has come within 0.01 of the victim's place, it must stay closer than
// 0.15 in all later steps.
TEST_F(MapReactionsTest, AKillerNeverFlicksBackBeforeItAdvances)
{
    // One health is there to make the blow deadly, so that the killer advances; its moved and
    // attacked flags are cleared so that it may attack.
    OpenDrawn({"f1/city  f+warrior1  f+warrior2  f+warrior2  f2/city"}, [](TestMatch& match) {
        match.Tile(2, 0).unit->health = 1;
        match.Tile(1, 0).unit->moved = match.Tile(1, 0).unit->attacked = false;
    });
    // Taken before the attack, so the end of the test can tell that the same view, and not a new
    // one, stands on the victim's tile.
    const Ref<Unit> killer = View({1, 0}).GetUnit();
    Session().SendCommand(std::make_shared<AttackCommand>(1, UnitAt({1, 0}), Place{2, 0}));
    bool hasArrived = false;
    // The condition doubles as a check in each step. The distance is tested before the arrival is
    // noted, so the step of arrival itself is not yet held to the limit.
    RunUntil([&] {
        const float way = (killer->object.position - MapExtensions::ToPosition({2, 0})).Length();
        EXPECT_TRUE(!hasArrived || way < 0.15f);
        hasArrived |= way < 0.01f;
        PopupManager::RemoveAllPopups(); // a first victory is told
        return !Pump().IsProcessing();
    });
    EXPECT_TRUE(hasArrived);
    EXPECT_EQ(View({2, 0}).GetUnit(), killer.Get());
}

// Uses the pump and not Show, since the camera's travel is part of what is tested. A deed under a
// cloud and one by the person leave the camera at home; one by player 2 in sight moves it before
// the deed is shown.
TEST_F(MapReactionsTest, TheCameraFollowsOthersAsFarAsOneMaySeeAndADeedSurvivesItsMove)
{
    // The last string is y 0 and the first is y 23, so the two warriors stand at {21, 23}, which
    // gets a cloud, and {22, 23}, far from the person's city at {0, 0}.
    std::vector<std::string> rows(24, "f f f f f f f f f f f f f f f f f f f f f f f f");
    rows.back() = "f1/city f f f f f f f f f f f f f f f f f f f f f f f";
    rows.front() = "f f f f f f f f f f f f f f f f f f f f f f+warrior2 f+warrior2 f2/city";
    OpenDrawn(rows, [](TestMatch& match) { match.Tile(21, 23).SetExplored(1, false); });
    CameraController& camera = *CameraController::Instance();
    const Vec2 home = camera.object.position;
    for (const auto& [actor, place] : {std::pair<uint8_t, Place>{2, {21, 23}}, {1, {22, 23}}}) {
        Begin<BoostAction>(actor, place);
        Idle();
        EXPECT_EQ(camera.object.position, home) << "a cloud, or one's own deed";
    }

    Begin<DisbandUnitAction>(uint8_t(2), Place{22, 23}, false);
    Run(0.15);
    EXPECT_NE(camera.object.position, home);
    EXPECT_TRUE(View({22, 23}).GetUnit()) << "the camera comes first";
    // Takes the camera back while the deed is still waiting for it. The unit must be gone 0.05
    // seconds later, so the wait may not depend on the camera reaching the deed's place.
    camera.CenterOnPosition(home, 0);
    Run(0.05);
    EXPECT_FALSE(View({22, 23}).GetUnit());
}

// The single column leaves the explorer one way: from the city at y 0 over the water at y 1 to the
// mountain at y 2. So it has to look like a Transportship first and like a Scout after that.
TEST_F(MapReactionsTest, AnExplorerChangesIntoABoatAndLeavesNoViewBehind)
{
    // The techs are given to the person for this route over water and mountain.
    OpenDrawn({"f2/city", "m", "w", "f1/city"}, [](TestMatch& match) {
        match.Player(1).availableTech = {TechData::Type::Basic, TechData::Type::Climbing, TechData::Type::Fishing,
                                         TechData::Type::Sailing};
    });
    std::vector<UnitData::Type> looks;
    Begin<ScoutMoveAction>(uint8_t(1), 900u, 2u, 7u, Place{0, 0}, std::vector<Place>{{0, 0}});
    // A look is noted just when it differs from the last one, so many steps as a boat give one
    // entry. While unit 900 has no view the lookup gives null and the step is skipped.
    RunUntil([&] {
        const Unit* const view = MapRenderer::Current()->GetUnitInstance(900);
        if (view && (looks.empty() || looks.back() != view->State()->type)) looks.push_back(view->State()->type);
        InputEvents::OnSelectNextUnit.Raise(1); // it stands on no tile, and takes no orders
        return !Pump().IsProcessing();
    });
    EXPECT_THAT(looks, testing::ElementsAre(UnitData::Type::Transportship, UnitData::Type::Scout));
    // The drawn map has no units of its own, so a view left in the renderer could just be the
    // explorer's.
    EXPECT_THAT(MapRenderer::Current()->RenderedUnits(), testing::IsEmpty());
}

} // namespace map_reactions_test
