#pragma once

#include "tools/artist/pictures/Atelier.h"

/// What the game does to a picture when it draws it.
struct Dye {
    Colour tint = WHITE;
    double grey = 0; // 1 is without colour
    bool mirrored = false;
};

/// Lays finished pictures on one another as the game does: by their pivots, tinted, greyed, mirrored.
class Table {
public:
    Table(const Atelier& atelier, int width, int height);
    ~Table();
    Table(const Table&) = delete;

    /// Puts the pivot of a picture at a pixel; a unit of the map is this many pixels long. Outlines and other odd resolutions fit.
    void Put(const std::string& name, Point at, double unit, const Dye& dye = {}, const std::optional<Extent>& window = {});
    /// A picture with a border, stretched to a box as the interface does it.
    void Stretch(const std::string& name, double x, double y, double width, double height, Colour tint = WHITE);
    /// A drawing of its own, its upper left corner at a pixel.
    void Put(const Paper& paper, Point at);
    /// Centred at a point; align -1 starts there, 1 ends there.
    void Write(const std::string& text, Point at, double size, Colour colour, int align = 0);
    /// The night in which the world floats; without stars an even one, before which pictures are compared.
    void DrawNight(int stars);
    void Save(const std::string& file, double scale = 1) const;

    const Atelier& atelier;
    const int width, height;

private:
    const Cutout& Get(const std::string& name);

    std::map<std::string, Cutout> cutouts;
    cairo_surface_t* surface;
    cairo_t* canvas;
};

/// A family of pictures, chosen by names with * for anything and | between them: styles across, levels down.
void DrawSheet(const Atelier& atelier, const std::string& names, const std::string& file, int jobs, double scale = 1);
/// Faces that players could put together.
void DrawAvatars(const Atelier& atelier, const std::string& file);
/// Everybody's mountain, forest, town and people, large and at 42 pixels a tile.
void DrawTribes(const Atelier& atelier, bool skins, const std::string& file);
/// Twenty-five equal tiles: whatever draws a grid is seen at once.
void DrawIsland(const Atelier& atelier, const std::string& ground, const std::string& file);
/// The model of all screens, from the signs and surfaces of the interface.
void DrawInterface(const Atelier& atelier, const std::string& file);
