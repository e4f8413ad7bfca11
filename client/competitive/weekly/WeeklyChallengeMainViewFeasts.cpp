/*
 * Plays the two celebrations of the main view, each as a single sequence of tweens with sounds.
 * Both begin with AbortAnimations, set their opening pose by hand and then keep the sequence in
 * animationSequence, so that the next abort can stop it. Parts are hidden directly, past the flags
 * of the sections, and ShowSections brings them back.
 */
#include "client/assets/audio/AudioManager.h"
#include "client/competitive/weekly/TopScoreAndRankView.h"
#include "client/competitive/weekly/WeeklyChallengeMainView.h"
#include "stage/motion/Sequence.h"

// A drum rolls, and on its beat the winner appears, or the player's new league.

void WeeklyChallengeMainView::AbortAnimations()
{
    // Stopped first, or a tween still under way would write over the poses restored below.
    animationSequence.Stop();
    topScoreAndRankView->AbortAnimations();
    for (Object* const part : {winnerBadgeScaler.Get(), replayButton.Get(), &promotionAvatar->object}) part->SetScale(1);
    promotionShine->SetScale(showsPromotionWreath ? 1 : 0);
    promotionShine->SetAngle(0);
    ShowSections();
}

void WeeklyChallengeMainView::RunWinnerCelebrationAnimation()
{
    AbortAnimations();
    const auto showWinner = [this](bool show) {
        for (Object* const part : {&winnerScoreText->object, &winnerNameText->object}) part->SetActive(show);
        // A winner without an avatar gets name and score on the beat, but no face.
        avatarView->object.SetActive(show && hasWinnerFace);
    };
    showWinner(false);
    winnerBadgeScaler->SetScale(0.8f);
    replayButton->SetScale(0);
    divider->SetActive(false);
    highScoreContainer->object.SetActive(false);
    AudioManager::PlaySFX(SFXTypes::WeeklyWinnerBuild);

    // The badge shrinks from 0.8 to 0.6 in 1.2 seconds, and there the winner appears. It springs
    // to 1 by 2.0, and after the pause the replay button grows from 2.3 to 2.5. The list returns
    // last, half a second after the score's reveal.
    animationSequence = Sequence(*this)
                            .Append(ScaleTo(*winnerBadgeScaler, 0.6f, 1.2f, Ease::InOutSine))
                            .Call([showWinner] {
                                showWinner(true);
                                AudioManager::PlaySFX(SFXTypes::WeeklyWinnerResult);
                            })
                            .Append(ScaleTo(*winnerBadgeScaler, 1, 0.8f, Ease::OutElastic))
                            .Pause(0.3f)
                            .Append(ScaleTo(*replayButton, 1, 0.2f, Ease::OutSine))
                            .Call([this] { divider->SetActive(true); })
                            .Append(topScoreAndRankView->AnimateReveal())
                            .Pause(0.5f)
                            .Call([this] { ShowSections(); });
}

void WeeklyChallengeMainView::RunPromotionAnimation(PromotionState state)
{
    // Shared by the three joined tweens, so that they end together, just when the fanfare sounds.
    constexpr float ROLL = 2;
    const bool rises = state == PromotionState::Promote;
    const SFXTypes fanfare = rises                             ? SFXTypes::WeeklyPromotion
                             : state == PromotionState::Demote ? SFXTypes::WeeklyDemotion
                                                               : SFXTypes::WeeklyStay;
    AbortAnimations();
    Object &face = promotionAvatar->object, &shine = *promotionShine;
    face.SetScale(0.8f);
    shine.SetScale(0.5f);
    promotionText->object.SetActive(false);
    promotionWreathBackground->object.SetActive(false);
    AudioManager::PlaySFX(SFXTypes::WeeklyResultBuild);

    animationSequence = Sequence(*this)
                            .Append(ScaleTo(face, 1.5f, ROLL, Ease::InOutSine))
                            .Join(ScaleTo(shine, 0.9f, ROLL, Ease::OutBack))
                            .Join(TurnBy(shine, 100, ROLL, Ease::Linear))
                            .Call([this, fanfare] {
                                AudioManager::PlaySFX(fanfare);
                                // Brings back the text hidden above, before the face settles from
                                // 1.5 to 1.
                                ShowSections();
                            })
                            .Append(rises ? ScaleTo(face, 1, 1, Ease::OutElastic) : ScaleTo(face, 1, 0.5f, Ease::InOutSine))
                            .Join(rises ? ScaleTo(shine, 1, 0.5f, Ease::OutBack) : ScaleTo(shine, 0, 0.5f, Ease::InSine));
}
