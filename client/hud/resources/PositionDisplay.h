#pragma once

#include "client/ui/screens/UIBasicComponent.h"
#include "stage/canvas/text/Label.h"

/// The badge that tells the viewer's place among all players: green for the first, else blue.
class PositionDisplay final : public Kind<PositionDisplay, UIBasicComponent> {
public:
    Ref<Label> label;
    Ref<Graphic> bg;
    FIELDS_OF(PositionDisplay, label, bg)

    /// How often it has had the players ranked.
    int32_t RankCount() const { return rankCount; }

    void OnEnabled() override;
    void OnDisabled() override { heard.clear(); }
    void LateUpdate() override;

private:
    void UpdateLabel();

    std::vector<Subscription> heard;
    bool isStale = false;
    int32_t rankCount = 0;
};
