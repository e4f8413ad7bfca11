#pragma once

#include "client/ui/popups/IconPopup.h"
#include "logic/data/SkinData.h"
#include "logic/data/UnitAbility.h"

class Template;
class Unit;
class UnitStatsRow;

/// Tells all about a kind of unit, or about one on the map with its wounds, bonuses and victories. Each ability is a button that
/// explains it.
///
///     UnitPopup& popup = PopupManager::GetUnitPopup();
///     popup.SetUnitData(&rider);
///     popup.SetButtonData({{"buttons.ok", PopupButtonData::States::Selected}});
///     popup.Show();
class UnitPopup final : public Kind<UnitPopup, IconPopup> {
public:
    Ref<Box> picture;
    Ref<Box> abilityButtonContainer, statsList;
    Ref<UITextButton> abilityButtonMovement; // behind the name: how it gets about
    const Template *abilityButtonTemplate = nullptr, *statsRowTemplate = nullptr;
    FIELDS_OF_DERIVED(UnitPopup, IconPopup, picture, abilityButtonContainer, statsList, abilityButtonMovement,
                      abilityButtonTemplate, statsRowTemplate)

    /// In whose colours it is shown: the one who was set, else the unit's owner, else the local player.
    const PlayerState* Player() const;
    /// Before the unit.
    void SetPlayer(const PlayerState* player);
    Unit* GetUnit() const { return unit.Get(); }
    /// Each of these two fills it, in the place of what it showed.
    void SetUnit(Unit* unit);
    void SetUnitData(const UnitData* data);
    SkinType getUnitSkin() const;
    /// What its rows say of a new unit, as one sentence.
    static std::string DescribeNumbers(const UnitData& unit, SkinType skin);

    void Init() override;
    void ResetPopup() override;

private:
    void ClearContent();
    void ShowPicture();
    std::string Origin() const;
    std::string Experience() const;
    void AddAbilityButtons(const std::vector<UnitAbility::Type>& abilities);
    UITextButton& GetAbilityButton(UnitAbility::Type ability);
    void OnClickedAbility(int id, const Pointer* pointer);
    void AddStatsRows();
    void AddStatsRow(std::string name, std::string value);
    UnitStatsRow& GetStatsRow();

    const UnitData* data = nullptr;
    Ref<Unit> unit;
    std::optional<uint8_t> playerId;
    std::vector<Ref<UITextButton>> abilityButtons;
    std::vector<Ref<UnitStatsRow>> statsRows;
    float defenceBonus = 1, attackBonus = 0, moveBonus = 0; // a factor, tenths, and tiles
};
