/*
 * Follows settings from where they are given to where the game reads them: the command line, the
 * build settings among the assets, and the config file. A test parses arguments, puts the part it
 * needs into the options of the fixture and calls Start again, so that the game begins with them.
 * An asset folder can be changed without a new start. Values from the config file are kept apart
 * from the variables of the game, and just the Debug functions reach them.
 */
#include "client/core/settings/Config.h"
#include "base/Token.h"
#include "client/core/settings/BuildConfig.h"
#include "client/core/settings/SystemManager.h"
#include "tests/support/ClientTest.h"

#include <fstream>

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
namespace fs = std::filesystem;

struct ConfigTest : ClientTest {
    // The order is fixed and the whole list is compared, so one switch that does not follow the
    // others fails the test.
    std::vector<bool> OnlineSwitches()
    {
        return {SystemManager::IsServerAccessSupported(), SystemManager::IsOnlineMultiplayerSupported(),
                SystemManager::AreTournamentsEnabled(),   SystemManager::IsHighscoreSupported(),
                SystemManager::IsNewsFeedEnabled(),       SystemManager::ShouldRequireServerConsent()};
    }
    const std::vector<bool> off = std::vector<bool>(6, false), on = std::vector<bool>(6, true);
};

/// Whole without a server, complete with one.
TEST_F(ConfigTest, NamingAServerTurnsOnWhatNeedsOne)
{
    EXPECT_EQ(OnlineSwitches(), off) << "as the game is delivered";
    // Only the server is taken over from the parsed options. The data folder of the test has to
    // stay.
    options.server = ClientOptions::Parse({"--server", "Localhost"}).server;
    Start();
    EXPECT_EQ(Config::GetBackendURI(), "http://127.0.0.1:5111");
    EXPECT_EQ(OnlineSwitches(), on);
    // None is an answer of its own. Leaving the option out, as below, lets the build settings
    // decide instead.
    options.server = ClientOptions::Parse({"--server", "None"}).server;
    Start();
    EXPECT_EQ(OnlineSwitches(), off);

    options.server.reset();
    Start();
    const fs::path assets = AssetFolder();
    // The asset folder is shared by the whole program, so it is put back when the test ends, even
    // if it ends early.
    const Token back([=] { SetAssetFolder(assets); });
    SetAssetFolder(options.data / "assets");
    EXPECT_EQ(OnlineSwitches(), off) << "without any build settings";
    // Six questions are asked without build settings, but the complaint comes once.
    EXPECT_THAT(log.lines, ElementsAre("Error: Could not find build config holder"));
    fs::create_directories(options.data / "more" / "data");
    // Custom makes the game take its address from customServerURL. Values may stand with or
    // without quotes.
    std::ofstream(options.data / "more/data/SelectedBuildConfig.stage")
        << "buildServerURL=Custom customServerURL=\"https://play.example\"\nurls={HOMEPAGE=\"https://home.example\"}";
    SetAssetFolder(options.data / "more");
    EXPECT_EQ(OnlineSwitches(), on);
    EXPECT_EQ(Config::GetBackendURI(), "https://play.example");
    EXPECT_EQ(URLs::Current().HOMEPAGE, "https://home.example");
}

TEST_F(ConfigTest, VariablesHaveTheirBuiltInValuesOrThoseOfThisRun)
{
    EXPECT_EQ(Config::frameRate.IntValue(), 60);
    EXPECT_EQ(Config::playerName.Value(), "Anonymous");
    // Text that is no number reads as 0.
    EXPECT_EQ(Config::playerName.IntValue(), 0);
    EXPECT_TRUE(Config::GetBool("logWarningOnMissingLocalizationKey", true));
    // The option may be repeated, and each one adds a variable. Its name is the one of the
    // variable and not of the C++ field, so dragThreshold is set by drag_treshold.
    options.config =
        ClientOptions::Parse({"--config", "fps=30", "--config", "drag_treshold=2.5", "--config", "trackObsoleteComponents=1"})
            .config;
    Start();
    EXPECT_EQ(Config::frameRate.IntValue(), 30);
    EXPECT_EQ(Config::dragThreshold.FloatValue(), 2.5f);
}

TEST_F(ConfigTest, AWrongSceneNamesThoseThatThereAre)
{
    // Asking for a scene is what makes somebody a developer.
    EXPECT_FALSE(Config::IsDeveloper());
    options.config = ClientOptions::Parse({"--config", "cl_scene=TestPictures"}).config;
    Start();
    EXPECT_TRUE(Config::IsDeveloper());
    try {
        CheckVariable("cl_scene", "Level"); // which is nothing without a match
        // Reached only if nothing was thrown.
        FAIL();
    } catch (const std::invalid_argument& error) {
        EXPECT_THAT(error.what(), HasSubstr("There is no scene 'Level', but StartScene Test"));
    }
}

TEST_F(ConfigTest, OptionsSayWhatTheyDoNotUnderstand)
{
    const struct {
        std::vector<std::string> arguments;
        const char* message;
    } cases[] = {
        {{"--server", "Lokalhost"}, "--server does not know 'Lokalhost'; do you mean 'Localhost'?"},
        {{"--server", "Staging"}, "'Staging' has no address"},
        {{"--server", "play.example:5111"}, "https://play.example:5111"},
        {{"--server", "https://play.example:511l"}, "and not 'https://play.example:511l'"},
        {{"--platform", "fone"}, "do you mean 'phone'?"},
        {{"--language", "xx"}, "There is no language 'xx', but de-DE en "},
        {{"--config", "fbs=30"}, "do you mean 'fps'?"},
        {{"--config", "fps"}, "NAME=VALUE"},
        {{"--data"}, "--data needs a value"},
    };
    // A case that is accepted is reported without leaving the loop, so the remaining ones are
    // still tried.
    for (const auto& [arguments, message] : cases) try {
            ClientOptions::Parse(arguments);
            ADD_FAILURE() << message;
        } catch (const std::invalid_argument& error) {
            EXPECT_THAT(error.what(), HasSubstr(message));
        }
    // A word that is no option goes to rest and does not stop the reading, as the options behind
    // it count too. A short language is completed to the one there is.
    const ClientOptions options = ClientOptions::Parse({"--size", "800x600", "match", "--platform", "phone", "--language", "de"});
    EXPECT_EQ(options.width, 800);
    EXPECT_TRUE(options.isPhone);
    EXPECT_EQ(options.language, "de-DE");
    EXPECT_THAT(options.rest, ElementsAre("match"));
    // The scheme is recognised in capitals, and the address stays as it was typed.
    EXPECT_EQ(ClientOptions::Parse({"--server", "HTTPS://play.example"}).server, "HTTPS://play.example");
}

/// The file is loaded once a run, so all of it is told in one test.
TEST_F(ConfigTest, TheFileIsForTheConsoleAlone)
{
    // A folder stands where the file should be, so it exists but cannot be read.
    fs::create_directory_symlink(options.data, Paths::GetUserConfigFilePath());
    EXPECT_THROW(Config::Load(), FileError);
    Config::Save();
    EXPECT_TRUE(fs::is_symlink(Paths::GetUserConfigFilePath())) << "what cannot be read stays as it is";
    fs::remove(Paths::GetUserConfigFilePath());

    // A line with # stays with the variable below it. The one above the line of too many words
    // goes with it, and so do the remark and the lonely word. Since fps has no remark of its own,
    // it is saved with the built-in one.
    std::ofstream(Paths::GetLegacyConfigFilePath())
        << "# mine\n-- a remark\nvsync 0\n\n# lost\nfar too many words\nfps 30\nalone\n";
    Config::Load();
    EXPECT_FALSE(fs::exists(Paths::GetLegacyConfigFilePath()));
    // The 30 from the file does not reach the game, which keeps its 60.
    EXPECT_EQ(Config::frameRate.IntValue(), 60);
    std::string value;
    // Capitals do not matter in names.
    EXPECT_TRUE(Config::DebugTryReadVariable("FPS", value));
    EXPECT_EQ(value, "30");
    EXPECT_TRUE(Config::DebugTryWriteVariable("Fps", "20"));
    EXPECT_FALSE(Config::DebugTryWriteVariable("cl_name", "Anna")) << "it was not in the file";
    Config::Save();
    const std::string text = ReadFile(Paths::GetUserConfigFilePath());
    EXPECT_THAT(text, testing::StartsWith("-- Config file is re-written"));
    EXPECT_THAT(text, testing::EndsWith("\n\n\n\n\n# mine\nvsync 0\n\n# The desired framerate (-1 to unlock)\nfps 20\n\n\n"));
}

} // namespace
