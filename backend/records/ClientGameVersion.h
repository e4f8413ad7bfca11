#pragma once

#include "backend/records/Marks.h"
#include "backend/records/Platform.h"

/// The version of the game that somebody last played on one of their platforms.
struct ClientGameVersionViewModel {
    ::Platform Platform{};
    int32_t GameVersion = 0;
    FIELDS_OF(ClientGameVersionViewModel, Platform, GameVersion);
};
