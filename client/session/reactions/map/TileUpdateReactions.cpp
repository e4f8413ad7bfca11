// Tiles are drawn anew, and nothing else.

#include "client/mapview/tiles/Tile.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/session/reactions/map/MapReactions.h"
#include "logic/rules/city/UpdateRoutesAction.h"
#include "logic/rules/tile/BuildRoadAction.h"

#include <algorithm>

// A changed path alters how the tiles beside it are drawn, so the neighbours are rendered along
// with the tiles themselves.
class UpdateTilesWithNeighborsReaction : public ReactionBase {
public:
    explicit UpdateTilesWithNeighborsReaction(std::vector<WorldCoordinates> tiles) : tilesToUpdate(std::move(tiles)) {}

    void Execute(Completion onComplete) override
    {
        std::vector<Tile*> tiles;
        // Collects first and draws afterwards. The areas of two changed tiles that lie side by
        // side overlap, and the count keeps a shared tile from being drawn twice. Tiles out of
        // sight are left out.
        for (const WorldCoordinates changed : tilesToUpdate)
            for (const WorldCoordinates around : WorldCoordinates::GetArea(changed, 1, true, true))
                if (Tile* const tile = ReactionUtils::SeenTile(around); tile && std::ranges::count(tiles, tile) == 0)
                    tiles.push_back(tile);
        for (Tile* const tile : tiles) tile->Render();
        onComplete();
    }

private:
    std::vector<WorldCoordinates> tilesToUpdate;
};

class UpdateTileReaction : public ReactionBase {
public:
    explicit UpdateTileReaction(WorldCoordinates coordinates) : coordinates(coordinates) {}

    void Execute(Completion onComplete) override
    {
        if (Tile* const tile = ReactionUtils::SeenTile(coordinates)) tile->Render();
        onComplete();
    }

private:
    WorldCoordinates coordinates;
};

// Makes a row for an action that keeps its changed tiles in a member; the caller names that member
// by pointer.
template<class A> static ReactionManager::Table::value_type RowOfPaths(std::vector<WorldCoordinates> A::*tiles)
{
    // The empty action serves just to ask for its type. Since that type is the key of the row, the
    // cast below relies on being given an action of type A. The reaction gets its own copy of the
    // tiles.
    return {A().GetActionType(), [tiles](const std::shared_ptr<ActionBase>& action) {
                return std::make_unique<UpdateTilesWithNeighborsReaction>(static_cast<const A&>(*action).*tiles);
            }};
}

ReactionManager::Table TileUpdateReactions()
{
    return {RowOfPaths(&BuildRoadAction::newTransportPathTiles), RowOfPaths(&UpdateRoutesAction::newRoutePathTiles)};
}
