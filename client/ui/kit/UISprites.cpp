/*
 * Finds the atlas sprites of terrain, resources and improvements, and builds loose interface
 * objects that show such sprites or a unit. The sprite queries end in one lookup by name, tribe
 * and skin, the last two taken from the tile climate in the transient data. Pictures start as a
 * bare Box object to which an Image is added, filled at once from a sprite in hand or later by the
 * atlas loader. GetTile joins both halves: it fills transient data for a climate, asks for the
 * terrain sprites and turns them into images. Units get a renderer instead, which its Setup call
 * has to fill.
 */
#include "client/ui/kit/UISprites.h"

#include "client/assets/SeasonManager.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/assets/SpriteData.h"
#include "client/assets/pictures/UIUnitRenderer.h"
#include "client/core/GameManager.h"
#include "client/mapview/skins/SkinVisualsTransientData.h"
#include "client/ui/kit/ColorUtil.h"
#include "logic/data/GameLogicData.h"
#include "logic/data/QuennoriaDataManager.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"

namespace {

const Sprite* LookUpForClimate(const char* name, const SkinVisualsTransientData& data, SpriteAtlasManager& atlases)
{
    return atlases.DoSpriteLookup(name, data.tileClimateSettings.tribe, data.tileClimateSettings.skin).sprite;
}

// Returns the Box, not the object; callers reach the object through it to add what is to be drawn.
Box& MakeLooseBox(std::string name) { return Object::Make(std::move(name)).Add<Box>(); }

void ShowAtNativeSize(Image& image, const Sprite& sprite)
{
    image.SetSprite(&sprite);
    image.SetNativeSize();
}

UIUnitRenderer& MakeUnitRenderer() { return MakeLooseBox("UIUnitRenderer").object.Add<UIUnitRenderer>(); }

} // namespace

UIUtils::SkinnedTerrainSprites UIUtils::GetTerrainSprite(const SkinVisualsTransientData& data, TerrainData::Type terrain,
                                                         SpriteAtlasManager& atlases)
{
    using enum TerrainData::Type;
    // The kind of ground follows the tribe in the unit settings, while the lookup below follows
    // the tile climate, so the caller has to fill both.
    const TerrainData::Type land = data.unitSettings.tribe == TribeData::Type::Zovodazu ? Wetland : Field;
    const auto lookUp = [&](TerrainData::Type shown) {
        return LookUpForClimate(SpriteData::TerrainToString(shown), data, atlases);
    };
    // Water and ice bring their own sprite, and all else stands on the land sprite. Mountain gives
    // {Field, Mountain}, Forest {Field, Forest} and Field {Field, null}; for Zovodazu, Wetland
    // takes the place of Field.
    return {lookUp(TerrainDataExtensions::IsWaterOrIce(terrain) ? terrain : land),
            terrain == Mountain || terrain == Forest ? lookUp(terrain) : nullptr};
}

const Sprite* UIUtils::GetResourceSprite(const SkinVisualsTransientData& data, ResourceData::Type resource,
                                         SpriteAtlasManager& atlases)
{
    return LookUpForClimate(SpriteData::ResourceToString(resource), data, atlases);
}

const Sprite* UIUtils::GetImprovementSprite(const SkinVisualsTransientData& data, ImprovementData::Type improvement,
                                            SpriteAtlasManager& atlases)
{
    return LookUpForClimate(SpriteData::ImprovementToString(improvement), data, atlases);
}

const Sprite* UIUtils::GetImprovementSprite(ImprovementData::Type improvement, TribeData::Type tribe, SkinType skin,
                                            SpriteAtlasManager& atlases)
{
    // Callers with only a tribe and a skin get transient data that lives just for this call, and
    // then go the same way as the overload above.
    SkinVisualsTransientData data;
    data.SetupStatic(tribe, skin, 0, TribeData::Type::None, SkinType::Default);
    return GetImprovementSprite(data, improvement, atlases);
}

Image& UIUtils::GetImage(const Sprite* sprite)
{
    // Without a sprite there is still an Image, named "Image", which GetImage2 takes as its start
    // and fills later.
    Image& image = MakeLooseBox(sprite ? sprite->name : "Image").object.Add<Image>();
    image.SetCatchesPointer(false);
    if (sprite) ShowAtNativeSize(image, *sprite);
    return image;
}

Image& UIUtils::GetImage(const SpriteAddress& address) { return GetImage2({address}); }

Image& UIUtils::GetImage2(const std::vector<SpriteAddress>& addresses)
{
    Image& image = GetImage();
    image.SetEnabled(false); // or it would be a white square meanwhile
    // Without addresses nothing is loaded, and the image stays disabled.
    if (addresses.empty()) return image;
    // The name is that of the first choice, even when a later address supplies the sprite.
    image.object.name = addresses[0].sprite;
    SpriteAtlasManager::LoadSprite(image, addresses, [&image](const Sprite& sprite) {
        ShowAtNativeSize(image, sprite);
        image.SetEnabled(true);
    });
    return image;
}

Box& UIUtils::GetTile(TerrainData::Type terrain, int32_t climate, SkinType skin)
{
    const GameState* const state = GameManager::GetGameState();
    // Outside a match there is no state, so the latest rules translate the climate into a tribe.
    const GameLogicData& rules = state ? state->GetGameLogicData() : *QuennoriaDataManager::GetLatestGameLogicData();
    const TribeData::Type tribe = rules.GetTribeTypeFromStyle(climate);
    SkinVisualsTransientData data;
    // The same tribe and skin are given twice, so that the choice of Field or Wetland and the
    // sprite lookup agree on one climate.
    data.SetupStatic(tribe, skin, 0, tribe, skin);
    const auto [ground, mountain] = GetTerrainSprite(data, terrain, SpriteAtlasManager::Get());
    // A forest leaves here as well: its second sprite is dropped and only the ground is shown.
    if (terrain != TerrainData::Type::Mountain) return *GetImage(ground).object.Get<Box>();

    Box& container = MakeLooseBox("UIMountainContainer");
    for (const Sprite* const sprite : {ground, mountain}) {
        // The pivot is read from the sprite below, so one that was not found has to be passed
        // over.
        if (!sprite) continue;
        Box& box = *GetImage(sprite).object.Get<Box>();
        box.object.SetParent(&container.object);
        box.SetPivot(sprite->pivot); // both stand on one point, as on the map
        box.SetPosition({});
    }
    return container;
}

UIUnitRenderer& UIUtils::GetUIUnitRenderer(const UnitData& unit, const PlayerState& player, SkinType skin)
{
    UIUnitRenderer& renderer = MakeUnitRenderer();
    // The tribe whose looks are shown and the player's own tribe are passed apart, since they can
    // differ. A player without a head variant gets the default skin there.
    renderer.Setup(unit.type(), PlayerExtensions::GetVisualTribeType(player), player.tribe, skin,
                   ColorUtil::ColorToInt(ClientPlayerExtensions::GetPlayerColor(player)),
                   SeasonManager::TryGetHeadVariant(player).value_or(SkinType::Default));
    return renderer;
}

UIUnitRenderer& UIUtils::GetUIUnitRenderer(Unit& unit, const PlayerState& player)
{
    UIUnitRenderer& renderer = MakeUnitRenderer();
    renderer.Setup(unit, player);
    return renderer;
}

UIUnitRenderer& UIUtils::GetUIUnitRenderer(UnitData::Type unit, const TribeData& tribe, SkinType skin)
{
    UIUnitRenderer& renderer = MakeUnitRenderer();
    // With no player at hand, one tribe fills both places, and the colour comes from the rules for
    // that tribe and skin.
    renderer.Setup(unit, tribe.type(), tribe.type(), skin,
                   QuennoriaDataManager::GetLatestGameLogicData()->GetTribeColor(tribe.type(), skin));
    return renderer;
}
