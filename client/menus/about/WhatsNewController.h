#pragma once

#include "client/assets/WhatsNewInVersionData.h"

#include <string>

/// Tells once what an update has brought. The entries stand in assets/data/WhatsNew.stage.
namespace WhatsNewController {

inline const std::string PLAYERPREFS_WHATSNEW_SEEN_VERSION = "whatsNewVersion";

const WhatsNewInVersionData& GetData();

/// It has a version, a header and a text.
bool IsEntryValid(const WhatsNewInVersionDataEntry& entry);

/// The newest valid one, which counts as told from now on. Unless it is forced, null when it was told before, or when the player
/// is new to the game.
const WhatsNewInVersionDataEntry* TryGetWhatsNewEntry(const WhatsNewInVersionData& data, bool force);

void ShowWhatsNewPopup(const WhatsNewInVersionDataEntry& entry);

} // namespace WhatsNewController
