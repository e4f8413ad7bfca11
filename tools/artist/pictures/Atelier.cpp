/*
 * Draws any picture of the catalogue by its name and cuts it to size. The constructor reads looks
 * and lists and has AddAtlas bind each name to the one motif that claims it, with the fineness of
 * its atlas. Draw then looks up that task and goes to DrawSheets, or to DrawCard when no motif
 * claimed the name; both end in Trimmed, which cuts the sheet and moves the pivot along. Outlines
 * have no tasks of their own but are made from the form they belong to. After construction the
 * tasks are only read, which lets several threads draw from one Atelier.
 */
#include "tools/artist/pictures/Atelier.h"

#include "base/Format.h"
#include "stage/system/Files.h"

#include <pango/pangocairo.h>

#include <atomic>
#include <chrono>
#include <cmath>
#include <cstring>
#include <exception>
#include <stdexcept>
#include <thread>

namespace {

constexpr std::string_view OUTLINE = "_Outline";
// In units, so it grows with the fineness: at 176 pixels a unit an outline is 1.76 pixels wide.
constexpr double OUTLINE_WIDTH = 0.010;

/// How fine each atlas is, and how far a picture may reach around its pivot.
struct Measure {
    // Empty stands for all atlases not named before it.
    std::string_view atlas;
    double unit;
    Extent reach;
};
constexpr Extent ON_MAP{-0.80, -1.10, 0.80, 0.64};
// The first match wins, so the entry without a name must stay last.
constexpr Measure MEASURES[] = {
    {"Avatar", 704, {-0.26, -0.26, 0.26, 0.26}},   {"Heads", 704, {-0.24, -0.30, 0.24, 0.18}},
    {"UI", 200, {-0.32, -0.32, 0.32, 0.32}},       {"Extras", 200, {-0.32, -0.32, 0.32, 0.32}},
    {"StartScene", 128, {-0.1, -10.1, 20.1, 0.1}}, {"", 352, ON_MAP},
};

const Measure& MeasureOf(std::string_view atlas)
{
    for (const Measure& m : MEASURES)
        if (m.atlas == atlas || m.atlas.empty()) return m;
    throw std::logic_error("no measure for all others");
}

/// The picture that an outline belongs to.
std::string FormOf(const std::string& name)
{
    return name.ends_with(OUTLINE) ? name.substr(0, name.size() - OUTLINE.size()) : name;
}

// The last Cutout that shares the surface destroys it.
std::shared_ptr<cairo_surface_t> Own(cairo_surface_t* surface) { return {surface, cairo_surface_destroy}; }

/// The part of the picture in which something is visible; at least one pixel.
Cutout Trimmed(cairo_surface_t* surface, Point origin, double unit, bool whole)
{
    cairo_surface_flush(surface);
    int width = cairo_image_surface_get_width(surface), height = cairo_image_surface_get_height(surface);
    // The bounds start inside out, so a sheet on which nothing is found still has right <= left
    // afterwards. Right and bottom lie one past the last visible pixel.
    int stride = cairo_image_surface_get_stride(surface), left = width, top = height, right = 0, bottom = 0;
    const uint8_t* data = cairo_image_surface_get_data(surface);
    for (int y = 0; y < height; y++) {
        // In ARGB32 the top byte of each pixel is its opacity; 0 to 2 of 255 count as invisible,
        // so faint traces do not widen the cut.
        const uint32_t* row = reinterpret_cast<const uint32_t*>(data + y * stride);
        for (int x = 0; x < width; x++)
            if (row[x] >> 24 > 2) {
                left = std::min(left, x);
                right = std::max(right, x + 1);
                top = std::min(top, y);
                bottom = y + 1;
            }
    }
    // An empty sheet becomes one pixel, since later code needs a surface with a size. Anything
    // visible in the outermost row or column is taken as cut off, and a wider reach is needed.
    if (right <= left)
        left = top = 0, right = bottom = 1;
    else if (!whole && (left == 0 || top == 0 || right == width || bottom == height))
        throw std::runtime_error("it reaches beyond its sheet");
    if (whole) left = top = 0, right = width, bottom = height;
    cairo_surface_t* part = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, right - left, bottom - top);
    uint8_t* target = cairo_image_surface_get_data(part);
    // Row by row, because the narrower part has a stride of its own.
    for (int y = top; y < bottom; y++)
        std::memcpy(target + (y - top) * cairo_image_surface_get_stride(part), data + y * stride + left * 4,
                    size_t(right - left) * 4);
    cairo_surface_mark_dirty(part);
    // The pivot moves by what was cut away at the left and top, so it stays on the same spot of
    // the picture.
    return {"", Own(part), {origin.x - left, origin.y - top}, unit};
}

} // namespace

Atelier::Atelier(const std::string& folder)
    : looks(ReadFile(folder + "/tribes.txt"), ReadFile(folder + "/skins.txt")),
      atlases(ReadCatalogue(ReadFile(folder + "/catalogue.txt")))
{
    // The extras join before the tasks are made, so they are matched with motifs like the rest.
    for (CatalogueAtlas& extra : ReadCatalogue(ReadFile(folder + "/extras.txt"))) atlases.push_back(std::move(extra));
    for (const CatalogueAtlas& atlas : atlases) AddAtlas(atlas);
}

void Atelier::AddAtlas(const CatalogueAtlas& atlas)
{
    const Measure& measure = MeasureOf(atlas.name);
    for (const std::string& name : atlas.pictures) {
        // A name that stands in two atlases keeps the measure of the first, as catalogue atlases
        // come before the extras.
        if (name.ends_with(OUTLINE) || tasks.contains(name)) continue;
        Task task;
        task.unit = measure.unit;
        task.reach = measure.reach;
        // All motifs are tried even after a match, or a second claim would go unnoticed. The task
        // keeps a pointer to its motif, so the tables must outlive the Atelier.
        for (auto table : AllMotifs())
            for (const Motif& motif : table)
                if (auto match = MatchName(motif.names, name, looks)) {
                    if (task.motif)
                        throw std::runtime_error(Format("{0} and {1} both claim {2}", task.motif->names, motif.names, name));
                    task.motif = &motif;
                    task.match = *match;
                    if (motif.reach) task.reach = *motif.reach;
                }
        // Entered without a motif too: that is how Draw knows to make a card.
        tasks.emplace(name, task);
    }
}

bool Atelier::IsDrawn(const std::string& name) const
{
    auto found = tasks.find(FormOf(name));
    // A name without a task counts as drawn, since it never shows a card.
    return found == tasks.end() || found->second.motif;
}

bool Atelier::IsTint(const std::string& name) const
{
    auto found = tasks.find(name);
    return found != tasks.end() && found->second.match.tint;
}

// Looks through all tasks for a tint of the same motif, level and word. One with the same look
// ends the search; one without a look is kept in case no better one follows.
std::string Atelier::TintOf(const std::string& name) const
{
    auto found = tasks.find(name);
    if (found == tasks.end() || !found->second.motif || found->second.match.tint) return {};
    const Task& task = found->second;
    std::string common;
    for (auto& [other, o] : tasks) {
        if (o.motif != task.motif || !o.match.tint || o.match.level != task.match.level || o.match.word != task.match.word)
            continue;
        if (o.match.look == task.match.look) return other;
        if (!o.match.look) common = other;
    }
    return common;
}

Cutout Atelier::Draw(const std::string& name) const
{
    auto start = std::chrono::steady_clock::now();
    const bool outline = name.ends_with(OUTLINE);
    auto found = tasks.find(FormOf(name));
    Cutout cutout;
    try {
        if (found == tasks.end()) { // an outline that belongs to no picture is empty
            // Only an outline may lack a form; any other unknown name is an error.
            if (!outline) throw std::runtime_error("it is not in the catalogue");
            cutout = Trimmed(Paper(1, 1, 176).surface, {}, 176, true);
        } else if (found->second.motif)
            cutout = DrawSheets(found->second, outline, found->second.match.tint || !TintOf(found->first).empty());
        else
            cutout = DrawCard(name, found->second.unit / (outline ? 2 : 1));
    } catch (const std::exception& e) {
        throw std::runtime_error(Format("{0}: {1}", name, e));
    }
    cutout.name = name;
    if (found != tasks.end() && found->second.motif) cutout.border = found->second.motif->border;
    cutout.seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    return cutout;
}

// Runs the motif once with two sheets at hand and returns the one that was asked for. A picture
// and its tint share size and origin, so their pivots agree.
Cutout Atelier::DrawSheets(const Task& task, bool outline, bool tinted) const
{
    const bool tint = task.match.tint;
    const Match& match = task.match;
    // Outlines are made at half the fineness: 352 pixels a unit become 176.
    double unit = outline ? task.unit / 2 : task.unit;
    int width = int(std::lround((task.reach.right - task.reach.left) * unit)),
        height = int(std::lround((task.reach.bottom - task.reach.top) * unit));
    // Whole pixels, so that the pivot does not fall between two. On the map at 352, -0.80 gives
    // 281.6 and so 282.
    Point origin{std::round(-task.reach.left * unit), std::round(-task.reach.top * unit)};
    Paper paper(width, height, unit), coloured(width, height, unit);
    for (Paper* p : {&paper, &coloured}) {
        p->SetOrigin(origin.x, origin.y);
        // A shadow would count as part of the form and swell the outline.
        p->shadows = !outline;
    }
    if (tinted) paper.tint = &coloured;
    task.motif->draw({.d = {paper},
                      .look = match.look ? *match.look : looks.Neutral(),
                      .level = match.level,
                      .word = match.word,
                      .styled = match.look != nullptr,
                      .skin = match.skin,
                      .looks = &looks,
                      .names = task.motif->names});
    if (!outline) return Trimmed(tint ? coloured.surface : paper.surface, origin, unit, task.motif->whole);

    Paper grown(width, height, unit);
    grown.Ink(WHITE);
    // Stamps the form in white sixteen times around a circle, one step every 22.5 degrees, which
    // widens it by OUTLINE_WIDTH on all sides. The outline of a plain picture takes in both
    // sheets, that of a tint only the coloured one.
    for (Paper* form : {&paper, &coloured})
        if (form == &coloured || !tint)
            for (int i = 0; i < 16; i++)
                cairo_mask_surface(grown.canvas, form->surface, OUTLINE_WIDTH * unit * std::cos(i * M_PI / 8),
                                   OUTLINE_WIDTH * unit * std::sin(i * M_PI / 8));
    return Trimmed(grown.surface, origin, unit, false);
}

Cutout Atelier::DrawCard(const std::string& name, double unit) const
{
    Paper paper(int(0.42 * unit), int(0.32 * unit), unit);
    Point origin{0.2 * unit, 0.2 * unit};
    paper.SetOrigin(origin.x, origin.y);
    const Look* look = nullptr;
    for (const Look& l : looks.All())
        if (name.find(l.name) != std::string::npos) look = &l;
    paper.Lay(Box(-0.18, -0.18, 0.36, 0.26, 0.03), Hex(look ? look->player.colour : 0x8388C8), {});
    // The text is placed in pixels from the top left corner, not in units around the pivot.
    cairo_identity_matrix(paper.canvas);
    PangoLayout* layout = pango_cairo_create_layout(paper.canvas);
    PangoFontDescription* font = pango_font_description_from_string("Cantarell Bold");
    pango_font_description_set_absolute_size(font, 0.045 * unit * PANGO_SCALE);
    pango_layout_set_font_description(layout, font);
    pango_layout_set_width(layout, int(0.34 * unit * PANGO_SCALE));
    // Names have few or no spaces, so lines may break at any letter.
    pango_layout_set_wrap(layout, PANGO_WRAP_CHAR);
    pango_layout_set_text(layout, name.c_str(), -1);
    cairo_set_source_rgb(paper.canvas, 0.1, 0.08, 0.2);
    cairo_move_to(paper.canvas, 0.03 * unit, 0.03 * unit);
    pango_cairo_show_layout(paper.canvas, layout);
    pango_font_description_free(font);
    g_object_unref(layout);
    return Trimmed(paper.surface, origin, unit, true);
}

// The workers share one counter: each takes the next index and writes only to that place, so the
// results need no lock and keep the order of the names. Fewer than one job counts as one.
std::vector<Cutout> Atelier::Draw(const std::vector<std::string>& names, int jobs) const
{
    std::vector<Cutout> cutouts(names.size());
    std::atomic<size_t> next = 0;
    std::vector<std::exception_ptr> errors(size_t(std::max(1, jobs)));
    std::vector<std::thread> threads;
    for (std::exception_ptr& error : errors)
        threads.emplace_back([&] {
            // An exception that leaves a thread would end the program. Instead it is kept in the
            // worker's own slot; that worker stops while the others go on.
            try {
                for (size_t i; (i = next++) < names.size();) cutouts[i] = Draw(names[i]);
            } catch (...) {
                error = std::current_exception();
            }
        });
    // All must have ended before the errors are read or this function returns, as they work on its
    // local variables.
    for (std::thread& thread : threads) thread.join();
    for (std::exception_ptr& error : errors)
        if (error) std::rethrow_exception(error);
    return cutouts;
}
