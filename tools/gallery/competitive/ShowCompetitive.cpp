/*
 * COMPETITIVE_PAGES pairs names with functions that each open a screen or popup and fill it with
 * sample records. ShowCompetitivePage waits until the client is calm, provides an account if
 * needed, clears the popups and calls one of them. Two coroutines walk through the table:
 * TurnCompetitivePages goes on at the key N and begins again after the last page, while
 * ShootCompetitivePages, run by the script word "pages", takes a shot of each page once.
 * ShowCompetitive starts the game and picks the first of these only if there is no script.
 */
#include "base/Clock.h"
#include "client/competitive/account/CMAccountButton.h"
#include "client/competitive/account/ChallengermodeConnection.h"
#include "client/competitive/highscores/HighScoreScreen.h"
#include "client/competitive/ladder/LadderScreen.h"
#include "client/competitive/tournaments/TournamentInfoPopup.h"
#include "client/competitive/tournaments/TournamentInfoTimer.h"
#include "client/competitive/tournaments/TournamentMatchmakingInfoPopup.h"
#include "client/competitive/tournaments/TournamentScreen.h"
#include "client/core/GameManager.h"
#include "client/core/app/Classes.h"
#include "client/diagnostics/scripts/ScriptedRun.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/screens/UIManager.h"
#include "logic/model/bytes/Serialization.h"
#include "logic/model/bytes/VersionManager.h"
#include "logic/model/players/AvatarExtensions.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/core/Stage.h"
#include "stage/core/Waits.h"
#include "stage/draw/Screen.h"
#include "stage/input/Input.h"
#include "stage/input/Script.h"
#include "tools/gallery/GameOptions.h"
#include "tools/match/prepared/Idle.h"

/// Highscores, tournaments and the ladder, page by page, with records made by hand and without a server.
namespace {

using Personal = TournamentPersonalViewModel;
using OfferState = TournamentMatchmakingOfferState;
using enum TournamentState;

// This person is the user of the account made in ShowCompetitivePage, and the local player of the
// ladder.
constexpr int OWN = 3; // among the people

// The same number gives the same id each time, so the account and the entries in the lists match.
// The cast to a byte keeps ids distinct for 0 to 255.
Guid IdOf(int person) { return Guid({1, static_cast<uint8_t>(person)}); }
DateTime InHours(double hours) { return Clock::UtcNow() + TimeSpan::FromHours(hours); }

// The names repeat after eight, with a number from the second round on: person 3 is "Ada" and
// person 11 is "Ada 2".
std::string NameOf(int person)
{
    constexpr const char* NAMES[] = {"Marit", "Pezo the Quick", "Ilva", "Ada", "Oarim", "Bo", "Wolfgang Amadeus Wunderlich",
                                     "Hiro"};
    return NAMES[person % 8] + (person < 8 ? "" : Format(" {0}", person / 8 + 1));
}

std::vector<uint8_t> FaceOf(int person)
{
    return SerializationHelpers::ToByteArray(AvatarExtensions::CreateRandomState(1, person + 7), VersionManager::GAME_VERSION);
}

// The comma shows the screen first and then fetches it. The cast is not checked, so T must be the
// class that belongs to this value of Screens.
template<class T> T& OpenScreen(Screens screen)
{
    return static_cast<T&>(*(UIManager::Instance->ShowScreen(screen), UIManager::Instance->GetScreen(screen)));
}

constexpr Personal SIGNED_UP{.HasSignedUp = true}, CONFIRMED{.HasSignedUp = true, .HasConfirmed = true};

// Equal places mean a final rank, as (1, 1) for the winner; a range such as (5, 8) is a shared
// one. Both empty stand for a finished participation without a place yet.
Personal Placed(std::optional<int32_t> best, std::optional<int32_t> worst, bool hasConfirmed = true)
{
    return {.HasSignedUp = true,
            .HasConfirmed = hasConfirmed,
            .PariticipationComplete = true,
            .BestPlacment = best,
            .WorstPlacement = worst};
}

const TournamentGameSettingsViewModel SAMPLE_RULES{14, MapPreset::Lakes, GameMode::Might};

/// One confirms from an hour before the start.
SharedTournament SampleCup(TournamentState state, Personal own, std::optional<double> startsInHours = 0,
                           std::string name = "Spring Cup")
{
    TournamentViewModel cup{
        .Id = Guid::New(), .Name = name, .Description = "Small lakes, and one turn a day.", .GameSettings = SAMPLE_RULES};
    // With 0.4 the ready time is 0.6 hours ago, so confirming is open; with 3 it is still two
    // hours ahead. Without a value neither time is set.
    if (startsInHours) cup.ScheduledStartTime = InHours(*startsInHours), cup.ReadyTime = InHours(*startsInHours - 1);
    cup.Members.emplace();
    // Members 1, 4 and 7 have confirmed if the start is less than an hour away. An empty optional
    // compares as less than any number, so they have in a cup without a time, too.
    for (int i = 0; i < 10; ++i)
        cup.Members->push_back({.QuennoriaUserId = IdOf(i),
                                .IsConfirmed = i % 3 == 1 && startsInHours < 1,
                                .Alias = NameOf(i),
                                .AvatarStateData = FaceOf(i)});
    cup.TotalSlots = 16, cup.NumberRegistered = 10, cup.State = state, cup.HostName = "The Ferry Club",
    cup.PersonalViewModel = own;
    cup.OfficialTournament = name == "Spring Cup";
    return std::make_shared<TournamentViewModel>(cup);
}

/// Without an offer, who has joined waits.
SharedQueue SampleQueue(bool hasJoined, std::optional<OfferState> offer = {}, std::string name = "Evening Duel")
{
    TournamentMatchmakingQueueViewModel queue{.QueueId = Guid::New(),
                                              .Name = name,
                                              .TournamentSlots = 4,
                                              .GameSettings = SAMPLE_RULES,
                                              .IsOpen = true,
                                              .WaitingCount = 2};
    if (hasJoined) queue.OwnParticipation = {.JoinedAt = InHours(-0.03), .Queueing = !offer};
    // An offer is stored in the own participation, so it needs hasJoined. Only in the state
    // Playing does it carry a further id.
    if (offer)
        queue.OwnParticipation->Offer = {*offer, 2, 4, InHours(0.012),
                                         offer == OfferState::Playing ? std::optional(Guid::New()) : std::nullopt};
    return std::make_shared<TournamentMatchmakingQueueViewModel>(queue);
}

void ShowCup(const SharedTournament& cup)
{
    // The manager gets the cup before the popup opens, so that it already knows it by then.
    GameManager::GetTournamentManager().AddOrUpdateTournament(cup);
    TournamentInfoPopup::Open(cup);
}

// The standing is put in after the popup's own request has had time to fail, so that the failure
// does not come on top of it.
Task<> ShowCupWithGame()
{
    const SharedTournament cup = SampleCup(Running, CONFIRMED);
    ShowCup(cup);
    co_await Delay(0.2f); // until it has asked in vain
    PopupManager::GetCurrentPopup<TournamentInfoPopup>()->ShowStanding(*cup, true);
}

void ShowQueue(const SharedQueue& queue) { TournamentMatchmakingInfoPopup::Open(queue); }

Task<> ShowHighscores()
{
    auto& screen = OpenScreen<HighScoreScreen>(Screens::Highscore);
    co_await Delay(0.2f); // until it has asked in vain
    HighScoreScreen::Scores scores;
    // The scores fall from person to person and are rounded down to multiples of five: 9000000 /
    // 90 is 100000 for the first, and 9000000 / 91 = 98901 becomes 98900 for the second.
    for (int i = 0; i < 100; ++i)
        scores.push_back({.QuennoriaUserId = IdOf(i),
                          .Username = NameOf(i),
                          .Score = 9'000'000u / (i + 90) / 5 * 5,
                          .AvatarStateData = FaceOf(i)});
    screen.ShowScores(scores);
}

void ShowLadder()
{
    LadderManager::CachedLadderData season{LadderViewModel{.Name = "The Long Stair",
                                                           .Description = "Every win is a step.",
                                                           .StartDate = InHours(-400),
                                                           .EndDate = InHours(270),
                                                           .LastJoinDate = InHours(100)}};
    // OWN must stay last, because the local placement is taken from the back of the list. Place
    // and score follow from the size before each push: 1 with 17 points, 2 with 15, down to 7 with
    // 5.
    for (const int i : {0, 1, 2, 4, 6, 5, OWN})
        season.ladderPlacements.push_back({.Placement = int32_t(season.ladderPlacements.size() + 1),
                                           .Score = 17.0 - 2.0 * double(season.ladderPlacements.size()),
                                           .QuennoriaId = IdOf(i).ToString(),
                                           .DisplayName = NameOf(i)});
    season.localPlayerPlacement = season.ladderPlacements.back();
    season.hasLocalPlayerJoined = true;
    OpenScreen<LadderScreen>(Screens::LadderScreen).ShowSeason(season);
}

void ShowSections(bool atTheEnd)
{
    auto& screen = OpenScreen<TournamentScreen>(Screens::TournamentScreen);
    const SharedQueue closed = SampleQueue(false, {}, "Sunday Skirmish");
    // SampleQueue makes open queues only, so this one is closed afterwards through its pointer.
    closed->IsOpen = false;
    screen.ShowList({SampleCup(Running, CONFIRMED, -5, "Winter Trophy"), SampleCup(Published, SIGNED_UP, 0.4),
                     SampleCup(Published, CONFIRMED, 0.7, "Lantern Night"),
                     SampleCup(Published, {}, 80, "The Great Regatta of the Paper Seas"),
                     SampleCup(Completed, Placed(2, 2), -90, "Autumn Cup")},
                    {SampleQueue(true, OfferState::Open), SampleQueue(false, {}, "Quick Four"), closed});
    if (!atTheEnd) return;
    // The list has just been filled, so its boxes need their final places before the scroller can
    // aim at the last one.
    Layout::Now(screen.rectTransform());
    Box& last = *screen.object.Find("List/Content/onlineview.tournaments.info.description.faq")->Get<Box>();
    screen.object.Find("List")->Get<Scroller>()->BringIntoView(last);
}

// An empty status means that nothing is known yet, which differs from a Status with no flag set,
// the case without a connection. The screen is returned so that a page can go on to press its
// account button.
TournamentScreen& ShowPass(const PassStatus& status)
{
    auto& screen = OpenScreen<TournamentScreen>(Screens::TournamentScreen);
    screen.ShowList({}, {});
    screen.connection->ShowStatus(status);
    if (!status) return screen;
    // The manager has to hold the status before the button is told to update itself.
    GameManager::GetTournamentManager().SetConnectionStatus(*status);
    screen.accountButton->UpdateConnectionStatus();
    return screen;
}

void ShowTimers()
{
    BasicPopup& popup = PopupManager::GetBasicPopup({"Until the start", "", {{"buttons.back"}}});
    Object& row = Template::Get("kit/rows/Discs").Make(popup.content->object);
    // One start far off, one within the hour and one already past.
    for (const double hours : {60.0, 0.4, -1.0})
        Template::Get("competitive/rows/Timer").Make(row).Get<TournamentInfoTimer>()->SetStartTime(InHours(hours));
    // The row is added to the popup's content by hand, so it is removed by hand when the popup
    // hides. The capture refers to the object itself and stays good after this function returns.
    popup.HideCallback = [&row] { row.Destroy(); };
    popup.Show();
}

using Status = ChallengermodeConnectionStatus;

// The names also become the names of the shots, so they should differ. An entry returns nothing,
// which is why functions that return a Task are wrapped in a lambda.
const std::pair<std::string_view, void (*)()> COMPETITIVE_PAGES[] = {
    {"highscores", [] { ShowHighscores(); }},
    {"ladder", &ShowLadder},
    {"sections", [] { ShowSections(false); }},
    {"sections-end", [] { ShowSections(true); }},
    {"timers", &ShowTimers},

    {"pass-unknown", [] { ShowPass({}); }},
    {"pass-none", [] { ShowPass(Status()); }},
    {"pass-offer", [] { ShowPass(Status()).accountButton->OnButtonClicked(); }},
    {"pass-another", [] { ShowPass(Status{.IsAnotherAccountConnected = true}); }},
    {"pass-expired", [] { ShowPass(Status{.IsRefreshtokenExpired = true}); }},
    {"pass-own", [] { ShowPass(Status{.IsConnected = true}); }},
    {"pass-card", [] { ShowPass(Status{.IsConnected = true, .IsRefreshtokenExpired = true}).accountButton->OnButtonClicked(); }},

    {"cup-cancelled", [] { ShowCup(SampleCup(Cancelled, SIGNED_UP)); }},
    {"cup-open", [] { ShowCup(SampleCup(Published, {}, 80)); }},
    {"cup-open-untimed", [] { ShowCup(SampleCup(Published, {}, {})); }},
    {"cup-confirmed", [] { ShowCup(SampleCup(Published, CONFIRMED, 0.7)); }},
    {"cup-confirm-later", [] { ShowCup(SampleCup(Published, SIGNED_UP, 3)); }},
    {"cup-confirm-before", [] { ShowCup(SampleCup(Published, SIGNED_UP, 0.4)); }},
    {"cup-confirm", [] { ShowCup(SampleCup(Published, SIGNED_UP, {})); }},
    {"cup-reserve",
     [] {
         ShowCup(SampleCup(Published, {true, true, true}, 0.4));
     }},
    {"cup-soon", [] { ShowCup(SampleCup(Starting, CONFIRMED, -0.01)); }},
    {"cup-waiting",
     [] { ShowCup(SampleCup(Running, {.HasSignedUp = true, .HasConfirmed = true, .WaitingForNextMatch = true})); }},
    {"cup-no-seat",
     [] {
         ShowCup(SampleCup(Running, {true, true, true}));
     }},
    {"cup-game", [] { ShowCupWithGame(); }},
    {"cup-won", [] { ShowCup(SampleCup(Completed, Placed(1, 1))); }},
    {"cup-shared-place", [] { ShowCup(SampleCup(Completed, Placed(5, 8))); }},
    {"cup-no-place-yet", [] { ShowCup(SampleCup(Running, Placed({}, {}))); }},
    {"cup-unseeded", [] { ShowCup(SampleCup(Running, Placed({}, {}, false))); }},

    {"queue-idle", [] { ShowQueue(SampleQueue(false)); }},
    {"queue-waiting", [] { ShowQueue(SampleQueue(true)); }},
    {"queue-offer", [] { ShowQueue(SampleQueue(true, OfferState::Open)); }},
    {"queue-accepted", [] { ShowQueue(SampleQueue(true, OfferState::HasAccepted)); }},
    {"queue-playing", [] { ShowQueue(SampleQueue(true, OfferState::Playing)); }},
    {"queue-unknown", [] { ShowQueue(SampleQueue(true, OfferState::None)); }},
};

Task<> ShowCompetitivePage(size_t page)
{
    // Three calm frames in a row are needed; a busy one sets the count back to 0. An open popup
    // counts as calm, or the wait could last until somebody closes it.
    for (int calm = 0; calm < 3; calm = WhatIsUnderWay().empty() || PopupManager::PopupShowing() ? calm + 1 : 0)
        co_await NextFrame();
    // The sample account goes both to the backend adapter and into the cache of profiles, and the
    // empty list of friends completes it. It is left alone once friends are loaded.
    if (!AccountManager::HasLoadedFriends()) {
        QuennoriaUserViewModel own{
            .QuennoriaId = IdOf(OWN), .UserName = NameOf(OWN), .Alias = NameOf(OWN), .AvatarStateData = FaceOf(OWN)};
        own.CmUserData = UserViewModel{own.Alias};
        QuennoriaBackendAdapter::Instance().ClientUserData.emplace().User = own;
        AccountManager::CacheUserProfileData(own);
        AccountManager::UpdateFriends({});
    }
    // The popup of the page before would otherwise stay open over this one.
    PopupManager::RemoveAllPopups();
    // TurnCompetitivePages counts on without end; with 34 pages, number 34 is the first again.
    COMPETITIVE_PAGES[page % std::size(COMPETITIVE_PAGES)].second();
    // Longer than the 0.2 seconds after which the highscores and the cup with a game fill in their
    // records, so a shot taken next includes them.
    co_await Delay(0.3f);
    NetworkUtils::HideLoader(); // which says that there is no server
}

Task<> TurnCompetitivePages()
{
    for (size_t page = 0;; ++page) {
        // A page takes at least three frames to open, so one press of N does not turn two pages.
        co_await ShowCompetitivePage(page);
        while (!Input::WentDown(Key::N)) co_await NextFrame();
    }
}

Task<> ShootCompetitivePages(Script::Words)
{
    for (size_t page = 0; page < std::size(COMPETITIVE_PAGES); ++page) {
        co_await ShowCompetitivePage(page);
        const std::string name(COMPETITIVE_PAGES[page].first);
        co_await ScriptedRun::Shot(name);
    }
}

} // namespace

int ShowCompetitive(const std::vector<std::string>& arguments)
{
    ClientOptions options = ParseGameOptions(arguments);
    options.server = "";
    options.Apply();
    KnowClient();
    // The word is added before the scripted run opens, so that a script can use it.
    Script::AddWord("pages", &ShootCompetitivePages);
    ScriptedRun::Open(options);
    Screen::Open(options, "Quennoria: N turns the page");
    Stage::Open("Boot");
    // With a script its words drive the pages; the key must not turn them at the same time.
    const Task<> pages = options.script.empty() ? TurnCompetitivePages() : Task<>();
    const int exitCode = Stage::Run(options);
    Screen::Close();
    return exitCode;
}
