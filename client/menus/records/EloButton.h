#pragma once

#include "client/ui/buttons/UITextButton.h"

/// Stands beside a rating of online matches, and explains it: the template menus/records/EloButton.
class EloButton final : public Kind<EloButton, UITextButton> {
public:
    void OnEloButtonClicked();

    void OnEnabled() override;
    void OnDisabled() override;
};
