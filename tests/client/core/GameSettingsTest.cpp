/*
 * Checks that the settings of a match are found again when the next one of its kind is set up.
 * Type and mode give a name, the name gives the file, and TryLoadFromDisk either fills the
 * settings from it or leaves defaults behind. The second test uses one object for all its loads,
 * so that remains of an earlier load would be noticed.
 */
#include "client/core/settings/GameSettingsExtensions.h"
#include "tests/support/ClientTest.h"

namespace {

using namespace GameSettingsExtensions;

struct GameSettingsTest : ClientTest {};

TEST_F(GameSettingsTest, EachKindOfMatchRemembersItsOwn)
{
    // For a single player the mode decides. Glory has no name of its own and shares one with the
    // weekly challenge and the competitive matches.
    const struct {
        GameType type;
        GameMode mode;
        const char* name;
    } cases[] = {
        {GameType::Multiplayer, GameMode::Domination, "Multiplayer"},
        {GameType::PassAndPlay, GameMode::Custom, "Hotseat"},
        {GameType::Matchmaking, GameMode::Glory, "Matchmaking"},
        {GameType::SinglePlayer, GameMode::Domination, "Domination"},
        {GameType::SinglePlayer, GameMode::Custom, "Custom"},
        {GameType::SinglePlayer, GameMode::Glory, "Perfection"},
        {GameType::WeeklyChallenge, GameMode::Perfection, "Perfection"},
        {GameType::Competitive, GameMode::Might, "Perfection"},
    };
    for (const auto& [type, mode, name] : cases) EXPECT_EQ(GetSettingsNameFromModes(type, mode), name);
}

TEST_F(GameSettingsTest, TheNextMatchStartsFromTheLast)
{
    GameSettings settings;
    settings.SetBaseGameMode(GameMode::Domination);
    settings.gameName = "The last one";
    settings.opponentCount = 5;
    settings.difficulty = BotDifficulty::Crazy;
    settings.DisableTribe(TribeData::Type::Ovaro);
    SaveToDisk(settings);

    GameSettings next;
    EXPECT_TRUE(TryLoadFromDisk(next, GameType::SinglePlayer, GameMode::Domination));
    EXPECT_EQ(next.opponentCount, 5);
    EXPECT_EQ(next.difficulty, BotDifficulty::Crazy);
    EXPECT_FALSE(next.IsTribeEnabled(TribeData::Type::Ovaro));
    // The choices are carried over, but the name belonged to the old match.
    EXPECT_NE(next.gameName, "The last one");

    ReplaceFile(Paths::GetGameSettingsPath("Domination"), "half a fi");
    GameSettings defaults;
    defaults.ApplyGameTypeDefaults(GameType::Matchmaking);
    // The first file is broken and the second was never written. Both times the tribe that the
    // earlier load had disabled must be back.
    for (const GameMode mode : {GameMode::Domination, GameMode::Custom}) {
        EXPECT_FALSE(TryLoadFromDisk(next, GameType::SinglePlayer, mode));
        EXPECT_TRUE(next.IsTribeEnabled(TribeData::Type::Ovaro));
    }
    ReplaceFile(Paths::GetGameSettingsPath("Matchmaking"), std::string(76, '\0')); // reads as a match alone on no tiles
    // Being readable is not enough: settings that allow no match are refused, and the defaults of
    // the type take their place.
    EXPECT_FALSE(TryLoadFromDisk(next, GameType::Matchmaking, GameMode::None));
    EXPECT_EQ(next.gameType, GameType::Matchmaking);
    EXPECT_EQ(next.opponentCount, defaults.opponentCount);
}

} // namespace
