#pragma once

#include "client/mapview/skins/SkinVisualsReference.h"
#include "client/mapview/skins/SkinVisualsTransientData.h"

/// Gives the parts of an object the pictures and colours of the right people. A look is put on once and again only when it changes.
namespace SkinVisualsRenderer {

inline constexpr int32_t MAX_LEVEL = 30;

/// Level −1 is none.
void SkinUnit(SkinVisualsReference& visuals, const SkinVisualsTransientData& data, int32_t level = -1);
void SkinTile(SkinVisualsReference& visuals, const SkinVisualsTransientData& data, int32_t level = -1);
void SkinImprovement(SkinVisualsReference& visuals, const SkinVisualsTransientData& data, int32_t level = -1);

void ShowSprite(SkinVisualsReference& visuals, bool show);
void ShowOutline(SkinVisualsReference& visuals, bool show);
void ShowSpriteAndOutline(SkinVisualsReference& visuals, bool showSprite, bool showOutline);
/// Of all parts that take the colour of their owner.
void SetTint(SkinVisualsReference& visuals, Color color);
void SetOutlineColor(SkinVisualsReference& visuals, Color color);

// Units only: what lies on the ground has its colours from elsewhere.
void SetAlpha(SkinVisualsReference& visuals, float alpha);
void ColorizeUnit(SkinVisualsReference& visuals, Color overlay, float strength);
/// Around all pictures and the object's own place, in that object.
Rect GetSpriteBounds(SkinVisualsReference& visuals);
/// One of the pictures that are shown lies over that place of the world.
bool Covers(const SkinVisualsReference& visuals, Vec2 place);

} // namespace SkinVisualsRenderer
