/*
 * Resolves a base name, a tribe and a skin to the picture that exists for them, and uses this to
 * list the gaps. FindPicture goes from the most particular name to the plainest; MissingPictures
 * asks it for each base in the table, combined with each tribe and each skin, and notes where
 * nothing is found or what is found is not drawn. StyledName uses the same search, so sheets and
 * the list of gaps agree on which picture a look gets.
 */
#include "tools/artist/pictures/Lookups.h"

namespace {

/// Land, resources, improvements, houses and the parts of units.
const char* const ASKED[] = {"ground",
                             "mountain",
                             "Forest",
                             "water",
                             "ocean",
                             "ice",
                             "wetland",
                             "hidden",
                             "ResourceGFX_fruit",
                             "animal",
                             "ResourceGFX_crop",
                             "ResourceGFX_fish",
                             "ResourceGFX_whale",
                             "ResourceGFX_metal",
                             "ResourceGFX_spores",
                             "ResourceGFX_starfish",
                             "ResourceGFX_aquacrop",
                             "Burn Forest",
                             "Aqua Farm",
                             "Clear forest",
                             "Customs House_1",
                             "Farm",
                             "Forge_1",
                             "Grow Forest",
                             "Lumber Hut",
                             "Mine",
                             "atoll",
                             "MarketIcon",
                             "Port",
                             "sanctuary_1",
                             "Sawmill_1",
                             "Windmill_1",
                             "iceport",
                             "ice_bank_1",
                             "Temple_1",
                             "Water Temple_1",
                             "Mountain Temple_1",
                             "Forest Temple_1",
                             "Ice Temple_1",
                             "Road",
                             "ruin",
                             "placeholder",
                             "fungi_2",
                             "algae",
                             "Mycelium_3",
                             "clathrus_2",
                             "bridge",
                             "bridge-flipped",
                             "Monument1",
                             "Monument2",
                             "Monument3",
                             "Monument4",
                             "Monument5",
                             "Monument6",
                             "Monument7",
                             "House_1",
                             "House_2",
                             "House_3",
                             "House_4",
                             "House_5",
                             "House_7",
                             "House_Workshop",
                             "House_Park",
                             "embassy",
                             "embassy-tint",
                             "CityWallGFX",
                             "Tribe",
                             "head",
                             "zuvovere",
                             "roof",
                             "body_default",
                             "bodytint_default",
                             "body_rider",
                             "body_knight",
                             "body_knighthorse",
                             "body_giant",
                             "body_priest",
                             "body_legs_priest",
                             "body_cloak",
                             "body_dagger",
                             "weapon_club",
                             "weapon_sword",
                             "weapon_bow",
                             "weapon_priest",
                             "weapon_dagger",
                             "unit_shield_defender",
                             "unit_catapult_default",
                             "unit_transportship",
                             "unit_scoutship",
                             "unit_bombership",
                             "unit_rammer",
                             "unit_juggernaut",
                             "unit_cloak_boat",
                             "tentacleCenter",
                             "tentacleN"};

} // namespace

// For "House_1", "zizerazo" and "arty" this tries House_1_zizerazo_arty, House_1_arty,
// House_1_zizerazo and House_1, in this order. A picture for the skin alone thus goes before one
// for the tribe alone. With an empty skin the first two names merely end in an underscore, and the
// search normally gets down to the tribe's picture or the plain one.
std::string FindPicture(const Atelier& atelier, const std::string& base, const std::string& tribe, const std::string& skin)
{
    for (const std::string& name : {base + "_" + tribe + "_" + skin, base + "_" + skin, base + "_" + tribe, base})
        if (atelier.Has(name)) return name;
    // An empty name is the sign for "none"; callers have to test for it, as nothing is thrown.
    return {};
}

// The result is ordered by base, then tribe, then skin, and a gap is listed once for each
// combination it affects. One drawn picture with the plain base name is enough to satisfy all
// combinations that have nothing more particular.
std::vector<std::string> MissingPictures(const Atelier& atelier)
{
    // The empty skin stands for the tribe in its ordinary look; without it only skins would be
    // checked.
    std::vector<std::string> skins{""}, missing;
    for (const Look& look : atelier.GetLooks().All())
        if (look.IsSkin()) skins.push_back(look.name);
    // Skins are paired with each tribe here, not only with the one their row starts from.
    for (const char* base : ASKED)
        for (const std::string& tribe : TribeNames())
            for (const std::string& skin : skins) {
                const std::string name = FindPicture(atelier, base, tribe, skin);
                // The test for an empty name comes first, so that IsDrawn is only asked about a
                // picture that was found. A particular picture that is not drawn counts as missing
                // even if a plainer one is drawn, because the search has already stopped at it.
                if (name.empty() || !atelier.IsDrawn(name)) missing.push_back(std::string(base) + " for " + tribe + " " + skin);
            }
    return missing;
}
