#include "client/mapview/tiles/BorderContainer.h"

#include "client/mapview/MapRenderer.h"

static constexpr float SHADE = 128 / 255.0f;

void BorderContainer::Render(GridDirectionFlag directions)
{
    const auto show = [&](const Ref<QuennoriaSpriteRenderer>& border, GridDirectionFlag side) {
        border->object.SetActive(GridDirections::ContainsDirection(directions, side));
    };
    show(northBorder, GridDirectionFlag::N);
    show(eastBorder, GridDirectionFlag::E);
    show(southBorder, GridDirectionFlag::S);
    show(westBorder, GridDirectionFlag::W);
}

void BorderContainer::SetColor(Color color)
{
    northBorder->SetColor(color);
    southBorder->SetColor(color);
    const Color shaded = (color * SHADE).WithAlpha(color.a);
    eastBorder->SetColor(shaded);
    westBorder->SetColor(shaded);
}

void BorderContainer::SetDepth(int to)
{
    depth = to;
    for (QuennoriaSpriteRenderer* const border : GetBackSpriteRenderers())
        border->SetOrder(to + MapRenderer::BORDERS_BACK_SORT_OFFSET);
    for (QuennoriaSpriteRenderer* const border : GetFrontSpriteRenderers())
        border->SetOrder(to + MapRenderer::BORDERS_FRONT_SORT_OFFSET);
}
