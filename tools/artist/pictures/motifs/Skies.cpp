#include "tools/artist/pictures/Motif.h"

#include <cmath>

/// Skies of torn paper: band lies on band, from the top down, and each shows the white of its tear.
namespace {

constexpr Extent DUSK_SHEET{-4, -1.2, 4, 1.2}, DAWN_SHEET{-4, -2.25, 4, 2.25};

struct SkyBand {
    double top; // as a share of the sheet, from above
    uint32_t colour;
    double sway; // how far its edge wanders up and down
};

/// From the left to the right: two slow waves, and the small teeth that tearing leaves.
Shape TornEdge(const Extent& sheet, const SkyBand& band, Chance& chance)
{
    const double y = sheet.top + (sheet.bottom - sheet.top) * band.top, slow = chance.In(0, 7), quick = chance.In(0, 7);
    Shape edge;
    double tooth = 0;
    for (double x = sheet.left - 0.2; x < sheet.right + 0.3; x += chance.In(0.03, 0.09)) {
        tooth = tooth * 0.6 + chance.In(-0.005, 0.005);
        edge.push_back({x, y + band.sway * (std::sin(x * 0.9 + slow) + 0.4 * std::sin(x * 2.3 + quick)) + tooth});
    }
    return edge;
}

void LayBands(Spot d, const Extent& sheet, std::span<const SkyBand> bands, Chance chance)
{
    for (const SkyBand& band : bands) {
        const Shape edge = TornEdge(sheet, band, chance);
        const Shape paper = Joined(edge, {{sheet.right + 0.3, sheet.bottom + 0.2}, {sheet.left - 0.2, sheet.bottom + 0.2}});
        d.Fill(Moved(paper, 0, -0.022), Hex(0x1A1247, 0.05));
        d.Fill(Moved(paper, 0, -0.010), Hex(0x1A1247, 0.07));
        d.Lay(paper, Hex(band.colour), {.lift = 0, .rim = 0, .glow = 0.03, .grain = 0.8});
        d.Line(edge, 0.008, Alpha(Lit(Hex(band.colour), 0.4), 0.75));
    }
}

/// Behind the bay of the menus: night above, the last light on the water.
void DrawDusk(const Order& o)
{
    static constexpr SkyBand BANDS[] = {{-0.2, 0x22245C, 0},      {0.19, 0x32317A, 0.035}, {0.40, 0x4B3E8E, 0.032},
                                        {0.55, 0x744E9E, 0.028},  {0.68, 0xA85EA2, 0.024}, {0.79, 0xDD7FA2, 0.020},
                                        {0.875, 0xF7A898, 0.014}, {0.93, 0xFFD6A8, 0.009}};
    LayBands(o.d, DUSK_SHEET, BANDS, Chance(4));
}

/// Behind the map. Most of it is dark enough for white letters; the sun rises out of the last band.
void DrawDawn(const Order& o)
{
    static constexpr SkyBand BANDS[] = {{-0.2, 0x55449A, 0},    {0.15, 0x7350A6, 0.06}, {0.30, 0x985AAA, 0.06},
                                        {0.44, 0xC068A6, 0.05}, {0.57, 0xE280A0, 0.05}, {0.69, 0xF5A39C, 0.04},
                                        {0.80, 0xFFCFAE, 0.035}};
    static constexpr SkyBand HORIZON[] = {{0.90, 0xFFFAE6, 0.025}};
    constexpr Point SUN{0, 1.8};
    LayBands(o.d, DAWN_SHEET, BANDS, Chance(9));
    o.d.Glow(SUN, 2.4, Hex(0xFFFAE6, 0.45));
    o.d.Lay(Star(SUN, 22, 1.42, 1.16), Hex(0xFFB866), {.lift = 0.03, .rim = 0.008});
    o.d.Lay(Disc(SUN, 1.08), Hex(0xFFD166), {.lift = 0.03, .rim = 0.008});
    o.d.Lay(Disc(SUN, 0.84), Hex(0xFFE69A), {.lift = 0.02, .rim = 0.008});
    LayBands(o.d, DAWN_SHEET, HORIZON, Chance(2));
}

} // namespace

std::span<const Motif> SkyMotifs()
{
    static const Motif MOTIFS[] = {{"sky", DrawDusk, DUSK_SHEET, true}, {"dawn", DrawDawn, DAWN_SHEET, true}};
    return MOTIFS;
}
