/*
 * Fills in the looks that an object on the map may take and sums them up in hashes. Each setup
 * writes its looks first and the hashes last, because the hashes are worked out from the fields.
 * The setup for a tile leaves the looks and hash of a unit alone, and the one for a unit those of
 * a tile; the static one sets both.
 */
#include "client/mapview/skins/SkinVisualsTransientData.h"

#include "client/assets/SeasonManager.h"
#include "client/mapview/tiles/Tile.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"

static constexpr int32_t WHITE_INT = 0xFFFFFF;

uint32_t SkinVisualsTransientData::CalcHashForTribeAndSkin(const TribeAndSkin& t, uint32_t factor)
{
    // Unsigned, so a sum that grows too large wraps round instead of being undefined. A tribe
    // numbered 2 with skin 1 and colour 0 gives 40 + 500 = 540, times the factor. The factor lets
    // the same look weigh differently for the owner and for the land.
    return (uint32_t(t.tribe) * 20 + uint32_t(t.color) * 100000 + uint32_t(t.skin) * 500) * factor;
}

void SkinVisualsTransientData::UpdateTileHashes()
{
    const uint32_t hash = CalcHashForTribeAndSkin(tileOwnerSettings, 1) + CalcHashForTribeAndSkin(tileClimateSettings, 100000);
    tileHash = int32_t(hash);
    // The founder counts here alone, so a different founder does not make the ground be skinned
    // again.
    improvementHash = int32_t(hash + CalcHashForTribeAndSkin(foundingTribeSettings, 1000000));
}

void SkinVisualsTransientData::UpdateUnitHash()
{
    unitHash = int32_t(CalcHashForTribeAndSkin(unitSettings, 1) + CalcHashForTribeAndSkin(unitClimateSettings, 100000) +
                       CalcHashForTribeAndSkin(birthClimateSettings, 1000000) + uint32_t(headVariant));
}

const SkinVisualsTransientData& SkinVisualsTransientData::DEFAULT()
{
    static const SkinVisualsTransientData data = [] {
        SkinVisualsTransientData d;
        d.SetupStatic(TribeData::Type::Zaraz, SkinType::Default, 0xCC0000, TribeData::Type::None, SkinType::Default);
        return d;
    }();
    return data;
}

void SkinVisualsTransientData::SetupStatic(TribeData::Type tribe, SkinType skin, int32_t color, TribeData::Type birthClimate,
                                           SkinType birthSkin)
{
    unitSettings = tileOwnerSettings = tileClimateSettings = unitClimateSettings = {tribe, skin, color};
    // Without a birth climate the look of the unit is used, and birthSkin has no effect.
    birthClimateSettings = birthClimate == TribeData::Type::None ? unitSettings : TribeAndSkin{birthClimate, birthSkin, color};
    foundingTribeSettings = birthClimateSettings;
    UpdateTileHashes();
    UpdateUnitHash();
}

void SkinVisualsTransientData::SetupForTile(const GameState& state, const GameLogicData& data, const Tile& tile)
{
    const auto look = [](const PlayerState& player) {
        return TribeAndSkin{PlayerExtensions::GetVisualTribeType(player), player.GetVisualSkin(), player.color};
    };
    // On land without an owner the field stays as it was; in a fresh object that is no tribe and
    // colour 0.
    if (const PlayerState* const owner = tile.Owner()) tileOwnerSettings = look(*owner);
    tileClimateSettings = {data.GetTribeTypeFromStyle(tile.Climate()), tile.GetVisualSkinTypeForTile(), WHITE_INT};
    // This remains when there is no building, when it has no founder, or when the founder is not
    // found in the match.
    foundingTribeSettings = tileClimateSettings;
    const TileData* const there = tile.Data();
    if (there && there->improvement && there->improvement->founder != PlayerState::NO_PLAYER_ID)
        if (const PlayerState* const founder = state.TryGetPlayer(there->improvement->founder))
            foundingTribeSettings = look(*founder);
    UpdateTileHashes();
}

void SkinVisualsTransientData::SetupForUnit(const GameState&, const GameLogicData& data, const UnitState& unit,
                                            const PlayerState& owner)
{
    const SkinType skin = owner.GetVisualSkin();
    unitSettings = {PlayerExtensions::GetVisualTribeType(owner), skin, owner.color};
    unitClimateSettings = {owner.tribe, skin, owner.color};
    birthClimateSettings = {data.GetTribeTypeFromStyle(unit.style), unit.skinType, owner.color};
    // Default means no variant: heads then take the skin of their own settings like other parts.
    headVariant = SeasonManager::TryGetHeadVariant(owner).value_or(SkinType::Default);
    UpdateUnitHash();
}
