#pragma once

#include "logic/mapgen/QuenLanguage.h"

/// Thinks up the name of a new match. Whoever knows the player's language does it better.
struct IMatchNames {
    virtual ~IMatchNames() = default;
    /// A crazy one is for somebody who has refused many.
    virtual std::string MakeMatchName(bool isCrazy) { return QuenLanguage::MakeGameName(isCrazy); }
};
