/*
 * Builds a popup's row of buttons from data and arranges it. SetButtonData replaces the old
 * buttons and carries the focus over to their successors by name. Each click handler is added in
 * an order that closes the popup before the button's own action. For the layout, WidthsInRow
 * decides whether the buttons fit side by side, and both Measure and Place follow its answer, so
 * that the height asked for matches the arrangement.
 */
#include "client/ui/popups/PopupButtonContainer.h"

#include <numeric>

namespace {

constexpr float ROW_GAP = 16, STACK_GAP = 8;
constexpr float LAST_BUTTON_WIDTH = 192; // where there is room

/// White means: keep it.
void TakeColors(UIButtonBase::ColorStates& own, const UIButtonBase::ColorStates& custom)
{
    using States = UIButtonBase::ColorStates;
    for (Color States::*const state : {&States::defaultColor, &States::hoverColor, &States::highlightedColor,
                                       &States::highlightedHoverColor, &States::disabledColor})
        if (custom.*state != WHITE) own.*state = custom.*state;
}

} // namespace

void PopupButtonContainer::SetButtonData(const std::vector<PopupButtonData>& data)
{
    const auto nameOf = [](const Control* control) { return control ? control->object.name : ""; };
    ISelectableContainer& popup = *object.Above<ISelectableContainer>();
    // Names are taken before ResetContainer, since the references become null when their buttons
    // are destroyed.
    const std::string current = nameOf(popup.CurrentSelectable()), standard = nameOf(popup.DefaultSelectable());
    ResetContainer();
    object.SetActive(!data.empty());
    for (const PopupButtonData& one : data) buttons.emplace_back(MakeButton(one));
    // A first button with colors of its own is no way back, so it keeps its look and never
    // inherits the focus.
    const bool leadsBack = !data.empty() && !data.front().customColorStates; // or it declines, leaves or deletes
    if (leadsBack && (data.size() > 1 || data.front().takesBack)) {
        buttons.front()->labelColorStates = leftButtonLabelColors;
        buttons.front()->SetBgColorStates(leftButtonBgColors);
    }
    // The focus goes to the first button of the same name, else to the way back, else nowhere.
    const auto successorOf = [&](const std::string& name) {
        const auto same = std::ranges::find_if(buttons, [&](const auto& button) { return button->object.name == name; });
        return same != buttons.end() ? (*same)->button() : leadsBack ? buttons.front()->button() : nullptr;
    };
    // A reference that was set and is null now pointed at a destroyed button. A control outside
    // the row is still there and keeps the focus.
    if (!current.empty() && !popup.CurrentSelectable()) popup.SetCurrentSelectable(successorOf(current));
    if (!standard.empty() && !popup.DefaultSelectable()) popup.SetDefaultSelectable(successorOf(standard));
}

UITextButton& PopupButtonContainer::MakeButton(const PopupButtonData& data)
{
    UITextButton& button = *buttonPrefab->Make(object).Get<UITextButton>();
    button.autoSize = false;
    button.SetKey(data.text);
    // SetButtonData finds successors by this name. It holds the shown text, so two buttons with
    // the same text cannot be told apart.
    button.object.name = "PopupButton_" + button.text();
    button.id = data.id;
    // The button is gone once its popup has closed, so its handlers belong to the row.
    if (data.closesPopup) button.OnClicked.Add(*this, hideCallback);
    // Added after hideCallback, so a closing button's action finds the popup hidden and can open
    // another.
    button.OnClicked.Add(*this, data.callback);
    button.OnClickedSignal.Add(*this, data.simpleCallback);
    if (data.customColorStates) TakeColors(button.bgColorStates, *data.customColorStates);
    button.SetButtonEnabled(data.state != PopupButtonData::States::Disabled);
    button.SetAnimationsEnabled(buttonAnimationsEnabled);
    // When several are Selected, the last one in the data wins.
    if (data.state == PopupButtonData::States::Selected) startSelection = button;
    return button;
}

void PopupButtonContainer::ResetContainer()
{
    // The list is emptied before the first button goes, so nothing that runs meanwhile can reach a
    // dying button through it.
    for (const Ref<UITextButton>& button : std::exchange(buttons, {}))
        if (button) button->object.Destroy();
}

void PopupButtonContainer::SetButtonsEnabled(bool enabled)
{
    // This covers the whole row: enabling it also enables a button that was made Disabled.
    for (const Ref<UITextButton>& button : buttons) button->SetButtonEnabled(enabled);
}

void PopupButtonContainer::SetButtonAnimationsEnabled(bool enabled)
{
    // Kept for buttons that MakeButton creates later.
    buttonAnimationsEnabled = enabled;
    for (const Ref<UITextButton>& button : buttons) button->SetAnimationsEnabled(enabled);
}

// ---- Where they stand

std::vector<float> PopupButtonContainer::WidthsInRow() const
{
    std::vector<float> widths;
    for (const Box* const button : Members()) widths.push_back(Layout::DesiredSizeOf(button->object, 0).preferred);
    if (widths.empty()) return {};
    // What is left after all widths and the smallest gaps. In a row of 346, buttons of 120 and 100
    // leave 346 - 220 - 16 = 110.
    const float spare = rectTransform().Local().width - std::accumulate(widths.begin(), widths.end(), 0.0f) -
                        ROW_GAP * static_cast<float>(widths.size() - 1);
    if (spare < 0) return {};
    // The last of one or two buttons grows towards 192, here from 100 by 92. A negative spare has
    // returned above, as std::clamp needs its lower bound not to exceed the upper.
    if (widths.size() <= 2) widths.back() += std::clamp(LAST_BUTTON_WIDTH - widths.back(), 0.0f, spare);
    return widths;
}

DesiredSize PopupButtonContainer::Measure(int axis) const
{
    const std::vector<Box*> members = Members();
    if (axis == 0 || members.empty()) return {};
    const auto lines = static_cast<float>(WidthsInRow().empty() ? members.size() : 1);
    // There is one gap fewer than lines: three stacked buttons of 48 need 3 * 56 - 8 = 160. The
    // first button's height stands for all.
    const float height = lines * (members.front()->size.y + STACK_GAP) - STACK_GAP;
    return {height, height, 0};
}

void PopupButtonContainer::Place(int)
{
    const std::vector<Box*> members = Members();
    const std::vector<float> widths = WidthsInRow();
    const Rect own = rectTransform().Local();
    // The gaps are still part of this spare. Widths of 120 and 192 in 346 leave 34, so the second
    // button starts at 154 and ends flush at 346.
    const float spare = own.width - std::accumulate(widths.begin(), widths.end(), 0.0f);
    float left = members.size() == 1 ? spare / 2 : 0;
    for (size_t i = 0; i < members.size(); ++i) {
        // Counted up from the bottom edge: in a stack 160 high, buttons of 48 start at 112, 56 and
        // 0.
        const float height = members[i]->size.y, below = widths.empty() ? static_cast<float>(i) * (height + STACK_GAP) : 0;
        Layout::Put(*members[i], 1, own.height - below - height, height);
        Layout::Put(*members[i], 0, widths.empty() ? 0 : left, widths.empty() ? own.width : widths[i]);
        if (widths.size() > 1) left += widths[i] + spare / static_cast<float>(widths.size() - 1);
    }
}
