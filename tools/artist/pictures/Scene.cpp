/*
 * Composes test pictures from finished atlas pictures: a small model map with two tribes, an
 * island of one ground, and a sheet that compares the looks. Tiles are painted from the farthest
 * row to the nearest, so near things cover far ones. Within a tile the order is ground, shore, far
 * borders, roads, what grows or stands there, near borders and last the unit. City plates and
 * health badges follow after all tiles, so that nothing hides them.
 */
#include "tools/artist/pictures/Muster.h"
#include "tools/artist/pictures/motifs/Houses.h"

#include <algorithm>
#include <cctype>
#include <string>

/// The model map, put together as the game does it: by names, pivots, tints and outlines alone. It shows whether the frames are right.
namespace {

constexpr int SIDE = 6, WIDTH = 1640, HEIGHT = 1150;
constexpr double UNIT = 272;

/// The first row is the farthest; x grows to the upper right, y to the upper left. ~ water, ? not explored, m mountain, f forest, g field,
/// c city, r fruit, p grain; capital letters: the other tribe's land.
const char* const MAP[SIDE] = {"mg~~??", "fcg~~?", "fgr~~M", "gp~~GF", "~~~GCG", "~~~FGG"};

// A unit on tile x, y; `other` gives it the second look, and `canAct` an outline. On an unexplored
// tile the unit itself would be left out, but its badge would still be drawn.
struct Standing {
    int x, y;
    const char* unit;
    bool other;
    const char* health;
    bool canAct;
};
constexpr Standing UNITS[] = {{0, 2, "warrior", false, "10", true},   {1, 5, "archer", false, "10", true},
                              {2, 4, "rider", false, "7", true},      {4, 2, "defender", true, "8", false},
                              {4, 0, "swordsman", true, "10", false}, {3, 3, "ship", false, "9", false}};

struct Neighbour {
    int x, y;
};
// The order matters: 0 and 1 are the far edges, 2 and 3 the near ones, and odd numbers are east
// and west. DrawBorders and DrawTile calculate with these indices.
constexpr Neighbour SIDES[4] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}}; // north, east, south, west

class Scene {
public:
    Scene(const Atelier& atelier, const Look& one, const Look& two) : table(atelier, WIDTH, HEIGHT), one(one), two(two) {}

    void Draw()
    {
        table.DrawNight(46);
        // Tiles with the same x + y lie on one row of the screen. The sum runs from 10, which is
        // tile (5, 5) alone, down to 0, the nearest tile.
        for (int row = 2 * SIDE - 2; row >= 0; row--)
            for (int x = 0; x < SIDE; x++)
                if (int y = row - x; y >= 0 && y < SIDE) DrawTile(x, y);
        DrawPlate(1, 4, "Pezorella", 2);
        DrawPlate(4, 1, "Gomdrak", 1);
        for (const Standing& unit : UNITS) DrawBadge(unit);
    }

    Table table;

private:
    // The text has its farthest row on top, so y is flipped: (1, 4) reads MAP[1][1], the city c.
    // Outside the map it gives a blank, which counts as neither land nor unexplored.
    char At(int x, int y) const { return x < 0 || y < 0 || x >= SIDE || y >= SIDE ? ' ' : MAP[SIDE - 1 - y][x]; }
    bool IsLand(int x, int y) const { return std::isalpha(static_cast<unsigned char>(At(x, y))) != 0; }
    // Land within one step of a city, diagonals included, belongs to it. The centres (1, 4) and
    // (4, 1) repeat the places of c and C in MAP and must move with them. Elsewhere the result is
    // null.
    const Look* Owner(int x, int y) const
    {
        if (std::max(std::abs(x - 1), std::abs(y - 4)) <= 1) return &one;
        return std::max(std::abs(x - 4), std::abs(y - 1)) <= 1 ? &two : nullptr;
    }
    static Point Place(int x, int y, double down = 0)
    {
        // Tile (0, 0) lands on pixel (820, 945). A step in x goes right and up, a step in y left
        // and up; `down` is in map units and lowers the point.
        return {WIDTH / 2.0 + (x - y) * HALF_WIDTH * UNIT, HEIGHT - 205 - (x + y) * HALF_HEIGHT * UNIT + down * UNIT};
    }

    void DrawBorders(int x, int y, bool front)
    {
        const Look* owner = Owner(x, y);
        if (!owner) return;
        const Point at = Place(x, y, IsLand(x, y) ? 0 : SEA);
        // The far sides are drawn before the contents of the tile and the near ones after them,
        // hence two calls with different `front`.
        for (int side = front ? 2 : 0; side < (front ? 4 : 2); side++) {
            // Between two tiles of the same owner there is no border; comparing the pointers is
            // enough.
            if (Owner(x + SIDES[side].x, y + SIDES[side].y) == owner) continue;
            const bool east = side % 2, upper = side < 2; // the strips lie on the middles of the edges
            // The exact middle of an edge would be at 0.5. The strip stays a little inside its own
            // tile, so the borders of two neighbouring owners lie side by side.
            const Point edge{(side == 0 || side == 3 ? -1 : 1) * HALF_WIDTH * 0.4725, (upper ? -1 : 1) * HALF_HEIGHT * 0.4725};
            Colour colour = Hex(owner->player.colour);
            if (east) colour = {colour.r * 0.62, colour.g * 0.62, colour.b * 0.62, 1};
            table.Put(east ? "BorderYGFX" : "BorderXGFX", at + edge * UNIT, UNIT, {.tint = colour});
        }
    }

    void DrawTile(int x, int y)
    {
        const char kind = At(x, y);
        // Water and unexplored tiles are not capital letters, so they take the first look.
        const Look& look = std::isupper(static_cast<unsigned char>(kind)) ? two : one;
        const Point at = Place(x, y);
        auto put = [&](const std::string& name, double down = 0) {
            table.Put(StyledName(table.atelier, name, look), at + Point{0, down * UNIT}, UNIT);
        };
        // Nothing else is drawn here, neither border nor unit.
        if (kind == '?') return put("hidden");
        if (IsLand(x, y))
            put("ground");
        else {
            bool deep = true;
            // Visits the tile and its eight neighbours: i = 0 is (-1, -1), i = 5 is (0, 1). One
            // land tile among them makes the water shallow; unexplored tiles and those beyond the
            // map do not count as land.
            for (int i = 0; i < 9; i++) deep = deep && !IsLand(x + i / 3 - 1, y + i % 3 - 1);
            // Tiles with x or y at 0 form the two near edges of the map, where the side of the
            // water shows. The corner (0, 0) gets both endings: ocean_wall_left_wall_right.
            put(std::string(deep ? "ocean" : "water") + (x == 0 ? "_wall_left" : "") + (y == 0 ? "_wall_right" : ""));
            for (int side = 0; side < 4; side++)
                if (IsLand(x + SIDES[side].x, y + SIDES[side].y))
                    table.Put(side < 2 ? "shoreline" : "shoreline_deep", at, UNIT, {.mirrored = side % 2 == 1});
        }
        DrawBorders(x, y, false);
        // The road runs along x = 1 up to the city: (1, 2) gets the first piece, (1, 3) both and
        // (1, 4) the second.
        if (x == 1 && y >= 2 && y < 4) put("roads0003");
        if (x == 1 && y > 2 && y <= 4) put("roads0007");
        switch (std::tolower(kind)) {
        case 'f':
            put("Forest");
            break;
        case 'm':
            put("mountain");
            break;
        case 'r':
            put("ResourceGFX_fruit");
            break;
        case 'p':
            put("ResourceGFX_crop");
            break;
        case 'c':
            for (const TownHouse& house : PlanTown(3, std::isupper(static_cast<unsigned char>(kind)) ? 8 : 5, true))
                table.Put(StyledName(table.atelier, "House_" + std::to_string(house.type), look), at + house.at * UNIT, UNIT);
            break;
        }
        if (x == 5 && y == 0) put("ResourceGFX_metal");
        if ((x == 5 && y == 1) || (x == 1 && y == 3)) put("animal");
        if (x == 0 && y == 1) put("ResourceGFX_fish", SEA);
        DrawBorders(x, y, true);
        // Drawn with its tile and not at the end, so that a mountain or forest on a nearer tile
        // can cover it. On water it stands lower.
        for (const Standing& unit : UNITS)
            if (unit.x == x && unit.y == y)
                PutUnit(table, unit.unit, unit.other ? two : one, Place(x, y, IsLand(x, y) ? 0.06 : 0.12), UNIT,
                        unit.canAct ? std::optional(Hex(0x66FFFF)) : std::nullopt);
    }

    // The tile must have an owner, because its colour is used without a check. `full` says how
    // many of the four boxes are bright.
    void DrawPlate(int x, int y, const std::string& name, int full)
    {
        Paper paper(300, 110, UNIT);
        paper.SetOrigin(150, 40);
        Spot d{paper};
        constexpr double W = 0.30, H = 0.058;
        d.Lay({{-W, -H}, {W, -H}, {W - H * 0.6, 0}, {W, H}, {-W, H}, {-W + H * 0.6, 0}}, Hex(Owner(x, y)->player.colour),
              {.lift = 0.014});
        for (int i = 0; i < 4; i++)
            d.Lay(Box(-0.19 + i * 0.095, 0.062, 0.087, 0.040, 0.008), Hex(i < full ? 0x5FD0FF : 0x2A2B55), {.lift = 0.005});
        const Point at = Place(x, y, 0.245);
        // Takes off the same origin that was set above, so that the pivot of the plate falls on
        // `at`; change both together.
        table.Put(paper, at - Point{150, 40});
        const Colour colour = Hex(Owner(x, y)->player.colour);
        // Dark writing on pale colours: pure yellow has a brightness of 0.9 and gets it, pure blue
        // with 0.1 keeps white.
        const bool pale = 0.3 * colour.r + 0.6 * colour.g + 0.1 * colour.b > 0.66;
        table.Write(name, at, 0.086 * UNIT, pale ? Hex(0x2A2348) : WHITE);
    }

    void DrawBadge(const Standing& unit)
    {
        Paper paper(60, 40, UNIT);
        paper.SetOrigin(30, 20);
        Spot{paper}.Lay(Box(-0.062, -0.034, 0.124, 0.068, 0.030), Hex(0x23244E), {.lift = 0.008});
        // Slightly below the point where DrawTile puts the unit, 0.06 on land and 0.12 on water,
        // so these numbers belong together.
        const Point at = Place(unit.x, unit.y, IsLand(unit.x, unit.y) ? 0.125 : 0.19);
        table.Put(paper, at - Point{30, 20});
        table.Write(unit.health, at, 0.062 * UNIT, WHITE);
    }

    // Only references, so the looks must outlive the scene.
    const Look &one, &two;
};

} // namespace

void DrawIsland(const Atelier& atelier, const std::string& ground, const std::string& file)
{
    constexpr int TILES = 5;
    Table table(atelier, 1240, 840);
    table.DrawNight(0);
    // Far rows first, as in Scene::Draw.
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
    // Rounds up to whole rows: 16 looks need 4, 17 need 5. The 130 pixels added below hold the
    // strip of small towns and heads.
    const int down = (int(looks.size()) + ACROSS - 1) / ACROSS;
    Table table(atelier, int(WIDE * ACROSS), int(HIGH * down) + 130);
    table.DrawNight(46);
    for (int i = 0; i < int(looks.size()); i++) {
        const Look& look = *looks[size_t(i)];
        auto world = [&](Point at, double unit, auto place) {
            auto put = [&](const std::string& base, Point p) { table.Put(StyledName(atelier, base, look), p, unit); };
            // The farthest of the four tiles comes first and the nearest last; each gets its
            // ground and then its contents through `place`.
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
        // The division is between integers and gives the row: look 5 stands in column 1 and row 1,
        // at (600, 548).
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
        // Steps of five mix the heads: with 12 looks they go to places 0, 5, 10, 3 and so on. Each
        // gets a place of its own as long as the number of looks is not a multiple of five.
        table.Put(StyledName(atelier, "head", look), {(i * 5 % int(looks.size()) + 0.5) * step, HIGH * down + 100}, SMALL * 1.15);
    }
    table.Save(file);
}

void DrawScene(const Atelier& atelier, const std::string& one, const std::string& two, const std::string& file)
{
    Scene scene(atelier, atelier.GetLooks().Get(one), atelier.GetLooks().Get(two));
    scene.Draw();
    scene.table.Save(file);
}
