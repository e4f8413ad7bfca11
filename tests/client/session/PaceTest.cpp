/*
 * Watches the speed of the frames while computer players take their turns. They run at 2.5 times
 * the pace among themselves, and at the normal one where the person is concerned: after an attack
 * on their units, in popups and screens, and once the turn or the match is over.
 */
#include "client/core/events/GameEvents.h"
#include "logic/commands/AttackCommand.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/turns/EndTurnCommand.h"
#include "stage/core/Frame.h"
#include "tests/support/GameTest.h"

namespace pace_test {

struct PaceTest : GameTest {
    static void EndTurn() { Session().SendCommand(std::make_shared<EndTurnCommand>(GameManager::LocalPlayer()->Id)); }
    static bool IsOwnTurn() { return Match().CurrentPlayer() == GameManager::LocalPlayer()->Id; }
};

TEST_F(PaceTest, TheOthersHurryWhereTheyAreAmongThemselves)
{
    OpenMatch({"42", "--mode", "perfection", "--turn", "29"});
    bool isBlowOnUs = false;
    int blows = 0, calmFrames = 0;
    const Subscription watches = GameEvents::OnCommandExecuted.Add(Manager(), [&] {
        const auto* const attack = dynamic_cast<const AttackCommand*>(Match().CommandStack[Match().CurrentCommand - 1].get());
        const TileData* const target = attack ? MapDataExtensions::GetTile(Match().Map, attack->Target) : nullptr;
        // The unit is looked up after the command was executed, so a blow counts just when a unit
        // of ours still stands on the target.
        isBlowOnUs = target && target->unit && target->unit->owner == GameManager::LocalPlayer()->Id;
        blows += isBlowOnUs;
        calmFrames = 0;
    });
    const double start = Frame::Time();
    bool wasQuick = false;
    EndTurn();
    RunUntil([&] {
        if (WhatAsksThePerson()) Answer();
        // The handler above sets the count to 0 at each command, so the speed has two frames to
        // adapt before it is checked from the third on.
        const bool hasSettled = ++calmFrames > 2;
        if (hasSettled && (isBlowOnUs || Frame::Time() < start + 3)) EXPECT_EQ(Frame::Speed(), 1);
        wasQuick |= Frame::Speed() == 2.5f;
        return IsOwnTurn();
    });
    EXPECT_TRUE(wasQuick);
    EXPECT_GT(blows, 0);
    Run(0.1);
    EXPECT_EQ(Frame::Speed(), 1);
}

TEST_F(PaceTest, HandsKeepTheirPaceInPopupsAndScreensAndAfterTheMatch)
{
    OpenMatch({"42", "--mode", "perfection", "--turn", "29"});
    EndTurn();
    const auto hurry = [this] { RunUntil([] { return Frame::Speed() > 2; }); };
    const auto expectCalm = [this] {
        Run(0.05);
        EXPECT_EQ(Frame::Speed(), 1);
    };
    hurry();
    GameManager::SetTimeScale(2);
    // The two scales multiply: 2 * 2.5 = 5.
    EXPECT_EQ(Frame::Speed(), 5);
    GameManager::SetTimeScale(1);
    PopupManager::GetBasicPopup({"", "", {{"buttons.ok"}}}).Show();
    expectCalm();
    PopupManager::RemoveAllPopups();
    hurry();
    UIManager::Instance->ShowScreen(Screens::StatsScreen);
    expectCalm();
    UIManager::Instance->OnBack();
    hurry();
    GameManager::ReturnToMenu();
    expectCalm();
    Idle();
    EXPECT_EQ(Frame::Speed(), 1);
}

} // namespace pace_test
