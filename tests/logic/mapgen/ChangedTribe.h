#pragma once

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"

/// While it lives, the tribe Ovaro is another one than in the small world:
///
///     ChangedTribe tribe(match);
///     tribe->resourceModifier = {{ResourceData::Type::Fish, 2}};
class ChangedTribe {
public:
    explicit ChangedTribe(const GameState& match)
        : tribe(const_cast<TribeData&>(match.GetGameLogicData().GetTribeData(TribeData::Type::Ovaro))), before(tribe)
    {}
    ~ChangedTribe() { tribe = before; }
    ChangedTribe(const ChangedTribe&) = delete;
    ChangedTribe& operator=(const ChangedTribe&) = delete;

    TribeData* operator->() { return &tribe; }

private:
    TribeData& tribe;
    const TribeData before;
};
