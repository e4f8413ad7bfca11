#include "stage/draw/PackAtlas.h"

#include "base/Format.h"
#include "stage/core/Notation.h"
#include "stage/draw/PackedPage.h"
#include "stage/system/Files.h"

#include <algorithm>
#include <optional>
#include <stdexcept>

namespace {

// The page is smaller by half up to three times when it is seen from afar. Whatever lies on whole cells with an empty one between
// never shines through to its neighbours.
constexpr int CELL = 8;
constexpr int LARGEST_PAGE = 8192;
constexpr int MARGIN = 4;       // the corners lie so far outside what can be seen: half a pixel from afar
constexpr uint32_t VISIBLE = 3; // less alpha than this is nothing

/// Whole pixels of a frame, from its upper left corner; the last ones are outside.
struct Area {
    int left, top, right, bottom;
    int Width() const { return right - left; }
    int Height() const { return bottom - top; }
};

/// How far the frame reaches beyond what covers at least half as much as the densest pixel.
Edges Overhang(const Pixels& pixels)
{
    uint32_t densest = 0;
    for (const uint32_t color : pixels.colors) densest = std::max(densest, color >> 24);
    Area sheet{pixels.width, pixels.height, 0, 0};
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < pixels.width; ++x)
            if ((pixels.At(x, y) >> 24) * 2 >= densest)
                sheet = {std::min(sheet.left, x), std::min(sheet.top, y), std::max(sheet.right, x + 1),
                         std::max(sheet.bottom, y + 1)};
    return {float(sheet.left), float(pixels.height - sheet.bottom), float(pixels.width - sheet.right), float(sheet.top)};
}

/// What of the frame has to lie on the page: all that can be seen.
Area UsedArea(const PictureToPack& picture)
{
    const Pixels& pixels = picture.pixels;
    if (picture.border != Edges()) return {0, 0, pixels.width, pixels.height};
    Area area{pixels.width, pixels.height, 0, 0};
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < pixels.width; ++x)
            if (pixels.Alpha(x, y) >= VISIBLE) {
                area.left = std::min(area.left, x), area.right = std::max(area.right, x + 1);
                area.top = std::min(area.top, y), area.bottom = y + 1;
            }
    return area;
}

struct Point {
    int x, y;
};

/// The largest triangle that can be cut off the corner (0, 0) of a box without touching the points, by its two sides. A best cut
/// always runs through two neighbouring points of the hull.
Point LargestCut(std::vector<Point>& points)
{
    std::sort(points.begin(), points.end(), [](Point a, Point b) { return a.x < b.x || (a.x == b.x && a.y < b.y); });
    std::vector<Point> hull; // those that look towards the corner
    for (const Point p : points) {
        if (!hull.empty() && p.y >= hull.back().y) continue;
        while (hull.size() > 1) {
            const Point a = hull[hull.size() - 2], b = hull.back();
            if (int64_t(b.x - a.x) * (p.y - a.y) > int64_t(b.y - a.y) * (p.x - a.x)) break;
            hull.pop_back();
        }
        hull.push_back(p);
    }
    Point best{0, 0};
    for (size_t i = 1; i < hull.size(); ++i) {
        const Point a = hull[i - 1], b = hull[i];
        const Point cut{a.x + a.y * (b.x - a.x) / (a.y - b.y), a.y + a.x * (a.y - b.y) / (b.x - a.x)};
        if (int64_t(cut.x) * cut.y > int64_t(best.x) * best.y) best = cut;
    }
    return best;
}

/// The box around what can be seen, with its four corners cut off as far as nothing is lost: at most eight corners.
std::vector<Point> Outline(const PictureToPack& picture, const Area& area)
{
    const Pixels& pixels = picture.pixels;
    if (picture.border != Edges())
        return {{area.left, area.top}, {area.right, area.top}, {area.right, area.bottom}, {area.left, area.bottom}};
    const Area box{area.left - MARGIN, area.top - MARGIN, area.right + MARGIN, area.bottom + MARGIN};
    std::vector<Point> edge; // the ends of each row, with the margin around them
    for (int y = area.top; y < area.bottom; ++y) {
        int first = area.left, last = area.right - 1;
        while (first <= last && pixels.Alpha(first, y) < VISIBLE) ++first;
        while (last > first && pixels.Alpha(last, y) < VISIBLE) --last;
        if (first > last) continue;
        for (const int x : {first - MARGIN, last + 1 + MARGIN})
            for (const int row : {y - MARGIN, y + 1 + MARGIN}) edge.push_back({x, row});
    }
    const auto cut = [&](bool right, bool bottom) {
        std::vector<Point> seen(edge);
        for (Point& p : seen) p = {right ? box.right - p.x : p.x - box.left, bottom ? box.bottom - p.y : p.y - box.top};
        return LargestCut(seen);
    };
    const Point leftTop = cut(false, false), rightTop = cut(true, false), rightBottom = cut(true, true),
                leftBottom = cut(false, true);
    const Point corners[] = {{box.left, box.top + leftTop.y},         {box.left + leftTop.x, box.top},
                             {box.right - rightTop.x, box.top},       {box.right, box.top + rightTop.y},
                             {box.right, box.bottom - rightBottom.y}, {box.right - rightBottom.x, box.bottom},
                             {box.left + leftBottom.x, box.bottom},   {box.left, box.bottom - leftBottom.y}};
    std::vector<Point> outline;
    for (const Point p : corners)
        if (outline.empty() || p.x != outline.back().x || p.y != outline.back().y) outline.push_back(p);
    if (outline.size() > 1 && outline.front().x == outline.back().x && outline.front().y == outline.back().y) outline.pop_back();
    return outline;
}

int Cells(int pixels) { return (pixels + CELL - 1) / CELL; }

/// Finds a place on a page of so many cells for each box: as high up as it fits, and there as far to the left. An empty cell
/// stays around each. Nothing when the page is too small.
std::optional<std::vector<Point>> Place(const std::vector<Area>& boxes, int width, int height)
{
    std::vector<Point> places;
    std::vector<int> filled(width, 1); // how far down each column is taken
    for (const Area& box : boxes) {
        const int w = Cells(box.Width()), h = Cells(box.Height());
        std::optional<Point> best;
        for (int x = 1; x + w < width; ++x) {
            const int y = *std::max_element(filled.begin() + x, filled.begin() + x + w + 1);
            if (y + h < height && (!best || y < best->y)) best = Point{x, y};
        }
        if (!best) return {};
        std::fill_n(filled.begin() + best->x, w + 1, best->y + h + 1);
        places.push_back(*best);
    }
    return places;
}

} // namespace

PackedAtlas PackAtlas(std::span<const PictureToPack> pictures)
{
    std::vector<const PictureToPack*> order;
    for (const PictureToPack& picture : pictures) order.push_back(&picture);
    std::sort(order.begin(), order.end(), [](auto* a, auto* b) { return a->name < b->name; });
    for (size_t i = 1; i < order.size(); ++i)
        if (order[i]->name == order[i - 1]->name)
            throw std::invalid_argument(Format("Two pictures are called {0}", order[i]->name));

    // The largest first, so that the small ones fill the gaps.
    std::vector<Area> areas;
    for (const PictureToPack* picture : order) areas.push_back(UsedArea(*picture));
    std::vector<size_t> byHeight;
    for (size_t i = 0; i < order.size(); ++i)
        if (areas[i].Width() > 0) byHeight.push_back(i);
    std::stable_sort(byHeight.begin(), byHeight.end(), [&](size_t a, size_t b) {
        return std::pair(areas[a].Height(), areas[a].Width()) > std::pair(areas[b].Height(), areas[b].Width());
    });
    std::vector<Area> boxes;
    for (const size_t i : byHeight) boxes.push_back(areas[i]);
    int width = 64, height = 64;
    std::optional<std::vector<Point>> places;
    while (!(places = Place(boxes, width / CELL, height / CELL))) {
        if (height == LARGEST_PAGE) throw std::length_error("The pictures do not fit on one page.");
        (width == height ? width : height) *= 2;
    }
    height = CELL; // the page ends one cell below its lowest picture
    for (size_t k = 0; k < boxes.size(); ++k) height = std::max(height, ((*places)[k].y + Cells(boxes[k].Height()) + 1) * CELL);

    PackedAtlas atlas{Pixels(width, height), {}};
    for (const PictureToPack* picture : order) {
        Sprite& sprite = atlas.sprites.emplace_back();
        sprite.name = picture->name;
        sprite.pivot = picture->pivot;
        sprite.perUnit = picture->perUnit;
        sprite.border = picture->border;
        if (sprite.border != Edges()) sprite.overhang = Overhang(picture->pixels);
        sprite.pixels = {0, 0, static_cast<float>(picture->pixels.width), static_cast<float>(picture->pixels.height)};
    }
    for (size_t k = 0; k < byHeight.size(); ++k) {
        const size_t i = byHeight[k];
        const Area& area = areas[i];
        const Pixels& from = order[i]->pixels;
        const Point to{(*places)[k].x * CELL, (*places)[k].y * CELL};
        for (int y = 0; y < area.Height(); ++y)
            std::copy_n(&from.colors[static_cast<size_t>(area.top + y) * from.width + area.left], area.Width(),
                        &atlas.page.At(to.x, to.y + y));
        Sprite& sprite = atlas.sprites[i];
        const Vec2 corner = {static_cast<float>(to.x - area.left), static_cast<float>(to.y - area.top)};
        sprite.pixels.x = corner.x;
        sprite.pixels.y = corner.y;
        std::vector<Vec2> outline;
        for (const Point p : Outline(*order[i], area))
            outline.push_back(corner + Vec2{static_cast<float>(p.x), static_cast<float>(p.y)});
        sprite.SetOutline(outline);
    }
    return atlas;
}

void WriteAtlas(const PackedAtlas& atlas, const std::filesystem::path& file)
{
    std::string text = "# Where each picture lies on the page beside this file, in its pixels from the upper left corner.\n";
    const auto list = [](std::initializer_list<float> numbers) {
        std::string text;
        for (const float number : numbers) text += Format("{0}{1}", text.empty() ? "(" : " ", number);
        return text + ")";
    };
    for (const Sprite& sprite : atlas.sprites) {
        const Rect& frame = sprite.pixels;
        text +=
            Format("Sprite name=\"{0}\" frame={1} pivot={2} perUnit={3}", sprite.name,
                   list({frame.x, frame.y, frame.width, frame.height}), list({sprite.pivot.x, sprite.pivot.y}), sprite.perUnit);
        if (const Edges& b = sprite.border; b != Edges()) text += " border=" + list({b.left, b.bottom, b.right, b.top});
        if (const Edges& o = sprite.overhang; o != Edges()) text += " overhang=" + list({o.left, o.bottom, o.right, o.top});
        text += " outline=[";
        for (const Vec2 corner : sprite.corners) {
            const Vec2 p = sprite.OnPage(corner);
            text += (text.back() == '[' ? "" : " ") + list({std::round(p.x), std::round(p.y)});
        }
        text += "]\n";
    }
    PackedPage(atlas.page).Write(std::filesystem::path(file).replace_extension(".page"));
    ReplaceFile(file, text);
}

namespace {

/// A line of an .atlas file.
struct SpriteLine {
    std::string name;
    Rect frame;
    Vec2 pivot;
    float perUnit = 100;
    Edges border, overhang;
    std::vector<Vec2> outline;
    FIELDS_OF(SpriteLine, name, frame, pivot, perUnit, border, overhang, outline)
};

} // namespace

std::vector<Sprite> ReadAtlas(const std::filesystem::path& file)
{
    const NotationReader reader(file.string());
    std::vector<Sprite> sprites;
    for (const Notation::Line& line : Notation::Read(ReadFile(file), file.string())) {
        SpriteLine read;
        for (const Notation::Assignment& field : line.fields) reader.ReadField(Describe<SpriteLine>(), &read, field);
        if (!(read.perUnit > 0)) reader.Fail(line.number, "perUnit must be above 0");
        Sprite& sprite = sprites.emplace_back();
        sprite.name = read.name;
        sprite.pixels = read.frame;
        sprite.pivot = read.pivot;
        sprite.perUnit = read.perUnit;
        sprite.border = read.border;
        sprite.overhang = read.overhang;
        sprite.SetOutline(read.outline);
    }
    return sprites;
}

Pixels CutOut(const Pixels& page, const Sprite& sprite)
{
    Pixels picture(static_cast<int>(sprite.pixels.width), static_cast<int>(sprite.pixels.height));
    const Rect seen = sprite.Bounds(); // beyond it there may be neighbours
    const Vec2 upperLeft = sprite.OnPage({seen.x, seen.y + seen.height}),
               lowerRight = sprite.OnPage({seen.x + seen.width, seen.y});
    const auto onPage = Rect::Between(upperLeft, lowerRight).Common(sprite.pixels);
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) {
            const Vec2 place = sprite.pixels.LowerLeft() + Vec2{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
            if (onPage.Contains(place)) picture.At(x, y) = page.At(static_cast<int>(place.x), static_cast<int>(place.y));
        }
    return picture;
}

Pixels CutOut(const PackedPage& page, const Sprite& sprite)
{
    const int top = std::max(0, static_cast<int>(std::floor(sprite.pixels.y)));
    const int bottom = std::min(page.Height(), static_cast<int>(std::ceil(sprite.pixels.y + sprite.pixels.height)));
    Sprite onPart = sprite;
    onPart.pixels.y -= static_cast<float>(top);
    return CutOut(page.Unpack(top, bottom), onPart);
}
