#pragma once

#include "client/ui/screens/UIBasicComponent.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/text/Label.h"
#include "stage/motion/Sequence.h"

/// The ribbon that is held up for a moment when a turn begins, and a smaller line under it.
class CenterNotification final : public Kind<CenterNotification, UIBasicComponent> {
public:
    float showTime = 2;
    Ref<Group> canvasGroup;
    Ref<Graphic> ribbon;
    Ref<Label> header, message;
    FIELDS_OF(CenterNotification, showTime, canvasGroup, ribbon, header, message)

    std::function<void()> hideCallback;

    bool Showing() const { return object.IsActive(); }
    void SetHeader(std::string text) { header->SetText(std::move(text)); }
    void SetMessage(std::string text)
    {
        message->object.Parent()->SetActive(!text.empty()); // its slip
        message->SetText(std::move(text));
    }

    /// A delay of 0 is the showTime.
    void Show(float hideDelay)
    {
        fading.Stop();
        object.SetActive(true);
        canvasGroup->SetAlpha(0);
        fading = Sequence(*this)
                     .Append(FadeTo(*canvasGroup, 1, 0.1f))
                     .Insert(hideDelay > 0 ? hideDelay : showTime, FadeTo(*canvasGroup, 0, 0.6f))
                     .Then([this] { Hide(); });
    }

    void Hide()
    {
        if (!Showing()) return;
        fading.Stop();
        object.SetActive(false);
        if (hideCallback) hideCallback();
    }

private:
    Tween fading;
};
