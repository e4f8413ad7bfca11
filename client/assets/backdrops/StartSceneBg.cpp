/*
 * Fits land and sky to the camera's view in every frame, scatters stars when the view or their
 * settings have changed, and tints both pictures for the bright or dimmed state. Update takes the
 * new view before LayOut and PlaceStars, since both work from it. Brightness and the start of its
 * fade are static and so shared between scenes.
 */
#include "client/assets/backdrops/StartSceneBg.h"

#include "client/assets/backdrops/StarLook.h"
#include "stage/core/Frame.h"
#include "stage/core/Object.h"
#include "stage/system/Chance.h"

void StartSceneBg::SetBright(bool bright)
{
    // Asking again for the current state leaves the fade's start alone, so repeated calls do not
    // restart it.
    if (std::exchange(isBright, bright) != bright) brightnessAnimationStart = Frame::Time();
}

// Each start of a scene plays the fade towards the current state from its beginning.
void StartSceneBg::OnStarted() { brightnessAnimationStart = Frame::Time(); }

void StartSceneBg::Update()
{
    const bool hasOtherView = cam->Seen() != cameraBounds;
    cameraBounds = cam->Seen();
    LayOut();
    if (hasOtherView || starFieldHeight != lastStarFieldHeight || starDensity != lastStarDensity) PlaceStars();
    Dim();
}

void StartSceneBg::LayOut()
{
    constexpr float BLEED = 0.02f; // the edges of the picture lie outside of the window
    const Vec2 natureSize = nature->sprite->Size(), skySize = gradientBgSprite->sprite->Size();
    if (natureSize.x <= 0 || skySize.x <= 0) return; // not loaded yet
    // A picture 8 wide in a view 10 wide is scaled by 10.04 / 8 = 1.255, unless the minimum is
    // larger.
    const float scale = std::max(natureMinScale, (cameraBounds.width + 2 * BLEED) / natureSize.x);
    nature->object.SetScale(scale);
    nature->object.SetWorldPosition(cameraBounds.LowerLeft() + positionOffset - Vec2{BLEED, BLEED});

    // The sky is as wide as the land, also where a narrow window cuts both off: its bands would be steep otherwise.
    const float waterLine = scale * natureSize.y * natureWaterRatio - BLEED;
    const Vec2 sky{scale * natureSize.x, std::max(0.0f, cameraBounds.height - waterLine)};
    gradientBgSprite->object.SetScale(Vec2{sky.x / skySize.x, sky.y / skySize.y} * bgScaleMultiplier);
    // The sky fills what is above the water line, so its middle lies half that line above the
    // view's.
    gradientBgSprite->object.SetWorldPosition(cameraBounds.Center() + positionOffset + Vec2{0, waterLine / 2});
}

void StartSceneBg::PlaceStars()
{
    lastStarFieldHeight = starFieldHeight;
    lastStarDensity = starDensity;
    // A view 20 wide with a field 10 high and density 0.5 gets 100 stars.
    const auto count = size_t(std::max(0.0f, std::nearbyint(cameraBounds.width * starFieldHeight * starDensity)));
    while (starContainer->Children().size() < count) starPrefab->Make(*starContainer).Get<Picture>()->SetOrder(1);
    const Vec2 half = Vec2{cameraBounds.width, starFieldHeight} / 2;
    size_t index = 0;
    for (Object* const star : starContainer->Children()) {
        const StarLook look = StarLook::Of(Chance::Float());
        star->SetPosition({Chance::Between(-half.x, half.x), Chance::Between(-half.y, half.y)});
        star->SetScale(starScale * look.size);
        star->Get<Picture>()->SetAlpha(look.alpha);
        // Surplus stars from a larger view are switched off and kept for later use.
        star->SetActive(index++ < count);
    }
}

void StartSceneBg::Dim()
{
    const float passed = std::clamp(2 * float(Frame::Time() - brightnessAnimationStart), 0.0f, 1.0f);
    // The curve starts and ends gently: a quarter of the way through dimming, the tint has gone
    // 0.16 of its way.
    const float x = isBright ? 1 - passed : passed, dimming = x * x * (3 - 2 * x);
    nature->SetTint(Mix(WHITE, Color{0.7f, 0.7f, 0.7f}, dimming));
    gradientBgSprite->SetTint(Mix(WHITE, Color{1, 0.8f, 0.8f}, dimming));
}
