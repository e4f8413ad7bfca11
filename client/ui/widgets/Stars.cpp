/*
 * Turns a score or rating into lit stars, with a message about the next limit and an animation for
 * stars that were gained. SetScore counts the limits reached and passes the count to the virtual
 * SetStars, which lights the single stars. For the animation, set the previous and the new score
 * first, then call Animate, which goes back to the old count and climbs from there. A later
 * SetScore stops that climb.
 */
#include "client/ui/widgets/Stars.h"

#include "client/assets/audio/AudioManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "logic/score/ScoreSheet.h"
#include "stage/canvas/text/Label.h"

namespace {

constexpr int MOST_STARS = std::size(ScoreSheet::scoreLimits);

} // namespace

// ---- One

void TribeButtonStar::SetActive(bool lit)
{
    if (lit == Active()) return;
    // A spring still running is ended first, so that it does not work against the new state.
    spring.Finish();
    fullStar->object.SetActive(lit);
    if (!lit || AnimationTime <= 0) return emptyStar->object.SetActive(!lit);
    fullStar->object.SetScale(0.5f);
    // The dark star stays visible under the growing one until the spring is over.
    spring = ScaleTo(fullStar->object, 1, AnimationTime, Ease::OutElastic).Then([this] { emptyStar->object.SetActive(false); });
}

void TribeButtonStar::SetIsBig(bool big)
{
    if (big == IsBig()) return;
    if (big) smallSize = rectTransform().size;
    // The saved size also marks the star as big, so taking it out here makes IsBig false again.
    rectTransform().SetSize(big ? fullStar->sprite->Size() * 100 / 2 : *std::exchange(smallSize, {}));
}

// ---- Three

uint32_t TribeButtonStarContainer::LimitOfStar(int index) const
{
    // The index must be below MOST_STARS; both callers check that first.
    return (gameMode == GameMode::Perfection ? ScoreSheet::scoreLimits : ScoreSheet::ratingLimits)[index];
}

int TribeButtonStarContainer::GetStarCount(int32_t value) const
{
    // Must come before the cast to unsigned, which would turn a negative value into a huge one
    // that passes the limits.
    if (value < 0) return -1;
    int count = 0;
    while (count < MOST_STARS && static_cast<uint32_t>(value) >= LimitOfStar(count)) ++count;
    return count;
}

void TribeButtonStarContainer::SetScore(int32_t to)
{
    score = to;
    SetStars(GetStarCount(score));
}

void TribeButtonStarContainer::SetStars(int count)
{
    starCount = count;
    if (slip) slip->SetActive(count >= 0);
    for (int i = 0; const Ref<TribeButtonStar>& star : stars) {
        star->object.SetActive(count >= 0);
        // A count of 2 lights the first two stars; −1 lights none.
        star->SetActive(i++ < count);
    }
}

// ---- With a line

void StarContainer::SetScore(int32_t to)
{
    // A climb still under way would overwrite the new stars with its next step.
    counting.Stop();
    playSfx = false;
    TribeButtonStarContainer::SetScore(to);
    object.SetActive(to >= 0);
    if (to < 0) return;
    std::string message;
    if (!aboveAllStarsMessageKey.empty())
        message = Localization::Get(aboveAllStarsMessageKey, LocalizationUtils::FormatNumber(to));
    // The count is also the index of the next limit: with one star, LimitOfStar(1) is what the
    // second one needs. With all stars lit there is no such limit.
    if (Stars() < MOST_STARS)
        message += (message.empty() ? "" : "\n") +
                   Localization::Get(belowAllStarsMessageKey, LocalizationUtils::FormatNumber(LimitOfStar(Stars())));
    messageLabel->SetText(std::move(message));
}

void StarContainer::SetStars(int count)
{
    // Compared before the base class stores the new count, so only a rise makes a sound.
    if (playSfx && count > Stars()) AudioManager::PlaySFX(SFXTypes::Hit1);
    TribeButtonStarContainer::SetStars(count);
}

void StarContainer::SetIsBig(bool big)
{
    constexpr float BIG_FONT_SIZE = 18;
    if (big == IsBig()) return;
    for (const Ref<TribeButtonStar>& star : stars) star->SetIsBig(big);
    if (big) ogFontSize = messageLabel->fontSize;
    messageLabel->SetFontSize(big ? BIG_FONT_SIZE : *std::exchange(ogFontSize, {}));
}

void StarContainer::Animate(float time, float delay)
{
    // A missing record gives −1, which is raised to 0 so that the climb starts from dark stars.
    const int first = std::max(GetStarCount(previousScore), 0), last = GetStarCount(Score());
    if (first >= last) return;
    SetStars(first);
    playSfx = true;
    for (const Ref<TribeButtonStar>& star : stars) star->AnimationTime = 0.5f;
    // Rounding lights each star halfway between two counts. From 1 to 3 in 2 seconds, the second
    // star comes at 0.5 s and the third at 1.5 s, after the delay.
    const auto light = [this](float count) { SetStars(static_cast<int>(std::lround(count))); };
    counting.Stop();
    counting = ::Animate(*this, static_cast<float>(first), static_cast<float>(last), time, light, Ease::Linear).After(delay);
}
