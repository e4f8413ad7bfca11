/*
 * Leads the player of a tutorial match through a fixed list of tasks and holds back buttons,
 * technologies and training until they are earned. Begin sets this up once the map is loaded;
 * after each processed batch OnFinishedProcessing lets CheckTasks mark what is done and makes the
 * first open task the current one. currentTask is the task to be solved and shownTask the one on
 * the panel, which lags behind while a completion is animated. Both point into tutorialTasks, so
 * that list must not be refilled or resized while they are in use. Finish disables the manager,
 * and OnDisabled ends its subscriptions and the quiet.
 */
#include "client/hud/tutorial/TutorialManager.h"

#include "client/assets/UIIconData.h"
#include "client/core/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/events/LocalizationEvents.h"
#include "client/hud/HudButtonBar.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/resources/ResourceBar.h"
#include "client/hud/rewards/RewardPopup.h"
#include "client/hud/techtree/TechView.h"
#include "client/hud/tutorial/TaskPanel.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/skins/SkinVisualsTransientData.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/session/reactions/story/EnableTaskReaction.h"
#include "client/ui/kit/MapExtensions.h"
#include "client/ui/kit/UISprites.h"
#include "client/ui/kit/geometry/RectExtensions.h"
#include "client/ui/overlays/ScreenManager.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/popups/IconPopup.h"
#include "client/ui/screens/UIManager.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Window.h"
#include "stage/motion/Sequence.h"

namespace {

/// Until the token goes, however the tutorial ends.
Token KeepQuiet()
{
    const auto set = [](bool isQuiet) {
        NotificationManager::IgnoreNotifications(isQuiet);
        EnableTaskReaction::suppressPopupsDuringTutorial = isQuiet;
    };
    set(true);
    // The token carries its own copy of the lambda, because it runs long after this function has
    // returned.
    return Token([set] { set(false); });
}

void PulseButton(Object& button) { Sequence(button).Append(ScaleTo(button, 1.4f, 0.15f)).Append(ScaleTo(button, 1, 0.22f)); }

Vec2 FindCapital()
{
    return MapExtensions::ToPosition(
        PlayerExtensions::GetCurrentCapitalCoordinates(*GameManager::LocalPlayer(), *GameManager::GetGameState()));
}

/// How far the panel reaches down over the town and its bubble, in pixels, when the camera is there.
float CoveredHeight(const TaskPanel& panel, Vec2 capital, Vec2 camera)
{
    constexpr float TOWN_HEIGHT = 0.35f, BUBBLE_HEIGHT = 76;
    // The difference of two screen points cancels where the camera is now, so this also holds for
    // a place it has not reached yet.
    const float above = Camera::Main()->ToScreen({0, capital.y + TOWN_HEIGHT}).y - Camera::Main()->ToScreen(camera).y;
    // In a window 1000 pixels high, a town top 300 above the camera's centre and a UI scale of 1
    // give 500 + 300 + 76 = 876. A panel whose lower edge is at 800 then covers 76 pixels.
    const float top = Window::Size().y / 2 + above + BUBBLE_HEIGHT * UICanvasScalerHelper::GetUIScale();
    return std::max(top - panel.rectTransform().World().y, 0.0f);
}

/// Not all the way, so that what the explorer has found stays in sight; but until the town and its bubble lie below the panel.
void LookAtCapital(const TaskPanel& panel)
{
    constexpr float CAMERA_SPEED = 1, SHARE = 0.7f;
    CameraController& camera = *CameraController::Instance();
    const Vec2 capital = FindCapital();
    // With the camera at height 0 and the capital at 10, this gives 7.
    Vec2 place = Mix(camera.object.position, capital, SHARE);
    const float pixels = Camera::Main()->ToScreen({0, 1}).y - Camera::Main()->ToScreen({}).y; // in a unit of the world
    // Moving the camera up moves the town down on the screen. If 76 pixels are covered and a unit
    // of the world has 100, the place rises by 0.76.
    place.y += CoveredHeight(panel, capital, place) / pixels;
    camera.CenterOnPosition(place, CAMERA_SPEED, {}, true);
}

/// Training there has pushed the town upwards, where a phone that is held sideways has no room for its bubble.
bool HidesCapital(const TaskPanel& panel)
{
    const Vec2 capital = FindCapital();
    const float across = Camera::Main()->ToScreen(capital).x;
    // The same value is given for both edges, so the panel counts only if it lies above the town's
    // middle.
    return RectTransformExtensions::OverlapsAcross(panel.rectTransform(), across, across) &&
           CoveredHeight(panel, capital, CameraController::Instance()->object.position) > 0;
}

void ShowTutorialCompleted()
{
    PopupManager::GetIconPopup({Localization::Get("tutorial.completed.title"),
                                Localization::Get("tutorial.completed.description"),
                                UIIconData::Get().GetSprite("GM_Perfection"),
                                {},
                                0,
                                {{"buttons.ok", PopupButtonData::States::Selected}}})
        .Show();
}

} // namespace

// ---- Its life

/// When the scene starts, neither the match nor its pictures need be there.
void TutorialManager::OnCreated() { GameEvents::OnMapLoaded.Add(*this, &TutorialManager::Begin); }

void TutorialManager::Begin()
{
    // Begin is meant for the first map only; a second run would subscribe and block everything
    // again.
    GameEvents::OnMapLoaded.Remove(*this, &TutorialManager::Begin);
    const GameState* const state = GameManager::GetGameState();
    if (!state || !state->IsTutorial() || GameManager::Client()->IsSpectating()) return SetEnabled(false);

    buttonBar = HudScreen::Current()->buttonBar;
    // These flags also serve CheckButtons as its memory of which buttons are still withheld.
    buttonBar->blockRefreshingNextTurnButton = buttonBar->blockRefreshingStatsButton = true;
    buttonBar->blockRefreshingTechTreeButton = true;
    for (const HudButton button : {HudButton::NextTurn, HudButton::Stats, HudButton::TechTree})
        buttonBar->GetButton(button).SetBlockButton(true);
    silence = KeepQuiet();

    // One that is resumed is checked before its pump goes on, and so before a reward that waits is offered.
    for (Event<>* const event : {&GameEvents::OnMatchResumed, &GameEvents::OnFinishedProcessing})
        heard.push_back(event->Add(*this, [this] { OnFinishedProcessing(); }));
    heard.push_back(RewardPopup::OnDataSet.Add(*this, [this](RewardPopup& popup) { OnRewardDataSet(popup); }));
    heard.push_back(TechView::Current()->OnItemsRefreshed.Add(*this, [this](TechView& tree) { OnTechItemsRefreshed(tree); }));
    heard.push_back(LocalizationEvents::OnLocalizationUpdated.Add(*this, [this] { WriteHeading(); }));
    taskPanel->OnClickedSignal.Add(*this, &TutorialManager::OnTaskPanelClicked);

    // Has to come before the next two calls, which ask what is done and so need the list.
    CreateTasks();
    WithholdTraining();
    CheckButtons();
}

void TutorialManager::CreateTasks()
{
    using Type = TutorialTask::TaskType;
    const PlayerState& player = *GameManager::LocalPlayer();
    SkinVisualsTransientData look;
    look.SetupStatic(player.tribe, player.GetVisualSkin(), 0, TribeData::Type::None, SkinType::Default);
    const auto resource = [&](ResourceData::Type type) {
        return UIUtils::GetResourceSprite(look, type, GameManager::GetSpriteAtlasManager());
    };
    // The order is the order of the steps: entries are picked by index, as in
    // tutorialTasks[Train], and the heading takes its number from the position. The unit's task
    // has no sprite, which makes SetTaskData show the unit itself.
    tutorialTasks = {
        {"harvestfruit", resource(ResourceData::Type::Fruit), Type::IncreaseCapitalLevel, 2},
        {"trainunit", nullptr, Type::TrainUnit, 1, UnitData::Type::Warrior},
        {"endTurn", UIIconData::Get().GetSprite("EndTurn"), Type::TurnNumber, 1},
        {"capturevillage", UIIconData::Get().GetSprite("Village"), Type::NumberOfCities, 2},
        {"unlockTech", resource(ResourceData::Type::Game), Type::HaveTechnology, 0, UnitData::Type::None,
         TutorialTask::FIRST_TECH},
    };
}

void TutorialManager::Update()
{
    // The list is empty until Begin has found a tutorial, and the state is gone once the match has
    // been left.
    if (tutorialTasks.empty() || !GameManager::GetGameState()) return;
    WithholdTraining(); // the session may have got another state, which knows nothing of it
    PlacePanel();
}

void TutorialManager::OnDisabled()
{
    heard.clear();
    silence.End();
}

// ---- After each batch

void TutorialManager::OnFinishedProcessing()
{
    if (!GameManager::GetGameState()) return;
    CheckTasks();
    // Completed tasks may lie behind an open one, since a village can be captured early; the first
    // open task is what counts.
    const auto next = std::ranges::find(tutorialTasks, false, &TutorialTask::isCompleted);
    if (next == tutorialTasks.end()) return Finish();
    // Cleared only after Finish had its chance, so that a match which is already complete when
    // first checked ends without the closing popup.
    firstCheck = false;

    // While the reward is being chosen the panel stays as it is; the batch that follows takes it
    // up again.
    if (waitForPopup && PopupManager::IsPopupShowing<RewardPopup>()) return;
    // An unchanged task normally needs nothing. After a reward popup it goes on all the same,
    // because OnRewardDataSet may have stopped the change of panels halfway, with shownTask still
    // on the old task.
    if (!std::exchange(waitForPopup, false) && &*next == currentTask) return;
    currentTask = &*next;
    if (!shownTask)
        SetTaskData(*currentTask);
    else if (shownTask != currentTask)
        AnimateCompletion([this] { SetTaskData(*currentTask); });
    else if (currentTask == &tutorialTasks[Train])
        LookAtCapital(*taskPanel); // it was shown before the reward was taken
}

void TutorialManager::CheckTasks()
{
    // Remembered before the tasks are looked at, so that the tree is closed once, when the
    // technology becomes known.
    const bool knewTech = IsDone(Technology);
    for (TutorialTask& task : tutorialTasks)
        if (!task.isCompleted) task.isCompleted = task.IsFulfilled(*GameManager::LocalPlayer(), *GameManager::GetGameState());

    // Units die and towns are lost, but whoever has come so far has learnt what lies before.
    const size_t implied = !firstCheck ? Harvest : IsDone(Technology) ? Technology : IsDone(NextTurn) ? NextTurn : Harvest;
    for (size_t step = 0; step < implied; ++step) tutorialTasks[step].isCompleted = true;

    if (IsDone(Technology) && !knewTech) CloseTechTree();
    WithholdTraining();
    CheckButtons();
}

/// The newcomer would spend the stars of the harvest on it, and the others would be at the gates too soon.
void TutorialManager::WithholdTraining() const
{
    for (PlayerState& player : GameManager::GetGameState()->PlayerStates)
        player.blockTrainUnits = !IsDone(Technology) && !(&player == GameManager::LocalPlayer() && IsDone(Harvest));
}

void TutorialManager::CheckButtons()
{
    const auto unlock = [this](bool isEarned, bool& isWithheld, UIRoundButton& button) {
        // The exchange clears the flag through its reference, so a button is released and pulsed
        // once, however often this runs. During the first check it is released without the pulse.
        if (!isEarned || !std::exchange(isWithheld, false)) return;
        button.SetBlockButton(false);
        if (!firstCheck) PulseButton(button.object);
    };
    unlock(IsDone(Harvest) && IsDone(Train), buttonBar->blockRefreshingNextTurnButton, *buttonBar->nextTurnButton);
    unlock(IsDone(Cities), buttonBar->blockRefreshingTechTreeButton, *buttonBar->techTreeButton);
    unlock(IsDone(Technology), buttonBar->blockRefreshingStatsButton, *buttonBar->statsButton);
    buttonBar->RefreshComponents();
}

void TutorialManager::CloseTechTree() const
{
    TechView& tree = *TechView::Current();
    // The task is already marked as done here, so OnTechItemsRefreshed no longer forces a block on
    // the tree.
    tree.OnBack();
    tree.RefreshTechItems();
}

void TutorialManager::OnTechItemsRefreshed(TechView& tree) const
{
    if (IsDone(Technology)) return;
    // The task's technology is handed over only while it is the current task; until then the list
    // is empty.
    const bool isAskedFor = currentTask == &tutorialTasks[Technology];
    tree.ForceBlockTechnologies(isAskedFor ? std::vector{currentTask->techType} : std::vector<TechData::Type>());
}

/// Its explorer finds the village of the fourth task.
void TutorialManager::OnRewardDataSet(RewardPopup& popup)
{
    if (IsDone(NextTurn)) return;
    // Stops the wait that would hide the completed card behind the popup; waitForPopup makes
    // OnFinishedProcessing start that change again.
    taskPanelAnimationSequence.Stop();
    waitForPopup = true;
    popup.SetRewards(*GameManager::LocalPlayer(), {CityReward::TutorialExplorer}, false);
}

void TutorialManager::Finish()
{
    UIManager::Instance->SetTutorialCommandType(CommandType::None);
    NotificationManager::ResetAlertPosition();
    NotificationManager::ResetNetworkAlertPosition();
    // If everything was done at the first check, no task was ever shown, and there is nothing to
    // animate.
    if (shownTask) AnimateCompletion({});
    if (!firstCheck) ShowTutorialCompleted();
    SetEnabled(false);
}

// ---- The panel

void TutorialManager::SetTaskData(const TutorialTask& task)
{
    const GameState* const state = GameManager::GetGameState();
    if (!state) return; // the match has been left meanwhile
    shownTask = &task;
    WriteHeading();
    taskPanel->SetDescription(TUTORIAL_TASK_NAME + task.descriptionKey);
    const bool showsUnit = task.taskType == TutorialTask::TaskType::TrainUnit && !task.sprite;
    if (const UnitData* const unit = showsUnit ? state->GetGameLogicData().TryGetData(task.unitType) : nullptr)
        taskPanel->SetIcon(*unit, *GameManager::LocalPlayer());
    else
        taskPanel->SetIcon(task.sprite);
    UIManager::Instance->SetTutorialCommandType(task.GetCommandType());
    taskPanel->Show();
    const bool isRewardOwed = GameManager::Client()->ActionManager()->IsWaitingForCommandTrigger(GameManager::LocalPlayer()->Id);
    // With a reward still owed the camera stays, and OnFinishedProcessing moves it to the capital
    // after the popup has gone.
    const bool isLedAway = &task == &tutorialTasks[Train] && !isRewardOwed; // by the explorer
    if (isLedAway || (&task == &tutorialTasks[Cities] && HidesCapital(*taskPanel))) LookAtCapital(*taskPanel);
}

void TutorialManager::WriteHeading()
{
    if (!shownTask) return;
    // The distance from the start of the list gives the step: the third of five tasks has distance
    // 2 and reads 3/5. It is written again when the language changes.
    taskPanel->SetTutorialHeader(Format("{0} {1}/{2}", Localization::Get("gamemode.tutorial"),
                                        shownTask - tutorialTasks.data() + 1, tutorialTasks.size()));
}

void TutorialManager::AnimateCompletion(std::function<void()> onHidden)
{
    constexpr float GREEN_SECONDS = 1;
    // A second completion replaces the wait of the first, so the card is not hidden twice.
    taskPanelAnimationSequence.Stop();
    taskPanel->SetTaskCompleted();
    taskPanelAnimationSequence = After(*this, GREEN_SECONDS, [this, onHidden] { taskPanel->Hide(onHidden); });
}

void TutorialManager::OnTaskPanelClicked()
{
    // A popup that cannot be skipped keeps its place; any other makes way for the explanation of
    // the task.
    if (!shownTask || PopupManager::IsUnskippablePopupShowing()) return;
    PopupManager::HideCurrentPopup();
    const std::string key = TUTORIAL_TASK_NAME + shownTask->descriptionKey;
    Dialogs::Tell(Localization::Get(key + ".title"), Localization::Get(key + ".description"));
}

/// On the side that the buttons leave free, beside the resources where there is room, and else below them.
void TutorialManager::PlacePanel()
{
    constexpr float ALERT_GAP = 6;
    Box& box = taskPanel->rectTransform();
    const bool isLeftAligned = buttonBar->IsRightAligned();
    const ResourceBar* const resources = ResourceBar::GetInstance();
    // The right edge that the panel would have, in pixels. With a width of 300, margins of 10, a
    // scale of 2 and nothing cut off at the left it is 640, and the panel goes beside the
    // resources if they begin further right.
    const float right = ScreenManager::SafeLeft() + (box.size.x + 2 * MARGIN) * UICanvasScalerHelper::GetUIScale();
    const bool isTopAligned = isLeftAligned && resources && right < resources->scoreContainer->object.Get<Box>()->World().x;

    const Vec2 corner{isLeftAligned ? 0 : 0.5f, 1}, place{isLeftAligned ? MARGIN : 0, isTopAligned ? -MARGIN : DEFAULT_Y_OFFSET};
    // This runs from Update, so an unchanged place must end it here; the alerts are moved only
    // together with the panel.
    if (box.position == place) return;
    box.SetAnchors(corner, corner);
    box.SetPivot(corner);
    box.SetPosition(place);

    // The lines that say whose turn it is, and how the network does, want the same place.
    NotificationManager::ResetAlertPosition();
    NotificationManager::ResetNetworkAlertPosition();
    if (isTopAligned) return;
    // Offsets run downwards from the top and are negative. A panel 80 high at -20 covers 100,
    // which puts the alerts at -106.
    NotificationManager::SetAlertPosition(-taskPanel->CoveredHeight() - ALERT_GAP);
    NotificationManager::SetNetworkAlertPosition(-taskPanel->CoveredHeight() - ALERT_GAP);
}
