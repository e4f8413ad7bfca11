#pragma once

#include "base/Completion.h"
#include "logic/model/map/WorldCoordinates.h"

#include <optional>

class Tile;
class Unit;
struct TileData;
struct UnitState;
enum class SFXTypes : int32_t;

/// What reactions and the pump have in common. Commands of other players arrive unchecked, so everything here takes coordinates off
/// the map, players that do not exist and a level that is gone as it takes a cloud: nothing is shown.
namespace ReactionUtils {

constexpr float CAMERA_FOCUS_DURATION = 0.8f;

// ---- Views

/// Null off the map and without a match.
Tile* TileAt(WorldCoordinates coordinates);
/// Null under a cloud, too.
Tile* SeenTile(WorldCoordinates coordinates);
/// The view on a tile that is seen; it may be that of an invisible enemy.
Unit* UnitOnSeenTile(WorldCoordinates coordinates);
/// The same, unless it is that of an invisible enemy.
Unit* SeenUnit(WorldCoordinates coordinates);
/// The view of whoever stands there in the match. Under clouds and for invisible enemies it has to be made or fetched first.
Unit* FetchUnitView(Tile& tile);
/// Draws anew what is seen of the square around a tile.
void RenderArea(WorldCoordinates center, int32_t radius, bool includeCenter);
/// If the tile is seen.
void RenderImprovementAt(WorldCoordinates coordinates);
/// The arms of a sea beast lie on the tiles around it.
bool HasTentacles(const UnitState& unit);
/// It burns while a stranger stands in the city.
void UpdateFire(Tile& tile);
/// One who has just fallen there makes room, and its home shows that.
void RemoveFallenUnit(Tile& tile);
/// One who has just been trained or has grown there appears in a puff, and its home shows that.
void ShowNewUnit(Tile& tile, uint8_t playerId);

/// Brings the tile into view, unless the player has never seen it. The completion comes however the move ends.
void CameraFocusIfExplored(uint8_t playerId, WorldCoordinates coordinates, bool shouldNudgeToCenter, float duration,
                           const Completion& onComplete);
/// All that the borders of a city touch, but for the city itself.
void UpdateSurroundingBordersAndTransportPaths(uint8_t playerId, const TileData& cityTile);
/// Something between two players may have ended what an embassy brings: if the viewer is one of them, the income and the other's
/// capital are shown anew.
void NullEmbassyIncome(uint8_t playerId, std::optional<uint8_t> otherPlayerId);
/// The ground shakes, from this tile outwards. It sounds electric under a weapon that burns.
void StompDamageAnimation(Tile& target);
void ElectricStompDamageAnimation(Tile& target);
void RegularStompDamageAnimation(Tile& target);

// ---- Small things that many do

void PlaySFX(SFXTypes sound, const Tile& tile, float volume = 1);
/// But not in a replay, where the selection is the spectator's.
void ClearSelection();
bool IsRecap();
/// 0 without a match.
uint8_t LocalPlayerId();
void CloseTechTree();

} // namespace ReactionUtils
