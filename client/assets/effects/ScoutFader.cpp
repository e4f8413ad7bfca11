/*
 * Swings a white overlay and the alpha of outlines back and forth from OnEnabled on, until
 * OnDisabled stops the tweens it has kept.
 */
#include "client/assets/effects/ScoutFader.h"

void ScoutFader::SetOverlayStrength(float strength)
{
    currentOverlayStrength = strength;
    for (const Ref<Picture>& picture : unitSpriteRenderers)
        if (picture) picture->SetOverlay(WHITE, strength);
}

void ScoutFader::OnEnabled()
{
    const auto pale = [this](float strength) { SetOverlayStrength(strength); };
    tweens.push_back(Animate(*this, currentOverlayStrength, unitSpriteEndFade, fadeTime, pale, Ease::InOutQubic));
    for (const Ref<Picture>& outline : outlineRenderers) tweens.push_back(FadeTo(*outline, outlineEndFade, fadeTime));
    for (Tween& tween : tweens) tween.Loop(Repeat::BackAndForth);
}

void ScoutFader::OnDisabled()
{
    // The list is emptied as well, or the next OnEnabled would go through the old tweens along
    // with the new.
    for (Tween& tween : std::exchange(tweens, {})) tween.Stop();
}
