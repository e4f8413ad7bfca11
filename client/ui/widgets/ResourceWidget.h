#pragma once

#include "client/ui/screens/UIBasicComponent.h"
#include "client/ui/text/ResourceUtils.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/text/Label.h"

/// A price or a reward: a star and a number on a slip, which is as wide as they are. The number is red while the viewer
/// cannot pay it.
class ResourceWidget final : public Kind<ResourceWidget, UIBasicComponent> {
public:
    Ref<Image> icon;
    Ref<Label> label;
    WalletType type = WalletType::Currency;
    bool AllowUpdateColors = true; // no: its number is the caller's to tint
    bool warnIfLow = true;
    FIELDS_OF(ResourceWidget, icon, label, type, AllowUpdateColors, warnIfLow)

    float Amount() const { return amount; }
    void SetAmount(float amount);
    void SetWarnIfLow(bool warn);
    void SetTooDear(bool isTooDear);
    void UpdateColors();
    /// At once; else it follows its number by itself.
    void ResizeComponent() { Layout::Now(rectTransform()); }

    void OnEnabled() override;
    void OnDisabled() override { heardWallets.End(); }

private:
    void ShowAmount();

    float amount = 0;
    bool isTooDear = false;
    Subscription heardWallets;
};
