/*
 * Counts who wants input blocked and keeps its object active while the count is above zero. Init
 * has to run first, since it sets the instance.
 */
#include "client/ui/screens/UIInputBlocker.h"

Token UIInputBlocker::Block()
{
    IncreaseBlockerCount();
    return Token([blocker = instance] {
        if (blocker) blocker->SetCount(blocker->count - 1);
    });
}

void UIInputBlocker::IncreaseBlockerCount()
{
    if (instance) instance->SetCount(instance->count + 1);
}

void UIInputBlocker::DecreaseBlockerCount()
{
    if (instance) instance->SetCount(instance->count - 1);
}

void UIInputBlocker::ResetBlockerrCount()
{
    if (instance) instance->SetCount(0);
}

void UIInputBlocker::Init()
{
    UIBasicComponent::Init();
    instance = this;
    SetCount(0);
}

void UIInputBlocker::SetCount(int32_t to)
{
    // A release too many, or a token that ends after a reset, stays at 0.
    count = std::max(to, 0);
    object.SetActive(count > 0);
}
