#pragma once

#include "client/ui/buttons/UITextButton.h"

/// A section that a word opens and closes. Mind the sense: collapsed means that the content is shown.
class UICollapsableContainer final : public Kind<UICollapsableContainer> {
public:
    Ref<UITextButton> Button;
    Ref<Box> ContentLayoutGroup;
    Ref<Object> chevron; // points down while there is more to see
    std::string ShowLocalizationKey, HideLocalizationKey;
    bool isCollapsed = false;
    FIELDS_OF(UICollapsableContainer, Button, ContentLayoutGroup, chevron | Optional(), ShowLocalizationKey, HideLocalizationKey,
              isCollapsed)

    std::function<void(bool)> CollapsedStateChangedCallback;

    void SetCollapsed(bool value);
    void ToggleCollapse(int, const Pointer*) { SetCollapsed(!isCollapsed); }
    Box& GetContentRectTransform() const { return *ContentLayoutGroup; }

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void UpdateCollapsedState();
};
