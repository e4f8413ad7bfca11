/*
 * Shows a person as an avatar or as a head sprite, and Show chooses between the two. LoadFaceIcon
 * only requests its sprite; the completion set in the constructor draws it.
 */
#include "client/multiplayer/people/FaceView.h"

#include "client/assets/SpriteData.h"
#include "client/ui/widgets/AvatarView.h"
#include "client/ui/widgets/Pictures.h"
#include "logic/model/players/PlayerData.h"

FaceView::FaceView()
{
    // The sprite may arrive after LoadAvatarState has switched to the avatar. Without the test for
    // an active avatar, the late head would be drawn as well.
    iconSpriteHandle.SetCompletion([this](SpriteHandle& handle) {
        if (icon && !avatarView->object.IsActive())
            Pictures::ShowFace(*icon, handle.sprite, Pictures::FACE_PER_DISC * object.Get<Box>()->size.y);
    });
}

void FaceView::LoadAvatarState(const AvatarState* avatar)
{
    if (!avatar) return LoadFaceIcon(SpriteData::GetHeadSpriteAddress(SpriteData::SpecialFaceIcon::neutral));
    icon->object.SetActive(false);
    avatarView->object.SetActive(true);
    avatarView->SetState(avatar);
}

void FaceView::LoadFaceIcon(SpriteAddress head)
{
    avatarView->object.SetActive(false);
    iconSpriteHandle.Request(std::move(head));
}

// An avatar goes before the tribe's head. A person with neither ends at the neutral face.
void FaceView::Show(const PlayerData& player)
{
    if (player.type == PlayerData::Type::Bot)
        LoadFaceIcon(SpriteData::GetHeadSpriteAddress(SpriteData::SpecialFaceIcon::robot));
    else if (player.type == PlayerData::Type::None)
        LoadAvatarState(nullptr);
    else if (!player.profile.avatarState && player.knownTribe)
        LoadFaceIcon(SpriteData::GetHeadSpriteAddress(player.tribe));
    else
        LoadAvatarState(player.profile.avatarState.TryGet());
}
