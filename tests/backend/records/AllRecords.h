#pragma once

#include "backend/records/Administration.h"
#include "backend/records/Ladders.h"
#include "backend/records/Lobby.h"
#include "backend/records/Notifications.h"
#include "backend/records/PlatformAccounts.h"
#include "backend/records/PublicApi.h"
#include "backend/records/StartScreen.h"
#include "backend/records/TournamentQueues.h"
#include "backend/records/Users.h"
#include "base/Description.h"

/// A record type that can be used without knowing it.
struct RecordType {
    const Description& description;
    std::shared_ptr<void> (*Make)();
    bool holdsCredential;
};

/// Everything that travels.
const std::vector<RecordType>& AllRecords();
