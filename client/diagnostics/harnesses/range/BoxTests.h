#pragma once

#include "client/ui/screens/UIBasicComponent.h"
#include "stage/canvas/text/Label.h"

/// Measures what the images below a box show, and fits that into a square.
class SpriteMeshTest final : public Kind<SpriteMeshTest> {
public:
    Ref<Box> target, resultImg; // the second one is laid around it
    float targetSize = 100;
    bool centerImage = true; // else it stays as it is
    bool refresh = false;    // in every frame
    FIELDS_OF(SpriteMeshTest, target, resultImg, targetSize, centerImage, refresh)

    void UpdateSize();

    void OnCreated() override;
    void OnStarted() override { UpdateSize(); }
    void Update() override;

private:
    void DrawGizmos();
};

/// Lays a box around its own and those of its children.
class ChildRectTest final : public Kind<ChildRectTest> {
public:
    bool recalculate = false;
    Ref<Box> testObject;
    FIELDS_OF(ChildRectTest, recalculate, testObject)

    Rect ActualRect() const;

    void OnCreated() override;
    void OnStarted() override { Show(); }
    void Update() override;

private:
    void Show();

    Rect currRect;
};

/// Tells whether a box stands out of its own at the top or at the bottom.
class UIPositionTester final : public Kind<UIPositionTester, UIBasicComponent> {
public:
    Ref<Box> target;
    Ref<Label> label;
    float scaleFactor = -1; // of the canvas, if it is not more than 0
    FIELDS_OF(UIPositionTester, target, label, scaleFactor)

    std::string info = "info";
    void Calculate();

    void OnCreated() override;
    void OnStarted() override { Calculate(); }
};
