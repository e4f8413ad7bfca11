#pragma once

#include "client/ui/buttons/UITextButton.h"
#include "stage/canvas/Group.h"

/// The button that skips what the others have done meanwhile. It is there only while that is shown, and never at a shared device
/// or in a replay.
class HudReplayControlsBar final : public Kind<HudReplayControlsBar> {
public:
    Ref<Group> canvasGroup;
    Ref<UITextButton> skipReplayButton;
    FIELDS_OF(HudReplayControlsBar, canvasGroup, skipReplayButton)

    void OnSkipReplay();

    void OnEnabled() override;
    void OnDisabled() override { heard.clear(); }

private:
    void RefreshComponents();

    std::vector<Subscription> heard;
    Tween buttonFade;
};
