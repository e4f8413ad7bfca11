#pragma once

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"

/// While it lives, the tribe Ovaro floods its land and has rebels of its own. The small world has no tribe like that.
class FloodingTribe {
public:
    explicit FloodingTribe(const GameState& match)
        : tribe(const_cast<TribeData&>(match.GetGameLogicData().GetTribeData(TribeData::Type::Ovaro))), before(tribe)
    {
        tribe.tribeAbilities = {TribeAbility::Type::Flooded, TribeAbility::Type::Spread};
        tribe.unitOverrides[UnitData::Type::Dagger] = match.GetGameLogicData().TryGetData(UnitData::Type::MermaidDagger);
    }
    ~FloodingTribe() { tribe = before; }
    FloodingTribe(const FloodingTribe&) = delete;
    FloodingTribe& operator=(const FloodingTribe&) = delete;

private:
    TribeData& tribe;
    const TribeData before;
};
