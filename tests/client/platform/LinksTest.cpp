/*
 * Follows links from their text to the screen, popup or tournament they lead to. The first tests
 * check the parsing, reading and printing of a DeepLink alone; the rest hand links to the
 * DeepLinkManager and watch its queue through the log, the screens and the popups. Links wait
 * there until the game can follow them, and an open question holds back those behind it. Tests
 * cut, hold and mend the line to the server, and the last one mixes a thousand links with random
 * input to check order and that nothing stays blocked.
 */
#include "backend/records/Json.h"
#include "backend/server/events/Programme.h"
#include "client/competitive/tournaments/TournamentInfoPopup.h"
#include "client/competitive/tournaments/TournamentManager.h"
#include "client/competitive/tournaments/TournamentMatchmakingInfoPopup.h"
#include "client/core/events/UIEvents.h"
#include "client/hud/notifications/NotificationBase.h"
#include "client/menus/consent/ServerConsentContainer.h"
#include "client/multiplayer/matches/checklist/LoginOverlay.h"
#include "client/platform/DeepLink.h"
#include "client/platform/deeplinks/DeepLinkManager.h"
#include "client/platform/deeplinks/LinkCmAccountIntent.h"
#include "client/ui/text/Localization.h"
#include "stage/system/OneRun.h"
#include "tests/support/HubTest.h"

#include <cstring>
#include <fstream>
#include <random>
#include <set>

namespace links_test {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::Pair;

// ---- Their form

TEST(DeepLink, IsKnownByItsHostAndPath)
{
    // Scheme, user, port, query, fragment and closing slashes are no part of the name. The host is
    // lowered but the path keeps its case: "OpenGame:80/#top" gives "opengame", while
    // "cm/V1/verify_account" keeps its V. Control characters and overlong texts make no link at
    // all.
    for (const auto& [text, name] : std::initializer_list<std::pair<std::string, std::string>>{
             {"quennoria://opengame?id=1", "opengame"},
             {"quennoria://opengame//?id=1", "opengame"},
             {"QUENNORIA://OpenGame:80/#top", "opengame"},
             {"quennoria://cm/v1/verify_account/", "cm/v1/verify_account"},
             {"quennoria://cm/V1/verify_account", "cm/V1/verify_account"},
             {"https://somebody@quennoria.example/opengame", "quennoria.example/opengame"},
             {"quennoria:opengame", "opengame"}, // but it has no host
             {"quennoria://", ""},
             {"opengame?", "no link"},
             {"1a://opengame", "no link"},
             {"://opengame", "no link"},
             {"", "no link"},
             {"quennoria://open\ngame", "no link"},
             {"quennoria://opengame\x7f", "no link"},
             {"quennoria://opengame?id=" + std::string(8200, '1'), "no link"}}) {
        const std::optional<DeepLink> link = DeepLink::Parse(text);
        EXPECT_EQ(link ? link->Name() : "no link", name) << text;
    }
    EXPECT_THAT(DeepLink::Parse("quennoria:opengame")->host, IsEmpty());
}

TEST(DeepLink, ItsQueryStaysAsItIsWritten)
{
    const auto read = [](const std::string& query) { return DeepLink::Parse("quennoria://x?" + query)->QueryMap(); };
    // The escape %3A is not decoded, so whoever reads the state has to do that. The fragment is
    // cut off first, hence id=2 does not appear.
    EXPECT_THAT(read("code=a&state=tournament%3A1#id=2"), ElementsAre(Pair("code", "a"), Pair("state", "tournament%3A1")));
    // A second question mark before the first key is skipped, the first of several equal keys
    // wins, and a key without an equals sign is dropped.
    EXPECT_THAT(read("?id=1&id=2&&id"), ElementsAre(Pair("id", "1")));
    // An empty key and an empty value are both kept. A value ends at the next equals sign, so
    // "c=d=e" yields "d".
    EXPECT_THAT(read("id=&=b&c=d=e"), ElementsAre(Pair("", "b"), Pair("c", "d"), Pair("id", "")));
    EXPECT_THAT(read("id"), IsEmpty());
}

TEST(DeepLink, ItsSecretsAreNeverPrinted)
{
    for (const std::string text :
         {"quennoria://cm/v1/verify_account?ott=SECRET", "quennoria://x?a=1&code=SE=CR/ET?code=SECRET&b=2",
          "quennoria://x??OTT=SECRET;x#code=SECRET", "quennoria://x/code=SECRET"}) {
        // The halves "SE" and "ET" are looked for, not the whole word, because one link breaks its
        // secret up with "=" and "/". Hiding that stopped at such a sign would still print the
        // rest.
        const std::string printed = DeepLink::Parse(text)->Printed();
        EXPECT_THAT(printed, testing::AllOf(Not(HasSubstr("SE")), Not(HasSubstr("ET")), HasSubstr("quennoria://"))) << text;
    }
    // The key "encode" merely ends in "code", so its value must stay readable.
    EXPECT_EQ(DeepLink::Parse("quennoria://x?encode=1&b=2")->Printed(), "quennoria://x?encode=1&b=2");
}

// ---- Where they lead

class Links : public HubTest {
protected:
    static DeepLinkManager& Queue() { return GameManager::GetDeepLinkManager(); }

    // Hands the link over and lets the game come to rest, so it suits links that need no answer.
    // Tests that look at a link halfway call Process themselves and wait for what they need.
    void Follow(const std::string& link)
    {
        Queue().Process(link);
        Idle();
    }
    /// What the log says of links, without the tag.
    std::vector<std::string> TakeLinkLines()
    {
        std::vector<std::string> lines;
        // Takes the whole log and keeps the lines about links; the others are lost to later calls.
        // The tag with its space is 14 characters long.
        for (const std::string& line : std::exchange(everything.lines, {}))
            if (const size_t tag = line.find("[DeepLinking] "); tag != line.npos) lines.push_back(line.substr(tag + 14));
        return lines;
    }
    // Starts a sign-in flow at the server and takes all that follows the first equals sign of its
    // address as the code. It needs a player who is signed in and a line that is up.
    std::string NewCode()
    {
        const std::string address = *Await(Granted(Backend().StartOauthFlow({}))).Url;
        return address.substr(address.find('=') + 1);
    }

    LogRecorder everything;
};

TEST_F(Links, WaitForTheMenuAndAreFollowedInTheirOrder)
{
    Stage::Open("Boot");
    // Goes no further than the manager's existence, so the links below come before there is a menu
    // to show them on.
    RunUntil([] { return GameManager::Instance(); });
    for (const char* const link : {"quennoria://multiplayerscreen?n=1", "quennoria://multiplayerscreen?n=1", "quennoria:nothing",
                                   "quennoria://newgame?tribe=1", "quennoria://nowhere?code=1", "no link"})
        Queue().Process(link);
    // Comes from another thread, and join() makes sure that it has been handed over before the log
    // is read. Its line is still missing from the first list and appears once the game runs again.
    std::thread([] { Queue().Process("quennoria://multiplayerscreen?n=2"); }).join();
    // The second equal link is blocked by the first, which is still waiting. A link without a host
    // counts as empty, unknown ones are refused on arrival, and the code is printed as an
    // ellipsis.
    EXPECT_THAT(
        TakeLinkLines(),
        ElementsAre("processing: quennoria://multiplayerscreen?n=1", "processing: quennoria://multiplayerscreen?n=1",
                    "Intent quennoria://multiplayerscreen?n=1 was blocked from queue by quennoria://multiplayerscreen?n=1",
                    "received empty intent.", "processing: quennoria://newgame?tribe=1",
                    "could not process intent: quennoria://newgame?tribe=1", "unknown intent: quennoria://nowhere?code=…"));
    Idle();
    EXPECT_THAT(TakeLinkLines(), ElementsAre("processing: quennoria://multiplayerscreen?n=2",
                                             "processing intent: quennoria://multiplayerscreen?n=1", "processed intent.",
                                             "processing intent: quennoria://multiplayerscreen?n=2", "processed intent."));
    EXPECT_EQ(UIManager::Instance->CurrentScreen(), Screens::MultiplayerScreen);
}

TEST_F(Links, EightStartsAtOnceLeaveOneGameThatGetsAllOfThem)
{
    constexpr int STARTS = 8;
    Boot();
    std::atomic<OneRun*> game = nullptr;
    std::atomic<int> ended = 0;
    std::vector<std::thread> starts;
    for (int i = 0; i < STARTS; ++i)
        starts.emplace_back([&, i] {
            auto run = std::make_unique<OneRun>(DataFolder());
            // Begin succeeds for the one start that becomes the game. Its run is released so that
            // it outlives this thread, while the other runs end with theirs.
            if (run->Begin("quennoria://nowhere?n=" + std::to_string(i))) game = run.release();
            // Counted after the pointer is stored, so the loop below cannot end before the game is
            // known.
            ++ended;
        });
    // The threads are joined after this loop, not before, so that this one can keep the game
    // running and listening while the starts hand their links over.
    for (; ended < STARTS; Run())
        if (game) game.load()->Listen();
    for (std::thread& start : starts) start.join();
    // Takes back ownership of the released run, so that it is destroyed at the end of the test.
    const std::unique_ptr<OneRun> owned(game.load());
    const std::vector<std::string> lines = TakeLinkLines();
    // The set shows that eight different links came, the count after it that none came twice.
    EXPECT_EQ(std::set(lines.begin(), lines.end()).size(), size_t(STARTS));
    EXPECT_EQ(lines.size(), size_t(STARTS));
}

TEST_F(Links, LeadOutOfAMatchIntoALobby)
{
    SignIn();
    OpenMatch();
    const Guid id = Await(OnlineMatches::OpenLobby(Other("Bo"), RoomyLobby()));
    Follow(DeepLink::ToGame(id));
    EXPECT_TRUE(LobbyPopup::Find(id));
    EXPECT_EQ(UIManager::Instance->CurrentScreen(), Screens::MultiplayerScreen);
    EXPECT_FALSE(UIBlackFader::IsShowing());
}

TEST_F(Links, WhoGivesOneUpHasMetNoError)
{
    SignIn();
    const Guid match = StartMatchWith("Bo");
    DismissAll(); // which tells of it
    // With the line held the match cannot arrive, so the loading lasts long enough to be given up.
    line.Hold();
    Queue().Process("quennoria://openstartedgame?id=" + match.ToString());
    WaitUntil([this] { return Manager().IsLoadingGame(); }, FRAME);
    // Lets the loading go on until the black screen offers its back button, which the next line
    // requires before it is pressed.
    Run(2.1);
    ASSERT_TRUE(UIBlackFader::instance->backButton->object.IsActive());
    UIBlackFader::instance->backButton->OnButtonClicked();
    Run(1);
    EXPECT_FALSE(UIBlackFader::IsShowing() || Manager().IsLoadingGame() || PopupManager::PopupShowing());
    line.Mend();
    EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(Links, AnInvitationWaitsForANewcomerToGoOnline)
{
    Boot();
    const Guid lobby = Await(OnlineMatches::OpenLobby(Other("Bo"), RoomyLobby()));
    const auto agree = [] { ServerConsentContainer::SetHasServerConsentAndLogin(true, true); };
    for (const std::string& link : {"quennoria://joinlobby?id=" + lobby.ToString(), DeepLink::ToGame(lobby)})
        for (const bool stays : {true, false}) {
            // Withdraws the consent and closes the connection, because the round before has left
            // both in place.
            SettingsUtils::HasServerConsent.Set(false);
            Await(Backend().CloseConnection());
            Follow(link);
            EXPECT_EQ(UIManager::Instance->CurrentScreen(), Screens::MultiplayerScreen);
            if (!stays) UIManager::Instance->OnBack();
            Idle();
            agree();
            // Whoever went back gets no lobby, so in that case the connection alone is waited for.
            WaitUntil([&] { return Backend().IsConnected() && (!stays || LobbyPopup::Find(lobby)); }, FRAME);
            // Gives a lobby that opens wrongly the time to appear; checked at once, its absence
            // would prove little.
            Rest();
            EXPECT_EQ(LobbyPopup::Find(lobby) != nullptr, stays) << link;
            PopupManager::RemoveAllPopups();
        }
}

TEST_F(Links, AThrowEndsOnlyTheLinkThatItHits)
{
    SignIn();
    const Guid lobby = BeInvitedBy("Bo");
    PopupManager::RemoveAllPopups();
    const Owner somebody;
    // Throws as soon as a popup is shown, which hits the first link while it opens the lobby. The
    // second link must still get its turn and fail for its own reason, its invalid id.
    Subscription fails = UIEvents::OnPopupStackChanged.Add(somebody, [] {
        if (PopupManager::PopupShowing()) throw std::runtime_error("somebody has failed");
    });
    Queue().Process(DeepLink::ToGame(lobby));
    Queue().Process("quennoria://openstartedgame?id=none");
    WaitUntil([] { return !Queue().IsProcessing(); }, FRAME);
    // Ended before the cleaning up, so that nothing after this line can meet the throw.
    fails.End();
    PopupManager::RemoveAllPopups();
    Idle();
    EXPECT_FALSE(UIBlackFader::IsShowing());
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("somebody has failed"), HasSubstr("invalid game id")));
}

// ---- The tournament pass

TEST_F(Links, AQuestionThatNobodyAnswersHoldsNobodyUp)
{
    SignIn();
    const std::string code = NewCode(), ask = "quennoria://cm/v1/verify_account?ott=" + code;
    Follow(ask);
    ASSERT_TRUE(PopupManager::PopupShowing());
    Queue().Process("quennoria://cm/v1/verify_account?ott=another");
    Queue().Process("quennoria://multiplayerscreen");
    Run(1);
    // The open question keeps its link under way, and so the link to the multiplayer screen has to
    // wait behind it.
    EXPECT_TRUE(Queue().IsProcessing());
    EXPECT_EQ(UIManager::Instance->CurrentScreen(), Screens::StartScreen);
    // Closes the question without an answer. That must count as an end, or the queue would stand
    // still for good.
    PopupManager::RemoveAllPopups();
    Idle();
    EXPECT_EQ(UIManager::Instance->CurrentScreen(), Screens::MultiplayerScreen);

    // The same link is accepted again, since its first run is over.
    Follow(ask);
    Press("buttons.ok");
    WaitUntil([] { return !Queue().IsProcessing(); }, FRAME);
    EXPECT_TRUE(Await(Granted(Backend().GetChallengermodeConnectionStatus())).IsConnected);
    // The code must not turn up in any line of the log, whoever wrote it.
    for (const std::string& line : everything.lines) EXPECT_THAT(line, Not(HasSubstr(code)));
}

using LinksWithoutServer = GameTest;

TEST_F(LinksWithoutServer, SayThatTheyNeedOneAndLeaveTheMatchOpen)
{
    constexpr const char* WAITING = LinkCmAccountIntent::VERIFICATION_URI_KEY;
    OpenMatch();
    AnswerAll();
    // Each of these links needs a server and must end in the same popup, with the match left open
    // behind it.
    for (const char* const link : {"opengame?id=1", "joinlobby?id=1", "opentournament", "cm/v1/verify_account?ott=1"}) {
        GameManager::GetDeepLinkManager().Process(Format("quennoria://{0}", link));
        Idle();
        ASSERT_TRUE(PopupManager::PopupShowing()) << link;
        EXPECT_EQ(PopupManager::GetCurrentPopup()->Description(), Localization::Get("deeplink.noserver"));
        PopupManager::RemoveAllPopups();
    }
    // A link stored by an earlier run is different: nobody has just tapped it, so it stays stored
    // and no popup appears.
    Preferences::SetText(WAITING, "quennoria://cm/v1/verify_account?ott=1");
    GameManager::GetDeepLinkManager().ProcessIntents();
    Idle();
    EXPECT_FALSE(PopupManager::PopupShowing());
    EXPECT_TRUE(Preferences::Has(WAITING)); // for a start with a server
    EXPECT_TRUE(Manager().IsLevelLoaded());
}

TEST_F(Links, WhatCannotBeVerifiedYetComesBackWithTheConnection)
{
    constexpr const char* WAITING = LinkCmAccountIntent::VERIFICATION_URI_KEY;
    Boot();
    Follow("quennoria://cm/v1/verify_account?ott=1"); // nobody has agreed to a server
    // The link is written to the preferences, from where it is taken up again after a sign-in.
    EXPECT_EQ(Preferences::GetText(WAITING), "quennoria://cm/v1/verify_account?ott=1");
    EXPECT_TRUE(PopupManager::IsPopupShowing<BasicPopup>(LinkCmAccountIntent::CM_VERIFICATION_POPUP_ID));
    Press("buttons.ok");
    EXPECT_TRUE(LoginOverlay::Get()->object.IsActive());
    Follow("quennoria://multiplayerscreen");
    EXPECT_FALSE(LoginOverlay::Get()->object.IsActive()); // it would lie over that screen
    PopupManager::RemoveAllPopups();

    SettingsUtils::HasServerConsent.Set(true);
    line.Cut();
    // Moves the clock past the pause between two attempts to log in, so that the cut line is met
    // by a real attempt.
    Clock::Advance(TimeSpan::FromSeconds(LoginManager::RETRY_TIME));
    Follow("quennoria://cm/v1/verify_account?ott=1");
    EXPECT_TRUE(PopupManager::IsPopupShowing<BasicPopup>(LinkCmAccountIntent::CM_LOGIN_POPUP_ID));
    PopupManager::RemoveAllPopups();
    ForgiveLineErrors();
    line.Mend();
    Clock::Advance(TimeSpan::FromSeconds(LoginManager::RETRY_TIME));
    SignIn();
    // No link is handed over here: the stored one has to come back by itself once the player is
    // signed in.
    Idle();
    ASSERT_TRUE(PopupManager::PopupShowing());
    EXPECT_EQ(PopupManager::GetCurrentPopup()->Header(), Localization::Get("esport.verifyaccount.title"));
    EXPECT_FALSE(Preferences::Has(WAITING));
    Press("buttons.back");
    EXPECT_FALSE(Queue().IsProcessing());

    // A stored text that is no link is removed, or it would be tried again at each start.
    Preferences::SetText(WAITING, "no link");
    Queue().ProcessIntents();
    EXPECT_FALSE(Preferences::Has(WAITING));
}

TEST_F(Links, ThePassClosesNoPopupButItsOwn)
{
    SignIn();
    const std::string link = "quennoria://cm_oauth_callback?state=tournament%3a1&code=";
    Queue().Process(link + NewCode());
    // The pass shows a popup while it works and has to close it again when it is done.
    WaitUntil([] { return !PopupManager::PopupShowing(); }, FRAME);
    EXPECT_TRUE(GameManager::GetTournamentManager().GetIsConnected());

    Queue().Process(link + NewCode());
    ASSERT_TRUE(PopupManager::PopupShowing());
    // Takes the pass's own popup away while it is still working. When it ends, it must notice that
    // the popup showing now is another one, even though the object is the same.
    PopupManager::RemoveAllPopups();
    PopupManager::ShowErrorPopup("This one stays"); // the same object, out of its pool
    WaitUntil([] { return !Queue().IsProcessing(); }, FRAME);
    Run(1);
    ASSERT_TRUE(PopupManager::PopupShowing());
    EXPECT_EQ(PopupManager::GetCurrentPopup()->Description(), "This one stays");
}

TEST_F(Links, ThePassWaitsForTheLineAndItIsSaidWhenThatStaysAway)
{
    SignIn();
    // The round in which the line stays away comes last, because it leaves the line cut and its
    // popup open for the check after the loop.
    for (const bool comesBack : {true, false}) {
        // The code is fetched before the cut, since the server has to give it out.
        const std::string link = "quennoria://cm_oauth_callback?code=" + NewCode();
        line.Cut();
        WaitUntil([] { return Backend().ConnectionStatus == ConnectionStatus::Reconnecting; });
        Queue().Process(link);
        if (comesBack) line.Mend();
        WaitUntil([] { return !Queue().IsProcessing(); }, 0.1);
        Run(1);
        // With the line back the pass ends quietly and connects; without it a popup must tell of
        // the failure.
        EXPECT_EQ(PopupManager::PopupShowing(), !comesBack);
        if (comesBack) EXPECT_TRUE(GameManager::GetTournamentManager().GetIsConnected());
    }
    EXPECT_EQ(PopupManager::GetCurrentPopup()->Description(), Localization::GetErrorMessage(ErrorCode::ConnectionError));
    ForgiveLineErrors();
}

TEST_F(Links, ThePassLeadsIntoTheTournamentForWhichThePlayerSetOut)
{
    const auto in = [](double hours) { return Clock::UtcNow() + TimeSpan::FromHours(hours); };
    // Stopped while its programme is written, so that the next start begins with these events.
    server.Stop();
    // Sets the server's option and opens the file at that path in one step. The stream is a
    // temporary and closes at the end of the statement, so the file is complete before the server
    // starts.
    std::ofstream(server.options.events = server.options.store.parent_path() / "events.json")
        << ToJson(Server::Programme{.Tournaments = {{.Key = "a", .Name = "A", .Slots = 8, .Ready = in(6), .Start = in(7)}},
                                    .Queues = {{.Key = "duel", .Name = "Duel", .Slots = 2}}});
    server.Start();
    SignIn();
    const Guid cup = Await(Granted(Backend().GetTournamentList({}))).Tournaments->front().Id;
    const Guid duel = Await(Granted(Backend().ListMatchmakingQueues())).front().QueueId;

    Queue().Process("quennoria://openmatchmakingqueue?id=" + duel.ToString());
    WaitUntil([] { return PopupManager::IsPopupShowing<TournamentMatchmakingInfoPopup>(); }, FRAME);
    PopupManager::RemoveAllPopups();
    Queue().Process("quennoria://opentournament?id=" + cup.ToString());
    WaitUntil([] { return PopupManager::IsPopupShowing<TournamentInfoPopup>(); }, FRAME);
    UIManager::Instance->ShowScreen(Screens::StartScreen);

    Queue().Process(Format("quennoria://cm_oauth_callback?code={0}&state=tournament%3A{1}", NewCode(), cup));
    // The server has to say so, for the game already shows what it is still asking for.
    const auto hasJoined = [&] { return Await(Granted(Backend().GetTournament(cup))).PersonalViewModel->HasSignedUp; };
    // The screen is checked first, so the server is not asked until the game shows the tournament.
    WaitUntil([&] { return UIManager::Instance->CurrentScreen() == Screens::TournamentScreen && hasJoined(); }, FRAME);

    // Leaves the tournament again; otherwise hasJoined() would already be true before the second
    // pass.
    Await(GameManager::GetTournamentManager().LeaveTournament(cup));
    OpenMatch();
    AnswerAll();
    Queue().Process(Format("quennoria://cm_oauth_callback?code={0}&state=tournament%3A{1}", NewCode(), cup));
    // During a match the player is told by a card instead of being taken to the tournament's
    // screen. An entry may be null, hence the check before its text is read.
    const auto isTold = [] {
        return std::ranges::any_of(NotificationManager::instance->Notifications(), [](const Ref<NotificationBase>& card) {
            return card && card->description->text == Localization::Get("esport.entered.signedup");
        });
    };
    WaitUntil(isTold, FRAME);
    EXPECT_TRUE(hasJoined() && Manager().IsLevelLoaded());
}

// ---- All at once

/// What a person does with a finger, without waiting for anything.
void DisturbAtRandom(GameManager& manager, std::mt19937& chance)
{
    // Of the six cases the last two do nothing, so about a third of the calls leave the game to
    // itself.
    switch (chance() % 6) {
    case 0:
        if (!manager.IsLevelLoaded()) manager.ResumeSingleplayerGame();
        break;
    case 1:
        if (manager.IsLevelLoaded()) GameManager::ReturnToMenu();
        break;
    case 2:
        PopupManager::RemoveAllPopups();
        break;
    case 3:
        // Presses the back button of the black screen, if there is one just now; without it
        // nothing happens.
        if (Control* const back = UIBlackFader::IsShowing() ? UIBlackFader::instance->DefaultSelectable() : nullptr)
            back->object.Get<UIButtonBase>()->OnButtonClicked();
        break;
    default:
        break;
    }
}

TEST_F(Links, AThousandInTheMiddleOfEverythingLeaveTheInputFree)
{
    constexpr int COUNT = 1000, MOST_AT_ONCE = 12;
    SignIn();
    OpenMatch();
    Leave();
    const std::string lobby = BeInvitedBy("Bo").ToString(), match = StartMatchWith("Cy").ToString(),
                      nothing = Guid::New().ToString();
    const std::vector<std::string> places{
        "opengame?id=" + lobby,         "opengame?id=" + match,  "opengame?id=" + nothing,     "opengame",
        "openstartedgame?id=" + match,  "joinlobby?id=" + lobby, "joinlobby?id=" + nothing,    "multiplayerscreen?",
        "opentournament?id=" + nothing, "openmatchmakingqueue?", "cm/v1/verify_account?ott=1", "cm_oauth_callback?code=1"};
    TakeLinkLines();
    // The fixed seed gives the same sequence of links and disturbances in each run.
    std::mt19937 chance(1);
    for (int sent = 0; sent < COUNT;) {
        // A burst has 0 to 11 links. The second condition ends the last burst early, so that
        // exactly COUNT are sent.
        for (int burst = chance() % MOST_AT_ONCE; burst > 0 && sent < COUNT; --burst, ++sent) {
            // The running number makes each link different, so none is blocked as equal to a
            // waiting one and its place can be found in the log.
            const std::string link = Format("quennoria://{0}&n={1}", places[chance() % places.size()], sent);
            // About a quarter come from another thread. It is joined at once, so the order of
            // sending stays defined.
            if (chance() % 4 == 0)
                std::thread([link] { Queue().Process(link); }).join();
            else
                Queue().Process(link);
        }
        for (int i = chance() % 30; i > 0; --i) {
            Run(0.1, 20);
            DisturbAtRandom(*GameManager::Instance(), chance);
        }
    }
    WaitUntil(
        [&] {
            // Popups are cleared on each check, because a question that nobody answers would hold
            // the queue up. The wait ends when nothing is under way or queued.
            PopupManager::RemoveAllPopups();
            return !Queue().IsProcessing() && !Queue().ShouldProcessQueued() && WhatIsUnderWay().empty();
        },
        FRAME);

    std::vector<std::string> came, followed;
    for (const std::string& line : TakeLinkLines())
        for (auto& [beginning, links] : {std::pair{"processing: ", &came}, {"processing intent: ", &followed}})
            if (line.starts_with(beginning)) links->push_back(line.substr(strlen(beginning)));
    auto next = came.begin();
    for (const std::string& link : followed) {
        // The search goes on from the last hit, so the links followed must appear in the order in
        // which they came, though some may be left out. With a, b, c received, a then c passes; c
        // then a finds no a behind c and fails.
        next = std::find(next, came.end(), link);
        ASSERT_NE(next, came.end()) << link << " has overtaken another one";
    }
    // More than 500 have to be followed, or the check of the order would pass with an almost empty
    // list.
    EXPECT_GT(followed.size(), size_t(COUNT / 2));
    EXPECT_TRUE(InputManager::IsEnabled(InputManager::AllInputs));
    EXPECT_FALSE(UIBlackFader::IsShowing() || IsBannerShowing());
    TakeErrors(); // of those that lead nowhere
}

} // namespace links_test
