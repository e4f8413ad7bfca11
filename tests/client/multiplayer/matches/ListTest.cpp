/*
 * Checks the match list and its neighbours (replays, tournaments, ladders, the login overlay) in a
 * running client that talks to a server under the test's control. A test typically signs in, opens
 * the list, changes something on the server, on the line or on the disk, lets frames run and then
 * reads the rows, labels and popups that result. Server, line, clock and the static managers are
 * shared state, so the order of steps matters: a line that was cut or held has to be mended before
 * anything can be awaited from the server again.
 */
#include "client/core/storage/Paths.h"
#include "client/core/storage/VersioningInfoHolder.h"
#include "client/menus/setup/SetupRequests.h"
#include "client/menus/setup/SetupTexts.h"
#include "client/multiplayer/matches/checklist/LoginDetails.h"
#include "client/multiplayer/matches/checklist/LoginOverlay.h"
#include "client/multiplayer/matches/hub/MultiplayerSelectionScreen.h"
#include "client/multiplayer/matches/rows/GameInfoTimer.h"
#include "client/multiplayer/matches/rows/MultiplayerInfoRow.h"
#include "client/multiplayer/matches/rows/ReplayGameInfoRow.h"
#include "client/ui/text/Localization.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/system/Files.h"
#include "tests/support/HubTest.h"

#include <SQLiteCpp/SQLiteCpp.h>

namespace list_test {

namespace fs = std::filesystem;

struct MatchList : HubTest {
    // The count has to match exactly, so surplus rows keep this waiting just as missing ones do.
    void WaitForRows(size_t count)
    {
        WaitUntil([count] { return Rows<GameInfoRow>().size() == count; });
    }
};

// Goes through 2 notices, 2 states of the line and 56 combinations, 224 in all. In each of them
// the saved match has to have its row and the button for a new game has to be usable; what the
// server adds depends on the combination.
TEST_F(MatchList, HasTheMatchesAtThisDeviceAndAWayOnWhateverTheServerDoes)
{
    SignIn();
    const Guid here = SaveMatchAtThisDevice();
    OpenList();
    const auto address = Config::server;
    for (const bool isSwitchedOn : {true, false}) {
        server.options.notices = options.data / "notices.json";
        // An empty object leaves the network on, while feature 2 among the disabled ones turns it
        // off. The assertion on IsNetworkEnabled confirms this before any combination is tried.
        // The file is replaced before the restart, so the new server finds it from its start.
        ReplaceFile(server.options.notices, isSwitchedOn ? "{}" : R"({"Disabled": [{"Feature": 2}]})");
        Await(Backend().CloseConnection());
        server.Stop();
        server.Start();
        // The second half of the previous pass left the line cut, and without mending it the next
        // SignIn could not reach the server.
        line.Mend();
        Backend().ConnectionStatus = ConnectionStatus::Disconnected; // whatever it was made to say
        Run(LoginManager::RETRY_TIME + 1, 1);
        SignIn();
        Await(GameManager::GetVersioningInfoHolder().LoadVersionInformation());
        ASSERT_EQ(GameManager::IsNetworkEnabled(), isSwitchedOn);
        // Combinations without a token invalidate it, so the one from this sign-in is kept and put
        // back before each combination.
        const auto token = Backend().ClientUserData;

        for (const bool isReached : {true, false}) {
            // The comma puts both steps under the condition. The connection is closed while the
            // line still carries it, and only then is the line cut.
            if (!isReached) Await(Backend().CloseConnection()), line.Cut();
            // The lowest three bits are the flags and the rest is the status, from 0 to 6.
            // Combination 29 is 3 * 8 + 5: there is a server, no consent, a token, and the status
            // is 3.
            for (int combination = 0; combination < 8 * 7; ++combination) {
                SCOPED_TRACE(Format("switch {0}, line {1}, combination {2}", isSwitchedOn, isReached, combination));
                const bool hasServer = combination & 1, hasConsent = combination & 2, hasToken = combination & 4;
                const auto status = ConnectionStatus(combination / 8);
                // Leaves the screen before the state changes, so that ShowScreen opens it with the
                // whole combination in place.
                UIManager::Instance->OnBack();
                Config::server = hasServer ? address : "";
                SettingsUtils::HasServerConsent.Set(hasConsent);
                Backend().ClientUserData = token;
                if (!hasToken) Backend().InvalidateToken();
                Backend().ConnectionStatus = status;
                UIManager::Instance->ShowScreen(Screens::MultiplayerScreen);
                WaitUntil([&] { return RowOf(here); });
                Run(3 * FRAME);

                EXPECT_TRUE(RowOf(here));
                EXPECT_TRUE(List().object.Find("../Hub/Tray/NewGame")->Get<Control>()->IsUsable());
                // The checklist has rows in one case only: there is a server and the consent is
                // missing. Without a server there is nothing to consent to.
                EXPECT_EQ(Rows<LoginDetails>().front()->Rows().empty(), !hasServer || hasConsent);
                const bool hasFailed = status == ConnectionStatus::ConnectionFailed || status == ConnectionStatus::Disconnected;
                // The branches go by precedence: a missing server hides the info rows, then a
                // disabled network asks for an update whatever the status is, and only then does a
                // failed connection offer to reconnect. Combinations that fit no branch are held
                // to the three checks above alone.
                if (!hasServer) {
                    EXPECT_THAT(Rows<MultiplayerInfoRow>(), testing::IsEmpty());
                } else if (hasConsent && !isSwitchedOn) {
                    EXPECT_EQ(Rows<MultiplayerInfoRow>().front()->description->text,
                              Localization::Get("versioning.updatenetwork"));
                } else if (hasConsent && !isReached && hasFailed) {
                    EXPECT_EQ(Rows<ButtonRow>().at(0)->buttonComp->text(), Localization::Get("buttons.reconnect"));
                }
            }
        }
    }
    ForgiveLineErrors();
}

// A list that could not be loaded has to offer a retry and the error, and must not claim that
// there is nothing in it. Once the server answers again, the same screens have to recover.
TEST_F(MatchList, WhatTheServerRefusesIsNoEmptyList)
{
    Manager();
    // One second before midnight, so the login still happens on Sunday and succeeds. The two
    // seconds added after it make it Monday, and from then on the requests for the lists are
    // refused.
    Clock::Advance(DateTime({2026, 1, 4, 23, 59, 59}) - Clock::UtcNow()); // on a Sunday
    const auto rename = [&](const char* from, const char* to) {
        // The database object is a temporary, so this second connection to the server's file is
        // closed again at the end of the statement and holds no lock while the server works.
        SQLite::Database(server.options.store.string(), SQLite::OPEN_READWRITE)
            .exec(Format("ALTER TABLE {0} RENAME TO {1}", from, to));
    };
    rename("weeks", "lost"); // on Mondays the server reads them before all else, and so refuses everything
    AccountManager::SetAlias("Ada");
    SettingsUtils::HasServerConsent.Set(true);
    GameManager::GetLoginManager().Login(true, false);
    WaitUntil([] { return Backend().IsConnected(); }); // and has not asked for any list yet
    Clock::Advance(TimeSpan::FromSeconds(2));

    const std::pair<Screens, const char*> lists[] = {{Screens::ReplaysScreen, "onlineview.noreplays.title"},
                                                     {Screens::MultiplayerScreen, "onlineview.nogames.first"},
                                                     {Screens::TournamentScreen, "onlineview.tournaments.info.notournaments"},
                                                     {Screens::LadderScreen, "onlineview.noladders"}};
    // The refusing round comes first, while the table is missing. The second round puts the table
    // back and visits the same four screens.
    for (const bool refuses : {true, false}) {
        if (!refuses) rename("lost", "weeks");
        for (const auto& [screen, emptyKey] : lists) {
            SCOPED_TRACE(Format("{0}, refuses {1}", screen, refuses));
            const Object& list = UIManager::Instance->ShowScreen(screen)->object;
            const auto shows = [&](std::string_view key) {
                // Looks for the text as a part of any label below the screen, so it is found even
                // where a label says more than that.
                return std::ranges::any_of(list.Below<Label>(), [text = Localization::Get(key)](const Label* label) {
                    return label->text.find(text) != std::string::npos;
                });
            };
            WaitUntil([&] { return shows("list.retry") == refuses; }, FRAME);
            Rest();
            EXPECT_EQ(shows("error.code.500"), refuses);
            // Only a refusal forbids the text for an empty list. In the second round it may or may
            // not be there.
            EXPECT_FALSE(refuses && shows(emptyKey));
            // Several requests can fail for one screen, but they must not pile up popups.
            EXPECT_LE(PopupManager::OpenPopups().size(), 1u);
            PopupManager::RemoveAllPopups();
            UIManager::Instance->OnBack();
        }
    }
    // Whatever was logged as an error has to come from the renamed table, so an unrelated failure
    // does not slip through.
    EXPECT_THAT(TakeErrors(), testing::Each(testing::HasSubstr("no such table")));
}

// Each visit has to show at once what the visit before knew, and add the newly ended match when
// the answer comes. With one match ended it shows 0 rows and then 1, with two it shows 1 and then
// 2.
TEST_F(MatchList, WhatHasEndedSinceTheLastVisitCanBeWatched)
{
    SignIn();
    const Object& list = UIManager::Instance->GetScreen(Screens::ReplaysScreen)->object;
    for (size_t ended = 0; ended < 3; ++ended) {
        if (ended > 0) Await(Granted(Other("Bo").Resign({StartMatchWith("Bo")})));
        Rest();
        DismissAll();
        // Held before the screen opens, so rows that are there after three frames cannot come from
        // the server's answer.
        line.Hold();
        UIManager::Instance->ShowScreen(Screens::ReplaysScreen);
        Run(3 * FRAME);
        // The first pass needs its own case, because ended is unsigned and 0 - 1 would wrap around
        // to a huge number.
        EXPECT_EQ(list.Below<ReplayGameInfoRow>().size(), ended > 0 ? ended - 1 : 0) << "what is known stands there at once";
        line.Mend();
        WaitUntil([&] { return list.Below<ReplayGameInfoRow>().size() == ended; }, FRAME);
        UIManager::Instance->OnBack();
    }
}

// With 30 saves and 60 online matches, a burst of pushes has to end in a single build that keeps
// rows, scroll position and selection.
TEST_F(MatchList, ManyPushesMakeOneBuildThatReadsNoSaveAndKeepsItsPlace)
{
    SignIn();
    const fs::path first = Paths::GetHotseatFilePath(SaveMatchAtThisDevice("30"));
    // Starts at 1 because the original counts as well: 29 copies under new ids make 30 saves, and
    // with the 60 matches the list has 90 rows.
    for (int i = 1; i < 30; ++i) fs::copy_file(first, Paths::GetHotseatFilePath(Guid::New()));
    OpenList();
    std::vector<SampleMatch> matches;
    for (int i = 0; i < 60; ++i) matches.emplace_back(i % 2, 60 + i).Push();
    WaitForRows(90);
    Rest();

    // Whoever read a save or a summary again would find nothing in it.
    for (const fs::path& file : ListFiles(first.parent_path())) {
        // Size and write time are kept and only the content turns to nonsense, so a cache that
        // goes by either of them has no reason to read the file again.
        const fs::file_time_type time = fs::last_write_time(file);
        ReplaceFile(file, std::string(fs::file_size(file), 'x'));
        fs::last_write_time(file, time);
    }
    // The cast reaches the very summaries that the client holds, not copies. Only the first 20
    // matches are pushed again below, so the other 40 stay without data and their rows must do
    // with what was read before.
    for (const SampleMatch& match : matches)
        const_cast<GameSummaryViewModel*>(Games().TryGetGameSummaryViewModel(match.summary.GameId))->GameSummaryData->clear();

    Scroller& scroller = *Rows<Scroller>().front();
    scroller.SetNormalized(1, 0.5f);
    const Ref<MatchRow> focused = RowOf(matches[0].summary.GameId);
    List().SetCurrentSelectable(focused->button());
    const LogRecorder builds(Logger::LoggingLevel::Info);
    // No frame runs between these pushes, so they can and must be gathered into one build.
    for (int i = 0; i < 20; ++i) {
        matches[i].state.CurrentPlayer = 1;
        matches[i].Push();
    }
    Run(10 * FRAME);

    // Builds are counted by this log line, recorded only since just before the pushes. Whoever
    // changes its wording has to change it here too.
    EXPECT_EQ(std::ranges::count(builds.lines, "Info: [MultiplayerIssue] All is good!"), 1);
    EXPECT_EQ(Rows<GameInfoRow>().size(), 90u);
    for (const GameInfoRow* const row : Rows<GameInfoRow>())
        EXPECT_NE(row->nameLabel->text, Localization::Get("gameinfo.nodata.title"));
    EXPECT_NEAR(scroller.Normalized().y, 0.5f, 0.01f);
    // The row is looked up again, so the selection has to sit on the button that now belongs to
    // this match.
    EXPECT_EQ(List().CurrentSelectable(), RowOf(matches[0].summary.GameId)->button());
    EXPECT_EQ(focused->GetLook(), MatchRow::Look::YourTurn);

    // The turn passes on to somebody else, and the row that was highlighted has to go back to the
    // plain colour.
    matches[0].state.CurrentPlayer = 2;
    matches[0].Push();
    Run(2 * FRAME);
    EXPECT_EQ(focused->BgColor(), Color::Named("Row"));
}

TEST_F(MatchList, LeavesOutWhatItCannotReadAndChangesNoFile)
{
    SignIn();
    const Guid here = SaveMatchAtThisDevice();
    const std::string whole = ReadFile(Paths::GetHotseatFilePath(here));
    // Three kinds of file that are no match: a whole save under a wrong name, half a save under a
    // right one, and an empty file.
    const std::map<fs::path, std::string> strangers{{Paths::GetHotseatFilePath(here).parent_path() / "notes.state", whole},
                                                    {Paths::GetHotseatFilePath(Guid::New()), whole.substr(0, whole.size() / 2)},
                                                    {Paths::GetHotseatFilePath(Guid::New()), ""}};
    for (const auto& [file, bytes] : strangers) ReplaceFile(file, bytes);
    const Guid good = StartMatchWith("Bo"), bad = StartMatchWith("Bo");
    PopupManager::RemoveAllPopups();
    OpenList();
    // The saved match and the two online ones. None of the three strangers may get a row.
    WaitForRows(3);

    GameSummaryViewModel damaged = *Games().TryGetGameSummaryViewModel(bad);
    // Nine bytes are too few for a summary, so its row has to go. It is a copy that is damaged,
    // and it takes effect when it is handed back.
    damaged.GameSummaryData->resize(9);
    Games().AddOrUpdateGameSummary(damaged);
    WaitForRows(2);
    Rest();
    EXPECT_TRUE(RowOf(good) && RowOf(here));
    const auto isKnownAsBad = [&] {
        return Await(Granted(Backend().GetGameSummaryViewModelByIdAsync(bad))).Participators->back().HasFailedParse;
    };
    EXPECT_TRUE(isKnownAsBad());
    // Takes the report back on the server and has the list built once more. If each build reported
    // the match, the flag would be set again.
    Await(Granted(Backend().SetParticipationFailedParse({bad, false})));
    BackendEvents::OnLobbiesUpdated.Raise();
    Rest();
    EXPECT_FALSE(isKnownAsBad()) << "it is told once, and not with every build of the list";
    for (const auto& [file, bytes] : strangers) EXPECT_EQ(ReadFile(file), bytes);
}

// The list is already open under the old name, so the greeting has to change without the screen
// being opened again.
TEST_F(MatchList, GreetsThePlayerByANameThatTheServerHearsOnlyNow)
{
    SignIn();
    OpenList();
    AccountManager::SetAlias("Zoë");
    WaitUntil([] { return AccountManager::Alias() == "Zoë"; });
    Rest();
    EXPECT_EQ(Rows<MultiplayerInfoRow>().front()->header->text, Localization::Get("onlineview.nogames.intro", "Zoë"));
}

TEST_F(MatchList, ARowOpensOnceAndNotAfterADragOrALongPress)
{
    SignIn();
    OpenList();
    SampleMatch match;
    match.Push();
    Rest();
    MatchRow& row = *RowOf(match.summary.GameId);
    // Sends the release and the click even after a drag or a long press, so it is up to the row to
    // tell them from a tap.
    const auto popupsAfter = [&](float pixels, double seconds) {
        PopupManager::RemoveAllPopups();
        row.Pressed({.position = {100, 100}});
        Run(seconds);
        const Pointer end{.position = {100 + pixels, 100}};
        row.Released(end);
        row.Clicked(end);
        return PopupManager::OpenPopups().size();
    };
    // The limits lie between these values: 5 pixels are still a tap and 6 are a drag, and holding
    // for 3.1 seconds is too long. Submitting needs no pointer and opens the row at once.
    EXPECT_EQ(popupsAfter(5, 0.1), 1u);
    EXPECT_EQ(popupsAfter(6, 0.1), 0u);
    EXPECT_EQ(popupsAfter(0, 3.1), 0u);
    row.Submitted();
    EXPECT_EQ(PopupManager::OpenPopups().size(), 1u);

    PopupManager::RemoveAllPopups();
    row.Pressed({});
    // A new match arrives while the row is pressed. Its row has to wait for the release and must
    // then appear within two frames.
    SampleMatch().Push();
    Run(5 * FRAME);
    EXPECT_EQ(Rows<GameInfoRow>().size(), 1u) << "nothing moves under a finger";
    row.Released({});
    Run(2 * FRAME);
    EXPECT_EQ(Rows<GameInfoRow>().size(), 2u);
}

// The match is made with 60, so 30 minutes are exactly the half and still green, 29 are yellow,
// and at 0 the number gives way to an exclamation mark.
TEST_F(MatchList, TheClockTurnsYellowBelowTheHalfAndRedAtTheEnd)
{
    SignIn();
    OpenList();
    const struct {
        int minutesLeft;
        const char* amount;
        Color ring;
    } rows[] = {{30, "30", ColorConstants::green}, {29, "29", ColorConstants::yellow}, {0, "!", ColorConstants::red}};
    SampleMatch match(true, 60);
    for (const auto& row : rows) {
        // Counted from the present time in each pass, so the time that earlier passes took does
        // not shorten it.
        match.Current().DateCurrentTurnDeadline = Clock::UtcNow() + TimeSpan::FromMinutes(row.minutesLeft);
        match.Push();
        Run();
        const GameInfoTimer& timer = *Rows<GameInfoTimer>().at(0);
        EXPECT_EQ(timer.timeLabel->text, row.amount);
        EXPECT_EQ(timer.bg->tint, row.ring);
    }
}

TEST_F(MatchList, TheFirstRandomMatchHasADayForATurn)
{
    SignIn();
    OpenList();
    Rows<ButtonRow>().at(0)->buttonComp->OnButtonClicked();
    ASSERT_EQ(UIManager::Instance->CurrentScreen(), Screens::GameSetup);
    EXPECT_THAT(SetupTexts::Matchmaking(GameManager::PreliminaryGameSettings()), testing::HasSubstr("24 hours"));
    EXPECT_NE(SetupTexts::Overview(GameManager::PreliminaryGameSettings(), 0).front(), '\n') << "nobody else has come yet";
    // The request counts in minutes: 24 hours are 1440.
    EXPECT_EQ(SetupRequests::Search(GameManager::PreliminaryGameSettings()).TimeLimit, 1440);
}

TEST_F(MatchList, TheOverlayShowsOneChecklistUntilNothingIsMissing)
{
    Manager();
    LoginOverlay& overlay = *LoginOverlay::Get();
    int cancels = 0;
    overlay.Show([&] { ++cancels; });
    // The same news twice must not double the checklist, which keeps its two rows.
    for (int i = 0; i < 2; ++i) BackendEvents::BackendConnectionChanged(ConnectionStatus::Disconnected, false);
    EXPECT_EQ(overlay.loginDetails->Rows().size(), 2u);
    overlay.Back();
    // The overlay is already gone by now, so the second step back must not cancel again.
    overlay.Back();
    EXPECT_EQ(cancels, 1);

    overlay.Show([&] { ++cancels; });
    InputEvents::OnButtonDown.Raise(Buttons::Cancel); // the window loses the focus before it comes up
    // The popup comes up between a press and its release. The cancel that follows belongs to the
    // popup, so the count stays at 1.
    PopupManager::GetBasicPopup({"news", "", {{"buttons.ok"}}}).Show();
    InputEvents::OnButtonDown.Raise(Buttons::Cancel);
    InputEvents::OnButtonUp.Raise(Buttons::Cancel);
    EXPECT_EQ(cancels, 1) << "it was meant for the popup";
    PopupManager::RemoveAllPopups();
    SignIn();
    // After signing in nothing is missing, so the overlay does not even come up.
    overlay.Show([&] { ++cancels; });
    EXPECT_FALSE(overlay.IsOn());
}

} // namespace list_test
