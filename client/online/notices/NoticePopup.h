#pragma once

#include "base/Guid.h"
#include "client/ui/popups/PopupManager.h"

namespace Notices {
/// With a kind, in the place of the one of that kind about that match.
void Show(const PopupManager::BasicPopupData& notice, std::string_view kind = {}, const Guid& gameId = {});
} // namespace Notices
