#pragma once

#include "logic/data/RulesFolder.h"
#include "stage/system/Files.h"

/// The rules that come with the game. Whoever starts the client installs it: QuennoriaDataManager::provider = &holder.
class QuennoriaDataHolder : public RulesFolder {
public:
    QuennoriaDataHolder() : RulesFolder(AssetFolder() / "rules") {}
};
