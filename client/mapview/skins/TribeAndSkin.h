#pragma once

#include "logic/data/SkinData.h"
#include "logic/data/TribeData.h"

/// Whose pictures are wanted, and in which colour.
struct TribeAndSkin {
    TribeData::Type tribe = TribeData::Type::None;
    SkinType skin = SkinType::Default;
    int32_t color = 0; // 0xRRGGBB

    friend bool operator==(const TribeAndSkin&, const TribeAndSkin&) = default;
};
