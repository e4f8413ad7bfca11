/*
 * Drives a simulated pad and checks what the cursor settles on: tiles, canvas controls or popup
 * buttons. PadCursor lays out the scene, moves the cursor and lets frames run, and Affix then
 * names what the cursor holds. BeginSmallMap has to come first, since it makes the canvas that
 * sheets and controls are put on. Some tests ask SnapSearch directly, and one counts hit tests and
 * allocations. The outline's geometry is tested at the end without a scene.
 */
#include "client/core/events/UIEvents.h"
#include "client/hud/HudButtonBar.h"
#include "client/input/cursor/InputSystemCursorOverride.h"
#include "client/input/cursor/Outline.h"
#include "client/input/cursor/SnapMarkers.h"
#include "client/input/cursor/SnapSearch.h"
#include "client/ui/popups/PopupManager.h"
#include "stage/canvas/Image.h"
#include "tests/client/input/HandsTest.h"
#include "tests/support/CountedMemory.h"

namespace cursor_test {

/// Lies in front of everything and is never hit: it counts how often somebody looks what lies at a place.
class Probe : public Kind<Probe, Graphic> {
public:
    bool Hits(Vec2) const override { return ++looks, false; }
    // Kept from test to test, so a measurement has to set it to zero first.
    static inline int looks = 0;
};

class PadCursor : public HandsTest {
protected:
    /// Nine tiles in the middle of the window, 127 pixels to the side and 76 up from one to the next.
    void BeginSmallMap()
    {
        Begin({"f f f", "f f f", "f1/city f f"});
        CameraController::Instance()->SetPosition(View(1, 1).Position());
        // Begin clears the stage, so the canvas is made after it. Begin also moves the mouse, so
        // the pad takes the pointer last.
        canvas = &Template::Define("test/Canvas", "Controls:\n  Canvas order=500\n").Make();
        TakePad();
    }
    Box& AddSheet(std::string name, Vec2 middle, Vec2 size = {120, 50})
    {
        Object& object = Object::Make(std::move(name), canvas);
        Box& box = object.Add<Box>();
        // With both anchors at zero the position counts from the canvas's corner, so a middle of
        // 100, 100 is also the mouse position 100, 100.
        box.SetAnchors({}, {});
        box.SetSize(size);
        box.SetPosition(middle);
        object.Add<Image>();
        return box;
    }
    Box& AddControl(std::string name, Vec2 middle, Vec2 size = {120, 50})
    {
        Box& box = AddSheet(std::move(name), middle, size);
        box.object.Add<CustomOmnicursorSnapTarget>();
        return box;
    }
    void PutCursor(Vec2 place)
    {
        Cursor().OverrideToPosition(place);
        Run(0.2);
    }
    // Holds the stick, lets go and gives the cursor 0.3 seconds more to arrive. At 30 frames a
    // second the usual push lasts only 3 frames.
    void Flick(Vec2 direction, double seconds = 0.1, int rate = 60)
    {
        Puppet::PushStick(false, direction);
        Run(seconds, rate);
        Puppet::PushStick(false, {});
        Run(0.3, rate);
    }
    static std::string Affix()
    {
        const Ref<Object>& object = Cursor().CurrentAffix().Transform;
        return !object ? "" : object->Get<Tile>() ? NameOf(object->Get<Tile>()) : object->name;
    }

    Object* canvas = nullptr;
};

TEST_F(PadCursor, SettlesOnWhatLiesAheadAtEveryPace)
{
    BeginSmallMap();
    for (int i = 0; i < 5; ++i) {
        AddControl(Format("top{0}", i), {240 + 200.0f * float(i), 660});
        AddControl(Format("bottom{0}", i), {240 + 200.0f * float(i), 60});
    }
    AddControl("left", {80, 360});
    AddControl("right", {1200, 360});
    // The slanted directions point from one target at another. From bottom4 at 1040, 60 to right
    // at 1200, 360 it is 160 across and 300 up, a length of 340, which gives 0.47 and 0.88. From
    // tile to tile it is 127 and 76, a length of 148, which gives 0.86 and 0.51.
    const struct {
        Vec2 from, direction;
        const char* settles;
    } cases[] = {
        {{440, 660}, {1, 0}, "top2"},           {{440, 660}, {-1, 0}, "top0"},
        {{440, 660}, {0, 1}, "top1"}, // nothing is there
        {{1040, 60}, {-0.1f, 1}, "top4"},       {{1040, 60}, {0.47f, 0.88f}, "right"},
        {{240, 660}, {-0.47f, -0.88f}, "left"}, {{640, 60}, {0, 1}, "0 0"},
        {PlaceOf(1, 1), {0.86f, 0.51f}, "2 1"}, {PlaceOf(1, 1), {-0.86f, -0.51f}, "0 1"},
        {PlaceOf(1, 1), {0, 1}, "2 2"},         {PlaceOf(2, 0), {1, 0}, "right"},
        {PlaceOf(2, 2), {0, 1}, "top2"},
    };
    // The same push has to end on the same target at each rate, so the length of a frame must not
    // matter.
    for (const int rate : {30, 60, 144})
        for (const auto& c : cases) {
            PutCursor(c.from);
            Flick(c.direction, 0.1, rate);
            EXPECT_EQ(Affix(), c.settles) << Format("at {0} a second from {1} {2}", rate, c.from.x, c.from.y);
            EXPECT_LT((Cursor().Position() - Cursor().SimulatedMousePosition()).Length(), 0.01f) << "it has arrived";
        }
}

TEST_F(PadCursor, PrefersATileToAButtonThatIsALittleNearerAndSkipsWhatIsCovered)
{
    BeginSmallMap();
    const Vec2 from = Camera::Main()->ToScreen(View(0, 2).Position()); // the tile to its right is 254 pixels away
    const std::vector<Ref<Object>> own{View(0, 2).object};
    // The button is 210 pixels away and the tile 254, and still the tile is expected. At 160
    // pixels the button is.
    Box& button = AddControl("near", from + Vec2{210, 0}, {20, 20});
    EXPECT_EQ(SnapSearch::InDirection(from, {1, 0}, own, true).tile, &View(1, 1));
    button.SetPosition(from + Vec2{160, 0});
    EXPECT_EQ(SnapSearch::InDirection(from, {1, 0}, own, true).control, &button);

    // The veil reaches from 135 to 285 pixels to the right and 30 up and down. That hides the
    // button at 160 and the tile at 254, while the tiles 127 across and 76 up or down stay open.
    Box& veil = AddSheet("veil", from + Vec2{210, 0}, {150, 60});
    Box& far = AddControl("far", from + Vec2{700, 0});
    EXPECT_EQ(SnapSearch::InDirection(from, {1, 0}, own, false).control, &far);
    EXPECT_THAT(NameOf(SnapSearch::InDirection(from, {1, 0}, own, true).tile), testing::AnyOf("1 2", "0 1")) << "beside the veil";
    veil.object.Add<IgnoredByOmnicursorRaycast>();
    EXPECT_EQ(SnapSearch::InDirection(from, {1, 0}, own, true).tile, &View(1, 1));
}

TEST_F(PadCursor, TheCrossStepsFromTileToTileAndAStickAtRestMovesNothing)
{
    BeginSmallMap();
    std::vector<std::string> snaps;
    const Subscription heard =
        InputEvents::OnOmnicursorSnapToTile.Add(journal, [&](Tile* tile) { snaps.push_back(NameOf(tile)); });
    PutCursor(PlaceOf(1, 1));
    Flick({0.2f, 0}, 1);
    EXPECT_EQ(Affix(), "1 1");
    // Each part of the cross moves along one axis of the map: up adds one to x, right takes one
    // from y, and down and left undo that. The list must hold just these four steps, so neither
    // placing the cursor nor the weak push before may be reported as a snap.
    for (const PadPart part : {PadPart::Up, PadPart::Right, PadPart::Down, PadPart::Left}) Strike(part);
    EXPECT_THAT(snaps, testing::ElementsAre("2 1", "2 0", "1 0", "1 1"));
    EXPECT_EQ(Interaction().MarkedTile(), &View(1, 1));

    CameraController::Instance()->SetPosition(View(1, 1).Position() - Vec2{0, 1.6f}); // the next one lies under the resources
    Run(0.5);
    ASSERT_TRUE(SnapSearch::IsUnderResources(View(2, 2)));
    Strike(PadPart::Up);
    Run(1);
    EXPECT_EQ(Affix(), "2 1");
    EXPECT_FALSE(SnapSearch::IsUnderResources(View(2, 1))) << "the camera goes with it";
    Strike(PadPart::Down);
    // PlaceOf reckons with the camera as it stands, so the map is centred again before a control
    // is put over a tile.
    CameraController::Instance()->SetPosition(View(1, 1).Position());
    Run(0.5);

    AddControl("over", PlaceOf(2, 1), {60, 60});
    Strike(PadPart::Up);
    EXPECT_NE(Affix(), "2 1") << "it lies under a button";
}

TEST_F(PadCursor, SettlesOnNoTileBehindTheButtonBar)
{
    BeginSmallMap();
    const Rect bar = HudScreen::Current()->buttonBar->rectTransform().World();
    const Camera& camera = *Camera::Main();
    const Vec2 behind{bar.x + 10, bar.Center().y};
    // Moves the camera by as much as the tile lies away from the world point now under that pixel,
    // which brings the tile to the pixel.
    CameraController::Instance()->SetPosition(camera.object.position + View(2, 0).Position() - camera.ToWorld(behind));
    EXPECT_TRUE(SnapSearch::IsCoveredByHud(View(2, 0)));
    EXPECT_FALSE(SnapSearch::Nearest(behind, true).tile);
    HudScreen::Current()->buttonBar->Hide();
    EXPECT_EQ(SnapSearch::Nearest(behind, true).tile, &View(2, 0));
}

TEST_F(PadCursor, LeavesTheMapWhileItMustAndComesBack)
{
    BeginSmallMap();
    AddControl("button", {1200, 700});
    PutCursor(PlaceOf(0, 0));
    Flick({0, 1});
    ASSERT_EQ(Affix(), "1 1");

    Box& bar = AddControl("bar", {100, 100});
    Cursor().AffixToUIElement(&bar);
    Step(10);
    EXPECT_TRUE(Cursor().IsCursorAffixedToChildOf(*canvas));
    EXPECT_EQ(QuennoriaInput::mousePosition(), (Vec2{100, 100}));
    // The ring is open when the cursor loses the control it held, so it must stay without an affix
    // until the ring closes.
    UIEvents::OnQuickActionsOpen.Raise({1, 1}, true);
    bar.object.Destroy();
    Step(2);
    EXPECT_EQ(Affix(), "") << "the ring will say where it belongs";
    UIEvents::OnQuickActionsOpen.Raise({1, 1}, false);
    Step(2);
    EXPECT_EQ(Affix(), "1 1");

    BasicPopup& popup = PopupManager::GetBasicPopup();
    popup.IsUnskippable = true;
    popup.SetButtonData({{"buttons.ok", PopupButtonData::States::Selected}});
    popup.Show();
    Run(1);
    EXPECT_FALSE(Cursor().RestoreTileAffix());
    EXPECT_TRUE(Cursor().IsCursorAffixedToChildOf(popup.object));
    popup.Hide();

    // The cursor is shared between tests, and OpenHands turns this on again at the end. The flick
    // that led from 0 0 to 1 1 above now passes over the tiles to a control.
    Cursor().EnableTileSnapping = false; // as in a replay
    PutCursor(PlaceOf(0, 0));
    Flick({0, 1});
    EXPECT_EQ(Affix(), "button");
}

TEST_F(PadCursor, BeginsOnWhatAcceptWouldPressAndReturnsToItsTile)
{
    BeginSmallMap();
    PutCursor(PlaceOf(1, 1));
    BasicPopup& popup = PopupManager::GetBasicPopup();
    std::string pressed;
    using States = PopupButtonData::States;
    popup.SetButtonData(
        {{"buttons.back", States::None, [&] { pressed = "back"; }}, {"buttons.ok", States::None, [&] { pressed = "ok"; }}});
    popup.Show({5, 5});
    Run(1);
    EXPECT_EQ(Cursor().CurrentAffix().Transform, &popup.Buttons()[0]->object);

    // The mouse lies on the second button, yet the pad's press has to go to the first, where the
    // cursor began.
    MoveMouse(popup.Buttons()[1]->rectTransform().World().Center());
    Step(2);
    Strike(PadPart::South);
    EXPECT_EQ(pressed, "back") << "the mouse lay on the other one";
    Run(1);
    EXPECT_EQ(Affix(), "1 1");

    BasicPopup& offer = PopupManager::GetBasicPopup({"", "", {PopupButtonData::Back(), {"buttons.ok"}}});
    offer.SetCurrentSelectable(offer.Buttons()[1]->button());
    offer.Show();
    Run(1);
    EXPECT_EQ(Cursor().CurrentAffix().Transform, &offer.Buttons()[1]->object) << "its caller has chosen";
    offer.Hide();
    Run(1);

    AddControl("quit", {1200, 700});
    MoveMouse({1200, 700});
    TakePad();
    Run(0.5);
    EXPECT_EQ(Affix(), "1 1") << "over the interface the mouse says nothing";
}

TEST_F(PadCursor, LeavesNoPopupBeforeThatCloses)
{
    BeginSmallMap();
    AddControl("beside", {1200, 360});
    PutCursor(PlaceOf(1, 1));
    BasicPopup& popup = PopupManager::GetBasicPopup();
    popup.SetButtonData({{"buttons.back"}, {"buttons.ok", PopupButtonData::States::Selected}});
    popup.Show();
    Run(1);
    // The cursor begins on the second of two buttons, so the first strike to the right already
    // pushes past the end.
    for (const PadPart way : {PadPart::Right, PadPart::Right, PadPart::Up, PadPart::Left, PadPart::Left, PadPart::Down}) {
        Strike(way);
        Run(0.3);
        EXPECT_TRUE(Cursor().IsCursorAffixedToChildOf(popup.object));
    }
    for (const Vec2 way : {Vec2{1, 0}, {0.6f, 0.8f}, {-1, 0}, {0, -1}}) {
        Flick(way, 0.4);
        EXPECT_TRUE(popup.object.Get<Box>()->World().Contains(Cursor().SimulatedMousePosition()));
    }
    popup.Hide();
    Run(1);
    EXPECT_EQ(Affix(), "1 1");
}

TEST_F(PadCursor, BeginsWhereKeysDoAndStaysWithTheNameOfItsButton)
{
    using States = PopupButtonData::States;
    BeginSmallMap();
    BasicPopup& popup = PopupManager::GetBasicPopup({"", "", {PopupButtonData::Back(), {"buttons.leave"}}});
    // Asks for the buttons anew on each call, because SetButtonData may change them in between.
    const auto hasCursor = [&](size_t button) { return Cursor().IsCursorAffixedToChildOf(popup.Buttons().at(button)->object); };
    popup.Show();
    popup.SetCurrentSelectable(popup.Buttons()[1]->button());
    Run(0.1);
    Strike(PadPart::South);
    EXPECT_TRUE(popup.IsShowing()) << "it still grows";
    Run(1);
    EXPECT_TRUE(hasCursor(1));

    Strike(PadPart::Left);
    Run(0.3);
    ASSERT_TRUE(hasCursor(0));
    // The cursor stays with the button called back, though the new one is marked as selected. Once
    // back is gone too, it goes to the one that remains.
    popup.SetButtonData({{"buttons.back"}, {"buttons.start", States::Selected}});
    Run(0.3);
    EXPECT_TRUE(hasCursor(0));
    popup.SetButtonData({{"buttons.start", States::Selected}});
    Run(0.3);
    EXPECT_TRUE(hasCursor(0)) << "the other one is gone";
}

TEST_F(PadCursor, LeavesTheWordOfAButtonToBeReadAndIsSeenElsewhere)
{
    BeginSmallMap();
    PutCursor(PlaceOf(0, 0));
    const auto isSeen = [] { return InputSystemCursorOverride::INSTANCE->controllerHoverImage->tint.a > 0; };
    EXPECT_TRUE(isSeen());

    BasicPopup& popup = PopupManager::GetBasicPopup();
    popup.SetButtonData({{"buttons.ok", PopupButtonData::States::Selected}});
    popup.Show();
    Run(1);
    // On a popup's button its own frame marks the place instead of the hover image.
    const Object& frame = Cursor().CurrentAffix().Transform->Get<UIButtonBase>()->selectionObject->object;
    EXPECT_TRUE(frame.IsActive() && !isSeen());
    MoveMouse({300, 300});
    Step(2);
    EXPECT_FALSE(frame.IsActive());
    TakePad();
    popup.Hide();
    Run(1);
    EXPECT_TRUE(isSeen());
}

TEST_F(PadCursor, HoldsItsPlaceWhileItsButtonIsDown)
{
    BeginSmallMap();
    PutCursor(PlaceOf(1, 1));
    const Vec2 place = QuennoriaInput::mousePosition(), goal = View(2, 1).Position();
    // Not released here: the press has to last while the camera moves the map away beneath the
    // cursor.
    Puppet::PressPad(PadPart::South, true);
    Step();
    CameraController::Instance()->CenterOnPosition(goal, 1, {}, true);
    Run(2);
    EXPECT_EQ(QuennoriaInput::mousePosition(), place);
    // Without this the check before would also hold if the camera had never moved.
    EXPECT_LT((Camera::Main()->object.position - goal).Length(), 0.001f);
}

TEST_F(PadCursor, IsCheapAmongManyGraphics)
{
    BeginSmallMap();
    for (int i = 0; i < 600; ++i) AddControl("covered", {20 + 40.0f * float(i % 30), 20 + 35.0f * float(i / 30)}, {30, 30});
    // Covers the whole window and with it the 600 controls. The control ok is added later and lies
    // in front.
    AddSheet("veil", Window::Size() / 2, Window::Size());
    AddControl("ok", {1250, 360}, {40, 40});
    Object& front = Object::Make("Probe", canvas);
    front.Add<Box>();
    front.Add<Probe>();
    const auto looksOf = [](const auto& action) {
        Probe::looks = 0;
        action();
        return Probe::looks;
    };
    Cursor().OverrideToPosition({10, 360});
    Puppet::PushStick(false, {0.5f, 0});
    Step(3);
    EXPECT_EQ(Affix(), "ok");
    // Taken after three frames, so that what the first search may allocate is not counted.
    const size_t allocations = CountedMemory::allocations;
    EXPECT_LE(looksOf([] { Cursor().UpdateControllerOverridePosition(); }), 20);
    EXPECT_EQ(CountedMemory::allocations, allocations);

    Puppet::PushStick(false, {});
    canvas->Find("ok")->Destroy();
    Run(0.5);
    EXPECT_EQ(Affix(), "");
    EXPECT_EQ(looksOf([&] { Step(); }), 1) << "that of Pointing; the cursor has searched in vain already";
    // A search in vain is not repeated while nothing changes, but this change has to start a new
    // one, which finds the controls below.
    canvas->Find("veil")->Destroy();
    Step(2);
    EXPECT_EQ(Affix(), "covered");
}

// A ray that meets the square gives the first point it meets, or from inside the point where it
// leaves. One that passes by gives the outline point closest to it: from 0, 0 to the right that is
// the corner 100, 10. One that points away, from 0, 30 to the left, gives 100, 30.
TEST(Outline, IsMetOrPassed)
{
    const std::array<Vec2, 4> square{{{100, 10}, {100, 50}, {140, 50}, {140, 10}}};
    const auto closest = [&](Vec2 origin, Vec2 direction) {
        const Vec2 point = ClosestOutlinePoint(square, origin, direction.Unit());
        return Vec2{std::round(point.x), std::round(point.y)};
    };
    EXPECT_EQ(closest({0, 30}, {1, 0}), (Vec2{100, 30}));
    EXPECT_EQ(closest({200, 30}, {-1, 0}), (Vec2{140, 30}));
    EXPECT_EQ(closest({120, 30}, {0, 1}), (Vec2{120, 50}));
    EXPECT_EQ(closest({0, 0}, {1, 0}), (Vec2{100, 10}));
    EXPECT_EQ(closest({0, 30}, {-1, 0}), (Vec2{100, 30}));
}

} // namespace cursor_test
