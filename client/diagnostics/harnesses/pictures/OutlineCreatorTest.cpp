/*
 * Draws up to three pictures one after the other into targets of the same size and adds up their
 * cover in one Pixels. OnStarted sizes that from the joined bounds, bakes it into a texture and
 * lays it over the originals. The size of the pixels and the view in DrawSprite both include the
 * border, so they must change together.
 */
#include "client/diagnostics/harnesses/pictures/OutlineCreatorTest.h"

#include "base/Log.h"
#include "stage/draw/Graphics.h"
#include "stage/draw/Target.h"

static constexpr float PIXELS_PER_UNIT = 1056;

Rect OutlineCreatorTest::GetBounds() const
{
    Rect bounds;
    for (const Ref<Picture>& renderer : renderers) bounds = bounds.Joined(renderer->Bounds());
    return bounds;
}

void OutlineCreatorTest::DrawSprite(const Picture& renderer, const Rect& bounds, Pixels& outline) const
{
    const Rect own = renderer.Bounds();
    Log::Verbose("Sprite {0} at {1}, {2} with {3} x {4}", renderer.sprite.ToString(), own.x, own.y, own.width, own.height);
    // Pixels become units here: a border of 10 is 10 / 1056, about 0.0095.
    const Vec2 border{borderSize / PIXELS_PER_UNIT, borderSize / PIXELS_PER_UNIT};
    const std::unique_ptr<Target> target = Target::Make(outline.width, outline.height, false);
    if (!target) return;
    Triangles triangles;
    renderer.Build(triangles, renderer.object.World());
    target->Begin(CLEAR);
    triangles.Draw({Rect::Between(bounds.LowerLeft() - border, bounds.UpperRight() + border), outline.width, outline.height});
    const Pixels drawn = target->End()->Read();
    for (size_t i = 0; i < outline.colors.size(); ++i) {
        // The cover is the top byte. Where pictures overlap the sum stops at 255, so 200 and 100
        // give 255 and do not spill over. The product repeats the byte: 0x80 becomes 0x80808080.
        const uint32_t cover = std::min(255u, (outline.colors[i] >> 24) + (drawn.colors[i] >> 24));
        outline.colors[i] = cover * 0x01010101u; // white, multiplied by it
    }
}

void OutlineCreatorTest::OnStarted()
{
    if (!Graphics::IsOn()) return;
    const Rect bounds = GetBounds();
    // A length of one unit with a border of 10 gives 1056 + 20 = 1076 pixels.
    const auto side = [this](float length) { return static_cast<int>(std::ceil(length * PIXELS_PER_UNIT + 2 * borderSize)); };
    Pixels outline(side(bounds.width), side(bounds.height));
    Log::Verbose("pixelSize: {0} x {1}", outline.width, outline.height);
    for (size_t i = 0; i < std::min<size_t>(renderers.size(), 3); ++i) DrawSprite(*renderers[i], bounds, outline);
    const std::shared_ptr<Texture> baked = Texture::Make(outline);
    outlineTarget->SetSprite(baked->Whole());
    // Brings the baked picture from its own pixels per unit to those used here, so that it covers
    // the originals at their size.
    outlineTarget->object.SetScale(baked->Whole()->perUnit / PIXELS_PER_UNIT);
    outlineTarget->object.SetPosition(bounds.Center());
}
