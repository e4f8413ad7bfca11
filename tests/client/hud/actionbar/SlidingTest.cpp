/*
 * Checks how the action bar and its ring behave over time: while they slide, when the selection
 * changes halfway, and when pointer or keys act in those moments. Input comes from a puppet, and
 * Run moves the clock by exact amounts, so a test can place a click 0.05 s into a slide. Many
 * tests share one pattern: shift the camera so that a chosen tile lies under a chosen screen
 * point, click there, wait, and see whether the map or the bar got the click. The last ones count
 * builds, allocations and objects to show that an open bar costs nothing at rest.
 */
#include "client/core/events/GameEvents.h"
#include "client/diagnostics/scripts/Hand.h"
#include "client/hud/resources/ResourceBar.h"
#include "client/ui/screens/UICanvasScalerHelper.h"
#include "client/ui/text/TextLocalizer.h"
#include "logic/commands/MoveCommand.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/core/Options.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Window.h"
#include "stage/input/Input.h"
#include "stage/input/Puppet.h"
#include "tests/client/hud/actionbar/BarTest.h"
#include "tests/support/CountedMemory.h"

#include <random>

namespace sliding_test {

class ActionBar : public BarTest {
protected:
    // The input must be open before a puppet presses anything, and it is closed again with each
    // test so that no key or button stays down for the next.
    ActionBar() { Input::Open({}); }
    ~ActionBar() override { Input::Close(); }

    /// A ring around the middle tile, with buttons of these prices.
    void FillRing(std::initializer_list<float> costs)
    {
        // Hiding first lets a test fill the ring again with other prices.
        Ring().Hide();
        Ring().SetCoordinates({1, 1});
        for (const float cost : costs) {
            // The buttons come from the template and carry no order, so a test can choose their
            // number and prices freely.
            auto& button = *Template::Get("hud/actionbar/RingButton").Make(Ring().buttonContainer->object).Get<UIRoundButton>();
            button.SetCost(cost);
            Ring().AddButton(button);
        }
        // Sorting has to come before showing, because a button's angle follows from its index.
        Ring().SortButtons();
        Ring().Show(true);
    }
    void Strike(Key key)
    {
        for (const bool isDown : {true, false}) {
            // Down and up are separate steps with time between them, so that both are seen. The
            // second at the end lets the focus and the slides come to rest.
            Puppet::PressKey(key, isDown);
            Run(0.05);
        }
        Settle();
    }
    void Click(Vec2 place)
    {
        for (const bool isDown : {true, false}) {
            // The pointer moves before the button changes, so the press lands on this place and
            // not on the last one. There is no waiting afterwards: the caller decides how long the
            // slide goes on.
            Puppet::MovePointer(place);
            Puppet::PressMouse(isDown);
            Run(1.0 / 60);
        }
    }
    /// As quick hands do: they aim while the last tap still has its effect.
    void TapInTurn(const std::vector<WorldCoordinates>& tiles)
    {
        const auto at = [](WorldCoordinates tile) { return Camera::Main()->ToScreen(TileAt(tile).Position()); };
        Vec2 seen = at(tiles.front());
        for (size_t i = 0; i < tiles.size(); ++i) {
            // The next aim is taken before the present click. If that click moves the camera, the
            // next tap still goes to where its tile was seen earlier. For tiles A, B, C, the place
            // of B is read before A is tapped and C before B; min repeats the last tile so that
            // the index stays in range.
            const Vec2 place = std::exchange(seen, at(tiles[std::min(i + 1, tiles.size() - 1)]));
            Click(place);
            Run(0.17);
        }
    }
    // Hidden objects count too, since buttons that were put away but not reused would otherwise go
    // unnoticed.
    static size_t CountObjects() { return UIManager::Instance->object.Below<Box>(Hidden::Include).size(); }
    static bool ShowsAllButtons()
    {
        // Being on is not enough, as a button may still be fading in. An empty bar passes, so
        // callers check the names as well.
        return std::ranges::all_of(Bar().Buttons(),
                                   [](const auto& button) { return button->IsOn() && button->cnvsGrp->alpha == 1; });
    }
};

TEST_F(ActionBar, ARefreshDuringTheSlideIsMadeUpFor)
{
    OpenPlace("f1/city", LearnAll);
    for (const bool isCompact : {false, true}) {
        SetCompact(isCompact);
        SelectTile();
        // The names are taken right after the selection, before anything has slid, and are the
        // measure for what must be there at the end.
        const std::vector<std::string> all = ButtonNames();
        // A tenth of a second puts the refresh into the middle of the slide. The three seconds
        // after it leave time for a postponed rebuild.
        Run(0.1);
        MapRenderer::Current()->Refresh(false);
        Run(3);
        // With fewer buttons the comparison would prove little.
        EXPECT_THAT(all, testing::SizeIs(testing::Gt(3)));
        EXPECT_EQ(ButtonNames(), all);
        EXPECT_TRUE(ShowsAllButtons());
    }
}

TEST_F(ActionBar, WhenASelectedBuildingVanishesItsTileIsSelected)
{
    OpenPlace("f1/farm", LearnAll);
    TileData& data = *MapDataExtensions::GetTile(Match().Map, {1, 1});
    for (const bool isWholeMapDrawn : {false, true}) {
        SelectTile();
        Settle();
        ASSERT_EQ(Bar().GetMode(), InteractionBar::Mode::Building);
        // The farm is taken out of the data and kept, so that it can be put back for the second
        // round, which needs a building to start from.
        const auto farm = std::exchange(data.improvement, nullptr);
        // A building can vanish by a redraw of its tile alone or of the whole map, and the bar
        // must notice both.
        isWholeMapDrawn ? MapRenderer::Current()->Refresh(true) : TileAt({1, 1}).Render();
        Settle();
        EXPECT_EQ(Bar().GetMode(), InteractionBar::Mode::Tile);
        EXPECT_TRUE(Bar().IsShowing());
        data.improvement = farm;
        MapRenderer::Current()->Refresh(true);
    }
}

TEST_F(ActionBar, TheRingStandsAboveTheTileAndFromFiveOnAllRound)
{
    OpenPlace("f1");
    const auto expectAt = [](size_t index, Vec2 place) {
        EXPECT_LT((Ring().Buttons()[index]->rectTransform().position - place).Length(), 0.1f) << index;
    };
    // Three buttons sit 90 from the centre: (0, 90) is straight up, and (75.7, 48.6) has the same
    // length, about 57 degrees to the side. The background covers 165 degrees of the circle.
    FillRing({1, 2, 3});
    expectAt(0, {-75.7f, 48.6f});
    expectAt(1, {0, 90});
    expectAt(2, {75.7f, 48.6f});
    EXPECT_FLOAT_EQ(Ring().backgroundFill->amount, 165.0f / 360);
    FillRing({1, 1, 1, 1, 1});
    // Five share the full circle, 72 degrees apart, so the second lies 18 degrees above the
    // horizontal: 90 * cos 18 is 85.6 and 90 * sin 18 is 27.8.
    expectAt(1, {85.6f, 27.8f});
    EXPECT_EQ(Ring().backgroundFill->amount, 1);
    FillRing({1, 1, 1, 1, 1, 1, 1, 1, 1});
    // Nine need more room, so the radius grows from 90 to 100.
    expectAt(0, {0, 100});
}

TEST_F(ActionBar, AButtonOfTheRingIsKnownByItsPlaceAfterSorting)
{
    OpenPlace("f1");
    // Sorted, the prices are 2, 3, 5.
    FillRing({5, 2, 3});
    UIRoundButton& first = *Ring().Buttons().front();
    EXPECT_EQ(first.Cost(), 2);
    first.OnEnter.Dispatch(first.id, nullptr);
    // Hovering moves the button to the end of its parent's children, so their order no longer
    // tells its place. The step by one must still lead from 2 to 3.
    EXPECT_EQ(Ring().buttonContainer->object.Children().back(), &first.object);
    Ring().MoveSelectedButton(1);
    EXPECT_EQ(Focus::Selected()->object.Get<UIRoundButton>()->Cost(), 3);

    // A held button keeps the map from taking the same press. Clearing the ring removes the button
    // before it is let go, so the clearing itself has to hand the input back.
    first.OnDown.Dispatch(first.id, nullptr);
    EXPECT_FALSE(InputManager::IsEnabled(InputType::Map));
    Ring().Clear();
    EXPECT_TRUE(InputManager::IsEnabled(InputType::Map));
}

TEST_F(ActionBar, NoPressGoesThroughARingThatUnfolds)
{
    OpenPlace("f1/city", LearnAll);
    SelectTile();
    Settle();
    // Measured while the ring is fully open, so the later clicks aim at where the button is going
    // to be.
    const Vec2 last = Bar().Buttons().back()->rectTransform().World().Center();
    const auto placeOfCity = [] { return Camera::Main()->ToScreen(TileAt({1, 1}).Position()); };
    // The delays fall before, during and after the unfolding, both with a card that has to leave
    // first and without one.
    for (const bool hadCard : {false, true})
        for (const double passed : {0.05, 0.1, 0.2, 0.4}) {
            SCOPED_TRACE(Format("{0} s, card {1}", passed, hadCard));
            InputEvents::OnSelectionCleared.Raise();
            if (hadCard) SelectTile({2, 1}); // it slides out first, and the ring comes later
            Settle();
            Click(placeOfCity());
            Run(passed);
            Click(last);
            // The early click must reach neither the map beneath, which would select another tile,
            // nor the button, which would open its popup.
            EXPECT_EQ(ClientInteraction::Current()->SelectedTile(), &TileAt({1, 1}));
            EXPECT_FALSE(Popup()) << "nobody has read it yet";
        }
    // The counter-check: once the ring is open, the same place does open the popup, so the clicks
    // above were aimed at a real button.
    Settle();
    Click(last);
    EXPECT_TRUE(Popup());
}

TEST_F(ActionBar, NoPressGoesThroughItsPlaceWhileItChanges)
{
    OpenPlace("f1/fruit+warrior", [](TestMatch& match) { match.Tile(1, 1).unit->health = 30; });
    SetCompact(true);
    SelectUnit();
    Settle();
    const Vec2 recover = Button("recover").rectTransform().World().Center();
    Camera& camera = *Camera::Main();
    for (const double passed : {0.05, 0.1, 0.15, 0.2}) {
        InputEvents::OnSelectionCleared.Raise();
        // Another selection comes first, so that the unit's card has to replace one that is
        // already there.
        SelectTile({2, 2});
        Settle();
        // Moves the camera by the distance between tile (1, 0) and the ground now under the
        // button. That tile then lies below the button, and a click that fell through would send
        // the unit there or end its selection.
        camera.object.SetPosition(camera.object.position + TileAt({1, 0}).Position() - camera.ToWorld(recover)); // in reach
        SelectUnit();
        Run(passed);
        Click(recover);
        EXPECT_EQ(ClientInteraction::Current()->SelectedUnit(), TileAt({1, 1}).GetUnit()) << passed;
    }
}

TEST_F(ActionBar, AnotherLanguageChangesNothingButTheWords)
{
    OpenPlace("f1/city", LearnAll);
    // The first key switches the bar to choosing by keys, without which there would be no focus to
    // lose.
    Strike(Key::Right); // from now on by keys
    for (const bool isCompact : {false, true}) {
        SetCompact(isCompact);
        // The round before has ended in German, so the language is set back before the texts are
        // built.
        SettingsUtils::Language.Set("en");
        SelectTile();
        Settle();
        Bar().ShowKeySelection(true);
        const Control* const focused = Focus::Selected();
        // The number of builds is compared afterwards: new words have to go into the existing
        // labels, because a rebuild would lose the focus and play the slide again.
        const int32_t builds = Bar().BuildCount();
        ASSERT_TRUE(focused);
        SettingsUtils::Language.Set("de-DE");
        // Read without any waiting, so the texts must change within the event of the setting.
        EXPECT_THAT(Bar().header->text, testing::HasSubstr("Stadt"));
        EXPECT_EQ(Bar().description->text, Localization::Get("tooltip.tile.road"));
        EXPECT_EQ(Button("train_Rider").label->Text(), Localization::Get("unit.names.rider"));
        Settle();
        EXPECT_EQ(Bar().BuildCount(), builds);
        EXPECT_EQ(Focus::Selected(), focused);
        EXPECT_EQ(Bar().IsShowingQuickActions(), !isCompact);
    }
}

TEST_F(ActionBar, TheCameraMakesRoomForTheRing)
{
    OpenPlace("f1/city", [](TestMatch& match) { match.Player(1).availableTech.push_back(TechData::Type::Riding); });
    const Rect window = Rect::Between({}, Window::Size());
    // The two opposite corners cover all four edges. In each the ring would stick out of the
    // window if the camera stayed where it is.
    for (const Vec2 corner : {window.LowerLeft(), window.UpperRight()}) {
        InputEvents::OnSelectionCleared.Raise();
        Settle();
        Camera& camera = *Camera::Main();
        camera.object.SetPosition(camera.object.position + TileAt({1, 1}).Position() - camera.ToWorld(corner));
        SelectTile();
        Run(2);
        EXPECT_FALSE(Bar().Covers(camera.ToScreen(TileAt({1, 1}).Position())));
        // The whole button has to be free, so its four corners are tested against both the window
        // and the card.
        for (const Ref<UIRoundButton>& button : Bar().Buttons())
            for (const Vec2 point : button->rectTransform().Corners()) {
                EXPECT_TRUE(window.Contains(point));
                EXPECT_FALSE(Bar().Covers(point));
            }
    }
}

TEST_F(ActionBar, TheResourcesPushTheMapOnlyWhereTheyAre)
{
    std::vector<std::string> rows(9, "f f f f f f f f f");
    rows.front() = "f1/city f f f f f f f f2/city";
    rows[4] = "f f f f f1/fruit+warrior f f f f";
    OpenDrawn(rows, LearnAll);
    const Vec2 window = Window::Size();
    Camera& camera = *Camera::Main();
    const Tile& fruit = TileAt({4, 4});
    const Rect resources = ResourceBar::GetInstance()->tab->World();
    // At the left and right the ring may reach the top of the window, while in the middle it has
    // to stay below the resources. The tile starts 40 below the top each time, so the camera must
    // move.
    for (const auto& [x, free] : {std::pair{250.0f, window.y}, {window.x / 2, resources.y}, {window.x - 250, window.y}}) {
        SCOPED_TRACE(x);
        InputEvents::OnSelectionCleared.Raise();
        Settle();
        CameraController::Instance()->SetPosition(camera.object.position + fruit.Position() - camera.ToWorld({x, window.y - 40}));
        SelectUnit({4, 4});
        Run(2);
        EXPECT_LE(camera.ToScreen(fruit.GetUnit()->HeadPosition() + Vec2{0, 0.1f}).y, window.y) << "the hat, too";
        SelectTile({4, 4});
        Run(2);
        const float scale = 1 / UICanvasScalerHelper::GetInvertedUIScale();
        // The ring's reach is in canvas units and is scaled to the screen before it is added. The
        // camera should move just far enough for the ring's top to meet the free edge, within 10.
        EXPECT_NEAR(camera.ToScreen(fruit.VisualCenter()).y + Ring().Reach().UpperRight().y * scale, free, 10);
        // The push goes straight down and must not shift the tile sideways.
        EXPECT_NEAR(camera.ToScreen(fruit.Position()).x, x, 2);
    }
}

TEST_F(ActionBar, WhoTurnsThePhoneStillSeesTheSelectedUnit)
{
    const Vec2 before = Window::Size();
    // Upright before the match opens, so that the bar is laid out for the narrow window first.
    Window::Resize(720, 1280);
    OpenPlace("f1/fruit+warrior");
    SetCompact(true);
    SelectUnit();
    Settle();
    const auto isClear = [] { return !Bar().Covers(Camera::Main()->ToScreen(TileAt({1, 1}).Position())); };
    Camera& camera = *Camera::Main();
    // At (360, 500) the unit is clear of the card in the tall window. Turned, the window is only
    // 720 high, so the same view would no longer be sure to keep it clear.
    camera.object.SetPosition(camera.object.position + TileAt({1, 1}).Position() - camera.ToWorld({360, 500}));
    EXPECT_TRUE(isClear());
    Window::Resize(1280, 720);
    Run(2);
    EXPECT_TRUE(isClear());
    // The window outlives the test, so it gets its old size back.
    Window::Resize(int(before.x), int(before.y));
}

TEST_F(ActionBar, ClicksOnBareGroundLeaveTheMapUnderTheHand)
{
    std::vector<std::string> rows(9, "f f f f f f f f f");
    rows.front() = "f1/city f f f f f f f f2/city";
    OpenDrawn(rows);
    CameraController::Instance()->SetPosition(TileAt({4, 4}).Position());
    const Object& camera = Camera::Main()->object;
    for (const float zoom : {0.0f, 0.2f, 0.6f}) {
        CameraController::Instance()->SetCameraZoom(zoom);
        Settle();
        Click({640, 400});
        Settle();
        for (float x = 30; x < 600; x += 60)
            for (const float y : {15.0f, 60.0f, 112.0f, 145.0f, 180.0f}) {
                // Low points are clicked with no selection, since the card is about to rise there.
                // Higher ones are clicked with the bar open, and if the last click has closed it,
                // one in the middle brings it back.
                if (y < 112)
                    InputEvents::OnSelectionCleared.Raise(), Settle(); // where the card is about to come
                else if (!Bar().ShouldShow())
                    Click({640, 400}), Settle(); // the last one has ended the selection
                // A point on a button or card is not bare ground, so it is left out.
                if (Canvas::HitAt({x, y})) continue;
                SCOPED_TRACE(Format("{0}, {1}, zoom {2}", x, y, zoom));
                const Vec2 before = camera.position;
                Vec2 last = before;
                int framesMoved = 0;
                Click({x, y});
                for (int frame = 0; frame < 60; ++frame) {
                    Run(1.0 / 60);
                    // Counts the frames in which the camera moved, by comparing it with its place
                    // one frame earlier.
                    framesMoved += std::exchange(last, camera.position) != camera.position;
                }
                // Two limits: the map may give way by half a tile at most, and within 8 of the 60
                // frames, so it does not drift off while the hand is still there.
                EXPECT_LE((camera.position - before).Length(), MapRenderer::TILE_WIDTH_HALF + 0.02f);
                EXPECT_LE(framesMoved, 8);
            }
    }

    // The push is caught after three frames, while it is still going on. A click must stop it
    // where it is, so hardly any distance may be added afterwards.
    CameraController::Instance()->Nudge({0, 1});
    Run(3.0 / 60);
    const Vec2 held = camera.position;
    Click({640, 450});
    EXPECT_LT((camera.position - held).Length(), 0.2f) << "a press ends it";
}

TEST_F(ActionBar, AHandDoesNotTapWhereTheBarIsAboutToBe)
{
    const WorldCoordinates target{0, 0};
    // Seven heights from 80 to 200 move the target through the strip at the bottom where the bar
    // comes up.
    for (float y = 80; y <= 200; y += 20) {
        SCOPED_TRACE(y);
        OpenDrawn({"f2/city f f+rider1", "f f f", "f f f1/city"}, [](TestMatch& match) {
            UnitState& rider = *match.Tile(2, 2).unit;
            rider.moved = rider.attacked = false;
            rider.health = 30; // so it has a tray
        });
        Camera& camera = *Camera::Main();
        camera.object.SetPosition(camera.object.position + TileAt(target).Position() - camera.ToWorld({300, y}));
        // The hand plays the order with real mouse input, first the unit and then its target. If
        // it tapped too early or under the bar, the rider would not arrive.
        const Task<> giving = Hands::Give(Hand::Mouse, std::make_shared<MoveCommand>(1, UnitAt({2, 2}), target));
        RunUntil([&] { return giving.IsDone(); });
        Settle();
        EXPECT_TRUE(TileAt(target).GetUnit());
    }
}

/// Its card comes under the finger that reaches for the next one.
TEST_F(ActionBar, WhoTapsSeveralUnitsInTurnDoesNotSendTheFirstInPlaceOfTheSecond)
{
    constexpr WorldCoordinates FIRST{2, 2}, SECOND{1, 1}, TARGET{2, 1}; // of the second
    // Thirteen heights, because whether the card catches a tap depends on how low the tiles lie.
    for (float y = 20; y <= 200; y += 15) {
        SCOPED_TRACE(y);
        OpenDrawn({"f f f f", "f f f1+rider f", "f f1+warrior f1 f", "f1/city f f f2/city"}, [](TestMatch& match) {
            for (const WorldCoordinates own : {FIRST, SECOND}) {
                UnitState& unit = *match.Tile(own.x, own.y).unit;
                unit.moved = unit.attacked = false;
                unit.health = 30; // so it has a tray
            }
        });
        CameraController& camera = *CameraController::Instance();
        camera.SetPosition(camera.object.position + TileAt(SECOND).Position() - Camera::Main()->ToWorld({300, y}));
        Run(0.5);
        // The id is kept because it still names the rider if it moves, which its place would not.
        const uint32_t first = UnitAt(FIRST).id;
        // The target lies next to both units. If the card swallowed the second tap, the rider
        // would still be selected and the third tap would send it. The test asks only that this
        // does not happen, not that the warrior moves.
        TapInTurn({FIRST, SECOND, TARGET});
        Settle();
        for (const auto& command : Match().CommandStack)
            if (const auto* const move = dynamic_cast<const MoveCommand*>(command.get())) EXPECT_NE(move->UnitId, first);
    }
}

/// Its card comes under the finger that sends the unit, and the next tap is for something else.
TEST_F(ActionBar, WhoGoesOnAfterAnOrderDoesNotSendTheUnitThereWhenTheCardGotTheOrder)
{
    constexpr WorldCoordinates UNIT{2, 2}, TARGET{1, 1}, NEXT{3, 3};
    int missed = 0;
    for (float y = 20; y <= 200; y += 15) {
        SCOPED_TRACE(y);
        OpenDrawn({"f f f f1", "f f f1+warrior f", "f f f f", "f1/city f f f2/city"}, [&](TestMatch& match) {
            UnitState& unit = *match.Tile(UNIT.x, UNIT.y).unit;
            unit.moved = unit.attacked = false;
        });
        CameraController& camera = *CameraController::Instance();
        camera.SetPosition(camera.object.position + TileAt(TARGET).Position() - Camera::Main()->ToWorld({300, y}));
        Run(0.5);
        TapInTurn({UNIT, TARGET, NEXT});
        Settle();
        EXPECT_FALSE(TileAt(NEXT).GetUnit());
        // At this height the order got through and there is nothing more to check. Otherwise the
        // card took the tap on the target, and the following tap has to select its tile instead of
        // moving the warrior there.
        if (TileAt(TARGET).GetUnit()) continue;
        ++missed;
        EXPECT_EQ(Bar().Coordinates(), NEXT) << "that is selected";
    }
    // Without a single missed order the checks for that case would not have run at all.
    EXPECT_GT(missed, 0);
}

/// With the card a quick hand has missed what it meant, be that on the map or beside it.
TEST_F(ActionBar, WhoTapsTheCardGoesOnAndWhoClosesAPopupOverItComesBackToTheUnit)
{
    struct Case {
        WorldCoordinates unit;
        bool hasPopup;
        double pause;
        bool isSent;
    };
    constexpr WorldCoordinates MIDDLE{6, 6}, CORNER{0, 0};
    std::vector<std::string> rows(13, "f f f f f f f f f f f f f");
    rows.front() = "f1/city f f f f f f f f f f f f2/city";
    // Closing a popup is no missed tap, so the next one sends the unit at once. After a tap on the
    // card itself, one that follows 0.17 s later sends nothing, but after half a second it is an
    // order again.
    for (const Case& c : {Case{MIDDLE, true, 0.17, true}, Case{MIDDLE, false, 0.17, false}, Case{CORNER, false, 0.17, false},
                          Case{CORNER, false, 0.5, true}}) {
        SCOPED_TRACE(Format("{0}, popup {1}, {2} s", c.unit, c.hasPopup, c.pause));
        OpenDrawn(rows, [&](TestMatch& match) {
            UnitState& unit = match.AddUnit(1, UnitData::Type::Warrior, c.unit.x, c.unit.y);
            unit.moved = unit.attacked = false;
            unit.health = 30; // so it has a tray
        });
        SetCompact(true);
        LookAt(c.unit);
        Settle();
        Click(Camera::Main()->ToScreen(TileAt(c.unit).Position()));
        Settle();
        if (c.hasPopup) Click(Bar().infoIcon->object.Get<Box>()->World().Center()), Settle();
        const Box& pressed = c.hasPopup ? *Popup()->Buttons().back()->object.Get<Box>() : *Bar().topBarContainer;
        const Vec2 place = pressed.World().Center();
        // Confirms the setting: around the middle unit there is map under the pressed place, and
        // at the corner there is none. Both must behave the same.
        EXPECT_EQ(bool(ClientInteraction::TileAtScreenPosition(place)), c.unit == MIDDLE);
        Click(place);
        // The place is still under the card after the click, so the card has not closed or moved
        // away.
        EXPECT_TRUE(Bar().Covers(place));
        Run(c.pause);
        const Tile& target = TileAt({c.unit.x + 1, c.unit.y});
        Click(Camera::Main()->ToScreen(target.Position()));
        Settle();
        EXPECT_EQ(bool(target.GetUnit()), c.isSent);
    }
}

TEST_F(ActionBar, SpaceLeadsFromAUnitToItsButtonsAndOnToItsTile)
{
    OpenPlace("f1/fruit+warrior", [](TestMatch& match) {
        LearnAll(match);
        match.Tile(1, 1).unit->health = 30;
    });
    // Marking stands in for moving the key cursor there. Nothing is selected yet, so the first
    // Space has something to choose.
    ClientInteraction::Current()->SetMarkedTile(&TileAt({1, 1}), true);
    const auto focused = [] { return Focus::Selected() ? Focus::Selected()->object.name : "nothing"; };
    Strike(Key::Space);
    EXPECT_EQ(Bar().GetMode(), InteractionBar::Mode::Unit);
    EXPECT_EQ(focused(), "nothing");
    Strike(Key::Space);
    // The first Space selects the unit and leaves the focus empty, and the second enters its
    // buttons.
    EXPECT_EQ(focused(), "Order_recover");
    Strike(Key::Right);
    EXPECT_EQ(focused(), "Order_disband");
    Strike(Key::Up);
    EXPECT_EQ(focused(), "Info");
    Strike(Key::Down);
    // Coming down from the info button leads to the first button and not back to the one that was
    // left.
    EXPECT_EQ(focused(), "Order_recover");
    Strike(Key::Space);
    EXPECT_EQ(Bar().GetMode(), InteractionBar::Mode::Tile);
    EXPECT_EQ(focused(), ButtonNames().at(0));
    Strike(Key::Escape);
    EXPECT_FALSE(Bar().ShouldShow());

    // Select, enter the buttons, press the first: the three keys together give the order to
    // recover.
    for (const Key key : {Key::Space, Key::Space, Key::Return}) Strike(key);
    ASSERT_THAT(Match().CommandStack, testing::Not(testing::IsEmpty()));
    EXPECT_EQ(Match().CommandStack.back()->GetCommandType(), CommandType::Recover);
    EXPECT_FALSE(Popup()); // that Return has not asked to end the turn
}

TEST_F(ActionBar, AnotherSelectionIsBuiltTwiceAtMostAndAnOpenBarNeverAgain)
{
    OpenPlace("f1/city", LearnAll);
    SelectTile({0, 0});
    Settle();
    // Counted after another tile has settled, so the difference covers the change of selection
    // alone.
    const int32_t before = Bar().BuildCount();
    SelectTile();
    EXPECT_TRUE(Bar().HasButtons());
    Run(5);
    // Two builds are allowed for the change. Any more during the five seconds would mean that the
    // open bar keeps rebuilding itself.
    EXPECT_LE(Bar().BuildCount() - before, 2);
}

TEST_F(ActionBar, AFrameWithAnOpenBarAllocatesNoMoreThanOneWithout)
{
    OpenPlace("f1/city", LearnAll);
    const auto allocationsAtRest = [&] {
        // Slides and first-time allocations have to be over before the counted second begins.
        Run(5);
        const size_t before = CountedMemory::allocations;
        Run(1);
        return CountedMemory::allocations - before;
    };
    // Has to be measured before the selection, as it is the standard for the open bar.
    const size_t without = allocationsAtRest();
    SelectTile();
    EXPECT_LE(allocationsAtRest(), without);
}

TEST_F(ActionBar, WhateverHappensDuringItsSlidesItEndsWithTheLastSelection)
{
    OpenPlace("f1/fruit+warrior", [](TestMatch& match) {
        match.Player(1).availableTech.push_back(TechData::Type::Riding);
        match.Tile(1, 1).unit->health = 30;
    });
    // A fixed seed gives the same thousand steps on each run, so a failure at some step can be
    // repeated.
    std::mt19937 random(7);
    std::map<int, size_t> objectsAfter;
    for (int step = 1; step <= 1000; ++step) {
        switch (random() % 6) {
        case 0:
            SelectUnit();
            break;
        case 1:
            InputEvents::OnSelectionCleared.Raise();
            break;
        case 2:
            MapRenderer::Current()->Refresh(false);
            break;
        case 3:
            GameEvents::OnTurnStarted.Raise();
            break;
        default:
            // Two of the six outcomes land here, on one of the four tiles from (0, 0) to (1, 1).
            // The braces fix the order of the two draws, so x is drawn first.
            SelectTile({static_cast<int32_t>(random() % 2), static_cast<int32_t>(random() % 2)});
        }
        // Between 0 and 11 frames, so the next event often falls into a slide that has not ended,
        // or into the same frame.
        Run(static_cast<double>(random() % 12) / 60);
        if (step % 20) continue;

        SCOPED_TRACE(step);
        // Taken before the bar has come to rest. The names must be right already and must not
        // change while it settles.
        const std::vector<std::string> wanted = ButtonNames();
        Settle();
        ASSERT_FALSE(Bar().ShouldRefresh());
        ASSERT_EQ(Bar().object.IsActive(), Bar().ShouldShow());
        ASSERT_EQ(ButtonNames(), wanted);
        ASSERT_TRUE(ShowsAllButtons());
        // Hidden buttons are counted as well, so none of an earlier selection may be left anywhere
        // in the HUD.
        ASSERT_EQ(HudScreen::Current()->object.Below<ButtonOrder>(Hidden::Include).size(), wanted.size());
        ASSERT_TRUE(InputManager::IsEnabled(InputType::Map));
        if (step != 100 && step != 1000) continue;
        // Both counts are taken with the same tile selected and at rest, so they can be compared.
        SelectTile({0, 0});
        Run(5);
        objectsAfter[step] = CountObjects();
    }
    // By step 100 whatever is kept for reuse should exist. More objects after 900 further steps
    // would mean that some are left behind.
    EXPECT_EQ(objectsAfter[1000], objectsAfter[100]);
}

} // namespace sliding_test
