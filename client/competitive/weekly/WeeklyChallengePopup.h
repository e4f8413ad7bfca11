#pragma once

#include "client/ui/kit/Validation.h"
#include "client/ui/popups/PopupBase.h"
#include "client/ui/screens/UIConstants.h"

class PopupButtonContainer;
class WeeklyChallengeController;
class WeeklyChallengeLoadingStatusView;
class WeeklyChallengeMainView;

/// The weekly challenge, over the start screen. It is always as high as the window allows, whatever it shows; all else is the
/// doing of its WeeklyChallengeController.
class WeeklyChallengePopup : public Kind<WeeklyChallengePopup, PopupBase>, public IValidatable {
public:
    Ref<WeeklyChallengeMainView> wcMainView, wcHighscoreView; // this week and the last
    Ref<WeeklyChallengeLoadingStatusView> wcLoadStatusView;
    Ref<PopupButtonContainer> bottomButtonContainer;
    FIELDS_OF_DERIVED(WeeklyChallengePopup, PopupBase, wcMainView, wcHighscoreView, wcLoadStatusView, bottomButtonContainer)

    WeeklyChallengePopup();
    ~WeeklyChallengePopup() override;

    static bool IsFirstTimeViewingWCPopup();
    /// For the next showing. Links to other screens are left aside.
    void SetDeeplinkData(const UIDeepLinkData& link);
    WeeklyChallengeController& Controller();

    using PopupBase::Show;
    /// Also when ShowInstant has come before it.
    void Show(Vec2 origin) override;
    void Hide() override;
    void Skip() override;
    Control* GetStandardDefault() override;
    bool Validate(ValidationTracker& tracker) override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void InitWcPopup();
    void ShowWC();
    void OnScreenSizeChanged(Vec2 size);

    std::unique_ptr<WeeklyChallengeController> controller;
    std::optional<UIDeepLinkData> deeplinkData;
    bool isRunning = false; // between ShowWC and Hide
    Subscription heardSize;
};
