/*
 * Paints map sprites in one colour, either a single renderer or the parts of a skinned object.
 */
#include "client/mapview/tiles/TerrainMaterialHelper.h"

namespace TerrainMaterialHelper {

static void SetColors(SkinVisualsReference& visuals, Color color, bool alsoTintable)
{
    for (const SkinVisualsReference::VisualPart& part : visuals.visualParts) {
        if (part.tintable && !alsoTintable) continue;
        // A part that is empty or drawn by something else fails the cast and is passed over,
        // keeping its colour.
        if (auto* const renderer = dynamic_cast<QuennoriaSpriteRenderer*>(part.visualPart.Get())) renderer->SetColor(color);
    }
}

void SetSpriteSaturated(QuennoriaSpriteRenderer& renderer, bool isDesaturated)
{
    renderer.SetColor(isDesaturated ? DESATURATED : SATURATED);
}

void SetSpriteSaturated(SkinVisualsReference& visuals, bool) { SetColors(visuals, WHITE, true); }

void SetSpriteTint(SkinVisualsReference& visuals, Color color) { SetColors(visuals, color, false); }

} // namespace TerrainMaterialHelper
