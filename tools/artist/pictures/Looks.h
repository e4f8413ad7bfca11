#pragma once

#include "base/Enumeration.h"
#include "base/Fields.h"

#include <string>
#include <string_view>
#include <vector>

/// What tells the tribes apart. Everything drawn for a tribe is put together from its row in assets/art/tribes.txt; a skin takes its
/// tribe's row and replaces what assets/art/skins.txt says.
ENUMERATION(GroundPrint, int32_t, Petals, Rows, Tufts, Cracks, Salt, Moss, Shells, Flowers, Leaves, Ripples, Spores, Flakes,
            Stars, Strokes, Feathers, Tracks);
ENUMERATION(TreeForm, int32_t, Orchard, Poplar, Heath, Juniper, Thorn, Pine, Bent, Plume, Copper, Birch, Topiary, Reed, Fungus,
            Ice, Glow, Brass, Willow);
ENUMERATION(RockForm, int32_t, Cone, Mesa, Twin, Needles);
ENUMERATION(RoofForm, int32_t, Lantern, Skep, Tent, Catcher, Awning, Kiln, Turf, Steep, Dome, Barrel, Hook, Garden, Reed, Cap,
            Ice, Bud, Gears, Canvas, Palette, Pelt, Feather, Knot, Hull, Hood, Book, Mask, Bones, Cat, Toad);
ENUMERATION(HatForm, int32_t, Lantern, Beekeeper, Ribbons, Vane, Hunter, Hood, Southwester, Bobble, Star, Raft, Candle, Wreath,
            Fin, Feelers, Fur, Antlers, Beret, Ink, Iron, Keys, Bone, Bear, Tricorn, Feathers, Wound, Green, Skull, Cat, Toad,
            Midnight);
ENUMERATION(AnimalForm, int32_t, Fox, Hare, Bustard, Ibex, Oryx, Boar, Seal, Goat, Jackal, Otter, Deer, Peacock, Heron, Beetle,
            MoonDeer, Toad);

struct Look {
    struct Land {
        GroundPrint print{};
        uint32_t ground = 0, mark = 0;
        FIELDS_OF(Land, print, ground, mark)
    };
    struct Tree {
        TreeForm form{};
        uint32_t leaf = 0, second = 0, trunk = 0;
        FIELDS_OF(Tree, form, leaf, second, trunk)
    };
    struct Rock {
        RockForm form{};
        uint32_t low = 0, high = 0, cap = 0; // without a cap: 0
        FIELDS_OF(Rock, form, low, high, cap)
    };
    struct House {
        RoofForm form{};
        uint32_t wall = 0, roof = 0, trim = 0;
        FIELDS_OF(House, form, wall, roof, trim)
    };
    struct Head {
        HatForm form{};
        uint32_t face = 0, hat = 0, trim = 0;
        FIELDS_OF(Head, form, face, hat, trim)
    };
    struct Animal {
        AnimalForm form{};
        uint32_t coat = 0, mark = 0;
        FIELDS_OF(Animal, form, coat, mark)
    };
    struct Coat { // the stitched edge, and what else is sewn on
        uint32_t edge = 0xFFF3DC, second = 0xFFCF5A;
        FIELDS_OF(Coat, edge, second)
    };
    struct Ship {
        uint32_t paper = 0xFFF6E2, trim = 0xB07A4C, emblem = 0xFFCF5A;
        FIELDS_OF(Ship, paper, trim, emblem)
    };
    struct Player {
        uint32_t colour = 0, fruit = 0;
        FIELDS_OF(Player, colour, fruit)
    };

    std::string name;  // of the tribe or the skin
    std::string tribe; // whose row it is, or from which the skin starts
    Player player;
    Land land;
    Tree tree;
    Rock rock;
    House house;
    Head head;
    Animal animal;
    Coat coat;
    Ship ship;

    bool IsSkin() const { return name != tribe; }

    FIELDS_OF(Look, player, land, tree, rock, house, head, animal, coat, ship)
};

/// Tribes and skins by name. Pictures that no tribe claims are drawn with the neutral look.
class Looks {
public:
    Looks(std::string_view tribes, std::string_view skins);

    const Look* Find(std::string_view name) const;
    const Look& Get(std::string_view name) const;
    const Look& Neutral() const { return Get("ovaro"); }
    const std::vector<Look>& All() const { return looks; }

private:
    void Read(std::string_view text);

    std::vector<Look> looks;
};
