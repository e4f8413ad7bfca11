/*
 * Copies the pictures of a map object into a container of the interface. PicturesOf lists them
 * from back to front, IsCopied sorts out what is not wanted, and Copy makes an image for each
 * sprite, placed by AddImage and WayOf. Centre then moves all copies together, which needs them
 * all to be there. Images are added in the order of the list, so the container's children keep it.
 */
#include "client/assets/pictures/UISpriteDuplicator.h"

#include "client/assets/pictures/MapImage.h"
#include "client/mapview/cities/CityRenderer.h"
#include "client/mapview/tiles/Building.h"
#include "client/mapview/tiles/Tile.h"

#include <algorithm>

namespace UISpriteDuplicator {
namespace {

/// From the back to the front. What can be joined knows its own order.
std::vector<Picture*> PicturesOf(const Object& source)
{
    std::vector<QuennoriaSpriteRenderer*> listed;
    if (const Tile* const tile = source.Get<Tile>())
        listed = tile->SortedSpriteRenderers();
    else if (const CityRenderer* const town = source.Get<CityRenderer>())
        listed = town->GetSpriteRenderers();
    else if (Building* const building = source.Get<Building>())
        building->AddSpriteRenderersTo(listed);
    // A tile, town or building that has listed nothing goes on to the plain search below.
    if (!listed.empty()) return {listed.begin(), listed.end()};

    std::vector<Picture*> pictures = source.Below<Picture>();
    std::ranges::sort(pictures, {}, [](const Picture* p) { return std::tuple(p->layer.Place(), p->order, p->Age()); });
    return pictures;
}

bool IsCopied(const Picture& picture, const SpriteDuplicationData& data)
{
    const std::string& layer = picture.layer.ToString();
    if (layer == "CityStatusDisplays" || layer == data.excludeSortingLayer) return false;
    if (!data.withOutlines && picture.sprite && picture.sprite->name.ends_with("_Outline")) return false;
    // The walk ends before the source, whose own switch is not asked here.
    for (const Object* at = &picture.object; at && data.source != at; at = at->Parent())
        if (!at->IsActive()) return false;
    // What lies on the ground is switched off only while its tile shows it, joined with the rest.
    return picture.IsEnabled() || dynamic_cast<const QuennoriaSpriteRenderer*>(&picture);
}

/// From the places of its sprite to those of the container. The source keeps the side to which it looks, but not its size or
/// angle, which change while it moves.
Matrix WayOf(const Picture& picture, const SpriteDuplicationData& data)
{
    const Object& source = *data.source;
    const float units = MapImage::UNITS * data.scale;
    // Of the source's scale only the sign of x counts: with a data scale of 1, both -0.5 and -2
    // become -100.
    const Matrix toCanvas = Matrix::Of({}, 0, {std::copysign(units, source.scale.x), units});
    Matrix way = Matrix::Of({}, 0, {picture.flipX ? -1.0f : 1.0f, picture.flipY ? -1.0f : 1.0f});
    for (const Object* at = &picture.object; at && at != &source; at = at->Parent())
        way = Matrix::Of(at->position, at->angle, at->scale) * way;
    return toCanvas * way;
}

/// Its box is as large as it is seen and turns around its middle, so that whoever measures boxes measures the picture.
Image& AddImage(const Picture& picture, const Sprite& sprite, const SpriteDuplicationData& data)
{
    const Matrix way = WayOf(picture, data);
    // A negative determinant means that the picture is mirrored.
    const bool isMirrored = way.x.x * way.y.y < way.x.y * way.y.x;
    constexpr Vec2 MIDDLE{0.5f, 0.5f};
    Image& image = MapImage::Make(picture.object.name, &sprite, data.container->object);
    Box& box = *image.object.Get<Box>();
    box.SetPivot(MIDDLE);
    box.SetSize(sprite.Size() * Vec2{way.x.Length(), way.y.Length()});
    // With a pivot of (0.5, 0) and a size of 1 by 2, the middle lies one unit above the pivot
    // before way is applied.
    box.SetPosition(way * ((MIDDLE - sprite.pivot) * sprite.Size()) + data.offset);
    image.object.SetScale({isMirrored ? -1.0f : 1.0f, 1});
    // A flip in x alone gives a way.x of (-100, 0). Negated, its angle is 0 and the scale of -1
    // does the mirroring; with an angle of 180 as well, the picture would stand on its head.
    image.object.SetAngle((isMirrored ? -way.x : way.x).Angle());
    return image;
}

void Copy(const Picture& picture, const SpriteDuplicationData& data)
{
    const auto* const onGround = dynamic_cast<const QuennoriaSpriteRenderer*>(&picture);
    const auto add = [&](const Sprite* sprite, Color tint, Color overlay) {
        if (!sprite) return;
        Image& image = AddImage(picture, *sprite, data);
        image.SetTint(onGround || data.forceFullAlpha ? tint.WithAlpha(1) : tint);
        // What lies on the ground shows its alpha as grey: an alpha of 0.3 becomes a grey of 0.7
        // on an opaque image.
        image.SetGrey(onGround ? 1 - tint.a : 0);
        image.SetOverlay(overlay);
    };
    add(picture.sprite, picture.tint, picture.overlay.WithAlpha(picture.overlayStrength));
    if (onGround)
        for (const MeshDescription& one : onGround->Sprites())
            add(one.sprite, one.color * picture.tint, one.overlayColor.WithAlpha(one.overlayStrength));
}

void Centre(UIDuplicatedSprites& container, Vec2 offset)
{
    Rect around;
    for (const Object* const copy : container.object.Children()) {
        const Box& box = *copy->Get<Box>();
        around = around.Joined(Rect::Between(box.LowerLeftEdge(), box.UpperRightEdge()));
    }
    // Copies taller than the box reach out above it, not below: without an offset, 300 in a box of
    // 200 are raised by 50 from the middle.
    const float extra = std::max(0.0f, (around.height - container.rectTransform().Local().height) / 2);
    // The copies already lie at the offset; taking away their centre removes it, so that it counts
    // only once.
    const Vec2 shift = offset + Vec2{0, extra} - around.Center();
    for (const Object* const copy : container.object.Children()) {
        Box& box = *copy->Get<Box>();
        box.SetPosition(box.position + shift);
    }
    // The place of the source was at the offset before the shift.
    container.origin = offset + shift;
}

} // namespace

void RenderSprites(const SpriteDuplicationData& data)
{
    data.container->Clear();
    if (!data.source) return;
    for (const Picture* const picture : PicturesOf(*data.source))
        if (IsCopied(*picture, data)) Copy(*picture, data);
    Centre(*data.container, data.offset);
}

} // namespace UISpriteDuplicator
