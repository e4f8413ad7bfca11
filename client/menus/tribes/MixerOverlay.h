#pragma once

#include "client/assets/ObjectPool.h"
#include "client/ui/screens/UIBasicComponent.h"
#include "stage/canvas/Image.h"
#include "stage/motion/Tween.h"

/// Flickers, and is drawn to a place.
class MixerSpark final : public Kind<MixerSpark, UIBasicComponent>, public IPooledObject {
public:
    Ref<Image> image;
    Color lightColor, darkColor;
    FIELDS_OF(MixerSpark, image, lightColor, darkColor)

    void Setup(Box& parent, const Box& source, const Box& target);
    /// A sixtieth of a second.
    void Step();
    void Kill() { ReturnToPool(); }
    void ReturnToPool() override;

private:
    Vec2 speed{1, 1}, destination; // in units of the box above
    float offset = 0;              // of its flicker
    int age = 0, lifeTime = 0;     // in steps
};

/// More and more sparks fly from one box to another, until the mix is complete. It counts sixtieths of a second, however many
/// frames there are.
class MixerOverlay final : public Kind<MixerOverlay, UIBasicComponent> {
public:
    Ref<Image> flash; // beside it, for it comes when the overlay has gone
    const Template* sparkPrefab = nullptr;
    int minMix = 100, maxMix = 400; // steps before the first spark may come, and from then on
    FIELDS_OF(MixerOverlay, flash, sparkPrefab, minMix, maxMix)

    /// The callback runs in each frame from the end on, until somebody hides it.
    void Show(Box& source, Box& target, std::function<void()> mixComplete);
    void Hide();
    void ShowFlash();

    void Update() override;

private:
    void Step();

    Ref<Box> source, target;
    std::function<void()> mixComplete;
    double showTime = 0;
    int mixCounter = 0;
    std::vector<Ref<MixerSpark>> sparks; // that fly
    Tween flashing;
};
