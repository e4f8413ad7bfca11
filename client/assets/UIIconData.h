#pragma once

#include "base/SmallMap.h"
#include "stage/core/Template.h"
#include "stage/draw/SpriteRef.h"

class Image;

/// The icons that code asks for by name. Those of commands, abilities and the like have the names of these, and are found by them.
ENUMERATION(UIIcon, int32_t, Capital, Roads, embassy);

/// Which sprite stands for what in the interface: assets/data/UIIconData.stage.
struct UIIconData {
    std::string defaultIcon; // for all that have none
    SmallMap<std::string, SpriteRef> iconData;
    SmallMap<std::string, std::string> cursorData; // by style, the name of a picture among the extras
    FIELDS_OF(UIIconData, defaultIcon, iconData, cursorData)

    static const UIIconData& Get();

    /// Null, and a warning, when there is not even a default.
    const Sprite* GetSprite(std::string_view id) const;
    const Sprite* GetSprite(UIIcon id) const { return GetSprite(EnumText(id)); }
    /// A new one in its native size, under the name "ID_Icon". Warns when the icon has to stand in for the one that was meant.
    Image* GetImage(std::string_view id, Object* parent = nullptr) const;
    /// "Default" or "Hover". Empty, and an error, when there is none.
    std::string GetCursor(std::string_view style) const;
};
