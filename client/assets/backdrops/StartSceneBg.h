#pragma once

#include "stage/core/Template.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Picture.h"

/// The bay before which the menus stand: land along the lower edge of the window, the sky from the water up, and stars in it.
class StartSceneBg : public Kind<StartSceneBg> {
public:
    Ref<Camera> cam;
    Ref<Picture> nature, gradientBgSprite;
    Ref<Object> starContainer;
    float starDensity = 0;     // stars in a square unit
    float starFieldHeight = 0; // around the container
    float starScale = 1;       // of the largest
    float natureMinScale = 0.65f;
    Vec2 positionOffset;
    float bgScaleMultiplier = 1;
    float natureWaterRatio = 0.8f; // how much of the picture lies below the sky
    const Template* starPrefab = nullptr;
    FIELDS_OF(StartSceneBg, cam, nature, gradientBgSprite, starContainer, starDensity, starFieldHeight, starScale, natureMinScale,
              positionOffset, bgScaleMultiplier, natureWaterRatio, starPrefab)

    /// Bright behind the first screens, dimmed behind lists; the change takes half a second. It holds for later scenes, too.
    static void SetBright(bool bright);
    static bool Bright() { return isBright; }

    void OnStarted() override;
    void Update() override;

private:
    void LayOut();
    void PlaceStars();
    void Dim();

    Rect cameraBounds;
    float lastStarFieldHeight = 0, lastStarDensity = 0;
    static inline double brightnessAnimationStart = 0;
    static inline bool isBright = false;
};
