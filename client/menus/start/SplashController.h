#pragma once

#include "client/assets/backdrops/MultiResolutionVideoHolder.h"
#include "stage/clips/ClipPlayer.h"
#include "stage/draw/Camera.h"

/// Plays the makers' film before anything else is there. Who has seen it once may tap it away; whatever goes wrong, it ends.
class SplashController final : public Kind<SplashController> {
public:
    enum class State { None, PlayingPlatformSplash, PlayingOstrevelSplash, FadingOut, Finished };

    Ref<ClipPlayer> videoPlayer;
    std::string clip = "OstrevelSplash";
    MultiResolutionVideoHolder appleArcadeSplashVideoHolder; // a store's own film, which comes first in its edition
    FIELDS_OF(SplashController, videoPlayer, clip, appleArcadeSplashVideoHolder)

    State state = State::None;

    /// The callback runs exactly once.
    void Play(Camera& targetCamera, std::function<void()> onComplete);
    void Play(Camera& targetCamera, std::function<void()> onComplete, bool isStoreEdition);

    void OnEnabled() override;
    void Update() override;
    void OnDisabled() override { heardEnd = {}; }

private:
    void PlayPlatformSplash();
    void PlayOstrevelSplash();
    Task<> LoadAndPlay(std::string name);
    void Finish();

    std::function<void()> onComplete;
    Ref<Camera> splashCamera;
    bool hasSeenSplash = false;
    double lastPlayTime = 0;
    Subscription heardEnd;
};
