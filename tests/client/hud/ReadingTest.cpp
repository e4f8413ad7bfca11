/*
 * Plays matches with simulated keys, pad, mouse and finger, and checks when a popup obeys a press
 * and when it has to ignore one. A test opens a match, puts up a popup, lets time pass with Run or
 * Step, presses, and looks at what is still showing and which callback ran. The waits are measured
 * against PopupBase::surpriseSeconds, a static that the timing tests set to 0.4 after OpenMatch,
 * so a change to one number means checking the others.
 */
#include "client/hud/players/PlayerInfoPopup.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/session/reactions/story/Story.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/client/hud/HudTest.h"

namespace reading_test {

struct ReadingTest : HudTest {
    // The ok button starts out selected, so Return or the pad's South reaches it without a move.
    // Left out, onOk is empty, for popups whose answer doesn't matter.
    static BasicPopup& Open(std::function<void()> onOk = {})
    {
        BasicPopup& popup = PopupManager::GetBasicPopup({"What", "", {{"buttons.ok", PopupButtonData::States::Selected, onOk}}});
        popup.ShowInstant();
        return popup;
    }
};

TEST_F(ReadingTest, ARoundOfSevenComputerPlayersClosesNoCardThatIsRead)
{
    OpenMatch({"42", "--players", "8", "--size", "16", "--turn", "8"});
    AnswerAll();
    const uint32_t turn = Match().CurrentTurn;
    Session().SendCommand(std::make_shared<EndTurnCommand>(1));
    PlayerInfoPopup::ShowFor(1);
    const PopupBase& card = *PopupManager::GetCurrentPopup();
    // Kept to ask at the end for this very showing: a plain IsShowing could also be true of a card
    // that was closed and opened again.
    const uint32_t showing = card.ShowingNumber();
    RunUntil([&] {
        if (WhatAsksThePerson() && PopupManager::GetCurrentPopup() != &card) Answer(); // what the match tells lies over it
        // A higher turn number isn't enough: the round is over once player 1 is on again and the
        // pump has nothing left to process.
        return Match().CurrentTurn > turn && Match().CurrentPlayer() == 1 && !Pump().IsProcessing();
    });
    EXPECT_TRUE(card.IsShowing(showing));
}

TEST_F(ReadingTest, TheTurnCanBeEndedOverANotice)
{
    OpenMatch({"42", "--players", "2", "--size", "11", "--turn", "3"});
    Run(1.5);
    BasicPopup& notice = Open();
    notice.IsNotice = true;
    const uint32_t turn = Match().CurrentTurn;
    Click(Tray().nextTurnButton->object);
    RunUntil([&] { return Match().CurrentTurn > turn; });
    EXPECT_TRUE(notice.IsShowing());
}

TEST_F(ReadingTest, NoHandPressesByAccidentWhatComesByItself)
{
    OpenMatch();
    PopupBase::surpriseSeconds = 0.4f;
    int accepted = 0;
    const std::function<void(BasicPopup&)> hands[] = {
        [&](BasicPopup& popup) { Click(popup.Buttons()[0]->object); },
        [&](BasicPopup&) { Strike(Key::Return); },
        [&](BasicPopup&) { Strike(Key::Escape); },
        [&](BasicPopup&) { Strike(PadPart::East); },
    };
    for (const auto& press : hands) {
        Step();
        BasicPopup& popup = Open([&] { ++accepted; });
        press(popup);
        EXPECT_TRUE(popup.IsShowing());
        EXPECT_EQ(accepted, 0);
        // As long as surpriseSeconds. The same press that was swallowed a moment ago must now
        // close the popup.
        Run(0.4);
        press(popup);
        EXPECT_FALSE(popup.IsShowing());
        accepted = 0;
    }
    // Nor by anything that went down before.
    const std::pair<const char*, std::function<void(bool)>> held[] = {
        {"Escape", [](bool isDown) { Puppet::PressKey(Key::Escape, isDown); }},
        {"Return", [](bool isDown) { Puppet::PressKey(Key::Return, isDown); }},
        {"Space", [](bool isDown) { Puppet::PressKey(Key::Space, isDown); }},
        {"pad east", [](bool isDown) { Puppet::PressPad(PadPart::East, isDown); }},
        {"pad south", [](bool isDown) { Puppet::PressPad(PadPart::South, isDown); }},
        {"finger",
         [](bool isDown) {
             isDown ? Puppet::PutFinger(0, {300, 300}) : Puppet::LiftFinger(0, {300, 300});
         }},
        {"mouse",
         [](bool isDown) {
             Puppet::MovePointer({300, 300}), Puppet::PressMouse(isDown);
         }},
    };
    for (const auto& [name, press] : held) {
        press(true);
        Step();
        BasicPopup& popup = Open([&] { ++accepted; });
        // Longer than the 0.4 seconds of surprise, so the release below is ignored because its
        // press began before the popup, not because it comes too early.
        Run(0.5);
        press(false);
        Step(3);
        EXPECT_TRUE(popup.IsShowing()) << name;
        EXPECT_EQ(accepted, 0) << name;
        if (popup.IsShowing()) popup.Hide();
        accepted = 0;
        Run(0.5);
    }
    // Nor by a button elsewhere.
    const Vec2 menu = Tray().menuButton->object.Get<Box>()->World().Center();
    // Pressed before the popup came, the button does nothing when let go: the popup stays and so
    // does the HUD. Pressed when the popup is 0.5 seconds old, it closes the popup and opens the
    // menu in one go.
    for (const bool isHeldBefore : {true, false}) {
        Puppet::MovePointer(menu);
        if (isHeldBefore) Puppet::PressMouse(true);
        Step(2);
        BasicPopup& other = Open();
        Run(0.5);
        if (!isHeldBefore) Puppet::PressMouse(true);
        Step();
        Puppet::PressMouse(false);
        Step(2);
        EXPECT_EQ(other.IsShowing(), isHeldBefore);
        EXPECT_EQ(UIManager::Instance->CurrentScreen(), isHeldBefore ? Screens::Hud : Screens::IngameMenu);
        other.Hide();
    }
    UIManager::Instance->ShowScreen(Screens::Hud);

    // Only who has called it may go on at once, and not who presses something else while the match tells it.
    Match().CurrentState = GameState::State::Lobby; // or Escape would leave it
    for (const bool isCalled : {false, true}) {
        // The subscription lives for one pass, so the two handlers don't both answer the same
        // Escape.
        const Subscription comes = InputEvents::OnButtonUp.Add(*GameManager::Instance(), [&](Buttons button) {
            if (button != Buttons::Cancel || PopupManager::PopupShowing()) return;
            isCalled ? void(Open()) : Story::ShowUncalled(PopupManager::GetBasicPopup({"News", "", {{"buttons.ok"}}}));
        });
        Strike(Key::Escape);
        ASSERT_TRUE(PopupManager::PopupShowing());
        // Less than the 0.4 seconds of surprise: Return comes too early for the uncalled news, but
        // may close at once what Escape itself has called.
        Run(0.32); // it has grown
        Strike(Key::Return);
        EXPECT_EQ(PopupManager::PopupShowing(), !isCalled);
        PopupManager::RemoveAllPopups();
    }

    // Nor who presses twice what has covered it since.
    Step();
    BasicPopup &covered = Open([&] { ++accepted; }), &cover = Open();
    // Both popups are past their surprise now, so the second Return is ignored only because the
    // covered one has just come to light. Its wait starts anew, and the third Return counts.
    Run(1);
    Strike(Key::Return);
    Strike(Key::Return);
    EXPECT_FALSE(cover.IsShowing());
    EXPECT_TRUE(covered.IsShowing());
    Run(0.4);
    Strike(Key::Return);
    EXPECT_FALSE(covered.IsShowing());
    EXPECT_EQ(accepted, 1);
}

TEST_F(ReadingTest, APressTooManyDoesNothingWhereAnInterruptionLay)
{
    OpenMatch({"42", "--players", "2", "--size", "11", "--turn", "3"});
    PopupBase::surpriseSeconds = 0.4f;
    const uint32_t turn = Match().CurrentTurn;
    const struct {
        const char* name;
        std::function<void()> accept, goBack;
    } hands[] = {
        {"keys", [&] { Strike(Key::Return); }, [&] { Strike(Key::Escape); }},
        {"pad", [&] { Strike(PadPart::South); }, [&] { Strike(PadPart::East); }},
    };
    for (const auto& [name, accept, goBack] : hands)
        for (const bool goesByItself : {false, true}) {
            SCOPED_TRACE(Format("{0}, {1}", name, goesByItself));
            // Shows news, waits out its surprise, gets rid of it and accepts once more. If the
            // news went by itself, that last press was meant for it; otherwise it is one too many.
            const auto bePestered = [&] {
                Run(1);
                BasicPopup& news = Open();
                Run(1);
                goesByItself ? news.Hide() : accept();
                EXPECT_FALSE(news.IsShowing());
                accept();
            };
            int accepted = 0;
            BasicPopup& known = Open([&] { ++accepted; });
            bePestered();
            EXPECT_EQ(accepted, 0);
            EXPECT_TRUE(known.IsShowing());
            // No wait before this: an interruption holds back accepting, not going back.
            goBack();
            EXPECT_FALSE(known.IsShowing()) << "what one knows can be left at once";

            QuennoriaInput::Omnicursor().AffixToUIElement(&Tray().nextTurnButton->rectTransform());
            bePestered();
            Run(1);
            EXPECT_FALSE(PopupManager::PopupShowing());
            EXPECT_EQ(Match().CurrentTurn, turn);
        }
    // The counterpart: the same cursor, pressed after a pause, does end the turn. Otherwise the
    // checks above would also pass if it had missed the button.
    Strike(PadPart::South);
    Run(1);
    EXPECT_GT(Match().CurrentTurn, turn) << "the cursor is on the button";
}

TEST_F(ReadingTest, WhoHasGoneOnSinceAnInterruptionIsHeardAtOnce)
{
    OpenMatch({"42", "--players", "2", "--size", "11", "--turn", "3"});
    PopupBase::surpriseSeconds = 0.4f;
    const struct {
        const char* name;
        std::function<void()> accept, goOn;
    } hands[] = {{"keys", [&] { Strike(Key::Return); }, [&] { Strike(Key::Left); }},
                 {"cross", [&] { Strike(PadPart::South); }, [&] { Strike(PadPart::Left); }},
                 {"stick", [&] { Strike(PadPart::South); },
                  [&] {
                      // Out and back take 0.2 seconds, half of surpriseSeconds, so it is the move
                      // and not the time passed that lets the next press through.
                      Puppet::PushStick(false, {-1, 0});
                      Run(0.1);
                      Puppet::PushStick(false, {});
                      Run(0.1);
                  }}};
    for (const auto& [name, accept, goOn] : hands) {
        SCOPED_TRACE(name);
        int declined = 0;
        // Accept is selected at first, so declined reaches 1 only if both the move to the left and
        // the press after it are heard.
        PopupManager::GetBasicPopup({"Which",
                                     "",
                                     {{"buttons.decline", PopupButtonData::States::None, [&] { ++declined; }},
                                      {"buttons.accept", PopupButtonData::States::Selected}}})
            .ShowInstant();
        Run(1);
        Open();
        Run(1);
        accept();
        goOn();
        accept();
        EXPECT_EQ(declined, 1);
        PopupManager::RemoveAllPopups();
        Run(1);
    }
}

TEST_F(ReadingTest, WhoHoldsSomethingAllAlongHasNotGoneOnSinceAnInterruption)
{
    OpenMatch({"42", "--players", "2", "--size", "11", "--turn", "3"});
    PopupBase::surpriseSeconds = 0.4f;
    Puppet::PlugInPad();
    const struct {
        const char* name;
        std::function<void()> accept;
        std::function<void(bool)> hold;
    } hands[] = {
        {"arrow", [&] { Strike(Key::Return); }, [](bool isDown) { Puppet::PressKey(Key::Left, isDown); }},
        {"zoom", [&] { Strike(PadPart::South); }, [](bool isDown) { Puppet::PressPad(PadPart::LeftTrigger, isDown); }},
    };
    for (const auto& [name, accept, hold] : hands) {
        SCOPED_TRACE(name);
        int accepted = 0;
        BasicPopup& known = Open([&] { ++accepted; });
        Run(1);
        // Goes down before the news opens and stays down past its end. Holding on is no new
        // decision, so the second accept must still be swallowed.
        hold(true);
        BasicPopup& news = Open();
        Run(1);
        accept();
        EXPECT_FALSE(news.IsShowing());
        accept();
        EXPECT_EQ(accepted, 0);
        hold(false);
        known.Hide();
        Run(1);
    }
}

} // namespace reading_test
