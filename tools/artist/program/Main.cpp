/*
 * Takes the first word as a command, the rest as its arguments, and runs it on an Atelier that is
 * opened only once the command is found. What the command returns becomes the exit code; an
 * exception ends in 1, and a call that fits no command prints the list and ends in 2. The paths
 * are relative, so the program has to start in the folder that holds assets and docs.
 */
#include "tools/artist/pictures/Lookups.h"
#include "tools/artist/pictures/Muster.h"
#include "tools/artist/pictures/Pages.h"

#include "base/Format.h"
#include "stage/draw/PackedPage.h"

#include <algorithm>
#include <cstdlib>
#include <iostream>
#include <map>
#include <thread>

/// Draws all pictures of the game from assets/art.
namespace {

using Arguments = std::vector<std::string>;

/// The build says how many programs may run at once.
int Jobs()
{
    // The result is at least 1: atoi makes 0 of an empty or wordy value, and hardware_concurrency
    // may return 0 when it can't tell.
    const char* wanted = std::getenv("CMAKE_BUILD_PARALLEL_LEVEL");
    return wanted ? std::max(1, std::atoi(wanted)) : int(std::max(1u, std::thread::hardware_concurrency()));
}

// Compares the catalogue with what can be drawn and prints a line for each atlas. It returns 1 as
// soon as one picture is undrawn or one lookup finds nothing, so a script can stop on it.
int Check(const Atelier& atelier, const Arguments&)
{
    size_t names = 0, cards = 0;
    for (const CatalogueAtlas& atlas : atelier.Atlases()) {
        auto undrawn =
            std::count_if(atlas.pictures.begin(), atlas.pictures.end(), [&](auto& name) { return !atelier.IsDrawn(name); });
        const std::string file = "assets/atlases/" + atlas.name + ".page";
        // A page that isn't there yet is only reported and doesn't count as a failure.
        const auto page = std::filesystem::exists(file) ? std::optional(PackedPage::Read(file)) : std::nullopt;
        std::cout << Format("{0,-16} {1,5} names {2,5} cards  {3}\n", atlas.name, atlas.pictures.size(), undrawn,
                            page ? Format("{0} × {1}", page->Width(), page->Height()) : "no page yet");
        // Extras stay out of the sum of names, but their undrawn pictures still count as cards.
        if (atlas.name != "Extras") names += atlas.pictures.size();
        cards += size_t(undrawn);
    }
    const std::vector<std::string> missing = MissingPictures(atelier);
    for (const std::string& name : missing) std::cout << "nobody draws " << name << '\n';
    std::cout << Format("{0:N0} names, {1} cards, {2} lookups without picture\n", names, cards, missing.size());
    return cards > 0 || !missing.empty();
}

int Times(const Atelier& atelier, const Arguments&)
{
    // Gathers the pictures of all atlases before sorting, so the slowest are found across the
    // whole game. The cutouts are moved, which spares copying them.
    std::vector<Cutout> all;
    for (const CatalogueAtlas& atlas : atelier.Atlases())
        for (Cutout& cutout : atelier.Draw(atlas.pictures, Jobs())) all.push_back(std::move(cutout));
    std::sort(all.begin(), all.end(), [](auto& a, auto& b) { return a.seconds > b.seconds; });
    double sum = 0;
    // Adds the time of each picture by itself. When several jobs draw at once, this sum can be
    // larger than the time that passed.
    for (const Cutout& cutout : all) sum += cutout.seconds;
    for (size_t i = 0; i < 20; i++) std::cout << Format("{0,6} ms  {1}\n", int(all[i].seconds * 1000), all[i].name);
    std::cout << Format("{0} s for {1} pictures\n", int(sum), all.size());
    return 0;
}

/// The pictures of docs/style.
int Style(const Atelier& atelier, const Arguments&)
{
    const std::string folder = "docs/style/";
    DrawTribes(atelier, false, folder + "tribes.png");
    DrawTribes(atelier, true, folder + "skins.png");
    DrawInterface(atelier, folder + "interface.png");
    DrawAvatars(atelier, folder + "avatars.png");
    DrawMuster(atelier, {"zizerazo", "pirate"}, folder + "units.png");
    for (const char* tribe : {"vavezod", "zovodazu", "vazorav", "doruvuv"})
        DrawMuster(atelier, {tribe}, folder + "units-" + tribe + ".png");
    // Each sheet has a file name and the patterns of its pictures, parted by bars. Neighbouring
    // literals are joined by the compiler, so "Lumber " and "Hut" are one name, and a pattern
    // broken over two lines needs its bar before the break.
    const struct {
        const char *file, *names;
    } sheets[] = {
        {"land", "ground*|water*|ocean*|ice|wetland*|shoreline*|hidden|roads*|routes*|Border*"},
        {"nature", "Forest_*|mountain_*"},
        {"resources", "animal_*|ResourceGFX_*|ruin"},
        {"houses", "House_*|embassy|CityWallGFX|Tribe"},
        {"buildings", "Farm*|Aqua Farm|Lumber "
                      "Hut|Mine|Port|*Temple_*|Forge_*|Sawmill_*|Windmill_*|Customs*|bridge*|Market*|lighthouse*|iceport"},
        {"strange-buildings", "sanctuary*|ice_bank*|clathrus*|fungi*|Mycelium*|algae|atoll*|tentacle*"},
        {"monuments", "Monument*"},
        {"effects", "arrowGFX*|clawGFX|fireGFX|gunGFX|iceGFX|magicGFX|pierce_GFX|rockGFX*|stingGFX|TridentGFX|PuffGFX|DarkSmoke|"
                    "ExplosionGFX|FlameGFX|Rainbowflame|HealGFX|PoisonGFX|ShineGFX|bubble|*Target|selector*|marker*"},
        {"signs", "actionIcons*|*_icon|StarIcon|peopleIcon|DominationIcon|aboutPage*|favorite*|rewards*|Rewards*|pad0_bordered*"},
        {"start", "Start_image*"}};
    for (auto [file, names] : sheets) DrawSheet(atelier, names, folder + file + ".png", Jobs(), 0.4);
    return 0;
}

// The arguments text is only printed as help. What is checked is least, the number of words needed
// after the command; further words are let through, which --units relies on.
struct Command {
    const char* name;
    const char* arguments;
    size_t least;
    int (*run)(const Atelier&, const Arguments&);
};
// A lambda that ends in ", 0" drops the result of the drawing and reports success, so failure
// reaches main only as an exception.
const Command COMMANDS[] = {
    {"--check", "", 0, Check},
    {"--times", "", 0, Times},
    {"--style", "", 0, Style},
    {"--pages", "", 0,
     [](const Atelier& atelier, const Arguments&) { return DrawPages(atelier, "assets/art", "assets/atlases", Jobs()), 0; }},
    {"--sheet", "'House_*' FILE.png", 2,
     [](const Atelier& atelier, const Arguments& a) { return DrawSheet(atelier, a[0], a[1], Jobs()), 0; }},
    {"--tribes", "FILE.png", 1, [](const Atelier& atelier, const Arguments& a) { return DrawTribes(atelier, false, a[0]), 0; }},
    {"--skins", "FILE.png", 1, [](const Atelier& atelier, const Arguments& a) { return DrawTribes(atelier, true, a[0]), 0; }},
    {"--interface", "FILE.png", 1, [](const Atelier& atelier, const Arguments& a) { return DrawInterface(atelier, a[0]), 0; }},
    {"--island", "ground_zumedi FILE.png", 2,
     [](const Atelier& atelier, const Arguments& a) { return DrawIsland(atelier, a[0], a[1]), 0; }},
    {"--avatars", "FILE.png", 1, [](const Atelier& atelier, const Arguments& a) { return DrawAvatars(atelier, a[0]), 0; }},
    {"--units", "TRIBE... FILE.png", 2,
     [](const Atelier& atelier, const Arguments& a) {
         // The last word is the file and all before it are tribes. The least of 2 ensures that
         // there is one of each.
         return DrawMuster(atelier, {a.begin(), a.end() - 1}, a.back()), 0;
     }},
};

} // namespace

int main(int count, char** words)
{
    try {
        // Skips the program's name and the command. The min keeps the start within the words when
        // no command is given, and the list is then empty.
        const Arguments arguments(words + std::min(count, 2), words + count);
        // The count is tested before words[1] is read. A known command with too few arguments
        // matches nothing, so it ends at the help as well.
        for (const Command& command : COMMANDS)
            if (count > 1 && words[1] == std::string_view(command.name) && arguments.size() >= command.least)
                return command.run(Atelier("assets/art"), arguments);
        for (const Command& command : COMMANDS) std::cerr << "artist " << command.name << ' ' << command.arguments << '\n';
        return 2;
    } catch (const std::exception& e) {
        std::cerr << "artist: " << e.what() << '\n';
        return 1;
    }
}
