#pragma once

#include "stage/canvas/layout/Layout.h"

class Label;

/// Places the parts of kit/screens/Screen and ListScreen within the safe area: the title ribbon, which keeps clear of the back
/// button, and the panel, which hangs from it and is as long as its list, as far as the window allows.
class ScreenLayout final : public Kind<ScreenLayout, Arranger> {
public:
    Ref<Box> title;
    Ref<Label> titleLabel;
    Ref<Box> panel;
    Ref<Box> head;   // over the list, and does not scroll; its children are what counts
    Ref<Box> list;   // a ScrollingColumn
    Ref<Box> notice; // in the list's place, while it is active
    Ref<Box> action; // astride the panel's lower edge, while it is active
    Ref<Box> tray;   // rises from the window's lower edge, while it is active
    float columnWidth = 600;
    bool fillsHeight = false; // also when the list is short: for those that grow while one looks
    FIELDS_OF(ScreenLayout, title, titleLabel, panel | Optional(), head | Optional(), list | Optional(), notice | Optional(),
              action | Optional(), tray | Optional(), columnWidth, fillsHeight)

    DesiredSize Measure(int) const override { return {}; }
    void Place(int axis) override;

private:
    void PlaceTitle(Vec2 area);
    void PlaceAcross(float width);
    void PlaceDown(float height);
};
