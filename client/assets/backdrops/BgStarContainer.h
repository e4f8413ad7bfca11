#pragma once

#include "base/Event.h"
#include "stage/core/Template.h"
#include "stage/draw/Camera.h"

/// A simpler night than BgStarContainerParalax: one sheet of star objects behind the middle of the map, which follows the camera a
/// little and keeps its size on the screen. The stars are strewn when a map has been loaded.
class BgStarContainer : public Kind<BgStarContainer> {
public:
    Ref<Camera> cam;
    int starCount = 100;
    float margin = 10;           // by so much the sheet is larger than the view
    float moveMultiplier = 0.1f; // the share of the camera's way that it follows
    const Template* starPrefab = nullptr;
    bool movementEnabled = true;
    FIELDS_OF(BgStarContainer, cam, starCount, margin, moveMultiplier, starPrefab, movementEnabled)

    // That of the scene, if it has one.
    static void Show();
    static void Hide();

    void OnCreated() override;
    void LateUpdate() override;

private:
    void Generate();

    Vec2 worldCenter;
    float originalCameraSize = 1;
    std::vector<Ref<Object>> stars;
    Subscription mapLoaded, screenChanged;
    static inline Ref<BgStarContainer> instance;
};
