/*
 * Translates the game's enumerations and players into the names under which their pictures are
 * stored. Terrain, resources, improvements and special faces go through constant tables that
 * answer with a shared name for what they do not list. Units, weapons, heads and avatar parts get
 * an address put together from an atlas and a name. GetHeadSprite and GetAvatarPartSprite pass
 * such addresses on to SpriteAtlasManager, which loads the atlas and calls back. For a player's
 * head the season is asked first, then the player's own skin and tribe.
 */
#include "client/assets/SpriteData.h"

#include "base/EnumCache.h"
#include "client/assets/SeasonManager.h"
#include "logic/model/players/PlayerState.h"
#include "logic/queries/PlayerExtensions.h"

#include <array>

namespace {

/// The names of an enumeration's values; all that are not listed share one.
template<class T, size_t COUNT> struct Names {
    struct Entry {
        T type;
        const char* name;
    };
    // Kept beside the array as well, for values that lie beyond its end.
    const char* other;
    std::array<const char*, COUNT> names;

    constexpr Names(const char* other, std::initializer_list<Entry> entries) : other(other)
    {
        // The fill comes first, so that values without an entry hold the shared name and not null.
        // COUNT has to be larger than the highest value listed: at() refuses a higher one, and
        // since the tables are constexpr, that stops the build.
        names.fill(other);
        for (const Entry& entry : entries) names.at(size_t(entry.type)) = entry.name;
    }
    // The cast turns a negative value into a huge one, so a single comparison catches both ends. A
    // value added to the enumeration later gets the shared name until it has an entry here.
    constexpr const char* operator[](T type) const { return size_t(type) < COUNT ? names[size_t(type)] : other; }
};

using enum TerrainData::Type;
// Land without an entry looks like land that is hidden, so a missing entry shows up on the map as
// unexplored ground.
constexpr Names<TerrainData::Type, 9> TERRAIN{SpriteData::TILE_UNKNOWN,
                                              {{Water, SpriteData::TILE_WATER},
                                               {Ocean, SpriteData::TILE_OCEAN},
                                               {Field, SpriteData::TILE_FIELD},
                                               {Mountain, SpriteData::TILE_MOUNTAIN},
                                               {Forest, SpriteData::TILE_FOREST},
                                               {Ice, SpriteData::TILE_ICE},
                                               {Wetland, SpriteData::TILE_WETLAND}}};

using Resource = ResourceData::Type;
// The entries may stand in any order, since each is stored at the place of its own value.
constexpr Names<Resource, 10> RESOURCES{SpriteData::IMPROVEMENT_PLACEHOLDER,
                                        {{Resource::Game, SpriteData::RESOURCE_GAME},
                                         {Resource::Crop, SpriteData::RESOURCE_CROP},
                                         {Resource::Fish, SpriteData::RESOURCE_FISH},
                                         {Resource::Whale, SpriteData::RESOURCE_WHALE},
                                         {Resource::Metal, SpriteData::RESOURCE_METAL},
                                         {Resource::Fruit, SpriteData::RESOURCE_FRUIT},
                                         {Resource::Spores, SpriteData::RESOURCE_SPORES},
                                         {Resource::Starfish, SpriteData::RESOURCE_STARFISH},
                                         {Resource::AquaCrop, SpriteData::RESOURCE_AQUACROP}}};

using Improvement = ImprovementData::Type;
// Several improvements borrow a picture. Those that work on a resource show that resource, as
// Hunting shows "animal" and Fertilize the crop; Canal and LandFill show a terrain, "wetland" and
// "ground". A change to one of those constants therefore changes the improvement too. Names with a
// number at the end, such as "fungi_2", are fixed at that picture whatever level the improvement
// has.
constexpr Names<Improvement, 56> IMPROVEMENTS{SpriteData::IMPROVEMENT_PLACEHOLDER,
                                              {{Improvement::Ruin, SpriteData::IMPROVEMENT_RUIN},
                                               {Improvement::Road, SpriteData::IMPROVEMENT_ROAD},
                                               {Improvement::CustomsHouse, SpriteData::IMPROVEMENT_CUSTOMS_HOUSE},
                                               {Improvement::Farm, SpriteData::IMPROVEMENT_FARM},
                                               {Improvement::Windmill, SpriteData::IMPROVEMENT_WINDMILL},
                                               {Improvement::Fishing, SpriteData::RESOURCE_FISH},
                                               {Improvement::Port, SpriteData::IMPROVEMENT_PORT},
                                               {Improvement::Hunting, SpriteData::RESOURCE_GAME},
                                               {Improvement::ClearForest, SpriteData::IMPROVEMENT_CLEAR_FOREST},
                                               {Improvement::BurnForest, SpriteData::IMPROVEMENT_BURN_FOREST},
                                               {Improvement::LumberHut, SpriteData::IMPROVEMENT_LUMBER_HUT},
                                               {Improvement::Sawmill, SpriteData::IMPROVEMENT_SAWMILL},
                                               {Improvement::GrowForest, SpriteData::IMPROVEMENT_GROW_FOREST},
                                               {Improvement::HarvestFruit, SpriteData::RESOURCE_FRUIT},
                                               {Improvement::WhaleHunting, SpriteData::RESOURCE_WHALE},
                                               {Improvement::Temple, SpriteData::IMPROVEMENT_TEMPLE},
                                               {Improvement::ForestTemple, SpriteData::IMPROVEMENT_FOREST_TEMPLE},
                                               {Improvement::WaterTemple, SpriteData::IMPROVEMENT_WATER_TEMPLE},
                                               {Improvement::MountainTemple, SpriteData::IMPROVEMENT_MOUNTAIN_TEMPLE},
                                               {Improvement::Mine, SpriteData::IMPROVEMENT_MINE},
                                               {Improvement::Forge, SpriteData::IMPROVEMENT_FORGE},
                                               {Improvement::Monument1, "Monument1"},
                                               {Improvement::Monument2, "Monument2"},
                                               {Improvement::Monument3, "Monument3"},
                                               {Improvement::Monument4, "Monument4"},
                                               {Improvement::Monument5, "Monument5"},
                                               {Improvement::Monument6, "Monument6"},
                                               {Improvement::Monument7, "Monument7"},
                                               {Improvement::EnchantAnimal, SpriteData::RESOURCE_GAME},
                                               {Improvement::EnchantWhale, SpriteData::RESOURCE_WHALE},
                                               {Improvement::Sanctuary, SpriteData::IMPROVEMENT_SANCTUARY},
                                               {Improvement::Outpost, SpriteData::IMPROVEMENT_ICE_PORT},
                                               {Improvement::IceBank, SpriteData::IMPROVEMENT_ICE_BANK},
                                               {Improvement::IceTemple, SpriteData::IMPROVEMENT_ICE_TEMPLE},
                                               {Improvement::Fungi, "fungi_2"},
                                               {Improvement::Algae, "algae"},
                                               {Improvement::Mycelium, "Mycelium_3"},
                                               {Improvement::Clathrus, "clathrus_2"},
                                               {Improvement::HarvestSpores, SpriteData::RESOURCE_SPORES},
                                               {Improvement::StarFishing, SpriteData::RESOURCE_STARFISH},
                                               {Improvement::Bridge, "bridge"},
                                               {Improvement::Aquafarm, SpriteData::IMPROVEMENT_AQUA_FARM},
                                               {Improvement::Market, SpriteData::IMPROVEMENT_MARKET},
                                               {Improvement::Atoll, SpriteData::IMPROVEMENT_ATOLL},
                                               {Improvement::Canal, SpriteData::TILE_WETLAND},
                                               {Improvement::Fertilize, SpriteData::RESOURCE_CROP},
                                               {Improvement::LandFill, SpriteData::TILE_FIELD},
                                               {Improvement::Jetty, "BubbleJet"}}}; // which nobody has drawn

// Neither none nor tribe has an entry, so both give "head", the base name to which a lookup can
// add tribe and skin.
constexpr Names<SpriteData::SpecialFaceIcon, 5> FACES{SpriteData::UNIT_HEADS,
                                                      {{SpriteData::SpecialFaceIcon::dead, SpriteData::HEAD_DEAD},
                                                       {SpriteData::SpecialFaceIcon::neutral, SpriteData::HEAD_NEUTRAL},
                                                       {SpriteData::SpecialFaceIcon::robot, SpriteData::HEAD_ROBOT}}};

} // namespace

const char* SpriteData::SpecialFaceToString(SpecialFaceIcon face) { return FACES[face]; }
const char* SpriteData::TerrainToString(TerrainData::Type terrain) { return TERRAIN[terrain]; }
const char* SpriteData::ResourceToString(ResourceData::Type resource) { return RESOURCES[resource]; }
const char* SpriteData::ImprovementToString(ImprovementData::Type improvement) { return IMPROVEMENTS[improvement]; }

// Only joins atlas and name. Whether there is such a sprite shows when the address is loaded.
SpriteAddress SpriteData::GetUISpriteAddress(std::string name) { return {ResourceSpriteAtlas::UI, std::move(name)}; }

SpriteAddress SpriteData::GetUnitIconAddress(UnitData::Type unit)
{
    // Found once and kept by reference for the whole run. This needs the interface atlas to have a
    // row in the catalogue, as the index is used without a check.
    static const std::vector<std::string_view>& row =
        AtlasData::raw[SpriteAtlasManager::GetSpriteAtlasIndex(ResourceSpriteAtlas::UI)];
    const std::string* const name = EnumCache<UnitData::Type>::TryGetName(unit);
    std::string icon = name ? *name + "_icon" : "";
    // Asks the catalogue and not the atlas, so the answer is right before the atlas is loaded. A
    // new unit gets its own icon as soon as its name with "_icon" stands in that row, without a
    // change here.
    if (std::find(row.begin(), row.end(), icon) == row.end()) icon = "unknown_icon"; // a bunny's, or that of a new kind
    return GetUISpriteAddress(std::move(icon));
}

SpriteAddress SpriteData::GetWeaponGFXAddress(const std::string& sprite, SkinType skin)
{
    // The skin is added for SkinType::Default too, where SpriteAtlasManager::FindStyled leaves it
    // out. There is one candidate only, with no plainer name to fall back on.
    return {ResourceSpriteAtlas::UNITS, sprite + '_' + EnumExtensions::GetName(skin)};
}

SpriteAddress SpriteData::GetHeadSpriteAddress(std::string_view whose)
{
    // The other overloads end here with the name of their value, so SkinType::Skeleton asks for
    // "head_Skeleton". Renaming a value in one of those enumerations changes the sprite that is
    // asked for.
    return {ResourceSpriteAtlas::HEADS, "head_" + std::string(whose)};
}
SpriteAddress SpriteData::GetHeadSpriteAddress(TribeData::Type tribe)
{
    return GetHeadSpriteAddress(EnumExtensions::GetName(tribe));
}
SpriteAddress SpriteData::GetHeadSpriteAddress(SkinType skin) { return GetHeadSpriteAddress(EnumExtensions::GetName(skin)); }
// Built from the value's own text and not from FACES, so none and tribe do not become the plain
// "head" here.
SpriteAddress SpriteData::GetHeadSpriteAddress(SpecialFaceIcon face) { return GetHeadSpriteAddress(EnumText(face)); }

std::vector<SpriteAddress> SpriteData::GetHeadSpriteAddresses(const PlayerState& player)
{
    // The seasonal skin takes the place of the worn one and is not put in front of it. If its head
    // is missing, the next choice is the tribe's head, not that of the worn skin.
    const SkinType skin = SeasonManager::TryGetHeadVariant(player).value_or(player.GetVisualSkin());
    // The order is the preference: LoadSprite takes the first address that has a sprite.
    return {GetHeadSpriteAddress(skin), GetHeadSpriteAddress(PlayerExtensions::GetVisualTribeType(player))};
}

void SpriteData::GetHeadSprite(Owner& owner, const PlayerState& player, SpriteAtlasManager::SingleSpriteCallback completion)
{
    // The addresses are settled at the call, so a season that begins during the loading is not
    // noticed. When neither head exists the completion is not called, and whatever the caller
    // showed before remains.
    SpriteAtlasManager::LoadSprite(owner, GetHeadSpriteAddresses(player), std::move(completion));
}

SpriteAddress SpriteData::GetAvatarPartSpriteAddress(std::string name) { return {ResourceSpriteAtlas::AVATAR, std::move(name)}; }

void SpriteData::GetAvatarPartSprite(Owner& owner, std::string name, SpriteAtlasManager::SpriteCallback completion)
{
    // The type of the completion picks the overload. This one also calls back with a null sprite
    // when the part does not exist, so the receiver has to check it, unlike that of GetHeadSprite.
    SpriteAtlasManager::LoadSprite(owner, GetAvatarPartSpriteAddress(std::move(name)), std::move(completion));
}
