#pragma once

#include "client/assets/SpriteHandle.h"
#include "client/ui/popups/BasicPopup.h"

class PlayerInfoIcon;
class ResourceWidget;
struct PlayerState;
struct UnitData;

/// A dialog under a picture on a rosette, perhaps with a price or a player's face. Hiding takes all of that away.
class IconPopup : public Kind<IconPopup, BasicPopup> {
public:
    Ref<Box> iconContainer;
    Ref<ResourceWidget> resourceWidget;
    Ref<PlayerInfoIcon> playerInfoIcon; // callers fill and show it
    FIELDS_OF_DERIVED(IconPopup, BasicPopup, iconContainer, resourceWidget, playerInfoIcon | Optional())

    /// What is requested here becomes its picture.
    SpriteHandle spriteHandle;
    Ref<Image> iconImage; // of the sprite

    /// Null changes nothing.
    void SetSprite(const Sprite* sprite);
    void SetUnitSprite(const UnitData& unit, const PlayerState& player);
    /// It takes the object, and fits its images onto the rosette.
    void SetIconContent(Box& content);
    float cost() const;
    /// Seen when it is more than 0.
    void SetCost(float cost);

    void Init() override;
    void ResetPopup() override;
};
