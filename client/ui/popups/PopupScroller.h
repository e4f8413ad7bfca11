#pragma once

#include "client/ui/screens/UIBasicComponent.h"
#include "stage/canvas/controls/Pointer.h"
#include "stage/motion/Tween.h"

/// Carries a popup from where it was called to its place, and lets it be dragged a little, as on a rubber band.
class PopupScrollerContent final : public Kind<PopupScrollerContent, UIBasicComponent>, public OnDrag {
public:
    /// In the places of the box above. It cannot be dragged meanwhile.
    void AnimateFrom(Vec2 origin, float duration);
    /// How much of a step the band holds back.
    static float GetRubberDelta(float overStretching, float viewSize);
    void UnlockInteraction() { dragBlock.End(); }

    void DragStarted(const Pointer& pointer) override;
    void Dragged(const Pointer& pointer) override;
    void DragEnded(const Pointer& pointer) override;
    void OnDisabled() override;

private:
    Tween dragTween, positionTween;
    Token dragBlock; // while it is dragged, the map is not
};

/// The layer of one open popup: the veil that dims what lies behind it, and its carrier. Without the veil the pointer goes
/// through.
class PopupScroller final : public Kind<PopupScroller, UIBasicComponent> {
public:
    Ref<PopupScrollerContent> content;
    Ref<Object> bg;
    FIELDS_OF(PopupScroller, content, bg)

    bool bgEnabled() const { return bg->IsActive(); }
    void SetBgEnabled(bool enabled) { bg->SetActive(enabled); }
};
