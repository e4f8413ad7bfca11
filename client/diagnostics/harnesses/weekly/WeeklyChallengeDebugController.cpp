/*
 * Drives the weekly challenge view with made-up content and no real match behind it. Two kinds of
 * state are kept apart: the show flags, which say what sections are visible, and content, which
 * holds the texts and values. UpdateScreenToShow sets the flags for a screen, Randomize replaces
 * the content and rolls some flags again, and UpdateLayout writes both into the view. The buttons
 * go through Show, which changes the screen but keeps the content, while the update signal and the
 * start go through RandomizeViewAndData, which changes both.
 */
#include "client/diagnostics/harnesses/weekly/WeeklyChallengeDebugController.h"

#include "base/Log.h"
#include "client/competitive/weekly/TopScoreAndRankController.h"
#include "client/competitive/weekly/TopScoreAndRankView.h"
#include "client/core/GameManager.h"
#include "client/diagnostics/harnesses/PanelButton.h"
#include "client/diagnostics/harnesses/Samples.h"
#include "client/ui/kit/ColorUtil.h"
#include "logic/data/GameLogicData.h"
#include "logic/data/QuennoriaDataManager.h"
#include "logic/match/GameStateUtils.h"

namespace {

using Texts = std::initializer_list<const char*>;

// Very short names, very long ones and several scripts are mixed so that narrow fields and missing
// glyphs show up. At namespace scope the array behind such a list lives as long as the program, so
// keeping only the list is enough.
constexpr Texts RANDOM_NAMES = {
    "Bo",         "Marisol", "X",         "Ingeborg of the Long Winter",
    "Tarek",      "Yuki",    "Ю",         "Her Serene Highness Oariwei the Third, Keeper of the Seven Lighthouses",
    "守灯塔的人", "Noor",    "piet_1987", "Sir Oskar",
    "Lumi",       "Cy"};
constexpr Texts RANDOM_TITLES = {"Zevaru", "Ostrevel", "The Salt Roads", "Seven Lighthouses and a Storm",
                                 "The very long summer in which nobody wanted to go back home before the last lantern was out"};
// Serves for the score and for the rank. Both are plain strings in the content, so entries that
// are no numbers can be shown too.
constexpr Texts RANDOM_SCORES = {"-", "7", "415", "13,725", "1,204,998", "not a number"};
constexpr Texts RANDOM_PARTICIPANT_COUNT = {"12", "+90 more", "+2,531 more",
                                            "+1,000,000,000 more who have all taken part this week", "nobody"};
constexpr Texts RANDOM_PROMOTION_TEXTS = {"You rise to the Gold league!", "You fall back to the Paper league.",
                                          "You hold your place in the Silver league."};
// Each text has a {0}, which Randomize fills with the hours through Format.
constexpr Texts RANDOM_TIMELEFT_TEXTS = {
    "{0} h left", "Play again in {0} hours", "A new world in {0} hours",
    "There are {0} hours left until the sun goes down over this world and another one begins"};
constexpr Texts RANDOM_STATIC_WEEKLYCHALL = {"Weekly challenge", "Desafío semanal", "ウィークリーチャレンジ",
                                             "Еженедельное испытание", "Die große wöchentliche Herausforderung"};
constexpr Texts RANDOM_STATIC_TODAY = {"Today", "Hoy", "今日", "Сегодня", "Am heutigen Tag"};
constexpr Texts RANDOM_STATIC_NOTYOURLEAGUE = {"Not your league. Your own week:", "他のリーグです", "Не твоя лига",
                                               "This is a league in which you do not play; below it stands your own week"};
constexpr Texts RANDOM_STATIC_WINNDERBADGEH = {"1st", "1.ª", "1位", "Erster Platz von allen"};
constexpr Texts RANDOM_STATIC_TOPSCORE = {"Your best", "最高得点", "Лучший счёт", "Deine höchste Punktzahl"};
constexpr Texts RANDOM_STATIC_RANK = {"Rank", "順位", "Место", "Platzierung in der Liga"};
constexpr Texts RANDOM_STATIC_HIGHSCOREHEADER = {"The best of 2,531", "トップ100", "Сто лучших",
                                                 "The hundred best of all who have taken part in this league"};
constexpr Texts RANDOM_STATIC_CHALLENGECOMPL = {"Your week is done!", "今週は終わりです", "Неделя пройдена!",
                                                "You have played on every single day of this week, well done!"};

// The list must hold at least one text; the chosen one is copied into a string.
std::string Any(Texts texts) { return texts.begin()[Chance::Below(static_cast<int>(texts.size()))]; }
/// So many times out of a hundred.
bool Happens(int percent) { return Chance::Below(100) < percent; }

} // namespace

// Connects the view's signals to the log and adds one button for each entry of a table. Nothing is
// laid out here; the first content comes with OnStarted.
void WeeklyChallengeDebugController::OnCreated()
{
    using Self = WeeklyChallengeDebugController;
    view->Init();
    debugControllerSettings->OnUpdateTriggered.Add(*this, &Self::RandomizeViewAndData);
    const auto tell = [this](Signal& signal, const char* what) {
        // Captures only the pointer, which stays valid because each caller passes a string
        // literal.
        signal.Add(*this, std::function<void()>([what] { Log::Info("{0}", what); }));
    };
    tell(view->topScoreAndRankView->OnScoreClickedSignal(), "Clicked top score!");
    tell(view->topScoreAndRankView->OnRankClickedSignal(), "Clicked rank!");
    tell(view->OnLastWeekClickedSignal(), "Last week clicked");
    tell(view->OnNextWeekClickedSignal(), "Next week clicked");
    // Choosing another league is only logged: yourLeagueIndex stays as it was, and the next layout
    // sets that one again.
    view->onLeagueIndexChanged.Add(
        *this, std::function<void(int32_t)>([](int32_t index) { Log::Info("On league index changed: {0}", index); }));

    // A new button needs only a title and a public or private method without arguments in this
    // table.
    static constexpr std::pair<const char*, void (Self::*)()> BUTTONS[] = {
        {"Current week", &Self::ShowCurrentWeek},         {"Last week", &Self::ShowLastWeek},
        {"Promotion info", &Self::ShowPromotionInfo},     {"Promotion", &Self::RunPromotionAnimation},
        {"Demotion", &Self::RunDemotionAnimation},        {"Stay in league", &Self::RunStayInLeagueAnimation},
        {"Winner", &Self::RunWinnerCelebrationAnimation}, {"Abort animations", &Self::AbortAnimations},
    };
    // Copies the member pointer into the lambda, so that the button does not depend on the loop's
    // variables.
    for (const auto& [title, press] : BUTTONS) PanelButton::Add(object, title, [this, press = press] { (this->*press)(); });
}

// ---- What is to be seen

void WeeklyChallengeDebugController::Show(WcScreen screen)
{
    UpdateScreenToShow(screen);
    UpdateLayout();
}

// The screen is laid out first, so that the promotion section is switched on before its animation
// begins. The state picks only the animation; the promotion text remains the one rolled last.
void WeeklyChallengeDebugController::RunEndOfWeekAnimation(PromotionState state)
{
    Show(WcScreen::PromotionInfo);
    view->RunPromotionAnimation(state);
}

// The only way to the LastWeeksWinner screen, which RandomizeViewAndData does not choose.
void WeeklyChallengeDebugController::RunWinnerCelebrationAnimation()
{
    Show(WcScreen::LastWeeksWinner);
    view->RunWinnerCelebrationAnimation();
}

void WeeklyChallengeDebugController::RandomizeViewAndData()
{
    using enum WcScreen;
    // Listing a screen twice doubles its chance: the two weeks come up in two of five cases each,
    // the promotion in one of five.
    constexpr WcScreen SCREENS[] = {CurrentWeek, CurrentWeek, LastWeek, LastWeek, PromotionInfo};
    // Must come before Randomize, which reads showAsScreen and replaces some of the flags set
    // here.
    UpdateScreenToShow(SCREENS[Chance::Below(static_cast<int>(std::size(SCREENS)))]);
    Randomize();
}

// Derives the flags from the screen, with a roll of chance for a few of them. For PromotionInfo,
// for instance, only showPromotionInfo and showReplayButton end up true. As some flags are rolled,
// pressing the same button twice can show different sections although the content is the same.
void WeeklyChallengeDebugController::UpdateScreenToShow(WcScreen screen)
{
    const bool isCurrent = screen == WcScreen::CurrentWeek, isLast = screen == WcScreen::LastWeek;
    const bool isWinner = screen == WcScreen::LastWeeksWinner, isWeek = isCurrent || isLast;
    showAsScreen = screen;
    showLeagueSelector = isWeek;
    showNextWeekButton = isLast;
    showLastWeekButton = isCurrent;
    showScoreAndRank = showHighscores = showHighscoreHeader = showParticipantCount = isWeek || isWinner;
    // Outside the two weeks the chance is not rolled at all and the flag is false.
    showNotYourLeague = isWeek && Happens(20);
    showFriendsButton = isWeek && Happens(80);
    showWeekProgressbar = isCurrent;
    showWinnerBadge = isLast || isWinner;
    showReplayButton = true;
    showShortDescription = isCurrent && Happens(20);
    showPromotionInfo = screen == WcScreen::PromotionInfo;
}

// Fills the content anew for the screen already chosen and lays it out. Flags rolled here win over
// those from UpdateScreenToShow; the others, such as showHighscores and showWinnerBadge, keep what
// the screen gave them.
void WeeklyChallengeDebugController::Randomize()
{
    const bool isWeek = showAsScreen == WcScreen::CurrentWeek || showAsScreen == WcScreen::LastWeek;
    // Puts every field back to its default and empties highscoreEntries. Without this the entries
    // would pile up: 10 after the first run, 20 after the second.
    content = {};
    SubtractiveRandom random = Samples::Random();
    content.selectedTribe = GameStateUtils::GetRandomPickableTribe(VersionManager::GAME_VERSION,
                                                                   GameManager::PreliminaryGameSettings(), nullptr, &random);
    // Only a wish: UpdateLayout falls back to the default skin if the tribe has none.
    content.tryUseSkin = Happens(50);
    content.avatarState = Samples::Avatar();
    showFriendsButton = Happens(20);
    friendToggleState = Happens(40);
    content.weekNumberText = std::to_string(1 + Chance::Below(51));
    content.headerText = Any(RANDOM_TITLES);
    content.shortDescriptionText = Any(RANDOM_TITLES);
    showLeagueSelector = Happens(70);
    // Gives an index into leagueNames, which therefore must not be empty.
    content.yourLeagueIndex = Chance::Below(static_cast<int>(leagueNames.size()));
    content.currentDay = Chance::Below(7);
    content.challengeFinished = Happens(20);
    // Rolls 0, 1 or 2, just the values of DayStatus. The days are rolled independently of
    // currentDay, so a day still to come can already be finished.
    for (DayStatus& status : content.statusEachDay) status = DayStatus(Chance::Below(3));
    content.timeLeftText = Format(Any(RANDOM_TIMELEFT_TEXTS), Chance::Below(24));
    content.winnerBadgeName = Any(RANDOM_NAMES);
    content.winnerBadgeScore = static_cast<float>(Chance::Below(99'999));
    content.myScore = Any(RANDOM_SCORES);
    content.myRank = Any(RANDOM_SCORES);
    showScoreAndRank = isWeek && Happens(60);
    content.scoreAndRankValid = isWeek && Happens(50);
    showReplayButton = Happens(50);
    // Needs the showScoreAndRank rolled above, so it must stay below that line. On a week's screen
    // it is true in 36 of 100 cases (60% of 60%), and ShowSections also asks for the league
    // selector, which leaves about 25.
    showNotYourLeague = isWeek && showScoreAndRank && Happens(60);
    content.promotionState = PromotionState(Chance::Below(3));

    constexpr int32_t MEDALS[] = {0xFEEA79, 0xCE8D00, 0xA9C1C9, 0x3C636E, 0xC6AC90, 0x9A5130};
    // Takes three neighbouring colours out of six. The start is 3 at most, so the last index is 3
    // + 2 = 5, the end of the table; a longer run or a shorter table needs a smaller bound.
    const int first = Chance::Below(4);
    for (size_t i = 0; i < 3; ++i) content.winnerColors[i] = ColorUtil::ColorFromInt(MEDALS[static_cast<size_t>(first) + i]);

    // Picks the one entry that is marked as the player's own. Scores are rolled for each entry
    // separately, so the list is not sorted, and all entries share the avatar of the content.
    const int own = Chance::Below(numHighscores);
    for (int32_t i = 0; i < numHighscores; ++i)
        content.highscoreEntries.push_back(
            {Any(RANDOM_NAMES), static_cast<float>(Chance::Below(10'000)), i == own, content.avatarState});
    showParticipantCount = isWeek && Happens(60);
    content.participantCountText = Any(RANDOM_PARTICIPANT_COUNT);
    content.promotionText = Any(RANDOM_PROMOTION_TEXTS);
    content.promotionShowWreath = Happens(50);

    content.weeklyChallenge = Any(RANDOM_STATIC_WEEKLYCHALL);
    content.today = Any(RANDOM_STATIC_TODAY);
    content.notYourLeague = Any(RANDOM_STATIC_NOTYOURLEAGUE);
    content.winnerBadgeHeader = Any(RANDOM_STATIC_WINNDERBADGEH);
    content.topScore = Any(RANDOM_STATIC_TOPSCORE);
    content.rank = Any(RANDOM_STATIC_RANK);
    content.challengeCompleted = Any(RANDOM_STATIC_CHALLENGECOMPL);
    content.highscoreHeader = Any(RANDOM_STATIC_HIGHSCOREHEADER);
    UpdateLayout();
}

// ---- Into the view

void WeeklyChallengeDebugController::ShowSections() const
{
    // Passes the flags on as they are, apart from the info button, which is always off, and the
    // hint about another league. The replay button is left to ShowOwnResult.
    view->SetShowLastWeekButton(showLastWeekButton);
    view->SetShowNextWeekButton(showNextWeekButton);
    view->SetShowLeagueSelector(showLeagueSelector);
    view->SetShowScoreAndRank(showScoreAndRank);
    view->SetShowHighscore(showHighscores);
    view->SetShowHighscoreHeader(showHighscoreHeader);
    view->SetShowFriendToggle(showFriendsButton);
    view->SetShowInfoButton(false);
    view->SetShowPromotionInfo(showPromotionInfo);
    view->SetShowShortDescription(showShortDescription);
    view->SetShowWeekProgressbar(showWeekProgressbar);
    view->SetShowLastWeeksWinner(showWinnerBadge);
    view->SetShowNotYourLeague(showNotYourLeague && showLeagueSelector); // who has no choice is in their own
    view->SetShowParticipantCount(showParticipantCount);
}

// Starts from the state without a score and then writes the sample texts over it, so SetNoScore
// has to come first.
void WeeklyChallengeDebugController::ShowOwnResult() const
{
    TopScoreAndRankView& own = *view->topScoreAndRankView;
    TopScoreAndRankController::SetNoScore(own, &content.avatarState, false);
    own.topScoreHeader->SetText(content.topScore);
    own.rankHeader->SetText(content.rank);
    own.topScoreText->SetText(content.myScore);
    // An invalid result hides only the rank behind a dash; the score text is shown either way.
    own.rankText->SetText(content.scoreAndRankValid ? content.myRank : "-");
    own.replayButton->SetActive(showReplayButton);
    own.SetPromotionState(content.promotionState);
}

// Writes all flags and content into the view, also for sections that are hidden, so nothing of an
// earlier sample remains when one of them is shown again. It changes no field and can be called as
// often as needed.
void WeeklyChallengeDebugController::UpdateLayout()
{
    ShowSections();
    const TribeData* const tribe = QuennoriaDataManager::GetLatestGameLogicData()->TryGetData(content.selectedTribe);
    // The tribe may be null if the game data does not know it; the check comes first so that skins
    // is not read then.
    const bool hasSkin = tribe && content.tryUseSkin && !tribe->skins.empty();
    view->SetTopImage(tribe, hasSkin ? tribe->skins.front() : SkinType::Default, showAsScreen != WcScreen::CurrentWeek);
    view->LocalizeStaticTexts(content.weeklyChallenge, content.today, content.notYourLeague, content.winnerBadgeHeader,
                              content.challengeCompleted);
    view->SetTopImageText(content.weekNumberText);
    view->SetHeader(content.headerText);
    view->SetLeauges(leagueNames, content.yourLeagueIndex);
    view->SetShortDescription(content.shortDescriptionText);
    view->SetFriendsButtonToggleState(friendToggleState);
    view->SetToday(content.currentDay, content.challengeFinished);
    // The marker of today and the text for a finished challenge exclude each other.
    view->SetShowTodayMarker(!content.challengeFinished);
    view->SetShowChallengeCompletedText(content.challengeFinished);
    // Turns a status into two flags, played and finished: NotStarted gives false and false,
    // Started true and false, Finished true and true. The day counts along from 0 to 6.
    for (int32_t day = 0; const DayStatus status : content.statusEachDay)
        view->SetPlayStatusForDay(status != DayStatus::NotStarted, status == DayStatus::Finished, day++);
    view->SetTimeLeftText(content.timeLeftText);
    view->SetWinner({content.winnerBadgeName, content.winnerBadgeScore, false, content.avatarState});
    view->SetWinnerColors(content.winnerColors[0], content.winnerColors[1], content.winnerColors[2]);
    ShowOwnResult();
    view->SetHighscores(content.highscoreEntries);
    view->SetHighscoreHeaderText(content.highscoreHeader);
    view->SetParticipantCountText(content.participantCountText);
    // Fetched at each layout and not kept in the content, unlike the other avatars.
    const AvatarState risen = Samples::Avatar();
    view->SetPromotionInfo(&risen, content.promotionText, content.promotionShowWreath);
    // Comes last, when all texts and sections are set.
    view->RunLayout();
}
