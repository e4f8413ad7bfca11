#pragma once

#include "client/assets/ObjectPool.h"
#include "client/assets/SpriteHandle.h"
#include "logic/data/SkinData.h"
#include "logic/data/UnitData.h"
#include "logic/model/map/WorldCoordinates.h"
#include "stage/draw/Picture.h"
#include "stage/motion/Tween.h"

/// The weapon of an attack: it is swung once where it is, or flies from there to a tile. Its template lets it point to the right.
class WeaponGFX : public Kind<WeaponGFX>, public IPooledObject {
public:
    /// Straight, or in an arc.
    NESTED_ENUMERATION(PathType, int32_t, CatmullRom = 0, CubicBezier = 1);

    UnitData::WeaponEnum type = {};
    Ref<Object> weaponContainer; // what turns and flies
    Ref<Picture> spriteRenderer;
    float centerOffset = 0.15f;     // the height of the arc, for each unit of its length
    float handleAngleOffset = 0.3f; // how round it is, in radians
    PathType pathType = PathType::CatmullRom;
    Easing pathEase = Easing::Linear;
    FIELDS_OF(WeaponGFX, type, weaponContainer, spriteRenderer, centerOffset, handleAngleOffset, pathType, pathEase)

    /// Its own picture stays where the skin has none.
    void SetSkin(SkinType skin);
    // Both sound, and take 0.2 seconds when the time is negative. The callback comes before it goes back to its pool.
    void AnimateCloseRangeAttack(float animTime, std::function<void()> onComplete = {});
    void AnimateRanged(float animTime, WorldCoordinates target, std::function<void()> onComplete = {});
    /// Of the arc between two places, for Path::Bezier.
    std::vector<Vec2> GetWaypoints(Vec2 start, Vec2 end) const;

    void ReturnToPool() override;

private:
    static float AngleInDeg(Vec2 from, Vec2 to) { return (to - from).Angle(); }
    static float AngleInRad(Vec2 from, Vec2 to) { return std::atan2(to.y - from.y, to.x - from.x); }
    static Vec2 GetHandlePosition(Vec2 from, Vec2 to, float angleOffset);
    void Start(Tween motion, float animTime, std::function<void()> onComplete);
    void PlaySFX() const;
    void AttackAnimComplete();

    SpriteRef defaultSprite;
    SkinType skinType = SkinType::Default;
    SpriteHandle skinSprite;
    std::function<void()> callback;
};
