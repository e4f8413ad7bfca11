#pragma once

#include "client/ui/screens/UIScreenBase.h"

/// Greets those who try a version before everybody else, and invites them to the testers' chat, where the build has one.
class BetaInfoScreen final : public Kind<BetaInfoScreen, UIScreenBase> {
public:
    Ref<UIButtonBase> discordButton;
    FIELDS_OF_DERIVED(BetaInfoScreen, UIScreenBase, discordButton)

    /// Only for who is signed in.
    void OpenDiscordLink();

    void Init() override;
    void Show(bool instant) override;
};
