/*
 * Fills a popup from PopupManager with texts and buttons and shows it at the input position. Tell
 * and Confirm go through Get and then Show; who calls Get directly has to call Show too, and can
 * adjust the popup in between.
 */
#include "client/ui/popups/Dialogs.h"

#include "client/input/InputManager.h"

BasicPopup& Dialogs::Get(std::string header, std::string description, std::vector<PopupButtonData> buttons)
{
    BasicPopup& popup = PopupManager::GetBasicPopup();
    popup.AutoCapitalizeHeader = false;
    popup.SetHeader(std::move(header));
    popup.SetDescription(std::move(description));
    popup.SetButtonData(std::move(buttons));
    return popup;
}

void Dialogs::Show(BasicPopup& popup) { popup.Show(InputManager::GetInputPosition()); }

void Dialogs::Tell(std::string header, std::string description) { Show(Get(std::move(header), std::move(description))); }

void Dialogs::Confirm(std::string_view headerKey, std::string_view descriptionKey, std::function<void()> action,
                      std::function<bool()> isStillAsked)
{
    const PopupButtonData yes("buttons.ok", PopupButtonData::States::Selected, std::move(action), -1, true,
                              ColorConstants::redButtonColorStates);
    // The back button stands first because BasicPopup::Skip chooses the first of the row, so
    // Cancel does not run the action.
    BasicPopup& question = Get(Localization::Get(headerKey), Localization::Get(descriptionKey), {{"buttons.back"}, yes});
    question.StillAsked = std::move(isStillAsked);
    Show(question);
}
