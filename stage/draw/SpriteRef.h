#pragma once

#include "base/Description.h"
#include "stage/draw/Sprite.h"

/// Which sprite is shown. Templates name it: "Sword" in whatever atlas has it, or "Overlays/Sword". While a whole texture is
/// shown, it lives.
class SpriteRef {
public:
    SpriteRef() = default;
    SpriteRef(const Sprite* sprite);

    const Sprite* Get() const { return sprite; }
    operator const Sprite*() const { return sprite; }
    const Sprite* operator->() const { return sprite; }

    /// The sprite's atlas need not be loaded; whoever loads atlases hears that it is wanted.
    static std::optional<SpriteRef> Parse(std::string_view name);
    static std::vector<std::string_view> Names();
    static constexpr std::string_view WHAT = "sprite";
    std::string ToString() const { return sprite ? sprite->name : ""; }

private:
    const Sprite* sprite = nullptr;
    std::shared_ptr<const Texture> texture;
};

template<> struct Describer<SpriteRef> : TextDescriber<SpriteRef> {};
