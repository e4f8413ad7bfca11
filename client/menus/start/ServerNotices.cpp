#include "client/menus/start/ServerNotices.h"

#include "client/ui/popups/BasicPopup.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/RichTextExtension.h"

std::string ServerNotices::TextOf(const std::string& message, std::string_view fallbackKey)
{
    return message.empty() ? Localization::Get(fallbackKey) : RichTextExtension::Plain(message);
}

void ServerNotices::Show(std::string_view titleKey, const std::string& message, std::string_view fallbackKey)
{
    const PopupButtonData ok("buttons.ok", PopupButtonData::States::Selected);
    PopupManager::GetBasicPopup({Localization::Get(titleKey), TextOf(message, fallbackKey), {ok}}).Show();
}
