// Whatever a viewer does, the match and its picture are those of the command that has been reached.

#include "base/SubtractiveRandom.h"
#include "client/mapview/CameraController.h"
#include "logic/engine/ActionManagerUtils.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Screen.h"
#include "stage/input/Puppet.h"
#include "tests/client/session/replay/ReplayTest.h"
#include "tests/support/DigestWithoutLooks.h"

namespace random_hand_test {

/// In the real pictures.
class RandomHandTest : public ReplayTest {
protected:
    static void SetUpTestSuite()
    {
        Options options;
        // Without a visible window, at a fixed size.
        options.isOffscreen = true;
        options.width = options.height = 480;
        Screen::Open(options, "replay");
    }
    static void TearDownTestSuite() { Screen::Close(); }
    RandomHandTest() { SetAssetFolder(assets); }

    void Meddle()
    {
        const int32_t count = Strip().Layout().CommandCount();
        // Eight equal chances: two for dragging, two for playing, and one each for the jumps, the
        // pause and a change of viewer.
        switch (random.Next(8)) {
        case 0:
        case 1:
            Grab();
            // Counts down to 0 inclusive, so there are one to four moves before the hand lets go.
            for (int moves = random.Next(4); moves >= 0; --moves) {
                DragTo(random.Next(count));
                Run(0.02);
            }
            return Drop();
        case 2:
            return Strip().JumpForward();
        case 3:
            return Strip().JumpBack();
        case 4:
            return Strip().Pause();
        case 5:
            return random.Next(2) ? Interface().OnAutoClicked() : Interface().OnPlayerClicked(1 + random.Next(4));
        default:
            return Strip().Play();
        }
    }

    Pixels Look()
    {
        Run(); // tiles are joined
        // The whole world at a fixed size, so two pictures can be compared whatever the viewer has
        // done to the camera.
        return Camera::Main()->Snapshot(MapRenderer::Current()->GetWorldBounds(), 800, 520)->Read();
    }

    /// Once the command that is being shown has had all its effects.
    void ExpectTrueMatch()
    {
        // Works on copies, so the match being watched is not touched. One copy finishes the
        // actions still queued; the other runs the same number of commands from the initial state,
        // without any client.
        GameState reached = Match().Copy(), plain = server->match.initial.Copy();
        ActionManagerUtils::PerformAllQueuedActions(reached);
        MatchRunner runner(plain);
        for (size_t i = 0; i < Match().CurrentCommand; ++i) runner.Run(server->match.current.CommandStack[i]);
        if (Match().CurrentCommand == 0) plain.CurrentState = reached.CurrentState; // as yet it has none of its own
        EXPECT_EQ(DigestWithoutLooks(reached), DigestWithoutLooks(plain)) << "At command " << Match().CurrentCommand;
    }

    void ExpectTrueMap()
    {
        // What is on the screen has to be taken first, because the map is then thrown away and
        // drawn anew to see how it should look.
        const Pixels shown = Look();
        MapRenderer::Current()->ClearEffects();
        MapRenderer::Current()->Clear();
        MapRenderer::Current()->RenderMap();
        const Pixels right = Look();
        size_t wrong = 0;
        for (size_t i = 0; i < shown.colors.size(); ++i) wrong += shown.colors[i] != right.colors[i];
        // Up to one pixel in a thousand may differ: of 800 by 520, which is 416,000, that makes
        // 416.
        if (wrong * 1000 <= shown.colors.size()) return;
        std::filesystem::create_directories("build/shots/replay");
        shown.Write("build/shots/replay/shown.png");
        right.Write("build/shots/replay/right.png");
        FAIL() << wrong << " pixels differ at command " << Match().CurrentCommand << "; see build/shots/replay";
    }

    // A fixed seed, so a failing run does the same deeds again.
    SubtractiveRandom random{101};
    // Read before any fixture exists; the constructor sets it again after that of ReplayTest has
    // run.
    static inline const std::filesystem::path assets = AssetFolder();
};

TEST_F(RandomHandTest, LeavesNothingBehind)
{
    Watch(Played({"--seed", "101", "--players", "4", "--size", "11", "--turns", "25"}));
    for (int deed = 1; deed <= 300 && !HasFailure(); ++deed) {
        Meddle();
        PlayUntil([frames = random.Next(40)]() mutable { return --frames < 0; });
        if (deed % 20 != 0) continue;
        if (!Strip().IsSeeking()) ExpectTrueMatch();
        // In the middle of whatever is being shown
        Strip().Pause();
        // Some 5 to 104 commands ahead, wrapped so that neither the first nor the last index is
        // hit. With 302 commands, at 290 and a draw of 50, it is 1 + 345 % 300 = 46.
        const int32_t elsewhere = 1 + (Match().CurrentCommand + 5 + random.Next(100)) % (Strip().Layout().CommandCount() - 2);
        Scrub(elsewhere);
        Run();
        ExpectTrueMatch();
        ExpectTrueMap();
        if (deed % 60 != 0) continue;
        // The next of the four players, and after the fourth the first again.
        Interface().OnPlayerClicked(1 + GameManager::LocalPlayer()->Id % 4);
        ExpectTrueMap();
    }
}

TEST_F(RandomHandTest, TheWheelZoomsOnlyBesideTheStrip)
{
    Watch(Played());
    const Vec2 needle = Strip().playHead->World().Center();
    for (const bool isOnStrip : {true, false}) {
        const float zoom = CameraController::NormalizedZoom(), position = Strip().Position();
        // Same column in both runs: first on the playhead, then at half its height, where the map
        // takes the wheel. Exactly one of strip and zoom may move each time.
        Puppet::MovePointer(isOnStrip ? needle : Vec2{needle.x, needle.y / 2});
        Run(0.1);
        Puppet::TurnWheel({0, -2});
        Run(1);
        EXPECT_EQ(Strip().Position() != position, isOnStrip);
        EXPECT_EQ(CameraController::NormalizedZoom() != zoom, !isOnStrip);
    }
}

} // namespace random_hand_test
