#include "tools/artist/pictures/motifs/Animals.h"
#include "tools/artist/pictures/motifs/Houses.h"
#include "tools/artist/pictures/motifs/Nature.h"
#include "tools/artist/pictures/motifs/People.h"

#include <algorithm>
#include <cmath>
#include <cstring>

/// The picture of the start menu: a bay between four countries, put together from what stands on the map. Land and sea fill the lower
/// four fifths; only what stands there rises into the sky.
namespace {

constexpr double WIDTH = 20, HEIGHT = 6.8, SKY = HEIGHT * 0.2, SIZE = 1.9;
constexpr int ROWS = 11, COLUMNS = 12;

/// Staggered rows from the horizon to the viewer. ~ sea, g ground, f wood, m mountain, c and C towns, a game, r fruit, p grain, s a ship,
/// w a whale, i an island, l a lighthouse, 1 to 4 people
const char* const MAP[ROWS] = {
    "mmf~~~~~~~mm", "mfgf~~~~~mfm", "fmcf~~~~~gmf", "gfagl~w~~gCg", "fCrg~~i~~gfa", "gpg2~~~~~fgm",
    "far~s~~~~3fg", "Cg1~~~~~~~Cg", "fg~~~~~s~~4r", "g~~~~~~~~~~g", "~~~~~~~~~~~~",
};

char At(int column, int row) { return row < 0 || row >= ROWS || column < 0 || column >= COLUMNS ? '~' : MAP[row][column]; }
bool IsLand(int column, int row) { return !std::strchr("~swi", At(column, row)); }

void DrawTown(Spot d, const Look& look, int level, uint32_t seed)
{
    for (const TownHouse& house : PlanTown(level, seed, true)) DrawHouse(d.To(house.at), look, house.type);
}

void DrawBayDweller(Spot d, const Order& o, const Look& look, const char* weapon)
{
    Spot feet = d.To({0, 0.06});
    d.paper.owner = Hex(look.player.colour);
    DrawNamed(feet, o, "unit_shadow");
    DrawNamed(feet, o, "body_default");
    DrawHead(feet.To(FACE), look);
    DrawNamed(feet, o, weapon);
}

void DrawFeature(Spot d, const Order& o, const Look& l, char sign, Colour sail)
{
    switch (sign) {
    case 'f':
        DrawForest(d, l);
        break;
    case 'm':
        DrawMountain(d, l);
        break;
    case 'c':
        DrawTown(d, l, 2, 5);
        break;
    case 'C':
        DrawTown(d, l, 3, 8);
        break;
    case 'a':
        DrawAnimal(d.To({-0.05, 0.05}, 1.2), l);
        break;
    case 'r':
        DrawFruit(d, l);
        break;
    case 'p':
        DrawCrop(d);
        break;
    case 'i':
        DrawNamed(d.To({0, SEA}), o, "atoll");
        break;
    case 'l':
        for (int floor = 0; floor < 3; floor++) DrawNamed(d.To({0, -0.103 * floor}), o, "lighthouse_section");
        DrawNamed(d.To({0, -0.103 * 3 - 0.006}), o, "lighthouse_roof");
        break;
    case '1':
        DrawBayDweller(d, o, l, "weapon_club");
        break;
    case '2':
        DrawBayDweller(d, o, l, "weapon_bow");
        break;
    case '3':
        DrawBayDweller(d, o, l, "unit_shield_defender");
        break;
    case '4':
        DrawBayDweller(d, o, l, "weapon_sword");
        break;
    case 's':
        d.paper.owner = sail;
        DrawNamed(d.To({0, 0.10}), o, "unit_ship");
        DrawNamed(d.To({0, 0.10}), o, "unit_ship_sail");
        break;
    case 't':
        DrawNamed(d, o, "Temple_4");
        break;
    case 'W':
        DrawNamed(d, o, "Windmill_3");
        break;
    case 'w':
        DrawNamed(d.To({0, SEA}), o, "ResourceGFX_whale");
        break;
    }
}

void DrawPanorama(const Order& o)
{
    static constexpr const char* COUNTRIES[] = {"zumedi", "zizerazo", "khadav", "dravik"};
    const double horizon = -HEIGHT + SKY;
    auto place = [&](int column, int row) {
        return o.d.To(
            {(column + (row % 2 ? 0.5 : 0.0)) * 2 * HALF_WIDTH * SIZE - 0.4, horizon + (row * HALF_HEIGHT + 0.06) * SIZE}, SIZE);
    };
    auto look = [&](int column, int row) -> const Look& {
        return o.looks->Get(COUNTRIES[(column >= COLUMNS / 2 ? 2 : 0) + (row > 4 ? 1 : 0)]);
    };
    // nothing of the ground may rise above the horizon
    o.d.Within(Box(0, horizon, WIDTH, HEIGHT - SKY), [&] {
        o.d.Fill(Box(0, horizon, WIDTH, HEIGHT), Hex(0x3489C0));
        for (int row = 0; row < ROWS + 4; row++)
            for (int column = -1; column <= COLUMNS; column++) {
                const int inside = std::clamp(column, 0, COLUMNS - 1), left = inside - (row % 2 == 0), right = left + 1;
                Spot d = place(column, row);
                if (IsLand(inside, row)) {
                    DrawGround(d, look(inside, row));
                    continue;
                }
                const bool shores[4] = {IsLand(left, row - 1), IsLand(right, row - 1), IsLand(right, row + 1),
                                        IsLand(left, row + 1)};
                const bool near =
                    shores[0] || shores[1] || shores[2] || shores[3] || IsLand(inside - 1, row) || IsLand(inside + 1, row);
                DrawWater(d, !near, false, false);
                for (int side = 0; side < 4; side++)
                    if (shores[side]) DrawShore(d, side > 1, false, side % 2 == 1);
            }
    });
    // what stands there throws its shadow on the land, so it comes after all of it
    for (int row = 0; row < ROWS; row++)
        for (int column = 0; column < COLUMNS; column++) {
            DrawFeature(place(column, row), o, look(column, row), At(column, row),
                        Hex(column < COLUMNS / 2 ? 0xEE2E64 : 0xF58A1F));
        }
}

/// Four tiles for the card of a mode: behind, left, right and in front, in the signs of the bay; t is a temple, W a windmill.
void DrawIsland(const Order& o, const char* tribe, std::string_view signs)
{
    constexpr double SCALE = 1.16;
    constexpr Point PLACES[] = {{0, -HALF_HEIGHT}, {-HALF_WIDTH, 0}, {HALF_WIDTH, 0}, {0, HALF_HEIGHT}};
    const Look& look = o.looks->Get(tribe);
    const auto place = [&](size_t i) { return o.d.To(PLACES[i] * SCALE, SCALE); };
    for (size_t i = 0; i < signs.size(); i++)
        signs[i] == 's' ? DrawWater(place(i), false, true, true) : DrawGround(place(i), look);
    for (size_t i = 0; i < signs.size(); i++) DrawFeature(place(i), o, look, signs[i], Hex(look.player.colour));
}

} // namespace

std::span<const Motif> PanoramaMotifs()
{
    constexpr Extent ISLAND{-1.2, -1.2, 1.2, 0.9};
    static const Motif MOTIFS[] = {
        {"Start_image_nature_3D", DrawPanorama, Extent{0, -HEIGHT, WIDTH, 0}, true},
        {"island_perfection", [](const Order& o) { DrawIsland(o, "zizerazo", "tfc1"); }, ISLAND, true},
        {"island_domination", [](const Order& o) { DrawIsland(o, "dravik", "mC43"); }, ISLAND, true},
        {"island_custom", [](const Order& o) { DrawIsland(o, "rodevan", "fWcs"); }, ISLAND, true},
        {"logo_thread", [](const Order& o) { o.d.Fill(Box(-0.006, -0.3, 0.012, 0.6), Hex(0xFFF3DC, 0.55)); }, Room(1.5, 20),
         true},
    };
    return MOTIFS;
}
