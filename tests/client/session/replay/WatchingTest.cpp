/*
 * Plays, seeks and drags finished matches along the strip of the replay and checks that match,
 * strip, map, camera and viewer agree on the command reached. Each test opens a match with Watch,
 * moves it by the strip, by keys or by hand, lets frames run, and then compares.
 * Match().CurrentCommand tells how far the simulation is and Strip().CurrentIndex() where the
 * strip stands; the two may differ while a seek is under way, so checks of both come after the
 * waiting. Key frames let a seek start near its goal, and several tests count simulated commands
 * and drawn maps to hold it to that.
 */
#include "client/assets/audio/AudioManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/hud/actionbar/InteractionBar.h"
#include "client/hud/notifications/NotificationBase.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/resources/ResourceManager.h"
#include "client/input/map/ClientInteraction.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/tiles/Tile.h"
#include "client/session/replay/SelectViewmodePopup.h"
#include "client/session/replay/TimelinePlaybackControls.h"
#include "client/session/replay/TimelineTurnContainer.h"
#include "client/ui/buttons/UIRoundButton.h"
#include "client/ui/kit/MapExtensions.h"
#include "client/ui/text/Localization.h"
#include "logic/match/GameOverAction.h"
#include "logic/model/map/MapDataExtensions.h"
#include "stage/canvas/text/Label.h"
#include "stage/draw/Window.h"
#include "tests/client/session/replay/ReplayTest.h"

#include <thread>

namespace watching_test {

/// What this thread logs; the workers are not heard.
class MainThreadLog : public LogRecorder {
public:
    /// How often it has been told since the last call.
    size_t Take(std::string_view what)
    {
        // Lines that do not match stay in the log, so two texts can be counted from it one after
        // the other without disturbing each other.
        return std::erase_if(lines, [&](const std::string& line) { return line.find(what) != line.npos; });
    }

private:
    void WriteLine(LoggingLevel level, const std::string& line) override
    {
        if (std::this_thread::get_id() == thread) LogRecorder::WriteLine(level, line);
    }

    // Taken when the recorder is constructed, so it has to be made on the very thread whose lines
    // are to be counted.
    const std::thread::id thread = std::this_thread::get_id();
};

struct WatchingTest : ReplayTest {
    // Turns are counted from 0, and the index is not checked, so the layout must have that turn.
    static int32_t StartOfTurn(size_t turn) { return Strip().Layout().Turns()[turn].firstCommandIndex; }
    /// Lets it try for a while.
    bool Plays()
    {
        // The predicate carries its own count and turns true on its 241st call, so the wait ends
        // whether or not anything plays. The answer is what the pump says afterwards.
        PlayUntil([frames = 0]() mutable { return ++frames > 240; });
        return !Pump().IsPausedOrPausing();
    }
    void ExpectFilledStrip()
    {
        // The playhead is taken to stand in the middle, so its distance from the edge also tells
        // how far the strip reaches to either side of the current position.
        const float half = Strip().GetPlayheadPosition();
        const std::vector<TimelineTurnContainer*> shown = Strip().object.Below<TimelineTurnContainer>();
        for (const auto& turn : Strip().Layout().TurnsBetween(Strip().Position() - half, Strip().Position() + half)) {
            const auto found = std::ranges::find(shown, turn.turn, &TimelineTurnContainer::GetTurn);
            ASSERT_NE(found, shown.end()) << turn.turn;
            // With the playhead at 300, the strip at position 1000 and a turn that starts at 1100,
            // its container belongs at 1100 - 1000 + 300 = 400.
            EXPECT_NEAR((*found)->rectTransform().position.x, turn.Start() - Strip().Position() + half, 0.1);
        }
    }
};

TEST_F(WatchingTest, ItPlaysToTheEndAndLeavesNoTrace)
{
    Watch(Played({"--seed", "42", "--players", "2", "--size", "11", "--turns", "3"}));
    EXPECT_EQ(Match().CurrentCommand, 0);
    int started = 0;
    const Subscription counts = GameEvents::OnReplayStarted.Add(Manager(), [&] { ++started; });
    // Forgets what was asked while opening. From here to the end of the test, leaving included,
    // the list has to stay empty.
    server->asked.clear();
    Strip().Play();
    // The queue alone is no sign of the end: it can be empty while the pump is still busy with the
    // last command.
    PlayUntil([] { return !Match().HasQueuedCommands() && !Pump().IsProcessing(); });
    Run(2);
    EXPECT_EQ(started, 1) << "The gate opens once";
    EXPECT_EQ(Strip().CurrentIndex(), Strip().Layout().CommandCount() - 1);
    ExpectFilledStrip();

    const Object& sign = *Strip().playbackControls->playGlyph;
    EXPECT_TRUE(sign.IsActive());
    // At the end the same button starts over: the strip runs back to turn 0 and plays on from
    // there, which is why the play glyph has to vanish.
    Strip().OnPlaybackControlsClicked();
    RunUntil([] { return Strip().CurrentTurn() == 0 && !Strip().IsSeeking(); });
    Run(0.1);
    EXPECT_FALSE(sign.IsActive());
    PlayUntil([] { return Strip().HasEnded(); });

    // Asking for the next turn at the end of a replay must neither reach the server nor write a
    // save, which the checks below look for.
    HudScreen::Current()->OnNextTurn(false);
    Run(5);
    Leave();
    EXPECT_THAT(server->asked, testing::IsEmpty());
    for (const auto& entry : std::filesystem::recursive_directory_iterator(options.data))
        EXPECT_NE(entry.path().extension(), ".state") << entry.path();
}

TEST_F(WatchingTest, EscapeLeavesItAlsoWhereTheMatchHasEnded)
{
    Watch(Played());
    const float below = Strip().rectTransform().World().y / Window::Size().y;
    for (const float place : {0.0f, 0.5f, 1.0f}) EXPECT_LE(HudScreen::Current()->GetCoveredTopArea(place, place), below);
    // Set by hand, so that Escape meets an ended match without all of it having to be played.
    Match().CurrentState = GameState::State::Ended;
    Run(1.5);
    InputEvents::OnButtonUp.Raise(Buttons::Cancel);
    RunUntil([] { return UIManager::Instance->type == UIManager::Type::StartMenu; });
    NotificationManager::Notify("News");
    const NotificationManager& board = *NotificationManager::instance;
    EXPECT_EQ(board.Notifications().back()->showPosY, board.endPosY) << "where no strip is, it needs no room";
}

TEST_F(WatchingTest, JumpsCountFromWhatIsSeen)
{
    Watch(Played());
    Strip().Play();
    PlayUntil([] { return Strip().CurrentTurn() == 2; });
    Strip().Pause();
    // No Run comes between the jumps, so the strip still shows turn 2 at each of them. All three
    // count from there and lead to turn 3, not to turn 5.
    for (int jump = 0; jump < 3; ++jump) { // quicker than the strip gets there
        Strip().JumpForward();
        Settle();
    }
    Run(1);
    EXPECT_EQ(Match().CurrentCommand, StartOfTurn(3));
    EXPECT_EQ(Strip().CurrentIndex(), StartOfTurn(3));

    InputEvents::OnButtonDown.Raise(Buttons::ReplaySeekBackward);
    Run(1);
    // The jump takes the viewer along: the player looked at and the currency in the bar have to
    // change with it. It does not start playback, which takes the key for it.
    EXPECT_EQ(Strip().CurrentTurn(), 2);
    EXPECT_EQ(GameManager::LocalPlayer()->Id, 3);
    EXPECT_EQ(ResourceManager::LocalPlayerCurrency(), Match().GetPlayer(3).Currency());
    EXPECT_FALSE(Plays());
    InputEvents::OnButtonDown.Raise(Buttons::ReplayPlayPause);
    EXPECT_TRUE(Plays());
}

TEST_F(WatchingTest, AJumpClosesWhatIsTold)
{
    Watch(Played());
    PopupBase::surpriseSeconds = 0.4f; // also before it can be read
    Strip().Play();
    RunUntil([] { return Strip().CurrentTurn() == 2 && Pump().IsProcessing(); });
    Match().Settings.rules.TurnLimit = 0; // so the end is told, to everybody
    Match().Settings.rulesGameMode = GameMode::Domination;
    PushAction<GameOverAction>(Match(), uint8_t(1), uint8_t(1));
    RunUntil([] { return PopupManager::PopupShowing(); });
    // Nobody answers the popup, so it has to be the seek that closes it.
    Strip().JumpForward();
    RunUntil([] { return !Strip().IsSeeking(); });
    EXPECT_FALSE(PopupManager::PopupShowing());
}

TEST_F(WatchingTest, ACardHangsBesideAPopup)
{
    Watch(Played());
    NotificationManager::Notify("They have fallen.");
    BasicPopup& popup = PopupManager::GetBasicPopup({"", "", {{"buttons.ok"}}});
    popup.Show();
    Run(1);
    const std::vector<NotificationBase*> cards = NotificationManager::instance->object.Below<NotificationBase>();
    ASSERT_EQ(cards.size(), 1u);
    // Both edges are in world coordinates: the right one of the card has to lie left of the
    // popup's left one. The size is asserted before, as cards[0] must exist.
    EXPECT_LT(cards[0]->rectTransform().World().UpperRight().x, popup.rectTransform().World().x);
}

TEST_F(WatchingTest, ScreensAndTheViewsHoldIt)
{
    Watch(Played());
    Scrub(StartOfTurn(4));
    Strip().Play();
    // It was playing before each screen opened, so going back has to resume it. The end of this
    // test has the counterpart: what was paused stays paused after a screen.
    for (const Screens screen : {Screens::TechTree, Screens::StatsScreen, Screens::IngameMenu}) {
        UIManager::Instance->ShowScreen(screen);
        EXPECT_FALSE(Plays());
        UIManager::Instance->OnBack();
        EXPECT_TRUE(Plays());
    }

    // Asked for twice, as by a double click; the second call must not put another popup on top of
    // the first.
    Interface().ShowViewModePopup();
    Interface().ShowViewModePopup();
    RunUntil([] { return Pump().IsPaused(); });
    ASSERT_EQ(PopupManager::OpenPopups().size(), 1u);
    const std::vector<UIRoundButton*> buttons = PopupManager::GetCurrentPopup()->object.Below<UIRoundButton>();
    ASSERT_EQ(buttons.size(), 4u);
    // The index of a button is also its id, and for these two the id of a player. Nothing runs
    // between the click and the checks, so the buttons, the viewer and the score have to change
    // within the click.
    for (const int id : {3, 2}) {
        buttons[size_t(id)]->OnButtonClicked();
        for (const UIRoundButton* const button : buttons) EXPECT_EQ(button->buttonActive, button->id == id);
        EXPECT_EQ(GameManager::LocalPlayer()->Id, id);
        EXPECT_EQ(ResourceManager::LocalPlayerScore(), Match().GetPlayer(uint8_t(id)).score);
    }
    InputEvents::OnButtonUp.Raise(Buttons::Cancel);
    EXPECT_TRUE(Plays());

    Strip().Pause();
    UIManager::Instance->ShowScreen(Screens::TechTree);
    UIManager::Instance->OnBack();
    EXPECT_FALSE(Plays());
}

TEST_F(WatchingTest, ItBeginsAtHomeAlsoWhereTheCameraFollowsNoMoves)
{
    Manager();
    SettingsUtils::ReplayEnableAutoFocus.Set(false);
    // The setting has to be off before this call, as the check is about where the camera stands
    // once the replay is open.
    Watch(Played());
    EXPECT_EQ(CameraController::Instance()->object.position, MapExtensions::ToPosition(GameManager::LocalPlayer()->startTile));
}

TEST_F(WatchingTest, TheCameraComesBackFromWhereCloudsLay)
{
    Watch(Played());
    // Without this the viewer could change with the turn, and the tiles explored late and early
    // would be those of different players.
    Session().doAutoSwitchPlayers = false;
    Scrub(StartOfTurn(11));
    const auto isKnown = [](const TileData& tile) { return tile.GetExplored(uint8_t(Session().currentViewingPlayer)); };
    // Coordinates are kept and not tiles, because the seek below changes the match the tiles
    // belong to.
    std::vector<WorldCoordinates> known;
    for (const TileData& tile : Match().Map.tiles)
        if (isKnown(tile)) known.push_back(tile.coordinates);
    Scrub(1);
    // A tile the viewer knows at turn 11 but not yet at command 1: looking at it and going back in
    // time leaves the camera over clouds.
    const auto discovered =
        std::ranges::find_if(known, [&](WorldCoordinates at) { return !isKnown(*MapDataExtensions::GetTile(Match().Map, at)); });
    ASSERT_NE(discovered, known.end());
    const Vec2 place = MapExtensions::ToPosition(*discovered),
               home = MapExtensions::ToPosition(GameManager::LocalPlayer()->startTile);
    CameraController& camera = *CameraController::Instance();

    for (const bool isMovedMeanwhile : {false, true}) {
        Scrub(StartOfTurn(11));
        camera.CenterOnPosition(place, 0);
        // Two early seeks in a row: the second finds the camera at home already and must not take
        // that for the place to return to.
        for (const int32_t early : {1, 0}) {
            Scrub(early);
            Run(0.1);
            EXPECT_EQ(camera.object.position, home);
        }
        // A tenth of a unit is enough to count as a move of the viewer's own. After it the seek
        // forward has to leave the camera alone.
        if (isMovedMeanwhile) camera.CenterOnPosition(home + Vec2{0.1f, 0}, 0, {}, true);
        Scrub(StartOfTurn(11));
        Run(0.1);
        EXPECT_EQ(camera.object.position == place, !isMovedMeanwhile);
    }
}

TEST_F(WatchingTest, NothingLooksOrReadsAsIfItCouldBeOrdered)
{
    PreparedMatch match = Played();
    // Changed in the first state and in the last one, so that both tell the same about who is a
    // human player. The view then belongs to player 1, which is asserted below.
    for (GameState* const state : {&match.initial, &match.current}) state->GetPlayer(1).AutoPlay = false;
    Watch(std::move(match));
    Scrub(StartOfTurn(5));
    const PlayerState& viewed = *GameManager::LocalPlayer();
    ASSERT_EQ(viewed.Id, 1);
    int buttons = 0;
    for (const TileData& tile : Match().Map.tiles) {
        if (tile.owner != viewed.Id) continue;
        InputEvents::OnTileSelected.Raise(MapRenderer::Current()->GetTileInstance(tile.coordinates));
        Run(0.1);
        EXPECT_THAT(ClientInteraction::GetInteractionBar()->description->text,
                    testing::AnyOf("", Localization::Get("tooltip.tile.flooded"))); // what is so, not what to do
        // Buttons may be shown, but none of them as if it could be pressed or were merely too
        // dear.
        for (const Ref<UIRoundButton>& button : ClientInteraction::GetInteractionBar()->Buttons()) {
            EXPECT_FALSE(button->buttonActive || button->buttonExpensive) << button->object.name;
            ++buttons;
        }
        InputEvents::OnSelectionCleared.Raise();
    }
    // Without a single button the loop above would have checked nothing and still passed.
    EXPECT_GT(buttons, 0);
}

TEST_F(WatchingTest, WhoIsWipedOutTakesTheirCloudsAlong)
{
    PreparedMatch match = Played({"--seed", "1", "--players", "3", "--mode", "domination", "--turns", "12"});
    int32_t end = 0;
    // Finds the last wipe-out of the match. If nobody falls, end stays 0 and the assertion below
    // stops the test, as there would be nothing to look at.
    for (const PlayerState& player : match.current.PlayerStates) end = std::max(end, player.wipedAtCommandIndex);
    const auto fallen = std::ranges::find(match.current.PlayerStates, end, &PlayerState::wipedAtCommandIndex)->Id;
    ASSERT_GT(end, 0);
    Watch(std::move(match));
    // The view has to be switching by itself again, and each tile has to be in sight just where
    // the present viewer has explored it. A map still drawn for the fallen player would differ.
    const auto expectViewOfTurn = [] {
        EXPECT_TRUE(Session().doAutoSwitchPlayers);
        const uint8_t viewer = GameManager::LocalPlayer()->Id;
        for (const TileData& tile : Match().Map.tiles)
            ASSERT_EQ(MapRenderer::Current()->GetTileInstance(tile.coordinates)->IsInSight(), tile.GetExplored(viewer));
    };
    for (const bool isJump : {false, true}) {
        // Begins just before the fall with the view fixed by hand on the one who is about to go,
        // then passes that command in both ways: by playing through it and by a seek beyond it.
        Scrub(end - 1);
        Interface().ShowViewModePopup();
        PopupManager::GetCurrentPopup()->object.Below<UIRoundButton>()[size_t(fallen)]->OnButtonClicked();
        PopupManager::RemoveAllPopups();
        ASSERT_EQ(GameManager::LocalPlayer()->Id, fallen);
        if (isJump)
            Scrub(end + 5);
        else {
            Strip().Play();
            PlayUntil([&] { return Match().CurrentCommand > end + 1; });
            Strip().Pause();
        }
        Run(0.5);
        expectViewOfTurn();
    }
}

TEST_F(WatchingTest, TheMatchFollowsTheHandTickByTick)
{
    Watch(Played());
    Scrub(StartOfTurn(8));
    int ticks = 0;
    // The comparison adds 1 for a Snap and 0 for other sounds.
    const Subscription hears =
        AudioManager::OnEffectAsked.Add(Manager(), [&](SFXTypes sound, WorldCoordinates) { ticks += sound == SFXTypes::Snap; });
    Strip().Play();
    Grab();
    // One command at a time: the match has to arrive within a tenth of a second at each, and five
    // steps must give five ticks, neither doubled nor left out.
    for (int32_t step = 1; step <= 5; ++step) {
        DragTo(StartOfTurn(8) + step);
        Run(0.1);
        EXPECT_EQ(Match().CurrentCommand, StartOfTurn(8) + step);
    }
    EXPECT_EQ(ticks, 5);

    Drop();
    // A throw that would carry the strip past its start. It has to come to rest at command 0 with
    // no seek left open.
    Strip().scrollRect->velocity = {5000, 0}; // over the beginning
    Strip().Pause();
    Run(6);
    EXPECT_EQ(Match().CurrentCommand, 0);
    EXPECT_FALSE(Strip().IsSeeking());
}

TEST_F(WatchingTest, TheWheelTurnsTheStripAlsoWhileItPlays)
{
    Watch(Played());
    for (const bool isPlaying : {false, true}) {
        Scrub(StartOfTurn(8));
        if (isPlaying) Strip().Play();
        Run(0.2);
        const int32_t before = Strip().CurrentIndex();
        // A wheel turned up leads back in time, the other direction leads forward.
        Strip().scrollRect->WheelScrolled({.wheel = {0, 3}});
        // Paused so that playback cannot move on between the wheel and the comparison.
        Strip().Pause();
        Run();
        Settle();
        EXPECT_LT(Strip().CurrentIndex(), before - 5);
        EXPECT_EQ(Match().CurrentCommand, Strip().CurrentIndex());
    }
}

TEST_F(WatchingTest, OpeningSimulatesNothingAndASeekDrawsOnce)
{
    // These are parts of lines in the client's own log. If their wording changes, the counts drop
    // to 0 and the checks below that expect some will fail.
    constexpr std::string_view SIMULATED = "Simulating command", DRAWN = "Render map";
    // Prepared before the recorder is made, so that what is logged while the match is being made
    // does not count as opening it.
    PreparedMatch match = Played();
    MainThreadLog told;
    Watch(std::move(match));
    EXPECT_EQ(told.Take(SIMULATED), 0u);
    EXPECT_EQ(told.Take(DRAWN), 1u);
    ASSERT_FALSE(Session().KeyFrames().GetKeyFrameAtTurn(11).empty());

    for (const size_t turn : {10, 2, 7, 6}) {
        Scrub(StartOfTurn(turn) + 3);
        Run(0.5);
        // A seek may start at the key frame of the turn before, but not farther back. If turn 9
        // starts at command 180 and turn 10 at 200, the goal is 203 and at most 23 commands may be
        // simulated.
        EXPECT_THAT(told.Take(SIMULATED),
                    testing::AllOf(testing::Gt(0u), testing::Le(StartOfTurn(turn) + 3 - StartOfTurn(turn - 1))));
        EXPECT_EQ(told.Take(DRAWN), 1u) << turn;
    }

    // Whenever the finger rests, and then no more.
    Grab();
    for (const size_t turn : {9, 4}) {
        DragTo(StartOfTurn(turn));
        Run(0.5);
        EXPECT_EQ(told.Take(DRAWN), 1u) << turn;
    }
    // Letting go where the finger already rested changes nothing, so nothing may be drawn again.
    Drop();
    Run(0.5);
    EXPECT_EQ(told.Take(DRAWN), 0u);
}

TEST_F(WatchingTest, AMatchWithoutCommandsShowsItsMap)
{
    PreparedMatch match = Played();
    // The last state becomes a copy of the first one, which leaves the replay with nothing to
    // play. Play, jump and seek then have to cope with an empty strip.
    match.current = match.initial.Copy();
    Watch(std::move(match));
    Strip().Play();
    Strip().JumpForward();
    Scrub(5);
    Run(1);
    EXPECT_TRUE(MapRenderer::Current()->IsRendered());
    EXPECT_TRUE(Strip().IsOn());
    // An exact list: this one error is expected, and another beside it would fail the test.
    EXPECT_THAT(TakeErrors(), testing::ElementsAre("Error: Unable to parse GameState"));
}

struct FailureTest : WatchingTest, testing::WithParamInterface<bool> {};

TEST_P(FailureTest, WhatCameBeforeCanBeWatched)
{
    constexpr int32_t BAD = 40;
    PreparedMatch match = Played();
    match.current.CommandStack[BAD] = GameState::GetCommand(CommandType::Attack); // by nobody, from nowhere
    match.current.CommandStack[BAD]->PlayerId = 1;
    Watch(std::move(match));
    // With true it starts at 38 and plays into the broken command 40; with false it seeks to 100
    // and meets it on the way.
    Scrub(GetParam() ? BAD - 2 : BAD + 60);
    Strip().Play();
    RunUntil([] { return PopupManager::PopupShowing(); });
    Run(1);
    ASSERT_EQ(PopupManager::OpenPopups().size(), 1u);
    EXPECT_EQ(PopupManager::GetCurrentPopup()->Description(), Localization::Get("misc.errorloadinggame"));
    EXPECT_THAT(TakeErrors(), testing::Not(testing::IsEmpty()));
    PopupManager::RemoveAllPopups();

    Run(5);
    // What lies before the broken command still works: from 36 it plays on, comes to a stand at 40
    // and does not tell of the failure a second time.
    Scrub(BAD - 4);
    EXPECT_LT(Match().CurrentCommand, BAD);
    Run(15);
    EXPECT_EQ(Match().CurrentCommand, BAD);
    EXPECT_FALSE(PopupManager::PopupShowing());
    Leave();
}
INSTANTIATE_TEST_SUITE_P(SeekingOrPlaying, FailureTest, testing::Bool());

TEST_F(WatchingTest, TheLongMatchIsNearEverywhere)
{
    Watch(Played({"--seed", "1", "--size", "30", "--players", "16", "--mode", "sandbox", "--turns", "100", "--game-version",
                  "111"})); // by later rules somebody may win it before its end
    ExpectSoundLayout(Match().CommandStack);
    ExpectSoundLayout(
        Played(NewMatch{.seed = 1, .players = 1, .size = 11, .mode = GameMode::Sandbox, .turnLimit = 40}).current.CommandStack);
    RemoveMap();
    // Hidden ones are counted too. The number has to be the same at the end of the test, so
    // containers must be used again and not added as the strip moves.
    const size_t containers = Strip().object.Below<TimelineTurnContainer>(Hidden::Include).size();
    for (const size_t turn : {90, 3, 99, 98, 50}) {
        const int32_t last = Strip().Layout().Turns()[turn].lastCommandIndex; // the farthest from its key frame
        EXPECT_LE(Scrub(last - 1), 5) << turn;
        EXPECT_EQ(Match().CurrentCommand, Strip().CurrentIndex());
        EXPECT_EQ(Match().CurrentTurn, turn);
        ExpectFilledStrip();
    }

    // A quick hand is there in a few strokes, and the wheel leads from turn to turn; a slow hand counts commands.
    Scrub(0);
    int strokes = 0;
    // The bound of nine keeps a strip that does not move from looping forever; the check after the
    // loop then fails. Each stroke drags over 60 percent of the strip's width in ten frames, and
    // what comes beyond that is the throw.
    for (; Strip().CurrentTurn() < 60 && strokes < 9; ++strokes) {
        Grab();
        const float width = Strip().object.World().Turn({Strip().rectTransform().Local().width, 0}).x;
        for (int frame = 1; frame <= 10; ++frame) {
            Strip().scrollRect->Dragged({.position = {-width * 0.06f * static_cast<float>(frame), 0}});
            Run(1.0 / 60);
        }
        Strip().scrollRect->DragEnded({});
        Strip().scrollRect->Released({});
        Settle();
    }
    EXPECT_THAT(strokes, testing::AllOf(testing::Ge(2), testing::Le(4)));
    Scrub(Strip().Layout().Turns()[50].firstCommandIndex + 5);
    // Settle runs after each notch, so the next one starts from where the last one led. Ten
    // notches from turn 50 should end near turn 60.
    for (int notch = 0; notch < 10; ++notch, Settle()) {
        Strip().scrollRect->WheelScrolled({.wheel = {0, -1}});
        Run(1.0 / 60);
    }
    EXPECT_NEAR(Strip().CurrentTurn(), 60, 2);
    Grab();
    const int32_t start = Strip().CurrentIndex();
    for (int frame = 1; frame <= 30; ++frame) {
        // Positions count from where the hand took hold, not from the last frame. After 30 frames
        // of a tenth each, the hand is three command widths away.
        Strip().scrollRect->Dragged(
            {.position = Strip().object.World().Turn({-TimelineLayout::COMMAND_WIDTH * static_cast<float>(frame) / 10, 0})});
        Run(1.0 / 60);
    }
    EXPECT_NEAR(Strip().CurrentIndex(), start + 3, 1);
    Drop();
    Settle();

    // Across 500 commands in two seconds: every seek that begins goes to where the hand is.
    Grab();
    const int32_t from = Strip().CurrentIndex();
    for (int32_t frame = 1; frame <= 120; ++frame) {
        // Multiplied before it is divided, so the whole numbers lose little: frame 1 is 4 commands
        // back, frame 60 is 250 and frame 120 is 500.
        DragTo(from - frame * 500 / 120);
        const uint32_t seeks = Pump().ResetCount();
        const bool wasSeeking = Pump().IsSimulating();
        Run(1.0 / 60);
        ASSERT_LE(Pump().ResetCount() - seeks, 1u);
        // While a seek runs the match may lag behind the strip, so they are compared just in
        // frames that neither begin nor end with one.
        if (!wasSeeking && !Pump().IsSimulating()) ASSERT_EQ(Match().CurrentCommand, Strip().CurrentIndex());
    }
    Run(8.0 / 60);
    EXPECT_EQ(Match().CurrentCommand, Strip().CurrentIndex());
    EXPECT_EQ(Strip().object.Below<TimelineTurnContainer>(Hidden::Include).size(), containers);
}

} // namespace watching_test
