// Who is told what: the one who acts, the one it is done to, a third player and a spectator.

#include "client/session/Clients.h"
#include "client/session/reactions/ReactionManager.h"
#include "client/session/reactions/story/ResignReaction.h"
#include "client/session/reactions/story/Story.h"
#include "logic/engine/ActionBase.h"
#include "logic/model/bytes/Serialization.h"
#include "tests/client/session/story/StoryTest.h"
#include "tests/support/RecordingAdapter.h"
#include "tools/match/prepared/Rehearsal.h"

namespace telling_test {

// One row of a table: what happens, between whom, and what player 1 must be told. A null key means
// that no popup, or no notice, may appear.
struct Case {
    const char* what;
    uint8_t actor, other; // the person is 1
    const char* popup;    // the keys of their texts
    const char* notice;
    double seconds; // until the popup shows, or else it is complete; the camera may add its way
};

/// An online match of three who know each other, in which everything is explored.
struct TellingTest : StoryTest {
    TellingTest()
    {
        Manager();
        GameState match = PreparedMatch::Make({"42", "--players", "3", "--people", "3", "--mode", "domination"}).current;
        match.Settings.gameType = GameType::Multiplayer;
        match.Settings.rules.AllowTechSharing = true;
        match.GetPlayer(1).AccountId = Guid();
        match.GetPlayer(1).knownPlayers = {2, 3};
        for (TileData& tile : match.Map.tiles)
            for (const uint8_t id : {1, 2, 3}) tile.SetExplored(id, true);
        Manager().SetRemoteClient(std::make_shared<RemoteClient>(server));
        // The session gets a serialized copy, so all changes to the prepared match have to be made
        // above. Later changes go through Match().
        Session().CreateSession(SerializationHelpers::ToByteArray(match, match.Version), Guid());
        Manager().LoadLevel();
        RunUntil([this] { return Manager().IsLevelLoaded(); });
        // Gives the opening messages time to appear, so that they are answered here and not taken
        // for those of the first case.
        Run(2);
        AnswerAll();
    }
    ~TellingTest() override { Stage::Clear(); } // before the server

    // Plays the rows one after another and resets nothing between them, so their order can matter.
    // A row without a popup has to complete by itself; one with a popup has to wait until it is
    // closed.
    void Expect(std::initializer_list<Case> cases)
    {
        for (const Case& each : cases) {
            SCOPED_TRACE(Format("{0} by {1} to {2}", each.what, each.actor, each.other));
            // Notices of the row before must be gone, or they would be counted for this one.
            RunUntil([] { return Notices().empty(); });
            // Shared with the completion, because a failed ASSERT leaves this function while the
            // reaction may still be running.
            const auto isComplete = std::make_shared<bool>(false);
            Rehearsal::Play(each.what, each.actor, each.other, Completion([isComplete] { *isComplete = true; }));
            // RunUntil counts frames, so 90 of them are 1.5 seconds. The count stops at the popup
            // or at completion, whichever comes first.
            const double seconds = RunUntil([&] { return *isComplete || Popup(); }, 600) / 60.0;
            // A row of 0.6 seconds passes from 0.58 to 1.0. The lower margin is a little more than
            // one frame; the upper one leaves room for the camera.
            EXPECT_GE(seconds, each.seconds - 0.02);
            EXPECT_LE(seconds, each.seconds + 0.4);

            ASSERT_EQ(Notices().size(), each.notice ? 1 : 0);
            if (each.notice) ExpectText(Notices()[0]->header->text, Notices()[0]->description->text, each.notice);
            ASSERT_EQ(Popup() != nullptr, each.popup != nullptr);
            if (!each.popup) continue;
            ExpectText(Popup()->Header(), Popup()->Description(), each.popup);
            // Half a second later the story must still be held up by the open popup.
            Run(0.5);
            EXPECT_FALSE(*isComplete);
            CloseInAnyWay();
            RunUntil([&] { return *isComplete; }, 300);
        }
    }

    static void ExpectText(const std::string& header, const std::string& text, const std::string& key)
    {
        EXPECT_TRUE(Reads(text, key)) << text;
        // A brace left in header or text would be a placeholder that nobody has filled.
        EXPECT_EQ((header + text).find('{'), std::string::npos) << header << ": " << text;
    }

    // Closes popups in turn by Escape, by hiding and by the button, so that each way has to
    // complete the story. With closed at 0 the first gives 1 and is Escape, the second gives 2 and
    // is hidden, the third gives 0 and is answered. Unskippable popups get the button and do not
    // advance the count.
    void CloseInAnyWay()
    {
        if (Story::IsSpectating()) return; // it presses its own button
        const int way = Popup()->IsUnskippable ? 0 : ++closed % 3;
        way == 0 ? Answer() : way == 1 ? Escape() : PopupManager::HideCurrentPopup();
    }

    RecordingAdapter server{"http://localhost"};
    int closed = 0;
};

// The person is player 1 in every row, so swapping actor and other shows the same event from the
// other side. TakeCapital from 1 to 2 gives a notice to the conqueror; from 2 to 1 it gives a
// popup to the one who lost the city.
TEST_F(TellingTest, WhoActsAndWhoSuffersAreToldEachTheirOwn)
{
    Expect({
        {"Meet", 1, 2, "wcontroller.meet.tribe.resource.boost", nullptr, 0.6},
        {"Meet", 2, 1, nullptr, nullptr, 0},
        {"Embassy", 1, 2, "diplomacy.establishedembassy.description", nullptr, 1},
        {"Embassy", 2, 1, "diplomacy.establishedembassy.description2", nullptr, 1},
        {"EmbassyMessage", 2, 1, "diplomacy.establishedembassy.description2", nullptr, 1},
        {"EmbassyMessage", 1, 2, nullptr, nullptr, 0},
        {"BurnEmbassy", 1, 2, "diplomacy.destroyedembassy.description", nullptr, 0.5},
        {"BurnEmbassy", 2, 1, "diplomacy.destroyedembassy.description2", nullptr, 0.5},
        {"OfferPeace", 1, 2, nullptr, "diplomacy.peacetreaty.notification.description", 0.8},
        {"OfferPeace", 2, 1, nullptr, nullptr, 0},
        {"AcceptPeace", 1, 2, nullptr, "diplomacy.acceptpeace.notification.description", 0},
        {"AcceptPeace", 2, 1, "diplomacy.acceptpeace.description", nullptr, 0},
        {"RefusePeace", 1, 2, nullptr, "diplomacy.denypeace.notification.description", 0},
        {"RefusePeace", 2, 1, "diplomacy.denypeace.description", nullptr, 0},
        {"BreakPeace", 1, 2, nullptr, "diplomacy.breakpeace.notification.description", 0.5},
        {"BreakPeace", 2, 1, "diplomacy.breakpeace.description", nullptr, 0},
        {"TakeVillage", 1, 2, nullptr, "wcontroller.convertvillage.description", 1},
        {"TakeCapital", 1, 2, nullptr, "wcontroller.capital.captured.description", 1},
        {"TakeCapital", 2, 1, "wcontroller.capital.lost.description", nullptr, 0.3},
        {"Revolt", 1, 2, "world.rebellion.attackerdescription", nullptr, 0.3},
        {"Revolt", 2, 1, "world.rebellion.description", nullptr, 0},
        {"RuinFreeTech", 1, 1, "wcontroller.examine.tech", nullptr, 0},
        {"RuinSuperUnit", 1, 1, "wcontroller.examine.giant", nullptr, 0},
        {"RuinBattleship", 1, 1, "wcontroller.examine.water", nullptr, 0},
        {"RuinCity", 1, 1, "wcontroller.examine.city", nullptr, 0},
        {"NewTask", 1, 1, "task.info", nullptr, 0},
        {"TaskDone", 1, 1, "world.reward.building", nullptr, 0},
        {"Research", 1, 1, nullptr, "replay.tech.new.message", 1},
        {"Wipe", 1, 2, "wcontroller.tribe.destroy", nullptr, 0},
        {"Resign", 1, 1, "wcontroller.spectate.info", nullptr, 0},
        {"Kick", 2, 1, "wcontroller.spectate.info", nullptr, 0},
    });
}

TEST_F(TellingTest, AThirdPlayerHearsOfTreatiesOnlyWithEnvoys)
{
    // Without the Diplomacy tech the third player is told of none of these events but the wipe.
    // Some rows still take time, such as 2.6 seconds for RuinCity, though they say nothing. In the
    // last one the actor is no player of this match, and that must pass quietly too.
    Expect({
        {"AcceptPeace", 2, 3, nullptr, nullptr, 0},
        {"BreakPeace", 2, 3, nullptr, nullptr, 0},
        {"Embassy", 2, 3, nullptr, nullptr, 0},
        {"BurnEmbassy", 2, 3, nullptr, nullptr, 0},
        {"TakeCapital", 2, 3, nullptr, nullptr, 1},
        {"Revolt", 2, 3, nullptr, nullptr, 0.1},
        {"RuinResources", 2, 3, nullptr, nullptr, 0},
        {"RuinCity", 2, 3, nullptr, nullptr, 2.6},
        {"NewTask", 2, 3, nullptr, nullptr, 0},
        {"TaskDone", 2, 3, nullptr, nullptr, 0},
        {"Research", 2, 3, nullptr, nullptr, 0},
        {"Kick", 2, 3, nullptr, nullptr, 0},
        {"Wipe", 2, 3, "wcontroller.tribe.destroy2", nullptr, 0},
        {"BreakPeace", 77, 1, nullptr, nullptr, 0},
    });
    // The tech turns peace made and peace broken into notices, while a refusal stays between the
    // two.
    Match().GetPlayer(1).availableTech.push_back(TechData::Type::Diplomacy);
    Expect({
        {"AcceptPeace", 2, 3, nullptr, "diplomacy.acceptpeace.notification.description2", 0},
        {"RefusePeace", 2, 3, nullptr, nullptr, 0},
        {"BreakPeace", 2, 3, nullptr, "diplomacy.breakpeace.notification.description2", 0.5},
    });
    // Knowing one of the two parties is not enough, even with the tech.
    Match().GetPlayer(1).knownPlayers = {2};
    Expect({{"BreakPeace", 2, 3, nullptr, nullptr, 0}});
}

TEST_F(TellingTest, ASpectatorIsNeverKeptWaitingForAPress)
{
    // From here on the person counts as a spectator. Most of what would be a popup becomes a
    // notice, and the popup that remains, EmbassyMessage, has to close without a press, since
    // CloseInAnyWay does nothing then.
    Match().GetPlayer(1).AutoPlay = true;
    Expect({
        {"Meet", 1, 2, nullptr, "wcontroller.meet.tribe.resource.boost", 1.5},
        {"Embassy", 1, 2, nullptr, "diplomacy.establishedembassy.description3", 1},
        {"EmbassyMessage", 2, 1, "diplomacy.establishedembassy.description2", nullptr, 1},
        {"BurnEmbassy", 2, 1, nullptr, "diplomacy.destroyedembassy.description2", 0.5},
        {"BreakPeace", 2, 1, nullptr, "diplomacy.breakpeace.notification.description2", 1},
        {"TakeCapital", 2, 1, nullptr, nullptr, 1},
        {"Revolt", 1, 2, nullptr, nullptr, 0},
        {"RuinFreeTech", 1, 1, nullptr, nullptr, 0},
        {"NewTask", 1, 1, nullptr, "task.info", 0},
        {"TaskDone", 1, 1, nullptr, nullptr, 0},
        {"Wipe", 2, 3, nullptr, "wcontroller.tribe.destroy2", 1},
        {"RefusePeace", 2, 3, nullptr, "diplomacy.denypeace.description2", 1},
        {"AcceptPeace", 2, 3, nullptr, "diplomacy.acceptpeace.notification.description2", 1},
    });
    // The notice of the last row is still up, because Expect waits for notices to go before a row
    // and not after it.
    EXPECT_THAT(Notices().at(0)->header->text, testing::HasSubstr(Story::TribeName(2)));
    // With player 2 no longer known, the refusal comes as a popup, and it too must go away by
    // itself.
    Match().GetPlayer(1).knownPlayers = {3};
    Expect({{"RefusePeace", 2, 1, "diplomacy.denypeace.description", nullptr, 0}});
}

TEST_F(TellingTest, ARecapLeavesOutWhatOneHasDoneOneself)
{
    // RuinFreeTech, NewTask, Research and the wipe by player 1 are told in live play but pass
    // silently in a recap. Meeting a tribe is told even so, and so is what others did.
    Pump().StartRecap();
    Match().GetPlayer(1).resignedAtCommandIndex = 0; // before the match was opened
    Expect({
        {"Meet", 1, 2, "wcontroller.meet.tribe.resource.boost", nullptr, 0.6},
        {"RuinFreeTech", 1, 1, nullptr, nullptr, 0},
        {"NewTask", 1, 1, nullptr, nullptr, 0},
        {"Research", 1, 1, nullptr, nullptr, 0},
        {"Wipe", 1, 2, nullptr, nullptr, 0},
        {"Resign", 1, 1, nullptr, nullptr, 0},
        {"Kick", 2, 1, "wcontroller.spectate.info", nullptr, 0},
        {"Wipe", 2, 3, "wcontroller.tribe.destroy2", nullptr, 0},
        {"BreakPeace", 2, 1, "diplomacy.breakpeace.description", nullptr, 0},
    });
    // The same resignation was silent with index 0. Now its index lies at the end of the stack,
    // past the commands already there, and it is told.
    Match().GetPlayer(1).resignedAtCommandIndex = static_cast<int32_t>(Match().CommandStack.size());
    Expect({{"Resign", 1, 1, "wcontroller.spectate.info", nullptr, 0}});
}

TEST_F(TellingTest, NobodyIsPromisedAnotherTurnInAMatchThatIsDecided)
{
    Match().CurrentPlayerIndex = 1;
    Expect({{"EndTurn", 1, 1, nullptr, "wcontroller.turn.passed", 0}});
    // Sets both the limit and the current turn to 1, so no further turn is left and the notice of
    // the row above must not come.
    Match().CurrentTurn = static_cast<uint32_t>(Match().Settings.rules.TurnLimit = 1);
    Expect({{"EndTurn", 1, 1, nullptr, nullptr, 0}});
}

TEST_F(TellingTest, AnOfferOfPeaceNamesAMixedTribeAsThePlayerKnowsIt)
{
    // The mix is set before the offer is played. The expected name is worked out afterwards by the
    // same function, so it contains the mix as well.
    Match().GetPlayer(2).tribeMix = Match().GetPlayer(3).tribe;
    Rehearsal::Play("OfferPeace", 1, 2);
    // No frame has run since the offer, so the notice must be there at once. If there is none,
    // at(0) throws and the test fails.
    EXPECT_THAT(Notices().at(0)->description->text, testing::HasSubstr(Story::TribeName(2)));
}

TEST_F(TellingTest, EscapeGivesNoMatchUp)
{
    Rehearsal::Play("Resign", 1, 1);
    Run(0.5);
    Escape();
    EXPECT_TRUE(IsTold("wcontroller.spectate.info"));
    Answer();

    // Takes all land from player 1 before the wipe. Player 3 keeps theirs, so the match goes on
    // and there is still something to watch.
    for (TileData& tile : Match().Map.tiles)
        if (tile.owner == 1) tile.owner = 2;
    bool isComplete = false;
    Rehearsal::Play("Wipe", 2, 1, Completion([&] { isComplete = true; }));
    ASSERT_TRUE(IsTold("wcontroller.tribe.destroy2"));
    // The first Escape closes the news of the fall and brings up the question about watching. The
    // second must leave that question open, with the level loaded and the story incomplete, until
    // it is answered.
    Escape();
    Run(0.5);
    Escape();
    Run(0.5);
    EXPECT_TRUE(IsTold("wcontroller.spectate.info"));
    EXPECT_TRUE(Manager().IsLevelLoaded());
    EXPECT_FALSE(isComplete);
    Answer();
    EXPECT_TRUE(isComplete);
}

TEST_F(TellingTest, NobodyIsOfferedToWatchWhatHasEnded)
{
    // Here player 2 gets all owned land, that of player 3 included, which decides a domination
    // match. Tiles without an owner stay as they are.
    for (TileData& tile : Match().Map.tiles)
        if (tile.owner) tile.owner = 2;
    Rehearsal::Play("Kick", 2, 1);
    EXPECT_TRUE(IsTold("onlineview.kicked.automatic"));
    EXPECT_FALSE(IsTold("wcontroller.spectate.info"));
    Answer();
    // Makes sure the person is not treated as a spectator in the second half, where popups are
    // expected again.
    Match().GetPlayer(1).AutoPlay = false;

    bool isComplete = false;
    Rehearsal::Play("Wipe", 2, 1, Completion([&] { isComplete = true; }));
    ASSERT_TRUE(IsTold("wcontroller.tribe.destroy2"));
    // Closing the news of the fall leads to the loss of the match instead of an offer to watch,
    // and the story completes with the second answer.
    Answer();
    Run(0.5);
    EXPECT_TRUE(IsTold("gamemode.domination.loss"));
    Answer();
    EXPECT_TRUE(isComplete);
}

TEST_F(TellingTest, AKickReplacesTheNoticesOfItsMatchAndTakesNoTagsFromItsName)
{
    BasicPopup& yourTurn = PopupManager::GetBasicPopup();
    // The identifier ends in the same 7 that is passed as the match below. IsTold accepts one open
    // popup and no more, so it also proves that this one has been replaced.
    yourTurn.identifier = "YOUR_TURN7";
    yourTurn.Show();
    ResignReaction::ShowKickedPopup("7", "first", "Ann");
    EXPECT_TRUE(IsTold("onlineview.kicked.info"));
    // The markup in the name must lose its angle bracket and so be shown as plain text, while the
    // rest of it stays readable.
    ResignReaction::ShowInGameKickedPopup("7", "<size=900>", "");
    EXPECT_TRUE(IsTold("onlineview.kicked.automatic"));
    EXPECT_THAT(Popup()->Description(), testing::AllOf(testing::HasSubstr("size=900"), testing::Not(testing::HasSubstr("<"))));
}

TEST_F(TellingTest, EveryActionButThreeHasAReaction)
{
    std::vector<ActionType> without;
    int with = 0;
    // Tries each number from 1 to 127 and takes an exception as a sign that no action has it. The
    // rest must come to 81: 78 with a reaction and the three named below. A new action therefore
    // fails here until it is given a reaction and counted, or is added to the list.
    for (uint16_t number = 1; number < 128; ++number) {
        std::shared_ptr<ActionBase> action;
        try {
            action = GameState::GetAction(ActionType(number));
        } catch (const std::exception&) {
            continue; // no action has this number
        }
        ReactionManager::GetReaction(action) ? void(++with) : without.push_back(ActionType(number));
    }
    EXPECT_EQ(with, 78);
    EXPECT_THAT(without, testing::UnorderedElementsAre(ActionType::ModifyScore, ActionType::RunDeferred,
                                                       ActionType::UpdateCityConnections));
}

} // namespace telling_test
