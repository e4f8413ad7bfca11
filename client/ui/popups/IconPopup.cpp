/*
 * Adds a picture, a cost and an optional player icon to the basic dialog. A picture comes at once
 * through SetSprite or SetUnitSprite, or later when spriteHandle completes, and both ways end in
 * SetIconContent.
 */
#include "client/ui/popups/IconPopup.h"

#include "client/assets/pictures/UIUnitRenderer.h"
#include "client/ui/kit/UISprites.h"
#include "client/ui/kit/geometry/RectExtensions.h"
#include "client/ui/widgets/PlayerInfoIcon.h"
#include "client/ui/widgets/ResourceWidget.h"
#include "logic/model/players/PlayerState.h"

void IconPopup::Init()
{
    BasicPopup::Init();
    spriteHandle.SetCompletion([this](SpriteHandle& handle) {
        if (iconContainer) SetSprite(handle.sprite);
    });
}

void IconPopup::SetSprite(const Sprite* sprite)
{
    if (!sprite) return;
    // A later sprite replaces the earlier one, so the old image goes first.
    if (iconImage) iconImage->object.Destroy();
    iconImage = UIUtils::GetImage(sprite);
    SetIconContent(*iconImage->object.Get<Box>());
}

void IconPopup::SetUnitSprite(const UnitData& unit, const PlayerState& player)
{
    SetIconContent(UIUtils::GetUIUnitRenderer(unit, player, player.GetVisualSkin()).rectTransform());
}

void IconPopup::SetIconContent(Box& picture)
{
    picture.object.SetParent(&iconContainer->object);
    picture.object.SetActive(true);
    // Fitted only after the move, as the size comes from the new parent.
    UIUtils::FitImageContentInParent(picture);
}

float IconPopup::cost() const { return resourceWidget->Amount(); }

void IconPopup::SetCost(float to)
{
    resourceWidget->object.SetActive(to > 0);
    resourceWidget->SetAmount(to);
}

void IconPopup::ResetPopup()
{
    BasicPopup::ResetPopup();
    // Cancelled before the container is emptied, so that a late sprite does not fill it again.
    spriteHandle.Cancel();
    // Walks a copy, since destroying a child can change the list.
    for (Object* const picture : std::vector(iconContainer->object.Children())) picture->Destroy();
    SetCost(0);
    if (playerInfoIcon) playerInfoIcon->object.SetActive(false);
}
