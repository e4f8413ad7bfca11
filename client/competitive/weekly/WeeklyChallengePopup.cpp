/*
 * Frames the weekly challenge as a popup: it makes the controller when first needed, hands it the
 * views, and passes showing and hiding on to it. isRunning pairs the two, so that OnShow and
 * OnHide take turns however often Show and Hide are called. The popup also fits its size to the
 * screen while it is enabled.
 */
#include "client/competitive/weekly/WeeklyChallengePopup.h"

#include "client/assets/backdrops/StartSceneBg.h"
#include "client/competitive/weekly/WeeklyChallengeController.h"
#include "client/competitive/weekly/WeeklyChallengeLoadingStatusView.h"
#include "client/competitive/weekly/WeeklyChallengeMainView.h"
#include "client/core/GameManager.h"
#include "client/core/events/SystemEvents.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/ui/lists/ScrollingColumn.h"
#include "client/ui/overlays/ScreenManager.h"
#include "client/ui/popups/PopupButtonContainer.h"
#include "client/ui/screens/UICanvasScalerHelper.h"

WeeklyChallengePopup::WeeklyChallengePopup() = default;
WeeklyChallengePopup::~WeeklyChallengePopup() = default;

WeeklyChallengeController& WeeklyChallengePopup::Controller()
{
    if (!controller) InitWcPopup();
    return *controller;
}

void WeeklyChallengePopup::InitWcPopup()
{
    controller =
        std::make_unique<WeeklyChallengeController>(GameManager::GetWeeklyChallengeModel(), *wcMainView, *wcHighscoreView,
                                                    *wcLoadStatusView, *bottomButtonContainer, *scrollRect);
    controller->OnClosePopupClickedSignal.Add(*this, &WeeklyChallengePopup::Hide);
    controller->OnButtonsChangedSignal.Add(*this, [this] {
        if (HasGrown()) ReturnFocus();
    });
}

bool WeeklyChallengePopup::IsFirstTimeViewingWCPopup() { return WeeklyChallengeModel::IsThisFirstTimeISeeWCPopup(); }

void WeeklyChallengePopup::SetDeeplinkData(const UIDeepLinkData& link)
{
    // Kept until the next ShowWC, which takes it out, so that a link is followed once.
    if (link.screen == Screens::WeeklyChallenges) deeplinkData = link;
}

// ---- Showing and hiding

void WeeklyChallengePopup::Show(Vec2 origin)
{
    PopupBase::Show(origin);
    if (IsShowing() && !std::exchange(isRunning, true)) ShowWC();
}

void WeeklyChallengePopup::ShowWC()
{
    StartSceneBg::SetBright(false);
    Controller().OnShow(std::exchange(deeplinkData, std::nullopt));
    GameManager::GetAnalyticsManager().SendScreenView("weeklyChallengePopup");
}

void WeeklyChallengePopup::Hide()
{
    // Show sets the flag just before ShowWC makes the controller, so the pointer can be used here.
    // The base hides in either case.
    if (std::exchange(isRunning, false)) {
        StartSceneBg::SetBright(true);
        controller->OnHide();
    }
    PopupBase::Hide();
}

void WeeklyChallengePopup::Skip() { isRunning ? controller->OnClickToClosePopup() : Hide(); }

Control* WeeklyChallengePopup::GetStandardDefault()
{
    // Reloading comes first, then the container's own choice, then its first button. With no
    // buttons and no choice the result is null.
    if (wcLoadStatusView->reloadButton->IsOn()) return wcLoadStatusView->reloadButton->button();
    const auto& buttons = bottomButtonContainer->Buttons();
    Control* const main = bottomButtonContainer->StartSelection();
    return main || buttons.empty() ? main : buttons.front()->button();
}

void WeeklyChallengePopup::OnEnabled()
{
    heardSize = SystemEvents::OnScreenSizeChanged.Add(*this, [this](Vec2 size) { OnScreenSizeChanged(size); });
    // The size may have changed while nobody listened, so it is set once now. The argument is not
    // used.
    OnScreenSizeChanged({});
}

void WeeklyChallengePopup::OnDisabled()
{
    PopupBase::OnDisabled();
    heardSize.End();
}

void WeeklyChallengePopup::OnScreenSizeChanged(Vec2)
{
    // WIDTH and MARGIN are in canvas units, FREE_PIXELS in screen pixels, hence taken off before
    // scaling. A safe area of 1000 by 2000 pixels at 0.5 units each gives min(560, 500 - 16) = 484
    // by (2000 - 100) * 0.5 = 950.
    constexpr float WIDTH = 560, MARGIN = 8, FREE_PIXELS = 100;
    const Rect safe = ScreenManager::GetSafeArea();
    const float units = UICanvasScalerHelper::GetInvertedUIScale();
    rectTransform().SetSize({std::min(WIDTH, safe.width * units - 2 * MARGIN), (safe.height - FREE_PIXELS) * units});
}

bool WeeklyChallengePopup::Validate(ValidationTracker& tracker)
{
    wcMainView->Validate(tracker);
    wcHighscoreView->Validate(tracker);
    return wcLoadStatusView->Validate(tracker);
}
