/*
 * Keeps the text of setup rows in step with what they report. Filling a row from code does not
 * call its callback, while finished typing or a press on the name button can.
 */
#include "client/menus/setup/GameSetupRows.h"

#include "client/core/seams/IMatchNames.h"
#include "client/core/seams/Seam.h"
#include "client/ui/text/StringUtils.h"

void GameSetupNameRow::SetName(std::string name)
{
    inputField->SetText(std::move(name));
    lastName = Name();
}

void GameSetupNameRow::EndEditing()
{
    // Ending may itself raise OnEnded; the call below then finds the name unchanged and reports
    // nothing twice.
    inputField->End();
    OnEditDone(Name());
}

void GameSetupNameRow::OnEditDone(const std::string& value)
{
    const std::string trimmed = StringUtils::TrimBlanks(value), name = trimmed.empty() ? lastName : trimmed;
    const bool isAnother = name != lastName;
    SetName(name);
    if (isAnother && inputDoneCallback) inputDoneCallback(name);
}

void GameSetupGameNameRow::SetGameName(std::string name)
{
    value = std::move(name);
    gameNameButton->SetText(value);
}

void GameSetupGameNameRow::UpdateGameName()
{
    constexpr int FIRST_CRAZY_NAME = 50;
    // The count stops at 50: presses 1 to 49 pass false, the 50th and later ones true.
    gameNameChanges = std::min(gameNameChanges + 1, FIRST_CRAZY_NAME);
    SetGameName(Seam<IMatchNames>::Get().MakeMatchName(gameNameChanges == FIRST_CRAZY_NAME));
    if (OnValueChanged) OnValueChanged(value);
}

void GameSetupInfoRow::SetText(std::string text)
{
    object.SetActive(!text.empty());
    label->SetText(std::move(text));
}
