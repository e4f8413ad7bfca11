#pragma once

#include "client/session/reactions/story/Story.h"
#include "logic/rules/player/EnableTaskAction.h"

/// A new task is set, and the player learns what it would bring.
class EnableTaskReaction final : public StoryReaction<EnableTaskAction> {
public:
    /// While the tutorial has something else to say.
    static inline bool suppressPopupsDuringTutorial = false;

    using Told::Told;

private:
    Task<> Play() override;
};
