/*
 * Announces what players have learnt: TechCompleted reports the one tech first, then asks for a
 * refresh of all.
 */
#pragma once

#include "base/Event.h"

struct TechData;

/// What the players have learnt.
struct TechEvents {
    static inline Event<const TechData&> OnTechCompleted;
    static inline Event<> OnRefreshAllTech;

    static void TechCompleted(const TechData& tech)
    {
        OnTechCompleted.Raise(tech);
        OnRefreshAllTech.Raise();
    }
};
