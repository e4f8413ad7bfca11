#include "tools/artist/catalogue/Catalogue.h"

#include <fstream>
#include <iostream>
#include <sstream>

/// Writes the catalogue as the rows of a C++ list, one for each atlas: its name, then those of its pictures.
int main(int count, char** arguments)
try {
    if (count != 3) throw std::runtime_error("catalogue.txt AtlasNames.inc");
    std::stringstream text, rows;
    text << std::ifstream(arguments[1]).rdbuf();
    for (const CatalogueAtlas& atlas : ReadCatalogue(text.str())) {
        rows << "{\"" << atlas.name << '"';
        for (const std::string& picture : atlas.pictures) rows << ",\n \"" << picture << '"';
        rows << "},\n";
    }
    std::ofstream file(arguments[2]);
    file << rows.str();
    return file.flush() ? 0 : 1;
} catch (const std::exception& e) {
    std::cerr << "atlas-names: " << e.what() << '\n';
    return 1;
}
