#pragma once

#include "client/assets/SpriteHandle.h"
#include "stage/canvas/Image.h"

class AvatarView;
struct AvatarState;
struct PlayerData;

/// Somebody's face in the size of its box, where it is no button: the one that he has made, or else a head.
class FaceView final : public Kind<FaceView> {
public:
    Ref<AvatarView> avatarView;
    Ref<Image> icon;
    FIELDS_OF(FaceView, avatarView, icon)

    FaceView();

    /// Null is the neutral face.
    void LoadAvatarState(const AvatarState* avatar);
    void LoadFaceIcon(SpriteAddress head);
    /// A computer player is the robot; a person without avatar has the head of his tribe, if that is known.
    void Show(const PlayerData& player);

private:
    SpriteHandle iconSpriteHandle;
};
