#pragma once

#include "client/ui/buttons/UIButtonBase.h"
#include "stage/canvas/Image.h"

/// The start screen's way to the weekly challenge: a shield in the colours of the player's league.
class WeeklyChallengesButton final : public Kind<WeeklyChallengesButton> {
public:
    Ref<Image> shield, frame, wreath;
    Ref<Object> badge; // last week has a result that the player has not seen
    Ref<UIButtonBase> button;
    FIELDS_OF(WeeklyChallengesButton, shield, frame, wreath, badge, button)

    Signal& OnClickedSignal() { return button->OnClickedSignal; }
    void SetColors(Color first, Color second, Color third);
    void SetShowBadge(bool show) { badge->SetActive(show); }
    void Show(bool show) { object.SetActive(show); }

    /// It is there for who has played a few matches, and once the league is known.
    void Refresh();
};
