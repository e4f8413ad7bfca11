/*
 * Runs a match on the map one command at a time and redraws what each command changed. Show stores
 * the match and the callback, renders the map and takes a first digest of every tile; until then
 * Update does nothing. Afterwards Update turns keys and time into calls of RunCommand, which plays
 * and then renders the tiles whose digest differs, with their neighbours.
 */
#include "tools/gallery/match/WatchedMatch.h"

#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/ui/kit/MapExtensions.h"
#include "stage/core/Frame.h"
#include "stage/draw/Window.h"
#include "stage/input/Input.h"

#include <xxhash.h>

static constexpr double SECONDS_A_COMMAND = 0.05;

void WatchedMatch::Show(GameState& shown, Play howToPlay, uint8_t player, float zoom)
{
    match = &shown;
    play = std::move(howToPlay);
    eyes = player;
    matchPlug = Seam<IMatchView>::Plug(*this);
    MapRenderer::Current()->RenderMap();
    turn = match->CurrentTurn;
    DrawChanges();
    ShowTitle();
    CameraController& camera = *CameraController::Instance();
    const PlayerState& first = match->GetPlayer(eyes ? eyes : match->PlayerStates.at(0).Id);
    camera.SetCameraZoom(zoom);
    camera.CenterOnPosition(Mix(MapExtensions::ToPosition(first.startTile), camera.GetWorldCameraBounds().Center(), zoom), 0, {},
                            true);
}

void WatchedMatch::Update()
{
    if (!match) return;
    if (Input::WentDown(Key::R)) isRunning = !isRunning;
    if (Input::WentDown(Key::P)) {
        // With three players the eyes go 0, 1, 2, 3 and back to 0, which sees everything.
        eyes = eyes < match->PlayerCount() ? uint8_t(eyes + 1) : 0;
        MapRenderer::Current()->Refresh(true);
    }
    if (Input::WentDown(Key::O)) RunCommand();
    if (isRunning && Frame::Time() >= nextCommand) {
        // Counted from the current time, so a slow frame isn't made up for by a burst of commands.
        nextCommand = Frame::Time() + SECONDS_A_COMMAND;
        RunCommand();
    }
}

void WatchedMatch::ShowTitle() const
{
    Window::SetTitle(Format("Quennoria: turn {0}, {1} to move. R runs and stops, O gives one command, P changes the eyes",
                            match->CurrentTurn, match->GetPlayer(match->CurrentPlayer()).GetNameInternal()));
}

void WatchedMatch::RunCommand()
{
    // The call to play() stands first so that O also works while stopped; the second half keeps O
    // from starting the run, and a false result ends it.
    isRunning = play() && isRunning;
    if (match->CurrentTurn != std::exchange(turn, match->CurrentTurn)) MapRenderer::Current()->Refresh(true);
    DrawChanges();
    ShowTitle();
}

void WatchedMatch::DrawChanges()
{
    const MapData& map = match->Map;
    const bool isFirst = digests.empty();
    digests.resize(map.tiles.size());
    std::vector<bool> isStale(map.tiles.size());
    for (size_t i = 0; i < map.tiles.size(); ++i) {
        ByteWriter bytes;
        WriteFields(bytes, map.tiles[i], match->Version);
        const uint64_t digest = XXH3_64bits(bytes.Bytes().data(), bytes.Size());
        // The exchange stands first so that the first pass stores its digests too, though it marks
        // nothing: Show has just rendered the map.
        if (std::exchange(digests[i], digest) == digest || isFirst) continue;
        for (const WorldCoordinates c : WorldCoordinates::GetArea(map.tiles[i].coordinates, 1, true, true))
            if (c.IsValid(map.width, map.height)) isStale[size_t(c.ToIndex(map.width))] = true;
    }
    // Marks are collected first, so a tile beside several changed ones is rendered once. This
    // needs map.tiles to be in the order of ToIndex.
    for (size_t i = 0; i < isStale.size(); ++i)
        if (isStale[i]) MapRenderer::Current()->GetTileInstance(map.tiles[i].coordinates)->Render();
}
