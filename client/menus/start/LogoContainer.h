#pragma once

#include "base/Event.h"
#include "client/ui/screens/UIBasicComponent.h"

/// Shows the big logo where it takes no more than a third of the height, else the small one, and is as high as that needs.
class LogoContainer final : public Kind<LogoContainer, UIBasicComponent> {
public:
    Ref<Box> bigLogo, smallLogo;
    FIELDS_OF(LogoContainer, bigLogo, smallLogo)

    void Refresh();

    void OnEnabled() override;
    void OnDisabled() override { heard = {}; }

private:
    Subscription heard;
};
