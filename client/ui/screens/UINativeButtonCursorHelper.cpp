/*
 * Takes one hold on the hovered counter when the pointer enters an enabled, interactive control,
 * and gives it back when the pointer leaves or the component is disabled.
 */
#include "client/ui/screens/UINativeButtonCursorHelper.h"

#include "client/core/settings/SystemManager.h"

bool UINativeButtonCursorHelper::CanRegisterHover() const
{
    const Control* const control = Selectable();
    return m_canRegisterHover && control && control->IsEnabled() && control->interactive;
}

void UINativeButtonCursorHelper::Entered(const Pointer&)
{
    if (!hover && CanRegisterHover()) hover = HoldHover();
}

Token UINativeButtonCursorHelper::HoldHover()
{
    SystemManager::IncreaseHoveredCounter();
    return Token(&SystemManager::DecreaseHoveredCounter);
}
