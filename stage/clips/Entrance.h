#pragma once

#include "stage/canvas/Box.h"
#include "stage/motion/Ease.h"

/// Lets a box arrive from somewhere else once it is shown: it ends where and how its template has put it.
class Entrance : public Kind<Entrance> {
public:
    float after = 0;      // seconds until it sets out
    float seconds = 0.6f; // on the way
    Easing ease = Easing::OutBack;
    Vec2 from;       // how far away it begins
    float scale = 1; // how much larger or smaller
    float turn = 0;  // by how many degrees
    bool fades = false;
    FIELDS_OF(Entrance, after, seconds, ease, from, scale, turn, fades)

    void OnStarted() override;

private:
    void Show(float share);

    Vec2 place, size;
    float angle = 0, alpha = 1;
};
