/*
 * Checks the sentences a player reads before giving a command and when a match ends. The fixture
 * publishes one small match through GameManager::mockedGameState, because the text functions under
 * test take a command or a game mode and look up the match themselves. Tests change that shared
 * match between calls, so the order of changes and reads matters: a text reflects the match at the
 * moment it is asked for.
 */
#include "client/core/GameManager.h"
#include "client/ui/text/CommandExtensions.h"
#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/PlayerNames.h"
#include "logic/commands/BuildCommand.h"
#include "logic/commands/UnitCommand.h"
#include "logic/diplomacy/BreakPeaceCommand.h"
#include "logic/diplomacy/EstablishEmbassyCommand.h"
#include "logic/diplomacy/PeaceTreatyCommand.h"
#include "tests/support/ClientTest.h"
#include "tests/support/TestMatch.h"

class MatchTextsTest : public ClientTest {
protected:
    // The match member is already built when this body runs, so its address can be published. The
    // destructor body clears the pointer before the member is destroyed, which keeps it from
    // dangling into the next test.
    MatchTextsTest() { GameManager::mockedGameState = &match; }
    ~MatchTextsTest() override { GameManager::mockedGameState = nullptr; }

    // From (0,0) to (3,0): a city of player 1 with a warrior, land of player 2 on which another
    // warrior of player 1 stands, then the cities of players 2 and 3.
    TestMatch match{{"f1/city+warrior  f2+warrior1  f2/city  f3/city"}};
};

TEST_F(MatchTextsTest, TellWhatACommandDoesAndHowAMatchEnded)
{
    using namespace CommandExtensions;
    // No unit stands on (2,0), so this command has nobody to name and its short info is empty.
    const DisbandCommand warrior(1, {0, 0}), nobody(1, {2, 0});
    const BuildCommand harvest(1, ImprovementData::Type::HarvestFruit, {0, 0});
    const BreakPeaceCommand withHost(1, 2, {0, 0}), withOther(1, 3, {0, 0});
    const PeaceTreatyCommand offer(1, 2, {0, 0});
    const EstablishEmbassyCommand embassy(1, 2, {0, 0});
    const std::string breach = Localization::Get("actionbox.confirm.info.breakpeace");
    const std::pair<std::string, std::string> texts[] = {
        {GetShortInfo(nullptr), ""},
        {GetShortInfo(&warrior), "Disband " + Localization::Get("unit.names.warrior")},
        {GetShortInfo(&nobody), ""},
        {GetInfo(&harvest), "Select this tile, then Fruit Harvest, to help the city grow"},
        {GetInfo(&warrior), ""},
        {GetConfirmInfo(&warrior), Localization::Get("actionbox.confirm.info")},
        {GetConfirmInfo(&offer), Localization::Get("actionbox.confirm.info.peacetreaty")},
        {GetConfirmInfo(&embassy), Localization::Get("actionbox.confirm.info.establishembassy", 1, 2)},
        {GetConfirmInfo(&withOther), breach},
        {GetConfirmInfo(&withHost), breach + " You lose your units on their land: 1."},
        {GameModeUtils::GetTitle(GameMode::Tutorial), "gamemode.tutorial"},
        {GameModeUtils::GetDescription(GameMode::Tutorial), ""},
        {GameModeUtils::GetTitle(GameMode(99)), ""},
        {GameModeUtils::GetWinMessage(GameMode::Might), Localization::Get("gamemode.might.win")},
        {GameModeUtils::GetLoseMessage(GameMode::Sandbox), Localization::Get("gamemode.domination.loss")},
        {GameModeUtils::GetLoseMessage(GameMode::Glory), ""},
    };
    for (const auto& [read, expected] : texts) EXPECT_EQ(read, expected);
    // The unit on (0,0) stands on its own land, yet it is counted once it follows the one on
    // (1,0), so the warning goes from 1 to 2.
    match.Tile(1, 0).unit->follower = match.Tile(0, 0).unit->id;
    EXPECT_EQ(GetConfirmInfo(&withHost), breach + " You lose your units on their land: 2.") << "with what follows them";
}

TEST_F(MatchTextsTest, AMatchThatHasGrownTooLongGivesThatAsTheReason)
{
    using enum GameMode;
    // One command below the limit the mode still gives its own reason; from 65,000 on, winners and
    // losers read the same text in these five modes.
    match.CurrentCommand = 64'999;
    EXPECT_EQ(GameModeUtils::GetLoseMessage(Sandbox), Localization::Get("gamemode.domination.loss"));
    match.CurrentCommand = 65'000;
    for (const GameMode mode : {Perfection, Domination, Glory, Might, Sandbox})
        for (const std::string& reason : {GameModeUtils::GetWinMessage(mode), GameModeUtils::GetLoseMessage(mode)})
            EXPECT_EQ(reason, Localization::Get("misc.matchfull")) << EnumText(mode);
}

TEST_F(MatchTextsTest, GloryNamesWhoHasReachedItAlsoToTheOthers)
{
    match.Settings.rules.ScoreLimit = 500;
    // One point short of the limit of 500, player 2 has not reached glory, so the win is explained
    // by the lack of opponents.
    match.Player(2).score = 499;
    EXPECT_EQ(GameModeUtils::GetWinMessage(GameMode::Glory), Localization::Get("gamemode.glory.win.no.opponents"));
    match.Player(2).score = 500;
    const std::string glory = GameModeUtils::GetLoseMessage(GameMode::Glory);
    EXPECT_EQ(glory, Localization::Get("gamemode.glory.win", 500,
                                       ClientPlayerExtensions::GetLocalizedTribeName(match.Player(2), match)));
    EXPECT_EQ(GameModeUtils::GetWinMessage(GameMode::Glory), glory);
}
