#pragma once

/// What the computer player notes about a player while it thinks. It is made anew for every move and never saved.
struct AIState {
    void Clear() {}
};
