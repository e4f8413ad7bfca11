#pragma once

#include <string>
#include <string_view>
#include <vector>

/// The names of all pictures, atlas by atlas, as assets/art/catalogue.txt lists them. The file is written for people: a line such as
/// "House_1_‹style›: every tribe and skins arty, ninja" stands for eighteen names.
struct CatalogueAtlas {
    std::string name;
    std::vector<std::string> pictures;
};

/// Throws std::runtime_error with the line when a line makes no sense, a name occurs twice in an atlas, or a count is wrong.
std::vector<CatalogueAtlas> ReadCatalogue(std::string_view text);

/// The sixteen tribes in the catalogue's order.
const std::vector<std::string>& TribeNames();
