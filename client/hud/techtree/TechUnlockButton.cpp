/*
 * Turns one unlock into a button with a picture and a name, and prepares the popup that explains
 * it. SetData gets the picture from TechUnlocks and passes the unlock to the setter of its kind,
 * which fills one of three optional popup descriptions; ShowInfoPopup later opens whichever is
 * there. A click leads to that call, and so does submitting while disabled. Names and pictures
 * depend on the local player, so there has to be one when SetData runs.
 */
#include "client/hud/techtree/TechUnlockButton.h"

#include "client/core/GameManager.h"
#include "client/hud/actionbar/UnitPopup.h"
#include "client/hud/actionbar/tips/BuildingUtils.h"
#include "client/ui/kit/geometry/RectExtensions.h"
#include "client/ui/text/Localization.h"
#include "logic/data/GameConstants.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/players/PlayerState.h"

static std::vector<PopupButtonData> OnlyOk() { return {{"buttons.ok", PopupButtonData::States::Selected}}; }

void TechUnlockButton::SetData(const TechUnlocks::Unlock& unlock)
{
    const PlayerState& player = *GameManager::LocalPlayer();
    Box& picture = TechUnlocks::MakePicture(unlock, player);
    picture.object.SetParent(&iconContainer->object);
    UIUtils::FitImageContentInParent(picture);
    // The label needs its skin before the kinds are told apart, since SetBuildingData and
    // SetAchiementData read label->skin for their texts.
    label->SetSkin(player.GetVisualSkin());

    // Five kinds are tested and the sixth is taken for granted: std::get throws if a further kind
    // joins the variant without a branch here. The task is dereferenced at once, which holds
    // because TechUnlocks::Of lets no null one through.
    if (const auto* const unit = std::get_if<const UnitData*>(&unlock))
        SetUnitData(**unit);
    else if (const auto* const improvement = std::get_if<const ImprovementData*>(&unlock))
        SetBuildingData(**improvement);
    else if (const auto* const movement = std::get_if<TechUnlocks::Movement>(&unlock))
        SetTerrainData("technology.movement", "technology.movement.info", movement->terrain);
    else if (const auto* const bonus = std::get_if<TechUnlocks::DefenceBonus>(&unlock))
        SetTerrainData("technology.defence", "technology.defence.info", bonus->terrain);
    else if (const auto* const ability = std::get_if<PlayerAbility::Type>(&unlock))
        SetAbilityData(*ability);
    else
        SetAchiementData(*std::get<const TaskData*>(unlock));
}

void TechUnlockButton::SetUnitData(const UnitData& unit)
{
    label->SetKey(unit.displayName());
    unitPopupData = {.unitData = &unit, .buttonData = OnlyOk()};
}

void TechUnlockButton::SetBuildingData(const ImprovementData& improvement)
{
    const PlayerState& player = *GameManager::LocalPlayer();
    // A building that makes a unit is explained by the unit's popup, without a text, picture or
    // cost of its own. For the others a cost below 1 is passed on as -1: 5 stays 5, 0 becomes -1.
    if (const UnitData* const unit = TechUnlocks::UnitMadeBy(improvement, player))
        SetUnitData(*unit);
    else
        iconPopupData = {Localization::GetSkinned(label->skin, improvement.displayName()),
                         BuildingUtils::GetInfo(label->skin, improvement),
                         TechUnlocks::SpriteOf(improvement, player),
                         {},
                         improvement.cost >= 1 ? improvement.cost : -1,
                         OnlyOk()};
    // Comes last because SetUnitData may have put the unit's name on the label, while the button
    // bears the building's.
    label->SetKey(improvement.displayName());
}

void TechUnlockButton::SetTerrainData(const char* key, const char* infoKey, TerrainData::Type terrain)
{
    // Which land is meant appears only in the popup, as an argument of its text; the label keeps
    // the general name.
    const std::string land = Localization::Get(TerrainDataExtensions::GetDisplayName(terrain));
    label->SetKey(key);
    basicPopupData = {Localization::Get(key), Localization::Get(infoKey, land), OnlyOk()};
}

void TechUnlockButton::SetAbilityData(PlayerAbility::Type ability)
{
    const std::string name = PlayerAbilityExtensions::GetDisplayName(ability),
                      info = PlayerAbilityExtensions::GetDescription(ability);
    label->SetKey(name);
    basicPopupData = {Localization::Get(name),
                      ability == PlayerAbility::Type::Literacy
                          ? Localization::Get(info, GameConstants::GetLiteracyCostReductionAsString())
                          : Localization::Get(info),
                      OnlyOk()};
}

void TechUnlockButton::SetAchiementData(const TaskData& task)
{
    // Of several improvements only the first is named as the prize, and a task may have none.
    const ImprovementData* const prize = task.improvementUnlocks.empty() ? nullptr : task.improvementUnlocks.front();
    label->SetKey(task.displayName());
    basicPopupData = {Localization::Get(task.displayName()),
                      Localization::Get("task.info", Localization::Get(task.description()),
                                        prize ? Localization::GetSkinned(label->skin, prize->displayName()) : ""),
                      OnlyOk()};
}

void TechUnlockButton::ShowInfoPopup()
{
    const Vec2 origin = object.WorldPosition();
    // At most one is filled, so the order of the tests does not matter. Before SetData there is
    // none, and nothing opens.
    if (basicPopupData)
        PopupManager::GetBasicPopup(*basicPopupData).Show(origin);
    else if (iconPopupData)
        PopupManager::GetIconPopup(*iconPopupData).Show(origin);
    else if (unitPopupData)
        PopupManager::GetUnitPopup(*unitPopupData).Show(origin);
}

void TechUnlockButton::RaiseClick(const Pointer* pointer)
{
    UIButtonBase::RaiseClick(pointer);
    ShowInfoPopup();
}

void TechUnlockButton::Submitted()
{
    UIButtonBase::Submitted();
    if (!ButtonEnabled()) ShowInfoPopup();
}
