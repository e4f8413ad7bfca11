#pragma once

#include "tools/artist/catalogue/Catalogue.h"
#include "tools/artist/pictures/Motif.h"

#include <map>
#include <memory>

/// A finished picture, cut to what is visible.
struct Cutout {
    std::string name;
    std::shared_ptr<cairo_surface_t> surface;
    Point origin;      // of the pivot, in pixels from the top left corner
    double unit = 0;   // pixels
    double border = 0; // in units: what keeps its size when the picture is stretched
    double seconds = 0;

    int Width() const { return cairo_image_surface_get_width(surface.get()); }
    int Height() const { return cairo_image_surface_get_height(surface.get()); }
};

/// Knows the catalogue, the looks and all motifs, and draws any picture by its name.
class Atelier {
public:
    /// Reads the folder assets/art. Throws when two motifs claim a name.
    explicit Atelier(const std::string& folder);

    /// Those of the catalogue, and behind them the extras.
    const std::vector<CatalogueAtlas>& Atlases() const { return atlases; }
    const Looks& GetLooks() const { return looks; }

    Cutout Draw(const std::string& name) const;
    /// The picture that lies under this one in the player's colour; empty when there is none. As in the game, a skin without one of its
    /// own takes the common one.
    std::string TintOf(const std::string& name) const;
    bool Has(const std::string& name) const { return tasks.contains(name); }
    /// False for a name that still shows a card.
    bool IsDrawn(const std::string& name) const;
    bool IsTint(const std::string& name) const;
    /// In the order of the names; the same with any number of jobs.
    std::vector<Cutout> Draw(const std::vector<std::string>& names, int jobs) const;

private:
    struct Task {
        const Motif* motif = nullptr;
        Match match;
        double unit = 0;
        Extent reach;
    };
    Cutout DrawSheets(const Task& task, bool outline, bool tinted) const;
    Cutout DrawCard(const std::string& name, double unit) const;
    void AddAtlas(const CatalogueAtlas& atlas);

    Looks looks;
    std::vector<CatalogueAtlas> atlases;
    std::map<std::string, Task, std::less<>> tasks; // by the name without _Outline
};
