/*
 * Checks what becomes of matches on disk: when they are written, listed, replaced, resumed,
 * refused and removed. The tests play through the real session and manager, then compare the
 * session lists, the popups or the save itself with what is in memory. Writing can still be under
 * way when a command returns, so SavedCommands waits for it before it reads the file back. Two
 * tests make a write fail by setting a filled directory where the temporary file belongs, and
 * others put prepared or damaged bytes straight in the place of a save.
 */
#include "client/core/storage/DiskSerializationHelpers.h"
#include "client/core/storage/ISyncedLocalGameDataManager.h"
#include "client/session/saves/SessionRecords.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"
#include "tests/client/session/SessionTest.h"
#include "tests/support/Damage.h"
#include "tests/support/ThreadCounts.h"

#include <fstream>

namespace saves_test {

using DiskSerializationHelpers::FromLZ4CompressedDisk;
using testing::ElementsAre;
using testing::IsEmpty;

struct SavesTest : SessionTest {
    // The result is dropped: the call is made for its effect, ahead of test bodies that save a
    // match before they touch the manager themselves.
    SavesTest() { Manager(); }

    static void Put(const std::filesystem::path& file, const std::vector<uint8_t>& bytes)
    {
        // The stream is a temporary that closes at the end of the statement, so the file is whole
        // when Put returns. What stood there before is cut away.
        std::ofstream(file, std::ios::binary).write(reinterpret_cast<const char*>(bytes.data()), std::ssize(bytes));
    }
    static LocalGameData MakeSave()
    {
        PreparedMatch match = PreparedMatch::Make({"42", "--players", "2", "--size", "11", "--turn", "6"});
        // Read before the states are moved out below, since match.current can no longer be relied
        // on afterwards.
        const uint16_t seen = match.current.CurrentCommand;
        return {std::move(match.initial), std::move(match.current), seen};
    }
    static uint16_t SavedCommands()
    {
        // Without the wait this could read what an earlier command left. The current game must
        // have a readable save.
        ClientBase::WaitForSaves();
        return FromLZ4CompressedDisk<LocalGameData>(Session().GetSavePath(Session().CurrentGameId()))
            ->currentGameState.CurrentCommand;
    }
    static GameSettings Seats(std::initializer_list<PlayerData::Type> types)
    {
        GameSettings settings;
        settings.SetBaseGameMode(GameMode::Might);
        settings.gameType = GameType::PassAndPlay;
        settings.mapSize = 11;
        settings.mapPreset = MapPreset::Continents;
        for (const PlayerData::Type type : types) {
            PlayerData seat{.type = type, .tribe = TribeData::Type::Zaraz, .defaultName = "Somebody"};
            // The seats share one name, so a fresh id for each keeps them apart.
            seat.profile.id = Guid::New();
            settings.AddPlayer(seat);
        }
        return settings;
    }
};

TEST_F(SavesTest, ANewMatchTakesThePlaceOfTheOldOneOnlyWhenItStands)
{
    const Guid old = PreparedMatch::Make({"1", "--players", "2"}).Save();
    GameSettings settings;
    settings.SetBaseGameMode(GameMode::Domination);
    settings.opponentCount = 1;
    LocalClient session;

    // These bytes reach CreateSession in place of a serialized match and must be turned down. The
    // braces allow no narrowing, so GAME_VERSION has to fit in one byte.
    const std::vector<uint8_t> noMatch{VersionManager::GAME_VERSION, 0, 0, 0, 1, 2, 3};
    EXPECT_EQ(session.CreateSession(noMatch, Guid::New()), CreateSessionResult::FailedCreate);
    GameManager::SetStartingTribe(TribeData::Type(999));
    EXPECT_EQ(Await(session.CreateSession(settings, Guid::New())), CreateSessionResult::FailedCreate);
    // One popup for each refusal; nothing has closed the first by the time the second comes.
    EXPECT_EQ(PopupManager::OpenPopups().size(), 2u);
    TakeErrors();
    EXPECT_TRUE(Await(session.OpenSession(old, GameType::SinglePlayer)));

    GameManager::SetStartingTribe(TribeData::Type::Zaraz);
    EXPECT_EQ(Await(session.CreateSession(settings, Guid())), CreateSessionResult::Success);
    EXPECT_THAT(ClientBase::GetSinglePlayerSessions(), ElementsAre(Guid(), old)) << "a developer's match deletes nothing";

    // CreateSinglePlayerGame takes no arguments, so the settings have to be in place before it is
    // called.
    GameManager::SetPreliminaryGameSettings(settings);
    Manager().CreateSinglePlayerGame();
    Idle();
    EXPECT_EQ(Match().CurrentState, GameState::State::Started);
    EXPECT_THAT(Session().InitialGameState()->CommandStack, IsEmpty());
    EXPECT_THAT(ClientBase::GetSinglePlayerSessions(), ElementsAre(Session().CurrentGameId()));
}

TEST_F(SavesTest, ANewMatchIsSavedBeforeItsStartAndOnlyThenTheOldOneGoes)
{
    const Guid old = PreparedMatch::Make({"1", "--players", "2"}).Save(), id = Guid::New();
    // The id is chosen in advance so that this path is known before the match is created. concat
    // extends the name of the file and does not add a folder.
    const std::filesystem::path inTheWay = Paths::GetSingleplayerFilePath(id).concat("_tmp");
    // A directory cannot be opened as a file, and with something in it, it cannot be removed the
    // way an empty one can. The write fails until remove_all clears the way.
    std::filesystem::create_directories(inTheWay / "something");
    GameSettings settings;
    settings.SetBaseGameMode(GameMode::Domination);
    settings.opponentCount = 1;
    GameManager::SetStartingTribe(TribeData::Type::Zaraz);
    LocalClient session;
    // Creation succeeds although its save cannot be written, and the old match stays as the only
    // one in the list.
    EXPECT_EQ(Await(session.CreateSession(settings, id)), CreateSessionResult::Success);
    EXPECT_THAT(ClientBase::GetSinglePlayerSessions(), ElementsAre(old));
    Run(0.1);
    EXPECT_THAT(TakeErrors(), testing::Each(testing::HasSubstr("Failed to save data")));

    std::filesystem::remove_all(inTheWay);
    // With the way clear the same save goes through, and now the old match is gone.
    session.SaveSession(id, false);
    EXPECT_THAT(ClientBase::GetSinglePlayerSessions(), ElementsAre(id));
    Manager().ResumeSingleplayerGame(); // as after a power cut at the welcome
    Idle();
    EXPECT_EQ(Session().CurrentGameId(), id);
    EXPECT_EQ(Match().CurrentState, GameState::State::Started);
}

TEST_F(SavesTest, TheChallengeOfTheWeekHasItsOwnFolderScoresAndResignation)
{
    PreparedMatch match = PreparedMatch::Make({"1", "--players", "2", "--welcome"});
    const Guid alone = match.Save(), first = Guid::New(), second = Guid::New();
    // Changed after the first Save, so the match behind alone stays out of the weekly folder.
    match.current.Settings.gameType = GameType::WeeklyChallenge;
    // Each start leaves just its own match in the list: the second round expects the first id to
    // be gone.
    for (const Guid& id : {first, second}) {
        Manager().StartNewWeeklyChallengeGame(SerializationHelpers::ToByteArray(match.current, match.current.Version), id,
                                              {10, 20});
        Idle();
        EXPECT_THAT(ClientBase::GetWeeklyChallengeSessions(), ElementsAre(id));
    }
    // Two scores, 10 and 20, were handed over. The first turn reads 10, the second 20, and the
    // third, which has none of its own, keeps the last, 20.
    for (const int32_t best : {10, 20, 20}) {
        Idle();
        EXPECT_EQ(Session().GetBestScoreForCurrentTurn(), best);
        Session().SendCommand(EndOfTurn());
    }
    EXPECT_TRUE(Await(Session().ResignCurrentGameAsync()).value().Success) << "waits for the computer player";
    EXPECT_EQ(Match().CommandStack.back()->GetCommandType(), CommandType::Resign);
    Session().EndSession();
    EXPECT_THAT(ClientBase::GetWeeklyChallengeSessions(), ElementsAre(second)) << "the server has yet to hear of it";
    EXPECT_THAT(ClientBase::GetSinglePlayerSessions(), ElementsAre(alone));
}

TEST_F(SavesTest, PeopleAtOneDeviceGetTheirSeatsAndTheDeviceGoesRound)
{
    using enum PlayerData::Type;
    // The second person stands third in this list but is expected as player 2 below: people get
    // the first ids, computer players the ones after them.
    GameManager::SetPreliminaryGameSettings(Seats({Local, Bot, Local, Bot, Bot, Bot, Bot, Bot, Bot, Bot}));
    Manager().CreateHotseatGame();
    Idle();
    Manager().ResumeHotseatGame(Guid(Session().CurrentGameId())); // left at its first curtain
    LiftCurtain();
    ASSERT_TRUE(Manager().IsLevelLoaded());
    ASSERT_EQ(Match().PlayerCount(), 10);
    // The settings ask for a side of 11, yet the map must have the smallest side allowed for ten
    // players. The number of tiles is that side squared.
    EXPECT_EQ(Match().Map.tiles.size(), std::pow(MapDataExtensions::GetMinimumMapSize(10), 2));
    for (uint8_t id = 1; id <= 10; ++id) {
        const PlayerState& player = *Match().TryGetPlayer(id);
        EXPECT_EQ(Session().IsPlayerLocal(id), id <= 2);
        EXPECT_EQ(player.Currency(), 5);
        EXPECT_FALSE(MapDataExtensions::GetTile(Match().Map, player.startTile)->unit->moved);
    }
    // No seat has the id 77, and such an id counts as local.
    EXPECT_TRUE(Session().IsPlayerLocal(77));

    const Guid id = Session().CurrentGameId();
    // Player 1 ends the turn and player 2 holds the device; player 2 ends it, the eight computer
    // players move, and it is player 1 again. Resuming before each check shows that the holder
    // survives a reload.
    for (const uint8_t holder : {2, 1}) {
        Session().SendCommand(EndOfTurn());
        Idle();
        Manager().ResumeHotseatGame(id);
        LiftCurtain();
        EXPECT_EQ(GameManager::LocalPlayer()->Id, holder);
    }

    // Nobody has seen anything new since it was read.
    std::filesystem::remove(Paths::GetHotseatFilePath(id));
    // Leaving must not write the file anew, or the list would not be empty.
    Leave();
    EXPECT_THAT(ClientBase::GetPassAndPlaySessions(), IsEmpty());
}

TEST_F(SavesTest, AMatchInWhichNoPersonLivesOpensAndEnds)
{
    PreparedMatch match =
        PreparedMatch::Make({"4", "--players", "4", "--size", "14", "--people", "2", "--turns", "6", "--turn", "2"});
    // The runner plays on match.current itself, so the loop stops when player 3, the first after
    // the two people, is about to move.
    MatchRunner runner(match.current);
    while (match.current.CurrentPlayer() != 3) runner.Run(runner.ChooseCommand());
    // The people lose their land and units here, and below their count of cities, which is kept
    // apart from the tiles and has to be cleared by hand.
    for (TileData& tile : match.current.Map.tiles) {
        if (tile.owner == 1 || tile.owner == 2) tile.owner = 3;
        if (tile.unit && tile.unit->owner <= 2) tile.unit = {};
    }
    for (const uint8_t id : {1, 2}) match.current.TryGetPlayer(id)->cities = 0;
    ASSERT_EQ(match.current.GetLivingHumanCount(), 0);

    OpenMatch(match);
    // With no person left alive, player 1 is still the local player, the session is over at once,
    // and its save is out of the list.
    EXPECT_EQ(GameManager::LocalPlayer()->Id, 1);
    EXPECT_TRUE(Session().IsSessionEnded());
    EXPECT_THAT(ClientBase::GetPassAndPlaySessions(), IsEmpty());
}

TEST_F(SavesTest, EveryCommandOfAPersonIsSavedAndOfAComputerPlayerOnlyTheLast)
{
    OpenMatch({"1", "--players", "16", "--size", "20", "--mode", "sandbox", "--turns", "100", "--turn", "3"});
    RemoveMap();
    // The assertion that follows makes sure this command did not end the turn, so the save checked
    // is one from the middle of a person's turn.
    Session().SendCommand(MatchRunner(Match()).ChooseCommand());
    ASSERT_EQ(Match().CurrentPlayer(), 1);
    EXPECT_EQ(SavedCommands(), Match().CurrentCommand);
    Run();

    LogRecorder verbose(Logger::LoggingLevel::Verbose);
    const size_t before = Match().CommandStack.size();
    Session().SendCommand(EndOfTurn());
    Idle();
    ASSERT_GT(Match().CommandStack.size(), before + 32);
    EXPECT_EQ(SavedCommands(), Match().CurrentCommand);
    // The bound is one write for the person's own end of turn and one for each of the 15 computer
    // players: 1 + 15 = 16. The more than 32 commands asserted above would break it if each were
    // written.
    EXPECT_THAT(verbose.lines, testing::Contains(testing::HasSubstr("Saved game data")).Times(testing::Le(16)));

    // The write that is on its way does not bring a finished match back.
    Session().SendCommand(EndOfTurn());
    Session().EndSession();
    Leave();
    EXPECT_THAT(ClientBase::GetSinglePlayerSessions(), IsEmpty());
}

TEST_F(SavesTest, TheMainThreadLeavesTheWritingToAnother)
{
    if (CountOfThread("wchar") < 0) GTEST_SKIP() << "This system does not count what a thread writes";
    OpenMatch();
    const int64_t before = CountOfThread("wchar");
    Session().SendCommand(MatchRunner(Match()).ChooseCommand());
    // Taken before SavedCommands, so it covers just what this thread wrote while the command was
    // sent.
    const int64_t written = CountOfThread("wchar") - before;
    EXPECT_EQ(SavedCommands(), Match().CurrentCommand);
    // Had this thread written the save itself, its count would have grown by at least the size of
    // the file. Smaller writes are allowed for.
    EXPECT_LT(written, std::ssize(SavedBytes()));
}

TEST_F(SavesTest, OnAPhoneASaveThatIsOnItsWayMovesWithThePlayerWhoSignsIn)
{
    options.isPhone = true;
    Start();
    OpenMatch();
    Session().SendCommand(MatchRunner(Match()).ChooseCommand());
    // The account changes while the write may still be under way. The directory is asked for only
    // for the effect of the call, and SavedCommands then looks up the path anew, after the change.
    Paths::account = Guid::New();
    Paths::GetUserDirectory();
    EXPECT_EQ(SavedCommands(), Match().CurrentCommand);
}

TEST_F(SavesTest, ResumingRunsNoCommandAgain)
{
    const PreparedMatch match = PreparedMatch::Make({"42", "--players", "2", "--size", "11", "--turn", "6"});
    // Made after the match is prepared, because playing it up to turn 6 runs commands too, but
    // before it is opened.
    LogRecorder spam;
    OpenMatch(match);
    EXPECT_EQ(StateDigest(Match()), StateDigest(match.current));
    const auto runsCommand = testing::ContainsRegex("(Simulating|Executing) command");
    EXPECT_THAT(spam.lines, testing::Not(testing::Contains(runsCommand)));
    // The counterpart: the same pattern has to match once a command really runs, or its absence
    // above would prove nothing.
    Session().SendCommand(EndOfTurn());
    EXPECT_THAT(spam.lines, testing::Contains(runsCommand));
}

TEST_F(SavesTest, ARefusedWriteIsToldOnceAndCanBeTriedAgain)
{
    OpenMatch();
    const std::filesystem::path inTheWay = Session().GetSavePath(Session().CurrentGameId()).concat("_tmp");
    // The count in the last save before the way is blocked. The file must still hold it after the
    // failed writes.
    const uint16_t saved = SavedCommands();
    std::filesystem::create_directories(inTheWay / "something");
    // This write fails as well but must raise no popup, unlike the one that follows a command.
    Session().SaveSession(Session().CurrentGameId(), false);
    Run(0.1);
    EXPECT_FALSE(PopupManager::PopupShowing());

    Session().SendCommand(EndOfTurn());
    Run(1);
    ASSERT_TRUE(IsTold("gamesaverbinary.unable.to.save"));
    // Button 1 tries again. The way is still blocked, so the same popup has to come back.
    Press(1);
    ASSERT_TRUE(IsTold("gamesaverbinary.unable.to.save"));
    EXPECT_EQ(SavedCommands(), saved);

    std::filesystem::remove_all(inTheWay);
    Press(1);
    EXPECT_FALSE(PopupManager::PopupShowing());
    EXPECT_EQ(SavedCommands(), Match().CurrentCommand);
    EXPECT_THAT(TakeErrors(), testing::Each(testing::HasSubstr("Failed to save data")));
}

TEST_F(SavesTest, ANewerCopyFromAnotherDeviceIsPlayedOn)
{
    OpenMatch();
    const Guid id = Session().CurrentGameId();
    // The match on screen is at turn 0 and the one stored here under its id at turn 6, so the turn
    // tells which of the two is being played.
    ClientBase::SaveLocalGameData(
        id, {}, false, DiskSerializationHelpers::ToLZ4CompressedByteArray(MakeSave(), VersionManager::GAME_VERSION), true);
    const auto& changed = GameManager::GetSyncedLocalGameDataManager().OnLocalGameChanged;
    // Another kind and another id, so the open match must stay as it is. Only the second notice
    // names it.
    changed.Raise({SyncedGame::Kind::PassAndPlay, Guid::New()});
    EXPECT_EQ(Match().CurrentTurn, 0u);
    changed.Raise({SyncedGame::Kind::SinglePlayer, id});
    EXPECT_EQ(Match().CurrentTurn, 6u);
}

TEST_F(SavesTest, WhatIsNoMatchIsRefusedAndLeftAlone)
{
    // A row gives only what differs from the defaults. "two seeds" makes the initial and the
    // current state disagree, and "beyond the list" moves CurrentCommand one further than the save
    // was made with.
    const struct {
        const char* name;
        std::function<void(LocalGameData&)> change;
        int32_t version = VersionManager::GAME_VERSION;
        ErrorCode code = ErrorCode::GameStateDeserializationFailed;
        size_t lost = 0; // bytes at the end
    } cases[] = {
        {"no map", [](LocalGameData& save) { save.currentGameState.Map = MapData(); }},
        {"no local player", [](LocalGameData& save) { save.currentGameState.PlayerStates[0].Id = 9; }},
        {"two seeds", [](LocalGameData& save) { ++save.initialGameState.Seed; }},
        {"beyond the list", [](LocalGameData& save) { ++save.currentGameState.CurrentCommand; }},
        {"cut short", [](LocalGameData&) {}, VersionManager::GAME_VERSION, ErrorCode::GameStateDeserializationFailed, 1},
        {"too old", [](LocalGameData&) {}, 50, ErrorCode::GameVersionTooOld},
        {"too new", [](LocalGameData&) {}, VersionManager::GAME_VERSION + 1, ErrorCode::UnsupportedOpenVersion},
    };
    LocalClient session;
    const Guid id = Guid::New();
    for (const auto& [name, change, version, code, lost] : cases) {
        LocalGameData save = MakeSave();
        change(save);
        std::vector<uint8_t> bytes = DiskSerializationHelpers::ToLZ4CompressedByteArray(save, version);
        bytes.resize(bytes.size() - lost);
        Put(Paths::GetSingleplayerFilePath(id), bytes);
        // Read before the session sees the file and compared after Disconnect, so neither opening
        // nor leaving may change it.
        const std::string file = ReadFile(Paths::GetSingleplayerFilePath(id));
        EXPECT_FALSE(Await(session.OpenSession(id, GameType::SinglePlayer))) << name;
        EXPECT_TRUE(Says(Localization::GetErrorMessage(code))) << name;
        session.Disconnect();
        EXPECT_EQ(ReadFile(Paths::GetSingleplayerFilePath(id)), file) << name;
        // Says accepts only a single popup, so one left over would fail the next row.
        PopupManager::RemoveAllPopups();
    }
}

TEST_F(SavesTest, ADamagedOneEndsAsAPopupOrPlaysOn)
{
    OpenMatch();
    const Guid id = Session().CurrentGameId();
    const std::vector<uint8_t> plain = SerializationHelpers::ToByteArray(MakeSave(), VersionManager::GAME_VERSION),
                               packed = LZ4Pickler::Pickle(plain);
    Damage damage(1);
    int played = 0;
    for (int i = 0; i < 2000; ++i) {
        SCOPED_TRACE(i);
        // The turn played in the last round may still be on its way to this same file and would
        // replace the damaged bytes.
        ClientBase::WaitForSaves();
        // Rounds 0, 4, 8 and so on damage the plain bytes, the others the packed ones: 500 and
        // 1500 of the 2000.
        Put(Paths::GetSingleplayerFilePath(id), damage.Copy(i % 4 ? packed : plain));
        PopupManager::RemoveAllPopups();
        if (!Await(Session().OpenSession(id, GameType::SinglePlayer))) {
            ASSERT_EQ(PopupManager::OpenPopups().size(), 1u);
            continue;
        }
        Pump().Resume();
        // A damaged match may open in a state in which the turn cannot be ended, so the session is
        // asked first.
        if (Session().CanReceiveCommand(*EndOfTurn())) Session().SendCommand(EndOfTurn());
        RunUntil([] { return WhatIsUnderWay().empty(); }, 2000);
        // The save is at turn 6, so 7 counts a round played on from it.
        played += Match().CurrentTurn == 7;
        TakeErrors();
    }
    // Without this bound the test would also pass if each copy were refused.
    EXPECT_GT(played, 100) << "most faults that decode are harmless";
    Session().Reset();
    TakeErrors();
}

} // namespace saves_test
