/*
 * Puts units together from their pictures and shows them on a sheet. UnitFigures is the table of
 * parts, StyledName picks the picture of a part for a look, and PutUnit stacks the parts at one
 * point, scaled together. DrawMuster chooses the figures that suit the first look's tribe and
 * calls PutUnit twice for each figure and look, once large and once small.
 */
#include "tools/artist/pictures/Muster.h"

#include "tools/artist/pictures/Lookups.h"
#include "tools/artist/pictures/motifs/People.h"

#include <algorithm>
#include <stdexcept>

// The order of parts is the order of painting, so a part covers those listed before it. Names are
// bases without a style; PutUnit adds tribe and skin. The shadow has a second meaning: DrawMuster
// places a figure without "unit_shadow" on water, so giving one to a ship would move it onto land.
const std::vector<UnitFigure>& UnitFigures()
{
    // These two are copied into the table below and therefore have to be initialised before it.
    static const UnitPart HEAD{"head", FACE}, SHADOW{"unit_shadow"};
    static const std::vector<UnitFigure> FIGURES{
        {"warrior", {SHADOW, {"body_default"}, HEAD, {"weapon_club"}}},
        {"archer", {SHADOW, {"unit_quiver"}, {"body_default"}, HEAD, {"weapon_bow"}}},
        {"defender", {SHADOW, {"body_default"}, HEAD, {"unit_shield_defender"}}},
        {"swordsman", {SHADOW, {"body_default"}, HEAD, {"weapon_sword"}}},
        {"rider", {SHADOW, {"body_rider"}, {"head", RIDING_FACE}}},
        {"knight", {SHADOW, {"body_knighthorse"}, {"body_knight"}, {"head", RIDING_FACE}}},
        {"mindbender", {SHADOW, {"body_legs_priest"}, {"body_priest"}, HEAD, {"weapon_priest"}}},
        {"cloak", {SHADOW, {"body_cloak"}, HEAD}},
        {"dagger", {SHADOW, {"body_dagger"}, HEAD, {"unit_dagger_head", FACE}, {"weapon_dagger"}}},
        {"catapult",
         {SHADOW, {"body_default", {0.08, -0.05}}, {"head", {0.08, -0.335}}, {"unit_catapult_default", {0.04, 0.02}}}},
        {"giant", {SHADOW, {"body_giant"}, {"head", GIANT_FACE, 1.15}}},
        {"transportship", {{"unit_transportship"}, {"roof"}}},
        {"scoutship", {{"unit_scoutship"}}},
        {"bombership", {{"unit_bombership"}}},
        {"rammership", {{"unit_rammer"}}},
        {"juggernaut",
         {{"unit_juggernaut"}, {"body_giant", {0.04, -0.10}, 0.8}, {"head", {0.048, -0.50}, 0.95}, {"unit_juggernaut_front"}}},
        {"cloak_boat", {{"unit_cloak_boat"}, {"head", {0, -0.165}, 0.8}}},
        {"pirate", {{"unit_pirate_ship"}}},
        {"boat", {{"unit_boat"}}},
        {"ship", {{"unit_ship"}, {"unit_ship_sail"}}},
        {"battleship", {{"unit_battleship"}, {"unit_battleship_sail"}}},
        {"wolf", {SHADOW, {"wolf"}}},
        {"demon", {SHADOW, {"demon"}}},
        {"bunny", {SHADOW, {"body_bunny"}}},
        {"santa", {SHADOW, {"body_santa"}, HEAD}},

        {"zuvovere", {SHADOW, {"zuvovere"}}, "vavezod"},
        {"dragonegg", {SHADOW, {"vavezod_egg"}}, "vavezod"},
        {"babydragon", {SHADOW, {"vavezod_dragon"}}, "vavezod"},
        {"firedragon", {SHADOW, {"vavezod_dragon_shadow"}, {"vavezod_dragon_large"}}, "vavezod"},
        {"levadon", {{"vavezod_seamonster"}}, "vavezod"},

        {"amphibian", {{"body_rider_mermaid"}, {"head", {-0.010, -0.395}}}, "zovodazu"},
        {"tridenar", {{"body_mermaid"}, HEAD, {"weapon_tridenar"}}, "zovodazu"},
        {"crab", {SHADOW, {"zovodazu_crab"}}, "zovodazu"},
        {"jelly", {{"jelly"}}, "zovodazu"},
        {"shark", {{"shark"}}, "zovodazu"},
        {"siren", {{"body_priest_mermaid"}, HEAD, {"weapon_priest"}}, "zovodazu"},
        {"aquapult", {{"unit_aquapult_body"}}, "zovodazu"},
        {"mermaidwarrior", {{"body_mermaid"}, HEAD, {"weapon_club"}}, "zovodazu"},
        {"mermaidarcher", {{"unit_quiver"}, {"body_mermaid"}, HEAD, {"weapon_bow"}}, "zovodazu"},
        {"mermaidswordsman", {{"body_mermaid"}, HEAD, {"weapon_sword"}}, "zovodazu"},
        {"mermaiddefender", {{"body_mermaid"}, HEAD, {"unit_shield_mermaiddefender"}}, "zovodazu"},
        {"mermaidcloak", {{"body_cloak_mermaid"}, HEAD}, "zovodazu"},
        {"mermaiddagger", {{"body_dagger_mermaid"}, HEAD, {"unit_dagger_head", FACE}, {"weapon_dagger"}}, "zovodazu"},

        {"nivalu", {SHADOW, {"vazorav_icemaker"}}, "vazorav"},
        {"battlesled", {SHADOW, {"vazorav_battlesled"}, {"head", {-0.020, -0.315}}, {"vazorav_battlesled_weapon"}}, "vazorav"},
        {"icefortress", {SHADOW, {"vazorav_fortress"}}, "vazorav"},
        {"icearcher", {SHADOW, {"unit_quiver"}, {"body_default"}, HEAD, {"weapon_icebow"}}, "vazorav"},
        {"frovak", {SHADOW, {"vazorav_body_frovak"}, {"head", {0, -0.405}, 1.1}}, "vazorav"},

        {"hexapod", {SHADOW, {"doruvuvi_hexapod"}}, "doruvuv"},
        {"skarrux", {SHADOW, {"doruvuvi_skarrux"}}, "doruvuv"},
        {"zithra", {SHADOW, {"doruvuvi_zithra"}}, "doruvuv"},
        {"karapod", {SHADOW, {"doruvuvi_karapod"}}, "doruvuv"},
        {"acidra", {SHADOW, {"doruvuvi_acidra"}}, "doruvuv"},
        {"zheray", {SHADOW, {"doruvuvi_zheray"}}, "doruvuv"},
        {"shaman", {SHADOW, {"doruvuvi_shaman"}}, "doruvuv"},
        {"centipede", {SHADOW, {"doruvuvi_centipede_bottom_head"}, {"doruvuvi_centipede_head"}}, "doruvuv"},
        {"segment", {SHADOW, {"doruvuvi_centipede_bottom"}, {"doruvuvi_centipede_segment"}}, "doruvuv"},
    };
    return FIGURES;
}

std::string StyledName(const Atelier& atelier, const std::string& name, const Look& look)
{
    // For a tribe the skin stays empty, because its name equals its tribe and would otherwise be
    // asked for as a skin too. The skin arty of zizerazo can get head_zizerazo_arty, head_arty,
    // head_zizerazo or head.
    return FindPicture(atelier, name, look.tribe, look.IsSkin() ? look.name : "");
}

// Throws if no figure has this name. Without an outline colour the first pass is left out.
void PutUnit(Table& table, const std::string& unit, const Look& look, Point at, double scale, std::optional<Colour> outline)
{
    auto found = std::find_if(UnitFigures().begin(), UnitFigures().end(), [&](auto& figure) { return figure.name == unit; });
    if (found == UnitFigures().end()) throw std::runtime_error("there is no unit " + unit);
    // Offsets grow with the unit but not with the part's own scale. At scale 300 the juggernaut's
    // body_giant, at (0.04, -0.10) with scale 0.8, moves 12 to the right and 30 up and is put at
    // 240.
    auto place = [&](const UnitPart& part) { return at + part.at * scale; };
    // All outlines go down before the first part, so that they show only around the whole figure;
    // drawn part by part, the outline of a head would lie across the body. The shadow gets none.
    if (outline)
        for (const UnitPart& part : found->parts) {
            std::string name = StyledName(table.atelier, part.name, look) + "_Outline";
            if (std::string_view(part.name) != "unit_shadow")
                table.Put(name, place(part), scale * part.scale, {.tint = *outline});
        }
    for (const UnitPart& part : found->parts) {
        std::string name = StyledName(table.atelier, part.name, look), tint = table.atelier.TintOf(name);
        // The tint lies under its part, in the player's colour of the look, and must have the same
        // place and scale to line up with it.
        if (!tint.empty()) table.Put(tint, place(part), scale * part.scale, {.tint = Hex(look.player.colour)});
        table.Put(name, place(part), scale * part.scale);
    }
}

void DrawMuster(const Atelier& atelier, const std::vector<std::string>& looks, const std::string& file)
{
    constexpr double UNIT = 300, WIDE = 200, HIGH = 250, SMALL = 44;
    constexpr int ACROSS = 8;
    // The first look alone decides which figures appear, for all rows. An empty list throws here,
    // before anything is drawn.
    const std::string& tribe = atelier.GetLooks().Get(looks.at(0)).tribe;
    std::vector<UnitFigure> figures;
    for (const UnitFigure& figure : UnitFigures())
        if (figure.tribe == tribe) figures.push_back(figure);
    // A tribe with figures of its own shows just these; the others share the figures without a
    // tribe.
    if (figures.empty())
        for (const UnitFigure& figure : UnitFigures())
            if (figure.tribe.empty()) figures.push_back(figure);
    // One band holds up to eight figures, with a row for each look and a strip of small copies
    // below. The 25 shared figures need (25 + 7) / 8 = 4 bands, and with two looks each band is 2
    // * 250 + 44 = 544 high.
    const int count = int(figures.size()), rows = int(looks.size()), bands = (count + ACROSS - 1) / ACROSS;
    Table table(atelier, int(WIDE * ACROSS), int(HIGH * rows + SMALL) * bands);
    table.DrawNight(0);
    for (int i = 0; i < count; i++) {
        const UnitFigure& figure = figures[size_t(i)];
        const double left = i % ACROSS * WIDE, top = i / ACROSS * (HIGH * rows + SMALL);
        // The string_view makes this a comparison of text; two plain char pointers would be
        // compared by address.
        const bool atSea = std::none_of(figure.parts.begin(), figure.parts.end(),
                                        [](auto& part) { return part.name == std::string_view("unit_shadow"); });
        for (int row = 0; row < rows; row++) {
            const Look& look = atelier.GetLooks().Get(looks[size_t(row)]);
            const Point at{left + WIDE / 2, top + row * HIGH + HIGH * 0.86};
            // The tile is put at 300 but a cell is only 200 wide, so the extent passed along is
            // the cell less 2 on each side, 196 by 246. Land is always that of the tribe, even in
            // the row of a skin.
            table.Put(atSea ? "water" : "ground_" + look.tribe, at - Point{0, (atSea ? 0.14 : 0.04) * UNIT}, UNIT, {},
                      Extent{left + 2, top + row * HIGH + 2, left + WIDE - 2, top + (row + 1) * HIGH - 2});
            // Outlines alternate like a chessboard, so with two looks or more each figure appears
            // both with and without one.
            PutUnit(table, figure.name, look, at, UNIT, (row + i) % 2 ? std::optional(Hex(0x66FFFF)) : std::nullopt);
            // Centres the small copies under their column, 40 apart: two looks stand at -20 and
            // +20, three at -40, 0 and +40. Dividing by 2.0 keeps the half that an odd number of
            // rows needs.
            PutUnit(table, figure.name, look, {left + WIDE / 2 + (row - rows / 2.0 + 0.5) * 40, top + HIGH * rows + SMALL - 8},
                    42 / 0.9622);
        }
    }
    table.Save(file);
}
