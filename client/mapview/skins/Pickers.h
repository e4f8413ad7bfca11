#pragma once

#include "client/assets/SpriteAddress.h"
#include "client/mapview/QuennoriaSpriteRenderer.h"
#include "logic/data/SkinData.h"

// Small holders of pictures that a template can carry. What only follows its people needs none: SkinVisualsReference does that.

ENUMERATION(PickerType, int32_t, Head = 0, Unit = 1, TerrainFeature = 2, Roof = 10, ZuvovereHead = 100, Animal = 200, Fruit = 201,
            Forest = 210, Mountain = 211, Monument_1 = 300, Monument_2 = 301, Monument_3 = 302, Monument_4 = 303,
            Monument_5 = 304, Monument_6 = 305, Monument_7 = 306);

/// Says which picture, with which outline, follows a style.
class StylePicker : public Kind<StylePicker> {
public:
    PickerType pickerType = PickerType::Head;
    Ref<Picture> spriteRenderer, outlineRenderer;
    std::string styleId, defaultSpriteName;
    SkinType skinType = SkinType::Default;
    FIELDS_OF(StylePicker, pickerType, spriteRenderer | Optional(), outlineRenderer | Optional(), styleId, defaultSpriteName,
              skinType)
};

class ClimatePicker : public Kind<ClimatePicker, StylePicker> {};

/// A sprite for each level, in a skin's form where there is one.
class LevelPicker : public Kind<LevelPicker> {
public:
    Ref<QuennoriaSpriteRenderer> spriteRenderer;
    std::vector<SpriteRef> sprites;
    FIELDS_OF(LevelPicker, spriteRenderer, sprites)

    /// From 0; beyond the last one it stays the last.
    void SetLevel(int level, SkinType skin);
    /// From 1, and only those that it grows to: null for the first, and beyond the last.
    const Sprite* GetSprite(int level) const;

private:
    std::vector<std::string> originalSpriteNames;
    SkinType lastSkin = SkinType::Default;
};

/// Shows the sprite "baseID_STYLE", as soon as its atlas is there.
class StylePickerAddressable : public Kind<StylePickerAddressable> {
public:
    Ref<Picture> spriteRenderer, outlineRenderer;
    std::string atlas, baseID;
    FIELDS_OF(StylePickerAddressable, spriteRenderer, outlineRenderer | Optional(), atlas, baseID)

    int Style() const { return currStyle; }
    void SetStyle(int style);
    bool OutlineEnabled() const { return outlineRenderer && outlineRenderer->object.IsActive(); }
    void SetOutlineEnabled(bool isEnabled);

private:
    void SpriteLoaded(const SpriteAddress& address, const Sprite* sprite);

    int currStyle = 0;
};
