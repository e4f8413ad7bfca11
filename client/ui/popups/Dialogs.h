#pragma once

#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"

/// Small dialogs for everybody: to tell something, or to ask before something cannot be taken back. They grow out of what was pressed.
namespace Dialogs {

/// Finished texts, and the header as it is written: a name may begin small. Not yet shown.
BasicPopup& Get(std::string header, std::string description,
                std::vector<PopupButtonData> buttons = {{"buttons.ok", PopupButtonData::States::Selected}});
void Show(BasicPopup& popup);
/// With OK alone.
void Tell(std::string header, std::string description);
/// Back, or OK for what cannot be taken back. The action keeps what it speaks of: the popup that asked may show something else by then.
/// The last one is for PopupBase::StillAsked.
void Confirm(std::string_view headerKey, std::string_view descriptionKey, std::function<void()> action,
             std::function<bool()> isStillAsked = {});

/// Shows why, if the server has refused or could not be reached.
bool ShowIfRefused(const Response auto& response)
{
    if (response.Success) return false;
    PopupManager::ShowBackendErrorPopup(Localization::GetRefusal(response.ErrorCode, response.ErrorMessage));
    return true;
}

} // namespace Dialogs
