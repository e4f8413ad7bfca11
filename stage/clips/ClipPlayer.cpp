/*
 * Load finds a clip's template and its sound, Play makes a fresh object tree from them, and Update
 * follows the time and ends it. The tree in shown tells whether something plays: while it is null,
 * Update does nothing.
 */
#include "stage/clips/ClipPlayer.h"

#include "base/Attempt.h"
#include "stage/canvas/Canvas.h"
#include "stage/clips/Film.h"
#include "stage/core/Frame.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Window.h"
#include "stage/sound/Sound.h"
#include "stage/sound/Voice.h"

Task<bool> ClipPlayer::Load(std::string name)
{
    const Template* found = nullptr;
    Attempt([&] { found = &Template::Get("clips/" + name); });
    const Film* const film = found ? found->Original().Get<Film>() : nullptr;
    if (!film) co_return false;
    const Sound* const heard = film->sound.empty() ? nullptr : co_await Sound::Load(film->sound);
    // Set after the wait, so a Load that fails leaves the clip loaded before in place.
    clip = found;
    sound = heard;
    co_return true;
}

void ClipPlayer::Play(Camera& over)
{
    Stop();
    if (!clip || !IsOn()) return;
    camera = over;
    shown = clip->Make();
    start = Frame::Time();
    Voice& voice = shown->Add<Voice>();
    voice.sound = sound;
    voice.volume = muted ? 0 : volume;
    voice.Play();
    Update();
}

void ClipPlayer::Stop()
{
    if (const Ref<Object> old = std::exchange(shown, nullptr)) old->Destroy();
}

void ClipPlayer::Update()
{
    if (!shown) return;
    if (!camera || !camera->IsOn()) return Stop();
    const Film& film = *shown->Get<Film>();
    const float left = film.length - static_cast<float>(Frame::Time() - start);
    if (left <= Frame::SAME) {
        // Stopped before the event, so that a listener can call Play at once without its new clip
        // being taken away.
        Stop();
        return OnEnd.Raise();
    }
    shown->Get<Voice>()->volume = muted ? 0 : volume;
    if (Canvas* const canvas = shown->Get<Canvas>()) canvas->SetScale(std::min(Window::Size().x, Window::Size().y) / 720);
}
