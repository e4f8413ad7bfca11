/*
 * Chooses sprites by level, skin or style and puts them on a renderer. LevelPicker looks its skins
 * up at once in an atlas, while StylePickerAddressable asks for its sprite and shows it when the
 * callback brings it.
 */
#include "client/mapview/skins/Pickers.h"

#include "base/Log.h"
#include "base/Text.h"
#include "client/assets/AtlasData.h"
#include "client/assets/SpriteAtlasManager.h"

#include <algorithm>

void LevelPicker::SetLevel(int level, SkinType skin)
{
    if (sprites.empty()) return;
    // Kept before the first swap, as sprites is overwritten in place and later skins need the
    // plain names.
    if (originalSpriteNames.empty())
        for (const SpriteRef& sprite : sprites) originalSpriteNames.push_back(sprite.ToString());
    // The lookup runs only when the skin changes; one that is not found leaves its entry as it
    // was.
    if (std::exchange(lastSkin, skin) != skin)
        for (size_t i = 0; i < sprites.size(); ++i) {
            const std::string name =
                originalSpriteNames[i] + (skin == SkinType::Default ? "" : "_" + ToLowerAscii(EnumText(skin)));
            if (const Sprite* const found = SpriteAtlasManager::Get().GetSprite(name, ResourceSpriteAtlas::TERRAIN_BUILDINGS))
                sprites[i] = found;
        }
    // With 5 sprites, level 7 shows the one at index 4.
    spriteRenderer->SetSprite(sprites[size_t(std::clamp(level, 0, int(sprites.size()) - 1))]);
}

const Sprite* LevelPicker::GetSprite(int level) const
{
    // Level 2 is the sprite at index 1.
    return level >= 2 && level <= int(sprites.size()) ? sprites[size_t(level - 1)].Get() : nullptr;
}

void StylePickerAddressable::SetStyle(int style)
{
    Log::Info("Set style to {0}", style);
    // Style() answers with the new style at once, even before its picture is there.
    currStyle = style;
    SpriteAtlasManager::LoadSprite(*this, SpriteAddress{atlas, Format("{0}_{1}", baseID, style)},
                                   [this](const SpriteAddress& address, const Sprite* sprite) { SpriteLoaded(address, sprite); });
}

void StylePickerAddressable::SpriteLoaded(const SpriteAddress& address, const Sprite* sprite)
{
    // The picture shown before stays.
    if (!sprite) return Log::Info("Sprite load failed. {0}", address.ToString());
    Log::Info("Sprite loaded");
    spriteRenderer->SetSprite(sprite);
}

void StylePickerAddressable::SetOutlineEnabled(bool isEnabled)
{
    if (outlineRenderer) outlineRenderer->object.SetActive(isEnabled);
}
