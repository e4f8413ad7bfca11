/*
 * Puts sprites and colours on the pictures of an object, from a set of looks made beforehand.
 * SkinUnit, SkinTile and SkinImprovement bring a hash, and only when it differs from the one kept
 * in the object are the parts gone through. Each part then picks its look from a table and asks
 * the atlas for the sprite of its family; the tint follows at the end. The functions for
 * visibility, colour and transparency work directly on the pictures and leave that hash alone.
 */
#include "client/mapview/skins/SkinVisualsRenderer.h"

#include "client/assets/SpriteAtlasManager.h"
#include "client/assets/SpriteData.h"
#include "client/mapview/QuennoriaSpriteRenderer.h"
#include "client/ui/kit/ColorUtil.h"

namespace SkinVisualsRenderer {
namespace {

// The order is that of the rows in SETTINGS.
enum class SkinWorldType { Unit, Tile, Improvement };
using Settings = TribeAndSkin SkinVisualsTransientData::*;
using Data = SkinVisualsTransientData;

/// By the kind of object and the logic of the part. The last column belongs to parts that keep their picture.
constexpr Settings SETTINGS[3][4] = {
    {&Data::unitSettings, &Data::unitClimateSettings, &Data::birthClimateSettings, &Data::unitSettings},
    {&Data::tileOwnerSettings, &Data::tileClimateSettings, &Data::tileClimateSettings, &Data::tileOwnerSettings},
    {&Data::tileOwnerSettings, &Data::tileClimateSettings, &Data::foundingTribeSettings, &Data::tileOwnerSettings},
};
// Equals DontChangeSkin in both enumerations, so one number serves for units, ground and
// buildings.
constexpr int32_t KEEPS_PICTURE = 3;

void SetSprite(Picture& picture, const Sprite* sprite)
{
    if (auto* const renderer = dynamic_cast<QuennoriaSpriteRenderer*>(&picture))
        renderer->SetSprite(sprite);
    else
        picture.SetSprite(sprite);
}

void SetColor(Picture& picture, Color color)
{
    if (auto* const renderer = dynamic_cast<QuennoriaSpriteRenderer*>(&picture))
        renderer->SetColor(color);
    else
        picture.SetTint(color);
}

// Goes by the kind of renderer, not by what the object is.
bool IsOfUnit(const Picture& picture) { return !dynamic_cast<const QuennoriaSpriteRenderer*>(&picture); }

void SkinWorldObject(SkinWorldType type, SkinVisualsReference& visuals, const Data& data, int32_t level)
{
    visuals.Prepare();
    const TribeAndSkin* last = nullptr;
    for (SkinVisualsReference::VisualPart& part : visuals.visualParts) {
        const int32_t logic = visuals.IsImprovement() ? int32_t(part.improvementSkinLogic) : int32_t(part.skinLogic);
        // Chosen before the part can be skipped, so a part that keeps its picture or has none
        // still counts for the tint at the end. With logic 2 a building reads
        // foundingTribeSettings, a tile tileClimateSettings. The clamp keeps the index inside the
        // row.
        const TribeAndSkin& settings = data.*SETTINGS[int(type)][std::clamp(logic, 0, KEEPS_PICTURE)];
        last = &settings;
        if (logic == KEEPS_PICTURE || !part.visualPart) continue;
        // A level of 35 asks for 30. A part without levels asks for −1, whatever level the object
        // has.
        const int32_t pictureLevel = part.levels && level >= 0 ? std::min(level, MAX_LEVEL) : -1;
        // The season changes the skin only; the tribe stays. DefaultSpriteName can be read here
        // because Prepare sets it for each part that has a picture.
        const bool isOfSeason = data.headVariant != SkinType::Default && *part.DefaultSpriteName == SpriteData::UNIT_HEADS;
        const SkinType skin = isOfSeason ? data.headVariant : settings.skin;
        const auto& found = SpriteAtlasManager::Get().DoSpriteLookup(*part.DefaultSpriteName, settings.tribe, skin, pictureLevel);
        // When the atlas has no sprite, the old one stays on. Picture and outline are decided
        // separately.
        if (found.HasSprite()) SetSprite(*part.visualPart, found.sprite);
        if (found.HasOutline() && part.outline) SetSprite(*part.outline, found.outlineSprite);
    }
    // The last part decides for all of them.
    if (last) SetTint(visuals, ColorUtil::ColorFromInt(last->color));
}

void SkinIfChanged(SkinWorldType type, SkinVisualsReference& visuals, const Data& data, int32_t level, int32_t hash)
{
    // Nothing is put back while the hash stays the same: a tint or visibility set in between
    // remains until the look changes.
    if (hash == visuals.skinnedHash) return;
    visuals.skinnedHash = hash;
    SkinWorldObject(type, visuals, data, level);
}

template<class F> void ForEachPicture(SkinVisualsReference& visuals, F&& visit)
{
    // Comes first because visitors read part.outline, which may only be found there. A part
    // without a picture is passed over together with its outline.
    visuals.Prepare();
    for (SkinVisualsReference::VisualPart& part : visuals.visualParts)
        if (part.visualPart) visit(part, *part.visualPart);
}

} // namespace

void SkinUnit(SkinVisualsReference& visuals, const Data& data, int32_t level)
{
    SkinIfChanged(SkinWorldType::Unit, visuals, data, level, data.GetUnitHash(level));
}

void SkinTile(SkinVisualsReference& visuals, const Data& data, int32_t level)
{
    SkinIfChanged(SkinWorldType::Tile, visuals, data, level, data.GetTileHash(level));
}

void SkinImprovement(SkinVisualsReference& visuals, const Data& data, int32_t level)
{
    SkinIfChanged(SkinWorldType::Improvement, visuals, data, level, data.GetImprovementHash(level));
}

void ShowSprite(SkinVisualsReference& visuals, bool show)
{
    ForEachPicture(visuals, [&](auto&, Picture& picture) { picture.object.SetActive(show); });
}

void ShowOutline(SkinVisualsReference& visuals, bool show)
{
    ForEachPicture(visuals, [&](auto& part, Picture&) {
        if (part.outline) part.outline->object.SetActive(show);
    });
}

void ShowSpriteAndOutline(SkinVisualsReference& visuals, bool showSprite, bool showOutline)
{
    ShowSprite(visuals, showSprite);
    ShowOutline(visuals, showOutline);
}

void SetTint(SkinVisualsReference& visuals, Color color)
{
    ForEachPicture(visuals, [&](auto& part, Picture& picture) {
        if (part.tintable) SetColor(picture, color);
    });
}

void SetOutlineColor(SkinVisualsReference& visuals, Color color)
{
    // Outlines take the colour whether or not their part is tintable.
    ForEachPicture(visuals, [&](auto& part, Picture&) {
        if (part.outline) SetColor(*part.outline, color);
    });
}

void SetAlpha(SkinVisualsReference& visuals, float alpha)
{
    ForEachPicture(visuals, [&](auto&, Picture& picture) {
        if (IsOfUnit(picture)) picture.SetAlpha(alpha);
    });
}

void ColorizeUnit(SkinVisualsReference& visuals, Color overlay, float strength)
{
    ForEachPicture(visuals, [&](auto&, Picture& picture) {
        if (IsOfUnit(picture)) picture.SetOverlay(overlay, strength);
    });
}

Rect GetSpriteBounds(SkinVisualsReference& visuals)
{
    // Both corners start at the object's own place: a single picture from x = 2 to x = 4 gives 0
    // to 4.
    Vec2 low, high;
    ForEachPicture(visuals, [&](auto&, Picture& picture) {
        if (!IsOfUnit(picture)) return;
        const Rect world = picture.Bounds();
        const Vec2 center = visuals.object.ToLocal(world.Center()), half = world.Size() / 2;
        low = {std::min(low.x, center.x - half.x), std::min(low.y, center.y - half.y)};
        high = {std::max(high.x, center.x + half.x), std::max(high.y, center.y + half.y)};
    });
    return Rect::Between(low, high);
}

bool Covers(const SkinVisualsReference& visuals, Vec2 place)
{
    // Works without Prepare, since it needs neither names nor outlines. An outline does not widen
    // the area.
    return std::ranges::any_of(visuals.visualParts, [&](const SkinVisualsReference::VisualPart& part) {
        return part.visualPart && part.visualPart->object.IsActiveInTree() && part.visualPart->Covers(place);
    });
}

} // namespace SkinVisualsRenderer
