/*
 * These tests check the statistics of a running match and the info buttons that go with them. They
 * prepare a match, change its state directly or by an arrangement, and read the texts and signs of
 * the rows, which are found by player number. An open screen does not notice a direct change by
 * itself: OnCommandExecuted is raised to announce it, and the rows are filled in the next frame.
 * Some parts are also made on their own, without the screen around them.
 */
#include "client/assets/UIIconData.h"
#include "client/assets/audio/AudioManager.h"
#include "client/core/events/GameEvents.h"
#include "client/hud/players/PlayerInfoPopup.h"
#include "client/menus/stats/GameStatsScreen.h"
#include "client/menus/stats/infobuttons/TournamentInfoButtons.h"
#include "stage/system/System.h"
#include "tests/client/session/story/StoryTest.h"
#include "tests/support/TableServer.h"
#include "tools/match/prepared/Arrangement.h"

namespace stats_screen_test {

using testing::HasSubstr;
using testing::Not;

class Stats : public StoryTest {
protected:
    // A destructor's body runs before the members are destroyed, so the stage lets go of the
    // backend while it still exists.
    ~Stats() override { Stage::Clear(); } // while the server is still there

    void Prepare(const std::string& mode) { OpenMatch({"42", "--players", "5", "--mode", mode}); }
    // The cast is to a reference, so it throws if any other screen comes up instead of handing on
    // a null pointer.
    static GameStatsScreen& Show()
    {
        return dynamic_cast<GameStatsScreen&>(*UIManager::Instance->ShowScreen(Screens::StatsScreen));
    }
    template<class T> static T& Make(const std::string& name)
    {
        return *Template::Get("menus/stats/" + name).Make(UIManager::Instance->object).template Get<T>();
    }

    // Filled only by the replay test, whose manager keeps a pointer into it.
    std::optional<TableServer> server;
};

TEST_F(Stats, ARowTellsWhatThePlayerMayKnow)
{
    Prepare("might");
    Arrange("meet", "2");
    Arrange("fall", "5");
    // Player 4 is now a human whom player 1 has not met. The row still hides the tribe but says
    // "Ruled by", while the unmet bot in seat 3 is an "Unknown ruler".
    Match().GetPlayer(4).AutoPlay = false;
    GameStatsScreen& screen = Show();
    const struct {
        uint8_t player;
        bool isKnown;
        // Of the five players, 1 is the viewer, 2 has been met and 5 has fallen. The fallen one is
        // named without having been met, and it alone stands in the list of the dead.
        const char *value, *line;
    } rows[] = {{1, true, "2/5", "Ruled by"},
                {2, true, "1/5", "(bot), "},
                {3, false, "1/5", "Unknown ruler"},
                {4, false, "1/5", "Ruled by"},
                {5, true, "Destroyed", "Ruled by"}};
    for (const auto& [player, isKnown, value, line] : rows) {
        SCOPED_TRACE(int{player});
        const StatsRowView& row = *screen.RowOf(player);
        EXPECT_EQ(row.labelField->text != "Unknown tribe", isKnown);
        EXPECT_EQ(row.iconContainer->IsActive(), isKnown);
        EXPECT_EQ(row.button->object.IsActive(), isKnown);
        EXPECT_EQ(row.hightlight->IsActive(), player == 1);
        EXPECT_EQ(row.valueField->text, value);
        EXPECT_THAT(row.subLabelField->text, HasSubstr(line));
        EXPECT_EQ(row.object.Parent() == screen.deadScoresList.Get(), player == 5);
    }
    // Nature is a player in the state but must get no row.
    EXPECT_FALSE(screen.RowOf(PlayerState::NATURE_PLAYER_ID));
    screen.RowOf(2)->button->OnButtonClicked();
    EXPECT_TRUE(PopupManager::IsPopupShowing<PlayerInfoPopup>());

    // Player 2 is still known, so it is the version alone that takes the button away at the next
    // filling.
    Match().Version = 59;
    GameEvents::OnCommandExecuted.Raise();
    Run(1.0 / 60);
    EXPECT_FALSE(screen.RowOf(2)->button->object.IsActive());
}

TEST_F(Stats, AFaceWearsTheSignOfPeaceOrWar)
{
    Prepare("glory");
    // Having met and having broken off relations both show no sign; war shows the one called
    // breakpeace.
    const struct {
        const char *terms, *player, *sign;
    } rows[] = {{"meet", "2", nullptr}, {"peace", "3", "peace"}, {"war", "4", "breakpeace"}, {"broken", "5", nullptr}};
    GameStatsScreen& screen = Show();
    for (const auto& [terms, player, sign] : rows) {
        Arrange(terms, player);
        Run(1.0 / 60);
        const Image& badge = *screen.RowOf(uint8_t(std::stoi(player)))->iconContainerPlayerInfoIcon->DiplomacyStateImage;
        // The sprite counts only while the badge is on, so a sprite left on a badge that is off is
        // read as no sign.
        EXPECT_EQ(badge.IsOn() ? badge.sprite.Get() : nullptr, sign ? UIIconData::Get().GetSprite(sign) : nullptr) << terms;
    }
}

TEST_F(Stats, WhoWatchesSeesWhatTheShownPlayerKnows)
{
    // In the assignment below the right side is evaluated before the left. This call makes sure
    // the manager is asked for before the server's match is made.
    Manager();
    Manager().backend = &server.emplace(TableServer::MakeMatch());
    Manager().OpenReplay(Guid::New(), {}, GameType::Multiplayer);
    Idle();
    // Otherwise the replay might change the shown player while the test sets it by hand.
    Session().doAutoSwitchPlayers = false;
    for (const uint8_t shown : {1, 2}) {
        Session().currentViewingPlayer = shown;
        // The shown player forgets everybody, so the other one, 3 - shown, must be unknown: 2 for
        // 1 and 1 for 2.
        Match().GetPlayer(shown).knownPlayers.clear();
        GameStatsScreen& screen = Show();
        EXPECT_TRUE(screen.RowOf(shown)->hightlight->IsActive());
        EXPECT_EQ(screen.RowOf(3 - shown)->labelField->text, "Unknown tribe");
        UIManager::Instance->OnBack();
    }
}

TEST_F(Stats, FillsOnceAFrameAndKeepsItsRows)
{
    Prepare("glory");
    GameStatsScreen& screen = Show();
    // The reference is kept across the fillings. It shows the new place and value only if the rows
    // are reused and not made again.
    const Ref<StatsRowView> row = screen.RowOf(3);
    const int32_t before = screen.FillCount();
    EXPECT_FALSE(screen.deadScoresList->IsActive());
    Match().GetPlayer(3).score = 5000;
    // Three hundred commands before one frame may cost a single filling, and the two quiet frames
    // after it none.
    for (int command = 0; command < 300; ++command) GameEvents::OnCommandExecuted.Raise();
    for (int frame = 0; frame < 3; ++frame) Run(1.0 / 60);
    EXPECT_EQ(screen.FillCount(), before + 1);
    // With 5,000 points player 3 moves to the top, and places count from 0.
    EXPECT_EQ(row->object.Place(), 0);
    EXPECT_EQ(row->valueField->text, "5,000");

    // In a finished multiplayer match someone who resigned goes below the others whatever the
    // score. Place 4 is the last of five.
    Match().GetPlayer(3).resignedAtCommandIndex = 1;
    Match().Settings.gameType = GameType::Multiplayer;
    Match().CurrentState = GameState::State::FinalTurn;
    GameEvents::OnCommandExecuted.Raise();
    Run(1.0 / 60);
    EXPECT_EQ(row->object.Place(), 4) << "as in the result";

    // The score written by hand goes with the replaced state. A screen that held on to the old
    // state would still show it.
    Session().ResetGameState(StateUpdateReason::StateReset);
    Idle();
    EXPECT_NE(screen.RowOf(3)->valueField->text, "5,000");
}

TEST_F(Stats, CountsTasksAndTheBonus)
{
    Prepare("perfection");
    // The tasks the match began with are removed, so the one added below is the one counted out of
    // seven.
    Match().GetPlayer(1).tasks.clear();
    Match().GetPlayer(1).tasks.push_back(std::make_unique<KillerTask>());
    EXPECT_EQ(Show().tasksHeader->Text(), "Tasks found: 1/7");
    Match().Settings.difficulty = BotDifficulty::Normal;
    EXPECT_THAT(GameStatsScreen::PrepareGameInfo(Match()), HasSubstr("157"));
    // The bonus follows from the state that is passed in, not from the open match: two players on
    // Easy give 100, sixteen on Crazy 245, and the five of the open match on Normal gave 157.
    for (const auto& [players, difficulty, bonus] :
         {std::tuple{"2", BotDifficulty::Easy, "100"}, {"16", BotDifficulty::Crazy, "245"}}) {
        GameState other = PreparedMatch::Make({"42", "--players", players, "--size", "30"}).current;
        other.Settings.rulesGameMode = GameMode::Perfection;
        other.Settings.difficulty = difficulty;
        EXPECT_THAT(GameStatsScreen::PrepareGameInfo(other), HasSubstr(bonus));
    }
    Match().Settings.rulesGameMode = GameMode::Glory;
    // Glory has no such bonus, and the percent sign would betray one.
    EXPECT_THAT(GameStatsScreen::PrepareGameInfo(Match()), Not(HasSubstr("%")));
}

TEST_F(Stats, NeitherBracesNorOtherPeoplesTagsAreShown)
{
    Prepare("glory");
    Show().gameModeButton->roundButton->OnButtonClicked();
    // The number must have taken the place of its braces in the text.
    EXPECT_THAT(Popup()->Description(), HasSubstr("10,000"));
    Popup()->Hide();
    // The screen is left so that the next Show fills the header with the new name.
    UIManager::Instance->OnBack();

    Match().Settings.gameType = GameType::PassAndPlay;
    Match().Settings.gameName = "<size=900>";
    // The angle brackets become their full-width forms. They look alike to a reader but are no
    // longer taken for a tag that sets the size.
    EXPECT_EQ(Show().headerText->Text(), "＜size=900＞");
    auto& state = Make<TournamentStateButtonWrapper>("buttons/TournamentState");
    state.SetData("<size=900>");
    state.roundButton->OnButtonClicked();
    EXPECT_THAT(Popup()->Description(), Not(HasSubstr("<")));
}

TEST_F(Stats, InfoButtonsSplitTimesAndFollowLinks)
{
    // Stands in for the system and records what would have been copied or opened.
    struct Machine : System {
        std::string copied, opened;
        void SetClipboard(const std::string& text) override { copied = text; }
        void Open(const std::string& address) override { opened = address; }
    } machine;
    Prepare("glory");
    auto& timer = Make<TimerInfoButtonWrapper>("buttons/TimerInfo");
    // The number and its unit are two fields, joined here without a blank. One day, 1440 minutes,
    // is still told as 24 hours, 2880 as 2 days, and -1 means no limit in minutes but a live game.
    for (const auto& [minutes, shown] : {std::pair{1440, "24hours"}, {2880, "2days"}, {-1, "Live"}}) {
        timer.SetData(minutes);
        EXPECT_EQ(timer.roundButtonTextValue->text + timer.roundButtonTextLabel->text, shown);
    }

    System::Replace(&machine);
    auto& more = Make<MoreInfoButtonWrapper>("buttons/MoreInfo");
    for (const char* const link : {"Match id 4711", "4711"}) {
        // Cleared so that the second link cannot pass on what the first one copied.
        machine.copied.clear();
        more.OnDescriptionTextClicked("GAME_INFO_ID", link);
        EXPECT_EQ(machine.copied, "4711");
    }
    auto& tournament = Make<MoreTournamentInfoButtonWrapper>("buttons/MoreTournamentInfo");
    tournament.SetData("https://example.org/cup", "");
    // The clicked word is not the address; what opens is the one given to SetData.
    tournament.OnDescriptionTextClicked("TOURNAMENT_LINK", "here");
    // A file address must not be opened. It would overwrite the recorded one, so the check below
    // would see it.
    tournament.OnDescriptionTextClicked("TOURNAMENT_CONTACT_INFO", "file:///etc/passwd");
    EXPECT_EQ(machine.opened, "https://example.org/cup");
    // The replacement is a local object, so it must be taken out before this scope ends.
    System::Replace(nullptr);
}

TEST_F(Stats, AValueCountsAudiblyUntilItsRowIsHidden)
{
    Prepare("glory");
    auto& row = Make<StatsRowView>("Row");
    int ticks = 0;
    // The subscription is kept in a variable so that it lasts to the end of the test. Sounds other
    // than Count add 0.
    const Subscription heard =
        AudioManager::OnEffectAsked.Add(row, [&](SFXTypes id, WorldCoordinates) { ticks += id == SFXTypes::Count; });
    row.AnimateValue(0, 2000, 0.2f, 0.1f, "{0}%");
    // The starting value is written at once, before any frame has run, and without a sound.
    EXPECT_EQ(row.valueField->text, "0%");
    EXPECT_EQ(ticks, 0);
    RunUntil([&] { return row.valueField->text == "2,000%"; }, 60);
    EXPECT_GT(ticks, 5);

    row.AnimateValue(0, 2000, 1, 0);
    // The row is hidden as soon as the number has begun to move, so there is a good part of the
    // count left that could wrongly go on.
    RunUntil([&] { return row.StatsValueInteger() > 0; }, 60);
    row.SetActive(false);
    const int32_t reached = row.StatsValueInteger();
    // Two seconds are longer than the whole count would have taken.
    Run(2);
    EXPECT_EQ(row.StatsValueInteger(), reached);
}

} // namespace stats_screen_test
