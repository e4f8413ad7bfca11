#pragma once

#include "stage/draw/Picture.h"
#include "stage/motion/Tween.h"

/// Pales an explorer towards white and back, like tracing paper, for as long as it is seen.
class ScoutFader : public Kind<ScoutFader> {
public:
    std::vector<Ref<Picture>> unitSpriteRenderers, outlineRenderers;
    float unitSpriteEndFade = 0; // how white the pictures become
    float outlineEndFade = 0;    // the alpha to which the outlines go
    float fadeTime = 1;          // one way
    FIELDS_OF(ScoutFader, unitSpriteRenderers, outlineRenderers, unitSpriteEndFade, outlineEndFade, fadeTime)

    float OverlayStrength() const { return currentOverlayStrength; }
    void SetOverlayStrength(float strength);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    std::vector<Tween> tweens;
    float currentOverlayStrength = 0;
};
