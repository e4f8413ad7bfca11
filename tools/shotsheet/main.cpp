#include <cairo.h>

#include <algorithm>
#include <filesystem>
#include <iostream>
#include <map>
#include <vector>

// Puts the pictures of a script on one sheet, FOLDER/all.png: a row for each shot, a column for each variant.

namespace {

struct Variant {
    std::string name;
    int width;
};
const Variant VARIANTS[] = {{"720", 640}, {"1080", 640}, {"long", 640}, {"large", 640}, {"phone", 203}};
constexpr int HEIGHT = 360, GAP = 8, CAPTION = 24;

/// Their names without the variant, in the order in which they were taken.
std::vector<std::string> FindShots(const std::filesystem::path& folder)
{
    std::map<std::string, std::filesystem::file_time_type> taken;
    for (const Variant& variant : VARIANTS)
        for (const auto& entry : std::filesystem::directory_iterator(folder)) {
            const std::string file = entry.path().filename(), ending = '-' + variant.name + ".png";
            if (file.ends_with(ending)) taken.emplace(file.substr(0, file.size() - ending.size()), entry.last_write_time());
        }
    std::vector<std::string> shots;
    for (const auto& [name, time] : taken) shots.push_back(name);
    std::ranges::stable_sort(shots, {}, [&](const std::string& name) { return taken[name]; });
    return shots;
}

void PaintShot(cairo_t* sheet, const std::filesystem::path& file, int x, int y, int width)
{
    cairo_surface_t* const picture = cairo_image_surface_create_from_png(file.c_str());
    if (cairo_surface_status(picture) == CAIRO_STATUS_SUCCESS) {
        const double scale = std::min(double(width) / cairo_image_surface_get_width(picture),
                                      double(HEIGHT) / cairo_image_surface_get_height(picture));
        cairo_save(sheet);
        cairo_move_to(sheet, x, y + CAPTION - 7);
        cairo_show_text(sheet, file.stem().c_str());
        cairo_translate(sheet, x, y + CAPTION);
        cairo_scale(sheet, scale, scale);
        cairo_set_source_surface(sheet, picture, 0, 0);
        cairo_paint(sheet);
        cairo_restore(sheet);
    }
    cairo_surface_destroy(picture);
}

bool WriteSheet(const std::filesystem::path& folder)
{
    const std::vector<std::string> shots = FindShots(folder);
    if (shots.empty()) return true;
    int width = GAP;
    for (const Variant& variant : VARIANTS) width += variant.width + GAP;
    cairo_surface_t* const paper =
        cairo_image_surface_create(CAIRO_FORMAT_RGB24, width, int(shots.size()) * (CAPTION + HEIGHT) + GAP);
    cairo_t* const sheet = cairo_create(paper);
    cairo_set_source_rgb(sheet, 1, 1, 1);
    cairo_set_font_size(sheet, 15);
    for (int y = 0; const std::string& shot : shots) {
        for (int x = GAP; const Variant& variant : VARIANTS) {
            PaintShot(sheet, folder / (shot + '-' + variant.name + ".png"), x, y, variant.width);
            x += variant.width + GAP;
        }
        y += CAPTION + HEIGHT;
    }
    const bool isWritten = cairo_surface_write_to_png(paper, (folder / "all.png").c_str()) == CAIRO_STATUS_SUCCESS;
    cairo_destroy(sheet);
    cairo_surface_destroy(paper);
    return isWritten;
}

} // namespace

int main(int count, char** folders)
{
    for (int i = 1; i < count; ++i)
        if (std::filesystem::is_directory(folders[i]) && !WriteSheet(folders[i])) {
            std::cerr << "No sheet could be written into " << folders[i] << '\n';
            return 1;
        }
}
