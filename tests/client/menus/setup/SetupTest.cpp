/*
 * These tests walk the way from the start screen into a match: setup rows, tribe selection, mixer,
 * splash and the making of the match. They act on live components as a player would and then
 * compare what is shown with the preliminary settings, the saved file, the requests for a server
 * or the finished match. Components are looked up below the UIManager, so Boot comes before any of
 * the fixture's helpers. Static state such as the edition, the server or the input outlives a test
 * and is put back by whoever changed it.
 */
#include "client/assets/preview/UITile.h"
#include "client/core/settings/Config.h"
#include "client/core/settings/GameSettingsExtensions.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/menus/setup/GameSetupRows.h"
#include "client/menus/setup/GameSetupScreen.h"
#include "client/menus/setup/SetupRequests.h"
#include "client/menus/start/GameModeScreen.h"
#include "client/menus/start/SplashController.h"
#include "client/menus/start/StartScreen.h"
#include "client/menus/tribes/MixerOverlay.h"
#include "client/menus/tribes/SelectTribePopup.h"
#include "client/menus/tribes/TribeSections.h"
#include "client/menus/tribes/TribeSelectorScreen.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/records/ScoreManager.h"
#include "client/ui/buttons/PlayerButton.h"
#include "client/ui/lists/Rows.h"
#include "client/ui/lists/UIHorizontalList.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/widgets/Stars.h"
#include "stage/core/Template.h"
#include "stage/draw/Window.h"
#include "stage/input/Input.h"
#include "stage/input/Puppet.h"
#include "tests/support/FaultyLine.h"
#include "tests/support/GameTest.h"
#include "tests/support/TestServer.h"
#include "tests/support/ThreadCounts.h"

#include <random>

namespace setup_test {

class Menus : public GameTest {
protected:
    // The edition is static and some tests switch it to Phone, so it is put back here even if an
    // assertion ended the test early.
    ~Menus() override { SystemManager::edition = SystemManager::Edition::Desktop; }

    // Hidden objects are included, so a component can be driven while its screen is not the one on
    // show. If there is none, at(0) throws instead of returning a bad reference.
    template<class T> static T& The() { return *UIManager::Instance->object.Below<T>(Hidden::Include).at(0); }
    static GameSettings& Settings() { return GameManager::PreliminaryGameSettings(); }
    static void Show(Screens screen) { UIManager::Instance->ShowScreen(screen); }

    // This goes through the mode screen, as a player does, so its handler prepares the settings
    // before the setup opens.
    static void ShowSetup(GameMode mode)
    {
        The<GameModeScreen>().OnGameMode(mode);
        Show(Screens::GameSetup);
    }
    // The order matters: an open setup is left first, then the settings are replaced, and only
    // then does the setup open and read them.
    static void ShowSetup(GameType type)
    {
        Show(Screens::StartScreen);
        GameSettingsExtensions::TryLoadFromDisk(Settings(), type, GameMode::Custom);
        Show(Screens::GameSetup);
    }
    // With true the choice takes effect at once. Without it the list slides there first, which the
    // first test below uses on purpose.
    static void Choose(SetupRow row, int value) { The<GameSetupScreen>().GetList(row)->SelectId(value, true); }
    // SelectTribePopup must already be the current popup, because the result is used straight
    // away.
    static void PickInPopup() { PopupManager::GetCurrentPopup<SelectTribePopup>()->Buttons().at(1)->OnButtonClicked(); }
    static void PressButton() { The<GameSetupScreen>().continueButtonRow->buttonComp->OnButtonClicked(); }
};

TEST_F(Menus, TheFirstCustomMatchIsWhatTheScreenPromisedUnderTheNameThatWasBeingTyped)
{
    Boot();
    ShowSetup(GameMode::Custom);
    // The text is set but never confirmed, and it has blanks on both sides. The match must take it
    // over all the same, trimmed to "Mira".
    The<GameSetupScreen>().object.Below<GameSetupNameRow>().at(0)->inputField->SetText(" Mira ");
    The<GameSetupScreen>().GetList(SetupRow::Opponents)->SelectId(2); // and it still slides
    PressButton();
    Idle();
    EXPECT_EQ(Match().Settings.rules.TurnLimit, 30);
    EXPECT_EQ(Match().Settings.MapSize(), 16);
    // Two opponents and the local player make three.
    EXPECT_EQ(Match().PlayerCount(), 3);
    EXPECT_EQ(GameManager::LocalPlayer()->UserName, "Mira");
}

TEST_F(Menus, EachModeKeepsItsSettingsAndACountThatNoLongerFitsFallsToTheLowest)
{
    Boot();
    ShowSetup(GameMode::Perfection);
    Choose(SetupRow::Opponents, 4);
    ShowSetup(GameMode::Custom);
    Choose(SetupRow::CustomMode, int(GameMode::Domination));
    // Five opponents are picked while the map still has room for them. The change to size 11 then
    // takes that choice away, and the count falls to 1, not to the nearest one that fits.
    Choose(SetupRow::Opponents, 5);
    Choose(SetupRow::MapSize, 11);
    Show(Screens::StartScreen);
    ShowSetup(GameMode::Perfection);
    // Custom was set to five opponents in between, so the 4 can only come from what Perfection
    // kept for itself.
    EXPECT_EQ(Settings().opponentCount, 4);
    ShowSetup(GameMode::Custom);
    EXPECT_EQ(std::tuple(Settings().opponentCount, Settings().MapSize(), Settings().rulesGameMode),
              std::tuple(1, 11, GameMode::Domination));
}

// A random walk over the rows. After each step the saved file is read back and compared with the
// rows, and for online games the request is compared as well. No frame runs in between, so a
// choice has to reach the rows and the disk at once.
TEST_F(Menus, RowsSettingsFileAndRequestAgreeAfterEveryChange)
{
    SystemManager::edition = SystemManager::Edition::Phone; // it believes in a server
    Boot();
    // The seed is fixed and the sequence of mt19937 is laid down by the standard, so the change
    // number printed by most of the assertions leads back to the same state.
    std::mt19937 random(42);
    const auto below = [&](size_t limit) { return int(random() % limit); };
    const char* const wished = std::getenv("SETUP_CHANGES"); // each one is written to the disk
    for (int change = 0, changes = wished ? std::stoi(wished) : 180; change < changes; ++change) {
        // A round is 15 changes, and its first one opens a setup instead of picking. Rounds go
        // through the three game types in turn: change 0 is single player, 15 multiplayer, 30
        // matchmaking, 45 single player again. The usual 180 changes give each type four rounds.
        if (change % 15 == 0) {
            const GameType type =
                std::array{GameType::SinglePlayer, GameType::Multiplayer, GameType::Matchmaking}[change / 15 % 3];
            if (change >= 45) { // from an odd file
                GameSettings odd;
                odd.gameType = type;
                // A single player file belongs to its base mode, so this must be Custom for the
                // ShowSetup below to find it.
                odd.baseGameMode = type == GameType::SinglePlayer ? GameMode::Custom : GameMode(below(8));
                odd.rulesGameMode = GameMode(below(8));
                // Sizes run from 0 to 31, opponents from 0 to 39 and time limits from -1 to 1, so
                // many combinations are not on offer. The setup must turn them into something its
                // rows can show, and save that.
                odd.mapSize = below(32), odd.opponentCount = below(40), odd.TimeLimit = below(3) - 1;
                GameSettingsExtensions::SaveToDisk(odd);
            }
            type == GameType::SinglePlayer ? ShowSetup(GameMode::Custom) : ShowSetup(type);
        } else {
            // The lists are looked up anew for each change, since the previous choice may have
            // altered which rows there are.
            const std::vector<UIHorizontalList*> lists = The<GameSetupScreen>().object.Below<UIHorizontalList>();
            UIHorizontalList& list = *lists[size_t(below(lists.size()))];
            list.SelectItem(below(list.Items().size()), true);
        }
        // The comparison uses the id behind the selected place and not the place itself, because
        // the ids are the values found in the settings. An index without an id throws here.
        const auto shown = [](SetupRow row) {
            const UIHorizontalList& list = *The<GameSetupScreen>().GetList(row);
            return list.GetIdForIndex(list.SelectedIndex()).value();
        };
        GameSettings saved;
        ASSERT_TRUE(GameSettingsExtensions::TryLoadFromDisk(saved, Settings().gameType, GameMode::Custom));
        ASSERT_EQ(shown(SetupRow::MapSize), saved.MapSize()) << change;
        ASSERT_EQ(shown(SetupRow::MapPreset), int(saved.mapPreset)) << change;
        if (saved.gameType == GameType::SinglePlayer) {
            ASSERT_EQ(shown(SetupRow::Opponents), saved.opponentCount) << change;
            ASSERT_EQ(shown(SetupRow::CustomMode), int(saved.rulesGameMode)) << change;
        } else if (saved.gameType == GameType::Matchmaking) {
            const SubmitMatchmakingBindingModel search = SetupRequests::Search(Settings());
            ASSERT_EQ(std::tuple(shown(SetupRow::Mode), shown(SetupRow::TimeLimit), shown(SetupRow::Players)),
                      std::tuple(int(search.GameMode), search.TimeLimit, int(search.OpponentCount)));
        } else if (saved.gameType == GameType::Multiplayer) {
            const CreateLobbyBindingModel lobby = SetupRequests::Lobby(Settings(), TribeData::Type::Ovaro, SkinType::Default, {});
            ASSERT_EQ(std::tuple(shown(SetupRow::Mode), shown(SetupRow::TimeLimit)),
                      std::tuple(int(lobby.GameMode), lobby.TimeLimit));
            // A time limit of -1 makes a lobby that does not persist; any other limit makes one
            // that does.
            ASSERT_EQ(lobby.IsPersistent, lobby.TimeLimit != -1);
            // The score row is read only in Glory. In the other modes the request must carry 0,
            // whatever the settings still hold.
            ASSERT_EQ(lobby.ScoreLimit, lobby.GameMode == GameMode::Glory ? shown(SetupRow::ScoreLimit) : 0);
        }
    }
}

TEST_F(Menus, ASearchWithoutAServerSaysSoAndLeavesTheScreenUsable)
{
    Boot();
    ShowSetup(GameType::Matchmaking);
    PressButton();
    Idle();
    EXPECT_TRUE(PopupManager::PopupShowing());
    // The press must not leave the button disabled after the failure, or the search could not be
    // tried again.
    EXPECT_TRUE(The<GameSetupScreen>().continueButtonRow->buttonComp->ButtonEnabled());
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("Backend Error")));
}

TEST_F(Menus, TheSelectorForgetsTheLobbyOfItsLastVisit)
{
    Boot();
    Show(Screens::TribeSelector);
    // Any call of this fails the test, on the first way back as well as on the second visit. The
    // second way back has to end on the start screen instead.
    The<TribeSelectorScreen>().onCancel = [] { ADD_FAILURE() << "the lobby opens again"; };
    UIManager::Instance->OnBack();
    Show(Screens::TribeSelector);
    The<TribeSelectorScreen>().OnBack();
    EXPECT_EQ(UIManager::Instance->CurrentScreen(), Screens::StartScreen);
}

TEST_F(Menus, TwoTribesThatAreHeldMixAndTheNextPlainPickForgetsIt)
{
    Boot();
    The<GameModeScreen>().OnGameMode(GameMode::Perfection);
    const std::vector<PlayerButton*> tribes = The<TribeSelectorScreen>().object.Below<PlayerButton>();
    // The order of adding decides the roles: the first tribe becomes the mix, the second the
    // starting tribe.
    TribeSelectorScreen::AddTribeToMixer(*tribes[0]);
    TribeSelectorScreen::AddTribeToMixer(*tribes[1]);
    // The popup appears only some frames after the second tribe was added, so picking at once
    // would find none.
    RunUntil(&PopupManager::PopupShowing);
    PickInPopup();
    EXPECT_EQ(GameManager::StartingTribeMix(), tribes[0]->Tribe()->type());
    EXPECT_EQ(GameManager::StartingTribe(), tribes[1]->Tribe()->type());

    UIManager::Instance->OnBack();
    // A single tribe is picked without the mixer. The mix of the first round must be cleared by
    // that and not carried into the match.
    tribes[1]->OnButtonClicked();
    PickInPopup();
    EXPECT_EQ(GameManager::StartingTribeMix(), TribeData::Type::None);
}

TEST_F(Menus, TheLastSeatGetsItsTypedNameAndASecondPickIsIgnored)
{
    Boot();
    Settings().ApplyGameTypeDefaults(GameType::PassAndPlay);
    // One local seat and one bot are the whole table. The match must have exactly these two, with
    // the typed name on the first.
    for (const PlayerData::Type type : {PlayerData::Type::Local, PlayerData::Type::Bot}) {
        PlayerData seat;
        seat.type = type;
        seat.profile.id = Guid::New();
        Settings().AddPlayer(seat);
    }
    Show(Screens::TribeSelector);
    The<TribeSelectorScreen>().object.Below<GameSetupNameRow>().at(0)->inputField->SetText("Mira");
    // Both calls come without a frame between them, like a double press. The second finds the
    // first still under way and must neither add a player nor begin another match.
    for (int pick = 0; pick < 2; ++pick) The<TribeEndContainer>().randomTribeCallback();
    Idle();
    EXPECT_EQ(Match().PlayerCount(), 2);
    EXPECT_EQ(Match().PlayerStates.front().UserName, "Mira");
}

TEST_F(Menus, SeatsOfThisDeviceAreNotInvitedOnline)
{
    Boot();
    const Guid guest = Guid::New();
    for (const PlayerData::Type type : {PlayerData::Type::Local, PlayerData::Type::Bot, PlayerData::Type::Friend})
        Settings().AddPlayer({.type = type, .profile = {.id = type == PlayerData::Type::Friend ? guest : Guid::New()}});
    // The list is copied because the request it belongs to is a temporary that ends with this
    // statement. Three seats go in and two invitations come out, the friend's at index 1.
    const auto invited = *SetupRequests::Lobby(Settings(), TribeData::Type::Ovaro, SkinType::Default, {}).Invitations;
    ASSERT_EQ(invited.size(), 2u);
    EXPECT_EQ(invited.at(1).UserId, guest);
    EXPECT_EQ(Settings().players.Count(), 3) << "They stay for the way back";
}

TEST_F(Menus, EverySizeAndWorldHoldsTheFewestAndTheMostOpponentsThatAreOffered)
{
    Boot();
    The<GameModeScreen>().OnGameMode(GameMode::Custom);
    // A copy, so the choices below do not change the settings of the menus.
    GameSettings settings = Settings();
    for (const int32_t width : SetupChoices::Offered(SetupRow::MapSize, settings))
        for (const int32_t preset : SetupChoices::Offered(SetupRow::MapPreset, settings)) {
            SetupChoices::Choose(SetupRow::MapSize, settings, width);
            SetupChoices::Choose(SetupRow::MapPreset, settings, preset);
            // The counts are asked for after size and world are chosen, because the offer depends
            // on them. Its first and last entries are taken as the fewest and the most.
            const std::vector<int32_t> counts = SetupChoices::Offered(SetupRow::Opponents, settings);
            for (const int32_t count : {counts.front(), counts.back()}) {
                SetupChoices::Choose(SetupRow::Opponents, settings, count);
                Manager().SetLocalClient();
                const Task<CreateSessionResult> creation = Session().CreateSession(settings, Guid::New());
                RunUntil([&] { return creation.IsDone(); });
                // This has to stop the test, since the next check reads the match that would be
                // missing.
                ASSERT_TRUE(GameManager::GetGameState()) << width << ' ' << preset << ' ' << count;
                // The match must keep the chosen size and world, not merely come into being. The
                // local player is the one added to the count.
                EXPECT_EQ(std::tuple(int(Match().Map.width), int(Match().Settings.mapPreset), int(Match().PlayerCount())),
                          std::tuple(width, preset, count + 1));
            }
        }
}

TEST_F(Menus, NoNewGameBeginsUnderAPopup)
{
    Boot();
    PopupManager::GetBlockingPopup("appversioning", "Off", "This edition is switched off.").Show();
    // NewGame is called directly, so the refusal has to come from the method itself and not from a
    // covered button.
    The<StartScreen>().NewGame();
    Idle();
    EXPECT_FALSE(Manager().IsLevelLoaded());
}

TEST_F(Menus, AMixTakesTheSameTimeAtEveryPace)
{
    Boot();
    Show(Screens::TribeSelector);
    MixerOverlay& mixer = The<MixerOverlay>();
    // The same animation runs at a slow and a fast frame rate. At 30 frames a second the tolerance
    // admits 250 or 251 frames, 8.33 or 8.37 seconds, so a time that depended on the number of
    // frames would fail at one of the rates.
    for (const int rate : {30, 144}) {
        int frames = 0;
        mixer.Show(mixer.rectTransform(), mixer.rectTransform(), [&] { mixer.Hide(); });
        // The callback given to Show hides the mixer, which ends this loop. The limit of ten
        // seconds ends it if the callback never comes.
        for (; mixer.IsOn() && frames < 10 * rate; ++frames) Run(1.0 / rate);
        EXPECT_NEAR(double(frames) / rate, 8.35, 0.04) << rate;
    }
}

TEST_F(Menus, TheSplashEndsOnceHoweverItGoes)
{
    Boot();
    // The store edition takes twice as long with the same clip, and a clip that is missing ends
    // almost at once and leaves an error.
    const struct {
        const char* clip;
        bool isStoreEdition;
        double seconds;
    } CASES[] = {{"OstrevelSplash", false, 3.2}, {"OstrevelSplash", true, 6.4}, {"Missing", false, 0}};
    for (const auto& c : CASES) {
        SplashController& splash = *Template::Get("menus/start/Splash").Make().Get<SplashController>();
        splash.clip = c.clip;
        splash.appleArcadeSplashVideoHolder.videos = {{"OstrevelSplash", 1280, 720}};
        int ends = 0;
        splash.Play(
            *Camera::Main(), [&] { ++ends; }, c.isStoreEdition);
        // RunUntil gives the number of frames it ran, and at 60 a second that makes seconds.
        EXPECT_NEAR(RunUntil([&] { return ends > 0; }) / 60.0, c.seconds, 0.3);
        // Ninety more frames go by so that a second call of the end would still be counted.
        RunUntil([frames = 0]() mutable { return ++frames > 90; });
        EXPECT_EQ(ends, 1);
        EXPECT_EQ(TakeErrors().empty(), c.seconds > 0);
    }
}

TEST_F(Menus, ASplashThatIsSkippedWhileItLoadsIsNeverPlayed)
{
    Boot(); // so it has been seen
    // The film names a sound that does not exist. Looking for it fails with an error, and that
    // error later tells when loading is over.
    Template::Define("clips/Slow", "Slow:\n  Canvas\n  Film length=5 sound=\"effects/NotThere\"\n");
    Input::Open({});
    // The token closes the input when the test is left, by whatever way.
    const Token closed(&Input::Close);
    // The button is pressed and a frame has run before Play, so the press is already known when
    // the splash looks for it.
    Puppet::PressMouse(true);
    Run();
    SplashController& splash = *Template::Get("menus/start/Splash").Make().Get<SplashController>();
    splash.clip = "Slow";
    int ends = 0;
    splash.Play(*Camera::Main(), [&] { ++ends; });
    // Update is called by hand right after Play, with no frame between, so the skip comes while
    // the clip is still loading.
    splash.Update();
    EXPECT_EQ(ends, 1);
    Puppet::PressMouse(false);
    RunUntil([&] { return !TakeErrors().empty(); }); // the search for its sound is over
    Run(0.1);
    // The clip that arrives late must find the splash over: it neither starts nor reports a second
    // end.
    EXPECT_FALSE(splash.videoPlayer->IsPlaying());
    EXPECT_EQ(ends, 1);
}

TEST_F(Menus, AMatchThatCannotBeMadeComesBackToASetupThatWorks)
{
    Boot();
    ShowSetup(GameMode::Custom);
    // No tribe has this number, so making the match fails after the button has already set
    // everything in motion.
    GameManager::SetStartingTribe(TribeData::Type(999));
    PressButton();
    Run(1);
    Idle();
    EXPECT_FALSE(TakeErrors().empty());
    AnswerAll();
    EXPECT_EQ(UIManager::Instance->CurrentScreen(), Screens::GameSetup);
    // A fader left over would cover the setup although it is the current screen.
    EXPECT_FALSE(UIBlackFader::IsShowing());

    GameManager::SetStartingTribe(TribeData::Type::Ovaro);
    // The same button is used again with a real tribe. It works only if the failed attempt left
    // nothing behind that blocks it.
    PressButton();
    RunUntil([&] { return Manager().IsLevelLoaded(); });
}

TEST_F(Menus, ATribeShowsItsWholeCountryInTheFrameOfThePressAndReadsNoFile)
{
    if (CountOfThread("syscr") < 0) GTEST_SKIP() << "This system does not count what a thread reads";
    Boot();
    The<GameModeScreen>().OnGameMode(GameMode::Perfection);
    // The selector gets a second to settle, so that its own loading is not counted below.
    Run(1);
    for (PlayerButton* const tribe : The<TribeSelectorScreen>().object.Below<PlayerButton>()) {
        // Two counts in a row measure what counting itself costs. If that is 2 reads, first is 100
        // and before is 102, then the count after press and frame must be 104; anything more was
        // read by the popup.
        const int64_t first = CountOfThread("syscr"), before = CountOfThread("syscr");
        tribe->OnButtonClicked();
        Run();
        EXPECT_EQ(CountOfThread("syscr") - before, before - first) << tribe->object.name; // asking is reading, too
        SelectTribePopup& popup = *PopupManager::GetCurrentPopup<SelectTribePopup>();
        EXPECT_GE(popup.object.Below<UITile>().size(), 35u) << tribe->object.name;
        popup.Hide();
        // The popup gets time to go away before the next tribe is pressed.
        Run(1);
    }
}

TEST_F(Menus, APhoneGivesATribeItsWholeScreenAlsoSideways)
{
    SystemManager::edition = SystemManager::Edition::Phone;
    Boot();
    The<GameModeScreen>().OnGameMode(GameMode::Perfection);
    Run(1);
    PlayerButton& tribe = *The<TribeSelectorScreen>().object.Below<PlayerButton>().front();
    // The score earns the tribe the stars whose place is checked below.
    ScoreManager::SetTribeScore(tribe.Tribe()->type(), 20000, true);
    tribe.OnButtonClicked();
    Run(1);
    const SelectTribePopup& popup = *PopupManager::GetCurrentPopup<SelectTribePopup>();
    EXPECT_TRUE(popup.fullscreenVariant);
    const Vec2 sideways = Window::Size();
    const Vec2 upright{sideways.y, sideways.x}, almostSquare{900, 1000};
    // Only the truly upright window moves the stars off the country. At 900 by 1000 the window is
    // taller than wide and still counts as sideways. The last size repeats the first, so the way
    // back is covered, too.
    for (const Vec2 held : {sideways, upright, almostSquare, sideways}) {
        Window::Resize(int(held.x), int(held.y));
        Run(0.5);
        EXPECT_GE(popup.skinButtonsParent->Get<Box>()->World().y, popup.ScrollRectTransform().World().y)
            << "its skins are in view";
        EXPECT_EQ(popup.starsOnCountry->object.IsActive(), held != upright);
        EXPECT_EQ(popup.starContainer->object.IsActive(), held == upright);
    }
}

TEST_F(Menus, AServerThatNeverAnswersCostsNoFrameOnTheWayIntoAMatch)
{
    // Counts the frames from the start screen into a loaded match. Two waits make up the number:
    // until the mode screen is there and until the level is loaded. The stage is cleared at the
    // end so that the next run boots from nothing.
    const auto framesIntoAMatch = [&] {
        Boot();
        Run(2); // the curtain has gone
        AnswerAll();
        ClientBase::DeleteSinglePlayerGames(true); // else that asks
        int frames = 0;
        The<StartScreen>().NewGame();
        frames += RunUntil([] { return UIManager::Instance->CurrentScreen() == Screens::GameMode; });
        The<GameModeScreen>().OnGameMode(GameMode::Domination);
        The<TribeEndContainer>().randomTribeCallback();
        PressButton();
        frames += RunUntil([&] { return Manager().IsLevelLoaded(); });
        Stage::Clear();
        return frames;
    };
    SettingsUtils::IsFirstTime.Set(false);
    // This run's count is thrown away. It would include loading that later runs are spared, and
    // the two compared runs must start alike.
    framesIntoAMatch(); // what is loaded once is there now
    const int alone = framesIntoAMatch();

    const TestServer server;
    FaultyLine line(server.Port());
    // The line is held before the game learns its address, so even the first request gets no
    // answer.
    line.Hold();
    SettingsUtils::HasServerConsent.Set(true);
    QuennoriaBackendAdapter::Forget();
    options.server = line.Address();
    Start();
    // The counts must be equal to the frame; a single frame spent waiting for the server fails.
    EXPECT_EQ(framesIntoAMatch(), alone);
    // The adapter and the configured server are static, while the line and the server behind it
    // end with this test. Both are reset before that, so later tests do not turn to an address
    // that is gone.
    QuennoriaBackendAdapter::Forget();
    Config::server.reset();
}

} // namespace setup_test
