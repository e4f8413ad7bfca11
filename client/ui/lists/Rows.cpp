#include "client/ui/lists/Rows.h"

#include "client/ui/buttons/UIRoundButton.h"
#include "client/ui/kit/scrolling/ScrollRectHighlightHelper.h"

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

void EmptySelectable::Focused(FocusDirection)
{
    ScrollRectHighlightHelper* const helper = object.Above<ScrollRectHighlightHelper>();
    if (UpdateScrollerOnHighlight && helper) helper->ScrollToObject(object.Get<Box>());
}
