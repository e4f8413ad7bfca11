/*
 * Draws a darkened rim and a wrapping field of stars straight into the camera's view. LateUpdate
 * compares the view with the previous frame's, adds up the camera's travel and reports a change
 * only when there is one. PlacesInView turns that travel and each star's depth into screen places,
 * which Build scales and paints. A loaded map merely sets a flag, and the next late update strews
 * new stars.
 */
#include "client/assets/backdrops/BgStarContainerParalax.h"

#include "client/assets/backdrops/StarLook.h"
#include "client/core/events/GameEvents.h"
#include "client/core/seams/IMapScreen.h"
#include "client/core/seams/Seam.h"
#include "client/ui/paper/PaperSheet.h"
#include "stage/core/Object.h"
#include "stage/draw/Graphics.h"
#include "stage/draw/Window.h"
#include "stage/system/Chance.h"

static constexpr float FARTHEST_STAR = 0.5f, NEAREST_STAR = 1.8f;

void BgStarContainerParalax::Show()
{
    if (instance) instance->object.SetActive(true);
}

void BgStarContainerParalax::Hide()
{
    if (instance) instance->object.SetActive(false);
}

void BgStarContainerParalax::OnCreated()
{
    instance = this;
    mapLoaded = GameEvents::OnMapLoaded.Add(*this, [this] { timeToUpdateStars = true; });
}

void BgStarContainerParalax::LateUpdate()
{
    const Rect now = cam->Seen();
    const Vec2 size = Window::Size() * Seam<IMapScreen>::Get().InvertedScale();
    if (now != seen || size != points) {
        // Dividing by the camera's size makes the travel independent of zoom. The first frame has
        // no earlier view to measure from, so it adds nothing.
        if (!seen.IsEmpty()) previousCameraTranslation += (now.Center() - seen.Center()) / cam->size;
        seen = now;
        // This must compare with the old points, so they are replaced only afterwards.
        size == points ? Changed() : Remade(); // it takes more fibres to cover more
        points = size;
    }
    if (std::exchange(timeToUpdateStars, false)) Generate();
}

void BgStarContainerParalax::Generate()
{
    stars.resize(size_t(starCount));
    for (Star& one : stars)
        one = {{Chance::Between(-1, 1), Chance::Between(-1, 1)}, Chance::Between(FARTHEST_STAR, NEAREST_STAR)};
    Remade();
}

std::vector<Vec2> BgStarContainerParalax::PlacesInView() const
{
    constexpr float PACE = 0.15f;  // beside the map's, at depth 1
    constexpr float FIELD = 1.06f; // views wide, so that nobody sees a star change sides
    // Travel is in half heights, but a star's x is in half widths, hence the height / width
    // factor. A camera that moves by one full view height adds 2, which becomes 0.283 here and, at
    // depth 1, 0.15 of the screen's height below.
    const Vec2 way = previousCameraTranslation * Vec2{seen.height / seen.width, 1} * (PACE / FIELD);
    std::vector<Vec2> places;
    for (const Star& one : stars) {
        const Vec2 place = one.place - way * one.depth;
        // The remainder keeps each coordinate within -1 to 1, so a star that leaves at one end
        // returns at the other. Scaled by 0.53 around 0.5, that spans -0.03 to 1.03, and the jump
        // happens outside the view.
        places.push_back(Vec2{std::remainder(place.x, 2.0f), std::remainder(place.y, 2.0f)} * (FIELD / 2) + Vec2{0.5f, 0.5f});
    }
    return places;
}

/// It lies where the camera looks, wherever its object is.
void BgStarContainerParalax::Build(Triangles& triangles, const Matrix&) const
{
    constexpr float LARGEST = 24; // points of the interface
    BuildRim(triangles);
    if (!star || stars.empty()) return;
    const std::vector<Vec2> places = PlacesInView();
    // Sizes are given in interface points and converted to world units, so zooming leaves a star's
    // size on the screen alone.
    const float unitsPerPoint = seen.height / points.y;
    for (size_t i = 0; i < stars.size(); ++i) {
        const StarLook look = StarLook::Of((stars[i].depth - FARTHEST_STAR) / (NEAREST_STAR - FARTHEST_STAR));
        const float scale = LARGEST * look.size * unitsPerPoint / star->Size().x;
        triangles.Add(*star, Matrix::Of(seen.LowerLeft() + seen.Size() * places[i], 0, {scale, scale}),
                      Paint(tint.WithAlpha(tint.a * look.alpha)));
    }
}

/// Rings around the middle of the view, the last of them beyond its corners.
void BgStarContainerParalax::BuildRim(Triangles& triangles) const
{
    struct Ring {
        float radius, cover;
    };
    constexpr Ring RINGS[]{{0.3f, 0}, {0.6f, 0.13f}, {1, 0.52f}, {1.45f, 1}};
    constexpr uint16_t SPOKES = 24, CORNERS = SPOKES * std::size(RINGS);
    std::vector<uint16_t> quads;
    for (uint16_t i = 0; i < CORNERS - SPOKES; ++i) {
        // The neighbour wraps within its own ring: corner 23 joins 0, and 47 joins 24.
        const uint16_t beside = i - i % SPOKES + (i + 1) % SPOKES;
        quads.insert(quads.end(), {i, beside, uint16_t(i + SPOKES), beside, uint16_t(beside + SPOKES), uint16_t(i + SPOKES)});
    }
    const std::span<Vertex> corners = triangles.Add(Graphics::White(), CORNERS, quads);
    for (size_t i = 0; i < CORNERS; ++i) {
        const Ring ring = RINGS[i / SPOKES];
        // The rings are stretched to the view's proportions. The screen's corners lie at radius
        // 1.414, just inside the last ring at 1.45.
        const Vec2 outwards = Vec2::FromAngle(float(i % SPOKES) * 360 / SPOKES) * seen.Size() / 2;
        corners[i] = {seen.Center() + outwards * ring.radius, {}, Paint(rim.WithAlpha(rim.a * ring.cover))};
        corners[i].SetPlace({0.5f, 0.5f});
    }
    if (fibres && points != Vec2())
        PaperSheet::LayFibres(triangles, *fibres.Get(), {0, 0, points.x, points.y},
                              Matrix::Of(seen.LowerLeft(), 0, {seen.width / points.x, seen.height / points.y}), Paint());
}
