#pragma once

#include "base/Event.h"
#include "client/hud/tutorial/TutorialTask.h"
#include "stage/core/Kind.h"
#include "stage/motion/Tween.h"

class HudButtonBar;
class RewardPopup;
class TaskPanel;
class TechView;

/// Leads through a match of the mode Tutorial by five tasks: harvest, train, end the turn, win a village, learn to hunt. One of
/// them stands on the panel, and the advisor is told which kind of move it wants. Training, buttons and technologies are withheld
/// until they are needed, and notices keep quiet.
///
/// Nothing of it is saved: a match that is resumed is judged by how it stands. In any other match it switches itself off.
class TutorialManager final : public Kind<TutorialManager> {
public:
    static constexpr const char* TUTORIAL_TASK_NAME = "tutorial.task.";
    static constexpr float MARGIN = 14, DEFAULT_Y_OFFSET = -70;

    Ref<TaskPanel> taskPanel;
    FIELDS_OF(TutorialManager, taskPanel)

    void OnCreated() override;
    void Update() override;
    void OnDisabled() override;

private:
    enum Step : size_t { Harvest, Train, NextTurn, Cities, Technology };

    void Begin();
    void CreateTasks();
    bool IsDone(Step step) const { return tutorialTasks[step].isCompleted; }

    void OnFinishedProcessing();
    void CheckTasks();
    void WithholdTraining() const;
    void CheckButtons();
    void CloseTechTree() const;
    void OnRewardDataSet(RewardPopup& popup);
    void OnTechItemsRefreshed(TechView& tree) const;
    void Finish();

    void SetTaskData(const TutorialTask& task);
    void WriteHeading();
    void AnimateCompletion(std::function<void()> onHidden);
    void OnTaskPanelClicked();
    void PlacePanel();

    std::vector<TutorialTask> tutorialTasks; // in the order of the steps; empty until it has begun
    Ref<HudButtonBar> buttonBar;
    const TutorialTask* currentTask = nullptr; // the first that is not done
    const TutorialTask* shownTask = nullptr;   // the one before, while that is green
    bool waitForPopup = false;                 // the reward is open, and the panel stays as it is
    bool firstCheck = true;
    Tween taskPanelAnimationSequence;
    std::vector<Subscription> heard;
    Token silence; // of notices, and of the popups that announce the tasks of the match
};
