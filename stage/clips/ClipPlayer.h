#pragma once

#include "base/Event.h"
#include "base/Task.h"
#include "stage/core/Template.h"

class Camera;
class Film;
class Sound;

/// Plays short films over all that a camera sees. A clip is no video but a template, assets/templates/clips/NAME.stage, whose
/// objects move by themselves (Film.h): it is sharp at every size.
///
///     const bool isThere = co_await player.Load("OstrevelSplash");
///     if (isThere) player.Play(camera);
class ClipPlayer : public Kind<ClipPlayer> {
public:
    float volume = 1;
    bool muted = false;
    FIELDS_OF(ClipPlayer, volume, muted)

    /// False when there is no such clip, which the Journal tells.
    Task<bool> Load(std::string name);
    /// From the start; nothing, as long as none is loaded.
    void Play(Camera& camera);
    void Stop();
    /// From Play to the end. A clip whose camera is switched off does not go on.
    bool IsPlaying() const { return static_cast<bool>(shown); }
    /// Once for each Play that was not stopped.
    Event<> OnEnd;

    void Update() override;
    void OnDisabled() override { Stop(); }

private:
    const Template* clip = nullptr;
    const Sound* sound = nullptr;
    Ref<Camera> camera;
    Ref<Object> shown;
    double start = 0;
};
