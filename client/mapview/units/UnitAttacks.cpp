// How units attack: the weapon, what goes with it, and the lunge.

#include "client/assets/PrefabManager.h"
#include "client/assets/effects/WeaponGFX.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/ui/kit/MapExtensions.h"
#include "client/ui/kit/motion/AnimationCurves.h"
#include "logic/model/players/PlayerState.h"
#include "logic/queries/UnitDataExtensions.h"

namespace {

// The blow lands while the lunge is still running: its tweens last 0.2 or 0.3 seconds, so
// onComplete runs in the middle of the movement.
constexpr float LUNGE_HITS = 0.1f; // after so many seconds
constexpr float SWING_TIME = 0.2f;

/// A weapon that flies.
struct Projectile {
    UnitData::WeaponEnum weapon;
    float slowness = 1;
    // Both effects are pointers to members of Tile and may be null, so callers test them before
    // invoking.
    void (Tile::*smoke)() = nullptr;       // where it is shot
    void (Tile::*traces)(float) = nullptr; // where it lands
    bool recoils = false;
};

/// Null for what is swung.
const Projectile* FindProjectile(UnitData::WeaponEnum weapon)
{
    using enum UnitData::WeaponEnum;
    // Fields left out of a row keep their defaults: Arrow flies at slowness 1 with no smoke, no
    // traces and no recoil.
    static constexpr Projectile PROJECTILES[] = {
        {Gun, 1.5f, &Tile::SpawnDarkPuff, &Tile::SpawnEmbers, true},
        {FireBlow, 2, &Tile::SpawnDarkPuff, &Tile::SpawnEmbers},
        {Poison, 2, &Tile::SpawnPoison},
        {Water, 1.5f, &Tile::SpawnPuff, nullptr, true},
        {IceArrow, 1, nullptr, &Tile::SpawnSparkles},
        {Sting, 0.5f},
        {Arrow},
        {Rock},
        {Pierce},
        {Trident},
        {Burn},
    };
    // The table is static, so the pointer handed out stays valid after the call.
    const Projectile* const found = std::ranges::find(PROJECTILES, weapon, &Projectile::weapon);
    return found == std::end(PROJECTILES) ? nullptr : found;
}

Vec2 PlaceOf(const Tile& tile) { return MapExtensions::ToPosition(tile.Coordinates()); }

} // namespace

// Every path passes onComplete on: at once when the attack can't be shown, otherwise after the
// lunge's blow or the flight time.
void Unit::Attack(WorldCoordinates target, bool moveToTarget, const Completion& onComplete)
{
    Tile* const there = MapRenderer::Current()->GetTileInstance(target);
    // tile is tested after FinishMotion, so the check sees the unit as it is once its earlier
    // motion has been dealt with.
    if (!FinishMotion() || !tile || !there) return onComplete();
    if (Unit* const enemy = there->GetUnit()) enemy->SetFlipped(enemy->unitState->flipped);
    SetFlipped(unitState->flipped);

    const UnitData& data = unitState->GetUnitData();
    // At distance 3 this gives 0.2 + 0.15 = 0.35 seconds; a Gun with slowness 1.5 stretches it to
    // 0.525.
    float time = 0.2f + 0.05f * float(MapDataExtensions::ChebyshevDistance(tile->Coordinates(), target));
    if (const Projectile* const projectile = FindProjectile(data.weapon)) {
        time *= projectile->slowness;
        if (projectile->recoils) Sway();
        if (projectile->smoke) std::invoke(projectile->smoke, *tile);
    }
    // One end in sight is enough to show the weapon. Out of sight only the picture is left out;
    // the timing below stays the same.
    if (tile->IsInSight() || there->IsInSight()) ShowWeapon(*there, time);
    // Range decides the movement, not the kind of weapon: something that flies but has range 1
    // still makes the unit lunge, and then onComplete follows LUNGE_HITS instead of the flight
    // time.
    if (UnitDataExtensions::GetRange(data) < 2)
        AnimateMeleeAttackMovement(*there, moveToTarget, onComplete);
    else
        After(*this, time, onComplete);
}

void Unit::ShowWeapon(Tile& target, float flightTime)
{
    const UnitData::WeaponEnum type = unitState->GetUnitData().weapon;
    // A weapon without a prefab is simply not drawn; Attack carries on regardless.
    if (!PrefabManager::HavePrefab(type)) return;
    WeaponGFX* const weapon =
        ObjectPool::GetPooledObject<WeaponGFX>(*PrefabManager::GetPrefab(type), ObjectPool::SpawnSettings::CreateIfNull);
    if (!weapon) return;
    weapon->object.SetWorldPosition(object.ToWorld(GetSpriteCenter()));
    if (const PlayerState* const owner = Owner()) weapon->SetSkin(owner->GetVisualSkin());
    const Projectile* const projectile = FindProjectile(type);
    if (!projectile) {
        weapon->object.SetScale(object.scale); // it is swung the way the unit looks
        return weapon->AnimateCloseRangeAttack(SWING_TIME);
    }
    // The traces appear on landing, so the tile is held as a Ref and tested again at that moment.
    weapon->AnimateRanged(flightTime, target.Coordinates(), [traces = projectile->traces, hit = Ref<Tile>(target)] {
        if (traces && hit) std::invoke(traces, *hit, 1.0f);
    });
}

void Unit::AnimateMeleeAttackMovement(const Tile& target, bool moveToTarget, const Completion& onComplete)
{
    if (!FinishMotion() || !tile) return onComplete();
    // Whoever is released at the blow may put the unit on another tile; then that is where it ends.
    const Vec2 from = PlaceOf(*tile), to = PlaceOf(target);
    // Asked anew at each step of the tween, because onComplete may change tile half way through.
    const auto home = [this, from] { return tile ? PlaceOf(*tile) : from; };
    // While the unit's tile is the old one it heads for the target. Once it has been put
    // elsewhere, the same share leads to the new place, so share 1 ends exactly there.
    const auto advance = [=, this](float share) { object.SetPosition(Mix(from, home() == from ? to : home(), share)); };
    // At share 1 the unit is half way to the target, at share 0 it is at home; the curve decides
    // how it goes out and back.
    const auto strike = [=, this](float share) { object.SetPosition(home() + (to - from) * (share / 2)); };
    const AnimationCurves& curves = AnimationCurves::Get();
    if (moveToTarget)
        attackMoveTween = Animate(*this, 0.0f, 1.0f, 0.2f, advance, curves.unitAttackAndMoveAnimationCurve);
    else
        attackReturnTween = Animate(*this, 0.0f, 1.0f, 0.3f, strike, curves.unitAttackAndReturnAnimationCurve);
    After(*this, LUNGE_HITS, onComplete);
}
