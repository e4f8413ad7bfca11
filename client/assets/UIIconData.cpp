/*
 * Finds icons and cursors by name in one table, read on first use and shared from then on. Both
 * icon lookups fall back to defaultIcon but differ in when they warn.
 */
#include "client/assets/UIIconData.h"

#include "base/Log.h"
#include "stage/canvas/Box.h"
#include "stage/canvas/Image.h"

const UIIconData& UIIconData::Get()
{
    static const UIIconData icons = ReadData<UIIconData>("UIIconData");
    return icons;
}

static void WarnOfMissing(std::string_view id) { Log::Warning("Couldn't find sprite with id : {0}", id); }

const Sprite* UIIconData::GetSprite(std::string_view id) const
{
    const SpriteRef* icon = iconData.Find(id);
    if (!icon) icon = iconData.Find(defaultIcon);
    if (icon) return icon->Get();
    WarnOfMissing(id);
    return nullptr;
}

Image* UIIconData::GetImage(std::string_view id, Object* parent) const
{
    const SpriteRef* icon = iconData.Find(id);
    if (!icon) {
        WarnOfMissing(id);
        icon = iconData.Find(defaultIcon);
    }
    if (!icon) return nullptr;
    Object& object = Object::Make(std::string(id) + "_Icon", parent);
    object.Add<Box>();
    Image& image = object.Add<Image>();
    image.SetSprite(*icon);
    // Needs the sprite set just before, since the native size is the sprite's own.
    image.SetNativeSize();
    return &image;
}

std::string UIIconData::GetCursor(std::string_view style) const
{
    if (const std::string* const cursor = cursorData.Find(style)) return *cursor;
    Log::Error("Couldn't find cursor with style : {0}", style);
    return {};
}
