// Who is out of an online match stays to watch, or leaves it for good.

#include "client/core/events/InputEvents.h"
#include "client/ui/popups/BasicPopup.h"
#include "client/ui/text/Localization.h"
#include "tests/support/OnlineTest.h"

namespace farewell_test {

struct FarewellTest : OnlineTest {
    /// The other two play on.
    FarewellTest()
    {
        SignIn();
        match = Await(OnlineMatches::Start(Other("Bo"), {&Backend(), &Other("Cy")}, OnlineMatches::Describe("Three", {})));
        Settle();
        OpenOnlineMatch(match);
        Await(Session().ResignCurrentGameAsync(), FRAME);
        WaitUntil([] { return PopupManager::GetCurrentPopup(); }, FRAME);
        Run(0.5);
    }

    static bool IsAsked()
    {
        const PopupBase* const popup = PopupManager::GetCurrentPopup();
        return popup && popup->Header() == Localization::Get("onlineview.game.resigned");
    }
    bool IsOnTheServersList()
    {
        Settle();
        return std::ranges::count(Await(Games().GetGameSummaryViewModels(true)), match, &GameSummaryViewModel::GameId) > 0;
    }

    Guid match;
};

TEST_F(FarewellTest, NeitherEscapeNorStayingTakesTheMatchOffTheList)
{
    InputEvents::OnButtonUp.Raise(Buttons::Cancel);
    Run(0.5);
    ASSERT_TRUE(IsAsked());
    AnswerAll();
    EXPECT_TRUE(Manager().IsLevelLoaded());
    EXPECT_TRUE(Session().IsSpectating());
    EXPECT_TRUE(IsOnTheServersList());
}

TEST_F(FarewellTest, LeavingForGoodDoes)
{
    ASSERT_TRUE(IsAsked());
    PopupManager::GetCurrentPopup<BasicPopup>()->Buttons().at(0)->OnButtonClicked();
    Idle();
    EXPECT_FALSE(Manager().IsLevelLoaded());
    EXPECT_FALSE(IsOnTheServersList());
}

} // namespace farewell_test
