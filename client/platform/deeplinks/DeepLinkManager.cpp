#include "client/platform/deeplinks/DeepLinkManager.h"

#include "base/Log.h"

void DeepLinkManager::Process(std::string) { Log::Info("[DeepLinking] received empty intent."); }
