#pragma once

class Box;

/// Inherited by a component beside a Scroller that has a way of its own to show what keys have reached in it. Without one, the
/// content jumps there.
struct OnReach {
    virtual void Reached(const Box& box) = 0;
};
