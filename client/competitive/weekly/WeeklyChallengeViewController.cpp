/*
 * Writes a week into its WeeklyChallengeMainView, section by section, and passes on what is
 * pressed there. SetData is the main way in: it clears the remembered game ids, brings
 * leagueDataSource up to date, and then lets ShowTop, ShowDays, ShowOwnResult and ShowHighscores
 * read the week and that source before the layout is run. The ids left behind decide which replay
 * a later click asks for and which game can be resumed. The friends toggle and the league switcher
 * load nothing here; they send a signal, and the matching content comes with the next SetData.
 */
#include "client/competitive/weekly/WeeklyChallengeViewController.h"

#include "base/Log.h"
#include "client/competitive/weekly/TopScoreAndRankController.h"
#include "client/competitive/weekly/WeeklyChallengeMainView.h"
#include "client/core/GameManager.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/buttons/UIRoundButton.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/PlayerNames.h"
#include "client/ui/text/RichTextExtension.h"
#include "client/ui/text/StringUtils.h"
#include "logic/data/GameLogicData.h"
#include "logic/data/QuennoriaDataManager.h"
#include "logic/model/bytes/VersionManager.h"
#include "logic/model/players/PlayerDataUtils.h"
#include "logic/weekly/WeeklyChallengeUtils.h"

namespace {

using AttemptsByDay = std::array<const WeeklyChallengeEntryViewModel*, WeeklyChallengeUtils::DAYS>;

// The pointers lead into the week's own list, so they hold only while that week lives unchanged. A
// day without an attempt stays null, and of two attempts on one weekday the later in the list is
// kept.
AttemptsByDay SortIntoDays(const WeeklyChallengeViewModel& week)
{
    AttemptsByDay days{};
    if (week.WeeklyChallengeEntryViewModels)
        for (const WeeklyChallengeEntryViewModel& entry : *week.WeeklyChallengeEntryViewModels)
            days[static_cast<size_t>(WeeklyChallengeUtils::GetWeekDayAsIndex(entry.DateCreated))] = &entry;
    return days;
}

// Looks the tribe up in the rules of the version that the template names, not in the newest ones.
// Without support for that version, or without its rules, the result is null and goes on to
// SetTopImage like that.
const TribeData* FindTribeOfWeek(const WeeklyChallengeTemplateMetadataViewModel& match)
{
    if (!VersionManager::IsGameVersionSupported(match.GameVersion)) return nullptr;
    const GameLogicData* const rules =
        QuennoriaDataManager::GetGameLogicData(VersionManager::GetGameLogicDataVersionFromGameVersion(match.GameVersion));
    return rules ? rules->TryGetData(static_cast<TribeData::Type>(match.TribeType)) : nullptr;
}

WeeklyChallengeMainView::HighScoreEntry EntryOfRow(const WeeklyChallengeHighscoreViewModel& row)
{
    const PlayerData player = PlayerDataUtils::GetPlayerData(row);
    WeeklyChallengeMainView::HighScoreEntry entry{PlayerDataExtensions::GetPresentableName(player), static_cast<float>(row.Score),
                                                  row.QuennoriaUserId == AccountManager::PlayerAccountId()};
    if (player.profile.avatarState) entry.avatar = *player.profile.avatarState;
    return entry;
}

} // namespace

WeeklyChallengeViewController::WeeklyChallengeViewController(WeeklyChallengeMainView& view) : view(view)
{
    view.Init();
    view.OnWinnerBadgeReplayClickedSignal().Add(*this, &WeeklyChallengeViewController::OnWinnerBadgeReplayButtonClicked);
    view.OnYourTopScoreClickedSignal().Add(*this, &WeeklyChallengeViewController::OnYourTopScoreClicked);
    view.OnFriendsToggleClickedSignal().Add(*this, &WeeklyChallengeViewController::OnFriendsToggleClicked);
    view.onLeagueIndexChanged.Add(*this, &WeeklyChallengeViewController::OnLeagueSwitcherIndexUpdated);
}

void WeeklyChallengeViewController::SetShowing(bool showing)
{
    // Animations are stopped while the object is still active. Hiding leaves the sections as they
    // are, for the next showing closes them. Showing a view that is already filled empties it too,
    // until SetData comes again.
    if (!showing) view.AbortAnimations();
    view.object.SetActive(showing);
    if (!showing) return;
    view.SetFriendsButtonToggleState(false);
    view.SetShowInfoButton(false);
    view.SetShowLeagueSelector(false);
    view.SetShowWeekProgressbar(false);
    view.SetShowScoreAndRank(false);
    view.SetShowHighscore(false);
    view.SetShowNotYourLeague(false);
    view.RunLayout();
}

bool WeeklyChallengeViewController::IsShowing() const { return view.object.IsActive(); }

void WeeklyChallengeViewController::UpdateShouldShowFriendsToggleButton(bool userHasFriends)
{
    view.SetShowFriendToggle(userHasFriends);
}

void WeeklyChallengeViewController::OnLocalizationUpdated()
{
    // The text is a list with commas, of which the first part is taken: "a,b" gives "a". Without a
    // comma, find returns npos and substr keeps the whole text.
    const std::string ranks = Localization::Get("world.ranks");
    view.LocalizeStaticTexts(Localization::Get("weeklychallenge"), Localization::Get("weeklychallenge.today"),
                             Localization::Get("weeklychallenge.notyourleague"), ranks.substr(0, ranks.find(',')),
                             Localization::Get("weeklychallenge.challengecompleted.header"));
}

// ---- A week

WeeklyChallengePopupButtonsState WeeklyChallengeViewController::SetData(WcScreen screen, WcDataFilter filter,
                                                                        const WeeklyChallengeViewModel& data,
                                                                        const Leagues& leagues, bool isCachedTempData)
{
    Log::Info("WC: SetData - hasPersonalData: {0}", data.HasPersonalData);
    // Otherwise a click or a resume could still reach a game of the week that was shown before.
    leagueWinnerGameId = myBestGameId = resumeGameId = std::nullopt;
    view.SetShowPromotionInfo(false);
    view.SetShowInfoButton(false);
    // A new source forgets the league chosen in the switcher, so it is made only when there is no
    // valid one or the player's own league has changed.
    if (!leagueDataSource.HasValidSetup() || leagueDataSource.GetMyLeagueId() != data.LeagueId) { // Monday may have come
        leagueDataSource = {leagues, AccountManager::PlayerAccountId()};
        leagueDataSource.SetMyLeagueId(data.LeagueId);
    }
    if (!isCachedTempData) leagueDataSource.SetHighscoreData(data);
    // This has to be settled before ShowTop and the steps after it, for they all read it. If
    // friends are asked for but the source has no league of friends, the normal leagues are shown.
    leagueDataSource.isViewingFriendsLeague = filter == WcDataFilter::FriendsList && leagueDataSource.HasFriendsLeagueData();
    ShowTop(screen, data);

    const bool isPersonal = data.HasPersonalData && !isCachedTempData;
    view.SetShowWeekProgressbar(isPersonal && screen == WcScreen::CurrentWeek);
    view.SetShowScoreAndRank(isPersonal);
    // For the last week ShowDays runs as well and may set resumeGameId, but its button state gives
    // way to LastWeekHighscoreButtons in the end.
    const auto buttons = isPersonal ? ShowDays(data) : WeeklyChallengePopupButtonsState::CanNotStartNewGame;
    if (isPersonal) ShowOwnResult(screen, data);

    // The scores of a temporary copy were not put into the source, which may still hold rows from
    // an earlier call. They must not appear under this week.
    if (isCachedTempData || !leagueDataSource.HasValidSetup()) {
        view.SetShowHighscore(false);
        view.SetShowLastWeeksWinner(false);
    } else
        ShowHighscores(screen);
    view.RunLayout();
    return screen == WcScreen::LastWeek ? WeeklyChallengePopupButtonsState::LastWeekHighscoreButtons : buttons;
}

void WeeklyChallengeViewController::ShowTop(WcScreen screen, const WeeklyChallengeViewModel& data)
{
    const WeeklyChallengeTemplateMetadataViewModel& match = data.WeeklyChallengeTemplateMetadataViewModel.value();
    const bool isEntry = leagueDataSource.IsEntryLeague(data.LeagueId), friendsView = leagueDataSource.isViewingFriendsLeague;
    view.SetTopImage(FindTribeOfWeek(match), static_cast<SkinType>(match.TribeSkin), screen == WcScreen::LastWeek);
    view.SetTopImageText(std::to_string(data.Week));
    view.SetFriendsButtonToggleState(friendsView);
    view.SetShowLastWeekButton(screen == WcScreen::CurrentWeek);
    view.SetShowNextWeekButton(screen == WcScreen::LastWeek);
    view.SetHeader(RichTextExtension::Plain(StringUtils::ToUpper(match.Name.value_or(""))));
    // In the entry league the description takes the place of the league selector, but only for the
    // current week; for the last week neither is shown.
    view.SetShowShortDescription(screen == WcScreen::CurrentWeek && isEntry);
    view.SetShortDescription(Localization::Get("weeklychallenge.description"));
    view.SetShowLeagueSelector(!isEntry);
    // The friends' view has a single name at index 0. OnLeagueSwitcherIndexUpdated disregards the
    // index in this view, so the chosen league is still there when the filter goes.
    if (friendsView)
        view.SetLeauges({Localization::Get("league.name.friends")}, 0);
    else
        view.SetLeauges(leagueDataSource.GetLeagueNames(), leagueDataSource.GetSelectedIndex());
}

WeeklyChallengePopupButtonsState WeeklyChallengeViewController::ShowDays(const WeeklyChallengeViewModel& data)
{
    const AttemptsByDay days = SortIntoDays(data);
    const int32_t today = WeeklyChallengeUtils::GetWeekDayAsIndex(data.CurrentServerTime);
    bool hasGameToResume = false;
    for (int32_t day = 0; const WeeklyChallengeEntryViewModel* const entry : days) {
        view.SetPlayStatusForDay(entry, entry && entry->HasFinished, day);
        // The increment stands in the first operand, so it happens once in each round, whichever
        // condition ends it. Days after today are drawn above but offer nothing to resume.
        if (day++ > today || !entry || entry->HasFinished || !entry->QuennoriaGameDataId) continue;
        hasGameToResume = true;
        // Only a game that exists on this device can be resumed, and a later day replaces an
        // earlier one: with open games on days 0 and 2, and today being 2, that of day 2 remains.
        // hasGameToResume also counts games that are not here, and serves the log alone.
        if (GameManager::ExistsWeeklyChallengeGame(*entry->QuennoriaGameDataId)) resumeGameId = entry->QuennoriaGameDataId;
    }

    const WeeklyChallengeEntryViewModel* const todays = days[static_cast<size_t>(today)];
    const bool hasFinishedToday = todays && todays->HasFinished, isFinalDay = today == WeeklyChallengeUtils::DAYS - 1;
    const bool finalDayDone = isFinalDay && hasFinishedToday;
    view.SetTimeLeftText(GetTimeLeftText(data.CurrentServerTime, hasFinishedToday, isFinalDay));
    view.SetToday(today, finalDayDone);
    view.SetShowTodayMarker(!finalDayDone);
    view.SetShowChallengeCompletedText(finalDayDone);

    // Both times come from the same data, so the device's clock plays no part. The limit itself is
    // already too late, as the comparison is strict.
    const bool hasSecondChance =
        todays && !hasFinishedToday && data.CurrentServerTime - todays->DateCreated < WeeklyChallengeUtils::SECOND_CHANCE;
    Log::Info(
        "WC: todayGameId: {0}, hasGameToResume: {1}, hasExistingWCGameOnDisk: {2}, hasStartedToday: {3}, hasFinishedToday: {4}",
        todays ? todays->QuennoriaGameDataId.value_or(Guid()) : Guid(), hasGameToResume, resumeGameId.has_value(),
        todays != nullptr, hasFinishedToday);
    using enum WeeklyChallengePopupButtonsState;
    // The order matters. A stored game comes first, even one from an earlier day and even when
    // today's attempt has ended. The second chance therefore counts only when no open attempt of
    // the week is stored here.
    return resumeGameId ? CanResumeGame : !todays || hasSecondChance ? CanStartNewGame : CanNotStartNewGame;
}

void WeeklyChallengeViewController::ShowOwnResult(WcScreen screen, const WeeklyChallengeViewModel& data)
{
    const WeeklyChallengeEntryViewModel* best = nullptr;
    // Pairs compare their first member first, so validity outweighs points: a valid 9000 beats an
    // invalid 12000, and only among equals in validity does the score decide.
    const auto worth = [](const WeeklyChallengeEntryViewModel& entry) { return std::pair(entry.IsValid, entry.Score); };
    // Open attempts and scores of zero do not count. As the comparison is strict, the earlier day
    // is kept when two are worth the same.
    for (const WeeklyChallengeEntryViewModel* const entry : SortIntoDays(data))
        if (entry && entry->HasFinished && entry->Score > 0 && (!best || worth(*entry) > worth(*best))) best = entry;
    if (best) myBestGameId = best->QuennoriaGameDataId;

    const bool friendsView = leagueDataSource.isViewingFriendsLeague;
    const int32_t rank = leagueDataSource.GetMyRank(friendsView);
    const bool clickableRank = !friendsView && screen == WcScreen::CurrentWeek; // it tells of what is still open
    const AvatarState* const avatar = AccountManager::GetAvatarState();
    // A valid score is shown only with a rank of at least 1; an invalid one is shown whatever the
    // rank. Everything else appears as no score.
    if (best && (rank >= 1 || !best->IsValid))
        TopScoreAndRankController::SetTopScoreAndRank(*view.topScoreAndRankView, best->Score, rank, avatar, best->IsValid,
                                                      friendsView ? PromotionState::None : data.PromotionState, clickableRank);
    else
        TopScoreAndRankController::SetNoScore(*view.topScoreAndRankView, avatar, clickableRank);
    view.SetShowNotYourLeague(!friendsView && !leagueDataSource.IsMyLeague());
}

void WeeklyChallengeViewController::ShowHighscores(WcScreen screen)
{
    const std::vector<WeeklyChallengeHighscoreViewModel>& rows = leagueDataSource.GetHighscoreFromSelectedLeague();
    std::vector<WeeklyChallengeMainView::HighScoreEntry> entries;
    std::ranges::transform(rows, std::back_inserter(entries), EntryOfRow);
    // The first row is taken as the winner. A winner without a replay gets an empty Guid rather
    // than no value, so that no value means an empty list; RunWinnerCelebrationAnimation relies on
    // this difference.
    if (!rows.empty()) leagueWinnerGameId = rows.front().ReplayGameId.value_or(Guid());

    const bool hasWinner = screen == WcScreen::LastWeek && !rows.empty();
    view.SetShowLastWeeksWinner(hasWinner);
    if (hasWinner) {
        const auto [first, second, third] = leagueDataSource.GetSelectedLeagueColors();
        view.SetWinner(entries.front());
        view.SetWinnerColors(first, second, third);
    }

    const int32_t players = leagueDataSource.GetParticipantCountFromSelectedLeague();
    // The list may hold fewer rows than there are participants: 250 players and 100 rows leave 150
    // for the line below the list. At zero or less that line is hidden.
    const int32_t unlisted = players - static_cast<int32_t>(rows.size());
    view.SetHighscoreHeaderText(leagueDataSource.isViewingFriendsLeague
                                    ? Localization::Get("weeklychallenge.friends")
                                    : Localization::Get("weeklychallenge.top100", LocalizationUtils::FormatNumber(players)));
    view.SetShowHighscoreHeader(true);
    view.SetHighscores(entries);
    view.SetShowHighscore(!rows.empty());
    if (unlisted > 0) view.SetParticipantCountText(GetLocalizedParticipantCountText(unlisted));
    view.SetShowParticipantCount(unlisted > 0);
}

// ---- The end of a week

void WeeklyChallengeViewController::RunWinnerCelebrationAnimation()
{
    if (leagueWinnerGameId) view.RunWinnerCelebrationAnimation();
}

// Each refusal comes before the first call to the view, so a result of false leaves it as it was.
bool WeeklyChallengeViewController::ShowPromotionInfoView(const WeeklyChallengeViewModel* thisWeek,
                                                          const WeeklyChallengeViewModel* lastWeek, const Leagues& leagues)
{
    if (!thisWeek || !lastWeek) return false;
    const auto find = [&](int32_t id) { return std::ranges::find(leagues.rbegin(), leagues.rend(), id, &LeagueViewModel::Id); };
    const auto now = find(thisWeek->LeagueId), before = find(lastWeek->LeagueId); // from the highest down
    if (now == leagues.rend() || before == leagues.rend()) return false;

    using enum PromotionState;
    // The search runs over the reversed list, so the smaller iterator is the higher league; this
    // needs leagues to be ordered from the lowest up. With ids 1, 2, 3, going from 2 to 3 puts now
    // at position 0 and before at 1, which is Promote.
    const PromotionState state = now == before ? None : now < before ? Promote : Demote;
    const std::string text = Localization::Get(state == None      ? "weeklychallenge.endofweek.stayed"
                                               : state == Promote ? "weeklychallenge.endofweek.promoted"
                                                                  : "weeklychallenge.endofweek.demoted",
                                               WeeklyChallengeLeagueDataSource::GetLeagueName(*now));
    Log::Info("WC: PromotionSequence, new league '{0}', from league '{1}', promotionState '{2}'", now->Id, before->Id, state);
    if (text.empty()) return false;

    // Passing the week as a temporary copy keeps days, own score and highscores out of sight.
    // SetData also turns the promotion info off, so it has to run before the calls that fill it.
    SetData(WcScreen::CurrentWeek, WcDataFilter::NoFilter, *thisWeek, leagues, true);
    const auto [first, second, third] = WeeklyChallengeLeagueDataSource::GetLeagueColors(*now);
    view.SetWinnerColors(first, second, third);
    view.SetDefaultVisibility(WeeklyChallengeMainView::Vis::PromotionInfo);
    view.SetPromotionInfo(AccountManager::GetAvatarState(), text, state == Promote);
    // SetData has already laid the view out, but before the promotion info was in it.
    view.RunLayout();
    view.RunPromotionAnimation(state);
    return true;
}

// ---- Texts

TimeSpan WeeklyChallengeViewController::GetTimeSpanUntilNextDay(DateTime time)
{
    constexpr TimeSpan DAY = TimeSpan::FromDays(1);
    // The remainder is the time since midnight: 21:30 leaves 2:30. At midnight itself the
    // remainder is 0 and the result a whole day, never zero.
    return DAY - TimeSpan(time.Ticks() % DAY.Ticks());
}

std::string WeeklyChallengeViewController::GetTimeLeftText(DateTime serverTime, bool hasFinished, bool isFinalDay)
{
    // The final day makes a difference only once the attempt has ended; until then the hours left
    // are told as on other days.
    return Localization::Get(!hasFinished ? "weeklychallenge.timeleft.hoursleft"
                             : isFinalDay ? "weeklychallenge.timeleft.challengecompleted"
                                          : "weeklychallenge.timeleft.playagain",
                             LocalizationUtils::GetTimeString(GetTimeSpanUntilNextDay(serverTime)));
}

std::string WeeklyChallengeViewController::GetLocalizedParticipantCountText(int32_t count)
{
    std::string text = Localization::Get("weeklychallenge.more");
    // Copes with translations that lack the plus sign or the placeholder. For 150, "{0} more"
    // becomes "+{0} more" and then "+150 more", while a bare "+" gets the number appended: "+150".
    if (text.find('+') == text.npos) text.insert(0, "+");
    const std::string number = LocalizationUtils::FormatNumber(count);
    return text.find("{0}") == text.npos ? text + number : Format(text, number);
}

// ---- What is pressed

void WeeklyChallengeViewController::OnWinnerBadgeReplayButtonClicked()
{
    if (leagueWinnerGameId) OnReplayClickedSignal.Dispatch(*leagueWinnerGameId);
}

void WeeklyChallengeViewController::OnYourTopScoreClicked()
{
    if (myBestGameId) OnReplayClickedSignal.Dispatch(*myBestGameId);
}

void WeeklyChallengeViewController::OnFriendsToggleClicked()
{
    // The button turns at once, ahead of the data. The next SetData sets it by what is really
    // shown, so it turns back when there is no league of friends.
    view.SetFriendsButtonToggleState(!view.toggleFriendsButton->buttonActive);
    OnToggleFriendsClickedSignal.Dispatch();
}

void WeeklyChallengeViewController::OnLeagueSwitcherIndexUpdated(int32_t index)
{
    if (leagueDataSource.isViewingFriendsLeague) return; // its one word is not the first league's
    // Stored before the signal goes out, so that a listener who calls SetData at once already gets
    // the new league.
    leagueDataSource.SetSelectedIndex(index);
    OnSelectedLeagueUpdated.Dispatch();
}
