#pragma once

#include "base/Enumeration.h"
#include "base/SmallMap.h"

/// Why a player likes or dislikes another.
ENUMERATION(OpinionType, int32_t, CommonRelation = 0, DifferentRelation = 1, Peaceful = 2, Aggression = 3, Embassy = 4,
            Threatening = 5, Intrusive = 6, Winning = 7, Brave = 8, Dislike = 9, Like = 10, Weak = 11, Powerful = 12);

/// What a player thinks of one other: a sum of reasons, good ones above 0.
struct OpinionState {
    SmallMap<OpinionType, float> reasons;
    float total = 0;

    void AddOpinion(float amount, OpinionType reason);
    float GetOpinion(OpinionType reason) const;
    void Clear();
};
