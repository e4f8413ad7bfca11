#pragma once

#include "client/ui/screens/UIBasicComponent.h"

class UITextButton;

/// The id of one's own account, which a press copies.
class FriendsListPlayerInfo final : public Kind<FriendsListPlayerInfo, UIBasicComponent> {
public:
    Ref<UITextButton> playerIdButton;
    FIELDS_OF(FriendsListPlayerInfo, playerIdButton)

    void OnCopyPlayerId();
    void OnEnabled() override;
};
