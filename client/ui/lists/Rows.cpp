/*
 * Holds the parts of the rows that need more than a line: filling in texts, resizing a spacer, and
 * letting a silent row take the focus. EmptySelectable uses the scroller above it to move through
 * a long text, and the highlight helper to come into view.
 */
#include "client/ui/lists/Rows.h"

#include "client/ui/buttons/UIRoundButton.h"
#include "client/ui/kit/scrolling/ScrollRectHighlightHelper.h"
#include "stage/canvas/controls/Scroller.h"

void FaceRow::SetTexts(std::string name, std::string line, std::string amount)
{
    subLabel->object.SetActive(!line.empty());
    value->object.SetActive(!amount.empty());
    leader->SetActive(!amount.empty());
    label->SetText(std::move(name));
    subLabel->SetText(std::move(line));
    value->SetText(std::move(amount));
}

Control* FaceRow::GetAccessorySelectable()
{
    // Asked anew at each call, so links between rows must be set again after the second button is
    // shown or hidden.
    return secondButton->object.IsActive() ? secondButton->button() : GetMainSelectable();
}

void UISpacer::Resize(float toWidth, float toHeight)
{
    width = toWidth;
    height = toHeight;
    rectTransform().SetLength(0, width);
    rectTransform().SetLength(1, height);
    Layout::Mark(object);
}

bool EmptySelectable::Take(FocusDirection direction)
{
    constexpr float STEP = 120;
    const Scroller* const list = object.Above<Scroller>();
    const bool goesDown = direction == FocusDirection::Down;
    if (!list || (!goesDown && direction != FocusDirection::Up)) return false;
    const Rect view = list->object.Get<Box>()->World(), own = object.Get<Box>()->World();
    // How far the row reaches beyond the view on the side ahead, in world units; y grows upwards.
    const float hidden = goesDown ? view.y - own.y : own.UpperRight().y - view.UpperRight().y;
    if (own.height <= view.height || hidden < 1) return false;
    // Hidden is brought to the list's own units first. At a scale of 2, 300 hidden are 150: one
    // press moves 120, the next 30, and the third returns false and lets the focus go.
    const float step = std::min(STEP, hidden / list->object.World().y.Length());
    list->content->SetPosition(list->content->position + Vec2{0, goesDown ? step : -step});
    return true;
}

void EmptySelectable::Focused(FocusDirection)
{
    ScrollRectHighlightHelper* const helper = object.Above<ScrollRectHighlightHelper>();
    if (UpdateScrollerOnHighlight && helper) helper->ScrollToObject(object.Get<Box>());
}
