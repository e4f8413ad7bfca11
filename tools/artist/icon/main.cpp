#include "stage/draw/Pixels.h"
#include "tools/artist/pictures/Paper.h"

#include <cstring>
#include <iostream>

namespace {

/// A Q whose tail is the gold star, in a box of 64. Desktops show it at 32 pixels, so it has three forms and no more.
void DrawIcon(const Spot& d)
{
    const Shape plate = Box(-29, -29, 58, 58, 15);
    d.Lay(plate, Hex(0x454A8F), {.lift = 1.2, .rim = 0.006, .glow = 0.08, .shade = 0.5});
    d.Loop(Box(-26, -26, 52, 52, 12), 0.7, Hex(0x8388C8, 0.8));
    const Cut sheet{.lift = 2, .rim = 0.006, .glow = 0.10, .shade = 0.55};
    d.Lay(Ellipse(-2, -2, 20.5, 21.5), Hex(0xFFF3DC), sheet);
    d.Lay(Ellipse(-2, -2, 10.5, 14), Hex(0x2B2D5E), {.lift = 2, .rim = -0.006, .glow = 0.04});
    d.Lay(Rounded(Star({12, 13}, 5, 15, 7, 0.15), 1), Hex(0xFFC83C), {.lift = 2.4, .rim = 0.006, .glow = 0.25, .shade = 0.7});
}

/// Small ones are drawn large and shrunk, so that the edges of the paper stay soft.
Pixels CutIcon(int size)
{
    int drawn = size;
    while (drawn < 256) drawn *= 2;
    Paper paper(drawn, drawn, drawn / 0.64);
    paper.SetOrigin(drawn / 2.0, drawn / 2.0);
    DrawIcon({paper, {}, 0.01});
    cairo_surface_flush(paper.surface);
    Pixels picture(drawn, drawn);
    for (int y = 0; y < drawn; ++y)
        std::memcpy(&picture.At(0, y),
                    cairo_image_surface_get_data(paper.surface) + y * cairo_image_surface_get_stride(paper.surface),
                    size_t(drawn) * 4);
    while (picture.width > size) picture = picture.Halved();
    return picture;
}

} // namespace

/// Cuts the icon of the game in each of these sizes: FOLDER/32.png and so on.
int main(int count, char** words)
try {
    if (count < 3) throw std::runtime_error("FOLDER SIZE...");
    const std::filesystem::path folder = words[1];
    std::filesystem::create_directories(folder);
    for (int i = 2; i < count; ++i) CutIcon(std::stoi(words[i])).Write(folder / (std::string(words[i]) + ".png"));
    return 0;
} catch (const std::exception& e) {
    std::cerr << "icon: " << e.what() << '\n';
    return 1;
}
