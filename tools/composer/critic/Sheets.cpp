/*
 * Draws sounds and scores as PNG pictures with cairo. A Page is a grid of cells: NextCell moves
 * the origin to the next one, and whatever is drawn until the following call is placed relative to
 * it. DrawSheets makes a page for each kind of piece and one for the scores, and DrawRecording
 * cuts a recording into rows with its cues written over them.
 */
#include "tools/composer/critic/Sheets.h"

#include "base/Format.h"
#include "tools/composer/critic/Spectrogram.h"

#include <cairo.h>

#include <algorithm>

namespace Composer {
namespace {

/// Cells of one size in rows, each below its caption.
class Page {
public:
    // The number of cells has to be known beforehand, as the paper does not grow. Rows are rounded
    // up: 7 cells in 3 columns need (7 + 2) / 3 = 3.
    Page(size_t cells, int columns, int width, int height)
        : columns(columns), width(width), height(height),
          paper(cairo_image_surface_create(CAIRO_FORMAT_RGB24, columns * (width + GAP),
                                           (cells + columns - 1) / columns * (height + CAPTION) + GAP)),
          pen(cairo_create(paper))
    {
        cairo_set_font_size(pen, 12);
    }
    // A copy would destroy the same pen and paper again.
    Page(const Page&) = delete;
    ~Page() { cairo_destroy(pen), cairo_surface_destroy(paper); }

    void NextCell(const std::string& caption)
    {
        // Without the reset each move would add to the one before. With 3 columns, cell 4 comes to
        // column 1 of row 1, both counted from 0.
        cairo_identity_matrix(pen);
        cairo_translate(pen, cell % columns * (width + GAP), cell / columns * (height + CAPTION) + CAPTION);
        ++cell;
        Fill(0, 0, width, height, {0.08, 0.08, 0.16});
        Write(0, -4, caption);
    }
    void Write(double x, double y, const std::string& text)
    {
        cairo_set_source_rgb(pen, 1, 1, 1);
        cairo_move_to(pen, x, y);
        cairo_show_text(pen, text.c_str());
    }
    void Fill(double x, double y, double across, double down, std::array<double, 3> color)
    {
        cairo_set_source_rgb(pen, color[0], color[1], color[2]);
        cairo_rectangle(pen, x, y, across, down);
        cairo_fill(pen);
    }
    /// So many seconds fill the cell.
    void Show(const Track& track, double seconds)
    {
        // One moment for each column of pixels and one band for each row. The cell needs at least
        // one frame a column, since a step of 0 would never get through the track.
        const Spectrogram picture(track, Frames(seconds) / width, height);
        // What goes beyond the cell is cut off. Heat runs from 0 at -72 dB to 1 at -18 dB, and at
        // 0 the color is just that of the background. Low bands are at the bottom.
        for (int x = 0; x < std::min<int>(width, picture.moments.size()); ++x)
            for (int y = 0; y < height; ++y)
                if (const double heat = (DecibelsOf(picture.moments[x][y]) + 72) / 54; heat > 0)
                    Fill(x, height - 1 - y, 1, 1, {0.08 + 1.5 * heat, 0.08 + heat * heat, 0.16 + heat * (1 - heat)});
    }
    void Save(const std::filesystem::path& file)
    {
        if (cairo_surface_write_to_png(paper, file.c_str()) != CAIRO_STATUS_SUCCESS)
            throw std::runtime_error("Cannot write " + file.string());
    }

    const int columns, width, height;

private:
    static constexpr int GAP = 8, CAPTION = 22;
    cairo_surface_t* paper;
    cairo_t* pen;
    int cell = 0;
};

void DrawSound(Page& page, const Piece& piece, Track track)
{
    const size_t length = track.size();
    page.NextCell(Format("{0}  {1:F2} s", piece.FileIn("").stem().string(), Seconds(length)));
    // A loop is followed by its first twelfth, which makes 13 parts in all, so the seam lies at
    // 12/13 of the width. The length was taken before the track grows.
    if (piece.loops) Add(track, Track(track.begin(), track.begin() + length / 12), length);
    // An effect is drawn to the scale of the longest in its family, so lengths can be compared;
    // other pieces fill their cell.
    page.Show(track, piece.kind == Piece::Kind::Effect ? piece.recipe.family.longest : Seconds(track.size()));
    if (piece.loops) page.Fill(page.width * 12.0 / 13 - 1, page.height, 2, 5, {0.4, 0.9, 1});
}

void DrawRoll(Page& page, const Piece& piece)
{
    // In the order of the roles. Drums have no color here, as they are only ticks along the
    // bottom.
    constexpr std::array<double, 3> COLORS[Score::Drums]{{1, 0.85, 0.3}, {0.5, 0.4, 0.7}, {0.3, 0.4, 0.45}, {0.3, 0.8, 1}};
    // Shows keys 86 down to 33; in a cell 162 high each gets 3 pixels.
    constexpr int TOP_KEY = 86, KEYS = 54;
    const Score score = Score::Read(piece.score);
    page.NextCell(Format("{0}  {1} bars", piece.score.stem().string(), score.bars));
    const double second = page.width / score.Length(), key = static_cast<double>(page.height) / KEYS;
    for (int bar = 0; bar < score.bars; bar += 2) page.Fill(bar * score.bar * second, 0, 1, page.height, {0.2, 0.2, 0.3});
    for (const Note& beat : score.parts[Score::Drums].notes) page.Fill(beat.start * second, page.height - 2, 1, 2, {1, 0.4, 0.4});
    // The lead comes last and so lies on top. Notes are drawn a pixel short to keep repeated ones
    // apart, but never narrower than one.
    for (const Score::Role role : {Score::Chords, Score::Bass, Score::Second, Score::Lead})
        for (const Note& note : score.parts[role].notes)
            page.Fill(note.start * second, (TOP_KEY - note.key) * key, std::max(note.length * second - 1, 1.0), key,
                      COLORS[role]);
}

} // namespace

void DrawSheets(const std::vector<Piece>& pieces, const std::filesystem::path& sounds, const std::filesystem::path& folder)
{
    std::filesystem::create_directories(folder);
    const auto draw = [&](const char* name, Piece::Kind kind, int columns, int width, int height) {
        // Counts with the same condition as the loop below, so that each piece finds its cell.
        Page page(std::ranges::count(pieces, kind, &Piece::kind), columns, width, height);
        for (const Piece& piece : pieces)
            if (piece.kind == kind) DrawSound(page, piece, ReadSound(piece.FileIn(sounds))[0]);
        page.Save(folder / name);
    };
    draw("effects.png", Piece::Kind::Effect, 10, 170, 100);
    draw("music.png", Piece::Kind::Music, 3, 590, 90);
    draw("lands.png", Piece::Kind::Land, 3, 590, 120);

    // Pieces with a lead of their own share a score, which is thus drawn only for the piece
    // without one.
    const auto isScore = [](const Piece& piece) { return piece.kind == Piece::Kind::Music && !piece.lead; };
    Page rolls(std::ranges::count_if(pieces, isScore), 3, 590, 162);
    for (const Piece& piece : pieces)
        if (isScore(piece)) DrawRoll(rolls, piece);
    rolls.Save(folder / "scores.png");
}

void DrawRecording(const Samples& recording, const std::vector<Cue>& cues, const std::filesystem::path& file)
{
    constexpr int ROW = 20; // seconds
    const Track& track = recording[0];
    // A recording of 50 s gets 50 / 20 + 1 = 3 rows, the last of them partly empty.
    Page page(track.size() / Frames(ROW) + 1, 1, 1764, 150);
    for (size_t at = 0; at < track.size(); at += Frames(ROW)) {
        page.NextCell(Format("{0} s", Seconds(at)));
        page.Show(Track(track.begin() + at, track.begin() + std::min(at + Frames(ROW), track.size())), ROW);
        // The count goes on for cues outside this row, too. Neighbors stand on five different
        // heights, which keeps their names apart.
        for (int line = 0; const Cue& cue : cues) {
            const double x = (cue.time - Seconds(at)) / ROW * page.width, y = 12 * (line++ % 5);
            if (x < 0 || x >= page.width) continue;
            page.Fill(x, y, 1, 12, {0.4, 0.9, 1});
            // Without a slash, find gives npos, and adding 1 makes it 0: the whole name is shown.
            page.Write(x + 2, y + 10, cue.name.substr(cue.name.find('/') + 1));
        }
    }
    page.Save(file);
}

} // namespace Composer
