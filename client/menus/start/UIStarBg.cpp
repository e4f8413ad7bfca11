/*
 * Scatters stars over a field that drifts with a scrolling list, and crossfades between such a sky
 * and a dawn. The field moves by the scrolled position times a multiplier. The dawn takes its
 * state at once when enabled and fades on later events, with one of the two layers switched off at
 * rest.
 */
#include "client/menus/start/UIStarBg.h"

#include "base/Format.h"
#include "client/assets/backdrops/SunriseBg.h"
#include "client/core/events/WorldEvents.h"
#include "stage/canvas/Box.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/Image.h"
#include "stage/system/Chance.h"

// ---- The stars

void UIStarBg::OnStarted()
{
    GenerateStars();
    if (techScroller) techScroller->OnScrolled.Add(*this, &UIStarBg::OnScrollRectUpdated);
}

void UIStarBg::GenerateStars()
{
    constexpr float CORE = 4, WITH_RAYS = 5;
    // Cleared first, so that generating again replaces the stars and does not add to them.
    for (Object* const old : object.Children()) old->Destroy();
    Box& field = *object.Get<Box>();
    field.SetAnchors({0, 0}, {1, 1});
    field.SetSize({2 * margin, 2 * margin});
    for (int i = 0; i < starCount; ++i) {
        Object& one = Object::Make(Format("star_{0}", i), &object);
        Box& box = one.Add<Box>();
        const Vec2 place{Chance::Float(), Chance::Float()}; // a share of the field, so it holds in every window
        // Without a sprite a star measures 2 to 3.6; with one, whose rays need room, 10 to 18.
        const float size = CORE * Chance::Between(0.5f, 0.9f) * (star ? WITH_RAYS : 1);
        box.SetAnchors(place, place);
        box.SetSize({size, size});
        Image& image = one.Add<Image>();
        image.catchesPointer = false;
        image.SetSprite(star);
    }
    OnScrollRectUpdated({});
}

void UIStarBg::OnScrollRectUpdated(Vec2)
{
    if (techScroller) object.Get<Box>()->SetPosition(techScroller->content->position * moveMultiplier);
}

// ---- The dawn

void UISunriseBg::OnEnabled()
{
    Init();
    heard = WorldEvents::OnSunriseVisibility.Add(*this, [this](bool showing) { OnSunriseVisibility(showing); });
}

void UISunriseBg::OnDisabled()
{
    heard = {};
    fadeTween.Stop();
}

void UISunriseBg::Init()
{
    const bool isDawn = SunriseBg::Showing();
    cnvsGrp->SetAlpha(isDawn ? 1 : 0);
    cnvsGrp->object.SetActive(isDawn);
    starContainer->SetActive(!isDawn);
}

void UISunriseBg::OnSunriseVisibility(bool showing)
{
    // An earlier fade must not run to its end, where it would switch off the layer that is now
    // wanted.
    fadeTween.Stop();
    cnvsGrp->object.SetActive(true);
    starContainer->SetActive(true);
    fadeTween = FadeTo(*cnvsGrp, showing ? 1 : 0, SunriseBg::SUNRISE_TIME, showing ? Ease::InSine : Ease::OutSine);
    fadeTween.Then([this, showing] { (showing ? *starContainer : cnvsGrp->object).SetActive(false); });
}
