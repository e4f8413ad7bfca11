/*
 * Offers two ways to a picture. A base name is incomplete: DoSpriteLookup adds tribe, skin and
 * level and searches the loaded atlases. An address is complete, and loading it brings its atlas
 * along. The constants feed the tables behind the ToString functions, so a name changed here
 * changes the answer for each value that uses it.
 */
#pragma once

#include "client/assets/SpriteAtlasManager.h"
#include "logic/data/ImprovementData.h"
#include "logic/data/ResourceData.h"
#include "logic/data/UnitData.h"

struct PlayerState;

/// What the pictures of things are called: base names for SpriteAtlasManager::DoSpriteLookup, and addresses of single pictures.
namespace SpriteData {

// Names are compared letter by letter, so capitals and spaces count: "Forest" and "forest" are two
// different sprites.
inline constexpr const char* TILE_FIELD = "ground";
inline constexpr const char* TILE_MOUNTAIN = "mountain";
inline constexpr const char* TILE_FOREST = "Forest";
inline constexpr const char* TILE_WATER = "water";
inline constexpr const char* TILE_OCEAN = "ocean";
inline constexpr const char* TILE_ICE = "ice";
inline constexpr const char* TILE_WETLAND = "wetland";
// Also the answer for terrain that has no entry in the table.
inline constexpr const char* TILE_UNKNOWN = "hidden";

inline constexpr const char* RESOURCE_FRUIT = "ResourceGFX_fruit";
// Shared by the resource and by the improvements Hunting and EnchantAnimal.
inline constexpr const char* RESOURCE_GAME = "animal";
inline constexpr const char* RESOURCE_CROP = "ResourceGFX_crop";
inline constexpr const char* RESOURCE_FISH = "ResourceGFX_fish";
inline constexpr const char* RESOURCE_WHALE = "ResourceGFX_whale";
inline constexpr const char* RESOURCE_METAL = "ResourceGFX_metal";
inline constexpr const char* RESOURCE_SPORES = "ResourceGFX_spores";
inline constexpr const char* RESOURCE_STARFISH = "ResourceGFX_starfish";
inline constexpr const char* RESOURCE_AQUACROP = "ResourceGFX_aquacrop";

inline constexpr const char* IMPROVEMENT_BURN_FOREST = "Burn Forest";
inline constexpr const char* IMPROVEMENT_AQUA_FARM = "Aqua Farm";
inline constexpr const char* IMPROVEMENT_CLEAR_FOREST = "Clear forest";
// The "_1" is part of the base name here and in those below that have it. A level passed along is
// added behind it: "Customs House_1" with level 3 is searched as "Customs House_1_3", not as
// "Customs House_3".
inline constexpr const char* IMPROVEMENT_CUSTOMS_HOUSE = "Customs House_1";
inline constexpr const char* IMPROVEMENT_FARM = "Farm";
inline constexpr const char* IMPROVEMENT_FORGE = "Forge_1";
inline constexpr const char* IMPROVEMENT_GROW_FOREST = "Grow Forest";
inline constexpr const char* IMPROVEMENT_LUMBER_HUT = "Lumber Hut";
inline constexpr const char* IMPROVEMENT_MINE = "Mine";
inline constexpr const char* IMPROVEMENT_ATOLL = "atoll";
inline constexpr const char* IMPROVEMENT_MARKET = "MarketIcon";
inline constexpr const char* IMPROVEMENT_PORT = "Port";
inline constexpr const char* IMPROVEMENT_SANCTUARY = "sanctuary_1";
inline constexpr const char* IMPROVEMENT_SAWMILL = "Sawmill_1";
inline constexpr const char* IMPROVEMENT_WINDMILL = "Windmill_1";
inline constexpr const char* IMPROVEMENT_ICE_PORT = "iceport";
inline constexpr const char* IMPROVEMENT_ICE_BANK = "ice_bank_1";
inline constexpr const char* IMPROVEMENT_TEMPLE = "Temple_1";
inline constexpr const char* IMPROVEMENT_WATER_TEMPLE = "Water Temple_1";
inline constexpr const char* IMPROVEMENT_MOUNTAIN_TEMPLE = "Mountain Temple_1";
inline constexpr const char* IMPROVEMENT_FOREST_TEMPLE = "Forest Temple_1";
inline constexpr const char* IMPROVEMENT_ICE_TEMPLE = "Ice Temple_1";
inline constexpr const char* IMPROVEMENT_ROAD = "Road";
inline constexpr const char* IMPROVEMENT_RUIN = "ruin";
// Stands in for resources and improvements alike when they have no entry.
inline constexpr const char* IMPROVEMENT_PLACEHOLDER = "placeholder";

// Without an ending, for a lookup that adds the people. The three below are finished names.
inline constexpr const char* UNIT_HEADS = "head";
inline constexpr const char* HEAD_DEAD = "head_dead";
inline constexpr const char* HEAD_ROBOT = "head_robot";
inline constexpr const char* HEAD_NEUTRAL = "head_neutral";

/// A face in place of that of a people.
ENUMERATION(SpecialFaceIcon, int32_t, none = 0, dead = 1, neutral = 2, robot = 3, tribe = 4);

// Base names. What has no picture of its own is hidden land, or a placeholder.
const char* SpecialFaceToString(SpecialFaceIcon face);
// These three never return null: a value outside the table gets the shared name too. The text is
// constant, so the pointer stays good for the whole run.
const char* TerrainToString(TerrainData::Type terrain);
const char* ResourceToString(ResourceData::Type resource);
const char* ImprovementToString(ImprovementData::Type improvement);

// Pictures of the interface.
SpriteAddress GetUISpriteAddress(std::string name);
// The same address as GetUISpriteAddress; icons lie in the interface atlas.
inline SpriteAddress GetIconSpriteAddress(std::string name) { return GetUISpriteAddress(std::move(name)); }
/// "unknown_icon" for units without a sign of their own.
SpriteAddress GetUnitIconAddress(UnitData::Type unit);

// The skin becomes part of the name in each case, the default one included.
SpriteAddress GetWeaponGFXAddress(const std::string& sprite, SkinType skin);

// Expects the part after "head_", so "dead" and not HEAD_DEAD, which already has it.
SpriteAddress GetHeadSpriteAddress(std::string_view whose);
SpriteAddress GetHeadSpriteAddress(TribeData::Type tribe);
SpriteAddress GetHeadSpriteAddress(SkinType skin);
SpriteAddress GetHeadSpriteAddress(SpecialFaceIcon face);
/// The head in the player's skin, then the tribe's: the usual skin has none.
std::vector<SpriteAddress> GetHeadSpriteAddresses(const PlayerState& player);
/// The first of them that there is. For as long as the owner is there.
void GetHeadSprite(Owner& owner, const PlayerState& player, SpriteAtlasManager::SingleSpriteCallback completion);

SpriteAddress GetAvatarPartSpriteAddress(std::string name);
// The completion is called for a missing part as well, with null.
void GetAvatarPartSprite(Owner& owner, std::string name, SpriteAtlasManager::SpriteCallback completion);

} // namespace SpriteData
