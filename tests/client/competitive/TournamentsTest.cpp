/*
 * Plays the client's tournaments, queues, lobbies and highscores against a running server. The
 * fixture writes a programme of events, starts the server with it and signs in; the tests then act
 * through managers, screens and popups, while Push and its like hand the client a record as if the
 * server had sent it. By holding, delaying or cutting the line they fix the order in which
 * answers, pushes and clicks meet. What counts in the end is that cache, screen and server agree.
 */
#include "backend/records/Json.h"
#include "backend/server/events/Programme.h"
#include "client/competitive/highscores/HighScoreScreen.h"
#include "client/competitive/tournaments/Standing.h"
#include "client/competitive/tournaments/TournamentInfoPopup.h"
#include "client/competitive/tournaments/TournamentMatchmakingInfoPopup.h"
#include "client/competitive/tournaments/TournamentRows.h"
#include "client/competitive/tournaments/TournamentScreen.h"
#include "client/competitive/tournaments/TournamentStatusDisplay.h"
#include "client/menus/stats/rows/StatsRowView.h"
#include "client/platform/deeplinks/DeepLinkManager.h"
#include "client/ui/kit/Clickable.h"
#include "client/ui/lists/ListNotice.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/screens/UINavigationManager.h"
#include "client/ui/text/Localization.h"
#include "logic/match/GameStateUtils.h"
#include "stage/canvas/controls/Scroller.h"
#include "tests/support/HubTest.h"

#include <SQLiteCpp/SQLiteCpp.h>

#include <fstream>
#include <random>

namespace tournaments_test {

/// Three open tournaments, of which the first takes confirmations; one that was called off; and a queue for two.
struct Tournaments : HubTest {
    Tournaments()
    {
        // Times are relative to the present, so A takes confirmations now, and D, whose start is
        // an hour gone without players, is listed as called off.
        const auto in = [](double hours) { return Clock::UtcNow() + TimeSpan::FromHours(hours); };
        server.Stop();
        // The stream is a temporary that closes at the end of this statement, so the file is
        // complete before the server starts and reads it.
        std::ofstream(server.options.events = server.options.store.parent_path() / "events.json")
            << ToJson(Server::Programme{.Tournaments = {{.Key = "a", .Name = "A", .Slots = 2, .Ready = in(-1), .Start = in(5)},
                                                        {.Key = "b", .Name = "B", .Slots = 8, .Ready = in(6), .Start = in(7)},
                                                        {.Key = "c", .Name = "C", .Slots = 8, .Ready = in(8), .Start = in(9)},
                                                        {.Key = "d", .Name = "D", .Slots = 8, .Ready = in(-2), .Start = in(-1)}},
                                        .Queues = {{.Key = "duel", .Name = "Duel", .Slots = 2}}});
        server.Start();
        SignIn();
        // Sorted by state, in the order of the list: open[0] is A, open[1] is B and open[2] is C,
        // and over is D.
        for (const TournamentViewModel& cup : Listed())
            (cup.State == TournamentState::Published ? open.emplace_back() : over) = cup;
    }

    static TournamentManager& Cups() { return GameManager::GetTournamentManager(); }
    std::vector<TournamentViewModel> Listed() { return *Await(Granted(Backend().GetTournamentList({}))).Tournaments; }
    std::string CodeFor(BackendAdapter& who)
    {
        const std::string address = *Await(Granted(who.StartOauthFlow({}))).Url;
        return address.substr(address.find('=') + 1);
    }
    void GetPass() { ASSERT_TRUE(Await(Cups().CompleteChallengermodeAccountOAuth(CodeFor(Backend())))); }
    OtherPerson& WithPass(const std::string& name)
    {
        Await(Granted(Other(name).LinkAccountAsync(CodeFor(Other(name)))));
        return Other(name);
    }
    // Returns once the link has been worked through; a popup that it leads to may still have to be
    // waited for.
    void Follow(const std::string& link)
    {
        GameManager::GetDeepLinkManager().Process("quennoria://" + link);
        WaitUntil([] { return !GameManager::GetDeepLinkManager().IsProcessing(); });
    }
    // Only the client hears of this; the record on the server stays as it is.
    static void Push(const TournamentViewModel& cup) { Backend().OnTournamentUpdated(cup, TournamentUpdateReason::DataPushed); }
    // The rows of queues come with the list, so the wait for one cannot be satisfied by a
    // tournament that was merely pushed.
    TournamentScreen& OpenScreen()
    {
        auto& screen = static_cast<TournamentScreen&>(*UIManager::Instance->ShowScreen(Screens::TournamentScreen));
        WaitUntil([&] { return !screen.object.Below<TournamentMatchmakingInfoRow>().empty(); });
        Rest();
        return screen;
    }

    std::vector<TournamentViewModel> open;
    TournamentViewModel over;
};

TEST_F(Tournaments, OnePushIsNotTheListAndTwentyInAFrameMakeOneBuild)
{
    // One record is in the cache before the screen opens; if it passed for the whole list, two of
    // the three rows would be missing.
    Push(open[1]);
    TournamentScreen& screen = OpenScreen();
    const auto rows = screen.object.Below<TournamentInfoRow>();
    EXPECT_EQ(rows.size(), 3u);
    const int builds = screen.BuildCount();
    for (int i = 0; i < 20; ++i) Push(open[i % 3]);
    Rest();
    EXPECT_EQ(screen.BuildCount(), builds + 1);
    // Compares the pointers, so the rows must be the same objects and not new ones alike in
    // content.
    EXPECT_EQ(screen.object.Below<TournamentInfoRow>(), rows);
}

TEST_F(Tournaments, AListThatIsOnItsWayHasNotFailed)
{
    // Nothing is answered while the line is held. The second visit begins while the first request
    // is still under way, and neither may show the row of buttons that belongs to a failure.
    line.Hold();
    for (int visit = 0; visit < 2; ++visit) {
        const Object& screen = UIManager::Instance->ShowScreen(Screens::TournamentScreen)->object;
        Push(open[1]);
        Run(0.5);
        EXPECT_THAT(screen.Below<ButtonRow>(), testing::IsEmpty()) << "visit " << visit;
        if (visit == 0) UIManager::Instance->OnBack();
    }
    line.Mend();
    OpenScreen();
}

TEST_F(Tournaments, TheNextVisitShowsWhatHasBeenAnnouncedMeanwhile)
{
    TournamentScreen& screen = OpenScreen();
    auto programme = FromJson<Server::Programme>(ReadFile(server.options.events));
    UINavigationManager::ChangeInputMode(UINavigationManager::NavigationType::Buttons);
    for (const bool isBehindPopup : {false, true}) {
        SCOPED_TRACE(isBehindPopup);
        const size_t cups = screen.object.Below<TournamentInfoRow>().size(),
                     queues = screen.object.Below<TournamentMatchmakingInfoRow>().size();
        UIManager::Instance->OnBack();
        programme.Tournaments.push_back(programme.Tournaments[2]);
        // The number of rows makes each key new: c3 in the first round and c4 in the second, as
        // each round adds one tournament.
        programme.Tournaments.back().Key += Format("{0}", cups);
        for (size_t i = 0; i < 8; ++i) programme.Queues.push_back({.Key = Format("{0}", queues + i), .Name = "Trio", .Slots = 3});
        ReplaceFile(server.options.events, ToJson(programme));
        WaitUntil([&] { return Listed().size() == programme.Tournaments.size(); }, FRAME);

        // With the line held, what the screen shows after three frames can only come from the
        // cache.
        line.Hold();
        UIManager::Instance->ShowScreen(Screens::TournamentScreen);
        Run(3 * FRAME);
        const auto known = screen.object.Below<TournamentInfoRow>();
        EXPECT_EQ(known.size(), cups) << "at once";
        Control& marked = *known.front()->button();
        Scroller& list = *screen.object.Below<Scroller>().front();
        const auto isInView = [&] {
            return list.object.Get<Box>()->World().Contains(marked.object.Get<Box>()->World().Center());
        };
        UINavigationManager::Select(&marked);
        list.BringIntoView(*marked.object.Get<Box>());
        // A popup takes the focus, so in this round the row has to get it back after the popup has
        // gone.
        if (isBehindPopup) Dialogs::Tell("News", "");
        line.Mend();
        // Eight new queues stand above the tournaments and push the marked row down, which the
        // list has to make up for by scrolling.
        const auto isThere = [&] { return screen.object.Below<TournamentMatchmakingInfoRow>().size() == queues + 8; };
        WaitUntil(isThere, FRAME);
        EXPECT_EQ(screen.object.Below<TournamentInfoRow>().size(), cups + 1);
        Rest();
        PopupManager::RemoveAllPopups();
        Run(3 * FRAME);
        EXPECT_TRUE(marked.HasFocus());
        EXPECT_TRUE(isInView()) << "though there are eight new rows above it";
    }
}

TEST_F(Tournaments, TheCounterBesideARowOpensItAsWell)
{
    const EventRow& row = *OpenScreen().object.Below<TournamentMatchmakingInfoRow>().front();
    row.joined->object.Get<Clickable>()->Clicked({});
    WaitUntil([] { return PopupManager::IsPopupShowing<TournamentMatchmakingInfoPopup>(); });
}

TEST_F(Tournaments, APushWhileARefreshLooksUpFriendsSurvives)
{
    Await(Granted(WithPass("Bo").SignupToTournament({open[0].Id})));
    Settle();
    // With Bo among the members and the accounts forgotten, the refresh has to look up friends
    // again, and the delay leaves room for pushes between its two answers.
    AccountManager::Forget();
    line.Delay(std::chrono::milliseconds(30));
    const Task<bool> refresh = Cups().UpdateTournaments();
    // The last of these comes after the list and before the friends.
    WaitUntil([&] { return AccountManager::HasLoadedFriends() || (++open[1].TotalSlots, Push(open[1]), false); });
    Await(refresh);
    // The refresh brought the older number of slots, so its result must not be laid over the later
    // push; the count of A shows that the rest of the refresh did arrive.
    EXPECT_EQ(Cups().TryGetCachedTournament(open[1].Id)->TotalSlots, open[1].TotalSlots);
    EXPECT_EQ(Cups().TryGetCachedTournament(open[0].Id)->NumberRegistered, 1);
}

TEST_F(Tournaments, ARefusalIsTakenBackInTheRecordThatWasEditedAlone)
{
    GetPass();
    for (const bool isPushFirst : {false, true}) {
        Push(over);
        const Task<bool> joining = Cups().JoinTournament(over.Id);
        // Counted at once, before the server has answered.
        EXPECT_EQ(Cups().TryGetCachedTournament(over.Id)->NumberRegistered, 1);
        // This push already sets the count back to 0. Taking the refused sign up back once more
        // would make it -1, so it may be undone only in the record that was changed.
        if (isPushFirst) Push(over);
        EXPECT_FALSE(Await(joining));
        EXPECT_TRUE(HaveEqualFields(*Cups().TryGetCachedTournament(over.Id), over));
        EXPECT_TRUE(Await(Cups().GetTournamentTopMembers(over.Id, false)).empty());
        Press("buttons.ok");
    }
}

TEST_F(Tournaments, AnOfferThatComesBeforeTheAnswerCanBeDeclined)
{
    GetPass();
    const SharedQueue queue = Await(Cups().GetMatchmakingQueues(false)).at(0);
    Await(Granted(WithPass("Bo").JoinTournamentMatchmaking({queue->QueueId})));
    TournamentMatchmakingQueueViewModel offered = *queue;
    offered.OwnParticipation = {.Offer = {{TournamentMatchmakingOfferState::Open, 0, 2, Clock::UtcNow()}}};
    const Task<bool> joining = Cups().JoinMatchmaking(queue->QueueId);
    // The update is handed in before the joining is awaited, so the offer meets a request that has
    // no answer yet.
    Backend().OnTournamentMatchmakingUpdated(offered, TournamentMatchmakingUpdateReason::NewOffer);
    EXPECT_TRUE(Await(joining));
    Press("buttons.decline");
    WaitUntil([&] { return !Cups().GetMatchmakingParticipation(queue->QueueId); });
    EXPECT_TRUE(Await(Granted(Other("Bo").GetTournamentMatchmakingInfo())).OwnParticipation->Queueing);
}

TEST_F(Tournaments, AnAnswerThatIsRefusedPutsTheOfferBackUnlessANewerRecordHasCome)
{
    GetPass();
    // newer is copied before the offer is added, so it carries none; the count of 7 sets it apart.
    TournamentMatchmakingQueueViewModel offered = *Await(Cups().GetMatchmakingQueues(false)).at(0), newer = offered;
    offered.OwnParticipation = {.Offer = {{TournamentMatchmakingOfferState::Open, 1, 2, Clock::UtcNow()}}};
    newer.WaitingCount = 7;
    const auto push = [](const TournamentMatchmakingQueueViewModel& queue) {
        Backend().OnTournamentMatchmakingUpdated(queue, TournamentMatchmakingUpdateReason::DataPushed);
    };
    for (const bool accepts : {false, true})
        for (const bool isNewer : {false, true}) {
            push(offered);
            const Task<bool> answering = Cups().RespondToMatchmakingOffer(offered.QueueId, accepts); // the server knows of none
            if (isNewer) push(newer);
            EXPECT_FALSE(Await(answering));
            // Putting back the offer is right only if the cache still holds the edited record; a
            // push in between wins.
            EXPECT_TRUE(HaveEqualFields(*Cups().TryGetCachedQueue(offered.QueueId), isNewer ? newer : offered));
        }
}

TEST_F(Tournaments, AnOlderFillOfThePopupNeverFinishesOverANewerOne)
{
    open[0].State = TournamentState::Running;
    open[0].PersonalViewModel = {true, true};
    for (const TournamentViewModel& cup : open) Push(cup);
    line.Hold();
    // The first fill, for a running cup, waits for the list of lobbies, which the held line keeps
    // back; the second fill has been asked for by the time the line is mended.
    Lobbies().UpdateLobbies();
    ASSERT_FALSE(Lobbies().HasListed());
    TournamentInfoPopup::Open(Cups().TryGetCachedTournament(open[0].Id));
    TournamentInfoPopup& popup = *PopupManager::GetCurrentPopup<TournamentInfoPopup>();
    popup.SetData(Cups().TryGetCachedTournament(open[1].Id));
    line.Mend();
    Rest();
    EXPECT_EQ(popup.Header(), "B");
    EXPECT_EQ(popup.buttonData().back().text, "buttons.join");
}

TEST_F(Tournaments, TheStripRefillsThePopupWhenItsTimeIsUp)
{
    open[1].ReadyTime = Clock::UtcNow() + TimeSpan::FromSeconds(1.5);
    open[1].PersonalViewModel = {true};
    Push(open[1]);
    TournamentInfoPopup::Open(Cups().TryGetCachedTournament(open[1].Id));
    TournamentInfoPopup& popup = *PopupManager::GetCurrentPopup<TournamentInfoPopup>();
    const auto state = [&] { return popup.buttonData().back().state; };
    EXPECT_TRUE(state() == PopupButtonData::States::Disabled);
    // Thirty steps of a tenth of a second carry the popup past the 1.5 seconds left until
    // ReadyTime.
    for (int frame = 0; frame < 30; ++frame) Run(0.1);
    EXPECT_TRUE(state() == PopupButtonData::States::Selected);
    EXPECT_EQ(popup.DefaultSelectable(), popup.Buttons().front()->button()) << "who was about to close it does not confirm";
}

TEST_F(Tournaments, TheLinkOfThePassSignsUpAndThenConfirmsButNotWithAnotherOnesCode)
{
    // The state names the tournament, its colon written as %3A; a code of Bo's must not connect
    // this player.
    const std::string state = "tournament%3A" + open[0].Id.ToString();
    Follow(Format("cm_oauth_callback?code={0}&state={1}", CodeFor(Other("Bo")), state));
    Press("buttons.ok");
    EXPECT_FALSE(Cups().GetIsConnected());
    for (const bool isSecond : {false, true}) {
        Follow(Format("cm_oauth_callback?code={0}&state={1}", CodeFor(Backend()), state));
        WaitUntil([&] {
            const SharedTournament cup = Cups().TryGetCachedTournament(open[0].Id);
            return cup && (isSecond ? StandingIn(*cup).HasConfirmed : StandingIn(*cup).HasSignedUp);
        });
        Rest();
        // Asked of the server and not of the cache, which may run ahead of it.
        const TournamentPersonalViewModel own = StandingIn(Await(Granted(Backend().GetTournament(open[0].Id))));
        EXPECT_TRUE(own.HasSignedUp && own.HasConfirmed == isSecond);
    }
}

TEST_F(Tournaments, TheTimeToConfirmIsToldAgainOnlyWhenItHasBegunAgain)
{
    GetPass();
    ASSERT_TRUE(Await(Cups().JoinTournament(open[0].Id)));
    for (const double hoursAway : {0, 6}) { // the start is in five
        server.Stop();
        // Wait for the loss first, or the wait for the connection below would be met by the old
        // one.
        WaitUntil([] { return !Backend().IsConnected(); }, 0.25);
        // Six hours pass the start that lay five away, while with none the player comes back to
        // the same time to confirm and is told nothing.
        Clock::Advance(TimeSpan::FromHours(hoursAway));
        server.Start();
        WaitUntil([] { return Backend().IsConnected(); }, 0.25);
        Rest();
        const PopupBase* const notice = PopupManager::GetCurrentPopup();
        EXPECT_EQ(notice ? notice->Description() : "",
                  hoursAway > 0 ? Localization::Get("onlineview.tournament.notification.confirmation", "A") : "");
    }
    ForgiveLineErrors();
}

TEST_F(Tournaments, LinksOpenATournamentAndAQueueOverTheirList)
{
    Follow("opentournament?id=" + open[1].Id.ToString());
    WaitUntil([] { return PopupManager::IsPopupShowing<TournamentInfoPopup>(); });
    EXPECT_EQ(PopupManager::GetCurrentPopup()->Header(), "B");
    EXPECT_EQ(UIManager::Instance->CurrentScreen(), Screens::TournamentScreen);
    Follow("openmatchmakingqueue?id=" + Await(Granted(Backend().ListMatchmakingQueues())).at(0).QueueId.ToString());
    WaitUntil([] { return PopupManager::IsPopupShowing<TournamentMatchmakingInfoPopup>(); });
    EXPECT_EQ(PopupManager::GetCurrentPopup()->Header(), "Duel");
}

TEST_F(Tournaments, InAMatchNoClickOnTheMapClosesAQueuesOfferOrItsCall)
{
    GetPass();
    const Guid queue = Await(Cups().GetMatchmakingQueues(false)).at(0)->QueueId;
    Await(Cups().JoinMatchmaking(queue));
    // In a match HideCurrentPopup stands for a click on the map; pressing the button afterwards
    // succeeds only if the popup is still there.
    OpenMatch();
    Await(Granted(WithPass("Bo").JoinTournamentMatchmaking({queue})));
    Rest();
    PopupManager::HideCurrentPopup(); // as each click on the map does
    Press("buttons.confirm");
    Await(Granted(Other("Bo").RespondTournamentMatchmakingOffer({queue, true})));
    Rest();
    PopupManager::HideCurrentPopup();
    Press("buttons.gotogame");
    WaitUntil([&] { return PopupManager::IsPopupShowing<LobbyPopup>(); }, FRAME);
}

TEST_F(Tournaments, ALobbySaysHowLongItWaitsAndAsksBeforeItIsLost)
{
    LobbyGameViewModel lobby{.Id = BeInvitedBy("Bo"),
                             .Name = "A",
                             .OpponentCount = 1,
                             .ChallengermodeGameId = Guid::New(),
                             .StartTime = Clock::UtcNow() + TimeSpan::FromMinutes(5),
                             .Participators = {{{.UserId = Me(), .InvitationState = PlayerInvitationState::Invited},
                                                {.UserId = Guid::New(), .InvitationState = PlayerInvitationState::Accepted}}}};
    LobbyPopup::Open(lobby);
    Run(2);
    // Matches 04:50 to 04:59, which leaves room for the seconds that the test itself takes.
    EXPECT_THAT(PopupManager::GetCurrentPopup()->Description(), testing::HasSubstr("04:5"));
    Press("buttons.decline");
    EXPECT_EQ(PopupManager::GetCurrentPopup()->Description(), Localization::Get("onlineview.tournament.lobby.leave"));

    OpenMatch();
    // With half a minute to spare the text still says 5 minutes, not 4, after a moment has passed.
    lobby.StartTime = Clock::UtcNow() + TimeSpan::FromMinutes(5.5);
    Backend().OnLobbyInvitation(lobby);
    EXPECT_THAT(PopupManager::GetCurrentPopup()->Description(), testing::HasSubstr("5 minutes"));
    Press("buttons.gotogame");
    WaitUntil([&] { return LobbyPopup::Find(lobby.Id); }, FRAME);
    EXPECT_EQ(UIManager::Instance->CurrentScreen(), Screens::MultiplayerScreen);
}

TEST_F(Tournaments, AfterAThousandRandomDeedsCacheAndServerAgree)
{
    GetPass();
    std::vector<OtherPerson*> people;
    for (const char* const name : {"Bo", "Cy", "Di", "Ed", "Flo"}) people.push_back(&WithPass(name));
    Await(Cups().UpdateTournaments());
    // A fixed seed repeats the same draws; one more draw in the loop would change the deeds that
    // follow.
    std::mt19937 chance(50);
    Task<bool> own;
    for (int deed = 1; deed <= 1000; ++deed) {
        // About one deed in eight goes to the tournament that was called off, so refusals are
        // mixed in.
        const Guid id = chance() % 8 ? open[chance() % 2].Id : over.Id;
        const auto kind = chance() % 3;
        // About two in five deeds are the player's, two those of the others and one a refresh. The
        // player's own are awaited only before the next one or a comparison, so the rest overlap
        // with them.
        if (const auto who = chance() % 5; who < 2) {
            WaitUntil([&] { return own.IsDone(); });
            own = kind == 0   ? Cups().JoinTournament(id)
                  : kind == 1 ? Cups().ConfirmTournamentParticipation(id)
                              : Cups().LeaveTournament(id);
        } else if (who < 4) {
            OtherPerson& one = *people[chance() % people.size()];
            // The answer is not checked, as many of these are bound to be refused.
            Await(kind == 0 ? one.SignupToTournament({id}) : kind == 1 ? one.ConfirmTournament({id}) : one.LeaveTournament({id}));
        } else
            Cups().UpdateTournaments();
        PopupManager::RemoveAllPopups();
        // Cache and server are compared after each twentieth deed, fifty times in all, once
        // nothing is under way; between those they may differ.
        if (deed % 20) continue;
        WaitUntil([&] { return own.IsDone(); });
        Settle();
        for (const TournamentViewModel& truth : Listed()) {
            const TournamentViewModel& cached = *Cups().TryGetCachedTournament(truth.Id);
            ASSERT_EQ(cached.NumberRegistered, truth.NumberRegistered) << deed;
            ASSERT_EQ(cached.Members->size(), truth.Members->size()) << deed;
            ASSERT_TRUE(HaveEqualFields(StandingIn(cached), StandingIn(truth))) << deed;
        }
    }
}

TEST_F(Tournaments, ThreeQuickStepsThroughTheHighscoresEndWithTheThirdList)
{
    const auto third = static_cast<int32_t>(GameStateUtils::GetTribes(VersionManager::GAME_VERSION)[2]->type());
    // Written straight into the server's store, with ten seconds of patience should the server
    // have it locked.
    SQLite::Database(server.options.store.string(), SQLite::OPEN_READWRITE, 10'000)
        .exec(Format("INSERT INTO highscores VALUES ('{0}', {1}, 4321)", Me(), third));
    line.Hold();
    auto& screen = static_cast<HighScoreScreen&>(*UIManager::Instance->ShowScreen(Screens::Highscore));
    // Three requests are under way at once, and the answer to the last step decides, whatever
    // order they come in.
    for (const int step : {1, 2, 3}) screen.OnhorizontalListChanged(step);
    line.Mend();
    Rest();
    EXPECT_FALSE(screen.notice->IsOn());
    const StatsRowView& row = *screen.object.Below<StatsRowView>().at(0);
    EXPECT_EQ(row.labelField->text + ' ' + row.valueField->text, "1. Ada 4,321");
    EXPECT_TRUE(row.hightlight->IsActive());
}

TEST_F(Tournaments, WhileOneListOfHighscoresIsAwaitedNoOtherStandsInItsPlace)
{
    auto& screen = static_cast<HighScoreScreen&>(*UIManager::Instance->ShowScreen(Screens::Highscore));
    const auto isKnownAsEmpty = [&] { return screen.notice->IsOn(); };
    WaitUntil(isKnownAsEmpty);
    // A notice that a list is empty may not stand for one that has not come yet, while the list of
    // step 0 is known and shows its notice at once.
    line.Hold();
    screen.OnhorizontalListChanged(1);
    EXPECT_FALSE(isKnownAsEmpty());
    screen.OnhorizontalListChanged(0);
    EXPECT_TRUE(isKnownAsEmpty()) << "it has come before";
    screen.OnhorizontalListChanged(2);
    EXPECT_FALSE(isKnownAsEmpty());
    line.Mend();
    WaitUntil(isKnownAsEmpty);
}

TEST_F(Tournaments, WhoOpensTheHighscoresWhileTheLineComesBackHearsThatItDoes)
{
    line.Cut();
    WaitUntil([] { return Backend().ConnectionStatus == ConnectionStatus::Reconnecting; });
    // The broken line is not announced until a screen that needs it opens.
    EXPECT_FALSE(IsBannerShowing());
    auto& screen = static_cast<HighScoreScreen&>(*UIManager::Instance->ShowScreen(Screens::Highscore));
    EXPECT_TRUE(IsBannerShowing());
    line.Mend();
    WaitUntil([&] { return screen.notice->IsOn(); }, 0.25); // nobody is listed yet
    UIManager::Instance->OnBack();
    line.Cut();
    WaitUntil([] { return Backend().ConnectionStatus == ConnectionStatus::Reconnecting; });
    // The empty list was received before this second cut, so it can be shown without the line.
    UIManager::Instance->ShowScreen(Screens::Highscore);
    EXPECT_TRUE(screen.notice->IsOn()) << "it is known";
    ForgiveLineErrors();
}

TEST_F(Tournaments, ANewHighscoreStandsOnTheListWhereverThePlayerIsWhenItArrives)
{
    auto& screen = static_cast<HighScoreScreen&>(*UIManager::Instance->ShowScreen(Screens::Highscore));
    const auto shows = [&](const std::string& row) {
        const auto rows = screen.object.Below<StatsRowView>();
        return rows.empty() ? row.empty() : rows[0]->labelField->text + ' ' + rows[0]->valueField->text == row;
    };
    Rest();
    ASSERT_TRUE(shows("") && screen.notice->IsOn());
    // The score goes into the store behind the server's back, so the event is raised by hand.
    const auto beListed = [&](int score) {
        SQLite::Database(server.options.store.string(), SQLite::OPEN_READWRITE, 10'000)
            .exec(Format("INSERT OR REPLACE INTO highscores VALUES ('{0}', {1}, {2})", Me(), int(TribeData::Type::Zaraz), score));
        BackendEvents::OnHighscoreListed.Raise();
    };
    beListed(1000);
    WaitUntil([&] { return shows("1. Ada 1,000"); }, FRAME);

    // The next score is listed after the screen has been left, and the visit that follows must not
    // be content with the 1,000 it knows.
    UIManager::Instance->OnBack();
    beListed(2000);
    UIManager::Instance->ShowScreen(Screens::Highscore);
    WaitUntil([&] { return shows("1. Ada 2,000"); }, FRAME);

    screen.LoadHighScoreData(true); // the server answers before it hears of the next one
    // The sleep stops the frames but not the server, whose answer with 2000 can then be waiting
    // when the event comes. That old answer must not be the last word.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    beListed(3000);
    WaitUntil([&] { return shows("1. Ada 3,000"); }, FRAME);
}

} // namespace tournaments_test
