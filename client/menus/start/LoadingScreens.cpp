/*
 * Two covers wait for an event and then give way: the menu's for the end of startup, a level's for
 * its map. The first has the black fader cover the picture at once, swaps itself for the start
 * screen and lets the fader clear. The second stays for a minimum time and then fades its own
 * group; while that tween runs, Hide does nothing, and FadeComplete goes past it to the base.
 */
#include "client/menus/start/LoadingScreens.h"

#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/core/StartupManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/events/UIEvents.h"
#include "client/core/settings/SystemManager.h"
#include "client/ui/kit/ColorConstants.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/screens/UIManager.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/Image.h"
#include "stage/core/Frame.h"

static constexpr float UNCOVERING_SECONDS = 1;

// ---- Of the menu

Color StartMenuLoadingScreen::GetColor()
{
    return isFirstTime && !SystemManager::ShouldShowSplash() ? ColorConstants::pink : Color::Named("Night");
}

void StartMenuLoadingScreen::Show(bool instant)
{
    UIScreenBase::Show(instant);
    bg->SetTint(GetColor());
    if (StartupManager::IsReady())
        OnStartupDone();
    else
        GameEvents::OnStartupDone.Add(*this, &StartMenuLoadingScreen::OnStartupDone);
}

void StartMenuLoadingScreen::OnStartupDone()
{
    GameEvents::OnStartupDone.Remove(*this, &StartMenuLoadingScreen::OnStartupDone);
    if (!UIBlackFader::IsShowing()) {
        UIBlackFader::FadeIn(0);
        UIBlackFader::FadeOut(UNCOVERING_SECONDS, {}, GetColor());
    }
    // Cleared only after the fade has taken its colour: GetColor reads this flag and could
    // otherwise answer Night where the screen was pink.
    isFirstTime = false;
    if (UIManager::Instance->CurrentScreen() != screenType) return; // a link has led elsewhere
    UIManager::Instance->PopCurrentScreen();
    UIManager::Instance->ShowScreen(Screens::StartScreen);
}

// ---- Of a level

void LoadingScreen::ShowScreen(Screens screen, bool instant)
{
    UIScreenBase::ShowScreen(screen, instant);
    if (screen != screenType) interupted = true;
}

void LoadingScreen::Show(bool instant)
{
    if (!GameManager::Instance()) return; // a level by itself, as in the gallery, waits for nobody
    UIScreenBase::Show(instant);
    showTime = Frame::Time();
    // Removed first, so that showing it twice still leaves one handler.
    GameEvents::OnMapLoaded.Remove(*this, &LoadingScreen::OnMapLoaded);
    GameEvents::OnMapLoaded.Add(*this, &LoadingScreen::OnMapLoaded);
}

void LoadingScreen::Hide(bool instant)
{
    if (!tween.IsRunning()) UIScreenBase::Hide(instant);
}

void LoadingScreen::OnMapLoaded()
{
    // A map that stands after 0.5 of the 2 seconds leaves a delay of 1.5; after 3 seconds the
    // difference is negative and becomes 0.
    const float delay = std::max(minShowTime - static_cast<float>(Frame::Time() - showTime), 0.0f);
    Log::Verbose("LoadingScreen :: delay: {0}", delay);
    if (tween.IsRunning()) return;
    UIManager::Instance->RemoveScreenFromStack(screenType); // nothing leads back to it
    tween = FadeTo(*cnvsGrp, 0, UNCOVERING_SECONDS).After(delay).Then([this] { FadeComplete(); });
}

void LoadingScreen::FadeComplete()
{
    if (std::exchange(interupted, false)) showState = ShowStates::None;
    UIScreenBase::Hide(false);
    UIEvents::OnLoadingScreenHidden.Raise();
}
