/*
 * Gives diplomatic orders through the controls themselves, once for each kind of hand, and checks
 * that the order on the match's command stack is the one that was meant. Give() performs the
 * order, confirms it where the game asks, compares it and goes back until the map is in front, so
 * that the next order starts from there.
 */
#include "client/diagnostics/scripts/Hand.h"
#include "client/hud/rewards/CommandTriggerUIUtils.h"
#include "logic/commands/CommandUtils.h"
#include "logic/diplomacy/PeaceRequestResponseCommand.h"
#include "tests/client/hud/tutorial/GuidedTest.h"
#include "tools/match/prepared/Arrangement.h"

namespace every_hand_test {

/// The orders that a whole match by hand need not come to.
struct EveryHand : GuidedTest, testing::WithParamInterface<Hand> {
    void Do(const Task<>& task)
    {
        RunUntil([&] { return task.IsDone(); });
        Idle();
    }
    void Give(const std::shared_ptr<CommandBase>& command)
    {
        SCOPED_TRACE(command->ToString());
        // The number of commands so far is the index of the next one: after 12 commands the order
        // has to be at place 12, whatever follows it.
        const size_t place = Match().CommandStack.size();
        Do(Hands::Give(GetParam(), command));
        while (WhatAsksThePerson() && Match().CommandStack.size() == place) { // it asks whether one is sure
            Run(0.5);
            Do(Hands::Press(GetParam(), *WhatAsksThePerson()->GetDefaultSelectableOrFallback()));
        }
        ASSERT_GT(Match().CommandStack.size(), place);
        EXPECT_EQ(Match().CommandStack[place]->ToString(), command->ToString());
        // Nine steps back are allowed; a screen that cannot be left fails the test instead of
        // hanging it.
        for (int presses = 0; WhatAsksThePerson() || !UIManager::IsHudInFront(); Do(Hands::GoBack(GetParam())))
            ASSERT_LT(++presses, 10);
    }
};

TEST_P(EveryHand, Negotiates)
{
    OpenMatch({"42", "--players", "4", "--size", "14", "--tribe", "zumedi"});
    for (const auto& [what, value] :
         {std::pair{"meet", "2"}, {"peace", "3"}, {"meet", "4"}, {"stars", "20"}, {"learn", "shields"}, {"learn", "diplomacy"}})
        Arrange(what, value);
    for (const auto& [type, opponent] : {std::pair<CommandType, uint8_t>{CommandType::PeaceTreaty, 2},
                                         {CommandType::EstablishEmbassy, 3},
                                         {CommandType::BreakPeace, 3}}) {
        auto offers = CommandUtils::GetDiplomacyCommandsForOpponents(Match(), Match().GetPlayer(1), {opponent}, false);
        const auto offer = std::ranges::find(offers, type, [](const auto& one) { return one->GetCommandType(); });
        ASSERT_NE(offer, offers.end());
        Give(std::move(*offer));
    }
    for (const bool isAccepted : {false, true}) {
        // Put into the list by hand, so that no opponent has to be brought to ask for peace.
        CommandTrigger& question = Match().pendingCommandTriggers.emplace_back();
        question.type = CommandTriggerType::PeaceRequest;
        question.playerId = 1;
        question.opponentId = 4;
        CommandTriggerUIUtils::TryShowNextCommandTrigger();
        RunUntil(&Hands::IsCommandAsked);
        Give(std::make_shared<PeaceRequestResponseCommand>(1, 4, isAccepted));
    }
}
INSTANTIATE_TEST_SUITE_P(Of, EveryHand, testing::Values(Hand::Mouse, Hand::Finger, Hand::Keys, Hand::Pad));

} // namespace every_hand_test
