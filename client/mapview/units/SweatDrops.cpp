/*
 * Loops each drop along a throw plus a fall, placed anew in every Update from the clock and turned
 * by comparing its new place with the last.
 */
#include "client/mapview/units/SweatDrops.h"

#include "stage/core/Frame.h"
#include "stage/system/Chance.h"

#include <cmath>

void SweatDrops::OnCreated() { globalOffset = Chance::Between(0, 0.39f); }

void SweatDrops::Update()
{
    constexpr float DOWN = -90;
    for (const DropData& drop : drops) {
        // With a speed of 0.5 and a summed time of 1.7, fmod leaves 0.2, a share of 0.4.
        const float share = float(std::fmod(Frame::Time() + drop.offset + globalOffset, double(drop.speed))) / drop.speed;
        const Vec2 place =
            Vec2::FromAngle(DOWN + drop.zRotation) * (drop.distance * translationCurve(share)) - Vec2{0, drop.gravity * share};
        const Vec2 back = drop.transform->position - place; // its tip points to where it comes from
        if (back != Vec2()) drop.transform->SetAngle(back.Angle() + DOWN);
        drop.transform->SetPosition(place);
        drop.transform->SetScale(scaleCurve(share));
    }
}
