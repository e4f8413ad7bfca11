#include "tools/gallery/match/WatchedMatch.h"

#include "client/core/events/InputEvents.h"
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
    inputPlug = Seam<IMapInput>::Plug(*this);
    controlPlug = Seam<IMapControl>::Plug(*this);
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

Vec2 WatchedMatch::Position() { return Input::pointer; }

Vec2 WatchedMatch::Stick()
{
    const auto axis = [](Key low, Key high) { return float(Input::IsHeld(high)) - float(Input::IsHeld(low)); };
    const Pad* const pad = Input::CurrentPad();
    return Vec2{axis(Key::A, Key::D) + axis(Key::Left, Key::Right), axis(Key::S, Key::W) + axis(Key::Down, Key::Up)} +
           (pad ? pad->rightStick : Vec2());
}

float WatchedMatch::PadZoom()
{
    const Pad* const pad = Input::CurrentPad();
    return pad ? pad->Now(PadPart::LeftTrigger) - pad->Now(PadPart::RightTrigger) : 0;
}

float WatchedMatch::Wheel() { return Input::wheel.y; }

bool WatchedMatch::WentUp(Key key) { return Input::WentUp(key); }

void WatchedMatch::Update()
{
    if (!match) return;
    const bool wasDown = !touches.empty();
    touches = Input::Touches();
    if (touches.empty() && Input::IsHeld(MouseButton::Left)) touches.push_back({0, Touch::Phase::Moved, Input::pointer, {}});
    const bool isDown = !touches.empty();
    if (isDown) last = touches[0].position;
    if (isDown && !wasDown) pressed = last;
    if (wasDown && !isDown && (last - pressed).Length() < DragThreshold())
        Select(MapRenderer::Current()->GetTileInstance(MapExtensions::ToWorldCoordinates(Camera::Main()->ToWorld(pressed))));

    if (Input::WentDown(Key::Space)) isRunning = !isRunning;
    if (Input::WentDown(Key::P)) {
        eyes = eyes < match->PlayerCount() ? uint8_t(eyes + 1) : 0;
        MapRenderer::Current()->Refresh(true);
    }
    if (Input::WentDown(Key::O)) RunCommand();
    if (isRunning && Frame::Time() >= nextCommand) {
        nextCommand = Frame::Time() + SECONDS_A_COMMAND;
        RunCommand();
    }
}

void WatchedMatch::ShowTitle() const
{
    Window::SetTitle(Format("Quennoria: turn {0}, {1} to move. Space runs and stops, O gives one command, P changes the eyes",
                            match->CurrentTurn, match->GetPlayer(match->CurrentPlayer()).GetNameInternal()));
}

void WatchedMatch::Select(Tile* tile)
{
    const bool wantsTile = selectedUnit && tile && selectedUnit->GetTile() == tile;
    if (selectedUnit) selectedUnit->OnDeselected();
    if (selectedTile) selectedTile->OnDeselected();
    selectedUnit = tile && tile->UnitVisible() && !wantsTile ? tile->GetUnit() : nullptr;
    selectedTile = selectedUnit ? nullptr : tile;
    if (selectedUnit) selectedUnit->OnSelected();
    if (selectedTile) selectedTile->OnSelected();
    if (!tile) InputEvents::OnSelectionCleared.Raise();
}

bool WatchedMatch::TryUpdateSelection(Unit& unit)
{
    if (selectedUnit != &unit) return false;
    unit.UpdateSelection();
    return true;
}

bool WatchedMatch::TryDeselectUnit(Unit& unit)
{
    if (selectedUnit != &unit) return false;
    Select(nullptr);
    return true;
}

void WatchedMatch::RunCommand()
{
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
        if (std::exchange(digests[i], digest) == digest || isFirst) continue;
        for (const WorldCoordinates c : WorldCoordinates::GetArea(map.tiles[i].coordinates, 1, true, true))
            if (c.IsValid(map.width, map.height)) isStale[size_t(c.ToIndex(map.width))] = true;
    }
    for (size_t i = 0; i < isStale.size(); ++i)
        if (isStale[i]) MapRenderer::Current()->GetTileInstance(map.tiles[i].coordinates)->Render();
}
