#pragma once

#include "base/DateTime.h"
#include "client/ui/screens/UIBasicComponent.h"
#include "stage/canvas/text/Label.h"
#include "stage/motion/Tween.h"

/// One line on a slip near the upper edge. It comes at once, and may fold away.
class TopAlert final : public Kind<TopAlert, UIBasicComponent> {
public:
    Ref<Label> messageField;
    Ref<Graphic> background;
    bool pulseBackground = false;
    float startAlpha = 1;
    FIELDS_OF(TopAlert, messageField, background, pulseBackground, startAlpha)

    bool Showing() const { return object.IsActive(); }
    const std::string& Message() const { return messageField->text; }

    /// With the timer, the time that the current player has left stands behind the message.
    void Show(std::string message, bool showTimer);
    void Hide(bool instant, std::function<void()> callback);
    bool ShowTimer() const { return showTimer; }
    void SetTimeLeft(TimeSpan time);
    void SetBackgroundColor(Color color) { background->SetTint(color.WithAlpha(startAlpha)); }

    void Update() override;

private:
    void UpdateMessageField();
    void OnHideComplete();

    std::string message;
    bool showTimer = false;
    TimeSpan timeLeft;
    Tween tween, pulseTween;
    std::function<void()> onHiddenCallback;
};
