/*
 * Plays the tutorial and checks its task panel, the buttons it withholds, how it is resumed, where
 * the panel stands in different windows and that nothing of it stays behind for the next match.
 * Begin() starts it anew, and Obey() takes one step along the intended way, so ObeyUntil() can
 * bring a test to the task it is about. What the person sees is read back through Task() and
 * OpenButtons(). The last test leaves that way and presses at random, to show that there is always
 * a way on and that nothing withheld can be reached.
 */
#include "base/SubtractiveRandom.h"
#include "client/core/events/InputEvents.h"
#include "client/diagnostics/scripts/Gestures.h"
#include "client/hud/actionbar/InteractionBar.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/notifications/TopAlert.h"
#include "client/hud/resources/PositionDisplay.h"
#include "client/hud/rewards/RewardPopup.h"
#include "client/hud/techtree/TechView.h"
#include "client/hud/tutorial/TaskPanel.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/tiles/Tile.h"
#include "client/menus/start/GameModeScreen.h"
#include "client/session/reactions/story/EnableTaskReaction.h"
#include "client/ui/kit/MapExtensions.h"
#include "client/ui/kit/geometry/RectExtensions.h"
#include "client/ui/text/Localization.h"
#include "logic/ai/AI.h"
#include "logic/commands/CityRewardCommand.h"
#include "logic/commands/CommandUtils.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/turns/EndTurnCommand.h"
#include "stage/draw/Camera.h"
#include "tests/client/hud/tutorial/GuidedTest.h"
#include "tools/match/prepared/Arrangement.h"

namespace tutorial_test {

constexpr int FINISHED = 6; // the step after the last

struct TutorialTest : GuidedTest {
    static TaskPanel& Panel() { return *HudScreen::Current()->taskPanel; }
    static PlayerState& Person() { return Match().GetPlayer(1); }
    /// As the panel tells it.
    static int Task()
    {
        // The number of the task is the third character from the end: a header that ends in "3/5"
        // gives 3. This holds as long as both numbers have one digit.
        const std::string& header = Panel().tutorialStep->text;
        return Panel().object.IsActive() ? header.at(header.size() - 3) - '0' : FINISHED;
    }
    /// Which of statistics, technologies and the end of the turn can be pressed.
    static std::string OpenButtons()
    {
        const auto letter = [](HudButton button, const char* name) { return Tray().IsBlocked(button) ? "" : name; };
        return Format("{0}{1}{2}", letter(HudButton::Stats, "s"), letter(HudButton::TechTree, "t"),
                      letter(HudButton::NextTurn, "e"));
    }
    // Tasks count from 1 and the array from 0. The first two tasks open nothing, the third and
    // fourth the end of the turn, the fifth adds the technologies, and FINISHED opens all three;
    // at() throws for any other number.
    static std::string ButtonsOfTask(int task) { return std::array{"", "", "e", "e", "te", "ste"}.at(size_t(task - 1)); }
    static bool CanTrain(const PlayerState& player)
    {
        return !CommandUtils::GetTrainableUnits(Match(), player,
                                                *MapRenderer::Current()->GetTileInstance(player.startTile)->Data(), true)
                    .empty();
    }
    static bool IsRewardOpen() { return PopupManager::IsPopupShowing<RewardPopup>(); }
    static std::vector<TechData::Type> OpenTechnologies()
    {
        std::vector<TechData::Type> open;
        // Expensive counts as open, since only stars are wanting.
        for (const TechItem* const item : TechView::Current()->Items())
            if (item->GetState() == TechItem::State::Available || item->GetState() == TechItem::State::Expensive)
                open.push_back(item->GetTechData()->type());
        return open;
    }

    void Begin()
    {
        // Some tests begin several times, so a match that is still loaded is left first.
        if (Manager().IsLevelLoaded()) Leave();
        GameModeScreen::StartTutorial();
        RunUntil([] { return WhatAsksThePerson(); });
        AnswerAll();
        Run(0.4);
    }
    /// No button pulses on the way.
    void LeaveAndResume()
    {
        Leave();
        Manager().ResumeSingleplayerGame();
        RunUntil([this] { return Manager().IsLevelLoaded(); });
        // A pulse would announce a button as newly earned, though it was earned before the match
        // was left.
        for (int frame = 0; frame < 90; ++frame, Step())
            for (const HudButton button : {HudButton::Stats, HudButton::TechTree, HudButton::NextTurn})
                ASSERT_EQ(Tray().GetButton(button).object.scale, (Vec2{1, 1}));
        Idle();
    }
    /// Gives the next command that the game leads to: the reward, what the advisor proposes, or else the capture.
    void Obey()
    {
        // Questions that follow are answered here, except for a reward and the congratulation:
        // these stay open, because the callers look for them to know how far the tutorial has
        // come.
        if (IsRewardOpen()) {
            EXPECT_THAT(PopupManager::GetCurrentPopup<RewardPopup>()->Rewards(),
                        testing::ElementsAre(CityReward::TutorialExplorer));
            Answer();
            Idle();
        } else {
            Hesitate();
            const std::shared_ptr<const CommandBase> proposal = Advisor().Proposal();
            Send(proposal ? *proposal : *AI::GetMove(Match(), Person(), CommandType::Move));
        }
        while (WhatAsksThePerson() && !IsRewardOpen() && !IsCongratulated()) Answer(), Idle();
    }
    void ObeyUntil(int task)
    {
        // Two seconds pass before each look at the panel, since it shows a finished task for a
        // while before it goes on to the next.
        for (int commands = 0; Run(2), Task() < task; Obey()) ASSERT_LT(++commands, 30);
    }
    static bool IsCongratulated()
    {
        const PopupBase* const popup = PopupManager::GetCurrentPopup();
        return popup && popup->Description() == Localization::Get("tutorial.completed.description");
    }
};

TEST_F(TutorialTest, ItIsResumedAfterEveryCommandAndFinished)
{
    Begin();
    std::vector<int> tasks;
    while (!IsCongratulated()) {
        ASSERT_LT(tasks.size(), 20u);
        Run(2);
        // The first task stays on the panel while its reward is open, but is done.
        const int task = Task() + (Task() == 1 && IsRewardOpen());
        const bool wasRewardOpen = IsRewardOpen();
        tasks.push_back(task);
        SCOPED_TRACE(Format("after {0} commands, in task {1}", tasks.size() - 1, task));
        EXPECT_EQ(OpenButtons(), ButtonsOfTask(task));
        // From here on the match is the resumed one. Task, buttons, reward and the block on
        // training have to be as they were, at each point where a person could have left.
        LeaveAndResume();
        EXPECT_EQ(Task(), task);
        EXPECT_EQ(OpenButtons(), ButtonsOfTask(task));
        EXPECT_EQ(IsRewardOpen(), wasRewardOpen);
        EXPECT_EQ(Person().blockTrainUnits, task == 1);
        EXPECT_FALSE(CanTrain(Match().GetPlayer(2)));
        Obey();
        if (wasRewardOpen) EXPECT_EQ(Panel().background->tint, ColorConstants::blue) << "the second task is not done";
    }
    // The task may stay the same from one command to the next, but it never goes back, and none of
    // the five may be passed over unseen.
    EXPECT_TRUE(std::ranges::is_sorted(tasks));
    EXPECT_THAT(tasks, testing::IsSupersetOf({1, 2, 3, 4, 5}));
    Run(2);
    EXPECT_EQ(Task(), FINISHED);
    EXPECT_EQ(OpenButtons(), "ste");
    EXPECT_TRUE(Tray().positionDisplay->object.IsActive());
    EXPECT_FALSE(Match().GetPlayer(2).blockTrainUnits);
    EXPECT_LE(Match().CurrentTurn, 6u);
}

TEST_F(TutorialTest, TheFirstExplorerLeadsBackToTheCapitalAlsoWhenItWasResumedAtHisReward)
{
    std::vector<Vec2> places;
    for (const bool isResumed : {false, true}) {
        Begin();
        while (!IsRewardOpen()) Obey();
        // The reward is open at this point in both rounds, but in the second it was put up by
        // resuming. Accepting it has to move the camera either way, and to the same place.
        if (isResumed) LeaveAndResume();
        const Vec2 before = CameraController::Instance()->object.position;
        Obey();
        Run(4);
        places.push_back(CameraController::Instance()->object.position);
        EXPECT_GT((places.back() - before).Length(), 0.1f);
    }
    EXPECT_LT((places[0] - places[1]).Length(), 0.1f);
}

TEST_F(TutorialTest, WhatWasLearntIsNotTakenBackWithWhatWasLost)
{
    Begin();
    ObeyUntil(4);
    while (Match().CurrentTurn < 5) Send(EndTurnCommand(1)), AnswerAll();
    // Takes the units of both sides off the map. With the stars gone as well, only what was
    // achieved earlier can tell the resumed tutorial which task it is in.
    for (TileData& tile : Match().Map.tiles) tile.unit = nullptr;
    Send(EndTurnCommand(1));
    AnswerAll();
    Person().SetCurrency(0);
    LeaveAndResume();
    ASSERT_EQ(PlayerExtensions::CountUnits(Person(), Match()) + Person().Currency(), 0);
    EXPECT_EQ(Task(), 4);
    // Having nothing left must not be a dead end: the turn can still be ended. It was ended once
    // in turn 5 and is ended here in turn 6, which makes 7.
    Click(Tray().nextTurnButton->object);
    AnswerAll();
    EXPECT_EQ(Match().CurrentTurn, 7u);

    Person().availableTech.push_back(TechData::Type::Hunting);
    LeaveAndResume();
    // There is still only the first city, so it is the technology that counts as the end of the
    // tutorial and not a captured village.
    ASSERT_EQ(Person().cities, 1);
    EXPECT_EQ(Task(), FINISHED);
    EXPECT_FALSE(WhatAsksThePerson());
    EXPECT_EQ(OpenButtons(), "ste");
}

TEST_F(TutorialTest, TwoTasksWithinOneFlashEndOnTheThirdAndAFadedPanelIsGone)
{
    Begin();
    ObeyUntil(2);
    for (const double pause : {0.3, 1.2}) { // while it is green, and while it fades
        const int task = Task();
        // Training fulfils the second task. The panel turns green but keeps its number until the
        // flash is over.
        Send(*AI::GetMove(Match(), Person(), CommandType::Train));
        Run(pause);
        EXPECT_EQ(Task(), task);
        EXPECT_EQ(Panel().background->tint, ColorConstants::green);
        // A green panel must not catch the pointer, though it can still be seen.
        EXPECT_FALSE(InputManager::IsPositionOverUIObject(Panel().rectTransform().World().Center()));
        // Fulfils the third task by hand while the second is still flashing, so the panel has to
        // go from 2 straight to 4, whose text is about the village.
        ++Match().CurrentTurn;
        Arrange("stars", "3");
        Run(2);
        EXPECT_EQ(Task(), task + 2);
        EXPECT_EQ(Panel().background->tint, ColorConstants::blue);
        Click(Panel().object);
        ASSERT_TRUE(WhatAsksThePerson());
        EXPECT_EQ(PopupManager::GetCurrentPopup()->Description(), Localization::Get("tutorial.task.capturevillage.description"));
        Begin();
        ObeyUntil(2);
    }
}

TEST_F(TutorialTest, AButtonThatIsEarnedPulsesOnce)
{
    Begin();
    ObeyUntil(2);
    // Goes to the session directly, because Send() waits until all is quiet and the pulse would be
    // over before the counting starts.
    Session().SendCommand(AI::GetMove(Match(), Person(), CommandType::Train));
    int pulses = 0;
    bool wasLarge = false;
    for (int frame = 0; frame < 240; ++frame, Step()) {
        const bool isLarge = Tray().nextTurnButton->object.scale.x > 1.2f;
        // Counts the frames in which the button has just become large: small, large, large, small
        // is one pulse. The old value is exchanged in each frame, whether it counts or not.
        pulses += !std::exchange(wasLarge, isLarge) && isLarge;
    }
    EXPECT_EQ(pulses, 1);
    EXPECT_EQ(Tray().nextTurnButton->object.scale, (Vec2{1, 1}));
}

TEST_F(TutorialTest, NoWayIntoTheTreeOpensMoreThanTheTaskAsksFor)
{
    Begin();
    UIManager::Instance->ShowScreen(Screens::TechTree); // as a locked resource does
    EXPECT_THAT(OpenTechnologies(), testing::IsEmpty());
    // Stars alone must not open anything either.
    Arrange("stars", "6");
    EXPECT_THAT(OpenTechnologies(), testing::IsEmpty());
    TechView::Current()->OnBack();

    ObeyUntil(5);
    HudScreen::Current()->ShowTechTree();
    EXPECT_THAT(OpenTechnologies(), testing::ElementsAre(TechData::Type::Hunting));
    EXPECT_FALSE(Panel().object.IsActiveInTree());
    // Called on the node itself, without the popup. Learning has to lead back to the map and lift
    // the restriction to a single technology.
    TechView::Current()->FindItem(TechData::Type::Hunting)->OnResearchTech(0, nullptr);
    AnswerAll();
    EXPECT_EQ(UIManager::Instance->CurrentScreen(), Screens::Hud);
    HudScreen::Current()->ShowTechTree();
    EXPECT_GT(OpenTechnologies().size(), 3u);
}

TEST_F(TutorialTest, AnotherStateWithholdsTrainingToo)
{
    Begin();
    // Replaces the whole state, players included, so the block has to hold for the new ones too.
    Session().ResetGameState(StateUpdateReason::StateReset);
    Step();
    for (const uint8_t id : {1, 2}) EXPECT_FALSE(CanTrain(Match().GetPlayer(id)));
}

struct PanelPlace : TutorialTest {
    void Expect(Vec2 window, Vec2 place)
    {
        Window::Resize(int(window.x), int(window.y));
        Step(4);
        // Long enough to be wide, so that it would run into a panel that stands in its way.
        NotificationManager::Alert("Somebody is thinking about what to do next");
        Step(2);
        const Rect panel = Panel().rectTransform().World();
        EXPECT_EQ(Panel().rectTransform().position, place);
        EXPECT_FALSE(panel.Touches(NotificationManager::GetCurrentAlert()->rectTransform().World())) << window.x;
        const auto freeAt = [&](float x) {
            // Takes a fraction of the width and turns the answer, a fraction of the height, back
            // into a height. Under the panel the free part has to end at its lower edge, give or
            // take 1; at the right edge of the window the whole height is free.
            return HudScreen::Current()->GetCoveredTopArea(x / window.x, x / window.x) * window.y;
        };
        EXPECT_LE(freeAt(panel.Center().x), panel.y + 1);
        EXPECT_EQ(freeAt(window.x - 1), window.y);
    }
    void ExpectBubbleInView()
    {
        Hesitate();
        const Rect bubble = Suggestion()->container->World();
        EXPECT_TRUE(RectExtensions::Contains(Window::SafeArea(), bubble));
        EXPECT_LT(bubble.UpperRight().y, Panel().rectTransform().World().y);
    }
};

TEST_F(PanelPlace, IsBesideTheResourcesWhereThereIsRoom)
{
    Begin();
    Expect({1280, 720}, {14, -14});
    Expect({900, 720}, {14, -70});
    // Back to the first width, to show that the place depends on the window as it is and not on
    // the one before.
    Expect({1280, 720}, {14, -14});
}

TEST_F(PanelPlace, IsBelowThemOnAPhone)
{
    TakePhone();
    Begin();
    Expect({720, 1280}, {0, -70});

    // Wherever the explorer has gone, the next bubble is in plain view.
    ObeyUntil(2);
    ExpectBubbleInView();
}

TEST_F(PanelPlace, HidesNoBubbleOnAPhoneThatIsHeldSideways)
{
    TakePhone();
    Begin();
    // TakePhone() leaves the window upright, at 720 by 1280.
    Window::Resize(1280, 720);
    ObeyUntil(3);
    const Vec2 below = MapExtensions::ToPosition(Person().startTile) - Vec2{0, 0.3f}; // where the card of the town has pushed it
    CameraController::Instance()->CenterOnPosition(below, 0, {}, true);
    ObeyUntil(4);
    ExpectBubbleInView();
}

TEST_F(TutorialTest, NothingOfItReachesTheNextMatch)
{
    Begin();
    NotificationManager::Notify("Unheard");
    EXPECT_THAT(NotificationManager::instance->Notifications(), testing::IsEmpty());
    EXPECT_TRUE(EnableTaskReaction::suppressPopupsDuringTutorial);
    Obey();

    // The tutorial is abandoned in the middle, so its last step cannot be what cleans up.
    // Notifications, popups, buttons and training all have to be given back by the change of
    // match.
    OpenMatch();
    NotificationManager::Notify("Heard");
    EXPECT_EQ(NotificationManager::instance->Notifications().size(), 1u);
    EXPECT_FALSE(EnableTaskReaction::suppressPopupsDuringTutorial);
    EXPECT_FALSE(RewardPopup::OnDataSet.HasHandlers());
    EXPECT_EQ(OpenButtons(), "ste");
    EXPECT_FALSE(Panel().object.IsActive());
    for (const PlayerState& player : Match().PlayerStates) EXPECT_FALSE(player.blockTrainUnits);
}

/// Somebody who has understood nothing, and only now and then takes the advice.
struct Newcomer : TutorialTest, testing::WithParamInterface<int32_t> {
    // Seeded with the parameter, so that a run that failed can be repeated press by press.
    SubtractiveRandom random{GetParam()};

    // The list must not be empty, since an element is taken in any case.
    template<class List> auto Any(const List& list) { return std::data(list)[random.Next(int32_t(std::size(list)))]; }
    void Tap(Vec2 place)
    {
        const Hand hand = random.Next(2) ? Hand::Mouse : Hand::Finger;
        for (const bool isDown : {true, false}) Gestures::Hold(hand, place, isDown), Step();
    }
    /// Never Cancel on the free map, nor the menu: they lead out of the match.
    void PressSomething()
    {
        constexpr Key KEYS[] = {Key::Two, Key::Three, Key::Four, Key::Return, Key::Space,
                                Key::Up,  Key::Down,  Key::Left, Key::Right};
        constexpr PadPart PARTS[] = {PadPart::South, PadPart::West,  PadPart::North,      PadPart::Select,
                                     PadPart::Start, PadPart::Right, PadPart::LeftBumper, PadPart::Up};
        std::vector<UIButtonBase*> buttons = UIManager::Instance->object.Below<UIButtonBase>();
        // A reference, so it follows the bar. The orders may vanish during the wait before the
        // tap, which is why they are asked about a second time right before one is picked.
        const std::vector<Ref<UIRoundButton>>& orders = HudScreen::Current()->GetInteractionBar()->Buttons();
        // Six times in ten the newcomer does something to the point: answers a question, else
        // presses an order, else taps a tile at or next to the start. Two in ten go to any button
        // at all, one to a key and one to the pad.
        const int32_t choice = random.Next(10);
        if (WhatAsksThePerson() && choice < 6)
            Answer();
        else if (!orders.empty() && choice < 6)
            Run(0.3, 10), Tap(orders.empty() ? Vec2() : Any(orders)->object.WorldPosition());
        else if (choice < 6)
            Tap(Camera::Main()->ToScreen(
                MapRenderer::Current()
                    ->GetTileInstance(Person().startTile + WorldCoordinates{random.Next(-1, 2), random.Next(-1, 2)})
                    ->Position()));
        else if (choice < 8)
            Tap(Any(buttons)->rectTransform().World().Center());
        else if (choice < 9)
            Strike(Any(KEYS));
        else
            Strike(Any(PARTS));
        Step(2);
        if (UIManager::Instance->CurrentScreen() == Screens::IngameMenu) UIManager::Instance->OnBack();
    }
    /// In few frames.
    void Settle()
    {
        // The steps come before the question, so that what the last press set off has had the
        // chance to begin.
        for (Step(2); !WhatIsUnderWay().empty(); Step(2)) Run(0.3, 10);
    }
    // A reward has to be answered, while other popups are skipped without agreeing to them. Then
    // the tree and the selection go, so that the next decision starts from the bare map.
    void ReturnToMap()
    {
        while (WhatAsksThePerson()) IsRewardOpen() ? Answer() : PopupManager::SkipCurrentPopup(), Settle();
        TechView::Current()->OnBack();
        InputEvents::OnSelectionCleared.Raise();
    }
    // Reads the commands in the order they were given. Player 1 has researched nothing, nobody
    // else has trained, and no turn was ended before the first unit was trained.
    static void ExpectNothingForbidden()
    {
        int32_t trained = 0;
        for (const std::shared_ptr<CommandBase>& command : Match().CommandStack) {
            const CommandType type = command->GetCommandType();
            trained += type == CommandType::Train;
            if (command->PlayerId == 1) ASSERT_NE(type, CommandType::Research);
            if (type == CommandType::Train) ASSERT_EQ(command->PlayerId, 1);
            if (type == CommandType::EndTurn) ASSERT_GT(trained, 0);
        }
        ASSERT_NE(UIManager::Instance->CurrentScreen(), Screens::StatsScreen);
    }
};

TEST_P(Newcomer, PressesAtRandomAndIsNeverStuck)
{
    constexpr int NEWCOMERS = 25, PRESSES = 6, MAX_ROUNDS = 20;
    Begin();
    // Both states are copied once, so that each newcomer starts at the same point without going
    // through the opening again.
    const PreparedMatch start{Session().InitialGameState()->Copy(), Match().Copy()};
    for (int newcomer = 0; newcomer < NEWCOMERS; ++newcomer) {
        SCOPED_TRACE(Format("newcomer {0}", newcomer));
        GameManager::debugShouldSkipReactions = newcomer > 0; // the first one watches all that happens
        GameManager::LoadStartScene();
        Settle();
        start.Open();
        Settle();
        for (int rounds = 0; Match().CurrentTurn < 3; ++rounds) {
            ASSERT_LT(rounds, MAX_ROUNDS);
            for (int presses = 0; presses < PRESSES; ++presses) {
                PressSomething();
                Settle();
                // A fatal failure only leaves the function it happens in; without this the test
                // would go on pressing.
                ASSERT_NO_FATAL_FAILURE(ExpectNothingForbidden());
            }
            ReturnToMap();
            if (HudScreen::Current()->Allows(HudButton::NextTurn)) {
                // Even when the turn may be ended, half the newcomers go on pressing instead, so
                // the random presses also meet the later situations of a turn.
                if (random.Next(2)) HudScreen::Current()->OnNextTurn(false);
            } else {
                // If the turn cannot be ended there has to be advice, and following it moves the
                // task on. One of the two is always demanded, so a dead end shows at once and not
                // after twenty rounds.
                Hesitate();
                ASSERT_TRUE(Advisor().Proposal()) << "neither can the turn be ended, nor the task be done";
                Session().SendCommand(std::const_pointer_cast<CommandBase>(Advisor().Proposal()));
            }
            Settle();
        }
        // Once more, because the last order was given after the last check in the loop.
        ASSERT_NO_FATAL_FAILURE(ExpectNothingForbidden());
    }
}
// Eight seeds with 25 newcomers each.
INSTANTIATE_TEST_SUITE_P(TwoHundred, Newcomer, testing::Range(0, 8));

} // namespace tutorial_test
