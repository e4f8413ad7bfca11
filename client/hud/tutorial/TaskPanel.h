#pragma once

#include "client/ui/buttons/UIButtonBase.h"

class Graphic;
class Group;
class Label;
class TextLocalizer;
struct PlayerState;
struct Sprite;
struct UnitData;

/// The card at the top of the HUD with the task of the tutorial: a picture, which step it is, and one line. It is a button, and the
/// TutorialManager says what stands on it and where. It is active from Show until it has faded.
class TaskPanel final : public Kind<TaskPanel, UIButtonBase> {
public:
    Ref<Group> canvasGroup;
    Ref<Box> containerRectTransform; // what grows when it comes
    Ref<Graphic> background;
    Ref<Box> iconContainer;
    Ref<TextLocalizer> localizer;
    Ref<Label> tutorialStep;
    float colorAlpha = 0.8f, fadeAnimationTime = 0.5f, scaleAnimationTime = 0.3f;
    FIELDS_OF_DERIVED(TaskPanel, UIButtonBase, canvasGroup, containerRectTransform, background, iconContainer, localizer,
                      tutorialStep, colorAlpha, fadeAnimationTime, scaleAnimationTime)

    // Each of these three ends the one before, whose completion then never runs.
    void Show(std::function<void()> onComplete = {});
    void SetTaskCompleted();
    void Hide(std::function<void()> onComplete = {});

    void SetIcon(const UnitData& unit, const PlayerState& player);
    void SetIcon(const Sprite* sprite);
    void SetTutorialHeader(std::string text);
    void SetDescription(std::string key);
    void SetBackgroundColor(Color color);

    /// How far down it reaches from the top of the safe area.
    float CoveredHeight() const { return rectTransform().size.y - rectTransform().position.y; }

private:
    void Restart();
    void SetPressable(bool isPressable);
    void SetIconContent(Box* picture);

    Tween animationSequence;
};
