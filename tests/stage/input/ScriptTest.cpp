/*
 * Feeds written scripts to the input system and checks what a program would notice. Open writes
 * the text to a file named after the process and lets Input read it; the tests then run frames and
 * look at pointer, buttons and keys. Input and the words of Script are shared by the whole
 * program, so the destructor closes Input again, while an added word stays known. Mistakes in the
 * notation show at opening, others only when their line is due.
 */
#include "stage/input/Script.h"
#include "stage/core/Notation.h"
#include "stage/input/Input.h"
#include "stage/system/Files.h"
#include "tests/support/StageTest.h"

#include <unistd.h>

#include <fstream>

class ScriptTest : public StageTest {
protected:
    ~ScriptTest() override
    {
        Input::Close();
        std::filesystem::remove(file);
    }
    /// Reads it; the time of the script begins with the next frame.
    void Open(const std::string& text)
    {
        // The stream is a temporary that closes at the end of this statement, so the whole text is
        // in the file before Input::Open reads it.
        std::ofstream(file) << text;
        Options options;
        options.script = file;
        options.frames = 1; // it does not end the program
        Input::Open(options);
    }

    const std::string file = testing::TempDir() + std::to_string(getpid()) + ".script";
};

TEST_F(ScriptTest, DoesTheSameAtEveryPace)
{
    // Rate times 4 frames make 4 seconds at each pace, past the last action at 3.
    for (const int rate : {3, 30, 60, 144}) {
        Open("0.5 drag 100 100 400 300 0.3   1.2 key Space 1.2 key Space # twice\n1.4 hold LeftAlt 0.25 1.5 type \"a b\" 3 wheel "
             "2");
        std::string heard;
        Vec2 from, to;
        for (int i = 0; i < rate * 4; ++i) {
            Run(1.0 / rate, rate);
            if (Input::WentDown(MouseButton::Left)) from = Input::pointer, heard += "press ";
            if (Input::WentUp(MouseButton::Left)) to = Input::pointer, heard += "release ";
            if (Input::WentDown(Key::Space)) heard += "space ";
            if (Input::WentUp(Key::LeftAlt)) heard += "alt ";
            if (Input::wheel.y > 0) heard += "wheel ";
        }
        EXPECT_EQ(from, (Vec2{100, 100})) << rate;
        EXPECT_EQ(to, (Vec2{400, 300})) << rate;
        // A turn of the loop adds "space " at most once, so the two keys written for 1.2 must
        // reach two different frames. At 3 frames per second a frame lasts 0.33 seconds, longer
        // than the whole drag, so only the places are compared there.
        if (rate > 3) EXPECT_EQ(heard, "press release space space alt wheel ") << rate;
    }
}

TEST_F(ScriptTest, WaitsForObjectsAndFindsThemByTheirNames)
{
    // This Ok has the right last name but stands under Hud, so it must not satisfy Basic/Ok.
    Object& hidden = Object::Make("Hud");
    Object::Make("Ok", &hidden).SetPosition({1, 1});
    hidden.SetActive(false);
    Open("0.1 until Basic/Ok 5\n0.2 click Basic/Ok");
    Run(3);
    // Basic lies under Popups, yet the script finds it: a path may begin below the top.
    Object& basic = Object::Make("Basic", &Object::Make("Popups"));
    Object::Make("Ok", &basic).SetPosition({30, 40});
    // More than 3 seconds have gone by, but the click written for 0.2 is not overdue: it comes 0.1
    // after the wait written for 0.1 has ended.
    Run(0.1);
    EXPECT_EQ(Input::pointer, Vec2()) << "the times begin anew";
    Run(0.2);
    EXPECT_EQ(Input::pointer, (Vec2{30, 40}));
}

TEST_F(ScriptTest, EndsTheProgramWhenSomethingIsMissing)
{
    const std::pair<const char*, const char*> stories[] = {
        {"0.1 expect Popups/Basic/Ok\n0.2 type x", ":1: Popups/Basic/Ok is not there"},
        {"\n0.1 until Hud 0.5", ":2: Hud has not come within 0.5 seconds"},
        {"0.1 key Spcae", ":1: there is no 'Spcae'; do you mean 'Space'?"},
        {"0.1 drag 1 2 3", ":1: something is missing at the end"},
        {"0.1 jump 1 2", ":1: nobody jumps"},
    };
    // This must come before both loops: the first table runs the word, and the second expects it
    // as the suggestion for 'jmp'.
    Script::AddWord("jump", [](const Script::Words&) { throw std::runtime_error("nobody jumps"); });
    for (const auto& [text, complaint] : stories) {
        Open(text);
        testing::internal::CaptureStderr();
        Options options;
        options.step = 0.1;
        options.frames = 100;
        EXPECT_EQ(Stage::Run(options), 1);
        EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr(complaint));
    }
    // These never get as far as a frame, as Open itself throws, whereas a misspelt key or a
    // missing number above passes Open and ends the run with 1.
    const std::pair<const char*, const char*> mistakes[] = {{"0.1 jmp 1 2", "do you mean 'jump'?"},
                                                            {"click", "a time must stand before 'click'"},
                                                            {"0.5 type \"open", "never closed"}};
    for (const auto& [text, complaint] : mistakes)
        EXPECT_THAT([&] { Open(text); }, testing::ThrowsMessage<NotationError>(testing::HasSubstr(complaint))) << text;
}
