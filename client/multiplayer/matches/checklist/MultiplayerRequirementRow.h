#pragma once

#include "client/ui/lists/IListCellNavigation.h"
#include "client/ui/screens/UIBasicComponent.h"

#include <functional>

class Label;
class TextLocalizer;
class UITextButton;

/// One line of the checklist: what is needed, dots, and whether it is there. While it is not, a sentence says why it is needed,
/// and a button sees to it.
class MultiplayerRequirementRow final : public Kind<MultiplayerRequirementRow, UIBasicComponent>, public IListCellNavigation {
public:
    Ref<Label> statsNameLabel, subLabel;
    Ref<TextLocalizer> statusLabel;
    Ref<UITextButton> button;
    FIELDS_OF(MultiplayerRequirementRow, statsNameLabel, subLabel, statusLabel, button)

    /// Finished texts. Without an action there is no button.
    void SetData(std::string statsName, std::string description, bool completed, std::function<void()> clickCallback);
    bool IsCompleted() const { return isCompleted; }

    Control* GetMainSelectable() override;
    Control* GetAccessorySelectable() override { return GetMainSelectable(); }

private:
    bool isCompleted = false;
};
