#pragma once

#include "client/hud/techtree/TechUnlockButton.h"
#include "client/ui/popups/BasicPopup.h"
#include "client/ui/widgets/ResourceWidget.h"
#include "stage/core/Template.h"

/// Tells what a technology costs, and has a button for each thing that it brings. Its texts and its row of buttons come from the
/// node that opens it.
class TechPopup final : public Kind<TechPopup, BasicPopup> {
public:
    Ref<Box> techContainer;
    Ref<ResourceWidget> resourceWidget;
    const Template* unlockButtonTemplate = nullptr;
    FIELDS_OF_DERIVED(TechPopup, BasicPopup, techContainer, resourceWidget, unlockButtonTemplate)

    /// As the local player's tribe has it.
    void SetTechData(const TechData& data);
    /// Below 0 there is none.
    void SetCost(float cost);
    const std::vector<Ref<TechUnlockButton>>& UnlockButtons() const { return buttons; }

    void ResetPopup() override;

private:
    TechUnlockButton& GetNewButton();

    std::vector<Ref<TechUnlockButton>> buttons;
};
