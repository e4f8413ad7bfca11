#pragma once

#include "stage/core/Object.h"

/// A toy for whoever pushes the camera into the upper left corner of the world: a visitor drifts through the sky there. A tap on
/// it makes all heads large and all sounds squeak, until the next tap or the end of the run.
class RaruRudaManager {
public:
    static constexpr float headScale = 1.5f, audioPitch = 2;

    static inline bool active = false;

    /// Once in every frame.
    static void Update();
    static void Toggle();

private:
    static void Init();
    static void Fly(const class Camera& camera);
    static void checkClick(Vec2 world);
    static void UpdateAudio();

    static inline Ref<Object> UFO;
    static inline float pos = 2; // in widths of the view from its middle; it sets out at −1
};
