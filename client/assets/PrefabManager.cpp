#include "client/assets/PrefabManager.h"

#include "base/AssetFolder.h"
#include "base/Log.h"
#include "client/assets/SeasonManager.h"
#include "logic/data/GameLogicData.h"
#include "logic/data/RulesFolder.h"
#include "logic/model/bytes/VersionManager.h"

namespace {

using UnitKey = std::tuple<UnitData::Type, TribeData::Type, SkinType>;
// The entry that units without a template get; if the list has no such entry, they get null.
constexpr UnitKey STAND_IN{UnitData::Type::None, TribeData::Type::None, SkinType::Default};

// Keeps pointers only, so the templates have to outlive the table, while the list that named them
// may go.
template<class K> class Table {
public:
    void Add(const K& key, const Template* prefab, const std::string& name)
    {
        if (!prefab) throw std::invalid_argument("Prefabs: " + name + " has no template");
        // emplace leaves an existing entry alone and returns false, so a second template for the
        // same key is an error instead of being dropped silently.
        if (!templates.emplace(key, prefab).second) throw std::invalid_argument("Prefabs: " + name + " is there twice");
    }
    const Template* Find(const K& key) const
    {
        const auto found = templates.find(key);
        return found == templates.end() ? nullptr : found->second;
    }

private:
    std::map<K, const Template*> templates;
};

// One table for each list in Prefabs. The two with a UnitKey tell tribe and skin apart, the others
// only the type.
struct Tables {
    Table<UnitKey> units, unitPictures;
    Table<UnitData::Type> christmasUnits;
    Table<UnitData::WeaponEnum> weapons;
    Table<ImprovementData::Type> improvements;
    Table<ResourceData::Type> resources;
    Table<GFXType> gfx;

    explicit Tables(const Prefabs& prefabs)
    {
        Fill(units, prefabs.units);
        Fill(unitPictures, prefabs.unitPictures);
        Fill(christmasUnits, prefabs.christmasUnits);
        Fill(weapons, prefabs.weapons);
        Fill(improvements, prefabs.improvements);
        Fill(resources, prefabs.resources);
        Fill(gfx, prefabs.gfx);
    }

private:
    static void Fill(Table<UnitKey>& table, const std::vector<Prefabs::OfUnit>& list)
    {
        for (const Prefabs::OfUnit& p : list)
            table.Add({p.type, p.tribe, p.skin}, p.prefab, Format("{0} of {1} in {2}", p.type, p.tribe, p.skin));
    }
    template<class T> static void Fill(Table<T>& table, const std::vector<Prefabs::Of<T>>& list)
    {
        for (const Prefabs::Of<T>& p : list) table.Add(p.type, p.prefab, EnumText(p.type));
    }
};

std::optional<Tables> tables;

const Tables& Get()
{
    // The rules have to be parsed before the list is read, or its names would not be known.
    if (!tables) {
        // The list names kinds that only the game's own rules know; a test may play by others.
        GameLogicData().Parse(
            RulesFolder(AssetFolder() / "rules").LoadGameLogicData(VersionManager::GAME_LOGIC_DATA_VERSION).value());
        tables.emplace(ReadData<Prefabs>("Prefabs"));
    }
    return *tables;
}

template<class T> const Template* FindOrWarn(const Table<T>& table, T type)
{
    const Template* const found = table.Find(type);
    if (!found) Log::Warning("Couldn't find prefab for type: {0}", type);
    return found;
}

} // namespace

// References into the old tables end here. If the new list throws, no tables are left, and the
// next question reads the game's own.
void PrefabManager::SetupData(const Prefabs& prefabs) { tables.emplace(prefabs); }

const Template* PrefabManager::GetPrefab(UnitData::Type unit, OverrideCondition condition)
{
    return condition == OverrideCondition::Christmas ? Get().christmasUnits.Find(unit) : nullptr;
}

const Template* PrefabManager::GetPrefab(UnitData::Type unit, TribeData::Type tribe, SkinType skin)
{
    // A festive template goes before tribe and skin; a unit without one is looked up as on other
    // days.
    if (SeasonManager::IsChristmas())
        if (const Template* const festive = GetPrefab(unit, OverrideCondition::Christmas)) return festive;
    const Table<UnitKey>& units = Get().units;
    // The skin counts more than the tribe: if a unit has one entry for the skin alone and one for
    // the tribe alone, the one for the skin is taken.
    for (const UnitKey& key : {UnitKey{unit, tribe, skin}, UnitKey{unit, TribeData::Type::None, skin},
                               UnitKey{unit, tribe, SkinType::Default}, UnitKey{unit, TribeData::Type::None, SkinType::Default}})
        if (const Template* const found = units.Find(key)) return found;
    Log::Warning("Couldn't find prefab for type: {0}", unit);
    return units.Find(STAND_IN);
}

bool PrefabManager::HasUIUnitOverride(UnitData::Type unit, TribeData::Type tribe, SkinType skin)
{
    return Get().unitPictures.Find({unit, tribe, skin});
}

const Template* PrefabManager::GetUnitOrUiOverride(UnitData::Type unit, TribeData::Type tribe, SkinType skin)
{
    // Only an exact match counts as a picture, and it wins even at Christmas. Otherwise the unit
    // on the map is shown, with all its fallbacks.
    const Template* const picture = Get().unitPictures.Find({unit, tribe, skin});
    return picture ? picture : GetPrefab(unit, tribe, skin);
}

const Template* PrefabManager::GetPrefab(UnitData::WeaponEnum weapon) { return FindOrWarn(Get().weapons, weapon); }
const Template* PrefabManager::GetPrefab(ImprovementData::Type improvement)
{
    return FindOrWarn(Get().improvements, improvement);
}
const Template* PrefabManager::GetPrefab(ResourceData::Type resource) { return FindOrWarn(Get().resources, resource); }
const Template* PrefabManager::GetPrefab(GFXType gfx) { return FindOrWarn(Get().gfx, gfx); }

// These ask the tables directly and so leave no warning, for kinds that may well have no template.
bool PrefabManager::HavePrefab(UnitData::WeaponEnum weapon) { return Get().weapons.Find(weapon); }
bool PrefabManager::HavePrefab(ImprovementData::Type improvement) { return Get().improvements.Find(improvement); }
bool PrefabManager::HavePrefab(ResourceData::Type resource) { return Get().resources.Find(resource); }
bool PrefabManager::HavePrefab(GFXType gfx) { return Get().gfx.Find(gfx); }
