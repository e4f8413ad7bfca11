#pragma once

#include "client/ui/buttons/UIRoundButton.h"
#include "logic/data/ImprovementData.h"

class CommandBase;

/// Stands beside a button of the action bar or the ring, and says what it is for.
class ButtonOrder final : public Kind<ButtonOrder> {
public:
    Ref<Object> padlock; // seen on a suggestion
    FIELDS_OF(ButtonOrder, padlock)

    std::function<std::string()> name; // what stands below it, in the language of the moment
    std::shared_ptr<const CommandBase> command;
    ImprovementData::Type suggestion = ImprovementData::Type::None; // without a command: what more knowledge would allow
};

struct ButtonSort {
    /// Below 0 when the first is cheaper; one without a price is the cheapest.
    static int Compare(const UIRoundButton* a, const UIRoundButton* b);
};

/// The buttons of the bar's row or of the ring, in the order in which they are shown, and the way of a pad's bumpers through them.
class OrderButtons {
public:
    int oldSelectedButton = -1;

    const std::vector<Ref<UIRoundButton>>& All() const { return buttons; }
    bool IsEmpty() const { return buttons.empty(); }
    int Count() const { return static_cast<int>(buttons.size()); }
    UIRoundButton& operator[](int index) const { return *buttons.at(static_cast<size_t>(index)); }

    /// A button's id is its place.
    void Add(UIRoundButton& button);
    /// By price; those that cost the same stay in the order in which they came.
    void Sort();
    /// Destroys them.
    void Clear();

    /// So many places from the one that was selected last, going round. There has to be a button.
    int IndexAfter(int offset) const;
    /// It gets the focus and the pad's cursor.
    void Select(int index);

private:
    std::vector<Ref<UIRoundButton>> buttons;
};
