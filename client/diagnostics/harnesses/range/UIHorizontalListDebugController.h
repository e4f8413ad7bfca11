#pragma once

#include "client/diagnostics/harnesses/DebugControllerSettings.h"
#include "client/ui/lists/UIHorizontalList.h"

/// Fills a UIHorizontalList with a few words, long and short ones and of several alphabets.
class UIHorizontalListDebugController final : public Kind<UIHorizontalListDebugController> {
public:
    Ref<DebugControllerSettings> debugController;
    Ref<UIHorizontalList> view;
    std::vector<std::string> values{"item 1", "item 2", "item 3", "item 4"};
    int selectedIndex = 2;
    bool item1Enabled = true, item2Enabled = true, item3Enabled = true;
    FIELDS_OF(UIHorizontalListDebugController, debugController, view, values, selectedIndex, item1Enabled, item2Enabled,
              item3Enabled)

    void Randomize();

    void OnCreated() override;

private:
    void Show();
};
