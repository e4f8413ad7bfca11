#include "client/hud/notifications/TopAlert.h"

#include "client/hud/resources/TurnTimerContainer.h"

void TopAlert::Show(std::string text, bool withTimer)
{
    tween.Finish();
    message = std::move(text);
    showTimer = withTimer;
    UpdateMessageField();
    object.SetActive(true);
    background->object.SetScale(1);
    messageField->SetAlpha(1);
    if (pulseBackground && !pulseTween.IsRunning())
        pulseTween = FadeTo(*background, 0.4f, 0.8f, Easing::InOutQuad).Loop(Repeat::BackAndForth);
}

void TopAlert::SetTimeLeft(TimeSpan time)
{
    timeLeft = time;
    UpdateMessageField();
}

void TopAlert::UpdateMessageField()
{
    messageField->SetText(showTimer ? Format("{0} ({1})", message, TurnTimerContainer::FormatTimeSpanToString(timeLeft))
                                    : message);
}

void TopAlert::Hide(bool instant, std::function<void()> callback)
{
    messageField->SetAlpha(0);
    onHiddenCallback = std::move(callback);
    if (instant || !object.IsActiveInTree()) {
        tween.Stop();
        OnHideComplete();
    } else if (!tween.IsRunning())
        tween = ScaleTo(background->object, Vec2{1, 0}, 0.1f).Then([this] { OnHideComplete(); });
}

void TopAlert::OnHideComplete()
{
    pulseTween.Stop();
    background->SetAlpha(startAlpha);
    object.SetActive(false);
    if (const auto callback = std::exchange(onHiddenCallback, nullptr)) callback();
}
