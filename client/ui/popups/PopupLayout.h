#pragma once

#include "base/Event.h"
#include "stage/canvas/layout/Layout.h"

class Label;

/// Makes a popup as high as its parts, as far as the window allows: a picture astride the panel's upper edge, the list with all
/// texts, and the buttons, which never scroll away. Where it is too high the picture shrinks first, then the list scrolls.
class PopupLayout final : public Kind<PopupLayout, Arranger> {
public:
    static constexpr float SCROLLBAR_WIDTH = 20;

    float width = 402;   // as far as the window allows; the scrollbar comes on top
    float minHeight = 0; // likewise
    Ref<Box> panel, list;
    Ref<Box> picture;  // these two count while they are active
    Ref<Object> price; // on the picture
    Ref<Box> buttons;
    std::vector<Ref<Label>> texts; // stand in the middle under a picture, else on the left
    bool centresTexts = false;     // also without one
    FIELDS_OF(PopupLayout, width, minHeight, panel, list, picture, price | Optional(), buttons, texts, centresTexts)

    void SetMinHeight(float height) { minHeight = height, Changed(); }

    /// In units.
    static float HeightLimit();

    DesiredSize Measure(int) const override { return {}; }
    void Place(int axis) override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    bool FillsWindow() const;
    /// Of the panel.
    float WidthWith(float more) const;
    void PlaceAcross();
    void PlaceDown();

    std::vector<Subscription> heard;
};

/// Gives a header the width that a sign beside it leaves.
class PopupHeaderContainer final : public Kind<PopupHeaderContainer, Arranger> {
public:
    Ref<Box> masterComponent, slaveComponent; // the sign, and the header
    float spacing = 0;
    FIELDS_OF(PopupHeaderContainer, masterComponent, slaveComponent, spacing)

    void UpdateLayout() { Changed(); }
    void DoLayout();

    DesiredSize Measure(int) const override { return {}; }
    void Place(int) override { DoLayout(); }
};
