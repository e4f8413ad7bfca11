#pragma once

#include "client/assets/SpriteHandle.h"
#include "client/ui/screens/UIBasicComponent.h"
#include "stage/canvas/Image.h"

struct AvatarPart;
struct AvatarState;

/// One layer of an avatar: a picture, and below it a white form that takes the colour.
class TintedImage {
public:
    Ref<Image> main, tint;
    Color tintColor;

    void Init(Object& parent);
    /// Nothing for null.
    void Show(const AvatarPart* part, Color color);

private:
    SpriteHandle mainSpriteHandle, tintSpriteHandle;
};

/// The face that a player has put together, as large as fits its box.
class AvatarView final : public Kind<AvatarView, UIBasicComponent> {
public:
    std::array<TintedImage, 5> layers; // the first lies lowest

    void Init() override;
    /// Null changes nothing.
    void SetState(const AvatarState* avatar);
};
