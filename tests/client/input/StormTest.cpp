/*
 * Throws random mouse, finger, keyboard and pad input at a series of sandbox matches and checks
 * that the rules accept what came of it. In each frame, dice decide whether a hand moves, the view
 * returns to a unit, the computer helps or the state is reset. After a match the input is let go,
 * blockers and touches are checked, and the new commands are replayed on a copy of the initial
 * state. One generator feeds the dice, so an added or removed draw changes what follows it.
 */
#include "client/mapview/tiles/Tile.h"
#include "client/ui/kit/MapExtensions.h"
#include "logic/ai/AI.h"
#include "logic/commands/CommandTriggerUtils.h"
#include "tests/client/input/HandsTest.h"
#include "tests/support/GameTest.h"

#include <random>

namespace storm_test {

/// Everything that hands can do, without any sense, on the game as it is played.
class Storm : public GameTest {
protected:
    // Gives 0 to count - 1. The count must be above zero, as it is the divisor.
    int Below(int count) { return int(random() % unsigned(count)); }
    bool Toss() { return Below(2); }
    // An entry that is listed twice is twice as likely, as South is among the pad parts below.
    template<class T> T OneOf(std::initializer_list<T> all) { return all.begin()[Below(int(all.size()))]; }
    Vec2 AnyDirection() { return Vec2::FromAngle(float(Below(360))) * (float(Below(11)) / 10); }

    /// Mostly on or beside a unit of the person, where a tap does something.
    Vec2 AnyPlace()
    {
        // The selected unit is the first aim, and each unit of player 1 then replaces it with a
        // chance of 1 in 8. With nothing selected, the first such unit is taken without a draw.
        const Unit* aim = ClientInteraction::Current()->SelectedUnit();
        for (const Unit* const unit : MapRenderer::Current()->RenderedUnits())
            if (unit->State()->owner == 1 && (!aim || Below(8) == 0)) aim = unit;
        // One time in five, or without an aim, any point will do: x from -60 to 1339 and y from
        // -40 to 759, so some lie outside the left and top edges.
        if (!aim || Below(5) == 0) return {float(Below(1400) - 60), float(Below(800) - 40)};
        const WorldCoordinates beside{Below(3) - 1, Below(3) - 1};
        return Camera::Main()->ToScreen(MapExtensions::ToPosition(aim->State()->coordinates + beside));
    }

    void MoveAHand()
    {
        const Vec2 place = AnyPlace();
        const int finger = Below(2);
        const auto key =
            OneOf({Key::Up, Key::Down, Key::Left, Key::Right, Key::Space, Key::Return, Key::Escape, Key::W, Key::Minus});
        const auto part =
            OneOf({PadPart::South, PadPart::South, PadPart::East, PadPart::Up, PadPart::Down, PadPart::Left, PadPart::Right});
        // Escape and East can lead out of the match, so with the HUD in front and no popup
        // showing, 19 in 20 such draws are dropped. The test applies to the drawn key and part,
        // even if the move would have used neither.
        const bool mayLeave = key == Key::Escape || part == PadPart::East;
        if (mayLeave && UIManager::IsHudInFront() && !PopupManager::PopupShowing() && Below(20)) return;
        // The first four moves are complete taps. The others may leave a button, key, finger or
        // stick as it is, so that later moves meet input that is still held.
        const std::function<void()> moves[] = {
            [&] { Puppet::MovePointer(place), Puppet::PressMouse(true), Puppet::PressMouse(false); },
            [&] { Puppet::PutFinger(finger, place), Puppet::LiftFinger(finger, place); },
            [&] { Puppet::PressKey(key, true), Puppet::PressKey(key, false); },
            [&] { Puppet::PlugInPad(), Puppet::PressPad(part, true), Puppet::PressPad(part, false); },
            [&] { Toss() ? Puppet::MovePointer(place) : Puppet::PressMouse(Below(4) == 0); },
            [&] {
                // The finger is moved or lifted whether or not it was put down before.
                OneOf({&Puppet::PutFinger, &Puppet::MoveFinger, &Puppet::LiftFinger})(finger, place);
            },
            [&] { Toss() ? Puppet::PressKey(key, true) : Puppet::PressPad(part, true); },
            [&] { Puppet::PushStick(Toss(), Toss() ? AnyDirection() : Vec2()); },
            [&] { Below(4) ? OpenHands::LoseFocus() : Puppet::PullOutPad(); },
        };
        moves[Below(int(std::size(moves)))]();
    }

    /// Left to themselves, the hands would soon hold everything down and look at the sky.
    void LookAtAUnit()
    {
        OpenHands::LoseFocus();
        for (const bool isRight : {false, true}) Puppet::PushStick(isRight, {});
        if (UIManager::IsHudInFront() && WhatIsUnderWay() != "the pump") InputEvents::OnSelectNextUnit.Raise(1);
    }

    /// What hands would seldom hit by chance keeps the match going: troops, answers, the end of the turn.
    void LetTheComputerHelp()
    {
        if (!WhatIsUnderWay().empty() || Match().CurrentPlayer() != 1) return;
        const PlayerState& person = *GameManager::LocalPlayer();
        std::shared_ptr<CommandBase> command = CommandTriggerUtils::TryGetTriggerCommand(Match());
        if (!command) command = AI::GetMove(Match(), person);
        // A move or an attack is replaced by the end of the turn. Orders of these two kinds by
        // player 1 therefore don't come from here, and the test can count them as given by hands.
        if (IsOrder(*command)) command = AI::EndCommand(Match(), person);
        if (ClientActionManager::CanReceiveCommand(*command, Match())) Session().SendCommand(command);
    }

    /// Escape with nothing selected leaves the match. It is taken up again, with whatever is still held.
    void ComeBackIfLeft()
    {
        if (Manager().IsLevelLoaded()) return;
        Idle();
        Manager().ResumeSingleplayerGame();
        RunUntil([&] { return Manager().IsLevelLoaded() && !Manager().IsLoadingGame(); });
    }

    static bool IsOrder(const CommandBase& command)
    {
        return command.GetCommandType() == CommandType::Move || command.GetCommandType() == CommandType::Attack;
    }

    std::mt19937 random{34};
    OpenHands hands;
};

TEST_F(Storm, OfHandsGivesOnlyValidCommandsAndLeavesNothingBlocked)
{
    constexpr int FRAMES = 100'000, FRAMES_A_MATCH = 10'000;
    int givenByHands = 0;
    // Frames are counted across matches. If a session ends after 4,000 frames, the next match may
    // run up to frame 14,000, and matches follow until 100,000 is reached.
    for (int seed = 1, frames = 0; frames < FRAMES; ++seed) {
        OpenMatch({std::to_string(seed), "--players", "2", "--size", "11", "--mode", "sandbox", "--turns", "500", "--turn", "4"});
        const size_t before = Match().CommandStack.size();
        for (const int last = frames + FRAMES_A_MATCH; frames < last && !Session().IsSessionEnded(); ++frames) {
            if (Below(4) == 0) MoveAHand();
            if (Below(60) == 0) LookAtAUnit();
            if (Below(200) == 0) LetTheComputerHelp();
            if (Below(1500) == 0) Session().ResetGameState(StateUpdateReason::StateReset);
            Run(1.0 / 60);
            ComeBackIfLeft();
        }
        OpenHands::LoseFocus();
        Puppet::PullOutPad();
        Idle();
        ComeBackIfLeft();
        // Idling after popups are removed can bring up new ones, hence several rounds before the
        // blockers are checked.
        for (int told = 0; told < 5; ++told) { // what the others do meanwhile is told, too
            PopupManager::RemoveAllPopups();
            Idle();
        }
        if (!Session().IsSessionEnded()) { // then the pump never rests
            EXPECT_THAT(InputManager::Blockers(), testing::Each(testing::Pair(testing::_, 0))) << seed;
        }
        EXPECT_FALSE(InputManager::HasTouches()) << seed;

        GameState again = Session().InitialGameState()->Copy();
        ActionManager rules(again);
        // The replay starts behind the commands that the copy already holds. Each command is
        // judged on the state its predecessors left, so the first refusal ends the test.
        for (size_t i = again.CommandStack.size(); i < Match().CommandStack.size(); ++i) {
            const std::shared_ptr<CommandBase>& command = Match().CommandStack[i];
            std::string error;
            ASSERT_TRUE(rules.ExecuteCommand(command, error)) << Format("{0} in match {1}: {2}", *command, seed, error);
            givenByHands += i >= before && command->PlayerId == 1 && IsOrder(*command);
        }
    }
    EXPECT_GT(givenByHands, 100) << "the storm hardly hits the map";
}

} // namespace storm_test
