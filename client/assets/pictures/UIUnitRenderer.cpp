/*
 * Turns a unit into plain images for the interface. Both Setup variants store what is to be drawn
 * and end in CreateUnit, which copies either the remembered map unit or a model built just for
 * this. Both ways lead through Copy into the container on the same object, so drawing again
 * replaces the old picture instead of adding to it.
 */
#include "client/assets/pictures/UIUnitRenderer.h"

#include "client/assets/PrefabManager.h"
#include "client/assets/SeasonManager.h"
#include "client/assets/backdrops/RaruRudaManager.h"
#include "client/assets/pictures/UISpriteDuplicator.h"
#include "client/mapview/skins/SkinVisualsRenderer.h"
#include "client/mapview/units/Unit.h"
#include "logic/model/GameSkin.h"
#include "logic/model/players/PlayerState.h"
#include "logic/queries/PlayerExtensions.h"

void UIUnitRenderer::Setup(Unit& unit, const PlayerState& player)
{
    // Has to come before the other Setup, which leaves this field alone and draws at once.
    sourceUnit = unit;
    Setup(unit.State()->type, PlayerExtensions::GetVisualTribeType(player), player.tribe, player.skinType, player.color,
          SeasonManager::TryGetHeadVariant(player).value_or(SkinType::Default));
}

void UIUnitRenderer::Setup(UnitData::Type toType, TribeData::Type toTribe, TribeData::Type toClimate, SkinType toSkin,
                           int32_t toColor, SkinType toHead)
{
    unitType = toType;
    tribe = toTribe;
    climate = toClimate;
    skin = toSkin;
    tintColor = toColor;
    headVariant = toHead;
    CreateUnit();
}

SkinType UIUnitRenderer::GetSkinType() const { return GameSkin::HasGameSkin() ? GameSkin::skin() : skin; }

Box& UIUnitRenderer::rectTransform() const { return UIDuplicatedSprites::On(object).rectTransform(); }

void UIUnitRenderer::CreateUnit()
{
    rectTransform().SetSize({100, 100});
    object.name = EnumText(unitType);
    // A look made for the interface wins over the unit on the map: without its source the code
    // goes on to build a model.
    if (PrefabManager::HasUIUnitOverride(unitType, tribe, GetSkinType())) sourceUnit = nullptr;
    if (sourceUnit) return Copy(*sourceUnit);

    Object& backstage = Object::Make("Backstage"); // switched off, so that the unit neither wakes nor is seen
    backstage.SetActive(false);
    Object& model = PrefabManager::GetUnitOrUiOverride(unitType, tribe, GetSkinType())->Make(backstage);
    SkinVisualsTransientData look;
    look.headVariant = headVariant;
    // The skin has to be applied before Copy, which takes the pictures as they look at that
    // moment.
    look.SetupStatic(tribe, GetSkinType(), tintColor, TribeData::Type::None, SkinType::Default);
    SkinVisualsRenderer::SkinUnit(*model.Get<SkinVisualsReference>(), look);
    Copy(*model.Get<Unit>());
    // Only after Copy, which still reads from the model below it.
    backstage.Destroy();
}

void UIUnitRenderer::Copy(Unit& unit)
{
    unit.UpdateHeadScale(RaruRudaManager::active);
    UISpriteDuplicator::RenderSprites({.container = UIDuplicatedSprites::On(object),
                                       .source = unit.object,
                                       .excludeSortingLayer = "UnitStatusDisplays",
                                       .forceFullAlpha = true,
                                       .withOutlines = false});
}
