/*
 * Covers the way from settings to a playable match: creating it, drawing and picking tribes,
 * questions about its players, and generating its map again. NewSettings and NewMatch give a match
 * that depends on the settings and one seed, while the tests about picking and players lay out a
 * TestMatch by hand. Several tests change one match step by step, so their checks rely on the
 * order of the lines.
 */
#include "backend/records/ErrorCode.h"
#include "backend/records/MapSize.h"
#include "base/SubtractiveRandom.h"
#include "logic/match/CommandBatch.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/bytes/StateDigest.h"
#include "logic/model/support/ArrayExtensions.h"
#include "logic/queries/GameLogicDataUtils.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/support/TestMatch.h"

namespace creation_test {

using ::testing::ElementsAre;

// How matches are set up, and what is asked about their players.

GameSettings NewSettings(GameMode mode, int32_t opponents)
{
    // Tests get the small world's data along with the settings, so this is called before the rules
    // are asked for anything.
    SmallWorld::Install();
    GameSettings settings;
    settings.SetBaseGameMode(mode);
    settings.opponentCount = opponents;
    settings.mapPreset = MapPreset::Lakes;
    return settings;
}

// Sets up player 1 as a person with a chosen tribe and leaves the rest to the settings. The random
// numbers start from the seed, so the same seed gives the same match.
GameState NewMatch(const GameSettings& settings, int32_t seed)
{
    PlayerState person;
    person.Id = 1;
    person.UserName = "Me";
    person.AccountId = Guid::Parse("00000000-0000-0000-0000-000000000001");
    person.tribe = TribeData::Type::Ovaro;
    person.hasChosenTribe = true;
    SubtractiveRandom random(seed);
    return GameStateUtils::CreateLocalGame(VersionManager::GAME_VERSION, settings, std::move(person), &random);
}

// Takes one digit only: the text holds eleven of the last group's twelve digits, and a number of
// two digits would make it too long.
Guid Account(int n) { return *Guid::Parse("00000000-0000-0000-0000-00000000000" + std::to_string(n)); }

TEST(Creation, GivesEverybodyAStart)
{
    GameSettings settings = NewSettings(GameMode::Glory, 4);
    settings.mapSize = 3; // too small for five
    settings.selectedSkins[TribeData::Type::Vazorav] = SkinType::Scholar;
    const GameState match = NewMatch(settings, 7);
    EXPECT_EQ(match.CurrentState, GameState::State::Unknown);
    // The asked size of 3 is raised to the least that four opponents and the person need.
    EXPECT_EQ(match.Map.width, MapDataExtensions::GetMinimumMapSize(5));
    std::vector<int32_t> ids, colors;
    for (const PlayerState& player : match.PlayerStates) {
        ids.push_back(player.Id);
        // Nature has no start or colour to check, but its id still has to be the last in the list.
        if (player.Id == PlayerState::NATURE_PLAYER_ID) continue;
        colors.push_back(player.color);
        EXPECT_FALSE(player.UserName.empty());
        EXPECT_EQ(player.currency, 5);
        EXPECT_EQ(player.AutoPlay, player.Id != 1);
        if (player.tribe == TribeData::Type::Vazorav) EXPECT_EQ(player.skinType, SkinType::Scholar);
        const TileData* capital = MapDataExtensions::GetTile(match.Map, player.startTile);
        ASSERT_TRUE(capital && capital->unit);
        EXPECT_EQ(capital->unit->owner, player.Id);
        EXPECT_TRUE(capital->unit->CanMove() && capital->unit->CanAttack());
        // The score is already worked out at creation, not first at the end of a turn.
        EXPECT_EQ(player.score, static_cast<uint32_t>(PlayerExtensions::GetScore(player, match).totalScore));
    }
    EXPECT_THAT(ids, ElementsAre(1, 2, 3, 4, 5, 255));
    Sort(std::span(colors));
    // Equal colours are neighbours after sorting, so unique moves the end forward if any two
    // players share one.
    EXPECT_EQ(std::unique(colors.begin(), colors.end()), colors.end()) << "two tribes, but five colours";

    settings.opponentCount = 1; // the menus go on with their own
    EXPECT_EQ(match.Settings.opponentCount, 4);
}

TEST(Creation, FollowsOneNumber)
{
    const GameSettings settings = NewSettings(GameMode::Perfection, 3);
    // Both matches are made from scratch, so equal digests mean that nothing but settings and seed
    // has an influence.
    EXPECT_EQ(StateDigest(NewMatch(settings, 1)), StateDigest(NewMatch(settings, 1)));
    EXPECT_NE(StateDigest(NewMatch(settings, 1)), StateDigest(NewMatch(settings, 2)));
}

TEST(Creation, DrawsTribesThatNobodyHas)
{
    GameSettings settings = NewSettings(GameMode::Glory, 1);
    const auto tribes = GameStateUtils::GetTribes(VersionManager::GAME_VERSION);
    EXPECT_EQ(GameStateUtils::GetMaxOpponents(VersionManager::GAME_VERSION), 1);
    TestMatch match({"f1"}); // an Ovaro
    SubtractiveRandom random(1);
    // Collects the different tribes out of 50 draws. With two to choose from, so many draws make
    // it very unlikely to miss one, and the fixed seed gives the same result in every run.
    const auto drawn = [&] {
        std::vector<TribeData::Type> all;
        for (int32_t i = 0; i < 50; ++i)
            ArrayExtensions::AddOnce(all, GameStateUtils::GetRandomPickableTribe(111, settings, &match.PlayerStates, &random));
        Sort(std::span(all));
        return all;
    };
    EXPECT_THAT(drawn(), ElementsAre(TribeData::Type::Vazorav));
    match.AddPlayer(2).tribe = TribeData::Type::Vazorav;
    EXPECT_THAT(drawn(), ElementsAre(TribeData::Type::Ovaro, TribeData::Type::Vazorav)) << "all are taken: any of them";
    settings.disabledTribes = {TribeData::Type::Ovaro};
    // A disabled tribe stays out even when all are taken, so the other one is drawn a second time.
    EXPECT_THAT(drawn(), ElementsAre(TribeData::Type::Vazorav));
    settings.disabledTribes = {TribeData::Type::Ovaro, TribeData::Type::Vazorav};
    // With both disabled, the draw falls back to a tribe that isn't among them.
    EXPECT_THAT(drawn(), ElementsAre(TribeData::Type::Zizerazo));
}

TEST(Creation, LetsPeoplePickInTurn)
{
    using enum TribeData::Type;
    TestMatch match({"f1 f2 f3 f4"}); // people, but for the third
    for (PlayerState& player : match.PlayerStates) {
        // Nature counts as having chosen, otherwise the match could not become ready.
        player.hasChosenTribe = player.Id == PlayerState::NATURE_PLAYER_ID;
        player.AutoPlay = player.Id == 3 || player.Id == PlayerState::NATURE_PLAYER_ID;
        if (!player.AutoPlay) player.AccountId = Account(player.Id);
    }
    match.Settings.disabledTribes = {Vazorav};
    // Picks as the given user, with account 1 as the owner of the match. Gives "" on success,
    // otherwise the code and text of the ServerException; no list means that the disabled tribes
    // stay as they are.
    const auto pick = [&](int user, TribeData::Type tribe,
                          const std::vector<TribeData::Type>* disabled = nullptr) -> std::string {
        try {
            GameStateUtils::SetPlayerTribe(match, tribe, disabled, SkinType::Default, Account(user), Account(1));
            return "";
        } catch (const ServerException& error) {
            return EnumText(error.ErrorCode) + ": " + error.what();
        }
    };
    const std::vector<TribeData::Type> none;
    EXPECT_EQ(pick(9, Ovaro), "PlayerNotFound: Failed to pick tribe. Could not find player");
    EXPECT_EQ(pick(2, Ovaro), "PickTribeFailed: Player picked out of order");
    // A refused pick changes nothing, so player 1 can still choose afterwards.
    for (const TribeData::Type tribe : {Zaraz, Nature, Vazorav}) EXPECT_EQ(pick(1, tribe), "PickTribeFailed: Invalid tribe");
    // The owner's empty list replaces the one in the settings, and Vazorav, refused just before,
    // is allowed.
    EXPECT_EQ(pick(1, Vazorav, &none), "") << "the owner allows it";
    EXPECT_TRUE(match.Settings.disabledTribes.empty());
    EXPECT_EQ(pick(1, Ovaro), "PickTribeFailed: User has already picked tribe");
    const std::vector<TribeData::Type> all{Ovaro, Vazorav};
    // Player 2 sends a list that forbids the very tribe picked, but it has no effect.
    EXPECT_EQ(pick(2, Vazorav, &all), "") << "only the owner forbids";
    EXPECT_TRUE(match.Player(3).hasChosenTribe) << "a computer player picks at once";
    EXPECT_FALSE(GameStateUtils::IsReadyToStart(match));
    // Player 3 was served along with player 2's pick, so the turn has gone from 2 straight to 4.
    EXPECT_EQ(match.CurrentPlayer(), 4);
    EXPECT_EQ(pick(4, Ovaro), "");
    EXPECT_TRUE(GameStateUtils::IsReadyToStart(match));
    EXPECT_EQ(match.CurrentPlayer(), 1) << "nature is passed over";
    EXPECT_NE(match.Player(1).color, match.Player(2).color) << "the same tribe";
}

TEST(Creation, KnowsItsPlayers)
{
    using namespace GameStateUtils;
    TestMatch match({"f1/city f2/city f3/city"});
    match.Player(2).AutoPlay = match.Player(3).AutoPlay = false;
    match.Player(2).AccountId = Account(2);
    match.Player(3).AccountId = Account(3);
    // Player 1 is to move and is a computer player without an account.
    EXPECT_EQ(GetCurrentPlayerAccountId(match), std::nullopt);
    match.CurrentPlayerIndex = 2;
    EXPECT_EQ(GetCurrentPlayerAccountId(match), Account(3));
    EXPECT_EQ(GetFirstHumanPlayerAccountId(match), Account(2));
    // Players 2 and 3 are people, and the one whose account is given isn't counted.
    EXPECT_EQ(CountRealAlivePlayers(match, Account(2)), 1);
    // Index 3 is nature, the last in the list, so the count starts over.
    EXPECT_EQ(GetNextPlayerIndex(match, 3), 0);

    // The commands get the indices 0, 1 and 2, so player 2's last one is at 2. Player 1 has none
    // and gets 0, which is also the index of a real first command.
    for (const uint8_t id : {2, 3, 2}) match.CommandStack.push_back(std::make_shared<EndTurnCommand>(id));
    EXPECT_EQ(GetLastPerformedCommandByPlayer(match, 2), 2);
    EXPECT_EQ(GetLastPerformedCommandByPlayer(match, 1), 0);

    // Commands after the resignation are no longer the person's: index 2 drops out and 0 remains.
    match.Player(2).resignedAtCommandIndex = 1;
    EXPECT_EQ(GetLastPerformedCommandByPlayer(match, 2), 0) << "the computer has played on";
    // -1 stands for not having resigned; the checks below need player 2 to be still there.
    match.Player(2).resignedAtCommandIndex = -1;

    match.Player(3).resignedAtCommandIndex = 5;
    EXPECT_FALSE(SecondLastPlayerResigned(match)) << "two people are still there";
    match.Player(3).AutoPlay = true;
    EXPECT_TRUE(SecondLastPlayerResigned(match));
    // Player 3 left at 5 and player 1 fell at 6, so the resignation wasn't what decided the match.
    match.Player(1).wipedAtCommandIndex = 6;
    EXPECT_FALSE(SecondLastPlayerResigned(match)) << "defeated after the other one had left";

    SortBotsLast(match.PlayerStates);
    std::string order;
    for (const PlayerState& player : match.PlayerStates) order += std::to_string(player.Id) + " ";
    // Player 3 plays automatically by now but still comes before player 1, and nature stays at the
    // end.
    EXPECT_EQ(order, "2 3 1 255 ");
}

TEST(Creation, MakesWorldsForLobbies)
{
    GameState match = NewMatch(NewSettings(GameMode::Glory, 1), 1);
    match.Settings.mapSize = MapSizeExtensions::ANY;
    SubtractiveRandom random(1);
    // Works on the existing match and replaces its map; with any size allowed, it takes the least
    // for two players.
    GameStateUtils::GenerateMap(match, &random);
    EXPECT_EQ(match.Map.width, MapDataExtensions::GetMinimumMapSize(2));
    for (const uint8_t id : {1, 2})
        EXPECT_TRUE(MapDataExtensions::GetTile(match.Map, match.TryGetPlayer(id)->startTile)->unit->CanMove());
    // The same match is generated a second time, now with a size that is large enough to be kept.
    match.Settings.mapSize = 14;
    GameStateUtils::GenerateMap(match, &random);
    EXPECT_EQ(match.Map.width, 14);
}

} // namespace creation_test
