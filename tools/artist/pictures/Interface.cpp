/*
 * Paints one large sheet that shows the parts of the interface side by side: a bar, a dialog,
 * buttons and other controls, a tree of technologies, a list of players and the signs in two
 * sizes. DrawInterface makes the Screens, has them drawn and saves their table. Everything goes
 * onto that one table in order, so what is drawn later lies over what came before; background,
 * panels, discs and text must keep their sequence. Places are fixed numbers in table units, and
 * the texts are samples.
 */
#include "tools/artist/pictures/Muster.h"
#include "tools/artist/pictures/motifs/Houses.h"

#include <cmath>

/// The model of all screens, out of the signs and surfaces that the game has. Lengths are units of the interface.
namespace {

// Shared by controls, tree and players, so a change here shows in several panels at once.
const Colour BLUE = Hex(0x0099FF), GREEN = Hex(0x00CC33), RED = Hex(0xFF3300), YELLOW = Hex(0xFFCC00), DARK = Hex(0x666666),
             CLOSED = Hex(0x14152E), NIGHT = Hex(0x3D4080), PALE = Hex(0xD4D7F2), HINT = Hex(0xAEB2DC), BLACK = Hex(0x1A1A1A);

// Lends short names to the calls on the table; its only state is the table itself.
class Screens {
public:
    explicit Screens(const Atelier& atelier) : table(atelier, 1600, 1040) {}

    void Draw()
    {
        // The ground comes first, or it would cover the rest.
        table.DrawNight(1);
        DrawBar();
        DrawDialog();
        DrawControls();
        DrawTechnologies();
        DrawPlayers();
        DrawSigns();
    }

    // Open to DrawInterface, which saves it after Draw.
    Table table;

private:
    // At scale 1 one unit of a picture is 100 long on the table; a scale of 0.62 makes it 62. The
    // tint is white unless given.
    void Put(const std::string& name, Point at, double scale = 1, Colour tint = WHITE)
    {
        table.Put(name, at, 100 * scale, {.tint = tint});
    }

    /// A disc on a larger one; the lower carries the state.
    void DrawDisc(Point at, double diameter, Colour ring, Colour face, const std::string& sign, double size, Colour tint = WHITE)
    {
        // The picture counts as 120 across, hence the division. The face is 9 smaller, which
        // leaves a ring of 4.5 all round: a disc of 98 has a face of 89.
        Put("circle_120", at, diameter / 120, ring);
        Put("circle_120", at, (diameter - 9) / 120, face);
        // Signs are measured against 64, so a size of 56 gives a scale of 0.875. An empty name
        // leaves the disc bare for callers that put something else on it.
        if (!sign.empty()) Put(sign, at, size / 64, tint);
    }

    void DrawHeadOn(Point at, double scale, const std::string& look) { table.Put("head_" + look, at, 250 * scale); }

    // Large figures share the height of their signs at 62; the smaller ones sit 4 lower.
    void DrawBar()
    {
        table.Stretch("TextButtonBg", 30, 20, 772, 88, Hex(0x2B2D5E));
        Put("StarIcon", {82, 62}, 0.62, YELLOW);
        table.Write("24", {112, 62}, 31, WHITE, -1);
        table.Write("+9", {158, 66}, 20, YELLOW, -1);
        Put("actionIcons_score_mode", {270, 62}, 0.62, YELLOW);
        table.Write("4,350", {300, 62}, 31, WHITE, -1);
        Put("actionIcons_endTurn", {448, 62}, 0.62, Hex(0x8FD9F9));
        table.Write("12", {478, 62}, 31, WHITE, -1);
        table.Write("of 30", {520, 66}, 20, HINT, -1);
        Put("peopleIcon", {650, 62}, 0.62, Hex(0xFF9BB8));
        table.Write("3 / 4", {678, 62}, 31, WHITE, -1);
    }

    void DrawDialog()
    {
        table.Stretch("panel", 28, 128, 520, 580);
        Put("techTreeBg_shine", {286, 262}, 1.15, Hex(0x8388C8));
        const Look& look = table.atelier.GetLooks().Get("zizerazo");
        // Ground and houses must use the same unit: the plan gives places in units, and
        // multiplying by 236 turns them into table lengths from the same centre.
        const double unit = 236;
        table.Put("ground_zizerazo", {286, 270}, unit);
        for (const TownHouse& house : PlanTown(2, 4, true))
            table.Put(StyledName(table.atelier, "House_" + std::to_string(house.type), look), Point{286, 270} + house.at * unit,
                      unit);
        table.Write("Pezorella grows", {286, 436}, 34, WHITE);
        table.Write("Its people ask for one thing.", {286, 482}, 20, PALE);
        table.Write("What shall it be?", {286, 510}, 20, PALE);
        // Writing out std::tuple in the first entry fixes the type for the whole list, and 200.0
        // makes x a double. The two rewards lie 86 to either side of the middle at 286.
        for (auto [x, reward, label] :
             {std::tuple{200.0, "rewards_workshop", "Workshop"}, {372.0, "rewards_explorer", "Explorer"}}) {
            DrawDisc({x, 578}, 76, WHITE, Hex(0x545AA6), reward, 56);
            table.Write(label, {x, 634}, 16, WHITE);
        }
    }

    // Returns where the next button in the row begins, 16 behind this one: x 36 and width 150 give
    // 202. The surface reaches 6 beyond the given width on both sides.
    double DrawButton(double x, double y, double width, const std::string& label, Colour background, Colour text,
                      bool focus = false)
    {
        // Drawn before the surface and one unit wider on each side, so only its rim is left to
        // see.
        if (focus) table.Stretch("TextButtonSelectionOutline", x - 7, y - 7, width + 14, 60);
        table.Stretch("TextButtonBg", x - 6, y - 7, width + 12, 60, background);
        table.Write(label, {x + width / 2, y + 22}, 21, text);
        return x + width + 16;
    }

    void DrawControls()
    {
        // Both rows use the widths 150, 180 and 140, so their buttons stand in columns.
        double x = DrawButton(36, 736, 150, "Back", {1, 1, 1, 0.9}, BLACK);
        x = DrawButton(x, 736, 180, "Start game", BLUE, WHITE);
        DrawButton(x, 736, 140, "Resign", RED, WHITE);
        x = DrawButton(36, 806, 150, "Hover", WHITE, BLACK);
        x = DrawButton(x, 806, 180, "Focus", BLUE, WHITE, true);
        DrawButton(x, 806, 140, "Off", {RED.r, RED.g, RED.b, 0.30}, {1, 1, 1, 0.5});
        table.Stretch("TextButtonBg", 30, 877, 104, 58, GREEN);
        Put("circle_30", {108, 905}, 1.2);
        table.Write("Music", {146, 905}, 20, WHITE, -1);
        // Track, filled part and knob: the fill begins where the track does and ends at 432, and
        // the knob sits at 430. To move the value, change the width and the knob together.
        table.Stretch("cityProgressBg_0", 248, 897, 290, 18, Hex(0x171838));
        table.Stretch("cityProgressBg_0", 248, 897, 184, 18, BLUE);
        Put("circle_30", {430, 906}, 1.2);
        // Six pieces of 80 at steps of 84 leave gaps of 4. Four are filled, and the first two
        // carry dots at their middle, 40 from the left edge.
        for (int i = 0; i < 6; i++) {
            table.Stretch("cityProgressBg_0", 34 + i * 84, 959, 80, 32, i < 4 ? Hex(0x5FD0FF) : Hex(0x171838));
            if (i < 2) Put("cityProgressDots", {74.0 + i * 84, 975}, 1.6, Hex(0x23244E));
        }
    }

    // Sign, name and price are set from the middle of the disc. Without a price the node ends
    // after its name.
    void DrawNode(Point at, const std::string& sign, const std::string& name, Colour ring, Colour face, Colour tint,
                  const std::string& price = {})
    {
        DrawDisc(at, 98, ring, face, "", 0);
        Put(sign, at - Point{0, 9}, 0.60, tint);
        table.Write(name, at + Point{0, 25}, 14, tint);
        if (price.empty()) return;
        Put("badge", at + Point{0, 50}, 1.25, Hex(0x171838));
        Put("StarIcon", at + Point{-10, 50}, 0.25, YELLOW);
        // The ring decides the colour of the price: the full green of WHITE passes the test and
        // gives white figures, that of RED does not and gives reddish ones.
        table.Write(price, at + Point{9, 50}, 16, ring.g > 0.9 ? WHITE : Hex(0xFF8A6B));
    }

    // A dashed line from a to b. It is drawn on a clear sheet as large as the table, with one
    // pixel a unit, so the points can be used as they are.
    void DrawThread(Point a, Point b, Colour colour)
    {
        Paper paper(table.width, table.height, 1);
        // Also the divisor below; for two equal points it is 0, but then the loop does not run.
        const double length = std::hypot(b.x - a.x, b.y - a.y);
        // Dashes of 9 with gaps of 7, and none that would pass the end. From the root to the
        // orchards the length is about 184, which gives eleven dashes, the last from 160 to 169.
        for (double t = 0; t + 9 < length; t += 16)
            paper.Line({a + (b - a) * (t / length), a + (b - a) * ((t + 9) / length)}, 4.5, colour);
        table.Put(paper, {0, 0});
    }

    void DrawTechnologies()
    {
        table.Stretch("panel", 572, 128, 520, 580);
        const Point root{830, 420}, orchards{700, 290}, smiths{960, 290}, sailing{700, 560}, shields{960, 560}, scrolls{830, 225};
        // Threads run from middle to middle and are drawn before the discs, which hide their ends.
        // Each has the colour of the ring at its far end, so the two lists must change together.
        for (auto [a, b, colour] : {std::tuple{root, orchards, GREEN},
                                    {root, smiths, WHITE},
                                    {root, sailing, RED},
                                    {root, shields, WHITE},
                                    {orchards, scrolls, DARK}})
            DrawThread(a, b, colour);
        DrawDisc(root, 124, WHITE, GREEN, "", 0);
        DrawHeadOn(root + Point{0, 14}, 1.5, "zizerazo");
        DrawNode(orchards, "resource", "Orchards", GREEN, GREEN, WHITE);
        DrawNode(smiths, "swordsman_icon", "Smiths", WHITE, BLUE, WHITE, "7");
        DrawNode(sailing, "ship_icon", "Sailing", RED, BLUE, WHITE, "12");
        DrawNode(shields, "defender_icon", "Shields", WHITE, BLUE, WHITE, "7");
        DrawNode(scrolls, "actionIcons_literacy", "Scrolls", DARK, CLOSED, DARK);
    }

    void DrawPlayers()
    {
        table.Stretch("panel", 1116, 128, 460, 580);
        struct Row {
            const char *look, *name, *score, *state;
            Colour colour;
        };
        const Row rows[] = {{"zizerazo", "Pezo the Quick", "4,350", "you", HINT},
                            {"dravik", "Captain Gom", "4,120", "at war", Hex(0xFF8A6B)},
                            {"vazorav", "Hiro", "3,905", "at peace", Hex(0x5FE08A)},
                            {"doruvuv", "Ruvu of Many", "2,760", "not met", HINT},
                            {"khadav", "Oqir", "1,980", "not met", HINT}};
        // Rows step by 98 and are 96 high, which leaves a gap of 2.
        double y = 176;
        for (const Row& row : rows) {
            // True for the first row alone, as the second begins at 274; it sets the player's own
            // row apart.
            table.Stretch("hintBg", 1144, y - 6, 400, 96, y < 180 ? NIGHT : Hex(0x343668));
            DrawDisc({1198, y + 42}, 70, WHITE, Hex(table.atelier.GetLooks().Get(row.look).player.colour), "", 0);
            DrawHeadOn({1198, y + 50}, 0.86, row.look);
            table.Write(row.name, {1246, y + 29}, 21, WHITE, -1);
            table.Write(row.state, {1246, y + 56}, 17, row.colour, -1);
            // Scores are lined up at their right end, names and states at their left.
            table.Write(row.score, {1520, y + 42}, 22, WHITE, 1);
            y += 98;
        }
    }

    void DrawSigns()
    {
        const char* signs[] = {"StarIcon",
                               "peopleIcon",
                               "swordsman_icon",
                               "defender_icon",
                               "explorer_icon",
                               "reveal-capital",
                               "aboutPage_book",
                               "actionIcons_custom",
                               "actionIcons_Capture",
                               "actionIcons_Padlock",
                               "actionIcons_Recover",
                               "catapult_icon",
                               "actionIcons_city",
                               "actionIcons_peace",
                               "actionIcons_score_mode",
                               "actionIcons_add",
                               "crab_icon",
                               "rider_icon"};
        // The number must match the list above. Nine signs fill a row: number 10 stands in column
        // 1 of row 1, at 670 and 834, and its small copy at 670 and 926.
        for (int i = 0; i < 18; i++) {
            Put(signs[i], {612.0 + i % 9 * 58, 768.0 + i / 9 * 66}, 0.76);
            // The same signs at about half the size, to show whether they can still be told apart.
            Put(signs[i], {612.0 + i % 9 * 58, 892.0 + i / 9 * 34}, 0.375);
        }
        for (auto [x, sign, label, face] : {std::tuple{1196.0, "actionIcons_menu", "Menu", NIGHT},
                                            {1342.0, "aboutPage_book", "Tech tree", NIGHT},
                                            {1488.0, "actionIcons_endTurn", "End turn", GREEN}}) {
            DrawDisc({x, 806}, 106, WHITE, face, sign, 60);
            table.Write(label, {x, 874}, 17, WHITE);
        }
        table.Stretch("ribbon", 1136, 914, 374, 60, Hex(0xEE2E64));
        // 1323 is the middle of the ribbon: 1136 and half of 374.
        table.Write("Your turn, Pezo!", {1323, 942}, 25, WHITE);
    }
};

} // namespace

void DrawInterface(const Atelier& atelier, const std::string& file)
{
    Screens screens(atelier);
    screens.Draw();
    screens.table.Save(file);
}
