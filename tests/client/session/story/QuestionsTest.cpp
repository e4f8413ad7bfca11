/*
 * Plays an online match against a table server inside the test and checks when questions to player
 * 1 appear, wait and vanish. The server keeps its own match; Push plays a command there first and
 * then hands the result to the session, so the client follows by way of pushes. Player 1 either
 * sends commands through the session or is overtaken by the clock, when the server plays for them.
 * PlayOthers does nothing while it is player 1's turn, so that turn has to end first.
 */
#include "client/core/events/GameEvents.h"
#include "client/hud/HudScreen.h"
#include "client/hud/IngameMenuScreen.h"
#include "client/hud/rewards/CommandTriggerUIUtils.h"
#include "client/ui/buttons/UITextButton.h"
#include "client/ui/popups/IconPopup.h"
#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/PeaceTreatyCommand.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/bytes/StateDigest.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/client/session/story/StoryTest.h"
#include "tests/support/TableServer.h"

#include <set>

namespace questions_test {

/// An online match of three, in which the two others know how to offer peace.
struct QuestionsTest : StoryTest {
    QuestionsTest()
    {
        options.server = "http://localhost"; // never called: the test answers for it
        Start();
        Manager();
        const std::vector<std::string> words{"42", "--players", "3", "--size", "14", "--people", "2", "--turn", "3"};
        // The backend is a plain pointer into the fixture, so the session must be gone before this
        // member is destroyed.
        Manager().backend = &server.emplace(TableServer::MakeMatch(words));
        GameState& state = server->match.current;
        // Done on the server's state before the match is opened, so the client starts from it.
        // Acquaintance is entered on both sides, and giving all techs of the tribe covers whatever
        // an offer needs.
        for (const uint8_t id : {2, 3}) {
            state.GetPlayer(id).knownPlayers.push_back(1);
            state.GetPlayer(1).knownPlayers.push_back(id);
            for (const TechData* const tech : state.GetGameLogicData().GetAllTechForTribe(state.GetPlayer(id).tribe))
                state.GetPlayer(id).availableTech.push_back(tech->type());
        }
        Manager().OpenMultiplayerGame(Guid::New());
        RunUntil([this] { return Manager().IsLevelLoaded(); });
        AnswerAll();
    }
    ~QuestionsTest() override { Stage::Clear(); } // the session says goodbye to the server

    void Push(const std::shared_ptr<CommandBase>& command) { Session().ReceivePush(server->Play(command)); }
    /// Who offers does so before ending the turn.
    void PlayOthers(const std::set<uint8_t>& offering)
    {
        // The state is a reference to the server's match, so each pushed end of turn moves the
        // loop on to the next player.
        for (const GameState& state = server->match.current; state.CurrentPlayer() != 1;) {
            const uint8_t id = state.CurrentPlayer();
            if (offering.contains(id)) Push(std::make_shared<PeaceTreatyCommand>(id, 1, WorldCoordinates()));
            Push(std::make_shared<EndTurnCommand>(id));
        }
    }
    // Ends the turn of player 1 on the server without asking the client. Pending triggers are
    // settled first, with whatever MatchRunner chooses.
    void EndTurnByClock()
    {
        for (const GameState& state = server->match.current; state.TryGetPendingCommandTrigger(1);)
            Push(MatchRunner(server->match.current).ChooseCommand());
        Push(std::make_shared<EndTurnCommand>(1));
    }
    static bool IsOffered() { return PopupManager::IsPopupShowing<IconPopup>(CommandTriggerUIUtils::PEACE_REQUEST_POPUP_ID); }
    void WaitForOffer() { RunUntil(&IsOffered); }
    static bool HasPeaceWith(uint8_t id) { return PlayerDiplomacyExtensions::HasPeaceWith(Match().GetPlayer(1), id); }
    // Answers all that is still open, then asks whether an end of turn would be accepted, without
    // sending it. Equal digests show that client and server hold the same match.
    bool CanEndTurn()
    {
        AnswerAll();
        return Session().CanReceiveCommand(EndTurnCommand(1)) && StateDigest(Match()) == StateDigest(server->match.current);
    }

    std::optional<TableServer> server;
};

TEST_F(QuestionsTest, TheSecondOfferOfPeaceWaitsUntilTheFirstAnswerHasArrived)
{
    Session().SendCommand(std::make_shared<EndTurnCommand>(1));
    Idle();
    PlayOthers({2, 3});
    WaitForOffer();
    // Holds the answer back for the five seconds of the loop below, in which the second offer must
    // not show.
    server->isHubSlow = true;
    Answer();
    for (int step = 0; step < 10; ++step, Run(0.5)) {
        ASSERT_FALSE(IsOffered()) << "The answer would be lost";
        if (Popup()) Answer(); // the treaty is told of
    }
    server->isHubSlow = false;
    WaitForOffer();
    Answer();
    EXPECT_TRUE(CanEndTurn());
    EXPECT_TRUE(HasPeaceWith(2) && HasPeaceWith(3));
}

TEST_F(QuestionsTest, AnOfferThatOutlivesTheClockMakesRoomForTheNextOne)
{
    Session().SendCommand(std::make_shared<EndTurnCommand>(1));
    Idle();
    PlayOthers({2});
    WaitForOffer();
    EndTurnByClock();
    // Nobody presses anything here: the popup of the first offer has to close by itself.
    RunUntil([] { return !Popup(); });
    // Player 2 ends the turn without a word and player 3 makes an offer. Peace with player 2 is
    // not checked, as MatchRunner may have chosen either answer.
    PlayOthers({3});
    WaitForOffer();
    Answer();
    EXPECT_TRUE(CanEndTurn());
    EXPECT_TRUE(HasPeaceWith(3));
}

TEST_F(QuestionsTest, WhatIsAskedAboutATurnOrAMatchEndsWithIt)
{
    HudScreen::Current()->OnNextTurn(true);
    ASSERT_TRUE(PopupManager::IsPopupShowing<BasicPopup>(HudScreen::END_TURN_POPUP_ID));
    EndTurnByClock();
    Idle();
    EXPECT_FALSE(Popup());

    HudScreen::Current()->ShowMenu();
    dynamic_cast<IngameMenuScreen&>(*UIManager::Instance->GetScreen(Screens::IngameMenu)).resignButton->OnButtonClicked();
    Run(0.5);
    ASSERT_TRUE(IsTold("onlineview.game.resign.info"));
    // Resigning concerns the match and not a turn, so this question stays open while the others
    // play.
    PlayOthers({});
    Idle();
    EXPECT_TRUE(IsTold("onlineview.game.resign.info"));
    // The end is set on the client's state directly. The popup must close within the event itself,
    // as no frame runs before the check.
    Match().CurrentState = GameState::State::Ended;
    GameEvents::OnFinishedProcessing.Raise();
    EXPECT_FALSE(Popup());
}

} // namespace questions_test
