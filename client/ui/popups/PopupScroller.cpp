/*
 * Slides a popup to its place and lets it give way elastically to a drag. dragBlock keeps camera
 * and map still and is also the sign that a drag is under way: DragStarted takes it, Dragged and
 * DragEnded do nothing without it, and OnDisabled gives it up if the popup goes in mid-drag.
 */
#include "client/ui/popups/PopupScroller.h"

#include "client/input/InputManager.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UICanvasScalerHelper.h"
#include "stage/canvas/BoxTween.h"

void PopupScrollerContent::AnimateFrom(Vec2 origin, float duration)
{
    dragTween.Finish();
    positionTween.Finish();
    rectTransform().SetPosition(origin);
    positionTween = MoveTo(rectTransform(), {}, duration, Ease(Ease::OutBack, 2));
}

float PopupScrollerContent::GetRubberDelta(float overStretching, float viewSize)
{
    if (viewSize <= 0) return 0;
    // A step of 100 in a view of 100 gives 100 * (1 - 1 / 1.55), so about 35.5 is held back and
    // the box moves 64.5. The sign follows the step.
    return std::copysign(viewSize * (1 - 1 / (std::abs(overStretching) * 0.55f / viewSize + 1)), overStretching);
}

void PopupScrollerContent::DragStarted(const Pointer&)
{
    const PopupBase* const front = PopupManager::GetCurrentPopup();
    if (dragBlock || positionTween.IsRunning() || !front || front->fullscreenVariant) return;
    dragBlock = InputManager::Block(InputType::Camera | InputType::Map);
    dragTween.Stop();
}

void PopupScrollerContent::Dragged(const Pointer& pointer)
{
    if (!dragBlock) return;
    Box& box = rectTransform();
    const Vec2 step = pointer.moved * UICanvasScalerHelper::GetInvertedUIScale(), size = box.Local().Size();
    box.SetPosition(box.position + step - Vec2{GetRubberDelta(step.x, size.x), GetRubberDelta(step.y, size.y)});
}

void PopupScrollerContent::DragEnded(const Pointer&)
{
    if (!dragBlock) return;
    dragTween = MoveTo(rectTransform(), {}, 0.2f, Ease::OutBack);
    UnlockInteraction();
}

void PopupScrollerContent::OnDisabled()
{
    positionTween.Stop();
    dragTween.Stop();
    if (Box* const box = object.Get<Box>()) box->SetPosition({});
    UnlockInteraction();
}
