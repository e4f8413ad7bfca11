#pragma once

#include "stage/canvas/Box.h"
#include "stage/motion/Tween.h"

/// On a canvas it is the box that moves, not its object. Whoever stops the object's tweens stops these, too.
inline Tween MoveTo(Box& box, Vec2 position, float seconds, Ease ease = Ease::OutQuad)
{
    return MakeTween(box.object, seconds, std::move(ease), [&box, position] {
        return [&box, position, from = box.position](float share) { box.SetPosition(Mix(from, position, share)); };
    });
}
inline Tween SizeTo(Box& box, Vec2 size, float seconds, Ease ease = Ease::OutQuad)
{
    return MakeTween(box.object, seconds, std::move(ease), [&box, size] {
        return [&box, size, from = box.size](float share) { box.SetSize(Mix(from, size, share)); };
    });
}
/// Its corners' distances from the anchors.
inline Tween EdgesTo(Box& box, Vec2 lowerLeft, Vec2 upperRight, float seconds, Ease ease = Ease::OutQuad)
{
    return MakeTween(box.object, seconds, std::move(ease), [&box, lowerLeft, upperRight] {
        return [&box, lowerLeft, upperRight, low = box.LowerLeftEdge(), high = box.UpperRightEdge()](float share) {
            box.SetEdges(Mix(low, lowerLeft, share), Mix(high, upperRight, share));
        };
    });
}
