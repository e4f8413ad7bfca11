#pragma once

#include "client/assets/ObjectPool.h"
#include "stage/draw/Picture.h"
#include "stage/motion/Tween.h"

/// One picture that pops up, rises and fades: smoke, a burst, a halo.
class Puff : public Kind<Puff>, public IPooledObject {
public:
    Ref<Picture> spriteRenderer;
    float startScale = 0, targetScale = 1;
    float scaleDuration = 0.3f;
    float yTranslation = 0.3f; // how far it rises while it fades
    float fadeDuration = 0.3f;
    FIELDS_OF(Puff, spriteRenderer, startScale, targetScale, scaleDuration, yTranslation, fadeDuration)

    /// At a place of that object. It does not follow it, and outlives it.
    void StartAnimation(const Object& parent, Vec2 localPosition);
    /// Where it is.
    void StartAnimation();
    void KillTweens() { puffSequence.Stop(); }

    void ReturnToPool() override;
    void OnDisabled() override { KillTweens(); }

private:
    void AnimComplete() { ReturnToPool(); }

    Tween puffSequence;
};
