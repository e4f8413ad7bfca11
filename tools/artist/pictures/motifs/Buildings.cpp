/*
 * Paints the buildings that stand on the map's tiles. Each drawing function takes an Order, moves
 * its Spot to a new origin or scale and lays shapes on it from back to front, so that order of
 * calls decides what covers what. Coordinates are small decimals round the spot with y growing
 * downwards, which is why heights appear as negative numbers. Buildings that grow either list
 * their parts in a table that DrawPieces filters by level and sorts by depth, or work out counts
 * and sizes from o.level. BuildingMotifs, at the end, ties sheet names to the functions and is the
 * one entrance from outside.
 */
#include "tools/artist/pictures/motifs/Houses.h"
#include "tools/artist/pictures/motifs/People.h"

#include <algorithm>
#include <cmath>

/// What is built on the land. Buildings that grow start with one sheet; each level adds a floor, an ornament or a neighbour and never
/// removes one.
namespace {

// Several buildings share these, so a new shade here shows in more than one of them: STONE, for
// instance, serves the forge, the first temple, the market's foot and the placeholder. The fourth
// number of SMOKE keeps it slightly see-through.
const Colour STONE = Hex(0xE6DCCB), LEAF = Hex(0x7DB65E), BRICK = Hex(0xC4704C), SMOKE{1, 1, 1, 0.92};

/// One thing among several on a tile, from the level on which it appears.
struct Piece {
    // Measured from the building's own origin. Its y does double duty as the depth by which
    // DrawPieces sorts, so moving a piece down also brings it in front of others.
    Point at;
    // Once reached, a piece stays on all higher levels, because the test is "at most the current
    // level" and not "equal to it".
    int from;
    // A plain function pointer, so the lambdas in the tables cannot capture anything. A piece
    // learns where it stands from its spot and is not told the level; what depends on the level
    // must be split into several pieces.
    void (*draw)(Spot d);
};

/// What stands behind is drawn first, whatever the level that brought it.
template<size_t N> void DrawPieces(const Order& o, const Piece (&pieces)[N])
{
    // Holds pointers into the caller's table, which is static in each of the callers and so
    // outlives this vector.
    std::vector<const Piece*> order;
    // A negative level counts as 1. Otherwise the level is raised to that of the first entry, so
    // the first entry must have the lowest "from" of its table. At level 0 the forge, whose table
    // begins with 1, looks as at level 1, while the windmill, whose table begins with 0, shows its
    // mill alone.
    for (const Piece& piece : pieces)
        if (piece.from <= (o.level < 0 ? 1 : std::max(o.level, pieces[0].from))) order.push_back(&piece);
    // A smaller y is further away and must be painted earlier. At forge level 3 the new hut at y
    // -0.080 comes first, then the crate at 0.010, the furnace at 0.040 and the anvil at 0.070.
    // Pieces of equal y keep the order of the table, so the picture does not depend on the sorting
    // algorithm.
    std::stable_sort(order.begin(), order.end(), [](auto* a, auto* b) { return a->at.y < b->at.y; });
    for (const Piece* piece : order) piece->draw(o.d.To(piece->at));
}

/// A box with a simple gable or hip roof, its lowest corner towards the viewer.
void DrawHut(Spot d, double half, double high, Colour wall, Colour roof, double roofHigh)
{
    // The walls come before the roof because the eaves, wider than the walls, have to hang over
    // their upper edge.
    DrawWalls(d, half, high, wall);
    // The eaves stick out by 16 percent. The factor 0.6 is the slant of the ground used
    // throughout: something that reaches 0.100 sideways reaches 0.060 towards the viewer. Walls,
    // plinths, awnings and temple floors rely on the same ratio to meet at their corners.
    double a = half * 1.16, b = a * 0.6;
    // From here on y is 0 at the top of the walls, so the ridge ends at high + roofHigh above the
    // foot. Callers use that sum to seat a chimney: a hut of 0.060 with a roof of 0.056 peaks at
    // -0.116, and the forge starts its chimney at -0.104, a little inside the roof.
    Spot r = d.To({0, -high});
    // The whole diamond goes down first, as the underside of the eaves and the part behind the
    // ridge. The two faces laid next share the edge from the front corner to the peak and cover
    // the rest.
    r.Lay({{-a, 0}, {0, -b}, {a, 0}, {0, b}}, Dim(roof, 0.1), {.lift = 0.010, .rim = 0.0035});
    // Left faces are lightened and right faces darkened, here and on crates, plinths and ice
    // blocks. Swapping them would make one building look lit from the other side.
    r.Lay({{-a, 0}, {0, b}, {0, -roofHigh}}, Lit(roof, 0.12), {.lift = 0, .rim = 0.0035});
    r.Lay({{a, 0}, {0, b}, {0, -roofHigh}}, Dim(roof, 0.24), {.lift = 0, .rim = 0.0035});
}

// The spot is the foot of the stack, which callers set slightly below the ridge. It has to be
// called after the hut, or the roof would cover it. With puffs at 0 there is a stack without
// smoke.
void DrawChimney(Spot d, double high, int puffs)
{
    d.Lay({{-0.018, 0}, {0.018, 0}, {0.014, -high}, {-0.014, -high}}, BRICK, {.lift = 0.005, .fold = 0.003});
    d.Lay(Box(-0.019, -high - 0.010, 0.038, 0.014, 0.004), Dim(BRICK, 0.2), {.lift = 0.003});
    // Each puff drifts 0.014 to the right, rises 0.030 and is larger than the one before. With a
    // stack of 0.070 and three puffs, the last is centred at x 0.038 and y -0.160, so tall stacks
    // with many puffs need that much room above them.
    for (int i = 0; i < puffs; i++)
        d.Lay(Scallops(0.010 + i * 0.014, -high - 0.030 - i * 0.030, 0.020 + i * 0.006, 0.016 + i * 0.005, 6, 0.15), SMOKE,
              {.lift = 0.004, .grain = 0});
}

// Walks once round the circle in four points per tooth, two on the outer radius and two at 80
// percent of it, which gives flat tips and flat gaps. The outline is centred on the origin, so the
// caller moves it into place.
Shape Cog(double r, int teeth)
{
    Shape s;
    for (int i = 0; i < teeth * 4; i++) {
        // For 8 teeth there are 32 points, each 11.25 degrees on from the last. With r 0.044 the
        // points 0 and 1 lie at 0.044, and 2 and 3 at 0.0352.
        double rim = i % 4 < 2 ? r : r * 0.80, a = i * M_PI / (teeth * 2);
        s.push_back({rim * std::cos(a), rim * std::sin(a)});
    }
    return s;
}

// A pile of three, two and one logs, listed from the bottom row up so that each upper log covers
// the ones it rests on.
void DrawLogs(Spot d)
{
    d.Foot(0.060, 0.3);
    // The first entry fixes the type of the whole list, so both its numbers must be written as
    // doubles. With a bare 0 for its y the type would become a pair of double and int, and the
    // fractions in the other entries would no longer fit.
    for (auto [x, y] : {std::pair{-0.032, 0.0}, {0.0, 0.006}, {0.032, 0.0}, {-0.016, -0.028}, {0.016, -0.026}, {0.0, -0.054}}) {
        // The trunk runs away from the viewer, up and to the right. Its round end is laid
        // afterwards because it is the near side and hides where the strip begins.
        d.Lay(Strip({{x, y}, {x + 0.050, y - 0.030}}, 0.034, 0.034), WOOD, {.lift = 0.004});
        d.Lay(Disc({x, y}, 0.016), Hex(0xF0D3A4), {.lift = 0.002});
        d.Line(Arc({x, y}, 0.008, 0.008, 0, 300, 10), 0.003, WOOD);
    }
}

// The outline narrows to 0.012 either side at the mouth, and the string lies just below it. The
// foot is at y 0.004, so the spot marks the place where the sack touches the ground, which lets
// callers scale it without lifting it off.
void DrawSack(Spot d)
{
    d.Foot(0.030, 0.3);
    d.Lay(Smooth({{-0.012, -0.064}, {0.012, -0.064}, {0.036, -0.020}, {0.020, 0.004}, {-0.020, 0.004}, {-0.036, -0.020}}),
          Hex(0xF0DCB4), {.lift = 0.006, .glow = 0.18});
    d.Line({{-0.014, -0.056}, {0.014, -0.056}}, 0.006, BRICK);
}

void DrawCrate(Spot d)
{
    // One shadow for the whole crate. The three faces have no lift of their own, as they must look
    // like sides of one body and not like sheets lying on each other.
    d.Shadow({{-0.034, 0}, {0, -0.02}, {0.034, 0}, {0, 0.02}}, 0.012, 0.34);
    d.Lay({{-0.034, 0}, {0, 0.020}, {0, -0.024}, {-0.034, -0.044}}, Lit(Hex(0xD9A86B), 0.1), {.lift = 0, .rim = 0.003});
    d.Lay({{0.034, 0}, {0, 0.020}, {0, -0.024}, {0.034, -0.044}}, Dim(Hex(0xD9A86B), 0.2), {.lift = 0, .rim = 0.003});
    // All three faces meet in the corner at (0, -0.024), and the box is 0.044 high. To change the
    // height, shift the upper points of every face by the same amount.
    d.Lay({{-0.034, -0.044}, {0, -0.064}, {0.034, -0.044}, {0, -0.024}}, Lit(Hex(0xD9A86B), 0.3), {.lift = 0, .rim = 0.003});
    d.Line({{-0.030, -0.004}, {-0.004, -0.028}}, 0.005, WOOD);
}

void DrawHaystack(Spot d)
{
    d.Foot(0.046, 0.3);
    d.Lay(Smooth({{0, -0.090}, {0.036, -0.060}, {0.048, -0.006}, {0, 0.010}, {-0.048, -0.006}, {-0.036, -0.060}}), Hex(0xF7CB52),
          {.lift = 0.008, .glow = 0.2});
    // The straws start at half their x and end at the full one, so they spread with the heap from
    // its top to its foot.
    for (double x : {-0.024, 0.0, 0.022}) d.Line({{x * 0.5, -0.070}, {x, -0.010}}, 0.004, Hex(0xC9962E));
}

// ------------------------------------------------------------------------------------------------ work on the land

/// Rows of grain behind a fence, with somebody of straw to watch them.
void DrawFarm(const Order& o)
{
    Spot d = o.d;
    // The style "arty" changes soil and plants alone; any other name, as well as none, gives
    // ordinary grain.
    Colour soil = o.skin == "arty" ? Hex(0x3E8ED0) : Hex(0xC98F5A);
    d.Lay(Diamond(0.86), soil, {.lift = 0.006, .rim = 0.0035, .glow = 0.05});
    // Both loops count down, so plants with low i and j are painted last and overlap those behind.
    // Subtracting 2.5 centres the six by six grid on the tile: the indices 0 to 5 become -0.3375
    // to 0.3375.
    for (int i = 5; i >= 0; i--)
        for (int j = 5; j >= 0; j--) {
            // The figure of straw takes the place of one plant and is painted in that plant's
            // turn, so the rows that follow can still cover its foot. Drawn after the loop it
            // would stand in front of the whole field.
            if (i == 2 && j == 3) {
                Spot s = d.To(OnGround((i - 2.5) * 0.135, (j - 2.5) * 0.135));
                s.Line({{0, 0.010}, {0, -0.130}}, 0.010, WOOD);
                s.Line({{-0.050, -0.086}, {0.050, -0.086}}, 0.009, WOOD);
                s.Lay(Smooth({{-0.034, -0.100}, {0.034, -0.100}, {0.030, -0.036}, {-0.030, -0.036}}), Hex(0xE8654A),
                      {.lift = 0.005});
                s.Lay(Disc({0, -0.124}, 0.024), Hex(0xF0DCB4), {.lift = 0.005});
                s.Lay({{-0.044, -0.136}, {0.044, -0.136}, {0.016, -0.142}, {0.004, -0.172}, {-0.016, -0.142}}, Hex(0xDDA23F),
                      {.lift = 0.004});
                continue;
            }
            Spot e = d.To(OnGround((i - 2.5) * 0.135, (j - 2.5) * 0.135));
            // In the "arty" field three colours run in diagonals by (i + j) % 3; otherwise two
            // shades alternate like a chessboard. Cell (1, 3) has the sum 4 and so gets the second
            // colour of three, or the darker of the two.
            Colour ear = o.skin == "arty" ? (i + j) % 3 == 0   ? Hex(0xF2C14E)
                                            : (i + j) % 3 == 1 ? Hex(0xEE5E7E)
                                                               : Hex(0xFFF6E4)
                         : (i + j) % 2 ? Hex(0xFFD75E)
                                          : Hex(0xEDB93E);
            for (double a : {-18.0, 16.0})
                e.Lay(Turned(Smooth({{0, -0.082}, {0.014, -0.050}, {0.004, 0}, {-0.004, 0}, {-0.014, -0.050}}), a), ear,
                      {.lift = 0.004, .rim = 0.003});
        }
    // The fence follows the two near edges alone, from the side corners to the front one, and
    // comes after the plants because it stands before them. The far edges stay open.
    for (int side : {-1, 1})
        for (int i = 0; i <= 6; i++) {
            // At i = 0 the post is at the side corner, at i = 6 at the front corner with x 0. Both
            // sides end there, so that post is painted twice in the same place.
            Point p{side * HALF_WIDTH * 0.86 * (1 - i / 6.0), HALF_HEIGHT * 0.86 * i / 6.0};
            // Seven posts need six rails, hence no rail after the last post. Each rail is laid
            // before the post at its start, and its far end is covered by the post of the next
            // round.
            if (i < 6)
                d.Line({p - Point{0, 0.022}, p - Point{0, 0.022} + Point{-side * HALF_WIDTH * 0.86 / 6, HALF_HEIGHT * 0.86 / 6}},
                       0.007, Hex(0xF0DCB4));
            d.Lay(Strip({p, p - Point{0, 0.036}}, 0.011, 0.009), Hex(0xF0DCB4), {.lift = 0.003});
        }
}

void DrawAquaFarm(const Order& o)
{
    Spot d = o.d;
    for (int i = 2; i >= 0; i--) { // lines of floats with kelp below them
        const Point a = OnGround(-0.36, (i - 1) * 0.27), b = OnGround(0.36, (i - 1) * 0.27);
        d.Line({a, b}, 0.007, Hex(0xFFF3DC));
        for (int k = 0; k <= 6; k++) {
            // Six equal steps from a to b, both ends included, so the line carries seven floats.
            const Point p = a + (b - a) * (k / 6.0);
            // Each float gets two leaves, turned by half a circle so that they hang down, with a
            // few degrees to either side. They go under the float, which hides their joint.
            for (double t : {-16.0, 14.0})
                d.Lay(Moved(Turned(Leaf(0.056, 0.022), 180 + t), p.x, p.y), t < 0 ? Hex(0x4FA56C) : Hex(0x7FCB7A),
                      {.lift = 0.003});
            // k % 3 is 0 for the floats 0, 3 and 6: the ends and the middle get the large orange
            // ones, the four between them small cream ones.
            d.Lay(Disc(p, k % 3 ? 0.013 : 0.021), k % 3 ? CREAM : Hex(0xFF8A3C), {.lift = 0.005, .glow = 0.2});
        }
    }
    d.To({0.020, 0.030}, 0.9).Lay({{-0.070, -0.030}, {0.070, -0.030}, {0.046, 0.008}, {-0.046, 0.008}}, WOOD, {.lift = 0.008});
    d.Lay(Box(-0.004, -0.040, 0.038, 0.030, 0.005), Hex(0xD9A86B), {.lift = 0.004});
}

void DrawLumberHut(const Order& o)
{
    Spot d = o.d.To({0.010, 0.120});
    for (auto [x, y] : {std::pair{-0.200, -0.010}, {0.180, -0.030}, {-0.130, 0.060}}) { // stumps
        d.Lay(Ellipse(x, y, 0.030, 0.018), Dim(WOOD, 0.2), {.lift = 0.006});
        d.Lay(Ellipse(x, y - 0.020, 0.028, 0.016), Hex(0xF0D3A4), {.lift = 0.004});
    }
    DrawHut(d, 0.112, 0.080, Hex(0xC98F5A), Hex(0x6E8A4E), 0.100);
    // A window has to be told the same half width as the walls it sits in, as it is placed along
    // that wall. Whoever changes the size of a hut must change it in these calls too.
    DrawWindow(d, 0.112, 1, 0.30, 0.30, 0.002, 0.050);
    // The joints between the logs run parallel to the foot of the left wall: 0.062 down over 0.104
    // across, the usual ratio of about 0.6.
    for (int i = 0; i < 3; i++) d.Line({{-0.108, -0.018 - i * 0.022}, {-0.004, 0.044 - i * 0.022}}, 0.003, Dim(WOOD, 0.2));
    DrawLogs(d.To({-0.110, 0.080}));
    d.Line({{0.110, 0.066}, {0.146, -0.020}}, 0.010, WOOD);
    // The blade is turned while it is still at the origin and moved to the end of the handle
    // afterwards. In the other order the turn would carry it away from the handle.
    d.Lay(Moved(Turned({{-0.034, -0.014}, {0.004, -0.018}, {0.004, 0.018}, {-0.034, 0.018}}, 22), 0.142, -0.014), STEEL,
          {.lift = 0.004});
}

/// A gate in the foot of the mountain, with rails and a cart full of ore.
void DrawMine(const Order& o)
{
    Spot d = o.d.To({-0.010, 0.090});
    d.Lay(Smooth({{-0.150, 0.020},
                  {-0.130, -0.090},
                  {-0.050, -0.170},
                  {0.060, -0.165},
                  {0.130, -0.080},
                  {0.150, 0.010},
                  {0.0, 0.050}}),
          Hex(0x8F8AA6), {.lift = 0.012, .glow = 0.16});
    // Openings in a wall are laid without lift and with a negative rim, here and at the doors and
    // hollows further down, whereas things that stand out have a positive one.
    d.Lay(Rounded({{-0.070, 0.030}, {-0.070, -0.070}, {-0.040, -0.110}, {0.030, -0.110}, {0.060, -0.070}, {0.060, 0.030}}, 0.010),
          Hex(0x2B2340), {.lift = 0, .rim = -0.004});
    d.Fill(Ellipse(-0.004, -0.040, 0.034, 0.046), Hex(0xFFC45A, 0.35));
    for (double x : {-0.076, 0.066}) d.Lay(Strip({{x, 0.036}, {x, -0.084}}, 0.022, 0.022), WOOD, {.lift = 0.006});
    d.Lay(Strip({{-0.100, -0.092}, {0.090, -0.092}}, 0.026, 0.026), Lit(WOOD, 0.1), {.lift = 0.006});
    d.Lay(Disc({-0.005, -0.092}, 0.016), GOLD, {.lift = 0.004, .glow = 0.3});
    // The rails run down and to the right. The sleepers below follow them by 0.020 across and
    // 0.022 down at each step, so each still reaches under both rails: at y 0.090 the rails are at
    // about 0.035 and 0.095, and the sleeper spans 0.024 to 0.106.
    for (double x : {-0.030, 0.030}) d.Line({{x, 0.010}, {x + 0.070, 0.096}}, 0.006, Hex(0x5A5478));
    for (int i = 0; i < 4; i++)
        d.Line({{-0.036 + i * 0.020, 0.024 + i * 0.022}, {0.046 + i * 0.020, 0.024 + i * 0.022}}, 0.008, Dim(WOOD, 0.2));
    Spot cart = d.To({0.064, 0.078});
    // The lumps of ore come before the cart, whose side then hides their lower halves, so they
    // seem to lie inside it. The wheels come last.
    for (auto [x, y] : {std::pair{-0.026, -0.056}, {0.010, -0.066}, {0.034, -0.052}})
        cart.Lay(Rounded({{x - 0.020, y + 0.010}, {x - 0.008, y - 0.018}, {x + 0.016, y - 0.010}, {x + 0.018, y + 0.012}}, 0.004),
                 Hex(0xFFD36B), {.lift = 0.003, .glow = 0.2});
    cart.Lay({{-0.056, -0.050}, {0.056, -0.050}, {0.042, -0.004}, {-0.042, -0.004}}, Hex(0x5A5478),
             {.lift = 0.007, .glow = 0.18});
    for (double x : {-0.026, 0.026}) cart.Lay(Disc({x, 0.000}, 0.015), STEEL, {.lift = 0.003});
}

// ------------------------------------------------------------------------------------------------ that grow

void DrawForge(const Order& o)
{
    // Built at the first call and shared by all later ones. The order of the entries follows the
    // levels for the reader's sake; depth is sorted out by DrawPieces, so a new entry may go
    // anywhere except before the first, whose level is the lower limit.
    static const Piece PIECES[] = {
        {{0, 0.040},
         1,
         [](Spot d) { // the furnace
             DrawWalls(d, 0.120, 0.090, BRICK);
             // With y pointing down, the angles 180 to 360 are the upper half and 0 to 180 the
             // lower. Two half ovals of one width but different heights make a dome on a round
             // foot; the ice port and the mushroom caps are built in the same way.
             d.Lay(Joined(Arc({0.0, -0.086}, 0.110, 0.084, 180, 360), Arc({0, -0.086}, 0.110, 0.060, 0, 180)), Dim(BRICK, 0.1),
                   {.lift = 0.008, .glow = 0.2, .fold = 0.020});
             d.Lay(Rounded({{-0.078, 0.022}, {-0.078, -0.030}, {-0.050, -0.046}, {-0.020, -0.012}, {-0.020, 0.056}}, 0.010),
                   Hex(0x4A2C34), {.lift = 0, .rim = -0.003});
             // The small bright flame lies on the large one, and both come after the dark mouth
             // that they fill.
             d.Lay(Moved(Leaf(0.060, 0.036), -0.048, 0.036), Hex(0xFF8A3C), {.lift = 0, .glow = 0.3});
             d.Lay(Moved(Leaf(0.034, 0.020), -0.047, 0.034), Hex(0xFFE07A), {.lift = 0});
             DrawChimney(d.To({0.040, -0.130}), 0.070, 2);
         }},
        {{-0.180, 0.070},
         1,
         [](Spot d) { // the anvil
             d.Foot(0.040, 0.3);
             d.Lay(Box(-0.020, -0.030, 0.040, 0.034, 0.004), WOOD, {.lift = 0.004});
             d.Lay(Smooth(
                       {{-0.052, -0.060}, {0.034, -0.062}, {0.026, -0.044}, {0.012, -0.030}, {-0.014, -0.030}, {-0.022, -0.046}}),
                   Hex(0x5A5478), {.lift = 0.005, .glow = 0.2});
         }},
        {{0.170, 0.010}, 2, [](Spot d) { DrawCrate(d); }},
        {{0.165, -0.080},
         3,
         [](Spot d) {
             DrawHut(d, 0.070, 0.060, STONE, Hex(0x5A5478), 0.056);
             DrawChimney(d.To({0.012, -0.104}), 0.060, 2);
         }},
        {{0.120, 0.100},
         4,
         [](Spot d) { // bars of steel
             d.Foot(0.040, 0.3);
             // The bars are stacked from the bottom up, 0.016 apart, and the shade alternates,
             // since equal shades would melt into one block.
             for (int i = 0; i < 3; i++)
                 d.Lay({{-0.046, -0.010 - i * 0.016},
                        {0.010, 0.014 - i * 0.016},
                        {0.046, -0.004 - i * 0.016},
                        {-0.010, -0.028 - i * 0.016}},
                       i % 2 ? STEEL : Dim(STEEL, 0.15), {.lift = 0.004});
         }},
        {{-0.175, -0.060},
         5,
         [](Spot d) {
             DrawHut(d, 0.076, 0.076, BRICK, Hex(0x5A5478), 0.064);
             DrawChimney(d.To({0.016, -0.126}), 0.070, 3);
         }},
        {{-0.080, 0.140},
         6,
         [](Spot d) { // a wheel
             d.Foot(0.036, 0.3);
             // The cog is raised by 0.040 while its radius is 0.044, so the lowest teeth reach
             // just past the ground line.
             d.Lay(Moved(Cog(0.044, 8), 0, -0.040), GOLD, {.lift = 0.006, .glow = 0.2});
             d.Lay(Disc({0, -0.040}, 0.014), BRICK, {.lift = 0.003});
         }},
        {{0.010, -0.120},
         7,
         [](Spot d) {
             DrawHut(d, 0.084, 0.150, STONE, Hex(0x5A5478), 0.066);
             DrawChimney(d.To({0.020, -0.200}), 0.080, 3);
         }},
        {{0.040, 0.160}, 8, [](Spot d) { // the master's sign
             d.Line({{0, 0}, {0, -0.110}}, 0.009, WOOD);
             d.Lay(
                 Moved(
                     Scaled(Smooth({{0, -0.030}, {0.030, -0.020}, {0.024, 0.014}, {0, 0.032}, {-0.024, 0.014}, {-0.030, -0.020}}),
                            1.2, 1.2),
                     0, -0.120),
                 GOLD, {.lift = 0.006, .glow = 0.25});
             d.Line({{-0.014, -0.106}, {0.012, -0.134}}, 0.007, BRICK);
             d.Line({{-0.002, -0.142}, {0.022, -0.124}}, 0.012, BRICK);
         }}};
    DrawPieces(o, PIECES);
}

void DrawSawmill(const Order& o)
{
    static const Piece PIECES[] = {
        {{0.010, 0.030},
         1,
         [](Spot d) {
             DrawHut(d, 0.124, 0.084, Hex(0xD9A86B), Hex(0x8A5A3C), 0.090);
             // The blade is squeezed to 80 percent of its width to look turned with the wall. That
             // happens round its own centre, before it is moved to its place.
             d.Lay(Moved(Scaled(Star({}, 14, 0.064, 0.050), 0.8, 1), -0.070, -0.026), STEEL, {.lift = 0.006, .glow = 0.25});
             d.Lay(Disc({-0.070, -0.026}, 0.012), BRICK, {.lift = 0.003});
             DrawWindow(d, 0.124, 1, 0.30, 0.34, 0.002, 0.052);
         }},
        {{-0.160, 0.080}, 1, [](Spot d) { DrawLogs(d); }},
        {{0.170, 0.060},
         2,
         [](Spot d) { // boards
             d.Foot(0.050, 0.3);
             for (int i = 0; i < 4; i++)
                 d.Lay({{-0.060, -0.006 - i * 0.014},
                        {0.006, 0.022 - i * 0.014},
                        {0.060, -0.004 - i * 0.014},
                        {-0.006, -0.032 - i * 0.014}},
                       i % 2 ? Hex(0xF0D3A4) : Hex(0xE3BC84), {.lift = 0.003});
         }},
        {{0.060, 0.130}, 3, [](Spot d) { DrawLogs(d); }},
        {{-0.180, -0.050}, 4, [](Spot d) { DrawHut(d, 0.074, 0.060, Hex(0xE3BC84), Hex(0x6E8A4E), 0.062); }},
        {{0.180, -0.050},
         5,
         [](Spot d) { // a crane
             d.Lay(Strip({{0, 0}, {0, -0.210}}, 0.018, 0.014), WOOD, {.lift = 0.006});
             d.Lay(Strip({{-0.050, -0.150}, {0.070, -0.230}}, 0.014, 0.010), Lit(WOOD, 0.1), {.lift = 0.005});
             d.Line({{0.068, -0.228}, {0.068, -0.130}}, 0.004, BOOT);
             d.Lay(Strip({{0.040, -0.122}, {0.096, -0.122}}, 0.024, 0.024), Hex(0xC98F5A), {.lift = 0.005});
         }},
        {{-0.060, 0.150}, 6, [](Spot d) { DrawCrate(d); }},
        {{0.020, -0.110},
         7,
         [](Spot d) {
             DrawHut(d, 0.086, 0.130, Hex(0xD9A86B), Hex(0x8A5A3C), 0.074);
             DrawChimney(d.To({0.022, -0.190}), 0.060, 2);
         }},
        {{0.140, 0.130}, 8, [](Spot d) { // the first tree of the next wood
             d.Lay(Strip({{0, 0}, {0, -0.070}}, 0.014, 0.010), WOOD, {.lift = 0.004});
             d.Lay(Scallops(0, -0.100, 0.044, 0.046, 8, 0.14), LEAF, {.lift = 0.007, .glow = 0.18});
         }}};
    DrawPieces(o, PIECES);
}

// The factor k scales everything through one spot, which is how the same code gives the large mill
// and the smaller neighbour of level 5. Body and door come first, then the cap, then the sails,
// since these turn in front of all the rest.
void DrawMill(Spot d, double k, Colour cloth)
{
    Spot m = d.To({}, k);
    m.Foot(0.100, 0.36);
    m.Lay(Joined(Arc({0, 0}, 0.090, 0.040, 0, 180), {{-0.054, -0.240}, {0.054, -0.240}}), Hex(0xFFF3DC),
          {.lift = 0.010, .glow = 0.16, .fold = 0.024});
    m.Lay(Rounded({{-0.022, 0.036}, {-0.022, -0.020}, {0, -0.036}, {0.022, -0.020}, {0.022, 0.036}}, 0.006), Hex(0x8A5A3C),
          {.lift = 0, .rim = -0.003});
    m.Fill(Box(-0.014, -0.130, 0.028, 0.034, 0.008), Hex(0xFFC45A));
    m.Lay(Smooth({{0, -0.320}, {0.050, -0.272}, {0.070, -0.232}, {0, -0.214}, {-0.070, -0.232}, {-0.050, -0.272}}), BRICK,
          {.lift = 0.007, .glow = 0.2, .fold = 0.014});
    for (int i = 0; i < 4; i++) {
        // Four sails a quarter turn apart. The 28 degrees keep them from standing as an upright
        // cross.
        double a = 28 + i * 90;
        // Turned works on shapes, so a single point is wrapped in a shape of one and taken out
        // again with [0]. It turns round the origin; only then is the hub, at (-0.006, -0.246),
        // added. The cloth below uses the same angle and the same hub, and the three places must
        // be changed together.
        m.Line({{-0.006, -0.246}, Turned({{0, -0.176}}, a)[0] + Point{-0.006, -0.246}}, 0.008, WOOD);
        m.Lay(Moved(Turned({{0.004, -0.040}, {0.044, -0.050}, {0.044, -0.172}, {0.004, -0.172}}, a), -0.006, -0.246), cloth,
              {.lift = 0.007, .rim = 0.003});
    }
    // Laid last to cover the spot where the four arms meet.
    m.Lay(Disc({-0.006, -0.246}, 0.014), GOLD, {.lift = 0.004});
}

void DrawWindmill(const Order& o)
{
    // The mill itself begins at level 0, so a sheet for level 0 exists in its own right here: mill
    // without sacks. A negative level is read as 1 and does show the sack.
    static const Piece PIECES[] = {
        {{-0.010, 0.060}, 0, [](Spot d) { DrawMill(d, 1, WHITE); }},
        {{-0.140, 0.100}, 1, [](Spot d) { DrawSack(d.To({}, 1.3)); }},
        {{0.130, 0.080}, 2, [](Spot d) { DrawHaystack(d); }},
        {{0.190, -0.040}, 3, [](Spot d) { DrawHut(d, 0.076, 0.064, Hex(0xF0DCB4), Hex(0xDDA23F), 0.066); }},
        {{-0.080, 0.140},
         4,
         [](Spot d) {
             DrawSack(d), DrawSack(d.To({0.050, 0.010}));
         }},
        {{-0.190, -0.030}, 5, [](Spot d) { DrawMill(d, 0.74, Hex(0xFFE3B0)); }},
        {{0.110, 0.150}, 6, [](Spot d) {
             DrawHaystack(d.To({-0.02, 0})), DrawHaystack(d.To({0.060, 0.006}, 0.8));
         }}};
    DrawPieces(o, PIECES);
}

void DrawCustomsHouse(const Order& o)
{
    static const Piece PIECES[] = {
        {{0.010, 0.030},
         1,
         [](Spot d) {
             DrawHut(d, 0.116, 0.100, Hex(0xFFF3DC), Hex(0x3F7FA8), 0.080);
             for (double u : {0.18, 0.54}) DrawWindow(d, 0.116, -1, u, 0.22, 0.026, 0.040);
             DrawWindow(d, 0.116, 1, 0.34, 0.30, 0.002, 0.060);
         }},
        {{-0.150, 0.080}, 1, [](Spot d) { DrawCrate(d); }},
        {{0.160, 0.060},
         2,
         [](Spot d) {
             DrawCrate(d), DrawCrate(d.To({0.000, -0.044}, 0.9));
         }},
        {{0.030, -0.100},
         3,
         [](Spot d) { // a lookout
             // The lookout stands behind the house but is far taller. Its walls reach from y
             // -0.100 to -0.310, while the ridge of the house is at 0.030 - 0.180 = -0.150, so the
             // upper part with its windows remains in sight.
             DrawHut(d, 0.064, 0.210, Hex(0xFFF3DC), Hex(0xE8654A), 0.066);
             DrawWindow(d, 0.064, -1, 0.28, 0.40, 0.150, 0.036);
             DrawWindow(d, 0.064, 1, 0.28, 0.40, 0.150, 0.036);
         }},
        {{-0.030, 0.140},
         4,
         [](Spot d) { // scales
             d.Lay(Strip({{0, 0}, {0, -0.100}}, 0.011, 0.009), GOLD, {.lift = 0.004});
             d.Line({{-0.046, -0.090}, {0.046, -0.100}}, 0.007, GOLD);
             for (double x : {-0.046, 0.046})
                 d.Lay(Joined(Arc({x, -0.060}, 0.024, 0.016, 0, 180, 10), {{x - 0.024, -0.062}}), GOLD,
                       {.lift = 0.004, .glow = 0.25});
         }},
        {{-0.180, -0.050}, 5, [](Spot d) { DrawHut(d, 0.080, 0.080, Hex(0xF0DCB4), Hex(0x3F7FA8), 0.066); }}};
    DrawPieces(o, PIECES);
}

// ------------------------------------------------------------------------------------------------ temples

/// A temple is a pile of floors, each under eaves of its own; every level puts one more below the spire.
struct Temple {
    // The tables below fill these by position, so their order must not change without changing all
    // five temples.
    Colour stone, wall, roof, trim;
    // The base is given the level because it has to stay wider than the ground floor, which grows
    // by 0.016 per level in half width.
    void (*base)(Spot d, int level);
    // The spire gets no level: its spot is already placed on the top floor and scaled.
    void (*spire)(Spot d);
};

// Builds from the ground up, so each floor covers the middle of the roof beneath it, and y carries
// the height reached so far from one floor to the next. At level 0 or below no floor is built and
// the spire stands on the base.
void DrawTemple(Spot d, int level, const Temple& t)
{
    t.base(d, level);
    // The foot widens with the level, and each floor is 0.018 narrower than the one below. At
    // level 1 the only floor measures 0.108; at level 5 the lowest measures 0.172 and the top one
    // 0.172 - 4 * 0.018 = 0.100. The spire thus finds a top of nearly the same size at every
    // level.
    double half = 0.092 + level * 0.016, y = 0;
    for (int floor = 0; floor < level; floor++, half -= 0.018) {
        Spot f = d.To({0, y});
        double high = floor == 0 ? 0.078 : 0.056, a = half * 1.26, b = a * 0.6;
        DrawWalls(f, half, high, t.wall);
        // Pillars at a tenth, four tenths and seven tenths of the way from the side corner to the
        // front corner. The point on the wall's foot is found from u, and the pillar goes straight
        // up from it.
        for (int side : {-1, 1})
            for (double u : {0.10, 0.40, 0.70})
                f.Line({{side * half * (1 - u), half * 0.6 * u - 0.004}, {side * half * (1 - u), half * 0.6 * u - high}}, 0.010,
                       t.trim);
        // Doors on the ground floor alone, and before the roof, so that the eaves may hang over
        // them.
        if (floor == 0) DrawWindow(f, half, 1, 0.44, 0.24, 0.002, 0.046), DrawWindow(f, half, -1, 0.44, 0.24, 0.002, 0.046);
        Spot r = f.To({0, -high});
        // The sloping ring of the eaves, as seen from the front. Its inner edge lies 0.034 higher,
        // where the lighter flat top joins on with nearly the same corners.
        r.Lay({{-a, 0.004}, {0, b + 0.004}, {a, 0.004}, {half * 0.72, -0.034}, {0, half * 0.42 - 0.034}, {-half * 0.72, -0.034}},
              t.roof, {.lift = 0.010, .rim = 0.0035, .glow = 0.14, .fold = 0});
        r.Lay({{-half * 0.74, -0.034}, {0, -half * 0.44 - 0.034}, {half * 0.74, -0.034}, {0, half * 0.44 - 0.034}},
              Lit(t.roof, 0.16), {.lift = 0, .rim = 0.003});
        // The next floor starts 0.030 above these walls, slightly below the flat top at 0.034, so
        // no gap opens between them. The first floor adds 0.108 and each later one 0.086: at level
        // 3 the spire stands at y -0.280.
        y -= high + 0.030;
    }
    t.spire(d.To({0, y}, 0.9 + level * 0.05));
}

// The upper face lies at y 0 and the sides reach 0.026 below it, so whatever is drawn at the same
// spot stands on top of the plinth and not inside it.
void DrawPlinth(Spot d, Colour stone, double half)
{
    double b = half * 0.6;
    d.Shadow({{-half, 0.02}, {0, -b}, {half, 0.02}, {0, b + 0.02}}, 0.020, 0.36);
    d.Lay({{-half, 0}, {0, b}, {0, b + 0.026}, {-half, 0.026}}, Lit(stone, 0.05), {.lift = 0, .rim = 0.003});
    d.Lay({{half, 0}, {0, b}, {0, b + 0.026}, {half, 0.026}}, Dim(stone, 0.24), {.lift = 0, .rim = 0.003});
    d.Lay({{-half, 0}, {0, -b}, {half, 0}, {0, b}}, Lit(stone, 0.2), {.lift = 0, .rim = 0.003});
}

void DrawFlameSpire(Spot d)
{
    d.Lay(Strip({{0, 0.020}, {0, -0.050}}, 0.020, 0.012), GOLD, {.lift = 0.005});
    d.Glow({0, -0.086}, 0.046, Hex(0xFFE07A, 0.7));
    d.Lay(Moved(Leaf(0.080, 0.044), 0, -0.046), Hex(0xFFB84C), {.lift = 0.005, .glow = 0.3});
}

const Temple TEMPLE{
    STONE,         Hex(0xFFF6E4), Hex(0xE8836B), GOLD, [](Spot d, int level) { DrawPlinth(d, STONE, 0.150 + level * 0.018); },
    DrawFlameSpire};
const Temple FOREST_TEMPLE{Hex(0xB98A5A),
                           Hex(0xE3BC84),
                           Hex(0x5FA05E),
                           Hex(0x8A5A3C),
                           [](Spot d, int level) {
                               // One more bush per level. The step of 2.4 radians, about 137.5
                               // degrees, scatters them evenly for any number, and since a bush's
                               // place depends on i alone, the old ones stay put when the level
                               // rises. The plinth comes afterwards and covers those that reach
                               // under it.
                               for (int i = 0; i < 4 + level; i++) {
                                   double a = i * 2.4 + 0.4;
                                   d.Lay(Scallops(0.170 * std::cos(a), 0.050 + 0.075 * std::sin(a), 0.050, 0.034, 8, 0.16, a),
                                         i % 2 ? LEAF : Hex(0x5F9E4E), {.lift = 0.008});
                               }
                               DrawPlinth(d, Hex(0xB98A5A), 0.136 + level * 0.018);
                           },
                           [](Spot d) {
                               // Outer leaves first, the pink bud in the middle last, so that it
                               // lies on top.
                               for (double a : {-44.0, 44.0, -18.0, 18.0, 0.0})
                                   d.Lay(Moved(Turned(Leaf(0.090, 0.036), a), 0, 0.010), a == 0 ? Hex(0xF4A6B4) : LEAF,
                                         {.lift = 0.005});
                           }};
const Temple WATER_TEMPLE{
    Hex(0x9FE3E2),
    Hex(0xF4FBFA),
    Hex(0x3FA8B8),
    CREAM,
    [](Spot d, int level) {
        // The ring of ripples is left out when the paper has its shadows switched off.
        if (d.paper.shadows)
            d.Line(Arc({0, 0.010}, 0.230 + level * 0.012, 0.120 + level * 0.006, 10, 170, 24), 0.006, {1, 1, 1, 0.6});
        for (int side : {-1, 1})
            for (int i = 0; i <= level; i++)
                d.Lay(Ellipse(side * (0.200 - i * 0.030), 0.034 + i * 0.022, 0.022, 0.012), Hex(0xFF9AB0), {.lift = 0.003});
        DrawPlinth(d, Hex(0xBFE8E6), 0.146 + level * 0.018);
    },
    [](Spot d) {
        d.Lay(Scaled(Joined(Arc({0, 0}, 0.062, 0.080, 180, 360, 14), {{0.024, 0.030}, {-0.024, 0.030}}), 1, 1), Hex(0xFFD9C4),
              {.lift = 0.006, .glow = 0.22});
        // The ribs start at one point near the hinge and fan out to tips on a circle of radius
        // 0.074 round the origin. The pearl comes after them and covers their crossing lines.
        for (double a : {-40.0, -14.0, 14.0, 40.0}) d.Line({{0, 0.024}, Turned({{0, -0.074}}, a)[0]}, 0.005, Hex(0xE8836B));
        d.Lay(Disc({0, -0.012}, 0.017), WHITE, {.lift = 0.004, .glow = 0.4});
    }};
const Temple MOUNTAIN_TEMPLE{
    Hex(0xA8A0B4),
    Hex(0xD8D2DC),
    Hex(0x7E6EA4),
    Hex(0xF58A1F),
    [](Spot d, int level) { DrawPlinth(d, Hex(0xA8A0B4), 0.130 + level * 0.018); },
    [](Spot d) { // a bell
        d.Line({{-0.040, 0.014}, {-0.040, -0.070}, {0.040, -0.070}, {0.040, 0.014}}, 0.010, WOOD);
        d.Lay(Smooth({{0, -0.062}, {0.020, -0.048}, {0.032, -0.004}, {0, 0.004}, {-0.032, -0.004}, {-0.020, -0.048}}), GOLD,
              {.lift = 0.005, .glow = 0.3});
        d.Fill(Disc({0, 0.008}, 0.007), BRICK);
    }};
const Temple ICE_TEMPLE{
    Hex(0xBCE4F4),
    Hex(0xF0FAFF),
    Hex(0x7FBCE4),
    Hex(0x2F5FB8),
    [](Spot d, int level) { DrawPlinth(d, Hex(0xBCE4F4), 0.140 + level * 0.016); },
    [](Spot d) {
        // The tall crystal has angle 0 and is listed last, so it stands before the two that lean
        // to the sides.
        for (double a : {-26.0, 26.0, 0.0})
            d.Lay(Turned({{0, a == 0 ? -0.120 : -0.080}, {0.018, -0.040}, {0.010, 0.010}, {-0.010, 0.010}, {-0.018, -0.040}}, a),
                  a < 0 ? WHITE : Hex(0xBCE8FA), {.lift = 0.005, .glow = 0.3});
    }};

// ------------------------------------------------------------------------------------------------ of the special tribes

void DrawIceBank(const Order& o)
{
    Spot d = o.d.To({0, 0.010});
    // A fixed seed, so the shades are the same each time the sheet is drawn. One number is taken
    // per cube in the order of painting; a block added by a level therefore shifts the shades of
    // the cubes painted after it.
    Chance chance(5);
    struct Block {
        double x, y;
        int tall;
    };
    // Listed in the order in which the levels add them, not by depth. "tall" is the number of
    // cubes in the pile.
    static constexpr Block BLOCKS[] = {{0, 0.02, 1},       {-0.100, 0.030, 1},  {0.100, 0.020, 1},  {0, 0.110, 1},
                                       {0.000, -0.070, 2}, {-0.160, -0.040, 1}, {0.160, -0.050, 2}, {-0.080, -0.100, 3},
                                       {0.080, -0.120, 3}, {0.0, -0.160, 4},    {0.120, 0.090, 1}};
    d.Lay(Rounded(Diamond(0.62), 0.05), Hex(0x6CA8D8), {.lift = 0.008}); // the floe on which it is built
    // Three piles stand from the start, and the level adds level + 1 from the list: one at level
    // 0, all eleven from level 10 on. The 11 must match the length of BLOCKS, and the level must
    // not be less than -1, where nothing is added.
    std::vector<Block> shown{{-0.050, -0.030, 2}, {0.050, -0.030, 2}, {0, -0.010, 3}};
    shown.insert(shown.end(), std::begin(BLOCKS), std::begin(BLOCKS) + std::min(o.level + 1, 11));
    // As in DrawPieces, painting must go from far to near, so the mixed list is sorted by y before
    // anything is laid.
    std::stable_sort(shown.begin(), shown.end(), [](const Block& a, const Block& b) { return a.y < b.y; });
    for (const Block& block : shown)
        for (int floor = 0; floor < block.tall; floor++) {
            // A pile rises by 0.062 per cube, which is also the height of its faces; the upper
            // cube covers the top face of the one below exactly. Both numbers have to change
            // together.
            Spot b = d.To({block.x, block.y - floor * 0.062});
            constexpr double H = 0.056;
            Colour ice = Mix(Hex(0x8FD0F0), Hex(0xE4F6FF), chance.Next());
            // Only the lowest cube touches the floe, so it alone casts a shadow.
            if (!floor) b.Shadow({{-H, 0}, {0, -H * 0.6}, {H, 0}, {0, H * 0.6}}, 0.018, 0.34);
            b.Lay({{-H, 0}, {0, H * 0.6}, {0, H * 0.6 - 0.062}, {-H, -0.062}}, Lit(ice, 0.3), {.lift = 0, .rim = 0.004});
            b.Lay({{H, 0}, {0, H * 0.6}, {0, H * 0.6 - 0.062}, {H, -0.062}}, Dim(ice, 0.10), {.lift = 0, .rim = 0.004});
            b.Lay({{-H, -0.062}, {0, -H * 0.6 - 0.062}, {H, -0.062}, {0, H * 0.6 - 0.062}}, Lit(ice, 0.6),
                  {.lift = 0, .rim = 0.004});
        }
    d.Lay(Disc({-0.030, 0.000}, 0.020), GOLD, {.lift = 0.003, .glow = 0.3}); // somebody keeps something in there
}

void DrawIcePort(const Order& o)
{
    Spot d = o.d.To({0, 0.030});
    d.Foot(0.170, 0.34);
    d.Lay(Joined(Arc({0, 0}, 0.150, 0.170, 180, 360), Arc({0, 0}, 0.150, 0.060, 0, 180)), Hex(0xF0FAFF),
          {.lift = 0.012, .glow = 0.18, .print = [&] {
               // Curves for the courses of ice, each 0.034 above the last, and short upright
               // joints between them. In odd rows the joints move by half a block, 0.025, as in a
               // real wall.
               for (int i = 0; i < 5; i++) d.Line(Arc({0, 0.010 - i * 0.034}, 0.150, 0.056, 0, 180, 20), 0.004, Hex(0x9CCBE4));
               for (int i = 0; i < 5; i++)
                   for (int k = -3; k <= 3; k++) {
                       double x = (k + i % 2 * 0.5) * 0.050;
                       d.Line({{x, 0.060 - i * 0.034}, {x, 0.030 - i * 0.034}}, 0.004, Hex(0x9CCBE4));
                   }
           }});
    d.Lay(Joined(Arc({-0.046, 0.050}, 0.052, 0.076, 180, 360, 14), {{0.006, 0.062}, {-0.098, 0.050}}), Hex(0x2F5FB8),
          {.lift = 0, .rim = -0.004});
    d.Fill(Ellipse(-0.046, 0.034, 0.026, 0.026), Hex(0xFFC45A));
    d.Lay(Strip({{0.120, 0.050}, {0.120, -0.200}}, 0.012, 0.010), WOOD, {.lift = 0.005});
    d.Lay({{0.124, -0.200}, {0.200, -0.184}, {0.124, -0.150}}, Hex(0x2F5FB8), {.lift = 0.005});
}

// All measures hang on the height of the stem and the radius of the cap, so one function serves
// every mushroom. The cap is centred on the top of the stem and laid after it to hide the end.
// With stem 0.130 and r 0.110 it peaks at about -0.227.
void DrawCap(Spot d, double stem, double r, Colour cap)
{
    d.Foot(r * 0.9, 0.3);
    d.Lay(Strip({{0, 0}, {r * 0.06, -stem * 0.5}, {0, -stem}}, r * 0.52, r * 0.34), Hex(0xF0E2C4), {.lift = 0.006});
    d.Lay(Joined(Arc({0, -stem}, r, r * 0.88, 180, 360), Arc({0, -stem}, r, r * 0.24, 0, 180)), cap,
          {.lift = 0.010, .glow = 0.22});
    // Spots as fractions of the radius from the cap's centre, so they keep their places on caps of
    // any size.
    for (auto [x, y] : {std::pair{-0.46, -0.34}, {0.06, -0.60}, {0.52, -0.28}})
        d.Lay(Ellipse(x * r, -stem + y * r, r * 0.17, r * 0.13), Hex(0xFFF6E4), {.lift = 0.002});
}

void DrawFungi(const Order& o)
{
    static const Piece PIECES[] = {
        {{0.000, 0.020}, 1, [](Spot d) { DrawCap(d, 0.130, 0.110, Hex(0xD8508A)); }},
        {{-0.150, 0.060}, 2, [](Spot d) { DrawCap(d, 0.080, 0.070, Hex(0x7FB8A4)); }},
        {{0.160, 0.030}, 3, [](Spot d) { DrawCap(d, 0.100, 0.080, Hex(0xE8865C)); }},
        {{0.030, 0.140}, 4, [](Spot d) {
             DrawCap(d, 0.060, 0.060, Hex(0x7FB8A4)), DrawCap(d.To({0.090, -0.010}), 0.040, 0.040, Hex(0xD8508A));
         }}};
    DrawPieces(o, PIECES);
}

/// Threads that run under the soil and meet in knots of light.
void DrawMycelium(const Order& o)
{
    Spot d = o.d;
    static constexpr Point KNOTS[] = {{0, 0},           {-0.190, 0.040}, {0.180, 0.050},   {0.030, 0.140},
                                      {-0.080, -0.110}, {0.120, -0.100}, {-0.260, -0.030}, {0.270, -0.020}};
    int count = 2 + o.level + o.level / 2 + (o.level > 3);
    for (int i = 1; i < count; i++) {
        // "side" stands at a right angle to the way to the knot and is 0.4 as long. It pushes the
        // thread out at first and a little to the other side later, which makes a soft S. For the
        // knot (0.180, 0.050) it is (-0.020, 0.072), and the thread passes (0.052, 0.092) and
        // (0.141, 0.016).
        Point p = KNOTS[i], side{-p.y * 0.4, p.x * 0.4};
        d.Lay(Strip({{0, 0}, p * 0.4 + side, p * 0.75 - side * 0.3, p}, 0.028, 0.014), Hex(0xF6EAD4), {.lift = 0.004});
        for (double t : {0.55, 0.8}) d.Line({p * t, p * t + side * 0.8 + Point{0.02, 0.01}}, 0.007, Hex(0xF6EAD4));
    }
    // Knots come after all threads, to cover their ends, and from the last to the first, so the
    // large one in the middle ends up on top.
    for (int i = count - 1; i >= 0; i--) {
        double r = i ? 0.034 : 0.052;
        d.Glow(KNOTS[i], r * 1.5, Hex(0xF39BDD, 0.6));
        d.Lay(Ellipse(KNOTS[i].x, KNOTS[i].y - r * 0.4, r, r * 0.9), i % 2 ? Hex(0xF39BDD) : Hex(0xC86CB0),
              {.lift = 0.007, .glow = 0.3});
    }
}

/// A cage of red arms that closes with every level.
void DrawClathrus(const Order& o)
{
    Spot d = o.d.To({0, 0.060});
    // The cage grows in height and width with each level, whereas arms and hoops come only with
    // every second, since level / 2 is a whole-number division: levels 2 and 3 both have four arms
    // and one hoop.
    double high = 0.130 + o.level * 0.020, wide = 0.100 + o.level * 0.010;
    d.Foot(wide * 1.1, 0.36);
    d.Lay(Ellipse(0, 0, wide * 1.06, wide * 0.42), Hex(0xF0E2C4), {.lift = 0.006});
    Colour arm = Hex(0xE8504C);
    int arms = 3 + o.level / 2;
    // The back arms go first, darker and at 70 percent of the width, then the front ones over
    // them.
    for (int back : {1, 0})
        for (int i = 0; i < arms; i++) {
            // Spreads the arms evenly from -wide to wide: three arms stand at -1, 0 and 1 times
            // the width. The test for a single arm keeps the division by arms - 1 away from zero.
            double x = wide * (arms == 1 ? 0 : (2.0 * i / (arms - 1) - 1)) * (back ? 0.7 : 1);
            d.Lay(Strip({{x * 0.8, back ? -0.016 : 0.010}, {x * 1.1, -high * 0.55}, {x * 0.14, -high}}, 0.032, 0.018),
                  back ? Dim(arm, 0.25) : arm, {.lift = 0.006, .glow = 0.18});
        }
    for (int i = 1; i <= o.level / 2; i++)
        d.Lay(Strip(Arc({0, -high * i * 0.2}, wide * (1.02 - i * 0.10), wide * 0.34, 8, 172, 20), 0.022, 0.022), Lit(arm, 0.08),
              {.lift = 0.006});
    d.Glow({0, -high * 0.45}, wide * 0.42, Hex(0xFFD36B, 0.7));
    d.Lay(Disc({0, -high * 0.45}, 0.026 + o.level * 0.003), Hex(0xFFD36B), {.lift = 0.005, .glow = 0.35});
    d.Lay(Disc({0, -high}, 0.022), Hex(0xF39BDD), {.lift = 0.005, .glow = 0.3});
}

// Does not depend on the level. Each patch is a wide mat, a lighter one shifted slightly up and
// left, and three dots; the last argument of the large mat, taken from x, makes the four outlines
// differ.
void DrawAlgae(const Order& o)
{
    Spot d = o.d;
    for (auto [x, y, r] :
         {std::tuple{-0.160, -0.040, 0.110}, {0.150, -0.060, 0.100}, {0.020, 0.060, 0.140}, {-0.020, -0.130, 0.080}}) {
        d.Lay(Scallops(x, y, r, r * 0.52, 12, 0.16, x * 40), Hex(0x6DB35A), {.lift = 0.005, .glow = 0.14});
        d.Lay(Scallops(x - r * 0.1, y - r * 0.06, r * 0.6, r * 0.30, 8, 0.18), Hex(0x9CE04A), {.lift = 0.003});
        for (int i = 0; i < 3; i++)
            d.Lay(Disc({x + (i - 1) * r * 0.4, y + (i % 2 ? -0.02 : 0.01)}, 0.012), Hex(0xF39BDD), {.lift = 0.003, .glow = 0.3});
    }
}

/// A ring of stones round a tree of light; animals come to it, level by level.
void DrawSanctuary(const Order& o)
{
    Spot d = o.d;
    bool dark = o.skin == "darkelf";
    Colour stone = dark ? Hex(0x5E54A4) : Hex(0x8A7CB4), glow = dark ? Hex(0x8FB4F0) : Hex(0x4FE0C4),
           leaf = dark ? Hex(0x2B2350) : Hex(0x8A5CB4);
    // In this style level n shows what the others show at n - 1. Everything below uses this local
    // value; reading o.level instead would mix the two counts.
    const int level = dark ? o.level - 1 : o.level;
    d.Lay(Ellipse(0, 0.010, 0.250, 0.130), Alpha(glow, 0.30), {.lift = 0, .rim = -0.003, .grain = 0});
    // Places a stone on an oval round the tree by its angle. It is a lambda because the ring is
    // painted in two parts, before and after the tree.
    auto menhir = [&](double a) {
        Spot s = d.To({0.250 * std::cos(a), 0.010 + 0.130 * std::sin(a)});
        s.Foot(0.036, 0.3);
        s.Lay(Rounded({{-0.028, 0.006}, {-0.024, -0.080}, {0.006, -0.104}, {0.026, -0.076}, {0.030, 0.006}}, 0.010), stone,
              {.lift = 0.008, .glow = 0.16, .fold = 0.008});
        s.Fill(Star({0, -0.050}, 4, 0.016, 0.005), glow);
    };
    // From five stones up to eleven, reached at level 6. The whole ring is spaced anew each time,
    // so the stones move when one is added.
    int stones = 5 + std::min(level, 6);
    // A negative sine means the far half, which the tree must cover. The last loop takes the rest
    // with the opposite test, so each stone is painted once. At level 0 the angles are about 0.40,
    // 1.66, 2.91, 4.17 and 5.43: two stones go behind, three in front.
    for (int i = 0; i < stones; i++)
        if (double a = i * 2 * M_PI / stones + 0.4; std::sin(a) < 0) menhir(a);
    Spot tree = d.To({0, 0.020}, 0.85 + 0.05 * level);
    tree.Foot(0.060, 0.34);
    tree.Lay(Strip({{0, 0}, {0.006, -0.070}, {0, -0.150}}, 0.042, 0.026), glow, {.lift = 0.006, .glow = 0.2});
    // Three crowns at first and one more every second level. PLACES has seven entries, so the
    // local level may go up to 9.
    for (int i = 0; i < 3 + level / 2; i++) {
        static constexpr double PLACES[][3] = {{0, -0.220, 0.086},      {-0.070, -0.170, 0.060}, {0.072, -0.176, 0.062},
                                               {-0.040, -0.264, 0.050}, {0.046, -0.270, 0.050},  {0, -0.310, 0.044},
                                               {0, -0.150, 0.040}};
        auto& p = PLACES[i];
        tree.Lay(Scallops(p[0], p[1], p[2], p[2] * 0.92, 9, 0.13, i), Mix(leaf, glow, i % 2 * 0.25),
                 {.lift = 0.009, .glow = 0.18});
    }
    // One light more than the level, spread by the same 2.4 radians as the bushes of the forest
    // temple, so the earlier lights stay where they are.
    for (int i = 0; i <= level; i++) {
        double a = i * 2.4;
        Point p{0.075 * std::cos(a), -0.215 + 0.070 * std::sin(a)};
        tree.Glow(p, 0.018, Alpha(glow, 0.8));
        tree.Fill(Disc(p, 0.008), Lit(glow, 0.6));
    }
    for (int i = 0; i < stones; i++)
        if (double a = i * 2 * M_PI / stones + 0.4; std::sin(a) >= 0) menhir(a);
}

/// A ring of land with palms and a lagoon.
void DrawAtoll(const Order& o)
{
    Spot d = o.d;
    // Any style at all gives the swamp, unlike the farm or the bridge, which look for one name.
    bool swamp = !o.skin.empty();
    // Three scalloped sheets, each smaller than the last: shore, green and lagoon. The lagoon has
    // a negative rim, as it lies lower than the land.
    d.Lay(Scallops(0, 0, 0.330, 0.186, 17, 0.10), swamp ? Hex(0x8FA05A) : Hex(0xF7E6C4), {.lift = 0.008, .glow = 0.08});
    d.Lay(Scallops(0, -0.004, 0.290, 0.158, 15, 0.10), swamp ? Hex(0x5E7A3C) : Hex(0x8FC46A), {.lift = 0.004});
    d.Lay(Scallops(0.010, 0.006, 0.180, 0.092, 11, 0.10), swamp ? Hex(0xA8B85A) : Hex(0x9FE3E2), {.lift = 0, .rim = -0.004});
    auto palm = [&](Point at, double k) {
        Spot p = d.To(at, k);
        p.Foot(0.050, 0.3);
        p.Lay(Strip({{0, 0}, {0.020, -0.070}, {0.012, -0.150}}, 0.024, 0.014), WOOD, {.lift = 0.005});
        // The fronds that hang lowest come first and are darker; those nearer to upright overlap
        // them. All are turned round their stalk and then moved to the top of the trunk at (0.012,
        // -0.150).
        for (double a : {-104.0, 100.0, -62.0, 58.0, -20.0, 18.0})
            p.Lay(Moved(Turned(Leaf(0.094, 0.034), a), 0.012, -0.150), std::abs(a) > 80 ? Hex(0x4F9E5E) : LEAF, {.lift = 0.005});
        for (double x : {-0.008, 0.016})
            p.Lay(Disc({0.008 + x, -0.140}, 0.011), swamp ? Hex(0xC9D84E) : Hex(0xC98F5A), {.lift = 0.003});
    };
    // Painted from far to near, by y; a further palm has to be put in at its place in this order.
    palm({0.130, -0.110}, 1.0);
    palm({-0.220, -0.020}, 1.1);
    palm({0.210, 0.060}, 0.9);
}

// ------------------------------------------------------------------------------------------------ at the water

void DrawPort(const Order& o)
{
    Spot d = o.d;
    // The piles come before the deck, which hides their upper ends.
    for (auto p : {Point{-0.200, 0.050}, {-0.060, 0.130}, {0.100, 0.050}, {-0.040, -0.030}})
        d.Lay(Strip({p, p + Point{0, 0.050}}, 0.020, 0.020), Dim(WOOD, 0.3), {.lift = 0.004});
    d.Lay({{-0.230, 0.036}, {-0.060, 0.138}, {0.210, -0.024}, {0.040, -0.126}}, Hex(0xD9A86B),
          {.lift = 0.014, .rim = 0.004, .print = [&] {
               // Lines parallel to the short edge, each moved by (0.030, -0.018). Nine such steps
               // make (0.270, -0.162), the full length of the deck, so the planks come out equally
               // wide.
               for (int i = 0; i < 9; i++)
                   d.Line({{-0.230 + i * 0.030, 0.036 - i * 0.018}, {-0.060 + i * 0.030, 0.138 - i * 0.018}}, 0.004,
                          Dim(WOOD, 0.1));
           }});
    Spot h = d.To({0.050, -0.030});
    DrawHut(h, 0.092, 0.076, Hex(0xFFF3DC), Hex(0xE8654A), 0.076);
    DrawWindow(h, 0.092, -1, 0.20, 0.26, 0.026, 0.034);
    DrawWindow(h, 0.092, 1, 0.34, 0.32, 0.002, 0.050);
    d.Lay(Strip({{-0.130, 0.060}, {-0.130, -0.150}}, 0.016, 0.013), WOOD, {.lift = 0.006});
    d.Lay(Strip({{-0.130, -0.100}, {-0.230, -0.170}}, 0.013, 0.010), WOOD, {.lift = 0.005});
    d.Line({{-0.226, -0.168}, {-0.226, -0.070}}, 0.004, BOOT);
    d.Lay(Box(-0.250, -0.072, 0.048, 0.038, 0.006), Hex(0xC98A5E), {.lift = 0.005});
    for (auto p : {Point{-0.040, 0.060}, {-0.090, 0.078}}) DrawCrate(d.To(p, 0.8));
}

/// Drawn for one diagonal; the other is its mirror image.
void DrawBridge(Spot d, const Order& o, double side)
{
    bool feathers = o.skin == "ikarus";
    Colour deck = feathers ? Hex(0xF4F0E4) : Hex(0xD9A86B), rail = feathers ? Hex(0xE8A23C) : WOOD;
    // a and b are opposite ends, and "across" leads from the middle of the deck to its near edge.
    // Mirroring needs no more than the sign of x in these two points, because everything below is
    // worked out from them.
    Point a{-HALF_WIDTH * 0.52 * side, -HALF_HEIGHT * 0.52}, b = a * -1, across{-0.062 * side, 0.037};
    // The middle of the deck at t from 0 to 1: a straight line, lifted by a sine that is 0 at both
    // ends and 0.052 at t = 0.5. Deck, piles and railings all use it, so the arch can be changed
    // here alone.
    auto at = [&](double t) { return a + (b - a) * t - Point{0, 0.052 * std::sin(t * M_PI)}; };
    for (double t : {0.18, 0.5, 0.82})
        for (double k : {-1.0, 1.0}) {
            Point p = at(t) + across * k;
            // The top of a pile follows the arch, but its foot is reckoned from the straight line,
            // so that piles under the middle are longer and all of them end at the same depth in
            // the water.
            d.Lay(Strip({p + Point{0, 0.004}, {p.x, (a + (b - a) * t).y + across.y * k + SEA + 0.020}}, 0.022, 0.024),
                  Dim(rail, 0.25), {.lift = 0.004});
        }
    Shape top, back, front;
    // Along the far edge from a to b and back along the near edge, which gives one closed outline
    // of 42 points. Without the reversed second loop the outline would cross itself.
    for (int i = 0; i <= 20; i++) top.push_back(at(i / 20.0) - across);
    for (int i = 20; i >= 0; i--) top.push_back(at(i / 20.0) + across);
    // k picks the edge, -1 for the far one and 1 for the near one. The posts are 0.050 high and
    // the handrail runs at 0.046, laid last to bind them together.
    auto railing = [&](double k) {
        Shape line;
        for (int i = 0; i <= 20; i++) line.push_back(at(i / 20.0) + across * k - Point{0, 0.046});
        for (int i = 0; i <= 6; i++) {
            Point p = at(i / 6.0) + across * k;
            d.Lay(Strip({p, p - Point{0, 0.050}}, 0.011, 0.010), rail, {.lift = 0.003});
        }
        d.Lay(Strip(line, 0.013, 0.013), Lit(rail, 0.12), {.lift = 0.004});
    };
    // The far railing has to come before the deck and the near one after it; the order of these
    // three steps is what gives the bridge its depth.
    railing(-1);
    d.Lay(top, deck, {.lift = 0.012, .rim = 0.004, .print = [&] {
                          for (int i = 1; i < 16; i++)
                              d.Line({at(i / 16.0) - across, at(i / 16.0) + across}, 0.004, Dim(deck, 0.3));
                      }});
    railing(1);
    if (feathers)
        for (double t : {0.2, 0.5, 0.8})
            d.Lay(Moved(Turned(Leaf(0.070, 0.026), 160), at(t).x + across.x, at(t).y + across.y - 0.030), WHITE, {.lift = 0.004});
}

// ------------------------------------------------------------------------------------------------ towers of many pictures

/// The sections stand 0.103 apart; the pivot is the middle of a floor's foot.
void DrawLighthouseFloor(const Order& o)
{
    Spot d = o.d;
    // The lower half of an oval at the foot and the upper half of a smaller one at the top make a
    // slightly tapering drum. It is 0.108 high against a spacing of 0.103, so stacked floors
    // overlap by 0.005.
    d.Lay(Joined(Arc({0, 0}, 0.074, 0.036, 0, 180), Arc({0, -0.108}, 0.068, 0.033, 180, 360)), Hex(0xFFF8EA),
          {.lift = 0.004, .glow = 0.14, .fold = 0.026});
    d.Lay(Ellipse(0, -0.108, 0.068, 0.033), Hex(0xF0E4CC), {.lift = 0, .rim = 0.003});
    d.Lay(Rounded({{-0.040, -0.002}, {-0.040, -0.020}, {-0.030, -0.030}, {-0.020, -0.018}, {-0.020, 0.004}}, 0.004),
          Hex(0x6B4A62), {.lift = 0, .rim = -0.002});
    d.Fill(Ellipse(-0.030, -0.010, 0.006, 0.009), Hex(0xFFC45A));
}

// Both arcs are front halves; the second runs backwards from 180 to 0, so the outline closes into
// a curved strip and does not go round the back. The radii are a trifle larger than the drum's at
// these heights, so the band covers the wall to its edges.
void DrawLighthouseBand(const Order& o)
{
    o.d.Lay(Joined(Arc({0, -0.038}, 0.0725, 0.035, 0, 180), Arc({0, -0.084}, 0.070, 0.034, 180, 0)), Hex(0xF6F6F6),
            {.lift = 0, .rim = 0.002, .glow = 0.14, .fold = 0.026});
}

void DrawLighthouseRoof(const Order& o)
{
    Spot d = o.d;
    d.Lay(Ellipse(0, 0, 0.086, 0.042), Hex(0x8A5A3C), {.lift = 0.005});
    // The posts follow the curve of the gallery: the further from the middle, the higher they
    // start, 0.012 for each step.
    for (int i = -2; i <= 2; i++)
        d.Line({{i * 0.038, 0.030 - std::abs(i) * 0.012}, {i * 0.038, 0.004 - std::abs(i) * 0.012}}, 0.006, CREAM);
    d.Glow({0, -0.044}, 0.130, Hex(0xFFE07A, 0.6));
    // The lamp room comes after the glow and before its bars and the roof, whose rim covers the
    // upper ends of the bars.
    d.Lay(Box(-0.046, -0.084, 0.092, 0.086, 0.010), Hex(0xFFE9A8), {.lift = 0.004, .glow = 0.3});
    for (double x : {-0.044, -0.016, 0.016, 0.044}) d.Line({{x, -0.080}, {x, 0.004}}, 0.007, Hex(0x8A5A3C));
    d.Lay(Smooth({{0, -0.170}, {0.030, -0.126}, {0.078, -0.082}, {0, -0.060}, {-0.078, -0.082}, {-0.030, -0.126}}), Hex(0xE8654A),
          {.lift = 0.007, .glow = 0.2, .fold = 0.016});
    d.Lay(Disc({0, -0.172}, 0.012), GOLD, {.lift = 0.003, .glow = 0.3});
}

/// The market's floors are 0.085 high.
void DrawMarketBase(const Order& o)
{
    Spot d = o.d;
    DrawPlinth(d.To({0, 0.030}), STONE, 0.230);
    Spot h = d.To({0, 0.020});
    DrawWalls(h, 0.128, 0.100, Hex(0xFFF3DC));
    for (int side : {-1, 1}) DrawWindow(h, 0.128, side, 0.34, 0.32, 0.002, 0.062);
    for (int side : {-1, 1}) // awnings
        for (int i = 0; i < 6; i++) {
            // Six strips per side, from the side corner to the front one. a and b lie on the wall,
            // and "out" leads away from it and down. At i = 5 b reaches x 0, where the two awnings
            // meet.
            Point a{side * 0.140 * (1 - i / 6.0), 0.084 * i / 6.0 - 0.082},
                b{side * 0.140 * (1 - (i + 1) / 6.0), 0.084 * (i + 1) / 6.0 - 0.082}, out{side * 0.034, 0.040};
            h.Lay({a, b, b + out, a + out},
                  i % 2      ? CREAM
                  : side < 0 ? Hex(0xF0785A)
                             : Hex(0xC4543C),
                  {.lift = 0.004, .rim = 0.003});
        }
    // The flat top of the walls, on which the next storey stands. As this spot is 0.020 lower than
    // the motif's origin, the top lies at y -0.080; DrawMarketIcon depends on that number.
    h.Lay({{-0.128, -0.100}, {0, -0.177}, {0.128, -0.100}, {0, -0.023}}, Hex(0xF0DCB4), {.lift = 0, .rim = 0.003});
}

// Its origin is the middle of its foot and its top lies 0.086 above it, so sections can be set on
// one another. The top is closed with a flat face, which shows until a roof or another section
// covers it.
void DrawMarketSection(const Order& o)
{
    Spot d = o.d;
    DrawWalls(d, 0.112, 0.086, Hex(0xFFF3DC));
    for (int side : {-1, 1})
        for (double u : {0.16, 0.56}) DrawWindow(d, 0.112, side, u, 0.26, 0.022, 0.032);
    for (int side : {-1, 1}) d.Line({{side * 0.114, -0.084}, {0, 0.068 - 0.084}}, 0.011, Hex(0xF0785A));
    d.Lay({{-0.112, -0.086}, {0, -0.153}, {0.112, -0.086}, {0, -0.019}}, Hex(0xF0DCB4), {.lift = 0, .rim = 0.003});
}

void DrawMarketRoof(const Order& o)
{
    Spot d = o.d;
    double a = 0.140, b = 0.084;
    d.Lay({{-a, 0}, {0, -b}, {a, 0}, {0, b}}, Hex(0xC4543C), {.lift = 0.012, .rim = 0.0035});
    // Five wedges per side, all from the peak at (0, -0.120) to neighbouring points on the eaves.
    // The stripes on the right are darker, to match the shaded wall below them.
    for (int side : {-1, 1})
        for (int i = 0; i < 5; i++)
            d.Lay({{0, -0.120}, {side * a * (1 - i / 5.0), b * i / 5.0}, {side * a * (1 - (i + 1) / 5.0), b * (i + 1) / 5.0}},
                  i % 2      ? (side < 0 ? CREAM : Dim(CREAM, 0.2))
                  : side < 0 ? Hex(0xF0785A)
                             : Hex(0xC4543C),
                  {.lift = 0, .rim = 0});
    d.Line({{0, -0.116}, {0, -0.176}}, 0.007, WOOD);
    d.Lay(Star({0, -0.190}, 5, 0.030, 0.013), GOLD, {.lift = 0.005, .glow = 0.3});
}

// An addition for the market without the market itself: the hut stands to the right and further
// back, and the chimney's foot is given from the same shifted origin as the hut, so the two must
// be moved together.
void DrawMarketForge(const Order& o)
{
    Spot d = o.d.To({0.020, -0.070});
    DrawHut(d.To({0.160, 0.000}), 0.070, 0.070, BRICK, Hex(0x5A5478), 0.056);
    DrawChimney(d.To({0.176, -0.110}), 0.070, 3);
}

void DrawMarketSawmill(const Order& o)
{
    Spot d = o.d.To({-0.200, 0.060});
    DrawLogs(d);
    d.Lay(Moved(Star({}, 12, 0.040, 0.031), 0.050, 0.030), STEEL, {.lift = 0.006, .glow = 0.2});
    d.Lay(Disc({0.050, 0.030}, 0.009), BRICK, {.lift = 0.003});
}

// Two sacks and a smaller haystack at the right front, written from far to near because no sorting
// is done here.
void DrawMarketWindmill(const Order& o)
{
    DrawSack(o.d.To({0.190, 0.074}));
    DrawSack(o.d.To({0.150, 0.100}));
    DrawHaystack(o.d.To({0.100, 0.130}, 0.8));
}

void DrawMarketIcon(const Order& o)
{
    DrawMarketBase(o);
    // Sits on the flat top of the base at -0.080. The roof follows one storey of 0.086 higher, at
    // -0.166. The two names are those in the table of BuildingMotifs and must be kept in step with
    // it.
    DrawNamed(o.d.To({0, -0.080}), o, "Market_section");
    DrawNamed(o.d.To({0, -0.166}), o, "Market_roof");
}

/// Nobody should ever see it: scaffolding with a question.
void DrawPlaceholder(const Order& o)
{
    Spot d = o.d;
    DrawPlinth(d.To({0, 0.020}), STONE, 0.170);
    // Posts first, then the planks across them, then the brace, and at last the board, which
    // covers the middle of all three.
    for (double x : {-0.110, 0.110}) d.Lay(Strip({{x, 0.030}, {x, -0.200}}, 0.014, 0.014), WOOD, {.lift = 0.005});
    for (double y : {-0.060, -0.170}) d.Lay(Strip({{-0.130, y}, {0.130, y}}, 0.014, 0.014), Lit(WOOD, 0.1), {.lift = 0.005});
    d.Lay(Strip({{-0.110, 0.010}, {0.110, -0.170}}, 0.011, 0.011), WOOD, {.lift = 0.005});
    d.Lay(Box(-0.080, -0.150, 0.160, 0.100, 0.010), Hex(0xF0DCB4), {.lift = 0.008});
    d.Line({{-0.060, -0.086}, {-0.020, -0.126}, {0.010, -0.096}, {0.060, -0.130}}, 0.007, Hex(0x3F7FA8));
}

} // namespace

// The span points to a static table, so it stays valid until the program ends and callers need not
// copy it.
std::span<const Motif> BuildingMotifs()
{
    // Motifs whose names contain {level} are the ones that read o.level, and those with {style}
    // the ones that read o.skin. Brackets mark the part of a name that may be missing. A function
    // that begins to use either value needs the matching pattern here.
    static const Motif MOTIFS[] = {
        {"Farm[_{style}]", DrawFarm},
        {"Aqua Farm", DrawAquaFarm},
        {"Lumber Hut", DrawLumberHut},
        {"Mine", DrawMine},
        {"Forge_{level}", DrawForge},
        {"Sawmill_{level}", DrawSawmill},
        {"Windmill_{level}", DrawWindmill},
        {"Customs House_{level}", DrawCustomsHouse},
        {"Temple_{level}",
         [](const Order& o) {
             DrawTemple(o.d.To({0, 0.040}), o.level, TEMPLE);
         }},
        {"Forest Temple_{level}",
         [](const Order& o) {
             DrawTemple(o.d.To({0, 0.060}), o.level, FOREST_TEMPLE);
         }},
        {"Water Temple_{level}",
         [](const Order& o) {
             DrawTemple(o.d.To({0, 0.020}), o.level, WATER_TEMPLE);
         }},
        {"Mountain Temple_{level}",
         [](const Order& o) {
             DrawTemple(o.d.To({0, 0.060}), o.level, MOUNTAIN_TEMPLE);
         }},
        {"Ice Temple_{level}",
         [](const Order& o) {
             DrawTemple(o.d.To({0, 0.020}), o.level, ICE_TEMPLE);
         }},
        {"ice_bank_{level}", DrawIceBank},
        {"iceport", DrawIcePort},
        {"fungi_{level}", DrawFungi},
        {"Mycelium_{level}", DrawMycelium},
        {"clathrus_{level}", DrawClathrus},
        {"algae", DrawAlgae},
        {"sanctuary_{level}[_{style}]", DrawSanctuary},
        {"atoll[_{style}]", DrawAtoll},
        {"Port", DrawPort},
        {"bridge[_{style}]", [](const Order& o) { DrawBridge(o.d, o, 1); }},
        {"bridge-flipped[_{style}]", [](const Order& o) { DrawBridge(o.d, o, -1); }},
        {"lighthouse_section", DrawLighthouseFloor},
        {"lighthouse_section_tint", DrawLighthouseBand},
        {"lighthouse_roof", DrawLighthouseRoof},
        {"Market_base", DrawMarketBase},
        {"Market_section", DrawMarketSection},
        {"Market_roof", DrawMarketRoof},
        {"Market_forge", DrawMarketForge},
        {"Market_sawmill", DrawMarketSawmill},
        {"Market_windmill", DrawMarketWindmill},
        {"MarketIcon", DrawMarketIcon},
        {"placeholder", DrawPlaceholder},
    };
    return MOTIFS;
}
