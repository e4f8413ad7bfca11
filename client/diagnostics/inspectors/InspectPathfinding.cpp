/*
 * Keeps a square of labels around the tile on which the object stands, each with its coordinates
 * and, if wanted, its distance to the fog. Update does the work every tenth frame: it rebuilds the
 * labels when the radius has changed, and rewrites them when the tile or the radius has. Labels
 * and distances share one index, so both must be made for the same radius.
 */
#include "client/diagnostics/inspectors/InspectPathfinding.h"

#include "client/core/GameManager.h"
#include "client/ui/kit/MapExtensions.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/paths/FastPath.h"

void InspectPathfinding::Update()
{
    constexpr int FRAMES_BETWEEN_LOOKS = 10;
    // Lies off the map, so the comparison with the center fails after a rebuild and the new labels
    // get filled.
    constexpr WorldCoordinates NOWHERE{12345, 12345};
    const GameState* const state = GameManager::GetGameState();
    // The counter starts at 0, so the first Update with a match looks at once; after that nine are
    // skipped and the tenth looks. Without a match it stands still.
    if (!state || --frameCounter > 0) return;
    frameCounter = FRAMES_BETWEEN_LOOKS;
    // The old radius starts at -1, so the first look makes the labels.
    if (std::exchange(lastRadius, radius) != radius) {
        MakeChildren();
        lastTile = NOWHERE;
    }
    const WorldCoordinates center = MapExtensions::ToWorldCoordinates(object.WorldPosition());
    parentAnchorMarker->SetWorldPosition(MapExtensions::ToPosition(center));
    if (std::exchange(lastTile, center) == center) return;

    const std::vector<int32_t> distances = showFogDistance ? FogDistances(center) : std::vector<int32_t>();
    for (size_t cell = 0; cell < children.size(); ++cell) {
        // With a radius of 2 the square is 5 wide: cell 0 lies two tiles below the center in both
        // coordinates, cell 12 is the center and cell 24 lies two above.
        const WorldCoordinates tile =
            center - WorldCoordinates(radius, radius) + WorldCoordinates::FromIndex(static_cast<int32_t>(cell), 2 * radius + 1);
        Label& text = *children[cell];
        text.object.SetPosition(MapExtensions::ToPosition(tile));
        // Labels beyond the edge are hidden rather than left out, so that each cell keeps its
        // place in the distances.
        text.object.SetActive(tile.IsValid(state->Map.width, state->Map.height));
        text.SetText(showFogDistance ? Format("{0}, {1}\n{2}", tile.x, tile.y, distances[cell])
                                     : Format("{0}, {1}", tile.x, tile.y));
    }
}

// Needs a match and labels made for the present radius, since their number sets the size of both
// buffers. It measures for the player whose turn it is. The lookup has to be filled first, because
// the distances are worked out from it.
std::vector<int32_t> InspectPathfinding::FogDistances(WorldCoordinates center) const
{
    const GameState& state = *GameManager::GetGameState();
    const PlayerState& player = state.GetPlayer(state.CurrentPlayer());
    const std::vector<const TerrainData*> movements = state.GetGameLogicData().GetUnlockedMovements(&player);
    std::vector<FastPath::LookupFlags> fastLookup(children.size());
    std::vector<int32_t> fogHeatmap(children.size());
    FastPath::PopulateLookup(fastLookup, center, radius, movements, player.Id, state);
    const FastPath::TemporaryPathFinderAdapter adapter(PathFinderSettings::CreateForScout(player, movements, state), center,
                                                       radius);
    FastPath::PopulateFogDistanceMap(fogHeatmap, fastLookup, 2 * radius + 1, adapter);
    return fogHeatmap;
}

void InspectPathfinding::MakeChildren()
{
    RemoveAllChildren();
    childParent = Object::Make("---HOLDER---");
    for (int cell = 0; cell < (2 * radius + 1) * (2 * radius + 1); ++cell) {
        Object& made = label->object.Copy(childParent.Get());
        made.name = Format("Child {0}", cell);
        children.emplace_back(made.Get<Label>());
    }
}

void InspectPathfinding::RemoveAllChildren()
{
    if (childParent) childParent->Destroy();
    // OnDestroyed may come before any label was made, so the holder can be missing here.
    childParent = nullptr;
    children.clear();
}
