#pragma once

#include "client/ui/widgets/PlayerInfoIcon.h"

/// What has happened between two players: a sign, and their faces turned to or from each other.
class DiplomacyGraphics final : public Kind<DiplomacyGraphics> {
public:
    enum class Type { PeaceTreatyAccepted, PeaceTreatyRejected, EmbassyEstablished, EmbassyDestroyed };

    Ref<Image> diplomacyIcon;
    Ref<PlayerInfoIcon> leftPlayerIcon, rightPlayerIcon;
    FIELDS_OF(DiplomacyGraphics, diplomacyIcon, leftPlayerIcon, rightPlayerIcon)

    void SetData(const PlayerState& player, const PlayerState& otherPlayer, Type type);
};
