// What the statistics hear of a match, and of whose deeds.

#include "client/core/settings/SettingsUtils.h"
#include "client/platform/analytics/AnalyticsHelpers.h"
#include "client/platform/analytics/EventTable.h"
#include "client/platform/services/AnalyticsStandIn.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "tests/support/GameTest.h"
#include "tools/match/prepared/Rehearsal.h"

namespace events_test {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;

// Fixture for a game on a phone whose player has consented to statistics. What is sent lands in
// AnalyticsStandIn, which is shared through Get(), so the destructor empties it; otherwise one
// test's events would show up in the next.
class EventsOfAMatch : public GameTest {
protected:
    EventsOfAMatch()
    {
        options.isPhone = true;
        Start();
        SettingsUtils::PrivacyConsent.Set(true);
    }
    ~EventsOfAMatch() override { AnalyticsStandIn::Get() = {}; }

    /// Those since the last call, without the screens.
    static std::vector<std::string> TakeEvents()
    {
        std::vector<std::string> events;
        // The exchange hands over the old list and leaves an empty one, so each call returns what
        // was sent after the previous call. Tests also call it just to discard what their
        // preparation sent.
        for (const AnalyticsStandIn::Sent& event : std::exchange(AnalyticsStandIn::Get().events, {}))
            if (event.name != "screen_view") events.push_back(event.ToString());
        return events;
    }
};

TEST_F(EventsOfAMatch, ACaptureCountsForThoseWhomItConcerns)
{
    OpenMatch({"42", "--players", "3", "--mode", "domination"});
    for (TileData& tile : Match().Map.tiles) tile.SetExplored(1, true);
    TakeEvents();
    const std::string match = " game_id=" + Session().CurrentGameId().ToString();
    // Each row names the deed, its actor, the other player and the events expected. Player 1 is
    // the one concerned: taking from 2 is a win, losing to 2 is a lose, and what 2 takes from 3
    // must send nothing.
    const std::tuple<const char*, uint8_t, uint8_t, std::vector<std::string>> table[] = {
        {"TakeCapital", 1, 2, {"capital_capture capture_type=win" + match}},
        {"TakeCapital", 2, 1, {"capital_capture capture_type=lose" + match}},
        {"TakeCapital", 2, 3, {}},
        {"TakeVillage", 1, 2, {"village_capture" + match}},
        {"TakeVillage", 2, 3, {}}};
    // The rows share one match, so each starts from the map that the rows before it left.
    // TakeEvents() also clears the list for the next row.
    for (const auto& [what, actor, other, expected] : table) {
        Rehearsal::Play(what, actor, other);
        AnswerAll();
        EXPECT_EQ(TakeEvents(), expected) << what << " by " << int(actor);
    }

    TileData& capital = *MapDataExtensions::GetTile(Match().Map, Match().GetPlayer(2).startTile);
    ASSERT_TRUE(capital.unit);
    // Coordinates that are easy to recognise in the event's text. Unlike the table's captures
    // between others, this one by player 3 must send one event, although player 1 has no part in
    // it.
    capital.unit->previousTurnEndCoordinates = {3, 4};
    Rehearsal::Play("TakeCapital", 3, 2);
    AnswerAll();
    const std::vector<std::string> quick = TakeEvents();
    // Stops the test here if the list is empty, since quick[0] is read next.
    ASSERT_EQ(quick.size(), 1);
    EXPECT_THAT(quick[0], testing::StartsWith("sameTurnCapture tileCoords=" + capital.coordinates.ToString()));
    EXPECT_THAT(quick[0], testing::HasSubstr("unitPreviousTurnCoords=(3,4)"));
}

/// An event that differs from its row is an error in the log, and fails the test.
TEST_F(EventsOfAMatch, AMatchSendsWhatTheTableSays)
{
    Manager();
    GameSettings& settings = GameManager::PreliminaryGameSettings();
    settings.SetBaseGameMode(GameMode::Custom);
    settings.opponentCount = 2;
    settings.mapSize = 14;
    GameManager::SetStartingTribe(TribeData::Type::Zumedi);
    TakeEvents();
    Manager().CreateSinglePlayerGame();
    AnswerAll();
    EXPECT_THAT(TakeEvents(), ElementsAre("game_start game_id=" + Session().CurrentGameId().ToString() +
                                              " game_mode=creative game_type=SinglePlayer opponents=2 difficulty=Easy "
                                              "map_type=Continents map_size=14 tribe=Zumedi",
                                          "intro_popup_view game_id=" + Session().CurrentGameId().ToString()));

    OpenMatch({"42", "--players", "2", "--size", "11"});
    const float earnedBefore = AnalyticsHelpers::EarnedCurrency();
    GameManager::debugAutoPlayLocalPlayer = true;
    Manager().TryCreateAndExecuteAICommands();
    RunUntil(
        [] {
            // The condition also does work: a question left unanswered could hold the match up
            // before turn 15.
            if (WhatAsksThePerson()) Answer();
            return Match().CurrentTurn >= 15;
        },
        200'000);
    std::vector<std::string> names;
    // Keeps what stands before the first space, so "village_capture game_id=7" becomes
    // "village_capture". The values depend on how the match goes, the names do not.
    for (const std::string& event : TakeEvents()) names.push_back(event.substr(0, event.find(' ')));
    EXPECT_THAT(names, IsSupersetOf({"unit_train", "resource_extract", "village_capture"}));
    EXPECT_GT(AnalyticsHelpers::EarnedCurrency(), earnedBefore);
}

TEST_F(EventsOfAMatch, EachKindOfMatchEndsByItsRow)
{
    OpenMatch();
    const PlayerState& player = *GameManager::LocalPlayer();
    for (const auto& [name, type] : NamesOf<GameType>().Entries()) {
        Match().Settings.gameType = static_cast<GameType>(type);
        std::vector<std::string> keys;
        for (const auto& [key, value] : AnalyticsHelpers::DescribeLastTurn(Match(), player)) keys.push_back(key);
        EXPECT_EQ(EventTable::FindFault(name + "_EndGame", keys), "");
    }
    // Two counterchecks, for wrong keys and for a name without its suffix. Without them a
    // FindFault that finds nothing at all would pass the loop above.
    EXPECT_NE(EventTable::FindFault("SinglePlayer_EndGame", {"mode"}), "");
    EXPECT_NE(EventTable::FindFault("SinglePlayer", {}), "");
}

} // namespace events_test
