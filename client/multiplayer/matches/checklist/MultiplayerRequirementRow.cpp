/*
 * Fills one line of the checklist from finished texts and reports whether the need is met. A met
 * need keeps only its name and status.
 */
#include "client/multiplayer/matches/checklist/MultiplayerRequirementRow.h"

#include "client/ui/buttons/UITextButton.h"
#include "client/ui/text/TextLocalizer.h"

void MultiplayerRequirementRow::SetData(std::string statsName, std::string description, bool completed,
                                        std::function<void()> clickCallback)
{
    isCompleted = completed;
    statsNameLabel->SetText(std::move(statsName));
    statusLabel->SetKey(completed ? "onlineview.completed" : "onlineview.required");
    statusLabel->TextComponent().SetTint(Color::Named(completed ? "Green" : "TooDear"));
    subLabel->SetText(std::move(description));
    subLabel->object.Parent()->SetActive(!completed);
    button->SetActive(!completed && clickCallback);
    // Rows may be filled again, so the former action goes first; otherwise one click would run
    // both.
    button->ClearCallbacks();
    button->OnClickedSignal.Add(*this, std::move(clickCallback));
}

Control* MultiplayerRequirementRow::GetMainSelectable() { return button->object.IsActive() ? button->button() : nullptr; }
