#pragma once

#include "backend/records/Enumerations.h"
#include "base/Guid.h"
#include "client/ui/kit/Signal.h"
#include "client/ui/kit/UIViewBase.h"
#include "client/ui/kit/Validation.h"
#include "logic/data/SkinData.h"
#include "logic/model/players/AvatarState.h"
#include "stage/canvas/layout/Layout.h"
#include "stage/core/Color.h"
#include "stage/motion/Tween.h"

class AvatarView;
class Image;
class Label;
class StatsRowView;
class TopScoreAndRankView;
class UIButtonBase;
class UIHorizontalList;
class UIRoundButton;
class UIWorldPreview;
class WeeklyViewerSegmentView;
struct TribeData;

/// What a week's view shows only when a week has ended: the change of league, and the winner.
class WeeklyChallengeFeastParts : public UIViewBase {
public:
    Ref<Box> promotionInfoHolder;
    Ref<AvatarView> promotionAvatar;
    Ref<Image> promotionWreathBackground;
    Ref<Object> promotionShine;
    Ref<Label> promotionText;

    Ref<UIButtonBase> winnerBadgeHolder;
    Ref<Object> winnerBadgeScaler, replayButton, divider;
    Ref<Image> winnerBadgeGradient, winnerWreathColor;
    Ref<AvatarView> avatarView;
    Ref<Label> winnerBadgeHeaderText, winnerNameText, winnerScoreText;
    FIELDS_OF(WeeklyChallengeFeastParts, promotionInfoHolder, promotionAvatar, promotionWreathBackground, promotionShine,
              promotionText, winnerBadgeHolder, winnerBadgeScaler, replayButton, divider, winnerBadgeGradient, winnerWreathColor,
              avatarView, winnerBadgeHeaderText, winnerNameText, winnerScoreText)
};

/// One week of the challenge: a window on its world, the leagues, the winner or a change of league, the days, the own result and the
/// list. Each section has a flag; RunLayout stacks those that are wanted. WeeklyChallengeViewController fills it.
///
/// A layout ends a celebration, so lay out first and animate then. Another width does not: it only moves the sections.
class WeeklyChallengeMainView final : public Kind<WeeklyChallengeMainView, WeeklyChallengeFeastParts>,
                                      public IValidatable,
                                      public Measurable {
public:
    enum class Vis { Main, Highscore, PromotionInfo };
    struct HighScoreEntry {
        std::string name; // as it may be shown
        float score = 0;
        bool isYou = false;
        std::optional<AvatarState> avatar;
    };

    Ref<UIWorldPreview> topImage;
    Ref<Object> topImageFade;
    Ref<Label> weeklyChallengeText, topImageText, header, shortDescription;
    Ref<Box> headerHolder; // its ribbon, with the tails
    Ref<UIButtonBase> lastWeekButton, nextWeekButton, infoButton;
    Ref<UIRoundButton> toggleFriendsButton;
    Ref<UIHorizontalList> leagueSelector;

    Ref<Box> notYourLeagueHolder, weekProgressbarContainer, todayMarker, todayTextContainer, segmentsHolder;
    Ref<Label> notYourLeagueText, todayText, challengeCompletedText, timeLeftText;
    std::vector<Ref<WeeklyViewerSegmentView>> segments; // Monday first
    Ref<TopScoreAndRankView> topScoreAndRankView;

    Ref<Box> highScoreContainer, highscoreHeaderHolder; // its line, with the stitches
    Ref<Label> highscoreHeader, participantCount;
    Ref<StatsRowView> highScoreRow; // the first; the others are its copies
    FIELDS_OF_DERIVED(WeeklyChallengeMainView, WeeklyChallengeFeastParts, topImage, topImageFade, weeklyChallengeText,
                      topImageText, header, shortDescription, headerHolder, lastWeekButton, nextWeekButton, infoButton,
                      toggleFriendsButton, leagueSelector, notYourLeagueHolder, weekProgressbarContainer, todayMarker,
                      todayTextContainer, segmentsHolder, notYourLeagueText, todayText, challengeCompletedText, timeLeftText,
                      segments, topScoreAndRankView, highScoreContainer, highscoreHeaderHolder, highscoreHeader, participantCount,
                      highScoreRow)

    SignalPayload<int32_t> onLeagueIndexChanged;
    Signal& OnLastWeekClickedSignal();
    Signal& OnNextWeekClickedSignal();
    Signal& OnInfoButtonClickedSignal();
    Signal& OnFriendsToggleClickedSignal();
    Signal& OnYourTopScoreClickedSignal();
    Signal& OnWinnerBadgeReplayClickedSignal();

    // ---- What is seen: buttons at once, sections after the next layout

    void SetShowLastWeekButton(bool show);
    void SetShowNextWeekButton(bool show);
    void SetShowInfoButton(bool show);
    void SetShowFriendToggle(bool show);
    void SetShowShortDescription(bool show) { Set(shortDescriptionVisible, show); }
    void SetShowLeagueSelector(bool show) { Set(leagueSelectorVisible, show); }
    void SetShowPromotionInfo(bool show) { Set(promotionInfoVisible, show); }
    void SetShowLastWeeksWinner(bool show) { Set(lastWeekWinnerVisible, show); }
    void SetShowNotYourLeague(bool show) { Set(notYourLeagueVisible, show); }
    void SetShowWeekProgressbar(bool show) { Set(weekProgressbarVisible, show); }
    void SetShowScoreAndRank(bool show) { Set(scoreAndRankVisible, show); }
    void SetShowHighscore(bool show) { Set(highscoresVisible, show); }
    void SetShowHighscoreHeader(bool show) { Set(highscoreHeaderVisible, show); }
    void SetShowParticipantCount(bool show) { Set(participantCountVisible, show); }
    /// These two share a place: one puts the other away.
    void SetShowTodayMarker(bool show);
    void SetShowChallengeCompletedText(bool show);
    void SetDefaultVisibility(Vis screen);

    // ---- What it says, in finished texts

    void LocalizeStaticTexts(std::string weeklyChallenge, std::string today, std::string notYourLeague,
                             std::string winnerBadgeHeader, std::string challengeCompleted);
    /// Without a tribe the picture stays as it is.
    void SetTopImage(const TribeData* tribe, SkinType skin, bool showFadeOverlay);
    void SetTopImageText(std::string text) { Write(topImageText, std::move(text)); }
    void SetHeader(std::string text) { Write(header, std::move(text)); }
    void SetShortDescription(std::string text) { Write(shortDescription, std::move(text)); }
    void SetTimeLeftText(std::string text) { Write(timeLeftText, std::move(text)); }
    void SetHighscoreHeaderText(std::string text) { Write(highscoreHeader, std::move(text)); }
    void SetParticipantCountText(std::string text) { Write(participantCount, std::move(text)); }
    void SetFriendsButtonToggleState(bool active);
    /// Without names the selector stays as it is.
    void SetLeauges(std::vector<std::string> names, int32_t selected);
    void SetToday(int32_t day, bool markProgressbarAsFinished);
    void SetPlayStatusForDay(bool hasStartedGame, bool hasFinished, int32_t day);
    void SetWinner(const HighScoreEntry& winner);
    /// The wreath of who rises takes them too.
    void SetWinnerColors(Color first, Color second, Color third);
    void SetPromotionInfo(const AvatarState* avatar, std::string text, bool showWreath);
    /// Rows are made only when there are too few.
    void SetHighscores(const std::vector<HighScoreEntry>& entries);

    // ---- Feasts (WeeklyChallengeMainViewFeasts.cpp)

    void RunWinnerCelebrationAnimation();
    void RunPromotionAnimation(PromotionState state);
    /// Everything is as if none had begun.
    void AbortAnimations();

    bool Validate(ValidationTracker& tracker) override;
    DesiredSize Measure(int axis) const override { return axis ? DesiredSize{height, height} : DesiredSize(); }
    void OnResized() override;

protected:
    void InitInternal() override;
    void RunLayoutInternal() override;

private:
    void Set(bool& flag, bool show) { flag = show, enqueueReLayout = true; }
    void Write(const Ref<Label>& label, std::string text);
    void ShowSections();
    void PlaceSections();
    // Both give where they end, within their holders.
    float PlaceDays();
    float PlaceHighscores();

    bool shortDescriptionVisible = false, leagueSelectorVisible = false, promotionInfoVisible = false;
    bool lastWeekWinnerVisible = false, notYourLeagueVisible = false, weekProgressbarVisible = false;
    bool showTodayMarker = false, showChallengeCompletedText = false, scoreAndRankVisible = false;
    bool highscoresVisible = false, highscoreHeaderVisible = false, participantCountVisible = false;
    bool showsPromotionWreath = false, hasWinnerFace = false;
    size_t today = 0;
    float width = 0, height = 0; // as of the last placing
    std::vector<Ref<StatsRowView>> highScoreRows;
    Tween animationSequence;
};
