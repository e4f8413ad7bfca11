/*
 * Counts a server as present when Config yields a non-empty backend address.
 */
#include "client/core/SystemManager.h"

#include "client/core/Config.h"

bool SystemManager::HasServer() { return !Config::GetBackendURI().empty(); }
