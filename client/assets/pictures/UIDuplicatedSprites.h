#pragma once

#include "stage/canvas/Box.h"
#include "stage/core/Object.h"

/// Holds what UISpriteDuplicator has copied; all its children are copies.
class UIDuplicatedSprites : public Kind<UIDuplicatedSprites> {
public:
    /// Where the place of the copied object has come to lie, from the middle of the box.
    Vec2 origin;

    /// That of the object, which gets one and a box if it has none.
    static UIDuplicatedSprites& On(Object& object);

    Box& rectTransform() const { return *object.Get<Box>(); }
    void Clear();
};
