/*
 * Dresses the wreath for one result and plays its entrance. Show sets icons, ribbons and texts,
 * rebuilds the town from the face, and only then starts the tweens, so the parts spring up
 * complete. It can be called again: the old town is destroyed, running tweens are killed, and
 * scales and alphas are set back first.
 */
#include "client/menus/result/ResultHeaderContainer.h"

#include "client/assets/SpriteAtlasManager.h"
#include "client/assets/pictures/UICityRenderer.h"
#include "client/assets/pictures/UIUnitRenderer.h"
#include "client/mapview/skins/SkinVisualsTransientData.h"
#include "client/menus/result/MatchResult.h"
#include "client/ui/kit/ColorConstants.h"
#include "client/ui/kit/UISprites.h"
#include "client/ui/kit/motion/TweenUtils.h"
#include "client/ui/text/TextLocalizer.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/text/Label.h"

void ResultHeaderContainer::Show(const ResultHeader& data)
{
    object.SetActive(true);
    gradient->SetTint(data.hasWon ? ColorConstants::glowColor : ColorConstants::red.WithAlpha(0.35f));
    glow->object.SetActive(data.hasWon);
    victoryIcon->SetActive(data.hasWon);
    defeatIcon->SetActive(!data.hasWon);
    weeklyChallengeIcon->SetActive(data.isWeeklyChallenge);
    victoryRibbon->SetActive(data.hasWon);
    defeatRibbon->SetActive(!data.hasWon);
    header->SetText(data.title);
    description->SetText(data.description);
    ShowTown(data.face, data.hasWon);
    SpringUp(data.hasWon);
}

void ResultHeaderContainer::ShowTown(const ResultFace& face, bool hasWon)
{
    constexpr int PROUD_LEVEL = 3, HUMBLE_LEVEL = 1;
    for (Object* const place : {town.Get(), leftGuard.Get(), rightGuard.Get()})
        for (Object* const old : place->Children()) old->Destroy();
    // The old town is already gone here, so a face without a tribe leaves an empty wreath.
    if (face.tribe == TribeData::Type::None) return;

    SkinVisualsTransientData land;
    land.SetupStatic(face.tribe, face.skin, 0, face.tribe, face.skin);
    if (const Sprite* const ground =
            UIUtils::GetTerrainSprite(land, TerrainData::Type::Field, SpriteAtlasManager::Get()).groundTerrain) {
        // With the sprite's own pivot on the box, position zero puts the tile's anchor point on
        // the origin of the town. Without a sprite the town simply has no ground.
        Box& box = *UIUtils::GetImage(ground).object.Get<Box>();
        box.object.SetParent(town.Get());
        box.SetPivot(ground->pivot);
        box.SetPosition({});
    }
    Object& houses = Object::Make("Houses", town.Get());
    houses.Add<Box>();
    houses.Add<UICityRenderer>().CreateCity(face.tribe, hasWon ? PROUD_LEVEL : HUMBLE_LEVEL, true, face.skin);

    for (const auto& [place, unit] : {std::pair{leftGuard, UnitData::Type::Warrior}, {rightGuard, UnitData::Type::Defender}})
        Object::Make("Guard", place.Get()).Add<UIUnitRenderer>().Setup(unit, face.tribe, face.tribe, face.skin, face.color);
}

void ResultHeaderContainer::SpringUp(bool hasWon)
{
    constexpr float PAUSE = 0.6f, SPRING = 0.6f, LASTING_RAYS = 0.45f;
    // Tweens left from an earlier Show would pull at the same scales and alphas.
    ClearAllTweens();
    const Ease spring(Ease::OutBack, hasWon ? 5 : OVERSHOOT);
    for (Object* const part : {&gradient->object, &glow->object, wreath.Get(), ribbon.Get()}) {
        // The gradient starts at full width and no height, so it opens like a slit, while the
        // others grow from a point.
        part->SetScale(part == &gradient->object ? Vec2{1, 0} : Vec2{});
        tweens.push_back(ScaleTo(*part, 1, SPRING, spring).After(PAUSE));
    }
    description->TextComponent().SetAlpha(0);
    tweens.push_back(FadeTo(description->TextComponent(), 1, SPRING).After(PAUSE));
    // Begins when the spring ends, at 0.6 + 0.6 = 1.2 seconds, and takes 2 more.
    tweens.push_back(FadeTo(*gradient, 0, 2, TweenUtils::GetRoughEase().value_or(Ease::Linear)).After(PAUSE + SPRING));

    glow->SetAlpha(1);
    Tween turning = TurnBy(glow->object, 360, 20, Ease::Linear).Loop();
    tweens.push_back(turning);
    // The rays dim from 2.2 to 3.8 seconds and then stop turning, but stay at 45 percent. Without
    // the stop the loop would run on.
    tweens.push_back(FadeTo(*glow, LASTING_RAYS, 1.6f).After(2.2f).Then([turning]() mutable { turning.Stop(); }));
}

void ResultHeaderContainer::ClearAllTweens() { TweenUtils::KillTweens(std::exchange(tweens, {})); }
