/*
 * Hands an object and a container of the interface to UISpriteDuplicator once, at the start; later
 * changes to either field start no new rendering here.
 */
#pragma once

#include "client/assets/pictures/UISpriteDuplicator.h"

/// Shows something of the world in the interface.
class SpriteDuplicatorTest final : public Kind<SpriteDuplicatorTest> {
public:
    Ref<UIDuplicatedSprites> spriteDuplicator;
    Ref<Object> sprite;
    FIELDS_OF(SpriteDuplicatorTest, spriteDuplicator, sprite)

    void OnStarted() override
    {
        UISpriteDuplicator::RenderSprites({.container = spriteDuplicator, .source = sprite, .scale = 1.3846f});
    }
};
