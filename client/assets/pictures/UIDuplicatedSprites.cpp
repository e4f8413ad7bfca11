/*
 * Finds or makes the container of an object, and empties it for new copies. On adds the box first,
 * because rectTransform relies on it.
 */
#include "client/assets/pictures/UIDuplicatedSprites.h"

UIDuplicatedSprites& UIDuplicatedSprites::On(Object& object)
{
    if (!object.Get<Box>()) object.Add<Box>();
    UIDuplicatedSprites* const there = object.Get<UIDuplicatedSprites>();
    return there ? *there : object.Add<UIDuplicatedSprites>();
}

void UIDuplicatedSprites::Clear()
{
    while (!object.Children().empty()) object.Children().back()->Destroy();
    origin = {};
}
