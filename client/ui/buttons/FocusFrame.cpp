/*
 * Shows a frame around the control that has the focus, remembers that control in its container and
 * scrolls it into view. Focus, pad cursor and changes of the navigation type all end in
 * SelectionFrame::Show, which works out from them whether the frame is seen.
 */
#include "client/ui/buttons/FocusFrame.h"

#include "client/ui/kit/scrolling/ScrollRectHighlightHelper.h"
#include "client/ui/screens/ISelectableContainer.h"
#include "client/ui/screens/OffFocusPath.h"
#include "client/ui/screens/UINavigationManager.h"
#include "stage/canvas/BoxTween.h"

void SelectionFrame::Show(Box* frame, bool hasFocus, bool hasPadCursor)
{
    if (!frame) return;
    const bool hasKeys = UINavigationManager::navigationType == UINavigationManager::NavigationType::Buttons;
    const bool isShown = (hasFocus && hasKeys) || hasPadCursor;
    // Repeated calls with the same outcome stop here, so the spring does not start anew.
    if (isShown == frame->object.IsActive()) return;
    spring.Finish();
    frame->object.SetActive(isShown);
    if (!isShown) return;
    // Read only at the first showing, before the next line collapses the frame; these edges are
    // where each later spring ends.
    if (!edges) edges = {frame->LowerLeftEdge(), frame->UpperRightEdge()};
    frame->SetEdges({}, {});
    spring = EdgesTo(*frame, edges->first, edges->second, 0.2f, Ease(Ease::OutBack, 5));
}

void FocusFrame::Remember(Object& object)
{
    if (object.Get<OffFocusPath>()) return; // who left by the arrow does not want to begin there
    if (ISelectableContainer* const container = object.Above<ISelectableContainer>())
        container->SetCurrentSelectable(object.Get<Control>());
}

void FocusFrame::ScrollTo(const Box& box)
{
    if (ScrollRectHighlightHelper* const helper = box.object.Above<ScrollRectHighlightHelper>()) helper->ScrollToObject(&box);
}

void FocusFrame::Focused(FocusDirection by)
{
    Show(true);
    Remember(object);
    // Focus that came without a direction leaves the list where it is.
    if (by != FocusDirection::None && UpdateScrollerOnHighlight) ScrollTo(*object.Get<Box>());
}

void FocusFrame::Show(bool focused)
{
    hasFocus = focused;
    frame.Show(selectionObject.Get(), hasFocus, hasPadCursor);
}

void FocusFrame::SetPadCursor(bool isHere)
{
    hasPadCursor = isHere;
    Show(hasFocus);
}

void FocusFrame::OnEnabled()
{
    heardNavigation = UINavigationManager::OnUINavigationTypeChanged.Add(*this, [this](auto) { Show(hasFocus); });
}

void FocusFrame::OnDisabled()
{
    heardNavigation.End();
    // Has to be cleared before Show, or the cursor alone would keep the frame on.
    hasPadCursor = false;
    Show(false);
}
