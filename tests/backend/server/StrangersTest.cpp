/*
 * Checks how names are cleaned and what players learn of one another through a running server when
 * a lobby, a match or a friend request changes. The tests act through Person objects, whose pushes
 * pile up in told until something empties it. ReasonsToldTo empties it on each call, so a test
 * calls it once to drop old news, acts, and calls it again to see what that act alone has caused.
 */
#include "backend/server/accounts/Names.h"
#include "tests/backend/server/Served.h"

namespace server_test {

TEST(Names, HoldNothingThatCannotBeSeen)
{
    // The joiner U+200D must stay between two emoji, which it makes one picture, but goes beside a
    // letter and at the end. It still joins when an override, U+202E, is taken out next to it.
    // U+3164 and U+2800 are not white space in Unicode though they look blank, so trimming spaces
    // would miss them.
    const std::pair<const char*, const char*> rows[] = {
        {" A\u202E\ad\u200Da\n", "Ada"},
        {"\u3164", ""},
        {"\u2800\u00A0\u2800", ""},
        {"한\u00AD한", "한한"},
        {"👨\u200D👩\u200D👧\u200D👦", "👨\u200D👩\u200D👧\u200D👦"},
        {"❤\uFE0F\u200D🔥 👩🏽\u200D🚀", "❤\uFE0F\u200D🔥 👩🏽\u200D🚀"},
        {"👨\u200Da", "👨a"},
        {"👨\u200D\u202E👩", "👨\u200D👩"},
        {"👨\u200D", "👨"},
    };
    for (const auto& [name, plain] : rows) EXPECT_EQ(Server::PlainName(name), plain);
    // The limit does not count UTF-8 bytes, for "Ada " and the man alone take 4 + 4 = 8. Nor may
    // the cut leave a joiner hanging at the end.
    EXPECT_EQ(Server::PlainName("Ada 👨\u200D👩", 6), "Ada 👨");
}

/// Of each update of a lobby, in their order.
static std::vector<LobbyUpdatedReason> ReasonsToldTo(Person& person)
{
    constexpr std::string_view UPDATE = "OnLobbyUpdated ";
    person.CatchUp();
    std::vector<LobbyUpdatedReason> reasons;
    for (const std::string& push : std::exchange(person.told, {}))
        if (push.starts_with(UPDATE)) reasons.push_back(FromJson<LobbyGameViewModel>(push.substr(UPDATE.size())).UpdatedReason);
    return reasons;
}

TEST_F(Served, OnlyFriendsAreInvitedAndWhoHasNotAcceptedIsToldNoReason)
{
    using enum LobbyUpdatedReason;
    CreateLobbyBindingModel wanted = LobbyOf({&bo});
    EXPECT_EQ(CodeOf(ada.CreateLobby(wanted)), ErrorCode::StateProhibitsOperation);
    // The refusal must come before any invitation goes out.
    EXPECT_TRUE(ReasonsToldTo(bo).empty());
    for (Person* const person : {&bo, &cy}) Befriend(ada, *person);
    wanted.GameName = "Duel\u00AD\v";
    const LobbyGameViewModel lobby = Granted(ada.CreateLobby(wanted));
    EXPECT_EQ(lobby.Name, "Duel");
    Person di(server.Address(), "Di");
    EXPECT_EQ(CodeOf(ada.ModifyPlayersInLobby({lobby.Id, {{di.id}}})), ErrorCode::StateProhibitsOperation);

    const auto invite = [&](Person& person) { Granted(ada.ModifyPlayersInLobby({lobby.Id, {{person.id}}})); };
    const auto remove = [&](Person& person) {
        Granted(ada.ModifyPlayersInLobby({.LobbyId = lobby.Id, .RemovePlayers = {{person.id}}}));
    };
    ReasonsToldTo(bo);
    remove(bo);
    EXPECT_THAT(ReasonsToldTo(bo), ElementsAre(Unknown));
    invite(cy);
    Granted(cy.RespondToLobbyInvitation({lobby.Id, true}));
    ReasonsToldTo(cy);
    remove(cy);
    EXPECT_THAT(ReasonsToldTo(cy), ElementsAre(PlayersKicked));
    invite(cy);
    invite(bo);
    Granted(bo.RespondToLobbyInvitation({lobby.Id, true}));
    ReasonsToldTo(bo), ReasonsToldTo(cy);
    // Bo has accepted and hears the reason. Cy accepted once, but was removed and invited again
    // without answering, so he hears Unknown.
    Granted(ada.DeleteLobby({lobby.Id}));
    EXPECT_THAT(ReasonsToldTo(bo), ElementsAre(Deleted));
    EXPECT_THAT(ReasonsToldTo(cy), ElementsAre(Unknown));
}

TEST_F(Served, WhoHadAcceptedOtherSettingsIsToldThatTheLobbyEnds)
{
    using enum LobbyUpdatedReason;
    for (Person* const person : {&bo, &cy}) Befriend(ada, *person);
    const Guid lobby = Granted(ada.CreateLobby(LobbyOf({&bo, &cy}))).Id;
    for (Person* const person : {&bo, &cy}) Granted(person->RespondToLobbyInvitation({lobby, true}));
    // Both said yes to the old settings, and that must still count when the reason is chosen.
    Granted(ada.UpdateLobbySettings({.LobbyId = lobby, .MapSize = 14, .GameMode = GameMode::Might, .TimeLimit = 60}));
    ReasonsToldTo(bo), ReasonsToldTo(cy);
    const auto remove = [&] { Granted(ada.ModifyPlayersInLobby({.LobbyId = lobby, .RemovePlayers = {{cy.id}}})); };
    remove();
    EXPECT_THAT(ReasonsToldTo(cy), ElementsAre(PlayersKicked));
    Granted(ada.ModifyPlayersInLobby({lobby, {{cy.id}}}));
    ReasonsToldTo(cy);
    remove();
    EXPECT_THAT(ReasonsToldTo(cy), ElementsAre(Unknown));
    ReasonsToldTo(bo);
    Granted(ada.DeleteLobby({lobby}));
    EXPECT_THAT(ReasonsToldTo(bo), ElementsAre(Deleted));
}

TEST_F(Served, BothHearThatAResignationHasEndedTheirMatch)
{
    const std::string ending = " " + ToJson(StateUpdateReason::GameEnded);
    for (const auto& [loser, winner] : {std::pair(&ada, &bo), {&bo, &ada}}) { // who is on the move, and who is not
        Granted(loser->Resign({StartMatch({&ada, &bo})}));
        for (winner->CatchUp(); winner->state.CurrentState != GameState::State::Ended; winner->CatchUp()) winner->Move();
        for (Person* const person : {&ada, &bo}) {
            person->CatchUp();
            // Emptying told keeps a summary of the first match from passing for one of the second.
            EXPECT_THAT(std::exchange(person->told, {}),
                        Contains(testing::AllOf(StartsWith("OnGameSummaryUpdated"), testing::EndsWith(ending))));
        }
    }
}

TEST_F(Served, AFriendRequestIsAnnouncedOnceADay)
{
    // This leaves told as it is, so the numbers below are running totals: 1 in all three rounds of
    // the loop, 2 with Cy's request, 3 after a day has passed.
    const auto countAnnounced = [&] {
        bo.CatchUp();
        return std::ranges::count_if(bo.told,
                                     [](const std::string& push) { return push.starts_with("OnFriendRequestReceived"); });
    };
    for (Person* const whoEndsIt : {&ada, &bo, &ada}) {
        Granted(ada.SendFriendRequest({bo.id}));
        // A repeated request still arrives, and only its announcement is held back.
        EXPECT_EQ(Granted(bo.GetFriends()).at(0).FriendshipStatus, FriendshipStatus::ReceivedRequest);
        EXPECT_EQ(countAnnounced(), 1);
        Granted(whoEndsIt->RemoveFriend({whoEndsIt == &ada ? bo.id : ada.id}));
    }
    Granted(cy.SendFriendRequest({bo.id}));
    EXPECT_EQ(countAnnounced(), 2);
    Clock::Advance(TimeSpan::FromDays(1));
    Granted(ada.SendFriendRequest({bo.id}));
    EXPECT_EQ(countAnnounced(), 3);
}

} // namespace server_test
