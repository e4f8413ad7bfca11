#pragma once

#include "base/Guid.h"
#include "client/ui/popups/PopupManager.h"

namespace Notices {

/// Shows a popup and gives it. Null when there is nothing to say any more.
using Say = std::function<PopupBase*()>;

/// A scene stands, and no curtain hides it.
bool CanSay();
/// Says it as soon as it can be seen, and again whenever the popup has gone without one of its buttons or Cancel. Clicks elsewhere
/// leave it open.
void Keep(Say say);

/// With a kind, in the place of the one of that kind about that match. It is shown once.
PopupBase* Show(const PopupManager::BasicPopupData& notice, std::string_view kind = {}, const Guid& gameId = {},
                bool isUnskippable = false);
/// The same, and kept.
void Tell(PopupManager::BasicPopupData notice, std::string kind = {}, const Guid& gameId = {});

} // namespace Notices
