#pragma once

#include "stage/canvas/Canvas.h"
#include "stage/canvas/Graphic.h"
#include "stage/canvas/layout/Layout.h"
#include "stage/draw/Graphics.h"
#include "stage/draw/Target.h"
#include "stage/draw/Window.h"
#include "tests/support/OffscreenWindow.h"
#include "tests/support/StageTest.h"

/// A canvas of 400 x 300 pixels, drawn by software.
class CanvasTest : public StageTest {
protected:
    CanvasTest()
    {
        OpenOffscreenWindow(400, 300);
        Window::Resize(400, 300);
        Stage::drawsFrames = false; // nobody sees those that no test looks at
        canvas = &Object::Make("Canvas").Add<Canvas>();
    }
    ~CanvasTest() override { Stage::drawsFrames = true; }

    /// With its lower left corner at a place of the screen, as long as the canvas is not scaled.
    Object& AddBox(const Rect& frame, Object* parent = nullptr, std::string name = "Box")
    {
        Object& object = Object::Make(std::move(name), parent ? parent : &canvas->object);
        Box& box = object.Add<Box>();
        box.SetAnchors({0, 0}, {0, 0});
        box.SetPivot({0, 0});
        box.SetEdges(frame.LowerLeft(), frame.UpperRight());
        return object;
    }
    Pixels Look()
    {
        const auto target = Target::Make(Window::Width(), Window::Height(), false);
        target->Begin(CLEAR);
        Stage::Draw();
        return target->End()->Read();
    }
    /// The colour of a pixel of the screen, counted from its lower left corner.
    uint32_t ColorAt(int x, int y) { return Look().At(x, Window::Height() - 1 - y); }

    Canvas* canvas;
};
