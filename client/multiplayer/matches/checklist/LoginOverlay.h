#pragma once

#include "client/ui/buttons/UIButtonBase.h"
#include "client/ui/screens/ISelectableContainer.h"

class LoginDetails;
enum class Buttons : int32_t;

/// The checklist over whatever screen is shown, for those who need the server now and cannot have it yet. It goes when another screen
/// opens. The start scene has one.
class LoginOverlay final : public Kind<LoginOverlay>, public ISelectableContainer {
public:
    Ref<LoginDetails> loginDetails;
    Ref<UIButtonBase> backButton;
    FIELDS_OF(LoginOverlay, loginDetails, backButton)

    /// Null in a scene without one.
    static LoginOverlay* Get();

    /// It hides instead when nothing is missing. The action runs if the player backs out.
    void Show(std::function<void()> onCancel);
    void Hide();
    void Back();
    void ShowLoginDetails();

    Control* DefaultSelectable() override;
    void SetDefaultSelectable(Control*) override {}
    Control* CurrentSelectable() override { return DefaultSelectable(); }
    void SetCurrentSelectable(Control*) override {}
    Control* GetDefaultSelectableOrFallback() override { return DefaultSelectable(); }
    Control* GetCurrentSelectableOrFallback() override { return DefaultSelectable(); }

    void OnCreated() override;

private:
    void OnButtonDown(Buttons button);

    Subscription heardButtons, heardRelease, heardScreens;
    std::function<void()> onCancelAction;
};
