/*
 * Plays through what two players can do to each other: ask for peace and answer, break it, open
 * and close an embassy, and meet. Each test draws a small map as text, sets the fields it needs on
 * the match and then runs commands through an ActionManager or actions directly. Actions that
 * follow from these are looked up on the ActionStack, where they wait unexecuted. Where the
 * outcome depends on the version, a table names the versions on both sides of a change.
 */
#include "logic/diplomacy/BreakPeaceAction.h"
#include "logic/diplomacy/DestroyEmbassyAction.h"
#include "logic/diplomacy/EstablishEmbassyAction.h"
#include "logic/diplomacy/MeetAction.h"
#include "logic/diplomacy/PeaceRequestResponseCommand.h"
#include "logic/diplomacy/PeaceTreatyCommand.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/diplomacy/ReceiveDiplomacyMessageAction.h"
#include "logic/engine/ActionManager.h"
#include "logic/rules/unit/DisbandUnitAction.h"
#include "tests/support/ActionTexts.h"
#include "tests/support/TestMatch.h"

namespace diplomacy_test {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

// Each player keeps a relation of their own towards the other, so (1, 2) and (2, 1) can differ.
// The reference leads into the match, and writing to it changes the state.
DiplomacyRelation& Between(TestMatch& match, uint8_t player, uint8_t other)
{
    return PlayerDiplomacyExtensions::GetRelation(match.Player(player), other);
}

TEST(Diplomacy, BringsPeaceToThoseWhoBothWantIt)
{
    for (const bool isAccepted : {true, false}) {
        TestMatch match({"f1/city f2/city"});
        match.Player(1).availableTech.push_back(TechData::Type::Diplomacy);
        match.Player(1).knownPlayers = {2};
        ActionManager manager(match);
        std::string error;
        ASSERT_TRUE(manager.ExecuteCommand(std::make_shared<PeaceTreatyCommand>(1, 2, WorldCoordinates(1, 0)), error)) << error;
        ASSERT_EQ(match.Player(2).messages.size(), 1u);

        // The index counts from 0, so 1 makes player 2 the current one, who is to read the message
        // and answer it.
        match.CurrentPlayerIndex = 1;
        ReceiveDiplomacyMessageAction message(2, 1, DiplomacyMessageType::PeaceRequest);
        ASSERT_TRUE(message.IsValid(match));
        message.Execute(match);
        EXPECT_FALSE(message.IsValid(match)) << "it is read once";
        // Running it again must not ask a second time: the count of triggers below stays at 1.
        message.Execute(match);
        EXPECT_EQ(match.pendingCommandTriggers.size(), 1u);

        ASSERT_TRUE(manager.ExecuteCommand(std::make_shared<PeaceRequestResponseCommand>(2, 1, isAccepted), error)) << error;
        EXPECT_THAT(match.pendingCommandTriggers, IsEmpty());
        // The answer has to reach both relations, whichever way it goes.
        for (const auto& [player, other] : {std::pair{1, 2}, {2, 1}})
            EXPECT_EQ(Between(match, player, other).State,
                      isAccepted ? DiplomacyRelationState::Peace : DiplomacyRelationState::Neutral);
    }
    TestMatch match({"f1 f2"});
    // SendMessage stores the message whatever its type; the type matters when the message is read,
    // and there one that is not known throws. The message is stored first so that there is one to
    // read.
    PlayerDiplomacyExtensions::SendMessage(match.Player(1), static_cast<DiplomacyMessageType>(9), 2);
    EXPECT_THROW(ReceiveDiplomacyMessageAction(1, 2, static_cast<DiplomacyMessageType>(9)).Execute(match), DerevuvoException);
}

TEST(Diplomacy, SendsHomeWhoBreaksThePeace)
{
    using enum DiplomacyRelationState;
    struct Case {
        int32_t version;
        DiplomacyRelationState own, other;
        bool getPaid, isAttack;
    };
    // 79 and 80 differ in the states and in what is remembered, 110 and 111 in whether the unit
    // sent away is paid for.
    for (const Case& c : {Case{79, War, Neutral, true, true},
                          {80, BrokenPeace, BrokenPeace, true, false},
                          {110, BrokenPeace, BrokenPeace, true, false},
                          {111, BrokenPeace, BrokenPeace, false, false}}) {
        // From left to right: a warrior of player 1 at home, one on free land, one on the land of
        // player 2, and a warrior of player 2.
        TestMatch match({"f1+warrior f+warrior1 f2+warrior1 f2+warrior"}, c.version);
        match.CurrentTurn = 12;
        Between(match, 1, 2).State = Between(match, 2, 1).State = Peace;
        BreakPeaceAction(1, 2).Execute(match);
        EXPECT_EQ(Between(match, 1, 2).State, c.own) << c.version;
        EXPECT_EQ(Between(match, 2, 1).State, c.other) << c.version;
        // Up to 79 the breaker notes an attack; from 80 on the other side notes the broken peace
        // instead. Turn 12 tells a fresh note from an untouched field.
        EXPECT_EQ(Between(match, 1, 2).LastAttackTurn == 12, c.isAttack) << c.version;
        EXPECT_EQ(Between(match, 2, 1).LastPeaceBrokenTurn == 12, !c.isAttack) << c.version;
        std::string tired;
        // Those of player 1 outside the foreign land lose their turn. The third unit still stands
        // there because its DisbandUnitAction has not run yet.
        for (const TileData& tile : match.Map.tiles) tired += tile.unit->moved && tile.unit->attacked ? "z" : ".";
        EXPECT_EQ(tired, "zz..") << c.version;
        const auto& disband = dynamic_cast<DisbandUnitAction&>(*match.ActionStack.back());
        EXPECT_EQ(disband.Coordinates, WorldCoordinates(2, 0)) << c.version;
        EXPECT_EQ(disband.GetPaid, c.getPaid) << c.version;
    }
}

TEST(Diplomacy, OpensAndClosesEmbassies)
{
    TestMatch match({"f f f f", "f1 f2/city f f"});
    match.CurrentTurn = 7;
    // With 5 for a price of 6 the currency ends at 0 and not at -1.
    match.Player(1).currency = 5; // an embassy costs 6
    // Both tiles are hidden, but only (2,0) is near enough to the city to be explored.
    for (const int32_t x : {2, 3}) match.Tile(x, 0).SetExplored(1, false);
    EstablishEmbassyAction(1, 2).Execute(match);
    EXPECT_EQ(match.Player(1).currency, 0);
    EXPECT_EQ(Between(match, 2, 1).EmbassyLevel, 1);
    EXPECT_EQ(Between(match, 2, 1).EmbassyBuildTurn, 7);
    EXPECT_THAT(ActionTexts(match), ElementsAre("ExploreAction (PlayerId: 1, Coordinates: (2,0))"));

    DestroyEmbassyAction close(1, 2);
    EXPECT_FALSE(DestroyEmbassyAction(2, 1).IsValid(match)) << "the other one has none";
    ASSERT_TRUE(close.IsValid(match));
    close.Execute(match);
    EXPECT_FALSE(close.IsValid(match));
    // Closing leaves the turn of building in place.
    EXPECT_EQ(Between(match, 2, 1).EmbassyBuildTurn, 7);
}

TEST(Diplomacy, PaysForNewAcquaintances)
{
    struct Case {
        int32_t version;
        uint32_t score;
        int32_t reward;
    };
    // A score of 0 pays nothing in version 82 and 1 from 83 on. From 83 the pay stops growing:
    // 4500 and 99999 both bring 11.
    for (const Case& c :
         {Case{82, 0, 0}, {82, 1, 3}, {82, 4500, 12}, {83, 0, 1}, {83, 1, 3}, {83, 1000, 3}, {83, 4500, 11}, {111, 99999, 11}}) {
        TestMatch match({"f1/city f2/city"}, c.version);
        match.CurrentTurn = 3;
        match.Player(2).score = c.score;
        MeetAction meeting(1, 2, {1, 0});
        ASSERT_TRUE(meeting.IsValid(match));
        meeting.Execute(match);
        EXPECT_FALSE(meeting.IsValid(match));
        EXPECT_THAT(match.Player(1).knownPlayers, ElementsAre(2));
        EXPECT_THAT(match.Player(2).knownPlayers, IsEmpty()) << "the other one has yet to see them";
        EXPECT_EQ(Between(match, 1, 2).FirstMeet, 3);
        EXPECT_EQ(match.Player(2).aggressions.At(uint8_t(1)), -1000);
        const auto& pay = *match.ActionStack.back();
        // The closing brace belongs to the search, or an amount of 1 would also be found in 11.
        EXPECT_THAT(Print(pay.GetDescription(), &pay), ::testing::HasSubstr(Format("Amount={0}}}", c.reward)))
            << c.score << " in version " << c.version;
    }
}

} // namespace diplomacy_test
