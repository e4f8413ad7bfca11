/*
 * Describes one layer of a unit by its part and its kind, and finds the picture that draws it. The
 * kind decides which of the two references is used: directly, or through a style picker.
 */
#pragma once

#include "client/mapview/skins/Pickers.h"
#include "client/mapview/units/Unit.h"

ENUMERATION(UnitLayerType, int32_t, None = 0, Head = 1, Body = 2);

/// One layer of a unit's pictures, for those who describe a unit. The game itself goes by its SkinVisualsReference.
struct Unit::LayerData {
    NESTED_ENUMERATION(LayerTypes, int32_t, None = 0, Tint = 1, Style = 2, Outline = 3, Climate = 4);
    enum class RendererType { None, SpriteRenderer, StylePicker };

    UnitLayerType part = UnitLayerType::None;
    LayerTypes layerType = LayerTypes::None;
    Ref<Picture> spriteRenderer;
    Ref<StylePicker> stylePicker;
    FIELDS_OF(LayerData, part, layerType, spriteRenderer | Optional(), stylePicker | Optional())

    static RendererType GetRendererTypeFromLayerType(LayerTypes type)
    {
        // None falls under SpriteRenderer as well, so a layer without a kind uses its direct
        // reference.
        return type == LayerTypes::Style || type == LayerTypes::Climate ? RendererType::StylePicker
                                                                        : RendererType::SpriteRenderer;
    }
    Picture* GetSpriteRenderer() const
    {
        // Both references are optional, so the result can be null. The other reference is never
        // tried instead: a Style layer without a picker gives null even if spriteRenderer is set.
        if (GetRendererTypeFromLayerType(layerType) == RendererType::SpriteRenderer) return spriteRenderer.Get();
        return stylePicker ? stylePicker->spriteRenderer.Get() : nullptr;
    }
};
