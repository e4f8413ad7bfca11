/*
 * Builds objects from template text on the test canvas and checks the messages, layout, drawing,
 * clicks and focus that come of it. The fixture calls KnowCanvas() and packs two sprites before a
 * test gives its text; Make() then defines the template, makes the object and runs a frame, so
 * that a test can read the boxes at once. The expected places fit a canvas of 400 x 300 units with
 * y pointing up. The focus tests each define their own "key" template first, so none of them
 * depends on another having run.
 */
#include "stage/canvas/Classes.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/canvas/layout/Row.h"
#include "stage/core/Template.h"
#include "stage/draw/Atlas.h"
#include "tests/stage/canvas/CanvasTest.h"

// What somebody meets who writes a screen: short forms, messages, and parts that behave as one would guess.

namespace templates_test {

class CanvasTemplates : public CanvasTest {
protected:
    CanvasTemplates()
    {
        KnowCanvas();
        // A static local, so that the sprites are packed and added once, however many tests set up
        // this fixture.
        [[maybe_unused]] static const Atlas& atlas = []() -> Atlas& {
            PictureToPack sheet{"ShadedSheet", Pixels(40, 40)}, bar{"WideBar", Pixels(40, 20)};
            // The border of 16 takes in the 8 faint pixels at the edge and 8 solid ones behind
            // them.
            sheet.border = {16, 16, 16, 16};
            for (int y = 0; y < 40; ++y)
                for (int x = 0; x < 40; ++x)
                    sheet.pixels.At(x, y) = std::min({x, y, 39 - x, 39 - y}) < 8 ? 0x40000000 : 0xFFFFFFFF;
            std::fill(bar.pixels.colors.begin(), bar.pixels.colors.end(), 0xFFFFFFFF);
            return Atlas::Add("Written", PackAtlas(std::vector{sheet, bar}));
        }();
    }

    Object& Make(std::string_view text)
    {
        // The name "t" is defined anew at each call, and it is also what the messages below give
        // as the place of a fault.
        Object& made = Template::Define("t", text).Make(canvas->object);
        Stage::RunFrame();
        return made;
    }
};

TEST_F(CanvasTemplates, SayWhatCannotWork)
{
    // Some of the faults are about changing a template that is built on another, so this one has
    // to be known before them.
    Template::Define("base", "Base:\n  Box\n  Caption:\n    Box\n");
    const std::pair<const char*, const char*> faults[] = {
        {"A:\n  Image", "t:2: Image needs a Box"},
        {"A:\n  Label text=a", "t:2: Label needs a Box, or a layer if it stands in the world"},
        {"A:\n  Box\n  Image\n  Label", "t:4: this object shows its Image already: put the Label on a child"},
        {"A:\n  Box\n  Box", "t:3: this object has a Box already"},
        {"A: <base>\n  Object position=(1 2)", "t:2: its Box places this object: say Box position=…"},
        {"A: <base>\n  Captoin:", "t:2: 'A' has no child 'Captoin' (a new one is written +Captoin:); did you mean 'Caption'?"},
        {"A: <base>\n  +Caption:", "t:2: 'Caption' is there already; without the + these lines change it"},
        {"A:\n  Box\n  Image sprite=WideBar fill=Sliced", "t:3: 'WideBar' has no border, so it cannot be sliced"},
        {"A:\n  Box\n  Image sprite=WideBarr", "t:3: there is no sprite 'WideBarr'; did you mean 'WideBar'?"},
        {"A:\n  Box\n  Image tint=Pannel", "t:3: there is no colour 'Pannel'; did you mean 'Panel'?"},
        {"A:\n  Box\n  Label align=Middle", "t:3: there is no 'Middle' here; there are: UpperLeft, Upper, UpperRight, Left, "
                                            "Center, Right, LowerLeft, Lower, LowerRight"},
        {"A:\n\n  B: <map/Figther>", "t:3: there is no template <map/Figther>; did you mean 'map/Fighter'?"},
        {"A:\n  Box whol", "t:2: 'whol' is neither field=value nor a short form of Box; did you mean 'whole'?"},
        {"A:\n  Row padding=(1 2 3)", "t:2: Edges has 4 fields, not 3"},
    };
    // The try stands inside the loop, so one text that is accepted or gives another message does
    // not keep the rest from being checked. The fault has to come out of Define itself, as nothing
    // is made here.
    for (const auto& [text, message] : faults) try {
            Template::Define("t", text);
            ADD_FAILURE() << "accepted: " << text;
        } catch (const NotationError& error) {
            EXPECT_STREQ(error.what(), message);
        }
}

TEST_F(CanvasTemplates, HaveShortForms)
{
    const Object& page = Make(R"(Page:
  Box whole size=-20
  Image tint=Night/70 passive
  Column stack padding=(12 4)
  Line:
    Box
    Sizes preferred=(-1 30)
)");
    // The page is 20 smaller than the canvas, so it begins at 10 and is 380 wide. With a padding
    // of 12 at the sides and 4 above, the line starts at 10 + 12 = 22, is 380 - 24 = 356 wide and
    // has its lower edge at 290 - 4 - 30 = 256.
    EXPECT_EQ(page.Find("Line")->Get<Box>()->World(), Rect(22, 256, 356, 30));
    EXPECT_EQ(page.Get<Image>()->tint, Color::Parse("#171A42")->WithAlpha(0.7f));
    // The point lies on the page, but a passive image lets it through and there is nothing else to
    // hit.
    EXPECT_EQ(Canvas::HitAt({200, 100}), nullptr);
}

TEST_F(CanvasTemplates, KeepWordsWholeAndShowWhereTextIsMissing)
{
    // The row is too narrow for both texts. The name may be cut and has to give way, while the
    // score must stay whole and on one line.
    const Object& row = Make(R"(Row:
  Box size=(150 30)
  Row sizes
  Name:
    Box
    Label text="Ostrevel-upon-the-far-side-of-the-river" wrap=no overflow=Ellipsis
  Score:
    Box
    Label text="4,350"
)");
    const Label &name = *row.Find("Name")->Get<Label>(), &score = *row.Find("Score")->Get<Label>();
    EXPECT_FALSE(score.IsCut());
    EXPECT_EQ(score.Characters().back().line, 0);
    EXPECT_TRUE(name.IsCut());
    // A small allowance for rounding; the score must not be pushed out of the row.
    EXPECT_LE(score.object.Get<Box>()->World().UpperRight().x, row.Get<Box>()->World().UpperRight().x + 0.01f);

    const Markup caption("Take back");
    // A height of 0 sets no limit, so the first text wraps and stays whole. In 24 units the same
    // text does not fit and is cut.
    const Paragraph whole(caption, {.box = {60, 0}}), cut(caption, {.box = {60, 24}}), dots(Markup("…"), {});
    EXPECT_FALSE(whole.isCut);
    EXPECT_TRUE(cut.isCut);
    // The last glyph of the cut text has to be the ellipsis, and it must still end within the 60
    // units.
    EXPECT_EQ(cut.glyphs.back().glyph, dots.glyphs[0].glyph);
    EXPECT_LE(cut.glyphs.back().place.x + dots.size.x, 60.1f);
}

TEST_F(CanvasTemplates, FillTheBoxWithASheetAndKeepProportions)
{
    Make("A:\n  Box lowerLeft position=20 size=(100 50)\n  Image sprite=ShadedSheet fill=Sliced");
    Make("B:\n  Box lowerLeft position=(200 0) size=100\n  Image sprite=WideBar keepsProportions=yes");
    const Pixels seen = Look();
    // Rows of the picture count from the top and canvas units from the bottom, hence the flip. The
    // shift leaves only the alpha.
    const auto cover = [&](int x, int y) { return seen.At(x, seen.height - 1 - y) >> 24; };
    // The box reaches from 20 to 120 and from 20 to 70. Its corners are already solid, so the
    // faint edge of the sheet lies outside the box: 123 is 3 units beyond it.
    EXPECT_EQ(cover(21, 21), 0xFFu);
    EXPECT_EQ(cover(118, 68), 0xFFu);
    EXPECT_EQ(cover(123, 45), 0x40u) << "the shadow";
    // 40 x 20 pixels in a box of 100 x 100 become 100 x 50, which fill y from 25 to 75. So 27 is
    // covered, while 22 and 78 are empty.
    EXPECT_EQ(cover(202, 27), 0xFFu);
    EXPECT_EQ(cover(250, 22), 0u);
    EXPECT_EQ(cover(250, 78), 0u);
}

TEST_F(CanvasTemplates, LetLinksBeSeenAndClicked)
{
    Label& label = *Make("A:\n  Box whole\n  Label text=\"See <link=rules>the rules</link>\"").Get<Label>();
    EXPECT_EQ(Paragraph(Markup(label.text), {}).underlines.size(), 1u);
    std::string heard;
    const Subscription hearing = label.OnLinkClicked().Add(label, [&](const TextLink& link) { heard += link.id; });
    // Letter 0 is the S before the link and must report nothing; letter 6 lies within the link.
    // Tags do not count as letters.
    for (const size_t letter : {0, 6}) {
        const Character& at = label.Characters()[letter];
        // The middle of the letter is in the label's own units, but a pointer is given in those of
        // the world.
        Pass(&label.object, &OnClick::Clicked, Pointer{.position = label.object.ToWorld((at.lowerLeft + at.upperRight) / 2)});
    }
    EXPECT_EQ(heard, "rules");
}

TEST_F(CanvasTemplates, LetKeysReachOnlyWhatCanBeSeen)
{
    Template::Define("key", "Key:\n  Box size=(100 40)\n  Image\n  Control");
    const Object& page = Make(R"(Page:
  Box whole
  List:
    Box upperLeft size=100
    Scroller content=Rows
    Rows:
      Box alongTop size=(0 190)
      Column spacing=10
      A: <key>
      B: <key>
      C: <key>
      D: <key>
  Veil:
    Object active=no
    Box whole
    Image
  Ok: <key>
    Box upperLeft position=(150 -150)
)");
    const auto control = [&](const char* path) { return page.Find(path)->Get<Control>(); };
    // The list shows y from 200 to 300. A stands at 260, B at 210, C at 160 and D at 110, so only
    // A and B are in sight, and B is the nearer one to Ok at 110.
    EXPECT_EQ(control("Ok")->Next(FocusDirection::Left), control("List/Rows/B")) << "C and D are nearer, but clipped";
    // y = 255 is in the gap between A, which begins at 260, and B, which ends at 250. The wheel
    // has to work there as well.
    EXPECT_EQ(FindListener<OnWheel>(&Canvas::HitAt({50, 255})->object), page.Find("List")) << "between two rows";

    Focus::Select(control("List/Rows/B"));
    // Within the list the keys do lead on to a clipped row, and the list scrolls to show it.
    Focus::Go(FocusDirection::Down);
    ASSERT_EQ(Focus::Selected(), control("List/Rows/C"));
    // C moves up by 48, from 160 to 208, which leaves 8 units to the lower edge of the list. No
    // frame runs in between, so the scrolling has to be done when Go returns.
    EXPECT_FLOAT_EQ(page.Find("List/Rows/C")->Get<Box>()->World().y, 208);

    // The veil comes after the list and before Ok, so it covers the rows but not Ok.
    page.Find("Veil")->SetActive(true);
    EXPECT_EQ(control("Ok")->Next(FocusDirection::Left), nullptr);
}

TEST_F(CanvasTemplates, LetKeysScrollTheListsOfAPopupFromOutside)
{
    Template::Define("key", "Key:\n  Box size=(100 40)\n  Image\n  Control");
    const Object& popup = Make(R"(Popup:
  Box whole
  FocusScope
  List:
    Box upperLeft size=100
    Scroller content=Rows
    Clip
    Rows:
      Box alongTop size=(0 240)
      Switch: <key>
        Box alongTop position=(0 -150)
  Ok: <key>
    Box upperLeft position=(0 -200)
)");
    const auto control = [&](const char* path) { return popup.Find(path)->Get<Control>(); };
    // The switch spans y from 110 to 150 and is out of sight, as the list ends at 200. Keys must
    // still find it from outside, or nobody could reach it without a pointer.
    EXPECT_EQ(control("Ok")->Next(FocusDirection::Up), control("List/Rows/Switch"));
    EXPECT_EQ(control("List/Rows/Switch")->Next(FocusDirection::Down), control("Ok"));
}

TEST_F(CanvasTemplates, LetLeftAndRightLeadOnlyToWhatLiesBeside)
{
    Template::Define("key", "Key:\n  Box size=(100 40)\n  Image\n  Control");
    const Object& page = Make(R"(Page:
  Box whole
  Wide: <key>
    Box upperLeft size=(300 40)
  Left: <key>
    Box upperLeft position=(0 -60)
  Right: <key>
    Box upperLeft position=(200 -70)
  Below: <key>
    Box upperLeft position=(150 -160)
)");
    // Gives the name of the control a key leads to, or an empty text if it leads nowhere.
    const auto next = [&](const char* from, FocusDirection way) {
        const Control* const to = page.Find(from)->Get<Control>()->Next(way);
        return to ? to->object.name : "";
    };
    // Left spans y from 200 to 240 and Right from 190 to 230, so they lie beside each other
    // although they are not level.
    EXPECT_EQ(next("Left", FocusDirection::Right), "Right");
    EXPECT_EQ(next("Right", FocusDirection::Left), "Left");
    EXPECT_EQ(next("Left", FocusDirection::Left), "");
    EXPECT_EQ(next("Right", FocusDirection::Right), "");
    // Right reaches further to the right than Below, but it stands wholly above it and so is not
    // beside it.
    EXPECT_EQ(next("Below", FocusDirection::Right), "");
    // Below spans x from 150 to 250 and shares 200 to 250 with Right, but nothing with Left, which
    // ends at 100.
    EXPECT_EQ(next("Below", FocusDirection::Up), "Right");
    EXPECT_EQ(next("Left", FocusDirection::Up), "Wide");
}

TEST_F(CanvasTemplates, LetASwitchStandForItsWholeRow)
{
    Template::Define("key", "Key:\n  Box size=(100 40)\n  Image\n  Control");
    // The switch takes up only the last 60 of the 400 units. Its row=.. names the parent, whose
    // whole width then counts when a neighbour is looked for.
    Template::Define("row", R"(Row:
  Box size=(400 40)
  Switch: <key>
    Box right size=(60 40)
    Control row=..
)");
    const Object& page = Make(R"(Page:
  Box whole
  Sound: <row>
    Box upperLeft
  Picture: <row>
    Box upperLeft position=(0 -50)
  More: <key>
    Box upperLeft position=(100 -100)
)");
    const auto control = [&](const char* path) { return page.Find(path)->Get<Control>(); };
    Control *const sound = control("Sound/Switch"), *const picture = control("Picture/Switch"), *const more = control("More");
    EXPECT_EQ(sound->Next(FocusDirection::Down), picture);
    // More spans x from 100 to 200 and the switch itself from 340 to 400. Only the row, from 0 to
    // 400, lies above More.
    EXPECT_EQ(picture->Next(FocusDirection::Down), more);
    EXPECT_EQ(more->Next(FocusDirection::Up), picture);
    EXPECT_EQ(picture->Next(FocusDirection::Up), sound);
    // The free part of its own row is no neighbour, and nothing else lies beside it.
    EXPECT_EQ(picture->Next(FocusDirection::Left), nullptr);
}

} // namespace templates_test
