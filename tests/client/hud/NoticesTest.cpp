/*
 * Checks what the notification board shows: cards that pile up, a line for alerts, one for network
 * alerts and a ribbon in the middle. The tests send messages through the static calls of
 * `NotificationManager`, let time run and then look into its instance. They ask how long things
 * stay, what gives way to what, and whether everything is put back for the next use. Cards and
 * popups are taken from pools, so an object seen before may carry something new.
 */
#include "client/assets/UIIconData.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/hud/notifications/CenterNotification.h"
#include "client/hud/notifications/NotificationBase.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/notifications/TopAlert.h"
#include "client/ui/kit/UISprites.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/PlayerNames.h"
#include "logic/score/ScoreDetails.h"
#include "logic/turns/EndTurnCommand.h"
#include "stage/draw/Window.h"
#include "tests/client/hud/HudTest.h"

#include <random>

namespace notices_test {

using Notices = NotificationManager;

struct NoticesTest : HudTest {
    static Notices& Board() { return *Notices::instance; }
    // No alert and an alert with an empty text look the same here.
    static std::string AlertText() { return Notices::GetCurrentAlert() ? Notices::GetCurrentAlert()->Message() : ""; }
    static const Sprite* Star() { return UIIconData::Get().GetSprite("Resource"); }
};

// Throws random calls at the board and checks after each that nothing overlaps and no lasting
// alert is lost. At the end everything must be back in its pool and the board switched off.
TEST_F(NoticesTest, AThousandOfThemKeepOutOfEachOthersWay)
{
    OpenMatch();
    // The fixed seed gives the same sequence in every run, so a failure at step `i` can be
    // repeated.
    std::mt19937 random(7);
    // Text of the last alert given without a time. A brief alert or a hidden one clears it, since
    // after those the line may say something else.
    std::string lasting;
    for (int i = 0; i < 1000; ++i) {
        std::string words;
        for (unsigned count = random() % 30; count > 0; --count) words += "word ";
        const std::function<void()> deeds[] = {
            [&] { Notices::Notify(words); },
            [&] { Notices::Notify(words, "Title", Star()); },
            [&] {
                Notices::Notify(words, "", Match().GetPlayer(1), Match().GetPlayer(2), DiplomacyGraphics::Type(random() % 4));
            },
            [&] { Notices::Alert(lasting = Format("Alert {0}", i)); },
            [&] { lasting.clear(), Notices::Alert("Brief", 0.5f); },
            [&] { lasting.clear(), Notices::HideAlert(); },
            [&] { Notices::NetworkAlert("Network " + words, Notices::NETWORK_ERROR_COLOR, float(random() % 2)); },
            [&] { Notices::HideNetworkAlert(random() % 2); },
            [&] { Notices::IgnoreNotifications(random() % 4 == 0); },
            [&] {
                // Any card may be hidden, not just the oldest, so gaps can open in the middle of
                // the pile.
                if (const auto& cards = Board().Notifications(); !cards.empty()) cards[random() % cards.size()]->Hide();
            },
        };
        deeds[random() % std::size(deeds)]();
        Step(int(1 + random() % 20));

        if (!lasting.empty()) {
            ASSERT_EQ(AlertText(), lasting);
        }
        if (Board().topAlert->Showing() && Board().networkAlert->Showing()) {
            ASSERT_FALSE(Board().topAlert->rectTransform().World().Touches(Board().networkAlert->rectTransform().World())) << i;
        }
        // Heights count downwards from 0. A card shown at -10 that is 60 high puts the floor at
        // -70, and the next must lie below that.
        float floor = 0; // of the card above, once it has come to rest
        for (const Ref<NotificationBase>& card : Board().Notifications()) {
            ASSERT_LT(card->showPosY, floor) << i;
            const float height = card->rectTransform().Local().height;
            // Only a card that is fully visible has finished moving, so only then must its upper
            // edge be where it belongs.
            if (card->canvasGroup->alpha == 1) {
                ASSERT_NEAR(card->rectTransform().position.y + height / 2, card->showPosY, 0.01);
            }
            floor = card->showPosY - height;
        }
    }
    Notices::HideAlert();
    Notices::HideNetworkAlert();
    Run(3);
    // Every child of the container is in the pool again, so no card was lost or left showing.
    EXPECT_EQ(Board().PooledCount(), Board().notificationContainer->object.Children().size());
    EXPECT_EQ(Board().notificationContainer->position.y, 0);
    EXPECT_FALSE(Board().object.IsActive());
}

// A card that moves up must end exactly where the one before it was. One that is used again must
// have lost its old height, title and picture.
TEST_F(NoticesTest, CardsCloseTheGapAndForgetWhatTheyWere)
{
    OpenMatch();
    Notices::Notify("Short");
    const float plainHeight = Board().Notifications().at(0)->GetTotalHeightOfContent();
    Run(3);
    Notices::Notify("A message that is so long that it needs more than one line of its card.", "Title", Star());
    const Ref first = Board().Notifications().at(0);
    // With its title this message has 76 characters, which gives about 5.6 seconds to read. It is
    // still up at 4.8, and gone 1.5 seconds later.
    Run(4.8);
    const float top = first->rectTransform().World().UpperRight().y;
    EXPECT_GT(first->GetTotalHeightOfContent(), plainHeight);
    Notices::Notify("Second");
    Run(1.5);
    EXPECT_NEAR(Board().Notifications().at(0)->rectTransform().World().UpperRight().y, top, 0.01);

    Notices::Notify("Short");
    // Makes sure that the pool has handed out the first card again, without which the checks below
    // would prove nothing.
    ASSERT_EQ(Board().Notifications().at(1), first);
    EXPECT_EQ(first->GetTotalHeightOfContent(), plainHeight);
    EXPECT_EQ(first->header->text, Localization::Get("notifications.defaultheader"));
    EXPECT_THAT(first->iconContainer->object.Children(), testing::IsEmpty());
}

// The expected times fit one second plus 0.06 for each character, title included, kept between 2
// and 8. For 45 letters and "Title" that is 1 + 0.06 * 50 = 4.
TEST_F(NoticesTest, ACardStaysUntilItCanBeRead)
{
    OpenMatch();
    const auto secondsOf = [&](const std::string& message) {
        Notices::Notify(message, "Title");
        const NotificationBase& card = *Board().Notifications().back();
        return RunUntil([&] { return card.state == NotificationBase::State::Hiding; }) / 60.0;
    };
    EXPECT_NEAR(secondsOf("Short"), 2, 0.1);
    EXPECT_NEAR(secondsOf(std::string(45, 'x')), 4, 0.1);
    std::string japanese;
    for (int i = 0; i < 20; ++i) japanese += "字";
    // Each of the 20 signs counts as two letters: 40 and the 5 of the title make 45.
    EXPECT_NEAR(secondsOf(japanese), 1 + 0.06 * 45, 0.1);
    EXPECT_NEAR(secondsOf(std::string(500, 'x')), 8, 0.1);

    Run(1);
    Notices::Notify(std::string(100, 'x'));
    const NotificationBase& first = *Board().Notifications().front();
    Run(1);
    // With three younger cards behind it the first does not get its full reading time, but goes
    // about 2 seconds after it came.
    for (const char* const younger : {"1", "2", "3"}) Notices::Notify(younger);
    Run(0.9);
    EXPECT_EQ(first.state, NotificationBase::State::Showing);
    Run(0.2);
    EXPECT_EQ(first.state, NotificationBase::State::Hiding);
}

// The short card lasts 2 seconds and the long one more, so the younger leaves first. The older
// must not move to fill a gap that is not above it.
TEST_F(NoticesTest, AnOlderOneKeepsItsPlaceWhenAYoungerOneGoesFirst)
{
    OpenMatch();
    Notices::Notify(std::string(100, 'x'));
    Run(0.5);
    const NotificationBase& older = *Board().Notifications().front();
    const Rect place = older.rectTransform().World();
    Notices::Notify("Short");
    Run(3);
    ASSERT_EQ(Board().Notifications().size(), 1u);
    EXPECT_EQ(older.rectTransform().World(), place);
}

/// On a small window they hang where popups are.
struct CoveringNoticesTest : NoticesTest {
    CoveringNoticesTest()
    {
        OpenMatch();
        Window::Resize(800, 480);
        Run(0.1);
    }
    ~CoveringNoticesTest() override { Window::Resize(1280, 720); }

    // The long text makes the popup tall enough to reach the place of the cards.
    static PopupBase& Ask()
    {
        PopupManager::ShowErrorPopup(std::string(400, 'W'));
        return *PopupManager::GetCurrentPopup();
    }
    // A card that has given way to a popup does not count, even if it will come again.
    static bool IsSeen()
    {
        return std::ranges::any_of(Board().Notifications(), [](const Ref<NotificationBase>& card) {
            return card->state == NotificationBase::State::Showing;
        });
    }
};

// The card lasts four seconds. Covered after 1.5 it comes back once the popup has gone; covered
// after 2.1 it counts as read and stays away.
TEST_F(CoveringNoticesTest, ACardGivesWayToALaterPopupAndComesAgainUnlessItWasRead)
{
    for (const bool wasRead : {false, true}) {
        SCOPED_TRACE(wasRead);
        Notices::Notify(std::string(45, 'x')); // for four seconds
        Run(wasRead ? 2.1 : 1.5);
        PopupBase& popup = Ask();
        Run(0.6);
        EXPECT_FALSE(IsSeen());
        Run(5);
        EXPECT_FALSE(IsSeen());
        popup.Hide();
        // The card was up for 1.5 seconds before. If only the other 2.5 were left it would be gone
        // by now, so it gets its whole time again.
        Run(3.5);
        EXPECT_EQ(IsSeen(), !wasRead);
        Run(2);
        EXPECT_FALSE(Board().object.IsActive());
    }
    Notices::Notify("Not for the next player");
    Run(0.5);
    PopupBase& popup = Ask();
    Run(1);
    // Must also forget the card that is waiting behind the popup, or it would come up later for
    // somebody else.
    Notices::HideNotifications();
    popup.Hide();
    Run(0.5);
    EXPECT_FALSE(IsSeen());
}

// A card answers to popups that open after it, not to those it came over. Closing one of the older
// ones changes nothing for it.
TEST_F(CoveringNoticesTest, ACardStaysOverThePopupsThatWereThereWhenItCame)
{
    Ask();
    PopupBase& pressed = Ask();
    Run(0.5);
    Notices::Notify("Copied");
    Run(0.5);
    EXPECT_TRUE(IsSeen());
    pressed.Hide();
    Run(0.1);
    EXPECT_TRUE(IsSeen());
    // The popup is the same object as before but was opened anew, so it counts as later and the
    // card has to go. Telling popups apart by address alone would miss this.
    ASSERT_EQ(&Ask(), &pressed) << "it comes from the pool";
    Run(0.1);
    EXPECT_FALSE(IsSeen());
    pressed.Hide();
    Run(1);
    EXPECT_TRUE(IsSeen());
}

TEST_F(NoticesTest, OnlyTheViewerGetsThemButInTheMenu)
{
    OpenMatch();
    // The players are taken from a copy because they are still needed after the match has been
    // left.
    const GameState copy = Match().Copy();
    const Ref picture = *UIUtils::GetImage(Star()).object.Get<Box>();
    // The viewer is player 1, so this card is refused. The picture handed over with it must be
    // destroyed too, which empties `picture`.
    Notices::Notify("For another", "", picture.Get(), &copy.GetPlayer(2));
    Notices::Notify("For me", "", nullptr, &copy.GetPlayer(1));
    EXPECT_FALSE(picture);
    ASSERT_EQ(Board().Notifications().size(), 1u);
    EXPECT_EQ(Board().Notifications()[0]->description->text, "For me");
    Leave();
    // In the menu no player is looking, so a card for any player is shown.
    Notices::Notify("For anybody", "", nullptr, &copy.GetPlayer(2));
    EXPECT_EQ(Board().Notifications().size(), 1u);
}

// While another player moves, the line names them only if the viewer knows them, and otherwise
// speaks of somebody unknown.
TEST_F(NoticesTest, TheLineNamesOnlyThoseWhomTheViewerHasMet)
{
    OpenMatch();
    Match().CurrentPlayerIndex = 1;
    Notices::UpdateIngameAlert();
    EXPECT_EQ(AlertText(), Localization::Get("world.turn.waiting.unknown"));
    Match().GetPlayer(1).knownPlayers.push_back(2);
    Notices::UpdateIngameAlert();
    for (const char* const language : {"en", "de-DE"}) { // it changes where it stands
        // The line is not updated by hand here: changing the language must translate the alert
        // that is already up.
        SettingsUtils::Language.Set(language);
        const PlayerState& awaited = Match().GetPlayer(2);
        EXPECT_EQ(AlertText(), Localization::Get("world.turn.waiting.tribe", awaited.GetNameInternal(),
                                                 ClientPlayerExtensions::GetLocalizedTribeName(awaited, Match())));
    }
    Notices::SetSilenceAlerts(true);
    Notices::Alert("Unheard");
    EXPECT_NE(AlertText(), "Unheard");
    // Silence keeps new alerts out, but the line must still be cleared when the turn comes back to
    // the viewer.
    Match().CurrentPlayerIndex = 0;
    Notices::UpdateIngameAlert();
    EXPECT_EQ(AlertText(), "");
}

TEST_F(NoticesTest, NobodyWaitsForWhoHasResigned)
{
    OpenMatch();
    Match().CurrentPlayerIndex = 1;
    Notices::UpdateIngameAlert();
    EXPECT_NE(AlertText(), "");
    Match().GetPlayer(2).resignedTurn = 1;
    Notices::UpdateIngameAlert();
    EXPECT_EQ(AlertText(), "");
}

// A timed alert lasts its second even if an update of the turn arrives in between. After that the
// line says again what it said before, or nothing on the viewer's own turn.
TEST_F(NoticesTest, WhatComesMeanwhileIsReadBeforeTheLineTellsOfTheTurnAgain)
{
    OpenMatch();
    for (const uint8_t current : {1, 0}) { // somebody else has the turn, or the player
        Match().CurrentPlayerIndex = current;
        Notices::UpdateIngameAlert();
        const std::string before = AlertText();
        EXPECT_EQ(before.empty(), current == 0);
        Notices::Alert("Cleo asks", 1);
        BackendEvents::OnPlayersStatusesUpdated.Raise(); // which comes right behind
        Run(0.8);
        EXPECT_EQ(AlertText(), "Cleo asks");
        Run(0.5);
        EXPECT_EQ(AlertText(), before);
    }
}

// The ribbon greets the player on opening a match at their own turn. A match resumed during
// another player's turn shows none.
TEST_F(NoticesTest, TheRibbonGreetsWhoComesBackAndANewOneOutlastsIt)
{
    for (const auto& [mode, turn, header, message] :
         {std::tuple{"perfection", "2", "Your turn", "Turns left: 28"}, {"domination", "2", "Your turn!", ""}}) {
        OpenMatch({"42", "--players", "2", "--mode", mode, "--turn", turn});
        const CenterNotification& ribbon = *Board().centerNotification;
        EXPECT_TRUE(ribbon.Showing());
        EXPECT_EQ(ribbon.header->text, header);
        EXPECT_EQ(ribbon.message->text, message);
    }
    Session().SendCommand(std::make_shared<EndTurnCommand>(1));
    RunUntil([] { return Match().CurrentPlayer() == 2; });
    Leave();
    Manager().ResumeSingleplayerGame();
    RunUntil([this] { return Manager().IsLevelLoaded() && !UIBlackFader::IsShowing(); });
    Step(2);
    ASSERT_EQ(Match().CurrentPlayer(), 2);
    EXPECT_FALSE(Board().centerNotification->Showing());
    Idle();
    Notices::ShowCenterNotification("Next");
    // At 1.9 seconds the ribbon is still fully visible; at 2.7 it has gone and the board is off.
    Run(1.9);
    EXPECT_EQ(Board().centerNotification->canvasGroup->alpha, 1);
    Run(0.8);
    EXPECT_FALSE(Board().object.IsActive());
}

// Multiplies the alpha of every group from the component up to the root. A ribbon at 1 inside a
// group at 0 gives 0, which its own alpha would not tell.
float SeenAlpha(const Component& component)
{
    float alpha = 1;
    for (const Object* at = &component.object; at; at = at->Parent())
        if (const Group* const group = at->Get<Group>()) alpha *= group->alpha;
    return alpha;
}

TEST_F(NoticesTest, TheRibbonCoversNoPopupAndNoScreen)
{
    OpenMatch();
    // Starts a new ribbon on each call, so a false answer means that it is covered and not that
    // its time is up.
    const auto isSeen = [this] {
        Notices::ShowCenterNotification("Next");
        Run(0.5);
        return SeenAlpha(*Board().centerNotification) > 0;
    };
    EXPECT_TRUE(isSeen());
    PopupManager::ShowErrorPopup("Read me");
    EXPECT_FALSE(isSeen());
    PopupManager::RemoveAllPopups();
    EXPECT_TRUE(isSeen());
    UIManager::Instance->ShowScreen(Screens::StatsScreen); // and the turn begins only then
    EXPECT_FALSE(isSeen());
    UIManager::Instance->ShowScreen(Screens::Hud);
    EXPECT_TRUE(isSeen());
    GameManager::MatchEnded(true, ScoreDetails(), 1); // whose result is none of the screens
    EXPECT_FALSE(isSeen());
}

// The line about the turn shows over the HUD and the tech tree, but not over the statistics or the
// menu. A low popup leaves it visible, a tall one hides it.
TEST_F(NoticesTest, WhoseTurnItIsCoversNoHighPopupAndNoScreenWithoutResources)
{
    OpenMatch();
    Match().CurrentPlayerIndex = 1;
    const auto isSeen = [this] {
        Run(0.5);
        return SeenAlpha(*Notices::GetCurrentAlert()) > 0;
    };
    for (const auto& [screen, expected] : {std::pair{Screens::TechTree, true},
                                           {Screens::StatsScreen, false},
                                           {Screens::IngameMenu, false},
                                           {Screens::Hud, true}}) {
        UIManager::Instance->ShowScreen(screen);
        Notices::UpdateIngameAlert();
        EXPECT_EQ(isSeen(), expected) << EnumText(screen);
    }
    PopupManager::ShowErrorPopup("Low");
    EXPECT_TRUE(isSeen());
    PopupManager::ShowErrorPopup(std::string(2000, 'W'));
    EXPECT_FALSE(isSeen());
    PopupManager::RemoveAllPopups();
    UIManager::Instance->ShowScreen(Screens::IngameMenu);
    // The rule for screens concerns the line about the turn only; any other alert is seen in the
    // menu as well.
    Notices::Alert("Of something else");
    EXPECT_TRUE(isSeen());
}

} // namespace notices_test
