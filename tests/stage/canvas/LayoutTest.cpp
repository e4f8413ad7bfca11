/*
 * Checks where rows, columns, grids and fitted boxes put their children. The children get sizes,
 * or wishes through Sizes and labels; a layout then runs, either at once by Layout::Now or with
 * the next frame by Run, and Places writes the outcome as one string to compare. The tests that
 * use Run also show that changes are noticed without being announced.
 */
#include "stage/canvas/layout/Fit.h"
#include "stage/canvas/layout/Grid.h"
#include "stage/canvas/layout/Row.h"
#include "stage/canvas/layout/Sizes.h"
#include "tests/stage/canvas/CanvasTest.h"

class LayoutTest : public CanvasTest {
protected:
    /// Left and upper edge and size of the children, in their parent.
    static std::string Places(const Object& parent)
    {
        const Rect above = parent.Get<Box>()->Local();
        std::string places;
        for (const Object* const child : parent.Children()) {
            if (!child->IsActive()) continue;
            const Rect r = child->Get<Box>()->Local();
            // The difference between the upper left corners of child and parent. Heights grow
            // upwards in a box, so the sign is turned below to count downwards; subtracting from 0
            // also keeps a zero from becoming a negative one.
            const Vec2 corner = child->position + Vec2{r.x, r.y + r.height} - Vec2{above.x, above.y + above.height};
            places += Format("{0:0},{1:0} {2:0}x{3:0}  ", corner.x, 0 - corner.y, r.width, r.height);
        }
        // Takes off the two spaces after the last place; the min keeps this from going wrong when
        // there are no children.
        return places.substr(0, places.size() - std::min<size_t>(2, places.size()));
    }
    static Object& AddChild(Object& parent, Vec2 size)
    {
        Object& child = Object::Make("Child", &parent);
        child.Add<Box>().SetSize(size);
        return child;
    }
};

TEST_F(LayoutTest, RowsAndColumnsPlaceSizeAndStretch)
{
    struct Case {
        const char* what;
        std::function<void(LinearLayout&)> change;
        const char *row, *column;
    };
    // The padding leaves 190x90. In the middle, 40 + 10 + 60 = 110 leave 80, so the row begins at
    // 5 + 40 = 45. Stretched, the wishes of 50 and 20 leave 110, half for each, which makes 105
    // and 75. In the last case the children keep their sizes and only their room grows: 80 are
    // left, the first gets 40 + 40, and the second begins at 5 + 80 + 10 = 95.
    const Case cases[] = {
        {"placed", [](LinearLayout&) {}, "5,5 40x20  55,5 60x30", "5,5 40x20  5,35 60x30"},
        {"in the middle", [](LinearLayout& l) { l.align = Align::Center; }, "45,40 40x20  95,35 60x30",
         "80,20 40x20  70,50 60x30"},
        {"sized", [](LinearLayout& l) { l.sizesWidth = l.sizesHeight = true; }, "5,5 50x10  65,5 20x40", "5,5 50x10  5,25 20x40"},
        {"stretched", [](LinearLayout& l) { l.sizesWidth = l.sizesHeight = l.stretchesWidth = l.stretchesHeight = true; },
         "5,5 105x90  120,5 75x90", "5,5 190x25  5,40 190x55"},
        {"room for the second only", [](LinearLayout& l) { l.stretchesWidth = l.stretchesHeight = true; },
         "5,5 40x20  95,5 60x30", "5,5 40x20  5,50 60x30"},
    };
    for (const Case& c : cases) {
        // Takes a Row or a Column, so both go through the same children and the same change.
        const auto check = [&](auto& lineup, const char* expected) {
            lineup.padding = {5, 5, 5, 5};
            lineup.spacing = 10;
            const auto add = [&](Vec2 size, Vec2 wanted) {
                AddChild(lineup.object, size).template Add<Sizes>().preferred = wanted;
            };
            add({40, 20}, {50, 10});
            add({60, 30}, {20, 40});
            c.change(lineup);
            Layout::Now(*lineup.object.template Get<Box>());
            EXPECT_EQ(Places(lineup.object), expected) << c.what;
        };
        check(AddBox({0, 0, 200, 100}).Add<Row>(), c.row);
        check(AddBox({0, 0, 200, 100}).Add<Column>(), c.column);
    }
}

TEST_F(LayoutTest, WhereRoomIsShortAllGiveWay)
{
    Object& row = AddBox({0, 0, 100, 10});
    row.Add<Row>().sizesWidth = true;
    // The smallest widths take 60 and the wishes 160, where 100 are to be had. The 40 above the
    // minimum are 0.4 of what is wished beyond it, so each child gets that share: 20 + 0.4 * 60 =
    // 44 and 40 + 0.4 * 40 = 56.
    for (const Vec2 min : {Vec2{20, 0}, {40, 0}}) {
        Sizes& sizes = AddChild(row, {}).Add<Sizes>();
        sizes.min = min;
        sizes.preferred = {80, 0};
    }
    Run();
    EXPECT_EQ(Places(row), "0,0 44x0  44,0 56x0");
}

TEST_F(LayoutTest, ItFollowsWhateverChanges)
{
    Object& column = AddBox({0, 0, 100, 10});
    column.Add<Column>();
    column.Add<Fit>().SetHeight(FitTo::Preferred);
    Object &first = AddChild(column, {10, 10}), &second = AddChild(column, {10, 20});
    // Just runs a frame, so each change made before has to call for the new layout by itself.
    const auto expect = [&](const char* places, float height) {
        Run();
        EXPECT_EQ(Places(column), places);
        EXPECT_EQ(column.Get<Box>()->Local().height, height);
    };
    expect("0,0 10x10  0,10 10x20", 30);
    first.SetActive(false);
    expect("0,0 10x20", 20);
    first.SetActive(true);
    second.Get<Box>()->SetSize({10, 5});
    expect("0,0 10x10  0,10 10x5", 15);
    second.Destroy();
    expect("0,0 10x10", 10);
    // An ignored child stays where it was but no longer counts, so the fitted height falls to 0.
    first.Add<Sizes>().SetIgnored(true);
    expect("0,0 10x10", 0);
}

TEST_F(LayoutTest, TextsKnowTheirWidthBeforeTheirHeight)
{
    Object& popup = AddBox({0, 0, 150, 10});
    popup.SetActive(false); // it is measured before it is shown
    Column& column = popup.Add<Column>();
    column.sizesWidth = column.sizesHeight = true;
    popup.Add<Fit>().height = FitTo::Preferred;
    Label& label = AddChild(popup, {}).Add<Label>();
    label.SetText("A text that needs several lines when it may not be wider than its popup");
    Object& button = AddChild(popup, {});
    button.Add<Row>().sizesWidth = true;
    button.Add<Fit>().width = FitTo::Preferred;
    Label& caption = AddChild(button, {0, 20}).Add<Label>();
    caption.SetText("Ok");
    // The height of the long text depends on its width, so the column must settle widths first. It
    // also reaches into the button, whose own row and fit follow the caption.
    Layout::Now(*popup.Get<Box>());
    const int lines = label.Characters().back().line + 1;
    EXPECT_GT(lines, 3);
    // The caption has one line, so its wanted height serves as the measure of a line.
    EXPECT_NEAR(label.Local().height, static_cast<float>(lines) * caption.WantedSize().y, 0.01f);
    // The text and the button below it, which is as high as its caption, 20.
    EXPECT_NEAR(popup.Get<Box>()->Local().height, label.Local().height + 20, 0.01f);
    EXPECT_NEAR(caption.Local().width, caption.WantedSize().x, 0.01f);
}

TEST_F(LayoutTest, GridsFillRowsWithCells)
{
    Object& object = AddBox({0, 0, 100, 100});
    Grid& grid = object.Add<Grid>();
    object.Add<Fit>().SetHeight(FitTo::Preferred);
    // Three cells and two gaps take 3 * 30 + 2 * 5 = 100, which just fits. The fourth goes into a
    // second row at 20 + 4 = 24, and the whole is 44 high.
    grid.cell = {30, 20};
    grid.spacing = {5, 4};
    for (int i = 0; i < 4; ++i) AddChild(object, {});
    Run();
    EXPECT_EQ(Places(object), "0,0 30x20  35,0 30x20  70,0 30x20  0,24 30x20");
    EXPECT_EQ(object.Get<Box>()->Local().height, 44);
    // A fixed number of columns goes before what the width would allow.
    grid.SetColumns(2);
    Run();
    EXPECT_EQ(Places(object), "0,0 30x20  35,0 30x20  0,24 30x20  35,24 30x20");
}
