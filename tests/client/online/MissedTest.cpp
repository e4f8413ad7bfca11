/*
 * Checks that news which arrives at a bad moment still reaches the player: while the line is down,
 * during another match, while a level loads or after an order was lost. LoseLine and FindLineAgain
 * enclose what others do in the meantime, so the client can learn of it only after it has
 * reconnected. Told gives the texts of the plain notices, and invitations are looked up with
 * LobbyPopup::Find. DismissAll between two phases makes sure that a popup found later was opened
 * anew.
 */
#include "client/hud/notifications/NotificationManager.h"
#include "client/menus/stats/infobuttons/MatchInfoButtons.h"
#include "client/menus/tribes/TribeSelectorScreen.h"
#include "client/multiplayer/matches/popups/LobbyPopup.h"
#include "client/ui/text/Localization.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/support/HubTest.h"

namespace missed_test {

using testing::ElementsAre;
using testing::IsEmpty;

/// What the server tells once stays until it has been seen.
struct Missed : HubTest {
    Missed() { SignIn(); }
    // Tests here cut the line on purpose, so the errors this causes are forgiven for all of them.
    // It has to happen in this destructor, which runs before that of the base.
    ~Missed() override { ForgiveLineErrors(); }

    static std::vector<std::string> Told()
    {
        std::vector<std::string> texts;
        // Only the exact class counts, so popups of derived classes do not disturb the
        // comparisons.
        for (const Ref<PopupBase>& popup : PopupManager::OpenPopups())
            if (typeid(*popup) == typeid(BasicPopup)) texts.push_back(popup->Description());
        return texts;
    }
    static std::string TurnOf(const char* match)
    {
        // The whole text is built, both paragraphs and the blank line between them, because the
        // tests compare for equality. A change to the layout of the notice has to be repeated
        // here.
        return Format("{0}\n\n{1}", Localization::Get("wcontroller.turn.notification", match, 0),
                      Localization::Get("wcontroller.online.yourturn.description"));
    }
    // Only the other player's request is awaited, so this also works while the client is cut off.
    // On return the client need not know of the lobby yet.
    Guid InviteFrom(const std::string& name)
    {
        CreateLobbyBindingModel lobby = RoomyLobby();
        lobby.Invitations->push_back({.UserId = Me()});
        return Await(Granted(Other(name).CreateLobby(lobby))).Id;
    }
    void LoseLine()
    {
        line.Cut();
        WaitUntil([] { return Backend().ConnectionStatus == ConnectionStatus::Disconnected; }, 0.25);
        EXPECT_TRUE(IsBannerShowing());
    }
    /// Without a button.
    void FindLineAgain()
    {
        Run(3); // what the banner has said of the loss
        line.Mend();
        // The client has up to 65 seconds to reconnect by itself, and in each of them the banner
        // must stay away. The inner wait lets a running attempt finish before the next second is
        // counted.
        for (int second = 0; second < 65 && !Backend().IsConnected(); ++second) {
            EXPECT_FALSE(IsBannerShowing());
            Run(1, 1);
            WaitUntil([] { return Backend().ConnectionStatus != ConnectionStatus::Reconnecting; });
        }
        // A failed ASSERT leaves only this helper, not the test that called it, so later failures
        // may follow from this one.
        ASSERT_TRUE(Backend().IsConnected());
        Rest();
    }
};

TEST_F(Missed, InTheMenuTheLineComesBackByItselfAndTheListsTellTheRest)
{
    Await(OnlineMatches::Befriend(Backend(), Other("Bo")));
    std::vector<Guid> matches;
    for (const char* const name : {"A", "B", "C", "D", "E"}) matches.push_back(StartMatchWith("Bo", {"--name", name}));
    const Guid heard = InviteFrom("Bo");
    Rest();
    // The first invitation is put away here, so finding it again later would mean that the client
    // had told of it twice.
    DismissAll();

    LoseLine();
    const Guid missed = InviteFrom("Bo");
    Await(Other("Bo").Move(matches[0]));
    FindLineAgain();
    EXPECT_TRUE(LobbyPopup::Find(missed));
    EXPECT_FALSE(LobbyPopup::Find(heard));
    EXPECT_THAT(Told(), ElementsAre(TurnOf("A")));

    DismissAll();
    LoseLine();
    // This time four turns, B to E, begin during the loss, and no popup may open for them. The
    // count is 5 because A is still waiting for its move as well.
    for (int i = 1; i < 5; ++i) Await(Other("Bo").Move(matches[i]));
    FindLineAgain();
    EXPECT_FALSE(PopupManager::PopupShowing()) << "the badge tells of so many";
    EXPECT_EQ(GameManager::ActionableGamesCount(), 5);
}

TEST_F(Missed, AnInvitationOpensOverWhateverIsOpenAndComesAgainUntilItIsAnswered)
{
    const Guid first = BeInvitedBy("Bo"), second = BeInvitedBy("Cy");
    EXPECT_EQ(PopupManager::GetCurrentPopup(), LobbyPopup::Find(second));

    // Opening a match turns the two invitations from popups into cards. A third one that arrives
    // during the match must not open a popup either, but after leaving all three are open.
    OpenMatch();
    EXPECT_FALSE(PopupManager::PopupShowing());
    EXPECT_EQ(NotificationManager::instance->Notifications().size(), 2u);
    const Guid third = BeInvitedBy("Di");
    EXPECT_FALSE(PopupManager::PopupShowing()) << "it can wait";
    Leave();
    Rest();
    for (const Guid& id : {first, second, third}) ASSERT_TRUE(LobbyPopup::Find(id));

    // The three end differently: the second is answered by skipping it, the first is withdrawn by
    // Bo, and the third is merely closed. Closing is no answer, so it alone comes back.
    LobbyPopup::Find(second)->Skip();
    PopupManager::RemoveAllPopups();
    Await(Granted(Other("Bo").DeleteLobby({first})));
    Rest();
    EXPECT_EQ(PopupManager::OpenPopups().size(), 1u);
    EXPECT_TRUE(LobbyPopup::Find(third));
}

TEST_F(Missed, ALiveSearchCallsFromAMatchUntilOneOfItsButtonsIsPressed)
{
    // Both players submit this same wish, which lets the server pair them.
    const SubmitMatchmakingBindingModel wish{.Version = VersionManager::GAME_VERSION,
                                             .OpponentCount = 1,
                                             .TimeLimit = TimerInfoButtonWrapper::LIVE,
                                             .Platform = Platform::Steam};
    Await(Granted(Backend().SubmitMatchmakingRequest(wish)));
    OpenMatch();
    Await(Granted(Other("Bo").SubmitMatchmakingRequest(wish)));
    Rest();
    const std::string call = Localization::Get("onlineview.lobby.found.title");
    ASSERT_TRUE(PopupManager::PopupShowing());
    EXPECT_EQ(PopupManager::GetCurrentPopup()->Header(), call);
    // Neither call answers the popup, so it must be back within two frames. Only pressing one of
    // its buttons ends the call.
    PopupManager::HideCurrentPopup(); // as each click on the map does
    PopupManager::RemoveAllPopups();
    Run(2 * FRAME);
    ASSERT_TRUE(PopupManager::PopupShowing());
    EXPECT_EQ(PopupManager::GetCurrentPopup()->Header(), call);
    Press("buttons.back");
    Run(2 * FRAME);
    EXPECT_FALSE(PopupManager::PopupShowing());
}

TEST_F(Missed, WhatComesWhileALevelLoadsIsToldThere)
{
    const Guid match = StartMatchWith("Bo", {"--name", "A", "--live"});
    PreparedMatch::Make({"42", "--players", "2", "--size", "11"}).Open();
    Run(0.3);
    // The move has to arrive during loading. If the level were ready after 0.3 seconds, the test
    // would show nothing, so this is asserted first.
    ASSERT_TRUE(Manager().IsLoadingGame());
    Await(Other("Bo").Move(match)); // the clock stands still meanwhile
    Settle();
    Idle();
    EXPECT_THAT(Told(), ElementsAre(TurnOf("A")));
}

TEST_F(Missed, WhoHasLeftHearsOfALostOrderAsLongAsTheirTurnLastsAndOfALostResignationAlways)
{
    for (const char* const name : {"A", "B", "C"}) {
        const Guid match = StartMatchWith("Bo", {"--name", name});
        // A ends the turn, B resigns during the player's own turn, and C resigns during Bo's. Both
        // A and B are told as a lost order, C as a lost resignation.
        const bool isOwnTurn = name != std::string_view("C");
        if (isOwnTurn) Await(Other("Bo").Move(match));
        OpenOnlineMatch(match);
        // The line is held before the order is given and cut only after the return to the menu, so
        // the order is on its way but never arrives, and the player has left the match by the time
        // it is lost.
        line.Hold();
        if (name == std::string_view("A"))
            Session().SendCommand(std::make_shared<EndTurnCommand>(GameManager::LocalPlayer()->Id));
        else
            Session().ResignCurrentGameAsync();
        GameManager::ReturnToMenu();
        Run(3 * FRAME);
        line.Cut();
        Idle();
        WaitUntil([] { return Backend().ConnectionStatus == ConnectionStatus::Disconnected; }, 0.25);
        FindLineAgain();
        WaitUntil([] { return PopupManager::PopupShowing(); }, FRAME);
        const char* const told = isOwnTurn ? "wcontroller.online.lostorder" : "wcontroller.online.lostresignation";
        EXPECT_THAT(Told(), ElementsAre(testing::StartsWith(Localization::Get(told, name))));
        if (!isOwnTurn) continue;

        // Played on another device
        GameSummaryViewModel summary = *Games().TryGetGameSummaryViewModel(match);
        // The summary is rewritten so that Bo's seat is the current one, as if the turn had been
        // finished elsewhere. The notice of the lost order has then lost its point and must close.
        // C has skipped this part, as its notice does not depend on the turn.
        auto state = SerializationHelpers::FromByteArray<GameStateSummary>(*summary.GameSummaryData).value();
        for (const auto& seat : state.PlayerSummaries)
            if (seat.QuennoriaId == Other("Bo").Id()) state.CurrentPlayer = seat.Id;
        summary.GameSummaryData = SerializationHelpers::ToByteArray(state, VersionManager::GAME_VERSION);
        Backend().OnGameSummaryUpdated(summary, StateUpdateReason::ValidCommand);
        EXPECT_THAT(Told(), IsEmpty());
        Await(Granted(Backend().Resign({match}))); // or the next list calls to it
        Rest();
        DismissAll();
    }
}

TEST_F(Missed, ASkippedTurnLeadsOnlyOutOfTheTribesOfItsOwnMatch)
{
    const Guid match = StartMatchWith("Bo");
    UIManager::Instance->ShowScreen(Screens::MultiplayerScreen);
    UIManager::Instance->ShowScreen(Screens::TribeSelector);
    Run(1);
    // The open selector was never tied to this match. Confirming the notice must therefore leave
    // the player on it, and not lead back to the screen below.
    Backend().OnPlayerSkipped({match, Me(), {}, 1, 3, true});
    Press("buttons.ok");
    Run(1);
    EXPECT_EQ(UIManager::Instance->CurrentScreen(), Screens::TribeSelector);
}

TEST_F(Missed, WhoHasResignedHearsOnlyOfTheEnd)
{
    // Four players are needed: after the player and Cy have resigned, two are left and the match
    // goes on. Its end can then be pushed separately below.
    const Guid match = Await(OnlineMatches::Start(Other("Bo"), {&Backend(), &Other("Cy"), &Other("Di")},
                                                  OnlineMatches::Describe("Four", {"--size", "16"})));
    Settle();
    Await(Granted(Backend().Resign({match})));
    Settle();
    DismissAll();
    Backend().OnPlayerSkipped({match, Other("Bo").Id(), {}, 1, 3, true});
    Await(Granted(Other("Cy").Resign({match})));
    Settle();
    EXPECT_THAT(Told(), IsEmpty());
    Backend().OnGameSummaryUpdated(*Games().TryGetGameSummaryViewModel(match), StateUpdateReason::GameEnded);
    EXPECT_THAT(Told(), ElementsAre(Localization::Get("push.ended", "Four")));
}

TEST_F(Missed, AMatchThatTheServerHasNoLongerLeadsToTheMenu)
{
    const Guid match = StartMatchWith("Bo", {"--name", "A"});
    OpenOnlineMatch(match);
    Backend().OnGameDeleted(match, GameDeleteReason::CmCanceledGame);
    // Hiding must not get rid of this notice, since its button is what leads out of a match that
    // can no longer be played.
    PopupManager::HideCurrentPopup(); // as each click on the map does
    EXPECT_THAT(Told(), ElementsAre(Localization::Get("onlineview.tournament.game.cancelled")));
    Press("buttons.ok");
    Idle();
    EXPECT_TRUE(UIManager::Instance->type == UIManager::Type::StartMenu);
}

} // namespace missed_test
