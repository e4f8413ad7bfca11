#pragma once

#include "client/ui/kit/Signal.h"
#include "stage/core/Kind.h"

/// Tells whoever shows samples to draw new ones: by a button, and by itself while the panel is hidden.
class DebugControllerSettings final : public Kind<DebugControllerSettings> {
public:
    bool autoRandomize = true;
    float randomizeInterval = 4; // seconds
    FIELDS_OF(DebugControllerSettings, autoRandomize, randomizeInterval)

    Signal OnUpdateTriggered;
    void UpdateByButtonPress();

    void OnCreated() override;
    void Update() override;
    void OnDestroyed() override { OnUpdateTriggered.Clear(); }

private:
    float counter = 0;
};
