/*
 * Tries the developer's helpers: copying files to the clipboard, a panel of buttons, the match
 * told as text over the picture, and a check of the units in a state. Nothing here compares
 * pixels: a replaced System catches the clipboard's text, buttons are found in the object tree and
 * clicked, and the overlay is read back from its quads. Errors that a test provokes on purpose are
 * taken out before it ends.
 */
#include "base/Base64.h"
#include "base/LZ4Pickler.h"
#include "base/Text.h"
#include "client/diagnostics/console/DebugCanvas.h"
#include "client/diagnostics/console/DebugUtils.h"
#include "client/diagnostics/overlay/DebugOverlay.h"
#include "stage/system/System.h"
#include "tests/support/GameTest.h"

namespace tools_test {

class Tools : public GameTest {
protected:
    Tools()
    {
        options.config["cl_developer"] = "1";
        Start();
    }
};

struct Clipboard : System {
    std::string text = "before";
    // Stands in the place of System for as long as it lives, and the destructor takes it out
    // again, so a test needs no cleaning up even when it ends early.
    Clipboard() { System::Replace(this); }
    ~Clipboard() override { System::Replace(nullptr); }
    void SetClipboard(const std::string& to) override { text = to; }
};

TEST_F(Tools, SavesAreCopiedAsText)
{
    Clipboard clipboard;
    const std::filesystem::path a = options.data / "a.state", b = options.data / "b.state", none = options.data / "none.state";
    // The length is given because the text begins with a zero byte, at which a plain C string
    // would end.
    const std::string bytes("\0one\xFF", 5);
    ReplaceFile(a, bytes);
    ReplaceFile(b, "two");
    // With no file to be found, the clipboard keeps what it had.
    DebugUtils::CopyFilesToClipBoard({none});
    EXPECT_EQ(clipboard.text, "before");

    DebugUtils::CopyFilesToClipBoard({a, none, b});
    // Four lines for each file found: a begins at 0 and b at 4, with their bytes at 2 and 6. The
    // missing one leaves no gap.
    const std::vector<std::string> lines = Split(clipboard.text, '\n');
    ASSERT_EQ(lines.size(), 9u); // path, empty, bytes, empty; twice, and what follows the last line end
    EXPECT_EQ(lines[0], a.string());
    EXPECT_EQ(lines[4], b.string());
    const std::vector<uint8_t> read = LZ4Pickler::Unpickle(FromBase64(lines[2]).value());
    EXPECT_EQ(std::string(read.begin(), read.end()), bytes);

    const std::string copied = std::exchange(clipboard.text, "before");
    std::filesystem::remove(b);
    std::filesystem::create_directory(b); // is there, and cannot be read
    // One file that cannot be read stops the whole copy, so nothing of a reaches the clipboard
    // either.
    DebugUtils::CopyFilesToClipBoard({a, b});
    EXPECT_EQ(clipboard.text, "before");
    EXPECT_THAT(std::exchange(log.lines, {}), testing::ElementsAre(testing::HasSubstr("Failed to copy")));
    TakeErrors();
}

TEST_F(Tools, ThePanelKeepsOneButtonForEachName)
{
    Boot();
    EXPECT_FALSE(DebugCanvas::IsShowing());
    DebugCanvas::Show();
    EXPECT_TRUE(DebugCanvas::IsShowing());
    // A second panel is refused while the first one stands.
    EXPECT_THROW(Object::Make("Second").Add<DebugCanvas>().Init(), std::logic_error);

    std::string pressed;
    DebugCanvas::AddButton(
        "First", [&] { pressed += "1"; }, "id");
    // The same name again changes the title and keeps the first action, which is why the presses
    // below give 13 and not 23.
    DebugCanvas::AddButton(
        "Second", [&] { pressed += "2"; }, "id");
    // Without a name of its own the button goes by its title.
    DebugCanvas::AddButton("Third", [&] { pressed += "3"; });
    const auto findButton = [](const char* name) {
        for (UITextButton* const button : Stage::Root().Below<UITextButton>())
            if (button->object.name == name) return button;
        return static_cast<UITextButton*>(nullptr);
    };
    EXPECT_EQ(findButton("id")->text(), "Second");
    findButton("id")->OnButtonClicked();
    findButton("Third")->OnButtonClicked();
    EXPECT_EQ(pressed, "13");
    DebugCanvas::RemoveButton("Second"); // a title, and no name
    EXPECT_TRUE(findButton("id"));
    DebugCanvas::RemoveAllButtons();
    EXPECT_FALSE(findButton("id") || findButton("Third"));
}

/// What stands in the overlay, by its rows.
std::map<int, std::string> ReadRows()
{
    std::map<int, std::string> rows;
    // Each quad is one character. place[1] counts two units for a row, while place[2] and place[3]
    // are column and row in the font's picture, which begins with the space. With 32 columns,
    // column 1 in row 1 gives 32 + 1 + 32 = 65, an A. Text comes out right only while quads are
    // stored from left to right, and a row without quads gets no entry.
    for (const DebugOverlay::QuadInstanceData& quad : DebugOverlay::Instance()->Quads())
        rows[int(quad.place[1] / 2)] += char(' ' + quad.place[2] + quad.place[3] * float(DebugOverlay::Instance()->charCols));
    return rows;
}

TEST_F(Tools, TheMatchIsToldOverThePicture)
{
    OpenMatch();
    DebugOverlay::Clear();
    DebugUtils::LogState(&Match(), &Session(), 1);
    std::map<int, std::string> rows = ReadRows();
    EXPECT_EQ(rows[1], "GameState (Started):");
    EXPECT_FALSE(rows.contains(5));
    EXPECT_EQ(rows[12], "GameType: SinglePlayer");
    EXPECT_EQ(rows.rbegin()->first, 20);
    EXPECT_EQ(rows[20], "Death condition: Cities");

    DebugOverlay::Clear();
    DebugUtils::LogState(&Match(), &Session(), 2);
    rows = ReadRows();
    EXPECT_EQ(rows[22], "Players:");
    // Two rows for each player from the heading on: with two players the last is 22 + 4 = 26.
    EXPECT_EQ(rows.rbegin()->first, 22 + 2 * int(Match().PlayerStates.size()));

    DebugOverlay::Clear();
    // A missing state, session or tile draws nothing.
    DebugUtils::LogState(nullptr, nullptr, 3);
    DebugUtils::LogTile(nullptr, &Match());
    EXPECT_TRUE(ReadRows().empty());

    // A copy, so that the damage done below stays out of the open match.
    GameState state = Match().Copy();
    EXPECT_EQ(DebugUtils::DebugCheckUnits(state), 0);
    std::vector<UnitState*> units;
    for (TileData& tile : state.Map.tiles)
        if (tile.unit) units.push_back(&*tile.unit);
    ASSERT_GE(units.size(), 2u);
    // Two faults for two messages: an id that occurs twice, and a unit whose coordinates no longer
    // match its tile.
    units[1]->id = units[0]->id;
    units[0]->coordinates.x += 1;
    EXPECT_EQ(DebugUtils::DebugCheckUnits(state), 2);
    EXPECT_THAT(std::exchange(log.lines, {}),
                testing::ElementsAre(
                    testing::HasSubstr("position mismatch"),
                    testing::HasSubstr(Format("duplicate unit id {0} at {1} and", units[0]->id, units[1]->coordinates))));
    TakeErrors();
}

TEST(DebugUtils, LoremEnds)
{
    EXPECT_EQ(DebugUtils::GetLorem(5), "Lorem");
    // The whole text has 445 characters; a longer request gets just that, without repetition.
    EXPECT_EQ(DebugUtils::GetLorem(1000).size(), 445u);
}

} // namespace tools_test
