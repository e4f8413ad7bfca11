#pragma once

#include "base/Task.h"
#include "client/ui/buttons/UIButtonBase.h"
#include "client/ui/screens/ISelectableContainer.h"
#include "client/ui/screens/UIBasicComponent.h"
#include "client/ui/screens/UIConstants.h"
#include "stage/canvas/controls/Control.h"

#include <optional>

enum class Buttons : int32_t;

/// Something that fills the window while it is on top of the UIManager's stack, and is switched off otherwise.
///
///     class AboutScreen : public Kind<AboutScreen, UIScreenBase> {
///     public:
///         Ref<TextLocalizer> version;
///         FIELDS_OF_DERIVED(AboutScreen, UIScreenBase, version)
///
///         void Show(bool instant) override { UIScreenBase::Show(instant), version->SetArguments({…}); }
///     };
///
/// Who overrides an operation calls the one here.
class UIScreenBase : public Kind<UIScreenBase, UIBasicComponent>, public ISelectableContainer {
public:
    NESTED_ENUMERATION(ShowStates, int32_t, None = 0, Showing = 1, Hidden = 2);

    Screens screenType = Screens::None;
    Ref<Control> currentSelectable, defaultSelectable;
    bool playTribeMusic = false; // only during a match
    Ref<UIButtonBase> backButton;
    Ref<Box> omnicursorDefaultAffix; // where the pad's cursor goes when it opens
    FIELDS_OF(UIScreenBase, screenType, currentSelectable | Optional(), defaultSelectable | Optional(), playTribeMusic,
              backButton | Optional(), omnicursorDefaultAffix | Optional())

    ShowStates showState = ShowStates::None;
    bool Showing() const { return showState == ShowStates::Showing; }

    /// The stack tells every screen which one is on top.
    virtual void ShowScreen(Screens screen, bool instant) { SetShowing(screen == screenType, instant); }
    void SetShowing(bool value, bool instant);
    virtual void Show(bool instant);
    virtual void ShowCompleted();
    virtual void Hide(bool instant);

    /// After each opening and each change of the window's size or scale: the boxes are laid out, and nothing is drawn yet.
    virtual void OnScreenUpdated() {}
    /// Calls back at that moment of this frame.
    Task<> OnLayoutComplete(std::function<void()> callback);

    virtual void OnButtonUp(Buttons button);
    virtual void OnBack();

    /// The link that opens it is told first, and can be asked for until it shows.
    virtual void OnDeeplinkData(const UIDeepLinkData&) {}
    void SetDeepLinkData(std::optional<UIDeepLinkData> data);
    const std::optional<UIDeepLinkData>& GetUIDeeplinkData() const { return deeplinkData; }
    bool HasDeeplinkData() const { return deeplinkData.has_value(); }

    Control* GetDefaultSelectableOrFallback() override;
    Control* GetCurrentSelectableOrFallback() override;
    Control* DefaultSelectable() override { return defaultSelectable.Get(); }
    void SetDefaultSelectable(Control* control) override { defaultSelectable = control; }
    Control* CurrentSelectable() override { return currentSelectable.Get(); }
    void SetCurrentSelectable(Control* control) override { currentSelectable = control; }

protected:
    /// For as long as it shows.
    virtual void SubscribeButtonsEvents();
    virtual void UnsubscribeButtonsEvents();

private:
    void OnScreenSizeChanged(Vec2 size);
    void BackButtonOnClicked(int id, const Pointer* pointer);

    bool hasNullFallbackSelectable = false;
    Ref<Control> fallbackSelectable;
    std::optional<UIDeepLinkData> deeplinkData;
};
