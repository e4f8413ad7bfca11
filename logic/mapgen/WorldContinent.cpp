/*
 * Turns a terrain or resource type into the field that holds its chance, and binds a continent to
 * a player's tribe. Two tables of member pointers, indexed by type number, serve all four
 * accessors. SetPlayer chooses climate and skin, sets the chances that depend on the version, and
 * only then applies the tribe's modifiers. These mostly multiply what is there, so a second call
 * on the same continent would scale it twice.
 */
#include "logic/mapgen/WorldContinent.h"

#include "logic/data/GameLogicData.h"
#include "logic/mapgen/MapGenerator.h"
#include "logic/model/GameState.h"
#include "logic/model/support/ArrayExtensions.h"

/// The member that holds the modifier of a type, by its number; null for a type that has none.
constexpr float WorldContinent::*TERRAINS[] = {
    nullptr,
    &WorldContinent::water,
    &WorldContinent::ocean,
    &WorldContinent::field,
    &WorldContinent::mountain,
    &WorldContinent::forest,
    &WorldContinent::ice,
};
// The type number is the index, so a type without a chance needs its nullptr to keep the later
// entries in place.
constexpr float WorldContinent::*RESOURCES[] = {
    nullptr,
    &WorldContinent::game,
    &WorldContinent::crop,
    &WorldContinent::fish,
    &WorldContinent::whale,
    &WorldContinent::metal,
    &WorldContinent::fruit,
    &WorldContinent::spores,
    nullptr, // starfish
    &WorldContinent::aquacrop,
};

static float WorldContinent::*MemberOf(TerrainData::Type type)
{
    // As an unsigned number a negative type becomes huge, so one comparison rejects both ends.
    const auto place = static_cast<uint32_t>(type);
    return place < std::size(TERRAINS) ? TERRAINS[place] : nullptr;
}

static float WorldContinent::*MemberOf(ResourceData::Type type)
{
    const auto place = static_cast<uint32_t>(type);
    return place < std::size(RESOURCES) ? RESOURCES[place] : nullptr;
}

float WorldContinent::GetModifier(TerrainData::Type type) const { return MemberOf(type) ? this->*MemberOf(type) : 0; }

float WorldContinent::GetModifier(ResourceData::Type type) const { return MemberOf(type) ? this->*MemberOf(type) : 0; }

void WorldContinent::SetModifier(TerrainData::Type type, float value)
{
    if (MemberOf(type)) this->*MemberOf(type) = value;
}

void WorldContinent::SetModifier(ResourceData::Type type, float value)
{
    if (MemberOf(type)) this->*MemberOf(type) = value;
}

void WorldContinent::SetPlayer(const PlayerState& player, int32_t version, bool requiresFallbackClimate)
{
    const TribeData* tribe = GameState::FindGameLogicData(version).TryGetData(player.tribe);
    // Without a tribe the continent stays as it was, and the start tile is not added either.
    if (!tribe) return;
    hasAlienClimate = ArrayExtensions::Contains(tribe->tribeAbilities, TribeAbility::Type::AlienClimate);
    const bool usesFallback = hasAlienClimate && requiresFallbackClimate;
    climate = usesFallback ? MapGenerator::DEFAULT_CLIMATE : tribe->climate;
    skinType = usesFallback ? SkinType::Default : player.skinType;

    // Whales lived only before the ships were reworked, and one version had no crops in the water.
    if (version < VersionManager::NAVAL_1) whale = 0.8f;
    if (version != VersionManager::NAVAL_5) aquacrop = 0.3f;
    SetTerrainModifiers(tribe->terrainModifier);
    // Must follow the lines that set whale and aquacrop: 0.3 with a modifier of 2 gives 0.6, but
    // from 0 the modifier itself would be stored.
    SetResourceModifiers(tribe->resourceModifier);
    tiles.push_back(player.startTile);
}

void WorldContinent::SetTerrainModifiers(const SmallMap<TerrainData::Type, float>& modifiers)
{
    for (const auto& [type, value] : modifiers)
        if (type == TerrainData::Type::Water) {
            // The share starts at 0, so a product would stay 0. A modifier of 2 gives 0.4; 1 or
            // less changes nothing.
            if (value > 1) water = value * 0.2f;
        } else if (type != TerrainData::Type::Ocean || value > 1)
            SetModifier(type, GetModifier(type) * value);
}

void WorldContinent::SetResourceModifiers(const SmallMap<ResourceData::Type, float>& modifiers)
{
    for (const auto& [type, value] : modifiers) {
        const float chance = GetModifier(type);
        // A chance of 0 cannot be scaled, so the modifier becomes the chance. Otherwise crop at
        // 0.5 with a modifier of 1.5 gives 0.75.
        SetModifier(type, chance > 0 ? chance * value : value);
    }
}
