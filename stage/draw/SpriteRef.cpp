/*
 * Holds a sprite by its bare address, and sometimes its texture as well.
 */
#include "stage/draw/SpriteRef.h"

#include "stage/draw/Atlas.h"
#include "stage/draw/Texture.h"

SpriteRef::SpriteRef(const Sprite* sprite) : sprite(sprite)
{
    // Only a texture's own whole sprite keeps its page alive; for others, texture stays null.
    if (sprite && sprite->page && sprite->page->Whole() == sprite) texture = sprite->page->shared_from_this();
}

std::optional<SpriteRef> SpriteRef::Parse(std::string_view name)
{
    const Sprite* const sprite = Atlas::FindAnywhere(name);
    if (!sprite) return std::nullopt;
    return SpriteRef(sprite);
}

std::vector<std::string_view> SpriteRef::Names() { return Atlas::AllSpriteNames(); }
