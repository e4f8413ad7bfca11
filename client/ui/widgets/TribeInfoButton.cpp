/*
 * Ties a button to one player: SetOwner notes the id, tints the button and requests the head,
 * whose completion draws the face into the icon, and a press opens the card of the noted id.
 */
#include "client/ui/widgets/TribeInfoButton.h"

#include "client/assets/SpriteData.h"
#include "client/hud/players/PlayerInfoPopup.h"
#include "client/ui/kit/ColorUtil.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/widgets/Pictures.h"
#include "logic/model/players/PlayerState.h"

TribeInfoButton::TribeInfoButton()
{
    OnClickedSignal.Add(*this, &TribeInfoButton::ShowPlayerInfo);
    ownerButtonSpriteHandle.SetCompletion([this](SpriteHandle& handle) {
        if (icon) Pictures::ShowFace(*icon, handle.sprite, iconContainer->size.x * Pictures::FACE_PER_DISC);
    });
}

void TribeInfoButton::SetOwner(const PlayerState* owner)
{
    // Null clears the id, so a press does nothing; colour and head stay as they were.
    ownerId = owner ? std::optional(owner->Id) : std::nullopt;
    if (!owner) return;
    bgColorStates.defaultColor = ClientPlayerExtensions::GetPlayerColor(*owner);
    UpdateColors();
    ownerButtonSpriteHandle.Request(SpriteData::GetHeadSpriteAddresses(*owner));
}

void TribeInfoButton::ShowPlayerInfo()
{
    if (ownerId && !PopupManager::IsPopupShowing<PlayerInfoPopup>()) PlayerInfoPopup::ShowFor(*ownerId);
}
