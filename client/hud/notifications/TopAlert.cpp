/*
 * Shows one line of text on a background, with the time left for the turn behind it if wanted.
 * Show undoes whatever Hide did to scale and alpha, and Update rewrites the text only when the
 * time changes. Hide ends in OnHideComplete, at once or after shrinking.
 */
#include "client/hud/notifications/TopAlert.h"

#include "client/core/GameManager.h"
#include "client/hud/resources/TurnTimerContainer.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/session/ClientBase.h"

void TopAlert::Show(std::string text, bool withTimer)
{
    tween.Finish();
    message = std::move(text);
    showTimer = withTimer;
    // Fetches the time first, so that the text set next does not start with an old one.
    Update();
    UpdateMessageField();
    object.SetActive(true);
    background->object.SetScale(1);
    messageField->SetAlpha(1);
    if (pulseBackground && !pulseTween.IsRunning())
        pulseTween = FadeTo(*background, 0.4f, 0.8f, Easing::InOutQuad).Loop(Repeat::BackAndForth);
}

void TopAlert::Update()
{
    const ClientBase* const session = showTimer ? GameManager::OnlineClient() : nullptr;
    if (!session) return;
    const auto time = GameManager::GetRemoteGameDataManager().GetGameTimeLeftForCurrentPlayer(session->CurrentGameId());
    // No known time counts as zero.
    if (time.value_or(TimeSpan()) != timeLeft) SetTimeLeft(time.value_or(TimeSpan()));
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
        // During a shrink, a further call only replaces the callback.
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
    // Emptied before the call, so it runs once and may itself show or hide the line again.
    if (const auto callback = std::exchange(onHiddenCallback, nullptr)) callback();
}
