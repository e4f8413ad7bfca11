/*
 * Puts an interface with one empty screen into a window of 2048 by 1152 pixels and steers it with
 * a mouse that has no hardware behind it. Point sets this mouse and lets one frame pass; Click and
 * Drag are made of such points, so a press and its release fall into different frames. The
 * destructor takes the stage down and then searches the journal for exceptions.
 */
#pragma once

#include "client/core/app/Classes.h"
#include "client/core/settings/SystemManager.h"
#include "client/input/InputManager.h"
#include "client/ui/screens/UIManager.h"
#include "stage/canvas/controls/Pointing.h"
#include "stage/core/Template.h"
#include "stage/draw/Window.h"
#include "tests/support/ClientTest.h"

/// An interface at the scale 1.5, where pixels are not units, and a mouse. Nothing may throw meanwhile.
class KitTest : public ClientTest {
protected:
    struct Mouse : PointerSource {
        // Outside the window, so that nothing lies under the mouse until a test points somewhere.
        Vec2 position{-1, -1};
        bool isDown = false;
        Vec2 Position() override { return position; }
        bool IsDown(int button) override { return isDown && button == 0; }
    };

    KitTest()
    {
        KnowClient();
        Window::Resize(2048, 1152);
        Template::Define("Stand", "Stand: <interface/Interface>\n Canvas:\n  UIManager startScreen=Hud\n  Screens:\n"
                                  "   +Hud:\n    Box whole\n    UIScreenBase screenType=Hud\n")
            .Make();
        Pointing::Current()->SetSource(mouse);
        Run();
    }
    ~KitTest() override
    {
        // Cleared before the journal is read, so that what is thrown while objects go is found
        // too.
        Stage::Clear();
        Window::Resize(1280, 720);
        EXPECT_THAT(journal.entries, testing::Not(testing::Contains(testing::StartsWith("Exception"))));
    }

    static Object& Make(const std::string& name, Object* parent = nullptr)
    {
        return Template::Get("kit/" + name).Make(parent ? parent : &UIManager::Instance->GetCurrentScreen()->object);
    }
    static Vec2 MiddleOf(const Object& object) { return object.Get<Box>()->World().Center(); }

    void Point(Vec2 place, bool isDown = false)
    {
        mouse->position = place;
        mouse->isDown = isDown;
        Run(1.0 / 60);
    }
    void Click(const Object& object)
    {
        const Vec2 place = MiddleOf(object);
        // The first frame brings the mouse there unpressed. The place is taken once, so an object
        // that moves meanwhile is not followed.
        for (const bool isDown : {false, true, false}) Point(place, isDown);
    }
    /// In ten steps; then it rests, so that nothing runs on.
    void Drag(Vec2 from, Vec2 way, bool releases = true)
    {
        for (int step = 0; step <= 10; ++step) Point(from + way * (float(step) / 10), true);
        Run(0.2);
        if (releases) Point(from + way);
    }

    static bool IsInputFree()
    {
        return InputManager::IsEnabled(InputType::Map) && InputManager::IsEnabled(InputType::Camera) &&
               InputManager::IsEnabled(InputType::UI);
    }
    static bool IsAnythingHovered() { return SystemManager::currentCursorStyle == SystemManager::CursorStyles::Hover; }

    std::shared_ptr<Mouse> mouse = std::make_shared<Mouse>();
};
