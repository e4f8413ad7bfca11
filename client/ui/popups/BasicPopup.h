#pragma once

#include "client/ui/buttons/UITextButton.h"
#include "client/ui/kit/motion/PollAnimation.h"
#include "client/ui/popups/PopupBase.h"

class PopupButtonContainer;

/// The usual dialog: a header, a description, a row of buttons, and perhaps one more button at its top.
///
///     BasicPopup& popup = PopupManager::GetBasicPopup();
///     popup.SetHeader(Localization::Get("resign.title"));
///     popup.SetButtonData({{"buttons.back"}, {"resign.yes", PopupButtonData::States::Selected, [this] { Resign(); }}});
///     popup.Show(InputManager::GetInputPosition());
///
/// The way back comes first in a row: it looks less important, and Cancel chooses it. While a field of the popup has the
/// focus, Cancel only leaves that.
class BasicPopup : public Kind<BasicPopup, PopupBase> {
public:
    Ref<PopupButtonContainer> buttonContainer;
    Ref<UITextButton> topButton;
    FIELDS_OF_DERIVED(BasicPopup, PopupBase, buttonContainer | Optional(), topButton | Optional())

    /// For this showing, Cancel chooses the top button: where the row's first one says yes to something.
    bool cancelMeansTopButton = false;

    /// A stateCheck may change the states in here.
    std::vector<PopupButtonData>& buttonData() { return rowData; }
    /// In the place of the row that is there; see PopupButtonContainer.
    virtual void SetButtonData(std::vector<PopupButtonData> buttons);
    /// Only its callback is used, never its simple one.
    void SetTopButtonData(std::optional<PopupButtonData> button);
    const std::vector<Ref<UITextButton>>& Buttons() const;
    UITextButton* TopButton() const { return topButton.Get(); }
    UITextButton* GetButtonById(int id) const;

    virtual void SetButtonsEnabled(bool enabled);
    bool ButtonAnimationsEnabled() const;
    void SetButtonAnimationsEnabled(bool enabled);
    /// Runs each button's stateCheck, then enables those that are not Disabled.
    void RefreshButtonState();
    /// Their colours.
    void RefreshButtons();

    /// For those who watch a match: after the delay the button is seen and heard to be pressed, and the popup hides. The button's
    /// handlers do not run; the callback becomes the HideCallback.
    virtual void ReplayClickButton(int index, std::function<void()> hideCallback, float delay);
    virtual void ReplayClickButton(UIButtonBase& button, std::function<void()> hideCallback, float delay);

    void Init() override;
    void OnHide(int id, const Pointer* pointer) override;
    void Skip() override;
    void Update() override;
    void ResetPopup() override;
    Control* GetStandardDefault() override;

protected:
    void OnShowComplete() override;
    /// Keys and pad find their way among its controls as they lie now.
    void WireNavigation();

private:
    void OnTopButtonClicked(int id, const Pointer* pointer);
    bool LeaveField();

    std::vector<PopupButtonData> rowData;
    std::optional<PopupButtonData> topButtonData;
    std::optional<PollAnimation<float>> replayClickDelay; // until the next step
    int replayClickAnimationStep = 0;
    Ref<UIButtonBase> replayClickButton;
};
