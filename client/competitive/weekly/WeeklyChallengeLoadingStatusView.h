/*
 * Shows a status text and, where wanted, a reload button; SetStatusText only notes whether the
 * button is wanted, and the next layout run applies it.
 */
#pragma once

#include "client/ui/buttons/UIButtonBase.h"
#include "client/ui/kit/UIViewBase.h"
#include "client/ui/kit/Validation.h"
#include "stage/canvas/text/Label.h"

/// Stands in the place of a week that has not come, or cannot be shown.
class WeeklyChallengeLoadingStatusView final : public Kind<WeeklyChallengeLoadingStatusView, UIViewBase>, public IValidatable {
public:
    Ref<Label> statusText;
    Ref<UIButtonBase> reloadButton;
    FIELDS_OF(WeeklyChallengeLoadingStatusView, statusText, reloadButton)

    Signal& OnReloadButtonClickSignal() { return reloadButton->OnClickedSignal; }
    void SetStatusText(std::string text, bool showsButton)
    {
        statusText->SetText(std::move(text));
        buttonVisible = showsButton;
        enqueueReLayout = true;
    }
    void SetShow(bool show)
    {
        object.SetActive(show);
        // Laid out at once, so that a choice made while the view was hidden already holds when it
        // appears.
        if (show) RunLayout();
    }
    bool IsShowing() const { return object.IsActive(); }

    bool Validate(ValidationTracker& tracker) override { return ::Validate::AllPublicVariablesNotNull(*this, tracker); }

protected:
    void InitInternal() override {}
    void RunLayoutInternal() override { reloadButton->SetActive(buttonVisible); } // its column does the rest

private:
    // Until SetStatusText is called the button counts as wanted.
    bool buttonVisible = true;
};
