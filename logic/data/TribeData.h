#pragma once

#include "logic/data/ImprovementData.h"
#include "logic/data/ResourceData.h"
#include "logic/data/SkinData.h"
#include "logic/data/TechData.h"
#include "logic/data/TribeAbility.h"
#include "logic/data/UnitData.h"

/// A tribe: its look, its land, how it starts, and which technologies, units and buildings it has in place of the common ones.
/// `Nature` owns what belongs to no player.
struct TribeData {
    NESTED_ENUMERATION(Type, int32_t, None = 0, Nature = 1, Ovaro = 2, Zovodazu = 3, Dravik = 4, Vavezod = 5, Rodevan = 6,
                       Zizerazo = 7, Vizodu = 8, Rezurude = 9, Zumedi = 10, Tezavari = 11, Revivu = 12, Zaraz = 13, Khadav = 14,
                       Zevaru = 15, Vazorav = 16, Doruvuv = 17);
    NESTED_ENUMERATION(BonusEnum, int32_t, None = 0, CityLevel3 = 1, Spores = 2);
    NESTED_ENUMERATION(CategoryEnum, int32_t, Hidden = 0, Human = 1, Special = 2);

    int32_t idx = 0;
    int32_t color = 0; // 0xRRGGBB
    int32_t style = 0; // tells whose look units and land have
    int32_t climate = 0;
    std::string language; // the syllables of its names, with commas between them
    BonusEnum bonus = BonusEnum::None;
    const UnitData* startingUnit = nullptr;
    CategoryEnum category = CategoryEnum::Hidden;
    std::vector<SkinType> skins;
    SmallMap<TerrainData::Type, float> terrainModifier;
    SmallMap<ResourceData::Type, float> resourceModifier;
    std::vector<const TechData*> startingTech;
    std::vector<const ResourceData*> startingResource; // the first lies around its capital
    std::vector<TribeAbility::Type> tribeAbilities;
    SmallMap<TechData::Type, const TechData*> techOverrides; // what this tribe has in place of the key
    SmallMap<UnitData::Type, const UnitData*> unitOverrides;
    SmallMap<ImprovementData::Type, const ImprovementData*> improvementOverrides;

    Type type() const { return static_cast<Type>(idx); }
    std::string displayName() const;
    std::string description() const;
    std::string description2() const;

    FIELDS_OF(TribeData, idx, color, style, climate, language, bonus, startingUnit, category, skins, terrainModifier,
              resourceModifier, startingTech, startingResource, tribeAbilities | ByName(), techOverrides, unitOverrides,
              improvementOverrides)
};
