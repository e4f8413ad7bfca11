/*
 * Checks the bubbles that hang over map tiles: where they stand, when they take a click, how they
 * hold the map and when they go. `Show` puts one over the home tile, waits until it can be pressed
 * and counts clicks; the token it returns ends that hint. `Bubbles` lists what is up at the
 * moment. Several tests depend on bubbles being used again, so a token must touch only its own
 * showing.
 */
#include "client/hud/worldicons/UIWorldIconContainer.h"
#include "client/input/map/ClientInteraction.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "logic/model/map/MapDataExtensions.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Window.h"
#include "tests/client/hud/HudTest.h"

namespace hints_test {

struct HintsTest : HudTest {
    HintsTest() { OpenMatch(); }
    // Some tests resize the window, and its size would outlast the fixture.
    ~HintsTest() override { Window::Resize(1280, 720); }

    static std::vector<HintIcon*> Bubbles() { return UIWorldIconContainer::instance->object.Below<HintIcon>(); }
    static WorldCoordinates Home() { return Match().GetPlayer(1).startTile; }
    static bool IsMapFree() { return InputManager::IsEnabled(InputType::Map) && InputManager::IsEnabled(InputType::Camera); }
    // Returns after 0.4 seconds because a bubble ignores clicks that come too soon. `then` runs
    // inside the click, after it was counted.
    Token Show(HintIconType type = HintIconType::CaptureCity, std::function<void()> then = {})
    {
        Token token = UIWorldIconContainer::ShowHint(type, Home(), [this, then] { ++clicks, then ? then() : void(); });
        Run(0.4);
        return token;
    }

    int clicks = 0;
};

// Pan and zoom are followed by a single frame, so a bubble that lagged by one frame would be off
// its place.
TEST_F(HintsTest, TheyStayOnTheirTilesInTheFrameOfAPanAndAZoom)
{
    const Token shown[] = {Show(), UIWorldIconContainer::ShowHint(HintIconType::Promote, {5, 5}, {})};
    // The second window is 2133 by 1200, since 1200 * 16 / 9 is cut to a whole number.
    for (const auto& [height, scale] : {std::pair{720, 1.0f}, {1200, 1.5f}}) {
        Window::Resize(height * 16 / 9, height);
        Step(3);
        ASSERT_EQ(UIManager::WorldCanvas()->scale, scale);
        CameraController& camera = *CameraController::Instance();
        camera.SetPosition(camera.object.position + Vec2{0.7f, -0.4f});
        camera.SetCameraZoom(scale / 3);
        Step();
        ASSERT_EQ(Bubbles().size(), 2u);
        for (const HintIcon* const bubble : Bubbles()) {
            const Tile& tile = *MapRenderer::Current()->GetTileInstance(bubble->Coordinates());
            // The tip points a little above the middle of the tile, but at home it goes above the
            // head of the unit standing there.
            Vec2 tip = tile.VisualCenter() + Vec2{0, 0.2f};
            if (bubble->Coordinates() == Home()) tip.y = tile.GetUnit()->HeadPosition().y + 0.1f; // its face is free
            EXPECT_LT((bubble->object.WorldPosition() - Camera::Main()->ToScreen(tip)).Length(), 1) << scale;
        }
    }
}

// A click ends the first hint, and the second gets the same bubble. Ending the first token again
// must then leave the second alone.
TEST_F(HintsTest, AnOldTokenLeavesTheNextUseAlone)
{
    Token first = Show();
    const HintIcon* const bubble = Bubbles().at(0);
    Click(bubble->bg->object);
    EXPECT_EQ(clicks, 1);
    // The click must not go through to the unit beneath the bubble.
    EXPECT_FALSE(ClientInteraction::HasSelection());
    EXPECT_THAT(Bubbles(), testing::IsEmpty());

    // Declared before use, as the callback ends `second` and fills `third` while the click is
    // still being handled. The new hint must survive the closing of the old one.
    Token second, third;
    second = Show(HintIconType::Promote, [&] {
        second.End();
        third = UIWorldIconContainer::ShowHint(HintIconType::ExamineRuins, Home(), {});
    });
    first.End();
    ASSERT_THAT(Bubbles(), testing::ElementsAre(bubble));
    Click(bubble->bg->object);
    EXPECT_EQ(Bubbles().at(0)->Type(), HintIconType::ExamineRuins);
    third.End();
    EXPECT_THAT(Bubbles(), testing::IsEmpty());
}

// A bubble may appear under the pointer, or the map may slide it there. Either way a click after
// 0.15 seconds was meant for something else, and one after 0.4 counts.
TEST_F(HintsTest, WhoeverMeantWhatLayThereBeforeItCameDoesNotPressIt)
{
    for (const bool comesWithMap : {false, true})
        for (const bool isSeen : {false, true}) {
            const Token shown = UIWorldIconContainer::ShowHint(HintIconType::Promote, Home(), [this] { ++clicks; });
            if (comesWithMap) {
                // The bubble itself is old enough by now, so only the movement can make it refuse
                // the click. The two nudges, -0.7 and then 0.7, cancel out.
                Run(0.4);
                CameraController::Instance()->Nudge({isSeen ? 0.7f : -0.7f, 0});
            }
            Run(isSeen ? 0.4 : 0.15);
            Click(Bubbles().at(0)->bg->object);
            // The exchange sets the counter back to 0 for the next round.
            EXPECT_EQ(std::exchange(clicks, 0), isSeen) << comesWithMap;
            EXPECT_TRUE(IsMapFree());
        }
}

// While a bubble is pressed the map and camera are blocked. Letting go elsewhere frees them, and
// so does the end of the hint under a finger that is still down; neither counts as a click.
TEST_F(HintsTest, APressHoldsTheMapUntilItEndsInWhateverWay)
{
    Token shown = Show();
    const Vec2 body = Bubbles().at(0)->icon->object.WorldPosition();
    PressAt(body);
    EXPECT_FALSE(IsMapFree());
    Puppet::MovePointer({5, 300});
    Step();
    Release();
    EXPECT_TRUE(IsMapFree());
    PressAt(body);
    shown.End();
    EXPECT_TRUE(IsMapFree());
    Release();
    EXPECT_EQ(clicks, 0);
}

// Over a blocked map a promotion ignores the click and stays, while a suggestion takes it and
// goes. A target takes its click and stays.
TEST_F(HintsTest, OnlyASuggestionIsHeardOverABlockedMapAndOnlyATargetStays)
{
    const struct {
        HintIconType type;
        bool isBlocked;
        int clicks;
        size_t left;
    } cases[] = {
        {HintIconType::Promote, true, 0, 1}, {HintIconType::Suggestion, true, 1, 0}, {HintIconType::Target, false, 1, 1}};
    for (const auto& c : cases) {
        const Token shown = Show(c.type), block = c.isBlocked ? InputManager::Block(InputType::Map) : Token();
        Click(Bubbles().at(0)->bg->object);
        EXPECT_EQ(std::exchange(clicks, 0), c.clicks) << int(c.type);
        EXPECT_EQ(Bubbles().size(), c.left) << int(c.type);
    }
}

TEST_F(HintsTest, WhatWasFoundInRuinsStaysUntilItIsRead)
{
    TileData& tile = *MapDataExtensions::GetTile(Match().Map, Home());
    UnitState& finder = *tile.unit;
    // The find is staged where a unit already stands: the improvement becomes a ruin, and the unit
    // gets its actions back so that it can examine it.
    tile.improvement->type = ImprovementData::Type::Ruin;
    finder.moved = finder.attacked = false;
    Pump().StartProcessing();
    Pump().Update();
    Rest();
    ASSERT_EQ(Bubbles().size(), 1u);
    Run(0.4); // until it has been seen
    Click(Bubbles().at(0)->bg->object);
    Run(3);
    EXPECT_TRUE(PopupManager::PopupShowing());
    AnswerAll();
}

TEST_F(HintsTest, OneWithoutALookIsAnErrorAndOneWithATimeGoesByItself)
{
    // A type without a look gives an empty token and no bubble. The error is taken out and checked
    // here.
    EXPECT_FALSE(Show(HintIconType(99)));
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("no look")));
    EXPECT_THAT(Bubbles(), testing::IsEmpty());

    HintIcon& hint = *UIWorldIconContainer::GetHintIcon(Home());
    hint.SetType(HintIconType::CityRewardPark);
    int timeouts = 0;
    // At 1.3 seconds it is still up, at 1.5 it is gone, and the callback has run once.
    hint.Show(1.4f, [&] { ++timeouts; });
    Run(1.3);
    EXPECT_EQ(Bubbles().size(), 1u);
    Run(0.2);
    EXPECT_THAT(Bubbles(), testing::IsEmpty());
    EXPECT_EQ(timeouts, 1);
}

} // namespace hints_test
