/*
 * Swings a weapon or sends it along a path, with a sound. Both attacks build a motion for
 * weaponContainer and give it to Start, which adds growing and shrinking; the end of that sequence
 * runs the callback and returns the weapon to its pool. The object itself stays where the attack
 * begins, so paths are converted to its local places.
 */
#include "client/assets/effects/WeaponGFX.h"

#include "client/assets/SpriteData.h"
#include "client/assets/audio/AudioManager.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "stage/draw/Camera.h"
#include "stage/motion/Sequence.h"

namespace {

constexpr float USUAL_TIME = 0.2f;
constexpr float USUAL_ARC = 0.15f;

SFXTypes SoundOf(UnitData::WeaponEnum weapon)
{
    using enum UnitData::WeaponEnum;
    static constexpr std::pair<UnitData::WeaponEnum, SFXTypes> SOUNDS[] = {
        {Club, SFXTypes::Club},       {Sword, SFXTypes::Sword},  {Arrow, SFXTypes::Arrow}, {Magic, SFXTypes::Club},
        {Gun, SFXTypes::Gun},         {Rock, SFXTypes::Rock},    {Claw, SFXTypes::Claw},   {FireBlow, SFXTypes::FireBlow},
        {Trident, SFXTypes::Trident}, {IceArrow, SFXTypes::Ice}, {Poison, SFXTypes::Rock}, {Sting, SFXTypes::Arrow},
        {Dagger, SFXTypes::Dagger},   {Burn, SFXTypes::BurnHit}, {Pierce, SFXTypes::Ram},  {Water, SFXTypes::Water}};
    for (const auto& [one, sound] : SOUNDS)
        if (one == weapon) return sound;
    return SFXTypes::None;
}

} // namespace

void WeaponGFX::SetSkin(SkinType skin)
{
    // Kept before the first change of skin, since its name leads to the skinned pictures and
    // Default brings it back.
    if (!defaultSprite) defaultSprite = spriteRenderer->sprite;
    skinType = skin;
    if (skin == SkinType::Default) return spriteRenderer->SetSprite(defaultSprite);
    skinSprite.Request(SpriteData::GetWeaponGFXAddress(defaultSprite->name, skin));
    skinSprite.SetCompletion([this, skin](SpriteHandle& handle) {
        // The picture may arrive after another SetSkin, or after ReturnToPool has set Default; it
        // is then ignored.
        if (skinType == skin) spriteRenderer->SetSprite(handle.sprite);
    });
}

void WeaponGFX::AnimateCloseRangeAttack(float animTime, std::function<void()> onComplete)
{
    if (animTime < 0) animTime = USUAL_TIME;
    Start(TurnBy(*weaponContainer, -360, animTime, Ease::InOutQuad), animTime, std::move(onComplete));
}

void WeaponGFX::AnimateRanged(float animTime, WorldCoordinates target, std::function<void()> onComplete)
{
    if (animTime < 0) animTime = USUAL_TIME;
    const Vec2 start = object.WorldPosition(), end = MapRenderer::Current()->GetTileInstance(target)->VisualCenter();
    const bool isArc = pathType == PathType::CubicBezier;
    std::vector<Vec2> waypoints = isArc ? GetWaypoints(start, end) : std::vector{Mix(start, end, 0.5f), end};
    for (Vec2& waypoint : waypoints) waypoint = object.ToLocal(waypoint);
    // Points the weapon along the start of its path: entry 1 of an arc is its first handle, entry
    // 0 of a straight path its middle.
    weaponContainer->SetAngle(AngleInDeg({}, waypoints[isArc ? 1 : 0]));
    Path path = isArc ? Path::Bezier(std::move(waypoints)) : Path::Through(std::move(waypoints));
    Start(MoveAlong(*weaponContainer, std::move(path), animTime, pathEase, true), animTime, std::move(onComplete));
}

void WeaponGFX::Start(Tween motion, float animTime, std::function<void()> onComplete)
{
    callback = std::move(onComplete);
    IsUsed = true;
    object.SetActive(true);
    const float growing = animTime / 8; // out of the hand, and into its target
    weaponContainer->SetScale(0);
    // With 0.2 seconds, it grows during the first 0.025 and shrinks from 0.175 on, while the
    // motion runs all the time.
    Sequence(*weaponContainer)
        .Append(motion)
        .Join(ScaleTo(*weaponContainer, 1, growing))
        .Insert(animTime - growing, ScaleTo(*weaponContainer, 0, growing, Ease::InQuad))
        .Then([this] { AttackAnimComplete(); });
    PlaySFX();
}

std::vector<Vec2> WeaponGFX::GetWaypoints(Vec2 start, Vec2 end) const
{
    Vec2 middle = Mix(start, end, 0.5f);
    // With a centerOffset of 0.15, a shot over 4 units has its middle lifted by 0.6. For FireBlow
    // the middle stays on the line, and only the handles bend the path.
    if (type != UnitData::WeaponEnum::FireBlow) middle.y += centerOffset * (end - start).Length();
    // The sign changes with the direction, so that the handles bulge upwards either way: with the
    // usual values a shot to the right gets 0.3, one straight up 0 and one to the left -0.3.
    const float bend = handleAngleOffset * (centerOffset / USUAL_ARC) * (1 - std::abs(AngleInDeg(start, end)) / 90);
    // Two pieces, each given as its end and then its two handles; the start itself is not listed.
    return {middle, start + GetHandlePosition(start, middle, bend), middle + GetHandlePosition(middle, start, -bend),
            end,    middle + GetHandlePosition(middle, end, bend),  end + GetHandlePosition(end, middle, -bend)};
}

Vec2 WeaponGFX::GetHandlePosition(Vec2 from, Vec2 to, float angleOffset)
{
    const float angle = AngleInRad(from, to) + angleOffset;
    return Vec2{std::cos(angle), std::sin(angle)} * ((to - from).Length() / 3);
}

void WeaponGFX::PlaySFX() const
{
    const Camera* const camera = Camera::Main();
    const float pan = camera ? AudioManager::GetPanFromPosition(camera->ToScreen(object.WorldPosition())) : 0;
    AudioManager::PlaySFX(SoundOf(type), skinType, 1, 1, pan);
}

void WeaponGFX::AttackAnimComplete()
{
    // The field is emptied before the call, so the same callback cannot run twice.
    if (const auto call = std::exchange(callback, nullptr)) call();
    ReturnToPool();
}

void WeaponGFX::ReturnToPool()
{
    StopTweens(*weaponContainer);
    weaponContainer->SetPosition({});
    weaponContainer->SetAngle(0);
    object.SetScale(1);
    SetSkin(SkinType::Default);
    // An attack that is cut short ends without its callback.
    callback = nullptr;
    ObjectPool::ReturnObject(*this);
}
