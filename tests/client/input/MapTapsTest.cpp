/*
 * Plays on small boards as a player would and checks what each tap, click, key or pad button
 * amounts to: a selection, an order, or nothing. The cases build a board, act through Hands,
 * Gestures or Puppet, let frames pass and compare Outcome, which puts the orders sent or the
 * selection into words. Orders are only recorded and leave the board as it is, so a case can go on
 * with the same units. Further cases cover the camera, the damage shown before a fight, popups and
 * the interface around the map.
 */
#include "client/assets/backdrops/SunriseBg.h"
#include "client/assets/effects/DamageIndicator.h"
#include "client/assets/effects/TileMark.h"
#include "client/core/settings/Config.h"
#include "client/core/settings/SystemManager.h"
#include "client/diagnostics/scripts/Gestures.h"
#include "client/hud/HudButtonBar.h"
#include "client/hud/worldicons/UIWorldIconContainer.h"
#include "client/input/cursor/InputSystemCursorOverride.h"
#include "client/mapview/cities/City.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/ScalingUtils.h"
#include "client/ui/screens/UIManager.h"
#include "logic/commands/AttackCommand.h"
#include "logic/commands/MoveCommand.h"
#include "logic/queries/BattleHelpers.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/Image.h"
#include "tests/client/input/HandsTest.h"

namespace map_taps_test {

// Named after what they are to player 1 on the board of BeginSkirmish, and right only for it. Its
// last string is the row y = 0, so the warrior in the first string stands on 3 3.
constexpr WorldCoordinates OWN{1, 1}, FRIEND{0, 1}, NEAR_ENEMY{2, 1}, FAR_ENEMY{3, 3}, UNSEEN_ENEMY{3, 0}, REACHABLE{1, 2},
    FREE{0, 3}, OTHER_FREE{1, 3}, CLOUD{3, 2};

class MapTaps : public HandsTest {
protected:
    void BeginSkirmish()
    {
        Begin({"f           f           f           f+warrior2", "f           f           f           f         ",
               "f1+warrior  f1+warrior  f+warrior2  f         ", "f1/city     f1          f           f+warrior2"});
        // Two things player 1 must not learn from a tap: what lies beneath the cloud on 3 2, and
        // that a warrior stands on 3 0.
        match->Tile(CLOUD.x, CLOUD.y).SetExplored(1, false);
        match->Tile(UNSEEN_ENEMY.x, UNSEEN_ENEMY.y).unit->AddEffect(UnitEffect::Invisible);
        for (TileData& tile : match->Map.tiles)
            if (tile.unit) tile.unit->moved = tile.unit->attacked = false;
        Map().Refresh(true);
    }
    void Choose(Hand hand, WorldCoordinates tile) { Do(Hands::Choose(hand, tile)); }
    Vec2 At(WorldCoordinates tile) { return PlaceOf(tile.x, tile.y); }
    const UnitState& UnitAt(WorldCoordinates tile) { return *match->Tile(tile.x, tile.y).unit; }
    std::vector<uint8_t> Bytes(const CommandBase& command) { return CommandBase::ToByteArray(command, match->Version); }
    static bool ShowsDamage() { return Interaction().damageIndicator->object.IsActive(); }
};

TEST_F(MapTaps, EveryHandMakesTheSameOfATap)
{
    // outOfTurn is filled in just where the answer depends on the turn: with OWN selected, a tap
    // on REACHABLE is a move in turn and a plain selection of tile 1 2 out of it.
    struct Case {
        std::optional<WorldCoordinates> selected;
        WorldCoordinates tapped;
        std::string inTurn;
        std::optional<std::string> outOfTurn; // where that is something else
    };
    // A second tap on the same place goes one layer down: from the unit on 1 1 to its tile, and
    // from a selected bare tile to nothing.
    std::vector<Case> cases{
        {{}, REACHABLE, "tile 1 2"},
        {{}, NEAR_ENEMY, "unit 2 1"},
        {FREE, FREE, ""},
        {FREE, REACHABLE, "tile 1 2"},
        {FREE, NEAR_ENEMY, "unit 2 1"},
        {OWN, OWN, "tile 1 1"},
        {OWN, REACHABLE, "move", "tile 1 2"},
        {OWN, NEAR_ENEMY, "attack", "unit 2 1"},
        {NEAR_ENEMY, NEAR_ENEMY, "tile 2 1"},
        {NEAR_ENEMY, REACHABLE, "tile 1 2"},
        {NEAR_ENEMY, OWN, "unit 1 1"},
    };
    // These five answers are the same whatever was selected before, so four selections add 20
    // cases to the 11 above. The invisible warrior has to answer like an empty tile.
    for (const std::optional<WorldCoordinates> selected : {std::optional<WorldCoordinates>(), {FREE}, {OWN}, {NEAR_ENEMY}})
        cases.insert(cases.end(), {{selected, CLOUD, ""},
                                   {selected, OTHER_FREE, "tile 1 3"},
                                   {selected, FRIEND, "unit 0 1"},
                                   {selected, FAR_ENEMY, "unit 3 3"},
                                   {selected, UNSEEN_ENEMY, "tile 3 0"}});
    for (const Hand hand : ALL_HANDS)
        for (const bool isInTurn : {true, false}) {
            BeginSkirmish();
            match->CurrentPlayerIndex = isInTurn ? 0 : 1;
            // All 31 cases run on one board, which works because an order is only recorded; the
            // selection and the list are emptied before each.
            for (const Case& c : cases) {
                Interaction().ClearSelection();
                sent.clear();
                if (c.selected) Choose(hand, *c.selected);
                const bool isUnitAgain = c.selected == c.tapped && Interaction().SelectedUnit();
                if (hand == Hand::Keys && isUnitAgain) Choose(hand, c.tapped); // leads to the info button first
                Choose(hand, c.tapped);
                EXPECT_EQ(Outcome(), isInTurn ? c.inTurn : c.outOfTurn.value_or(c.inTurn))
                    << Format("{0}, in turn {1}: {2}, then {3}", hand, isInTurn,
                              c.selected.value_or(WorldCoordinates::NULL_COORDINATES), c.tapped);
            }
        }
}

TEST_F(MapTaps, ATapMeansWhatIsDrawnThereAndTheNextOneWhatThatHides)
{
    Vec2 head{0, 0.65f}; // above the feet, and over the tile behind
    // A picture 0.4 wide and 1 high, made of two triangles, tall enough that its upper part covers
    // the tile one further in both x and y. It is static because the renderers are given its
    // address.
    static const Sprite tall{.corners = {{-0.2f, 0}, {0.2f, 0}, {0.2f, 1}, {-0.2f, 1}}, .triangles = {0, 1, 2, 0, 2, 3}};
    const auto tapHead = [&](WorldCoordinates tile) {
        const Vec2 place = Camera::Main()->ToScreen(View(tile.x, tile.y).Position() + head);
        Do(Gestures::Tap(Hand::Finger, place));
        Run(0.5);
        return Outcome();
    };
    const auto raise = [&](WorldCoordinates tile) {
        Unit& unit = *View(tile.x, tile.y).GetUnit();
        unit.object.Get<SkinVisualsReference>()->visualParts.front().visualPart->SetSprite(&tall);
    };
    using Outcomes = std::vector<std::string>;
    const auto tapThrice = [&](WorldCoordinates tile) { return Outcomes{tapHead(tile), tapHead(tile), tapHead(tile)}; };

    BeginSkirmish();
    for (const WorldCoordinates tile : {FRIEND, NEAR_ENEMY, UNSEEN_ENEMY}) raise(tile);
    // First the unit, then its own tile, then whatever lies behind. For 2 1 that is 3 2, the
    // cloud, so the third tap selects nothing.
    EXPECT_EQ(tapThrice(NEAR_ENEMY), (Outcomes{"unit 2 1", "tile 2 1", ""})) << "behind it there is only a cloud";
    EXPECT_EQ(tapHead(UNSEEN_ENEMY), "") << "and beside the map nothing";
    // Out of turn no move can get in between, so the third tap reaches 1 2 behind the friend's
    // head. In turn, with OWN selected, the same point is a target with a ring, and the order goes
    // before the unit drawn over it.
    match->CurrentPlayerIndex = 1;
    EXPECT_EQ(tapThrice(FRIEND), (Outcomes{"unit 0 1", "tile 0 1", "tile 1 2"}));
    match->CurrentPlayerIndex = 0;
    Interaction().ClearSelection();
    Choose(Hand::Finger, OWN);
    EXPECT_EQ(tapHead(FRIEND), "move") << "there is a ring";

    BeginSkirmish();
    raise(OWN);
    // Tile 2 2 is a target of the unit just selected, but the point lies on that unit's own
    // picture, so the taps go down through the layers and send no move.
    head.y = 0.38f; // where the ring behind begins
    EXPECT_EQ(tapThrice(OWN), (Outcomes{"unit 1 1", "tile 1 1", "tile 2 2"})) << "nobody is sent away by a tap on themselves";

    Begin({"f       f  f", "f       f  f", "f1/city f  f"});
    dynamic_cast<City&>(*View(0, 0).GetImprovement()).cityRenderer->GetSpriteRenderers().front()->SetSprite(&tall);
    // With two layers the taps take turns: city tile, tile behind, city tile. Once the city's tile
    // is unexplored its picture catches nothing, and the first tap already reaches 1 1.
    EXPECT_EQ(tapThrice({0, 0}), (Outcomes{"tile 0 0", "tile 1 1", "tile 0 0"}));
    match->Tile(0, 0).SetExplored(1, false);
    Map().Refresh(true);
    Interaction().ClearSelection();
    EXPECT_EQ(tapHead({0, 0}), "tile 1 1");
}

TEST_F(MapTaps, WhatMovesTheMapIsNoTapOfAnyFingerThatWasDown)
{
    // 0.15 inch in pixels of this screen, far enough to make a finger's tap a swipe. The mouse
    // below moves 0.8 of that while pressed, 0.12 inch, and still clicks.
    const Vec2 slip{0.15f * ScalingUtils::GetDPI(), 0};
    BeginSkirmish();
    Choose(Hand::Finger, OWN);
    Puppet::PutFinger(0, At(REACHABLE) - slip), Step();
    Puppet::LiftFinger(0, At(REACHABLE)), Step(2);
    EXPECT_EQ(Outcome(), "unit 1 1") << "a swipe";

    // The first finger stays still throughout and lifts last, on a target; that the other one
    // moved is enough to spoil its tap too.
    Puppet::PutFinger(0, At(REACHABLE)), Puppet::PutFinger(1, At(FREE)), Step();
    Puppet::MoveFinger(1, At(FREE) - slip), Step();
    Puppet::LiftFinger(1, At(FREE) - slip), Step();
    Puppet::LiftFinger(0, At(REACHABLE)), Step(2);
    EXPECT_EQ(Outcome(), "unit 1 1") << "a zoom";

    MoveMouse(At(REACHABLE) - slip * 0.8f);
    Puppet::PressMouse(true), Step();
    MoveMouse(At(REACHABLE));
    Puppet::PressMouse(false), Step(2);
    EXPECT_EQ(Outcome(), "move") << "the mouse";
}

TEST_F(MapTaps, AThumbOnTheInterfaceDisturbsNoOtherFinger)
{
    BeginSkirmish();
    const Vec2 tray = HudScreen::Current()->buttonBar->menuButton->rectTransform().World().Center();
    Puppet::PutFinger(0, tray), Step();
    // Place and size are kept for comparison: the thumb is down all the time, and a second finger
    // must pan the map as if it were alone, not zoom it.
    const Vec2 camera = Camera::Main()->object.position;
    const float zoom = Camera::Main()->size;
    Puppet::PutFinger(1, At(FREE)), Step();
    Puppet::LiftFinger(1, At(FREE)), Step(2);
    EXPECT_EQ(Outcome(), "tile 0 3");
    Run(1);
    Interaction().ClearSelection();
    CameraController::Instance()->SetPosition(camera);
    const Vec2 from = At(FREE);
    Puppet::PutFinger(1, from), Step();
    // Ten steps of 5 pixels make 50; the tile has to come along to within 8 of that, and the zoom
    // may not change at all.
    for (int i = 1; i <= 10; ++i) Puppet::MoveFinger(1, from + Vec2{float(i) * 5, 0}), Step();
    EXPECT_NEAR((At(FREE) - from).x, 50, 8);
    EXPECT_EQ(Camera::Main()->size, zoom);
    Puppet::LiftFinger(1, from + Vec2{50, 0}), Step();
    Puppet::LiftFinger(0, tray + Vec2{200, 0}), Step();
    EXPECT_EQ(Outcome(), "");
}

TEST_F(MapTaps, EveryHandMovesOneUnitAndAttacksWithAnother)
{
    for (const Hand hand : ALL_HANDS) {
        BeginSkirmish();
        const std::shared_ptr<CommandBase> orders[] = {std::make_shared<MoveCommand>(1, UnitAt(FRIEND), REACHABLE),
                                                       std::make_shared<AttackCommand>(1, UnitAt(OWN), NEAR_ENEMY)};
        for (const auto& order : orders) Do(Hands::Give(hand, order));
        // ASSERT, since the loop after it reads sent[0] and sent[1], which exist only if both
        // orders came.
        ASSERT_EQ(Outcome(), "move, attack") << EnumText(hand);
        for (const size_t i : {0, 1}) EXPECT_EQ(Bytes(*sent[i]), Bytes(*orders[i]));
    }
}

TEST_F(MapTaps, EveryHandReachesTheFarCornerOfALargeMap)
{
    std::string row;
    for (int i = 0; i < 14; ++i) row += "f ";
    std::vector<std::string> rows(14, row);
    rows.back().replace(0, 1, "f1/city");
    for (const Hand hand : ALL_HANDS) {
        Begin(rows);
        for (const WorldCoordinates corner : {WorldCoordinates{13, 0}, {0, 13}}) {
            Choose(hand, corner);
            EXPECT_EQ(Outcome(), Format("tile {0} {1}", corner.x, corner.y)) << EnumText(hand);
        }
    }
}

TEST_F(MapTaps, ARefusedOrderKeepsTheSelectionAndABlockedMapHearsNothing)
{
    BeginSkirmish();
    Choose(Hand::Mouse, OWN);
    // Both targets would give an order if commands were taken. A refusal must not drop the
    // selection, or the player would have to choose the unit again.
    takesCommands = false;
    for (const WorldCoordinates target : {REACHABLE, NEAR_ENEMY}) Choose(Hand::Mouse, target);
    EXPECT_EQ(Outcome(), "unit 1 1");

    takesCommands = true;
    const Token block = InputManager::Block(InputType::Map);
    Choose(Hand::Finger, REACHABLE);
    Strike(Key::Space);
    EXPECT_EQ(Outcome(), "unit 1 1");
}

TEST_F(MapTaps, WhoReachesForTheNextUnitWhileAnOrderIsShownDoesNotGetTheLastOneBack)
{
    for (const Hand hand : {Hand::Mouse, Hand::Finger, Hand::Pad})
        for (const auto& [pressed, outcome] :
             {std::pair{FRIEND, ""}, {OWN, "unit 1 1"}, {REACHABLE, "unit 1 1"}, {NEAR_ENEMY, "unit 1 1"}}) {
            BeginSkirmish();
            // The block stands for the time in which an order is shown. Pressing FRIEND, another
            // own unit, in that time speaks against going back to OWN; pressing OWN itself, a free
            // tile or an enemy does not.
            Token block = InputManager::Block(InputType::Map);
            Choose(hand, pressed);
            Interaction().Reselect(*View(OWN.x, OWN.y).GetUnit());
            EXPECT_EQ(Outcome(), outcome) << Format("{0} on {1}", hand, pressed);

            // The press counts only for the order during which it was made. Once the block has
            // ended and a frame has passed, Reselect works again.
            block.End();
            Step();
            Interaction().Reselect(*View(OWN.x, OWN.y).GetUnit());
            EXPECT_EQ(Outcome(), "unit 1 1") << "that was another order";
        }

    for (const Hand hand : {Hand::Mouse, Hand::Finger}) {
        BeginSkirmish();
        const Token block = InputManager::Block(InputType::Map);
        // A press that starts on FRIEND but travels 60 pixels has moved the map, so it does not
        // count as reaching for that unit.
        const Vec2 from = At(FRIEND), to = from + Vec2{60, 0};
        Gestures::Hold(hand, from, true);
        Step(2);
        Gestures::Hold(hand, to, true);
        Step(2);
        Interaction().Reselect(*View(OWN.x, OWN.y).GetUnit());
        Gestures::Hold(hand, to, false);
        Step(2);
        EXPECT_EQ(Outcome(), "unit 1 1") << Format("{0} moved the map", hand);
    }

    BeginSkirmish();
    Object& cover = Template::Define("test/Cover", "Cover:\n  Canvas\n  Button:\n    Box lowerLeft size=40\n    Image\n").Make();
    cover.Find("Button")->Get<Box>()->SetPosition(At(FRIEND) - Vec2{20, 20});
    for (const auto touch : {&Puppet::PutFinger, &Puppet::LiftFinger}) touch(0, At(FRIEND)), Step(2);
    const Token block = InputManager::Block(InputType::Map);
    Step();
    Interaction().Reselect(*View(OWN.x, OWN.y).GetUnit());
    EXPECT_EQ(Outcome(), "unit 1 1") << "a button gave the order, and who stands behind it has nothing to do with that";
    cover.Destroy();
}

TEST_F(MapTaps, NoClickGoesThroughAPopup)
{
    for (const Hand hand : ALL_HANDS)
        for (const WorldCoordinates below : {FRIEND, REACHABLE})
            for (const bool isUnskippable : {false, true}) {
                SCOPED_TRACE(Format("{0} over {1}, unskippable {2}", hand, below, isUnskippable));
                BeginSkirmish();
                Choose(hand, OWN);
                int clicks = 0;
                BasicPopup& popup = PopupManager::GetBasicPopup();
                popup.IsUnskippable = isUnskippable;
                popup.SetButtonData(
                    {{"buttons.ok", PopupButtonData::States::Selected, std::function<void()>([&] { ++clicks; })}});
                popup.Show();
                Run(1);
                UITextButton& ok = *popup.Buttons().front();
                const Camera& camera = *Camera::Main();
                // The map is moved, not the popup: shifting the camera by this distance brings the
                // chosen tile right behind the button. A click that went through would select the
                // friend or send OWN to REACHABLE, and either would change the outcome.
                const Vec2 way = camera.ToWorld(At(below)) - camera.ToWorld(ok.rectTransform().World().Center());
                CameraController::Instance()->SetPosition(camera.object.position + way);
                ASSERT_EQ(ClientInteraction::TileAtScreenPosition(ok.rectTransform().World().Center()), &View(below.x, below.y));

                Do(Hands::Press(hand, *ok.button()));
                Run(1);
                EXPECT_EQ(clicks, 1);
                EXPECT_FALSE(PopupManager::PopupShowing());
                EXPECT_EQ(Outcome(), "unit 1 1");
            }
}

TEST_F(MapTaps, AFingerThatSlidesOffAButtonTapsNothing)
{
    for (const bool wasBlocked : {false, true}) {
        BeginSkirmish();
        const Vec2 edge = At(FREE);
        Object& cover =
            Template::Define("test/Cover", "Cover:\n  Canvas\n  Button:\n    Box lowerLeft size=100\n    Image\n").Make();
        // The left side of the button runs through edge at half its height. The finger goes down 1
        // pixel inside and lifts 3 outside, a way of 4 pixels, too short to be ruled out as a
        // swipe.
        cover.Find("Button")->Get<Box>()->SetPosition(edge - Vec2{0, 50});
        Token block = wasBlocked ? InputManager::Block(InputType::Map) : Token();
        Puppet::PutFinger(0, edge + Vec2{1, 0});
        Step(3);
        // The block ends while the finger is still down, and the touch must not become a tap on
        // the map through that. An empty token can be ended just the same.
        block.End();
        Puppet::LiftFinger(0, edge - Vec2{3, 0});
        Step(2);
        EXPECT_EQ(Outcome(), "") << wasBlocked;

        for (const auto touch : {&Puppet::PutFinger, &Puppet::LiftFinger}) touch(0, edge - Vec2{3, 0});
        Step(3);
        EXPECT_EQ(Outcome(), "tile 0 3") << "the next tap is not lost";
    }
}

TEST_F(MapTaps, AShakyClickIsATapAndADragOrALostFingerIsNone)
{
    // The limit lies between 9 and 11 pixels: 9 remain a tap even over 20 frames, while 11 within
    // a single frame already lose it.
    const auto stroke = [&](float pixels, int frames, bool isLost) {
        BeginSkirmish();
        const Vec2 from = At(FREE), to = from + Vec2{pixels, 0};
        Puppet::PutFinger(0, from);
        Step();
        Puppet::MoveFinger(0, to);
        Step(frames);
        isLost ? OpenHands::LoseFocus() : Puppet::LiftFinger(0, to);
        Step(2);
        return Outcome();
    };
    EXPECT_EQ(stroke(9, 20, false), "tile 0 3");
    EXPECT_EQ(stroke(11, 1, false), "") << "a quick swipe";
    EXPECT_EQ(stroke(0, 1, true), "");

    BeginSkirmish();
    Choose(Hand::Keys, OWN);
    Do(Hands::PointAt(Hand::Keys, REACHABLE));
    // Space is held over a target when the focus goes. Were that read as a release, OWN would be
    // sent there.
    Puppet::PressKey(Key::Space, true);
    Step(2);
    OpenHands::LoseFocus();
    Step(2);
    EXPECT_EQ(Outcome(), Format("unit {0} {1}", OWN.x, OWN.y)) << "it has to stay where it is";

    BeginSkirmish();
    const Vec2 place = At(FREE);
    Puppet::PutFinger(0, place);
    Run(0.6, 1);
    Puppet::LiftFinger(0, place);
    Run(0.6, 1);
    EXPECT_EQ(Outcome(), "tile 0 3") << "a machine that takes long for a frame loses no tap";

    BeginSkirmish();
    Puppet::PutFinger(0, At(FREE));
    Step();
    const Vec2 down = At(FREE);
    // Moves the map under a resting finger, with no stroke of the player's. The tap still means
    // the tile that was there when the finger went down; the check for 20 pixels makes sure that
    // the map has really moved away.
    CameraController::Instance()->CenterOnPosition(View(REACHABLE.x, REACHABLE.y).Position(), 0, {}, true);
    Step();
    ASSERT_GT((At(FREE) - down).Length(), 20);
    Puppet::LiftFinger(0, down);
    Step(2);
    EXPECT_EQ(Outcome(), "tile 0 3") << "the match has moved the map under it";

    for (const bool isForOrder : {false, true}) // which shows itself, also where the player has not asked for it
        for (const bool hasSeenIt : {false, true}) {
            BeginSkirmish();
            CameraController& camera = *CameraController::Instance();
            // way leads from FREE to REACHABLE, so after the move REACHABLE lies where FREE was. A
            // tap there after 0.2 seconds still means the old tile, as the player has hardly seen
            // the change; after 0.4 it means the new one.
            const Vec2 before = At(FREE), way = View(REACHABLE.x, REACHABLE.y).Position() - View(FREE.x, FREE.y).Position();
            isForOrder ? camera.CenterOnPosition(camera.object.position + way, 0.3f) : camera.Nudge(way);
            Run(hasSeenIt ? 0.4 : 0.2);
            for (const auto touch : {&Puppet::PutFinger, &Puppet::LiftFinger}) touch(0, before), Step(2);
            EXPECT_EQ(Outcome(), hasSeenIt ? Format("tile {0} {1}", REACHABLE.x, REACHABLE.y) : "tile 0 3") << isForOrder;
        }
}

/// The eye goes with it, unlike when the match moves the map.
TEST_F(MapTaps, WhoTapsWhileTheMapGlidesGetsWhatLiesUnderTheFinger)
{
    std::vector<std::string> rows(14, "f f f f f f f f f f f f f f");
    rows.back().replace(0, 1, "f1/city");
    Begin(rows);
    const Vec2 middle = Window::Size() / 2, stroke{-33, 0};
    Puppet::PutFinger(0, middle), Step();
    // Six strokes of 33 pixels to the left, 198 in all, with the finger lifted in mid-motion, so
    // that the map glides on.
    for (int i = 1; i <= 6; ++i) Puppet::MoveFinger(0, middle + stroke * float(i)), Step();
    Puppet::LiftFinger(0, middle + stroke * 6);
    Run(0.3);
    const float glided = Camera::Main()->object.position.x;
    Step();
    // The case is worth something only while the map still moves, here by more than 0.02 in one
    // frame.
    ASSERT_GT(Camera::Main()->object.position.x, glided + 0.02f);
    Puppet::PutFinger(0, middle), Step(2);
    const Tile* const below = ClientInteraction::TileAtScreenPosition(middle);
    Puppet::LiftFinger(0, middle), Step(2);
    EXPECT_EQ(Outcome(), "tile " + NameOf(below));
}

TEST_F(MapTaps, WhoWantedToPressABubbleSendsNobodyThere)
{
    BeginSkirmish();
    const Token shown = UIWorldIconContainer::ShowHint(HintIconType::CaptureCity, OWN, {});
    Choose(Hand::Finger, OWN);
    Run(1);
    const Vec2 bubble = Interaction().bubbles->object.Below<HintIcon>().at(0)->icon->object.WorldPosition();
    ASSERT_TRUE(Canvas::HitAt(bubble));
    // Nudging the map by 0.7 takes the bubble away from the point kept above. The tap that follows
    // so soon was meant for the bubble, and must not become a move or a new selection on whatever
    // tile is there now.
    CameraController::Instance()->Nudge({0, 0.7f});
    Run(0.1);
    ASSERT_FALSE(Canvas::HitAt(bubble)) << "it has gone with the map";
    for (const auto touch : {&Puppet::PutFinger, &Puppet::LiftFinger}) touch(0, bubble), Step(2);
    EXPECT_EQ(Outcome(), "unit 1 1");
}

/// All over the screen: near its edges and the card the map moves under the hand.
TEST_F(MapTaps, WhoOrdersFourTimesASecondSendsNobodyAstray)
{
    constexpr WorldCoordinates UNIT{8, 8};
    std::vector<std::string> rows(17, "f f f f f f f f f f f f f f f f f");
    // Index 8 of 17 rows is y = 8 and the ninth entry is x = 8, so the rider has eight tiles on
    // every side.
    rows[8] = "f f f f f f f f f1+rider f f f f f f f f";
    rows.back().replace(0, 1, "f1/city");
    const Token back([] { SystemManager::edition = SystemManager::Edition::Desktop; });
    for (const Hand hand : {Hand::Mouse, Hand::Finger}) {
        SystemManager::edition = hand == Hand::Finger ? SystemManager::Edition::Phone : SystemManager::Edition::Desktop;
        Begin(rows);
        match->Tile(UNIT.x, UNIT.y).unit->moved = match->Tile(UNIT.x, UNIT.y).unit->attacked = false;
        CameraController& camera = *CameraController::Instance();
        // Three frames down and three up make 6, and with the 9 between the taps the second press
        // comes 15 frames after the first, a quarter of a second at 60 frames a second.
        const auto tap = [&](Vec2 place) {
            for (const bool isDown : {true, false}) {
                if (hand == Hand::Mouse) Puppet::MovePointer(place);
                Gestures::Hold(hand, place, isDown);
                Step(3);
            }
        };
        int moved = 0, orders = 0, all = 0;
        for (const float x : {0.05f, 0.2f, 0.4f, 0.6f, 0.8f, 0.95f})
            for (const float y : {0.1f, 0.25f, 0.4f, 0.6f, 0.75f, 0.9f})
                for (const WorldCoordinates way : {WorldCoordinates{1, 1}, {-1, 0}, {0, 1}, {0, -2}}) {
                    const WorldCoordinates target = UNIT + way;
                    Interaction().ClearSelection();
                    Run(0.5);
                    const Vec2 place = Window::Size() * Vec2{x, y};
                    camera.SetPosition(camera.object.position + View(UNIT.x, UNIT.y).Position() - Camera::Main()->ToWorld(place));
                    Step();
                    // The target's place is taken before the first tap. If selecting the unit
                    // moves the map, the second tap still goes to this old place and must mean the
                    // same tile.
                    const Vec2 from = At(UNIT), to = At(target), before = camera.object.position;
                    const auto isFree = [](Vec2 at) {
                        return Rect::Between({}, Window::Size()).Contains(at) && !Canvas::HitAt(at);
                    };
                    if (!isFree(from) || !isFree(to)) continue;
                    sent.clear();
                    tap(from);
                    Step(9);
                    moved += camera.object.position != before;
                    tap(to);
                    ++all;
                    for (const auto& command : sent) {
                        ++orders;
                        EXPECT_EQ(dynamic_cast<const MoveCommand&>(*command).To, target)
                            << EnumText(hand) << " at " << x << ", " << y;
                    }
                }
        // Without these two the test could pass with nothing tried: the map must have moved in
        // more than an eighth of the attempts, and more than half must have given an order whose
        // target was checked.
        EXPECT_GT(moved, all / 8);
        EXPECT_GT(orders, all / 2) << "some of the targets lie behind the card by then";
    }
}

TEST_F(MapTaps, RestingOnAnEnemyShowsWhatAFightWouldCost)
{
    for (const Hand hand : {Hand::Mouse, Hand::Keys, Hand::Pad})
        for (const auto& [target, isShown] :
             {std::pair{NEAR_ENEMY, true}, {FAR_ENEMY, true}, {FRIEND, false}, {UNSEEN_ENEMY, false}}) {
            SCOPED_TRACE(Format("{0} on {1}", hand, target));
            BeginSkirmish();
            Choose(hand, OWN);
            Do(Hands::PointAt(hand, target));
            // After 0.3 seconds it is too early, after 0.9 in all the number stands. The far enemy
            // gets one too, though a warrior cannot reach it, while the invisible one must not
            // give itself away.
            Run(0.3);
            EXPECT_FALSE(ShowsDamage());
            Run(0.6);
            ASSERT_EQ(ShowsDamage(), isShown);
            EXPECT_EQ(Interaction().bubbles->alpha, isShown ? 0 : 1);
            Do(Hands::PointAt(hand, FREE));
            Step(2);
            EXPECT_FALSE(ShowsDamage());
        }
}

TEST_F(MapTaps, WhoHasStruckShowsNoDamageUntilTheNextTurn)
{
    for (const bool hasStruck : {true, false}) {
        BeginSkirmish();
        match->Tile(OWN.x, OWN.y).unit->attacked = true; // also of one that rests
        // The attacked flag is set either way, so it cannot be what decides. The command in the
        // stack does, by whether OWN or FRIEND made it.
        match->CommandStack = {std::make_shared<AttackCommand>(1, UnitAt(hasStruck ? OWN : FRIEND), NEAR_ENEMY)};
        match->CurrentCommand = 1;
        Choose(Hand::Mouse, OWN);
        Do(Hands::PointAt(Hand::Mouse, NEAR_ENEMY));
        Run(0.9);
        EXPECT_EQ(ShowsDamage(), !hasStruck);
    }
}

TEST_F(MapTaps, WhoFreezesTheEnemyIsToldOfNoAnswer)
{
    BeginSkirmish();
    UnitState& archer = *match->Tile(OWN.x, OWN.y).unit;
    archer.SetUnitData(match->GetGameLogicData().GetUnitData(UnitData::Type::IceArcher));
    archer.health = 10;
    Choose(Hand::Mouse, OWN);
    EXPECT_EQ(View(NEAR_ENEMY.x, NEAR_ENEMY.y).overlayRenderer->sprite->name, "attackTarget");
    Do(Hands::PointAt(Hand::Mouse, NEAR_ENEMY));
    Run(0.9);
    EXPECT_TRUE(ShowsDamage());
    EXPECT_FALSE(Interaction().retaliationDamageIndicator->object.IsActive());
}

TEST_F(MapTaps, ALongPressShowsBothNumbersAndNeverAttacks)
{
    SystemManager::edition = SystemManager::Edition::Phone;
    const Token back([] { SystemManager::edition = SystemManager::Edition::Desktop; });
    BeginSkirmish();
    Choose(Hand::Finger, OWN);
    Do(Hands::PointAt(Hand::Finger, NEAR_ENEMY));
    // Held for 0.45 seconds, the finger asks for the numbers; lifting it hides them and sends no
    // attack, though a short tap here would.
    Puppet::PutFinger(0, At(NEAR_ENEMY));
    Run(0.45);
    ASSERT_TRUE(ShowsDamage());
    const BattleResults battle = BattleHelpers::GetBattleResults(*match, UnitAt(OWN), UnitAt(NEAR_ENEMY), false);
    // Damage is counted in tenths of what the label shows: 50 would read 5. The label may hold
    // more than the number, hence the search within it.
    EXPECT_THAT(Interaction().damageIndicator->label->text, testing::HasSubstr(std::to_string(battle.attackDamage / 10)));
    EXPECT_THAT(Interaction().retaliationDamageIndicator->label->text,
                testing::HasSubstr(std::to_string(battle.retaliationDamage / 10)));
    Puppet::LiftFinger(0, At(NEAR_ENEMY));
    Step(2);
    EXPECT_FALSE(ShowsDamage());
    EXPECT_EQ(Outcome(), "unit 1 1");
}

TEST_F(MapTaps, ALongClickAttacksNoMoreAfterKeysWereUsed)
{
    BeginSkirmish();
    MoveMouse(At(NEAR_ENEMY));
    Choose(Hand::Keys, OWN);
    for (const bool isDown : {true, false}) {
        Puppet::PressMouse(isDown);
        Run(0.6);
    }
    EXPECT_EQ(Outcome(), "unit 1 1");
}

TEST_F(MapTaps, ADearShipAsksBeforeItLands)
{
    const auto land = [&](int32_t cost) {
        Begin({"w1+battleship  f", "f1/city        f"});
        UnitState& ship = *match->Tile(0, 1).unit;
        // A copy, so that the new cost does not reach the data it was read from, and static, so
        // that it outlives the ship it is given to.
        static UnitData data;
        data = ship.GetUnitData();
        data.cost = cost;
        ship.SetUnitData(data);
        // With a warrior aboard, the move from 0 1 to 1 1 is a landing. At a cost of 10 it is sent
        // at once; at 11 the popup asks first.
        ship.passengerUnit =
            UnitState::Create(*match, 1, 0, match->GetGameLogicData().GetUnitData(UnitData::Type::Warrior), {0, 1}, {0, 0});
        ship.moved = ship.attacked = false;
        Do(Hands::Give(Hand::Mouse, std::make_shared<MoveCommand>(1, ship, WorldCoordinates{1, 1})));
        Run(1);
        return PopupManager::GetCurrentPopup<BasicPopup>();
    };
    EXPECT_FALSE(land(10));
    EXPECT_EQ(Outcome(), "move");

    for (const auto& [button, outcome] : {std::pair{0, "unit 0 1"}, {1, "move"}}) {
        BasicPopup* const question = land(11);
        ASSERT_TRUE(question);
        Strike(Key::Up);
        EXPECT_FALSE(Interaction().tileMark->object.IsActive()) << "the arrows belong to the popup";
        Do(Hands::Press(Hand::Mouse, *question->Buttons().at(button)->button()));
        EXPECT_EQ(Outcome(), outcome);
    }

    BasicPopup* const question = land(11);
    // The ship goes without a refresh, so the popup is still open, and agreeing must then send
    // nothing. With a refresh, as in the last part, the popup closes by itself.
    match->Tile(0, 1).unit = {}; // sunk meanwhile
    Do(Hands::Press(Hand::Mouse, *question->Buttons().at(1)->button()));
    EXPECT_THAT(sent, testing::IsEmpty());

    land(11);
    match->Tile(0, 1).unit = {};
    Map().Refresh(true);
    Run(1);
    EXPECT_FALSE(PopupManager::PopupShowing()) << "the question goes with the ship";
}

TEST_F(MapTaps, AHeldArrowStepsThreeTimesASecondAndStopsAtTheEdge)
{
    Begin({"f f", "f f", "f f", "f1/city f"});
    Strike(Key::Left);
    EXPECT_EQ(NameOf(Interaction().MarkedTile()), "0 0") << "the first one shows where the mark is";
    Puppet::PressKey(Key::Left, true);
    // With one step at the press and one more each third of a second, 0.3 seconds see the first,
    // 0.6 the second and 0.9 the third. The fourth has no tile left to go to and leaves the mark
    // on 0 3.
    for (const char* const expected : {"0 1", "0 2", "0 3", "0 3"}) {
        Run(0.3);
        EXPECT_EQ(NameOf(Interaction().MarkedTile()), expected);
    }
    Puppet::PressKey(Key::Left, false);
    Step();
    // Up raises x and Right lowers y: 0 3 becomes 1 3, the second Up does nothing at the edge, and
    // Right leads to 1 2.
    for (const Key key : {Key::Up, Key::Up, Key::Right}) Strike(key);
    EXPECT_EQ(NameOf(Interaction().MarkedTile()), "1 2");
    EXPECT_TRUE(Interaction().tileMark->object.IsActive());
    MoveMouse({100, 100});
    EXPECT_FALSE(Interaction().tileMark->object.IsActive());
}

TEST_F(MapTaps, AtEveryRateTheMapComesToRestAgainAtItsEdge)
{
    for (const int rate : {30, 60, 144, 240})
        for (int places = 1; places <= 9; ++places) {
            BeginSkirmish();
            CameraController& camera = *CameraController::Instance();
            // The camera is put as far out as (-27, 63) and has 3 seconds to come back. A return
            // whose step depends on the length of a frame could overshoot and keep swinging at
            // some rates, hence the four of them.
            camera.SetPosition(Vec2{-3, 7} * float(places));
            Run(3, rate);
            EXPECT_TRUE(camera.IsStanding()) << Format("{0} frames a second, place {1}", rate, places);
        }
}

TEST_F(MapTaps, MarkAndCursorComeWhereTheCameraHasGone)
{
    std::vector<std::string> rows(16, "f f f f f f f f f f f f f f f f");
    rows.back() = "f1/city f f f f f f f f f f f f f f f";
    Begin(rows);
    const auto lookAt = [&](int x, int y) {
        CameraController::Instance()->SetPosition(View(x, y).Position());
        Run(0.2);
    };
    Strike(Key::Up);
    Run(1);
    lookAt(13, 13);
    EXPECT_EQ(NameOf(Interaction().MarkedTile()), "13 13");
    TakePad();
    Cursor().OverrideToPosition(Window::Size() / 2);
    Run(0.2);
    ASSERT_EQ(NameOf(Cursor().AffixedTile()), "13 13");
    lookAt(2, 2);
    EXPECT_EQ(NameOf(Cursor().AffixedTile()), "2 2");

    const Object& cursor = InputSystemCursorOverride::INSTANCE->object;
    // The first stroke only shows the mark, on 2 2 where the camera looks; the second adds one to
    // x.
    for (const Key key : {Key::Up, Key::Up}) Strike(key);
    EXPECT_EQ(NameOf(Interaction().MarkedTile()), "3 2");
    EXPECT_FALSE(cursor.IsActive()) << "one hand, one mark";
    BasicPopup& popup = PopupManager::GetBasicPopup();
    popup.SetButtonData({{"buttons.ok", PopupButtonData::States::Selected}});
    popup.Show();
    Run(1);
    EXPECT_EQ(UINavigationManager::navigationType, UINavigationManager::NavigationType::Buttons) << "what opens shows its frame";
    popup.Hide();
    // The cursor was last on 2 2, so 4 2 proves that it set out from the arrows' mark on 3 2.
    Strike(PadPart::Up);
    EXPECT_EQ(NameOf(Cursor().AffixedTile()), "4 2") << "it goes on from the mark";
    EXPECT_TRUE(cursor.IsActive());
}

TEST_F(MapTaps, TheNextUnitIsOneThatCanStillAct)
{
    BeginSkirmish();
    const auto next = [&] {
        InputEvents::OnSelectNextUnit.Raise(1);
        Run(0.6);
        return Outcome();
    };
    // Two units can act, so the third call comes round to the first again.
    EXPECT_THAT((std::vector{next(), next(), next()}), testing::ElementsAre("unit 0 1", "unit 1 1", "unit 0 1"));

    Strike(Key::Up);
    next();
    EXPECT_EQ(Interaction().MarkedTile(), Interaction().SelectedUnit()->GetTile()) << "the arrows go on from there";
    // Brings the selection back to 0 1, so that the next call sets out for 1 1, the very unit that
    // is removed on the way.
    next();

    InputEvents::OnSelectNextUnit.Raise(1);
    match->Tile(OWN.x, OWN.y).unit = {}; // falls while the camera is on its way
    Map().RenderMap();
    Run(0.6);
    EXPECT_EQ(Outcome(), "");
    match->Tile(FRIEND.x, FRIEND.y).unit->MakeExhauseted(*match);
    EXPECT_EQ(next(), "");
}

TEST_F(MapTaps, TheSelectionFollowsItsUnitAndEndsWithIt)
{
    BeginSkirmish();
    Choose(Hand::Mouse, OWN);
    // Swapping the two slots moves the warrior, since the other slot is empty; its coordinates
    // have to be set by hand to match.
    std::swap(match->Tile(OWN.x, OWN.y).unit, match->Tile(REACHABLE.x, REACHABLE.y).unit);
    match->Tile(REACHABLE.x, REACHABLE.y).unit->coordinates = REACHABLE;
    Map().Refresh(true);
    EXPECT_EQ(Outcome(), "unit 1 2");
    match->Tile(REACHABLE.x, REACHABLE.y).unit = {};
    Map().Refresh(true);
    EXPECT_EQ(Outcome(), "");

    Choose(Hand::Mouse, NEAR_ENEMY);
    ASSERT_EQ(Outcome(), "unit 2 1");
    // The same kind of move, but onto the tile player 1 has not explored: keeping the selection
    // would tell where the enemy went.
    std::swap(match->Tile(NEAR_ENEMY.x, NEAR_ENEMY.y).unit, match->Tile(CLOUD.x, CLOUD.y).unit);
    match->Tile(CLOUD.x, CLOUD.y).unit->coordinates = CLOUD;
    Map().Refresh(true);
    EXPECT_EQ(Outcome(), "") << "nobody is followed through the clouds";
}

TEST_F(MapTaps, TheEighteenthKnockOnOwnLandRousesABunny)
{
    Config::server = "http://localhost"; // there are highscores
    const Token without([] { Config::server.reset(); });
    // The first entry has all that is needed, and each of the others changes a single thing: the
    // ground, its owner, the game type or the mode.
    for (const auto& [ground, type, mode, rouses] :
         {std::tuple{"f1", GameType::SinglePlayer, GameMode::Sandbox, true},
          {"w1", GameType::SinglePlayer, GameMode::Sandbox, false},
          {"f", GameType::SinglePlayer, GameMode::Sandbox, false},
          {"f1", GameType::PassAndPlay, GameMode::Sandbox, false},
          {"f1", GameType::SinglePlayer, GameMode::Perfection, false}}) { // the server would refuse its score
        Begin({"f f", std::string("f1/city ") + ground});
        match->Settings.gameType = type;
        match->Settings.baseGameMode = mode;
        // After 17 knocks there must be nothing yet; only the next one may bring the unit.
        for (int knock = 0; knock < 17; ++knock) Choose(Hand::Mouse, {1, 0});
        EXPECT_FALSE(match->Tile(1, 0).unit);
        Choose(Hand::Mouse, {1, 0});
        ASSERT_EQ(bool(View(1, 0).GetUnit()), rouses) << ground;
        if (!rouses) continue;
        EXPECT_EQ(UnitAt({1, 0}).type, UnitData::Type::Bunny);
        EXPECT_EQ(UnitAt({1, 0}).owner, PlayerState::NATURE_PLAYER_ID);
        EXPECT_TRUE(UnitAt({1, 0}).CanMove());
    }
}

TEST_F(MapTaps, TheSunRisesForWhoeverHoldsTheSky)
{
    Begin({"f1/city"});
    // The limit lies between 14 and 15.2 seconds of holding. Ten frames a second keep so long a
    // hold cheap to run.
    for (const auto& [seconds, hasRisen] : {std::pair{14.0, false}, {15.2, true}}) {
        Puppet::PressMouse(true);
        Run(seconds, 10);
        Puppet::PressMouse(false);
        Run(2, 10);
        EXPECT_EQ(SunriseBg::Showing(), hasRisen);
    }
}

TEST_F(MapTaps, DigitsLeadAmongTheScreensOfAMatchAndNeverAwayFromItsResultOrTheCurtain)
{
    BeginSkirmish();
    // An interface made for this test: the real Hud and result screen, and a bare screen for each
    // of the four other types, so that only the switching is tested.
    std::string text = "Interface: <interface/Interface>\n  Canvas:\n    UIManager type=Ingame\n"
                       "    Result: <menus/result/Screen>\n    Screens:\n      Hud: <hud/Hud>\n";
    for (const Screens type : {Screens::IngameMenu, Screens::StatsScreen, Screens::TechTree, Screens::HotSeatOverlay})
        text += Format("      +{0}:\n        Box whole\n        UIScreenBase screenType={0}\n", type);
    // The old interface goes before the new one is made, and UIManager::Instance is read only
    // after that, so that the reference is to the new one.
    UIManager::Instance->object.Parent()->Destroy();
    Template::Define("test/Interface", text).Make();
    UIManager& screens = *UIManager::Instance;
    screens.ShowScreen(Screens::Hud, true);
    Choose(Hand::Mouse, OWN);
    // Three stands here twice: the second stroke closes the tech tree and leads back to the Hud.
    for (const auto& [key, screen] : {std::pair{Key::One, Screens::IngameMenu},
                                      {Key::Two, Screens::StatsScreen},
                                      {Key::Three, Screens::TechTree},
                                      {Key::Three, Screens::Hud}}) {
        Strike(key);
        EXPECT_EQ(screens.CurrentScreen(), screen);
    }
    // The result lies over the Hud without being the current screen, so its being active is what
    // has to stop the digits.
    Object& result = *screens.object.Find("Result");
    result.SetActive(true);
    for (const Key key : {Key::One, Key::Two, Key::Three, Key::Four}) Strike(key);
    EXPECT_EQ(screens.CurrentScreen(), Screens::Hud);
    EXPECT_EQ(Outcome(), "");
    result.SetActive(false);

    // Return and Space are tried here as well, since neither may lift the curtain or reach the map
    // behind it.
    screens.ShowScreen(Screens::HotSeatOverlay, true);
    for (const Key key : {Key::One, Key::Two, Key::Three, Key::Four, Key::Return, Key::Space}) Strike(key);
    EXPECT_EQ(screens.CurrentScreen(), Screens::HotSeatOverlay);
    EXPECT_EQ(Outcome(), "");
    EXPECT_FALSE(PopupManager::PopupShowing());
}

} // namespace map_taps_test
