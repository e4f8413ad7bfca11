#pragma once

#include "logic/data/Definition.h"

/// Another look that a tribe can be played in.
ENUMERATION(SkinType, int32_t, None = -1, Default = 0, Ranger = 1, Ninja = 2, Ursarok = 3, Scholar = 5, Mercenary = 7, Sfinx = 8,
            Skeleton = 9, Arty = 10, Pirate = 11, Mekanu = 12, Orvaz = 13, Ikarus = 14, DarkElf = 15, Swamp = 17, Test = 2000);

struct SkinData {
    int32_t color = 0;    // a negative one keeps the tribe's; 0 is black
    std::string language; // an empty one keeps the tribe's

    FIELDS_OF(SkinData, color, language)
};

namespace SkinTypeExtensions {
std::string GetSkinNameKey();
std::string GetLocalizationKey(SkinType skin);
std::string GetLocalizationDescriptionKey(SkinType skin);
/// All declared ones, the negative one last.
std::vector<SkinType> GetAllSkinsTypes();
} // namespace SkinTypeExtensions
