/*
 * Runs one or two films in a row as a small state machine. Play keeps the callback and the camera
 * and starts the first film, and the player's end event leads on to the second or to Finish.
 * Meanwhile Update looks each frame for a film that does not run and for a tap. Success, skipping
 * and failure all end in Finish, which lets only its first caller through.
 */
#include "client/menus/start/SplashController.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "client/assets/audio/AudioManager.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "stage/draw/Window.h"
#include "stage/input/Input.h"
#include "stage/system/Preferences.h"

static constexpr const char* SPLASH_SEEN = "quennoria_has_seen_splash";

void SplashController::OnEnabled()
{
    heardEnd = videoPlayer->OnEnd.Add(*this, [this] { state == State::PlayingPlatformSplash ? PlayOstrevelSplash() : Finish(); });
    hasSeenSplash = Preferences::GetInt(SPLASH_SEEN, 0) == 1;
    videoPlayer->muted = !AudioManager::ShouldPlayTribeMusic();
    videoPlayer->volume = SettingsUtils::Volume.Get();
}

void SplashController::Play(Camera& targetCamera, std::function<void()> complete)
{
    Play(targetCamera, std::move(complete), SystemManager::IsAppleArcade());
}

void SplashController::Play(Camera& targetCamera, std::function<void()> complete, bool isStoreEdition)
{
    onComplete = std::move(complete);
    splashCamera = targetCamera;
    isStoreEdition ? PlayPlatformSplash() : PlayOstrevelSplash();
}

void SplashController::PlayPlatformSplash()
{
    state = State::PlayingPlatformSplash;
    const int width = static_cast<int>(Window::Size().x), height = static_cast<int>(Window::Size().y);
    if (const std::string* const best = appleArcadeSplashVideoHolder.GetBestMatch(width, height)) {
        LoadAndPlay(*best);
        return;
    }
    Log::Error("Failed to find a suitable apple arcade splash video to play for screen size {0} {1}", width, height);
    Finish();
}

void SplashController::PlayOstrevelSplash()
{
    state = State::PlayingOstrevelSplash;
    LoadAndPlay(clip);
}

Task<> SplashController::LoadAndPlay(std::string name)
{
    // Set anew for each film and before its load, so loading counts towards the patience in
    // Update: a film that is not playing after 1.2 seconds is given up.
    lastPlayTime = Clock::Seconds();
    const bool isThere = co_await videoPlayer->Load(name);
    // Playing now would start a film after Finish has already stopped the player and run the
    // callback.
    if (state == State::Finished) co_return; // it was skipped meanwhile
    if (isThere) {
        videoPlayer->Play(*splashCamera);
        co_return;
    }
    Log::Error("Failed to load video using addressables");
    Finish();
}

void SplashController::Update()
{
    constexpr double PATIENCE = 1; // seconds
    if (state != State::PlayingPlatformSplash && state != State::PlayingOstrevelSplash) return;
    if (Clock::Seconds() - lastPlayTime > PATIENCE && !videoPlayer->IsPlaying()) {
        Log::Error("Failed to play splash, skipping");
        Finish();
    } else if (hasSeenSplash && (!Input::Touches().empty() || Input::IsHeld(MouseButton::Left)))
        Finish();
}

void SplashController::Finish()
{
    // The state changes before anything else happens, so a call that comes back here from Stop or
    // from the callback returns at once.
    if (std::exchange(state, State::Finished) == State::Finished) return;
    videoPlayer->Stop();
    Preferences::SetInt(SPLASH_SEEN, 1);
    Preferences::Save();
    if (const std::function<void()> complete = std::exchange(onComplete, nullptr)) complete();
}
