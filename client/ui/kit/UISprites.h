#pragma once

#include "client/assets/SpriteAddress.h"
#include "logic/data/ImprovementData.h"
#include "logic/data/ResourceData.h"
#include "logic/data/TerrainData.h"
#include "logic/data/TribeData.h"
#include "logic/data/UnitData.h"
#include "stage/canvas/Image.h"

class SpriteAtlasManager;
class UIUnitRenderer;
class Unit;
struct PlayerState;
struct SkinVisualsTransientData;

/// Things of the map as pictures for the interface. What is made here has no parent yet and catches no pointer.
namespace UIUtils {

struct SkinnedTerrainSprites {
    const Sprite* groundTerrain = nullptr;
    const Sprite* forestOrMountainTerrain = nullptr;
};
SkinnedTerrainSprites GetTerrainSprite(const SkinVisualsTransientData& data, TerrainData::Type terrain,
                                       SpriteAtlasManager& atlases);
const Sprite* GetResourceSprite(const SkinVisualsTransientData& data, ResourceData::Type resource, SpriteAtlasManager& atlases);
const Sprite* GetImprovementSprite(const SkinVisualsTransientData& data, ImprovementData::Type improvement,
                                   SpriteAtlasManager& atlases);
const Sprite* GetImprovementSprite(ImprovementData::Type improvement, TribeData::Type tribe, SkinType skin,
                                   SpriteAtlasManager& atlases);

/// In the sprite's native size.
Image& GetImage(const Sprite* sprite = nullptr);
/// Shows nothing until the sprite has come.
Image& GetImage(const SpriteAddress& address);
/// The first of them that there is.
Image& GetImage2(const std::vector<SpriteAddress>& addresses);

/// The ground in a climate of the open match, with its mountain but without its forest.
Box& GetTile(TerrainData::Type terrain, int32_t climate, SkinType skin);

UIUnitRenderer& GetUIUnitRenderer(const UnitData& unit, const PlayerState& player, SkinType skin);
UIUnitRenderer& GetUIUnitRenderer(Unit& unit, const PlayerState& player);
UIUnitRenderer& GetUIUnitRenderer(UnitData::Type unit, const TribeData& tribe, SkinType skin);

} // namespace UIUtils
