/*
 * Books each amount both under its reason and in the total, which keeps the two in step.
 */
#include "logic/ai/OpinionState.h"

void OpinionState::AddOpinion(float amount, OpinionType reason)
{
    reasons[reason] += amount;
    total += amount;
}

float OpinionState::GetOpinion(OpinionType reason) const
{
    const float* value = reasons.Find(reason);
    return value ? *value : 0;
}

void OpinionState::Clear() { *this = {}; }
