/*
 * Server text passes through RichTextExtension::Plain on its way to a popup, and an empty message
 * gives way to the localized text of the fallback key.
 */
#include "client/menus/start/ServerNotices.h"

#include "client/ui/popups/Dialogs.h"
#include "client/ui/text/RichTextExtension.h"

std::string ServerNotices::TextOf(const std::string& message, std::string_view fallbackKey)
{
    return message.empty() ? Localization::Get(fallbackKey) : RichTextExtension::Plain(message);
}

void ServerNotices::Show(std::string_view titleKey, const std::string& message, std::string_view fallbackKey)
{
    Dialogs::Get(Localization::Get(titleKey), TextOf(message, fallbackKey)).Show();
}
