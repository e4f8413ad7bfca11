/*
 * Shows or hides a content box by a button and keeps the button's word and the chevron in step
 * with it. Enabling applies the stored state without the callback; SetCollapsed calls back even
 * for an unchanged value.
 */
#include "client/ui/lists/UICollapsableContainer.h"

void UICollapsableContainer::OnEnabled()
{
    Button->OnClicked.Add(*this, &UICollapsableContainer::ToggleCollapse);
    UpdateCollapsedState();
}

void UICollapsableContainer::OnDisabled()
{
    if (Button) Button->OnClicked.Remove(*this, &UICollapsableContainer::ToggleCollapse);
}

void UICollapsableContainer::SetCollapsed(bool value)
{
    isCollapsed = value;
    UpdateCollapsedState();
    if (CollapsedStateChangedCallback) CollapsedStateChangedCallback(value);
}

void UICollapsableContainer::UpdateCollapsedState()
{
    Button->SetKey(isCollapsed ? HideLocalizationKey : ShowLocalizationKey);
    ContentLayoutGroup->object.SetActive(isCollapsed);
    if (chevron) chevron->SetAngle(isCollapsed ? 90 : -90);
    // The parent is laid out at once, so the callback in SetCollapsed comes after the new sizes.
    if (Box* const around = object.Parent()->Get<Box>()) Layout::Now(*around);
}
