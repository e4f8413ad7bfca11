#pragma once

#include "client/mapview/QuennoriaSpriteRenderer.h"
#include "client/mapview/skins/SkinVisualsReference.h"

/// The colours of the map: their alpha tells how much colour is left.
namespace TerrainMaterialHelper {

inline constexpr Color DESATURATED{243 / 255.0f, 243 / 255.0f, 243 / 255.0f, 127 / 255.0f}; // somebody else's land
inline constexpr Color SATURATED = WHITE;
inline constexpr Color DECOMPOSING{102 / 255.0f, 230 / 255.0f, 0, 1};
inline constexpr Color MOONSHINE{204 / 255.0f, 230 / 255.0f, 1, 1}; // over the buildings of dark elves

void SetSpriteSaturated(QuennoriaSpriteRenderer& renderer, bool isDesaturated);
/// Pictures that are exchanged keep their full colours, whoever owns the land.
void SetSpriteSaturated(SkinVisualsReference& visuals, bool isDesaturated);
/// All but what has the colour of the owner.
void SetSpriteTint(SkinVisualsReference& visuals, Color color);

} // namespace TerrainMaterialHelper
