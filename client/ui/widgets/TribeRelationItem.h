#pragma once

#include "client/ui/buttons/UIRoundButton.h"
#include "client/ui/widgets/PlayerInfoIcon.h"
#include "stage/canvas/text/Label.h"

/// One of those whom a player has met: a face to press, and a name.
class TribeRelationItem final : public Kind<TribeRelationItem> {
public:
    Ref<::PlayerInfoIcon> PlayerInfoIcon;
    Ref<::Label> Label;
    Ref<UIRoundButton> Button;
    FIELDS_OF(TribeRelationItem, PlayerInfoIcon, Label, Button)
};
