/*
 * Fills the weekly view with texts, pictures and rows, and stacks its sections from top to bottom.
 * Many setters only note a flag or a text and ask for a new layout. ShowSections switches the
 * parts on and off by those flags, and PlaceSections leaves room by the same ones, so a new
 * section needs an entry in both. Placing is a walk downwards: Hang puts a part at a height and
 * returns its lower edge, from which the next one starts.
 */
#include "client/competitive/weekly/WeeklyChallengeMainView.h"

#include "client/assets/preview/UIWorldPreview.h"
#include "client/competitive/weekly/TopScoreAndRankView.h"
#include "client/competitive/weekly/WeeklyViewerSegmentView.h"
#include "client/menus/stats/rows/StatsRowController.h"
#include "client/menus/stats/rows/StatsRowView.h"
#include "client/ui/buttons/UIRoundButton.h"
#include "client/ui/kit/geometry/LayoutHelpers.h"
#include "client/ui/lists/UIHorizontalList.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/StringUtils.h"
#include "logic/weekly/WeeklyChallengeUtils.h"

namespace {

/// Hangs it at that height, and gives where it ends.
float Hang(Box& box, float y)
{
    box.SetPosition({box.position.x, y});
    return LayoutHelperExtensions::GetBottomAnchoredY(box);
}

float Hang(Label& label, float y)
{
    Box& box = *label.object.Get<Box>();
    // The box takes the height of its text first, since the lower edge that Hang returns depends
    // on it. Axis 1 is the height, axis 0 the width.
    box.SetLength(1, TextFieldExtensions::GetTextFieldSize(label).y);
    return Hang(box, y);
}

float TopOfText(const Label& label) { return label.object.Get<Box>()->position.y; }

} // namespace

void WeeklyChallengeMainView::InitInternal()
{
    leagueSelector->IndexSelectedCallback = [this](int index) { onLeagueIndexChanged.Dispatch(index); };
    SetFriendsButtonToggleState(false);
    SetShowFriendToggle(false);
    // The row from the scene is both the first row and the pattern that SetHighscores copies, so
    // it must stay at the front and alive.
    highScoreRows = {highScoreRow};
    highScoreRow->Init();
    highScoreRow->SetActive(false);
}

bool WeeklyChallengeMainView::Validate(ValidationTracker& tracker)
{
    // The checks below reach through these references, so a null one ends the validation here.
    if (!::Validate::AllPublicVariablesNotNull(*this, tracker)) return false;
    // A wrong count is reported, and the remaining parts are still checked.
    if (std::ssize(segments) != WeeklyChallengeUtils::DAYS)
        tracker.ValidationFailed(*this, Format("invalid number of day segments ({0} instead of 7)", segments.size()));
    for (const Ref<WeeklyViewerSegmentView>& segment : segments) ::Validate::AllPublicVariablesNotNull(*segment, tracker);
    return topScoreAndRankView->Validate(tracker);
}

Signal& WeeklyChallengeMainView::OnLastWeekClickedSignal() { return lastWeekButton->OnClickedSignal; }
Signal& WeeklyChallengeMainView::OnNextWeekClickedSignal() { return nextWeekButton->OnClickedSignal; }
Signal& WeeklyChallengeMainView::OnInfoButtonClickedSignal() { return infoButton->OnClickedSignal; }
Signal& WeeklyChallengeMainView::OnFriendsToggleClickedSignal() { return toggleFriendsButton->OnClickedSignal; }
Signal& WeeklyChallengeMainView::OnYourTopScoreClickedSignal() { return topScoreAndRankView->OnScoreClickedSignal(); }
Signal& WeeklyChallengeMainView::OnWinnerBadgeReplayClickedSignal() { return winnerBadgeHolder->OnClickedSignal; }

// ---- What is seen

void WeeklyChallengeMainView::SetShowLastWeekButton(bool show) { lastWeekButton->SetActive(show); }
void WeeklyChallengeMainView::SetShowNextWeekButton(bool show) { nextWeekButton->SetActive(show); }
void WeeklyChallengeMainView::SetShowInfoButton(bool show) { infoButton->SetActive(show); }
void WeeklyChallengeMainView::SetShowFriendToggle(bool show) { toggleFriendsButton->SetActive(show); }

void WeeklyChallengeMainView::SetShowTodayMarker(bool show)
{
    Set(showTodayMarker, show);
    // Marker and completed text share the place above the days, so showing one drops the other.
    // Hiding one does not bring the other back.
    if (show) showChallengeCompletedText = false;
}

void WeeklyChallengeMainView::SetShowChallengeCompletedText(bool show)
{
    Set(showChallengeCompletedText, show);
    if (show) showTodayMarker = false;
}

// Sets the starting flags for one kind of screen. The short description and the participant count
// are switched off for each kind, so whoever wants them must ask after this call.
void WeeklyChallengeMainView::SetDefaultVisibility(Vis screen)
{
    Set(promotionInfoVisible, screen == Vis::PromotionInfo);
    leagueSelectorVisible = scoreAndRankVisible = highscoresVisible = highscoreHeaderVisible = notYourLeagueVisible =
        !promotionInfoVisible;
    weekProgressbarVisible = screen == Vis::Main;
    lastWeekWinnerVisible = screen == Vis::Highscore;
    shortDescriptionVisible = participantCountVisible = false;
    SetShowLastWeekButton(screen == Vis::Main);
    SetShowNextWeekButton(screen == Vis::Highscore);
}

// ---- What it says

void WeeklyChallengeMainView::Write(const Ref<Label>& label, std::string text)
{
    label->SetText(std::move(text));
    // The height of a text can decide where the parts below it hang, so a new text asks for a new
    // layout.
    enqueueReLayout = true;
}

void WeeklyChallengeMainView::LocalizeStaticTexts(std::string weeklyChallenge, std::string todayWord, std::string notYourLeague,
                                                  std::string winnerBadgeHeader, std::string challengeCompleted)
{
    weeklyChallengeText->SetText(std::move(weeklyChallenge));
    todayText->SetText(std::move(todayWord));
    notYourLeagueText->SetText(std::move(notYourLeague));
    winnerBadgeHeaderText->SetText(std::move(winnerBadgeHeader));
    challengeCompletedText->SetText(std::move(challengeCompleted));
    // PlaceDays reads this width to keep the word inside the view. A word 60 wide gets a container
    // of 80.
    todayTextContainer->SetLength(0, TextFieldExtensions::GetTextFieldSize(*todayText).x + 20);
}

void WeeklyChallengeMainView::SetTopImage(const TribeData* tribe, SkinType skin, bool showFadeOverlay)
{
    topImageFade->SetActive(showFadeOverlay);
    // Without a tribe the picture stays as it was, though the fade has already been set.
    if (!tribe) return;
    topImage->ForceSize();
    topImage->SetPreview(tribe, skin);
}

void WeeklyChallengeMainView::SetFriendsButtonToggleState(bool active) { toggleFriendsButton->SetButtonActive(active); }

void WeeklyChallengeMainView::SetLeauges(std::vector<std::string> names, int32_t selected)
{
    // An empty list leaves the selector with the names it had.
    if (!names.empty()) leagueSelector->SetData(std::move(names), std::nullopt, selected, false);
}

void WeeklyChallengeMainView::SetToday(int32_t day, bool markProgressbarAsFinished)
{
    // Days count from 0 and index the segments; PlaceDays throws on one beyond them. With day 2 of
    // seven, segments 0 to 2 turn blue and 3 to 6 dark gray, unless the whole bar is marked as
    // finished.
    today = static_cast<size_t>(day);
    for (size_t i = 0; i < segments.size(); ++i)
        if (markProgressbarAsFinished)
            segments[i]->SetColors(ColorConstants::green, ColorConstants::almostWhite);
        else
            segments[i]->SetColors(i > today ? ColorConstants::darkGray : ColorConstants::blue, WHITE);
    enqueueReLayout = true;
}

void WeeklyChallengeMainView::SetPlayStatusForDay(bool hasStartedGame, bool hasFinished, int32_t day)
{
    using enum WeeklyViewerSegmentView::DotType;
    // Finished goes before started, so a day with both gets the filled dot. A day outside the
    // segments throws.
    segments.at(static_cast<size_t>(day))->SetDotType(hasFinished ? Filled : hasStartedGame ? Outline : None);
}

void WeeklyChallengeMainView::SetWinner(const HighScoreEntry& winner)
{
    constexpr size_t MAX_LETTERS = 20;
    // Kept for ShowSections, which hides the avatar of a winner without one.
    hasWinnerFace = winner.avatar.has_value();
    if (hasWinnerFace) avatarView->SetState(&*winner.avatar);
    Write(winnerNameText, StringUtils::Truncate(winner.name, MAX_LETTERS));
    Write(winnerScoreText, LocalizationUtils::FormatNumber(winner.score));
}

void WeeklyChallengeMainView::SetWinnerColors(Color first, Color second, Color third)
{
    winnerBadgeGradient->SetColors(first, second);
    winnerWreathColor->SetTint(third);
    promotionWreathBackground->SetTint(third);
}

void WeeklyChallengeMainView::SetPromotionInfo(const AvatarState* avatar, std::string text, bool showWreath)
{
    promotionAvatar->SetState(avatar);
    Write(promotionText, std::move(text));
    showsPromotionWreath = showWreath;
}

void WeeklyChallengeMainView::SetHighscores(const std::vector<HighScoreEntry>& entries)
{
    // Rows are added but never taken away. With 3 rows, 10 entries make 7 copies; a later list of
    // 4 leaves 10 rows, of which the last 6 are switched off below.
    while (highScoreRows.size() < entries.size()) {
        StatsRowView& row = *highScoreRow->object.Copy(highScoreRow->object.Parent()).Get<StatsRowView>();
        row.Init();
        row.object.name = Format("Highscore row {0}", highScoreRows.size());
        highScoreRows.emplace_back(row);
    }
    for (size_t i = 0; i < highScoreRows.size(); ++i) {
        highScoreRows[i]->SetActive(i < entries.size());
        if (i >= entries.size()) continue;
        const HighScoreEntry& entry = entries[i];
        // The rank shown is the place in the list, so entries must come in the order of their
        // ranks.
        StatsRowController::LayoutHighscoreRow(*highScoreRows[i], entry.name, entry.score, static_cast<int32_t>(i + 1),
                                               entry.avatar ? &*entry.avatar : nullptr, entry.isYou);
    }
    enqueueReLayout = true;
}

// ---- Where it stands. Heights count from the upper edge, and so are below 0.

void WeeklyChallengeMainView::RunLayoutInternal()
{
    AbortAnimations();
    PlaceSections();
}

void WeeklyChallengeMainView::OnResized()
{
    // Only a new width counts. PlaceSections sets the height itself and marks the layout, so
    // answering to height as well could call it again and again. It runs without AbortAnimations
    // here, unlike in RunLayoutInternal.
    if (isInitiated && width != object.Get<Box>()->Local().width) PlaceSections();
}

void WeeklyChallengeMainView::ShowSections()
{
    // notYourLeagueHolder lies over the progress bar and the player's own score. With both hidden
    // it is switched off too, since PlaceSections would give it a length of 0.
    const std::pair<const Component*, bool> sections[] = {
        {shortDescription.Get(), shortDescriptionVisible},
        {leagueSelector.Get(), leagueSelectorVisible},
        {promotionInfoHolder.Get(), promotionInfoVisible},
        {promotionText.Get(), true},
        {promotionWreathBackground.Get(), showsPromotionWreath},
        {winnerBadgeHolder.Get(), lastWeekWinnerVisible},
        {avatarView.Get(), hasWinnerFace},
        {winnerNameText.Get(), true},
        {winnerScoreText.Get(), true},
        {notYourLeagueHolder.Get(), notYourLeagueVisible && (scoreAndRankVisible || weekProgressbarVisible)},
        {weekProgressbarContainer.Get(), weekProgressbarVisible},
        {todayMarker.Get(), showTodayMarker},
        {challengeCompletedText.Get(), showChallengeCompletedText},
        {topScoreAndRankView.Get(), scoreAndRankVisible},
        {highScoreContainer.Get(), highscoresVisible},
        {highscoreHeaderHolder.Get(), highscoreHeaderVisible},
        {participantCount.Get(), participantCountVisible}};
    for (const auto& [part, isVisible] : sections) part->object.SetActive(isVisible);
    divider->SetActive(true);
}

void WeeklyChallengeMainView::PlaceSections()
{
    width = object.Get<Box>()->Local().width;
    // From here y is where the next section begins. If the header ends at −120, y is −125; a
    // selector 60 high then ends at −185, and the next section begins at −221.
    float y = LayoutHelperExtensions::GetBottomAnchoredY(*headerHolder) - 5;
    if (shortDescriptionVisible) y = Hang(*shortDescription, y) - 15;
    if (leagueSelectorVisible) y = Hang(leagueSelector->rectTransform(), y) - 36;
    if (promotionInfoVisible) {
        // The text is hung where it already is, just to measure it. Its end counts from the top of
        // the holder: a text from −40 that is 60 high ends at −100, so the holder becomes 100
        // long. This must come before the holder is hung, as its own lower edge depends on that
        // length.
        promotionInfoHolder->SetLength(1, -Hang(*promotionText, TopOfText(*promotionText)));
        y = Hang(*promotionInfoHolder, y - 30) - 20;
    }
    if (lastWeekWinnerVisible) y = Hang(winnerBadgeHolder->rectTransform(), y) - 55;

    // Remembers the top of the progress bar and the score, for the holder that covers both.
    const float ownPart = y;
    if (weekProgressbarVisible) {
        weekProgressbarContainer->SetLength(1, -PlaceDays());
        y = Hang(*weekProgressbarContainer, y) - 36;
    }
    if (scoreAndRankVisible) y = Hang(topScoreAndRankView->rectTransform(), y) - 22;
    // From −200 down to −500 the cover is 300 long, the gap under the last part included.
    notYourLeagueHolder->SetLength(1, ownPart - y);
    Hang(*notYourLeagueHolder, ownPart);

    // Counts from the top of highScoreContainer and not from that of the view, hence a second
    // running height beside y.
    float end = 0;
    if (highscoresVisible) {
        end = PlaceHighscores();
        highScoreContainer->SetLength(1, -end);
        // The gap is taken from y itself, so that the sum for the height below contains it.
        Hang(*highScoreContainer, y -= 22);
    }
    if (participantCountVisible) end = Hang(*participantCount, end - 30) - 15;
    // Both are below 0 and add up to the whole depth: y at −500 and end at −400 give 1000, with
    // 100 to spare at the bottom.
    height = 100 - (y + end);
    Layout::Mark(object);
}

float WeeklyChallengeMainView::PlaceDays()
{
    const float center = segments.at(today)->CenterX();
    todayMarker->SetPosition({center, todayMarker->position.y});
    // How far the word may stand from the middle of the view. With a width of 700 and a word of
    // 200 that is 250: a day centered at −300 puts the word at −250, which is 50 to the right of
    // its marker. The lower bound of 0 keeps the clamp's limits in order when the word is wider
    // than the view.
    const float reach = std::max(0.0f, (width - todayTextContainer->size.x) / 2); // on Monday a long word begins at the edge
    todayTextContainer->SetPosition({std::clamp(center, -reach, reach) - center, todayTextContainer->position.y});
    // The days begin under the marker, else under the completed text, else at the top of the
    // container.
    const float top = showTodayMarker              ? LayoutHelperExtensions::GetBottomAnchoredY(*todayMarker)
                      : showChallengeCompletedText ? Hang(*challengeCompletedText, TopOfText(*challengeCompletedText)) - 15
                                                   : 0;
    return Hang(*timeLeftText, Hang(*segmentsHolder, top) - 15);
}

float WeeklyChallengeMainView::PlaceHighscores()
{
    // Starts from where the header already stands, so hanging it there does not move it; without a
    // header the rows begin at that height.
    float y = highscoreHeaderHolder->position.y;
    if (highscoreHeaderVisible) y = Hang(*highscoreHeaderHolder, y) - 15;
    for (const Ref<StatsRowView>& row : highScoreRows)
        if (row->object.IsActive()) y = Hang(row->rectTransform(), y) - 5;
    // Rows that are switched off were passed over and leave no gap. The result is below 0, and
    // PlaceSections turns it into the container's length.
    return y;
}
