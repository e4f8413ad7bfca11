#pragma once

#include "client/assets/SpriteHandle.h"
#include "client/ui/buttons/UITextButton.h"

struct PlayerState;

struct TribeInfoButtonData {
    bool resizeHeight = false;
    bool adjustPosition = false; // a little higher, for headers
};

/// The name of a player's tribe within a text: his head and his colour. The InfoButtonManager lays it there.
class TribeInfoButton final : public Kind<TribeInfoButton, UITextButton> {
public:
    TribeInfoButton();

    /// Null is nobody.
    void SetOwner(const PlayerState* owner);
    /// The match may have another state by the time it is pressed.
    std::optional<uint8_t> OwnerId() const { return ownerId; }
    SpriteHandle& GetOwnerButtonIconSpriteHandle() { return ownerButtonSpriteHandle; }
    /// The card of its player, unless a card is open.
    void ShowPlayerInfo();

private:
    std::optional<uint8_t> ownerId;
    SpriteHandle ownerButtonSpriteHandle;
};
