/*
 * Drives the map camera with touches, the wheel and direct calls, and checks where it comes to
 * rest. The tests set the fixture's touches or wheel, run frames so that the camera takes them in,
 * and then compare positions. The camera is a shared instance, so a test that compares several
 * runs has to bring it back to one starting place first.
 */
#include "tests/client/mapview/MapTest.h"

/// A drag and what comes after it lead to the same place, however many frames a second has.
TEST_F(MapTest, TheCameraMovesTheSameAtEveryFrameRate)
{
    Show(std::vector<std::string>(12, "f f f f f f f f f f f f"));
    CameraController& camera = *CameraController::Instance();
    std::vector<Vec2> ends;
    for (const int rate : {30, 60, 144}) {
        camera.CenterOnPosition({0, 3}, 0, {}, true);
        Run(0.1, rate);
        // The drag takes half a second at any rate. At 60 frames, i runs from 0 to 30 and the
        // finger goes from (600, 300) to (300, 400); only the first frame reports Began.
        for (int i = 0; i <= rate / 2; ++i) {
            const float way = float(i) / float(rate / 2);
            touches = {{0, i ? Touch::Phase::Moved : Touch::Phase::Began, {600 - 300 * way, 300 + 100 * way}, {}}};
            Run(1.0 / rate, rate);
        }
        touches.clear();
        Run(5, rate);
        ends.push_back(camera.object.position);
    }
    EXPECT_GT(ends[0].x, 1);
    for (const Vec2 end : ends) EXPECT_LT((end - ends[0]).Length(), 0.1f) << end.x << ", " << end.y;
}

TEST_F(MapTest, TheCameraComesBackToTheMap)
{
    Show({"f f", "f f"});
    CameraController& camera = *CameraController::Instance();
    camera.SetPosition({50, -50});
    Run(2);
    // The camera was put too far right and too low, so it must return to the right edge in x and
    // to bounds.y in y.
    const Rect bounds = camera.GetWorldCameraBounds();
    EXPECT_NEAR(camera.object.position.x, bounds.x + bounds.width, 0.01f);
    EXPECT_NEAR(camera.object.position.y, bounds.y, 0.01f);
}

TEST_F(MapTest, AHeldMapStaysWithItsHolder)
{
    Show(std::vector<std::string>(6, "f f f f f f"));
    CameraController& camera = *CameraController::Instance();
    touches = {{0, Touch::Phase::Began, {100, 100}, {}}};
    Run();
    const Vec2 before = camera.object.position;
    int calls = 0;
    // While the finger is down, the request doesn't move the camera, yet its completion is still
    // called. Once the finger is gone, the same request succeeds and raises the count to 2.
    camera.CenterOnPosition({1, 2}, 1, Completion([&] { ++calls; }));
    Run(1);
    EXPECT_EQ(camera.object.position, before);
    EXPECT_EQ(calls, 1) << "whoever waits for it goes on";
    touches.clear();
    Run();
    camera.CenterOnPosition({1, 2}, 1, Completion([&] { ++calls; }));
    Run(1);
    EXPECT_NEAR(camera.object.position.x, 1, 0.01f);
    EXPECT_EQ(calls, 2);
}

TEST_F(MapTest, TheWheelKeepsItsPlaceWhileTheMapMakesRoom)
{
    Show(std::vector<std::string>(12, "f f f f f f f f f f f f"));
    CameraController& camera = *CameraController::Instance();
    camera.CenterOnPosition({0, 3}, 0, {}, true);
    Run();
    camera.Nudge({0, 0.5f});
    Run(2.0 / 60);
    // The place to keep is measured two frames after the nudge, just before the wheel turns, so
    // the nudge's first movement doesn't count against it.
    const Vec2 before = Camera::Main()->ToWorld(Position());
    wheel = -3;
    Run(1);
    EXPECT_GT(camera.NormalizedZoom(), 0);
    EXPECT_LT((Camera::Main()->ToWorld(Position()) - before).Length(), 0.2f);
}
