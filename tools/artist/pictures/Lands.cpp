/*
 * Paints two sheets out of finished pictures. One repeats a single ground picture over a square of
 * tiles; the other gives each tribe, or each skin, a small world of four tiles and a place in a
 * strip of tiny copies along the bottom. Tiles go onto the Table in falling order of x + y,
 * because what is put later covers what is already there, and the sheet is saved once everything
 * is on it.
 */
#include "tools/artist/pictures/Muster.h"
#include "tools/artist/pictures/motifs/Houses.h"

#include <string>

void DrawIsland(const Atelier& atelier, const std::string& ground, const std::string& file)
{
    constexpr int TILES = 5;
    Table table(atelier, 1240, 840);
    table.DrawNight(0);
    // Each row is a diagonal of equal x + y: row 8 holds only tile (4, 4), row 4 holds five tiles,
    // row 0 only (0, 0).
    for (int row = 2 * TILES - 2; row >= 0; row--)
        for (int x = 0; x < TILES; x++)
            if (int y = row - x; y >= 0 && y < TILES) table.Put(ground, Point{620, 680} + OnGround(x, y) * 250, 250);
    table.Save(file);
}

void DrawTribes(const Atelier& atelier, bool skins, const std::string& file)
{
    static constexpr const char* UNITS[] = {"warrior", "archer", "defender", "swordsman", "rider"};
    constexpr double BIG = 200, WIDE = 400, HIGH = 348;
    constexpr int ACROSS = 4;
    std::vector<const Look*> looks;
    for (const Look& look : atelier.GetLooks().All())
        if (look.IsSkin() == skins) looks.push_back(&look);
    // Rounds up, so 17 looks take (17 + 3) / 4 = 5 rows.
    const int down = (int(looks.size()) + ACROSS - 1) / ACROSS;
    Table table(atelier, int(WIDE * ACROSS), int(HIGH * down) + 130);
    table.DrawNight(46);
    for (int i = 0; i < int(looks.size()); i++) {
        const Look& look = *looks[size_t(i)];
        auto world = [&](Point at, double unit, auto place) {
            auto put = [&](const std::string& base, Point p) { table.Put(StyledName(atelier, base, look), p, unit); };
            for (Point tile : {Point{0.5, 0.5}, {-0.5, 0.5}, {0.5, -0.5}, {-0.5, -0.5}}) {
                const Point p = at + OnGround(tile.x, tile.y) * unit;
                put("ground", p);
                place(tile, p, put);
            }
        };
        auto town = [&](Point p, double unit) {
            for (const TownHouse& house : PlanTown(2, 4, true))
                table.Put(StyledName(atelier, "House_" + std::to_string(house.type), look), p + house.at * unit, unit);
        };
        // The division by ACROSS has to stay an integer one to give the row: look 5 stands in
        // column 1 of row 1, at (600, 548).
        const Point at{(i % ACROSS + 0.5) * WIDE, i / ACROSS * HIGH + 200};
        world(at, BIG, [&](Point tile, Point p, auto put) {
            if (tile.x > 0 && tile.y > 0)
                put("mountain", p);
            else if (tile.y > 0)
                put("Forest", p);
            else if (tile.x > 0)
                town(p, BIG);
            else
                PutUnit(table, UNITS[i % 5], look, p + Point{0, 0.08 * BIG}, BIG * 1.15);
        });
        table.Write(look.name, {at.x, at.y + 138}, 15, WHITE);
        // at the widest zoom, and mixed up: does everybody find home?
        constexpr double SMALL = 42 / 0.9622;
        const double step = table.width / double(looks.size());
        const Point low{(i + 0.5) * step, HIGH * down + 40};
        table.Put(StyledName(atelier, "ground", look), low, SMALL);
        town(low, SMALL);
        // Steps of five shuffle the heads against the towns: among 16 looks, head 3 lands in
        // column 15 and head 4 in column 4. Each column gets exactly one head as long as the count
        // is no multiple of five.
        table.Put(StyledName(atelier, "head", look), {(i * 5 % int(looks.size()) + 0.5) * step, HIGH * down + 100}, SMALL * 1.15);
    }
    table.Save(file);
}
