/*
 * Composes pictures on a cairo image and writes contact sheets of them as PNG. A Table keeps the
 * canvas and a cache of cutouts by name; each picture is dyed if needed, scaled from its own
 * resolution and laid with its pivot on the wanted pixel. A sheet takes its names from the
 * catalogue, gives each a column and row, sizes the cells by the largest picture, then fills cell
 * after cell. The background has to be painted first, since it covers the canvas, and whatever is
 * laid later lies on top.
 */
#include "tools/artist/pictures/Sheet.h"

#include "base/Format.h"

#include <pango/pangocairo.h>

#include <array>
#include <cmath>
#include <set>
#include <stdexcept>

// The canvas is made from the surface, so the surface has to stay declared before it in the class:
// members are initialised in the order of declaration, not in the order of this list.
Table::Table(const Atelier& atelier, int width, int height)
    : atelier(atelier), width(width), height(height), surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height)),
      canvas(cairo_create(surface))
{}

// The canvas holds a reference of its own to the surface, so both have to be released. A copied
// Table would release them twice, hence the deleted copy constructor.
Table::~Table()
{
    cairo_destroy(canvas);
    cairo_surface_destroy(surface);
}

const Cutout& Table::Get(const std::string& name)
{
    // A name is drawn at its first use and kept as long as the Table. References into a std::map
    // stay valid when others are added, so a caller may hold one cutout while it fetches the next.
    auto found = cutouts.find(name);
    if (found == cutouts.end()) found = cutouts.emplace(name, atelier.Draw(name)).first;
    return found->second;
}

/// The picture in the player's colour, more or less grey.
static std::shared_ptr<cairo_surface_t> Dyed(const Cutout& cutout, const Dye& dye)
{
    // Without any change the cutout's own surface is shared instead of copied, so callers may only
    // read what they get. The alpha of the tint is not looked at here; Stretch applies it while
    // painting.
    if (dye.grey == 0 && dye.tint.r == 1 && dye.tint.g == 1 && dye.tint.b == 1) return cutout.surface;
    const int w = cutout.Width(), h = cutout.Height();
    std::shared_ptr<cairo_surface_t> dyed(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, w, h), cairo_surface_destroy);
    auto row = [](cairo_surface_t* surface, int y) {
        // The stride counts bytes, so it is added before the cast to whole pixels. Rows may be
        // longer than the width.
        return reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(surface) + y * cairo_image_surface_get_stride(surface));
    };
    for (int y = 0; y < h; y++)
        for (int x = 0; x < w; x++) {
            // Cairo keeps the colours of ARGB32 multiplied by alpha. A tint between 0 and 1 can
            // only lower them, so they stay within the alpha, which is carried over as it is.
            const uint32_t from = row(cutout.surface.get(), y)[x];
            const double r = (from >> 16 & 255) * dye.tint.r, g = (from >> 8 & 255) * dye.tint.g, b = (from & 255) * dye.tint.b;
            // The weights add up to 1, so grey stays grey and the light never exceeds the largest
            // channel.
            const double light = 0.2126 * r + 0.7152 * g + 0.0722 * b;
            // Grey moves each channel towards the light. Pure red, 255 0 0, has a light of 54.2;
            // at grey 0.5 it becomes 155 27 27.
            auto mixed = [&](double v) { return uint32_t(std::lround(v + (light - v) * dye.grey)); };
            row(dyed.get(), y)[x] = (from & 0xFF000000u) | mixed(r) << 16 | mixed(g) << 8 | mixed(b);
        }
    // The pixels were written past cairo, which has to be told before the surface serves as a
    // source.
    cairo_surface_mark_dirty(dyed.get());
    return dyed;
}

void Table::Put(const std::string& name, Point at, double unit, const Dye& dye, const std::optional<Extent>& window)
{
    const Cutout& cutout = Get(name);
    const std::shared_ptr<cairo_surface_t> picture = Dyed(cutout, dye);
    // Both units are in pixels, so a picture drawn at 352 to the unit and put at 44 shrinks to an
    // eighth. Pictures of different resolution thereby come out equally large on the map.
    double scale = unit / cutout.unit;
    cairo_save(canvas);
    // The window is clipped before the canvas is moved and scaled, so it counts in pixels of the
    // table and not of the picture.
    if (window) {
        cairo_rectangle(canvas, window->left, window->top, window->right - window->left, window->bottom - window->top);
        cairo_clip(canvas);
    }
    cairo_translate(canvas, at.x, at.y);
    // The pivot already lies at zero, so a negative scale mirrors the picture about its pivot and
    // it stays in place.
    cairo_scale(canvas, dye.mirrored ? -scale : scale, scale);
    cairo_set_source_surface(canvas, picture.get(), -cutout.origin.x, -cutout.origin.y);
    // The filter belongs to the source pattern, which the line above has just made anew; set
    // earlier, it would be lost.
    cairo_pattern_set_filter(cairo_get_source(canvas), CAIRO_FILTER_GOOD);
    cairo_paint(canvas);
    cairo_restore(canvas);
}

// Cuts picture and box into three by three patches and paints each with its own scale: corners
// keep their size, edges stretch one way, the middle both ways. Each patch divides by its span in
// the picture, so the border must be above zero, and picture and box must be larger than their two
// borders.
void Table::Stretch(const std::string& name, double x, double y, double width, double height, Colour tint)
{
    const Cutout& cutout = Get(name);
    const std::shared_ptr<cairo_surface_t> picture = Dyed(cutout, {.tint = tint});
    // A unit counts as 100 pixels on the screen. With a border of 0.2 and a unit of 200, an edge
    // of 40 pixels in the picture becomes a corner of 20.
    const double edge = cutout.border * cutout.unit, corner = cutout.border * 100; // in its pixels, and on the screen
    const double across[] = {0, edge, cutout.Width() - edge, double(cutout.Width())},
                 down[] = {0, edge, cutout.Height() - edge, double(cutout.Height())};
    const double toX[] = {x, x + corner, x + width - corner, x + width}, toY[] = {y, y + corner, y + height - corner, y + height};
    for (int i = 0; i < 3; i++)
        for (int j = 0; j < 3; j++) {
            cairo_save(canvas);
            // The whole picture is painted for every patch, shifted so that the wanted part falls
            // here; without the clip the other parts would spill over the neighbours.
            cairo_rectangle(canvas, toX[i], toY[j], toX[i + 1] - toX[i], toY[j + 1] - toY[j]);
            cairo_clip(canvas);
            cairo_translate(canvas, toX[i], toY[j]);
            cairo_scale(canvas, (toX[i + 1] - toX[i]) / (across[i + 1] - across[i]),
                        (toY[j + 1] - toY[j]) / (down[j + 1] - down[j]));
            cairo_set_source_surface(canvas, picture.get(), -across[i], -down[j]);
            cairo_pattern_set_filter(cairo_get_source(canvas), CAIRO_FILTER_GOOD);
            // Dyed leaves the tint's alpha out, so the transparency is applied here, to each
            // patch.
            if (tint.a < 1)
                cairo_paint_with_alpha(canvas, tint.a);
            else
                cairo_paint(canvas);
            cairo_restore(canvas);
        }
}

// Drawn pixel for pixel, without cache, dye or scale. This relies on the other methods restoring
// the canvas, for a leftover transformation would move it.
void Table::Put(const Paper& paper, Point at)
{
    cairo_set_source_surface(canvas, paper.surface, at.x, at.y);
    cairo_paint(canvas);
}

void Table::Write(const std::string& text, Point at, double size, Colour colour, int align)
{
    PangoLayout* layout = pango_cairo_create_layout(canvas);
    PangoFontDescription* font = pango_font_description_from_string("Cantarell Bold");
    // An absolute size is in pixels of the canvas, so the height of the letters doesn't depend on
    // a resolution in dots per inch.
    pango_font_description_set_absolute_size(font, size * PANGO_SCALE);
    pango_layout_set_font_description(layout, font);
    pango_layout_set_text(layout, text.c_str(), -1);
    int w, h;
    pango_layout_get_pixel_size(layout, &w, &h);
    cairo_set_source_rgba(canvas, colour.r, colour.g, colour.b, colour.a);
    // The measured width is shifted by 0, a half or a whole: for text 80 wide, align -1 moves it
    // by 0, align 0 by 40 and align 1 by 80 to the left. The height is centred in each case.
    cairo_move_to(canvas, at.x - w * (1 + align) / 2.0, at.y - h / 2.0);
    pango_cairo_show_layout(canvas, layout);
    pango_font_description_free(font);
    g_object_unref(layout);
}

void Table::DrawNight(int stars)
{
    if (stars == 0) {
        cairo_set_source_rgb(canvas, 0.19, 0.20, 0.42);
        return cairo_paint(canvas);
    }
    // The light starts a little left of and above the middle and is fully dark at 0.62 of the
    // longer side. Beyond that the gradient goes on in its last colour, so the corners are filled
    // too.
    cairo_pattern_t* sky =
        cairo_pattern_create_radial(width * 0.42, height * 0.38, 0, width * 0.5, height * 0.5, std::max(width, height) * 0.62);
    cairo_pattern_add_color_stop_rgb(sky, 0, 0.27, 0.29, 0.56);
    cairo_pattern_add_color_stop_rgb(sky, 1, 0.09, 0.10, 0.26);
    cairo_set_source(canvas, sky);
    cairo_paint(canvas);
    cairo_pattern_destroy(sky);
    // A fixed seed gives the same sky at each call. The order in which numbers are taken is part
    // of that: x, y, then the size of the star.
    Chance chance(3);
    for (int i = 0; i < stars; i++) {
        Point at{chance.In(0, width), chance.In(0, height)};
        // The first line_to of an empty path only sets its start, and filling closes and clears
        // the path, so each star begins afresh.
        for (Point p : Star(at, 4, chance.In(3, 9), 1.5)) cairo_line_to(canvas, p.x, p.y);
        cairo_set_source_rgba(canvas, 0.80, 0.82, 0.96, 0.75);
        cairo_fill(canvas);
    }
}

void Table::Save(const std::string& file, double scale) const
{
    // The file has no alpha. Fractions of a pixel are cut off: 1001 pixels at scale 0.5 become
    // 500.
    cairo_surface_t* saved = cairo_image_surface_create(CAIRO_FORMAT_RGB24, int(width * scale), int(height * scale));
    cairo_t* c = cairo_create(saved);
    cairo_scale(c, scale, scale);
    cairo_set_source_surface(c, surface, 0, 0);
    cairo_pattern_set_filter(cairo_get_source(c), CAIRO_FILTER_GOOD);
    cairo_paint(c);
    // The result is kept until canvas and surface are released, so that the exception leaks
    // nothing.
    const cairo_status_t status = cairo_surface_write_to_png(saved, file.c_str());
    cairo_destroy(c);
    cairo_surface_destroy(saved);
    if (status != CAIRO_STATUS_SUCCESS) throw std::runtime_error("can't write " + file);
}

namespace {

// Matches the whole name, upper and lower case apart, by taking equal first letters off both. A
// star tries each length it could swallow, from nothing to the rest: "*Temple_*" fits "Ice
// Temple_2" once the first star has taken four letters.
bool FitsPattern(std::string_view pattern, std::string_view name)
{
    if (pattern.empty()) return name.empty();
    if (pattern.front() != '*')
        return !name.empty() && pattern.front() == name.front() && FitsPattern(pattern.substr(1), name.substr(1));
    for (size_t i = 0; i <= name.size(); i++)
        if (FitsPattern(pattern.substr(1), name.substr(i))) return true;
    return false;
}

// Columns of a sheet before it goes on below; DrawAvatars has its own number of the same name.
constexpr int ACROSS = 8;

/// "Farm|*Temple_*" fits what fits one of them.
bool FitsAny(std::string_view patterns, std::string_view name)
{
    // Without a bar, end is npos and the first part is the whole text. The test for npos then ends
    // the recursion.
    const size_t end = patterns.find('|');
    return FitsPattern(patterns.substr(0, end), name) || (end != patterns.npos && FitsAny(patterns.substr(end + 1), name));
}

/// Most things stand on open ground, some on something else.
struct Standing {
    // The name must begin with start. For mountain and Forest the terrain is only the first half
    // of a picture's name, PutGround adds the tribe; the others are names as they stand.
    std::string_view start, terrain;
};
constexpr Standing STANDINGS[] = {{"Mountain Temple", "mountain"},
                                  {"Mine", "mountain"},
                                  {"ResourceGFX_metal", "mountain"},
                                  {"Forest Temple", "Forest"},
                                  {"Lumber Hut", "Forest"},
                                  {"Port", "water"},
                                  {"Water Temple", "water"},
                                  {"Aqua Farm", "water"},
                                  {"algae", "water"},
                                  {"atoll", "water"},
                                  {"bridge", "water"},
                                  {"ResourceGFX_fish", "water"},
                                  {"ResourceGFX_whale", "ocean"},
                                  {"routes", "water"},
                                  {"ResourceGFX_starfish", "ocean"},
                                  {"ResourceGFX_aquacrop", "water"},
                                  {"shoreline", "water"},
                                  {"Ice Temple", "ice"},
                                  {"ice_bank", "ice"},
                                  {"iceport", "ice"},
                                  {"unit_boat", "water"},
                                  {"unit_ship", "water"}};

std::string_view TerrainUnder(std::string_view name)
{
    for (const Standing& standing : STANDINGS)
        if (name.starts_with(standing.start)) return standing.terrain;
    return "";
}

/// The last tribe or skin in a name.
const Look* StyleOf(std::string name, const Looks& looks)
{
    // The underscore in front lets a name that begins with a style be found like one that has it
    // further on. If several looks fit, the one later in looks.All() wins.
    name = "_" + name;
    const Look* style = nullptr;
    for (const Look& look : looks.All())
        if (name.find("_" + look.name) != name.npos) style = &look;
    return style;
}

std::vector<std::string> ChooseNames(const Atelier& atelier, const std::string& names)
{
    std::vector<std::string> chosen;
    std::set<std::string> known;
    // Names come in the order of the catalogue, once each even if several atlases hold them. Tints
    // are left out, as DrawCell lays them under their pictures. Outlines are taken only if the
    // whole request ends in "_Outline".
    for (const CatalogueAtlas& atlas : atelier.Atlases())
        for (const std::string& name : atlas.pictures)
            if (FitsAny(names, name) && !atelier.IsTint(name) && (names.ends_with("_Outline") || !name.ends_with("_Outline")) &&
                known.insert(name).second)
                chosen.push_back(name);
    // An empty choice ends here, which SheetCells relies on when it reads the first picture.
    if (chosen.empty()) throw std::runtime_error("no picture is called " + names);
    return chosen;
}

struct SheetPlace {
    int column, row;
};

/// Styles go across and the rest of the name down; a family without styles fills rows.
std::vector<SheetPlace> Arrange(const std::vector<std::string>& names, const Looks& looks)
{
    const auto isStyled = [&](const std::string& name) { return StyleOf(name, looks) != nullptr; };
    // More than half must have a style: 3 of 4, or 3 of 5. A few chance hits don't turn a plain
    // family into a table of styles.
    const bool styled = std::count_if(names.begin(), names.end(), isStyled) > int(names.size()) / 2;
    std::vector<std::string> rows, columns;
    // Gives the index of a value and appends it if it is new, so rows and columns stand in the
    // order of first appearance.
    const auto placeIn = [](std::vector<std::string>& list, const std::string& value) {
        auto found = std::find(list.begin(), list.end(), value);
        if (found == list.end()) found = list.insert(list.end(), value);
        return int(found - list.begin());
    };
    std::vector<SheetPlace> places;
    for (int i = 0; i < int(names.size()); i++) {
        const Look* style = StyleOf(names[size_t(i)], looks);
        std::string rest = names[size_t(i)];
        // The star makes siblings share a row: with looks A and B, "Hut_A_1" and "Hut_B_1" both
        // become "Hut_*_1". StyleOf has found the style in this name, so find can't fail.
        if (style) rest.replace(rest.find(style->name), style->name.size(), "*");
        places.push_back(styled ? SheetPlace{placeIn(columns, style ? style->name : "-"), placeIn(rows, rest)}
                                : SheetPlace{i % ACROSS, i / ACROSS});
    }
    std::set<int> used;
    for (SheetPlace& place : places) { // more styles than fit side by side go on below
        // With 3 rows, column 10 in row 1 goes to row 4, column 2. The row must be computed first,
        // while the column still has its full value.
        place.row += place.column / ACROSS * int(rows.size());
        place.column %= ACROSS;
        used.insert(place.row);
    }
    // Wrapped blocks can leave rows without a picture. Each row becomes its position among the
    // used ones: of 0, 1 and 4, the last becomes 2.
    for (SheetPlace& place : places) place.row = int(std::distance(used.begin(), used.find(place.row)));
    return places;
}

/// All cells are as large as the largest picture needs: its name, the picture, and below it how small it is on the map.
struct SheetCells {
    SheetCells(const Atelier& atelier, const std::vector<Cutout>& pictures) : unit(pictures[0].unit)
    {
        bool tinted = false;
        for (const Cutout& c : pictures) {
            // Reaches are measured from the pivot to each side, with 8 pixels to spare, so all
            // pivots of a sheet line up whatever the shape of the pictures.
            left = std::max(left, c.origin.x + 8), right = std::max(right, c.Width() - c.origin.x + 8);
            up = std::max(up, c.origin.y + 8), low = std::max(low, c.Height() - c.origin.y + 8);
            tinted = tinted || !atelier.TintOf(c.name).empty();
        }
        width = std::max(left + right, IsOfMap() ? 150.0 : 90.0);
        // The strip holds the two small copies in 44 pixels; tinted pictures need 170 for four
        // further rows of player colours. The height below depends on it.
        small = !IsOfMap() ? 0 : tinted ? 170 : 44;
        height = NAME + up + low + small;
    }
    // Pictures with this unit get ground, wider cells and small copies; others are shown alone.
    bool IsOfMap() const { return unit == 352; }

    static constexpr double NAME = 18;
    double unit, width, height, small;
    double left = 26, right = 26, up = 26, low = 20; // how far the pictures reach around their pivots
};

/// What the picture stands on.
void PutGround(Table& table, const std::string& name, const std::string& tribe, Point at, double unit, double grey,
               const std::optional<Extent>& window = {})
{
    // "Port" is put on "water" alone, while "Mine" gets the tribe's ground first and its mountain
    // on that.
    const std::string terrain(TerrainUnder(name));
    const bool isLand = terrain.empty() || terrain == "mountain" || terrain == "Forest";
    if (!isLand) return table.Put(terrain, at, unit, {.grey = grey}, window);
    table.Put("ground_" + tribe, at, unit, {.grey = grey}, window);
    if (!terrain.empty()) table.Put(terrain + "_" + tribe, at, unit, {.grey = grey}, window);
}

void DrawCell(Table& table, const SheetCells& cells, SheetPlace place, const Cutout& picture)
{
    const Looks& looks = table.atelier.GetLooks();
    const std::string &name = picture.name, tint = table.atelier.TintOf(name);
    const Look* style = StyleOf(name, looks);
    const std::string tribe = style ? style->tribe : "ovaro";
    const Colour player = Hex(style ? style->player.colour : 0xEE2E64);
    // Pictures 330 pixels wide or more get no ground beneath them.
    const bool stands = cells.IsOfMap() && picture.Width() < 330;
    const Extent cell{place.column * cells.width, place.row * cells.height, (place.column + 1) * cells.width,
                      (place.row + 1) * cells.height};
    const double middle = (cell.left + cell.right) / 2;

    // Width beyond what the pictures need is split evenly: reaches of 26 and 26 in a cell of 90
    // leave 38, so the pivot moves 19 to the right.
    const Point pivot{cell.left + cells.left + (cells.width - cells.left - cells.right) / 2,
                      cell.top + SheetCells::NAME + cells.up};
    if (stands)
        PutGround(table, name, tribe, pivot, cells.unit, 0,
                  Extent{cell.left + 2, cell.top + SheetCells::NAME, cell.right - 2, cell.bottom - cells.small});
    // The tint lies under its picture and is the part that takes the player's colour.
    if (!tint.empty()) table.Put(tint, pivot, cells.unit, {.tint = player});
    table.Put(name, pivot, cells.unit);
    // Long names get smaller letters: 30 characters in a cell of 150 are written at 8.5, while up
    // to 19 keep the full 13.
    table.Write(name, {middle, cell.top + 9}, std::min(13.0, cells.width / double(name.size()) * 1.7), {0.85, 0.87, 1, 1});
    if (cells.small == 0) return;

    const auto putSmall = [&](double x, double y, Colour colour, double grey) { // 42 pixels a tile
        constexpr double SMALL = 42 / 0.9622;
        const Point at{middle + x, cell.bottom - y};
        if (stands) PutGround(table, name, tribe, at, SMALL, grey);
        if (!tint.empty()) table.Put(tint, at, SMALL, {.tint = colour, .grey = grey});
        table.Put(name, at, SMALL, {.grey = grey});
    };
    putSmall(-24, cells.small - 28, player, 0);
    putSmall(24, cells.small - 28, player, 0.5); // as a foreign land
    // Four rows of four, 34 pixels apart across and 30 down, the first 66 below the top of the
    // strip. TribeNames must have at least sixteen entries.
    for (int k = 0; !tint.empty() && k < 16; k++)
        putSmall((k % 4 - 1.5) * 34, cells.small - 66 - k / 4 * 30, Hex(looks.Get(TribeNames()[size_t(k)]).player.colour), 0);
}

} // namespace

void DrawSheet(const Atelier& atelier, const std::string& names, const std::string& file, int jobs, double scale)
{
    const std::vector<std::string> chosen = ChooseNames(atelier, names);
    const std::vector<SheetPlace> places = Arrange(chosen, atelier.GetLooks());
    // Names, places and cutouts belong together by index. These cutouts give measures and names;
    // what is painted comes from the table's own cache.
    const std::vector<Cutout> cutouts = atelier.Draw(chosen, jobs);
    const SheetCells cells(atelier, cutouts);
    int across = 0, down = 0;
    for (const SheetPlace& place : places) across = std::max(across, place.column + 1), down = std::max(down, place.row + 1);
    Table table(atelier, int(across * cells.width), int(down * cells.height));
    table.DrawNight(0);
    for (size_t i = 0; i < chosen.size(); i++) DrawCell(table, cells, places[i], cutouts[i]);
    table.Save(file, scale);
}

// Lays 45 faces from numbered parts. The parts repeat after different numbers of faces, so
// neighbours differ in most of them, and the order of the calls is the order of the layers from
// skin to hair.
void DrawAvatars(const Atelier& atelier, const std::string& file)
{
    constexpr uint32_t SKINS[] = {0xF6D7C3, 0xEFC3A0, 0xE0A885, 0xC98B62, 0xA96B45, 0x87513F},
                       HAIR[] = {0x1E1A28, 0x4B2E20, 0x7A4A2A, 0xA8683A, 0xE8D27A, 0xB5422A};
    constexpr int ACROSS = 9, DOWN = 5, SIZE = 170;
    Table table(atelier, ACROSS * SIZE, DOWN * SIZE);
    table.DrawNight(0);
    for (int i = 0; i < ACROSS * DOWN; i++) {
        const Point at{(i % ACROSS + 0.5) * SIZE, (i / ACROSS + 0.5) * SIZE};
        // Face 7, for instance, gets eyes 3 and top 8; the eyes leave out number 5.
        const int eyes = std::array{1, 2, 3, 4, 6}[size_t(i % 5)], top = 1 + i % 17;
        auto put = [&](const std::string& name, Colour tint = WHITE) { table.Put(name, at, SIZE / 0.5, {.tint = tint}); };
        put("0_1", Hex(SKINS[i % 6]));
        put(Format("1_{0}", eyes));
        put(Format("2_{0}", 1 + i % 12));
        put(Format("3_{0}", 1 + i / 3 % 7));
        // These tops are pictures to be tinted and take a hair colour, the others are used as they
        // are. Skin and hair use the same index, so a skin tone always meets the same hair colour.
        if (top == 8 || top == 9 || top > 13)
            put(Format("4_{0}_tint", top), Hex(HAIR[i % 6]));
        else
            put(Format("4_{0}", top));
    }
    table.Save(file);
}
