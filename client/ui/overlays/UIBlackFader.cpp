/*
 * Drives one curtain through a single fadeTween: whichever fade starts last stops the one before
 * and carries on from the alpha it had reached. FadeIn goes through Prepare and Block to OnDown,
 * and FadeOut ends in OnLifted, which hides the canvas and gives the input back. FadeInOut does
 * both by itself but never blocks. Its middle callback is kept outside the tween, so that a fade
 * which overtakes it can still run it.
 */
#include "client/ui/overlays/UIBlackFader.h"

#include "base/Log.h"
#include "client/core/events/SystemEvents.h"
#include "client/input/InputManager.h"
#include "client/input/gamepad/InputManager.h"
#include "client/ui/buttons/UITextButton.h"
#include "client/ui/overlays/ScreenManager.h"
#include "client/ui/screens/UICanvasScalerHelper.h"
#include "client/ui/screens/UINavigationManager.h"
#include "client/ui/text/TextLocalizer.h"
#include "stage/canvas/Group.h"
#include "stage/core/Template.h"
#include "stage/input/Input.h"

UIBlackFader& UIBlackFader::Get()
{
    if (!instance) {
        instance = Template::Get("kit/overlays/Curtain").Make().Get<UIBlackFader>();
        instance->backButton->OnClicked.Add(*instance, &UIBlackFader::OnBackButtonClicked);
    }
    return *instance;
}

void UIBlackFader::Update()
{
    Canvas& canvas = *object.Get<Canvas>();
    if (canvas.scale != UICanvasScalerHelper::GetUIScale()) canvas.SetScale(UICanvasScalerHelper::GetUIScale());
    // Nobody else hears of Cancel while it blocks the keys.
    const KorvuGamepad::InputManager* const pad = InputManager::GamepadInputManager();
    const bool isCancelled = Input::WentUp("Cancel") || (pad && pad->IsReleasedThisFrame(KorvuGamepad::LogicalButton::Cancel));
    // A click switches the button off, so a second Cancel does nothing until OnDown enables it
    // again.
    if (isCancelled && !Input::isLost && backButton->object.IsActive() && backButton->ButtonEnabled())
        backButton->OnButtonClicked();
}

// ---- Down and up

void UIBlackFader::FadeIn(float time, Callback complete, std::string textKey, Callback backButtonCallback,
                          std::optional<Color> color)
{
    UIBlackFader& curtain = Get();
    curtain.Prepare(color);
    curtain.Block(true);
    curtain.backButtonCallback = std::move(backButtonCallback);
    const bool hasText = !textKey.empty();
    if (hasText) curtain.text->SetKey(std::move(textKey));
    const auto finish = [&curtain, hasText, complete = std::move(complete)] {
        curtain.OnDown(hasText);
        if (complete) complete();
    };
    // Without a time everything happens before FadeIn returns, complete included.
    if (time <= 0) return finish();
    curtain.fadeTween = FadeTo(*curtain.canvasGroup, 1, time, Ease::OutQuad).Then(finish);
}

void UIBlackFader::FadeOut(float time, Callback complete, std::optional<Color> color)
{
    if (!IsShowing()) return Log::Error("Trying to fade out loader when it's not showing");
    UIBlackFader& curtain = *instance;
    // The colour of the fall is not remembered: a curtain that fell in another one turns to Night
    // here unless the same colour is passed again.
    curtain.background->SetTint(color.value_or(Color::Named("Night")));
    SystemEvents::OnSafeAreaChanged.Raise(ScreenManager::GetSafeArea()); // for what was built behind it
    curtain.fadeTween.Stop();
    curtain.fadeTween = FadeTo(*curtain.canvasGroup, 0, time, Ease::OutQuad).Then([&curtain, complete = std::move(complete)] {
        curtain.OnLifted();
        if (complete) complete();
    });
    // Comes last, so that a fade started by the middle itself stops this one and not the other way
    // round.
    curtain.RunMiddle();
}

void UIBlackFader::FadeInOut(float time, Callback middle, std::optional<Color> color)
{
    if (IsShowing()) throw DerevuvoException("Loader is already showing");
    UIBlackFader& curtain = Get();
    curtain.Prepare(color);
    Log::Verbose("UIBlackFader :: FadeInOut :: instance: {0}", curtain.object.name);
    curtain.middleCallback = std::move(middle);
    // Each way takes half: a time of 1 is 0.5 seconds down and 0.5 up, with the middle run as the
    // rise begins.
    curtain.fadeTween = FadeTo(*curtain.canvasGroup, 1, time / 2, Ease::OutQuad).Then([&curtain, time] {
        curtain.fadeTween = FadeTo(*curtain.canvasGroup, 0, time / 2, Ease::OutQuad).Then([&curtain] { curtain.OnLifted(); });
        curtain.RunMiddle();
    });
}

void UIBlackFader::Prepare(std::optional<Color> color)
{
    Log::Verbose("Showing loader");
    isShowing = true;
    fadeTween.Stop();
    background->SetTint(color.value_or(Color::Named("Night")));
    object.SetActive(true);
    text->object.SetActive(false);
    backButton->SetActive(false);
    // Gives the canvas its scale at once instead of at the next Update. The back button is hidden
    // by now, so a Cancel in this frame presses nothing.
    Update();
}

void UIBlackFader::OnDown(bool hasText)
{
    // A FadeIn without a time has run no tween, so the alpha is set here.
    canvasGroup->SetAlpha(1);
    text->object.SetActive(hasText);
    backButton->SetActive(static_cast<bool>(backButtonCallback));
    backButton->SetButtonEnabled(true);
    if (backButtonCallback) UINavigationManager::Select(backButton->button());
    RunMiddle();
}

void UIBlackFader::OnLifted()
{
    // Runs before the callback of FadeOut, which therefore finds the curtain gone and the input
    // free, and may let it fall again.
    object.SetActive(false);
    isShowing = false;
    backButtonCallback = nullptr;
    Block(false);
    Log::Verbose("Hiding loader");
}

void UIBlackFader::RunMiddle()
{
    // Emptied before the call, so that it runs once even if the middle starts another fade.
    if (const Callback middle = std::exchange(middleCallback, nullptr)) middle();
}

// ---- Input

void UIBlackFader::Block(bool block)
{
    // Keeps disabling and enabling in pairs: two FadeIns in a row disable the input once, and one
    // lift undoes that. After a FadeInOut there is nothing to undo.
    if (std::exchange(isBlocking, block) == block) return;
    block ? InputManager::DisableInputDuringLoadingScreen() : InputManager::EnableInputDuringLoadingScreen();
}

void UIBlackFader::UpdateCanvasInteraction()
{
    if (instance) instance->canvasGroup->SetInteractive(InputManager::IsEnabled(InputType::Loading));
}

void UIBlackFader::OnBackButtonClicked(int, const Pointer*)
{
    backButton->SetButtonEnabled(false);
    // Taken out before it runs, so that a callback which calls FadeIn with a new one does not lose
    // it.
    if (const Callback back = std::exchange(backButtonCallback, nullptr)) back();
}

Control* UIBlackFader::DefaultSelectable() { return backButton->object.IsActive() ? backButton->button() : nullptr; }

Control* UIBlackFader::GetDefaultSelectableOrFallback()
{
    return UINavigationManager::IsValidSelectable(DefaultSelectable()) ? DefaultSelectable() : nullptr;
}
