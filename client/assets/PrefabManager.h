#pragma once

#include "logic/data/ImprovementData.h"
#include "logic/data/SkinData.h"
#include "logic/data/TribeData.h"
#include "logic/data/UnitData.h"
#include "stage/core/Template.h"

ENUMERATION(OverrideCondition, int32_t, None = 0, Christmas = 1);
ENUMERATION(GFXType, int32_t, None = 0, Puff = 1, DarkSmoke = 2, Explosion = 3, Star = 4);

/// Which template shows what; assets/data/Prefabs.stage has the game's own.
struct Prefabs {
    template<class T> struct Of {
        T type = {};
        const Template* prefab = nullptr;
        FIELDS_OF(Of, type, prefab)
    };
    struct OfUnit {
        UnitData::Type type = UnitData::Type::None;
        TribeData::Type tribe = TribeData::Type::None;
        SkinType skin = SkinType::Default;
        const Template* prefab = nullptr;
        FIELDS_OF(OfUnit, type, tribe, skin, prefab)
    };

    std::vector<OfUnit> units;                      // without tribe and skin: for all that have none of their own
    std::vector<Of<UnitData::Type>> christmasUnits; // around Christmas for everybody
    std::vector<OfUnit> unitPictures;               // in the interface, in place of the unit on the map
    std::vector<Of<UnitData::WeaponEnum>> weapons;
    std::vector<Of<ImprovementData::Type>> improvements;
    std::vector<Of<ResourceData::Type>> resources;
    std::vector<Of<GFXType>> gfx;
    FIELDS_OF(Prefabs, units, christmasUnits, unitPictures, weapons, improvements, resources, gfx)
};

/// Gives the template for whatever stands on the map:
///
///     Unit& view = *PrefabManager::GetPrefab(unit.type, tribe, skin)->Make(holder).Get<Unit>();
namespace PrefabManager {

/// Replaces the templates that hold. Nobody has to call it: the game's own are read when somebody first asks. Throws when something
/// is named twice.
void SetupData(const Prefabs& prefabs);

/// For that skin of the tribe, else for the skin, for the tribe, or for all. What has no template gets the one of the type None,
/// and a warning.
const Template* GetPrefab(UnitData::Type unit, TribeData::Type tribe, SkinType skin);
/// Null when there is none for the condition.
const Template* GetPrefab(UnitData::Type unit, OverrideCondition condition);
/// For exactly that tribe and skin.
bool HasUIUnitOverride(UnitData::Type unit, TribeData::Type tribe, SkinType skin);
const Template* GetUnitOrUiOverride(UnitData::Type unit, TribeData::Type tribe, SkinType skin);

// Null, and a warning, when there is none.
const Template* GetPrefab(UnitData::WeaponEnum weapon);
const Template* GetPrefab(ImprovementData::Type improvement);
const Template* GetPrefab(ResourceData::Type resource);
const Template* GetPrefab(GFXType gfx);
bool HavePrefab(UnitData::WeaponEnum weapon);
bool HavePrefab(ImprovementData::Type improvement);
bool HavePrefab(ResourceData::Type resource);
bool HavePrefab(GFXType gfx);

} // namespace PrefabManager
