/*
 * Opens a drawn match in the full game client and gives tests short ways into it. OpenDrawn builds
 * the match from text rows, lays defaults over it, lets the test change it and then loads the
 * level. Begin, View, UnitAt and LookAt work on the match so opened, so it must come first.
 */
#pragma once

#include "client/mapview/CameraController.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/ui/kit/MapExtensions.h"
#include "logic/engine/ActionBase.h"
#include "tests/support/GameTest.h"
#include "tests/support/TestMatch.h"

/// The whole game with a match that the test draws, by the real rules. Player 1 is the person, and has the turn.
class DrawnGameTest : public GameTest {
protected:
    using Prepare = std::function<void(TestMatch&)>;

    void OpenDrawn(const std::vector<std::string>& rows, const Prepare& prepare = {})
    {
        Manager();
        SmallWorld::folder = "assets/rules";
        TestMatch match(rows);
        if (!match.TryGetPlayer(2)) throw std::invalid_argument("Without a second player the match is over");
        match.Player(1).AutoPlay = false;
        // The tribe is set before the colour, because the colour is derived from it.
        for (PlayerState& player : match.PlayerStates) {
            if (player.Id == 2) player.tribe = TribeData::Type::Dravik;
            player.color = PlayerState::GetPlayerColor(match.Version, player.tribe, SkinType::Default);
        }
        for (TileData& tile : match.Map.tiles)
            tile.climate = match.GetGameLogicData().GetTribeData(TribeData::Type::Ovaro).climate;
        MapDataExtensions::GenerateShoreLines(match.Map);
        // The test's changes come last and so override the defaults above; shore lines are not
        // generated again after them.
        if (prepare) prepare(match);
        OpenMatch(PreparedMatch{match.Copy(), match.Copy()});
        if (!Manager().IsLevelLoaded()) throw std::runtime_error("No level: " + testing::PrintToString(TakeErrors()));
    }

    /// The pump begins with the action, and goes on with all that follows from it.
    template<class A, class... P> static void Begin(P&&... arguments)
    {
        PushAction<A>(Match(), std::forward<P>(arguments)...);
        Pump().StartProcessing();
        Pump().ForceUpdate();
    }

    // View and UnitAt dereference unchecked: the place must have a tile, and for UnitAt a unit as
    // well.
    static Tile& View(WorldCoordinates place) { return *ReactionUtils::TileAt(place); }
    static UnitState& UnitAt(WorldCoordinates place) { return *MapDataExtensions::GetTile(Match().Map, place)->unit; }
    static void LookAt(WorldCoordinates place) { CameraController::Instance()->SetPosition(MapExtensions::ToPosition(place)); }
};
