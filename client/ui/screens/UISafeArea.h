#pragma once

#include "client/ui/screens/UIBasicComponent.h"

/// Spans its box over that part of the window which no notch covers. The box above has to fill the window.
class UISafeArea final : public Kind<UISafeArea, UIBasicComponent> {
public:
    bool ConformX = true, ConformY = true;
    FIELDS_OF(UISafeArea, ConformX, ConformY)

    void Refresh(Rect area);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    Rect LastSafeArea;
};

/// Lets a box within a UISafeArea reach under the notches again. It takes pixels for units and so may reach too far: it is for
/// backgrounds only.
class UISafeAreaPreventer final : public Kind<UISafeAreaPreventer, UIBasicComponent> {
public:
    NESTED_ENUMERATION(SafeAreaPreventFlags, int32_t, None = 0, Left = 1, Top = 2, Right = 4, Bottom = 8, All = -1);

    SafeAreaPreventFlags preventType = SafeAreaPreventFlags::None;
    FIELDS_OF(UISafeAreaPreventer, preventType)

    void Refresh(Rect area);

    void OnEnabled() override;
    void OnDisabled() override;
};
