#pragma once

#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "logic/model/GameState.h"
#include "stage/core/Kind.h"

/// Shows a match that plays itself, without a session: R runs and stops it, O gives one command, and P looks through the next
/// player's eyes. Hands move the map and select as they do in the game, but give no orders.
class WatchedMatch : public Kind<WatchedMatch>, IMatchView {
public:
    /// Does the next thing in the match; false when it is over.
    using Play = std::function<bool()>;

    void Show(GameState& match, Play play, uint8_t eyes, float zoom);

    GameState* State() override { return match; }
    PlayerState* LocalPlayer() override { return eyes ? match->TryGetPlayer(eyes) : nullptr; }
    bool IsViewing(uint8_t playerId) override { return !eyes || playerId == eyes; }

    void Update() override;

private:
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
    Token matchPlug;
};
