/*
 * Converts between the world, the view from 0 to 1 and pixels, and picks the main camera, in a
 * window that cannot draw. Each step works on the camera and window that the step before has left.
 */
#include "stage/draw/Camera.h"
#include "stage/core/Stage.h"
#include "stage/draw/Window.h"

/// Everything but the drawing works without a window.
TEST(CameraTest, PlacesInTheWorldAndOnTheScreenBelongTogether)
{
    Window::Open(Window::Kind::Blind, 800, 400, "");
    EXPECT_EQ(Camera::Main(), nullptr);
    Camera& camera = Object::Make("Camera").Add<Camera>();
    camera.object.SetPosition({10, 20});
    camera.size = 2;
    // The size is half the height: 4 high and, in a window twice as wide as high, 8 wide.
    EXPECT_EQ(camera.Seen(), (Rect{6, 18, 8, 4}));
    EXPECT_EQ(camera.ToView({10, 20}), (Vec2{0.5f, 0.5f}));
    EXPECT_EQ(camera.ToScreen({6, 18}), (Vec2{0, 0}));
    EXPECT_EQ(camera.ToScreen({14, 22}), (Vec2{800, 400}));
    EXPECT_EQ(camera.ToWorld({400, 300}), (Vec2{10, 21}));
    EXPECT_EQ(camera.FromView({1, 0}), (Vec2{14, 18}));

    // A window of no size counts as 1 by 1, so nothing is divided by zero.
    Window::Resize(0, 0);
    EXPECT_EQ(Window::Size(), (Vec2{1, 1}));
    EXPECT_EQ(camera.ToWorld({0.5f, 0.5f}), (Vec2{10, 20}));
    camera.size = 0;
    EXPECT_TRUE(std::isfinite(camera.ToView({3, 3}).x));

    Camera& second = Object::Make("First").Add<Camera>();
    // The older camera stays the main one until it is disabled.
    EXPECT_EQ(Camera::Main(), &camera);
    camera.SetEnabled(false);
    EXPECT_EQ(Camera::Main(), &second);
    EXPECT_EQ(second.Snapshot({0, 0, 1, 1}, 10, 10), nullptr);
    Stage::Clear();
    EXPECT_EQ(Camera::Main(), nullptr);

    Window::Resize(800, 400);
    EXPECT_EQ(Window::SafeArea(), (Rect{0, 0, 800, 400}));
    Window::SetSafeArea(Options::Parse({"--safe", "44,0,40,34"}).unsafe);
    // 800 - 44 - 40 = 716 and 400 - 0 - 34 = 366.
    EXPECT_EQ(Window::SafeArea(), (Rect{44, 0, 716, 366}));
    EXPECT_THROW(Options::Parse({"--safe", "44,0"}), std::invalid_argument);
}
