#include "client/hud/techtree/TechItem.h"

#include "client/hud/techtree/TechUnlocks.h"
#include "client/hud/techtree/TechView.h"

std::vector<Box*> TechItem::GetUnlockItems(const TechData& techData, const PlayerState& playerState, bool onlyPickFirstItem)
{
    std::vector<Box*> pictures;
    for (const TechUnlocks::Unlock& unlock : TechUnlocks::Of(techData, playerState)) {
        pictures.push_back(&TechUnlocks::MakePicture(unlock, playerState));
        if (onlyPickFirstItem) break;
    }
    return pictures;
}
