#pragma once

#include "client/hud/techtree/TechUnlocks.h"
#include "client/ui/buttons/UIButtonBase.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/TextLocalizer.h"

/// One thing that a technology brings to the local player: its picture and name, and a popup that explains it.
class TechUnlockButton final : public Kind<TechUnlockButton, UIButtonBase> {
public:
    Ref<Box> iconContainer;
    Ref<TextLocalizer> label;
    FIELDS_OF_DERIVED(TechUnlockButton, UIButtonBase, iconContainer, label)

    /// Once.
    void SetData(const TechUnlocks::Unlock& unlock);
    void ShowInfoPopup();

    /// Keys and pad get the explanation even from one that is disabled.
    void Submitted() override;

protected:
    void RaiseClick(const Pointer* pointer) override;

private:
    void SetUnitData(const UnitData& unit);
    void SetBuildingData(const ImprovementData& improvement);
    void SetTerrainData(const char* key, const char* infoKey, TerrainData::Type terrain);
    void SetAbilityData(PlayerAbility::Type ability);
    void SetAchiementData(const TaskData& task);

    // One of them at most
    std::optional<PopupManager::BasicPopupData> basicPopupData;
    std::optional<PopupManager::IconPopupData> iconPopupData;
    std::optional<PopupManager::UnitPopupData> unitPopupData;
};
