/*
 * Moves the tutorial's card between its states and fills in what stands on it. Show,
 * SetTaskCompleted and Hide each begin with Restart, which brings the card to a known state, and
 * then store their own animation in animationSequence, so that one runs at a time. The card can be
 * pressed only from the end of Show until the next of these calls.
 */
#include "client/hud/tutorial/TaskPanel.h"

#include "client/assets/audio/AudioManager.h"
#include "client/assets/pictures/UIUnitRenderer.h"
#include "client/ui/kit/ColorConstants.h"
#include "client/ui/kit/UISprites.h"
#include "client/ui/kit/geometry/RectExtensions.h"
#include "client/ui/text/TextLocalizer.h"
#include "logic/model/players/PlayerState.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/text/Label.h"
#include "stage/motion/Sequence.h"

// ---- Coming and going

/// Whole, at rest, and not to be pressed.
void TaskPanel::Restart()
{
    // Stopped first, or the old animation could write over the scale and alpha that are set below.
    animationSequence.Stop();
    object.SetScale(1);
    containerRectTransform->object.SetScale(1);
    canvasGroup->SetAlpha(1);
    SetPressable(false);
}

void TaskPanel::SetPressable(bool isPressable)
{
    canvasGroup->SetInteractive(isPressable);
    canvasGroup->SetCatchesPointer(isPressable);
}

void TaskPanel::Show(std::function<void()> onComplete)
{
    Restart();
    SetBackgroundColor(ColorConstants::blue);
    SetActive(true);
    containerRectTransform->object.SetScale(0);
    animationSequence = ScaleTo(containerRectTransform->object, 1, scaleAnimationTime, Ease(Ease::OutBack, 2)).Then([=, this] {
        SetPressable(true);
        if (onComplete) onComplete();
    });
    AudioManager::PlaySFX(SFXTypes::Suggestion);
}

void TaskPanel::SetTaskCompleted()
{
    Restart();
    const auto turnGreen = [this] {
        SetBackgroundColor(ColorConstants::green);
        AudioManager::PlaySFX(SFXTypes::TaskCompleted);
    };
    // Grows to 1.1 in 0.1 seconds, turns green at its largest and is back at 1 after 0.25 seconds
    // in all.
    animationSequence = Sequence(*this).Append(ScaleTo(object, 1.1f, 0.1f)).Call(turnGreen).Append(ScaleTo(object, 1, 0.15f));
}

void TaskPanel::Hide(std::function<void()> onComplete)
{
    Restart();
    animationSequence = FadeTo(*canvasGroup, 0, fadeAnimationTime, Ease::Linear).Then([=, this] {
        // Must come before onComplete: the TutorialManager's callback shows the next task on this
        // same card, which would otherwise be switched off again.
        SetActive(false);
        if (onComplete) onComplete();
    });
}

// ---- What stands on it

void TaskPanel::SetIcon(const UnitData& unit, const PlayerState& player)
{
    SetIconContent(&UIUtils::GetUIUnitRenderer(unit, player, player.GetVisualSkin()).rectTransform());
}

void TaskPanel::SetIcon(const Sprite* sprite) { SetIconContent(sprite ? UIUtils::GetImage(sprite).object.Get<Box>() : nullptr); }

void TaskPanel::SetIconContent(Box* picture)
{
    // Walks over a copy, since destroying a child may change the list it stands in.
    for (Object* const old : std::vector(iconContainer->object.Children())) old->Destroy();
    if (!picture) return;
    picture->object.SetParent(&iconContainer->object);
    UIUtils::FitImageContentInParent(*picture);
}

void TaskPanel::SetTutorialHeader(std::string text) { tutorialStep->SetText(std::move(text)); }
void TaskPanel::SetDescription(std::string key) { localizer->SetKey(std::move(key)); }
void TaskPanel::SetBackgroundColor(Color color) { background->SetTint(color.WithAlpha(colorAlpha)); }
