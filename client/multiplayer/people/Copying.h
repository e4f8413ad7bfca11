#pragma once

#include "client/hud/notifications/NotificationManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/PlainName.h"
#include "stage/system/System.h"

/// Puts a text on the clipboard, and says so on a card. The message may show the text at its {0}.
inline void CopyAndTell(const std::string& text, std::string_view messageKey, std::string_view titleKey)
{
    System::Current().SetClipboard(text);
    NotificationManager::Notify(Localization::Get(messageKey, PlainName(text)), Localization::Get(titleKey));
}
