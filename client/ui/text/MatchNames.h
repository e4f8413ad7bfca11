#pragma once

#include "client/core/seams/IMatchNames.h"

/// English words, and in every other language a word of some tribe.
class MatchNames final : public IMatchNames {
public:
    std::string MakeMatchName(bool isCrazy) override;
};
