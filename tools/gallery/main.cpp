/*
 * Starts one of the gallery's demonstrations, chosen by the first command line argument. A table
 * pairs each name with a help text and a function; main searches it, hands the remaining arguments
 * to the function and returns its result as the exit code. A standard exception from a subject
 * becomes a message and exit code 1, and a name that isn't in the table prints the table with exit
 * code 2.
 */
#include "tools/gallery/Gallery.h"

#include <cstdio>
#include <exception>

namespace {

struct Subject {
    std::string name;
    std::string shows;
    int (*show)(const Arguments& arguments);
};

// Names have to be unique, because main returns at the first match; the order is also that of the
// help.
const std::vector<Subject> SUBJECTS{
    {"show", "the template of a NAME or in a FILE.stage; with --boxes, the outlines of its boxes", &ShowTemplate},
    {"objects", "objects from templates that wait and move, as objects.png; with a FILE, those of another template",
     &ShowObjects},
    {"drawing", "an island of pictures, with people, fire and smoke", &ShowDrawing},
    {"canvas", "texts, pictures and controls that lay themselves out", &ShowCanvas},
    {"screens", "three screens on a stack, in two languages and at any scale", &ShowScreens},
    {"kit", "every button, row and popup that screens are put together from, in all states", &ShowKit},
    {"clip", "the film before the game, or that of another NAME", &ShowClip},
    {"input", "keys, mouse, fingers and pads as they are used, and sounds from left to right", &ShowInput},
    {"sprites", "the land, houses and heads of every people", &ShowSprites},
    {"units", "[skins] [PEOPLE [PAGE]]: every unit of one people, and on later pages all buildings", &ShowUnits},
    {"match", "a match that plays itself, through the eyes of anybody; --help tells more", &ShowMatch},
    {"hud", "cards, alerts, bubbles and the clock over a match; N turns the page", &ShowHud},
    {"competitive", "highscores, tournaments, queues and the ladder in every state; N turns the page", &ShowCompetitive},
    {"portraits", "units, buildings and towns, each on the map and beside it in the interface", &ShowPortraits},
    {"previews", "the country of every tribe, as whoever chooses one sees it", &ShowPreviews},
    {"weekly", "the weekly challenge on several days, its winner, and the changes of league", &ShowWeekly},
    {"stars", "a sheet of stars behind a camera that sways", &ShowStars},
    {"compare", "whether two pictures look the same", &ComparePictures},
};

} // namespace

int main(int count, char** words)
{
    // Read only if there is an argument, since argv[count] is a null pointer and no std::string
    // may be built from that.
    const std::string name = count > 1 ? words[1] : "";
    for (const Subject& subject : SUBJECTS) {
        if (subject.name != name) continue;
        try {
            return subject.show(Arguments(words + 2, words + count));
        } catch (const std::exception& exception) {
            std::fprintf(stderr, "%s\n", exception.what());
            return 1;
        }
    }
    std::fprintf(stderr, "What the game can show: gallery SUBJECT [options]\n");
    // Names are padded to ten characters but not cut: "kit" gets seven spaces, while the eleven
    // letters of "competitive" push its text one column right.
    for (const Subject& subject : SUBJECTS) std::fprintf(stderr, "  %-10s %s\n", subject.name.c_str(), subject.shows.c_str());
    return 2;
}
