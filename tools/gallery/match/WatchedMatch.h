#pragma once

#include "client/core/seams/IMapControl.h"
#include "client/core/seams/IMapInput.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/units/Unit.h"
#include "logic/model/GameState.h"
#include "stage/core/Kind.h"

/// Shows a match that plays itself, without a session: Space runs and stops it, O gives one command, P looks through
/// the next player's eyes, and a click selects a unit or, the second time, its tile.
class WatchedMatch : public Kind<WatchedMatch>, IMatchView, IMapInput, IMapControl {
public:
    /// Does the next thing in the match; false when it is over.
    using Play = std::function<bool()>;

    void Show(GameState& match, Play play, uint8_t eyes, float zoom);

    GameState* State() override { return match; }
    PlayerState* LocalPlayer() override { return eyes ? match->TryGetPlayer(eyes) : nullptr; }
    bool IsViewing(uint8_t playerId) override { return !eyes || playerId == eyes; }

    std::span<const Touch> Touches() override { return touches; }
    Vec2 Position() override;
    Vec2 Stick() override;
    float Wheel() override;
    float PadZoom() override;
    float DragThreshold() override { return 8; }
    bool WentUp(Key key) override;

    bool TryUpdateSelection(Unit& unit) override;
    bool TryDeselectUnit(Unit& unit) override;

    void Update() override;
    static constexpr int ORDER = -100;

private:
    void Select(Tile* tile);
    void RunCommand();
    void DrawChanges();
    void ShowTitle() const;

    GameState* match = nullptr;
    Play play;
    uint8_t eyes = 0;
    bool isRunning = false;
    double nextCommand = 0;
    uint32_t turn = 0;
    std::vector<uint64_t> digests; // of the tiles as they are drawn
    std::vector<Touch> touches;
    Vec2 pressed, last; // where the button or the finger went down, and where it was last
    Ref<Tile> selectedTile;
    Ref<Unit> selectedUnit;
    Token matchPlug, inputPlug, controlPlug;
};
