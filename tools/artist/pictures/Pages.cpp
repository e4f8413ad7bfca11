/*
 * Turns drawn cutouts into packed atlas files, one for each atlas in the catalogue. A hash stored
 * beside them decides whether a run has anything to do: it is compared first, removed before the
 * drawing starts and written back after the last atlas is done.
 */
#include "tools/artist/pictures/Pages.h"

#include "base/Format.h"
#include "stage/draw/PackAtlas.h"
#include "stage/system/Files.h"

#include <xxhash.h>

#include <cstring>
#include <fstream>

namespace {

constexpr int LARGEST_PAGE = 4096; // what every graphics card can hold

PictureToPack ToPack(const Cutout& cutout)
{
    PictureToPack picture;
    picture.name = cutout.name;
    picture.pixels = Pixels(cutout.Width(), cutout.Height());
    const uint8_t* data = cairo_image_surface_get_data(cutout.surface.get());
    // Copied row by row because cairo may pad its rows, so the stride can be larger than width *
    // 4.
    for (int y = 0; y < cutout.Height(); y++)
        std::memcpy(&picture.pixels.At(0, y), data + y * cairo_image_surface_get_stride(cutout.surface.get()),
                    size_t(cutout.Width()) * 4);
    // The pivot becomes a share of the size, with y counted from the bottom: pixel (30, 20) in a
    // picture of 120 by 80 gives (0.25, 0.75).
    picture.pivot = {float(cutout.origin.x / cutout.Width()), float(1 - cutout.origin.y / cutout.Height())};
    picture.perUnit = float(cutout.unit);
    const float border = float(cutout.border * cutout.unit);
    picture.border = {border, border, border, border};
    return picture;
}

/// What the pages depend on: this program and the texts.
std::string Source(const std::filesystem::path& sources)
{
    // The running program is hashed too, so a rebuild with changed drawing code makes the pages
    // stale even when the texts are the same.
    std::string all = ReadFile("/proc/self/exe");
    for (const char* name : {"catalogue.txt", "extras.txt", "tribes.txt", "skins.txt"}) all += ReadFile(sources / name);
    return Format("{0:X16}\n", XXH3_64bits(all.data(), all.size()));
}

} // namespace

void DrawPages(const Atelier& atelier, const std::filesystem::path& sources, const std::filesystem::path& folder, int jobs)
{
    const std::filesystem::path stamp = folder / "source.txt";
    const std::string source = Source(sources);
    if (std::filesystem::exists(stamp) && ReadFile(stamp) == source) {
        std::ofstream(stamp) << source; // newer than the program, so that the build does not ask again
        return;
    }
    std::filesystem::create_directories(folder);
    // A run that throws halfway leaves no stamp behind, so the next one draws again.
    std::filesystem::remove(stamp);
    // Every name is checked before the first atlas is drawn, so a missing picture stops the run
    // early.
    for (const CatalogueAtlas& atlas : atelier.Atlases())
        for (const std::string& name : atlas.pictures)
            if (!atelier.IsDrawn(name)) throw std::runtime_error(name + ": no motif draws it");
    for (const CatalogueAtlas& atlas : atelier.Atlases()) {
        std::vector<PictureToPack> pictures;
        for (const Cutout& cutout : atelier.Draw(atlas.pictures, jobs)) pictures.push_back(ToPack(cutout));
        const PackedAtlas packed = PackAtlas(pictures);
        if (packed.page.width > LARGEST_PAGE || packed.page.height > LARGEST_PAGE)
            throw std::runtime_error(Format("{0} needs a page of {1} × {2}", atlas.name, packed.page.width, packed.page.height));
        WriteAtlas(packed, folder / (atlas.name + ".atlas"));
    }
    std::ofstream(stamp) << source;
}
