#pragma once

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "tests/support/ChangedRule.h"

/// While it lives, the tribe Ovaro floods its land and has rebels of its own. The small world has no tribe like that.
class FloodingTribe {
public:
    explicit FloodingTribe(const GameState& match) : tribe(match.GetGameLogicData().GetTribeData(TribeData::Type::Ovaro))
    {
        tribe->tribeAbilities = {TribeAbility::Type::Flooded, TribeAbility::Type::Spread};
        tribe->unitOverrides[UnitData::Type::Dagger] = match.GetGameLogicData().TryGetData(UnitData::Type::MermaidDagger);
    }

private:
    const ChangedRule<TribeData> tribe;
};
