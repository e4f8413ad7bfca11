#pragma once

#include "client/assets/ObjectPool.h"
#include "stage/motion/Ease.h"

/// Drops that fly from the head of somebody who would not survive an attack.
class SweatDrops : public Kind<SweatDrops>, public IPooledObject {
public:
    struct DropData {
        Ref<Object> transform;
        float zRotation = 0; // where it flies; 0 is straight down
        float gravity = 0;   // how far it has fallen in the end
        float distance = 0;  // how far it is thrown
        float offset = 0;    // seconds by which it is ahead
        float speed = 1;     // seconds of a flight
        FIELDS_OF(DropData, transform, zRotation, gravity, distance, offset, speed)
    };

    std::vector<DropData> drops;
    Curve translationCurve, scaleCurve; // over one flight
    FIELDS_OF(SweatDrops, drops, translationCurve, scaleCurve)

    void ReturnToPool() override { ObjectPool::ReturnObject(*this); }

    void OnCreated() override;
    void Update() override;

private:
    float globalOffset = 0; // not all who are afraid sweat in time
};
