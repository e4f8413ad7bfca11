#pragma once

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "tests/support/ChangedRule.h"

/// While it lives, the tribe Ovaro is another one than in the small world:
///
///     ChangedTribe tribe(match);
///     tribe->resourceModifier = {{ResourceData::Type::Fish, 2}};
class ChangedTribe : public ChangedRule<TribeData> {
public:
    explicit ChangedTribe(const GameState& match) : ChangedRule(match.GetGameLogicData().GetTribeData(TribeData::Type::Ovaro)) {}
};
