/*
 * Keeps a list of buttons in which each id equals its index, sorts it by price and steps through
 * it in a circle.
 */
#include "client/hud/actionbar/OrderButtons.h"

#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/ui/screens/UINavigationManager.h"

int ButtonSort::Compare(const UIRoundButton* a, const UIRoundButton* b)
{
    return a && b ? (a->Cost() > b->Cost()) - (a->Cost() < b->Cost()) : 0;
}

void OrderButtons::Add(UIRoundButton& button)
{
    button.id = Count();
    buttons.emplace_back(button);
}

void OrderButtons::Sort()
{
    std::ranges::stable_sort(buttons, [](const auto& a, const auto& b) { return ButtonSort::Compare(a.Get(), b.Get()) < 0; });
    for (int i = 0; i < Count(); ++i) {
        UIRoundButton& button = (*this)[i];
        button.id = i;
        // The object moves to the same place among its siblings, so that what is seen matches the
        // list.
        button.object.SetParent(button.object.Parent(), Keep::Local, i);
    }
}

void OrderButtons::Clear()
{
    oldSelectedButton = -1;
    // The list is emptied before anything is destroyed, so nobody finds a dying button in it.
    for (const Ref<UIRoundButton>& button : std::exchange(buttons, {}))
        if (button) button->object.Destroy();
}

int OrderButtons::IndexAfter(int offset) const
{
    if (oldSelectedButton < 0) return offset > 0 ? Count() - 1 : 0;
    // With 3 buttons and the first selected, -1 gives (3 - 1 + 0) % 3 = 2, the last.
    return (Count() + offset + oldSelectedButton) % Count();
}

void OrderButtons::Select(int index)
{
    UIRoundButton& button = (*this)[index];
    QuennoriaInput::Omnicursor().AffixToUIElement(&button.rectTransform());
    UINavigationManager::Select(button.button());
    oldSelectedButton = index;
}
